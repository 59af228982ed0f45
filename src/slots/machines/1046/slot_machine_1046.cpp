/*
 * Wraps the base machine's states so that a jackpot reel, teasers, hunting pay and a quest run
 * along with an ordinary spin. SpinPreStopState records the jackpot, SpinStopState takes over the
 * enemies' new coins, shows a teaser and waits for both sets of reels, and the hit states then put
 * hunting pay around the line wins. The steps are tied by isJackpotWin, isForceStop_ and
 * alwaysInitWinCoinsDispatch_, so where each one is set and cleared matters as much as the calls
 * to the base.
 */
#include "slots/machines/1046/slot_machine_1046.h"

#include "engine/ui/renderer.h"
#include "slots/framework/reels/effects/reel_effect.h"
#include "slots/machines/common/common.h"

namespace slots::s1046 {

FIELDS(BonusChapterInfo, chapter, step, removedSymbols)
FIELDS(SignEffectInfo, probability, delay, duration, effect, sound)
FIELDS(ShakeInfo, id, targetType, delay, duration, strength, vibrato, randomness)
FIELDS(ScaleInfo, duration, startSize, endSize, curve)
FIELDS(SlotMachine1046, slotMachineRoot, reelBgRegular, reelBgFree, bgAnimator, normalBGM, freeBGM,
       herculesHitSFX, enemiesHitSFX, bigwinSignEffect, freegameSignEffect, jackpotSignEffect,
       bigwinAfterSignEffect, bonusFreeGameSighEffect, shakeInfoList, jackpotReelGroup,
       jackpotReelBG, jackpotReelEffect, jackpotTitle, jackpotIndicatorL, jackpotIndicatorR,
       benefitJackpotHUD, jackpotPopupAlpha, jackpotIndicatorSpinOrder, jackpotOnSFX,
       jackpotAppearedSFX, questHUD, bonusChapterInfoList, symbolsBeforeFreeStart,
       questMapPopupFreeStartDuration, questMapPopupFreeEndDuration, questMapMoveInterval,
       questMapClearMoveInterval, freeIntroSFX, bonusFreeIntroSFX, freeOutroSFX, huntingZone,
       enemiesHUD, herculerAttackEffect, enemiesHudAttackCoinDuration, huntingZoneHitDuration,
       huntingZoneEnemiesHitStartDelay, huntingZoneEnemiesHitEndDelay, huntingZoneStartHitScaleInfo,
       huntingZoneEndHitScaleInfo, huntingHitSFX1, huntingHitSFX2, huntingHitSFX3, huntingHitSFX4,
       huntingHerculesHitSFX, huntingAttackSFX, huntingHerculesAttackSFX)

// --- set-up

SlotMachine1046::SlotMachine1046() {
  // HitState and GetStateBeforeEnd name this state by the same constant, so it has to be
  // registered before either can lead to it.
  AddState(STATE_HIT_BRELIX_JACKPOT, &SlotMachine1046::HitBrelixJackpotState);
}

void SlotMachine1046::SetupPopups() {
  Base::SetupPopups();
  CacheOwnPopup<FreeSpinPopup>(*this, POPUP_FREE_1046);
  CacheOwnPopup<BonusFreeSpinPopup1046>(*this, POPUP_FREE_BONUS_1046);
  CacheOwnPopup<PopupBehaviour>(*this, POPUP_FREE_BONUS_EFFECT_1046);
  CacheOwnPopup<ExtraSpinPopup>(*this, POPUP_EXTRAS_1046);
  CacheOwnPopup<ResultWinPopup>(*this, POPUP_RESULT_WIN_1046);
  CacheOwnPopup<JackpotPopup1046>(*this, POPUP_JACKPOT_1046);
  CacheOwnPopup<QuestMapPopup1046>(*this, POPUP_QUESTMAP_1046);
  CacheOwnPopup<FreeGameIntroPopup1046>(*this, POPUP_FREEINTRO_1046);
}

// Quest, coins and jackpot reel are set up before the base enters, so its state starts with them
// in place. Entering in the middle of a free game picks the free music, the free look and a
// visible hunting zone straight away.
Routine SlotMachine1046::EnterState() {
  SetupQuestInfo();
  SetupHuntingBonusInfoList();
  SetupJackpotReel();
  questHUD->onQuestMapOpen.Add(this, &SlotMachine1046::OpenQuestMap);
  reelGroup->GetReel(kHuntingCell.reelIndex)
      ->OnStateStart.Add(this, &SlotMachine1046::OnCenterReelStateStart);
  HideSpinSignEffect();
  SetShown(bigwinAfterSignEffect.effect, false);
  SetShown(bonusFreeGameSighEffect.effect, false);
  HideHerculerAttackEffect();
  PlayMusic(Info->IsFreespin);
  SetLook(Info->IsFreespin);
  Info->IsFreespin ? ShowHuntingZone() : HideHuntingZone();
  co_await Base::EnterState();
}

// --- the player's commands

void SlotMachine1046::StartSpin() {
  if (jackpotReelGroup->IsSpinning()) jackpotReelGroup->ignoreInterval = true;
  Base::StartSpin();
}

void SlotMachine1046::ForceStop() {
  // Set ahead of the base call, so a teaser in progress ends its waits at its next frame.
  isForceStop_ = true;
  Base::ForceStop();
  jackpotReelGroup->ignoreInterval = true;
  jackpotReel->SetTimeSpeedRate(forceStopReelTimeRate);
  StopShake(ShakeInfo::TargetType::JackpotReel);
  StopShake(ShakeInfo::TargetType::Machine);
  StopJackpotReelEffect();
}

// Unlike ForceStop, this leaves a shake of the machine itself running and only ends that of the
// jackpot reel.
void SlotMachine1046::SkipResult() {
  Base::SkipResult();
  StopShake(ShakeInfo::TargetType::JackpotReel);
  StopSounds({enemiesHitSFX, herculesHitSFX});
}

// --- spins

Routine SlotMachine1046::SpinStartState() {
  // A hunting win of the last spin may have left this set; cleared, the first count of the new
  // spin can start afresh.
  alwaysInitWinCoinsDispatch_ = false;
  if (huntingZone->IsActive()) huntingZone->ShowImmediately();
  SpinStartJackpotReel();
  co_await Base::SpinStartState();
}

Routine SlotMachine1046::ChangeReels() {
  co_await Base::ChangeReels();
  TryChangeReelStrip(jackpotReel);
}

Routine SlotMachine1046::SpinPreStopState() {
  // Read before the base runs, because the teaser, HitState and GetStateBeforeEnd all choose by
  // this flag later in the spin.
  isJackpotWin = Info->SpinResult.IsJackpot();
  co_await Base::SpinPreStopState();
}

Routine SlotMachine1046::SpinStopState() {
  // True only at the first stop of a free game, where the count is still 0. The enemies then take
  // the answered coins as they are, with no rise from values of an earlier game.
  UpdateHuntingBonusInfoList(Info->IsFreespinStart && Info->FreespinCurrentCount == 0);
  const SignEffectInfo* sign = GetActiveSpinSignEffect();
  // Cleared right before the teaser: a stop asked for earlier in the spin does not shorten it, one
  // asked for from here on does.
  isForceStop_ = false;
  if (sign) co_await ShowSpinSignEffect(*sign);
  // Called before the base's stop is awaited, while the wait for the jackpot reel comes last. This
  // state therefore ends only when both the main reels and the jackpot reel are done.
  SpinStopJackpotReel();
  co_await Base::SpinStopState();
  co_await WaitForStopOfJackpotReel();
}

Routine SlotMachine1046::SpinEndState() {
  if (Info->IsExtraSpin || Info->IsFreespinStart)
    for (const Ref<Symbol>& symbol : MainSymbols(*reelGroup))
      if (symbol->isScatter)
        symbol->AddSubstituteVisual(SymbolVisualType::Idle, 0, SymbolVisualType::Etc2, 0);
  co_await Base::SpinEndState();
}

// --- wins

std::string SlotMachine1046::GetStateBeforeEnd() {
  // Second way into the jackpot state, for a jackpot that is still to be shown when the spin is
  // about to end.
  return isJackpotWin ? std::string(STATE_HIT_BRELIX_JACKPOT) : Base::GetStateBeforeEnd();
}

Routine SlotMachine1046::HitState() {
  if (isJackpotWin)
    NextState(STATE_HIT_BRELIX_JACKPOT);
  else
    co_await Base::HitState();
}

// The base routine is only handed over here; WithHunting decides when it is awaited.
Routine SlotMachine1046::HitNormalState() { return WithHunting(Base::HitNormalState()); }

Routine SlotMachine1046::HitBigwinState() {
  alwaysInitWinCoinsDispatch_ = false;
  return WithHunting(Base::HitBigwinState());
}

Routine SlotMachine1046::HitBigwin(WinGrade winGrade, int64_t winCoins, int64_t totalWinCoins,
                                   bool dispatchWinCoins, bool hitSymbols) {
  co_await CheckBigwinAfterSignEffect();
  co_await Base::HitBigwin(winGrade, winCoins, totalWinCoins, dispatchWinCoins, hitSymbols);
}

Routine SlotMachine1046::HitSymbols(float delayTime) {
  // In free spins the hunting hit has sounds of its own, and a skipped result stays quiet.
  if (!Info->IsFreespinResult() && !skipResult) PlayHitSymbolsSFX();
  co_await Base::HitSymbols(delayTime);
}

void SlotMachine1046::HitScatterSymbols() {
  Base::HitScatterSymbols();
  // Started on its own rather than awaited, as this method is no routine; the scatter show does
  // not wait for the sign.
  StartRoutine(CheckBonusFreeGameSighEffect());
}

void SlotMachine1046::DispatchWinCoins(int64_t coins, float duration, WinGrade grade,
                                       bool coinInit) {
  // After a hunting win of 500, a caller's coinInit of true reaches the base as false, so the line
  // wins do not restart the count.
  Base::DispatchWinCoins(coins, duration, grade, coinInit && !alwaysInitWinCoinsDispatch_);
}

}  // namespace slots::s1046
