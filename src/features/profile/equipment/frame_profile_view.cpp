/*
 * Shows every frame of the catalogue as a row, and the player's avatar in the worn frame beside
 * them. Refresh rebuilds the rows from the catalogue and the bag, and RefreshExpiredItem then sets
 * a timer for the earliest end, so it has to run second. Choose handles clicks and ReplaceExpired
 * handles the timer; both change the worn frame through the lobby and, on success, send a
 * FrameUpdateCommand, which brings control back to OnFrameUpdate for the redraw and the message.
 */
#include "features/profile/equipment/frame_profile_view.h"

#include "app/base/extensions.h"
#include "app/data/small_datas.h"
#include "app/popups/busy_scope.h"
#include "app/popups/dialogs.h"
#include "app/screen.h"
#include "engine/ui/loop_list_view.h"
#include "features/profile/avatar_commands.h"
#include "features/profile/equipment/equipment.h"
#include "features/profile/tabs/profile_view.h"
#include "features/social/tb_item_info_list.h"
#include "protocol/Kavrin/LevelDataInfo.h"
#include "protocol/Kavrin/LevelRewardData.h"
#include "protocol/Kavrin/Lobby/ITEM_MAIN_CATEGORY.h"
#include "protocol/Kavrin/Lobby/ITEM_SUB_CATEGORY.h"
#include "protocol/Kavrin/Lobby/UnEquipItem_Req.h"
#include "protocol/Kavrin/UserInfo_VPClient.h"

namespace client {

using namespace Kavrin;
using namespace Kavrin::Lobby;

FIELDS(FrameListViewItem, _goEmpty, _goFrame, _imgFrame, _goFrameChecked, _goUnlockCondition,
       _txtUnlockCondition, _goFrameNameChecked, _txtFrameName, _fontColors)
FIELDS(FrameProfileView, _aniAvatar, _imgAvatar, _goBg, _goOutline, _imgFrame, _txtFrameName,
       _listView, _messageView, _txtMessageView)
METHODS(FrameProfileView, OnExpiredItem)

namespace {

// WornFrame and Equipment::Equip both go through this member pointer, so what is read here is the
// field that Equip writes.
constexpr Equipment::Worn kWornFrame = &UserInfo_VPClient::curFrameItemGroupCode;

int& WornFrame() { return MyInfo::Instance().userInfo_client.*kWornFrame; }

std::string FrameName(int subCategory) {
  return LocalizeWapper::GetString("ITEM_" + std::string(EnumName(ITEM_SUB_CATEGORY(subCategory))));
}

void AnnounceFrame(std::string_view noticeKey) {
  Managers::Command().InvokeCommand(FrameUpdateCommand(LocalizeWapper::GetString(noticeKey)));
}

// Returns the error code.
Task<int> TakeOffFrame() {
  UnEquipItem_Req request;
  request.itemID = WornFrame();
  auto answer = co_await AskLobby(request);
  // Zero stands for no frame. The field is changed only after the server agrees, so a refusal or
  // an exception leaves the old frame in the record.
  if (answer->errorCode == 0) WornFrame() = 0;
  co_return answer->errorCode;
}

Task<bool> TakeOffExpiredFrame() {
  try {
    if (co_await TakeOffFrame() == 0) co_return true;
  } catch (const std::exception& error) {
    DebugLog::KELog(error.what());
  }
  // Both a refusal and a failed request end here with the general code -1. The dialog stands
  // outside the handler because co_await is not allowed in a catch block.
  co_await Dialogs::TellErrorCode(-1);
  co_return false;
}

// All frames of the catalogue: those that end latest first, those without an end last.
Equipment::Groups<FrameListViewItemData> CatalogueFrames() {
  Equipment::Groups<FrameListViewItemData> rows;
  Ref<TB_ItemInfoList> catalogue = TB_ItemInfoList::Get();
  if (!catalogue) return rows;
  for (const auto& frame : catalogue->Datas) {
    // Several catalogue items can share a picture, and the first one gives the row its id. With
    // items 501 and 502 both of sub-category 7, one row with id 501 results, and the bag's copies
    // of either are added to it.
    if (frame.MainCategoryID != static_cast<int>(ITEM_MAIN_CATEGORY::FRAME) ||
        std::ranges::count(rows, frame.SubCategoryID, &FrameListViewItemData::SubCategoryID) > 0)
      continue;
    // This refers to the object that the shared pointer owns, not to the slot in the vector.
    // Replacing rows.back() below destroys that object, so row must not be used after it.
    auto& row = *rows.emplace_back(
        std::make_shared<FrameListViewItemData>(frame.ItemID, frame.SubCategoryID));
    for (const auto& item : MyInfo::Instance().PeriodicItemBag) {
      const auto* info = TB_ItemInfoList::Find(item.itemID);
      if (info && info->MainCategoryID == frame.MainCategoryID &&
          info->SubCategoryID == frame.SubCategoryID)
        row.AddItem(item);
    }
    // The expiry check reads EndUsedDate, which is set here from the items just added. Without any
    // dated item it becomes DateTime::Min, which HasEnd takes as no end.
    row.Rebuild();
    // One that has run out is a frame like any other that the player doesn't have.
    if (FrameProfileView::IsExpiredItem(row))
      rows.back() = std::make_shared<FrameListViewItemData>(frame.ItemID, frame.SubCategoryID);
  }
  // The end dates are swapped between the two sides to sort them downwards, while sub-categories
  // go upwards. Sub-category 4 ending in 5 days, 2 ending in 2 days, and 3 and 1 without an end
  // come out as 4, 2, 1, 3. RefreshExpiredItem depends on this order.
  std::ranges::sort(rows, [](const auto& a, const auto& b) {
    return std::tie(b->EndUsedDate, a->SubCategoryID) < std::tie(a->EndUsedDate, b->SubCategoryID);
  });
  return rows;
}

}  // namespace

void FrameListViewItem::SetItemData(std::shared_ptr<FrameListViewItemData> row, int index) {
  ItemData = std::move(row);
  ItemIndex = index;
  int itemId = ItemData->GetItemId();
  bool isFrame = ItemData->SubCategoryID != FrameListViewItemData::kUnEquip;
  // The order of the tests matters: the entry that takes the frame off is never locked, and the
  // worn frame is Checked even though the player also has it.
  State state = !isFrame                             ? State::Normal
                : itemId == WornFrame()              ? State::Checked
                : MyInfo::Instance().HasItem(itemId) ? State::Normal
                                                     : State::Lock;

  _goFrame->SetActive(isFrame);
  _goEmpty->SetActive(!isFrame);
  _txtFrameName->text = isFrame ? FrameName(ItemData->SubCategoryID)
                                : LocalizeWapper::GetString("PROFILE_UI_FRAME_UN_EQUIP");
  // The state's number is the index: Normal 0, Lock 1, Checked 2. The colours must keep the order
  // of the enum, and at() throws if there are fewer than three.
  _txtFrameName->color = _fontColors.at(static_cast<size_t>(state));
  if (isFrame)
    _imgFrame->sprite = Managers::AssetBundle().GetSprite(
        "VPX_Frame_M", Format("Frame_M_{0}", ItemData->SubCategoryID));
  _imgFrame->color = state == State::Lock ? Color{0.5f, 0.5f, 0.5f, 1} : Color{1, 1, 1, 1};
  _goUnlockCondition->SetActive(state == State::Lock);
  if (state == State::Lock) _txtUnlockCondition->text = GetUnlockInfo(itemId);
  _goFrameChecked->SetActive(state == State::Checked);
  _goFrameNameChecked->SetActive(state == State::Checked);
  // A worn or locked frame can't be clicked, so a tap sends no request for it.
  _button->interactable = state == State::Normal;
}

std::string FrameListViewItem::GetUnlockInfo(int itemId) {
  auto gives = [&](const LevelDataInfo& level) {
    return std::ranges::count(level.rewardList, itemId, &LevelRewardData::itemID) > 0;
  };
  // The FyxCoin levels are searched first, and the first level that gives the item wins. A frame
  // given by both lists therefore names only its FyxCoin level.
  const LevelDatas& levels = Managers::Data().Level();
  for (const LevelDataInfo& level : levels.FyxCoinLevelRewardItemList)
    if (gives(level))
      return LocalizeWapper::Format("PROFILE_UI_FRAME_UNLOCK_CONDITION_FYXCOIN", level.level);
  for (const LevelDataInfo& level : levels.PokerChipLevelRewardItemList)
    if (gives(level))
      return LocalizeWapper::Format("PROFILE_UI_FRAME_UNLOCK_CONDITION_POKERCHIP", level.level);
  return {};
}

void FrameProfileView::OnStarted() {
  _isStarted = true;
  // The list needs its callback before Refresh gives it a count and has its rows drawn.
  _listView->Init(0, this, &FrameProfileView::OnGetItemByIndex);
  _messageView->Hide();
  Refresh();
  RefreshExpiredItem();
}

void FrameProfileView::OnEnabled() {
  Base::OnEnabled();
  Managers::Command().AddCommandListenerUntilDisabled(this, &FrameProfileView::OnFrameUpdate);
  // Before OnStarted has run, the list has no callback yet. OnStarted does the first refresh
  // itself, and later activations do it here.
  if (!_isStarted) return;
  Refresh();
  RefreshExpiredItem();
}

void FrameProfileView::OnDisabled() {
  Base::OnDisabled();
  // No expiry is handled while the tab is hidden; OnEnabled rebuilds the rows and sets the timer
  // again.
  CancelInvoke("OnExpiredItem");
}

void FrameProfileView::Refresh() {
  SetAvatar(MyInfo::Instance().userInfo_client.curAvatarItemGroupCode);
  SetFrame(WornFrame());
  _itemDatas = CatalogueFrames();
  // Inserted after the sorting, so that this entry is at index 0 whatever the frames' dates are.
  _itemDatas.insert(_itemDatas.begin(),
                    std::make_shared<FrameListViewItemData>(FrameListViewItemData::kUnEquip,
                                                            FrameListViewItemData::kUnEquip));
  _listView->SetListItemCount(static_cast<int>(_itemDatas.size()));
  _listView->RefreshAllShownItem();
}

// Only a frame that is in the player's bag has an end.
bool FrameProfileView::IsExpiredItem(const FrameListViewItemData& row) {
  return row.HasEnd() && row.RemainingSeconds() <= 0;
}

bool FrameProfileView::IsExpiredItem(int itemId) const {
  // An id that is in no row counts as not expired.
  auto row = FindItemData(itemId);
  return row && IsExpiredItem(*row);
}

void FrameProfileView::RefreshExpiredItem() {
  // Rows with an end stand in front, the latest first, so the first one met from the back is the
  // next to run out. For ends in 5 days, 2 days and none, the search skips the last and stops at 2
  // days. The timer covers each such frame, not just the worn one, since its row has to change
  // too.
  auto first = std::find_if(_itemDatas.rbegin(), _itemDatas.rend(),
                            [](const auto& row) { return row->HasEnd(); });
  if (first == _itemDatas.rend()) return;
  CancelInvoke("OnExpiredItem");
  Invoke("OnExpiredItem", std::max((*first)->RemainingSeconds(), 0.));
}

void FrameProfileView::SetAvatar(int itemId) {
  if (const auto* item = TB_ItemInfoList::Find(itemId))
    _imgAvatar->sprite = Managers::AssetBundle().GetSprite(
        "VPX_Avatar_Square_L", Format("Avatar_Square_L_{0}", item->SubCategoryID));
}

void FrameProfileView::SetFrame(int itemId) {
  const auto* item = TB_ItemInfoList::Find(itemId);
  // An id without a catalogue entry, such as that of no frame, hides the picture and its
  // background and shows the outline with the empty text.
  _goBg->SetActive(item);
  _imgFrame->object->SetActive(item);
  _goOutline->SetActive(!item);
  _txtFrameName->text =
      item ? FrameName(item->SubCategoryID) : LocalizeWapper::GetString("PROFILE_UI_FRAME_EMPTY");
  if (item)
    _imgFrame->sprite = Managers::AssetBundle().GetSprite(
        "VPX_Frame_L", Format("Frame_L_{0}", item->SubCategoryID));
}

Ref<LoopListItem> FrameProfileView::OnGetItemByIndex(Ref<LoopListView> list, int index) {
  if (ExtensionList::OutOfRange(_itemDatas, index)) return {};
  return ProvideRow<FrameListViewItem>(
      *list, "Item",
      [this](auto& row) { row.Init(std::bind_front(&FrameProfileView::OnItemClicked, this)); },
      [&](auto& row) { row.SetItemData(_itemDatas[index], index); });
}

void FrameProfileView::OnFrameUpdate(const FrameUpdateCommand& command) {
  // Only the worn id has changed, so redrawing the visible rows is enough; the order of the list
  // doesn't depend on it.
  SetFrame(WornFrame());
  _listView->RefreshAllShownItem();
  // The start time 0 makes the animation begin again even if it is still playing from the previous
  // change.
  _aniAvatar->Play("PopupProfile_Change", -1, 0);
  _txtMessageView->text = command.Msg;
  _messageView->Show();
}

// Takes the item id by value and not a row, because a Refresh during one of the waits replaces the
// rows.
Routine FrameProfileView::Choose(int itemId) {
  const MyInfo& me = MyInfo::Instance();
  if (itemId == FrameListViewItemData::kUnEquip) {
    // Without a worn frame in the player's possession there is nothing to take off, and no request
    // is sent.
    if (!me.HasItem(WornFrame())) co_return;
    if (int errorCode = co_await TakeOffFrame())
      co_await Dialogs::TellErrorCode(errorCode);
    else
      AnnounceFrame("PROFILE_FRAME_TOAST_POPUP_CLEAR");
  } else if (IsExpiredItem(itemId)) {
    co_await Dialogs::Tell(Dialogs::kAlarmTitle, "PROFILE_UI_ITEM_EXPIRED");
    // The player may have left the tab while the dialog was open; then OnEnabled does the refresh
    // on return.
    if (IsActive()) OnExpiredItem();
  } else if (me.HasItem(itemId)) {
    // With false, an answer that the frame is already in use counts as a refusal and is shown, not
    // announced as a change.
    if (co_await Equipment::Equip(kWornFrame, itemId, false))
      AnnounceFrame("PROFILE_FRAME_TOAST_POPUP_APPLY");
  }
}

Routine FrameProfileView::ReplaceExpired() {
  CancelInvoke("OnExpiredItem");
  if (IsExpiredItem(WornFrame())) {
    auto lasting = std::ranges::find_if(_itemDatas, [](const auto& row) {
      return !row->HasEnd() && MyInfo::Instance().HasItem(row->GetItemId());
    });
    if (lasting == _itemDatas.end()) {
      if (co_await TakeOffExpiredFrame()) AnnounceFrame("FRAME_UI_ITEM_EXPIRED");
    } else if (co_await Equipment::EquipStandIn(kWornFrame, (*lasting)->GetItemId())) {
      AnnounceFrame("PROFILE_FRAME_TOAST_POPUP_APPLY");
    }
  }
  // The tab can be hidden during the requests, and setting the timer now would undo the cancelling
  // in OnDisabled.
  if (!IsActive()) co_return;
  Refresh();  // the expired row loses its end, so that a refusal is not asked for over and over
  RefreshExpiredItem();
}

}  // namespace client
