/*
 * Shows the shop as tabs over one recycled list and sends clicks on its rows to the right purchase
 * or information popup. Open fetches the catalogue first and then creates the popup with a data
 * source; BringUp reuses a shop that is already open. A tab change asks the data source for its
 * count, and the list then requests rows one by one from OnGetItemByIndex. A group code's number
 * doubles as its tab index, and the code casts between them in both directions.
 */
#include "features/shop/popup_shop.h"

#include "app/popups/busy_scope.h"
#include "app/popups/dialogs.h"
#include "app/popups/open_popup.h"
#include "app/screen.h"
#include "app/ui/tabs.h"
#include "engine/ui/loop_list_view.h"
#include "features/shop/goods/popup_goods_info.h"
#include "features/shop/goods/shop_notices.h"
#include "features/shop/items/shop_item_kinds.h"
#include "features/shop/members/membership.h"
#include "features/shop/members/popup_members.h"
#include "features/shop/shop_data_source.h"
#include "features/shop/shop_datas.h"
#include "features/shop/shop_tasks.h"
#include "features/social/reward_popups.h"
#include "features/social/storage/popup_scratch.h"
#include "features/social/tb_item_info_list.h"
#include "lobby/flows/lobby_network_handler.h"
#include "lobby/flows/lobby_tasks.h"
#include "protocol/Kavrin/Lobby/BuyItem_Ans.h"
#include "protocol/Kavrin/Lobby/ITEM_SUB_CATEGORY.h"
#include "protocol/Kavrin/Lobby/MISSION_USER_ACTION.h"
#include "protocol/Kavrin/SpecialShopGoodsType.h"

namespace client {

using Kavrin::ShopGroupCode;

FIELDS(PopupShop, _tabGroup, _loopListView, _descripts, _btnSubscriptionWithdrawal)

namespace {

// A quick link can carry any number.
int TabOf(ShopGroupCode category) {
  // Anything outside the range from SHOPGROUP_SPECIAL to SHOPGROUP_CARDDECK falls back to tab 0,
  // so a bad link still opens the shop.
  bool isKnown =
      category >= ShopGroupCode::SHOPGROUP_SPECIAL && category <= ShopGroupCode::SHOPGROUP_CARDDECK;
  return isKnown ? static_cast<int>(category) : 0;
}

// The template also settles the row's class, which OnPurchaseGoods examines later, so a new
// template may need a branch there.
std::string_view RowTemplate(ShopGroupCode category, int index, const Kavrin::ShopDisplay& goods) {
  using enum ShopGroupCode;
  constexpr int kMonthly = static_cast<int>(Kavrin::SpecialShopGoodsType::SPECIAL_MONTHY);
  switch (category) {
    case SHOPGROUP_AVATAR: return "PopupShopAvatarItem";
    case SHOPGROUP_DIA: return "PopupShopCrystalItem";
    case SHOPGROUP_MEMBERSHIP:
      return ShopHelper::IsPremiumMembersGoods(goods) ? "PopupShopPremiumMembersItem"
                                                      : "PopupShopStandardMembersItem";
    case SHOPGROUP_VANTRYLOTTO:
      // A lottery ticket priced at 0 gets the free row.
      return goods.price != 0 ? "PopupShopLotteryItem" : "PopupShopFreeLotteryItem";
    case SHOPGROUP_CARDDECK: return "PopupShopCardDeckItem";
    default:
      // The big row is for a monthly package in first place only; the same goods further down get
      // the ordinary row.
      return index == 0 && goods.subCategory == kMonthly ? "PopupShopSpecialBigItem"
                                                         : "PopupShopSpecialItem";
  }
}

Routine FetchAndOpen(ShopGroupCode category) {
  BusyScope busy;
  const int errorCode = co_await LobbyTasks::GetShopInfoAsync();
  // An error stops the opening only if there is nothing to show. With goods from an earlier fetch
  // the shop opens on those.
  if (errorCode != 0 && Managers::Data().Shop().GoodsList().empty()) {
    Forget(Dialogs::TellErrorCode(errorCode));
    co_return;
  }
  // Reported after the check above, so a failed opening does not count as a visit for missions.
  LobbyNetworkHandler::RequestMissionCheck(Kavrin::Lobby::MISSION_USER_ACTION::GO_SHOP);
  co_await OpenPopup<PopupShop>(POPUP_DEPTH::STAGE_00, [category](PopupShop& shop) {
    shop.Init(std::make_shared<ShopDataSource>(Managers::Data().Shop().GoodsList()), category);
  });
}

bool IsMembership(const Kavrin::ShopDisplay& goods) {
  return ShopHelper::IsPremiumMembersGoods(goods) || ShopHelper::IsStandardMembersGoods(goods);
}

// Buys the ticket, then lets the player scratch it and shows the prize. The goods are taken by
// value because the row that was clicked may be reused while the routine waits.
Routine PurchaseLottery(ShopGoods goods) {
  using enum Kavrin::Lobby::ITEM_SUB_CATEGORY;
  ShopTasks::Bought answer = co_await ShopTasks::PurchaseItemAsync(goods);
  const auto* ticket = TB_ItemInfoList::Find(goods->mainItemID);
  // No answer means there is nothing to reveal, and without the item's table entry its kind is
  // unknown.
  if (!answer || !ticket) co_return;
  const auto kind = static_cast<Kavrin::Lobby::ITEM_SUB_CATEGORY>(ticket->SubCategoryID);
  // Relies on the lottery kinds being consecutive in the enum, from the free poker chip ticket to
  // the gold one. Anything else ends here, already bought but with nothing to scratch.
  if (kind < VANTRY_LOTTERY_POKERCHIP_FREE || kind > VANTRY_LOTTERY_GOLD) co_return;
  const auto currency = kind == VANTRY_LOTTERY_POKERCHIP_FREE
                            ? Kavrin::REWARDTYPE::REWARDTYPE_COIN
                            : Kavrin::REWARDTYPE::REWARDTYPE_MONEY;
  // The prize comes with the purchase's answer, so scratching merely reveals it and cannot change
  // it.
  const int64_t prize = answer->rewardVantryLottoResult;
  co_await PopupScratch::Open(InventoryHelper::GetScratchType(ticket->SubCategoryID), currency,
                              prize);
  co_await PopupCurrencyGet::Open(
      LocalizeWapper::Format("SHOP_UI_LOTTERY_TITLE_FORMAT",
                             LocalizeWapper::GetString(goods->goodsNameCode)),
      currency, prize);
}

void OnInfoView(APopupShopItem& view) {
  const ShopGoods& goods = view.GetData();
  if (IsMembership(*goods))
    Forget(PopupShopMembersInfo::Open(goods));
  else if (ShopHelper::IsStarterGoods(*goods))
    Forget(PopupShopItemInfoForStarter::Open(goods));
  else
    Forget(PopupShopItemInfoForCoupon::Open(goods));
}

// Membership has conditions of its own, so the player gets either the purchase popup or the reason
// why it is not available.
void OnPurchaseMemebers(const ShopGoods& goods) {
  if (Membership::IsAvailableForPurchase())
    Forget(PopupShopMembersInfo::Open(goods));
  else
    Membership::ExplainNotAvailable();
}

// The order matters: membership and starter goods are recognised by their data first, whatever row
// they sit in. Only then does the row's class decide, with crystals and card decks bought directly
// and the lottery through its scratch routine. All others go through the coupon popup.
void OnPurchaseGoods(APopupShopItem& view) {
  const ShopGoods& goods = view.GetData();
  if (IsMembership(*goods))
    OnPurchaseMemebers(goods);
  else if (ShopHelper::IsStarterGoods(*goods))
    Forget(PopupShopItemInfoForStarter::Open(goods));
  else if (dynamic_cast<PopupShopCrystalItem*>(&view) ||
           dynamic_cast<PopupShopCardDeckItem*>(&view))
    Forget(ShopTasks::PurchaseAsync(goods, 0));
  else if (dynamic_cast<PopupShopLotteryItem*>(&view))
    Forget(PurchaseLottery(goods));
  else
    Forget(PopupShopItemInfoForCoupon::Open(goods));
}

}  // namespace

void PopupShop::Open(ShopGroupCode category) { Forget(FetchAndOpen(category)); }

// Keeps an open shop and its data instead of fetching again; without one it falls back to Open.
// The popup list is updated after the move to the front, so that it sees the new order.
void PopupShop::BringUp(ShopGroupCode category) {
  Ref<PopupShop> shop = Managers::Popup().FindPopup<PopupShop>(PopupName);
  if (!shop) return Open(category);
  shop->SetCatetoryType(category);
  shop->object->SetAsLastSibling();
  Managers::Popup().UpdatePopupList();
}

// Just records the tab; SetTabIndex is what switches to it.
void PopupShop::Init(std::shared_ptr<ShopDataSource> dataSource, ShopGroupCode category) {
  _dataSource = std::move(dataSource);
  _selectTabIndex = TabOf(category);
}

void PopupShop::SetCatetoryType(ShopGroupCode category) {
  _selectTabIndex = TabOf(category);
  SetTabIndex();
}

// The source is refreshed before the rows, since they read their goods from it. Before Init there
// is no source and nothing to do.
void PopupShop::Refresh() {
  if (!_dataSource) return;
  _dataSource->Refresh();
  _loopListView->RefreshAllShownItem();
}

void PopupShop::OnCreated() {
  _tabGroup->AddTabChangeEventListener([this](int tab, int) { OnTabChanged(tab); });
}

void PopupShop::OnEnabled() {
  // Both listeners last until the popup is disabled, so adding them on each enabling does not
  // double them.
  Managers::Command().AddCommandListenerUntilDisabled(this, &PopupShop::OnRefresh);
  _btnSubscriptionWithdrawal->onClick.AddUntilDisabled(this,
                                                       &PopupShop::OnClickSubscriptionWithdrawal);
}

void PopupShop::SetTabIndex() {
  // If the tab is already selected, no change is triggered and the list keeps its scroll position.
  if (_tabGroup->TabIndex() != _selectTabIndex) _tabGroup->SetTabIndex(_selectTabIndex);
}

void PopupShop::OnTabChanged(int tab) {
  // Comes before the test for a source, so the description matches the tab even while there is no
  // data.
  ShowOnly(_descripts, tab);
  if (!_dataSource) return;
  const int count = _dataSource->GetTotalListCount(static_cast<ShopGroupCode>(tab));
  // The list is initialised once, by the first tab change that finds a source. Later changes set
  // the count and redraw the rows, which then read the new tab's goods.
  if (_loopListView->IsInitialized()) {
    _loopListView->SetListItemCount(count);
    _loopListView->RefreshAllShownItem();
  } else {
    _loopListView->Init(count, this, &PopupShop::OnGetItemByIndex);
  }
  // Without this a new tab would start at the scroll position of the one before.
  _loopListView->MoveToItem(0);
}

Ref<LoopListItem> PopupShop::OnGetItemByIndex(Ref<LoopListView> list, int index) {
  const auto category = static_cast<ShopGroupCode>(_tabGroup->TabIndex());
  ShopGoods goods = _dataSource->GetItemDataByIndex(category, index);
  // An index without goods yields an empty item rather than a row with nothing to show.
  if (!goods) return {};
  return ProvideRow<APopupShopItem>(
      *list, RowTemplate(category, index, *goods),
      [](auto& row) {
        // The handlers receive the row and read its goods at the click, so they stay right when
        // the row is reused for other goods.
        row.AddPurchaseEventListener(OnPurchaseGoods);
        row.AddInfoViewEventListener(OnInfoView);
      },
      [&](auto& row) { row.SetData(goods); });
}

void PopupShop::OnClickSubscriptionWithdrawal() { PopupSubscriptionWithdrawal::Open(); }

}  // namespace client
