// The pot bonus: the marker's step on the map, and the wheel or the free spins that it finds there.
#include "engine/text/text.h"
#include "slots/machines/1047/popups_1047.h"
#include "slots/machines/1047/slot_machine_1047.h"
#include "slots/machines/common/amounts.h"
#include "slots/machines/common/common.h"

namespace slots::s1047 {

// Serves the log lines of the wheel: 5, 10 and 20 become "5, 10, 20".
static std::string ListOf(const auto& numbers) {
  std::vector<std::string> words;
  for (auto number : numbers) words.push_back(std::to_string(number));
  return text::Join(words, ", ");
}

Routine SlotMachine1047::PotBonusState() {
  StopRepeatWinningLines(true);
  ClearWinDisplay();
  ShowDimPanel();
  // Diamonds may still be flying into the gauge, so its hit has to wait until the trails are
  // complete and the filling has ended.
  co_await Until([this] { return effectPlayer->IsTrailGaugeComplete() && !uiGauge->IsAdding(); });
  DispatchEnableSpinButton(false);
  Play(sfxMapScatter);
  co_await uiGauge->Hit();
  // Both ways come back here and go on to the end of the result, so neither sets the next state
  // itself.
  if (progress.IsWheelBonusEnd())
    co_await PotWheelState();
  else
    co_await PotFreeSpinStartState();
  NextState(SlotMachineState::RESULT_END);
}

void SlotMachine1047::EnterPotBonus() {
  // Both bonuses get here once their popup is done. From now on the average bet held in progress
  // applies, and the total win starts again from zero.
  SetAverageBet(progress.AverageBet);
  DispatchTotalWinCoins(0, 0);
  DispatchEnableSpinButton(false);
  uiGauge->Idle();
}

Routine SlotMachine1047::UnlockAndCloseMap() {
  // The lock has to go first, or CloseMap would be refused. The wait then gives the map time to
  // close before the caller goes on.
  lockMap = false;
  CloseMap(false);
  co_await Seconds(potBonusMapCloseDuration);
}

// --- the wheel

Routine SlotMachine1047::PotWheelState() {
  // A reference into progress that is used across several waits, so the wheel data there must stay
  // in place until the routine ends.
  const WheelData& wedges = progress.wheelData;
  int multiplier = progress.GetMultiplierValue(progress.currentStepOrder);
  // A factor of 5 at an average bet of 2,000 gives 10,000. This product serves only the log and
  // the comparison below; the big-win test uses the amount in the spin result.
  int64_t wheelCoins = SafeProduct(wedges.WinLineBetFactor(), progress.AverageBet);
  int64_t paidCoins = Info->SpinResult.WinCoinsFeature;
  SelectWinSounds(*this, kWheelJukebox);
  LogDebug("Wheel m: {0} extra: {1} abet: {2} wheelCoin: {3} paycoin: {4}", multiplier,
           wedges.ExtraSpin(), progress.AverageBet, wheelCoins, paidCoins);
  LogDebug(
      "OuterValues: {0} index: {1} winMultiValue: {2}\nInnerValues: {3} index: {4} extraSpin: {5}",
      ListOf(wedges.OuterValues), wedges.OuterIndex, wedges.WinLineBetFactor(),
      ListOf(wedges.InnerValues), wedges.InnerIndex, wedges.ExtraSpin());

  // The answer's numbers already have the wheel's extra spins, which are not to be given away yet.
  OpenMap(true);
  // If the answer gives the step 12 free spins and 2 of them are the wheel's, it shows 10 for now,
  // and PotWheelEndState adds the 2 again. With no such step ahead nothing is changed.
  if (Ref<UIStep1047> goal = uiMap->GetNearestMegaOrEpickStep())
    goal->AddFreeSpin(-wedges.ExtraSpin(), 0);
  lockMap = true;
  Play(sfxMoveToWheel);
  co_await uiMap->StartMapBonus(progress.currentStepOrder);
  co_await OpenPotBonusWheelPopup();

  EnterPotBonus();
  // A difference is only logged, and the bonus goes on.
  if (wheelCoins != paidCoins)
    LogWarning(Format("wincoins not matced. extra: {0} pay: {1}", wheelCoins, paidCoins));
  ControlTopAndBottomUI(false, true, false, true);
  StopMapAmbinet();
  StopBGM();
  PlayWheelBGM();
  wheel->Setup(wedges);
  // Comes back after both rings have stopped and the hit has been shown. The wheel stays open
  // until PotWheelEndState closes it.
  co_await wheel->StartWheelBonus(multiplier, {});

  StartRoutine(ReadyToResultSkip(RESULT_SKIP_DELAY));
  // Cuts the wheel's own win sound short so that it does not run into the big win.
  if (IsBigWin(paidCoins)) wheel->HitBigwin();
  co_await HitFeatureWin(*this);
  DispatchEnableSpinButton(false);
  ControlTopAndBottomUI(true, true, false, true);
  // Comes after the feature win, which is still played with the wheel's sounds selected.
  SelectWinSounds(*this, kBaseJukebox);
}

Routine SlotMachine1047::PotWheelEndState() {
  DispatchEnableSpinButton(false);
  // Arguments are evaluated first, so the map is asked for the distance before the wheel starts to
  // close. The callback gives back the spins that PotWheelState took off the step.
  co_await wheel->EndWheelBonus(
      [this] { uiMap->AddExtraSpinCount(progress.wheelData.ExtraSpin()); },
      uiMap->MoveToMegaOrEpickForExtraSpin());
  co_await UnlockAndCloseMap();
  ClearAverageBet();
  RestartGauge();
  DispatchEnableSpinButton(true);
  PlayBaseBGM();
  StopWheelBGM();
  if (progress.GetStepType(progress.currentStepOrder + 1) != StepType::Wheel)
    Play(sfxAppearNextMegaOrEpick);
}

Routine SlotMachine1047::OpenPotBonusWheelPopup() {
  auto initialize = [sound = sfxPopupWheel, autoClose = IsAutoClose()](FeaturePopup1047& popup) {
    Play(sound);
    popup.StartWheel(false, autoClose, true);
  };
  return OpenOwnPopup<FeaturePopup1047>(*this, CUSTOM_POPUP_WHEEL_START)
      .OnInitialize(initialize)
      .WaitForClose();
}

// --- map free spins

Routine SlotMachine1047::PotFreeSpinStartState() {
  OpenMap(true);
  lockMap = true;
  // This asks for the step's type, while OpenPotBonusFreePopup compares its number with the last
  // step. The two agree only as long as the last step, and no other, is the Epic one.
  bool isEpick = progress.GetStepType(progress.currentStepOrder) == StepType::Epic;
  Play(isEpick ? sfxMoveToEpick : sfxMoveToMega);
  co_await uiMap->StartMapBonus(progress.currentStepOrder);
  co_await OpenPotBonusFreePopup();

  EnterPotBonus();
  lockMap = false;
  DispatchChangeFreespins(Info->FreespinCurrentCount, Info->FreespinTotalCount);
  CloseMap(true);
  FreespinIn(false);
  // With the default of 2.5 the music is due 1.25 seconds into the transition.
  PlayFreeBGM(potFreeStartTransitionDuration - 1.25f);
  co_await Seconds(potFreeStartTransitionDuration);
  // One wild at a time here: four new cells take three pauses of 0.5 seconds, then 1 second for
  // the last one to appear.
  co_await AddStickyWilds(false, potBonusMapStickyInterval);
}

Routine SlotMachine1047::OpenPotBonusFreePopup() {
  bool isEpick = progress.currentStepOrder == progress.TOTAL_STEP_COUNT;
  return OpenOwnPopup<FeaturePopup1047>(*this, CUSTOM_POPUP_FREE_START)
      .OnInitialize(&FeaturePopup1047::StartPotFreespin, Info->FreespinTotalCount, isEpick,
                    progress.currentStageIndex, IsAutoClose(), true)
      .SetBackgroundAlpha(0)
      .WaitForStartClosing();
}

bool SlotMachine1047::IsMegaBonusEnd() const {
  return progress.IsPotFreespin() && Info->IsFreespinEnd &&
         progress.currentStepOrder < progress.TOTAL_STEP_COUNT;
}
bool SlotMachine1047::IsEpickBonusEnd() const {
  return progress.IsPotFreespin() && Info->IsFreespinEnd &&
         progress.currentStepOrder == progress.TOTAL_STEP_COUNT;
}

Routine SlotMachine1047::ResetBonusMap() {
  // Symbols left in another visual go back to idle before the map opens; idle ones are not
  // touched.
  for (const Ref<Symbol>& symbol : MainSymbols(*reelGroup)) {
    if (symbol->GetVisual().visualType == SymbolVisualType::Idle) continue;
    symbol->UnlockVisual();
    symbol->SetVisual(SymbolVisualType::Idle);
  }
  OpenMap(true);
  lockMap = true;
  // The gauge and the average bet are reset from the callback, at a moment that the map's
  // animation picks, and the multiplier follows once that animation is over.
  co_await uiMap->EpickToStart([this] {
    RestartGauge();
    ClearAverageBet();
  });
  co_await uiMap->ResetMultiplierStep();
  co_await UnlockAndCloseMap();
}

}  // namespace slots::s1047
