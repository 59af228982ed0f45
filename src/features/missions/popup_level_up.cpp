/*
 * Shows a level-up banner for a set time and fills its reward slots. Show activates the object,
 * fills it through SetData and starts Stay, whose handle in staying_ tells OnStarted whether a
 * banner is already being shown.
 */
#include "features/missions/popup_level_up.h"

#include "app/screen.h"
#include "features/social/tb_item_info_list.h"
#include "protocol/Kavrin/MONEYTYPE.h"
#include "protocol/Kavrin/REWARDTYPE.h"

namespace client {

FIELDS(PopupLevelUpRewardItem, _imgReward, _txtReward)
FIELDS(PopupLevelUp, Anim, TxtLevel, Items, AniTime)

void PopupLevelUpRewardItem::SetData(const Kavrin::LevelRewardData& reward) {
  using enum Kavrin::REWARDTYPE;
  AssetBundleManager& assets = Managers::AssetBundle();
  _txtReward->text = "";  // the item may be newer than the client's table
  _imgReward->sprite = nullptr;
  // The test relies on the currency values lying together between these two enumerators; other
  // types are looked up by item id.
  if (reward.type >= REWARDTYPE_MONEY && reward.type <= REWARDTYPE_CRYSTAL) {
    _txtReward->text = Utils::Money::GetMoneyMarkString(reward.amount);
    _imgReward->sprite = assets.GetSprite("VPX_ItemCommon_Item",
                                          Format("Item_M_{0}", static_cast<int>(reward.type)));
  } else if (const auto* item = TB_ItemInfoList::Find(reward.itemID)) {
    _txtReward->text = item->Name.empty() ? "" : LocalizeWapper::GetString(item->Name);
    _imgReward->sprite =
        assets.GetSprite("VPX_Frame_M", Format("Frame_M_{0}", item->SubCategoryID));
  }
}

// A banner that begins inactive starts only after its first Show.
void PopupLevelUp::OnStarted() {
  if (!staying_.IsRunning()) Hide();
}

void PopupLevelUp::Show(const LevelUpCommand& command) {
  object->SetActive(true);
  SetData(command);
  // A second level-up restarts the time. Without this, one that came 4 seconds into a 6 second
  // banner would be hidden after 2.
  staying_.Stop();
  if (object->IsActive())
    staying_ = StartRoutine(Stay());
  else
    Hide();  // nothing would end its time
}

void PopupLevelUp::SetData(const LevelUpCommand& command) {
  const auto& account = MyInfo::Instance().userInfo_client;
  bool isFyxCoin = command.LevelType == Kavrin::MONEYTYPE::MONEYTYPE_MONEY;
  // The level comes from the stored account, not from the command, so the account must be updated
  // before Show.
  TxtLevel->text = Format("Lv.{0}", isFyxCoin ? account.fyxCoinLevel : account.pokerChipLevel);
  const auto& rewards = command.LevelDataInfo.rewardList;
  // Slots without a reward are hidden, and rewards beyond the number of slots are not shown.
  for (size_t i = 0; i < Items.size(); ++i) {
    SetShown(Items[i], i < rewards.size());
    if (i < rewards.size()) Items[i]->SetData(rewards[i]);
  }
}

Routine PopupLevelUp::Stay() {
  Anim->Play("popup_level_in", 0, 0);
  co_await Seconds(AniTime);
  Hide();
}

}  // namespace client
