#pragma once
#include <vector>

#include "engine/core/fields.h"

namespace engine {

struct CurveKey {
  RECORD(CurveKey)
  float time = 0, value = 0;
  float inTangent = 0, outTangent = 0;  // slopes before and after the key
  bool operator==(const CurveKey&) const = default;
};

// A smooth line through keys in order of time. It holds the first value before its first key and
// the last one after its last; without keys it is 0 everywhere.
struct Curve {
  RECORD(Curve)
  std::vector<CurveKey> keys;

  bool operator==(const Curve&) const = default;
  float Evaluate(float time) const;
  float Hold(float time) const;  // the value of the last key before it, not interpolated
  float operator()(float time) const { return Evaluate(time); }
  float Duration() const { return keys.empty() ? 0 : keys.back().time; }  // time of the last key
  void Add(CurveKey key);                                                 // keeps the keys sorted

  static Curve Linear(float time0 = 0, float value0 = 0, float time1 = 1, float value1 = 1);
  static Curve EaseInOut(float time0 = 0, float value0 = 0, float time1 = 1, float value1 = 1);
};

}  // namespace engine
