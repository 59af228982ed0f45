// The states of a spin, and those of free spins.
#include "engine/text/format.h"
#include "slots/framework/reels/effects/signal_effect.h"
#include "slots/machines/1052/anticipation_1052.h"
#include "slots/machines/1052/extra_info_1052.h"
#include "slots/machines/1052/link_feature_1052.h"
#include "slots/machines/1052/popups_1052.h"
#include "slots/machines/1052/slot_machine_1052.h"
#include "slots/machines/1052/sticky_manager_1052.h"
#include "slots/machines/1052/super_bonus_1052.h"
#include "slots/machines/1052/super_free_feature_1052.h"
#include "slots/machines/common/common.h"

namespace slots::s1052 {

// --- entering

Routine SlotMachine1052::EnterState() {
  for (Ref<SceneObject> effect :
       {shakeObject, freeIntro, superFreeIntro, freeOutro, superFreeOutro})
    SetShown(effect, false);
  // Must be read before the first spin, because SpinStartState begins to overwrite the
  // anticipation times; ResetReelEffectDuration puts this value back.
  reelEffectDuration = reelEffect->GetPreset(kScatterPreset).duration;
  linkFeature->InitiailizeEnter(linkSymbolManager, extraInfo);
  superLinkFeature->InitiailizeEnter(linkSymbolManager, extraInfo);
  superFreeFeature->Initialize(extraInfo);
  superBonusHUD->extraInfo = extraInfo;
  // From here on the extras of an answer reach extraInfo. SetData raises the event after it has
  // taken the reels and symbols but before the respin and free spin fields, so ExtraInfoUpdate
  // runs with the new grid next to the old counts.
  info1052->OnExtraSetting.Add(extraInfo.Get(), &ExtraInfo1052::ExtraInfoUpdate);
  LoadSymbols();
  SetCachedJackpot();
  // featureState is still None, so ChangeFeatureState would hide nothing; what content has left
  // visible is cleared here before the first feature is chosen.
  for (FeatureObject& objects : featureObject) objects.SetObject(false);
  UpdateHUD();

  co_await SetInitializeEnterState();
  co_await NextFrame();
  SetInitializeSymbol();
  if (IsFreeKind(featureState)) co_await WaitForSeconds(freeStartTimeForEnter);
  // Attached after the first grid is in place, so that set-up starts no landing routines.
  reelGroup->OnStateEnd.Add(this, &SlotMachine1052::OnReelStateEnd);
  if (featureState == FeatureKind::Normal) co_await OpenIntroPopup();
  co_await Base::EnterState();
}

Routine SlotMachine1052::SetInitializeEnterState() {
  if (Info->IsLinkRespin && !Info->IsLinkRespinStart) {
    co_await LinkStartEnter();
  } else if (Info->IsLinkRespin) {
    // The feature in which the link game was won is shown first, and the start of the link game
    // follows as the next state.
    SetFeatureState(Info->IsFreespin ? FreeKind() : FeatureKind::Normal);
    NextState(SlotMachineState::LINK_RESPIN_START);
  } else if (Info->IsFreespinStart || Info->IsFreespin) {
    SetFeatureState(FreeKind());
    if (featureState != FeatureKind::SuperFree) co_return;
    co_await Seconds(freeIntroIntervalTime);
    // Super free spins that have just been won still get their reveal; an entry in the middle of
    // them goes without.
    if (Info->IsFreespinStart) co_await RevealSuperReels();
  } else {
    SetFeatureState(FeatureKind::Normal);
  }
}

// Not a coroutine itself: the sound starts with the call, and the popup's own routine is handed to
// the caller to await.
Routine SlotMachine1052::OpenIntroPopup() {
  Play(introPopupSound);
  return OpenOwnPopup<IntroPopup1052>(*this, INTRO_POPUP)
      .OnInitialize(&IntroPopup1052::Initialize, holdType == HoldType::Off, true, false)
      .WaitForClose();
}

// --- a spin

Routine SlotMachine1052::IdleState() {
  co_await Until([this] { return isAppearEnd(); });
  // A teaser flag that was left on would hold up the next SpinPreStopState.
  IsSignalOn = false;
  co_await Base::IdleState();
}

Routine SlotMachine1052::SpinStartState() {
  OnInitializeFirstReelEffectDuration();
  superBonusHUD->OffToolTip();
  if (featureState == FeatureKind::Normal) stickyManager->UpdateStickySymbolBefore();
  if (featureState == FeatureKind::SuperFree) superFreeFeature->SpinStart();
  if (CurrentReelMode == ReelMode::LinkRespin) co_await currentLinkFeature->SpinStart();
  co_await Base::SpinStartState();
}

Routine SlotMachine1052::SpinUpdateState() {
  if (featureState == FeatureKind::Normal || IsFreeKind(featureState))
    stickyManager->UpdateStickySymbol();
  co_await Base::SpinUpdateState();
}

Routine SlotMachine1052::SpinPreStopState() {
  if (IsLinkKind(featureState))
    currentLinkFeature->SpinPreStop();
  else if (featureState == FeatureKind::SuperFree)
    superFreeFeature->SpinPreStop();
  else
    SetReelEffectDuration();
  // Started and not awaited: the wait below follows the flag, so the reels may stop as soon as
  // OnSignalEnd clears it, even if the effect is still running. Without an effect the routine ends
  // at once and raises no flag.
  StartRoutine(WaitForSpinSignalEffect());
  co_await While([this] { return IsSignalOn; });
  NextState(SlotMachineState::SPIN_STOP);
}

Routine SlotMachine1052::WaitForSpinSignalEffect() {
  if (!SignalEffect || Info->IsLinkRespinEnd) co_return;
  std::string id = IsSuperKind(featureState) ? "super" : "normal";
  co_await SignalEffect->Play(slots::SignalEffect::SignalPosition::Spin, id);
}

Routine SlotMachine1052::SpinStopState() {
  if (CurrentReelMode == ReelMode::LinkRespin) currentLinkFeature->SpinStop();
  co_await Base::SpinStopState();
}

Routine SlotMachine1052::SpinEndState() {
  if (IsLinkKind(featureState)) {
    co_await currentLinkFeature->SpinEnd();
  } else if (featureState == FeatureKind::Normal || IsFreeKind(featureState)) {
    // With no win to show first, the symbols stay large for the link game.
    if (!Info->IsLinkRespinStart || Info->SpinResult.WinCoinsTotal >= 1) stickyManager->ScaleDown();
    // Not awaited, unlike the super feature's step below, so the results can show while the trails
    // still fly.
    if (featureState == FeatureKind::Normal && !superBonusHUD->IsLock()) OnWildTrail();
    if (featureState == FeatureKind::SuperFree)
      co_await superFreeFeature->SpinEnd();
    else
      ResetReelEffectDuration();
  }
  co_await Base::SpinEndState();
}

Routine SlotMachine1052::ResultEndState() {
  EarnTotalWin();
  co_await WaitForSeconds(GetResultEndDelay());
  TakeNextReels();
  co_await NextFrame();
  // One spin can win both. The link game's states then come first, and SetFreeAndLinkState marks
  // the total win as stacked. With the reels already in link mode the check fails, so the game is
  // not started again from inside itself.
  if (Info->IsFreespinStart && Info->IsLinkRespinStart && CurrentReelMode != ReelMode::LinkRespin) {
    NextState(SlotMachineState::LINK_RESPIN_SCATTER);
    info1052->SetFreeAndLinkState();
  } else {
    NextState(SlotMachineState::IDLE);
  }
}

// --- free spins

Routine SlotMachine1052::ScatterState() {
  if (!IsSuper()) {  // a full gauge needs no scatters
    StopRepeatWinningLinkAndSetVisual();
    co_await WaitForSeconds(scatterHitDelayTime, true);
    ShowDimPanel();
    HitScatterSymbols();
    co_await WaitForSeconds(scatterHitAnimationTime, true);
  }
  NextState(GetStateAfterScatter());
}

Routine SlotMachine1052::FreespinStartState() {
  // Read once, before the waits, so that the wheel at the start and the intro at the end follow
  // the same answer.
  bool isSuper = IsSuper();
  if (isSuper) {
    co_await OnWheelFeature();
    if (IsAppearWildBonus()) co_await WaitForSeconds(superFreeStartWildDelayTime);
    co_await superBonusHUD->OnSuper();
  }
  co_await Base::FreespinStartState();
  StopRepeatWinningLinkAndSetVisual();
  co_await (isSuper ? PlaySuperFreeIntro() : PlayFreeIntro());
}

Routine SlotMachine1052::PlayFreeIntro() {
  freeIntro->SetActive(true);
  Play(freeIntroSound);
  co_await WaitForSeconds(freeIntroIntervalTime);
  if (MachineUI) MachineUI->SwapFreespinMode();
  SetFeatureState(FeatureKind::Free);
  co_await WaitForSeconds(freeIntroTime);
  freeIntro->SetActive(false);
}

Routine SlotMachine1052::PlaySuperFreeIntro() {
  superFreeIntro->SetActive(true);
  Play(superFreeIntroSound);
  co_await Seconds(freeIntroIntervalTime);
  if (MachineUI) MachineUI->SwapFreespinMode();
  SetFeatureState(FeatureKind::SuperFree);
  co_await Seconds(freeIntroTime);
  superFreeIntro->SetActive(false);
  // Comes after the effect is hidden, so that the opening reels and then the sticky wilds can be
  // seen.
  co_await RevealSuperReels();
}

Routine SlotMachine1052::RevealSuperReels() {
  co_await superFreeFeature->OnReelUnBlock();
  co_await superFreeFeature->OnWildStickyEffect();
}

Routine SlotMachine1052::FreespinEndState() {
  // The result is shown while the free spin scene still stands; the feature changes later, inside
  // the outro.
  co_await ShowFreespinResult();
  SetReelMode(ReelMode::Regular);
  HideDimPanel();
  ClearWinDisplay();
  StopRepeatWinningLinkAndSetVisual();
  co_await (featureState == FeatureKind::SuperFree ? PlaySuperFreeOutro() : PlayFreeOutro());
}

Routine SlotMachine1052::PlayFreeOutro() {
  freeOutro->SetActive(true);
  Play(freeOutroSound);
  co_await WaitForSeconds(freeIntroIntervalTime);
  ReturnToBaseGame();
  co_await WaitForSeconds(freeIntroTime);
  freeOutro->SetActive(false);
}

Routine SlotMachine1052::PlaySuperFreeOutro() {
  // Cleared first, so that ResetGauge further down draws the gauge from the cleared points.
  extraInfo->ClearBonusPoints();
  Reactivate(superFreeOutro);
  Play(superFreeOutroSound);
  co_await WaitForSeconds(freeIntroIntervalTime);
  // Runs while the feature is still SuperFree, so the listeners of the change to Normal find its
  // clean-up done.
  superFreeFeature->OnEnd();
  superBonusHUD->SetWheelIconActive(true);
  superBonusHUD->SuperIconUpdate(-1, -1);
  ResetGauge();
  ReturnToBaseGame();
  // The counterpart of UseAverageBet. It precedes the dispatches, so that they send out the normal
  // bet and jackpots again.
  ClearAverageBet();
  DispatchChangeTotalBet(GetCurrentTotalBet());
  DispatchChangeJackpotCoins(Info->GetSuggestFinalJackpotCoins(), true);
  DispatchEnableAutoSpinButton(true);
  co_await WaitForSeconds(freeIntroTime);
  superFreeOutro->SetActive(false);
  // Kept until the outro is over; the icon was cleared earlier with -1 passed directly.
  extraInfo->ResetWheelIndex();
}

void SlotMachine1052::ReturnToBaseGame() {
  // The feature goes first, so that saved symbols are loaded once the base game is back.
  // RESULT_END follows, where ResultEndState pays the total win.
  SetFeatureState(FeatureKind::Normal);
  if (saveSymbolsBeforeFreespins) LoadSymbols();
  NextState(SlotMachineState::RESULT_END);
  DispatchGameUiRaycast(true);
}

// --- their popups

Routine SlotMachine1052::OpenFreespinPopup() {
  int count = Info->FreespinTotalCount;
  if (IsSuper()) {
    Play(superFreeStartPopupSound);
    // The wheel's outer index tells the popup which wedge's wild cells to show, and the last
    // argument mutes the music.
    co_await OpenOwnPopup<SuperFreespinStartPopup1052>(*this, SUPER_FREESPIN_START_POPUP)
        .OnInitialize(&SuperFreespinStartPopup1052::Initialize, count, extraInfo->WheelOuterIndex,
                      IsAutoClose(), useVibrate, true)
        .WaitForClose();
  } else {
    Play(freeStartPopupSound);
    co_await OpenOwnPopup<FreeSpinPopup>(*this, FREESPIN_START_POPUP)
        .OnInitialize(&FreeSpinPopup::Initialize, count, IsAutoClose(), useVibrate, true)
        .WaitForClose();
  }
  // Removes the popup background at once, so that it does not lie over the intro that follows.
  PopupSystem::Instance().BackgroundHideImmediate();
}

Routine SlotMachine1052::OpenExtraSpinPopup() {
  return OpenOwnExtraSpinPopup(*this, IsSuper() ? SUPER_FREESPIN_EXTRA_POPUP : FREESPIN_EXTRA_POPUP)
      .SetLayer(fullSizeExtraSpinPopup ? std::string_view() : DEFAULT_LAYER)
      .WaitForClose();
}

Routine SlotMachine1052::OpenResultWinPopup() {
  // The extras behind IsSuper are cleared in PlaySuperFreeOutro, after the result, so sound and
  // popup still fit the free spins just played.
  Play(IsSuper() ? superFreeEndPopupSound : freeEndPopupSound);
  return OpenOwnPopup<ResultWinPopup>(
             *this, IsSuper() ? SUPER_FREESPIN_RESULT_POPUP : FREESPIN_RESULT_POPUP)
      .OnInitialize(&ResultWinPopup::Initialize, Info->TotalWinCoins, IsAutoClose(), {})
      .SetBackgroundAlpha(0)
      .WaitForClose();
}

}  // namespace slots::s1052
