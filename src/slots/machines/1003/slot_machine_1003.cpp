/*
 * Adds a jackpot sequence, light lines and win sounds by mode to the base machine. HitState leaves
 * spins without a jackpot to the base; for a jackpot it starts the panel of the grade, counts the
 * coins up, shows the popup and moves on to the next state itself. During the count StartSpin only
 * asks for a skip, through two flags that MinibigwinForJackpot clears at its end.
 * enableJackpotEffect_ outlasts the win, so that the next spin start knows to return the panels to
 * idle.
 */
#include "slots/machines/1003/slot_machine_1003.h"

#include "engine/animation/skeleton.h"
#include "slots/machines/1003/jackpot_popup_1003.h"
#include "slots/machines/common/common.h"

namespace slots::s1003 {

FIELDS(SlotMachine1003, jpSkeletons, lightLines, jp1SymbolId, jp2SymbolId, jp3SymbolId,
       scatterSymbolId, jp1Sfx, jp2Sfx, jp3Sfx, scatterSfx, jpMinibigwinStartDelay,
       jpMinibigwinAfterDelay, jp9MinibigwinDuration, jp8MinibigwinDuration, jp7MinibigwinDuration,
       jp6MinibigwinDuration, jp5MinibigwinDuration)
METHODS(SlotMachine1003, OnSymbolAppeared)

void SlotMachine1003::OnSlotMachineAwake() {
  winSoundPlayer->SelectJukeBox(currentJukeBoxIndex_ = WINSOUND_NORMAL_INDEX);
  CacheOwnPopup<JackpotPopup1003>(*this, POPUP_JACKPOT);
}

// --- spins

void SlotMachine1003::StartSpin() {
  if (enableMinibigwinJackpot_)
    skipMinibigwinJackpot_ = true;
  else
    Base::StartSpin();
}

Routine SlotMachine1003::SpinStartState() {
  // Reads and clears the flag in one step, so the panels are reset once after a jackpot and not at
  // each spin.
  if (std::exchange(enableJackpotEffect_, false)) StopJackpotPanelEffect();
  // HitState leaves the light lines on their win trigger; this brings back those of the current
  // mode.
  OnReelModeChanged(CurrentReelMode);
  co_await Base::SpinStartState();
}

void SlotMachine1003::OnReelModeChanged(ReelMode mode) {
  if (mode == ReelMode::Free) {
    SetLightLines(LIGHTLINE_TRIGGER_FREE);
    currentJukeBoxIndex_ = WINSOUND_FREE_INDEX;
  } else if (mode == ReelMode::Regular) {
    SetLightLines(LIGHTLINE_TRIGGER_IDLE);
    currentJukeBoxIndex_ = WINSOUND_NORMAL_INDEX;
  }
  // Modes other than Free and Regular change neither lights nor index, and so select the last juke
  // box again.
  winSoundPlayer->SelectJukeBox(currentJukeBoxIndex_);
}

void SlotMachine1003::OnSymbolAppeared(const ReelEffect::TriggeredInfo& triggeredInfo) {
  const std::string& id = triggeredInfo.symbolInfo.id;
  if (id == jp1SymbolId)
    Play(jp1Sfx);
  else if (id == jp2SymbolId)
    Play(jp2Sfx);
  else if (id == jp3SymbolId)
    Play(jp3Sfx);
  else if (id == scatterSymbolId)
    Play(scatterSfx);
}

void SlotMachine1003::SetLightLines(std::string_view trigger) {
  LogDebug("SetLightLines : {0}", trigger);
  for (const Ref<AnimatorSkin>& line : lightLines)
    if (line->Current) line->Current->SetTrigger(trigger);
}

// --- jackpots

Routine SlotMachine1003::HitState() {
  SetLightLines(LIGHTLINE_TRIGGER_WIN);
  const SpinResult& result = Info->SpinResult;
  enableJackpotEffect_ = result.IsJackpot();
  // Nothing below runs without a jackpot.
  if (!enableJackpotEffect_) co_return co_await Base::HitState();

  int grade = result.JackpotGrade;
  int64_t winCoins = result.WinCoinsTotal;
  // A total of 1500 with a jackpot of 1000 holds 500 from elsewhere, so the popup says so. Equal
  // amounts leave the note off.
  bool includeLinePay = winCoins > result.WinCoinsJackpot;
  co_await Seconds(jpMinibigwinStartDelay);
  StartJackpotPanelEffect(grade);
  co_await MinibigwinForJackpot(winCoins, Info->TotalWinCoins, grade);
  co_await Seconds(jpMinibigwinAfterDelay);

  co_await OpenOwnPopup<JackpotPopup1003>(*this, POPUP_JACKPOT)
      .OnInitialize(&JackpotPopup1003::Open, grade, winCoins, includeLinePay, IsAutoClose())
      .SetBackgroundAlpha(0)
      .WaitForClose();
  // This branch does not go through the base HitState, so it has to change the state itself.
  NextState(GetStateBeforeEnd());
}

// A jackpot has been counted up and its symbols have been hit already.
Routine SlotMachine1003::HitBigwin(WinGrade winGrade, int64_t winCoins, int64_t totalWinCoins,
                                   bool dispatchWinCoins, bool hitSymbols) {
  // The flag is set on this path too, so that the next spin start resets the panels.
  bool isJackpot = enableJackpotEffect_ = Info->SpinResult.IsJackpot();
  return Base::HitBigwin(winGrade, winCoins, totalWinCoins, dispatchWinCoins && !isJackpot,
                         hitSymbols && !isJackpot);
}

Routine SlotMachine1003::HitJackpot(int jackpotGrade, int64_t winCoins, int64_t totalWinCoins,
                                    bool dispatchWinCoins, bool hitSymbols) {
  // A grade of -1 means no jackpot, and then both requests pass through unchanged.
  bool isJackpot = enableJackpotEffect_ = jackpotGrade != -1;
  return Base::HitJackpot(jackpotGrade, winCoins, totalWinCoins, dispatchWinCoins && !isJackpot,
                          hitSymbols && !isJackpot);
}

float SlotMachine1003::GetMinibigwinDuration(int jackpotGrade) const {
  switch (jackpotGrade) {
    case 0: return jp9MinibigwinDuration;
    case 1: return jp8MinibigwinDuration;
    case 2: return jp7MinibigwinDuration;
    case 3: return jp6MinibigwinDuration;
    // Grade 4 and any value outside 0 to 3 share this duration.
    default: return jp5MinibigwinDuration;
  }
}

Routine SlotMachine1003::MinibigwinForJackpot(int64_t coin, int64_t winCoinsTotal,
                                              int jackpotGrade) {
  enableMinibigwinJackpot_ = true;
  // Not awaited, so the symbols animate while the coins count up.
  hitSymbolsCoroutine = StartRoutine(HitSymbols(hitAnimationTime));

  float duration = GetMinibigwinDuration(jackpotGrade);
  winSoundPlayer->SelectJukeBox(WINSOUND_JACKPOT_INDEX);
  winSoundInfo = winSoundPlayer->GetInfo(coin, GetCurrentTotalBet());
  // Gives the sound the same length as the count.
  if (winSoundInfo) winSoundInfo->duration = duration;

  CountWins(coin, winCoinsTotal, duration, WinGrade::Mini);
  // Looks for a skip once a frame, so a press of spin ends the wait on the next one.
  for (float time = 0; time < duration && !skipMinibigwinJackpot_; time += Clock::Delta())
    co_await NextFrame();
  // Counts again over no time, so that a skip one second into a count of five still ends on the
  // full amount.
  CountWins(coin, winCoinsTotal, 0, WinGrade::Mini);

  // A skip flag left set would end the next jackpot's count at once, and the other one would turn
  // each later spin into a skip.
  enableMinibigwinJackpot_ = skipMinibigwinJackpot_ = false;
  // Back from the jackpot's sounds to those of the mode.
  winSoundPlayer->SelectJukeBox(currentJukeBoxIndex_);
}

void SlotMachine1003::StartJackpotPanelEffect(int jackpotGrade) {
  Ref<SkeletonGraphic> panel = ItemAt(jpSkeletons, jackpotGrade);
  // Without a panel for the grade, the sequence goes on with no panel effect.
  if (!panel) return;
  panel->SetAnimation(0, JACKPOT_SPINE_WIN, true);
  LogDebug("StartJackpotPanelEffect : {0}", jackpotGrade);
}

void SlotMachine1003::StopJackpotPanelEffect() {
  LogDebug("StopJackpotPanelEffect");
  // Resets all panels, since the grade that was lit is not kept.
  for (const Ref<SkeletonGraphic>& panel : jpSkeletons)
    panel->SetAnimation(0, JACKPOT_SPINE_IDLE, true);
}

}  // namespace slots::s1003
