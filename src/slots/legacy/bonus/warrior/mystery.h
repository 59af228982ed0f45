#pragma once
#include "slots/legacy/bonus/warrior/stages.h"

namespace client::legacy {

// The warrior's mystery wheel, which comes up behind a cover after a spin of the main game. Its
// event is the won amount and the amounts of the five pieces. It saves the wheel's angle.
class WarriorMysteryMain : public HostedBonusGame {
  COMPONENT(WarriorMysteryMain, HostedBonusGame)
 public:
  bool isRestore = false;  // the next start shows a wheel that has been spun

  void InitStep(WarriorMysteryMainDesign& design);
  Routine MysteryStartGame();  // ends at once where the spin has no event
  void OnClickSpin() { EventButtonClick(); }
  void EventButtonClick();

  // --- from the clips of the covers
  void MysteryMainStartCoverInEnd() { EndCover(true); }
  void MysteryMainStartCoverOutEnd() { EndCover(false); }
  void MysteryMainEndCoverInEnd() { EndCover(true); }
  void MysteryMainEndCoverOutEnd() { EndCover(false); }

  // --- from the machine
  void StoEndCallBack();  // skips the count-up
  void OnAddScoreCallBack(int64_t /*shownWin*/) { isSpinActive = false; }
  void OnResultMysteryCallBack();

 private:
  Routine StateStartCover();
  Routine StateEndCover();
  Routine PlayCover(std::string trigger);
  void EndCover(bool isIn);
  void ShowWheel();
  Routine ResultAnimationCoroutine();
  void GetSenderState(BONUSSTATE state);

  Ref<WarriorMysteryMainDesign> mysteryDesign;
  Ref<Animator> animatorController;
  Ref<AudioSource> audioSourceTarget;
  int64_t mystaryScore = 0;
  std::vector<int64_t> eventInfo;  // the pieces
  bool isResult = false;           // until the result is closed
  bool isSpinActive = false;       // while the win is counted
  bool isCoverMoving_ = false;
};

}  // namespace client::legacy
