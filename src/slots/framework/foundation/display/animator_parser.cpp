/*
 * Answers questions about an animator and its clip and passes triggers on; without an animator the
 * results are zero, empty or false.
 */
#include "slots/framework/foundation/display/animator_parser.h"

#include "engine/animation/animation_clip.h"
#include "engine/animation/animator.h"

namespace slots {

FIELDS(AnimatorParser, animator, animation, trigger)
METHODS(AnimatorParser, SetTrigger)

std::string AnimatorParser::Trigger() const { return animator && animation ? trigger : ""; }

float AnimatorParser::Duration() const {
  if (!animator) return 0;
  // With an animator but no clip, only the two Clock::Delta() values remain.
  return (animation ? static_cast<float>(animation->length) : 0) + 2 * Clock::Delta();
}

void AnimatorParser::SetTrigger(std::string_view wanted) {
  if (animator) animator->SetTrigger(wanted);
}

bool AnimatorParser::ContainsParameter(std::string_view name) const {
  return animator && animator->HasParameter(name);
}

}  // namespace slots
