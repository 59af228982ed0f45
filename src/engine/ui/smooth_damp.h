#pragma once
#include <algorithm>

namespace engine {

// Advances a value towards its target by `seconds`, as a critically damped spring that covers most
// of the distance in `smoothTime`. The caller keeps the speed between steps.
inline float SmoothDamp(float value, float target, float& speed, float smoothTime, float seconds) {
  smoothTime = std::max(smoothTime, 0.0001f);
  float rate = 2 / smoothTime, x = rate * seconds;
  float decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);  // close to exp(-x)
  float away = value - target;
  float push = (speed + rate * away) * seconds;
  float next = target + (away + push) * decay;
  speed = (speed - rate * push) * decay;
  if ((target > value) != (next > target)) return next;
  speed = 0;
  return target;
}

}  // namespace engine
