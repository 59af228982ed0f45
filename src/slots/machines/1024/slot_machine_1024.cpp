/*
 * Runs the spins of a machine whose last reel carries a long scatter, from the anticipation while
 * the reels stop to the payment after the wheel. SpinStartState may arm the anticipation, the reel
 * callbacks end it and set the nudge, and GetStateBeforeEnd sends the spin to the wheel if the
 * scatter has landed. PiperBonusState then pays the line wins, runs the wheel and chooses the
 * state of the feature that it awards. isPiperState_ and paidBeforeWheel_ carry what happened
 * there to ResultEndState, which pays the rest and must clear the flag before the next spin.
 */
#include "slots/machines/1024/slot_machine_1024.h"

#include "engine/ui/camera.h"
#include "engine/ui/particle_system.h"
#include "slots/machines/1024/link_feature_1024.h"
#include "slots/machines/1024/piper_bonus_1024.h"
#include "slots/machines/common/common.h"

namespace slots::s1024 {

FIELDS(SlotMachine1024, mainCamera, cameraZoomInValue, cameraZoomInEase, cameraZoomOutValue,
       cameraZoomOutEase, cameraZoomTime, scatterHitEffect, scatterParticles, scatterHitEffectTime,
       scatterSymbolID, emptySymbolID, scatterAccDown, scatterAccUp, scatterAcc,
       nudgeAccOffDelayTime, nudgeAppearDelayTime, scatterAppearStopInterval, scatterAppearEndDelay,
       scatterAppearStartDelay, piperBonus, mouseSpine, featureEndDelayTime, wildSymbolID,
       wildAppearTime, wildShowingDelayTime, wildEndDelayTime, wildDimdPanel, coinSymbolID,
       linkFeature, linkFeatureSymbolPool, particlePullTime, particleCoin, linkStartDelayTime,
       linkInitializeTime, linkWinTime, bingoResultLineTrailParticle, bgmRegular, bgmFreeWild,
       bgmLink, scatterSound, scatterNudgeSound, scatterWinSound, scatterAccSound, wildPeekSound,
       wildAppearSound, linkIntroSound)
METHODS(SlotMachine1024, OnClickBtn_Pull, OnNudgeEnd, ChangeEnvReelMove)

SlotMachine1024::SlotMachine1024() {
  AddState(PIPER_BONUS_STATE, &SlotMachine1024::PiperBonusState);
  AddState(WILD_SPLASH_STATE, &SlotMachine1024::WildSplashState);
  AddState(BINGO_STATE_START, &SlotMachine1024::BingoStateStart);
  AddState(BINGO_STATE_END, &SlotMachine1024::BingoStateEnd);
}

Routine SlotMachine1024::EnterState() {
  ChangeEnvReelMove();
  particleCoin->Stop();
  for (Ref<SceneObject> hidden : {piperBonus->object, linkFeature->object})
    hidden->SetActive(false);
  for (Ref<SceneObject> hidden : {scatterAccDown, scatterAccUp, bingoResultLineTrailParticle})
    hidden->SetActive(false);
  ShowScatterHitEffect(false);
  scatterAcc->SetActive(true);
  reelGroup->OnStateStart.Add(this, &SlotMachine1024::OnReelStateStart);
  reelGroup->OnStateEnd.Add(this, &SlotMachine1024::OnReelStateEnd);

  // Kept because SpinStartState overwrites the reel's interval for an anticipation and
  // ScatterAppearOff has to put it back.
  originStopInterval_ = reelGroup->GetReelInfo(SCATTER_REEL_INDEX).stopIntervalDefault;
  // The start delay plus the stop intervals of the reels before the scatter reel. With a delay of
  // 0.2 and four intervals of 0.3 the anticipation begins after 1.4 seconds.
  intervalTimeSum_ = scatterAppearStartDelay;
  for (int column = 0; column < SCATTER_REEL_INDEX; ++column)
    intervalTimeSum_ += reelGroup->GetReelInfo(column).stopIntervalDefault;
  scatterAppearParticles_ = scatterAcc->GetComponentsInChildren<ParticleSystem>(true);
  for (Ref<ParticleSystem> particles : scatterAppearParticles_) particles->Stop();
  co_await Base::EnterState();
}

void SlotMachine1024::ChangeEnvReelMove() {
  Play(CurrentBgm());
  mouseSpine->Initialize(IsFree() ? FeatureKind::Free : FeatureKind::Normal);
}

// --- spins

Routine SlotMachine1024::SpinStartState() {
  // Cleared before the reels start, so that SetMotionLookingPiperToMouse waits for the end of this
  // spin and does not see the flag of the last one.
  isStateBeforeEnd_ = false;
  co_await Base::SpinStartState();
  if (CurrentReelMode != ReelMode::Regular || reelGroup->ignoreInterval) co_return;
  for (int row = 0; row < reelGroup->Row(); ++row) {
    std::string id = SlotMachineUtils::ConvertSymbolIDFromSyms(
        Info->GetSyms(), reelGroup->Column(), reelGroup->Row(), SCATTER_REEL_INDEX, row);
    // The empty symbols are the upper cells of the scatter, so one of them is enough to tell that
    // a part of it will show, even when its lowest cell is out of sight.
    if (id != scatterSymbolID && id != emptySymbolID) continue;
    reelGroup->GetReelInfo(SCATTER_REEL_INDEX).stopIntervalDefault = scatterAppearStopInterval;
    scatterAppear_ = StartRoutine(ScatterAppearOn());
    // One matching cell is enough. Going on would start a second routine and lose the handle of
    // the first, which ScatterAppearOff needs.
    break;
  }
}

Routine SlotMachine1024::SpinEndState() {
  Extras extras = SpinExtras(*Info);
  extras.Require(CoinManager1024::START_EXTRA_INDEX);
  if (extras.At(EXTRA_INDEX_NUDGE_COUNT) > 0) co_await Seconds(nudgeAppearDelayTime);
  co_await Base::SpinEndState();
}

Routine SlotMachine1024::HitState() {
  if (HasScatterLanded()) co_await Seconds(scatterAppearEndDelay);
  co_await Base::HitState();
}

// Besides choosing the state, this releases SetMotionLookingPiperToMouse through the flag. The
// wild and bingo states call the base version instead, because the scatter still stands and this
// one would send them to the wheel again.
std::string SlotMachine1024::GetStateBeforeEnd() {
  isStateBeforeEnd_ = true;
  return HasScatterLanded() ? std::string(PIPER_BONUS_STATE) : Base::GetStateBeforeEnd();
}

Routine SlotMachine1024::ResultEndState() {
  if (!isPiperState_) co_return co_await Base::ResultEndState();
  // Line wins that were paid before the wheel are taken off the total: with 500 in total and 120
  // paid, 380 are earned here. A stacked total is not paid at this point.
  if (!Info->IsStackedTotalWin) {
    // The feature's win; after the last free spin, that of all of them.
    EarnCoins(Info->TotalWinCoins - paidBeforeWheel_);
    EarnPearls(Info->TotalWinPearls);
    EarnTickets(Info->TotalWinTickets);
  }
  if (IsAutoClose()) co_await Seconds(0.1);
  // The free spins that the wheel begins have strips of their own.
  TakeNextReels();
  co_await NextFrame();
  // Reset after the payment, so that a later spin without the wheel takes the base path above.
  isPiperState_ = false;
  NextState(SlotMachineState::IDLE);
}

Routine SlotMachine1024::FreespinStartState() {
  co_await Base::FreespinStartState();
  Play(bgmFreeWild);
}

Routine SlotMachine1024::FreespinEndState() {
  mouseSpine->FeatureEnd(ReelMode::Regular);
  co_await Base::FreespinEndState();
  Play(bgmRegular);
}

// --- the scatter reel

Ref<Symbol> SlotMachine1024::ScatterEdgeSymbol() const {
  return reelGroup->GetReel(SCATTER_REEL_INDEX)->GetMainSymbol(SCATTER_MAINSYMBOL_EDGE_INDEX);
}
// The scatter's lowest cell has to stand exactly on the edge cell. A scatter that shows only in
// part has it elsewhere and does not count.
bool SlotMachine1024::HasScatterLanded() const {
  return ScatterEdgeSymbol()->id == scatterSymbolID;
}

Routine SlotMachine1024::ScatterAppearOn() {
  co_await Seconds(intervalTimeSum_);
  // Asked again after the wait, since the intervals may have been dropped in the meantime. The
  // sound and particles are then left out, but the mouse still turns.
  if (!reelGroup->ignoreInterval) {
    Play(scatterAccSound);
    for (Ref<ParticleSystem> particles : scatterAppearParticles_) particles->Play();
  }
  StartRoutine(SetMotionLookingPiperToMouse());
}

// Called when the scatter reel has slowed down. Without an anticipation in this spin it returns at
// once, leaving the interval and particles alone.
void SlotMachine1024::ScatterAppearOff() {
  if (!scatterAppear_) return;
  if (CurrentReelMode == ReelMode::Regular && HasScatterLanded()) Play(scatterSound);
  // The optional is emptied in the same step, so a second call finds nothing to stop. The routine
  // may still be in its first wait, in which case the particles never started.
  std::exchange(scatterAppear_, {})->Stop();
  reelGroup->GetReelInfo(SCATTER_REEL_INDEX).stopIntervalDefault = originStopInterval_;
  for (Ref<ParticleSystem> particles : scatterAppearParticles_) particles->Stop();
}

void SlotMachine1024::OnReelStateStart(int reelIndex, ReelState state, Ref<BaseReel> reel) {
  // A nudge by zero cells moves nothing and must not light anything. A negative count is a move
  // down, a positive one a move up.
  if (reelIndex != SCATTER_REEL_INDEX || state != ReelState::Nudge || reel->NudgeCount == 0) return;
  if (IsFree()) {
    wildDimdPanel->SetActive(true);
    (reel->NudgeCount < 0 ? scatterAccDown : scatterAccUp)->SetActive(true);
  }
  OnNudgeStart(*reel);
}

void SlotMachine1024::OnReelStateEnd(int reelIndex, ReelState state, Ref<BaseReel> reel) {
  if (reelIndex != SCATTER_REEL_INDEX) return;
  if (state == ReelState::Nudge && IsFree()) OnNudgeEnd();
  if (state != ReelState::Slowdown) return;
  Extras extras = SpinExtras(*Info);
  // The direction times the number of cells: -1 and 3 give -3. The product is taken in 64 bits so
  // that it cannot overflow, then held within the four cells of the scatter before it is narrowed
  // to int.
  int64_t cells =
      int64_t{extras.Int(EXTRA_INDEX_NUDGE_VECTOR)} * extras.Int(EXTRA_INDEX_NUDGE_COUNT);
  reel->SetNudgeCount(
      static_cast<int>(std::clamp<int64_t>(cells, -LongSymbolLength, LongSymbolLength)));
  ScatterAppearOff();
}

// Lights the scatter that is about to slide in: from above, or from below.
void SlotMachine1024::OnNudgeStart(BaseReel& reel) {
  bool isDown = reel.NudgeCount < 0;
  int rows = reel.mainSymbolsLength;
  // With 4 rows and a half length of 3, a nudge down looks through main rows 3, 2, 1, 0 and a
  // nudge up through symbols 0 to 4.
  int places = isDown ? rows : reel.SubSymbolsHalfLength() + rows - 2;
  for (int i = 0; i < places; ++i) {
    Ref<Symbol> symbol = isDown ? reel.GetMainSymbol(rows - 1 - i) : reel.GetSymbol(i);
    if (symbol->id != scatterSymbolID) continue;
    Play(scatterNudgeSound);
    symbol->SetVisual(SymbolVisualType::Etc4);
    StartRoutine(SetMotionLookingPiperToMouse());
    // Leaves at the first match, so that the sound and the mouse's motion start once per nudge.
    return;
  }
}

Routine SlotMachine1024::NudgeScatterAccOff() {
  // If neither object was lit there is nothing to take away, and the landing sound must not play.
  // Otherwise the panel goes at once and the two objects follow after the delay.
  if (!scatterAccDown->IsActiveSelf() && !scatterAccUp->IsActiveSelf()) co_return;
  wildDimdPanel->SetActive(false);
  Play(scatterSound);
  co_await Seconds(nudgeAccOffDelayTime);
  scatterAccDown->SetActive(false);
  scatterAccUp->SetActive(false);
}

Routine SlotMachine1024::SetMotionLookingPiperToMouse() {
  StartRoutine(mouseSpine->SetLookingScatterHit());
  co_await Until([this] { return isStateBeforeEnd_; });
  // When the wheel has come, its own states direct the mouse, and an idle motion would cut into
  // them.
  if (CurrentState != PIPER_BONUS_STATE) mouseSpine->RandomPlayIdle();
}

// --- the wheel

void SlotMachine1024::OnClickBtn_Pull() {
  if (piperBonus->object->IsActive()) piperBonus->OnClickBtn_Pull();
}

Routine SlotMachine1024::PiperBonusState() {
  isPiperState_ = true;
  // Stays zero in free spins, where no line wins are paid ahead, so ResultEndState then subtracts
  // nothing.
  paidBeforeWheel_ = 0;
  if (!IsFree()) co_await EarnCoinsBeforePiperBonus();
  StopRepeatWinningLines(true);
  paylinesHelper->Clear();
  co_await PlayScatterHitEffect();

  LogDebug("PILER_BONUS_STATE");
  FeatureKind kind = ReadFeatureKind();
  SetActiveUI(false, GameUIType::Machine, true);
  piperBonus->object->SetActive(true);
  // Makes room for the feature's win. In free spins only the current win is cleared, since the
  // total of the spins so far has to stay.
  if (IsFree())
    DispatchWinCoins(0, 0, WinGrade::None, true);
  else
    DispatchTotalWinCoins(0, 0);
  co_await piperBonus->OnStart(kind, IsAutoClose());
  piperBonus->object->SetActive(false);
  SetActiveUI(true, GameUIType::Machine, true);

  if (kind == FeatureKind::Link) {
    NextState(BINGO_STATE_START);
  } else if (kind == FeatureKind::Wild) {
    // Switched on here and off again by WildSplashState, once its wilds are in place.
    wildDimdPanel->SetActive(true);
    NextState(WILD_SPLASH_STATE);
  } else if (IsFree() || Info->IsFreespinStart) {
    // Covers both spins awarded during free spins and the start of a new round.
    NextState(SlotMachineState::FREESPIN_START);
  } else {
    // ReadFeatureKind answers Free when nothing else fits, so a regular spin without a free spin
    // start ends up here. The base choice keeps it from returning to the wheel.
    LogWarning("The wheel has come, but the answer has no feature for it");
    mouseSpine->FeatureEnd(CurrentReelMode);
    NextState(Base::GetStateBeforeEnd());
  }
}

FeatureKind SlotMachine1024::ReadFeatureKind() const {
  Extras extras = SpinExtras(*Info);
  // The number of extras is tested first: with five of them the feature is Link, whatever the wild
  // mask holds. With four or fewer, a mask other than zero means Wild.
  if (extras.Count() > 4) return FeatureKind::Link;
  return extras.At(EXTRA_INDEX_WILD_SPLASH) != 0 ? FeatureKind::Wild : FeatureKind::Free;
}

Routine SlotMachine1024::EarnCoinsBeforePiperBonus() {
  // Remembered so that ResultEndState does not pay the same coins twice.
  paidBeforeWheel_ = Info->SpinResult.WinCoinsHit;
  EarnCoins(paidBeforeWheel_);
  co_await Seconds(winCoinDuration);
}

Routine SlotMachine1024::PlayScatterHitEffect() {
  if (!HasScatterLanded()) co_return;
  Play(scatterWinSound);
  ScatterEdgeSymbol()->SetVisual(SymbolVisualType::Etc3);
  co_await Seconds(scatterHitAnimationTime);
  // Not awaited, so the mouse turns while the hit effect is showing.
  StartRoutine(mouseSpine->SetLookingPiper());
  ShowScatterHitEffect(true);
  ScatterEdgeSymbol()->SetVisual(SymbolVisualType::Etc2);
  co_await Seconds(scatterHitEffectTime);
  ShowScatterHitEffect(false);
}

void SlotMachine1024::ShowScatterHitEffect(bool on) {
  scatterHitEffect->SetActive(on);
  SetShown(scatterParticles, on);
}

}  // namespace slots::s1024
