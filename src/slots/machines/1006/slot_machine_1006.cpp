/*
 * Runs the states of a three-reel machine with respins. IdleState prepares the coming spin from
 * Info->IsRespin, SpinStartState adds the respin's sound and effect and guards the held symbol,
 * and SpinEndState brings the normal look back. The state overrides wrap their Base states, so
 * what is set before the co_await is already in place while the base state runs. The side frames
 * and the scatter display run as routines of their own beside the states.
 */
#include "slots/machines/1006/slot_machine_1006.h"

#include "engine/animation/skeleton.h"
#include "engine/content/assets.h"
#include "engine/ui/renderer.h"
#include "slots/framework/reels/effects/reel_effect.h"
#include "slots/machines/common/common.h"

namespace slots::s1006 {

// Both count from 0, so the centre of three reels is reel 1, and a respin spins reels 0 and 2
// around it.
constexpr int kCentreReel = 1, kCentreRow = 1;

FIELDS(SlotMachine1006, respinSymbolID, reelEffect, normalReel, highlightReel, scatterReel,
       respinReel, blankHit, reelDotAnimator, jackpotFrame, frameAnimationLeft, frameAnimationRight,
       frameAnimationDelay, respinAppearedSFX, respinStartSFX, lineLED, lineLedRegularSpeed,
       lineLedFreeSpeed)

void SlotMachine1006::OnCreated() {
  Base::OnCreated();
  blankHit->SetActive(false);
  SetReelVisual(ReelVisual::Normal);
  // The highlight stays until a later SetReelVisual, as in SpinEndState. The lambda takes whatever
  // arguments the event passes and ignores them.
  reelEffect->onReelEffecAppear.Add(this,
                                    [this](auto&&...) { SetReelVisual(ReelVisual::Highlight); });
  reelGroup->OnStateEnd.Add(this, &SlotMachine1006::OnReelStateEnd);
  StopRespinReelEffect();
}

// --- states

Routine SlotMachine1006::EnterState() {
  PlayIdleJackpotFrameAnimation();
  StartRoutine(AnimateSideFrames());
  StopRespinReelEffect();
  co_await Base::EnterState();
}

Routine SlotMachine1006::IdleState() {
  using enum ReelGroup::IntervalType;
  reelGroup->intervalType = Info->IsFreespin ? Extra1 : Default;
  PlayIdleJackpotFrameAnimation();
  // This has to be settled before the spin starts, because it chooses which reels will spin.
  SetRespinMode(Info->IsRespin);
  co_await Base::IdleState();
}

Routine SlotMachine1006::SpinStartState() {
  reelDotAnimator->SetTrigger("Spin");
  if (Info->IsRespin) {
    Play(respinStartSFX);
    PlayRespinReelEffect();
    CentreSymbol()->LockVisual();  // the start of a spin sets all other symbols idle
  }
  co_await Base::SpinStartState();
  // The lock must last through the base state, which sets the symbols idle, and end after it so
  // that later visuals can reach the symbol again.
  CentreSymbol()->UnlockVisual();
}

Routine SlotMachine1006::SpinEndState() {
  SetReelVisual(ReelVisual::Normal);
  reelDotAnimator->SetTrigger("Idle");
  StopRespinReelEffect();
  co_await Base::SpinEndState();
}

Routine SlotMachine1006::HitState() {
  co_await Base::HitState();
  if (Info->SpinResult.WinCoinsTotal > 0) reelDotAnimator->SetTrigger("Hit");
}

Routine SlotMachine1006::HitJackpot(int jackpotGrade, int64_t winCoins, int64_t totalWinCoins,
                                    bool hitSymbols) {
  // The win animation loops until EnterState or IdleState puts the idle one back.
  PlayWinJackpotFrameAnimation();
  co_await Base::HitJackpot(jackpotGrade, winCoins, totalWinCoins, hitSymbols);
}

Routine SlotMachine1006::ScatterState() {
  // Not awaited, so the display keeps its own timing while the base state runs.
  StartRoutine(ShowBlankHit());
  co_await Base::ScatterState();
}

// --- respins

Ref<Symbol> SlotMachine1006::CentreSymbol() const {
  return reelGroup->GetReel(kCentreReel)->GetMainSymbol(kCentreRow);
}

// Once the centre reel's slowdown has ended, its middle symbol is the one it landed on, so only
// then is the id compared.
void SlotMachine1006::OnReelStateEnd(int reelIndex, ReelState state, Ref<BaseReel>) {
  if (reelIndex == kCentreReel && state == ReelState::Slowdown &&
      CentreSymbol()->id == respinSymbolID)
    Play(respinAppearedSFX);
}

void SlotMachine1006::SetRespinMode(bool isOn) {
  reelEffect->type = isOn ? ReelEffectType::GENERAL : ReelEffectType::NONE;
  // Without a respin the override of slot 0 is dropped, so a held centre reel does not carry over
  // into the next ordinary spin.
  if (!isOn) return ResetSpinReelIndexAt(0);
  SetSpinReelIndexAt(0, {0, 2});
  CentreSymbol()->SetVisual(SymbolVisualType::Hit);
}

// --- the cabinet

void SlotMachine1006::OnReelModeChanged(ReelMode mode) {
  // Other modes leave the LED at the speed it last had.
  if (mode != ReelMode::Free && mode != ReelMode::Regular) return;
  lineLED->GetMaterial()->numbers["_Speed"] =
      mode == ReelMode::Free ? lineLedFreeSpeed : lineLedRegularSpeed;
}

void SlotMachine1006::SetReelVisual(ReelVisual reelVisual) {
  normalReel->SetActive(reelVisual == ReelVisual::Normal);
  highlightReel->SetActive(reelVisual == ReelVisual::Highlight);
  scatterReel->SetActive(reelVisual == ReelVisual::Scatter);
}

void SlotMachine1006::PlayIdleJackpotFrameAnimation() {
  jackpotFrame->SetAnimation(0, "idle", true);
}
void SlotMachine1006::PlayWinJackpotFrameAnimation() { jackpotFrame->SetAnimation(0, "win", true); }

Routine SlotMachine1006::AnimateSideFrames() {
  // Never ends by itself. The animations do not loop, so each pass starts both sides again
  // together.
  for (;;) {
    frameAnimationLeft->SetAnimation(0, "idle", false);
    frameAnimationRight->SetAnimation(0, "idle", false);
    co_await Seconds(frameAnimationDelay);
  }
}

Routine SlotMachine1006::ShowBlankHit() {
  co_await WaitForSeconds(scatterHitDelayTime, true);
  SetReelVisual(ReelVisual::Scatter);
  Reactivate(blankHit);
  co_await WaitForSeconds(2, true);
  blankHit->SetActive(false);
  SetReelVisual(ReelVisual::Normal);
}

}  // namespace slots::s1006
