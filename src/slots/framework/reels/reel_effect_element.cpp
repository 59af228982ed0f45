/*
 * Plays the ending and sounds of an anticipation, and keeps landed symbols animated while it
 * lasts. ReelEffectElement is called through IReelEffectElement on show and hide and picks its
 * ending by success, whereas the other two components listen to the events of ReelEffect.
 * ReelEffectSoundPlayer answers for one preset. ReelEffectSymbolLoop runs a routine per item,
 * which goes over the reel group again and again until the item's stop condition ends it, then
 * gives the symbols their stop visual.
 */
#include "slots/framework/reels/reel_effect_element.h"

#include "engine/animation/animator.h"
#include "engine/animation/skeleton.h"
#include "engine/ui/particle_system.h"
#include "slots/framework/foundation/sound_player.h"
#include "slots/framework/reels/base_reel.h"
#include "slots/framework/reels/reel_group.h"
#include "slots/framework/reels/symbol.h"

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
  // Stored before anything else, because AnimatorShowEffect passes both on to the animator.
  presetIndex = preset;
  reelIndex = reel;
  // SpineHideEffect leaves one of these two lists switched on, so both are switched off before a
  // new show.
  for (Ref<SceneObject> each : spineAdditionalSuccess) each->SetActive(false);
  for (Ref<SceneObject> each : spineAdditionalFailure) each->SetActive(false);
  if (elementType == ElementType::Animator) AnimatorShowEffect();
  for (Ref<ParticleSystem> particles : loopParticles) {
    particles->object->SetActive(true);
    particles->Play();
  }
}

void ReelEffectElement::OnHideEffect(Ref<SceneObject>, float, bool isSuccess) {
  if (elementType == ElementType::Spine)
    SpineHideEffect(isSuccess);
  else
    AnimatorHideEffect(isSuccess);
  for (Ref<ParticleSystem> particles : loopParticles) particles->Stop();
}

void ReelEffectElement::AnimatorShowEffect() {
  if (!animator) return;
  if (!animatorPresetIndexInt.empty()) animator->SetInteger(animatorPresetIndexInt, presetIndex);
  if (!animatorReelIndexInt.empty()) animator->SetInteger(animatorReelIndexInt, reelIndex);
}

void ReelEffectElement::AnimatorHideEffect(bool isSuccess) {
  // Both trigger names must be set. With either one empty, neither a trigger nor a sound is
  // played, whatever the outcome.
  if (!animator || animatorSuccessTrigger.empty() || animatorFailureTrigger.empty()) return;
  animator->SetTrigger(isSuccess ? animatorSuccessTrigger : animatorFailureTrigger);
  Play(isSuccess ? sfxSuccess : sfxFailure);
}

void ReelEffectElement::SpineHideEffect(bool isSuccess) {
  if (!skeletonAnimation) return;
  const std::string& animation = isSuccess ? spineSuccess : spineFailure;
  // An empty name skips the animation together with its sound, but the additional objects below
  // are still switched on. The animation goes on track 0 and does not loop.
  if (!animation.empty()) {
    skeletonAnimation->SetAnimation(0, animation, false);
    Play(isSuccess ? sfxSuccess : sfxFailure);
  }
  for (Ref<SceneObject> each : isSuccess ? spineAdditionalSuccess : spineAdditionalFailure)
    each->SetActive(true);
}

// --- ReelEffectSoundPlayer

void ReelEffectSoundPlayer::OnStarted() {
  // The ReelEffect has to be on the same object. The first event carries how long the effect will
  // show, the second says for which preset it appears.
  auto reelEffect = GetComponent<ReelEffect>();
  reelEffect->onReelEffectOccured.Add(this, &ReelEffectSoundPlayer::OnReelEffectOccured);
  reelEffect->onReelEffecAppear.Add(this, &ReelEffectSoundPlayer::OnReelEffectAppeared);
}

void ReelEffectSoundPlayer::OnReelEffectAppeared(int presetIndex, int, Ref<BaseReel>) {
  if (presetIndex != targetPresetIndex) return;
  if (useDuration)
    soundPlayer->PlayWithDuration(lastestDuration_);
  else
    soundPlayer->Play();
}

// --- ReelEffectSymbolLoop

void ReelEffectSymbolLoop::OnCreated() {
  // Without a reelEffect nothing is subscribed, so no loop starts and reelGroup_ is never read.
  // The group is fetched once, here.
  if (!reelEffect) return;
  reelGroup_ = reelEffect->ReelGroup();
  reelEffect->onReelEffecAppear.Add(this, &ReelEffectSymbolLoop::OnReelEffectAppear);
}

// The effect may appear again for the next reel of the same spin. An item whose routine still runs
// is then left alone, since that routine covers all reels of the group anyway.
void ReelEffectSymbolLoop::OnReelEffectAppear(int presetIndex, int, Ref<BaseReel>) {
  for (size_t i = 0; i < items.size(); ++i)
    if (items[i].presetIndex == presetIndex && !running_[i].IsRunning())
      running_[i] = StartRoutine(Loop(i));
}

bool ReelEffectSymbolLoop::Item::CanLoop(Ref<Symbol> symbol, bool isFirst) const {
  if (!symbol || symbol->id != targetSymbolID) return false;
  SymbolVisualInfo visual = symbol->GetVisual();
  // A symbol that shows the loop visual already is refused, so a later pass does not set it again.
  // The ignored visual lets a symbol keep what it shows.
  if (visual == SymbolVisualInfo{ignoreVisualType, ignoreVisualIndex} ||
      visual == SymbolVisualInfo{loopVisualType, loopVisualIndex})
    return false;
  SymbolVisualElement* element = symbol->GetVisualElement();
  if (!element) return false;
  return waitAnimType == AnimationType::None ||
         element->IsSkeletonAnimationComplete(
             waitSpineAnimName, 0,
             isFirst ? firstWaitSpineAnimProgress : otherWaitSpineAnimProgress);
}

// The first condition ends the loop once no reel spins. Otherwise it goes on while the group is
// busy, which StopReels ends only after every shown reel has come to rest.
bool ReelEffectSymbolLoop::KeepRunning(LoopStopCondition condition) const {
  return condition == LoopStopCondition::ReelGroupNotSpinning ? reelGroup_->IsSpinning()
                                                              : reelGroup_->IsBusy();
}

bool ReelEffectSymbolLoop::HasAnyLoopableSymbol(const Item& item) const {
  for (const ReelGroup::ReelInfo& info : reelGroup_->reelInfoList)
    for (int row = 0; row < info.reel->mainSymbolsLength; ++row)
      if (item.CanLoop(info.reel->GetMainSymbol(row), true)) return true;
  return false;
}

Routine ReelEffectSymbolLoop::Loop(size_t index) {
  // A symbol that can't loop must not keep the next spins from having theirs.
  co_await Until([&] { return HasAnyLoopableSymbol(items.at(index)) || !reelGroup_->IsBusy(); });
  // A copy, so that a change to items during one of the waits does not reach a run under way.
  const Item item = items.at(index);
  std::vector<Ref<Symbol>>& looping = loopingSymbolDic_[item.presetIndex];
  while (KeepRunning(item.loopStopCondition)) {
    for (const ReelGroup::ReelInfo& info : reelGroup_->reelInfoList) {
      ReelState state = info.reel->CurrentState;
      // Only reels that have landed are touched; on the others the symbols are still passing.
      if (state == ReelState::Spin || state == ReelState::Slowdown) continue;
      for (int row = 0; row < info.reel->mainSymbolsLength; ++row) {
        Ref<Symbol> symbol = info.reel->GetMainSymbol(row);
        if (!item.CanLoop(symbol, false)) continue;
        symbol->SetVisual(item.loopVisualType, item.loopVisualIndex);
        // A symbol can come by twice: if something else changed its visual since the last pass, it
        // is set to loop again but must be listed once.
        if (std::ranges::count(looping, symbol) == 0) looping.push_back(symbol);
      }
    }
    // This wait also sets how late a landing is noticed: with a cycle of 0.5, a symbol may wait up
    // to half a second for its loop, and the stop condition is tested no sooner.
    co_await Seconds(item.loopAnimCycle);
  }
  SymbolVisualInfo loopVisual{item.loopVisualType, item.loopVisualIndex};
  // The list is emptied as it is taken, so the next run begins with none. Symbols that are gone,
  // or have moved on to another visual, keep what they have.
  for (const Ref<Symbol>& symbol : std::exchange(looping, {}))
    if (symbol && symbol->GetVisual() == loopVisual)
      symbol->SetVisual(item.stopVisualType, item.stopisualIndex);
}

}  // namespace slots
