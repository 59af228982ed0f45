/*
 * Fires a trigger on the animator and keeps one callback, which the running animation reaches
 * through GateClose; the next run replaces it, and Pause holds the pose by setting the animator's
 * speed to 0.
 */
#include "slots/machines/1020/link_feature_gate_animation.h"

#include "engine/animation/animator.h"

namespace slots::s1020 {

FIELDS(LinkFeatureGateAnimation)
METHODS(LinkFeatureGateAnimation, GateClose)

void LinkFeatureGateAnimation::Run(std::string_view trigger, OnGateClose onGateClose) {
  onGateClose_ = std::move(onGateClose);
  GetComponent<Animator>()->SetTrigger(trigger);
}
void LinkFeatureGateAnimation::GateClose(FeatureState state) {
  if (onGateClose_) onGateClose_(state);
}
void LinkFeatureGateAnimation::Pause() { GetComponent<Animator>()->speed = 0; }
void LinkFeatureGateAnimation::Resume() { GetComponent<Animator>()->speed = 1; }

}  // namespace slots::s1020
