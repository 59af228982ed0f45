/*
 * Shows the player's stored gifts in tabs, loads further pages when the list is pulled past its
 * end, and lets gifts be taken singly, taken all at once or sent to a friend. _dataSource holds
 * what is loaded; RefreshListView filters it into _currentItems, from which the rows are made, so
 * a change to the one shows only after a refresh. Requests go through InventoryTasks, and the
 * wrappers around the flows turn refusals and timeouts into messages. The reward and sending flows
 * can outlast the popup, so they check IsDestroyed after waiting, before they touch its members.
 */
#include "features/social/storage/popup_inventory.h"

#include "app/base/event.h"
#include "app/data/small_datas.h"
#include "app/popups/busy_scope.h"
#include "app/popups/dialogs.h"
#include "app/popups/open_popup.h"
#include "app/screen.h"
#include "app/ui/tabs.h"
#include "engine/ui/loop_list_view.h"
#include "features/social/friends/friend_msg_exception_handler.h"
#include "features/social/inventory_helper.h"
#include "features/social/reward_popups.h"
#include "features/social/storage/inventory_exception_handler.h"
#include "features/social/storage/inventory_tasks.h"
#include "features/social/storage/popup_inventory_item.h"
#include "features/social/storage/popup_scratch.h"
#include "features/social/storage/popup_send_gift.h"
#include "features/social/tb_item_info_list.h"
#include "lobby/scene/lobby_commands.h"
#include "protocol/Kavrin/GIFTTYPE.h"
#include "protocol/Kavrin/Lobby/GiftBagRewardAll_Ans.h"
#include "protocol/Kavrin/Lobby/GiftBagReward_Ans.h"
#include "protocol/Kavrin/Lobby/ITEM_MAIN_CATEGORY.h"
#include "protocol/Kavrin/Lobby/ITEM_SUB_CATEGORY.h"
#include "protocol/Kavrin/Lobby/TicketReward_Ans.h"

namespace client {

FIELDS(PopupInventory, _loopListView, _emptyTextObject, _btnReceiveAll, _tabGroup,
       _loadingTipItemHeight)
METHODS(PopupInventory, OnClick_ReceiveAll)

namespace {

// The server's count of waiting gifts, which may be larger than the number loaded.
int GiftCount() { return Managers::Data().Gift().GiftCount; }

Routine ShowingRefusals(Routine flow) {
  try {
    co_await flow;
  } catch (const GiftRewardErrorException& e) {
    InventoryExceptionHandler::OnGiftRewardAnsErrorException(e);
  } catch (const ScratchRewardAllErrorException&) {
    Managers::Popup().CreateBasicMsgPopup(LocalizeWapper::GetString("POPUP_COMMON_ALARM_TITLE"),
                                          LocalizeWapper::GetString("INVENTORY_RECEIVE_ALL_NOTICE"),
                                          {.alignment = TextAnchor::UpperLeft});
  } catch (const TimeoutError&) {
    // A timeout is told to the player and then thrown on, so whoever runs the flow sees it too.
    FriendMsgExceptionHandler::OnTimeout();
    throw;
  }
}

// The list itself was refused: no gift is concerned.
Routine TellingRefusedList(Routine flow) {
  try {
    co_await flow;
  } catch (const GiftRewardErrorException& e) {
    Forget(Dialogs::TellErrorCode(static_cast<int>(e.ErrorCode)));
  } catch (const TimeoutError&) {
    FriendMsgExceptionHandler::OnTimeout();
    throw;
  }
}

// After a success, which a refused list must not make look like a failure. Null: it was refused.
Task<std::optional<Kavrin::GiftBagList>> FirstPageAfterSuccess() {
  try {
    co_return co_await InventoryTasks::GiftBagListTask(0);
  } catch (const GiftRewardErrorException& e) {
    // Only a refusal becomes null; a timeout passes through to the flow's wrapper.
    LogWarning(e.what());
    co_return std::nullopt;
  }
}

void RefreshLobbyBars() {
  Managers::Event().DispatchEvent(EventName::LOBBY_UPDATE_UI_TOP_MENU_GOODS);
  Managers::Command().InvokeCommand(LobbyInventoryNewCommnad());
}

bool HasItemPopup(int subCategory) {
  using Kavrin::Lobby::ITEM_SUB_CATEGORY;
  const auto category = static_cast<ITEM_SUB_CATEGORY>(subCategory);
  return InventoryHelper::IsCardDeck(subCategory) ||
         category == ITEM_SUB_CATEGORY::FYXCOIN_MISSION_CHANGE ||
         category == ITEM_SUB_CATEGORY::POKERCHIP_MISSION_CHANGE ||
         category == ITEM_SUB_CATEGORY::NICKNAME_CHANGE;
}

Routine PresentGift(Kavrin::GiftBagModel gift) {
  // Currencies are announced by amount and are handled first, because they need no entry in the
  // item table.
  if (InventoryHelper::IsCurrencyRewardType(gift.rewardType)) {
    const std::string amount = Utils::Money::GetMoneyMarkString(gift.reward, 0);
    Managers::Popup().ShowRewardAlramPopup(LocalizeWapper::Format("INVENTORY_COLLECTED", amount),
                                           gift.rewardType);
    co_return;
  }
  const auto* item = TB_ItemInfoList::Find(static_cast<int>(gift.rewardId));
  // A gift that is no item, or one missing from the table, has been received all the same but is
  // not announced.
  if (!item || gift.rewardType != Kavrin::REWARDTYPE::REWARDTYPE_ITEM) co_return;
  // The number of parameters is checked before the second is read; a sent gift with fewer shows
  // nothing.
  if (gift.giftType == static_cast<int>(Kavrin::GIFTTYPE::GIFTTYPE_SENDGIFT)) {
    // The parameters are the sender and the key of the item's name.
    if (gift.giftName.parameters.size() >= 2)
      co_await PopupItemGet::Open(item->ItemID, gift.giftName.parameters[1]);
  } else if (HasItemPopup(item->SubCategoryID)) {
    co_await PopupItemGet::Open(item->ItemID, gift.giftName.key);
  } else {
    Managers::Popup().ShowAlramPopup(
        LocalizeWapper::Format("INVENTORY_COLLECTED", InventoryHelper::GetItemName(gift)));
  }
}

}  // namespace

// --- opening, and the list ----------------------------------------------------------------------

void PopupInventory::Open() { Forget(TellingRefusedList(OpenAsync())); }

Routine PopupInventory::OpenAsync() {
  Managers::Indicator().ShowLoading(false);
  // The count comes before the page because OnCreated reads it for the button and the empty text.
  // A refused list throws before RequestPopup, so the box does not open at all.
  co_await InventoryTasks::GiftCountTask();
  const Kavrin::GiftBagList page = co_await InventoryTasks::GiftBagListTask(0);
  RequestPopup<PopupInventory>(POPUP_DEPTH::STAGE_00, [page](PopupInventory& popup) {
    popup.SetDataSource(InventoryDataSource(page));
  });
}

void PopupInventory::OnCreated() {
  Base::OnCreated();
  // Listening has to begin before OnStarted selects a tab, as the first change fills the list.
  _tabGroup->AddTabChangeEventListener([this](int tab, int) { OnTabChanged(tab); });
  _btnReceiveAll->interactable = GiftCount() > 0;
  _emptyTextObject->SetActive(GiftCount() == 0);
  _loopListView->onDrag.Add(this, &PopupInventory::OnDraging);
  _loopListView->onEndDrag.Add(this, &PopupInventory::OnEndDrag);
}

void PopupInventory::OnStarted() {
  Base::OnStarted();
  SetTabIndex(static_cast<int>(CategoryType::All));
}

void PopupInventory::SetTabIndex(int tab) {
  if (_tabGroup->TabIndex() != tab) _tabGroup->SetTabIndex(tab);
}

PopupInventory::CategoryType PopupInventory::Tab() const {
  return static_cast<CategoryType>(_tabGroup->TabIndex());
}

// On every tab: the next page may hold gifts of any kind.
bool PopupInventory::isPullToLoadMore() const { return LoadedGifts() < GiftCount(); }

void PopupInventory::OnTabChanged(int tab) {
  // The first change of tab sets up the list and its row callback; later ones only refresh what
  // that setup has made.
  if (std::exchange(_isInit, true)) return RefreshListView(false);
  _currentItems = _dataSource.GetGiftItems(tab);
  _loopListView->Init(ItemCount() + 1, this, &PopupInventory::OnGetItemByIndex);
}

void PopupInventory::RefreshListView(bool resetPos) {
  _currentItems = _dataSource.GetGiftItems(_tabGroup->TabIndex());
  _loopListView->SetListItemCount(ItemCount(), resetPos);
  _loopListView->RefreshAllShownItem();
  _btnReceiveAll->interactable =
      (Tab() == CategoryType::All || Tab() == CategoryType::Goods) && ItemCount() > 0;
  _emptyTextObject->SetActive(ItemCount() == 0);
}

Ref<LoopListItem> PopupInventory::OnGetItemByIndex(Ref<LoopListView> list, int index) {
  // The pull row stands right after the gifts: with 3 on the tab, indexes 0 to 2 are gifts and 3
  // is the pull row while more wait on the server. Any other index gets an empty item.
  if (index == GiftsOnTab() && isPullToLoadMore()) return list->NewItem("PopupInventoryItemPull");
  if (index < 0 || index >= GiftsOnTab()) return {};
  Ref<LoopListItem> row = list->NewItem("PopupInventoryItem");
  PopupInventoryItem& view = *row->GetComponent<PopupInventoryItem>();
  const InventoryGiftItem& item = _currentItems[index];
  view.SetItemData(item.GiftInfo, item.ExpireDate);
  view.AddRewardEventListener([this](const auto& gift) { OnRewardGiftBag(gift); });
  view.AddSendGiftEventListener([this](const auto& gift) { OnSendGift(gift); });
  return row;
}

// --- pulling for more ---------------------------------------------------------------------------

bool PopupInventory::CanPull() const {
  // No pull while a load is due, none when everything is loaded, and the pull row has to be on
  // show, since OnDraging measures from it.
  return _loadingTipStatus != LoadingTipStatus::WaitLoad && isPullToLoadMore() &&
         _loopListView->GetShownItem(GiftsOnTab());
}

void PopupInventory::OnDraging() {
  if (!CanPull()) return;
  // The pull row begins where the last gift ends. It is there even when every loaded gift is gone.
  const float pulled = _loopListView->viewport->Size().y -
                       _loopListView->DistanceFromStart(*_loopListView->GetShownItem(GiftsOnTab()));
  // With a view 800 high, a pull row starting at 740 and a tip height of 50, 60 has been pulled,
  // so letting go loads. Dragging back below 50 first cancels it.
  _loadingTipStatus =
      pulled >= _loadingTipItemHeight ? LoadingTipStatus::WaitRelease : LoadingTipStatus::None;
}

void PopupInventory::OnEndDrag() {
  if (!CanPull() || _loadingTipStatus != LoadingTipStatus::WaitRelease) return;
  // WaitLoad makes CanPull false, so another drag during the short pause starts no second load.
  _loadingTipStatus = LoadingTipStatus::WaitLoad;
  StartRoutine(TellingRefusedList(PullToLoadMoreAsync()));
}

Routine PopupInventory::PullToLoadMoreAsync() {
  co_await Seconds(0.2);
  // The busy indicator keeps further pulls away from here on, and a failure leaves the next one
  // free.
  _loadingTipStatus = LoadingTipStatus::None;
  if (_loopListView->ShownItems().empty()) co_return;
  // The number loaded tells the server where the next page begins. If 20 are loaded and the answer
  // brings only known gifts, AddGiftData skips them, the number stays 20, and the first page is
  // asked for as well.
  const int loaded = LoadedGifts();
  _dataSource.AddGiftData(co_await InventoryTasks::GiftBagListTask(loaded));
  // What has arrived since the box was opened stands on the first page.
  if (LoadedGifts() == loaded) _dataSource.AddGiftData(co_await InventoryTasks::GiftBagListTask(0));
  RefreshListView(false);
}

// The terminal can drag a list only where it goes on beyond its view.
void PopupInventory::Describe(Description& out) {
  // Offered under the same conditions as a drag, but the action goes straight to the load without
  // waiting for a release.
  if (!CanPull()) return;
  out.Label(_loopListView->GetShownItem(GiftsOnTab())->GetComponent<Text>(), "");
  out.Action(LocalizeWapper::GetString("INVENTORY_PULL_FOR_MORE"),
             [this] { StartRoutine(TellingRefusedList(PullToLoadMoreAsync())); });
}

// --- receiving and sending ----------------------------------------------------------------------

void PopupInventory::OnRewardGiftBag(const Kavrin::GiftBagModel& gift) {
  // Tickets have a request and a flow of their own. Both flows take the gift by value, because the
  // row's data may be replaced while they wait.
  const bool isTicket = gift.rewardType == Kavrin::REWARDTYPE::REWARDTYPE_GOLDEN_TICKET;
  Forget(ShowingRefusals(isTicket ? TicketRewardAsync(gift) : GiftRewardAsync(gift)));
}

Routine PopupInventory::GiftRewardAsync(Kavrin::GiftBagModel gift) {
  auto answer =
      co_await InventoryTasks::GiftRewardTask(gift.seq, static_cast<int>(gift.rewardType));
  // The gift has been taken even if the box was closed meanwhile. Then only the work on the list
  // is skipped; the lobby bars and the announcement still follow.
  if (!IsDestroyed()) {
    _dataSource.RemoveGiftData(answer->seq);
    RefreshListView(false);
  }
  RefreshLobbyBars();
  co_await PresentGift(gift);
}

// The prize arrives as a new gift, so no balance changes here.
Routine PopupInventory::TicketRewardAsync(Kavrin::GiftBagModel gift) {
  auto answer = co_await InventoryTasks::TicketRewardTask(gift.seq);
  const auto* item = TB_ItemInfoList::Find(static_cast<int>(gift.rewardId));
  const bool isLottery =
      item && item->MainCategoryID == static_cast<int>(Kavrin::Lobby::ITEM_MAIN_CATEGORY::LOTTERY);
  const ScratchType card = InventoryHelper::GetScratchType(isLottery ? item->SubCategoryID : 0);
  const std::string title = LocalizeWapper::Format(
      "SHOP_UI_LOTTERY_TITLE_FORMAT", isLottery ? InventoryHelper::GetItemName(gift) : "");
  // Gone from the data at once, but this flow refreshes the rows only after the card and the prize
  // have been shown.
  if (!IsDestroyed()) _dataSource.RemoveGiftData(answer->seq);

  const auto prize = static_cast<Kavrin::REWARDTYPE>(answer->rewardType);
  co_await PopupScratch::Open(card, prize, answer->reward);
  if (InventoryHelper::IsCurrencyRewardType(prize))
    co_await PopupCurrencyGet::Open(title, prize, answer->reward);
  Dialogs::Toast(LocalizeWapper::GetString("MISSION_COMPLETE_DESC"));
  if (IsDestroyed()) co_return;
  RefreshListView(false);
  const auto page = co_await FirstPageAfterSuccess();
  if (IsDestroyed() || !page) co_return;
  // Adds only what is not yet held, so the prize comes in while gifts from later pages stay
  // loaded.
  _dataSource.AddGiftData(*page);
  RefreshListView(false);
}

void PopupInventory::OnClick_ReceiveAll() {
  if (!_loopListView->ShownItems().empty()) Forget(ShowingRefusals(GiftRewardAllAsync()));
}

Routine PopupInventory::GiftRewardAllAsync() {
  auto answer = co_await InventoryTasks::GiftRewardAllTask();
  // Zero here means that no gifts were known to wait; where some were, the task has thrown
  // instead.
  if (answer->rewardCount < 1) co_return;
  Managers::Popup().ShowAlramPopup(LocalizeWapper::Format(
      "INVENTORY_COLLECTED_ALL", Utils::Money::GetMoneyMarkString(answer->rewardCount)));
  RefreshLobbyBars();
  if (!IsDestroyed()) co_await ReloadFirstPage();
}

void PopupInventory::OnSendGift(const Kavrin::GiftBagModel& gift) {
  StartFriendTask(OnSendGiftAsync(gift));  // it lists the friends first
}

Routine PopupInventory::OnSendGiftAsync(Kavrin::GiftBagModel gift) {
  co_await PopupSendGift::Open(gift.seq, InventoryHelper::GetItemName(gift));
  if (IsDestroyed()) co_return;
  // Sending may change what is stored, so both count and list are renewed. The count goes first,
  // because the refreshed list uses it to decide whether more can be pulled.
  co_await InventoryTasks::GiftCountTask();
  if (!IsDestroyed()) co_await ReloadFirstPage();
}

Routine PopupInventory::ReloadFirstPage() {
  const auto page = co_await FirstPageAfterSuccess();
  if (IsDestroyed() || !page) co_return;
  // Replaces the data instead of adding to it, so that gifts the server no longer lists disappear.
  // Later pages have to be pulled again.
  SetDataSource(InventoryDataSource(*page));
  RefreshListView(false);
}

}  // namespace client
