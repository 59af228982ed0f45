#pragma once
#include "engine/core/fields.h"

namespace engine {

// How a tween's progress runs over its time. Layouts store the numbers.
enum class Ease {
  Unset,  // OutQuad
  Linear,
  InSine,
  OutSine,
  InOutSine,
  InQuad,
  OutQuad,
  InOutQuad,
  InCubic,
  OutCubic,
  InOutCubic,
  InQuart,
  OutQuart,
  InOutQuart,
  InQuint,
  OutQuint,
  InOutQuint,
  InExpo,
  OutExpo,
  InOutExpo,
  InCirc,
  OutCirc,
  InOutCirc,
  InElastic,
  OutElastic,
  InOutElastic,
  InBack,
  OutBack,
  InOutBack,
  InBounce,
  OutBounce,
  InOutBounce,
  Flash,  // there and back, as often as the overshoot says
  InFlash,
  OutFlash,
  InOutFlash,
};
ENUM_NAMES(Ease, Unset, Linear, InSine, OutSine, InOutSine, InQuad, OutQuad, InOutQuad, InCubic,
           OutCubic, InOutCubic, InQuart, OutQuart, InOutQuart, InQuint, OutQuint, InOutQuint,
           InExpo, OutExpo, InOutExpo, InCirc, OutCirc, InOutCirc, InElastic, OutElastic,
           InOutElastic, InBack, OutBack, InOutBack, InBounce, OutBounce, InOutBounce, Flash,
           InFlash, OutFlash, InOutFlash)

inline constexpr float kOvershoot = 1.70158f;

// The kinds of curves. Each begins at rest; the way out is its mirror image, and in-out is made of
// both.
enum class EaseFamily { Sine, Quad, Cubic, Quart, Quint, Expo, Circ, Elastic, Back, Bounce };
float EaseIn(EaseFamily family, float t, float overshoot = kOvershoot);

// The progress at a share of the time, from 0 to 1; exactly 0 and 1 at its ends. The overshoot is
// how far the back kinds go beyond, and the number of ways of the flash kinds, rounded up.
float Evaluate(Ease ease, float t, float overshoot = kOvershoot);

}  // namespace engine
