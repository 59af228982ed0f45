#pragma once
#include "app/popups/popup_base.h"
#include "lobby/bars/level_commands.h"
#include "protocol/Kavrin/LevelRewardData.h"

namespace client {

struct PopupLevelUpParam : Popup_Param {
  std::optional<LevelUpCommand> Data;
};

class PopupLevelUpRewardItem : public Component {
  COMPONENT(PopupLevelUpRewardItem, Component)
 public:
  Ref<Image> _imgReward;
  Ref<Text> _txtReward;

  void SetData(const Kavrin::LevelRewardData& reward);  // an unknown item changes nothing
};

// The banner of a slot machine's top bar that shows a new level and its rewards.
class PopupLevelUp : public Component {
  COMPONENT(PopupLevelUp, Component)
 public:
  Ref<Animator> Anim;
  Ref<Text> TxtLevel;
  std::vector<Ref<PopupLevelUpRewardItem>> Items;
  float AniTime = 6;

  void Show(const LevelUpCommand& command);
  void SetData(const LevelUpCommand& command);
  void Hide() { object->SetActive(false); }

 protected:
  void OnStarted() override;
  void OnDisabled() override { Hide(); }  // a hidden top bar stops the wait for the end

 private:
  Routine Stay();

  RoutineHandle staying_;
};

}  // namespace client
