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

// A value that follows the time of a clip. It is one of a component ("Image.fillAmount",
// "Image.color.a") or of the object's placement ("active", "localPosition.x", "anchoredPosition.y",
// "localAngles.z", "localScale.x"). Between its keys only decimal numbers change.
struct AnimatedProperty {
  std::string path;  // to an object below the animated one; empty: itself
  std::string name;
  Curve curve;
};

// What a state plays. All who play it share it: an event added by code is there for everyone.
class AnimationClip : public Asset {
  ASSET(AnimationClip, Asset)
 public:
  double length = 0.1;
  bool loop = false;
  std::vector<AnimatedProperty> properties;

  const std::vector<AnimationEvent>& Events() const { return events_; }
  void AddEvent(AnimationEvent event);  // at its place in time
  bool HasEvent(std::string_view functionName) const;

 private:
  std::vector<AnimationEvent> events_;
};

}  // namespace engine
