#pragma once
#include "engine/animation/animator.h"
#include "slots/framework/foundation/extensions.h"
#include "slots/framework/types.h"

namespace slots {

// An animator that content leaves out is passed over.
inline void SetTrigger(Ref<Animator> animator, std::string_view name) {
  if (animator) animator->SetTrigger(name);
}

// Also drops the triggers that the animator has not used yet.
inline void SetOnlyTrigger(Ref<Animator> animator, std::string_view name) {
  if (!animator) return;
  LudraExtensions::ResetAllTriggers(*animator);
  animator->SetTrigger(name);
}

}  // namespace slots
