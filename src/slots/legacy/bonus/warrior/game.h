#pragma once
#include "engine/ui/camera.h"
#include "slots/legacy/bonus/warrior/stages.h"
#include "slots/legacy/design/casino_string.h"

namespace client::legacy {

// The warrior's bonus game. Each attack turns three walls, whose symbols stand for the stage's win.
// An attack without a win ends the game; after the third win, the wheel pays the rest.
//
// The bonus list is the total, the game, the wheel's multiplier, and for each attack its win and
// its code: twice the symbol that two walls show, plus 1 where the third shows it too. The saved
// bytes are the symbols of each attack, and then the wheel's angle.
class MultiBonusGameWarrior : public MultiBonusSender {
  COMPONENT(MultiBonusGameWarrior, MultiBonusSender)
 public:
  static constexpr int kSymbols = 5;

  MultiStepControl stepControl;

  void InitStep(MultiBonusGameWarriorDesign& design);
  void StartBonusGame(const SlotBonusGameInfo& start);
  void RestartBonusGame(const SlotInfoRestoreDataBonus& data);
  void OnClickSpin() { stepControl.SetDisableButton(); }

  // --- from the clips
  void AttackTurnWall(int wall) { animatorController->SetInteger("WheelStop", wall + 1); }
  void AttackEnd();
  void WallFoward();

  // --- from the machine
  void OnAddScoreCallBack(int64_t shownWin);
  Routine OnResultCallBack();
  void RestoreStateEnd() { EndRestoring(); }

  // --- amounts
  int64_t CurrentScore(int stage) const { return infoLongSize.At(3 + 2 * stage); }
  int64_t StepTotalScore(int stages) const;
  int64_t StepAddFeverTotalScore(int stages) const { return FeverScore() - StepTotalScore(stages); }
  int64_t ResultScore() const { return infoLongSize.At(0); }
  int64_t FeverScore() const { return ResultScore(); }  // the wheel shows the whole win
  int currentFever() const { return Entry(2); }
  int FindPayTableInt() const;  // the row of this stage
  // For the three walls. A code of -1 gives three different ones.
  static Bytes DrawSymbols(int code);

 private:
  int SymbolCode() const;
  bool IsAttackShown();  // a replay passes over the wins
  void ScalePayTable();
  void ShowGameCamera(bool isShown);
  void HideWalls(bool withSymbols);
  void TurnWallSymbol(int wall);
  void SetWheelPieces();
  void SetScoreTextView(int64_t score);
  void SetFeverTextView() { SetScoreTextView(FeverScore()); }
  void SpinScoreWin(BONUSSTATE state, int64_t score);
  void ResetAnimator();
  void EventNextStepCallback(int stage);
  void EventButtonCallback();
  void Save(const Bytes& more);
  void SetRestoreSymbol() { Save(DrawSymbols(SymbolCode())); }
  void SetRestoreRotate(float angle) { Save(AngleToBytes(angle)); }
  float GetRestoreRotate() { return AngleFromBytes(stepControl.CurrentContainer().restoreData); }
  bool IsRecordSound(const Bytes& saved) const;
  void RestoreStep();

  Routine WheelMovingCoroutine();
  Routine NextStepCoroutine();
  Routine SymbolEffectCoroutine();
  Routine ResultAnimationCoroutine();

  Ref<MultiBonusGameWarriorDesign> warriorDesign;
  Ref<Animator> animatorController;
  Ref<AudioSource> audioSourceTarget;
  std::vector<std::pair<Ref<CasinoString>, double>> payTables;  // each with its pay in total bets
  Ref<Camera> restoreWorldCamera;
};

}  // namespace client::legacy
