/*
 * Passes parameter changes by name to two animators, one of the machine and one of its character.
 * The machine's is looked up on the same object in OnCreated, while the character's has to be
 * assigned from outside. Nothing is stored or checked on the way, so a call acts on the animator
 * directly.
 */
#include "slots/legacy/host/animator_director.h"

#include "slots/legacy/components/features/bonus_standard.h"

namespace client::legacy {

FIELDS(SlotMachineAnimatorDirector, slotGameControllerBonusStandard)

void SlotMachineAnimatorDirector::OnCreated() { inGameAnimator = GetComponent<Animator>(); }

// The calls for the machine need OnCreated to have run and an Animator on this object.
void SlotMachineAnimatorDirector::SlotMachineSetFloat(std::string_view name, float value) {
  inGameAnimator->SetFloat(name, value);
}
void SlotMachineAnimatorDirector::SlotMachineSetInteger(std::string_view name, int value) {
  inGameAnimator->SetInteger(name, value);
}
void SlotMachineAnimatorDirector::SlotMachineSetBool(std::string_view name, bool value) {
  inGameAnimator->SetBool(name, value);
}
void SlotMachineAnimatorDirector::SlotMachineSetTrigger(std::string_view name) {
  inGameAnimator->SetTrigger(name);
}
void SlotMachineAnimatorDirector::SlotMachineResetTrigger(std::string_view name) {
  inGameAnimator->ResetTrigger(name);
}

// The calls for the character need CharacterAnimator to be set first.
void SlotMachineAnimatorDirector::CharacterSetFloat(std::string_view name, float value) {
  CharacterAnimator->SetFloat(name, value);
}
void SlotMachineAnimatorDirector::CharacterSetInteger(std::string_view name, int value) {
  CharacterAnimator->SetInteger(name, value);
}
void SlotMachineAnimatorDirector::CharacterSetBool(std::string_view name, bool value) {
  CharacterAnimator->SetBool(name, value);
}
void SlotMachineAnimatorDirector::CharacterSetTrigger(std::string_view name) {
  CharacterAnimator->SetTrigger(name);
}
void SlotMachineAnimatorDirector::CharacterResetTrigger(std::string_view name) {
  CharacterAnimator->ResetTrigger(name);
}
// Switches the whole object that holds the animator, not just the animation.
void SlotMachineAnimatorDirector::CharacterOnOff(bool isShown) {
  CharacterAnimator->object->SetActive(isShown);
}

}  // namespace client::legacy
