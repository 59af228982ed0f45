/*
 * Reads and builds curves of keyed values. Evaluate and Hold find the neighbouring keys by binary
 * search, so both need the keys in ascending time; Add keeps that order, while the other builders
 * take their two times as given.
 */
#include "engine/animation/curve.h"

namespace engine {

FIELDS(CurveKey, time, value, inTangent, outTangent)
FIELDS(Curve, keys)

float Curve::Evaluate(float time) const {
  if (keys.empty()) return 0;
  // The negated test also catches a NaN time, which would otherwise send the search to the end of
  // the keys. Past both checks there is a key on either side and the span is above zero.
  if (!(time > keys.front().time)) return keys.front().value;
  if (time >= keys.back().time) return keys.back().value;
  auto after = std::upper_bound(keys.begin(), keys.end(), time,
                                [](float t, const CurveKey& key) { return t < key.time; });
  const CurveKey &a = after[-1], &b = *after;
  float span = b.time - a.time, t = (time - a.time) / span, t2 = t * t, t3 = t2 * t;
  return (2 * t3 - 3 * t2 + 1) * a.value + (t3 - 2 * t2 + t) * span * a.outTangent +
         (3 * t2 - 2 * t3) * b.value + (t3 - t2) * span * b.inTangent;
}

float Curve::Hold(float time) const {
  auto after = std::upper_bound(keys.begin(), keys.end(), time,
                                [](float t, const CurveKey& key) { return t < key.time; });
  if (after == keys.begin()) return keys.empty() ? 0 : keys.front().value;
  return after[-1].value;
}

void Curve::Add(CurveKey key) {
  // A key goes after those of equal time, so Hold returns the one added last.
  auto at = std::upper_bound(keys.begin(), keys.end(), key.time,
                             [](float t, const CurveKey& k) { return t < k.time; });
  keys.insert(at, key);
}

Curve Curve::Linear(float time0, float value0, float time1, float value1) {
  float slope = time1 > time0 ? (value1 - value0) / (time1 - time0) : 0;
  return {{{time0, value0, slope, slope}, {time1, value1, slope, slope}}};
}
Curve Curve::EaseInOut(float time0, float value0, float time1, float value1) {
  return {{{time0, value0, 0, 0}, {time1, value1, 0, 0}}};
}

}  // namespace engine
