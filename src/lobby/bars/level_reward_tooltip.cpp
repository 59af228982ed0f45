/*
 * Fills the tooltip that lists the rewards of the next level on the current currency side.
 * Whenever it is enabled, ShowRewards takes that level's info from the level data, sorts the
 * rewards and hands them to reusable rows, which choose picture and text by the kind of reward.
 * The lobby variant does the same and then colours itself by the entry of _tooltipDatas for that
 * side.
 */
#include "lobby/bars/level_reward_tooltip.h"

#include "app/base/extensions.h"
#include "app/data/small_datas.h"
#include "app/navigation/locator_helper.h"
#include "app/screen.h"
#include "features/social/tb_item_info_list.h"
#include "protocol/Kavrin/LevelRewardData.h"

namespace client {

FIELDS(LevelRewardTooltipItem, _imgReward, _txtReward)
FIELDS(LevelRewardTooltip, _txtDescription, _rewardContainer, _itemTemplate)
FIELDS(LevelRewardTooltipData, levelType, colorBg, colorFont)
FIELDS(LevelRewardLobbyTooltip, _imgBg, _imgArrow, _tooltipDatas)

bool LevelRewardTooltipItem::SetData(const Kavrin::LevelRewardData& reward) {
  using enum Kavrin::REWARDTYPE;
  AssetBundleManager& assets = Managers::AssetBundle();
  // Relies on the enum values from MONEY to CRYSTAL lying together; whatever is outside them is
  // looked up in the catalogue as an item.
  if (reward.type >= REWARDTYPE_MONEY && reward.type <= REWARDTYPE_CRYSTAL) {
    _txtReward->text = Utils::Money::GetMoneyMarkString(reward.amount);
    SetShown(_imgReward, true);
    LudraScriptExtension::Set(
        _imgReward,
        assets.GetSprite("VPX_Item_S", Format("Item_S_{0}", static_cast<int>(reward.type))), true);
    return true;
  }
  const auto* item = TB_ItemInfoList::Find(reward.itemID);
  if (!item) return false;
  LudraScriptExtension::Set(
      _imgReward,
      assets.GetSprite("VPX_ItemCommon_M", Format("Item_Common_M_{0}", item->MainCategoryID)),
      true);
  _txtReward->text = item->Name.empty() ? "" : LocalizeWapper::GetString(item->Name);
  return true;
}

void LevelRewardTooltip::OnEnabled() {
  Base::OnEnabled();
  // A failure while filling is logged and goes no further, so that it doesn't disturb whoever
  // shows the tooltip.
  try {
    ShowRewards();
  } catch (const std::exception& error) {
    DebugLog::KELog(error.what());
  }
}

void LevelRewardTooltip::ShowRewards() {
  const LevelDatas& levels = Managers::Data().Level();
  const Held<Kavrin::LevelDataInfo>& next =
      LocatorHelper::IsPokerChip() ? levels.PokerChipNextLevelInfo : levels.FyxCoinNextLevelInfo;
  std::vector<Kavrin::LevelRewardData> rewards;
  if (next) rewards = next->rewardList;
  // Stable, so that rewards of one type keep the order of the list.
  std::ranges::stable_sort(rewards, {}, &Kavrin::LevelRewardData::type);

  SetShown(_itemTemplate, false);
  while (_rewardItems.size() < rewards.size())
    _rewardItems.push_back(Instantiate(_itemTemplate, _rewardContainer));
  // Rows are added but not removed: after three rewards, a list of two refills the first two rows
  // and hides the third. A row whose item is unknown stays hidden as well.
  for (size_t i = 0; i < _rewardItems.size(); ++i)
    SetShown(_rewardItems[i], i < rewards.size() && _rewardItems[i]->SetData(rewards[i]));
  // Having no info counts as the highest level, just like a next level that needs no exp.
  bool isHighest = !next || next->exp == 0;
  _txtDescription->text = LocalizeWapper::GetString(
      isHighest ? "LEVEL_UI_TOOLTIP_MAX_LEVEL" : "LEVEL_UI_TOOLTIP_NEXT_LEVEL_REWARD");
}

void LevelRewardTooltip::OnDisabled() {
  Base::OnDisabled();
  HideAll(_rewardItems);
}

void LevelRewardLobbyTooltip::OnEnabled() {
  Base::OnEnabled();
  LevelType side = LocatorHelper::IsPokerChip() ? LevelType::Pokerchip : LevelType::Fyxcoin;
  auto look = std::ranges::find(_tooltipDatas, side, &LevelRewardTooltipData::levelType);
  // Without an entry for this side the colours stay as they are.
  if (look == _tooltipDatas.end()) return;
  if (_imgBg) _imgBg->color = look->colorBg;
  if (_imgArrow) _imgArrow->color = look->colorBg;
  if (_txtDescription) _txtDescription->color = look->colorFont;
}

}  // namespace client
