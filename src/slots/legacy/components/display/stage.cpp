/*
 * Passes events on to the animators, objects and sounds around the reels. The effect of a result
 * panel is moved between two places as well as triggered, and a director, if set, hears of it too.
 * The event classes only hand a number, trigger or flag to the design's animators and keep no
 * state of their own.
 */
#include "slots/legacy/components/display/stage.h"

#include "slots/legacy/host/animator_director.h"

namespace client::legacy {

FIELDS(EffectController, effectAnimator, hideTransform, showTransform)
METHODS(EffectController, Idle, Result)
FIELDS(SlotEventAnimation, eventObjects)
METHODS(SlotEventAnimation, OnSetEventState, OnEventTrigger, OnEventBool)
FIELDS(SlotMachineEventAnimation)
METHODS(SlotMachineEventAnimation, OnSetEventState)
FIELDS(CharacterManager)
METHODS(CharacterManager, ShowCharacter, HideCharacter)
FIELDS(SlotGameShareToastPopup)
METHODS(SlotGameShareToastPopup, PlayOnShotAudio)
FIELDS(SlotGameControllerBet)

void EffectController::OnStarted() {
  // Parks the effect out of view, by default at a height of 5000, until the first Show.
  if (effectAnimator) effectAnimator->object->SetLocalPosition(hideTransform);
}

void EffectController::Show(bool show) {
  if (effectAnimator) {
    // The object is only moved, never switched off here, and it is in place before the trigger
    // starts its animation.
    effectAnimator->object->SetLocalPosition(show ? showTransform : hideTransform);
    effectAnimator->SetTrigger(show ? "result" : "idle");
  }
  // Told even where there is no effect animator; the flag arrives as 1 or 0.
  if (director) director->SlotMachineSetInteger("effect_show", show);
}

void SlotEventAnimation::OnSetEventState(int event) {
  for (Ref<Animator> animator : eventObjects) animator->SetInteger("event", event);
}

void SlotEventAnimation::OnEventTrigger(std::string_view trigger) {
  for (Ref<Animator> animator : eventObjects) animator->SetTrigger(trigger);
}

void SlotEventAnimation::OnEventBool(bool value) {
  // Numbers and triggers go to each animator, but this flag only to those that have the parameter.
  for (Ref<Animator> animator : eventObjects)
    if (AnimatorHelper::ContainsParam(animator, "bonusAward"))
      animator->SetBool("bonusAward", value);
}

void SlotEventAnimation::SetActiveAll(const std::vector<Ref<SceneObject>>& objects, bool active) {
  for (Ref<SceneObject> each : objects) each->SetActive(active);
}

void SlotMachineEventAnimation::OnSetEventState(int event) {
  if (CharacterAnimator) CharacterAnimator->SetInteger("event", event);
}

void CharacterManager::ShowCharacter() {
  if (character) character->SetActive(true);
}

void CharacterManager::HideCharacter() {
  if (character) character->SetActive(false);
}

void SlotGameShareToastPopup::PlayOnShotAudio() {
  if (audioSource) audioSource->Play();
}

}  // namespace client::legacy
