#pragma once
// What the lists of avatars, frames and card decks share.

#include "app/hub/my_info.h"
#include "app/texts/time.h"
#include "engine/text/datetime.h"
#include "engine/ui/text.h"
#include "features/profile/equipment/user_periodic_view_item_data.h"
#include "features/social/tb_item_info_list.h"
#include "protocol/Kavrin/Lobby/ITEM_MAIN_CATEGORY.h"
#include "protocol/Kavrin/UserInfo_VPClient.h"
#include "protocol/Kavrin/UserPeriodicItem.h"

namespace client {

// A row of such a list.
class EquipmentRow : public Component {
  COMPONENT(EquipmentRow, Component)
 public:
  Ref<Button> _button;
  int ItemIndex = 0;

  void Init(std::function<void(int index)> onClick);
};

namespace Equipment {

template <class Group>
using Groups = std::vector<std::shared_ptr<Group>>;

// The player's items of a category, one group for each picture that has not run out, the oldest
// first.
template <class Group>
Groups<Group> HeldGroups(Kavrin::Lobby::ITEM_MAIN_CATEGORY category) {
  Groups<Group> groups;
  for (const Kavrin::UserPeriodicItem& item : MyInfo::Instance().PeriodicItemBag) {
    const auto* info = TB_ItemInfoList::Find(item.itemID);
    if (!info || info->MainCategoryID != static_cast<int>(category)) continue;
    auto group = std::ranges::find(groups, info->SubCategoryID, &Group::SubCategoryID);
    if (group == groups.end())
      group = groups.insert(group, std::make_shared<Group>(info->SubCategoryID));
    (*group)->AddItem(item);
  }
  for (const auto& group : groups) group->UserPeriodicViewItemData::Rebuild();
  DateTime now = Utils::Time::GetNowDateTimeFromServer();
  std::erase_if(groups, [&](const auto& group) { return group->Expired(now); });
  std::ranges::stable_sort(groups, {}, &Group::StartUsedDate);
  return groups;
}

// The group whose item in use is that one; null: none.
template <class Group>
std::shared_ptr<Group> Find(const Groups<Group>& groups, int itemId) {
  auto found = std::ranges::find(groups, itemId, &Group::GetItemId);
  return found == groups.end() ? nullptr : *found;
}

template <class Group>
bool HasRunOut(const Groups<Group>& groups, int itemId) {
  const auto group = Find(groups, itemId);
  return !group || group->Expired(Utils::Time::GetNowDateTimeFromServer());
}

// The item that takes the place of one that has run out; -1: none.
template <class Group>
int FirstUsable(const Groups<Group>& groups) {
  for (const auto& group : groups)
    if (!group->Expired(Utils::Time::GetNowDateTimeFromServer()) &&
        MyInfo::Instance().HasItem(group->GetItemId()))
      return group->GetItemId();
  return -1;
}

// Has the owner's "OnExpiredItem" called when the group runs out; at once for none.
void WatchExpiry(Component& owner, const UserPeriodicViewItemData* group);
// Shows the time that a group has left on a label, or hides `holder` where it has no end ahead.
void ShowRemainingTime(const UserPeriodicViewItemData& group, Text& label, SceneObject& holder);

// The field of the player's record that says what is equipped.
using Worn = int32_t Kavrin::UserInfo_VPClient::*;
// Equips an item and notes it in the player's record. Shows a refusal and returns false for it. The
// busy indicator blocks a second choice, because answers don't identify their request.
Task<bool> Equip(Worn worn, int itemId, bool acceptsAlreadyUsed = true);
// The same for the stand-in of an item that has run out; also a failed request is shown.
Task<bool> EquipStandIn(Worn worn, int itemId);

}  // namespace Equipment

}  // namespace client
