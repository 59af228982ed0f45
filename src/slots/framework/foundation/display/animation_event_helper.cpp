/*
 * Plays listed steps and runs custom actions on request. A step has one target object, picked by
 * its type; PlayStep sets whether it is active and then starts its animation, if it has one, while
 * the deactivating methods switch it off. Custom actions are chosen by index, by id or in turn,
 * and the position for taking them in turn is kept between calls.
 */
#include "slots/framework/foundation/display/animation_event_helper.h"

#include "engine/animation/animator.h"
#include "engine/animation/skeleton.h"
#include "engine/text/format.h"

namespace slots {

FIELDS(AnimationEventHelper::AnimationStep, type, activeObject, activate, animator, animationName,
       isUI, spine, spineUI, spineAnimName)
FIELDS(AnimationEventHelper::AnimationCustom, id, action)
FIELDS(AnimationEventHelper, activeOffWhenAwake, customs, steps)
METHODS(AnimationEventHelper, PlayStep, DeactivateStepAt, DeactivateAll, DeactivateSelf,
        InvokeCustomEvent, InvokeNextCustomEvent, InvokeCustomEventTrigger, ResetCustomEventOrder)

namespace {
// None: there are no entries.
template <class T>
const T* Nearest(const std::vector<T>& list, int index) {
  if (list.empty()) return nullptr;
  // An index outside the list takes the nearest end: with three entries, 7 gives entry 2 and -1
  // gives entry 0.
  return &list[std::clamp(index, 0, static_cast<int>(list.size()) - 1)];
}
template <class T>
Ref<SceneObject> ObjectOf(const Ref<T>& component) {
  return component ? component->object : Ref<SceneObject>();
}
}  // namespace

// Null where the reference that the step's type calls for isn't set, so callers check the result.
Ref<SceneObject> AnimationEventHelper::AnimationStep::Target() const {
  switch (type) {
    case AnimationStepType::Activate: return activeObject;
    case AnimationStepType::Animator: return ObjectOf(animator);
    case AnimationStepType::Spine: return isUI ? ObjectOf(spineUI) : ObjectOf(spine);
  }
  return {};
}

void AnimationEventHelper::OnCreated() {
  if (activeOffWhenAwake) DeactivateAll();
}

void AnimationEventHelper::PlayStep(int index) {
  const AnimationStep* step = Nearest(steps, index);
  if (!step) return;
  Ref<SceneObject> target = step->Target();
  if (!target) {
    LogWarning(Format("{0} step not working. Target is null", index));
    return;
  }
  // Only an Activate step can switch its target off; the other types turn it on before their
  // animation starts.
  target->SetActive(step->type != AnimationStepType::Activate || step->activate);
  if (step->type == AnimationStepType::Animator) {
    step->animator->Play(step->animationName);
  } else if (step->type == AnimationStepType::Spine) {
    auto play = [&](SkeletonPlayer& skeleton) {
      skeleton.Initialize(true);
      skeleton.SetAnimation(0, step->spineAnimName, false);
    };
    step->isUI ? play(*step->spineUI) : play(*step->spine);
  }
}

void AnimationEventHelper::DeactivateStepAt(int index) {
  const AnimationStep* step = Nearest(steps, index);
  if (Ref<SceneObject> target = step ? step->Target() : nullptr) target->SetActive(false);
}
void AnimationEventHelper::DeactivateAll() {
  for (const AnimationStep& step : steps)
    if (Ref<SceneObject> target = step.Target()) target->SetActive(false);
}

void AnimationEventHelper::InvokeCustomEvent(int index) {
  if (const AnimationCustom* custom = Nearest(customs, index)) custom->action();
}
void AnimationEventHelper::InvokeNextCustomEvent() {
  // The position moves on before the action runs, so an action that calls this method gets the
  // next entry. Past the end nothing happens.
  if (customEventIndex_ < customs.size()) customs[customEventIndex_++].action();
}
void AnimationEventHelper::InvokeCustomEventTrigger(const std::string& id) {
  // With a repeated id the first entry wins, and an unknown id does nothing.
  auto custom = std::ranges::find(customs, id, &AnimationCustom::id);
  if (custom != customs.end()) custom->action();
}

}  // namespace slots
