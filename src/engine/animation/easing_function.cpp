/*
 * Supplies easing curves between two values, their rates of change, and lookup of both by number.
 * Along shapes a curve from the shared EaseIn, and RateAlong does the same with Rate, its
 * derivative worked out by hand; a changed formula in EaseIn needs the matching change in Rate.
 * Macros stamp out a pair of functions for each family and way, while Linear and Spring are
 * written separately.
 */
#include "engine/animation/easing_function.h"

#include "engine/animation/ease.h"

namespace engine {

namespace {

enum Way { In, Out, InOut };

// Rate of change of EaseIn.
float Rate(EaseFamily family, float v, float overshoot) {
  // Shared by Expo and Elastic. Its own derivative is itself times 10 ln 2, which is where that
  // factor below comes from.
  float power = std::exp2(10 * (v - 1));
  switch (family) {
    case EaseFamily::Sine:
      return std::sin(v * std::numbers::pi_v<float> / 2) * std::numbers::pi_v<float> / 2;
    case EaseFamily::Quad: return 2 * v;
    case EaseFamily::Cubic: return 3 * v * v;
    case EaseFamily::Quart: return 4 * v * v * v;
    case EaseFamily::Quint: return 5 * v * v * v * v;
    case EaseFamily::Expo: return 10 * EasingFunction::NATURAL_LOG_OF_2 * power;
    // The slope is infinite at v = 1; the lower bound caps it at about a million.
    case EaseFamily::Circ: return v / std::sqrt(std::max(1e-12f, 1 - v * v));
    case EaseFamily::Elastic: {
      constexpr float turn = 2 * std::numbers::pi_v<float> / 0.3f;
      float at = (v - 1.075f) * turn;
      // Product rule on the power and the sine.
      return -power * (10 * EasingFunction::NATURAL_LOG_OF_2 * std::sin(at) + turn * std::cos(at));
    }
    case EaseFamily::Back: return v * (3 * (overshoot + 1) * v - 2 * overshoot);
    case EaseFamily::Bounce: {
      // EaseIn mirrors the bounce twice, so the signs cancel and this is the plain slope at 1 - v.
      // For v = 0.5, left is 1.375 and middle 1.5, giving -0.6875: the curve is falling there.
      float left = (1 - v) * 2.75f;  // of the parabola it is on
      float middle = left < 1 ? 0 : left < 2 ? 1.5f : left < 2.5f ? 2.25f : 2.625f;
      return 2 * 7.5625f * (left - middle) / 2.75f;
    }
  }
  return 0;
}

template <EaseFamily family, Way way>
float Along(float start, float end, float v) {
  // In-out curves widen the overshoot by the same factor as the tweens' Evaluate. Only Back reads
  // it.
  float overshoot = way == InOut ? kOvershoot * 1.525f : kOvershoot, at;
  // The elastic formula is slightly off zero at v = 0, so its ends are set exactly. Values outside
  // 0 to 1 are not clamped here.
  if (family == EaseFamily::Elastic && (v == 0 || v == 1))
    at = v;
  else if (way == In || (way == InOut && v < 0.5f))
    at = EaseIn(family, way == In ? v : 2 * v, overshoot) / (way == In ? 1 : 2);
  else
    at = 1 - EaseIn(family, way == Out ? 1 - v : 2 - 2 * v, overshoot) / (way == Out ? 1 : 2);
  return start + (end - start) * at;
}
template <EaseFamily family, Way way>
float RateAlong(float start, float end, float v) {
  float overshoot = way == InOut ? kOvershoot * 1.525f : kOvershoot;
  // No halving is needed: the 2 from the inner 2 * v cancels the division by 2 in Along, and the
  // mirrored halves have two minus signs that cancel. In-out Quad at 0.75 takes the rate at 0.5,
  // which is 1.
  float from = way == In ? v : way == Out ? 1 - v : v < 0.5f ? 2 * v : 2 - 2 * v;
  return (end - start) * Rate(family, from, overshoot);
}

}  // namespace

#define ENGINE_EASING(name, family, way)                               \
  float EasingFunction::name(float start, float end, float value) {    \
    return Along<EaseFamily::family, way>(start, end, value);          \
  }                                                                    \
  float EasingFunction::name##D(float start, float end, float value) { \
    return RateAlong<EaseFamily::family, way>(start, end, value);      \
  }
#define ENGINE_EASING_FAMILY(family)          \
  ENGINE_EASING(EaseIn##family, family, In)   \
  ENGINE_EASING(EaseOut##family, family, Out) \
  ENGINE_EASING(EaseInOut##family, family, InOut)
// The order here is free, since the numbers come from ENGINE_EASINGS. The macros must be undefined
// afterwards because ENGINE_EASING gets other bodies below.
ENGINE_EASING_FAMILY(Quad)
ENGINE_EASING_FAMILY(Cubic)
ENGINE_EASING_FAMILY(Quart)
ENGINE_EASING_FAMILY(Quint)
ENGINE_EASING_FAMILY(Sine)
ENGINE_EASING_FAMILY(Expo)
ENGINE_EASING_FAMILY(Circ)
ENGINE_EASING_FAMILY(Bounce)
ENGINE_EASING_FAMILY(Back)
ENGINE_EASING_FAMILY(Elastic)
#undef ENGINE_EASING_FAMILY
#undef ENGINE_EASING

float EasingFunction::Linear(float start, float end, float value) {
  return Lerp(start, end, Clamp01(value));
}
float EasingFunction::LinearD(float start, float end, float) { return end - start; }

float EasingFunction::Spring(float start, float end, float value) {
  // Clamping also keeps 1 - v from going negative, for which a fractional power gives NaN. At v =
  // 1 the swing vanishes and the result is the end value.
  float v = Clamp01(value);
  float swing =
      std::sin(v * std::numbers::pi_v<float> * (0.2f + 2.5f * v * v * v)) * std::pow(1 - v, 2.2f);
  return start + (end - start) * (swing + v) * (1 + 1.2f * (1 - v));
}
float EasingFunction::SpringD(float start, float end, float value) {
  float v = Clamp01(value), left = 1 - v;
  // The second value is the derivative of the first: v times 2.5 v³ is 2.5 v⁴, whose slope is 10
  // v³.
  float angle = v * std::numbers::pi_v<float> * (0.2f + 2.5f * v * v * v),
        turning = std::numbers::pi_v<float> * (0.2f + 10 * v * v * v);
  float swing = std::sin(angle) * std::pow(left, 2.2f);
  float swinging = std::cos(angle) * turning * std::pow(left, 2.2f) -
                   2.2f * std::sin(angle) * std::pow(left, 1.2f);
  return (end - start) * ((swinging + 1) * (1 + 1.2f * left) - 1.2f * (swing + v));
}

namespace {
template <size_t count>
EasingFunction::Function At(const EasingFunction::Function (&all)[count],
                            EasingFunction::Ease ease) {
  // A negative number becomes a huge index, so one comparison rejects it as well as those past the
  // end.
  auto index = static_cast<size_t>(ease);
  return index < count ? all[index] : nullptr;
}
}  // namespace

EasingFunction::Function EasingFunction::GetEasingFunction(Ease ease) {
#define ENGINE_EASING(name) name,
  // Built from the same list as the enum, so a curve's position is its number.
  static constexpr Function all[] = {ENGINE_EASINGS(ENGINE_EASING)};
#undef ENGINE_EASING
  return At(all, ease);
}
EasingFunction::Function EasingFunction::GetEasingFunctionDerivative(Ease ease) {
#define ENGINE_EASING(name) name##D,
  static constexpr Function all[] = {ENGINE_EASINGS(ENGINE_EASING)};
#undef ENGINE_EASING
  return At(all, ease);
}

}  // namespace engine
