#pragma once
#include "slots/legacy/bonus/hosted/hosted_game.h"
#include "slots/legacy/bonus/warrior/design.h"

namespace client::legacy {

// The stages of the warrior's bonus game: three attacks, then the wheel. One is shown at a time.
class MultiStepControl {
 public:
  static constexpr int secondWheel = 3;  // the stage of the wheel
  static constexpr size_t kWalls = 3;    // an attack saves a byte for each

  std::vector<StepContainer> stepContainer;
  int step = 0;

  void Init(Ref<Animator> animator, std::vector<StepContainer> stages,
            std::function<void(int)> onNextStep, std::function<void()> onButton);
  StepContainer& CurrentContainer() { return stepContainer.at(step); }
  StepContainer& NextContainer() { return stepContainer.at(step + 1); }
  StepContainer& SecondContainer() { return stepContainer.at(secondWheel); }
  bool IsSecond() const { return step == secondWheel; }
  bool IsCollect(const std::vector<int>& scoreList) const;  // this stage wins nothing
  Ref<MultiBonusGameWarriorDragButton> CurrentStepButton() const { return FirstHandle(step); }
  Ref<MultiBonusGameWarriorDragButton> NextStepButton() const { return FirstHandle(step + 1); }

  void SetStep();
  void NextStepView();
  void SetDisableButton();                   // a handle was released
  void SetRestoreCount(const Bytes& saved);  // hands each stage its part

 private:
  Ref<MultiBonusGameWarriorDragButton> FirstHandle(size_t stage) const;

  Ref<Animator> animatorController;
  std::function<void(int)> nextStepCallBack;
  std::function<void()> buttonCallBack;
};

enum class BONUSSTATE {
  BONUSSTATE_NONE,
  BONUSSTATE_SCOREWIN,
  BONUSSTATE_RESTORESCOREWIN,
  BONUSSTATE_RESULT
};

// Hands the wins of a game of stages to the machine, which answers with "OnAddScoreCallBack" and
// "OnResultCallBack".
class MultiBonusSender : public HostedBonusGame {
  COMPONENT(MultiBonusSender, HostedBonusGame)
 public:
  scoreConvertLongSize infoLongSize;
  Bytes restoreDataList;
  bool isSpinActive = false;  // the machine has not answered yet
  int64_t totalScore = 0;

  void SpinScoreState(BONUSSTATE state, int64_t score);  // a score of 0 brings the result
};

}  // namespace client::legacy
