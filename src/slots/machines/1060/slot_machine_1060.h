/*
 * Changes how the base keno machine runs its spins, results, wins and free games by overriding
 * those steps, which return routines and so can pause for the delays kept in the fields. Values of
 * an answer are read through Extra with the index constants at the top, and the last index of the
 * result block decides which hit is special. The base's own dispatch of win coins ends in an empty
 * override, so wins have to be shown by the other steps. References start empty and delays at 0,
 * so both need their values before a spin runs.
 */
#pragma once
#include "slots/machines/1060/parts_1060.h"

namespace slots::s1060 {

// Keno whose last ball, the Ra ball, may bring free games. Their wins are multiplied, by more with
// each retrigger. A panel of its own takes the place of the control bar's current win.
class SlotMachine1060 : public KenoMachine, public Describable {
  COMPONENT(SlotMachine1060, KenoMachine)
 public:
  // Both ends belong to the range, so it covers ten extras, and a loop over it has to run up to
  // and including the end.
  static constexpr int EXTRA_SELECT_INDEX_START = 0, EXTRA_SELECT_INDEX_END = 9;  // the marks
  static constexpr int EXTRA_RESULT_INDEX_START = EXTRA_INDEX_RESULT;
  // The 1 is taken off because this is the index of the last ball itself, not the one after it. A
  // block of 20 that began at 10 would end at 29. IsSpecialHit reads this very entry.
  static constexpr int EXTRA_RESULT_INDEX_END = EXTRA_INDEX_RESULT + EXTRA_COUNT_RESULT - 1;
  static constexpr int EXTRA_MULTI_INDEX = 34;  // the multiplier's step, from 1 on
  static constexpr int EXTRA_MULTI_VALUE = EXTRA_INDEX_MULTI_VALUE;
  static constexpr std::string_view POPUP_FREE_START = "FreeStartPopup1060";
  static constexpr std::string_view POPUP_FREE_RESULT = "FreeResultPopup1060";
  static constexpr std::string_view POPUP_RETRIGGER = "RetriggerPopup1060";
  static constexpr std::string_view POPUP_MULTI = "MultiplePopup1060";
  // A trigger is set on one animator, so the same text can serve several of them, as Open, Up and
  // Close do here. The texts must match the names in the animators exactly.
  static constexpr std::string_view RA_MULTI_OPEN_TRIGGER_NAME = "Open";
  static constexpr std::string_view RA_MULTI_UP_TRIGGER_NAME = "Up";
  static constexpr std::string_view RA_MULTI_CLOSE_TRIGGER_NAME = "Close";
  static constexpr std::string_view RA_MULTI_IDLE_TRIGGER_NAME = "Idle";
  static constexpr std::string_view RA_MULTI_STEP_INT_NAME = "Step";
  static constexpr std::string_view FREE_NUM_UP_TRIGGER_NAME = "Up";
  static constexpr std::string_view DIMMED_EFFECT_OPEN_TRIGGER_NAME = "Open";
  static constexpr std::string_view DIMMED_EFFECT_CLOSE_TRIGGER_NAME = "Close";
  static constexpr int RA_EFFECT_NUM = 1, BASE_SOUND_INDEX = 0, FREE_SOUND_INDEX = 1;

  Ref<DissolveEffect1060> boardDimmed;
  Ref<WinPanel1060> winPanel;
  Ref<RaTrail1060> raEffect;
  Ref<SceneObject> raEffectRoot, raEffectTarget;
  std::vector<Ref<SceneObject>> raMultiStartTarget;  // by step
  Ref<Animator> dimmedEffect, freeNumAni, raBonusMuiltiAni;
  Ref<TextMesh> freeCountText, freeTotalText;
  float raMultiOpenTime = 0, raMultiUpTime = 0, raMultiCloseTime = 0;
  float raHitDelay = 0, raEffectMoveDuration = 0, freeCountAddTime = 0;
  float boardDimmedDelay = 0, noHitDealy = 0;
  float beforeRetriggerPopupDelay = 0, afterRetriggerPopupDelay = 0;
  // AfterJackpot waits for afterJackpotPopupDelay; while that is still 0 it asks for no pause.
  float freeSpinStartDelay = 0, freeSpinEndDelay = 0, afterJackpotPopupDelay = 0;
  float multipleEffectDelay = 0, afterMultipleEffect = 0;
  float setWinCoinDuration = 0, setMultiWinCoinDuration = 0, setWinPanelCoinDuration = 0;
  // From the root of the control bar: where the multiplier lands, and the panel starts and lands.
  Vec2 addValue, winPanelAddPos, winTargetAddPos;
  Ref<SoundPlayer> freeBGM, pickSFX, pickComSFX, matchSFX, raHitSFX, freeStartSFX, multiStartSFX;
  Ref<SoundPlayer> retriggerSFX, addFreeSpinSFX, bellSFX, freeEndSFX, introSFX;
  std::vector<Ref<SoundPlayer>> multiSFX;  // by step
  std::vector<Ref<SoundPlayer>> retriggerVoiceSFX;

  GameObjectPool<RaTrail1060> raEffectPool;
  Ref<RaTrail1060> cuRaEffect;  // the one on the board
  int64_t exMulti = 0;          // of the last win
  int64_t shownMulti = 0;       // by the cabinet; an answer may bring the next one
  bool jackpotIncrease = false;

  // Deliberately empty: a call through this virtual moves no coin display, whatever amount,
  // duration or grade it carries.
  void DispatchWinCoins(int64_t, float, WinGrade, bool) override {}
  void DispatchErase() override;
  void SetupPopups() override;
  using Base::StartSpin;
  // Declaring this override hides the base's other overloads of the same name, so the using line
  // brings them back. The same holds for the other using lines in this class.
  void StartSpin() override;
  void UpdateJackpotCoins() override;
  void Describe(Description& out) override;

  Routine EnterState() override;
  Routine SpinStartState() override;
  Routine SpinEndState() override;
  Routine ResultStartState() override;

  // --- wins
  Routine HitState() override;
  Routine HitNormalState() override;
  using Base::HitNormal;
  // Five int64_t amounts follow the grade, so a swapped pair still compiles. Keep the order:
  // original before final, this win before the total, and the multiple last.
  Routine HitNormal(WinGrade winGrade, int64_t winCoinsOriginal, int64_t winCoins,
                    int64_t totalWinCoinsOriginal, int64_t totalWinCoins,
                    int64_t multiple) override;
  // The first argument selects this overload: a WinType with its balls comes here, a WinGrade goes
  // to the one above. The amounts keep the same order in both.
  Routine HitNormal(WinType winType, Balls ballRefs, int64_t winCoinsOriginal, int64_t winCoins,
                    int64_t totalWinCoinsOriginal, int64_t totalWinCoins,
                    int64_t multiple) override;
  Routine OpenMultiplierPopup(int64_t multiple) override;

  // --- free games
  Routine FreespinStartState() override;
  using Base::OpenFreespinPopup;
  Routine OpenFreespinPopup() override;
  Routine ExtraspinState() override;  // the retrigger was shown before the win
  using Base::OpenExtraSpinPopup;
  Routine OpenExtraSpinPopup() override;
  Routine FreespinEndState() override;
  using Base::OpenResultWinPopup;
  Routine OpenResultWinPopup() override;
  Routine MoveRaEffect();
  void ShowBoardDimmed();
  void HideBoardDimmed(bool immediately);

  // --- the board's events
  void OnSpinStateToUserInput(bool locked) override;
  void SetHitCount(int count) override;
  void ShowHitBar(int count) override;
  void SetUserPick();

 protected:
  // Gives 0 while the answer starts free games, without asking the base, so code that multiplies
  // by this value must allow for 0.
  int Multiple() const override { return Info->IsFreespinStart ? 0 : Base::Multiple(); }
  // Compares the number on the ball, not its position: if the last result extra holds 37, then 37
  // is the special hit and no other number is.
  bool IsSpecialHit(int number) const override { return number == Extra(EXTRA_RESULT_INDEX_END); }
  Balls MakeWinBalls() override;
  Routine AfterJackpot() override { return WaitForSeconds(afterJackpotPopupDelay); }

 private:
  // Looks the component up on each call and dereferences rollingMsg, which therefore has to be set
  // first.
  Ref<RollingMessage1060> Banner() const { return rollingMsg->GetComponent<RollingMessage1060>(); }
  // The index counts from the start of all extras, not from a block. IsSpecialHit passes
  // EXTRA_RESULT_INDEX_END, which already includes the start of its block.
  int Extra(int index) const;
  Routine ShowRaBall(int number);
  void ReturnRaEffect();
  Routine ShowRetrigger();
  Routine ShowMultipliedWin(int64_t winCoinsOriginal, int64_t winCoins, int64_t multiple);
  void CountTotalWithSound(int64_t coins, float duration);
  void StopWinSound();
  void AllowSkip();
  void SelectJukeBox(int index);
  void ClearBoard();
};

}  // namespace slots::s1060
