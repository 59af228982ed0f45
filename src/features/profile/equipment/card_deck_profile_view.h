/*
 * A profile tab listing the player's card decks, with rows that count down the time each has left.
 * A click goes through OnItemClicked to the coroutine Choose, and an expiry through OnExpiredItem
 * to ReplaceExpired. FindItemData looks a deck up by the item that its group currently has in use.
 */
#pragma once

#include "app/base/command.h"
#include "features/profile/equipment/equipment.h"
#include "features/profile/equipment/user_periodic_view_item_data.h"
#include "features/profile/tabs/profile_view.h"

namespace client {

class PopupProfileMessageView;

using CardDeckListViewItemData = UserPeriodicViewItemData;

struct CardDeckUpdateCommand : Command {
  int ItemId;  // of the deck that is now equipped
  explicit CardDeckUpdateCommand(int itemId) : ItemId(itemId) {}
};

// A deck of the list.
class CardDeckListViewItem : public EquipmentRow {
  COMPONENT(CardDeckListViewItem, EquipmentRow)
 public:
  Ref<SceneObject> _goUsed;
  Ref<Text> _txtName, _txtRemainTime;
  Ref<Animator> _aniCarDeck;
  Ref<Image> _imgCardDeck;
  std::shared_ptr<CardDeckListViewItemData> ItemData;

  void SetItemData(std::shared_ptr<CardDeckListViewItemData> group, int index);
  void RefreshRemainTime();
  void SetRemainTime(const CardDeckListViewItemData& group);
  void Play();

 protected:
  // The first call comes after a second, then one each second. The method is found by its name, so
  // renaming it means changing this string too.
  void OnStarted() override { InvokeRepeating("RefreshRemainTime", 1, 1); }
};

// The player's card decks. It watches the equipped one also while another tab is shown.
class CardDeckProfileView : public AProfileView {
  COMPONENT(CardDeckProfileView, AProfileView)
 public:
  Ref<LoopListView> _listView;
  Ref<PopupProfileMessageView> _messageView;

  void Refresh();
  // A deck that is not in the list gives null, for which WatchExpiry has OnExpiredItem called
  // without delay. The raw pointer is read only during the call.
  void SetCardDeck(int itemId) { Equipment::WatchExpiry(*this, FindItemData(itemId).get()); }
  std::shared_ptr<CardDeckListViewItemData> FindItemData(int itemId) const {
    return Equipment::Find(_itemDatas, itemId);
  }
  Ref<LoopListItem> OnGetItemByIndex(Ref<LoopListView> list, int index);
  void OnItemClicked(int index) { Forget(Choose(index)); }
  void OnExpiredItem() { Forget(ReplaceExpired()); }

 protected:
  void OnStarted() override;
  void OnEnabled() override;

 private:
  void OnCardDeckUpdate(const CardDeckUpdateCommand& command);
  Routine Choose(int index);
  Routine ReplaceExpired();

  bool _isStarted = false;
  Equipment::Groups<CardDeckListViewItemData> _itemDatas;
};

}  // namespace client
