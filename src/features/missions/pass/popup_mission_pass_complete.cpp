/*
 * Fills the popup that tells the player what a claim on the pass gave. Both Open overloads start
 * the popup without waiting for it and pass their arguments to the matching Init, which sends each
 * reward to SetReward. OnCreated must have hidden the groups before that, because SetReward only
 * turns groups on.
 */
#include "features/missions/pass/popup_mission_pass_complete.h"

#include "app/popups/open_popup.h"
#include "app/screen.h"
#include "features/missions/pass/mission_pass_track.h"
#include "features/profile/avatar.h"
#include "features/social/inventory_helper.h"
#include "protocol/Kavrin/REWARDTYPE.h"

namespace client {

FIELDS(PopupMissionPassComplete, _fyxCoin, _txtFyxCoin, _pokerChip, _txtPokerChip, _crystal,
       _txtCrystal, _avatar, _imgAvatar, _txtAvatar, _desc)

void PopupMissionPassComplete::Open(Rewards rewards) {
  // The callback captures by copy because Open returns without waiting for the popup, so its own
  // arguments may be gone by then.
  Forget(OpenPopup<PopupMissionPassComplete>(POPUP_DEPTH::STAGE_00,
                                             [=](auto& popup) { popup.Init(rewards); }));
}

void PopupMissionPassComplete::Open(int itemID, int64_t count) {
  Forget(OpenPopup<PopupMissionPassComplete>(POPUP_DEPTH::STAGE_00,
                                             [=](auto& popup) { popup.Init(itemID, count); }));
}

void PopupMissionPassComplete::OnCreated() {
  for (const Ref<SceneObject>& group : {_fyxCoin, _pokerChip, _crystal, _avatar})
    group->SetActive(false);
}

void PopupMissionPassComplete::Init(Rewards rewards) {
  // Purchased crystals are shown together with the others.
  constexpr int kPurchased = static_cast<int>(Kavrin::REWARDTYPE::REWARDTYPE_CRYSTAL_PURCHASE);
  // Both kinds of crystal write to the same text, so left apart the second would replace the
  // first. With 100 crystals and 50 purchased ones, one entry of 150 remains; with purchased ones
  // alone, the index creates the crystal entry from zero.
  if (auto purchased = rewards.extract(kPurchased))
    rewards[static_cast<int>(Kavrin::REWARDTYPE::REWARDTYPE_CRYSTAL)] += purchased.mapped();
  for (auto [itemID, count] : rewards) SetReward(itemID, count);
  // The size is taken after the merge. A lone avatar is shown without the description.
  if (rewards.size() == 1 && _avatar->IsActiveSelf())
    SetShown(_desc, false);
  else
    _desc->text = LocalizeWapper::GetString("MISSION_COMPLETE_DESC");
}

void PopupMissionPassComplete::Init(int itemID, int64_t count) {
  SetReward(itemID, count);
  bool isCurrency = InventoryHelper::IsCurrencyRewardType(static_cast<Kavrin::REWARDTYPE>(itemID));
  _desc->text = isCurrency ? LocalizeWapper::GetString("MISSION_COMPLETE_DESC") : "";
}

void PopupMissionPassComplete::SetReward(int itemID, int64_t count) {
  using enum Kavrin::REWARDTYPE;
  // An item id need not match an enumerator; it then fails the currency tests and is looked up as
  // an avatar. An id that is neither shows no group.
  auto type = static_cast<Kavrin::REWARDTYPE>(itemID);
  auto show = [&](const Ref<SceneObject>& group, const Ref<Text>& amount) {
    group->SetActive(true);
    amount->text = InventoryHelper::GetCountRewardType(type, count);
  };
  if (type == REWARDTYPE_MONEY) {
    show(_fyxCoin, _txtFyxCoin);
  } else if (type == REWARDTYPE_COIN) {
    show(_pokerChip, _txtPokerChip);
  } else if (type == REWARDTYPE_CRYSTAL || type == REWARDTYPE_CRYSTAL_PURCHASE) {
    show(_crystal, _txtCrystal);
  } else if (const auto* item = MissionPassViewPointReward::FindAvatar(itemID)) {
    _avatar->SetActive(true);
    _imgAvatar->SetAvatar(itemID);
    _txtAvatar->text = GetItemRewardName(itemID, item->SubCategoryID);
  }
}

std::string PopupMissionPassComplete::GetItemRewardName(int itemID, int subCategory) {
  std::string name = InventoryHelper::GetSubCategoryName(subCategory);
  std::string period = MissionPassViewPointReward::GetItemPeriod(itemID);
  return period.empty() ? name : name + " (" + period + ")";
}

}  // namespace client
