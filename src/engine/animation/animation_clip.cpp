/*
 * Converts an event's parameters to the single argument of the called method and back, and keeps a
 * clip's events in order of time.
 */
#include "engine/animation/animation_clip.h"

namespace engine {

FIELDS(AnimationClip, length, loop)

Value AnimationEvent::Argument() const {
  // Float and int count as one parameter, so 2.5 with 2 passes 2.5, while a number with a text
  // passes the whole event.
  bool number = floatParameter != 0 || intParameter != 0;
  if (number + !stringParameter.empty() + !!objectReferenceParameter > 1) return *this;
  if (!stringParameter.empty()) return stringParameter;
  if (objectReferenceParameter) return objectReferenceParameter;
  if (floatParameter != 0) return floatParameter;
  return number ? Value(intParameter) : Value();
}

AnimationEvent AnimationEvent::FromValue(const Value& argument) {
  if (auto* whole = argument.Get<AnimationEvent>()) return *whole;
  AnimationEvent event;
  if (auto* object = argument.Get<Ref<Object>>()) {
    event.objectReferenceParameter = *object;
  } else if (auto* text = argument.Get<std::string>()) {
    event.stringParameter = *text;
  } else {
    // Fills both, which Argument() counts as one.
    event.floatParameter = argument.As<double>();
    event.intParameter = argument.As<int>();
  }
  return event;
}

void AnimationClip::AddEvent(AnimationEvent event) {
  // Events with equal times stay in the order in which they were added.
  auto later = std::upper_bound(events_.begin(), events_.end(), event.time,
                                [](double time, const auto& e) { return time < e.time; });
  events_.insert(later, std::move(event));
}

bool AnimationClip::HasEvent(std::string_view functionName) const {
  return std::any_of(events_.begin(), events_.end(),
                     [&](const auto& event) { return event.functionName == functionName; });
}

}  // namespace engine
