/*
 * Holds the states of the machine, most of which wrap the base state and take another path while a
 * mini slot is played. A spin reads its answer in SpinPreStopState, shows its wins in the hit
 * states, and lets GetStateBeforeEnd choose between the normal end and the start or end of the
 * mini slot feature. Free spins won together with mini slots are put off: RespinStartState notes
 * them in two flags, and RespinEndState goes to the scatter state afterwards. Flags that carry
 * news to a later state are mostly read and cleared in one step there.
 */
#include "engine/ui/text.h"
#include "slots/machines/1051/diamond_symbol_1051.h"
#include "slots/machines/1051/mini_slot_record_1051.h"
#include "slots/machines/1051/slot_machine_1051.h"
#include "slots/machines/common/common.h"

namespace slots::s1051 {

using S = SlotMachineState;

// --- a spin

Routine SlotMachine1051::EnterState() {
  Play(sfxIntro);
  SetupUnlockTextValue();
  SetupSuperBonusGage();
  UpdateSuperBonusLockView(true);
  CollectSuperBonus(true);
  currentFreeSpinTotalCount = Info->FreespinTotalCount;
  SetTextFreeSpinCount();
  SetTextFreeSpinTotalCount();
  // The free spin scene comes first, because a mini slot feature may be running inside a free
  // game. Both are in place before the base state goes on.
  if (currentSlotType == SlotType::Freespin) co_await PlayFreeSpinEffect();
  if (IsInMiniSlot()) co_await RestoreMiniSlotFeature();
  co_await Base::EnterState();
}

Routine SlotMachine1051::IdleState() {
  ResetScatterSymbolVisual();
  // SpinPreStopState raises this flag on the last spin of a mini slot. A skip still noted by then
  // is dropped here, so it does not carry over to the next result.
  if (std::exchange(isInvalidSpinButton, false)) skipResult = false;
  if (IsInMiniSlot()) miniSlotFeature->PayTableIdleEffect();
  if (!IsMiniSlotFeature()) SetSuperBonusAverageBet();
  co_await Base::IdleState();
}

Routine SlotMachine1051::SpinStartState() {
  if (IsInMiniSlot()) {
    miniSlotFeature->HideDimPanel();
    // SpinMiniSlot counts the spin first, and ShowRecordedSpins then has the last word on the
    // texts of the top diamonds.
    SpinMiniSlot();
    ShowRecordedSpins();
  } else {
    // The first spin outside the mini slots drops the wins that HitMiniSlot recorded.
    MiniSlotRecord::ClearWins();
  }
  // Tested before the base state, where a count of 0 still marks the first free spin. The super
  // free spin test after the base state looks for 1 instead.
  if (currentSlotType == SlotType::Freespin && Info->FreespinCurrentCount == 0)
    StartRoutine(PlayFreeSpinStartVoice());
  co_await Base::SpinStartState();

  // Mini slots that the first super free spin wins have the same count.
  if (!IsSuperFreeSpin() || Info->FreespinCurrentCount != 1 || IsInMiniSlot()) co_return;
  // The button stays off until the intro is over, so that no spin can be asked for on top of it.
  DispatchEnableSpinButton(false);
  co_await PlaySuperBonusIntro();
  Play(sfxSuperBonusCoinIntro);
  DispatchEnableSpinButton(true);
}

Routine SlotMachine1051::SpinPreStopState() {
  co_await Base::SpinPreStopState();
  SetupAtSpinPreStopState();
  if (currentSlotType == SlotType::Freespin)
    SetTextFreeSpinCount();
  else if (IsMiniSlotLastSpin())
    isInvalidSpinButton = true;
}

// Takes over the counts, the mini slot index and the free spin total from the answer. The new
// total is only stored here; ScatterState and FreespinStartState put it on screen.
void SlotMachine1051::SetupAtSpinPreStopState() {
  SetupMiniSlotExtraValues();
  SetupCurrentMiniSlotIndex();
  currentFreeSpinTotalCount = Info->FreespinTotalCount;
}

Routine SlotMachine1051::SpinEndState() {
  co_await Base::SpinEndState();
  if (!IsInMiniSlot()) co_return;
  miniSlotFeature->SpinEndEffect();
  // Stops the sound that SpinMiniSlot started, which works because the sound index does not move
  // in between.
  StopMiniSlotSpinSound();
}

Routine SlotMachine1051::ResultStartState() {
  OnEnableSpinButton(false);
  co_await Base::ResultStartState();
}

// Any answer that names no mini slot ends the feature, lest the main reels never come back.
std::string SlotMachine1051::GetStateBeforeEnd() {
  // When the machine and the answer agree, the base decides. In a mini slot with an answer that
  // names none, the feature ends; an answer that names one while the main reels are in play starts
  // it.
  if (IsInMiniSlot() == IsMiniSlotFeature()) return Base::GetStateBeforeEnd();
  return std::string(IsInMiniSlot() ? MINISLOT_FEATURE_END_STATE : MINISLOT_FEATURE_START_STATE);
}

Routine SlotMachine1051::ResultEndState() {
  co_await Base::ResultEndState();
  if (!IsMiniSlotFeature()) co_return;
  if (std::exchange(isMiniSlotHit, false)) miniSlotFeature->HitEndEffect();
  // The first result of a feature lowers the flag and goes on at once, and later ones pause for a
  // second.
  if (!std::exchange(isFirstMiniSlotSpin, false)) co_await WaitForSeconds(1);
  const MiniSlotFeature1051::MiniSlot* current = CurrentMiniSlot();
  // A slot with 5 spins is changed after the result for which SpinMiniSlot raised the count to 5.
  // Without a current slot nothing happens.
  if (current && current->spinCount == current->totalSpinCount)
    co_await miniSlotFeature->ChangeMiniSlot();
}

// --- wins

Routine SlotMachine1051::HitState() {
  co_await Base::HitState();
  if (IsInMiniSlot()) {
    HitMiniSlot();
  } else {
    if (Info->SpinResult.IsJackpot()) Play(sfxRapidJackpotBell);
    SetTrigger(reelGroupAnimator, ANIM_TRIGGER_HIT);
  }
}

Routine SlotMachine1051::HitJackpotState() {
  SwitchJukebox(true);
  // Mini slot jackpots leave the rapid jackpot display alone, both here and after the base state,
  // since HitJackpot opens a diamond jackpot popup for them.
  if (!IsInMiniSlot()) {
    rapidJackpotAnimator->SetInteger(ANIM_INTEGER_GRADE, Info->SpinResult.JackpotGrade);
    rapidJackpotAnimator->SetTrigger(ANIM_TRIGGER_HIT);
  }
  co_await Base::HitJackpotState();
  if (!IsInMiniSlot()) rapidJackpotAnimator->SetTrigger(ANIM_TRIGGER_IDLE);
  SwitchJukebox(false);
}

Routine SlotMachine1051::HitJackpot(int jackpotGrade, int64_t winCoins, int64_t totalWinCoins,
                                    bool dispatchWinCoins, bool hitSymbols) {
  using enum SymbolVisualType;
  // The substitute is in place just while HitSymbols is being started, and HitSymbols shows the
  // wins before its own first wait. Wild bucks so take the Etc1 look even when the answer has no
  // bucks win.
  AddSubstituteVisualOfMainSymbols(Hit, Etc1, WILDBUCKS_SYMBOL_ID);
  if (hitSymbols) hitSymbolsCoroutine = StartRoutine(HitSymbols(hitAnimationTime));
  RemoveSubstituteVisualOfMainSymbols(Hit, WILDBUCKS_SYMBOL_ID);
  co_await WaitForSeconds(jackpotHitDelayTime);
  if (IsInMiniSlot()) {
    co_await OpenDiamondJackpotPopup(miniSlotFeature->GetCurrentMiniSlotIndex(), winCoins);
  } else if (currentSlotType != SlotType::Null) {
    co_await OpenRapidJackpotPopup(jackpotGrade, winCoins);
    PlayBGM();
  }
  DispatchJackpotClosed(winCoins, jackpotGrade);
  // The popup and the closing message come in either case. Only the counting of the coins is left
  // out when the caller does not want it.
  if (!dispatchWinCoins) co_return;
  winSoundInfo = winSoundPlayer->GetInfo(winCoins, GetCurrentTotalBet());
  CountWins(winCoins, totalWinCoins, winCoinDuration, WinGrade::None);
  co_await WaitForSeconds(winCoinDuration, true);
  CountWins(winCoins, totalWinCoins, 0, WinGrade::None);
}

// Wild bucks have one look as wilds of a line, and another as bucks.
void SlotMachine1051::HitAllWins(const SpinResult& spinResult, PaylineIgnoreType ignore,
                                 bool isBucksLook) {
  using enum SymbolVisualType;
  // The substitute is added and removed around the hits, so later hits get the usual look again.
  if (isBucksLook) AddSubstituteVisualOfMainSymbols(Hit, Etc1, WILDBUCKS_SYMBOL_ID);
  machineGroup.ForEachWithIndex(
      [&](MachineItem& item, int index) { HitAllLines(item, index, spinResult, ignore, 0); });
  if (isBucksLook) RemoveSubstituteVisualOfMainSymbols(Hit, WILDBUCKS_SYMBOL_ID);
}

// The feature number that marks a bucks win in the results.
constexpr int kBucksFeature = 1;

Routine SlotMachine1051::HitSymbols(float delayTime) {
  if (!IsValidPaylineExceptIgnoreType(paylineIgnoreType)) co_return;
  const SpinResult& result = Info->SpinResult;
  if (!IsInMiniSlot() && IsBucksWin()) Play(sfxBucksWin);
  HitAllWins(result, paylineIgnoreType, result.GetFeatureWinInfo(kBucksFeature) != nullptr);
  co_await WaitForSeconds(delayTime);
  // The wins have been shown together once by now. The symbols are reset before the lines are
  // repeated, so the turn starts from a clean look.
  if (!ValidRepeatWinningLines()) co_return;
  machineGroup.ForEachGroupHelper([this](ReelGroupHelper& reels) { ResetSymbolsBeforeHit(reels); });
  StartRepeatWinningLines(result, repeatWinningLines, paylineIgnoreType);
}

Routine SlotMachine1051::RepeatWinningLines(int, const SpinResult& spinResult,
                                            WinningLinesRepeatType repeat,
                                            PaylineIgnoreType ignore) {
  // The look is chosen for each win: feature 1 or a jackpot of 0 or more gets the bucks look, so a
  // negative jackpot number means none. The lambdas hold their values by copy, because this
  // function returns the routine and is gone when they are called.
  auto showOne = [=, this](const SpinResult::WinInfo& win) {
    bool isBucks = win.feature == kBucksFeature || win.jackpot >= 0;
    machineGroup.ForEach([&](MachineItem& item) {
      ResetSymbolsBeforeHit(*item.ReelGroupHelper);
      item.ReelGroupHelper->HitSymbols(win, ignore,
                                       isBucks ? SymbolVisualType::Etc1 : SymbolVisualType::Hit, 0,
                                       !ignoreStickySymbolsLineWin);
      item.PaylinesHelper->Draw(win, ignore);
    });
  };
  auto showAll = [=, this](const SpinResult& result) {
    HitAllWins(result, ignore, result.GetFeatureWinInfoCount() > 0);
  };
  return ShowWinsInTurn(spinResult, repeat, ignore, showOne, showAll);
}

// --- free spins

void SlotMachine1051::SetTextFreeSpinCount() {
  countValue->text = std::to_string(Info->FreespinCurrentCount);
}
void SlotMachine1051::SetTextFreeSpinTotalCount() {
  countTotalValue->text = std::to_string(currentFreeSpinTotalCount);
}

// Calls the given method on each symbol's diamond component and passes over symbols that have
// none. ScatterState sets one order and FreespinEndState sets the base order again.
static void OrderTrails(const std::vector<Ref<Symbol>>& symbols,
                        void (DiamondSymbol1051::*order)()) {
  for (const Ref<Symbol>& symbol : symbols)
    if (auto diamond = symbol->GetComponent<DiamondSymbol1051>()) ((*diamond).*order)();
}

Routine SlotMachine1051::ScatterState() {
  CollectSuperBonus(true);
  SetTextFreeSpinTotalCount();
  co_await WaitForSeconds(0.7f);
  Play(sfxScatterBell);
  OrderTrails(diamondSymbolList, &DiamondSymbol1051::ScatterSortingOrder);
  co_await ShowTriggers(&SlotMachine::HitScatterSymbols, scatterHitDelayTime,
                        scatterHitAnimationTime);
  // Both flags are used up here, or the next respin would end in the scatter state again. A
  // retrigger goes straight to the extra spins unless a free choice is due.
  bool isRetrigger = std::exchange(isFreespinRetrigger, false);
  isFreespinTrigger = false;
  NextState(isRetrigger && !Info->IsFreeChoiceStart ? S::EXTRA_SPIN : GetStateAfterScatter());
}

Routine SlotMachine1051::FreespinStartState() {
  SetTextFreeSpinCount();
  SetTextFreeSpinTotalCount();
  co_await Base::FreespinStartState();
  SetSuperBonusAverageBet();
  co_await PlayFreeSpinEffect();
  SetupCurrentSlotType(SlotType::Freespin);
}

Routine SlotMachine1051::PlayFreeSpinEffect() {
  SetTriggerAnimators(ANIM_TRIGGER_FREESPIN, {backgroundAnimator, uiAnimator});
  freeGameReelBackground->SetActive(true);
  co_await WaitForSeconds(freeSpinEnterDelay, true);
}

// SpinStartState does not await this, so the delay holds up the voice and not the spin.
Routine SlotMachine1051::PlayFreeSpinStartVoice() {
  if (IsSuperFreeSpin())
    co_await WaitForSeconds(freeSpinStartVoiceDelay, true);
  else
    co_await NextFrame();
  Play(sfxFreeSpinStartVoice);
}

Routine SlotMachine1051::PlaySuperBonusIntro() {
  Reactivate(superBonusCoinIntro);
  // SpinStartState keeps the spin button off for the whole of this wait.
  co_await WaitForSeconds(6.5f);
}

Routine SlotMachine1051::FreespinEndState() {
  co_await Base::FreespinEndState();
  SetTriggerAnimators(ANIM_TRIGGER_NORMAL, {backgroundAnimator, uiAnimator});
  freeGameReelBackground->SetActive(false);
  // Asks for the average bet ahead of ResetSuperBonusAverageBet below.
  if (AverageBet() > 0) ResetSuperBonusGage();
  CollectSuperBonus(true);
  if (IsInMiniSlot()) {
    miniSlotFeature->PayTableIdleEffect();
    DispatchChangeFreespins(Info->FreespinCurrentCount, Info->FreespinTotalCount);
  }
  ResetSuperBonusAverageBet();
  SetupCurrentSlotType(SlotType::Normal);
  co_await WaitForSeconds(freeSpinEndDelay);
  OrderTrails(diamondSymbolList, &DiamondSymbol1051::BaseSortingOrder);
}

// --- the respins in which the mini slots are dealt

Routine SlotMachine1051::RespinStartState() {
  co_await NextFrame();
  std::string next = GetStateAfterRespin();
  // The scatter state is put off until the respins are over. The slot type before the feature
  // tells a retrigger from a first trigger, so exactly one of the flags is set.
  if (next == S::SCATTER) {
    next = S::RESULT_END;
    isFreespinRetrigger = previousSlotType == SlotType::Freespin;
    isFreespinTrigger = !isFreespinRetrigger;
    if (isFreespinRetrigger) freespinRetriggerCount = Info->ExtraSpinCount;
  }
  NextState(next);
}

Routine SlotMachine1051::RespinEndState() {
  if (Info->CurrentRespinResultType == SlotMachineInfo::RespinResultType::AllSpins) {
    co_await WaitForSeconds(respinResultDelayForAllSpins);
    // The big win is judged by the sum of the whole feature, and only once all the respins are
    // done.
    if (int64_t win = miniSlotFeatureWinCoin; IsBigWin(win))
      co_await HitBigwin(GetWinGrade(win), win, win, false, false);
  } else {
    co_await NextFrame();
  }
  // Either flag means that RespinStartState has put off a scatter state, which is due now.
  NextState(isFreespinRetrigger || isFreespinTrigger ? std::string(S::SCATTER)
                                                     : GetStateAfterRespin());
}

}  // namespace slots::s1051
