/*
 * Offers one place from which a theme can drive the animators of machine and character by
 * parameter name.
 */
#pragma once
#include "engine/animation/animator.h"

namespace client::legacy {

class SlotGameControllerBonusStandard;

// Sets the parameters of a machine's main animator, which is on its object, and of its character.
class SlotMachineAnimatorDirector : public Component {
  COMPONENT(SlotMachineAnimatorDirector, Component)
 public:
  // Not looked up here: it must be assigned before a Character call, as those use it without a
  // test.
  Ref<Animator> CharacterAnimator;
  Ref<SlotGameControllerBonusStandard> slotGameControllerBonusStandard;  // not read

  // Empty until OnCreated has run.
  Ref<Animator> InGameAnimator() const { return inGameAnimator; }
  void SlotMachineSetFloat(std::string_view name, float value);
  void SlotMachineSetInteger(std::string_view name, int value);
  void SlotMachineSetBool(std::string_view name, bool value);
  void SlotMachineSetTrigger(std::string_view name);
  void SlotMachineResetTrigger(std::string_view name);

  void CharacterSetFloat(std::string_view name, float value);
  void CharacterSetInteger(std::string_view name, int value);
  void CharacterSetBool(std::string_view name, bool value);
  void CharacterSetTrigger(std::string_view name);
  void CharacterResetTrigger(std::string_view name);
  // Acts on the animator's object, so it needs CharacterAnimator as well.
  void CharacterOnOff(bool isShown);

 protected:
  void OnCreated() override;

 private:
  // Comes from the component's own object, so the Animator has to be there when this is created.
  Ref<Animator> inGameAnimator;
};

}  // namespace client::legacy
