/*
 * Runs a machine whose free spins carry a multiplier from spin to spin. SpinEndState compares the
 * multiplier in the spin's extras with currentMultipleValue_ and goes through MultipleState when
 * it has changed, so the count is finished before the base state goes on. The stored value also
 * picks the scenery and the speed of the inner reels at the next spin. Reel events wind down the
 * inner reels, the shaking and the bottom lights as the main reels stop.
 */
#include "slots/machines/1008/slot_machine_1008.h"

#include "engine/animation/skeleton.h"
#include "engine/ui/renderer.h"
#include "slots/framework/reels/effects/reel_effect.h"
#include "slots/machines/1008/multiple_hud.h"
#include "slots/machines/common/common.h"

namespace slots::s1008 {

namespace {
constexpr int kScatterRow = 1;
// The spin asks for a 30-second shake, and the last reel's slowdown restarts it with 0.3 seconds
// to settle.
constexpr float kSpinShakeTime = 30, kSettleShakeTime = 0.3f;
constexpr float kLightStep = 0.1f;
}  // namespace

FIELDS(SlotMachine1008, multipleHUD, reelDotAnimator, reelEffect, freeReel0, reelLightNormal,
       freeReel1, reelLightMultiple, reelBottomLight, reelBottomLightColors, reelBottomLights,
       innerReelSkeletons, innerReelsNormalSpeed, innerReelsMultipleSpeed, innerReelStopSpeed,
       shakeTarget, shakeStrength, shakeVibrato, shakeRandomness, shakeEase, scatterSymbolID,
       scatterSfxList, spinSoundList)

SlotMachine1008::SlotMachine1008() { AddState(STATE_MULTIPLE, &SlotMachine1008::MultipleState); }

// --- states

Routine SlotMachine1008::EnterState() {
  for (const Ref<SkeletonAnimation>& inner : innerReelSkeletons) {
    inner->SetAnimation(0, inner == innerReelSkeletons.front() ? "idle1" : "idle2", true);
    // Frozen until SpinInnerReels gives them a speed.
    inner->timeScale = 0;
  }
  SetFreeReelAtMultiply(1);
  reelGroup->OnStateStart.Add(this, &SlotMachine1008::OnReelStateStart);
  reelGroup->OnStateEnd.Add(this, &SlotMachine1008::OnReelStateEnd);

  currentMultipleValue_ = SpinExtras(*Info).At(0, 1);
  if (Info->IsFreespin) {
    // SetOn resets the count to 1, so the stored multiplier has to be set after it. This covers
    // entering the machine in the middle of free spins.
    multipleHUD->SetOn(true);
    multipleHUD->SetCount(currentMultipleValue_, false);
  }
  co_await Base::EnterState();
}

Routine SlotMachine1008::IdleState() {
  // Makes the first scatter of the next spin start again at the first sound.
  scatterAppearedCount_ = 0;
  reelEffect->type = Info->IsFreespin ? ReelEffectType::GENERAL : ReelEffectType::NONE;
  co_await Base::IdleState();
}

Routine SlotMachine1008::SpinStartState() {
  reelDotAnimator->SetTrigger("Spin");
  PlayInTurn(spinSoundList, currentSpinSoundIndex_);
  if (Info->IsFreespin && currentMultipleValue_ > 1)
    SpinInnerReels(innerReelsMultipleSpeed, "Reel_bg_light_freespin");
  else
    SpinInnerReels(innerReelsNormalSpeed, "Reel_bg_light");
  for (int reel = 0; reel < Info->ReelColumn; ++reel) StartChangeBottomLight(reel);
  if (Info->IsFreespin) SetFreeReelAtMultiply(currentMultipleValue_);
  Shake(kSpinShakeTime);
  co_await Base::SpinStartState();
}

Routine SlotMachine1008::SpinEndState() {
  reelDotAnimator->SetTrigger("Idle");
  int64_t multiple = SpinExtras(*Info).At(0, currentMultipleValue_);
  if (Info->IsFreespinResult() && HasNewExtras(*Info) && multiple != currentMultipleValue_) {
    // Stored before the change of state because MultipleState counts up to it. The HUD still holds
    // the old number, so the count runs from old to new.
    currentMultipleValue_ = multiple;
    NextState(STATE_MULTIPLE);
  } else {
    co_await Base::SpinEndState();
  }
}

Routine SlotMachine1008::MultipleState() {
  for (int reel = 0; reel < Info->ReelColumn; ++reel)
    if (Ref<Symbol> symbol = SymbolIn(*reelGroup, {reel, kScatterRow}); symbol->isScatter)
      symbol->SetVisual(SymbolVisualType::Hit);
  co_await Seconds(0.5);

  // The callback sets its own copy of counted while the wait below polls this one, so it relies on
  // the copies sharing their state.
  Completion<> counted;
  multipleHUD->SetCount(currentMultipleValue_, true, [counted] { counted.Set(); });
  co_await Until([&] { return counted.IsDone(); });
  // SpinEndState left the base state out when it came here, so it runs now, after the count.
  co_await Base::SpinEndState();
}

Routine SlotMachine1008::HitState() {
  co_await Base::HitState();
  if (Info->SpinResult.WinCoinsTotal > 0) reelDotAnimator->SetTrigger("Hit");
}

Routine SlotMachine1008::FreespinStartState() {
  SetFreeReelAtMultiply(currentMultipleValue_);
  multipleHUD->SetOn(true);
  multipleHUD->SetCount(currentMultipleValue_, false);  // free spins may begin anew within others
  co_await Base::FreespinStartState();
}

Routine SlotMachine1008::FreespinEndState() {
  // The HUD and scenery keep the multiplier until the base state is over, and only then return to
  // 1.
  co_await Base::FreespinEndState();
  multipleHUD->SetOn(false);
  SetFreeReelAtMultiply(currentMultipleValue_ = 1);
}

// --- the reels

void SlotMachine1008::OnReelStateStart(int reelIndex, ReelState state, Ref<BaseReel>) {
  // Only the last reel passes: with 3 columns that is index 2. The inner reels therefore keep
  // their speed until then.
  if (state != ReelState::Slowdown || reelIndex + 1 != Info->ReelColumn) return;
  Shake(kSettleShakeTime);
  innerReelsWindDown_ = StartRoutine(StopInnerReels());
}

void SlotMachine1008::OnReelStateEnd(int reelIndex, ReelState state, Ref<BaseReel> reel) {
  if (state != ReelState::Slowdown) return;
  StopChangeBottomLight(reelIndex);
  // The count is raised after its use, so the first scatter takes item 0, the second item 1.
  if (reel->GetMainSymbol(kScatterRow)->id == scatterSymbolID)
    Play(ItemAt(scatterSfxList, scatterAppearedCount_++));
}

void SlotMachine1008::SpinInnerReels(float speed, std::string_view skinName) {
  // A wind-down left from the last spin would go on cutting the speed set below.
  innerReelsWindDown_.Stop();
  for (const Ref<SkeletonAnimation>& inner : innerReelSkeletons) {
    inner->SetSkin(skinName);
    inner->timeScale = speed;
  }
}

Routine SlotMachine1008::StopInnerReels() {
  // Does nothing when there are no inner reels. Otherwise it ends after the frame in which a reel
  // reaches 0, which suits them all because they are given the same speed.
  for (bool hasStopped = innerReelSkeletons.empty(); !hasStopped; co_await NextFrame())
    for (const Ref<SkeletonAnimation>& inner : innerReelSkeletons) {
      // Each frame takes a share of what is left: at 0.06, a speed of 1 goes to 0.94, then about
      // 0.884, and falls below 0.01 after 75 frames. It would never reach 0 by itself, hence the
      // cut-off.
      inner->timeScale -= inner->timeScale * innerReelStopSpeed;
      if (inner->timeScale >= 0.01) continue;
      inner->timeScale = 0;
      hasStopped = true;
    }
}

void SlotMachine1008::Shake(float duration) {
  RestartShake(shakeTarget, duration, shakeStrength, shakeVibrato, shakeRandomness, shakeEase);
}

// --- lights

void SlotMachine1008::SetFreeReelAtMultiply(int64_t multiple) {
  // The two tests are opposites for whole numbers, so exactly one set shows: 1 gives the plain
  // one, 2 the lit one.
  for (Ref<SceneObject> plain : {freeReel0, reelLightNormal}) plain->SetActive(multiple < 2);
  for (Ref<SceneObject> lit : {freeReel1, reelLightMultiple, reelBottomLight})
    lit->SetActive(multiple > 1);
}

void SlotMachine1008::StartChangeBottomLight(int reelIndex) {
  RoutineHandle& routine = bottomLightRoutines_[reelIndex];
  // Stops the routine from an earlier spin, or two of them would tween the same light.
  routine.Stop();
  Ref<SpriteRenderer> light = ItemAt(reelBottomLights, reelIndex);
  // An empty colour list must not get through, since ChangeBottomLight takes a remainder by its
  // size.
  if (light && !reelBottomLightColors.empty()) routine = StartRoutine(ChangeBottomLight(light));
}

void SlotMachine1008::StopChangeBottomLight(int reelIndex) {
  // The routine has no end of its own, so it is stopped first, or its next step would recolour the
  // light.
  bottomLightRoutines_[reelIndex].Stop();
  if (Ref<SpriteRenderer> light = ItemAt(reelBottomLights, reelIndex))
    Tween::Color(light, Color(), kLightStep);
}

Routine SlotMachine1008::ChangeBottomLight(Ref<SpriteRenderer> light) {
  size_t count = reelBottomLightColors.size();
  // Starts at a random colour and then goes round in order: with 4 colours and a start at 2, the
  // indices are 2, 3, 0, 1.
  for (auto i = static_cast<size_t>(RandomInt(0, static_cast<int>(count)));; i = (i + 1) % count) {
    Tween::Color(light, reelBottomLightColors[i], kLightStep).SetEase(Ease::Linear);
    co_await Seconds(kLightStep);
  }
}

}  // namespace slots::s1008
