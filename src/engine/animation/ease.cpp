/*
 * Turns a fraction of time into eased progress. Evaluate splits the number of an ease into a curve
 * family and a direction, then builds the direction from EaseIn, so the order of Ease must match
 * that of EaseFamily, three to a family. Flash eases are handled apart: their pace is itself eased
 * and then folded into passes.
 */
#include "engine/animation/ease.h"

namespace engine {

namespace {

constexpr float kPi = std::numbers::pi_v<float>;

float BounceOut(float t) {
  constexpr float k = 7.5625f, d = 2.75f;
  // Before its comma, a branch moves t to the middle of its parabola: 0.5 becomes about -0.045 and
  // gives 0.766.
  if (t < 1 / d) return k * t * t;
  if (t < 2 / d) return t -= 1.5f / d, k * t * t + 0.75f;
  if (t < 2.5f / d) return t -= 2.25f / d, k * t * t + 0.9375f;
  return t -= 2.625f / d, k * t * t + 0.984375f;
}

float Flash(float t, float overshoot) {
  // The default overshoot rounds up to 2 passes: t = 0.75 is halfway back, 0.5, and t = 1 ends at
  // 0.
  float ways = std::max(1.0f, std::ceil(overshoot));
  float at = t * ways, way = std::floor(at);
  return static_cast<int>(way) % 2 ? 1 - (at - way) : at - way;
}

}  // namespace

float EaseIn(EaseFamily family, float t, float overshoot) {
  switch (family) {
    case EaseFamily::Sine: return 1 - std::cos(t * kPi / 2);
    case EaseFamily::Quad: return t * t;
    case EaseFamily::Cubic: return t * t * t;
    case EaseFamily::Quart: return t * t * t * t;
    case EaseFamily::Quint: return t * t * t * t * t;
    case EaseFamily::Expo: return std::exp2(10 * (t - 1));
    case EaseFamily::Circ: return 1 - std::sqrt(std::max(0.0f, 1 - t * t));
    case EaseFamily::Elastic:
      return -std::exp2(10 * (t - 1)) * std::sin((t - 1.075f) * 2 * kPi / 0.3f);
    case EaseFamily::Back: return t * t * ((overshoot + 1) * t - overshoot);
    case EaseFamily::Bounce: return 1 - BounceOut(1 - t);
  }
  return t;
}

float Evaluate(Ease ease, float t, float overshoot) {
  if (ease == Ease::Unset) ease = Ease::OutQuad;
  if (ease >= Ease::Flash) {
    constexpr Ease pace[] = {Ease::Linear, Ease::InQuad, Ease::OutQuad, Ease::InOutQuad};
    int kind = static_cast<int>(ease) - static_cast<int>(Ease::Flash);
    return Flash(kind < 4 ? Evaluate(pace[kind], t) : t, overshoot);
  }
  // Without these two lines Expo would start at about 0.001, as 2 to the power -10 is not 0.
  if (t <= 0) return 0;
  if (t >= 1) return 1;
  switch (ease) {
    case Ease::Linear: return t;
    case Ease::InQuad: return t * t;
    case Ease::OutQuad: return t * (2 - t);
    default: break;
  }
  // OutCubic is 9 and InSine 2: 7 / 3 gives family 2, Cubic, and 7 % 3 gives 1, the mirrored form.
  int number = static_cast<int>(ease) - static_cast<int>(Ease::InSine);
  auto family = static_cast<EaseFamily>(number / 3);
  switch (number % 3) {
    case 0: return EaseIn(family, t, overshoot);
    case 1: return 1 - EaseIn(family, 1 - t, overshoot);
    default:
      overshoot *= 1.525f;
      return t < 0.5f ? EaseIn(family, 2 * t, overshoot) / 2
                      : 1 - EaseIn(family, 2 - 2 * t, overshoot) / 2;
  }
}

}  // namespace engine
