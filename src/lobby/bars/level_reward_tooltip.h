#pragma once
// What the next level of the player's currency side brings.
#include "lobby/bars/tooltip_controller.h"
#include "lobby/scene/lobby_enum.h"

namespace Kavrin {
struct LevelRewardData;
}

namespace client {

class LevelRewardTooltipItem : public Component {
  COMPONENT(LevelRewardTooltipItem, Component)
 public:
  Ref<Image> _imgReward;
  Ref<Text> _txtReward;
  // False: an item that this client does not know.
  bool SetData(const Kavrin::LevelRewardData& reward);
};

// Fills itself whenever it is shown.
class LevelRewardTooltip : public TooltipController {
  COMPONENT(LevelRewardTooltip, TooltipController)
 public:
  Ref<Text> _txtDescription;
  Ref<SceneObject> _rewardContainer;
  Ref<LevelRewardTooltipItem> _itemTemplate;

 protected:
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void ShowRewards();
  std::vector<Ref<LevelRewardTooltipItem>> _rewardItems;
};

struct LevelRewardTooltipData {
  RECORD(LevelRewardTooltipData)
  LevelType levelType{};
  Color colorBg, colorFont;
};

// In the colours of the currency side.
class LevelRewardLobbyTooltip : public LevelRewardTooltip {
  COMPONENT(LevelRewardLobbyTooltip, LevelRewardTooltip)
 public:
  Ref<Image> _imgBg, _imgArrow;
  std::vector<LevelRewardTooltipData> _tooltipDatas;

 protected:
  void OnEnabled() override;
};

}  // namespace client
