#include "slots/framework/foundation/extensions.h"

#include "engine/animation/animator.h"
#include "engine/animation/animator_controller.h"

namespace slots {

FIELDS(RangeValue, min, max)

void LudraExtensions::SetTriggerDistinct(Animator& animator, std::string_view name) {
  if (!animator.CurrentState().IsName(name)) animator.SetTrigger(name);
}

void LudraExtensions::ResetAllTriggers(Animator& animator) {
  if (!animator.Controller()) return;
  for (const std::string& name : animator.Controller()->ParameterNames())
    animator.ResetTrigger(name);
}

}  // namespace slots
