#pragma once
// Symbols that bring a score or further spins of their own.
#include <queue>

#include "slots/legacy/features/cells.h"
#include "slots/legacy/flow/game_state_machine.h"

namespace client::legacy {

class CasinoString;
class CasinoText;
class SlotMachineAnimatorDirector;
class SlotMachineGameButtonState;
class SlotMachineReelEventStandard;

// For a newer machine: two or more minor-bonus symbols pay a score, which a banner shows. A theme's
// finder adds and binds it.
class SlotMachineMinorBonusGameController : public Component {
  COMPONENT(SlotMachineMinorBonusGameController, Component)
 public:
  Ref<SlotMachineAnimatorDirector> director;
  Ref<SlotMachineGameButtonState> buttonState;
  Ref<SlotMachineReelEventStandard> reelEventStandard;
  Ref<Animator> targetAnimator;  // the banner
  Ref<CasinoString> targetText;
  bool isShowEvent = false;
  std::string parameterNameFirstLine = "FirstLine", parameterNameLastLine = "LastLine";
  std::string parameterNameShow = "Show", parameterNameHide = "Hide";
  std::string parameterNameUnuseBigwin = "UnuseBigwin";  // of the director

  void SaveMinorBonusValues(int reelIndex, int lineIndex, int64_t score);
  void InitMinorBonus();
  Routine StartMinorBonusGame();  // until the count-up and the banner have ended
  void OnAddScoreDone();
  void OnAnimationDone() { isAnimationDone = true; }

 private:
  void OnAddScore();
  void ShowEvent();
  void HideEvent();

  int minorBonusSymbolCount = 0;
  int firstLineIndex = 0, lastLineIndex = 0;
  int64_t addScore = 0;
  bool isScoreDone = false, isAnimationDone = false;
};

struct SpecialSymbolInfo {
  int reelIndex = 0, lineIndex = 0;
  std::string text;  // with "SPIN", or a number
};

// For an older machine: holds the flow while it shows each of them in turn.
class SpecialSymbolEvent : public SlotGameStateExtend {
  COMPONENT(SpecialSymbolEvent, SlotGameStateExtend)
 public:
  void Init();
  void AnimatorEvent(int reelIndex, int lineIndex, std::string text);
  Routine Enter(Ref<SlotGameStateBase> state) override;

 protected:
  void OnCreated() override;

 private:
  void PointAt(int reelIndex, int lineIndex);

  Ref<Animator> animator;
  Ref<CasinoText> casinoText;
  std::queue<SpecialSymbolInfo> SpecialEventList;
};

}  // namespace client::legacy
