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

// The curve families, in their ease-in form. Ease-out is the mirror image, and in-out joins the
// two.
enum class EaseFamily { Sine, Quad, Cubic, Quart, Quint, Expo, Circ, Elastic, Back, Bounce };
float EaseIn(EaseFamily family, float t, float overshoot = kOvershoot);

// The eased progress at a fraction of the time; exactly 0 and 1 at the ends. `overshoot` is how far
// the Back curves go beyond the target, and for Flash the number of passes, rounded up.
float Evaluate(Ease ease, float t, float overshoot = kOvershoot);

}  // namespace engine
