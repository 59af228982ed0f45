#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/animation/curve.h"
#include "engine/core/asset.h"

namespace engine {

// Calls a method by name, on every component of the animated object, when a clip passes its time.
// The method takes nothing, one of the parameters, or the whole event.
struct AnimationEvent {
  std::string functionName;
  double time = 0;
  std::string stringParameter;
  double floatParameter = 0;
  int intParameter = 0;
  Ref<Object> objectReferenceParameter;

  Value Argument() const;
  static AnimationEvent FromValue(const Value& argument);
};

// A property that a clip animates: a component's ("Image.fillAmount", "Image.color.a") or the
// object's ("active", "localPosition.x", "anchoredPosition.y", "localAngles.z", "localScale.x").
// Only floating-point values are interpolated between keys.
struct AnimatedProperty {
  std::string path;  // to an object below the animated one; empty: itself
  std::string name;
  Curve curve;
};

// The clip that a state plays. Clips are shared, so an event added by code affects every animator.
class AnimationClip : public Asset {
  ASSET(AnimationClip, Asset)
 public:
  double length = 0.1;
  bool loop = false;
  std::vector<AnimatedProperty> properties;

  const std::vector<AnimationEvent>& Events() const { return events_; }
  void AddEvent(AnimationEvent event);  // keeps the events sorted by time
  bool HasEvent(std::string_view functionName) const;

 private:
  std::vector<AnimationEvent> events_;
};

}  // namespace engine
