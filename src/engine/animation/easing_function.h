#pragma once
#include "engine/core/fields.h"

namespace engine {

// In the order of their numbers, which layouts store.
#define ENGINE_EASINGS(each)                                                                  \
  each(EaseInQuad) each(EaseOutQuad) each(EaseInOutQuad) each(EaseInCubic) each(EaseOutCubic) \
      each(EaseInOutCubic) each(EaseInQuart) each(EaseOutQuart) each(EaseInOutQuart)          \
          each(EaseInQuint) each(EaseOutQuint) each(EaseInOutQuint) each(EaseInSine)          \
              each(EaseOutSine) each(EaseInOutSine) each(EaseInExpo) each(EaseOutExpo)        \
                  each(EaseInOutExpo) each(EaseInCirc) each(EaseOutCirc) each(EaseInOutCirc)  \
                      each(Linear) each(Spring) each(EaseInBounce) each(EaseOutBounce)        \
                          each(EaseInOutBounce) each(EaseInBack) each(EaseOutBack)            \
                              each(EaseInOutBack) each(EaseInElastic) each(EaseOutElastic)    \
                                  each(EaseInOutElastic)

// The slot machines' own easing curves: start + (end - start) * curve(value), with value from 0 to
// 1. Their numbers are not those of the tweens.
class EasingFunction {
 public:
#define ENGINE_EASING(name) name,
  enum class Ease { ENGINE_EASINGS(ENGINE_EASING) };
#undef ENGINE_EASING

  using Function = float (*)(float start, float end, float value);
  static constexpr float NATURAL_LOG_OF_2 = 0.6931472f;

  // Null for a number without a curve.
  static Function GetEasingFunction(Ease ease);
  static Function GetEasingFunctionDerivative(Ease ease);

  // Each curve, and its rate of change by value: EaseInQuad and EaseInQuadD.
#define ENGINE_EASING(name)                               \
  static float name(float start, float end, float value); \
  static float name##D(float start, float end, float value);
  ENGINE_EASINGS(ENGINE_EASING)
#undef ENGINE_EASING
};

constexpr auto EnumEntriesOf(EasingFunction::Ease*) {
#define ENGINE_EASING(name) EnumEntry{#name, static_cast<int64_t>(EasingFunction::Ease::name)},
  return std::to_array<EnumEntry>({ENGINE_EASINGS(ENGINE_EASING)});
#undef ENGINE_EASING
}

}  // namespace engine
