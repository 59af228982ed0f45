/*
 * Gives feedback for the reel effects that ReelEffect shows: animation, particles and sounds on
 * the effect object, a sound on appearance, and looping visuals on landed symbols.
 * ReelEffectElement is called directly when its object shows and goes, and picks its ending by
 * success or failure. The other two classes subscribe to ReelEffect's events and react by preset
 * index. ReelEffectSymbolLoop starts one routine per matching item, which waits for a suitable
 * symbol, switches landed symbols to the loop visual cycle by cycle, and finally gives them their
 * stop visual.
 */
#include "slots/framework/reels/effects/reel_effect_element.h"

#include "engine/animation/animator.h"
#include "engine/animation/skeleton.h"
#include "engine/ui/particle_system.h"
#include "slots/framework/foundation/sound/sound_player.h"
#include "slots/framework/reels/base_reel.h"
#include "slots/framework/reels/reel_group.h"
#include "slots/framework/reels/symbols/symbol.h"

namespace slots {

FIELDS(ReelEffectElement, elementType, animator, animatorPresetIndexInt, animatorReelIndexInt,
       animatorSuccessTrigger, animatorFailureTrigger, skeletonAnimation, spineSuccess,
       spineFailure, spineAdditionalSuccess, spineAdditionalFailure, sfxSuccess, sfxFailure,
       loopParticles)
FIELDS(ReelEffectSoundPlayer, targetPresetIndex, soundPlayer, useDuration)
FIELDS(ReelEffectSymbolLoop::Item, presetIndex, targetSymbolID, ignoreVisualType, ignoreVisualIndex,
       waitAnimType, waitSpineAnimName, firstWaitSpineAnimProgress, otherWaitSpineAnimProgress,
       loopVisualType, loopVisualIndex, loopAnimCycle, loopStopCondition, stopVisualType,
       stopisualIndex)
FIELDS(ReelEffectSymbolLoop, reelEffect, items)

// --- ReelEffectElement

void ReelEffectElement::OnShowEffect(Ref<SceneObject>, int preset, int reel) {
  // Stored first because AnimatorShowEffect reads both members.
  presetIndex = preset;
  reelIndex = reel;
  // Effect objects come from a pool, so one may still carry the success or failure objects of its
  // previous use; nothing else here switches them off.
  DeactiveAllAdditionalObjects();
  if (elementType == ElementType::Animator) AnimatorShowEffect();
  PlayLoopParticles();
}

void ReelEffectElement::OnHideEffect(Ref<SceneObject>, float, bool isSuccess) {
  // A Spine element acts only on hiding, as its outcome animation has no counterpart in
  // OnShowEffect. Every other type takes the animator path.
  if (elementType == ElementType::Spine)
    SpineHideEffect(isSuccess);
  else
    AnimatorHideEffect(isSuccess);
  StopLoopParticles();
}

void ReelEffectElement::AnimatorShowEffect() {
  if (!animator) return;
  if (!animatorPresetIndexInt.empty()) animator->SetInteger(animatorPresetIndexInt, presetIndex);
  if (!animatorReelIndexInt.empty()) animator->SetInteger(animatorReelIndexInt, reelIndex);
}

void ReelEffectElement::AnimatorHideEffect(bool isSuccess) {
  // Both trigger names are needed: with either one empty, no trigger is set and no sound plays,
  // whatever the result.
  if (!animator || animatorSuccessTrigger.empty() || animatorFailureTrigger.empty()) return;
  animator->SetTrigger(isSuccess ? animatorSuccessTrigger : animatorFailureTrigger);
  isSuccess ? PlaySuccessSFX() : PlayFailureSFX();
}

void ReelEffectElement::SpineHideEffect(bool isSuccess) {
  if (!skeletonAnimation) return;
  const std::string& animation = isSuccess ? spineSuccess : spineFailure;
  // The sound belongs to the animation, so an empty name skips both, while the additional objects
  // below still appear.
  if (!animation.empty()) {
    skeletonAnimation->SetAnimation(0, animation, false);
    isSuccess ? PlaySuccessSFX() : PlayFailureSFX();
  }
  ActiveAdditionalObjects(isSuccess);
}

void ReelEffectElement::ActiveAdditionalObjects(bool isSuccess) {
  for (Ref<SceneObject> each : isSuccess ? spineAdditionalSuccess : spineAdditionalFailure)
    each->SetActive(true);
}
void ReelEffectElement::DeactiveAllAdditionalObjects() {
  for (Ref<SceneObject> each : spineAdditionalSuccess) each->SetActive(false);
  for (Ref<SceneObject> each : spineAdditionalFailure) each->SetActive(false);
}

void ReelEffectElement::PlayLoopParticles() {
  for (Ref<ParticleSystem> particles : loopParticles) {
    // The object is activated before playing, so it may be inactive in the template.
    // StopLoopParticles ends the playing but leaves it active.
    particles->object->SetActive(true);
    particles->Play();
  }
}
void ReelEffectElement::StopLoopParticles() {
  for (Ref<ParticleSystem> particles : loopParticles) particles->Stop();
}

void ReelEffectElement::PlaySuccessSFX() { Play(sfxSuccess); }
void ReelEffectElement::PlayFailureSFX() { Play(sfxFailure); }

// --- ReelEffectSoundPlayer

void ReelEffectSoundPlayer::OnStarted() {
  auto reelEffect = GetComponent<ReelEffect>();
  reelEffect->onReelEffectOccured.Add(this, &ReelEffectSoundPlayer::OnReelEffectOccured);
  reelEffect->onReelEffecAppear.Add(this, &ReelEffectSoundPlayer::OnReelEffectAppeared);
}

void ReelEffectSoundPlayer::OnReelEffectAppeared(int presetIndex, int, Ref<BaseReel>) {
  if (presetIndex != targetPresetIndex) return;
  // The duration is read at this moment, so it must have been stored before the appear event
  // arrives.
  if (useDuration)
    soundPlayer->PlayWithDuration(lastestDuration_);
  else
    soundPlayer->Play();
}

// --- ReelEffectSymbolLoop

void ReelEffectSymbolLoop::OnCreated() {
  // Without a reelEffect nothing is subscribed, so no Loop starts and reelGroup_ is never used
  // unset.
  if (!reelEffect) return;
  reelGroup_ = reelEffect->ReelGroup();
  reelEffect->onReelEffecAppear.Add(this, &ReelEffectSymbolLoop::OnReelEffectAppear);
}

void ReelEffectSymbolLoop::OnReelEffectAppear(int presetIndex, int, Ref<BaseReel>) {
  for (int i = 0; i < std::ssize(items); ++i)
    if (GetItem(i).presetIndex == presetIndex && !running_[i].IsRunning())
      running_[i] = StartRoutine(Loop(i));
}

// The pointers lead into items itself, so changes reach the running loops, but adding or removing
// items can invalidate them.
std::vector<ReelEffectSymbolLoop::Item*> ReelEffectSymbolLoop::GetItems(int presetIndex) {
  std::vector<Item*> found;
  for (Item& item : items)
    if (item.presetIndex == presetIndex) found.push_back(&item);
  return found;
}

bool ReelEffectSymbolLoop::Item::CanLoop(Ref<Symbol> symbol, bool isFirst) const {
  if (!symbol || symbol->id != targetSymbolID) return false;
  SymbolVisualInfo visual = symbol->GetVisual();
  // A symbol already showing the loop visual is refused, so later cycles don't set it again.
  if (visual == SymbolVisualInfo{ignoreVisualType, ignoreVisualIndex} ||
      visual == SymbolVisualInfo{loopVisualType, loopVisualIndex})
    return false;
  SymbolVisualElement* element = symbol->GetVisualElement();
  if (!element) return false;
  // With AnimationType::None the symbol qualifies at once; otherwise its named animation must have
  // reached the first or the later progress threshold.
  return waitAnimType == AnimationType::None ||
         element->IsSkeletonAnimationComplete(
             waitSpineAnimName, 0,
             isFirst ? firstWaitSpineAnimProgress : otherWaitSpineAnimProgress);
}

bool ReelEffectSymbolLoop::KeepRunning(LoopStopCondition condition) const {
  // The condition names when to stop, while the result says whether to go on. Any value but
  // ReelGroupNotSpinning lasts until the group is no longer busy.
  return condition == LoopStopCondition::ReelGroupNotSpinning ? reelGroup_->IsSpinning()
                                                              : reelGroup_->IsBusy();
}

bool ReelEffectSymbolLoop::HasAnyLoopableSymbol(const Item& item) const {
  for (BaseReel& reel : reelGroup_->Reels())
    for (int row = 0; row < reel.mainSymbolsLength; ++row)
      if (item.CanLoop(reel.GetMainSymbol(row), true)) return true;
  return false;
}

void ReelEffectSymbolLoop::LoopLandedSymbols(const Item& item) {
  std::vector<Ref<Symbol>>& looping = GetLoopingSet(item.presetIndex);
  for (BaseReel& reel : reelGroup_->Reels()) {
    ReelState state = reel.CurrentState;
    // Reels still moving are passed over and looked at again in the next cycle, so symbols join as
    // their reels land.
    if (state == ReelState::Spin || state == ReelState::Slowdown) continue;
    for (int row = 0; row < reel.mainSymbolsLength; ++row) {
      Ref<Symbol> symbol = reel.GetMainSymbol(row);
      if (!item.CanLoop(symbol, false)) continue;
      symbol->SetVisual(item.loopVisualType, item.loopVisualIndex);
      // A symbol whose visual was changed in the meantime can qualify again, so it may already be
      // in the list.
      if (std::ranges::count(looping, symbol) == 0) looping.push_back(symbol);
    }
  }
}

// Reads the item anew after every wait: machines change its stop condition during a spin.
Routine ReelEffectSymbolLoop::Loop(int index) {
  // The wait ends with the spin, so that the next spin can start the item again.
  co_await Until([&] { return HasAnyLoopableSymbol(GetItem(index)) || !reelGroup_->IsBusy(); });
  while (KeepRunning(GetItem(index).loopStopCondition)) {
    LoopLandedSymbols(GetItem(index));
    // The stop condition is tested only between cycles. With a cycle of 2 seconds and reels that
    // stop 0.5 seconds into it, the symbols keep looping for another 1.5 seconds.
    co_await Seconds(GetItem(index).loopAnimCycle);
  }
  const Item& item = GetItem(index);
  SymbolVisualInfo loopVisual{item.loopVisualType, item.loopVisualIndex};
  // Taking the list out leaves it empty for the next spin. Only symbols still showing the loop
  // visual are changed, so a visual set by other code in the meantime stays.
  for (const Ref<Symbol>& symbol : std::exchange(GetLoopingSet(item.presetIndex), {}))
    if (symbol && symbol->GetVisual() == loopVisual)
      symbol->SetVisual(item.stopVisualType, item.stopisualIndex);
}

}  // namespace slots
