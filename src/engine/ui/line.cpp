/*
 * Blends gradient colours from separate colour and alpha keys, and sums the straight distances
 * between a line's points.
 */
#include "engine/ui/line.h"

#include "engine/content/assets.h"

namespace engine {

FIELDS(Gradient::ColorKey, color, time)
FIELDS(Gradient::AlphaKey, alpha, time)
FIELDS(Gradient, colorKeys, alphaKeys)
FIELDS(LinePoint, position, width)
FIELDS(UILine, points, curved, gradient, startRatio, endRatio, segmentLength)

namespace {

// The keys before and after a time, and how far it is between them.
template <class Key>
std::tuple<const Key&, const Key&, float> Around(const std::vector<Key>& keys, float time) {
  // Relies on keys sorted by time. The first key later than the time is sought, so a time outside
  // the keys holds the nearest end key, and the divisor below is above zero even if two keys share
  // a time. With keys at 0.2 and 0.6, time 0.3 gives a part of 0.25.
  auto after = std::ranges::upper_bound(keys, time, {}, &Key::time);
  if (after == keys.begin()) return {keys.front(), keys.front(), 0};
  if (after == keys.end()) return {keys.back(), keys.back(), 0};
  const Key& before = *std::prev(after);
  return {before, *after, (time - before.time) / (after->time - before.time)};
}

}  // namespace

Color Gradient::Evaluate(float time) const {
  Color color;
  if (!colorKeys.empty()) {
    auto [from, to, part] = Around(colorKeys, time);
    color = {Lerp(from.color.r, to.color.r, part), Lerp(from.color.g, to.color.g, part),
             Lerp(from.color.b, to.color.b, part)};
  }
  if (!alphaKeys.empty()) {
    auto [from, to, part] = Around(alphaKeys, time);
    color.a = Lerp(from.alpha, to.alpha, part);
  }
  return color;
}

// Fewer than two points give 0.
float UILine::Length() const {
  float length = 0;
  for (size_t i = 1; i < points.size(); ++i)
    length += (points[i].position - points[i - 1].position).Length();
  return length;
}

}  // namespace engine
