#pragma once
#include "slots/framework/types.h"

namespace slots::s1020 {

// The gate that hides how the main reels and the link board change places.
class LinkFeatureGateAnimation : public Component {
  COMPONENT(LinkFeatureGateAnimation, Component)
 public:
  enum class FeatureState { Start, End };
  using OnGateClose = std::function<void(FeatureState)>;

  void StartAnimation(OnGateClose onGateClose) { Run("Start", std::move(onGateClose)); }
  void EndAnimation(OnGateClose onGateClose) { Run("End", std::move(onGateClose)); }
  void GateClose(FeatureState state);  // both animations call it once the gate is closed
  void Pause();
  void Resume();

 private:
  void Run(std::string_view trigger, OnGateClose onGateClose);

  OnGateClose onGateClose_;
};
ENUM_NAMES(LinkFeatureGateAnimation::FeatureState, Start, End)

}  // namespace slots::s1020
