/*
 * Declares the avatar strip: the data of one group of avatars, its two kinds of row, and the view
 * that owns the list. The view holds the groups in order, so a row's index is also its index in
 * _itemDatas, and rows share their group with the view through a shared pointer.
 */
#pragma once

#include "engine/ui/describable.h"
#include "engine/ui/description.h"
#include "features/profile/equipment/equipment.h"
#include "features/profile/equipment/user_periodic_view_item_data.h"
#include "protocol/Kavrin/Lobby/MyProfileMain_Ans.h"

namespace client {

// A group of held avatars shown as one entry, with a mark if the list of new ids names one of
// them.
class AvatarSelectorViewItemData : public UserPeriodicViewItemData {
 public:
  using UserPeriodicViewItemData::UserPeriodicViewItemData;

  bool IsNew = false;

  // Hides the base's Rebuild and runs it first, then sets IsNew.
  void Rebuild(const std::vector<int>& newAvatarIds);
};

// An avatar of the strip.
class AvatarSelectorViewItem : public EquipmentRow, public Describable {
  COMPONENT(AvatarSelectorViewItem, EquipmentRow)
 public:
  Ref<Image> _imgAvatar, _imgTag;
  // Null until the first SetItemData.
  std::shared_ptr<AvatarSelectorViewItemData> ItemData;

  virtual void SetItemData(std::shared_ptr<AvatarSelectorViewItemData> group, int index);
  void Describe(Description& out) override;
};

// The equipped one, with the time that it has left.
class AvatarSelectorViewSelectedItem : public AvatarSelectorViewItem {
  COMPONENT(AvatarSelectorViewSelectedItem, AvatarSelectorViewItem)
 public:
  Ref<Image> _imgChecked;
  Ref<CanvasGroup> _tooltip;
  Ref<Text> _txtTooltip;

  // First after 1 s, then every second; the method is found by the name listed in METHODS.
  void Init() { InvokeRepeating("RefreshRemainTime", 1, 1); }
  void SetItemData(std::shared_ptr<AvatarSelectorViewItemData> group, int index) override;
  void RefreshRemainTime();
  void SetRemainTime();
};

// A snapping strip of the player's avatars, below a large picture of the equipped one.
class AvatarSelectorView : public Component {
  COMPONENT(AvatarSelectorView, Component)
 public:
  Ref<Animator> _animator;
  Ref<Image> _imgAvatar;
  std::vector<Ref<Button>> _btnArrow;  // left, right
  Ref<LoopListView> _listView;
  std::vector<Ref<SceneObject>> _goActivators;

  void SetData(const Kavrin::Lobby::MyProfileMain_Ans& ans) { Refresh(ans.newAvatarIdList); }
  void Refresh(std::vector<int> newAvatarIds);
  void SetAvatar(int itemId);
  void SetHorizontalScroll();
  void RefreshBtnArrows();
  Ref<LoopListItem> OnGetItemByIndex(Ref<LoopListView> list, int index);
  std::shared_ptr<AvatarSelectorViewItemData> FindItemData(int itemId) const {
    return Equipment::Find(_itemDatas, itemId);
  }
  void OnItemClicked(int index) { Forget(Choose(index)); }
  // Called directly by Choose when the tapped item has run out, and cancelled by name where a
  // timed call is pending.
  void OnExpiredItem() { Forget(ReplaceExpired()); }

 protected:
  void OnEnabled() override;
  void OnDisabled() override;
  void OnLateFrame() override;

 private:
  static constexpr int _shownItemCount = 5;  // that fit without scrolling

  void InitList();
  Routine Choose(int index);
  Routine ReplaceExpired();

  Equipment::Groups<AvatarSelectorViewItemData> _itemDatas;
  // An index into _itemDatas, or -1 if the worn avatar is in none of the groups.
  int _selectedIndex = -1;
  // Kept so that ReplaceExpired can refresh with the same ids.
  std::vector<int> _newAvatarIdList;
};

}  // namespace client
