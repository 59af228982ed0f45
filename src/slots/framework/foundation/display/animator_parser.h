#pragma once
#include "slots/framework/types.h"

namespace slots {

// A trigger of an animator, with the clip that it starts.
class AnimatorParser : public Component {
  COMPONENT(AnimatorParser, Component)
 public:
  Ref<slots::Animator> animator;
  Ref<AnimationClip> animation;
  std::string trigger;

  std::string Trigger() const;  // empty unless it has an animator and a clip
  float Duration() const;       // of the clip, and two frames
  void SetTrigger() { SetTrigger(Trigger()); }
  void SetTrigger(std::string_view trigger);
  Seconds WaitForDuration(float offset = 0) const {
    return Seconds(std::max(0.f, Duration() + offset));
  }
  bool ContainsParameter(std::string_view name) const;
};

}  // namespace slots
