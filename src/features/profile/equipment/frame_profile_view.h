#pragma once

#include "app/texts/format.h"
#include "engine/text/datetime.h"
#include "features/profile/avatar_commands.h"
#include "features/profile/equipment/equipment.h"
#include "features/profile/equipment/user_periodic_view_item_data.h"
#include "features/profile/tabs/profile_view.h"

namespace client {

class PopupProfileMessageView;

// A frame of the catalogue, with the player's time-limited copies of it.
class FrameListViewItemData : public UserPeriodicViewItemData {
 public:
  static constexpr int kUnEquip =
      -1;  // item and sub-category of the entry that takes the frame off

  FrameListViewItemData(int itemId, int subCategory)
      : UserPeriodicViewItemData(subCategory), _itemId(itemId) {}
  int GetItemId() const override { return _itemId; }
  bool HasEnd() const { return EndUsedDate != DateTime::Min(); }

 private:
  int _itemId;
};

// A frame of the list: equipped, owned, or locked with what unlocks it.
class FrameListViewItem : public EquipmentRow {
  COMPONENT(FrameListViewItem, EquipmentRow)
 public:
  enum class State : int { Normal, Lock, Checked };

  Ref<SceneObject> _goEmpty, _goFrame;
  Ref<Image> _imgFrame;
  Ref<SceneObject> _goFrameChecked, _goUnlockCondition;
  Ref<Text> _txtUnlockCondition;
  Ref<SceneObject> _goFrameNameChecked;
  Ref<Text> _txtFrameName;
  // By state.
  std::vector<Color> _fontColors{Utils::Color::StrToColor("#7f5deb"),
                                 Utils::Color::StrToColor("#504b8b"),
                                 Utils::Color::StrToColor("#b4b1f0")};
  std::shared_ptr<FrameListViewItemData> ItemData;

  void SetItemData(std::shared_ptr<FrameListViewItemData> row, int index);
  static std::string GetUnlockInfo(int itemId);  // empty: no level gives it
};

// All frames, beside the player's picture in the equipped one.
class FrameProfileView : public AProfileView {
  COMPONENT(FrameProfileView, AProfileView)
 public:
  Ref<Animator> _aniAvatar;
  Ref<Image> _imgAvatar;
  Ref<SceneObject> _goBg, _goOutline;
  Ref<Image> _imgFrame;
  Ref<Text> _txtFrameName;
  Ref<LoopListView> _listView;
  Ref<PopupProfileMessageView> _messageView;
  Ref<Text> _txtMessageView;

  void Refresh();
  void RefreshExpiredItem();  // waits for the frame that runs out first
  void SetAvatar(int itemId);
  void SetFrame(int itemId);
  Ref<LoopListItem> OnGetItemByIndex(Ref<LoopListView> list, int index);
  std::shared_ptr<FrameListViewItemData> FindItemData(int itemId) const {
    return Equipment::Find(_itemDatas, itemId);
  }
  static bool IsExpiredItem(const FrameListViewItemData& row);
  bool IsExpiredItem(int itemId) const;
  void OnItemClicked(int index) { Forget(Choose(_itemDatas.at(index)->GetItemId())); }
  void OnExpiredItem() { Forget(ReplaceExpired()); }

 protected:
  void OnStarted() override;
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void OnFrameUpdate(const FrameUpdateCommand& command);
  Routine Choose(int itemId);
  Routine ReplaceExpired();

  bool _isStarted = false;
  Equipment::Groups<FrameListViewItemData> _itemDatas;
};

}  // namespace client
