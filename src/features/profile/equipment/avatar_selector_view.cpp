#include "features/profile/equipment/avatar_selector_view.h"

#include "app/base/extensions.h"
#include "app/popups/dialogs.h"
#include "app/screen.h"
#include "engine/ui/loop_list_view.h"
#include "features/profile/avatar_commands.h"
#include "features/profile/equipment/equipment.h"
#include "features/profile/equipment/user_periodic_view_item_data.h"
#include "features/profile/tabs/profile_view.h"
#include "features/social/tb_item_info_list.h"
#include "protocol/Kavrin/Lobby/ITEM_MAIN_CATEGORY.h"
#include "protocol/Kavrin/UserInfo_VPClient.h"

namespace client {

using namespace Kavrin;
using namespace Kavrin::Lobby;

FIELDS(AvatarSelectorViewItem, _imgAvatar, _imgTag)
FIELDS(AvatarSelectorViewSelectedItem, _imgChecked, _tooltip, _txtTooltip)
METHODS(AvatarSelectorViewSelectedItem, RefreshRemainTime)
FIELDS(AvatarSelectorView, _animator, _imgAvatar, _btnArrow, _listView, _goActivators)
METHODS(AvatarSelectorView, OnExpiredItem)

namespace {

// Points to the field of the worn avatar, so that the shared Equipment functions can change it.
constexpr Equipment::Worn kWornAvatar = &UserInfo_VPClient::curAvatarItemGroupCode;

int WornAvatar() { return MyInfo::Instance().userInfo_client.*kWornAvatar; }

}  // namespace

void AvatarSelectorViewItemData::Rebuild(const std::vector<int>& newAvatarIds) {
  UserPeriodicViewItemData::Rebuild();
  IsNew = std::ranges::any_of(newAvatarIds, [this](int id) { return Contain(id); });
}

void AvatarSelectorViewItem::SetItemData(std::shared_ptr<AvatarSelectorViewItemData> group,
                                         int index) {
  ItemData = std::move(group);
  ItemIndex = index;
  // Set both ways, because a reused row may still show the tag of its former group.
  _imgTag->object->SetActive(ItemData->IsNew);
  _imgAvatar->sprite = Managers::AssetBundle().GetSprite(
      "VPX_Avatar_Square_M", Format("Avatar_Square_M_{0}", ItemData->SubCategoryID));
}

void AvatarSelectorViewItem::Describe(Description& out) {
  const auto* item = ItemData ? TB_ItemInfoList::Find(ItemData->GetItemId()) : nullptr;
  if (!item) return;
  std::string name = LocalizeWapper::GetString(item->Name) + (ItemData->IsNew ? " (new)" : "");
  if (_button)
    out.Label(_button, name);
  else
    out.Line(name + " (in use)");
}

void AvatarSelectorViewSelectedItem::SetItemData(std::shared_ptr<AvatarSelectorViewItemData> group,
                                                 int index) {
  Base::SetItemData(std::move(group), index);
  SetRemainTime();
}

void AvatarSelectorViewSelectedItem::RefreshRemainTime() {
  if (ItemData && object->IsActive()) SetRemainTime();
}

void AvatarSelectorViewSelectedItem::SetRemainTime() {
  Equipment::ShowRemainingTime(*ItemData, *_txtTooltip, *_tooltip->object);
}

void AvatarSelectorView::OnEnabled() { ShowAll(_goActivators); }

void AvatarSelectorView::OnDisabled() {
  HideAll(_goActivators);
  // A call still pending would open the expiry notice after the tab has closed.
  CancelInvoke("OnExpiredItem");
}

void AvatarSelectorView::OnLateFrame() {
  Ref<LoopListItem> item = _listView->GetShownItem(_selectedIndex);
  if (auto selected = item ? item->GetComponent<AvatarSelectorViewSelectedItem>() : nullptr) {
    // Fades the tooltip with the cube of the distance from the snap point: at 125 the alpha is 1 -
    // 0.5 * 0.5 * 0.5 = 0.875, at 250 and beyond it is 0.
    float away = std::abs(_listView->DistanceFromSnapPoint(*item)) / 250;
    selected->_tooltip->alpha = std::max(1 - away * away * away, 0.f);
  }
}

void AvatarSelectorView::InitList() {
  _btnArrow.at(0)->onClick.Add(this, [this] { _listView->SnapTo(_listView->NearestIndex() - 1); });
  _btnArrow.at(1)->onClick.Add(this, [this] { _listView->SnapTo(_listView->NearestIndex() + 1); });
  // Takes any arguments, as the three events may pass different ones.
  auto refreshArrows = [this](auto&&...) { RefreshBtnArrows(); };
  _listView->onEndDrag.Add(this, refreshArrows);
  _listView->onSnapFinished.Add(this, refreshArrows);
  _listView->onSnapNearestChanged.Add(this, refreshArrows);
  _listView->Init(0, this, &AvatarSelectorView::OnGetItemByIndex,
                  {.distanceForNew = 100,
                   .distanceForRecycle = 200,
                   .smoothRate = 0.1f,
                   .snapFinishThreshold = 0.01f,
                   .snapSpeedThreshold = 25,
                   .itemDefaultSize = 0});
}

void AvatarSelectorView::Refresh(std::vector<int> newAvatarIds) {
  _newAvatarIdList = std::move(newAvatarIds);
  _itemDatas = Equipment::HeldGroups<AvatarSelectorViewItemData>(ITEM_MAIN_CATEGORY::AVATAR);
  for (const auto& group : _itemDatas) group->Rebuild(_newAvatarIdList);
  auto worn = std::ranges::find_if(_itemDatas,
                                   [](const auto& group) { return group->Contain(WornAvatar()); });
  // Stays -1 when no held group contains the worn avatar; then no row is drawn as selected.
  _selectedIndex = worn == _itemDatas.end() ? -1 : static_cast<int>(worn - _itemDatas.begin());

  if (!_listView->IsInitialized()) InitList();
  _listView->SetListItemCount(static_cast<int>(_itemDatas.size()));
  // Falls back to the first item when nothing is selected, as -1 is no position.
  _listView->MoveToItem(std::max(_selectedIndex, 0), 134);
  SetHorizontalScroll();
  RefreshBtnArrows();
  SetAvatar(WornAvatar());
}

void AvatarSelectorView::SetHorizontalScroll() {
  _listView->horizontal = std::ssize(_itemDatas) > _shownItemCount;
  if (_listView->horizontal) return;
  // Five items take 4 * 67 + 90 = 358; in a view 400 wide the content then gets an x of (400 -
  // 358) / 2 = 21.
  float width = (static_cast<float>(_itemDatas.size()) - 1) * 67 + 90;  // items overlap
  Ref<SceneObject> view = _listView->viewport ? _listView->viewport : _listView->object;
  _listView->content->SetAnchoredPosition({(view->Size().x - width) / 2, 0});
}

void AvatarSelectorView::RefreshBtnArrows() {
  // With five shown items half is 2. For 9 items the left arrow shows from index 3 on, the right
  // one up to index 5.
  int half = _shownItemCount / 2, nearest = _listView->NearestIndex();
  _btnArrow.at(0)->object->SetActive(_listView->horizontal && nearest > half);
  _btnArrow.at(1)->object->SetActive(
      _listView->horizontal && (nearest <= half || nearest < std::ssize(_itemDatas) - half - 1));
}

Ref<LoopListItem> AvatarSelectorView::OnGetItemByIndex(Ref<LoopListView> list, int index) {
  if (ExtensionList::OutOfRange(_itemDatas, index)) return {};
  auto fill = [&](auto& row) { row.SetItemData(_itemDatas[index], index); };
  auto initSelected = [](auto& row) {
    row.object->SetAsLastSibling();  // above its neighbours
    row.Init();
  };
  auto initOther = [this](auto& row) {
    // Keeps the overlapping neighbours below the selected row.
    row.object->SetAsFirstSibling();
    row.Init(std::bind_front(&AvatarSelectorView::OnItemClicked, this));
  };
  return index == _selectedIndex
             ? ProvideRow<AvatarSelectorViewSelectedItem>(*list, "SelectedItem", initSelected, fill)
             : ProvideRow<AvatarSelectorViewItem>(*list, "Item", initOther, fill);
}

void AvatarSelectorView::SetAvatar(int itemId) {
  if (const auto* item = TB_ItemInfoList::Find(itemId))
    _imgAvatar->sprite = Managers::AssetBundle().GetSprite(
        "VPX_Avatar_L", Format("Avatar_L_{0}", item->SubCategoryID));
  Equipment::WatchExpiry(*this, FindItemData(itemId).get());
}

Routine AvatarSelectorView::Choose(int index) {
  // Copied before the first suspension, since Refresh may replace _itemDatas meanwhile.
  int itemId = _itemDatas.at(index)->GetItemId();
  // The item may have run out since the row was drawn.
  if (!MyInfo::Instance().HasItem(itemId)) co_return OnExpiredItem();
  if (!co_await Equipment::Equip(kWornAvatar, itemId)) co_return;
  // Sent before the test for an open tab, so that other widgets showing the avatar follow even if
  // it has closed.
  Managers::Command().InvokeCommand(AvatarUpdateCommand());
  if (!IsActive()) co_return;
  _selectedIndex = index;
  // Both the old and the new selection now need the other kind of row.
  _listView->RefreshAllShownItem();
  SetAvatar(WornAvatar());
  _animator->Play("PopupProfile_Avatar_Change", -1, 0);
}

Routine AvatarSelectorView::ReplaceExpired() {
  // A tap on an expired item also leads here, and a timed call must not open the notice a second
  // time.
  CancelInvoke("OnExpiredItem");
  const auto groups = _itemDatas;  // the tab may close meanwhile
  co_await Dialogs::Tell(Dialogs::kAlarmTitle, "AVATAR_UI_ITEM_EXPIRED");
  if (Equipment::HasRunOut(groups, WornAvatar())) {  // and not just another that was tapped
    if (!co_await Equipment::EquipStandIn(kWornAvatar, Equipment::FirstUsable(groups))) co_return;
    Managers::Command().InvokeCommand(AvatarUpdateCommand());
  }
  if (IsActive()) Refresh(_newAvatarIdList);
}

}  // namespace client
