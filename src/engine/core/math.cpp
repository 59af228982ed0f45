/*
 * Registers the fields of the math types and implements quaternion rotation. Euler and ToEuler
 * have to agree on the axis order, since the formulas of both depend on it.
 */
#include "engine/core/math.h"

namespace engine {

FIELDS(Vec2, x, y)
FIELDS(Vec3, x, y, z)
FIELDS(Color, r, g, b, a)
FIELDS(Rect, x, y, width, height)

namespace {
// Radians in half a degree: a quaternion holds the sine and cosine of half its angle.
constexpr float kHalfDegree = 3.14159265358979f / 360;
}

// The product turns a vector by b first, then by a.
Quaternion operator*(const Quaternion& a, const Quaternion& b) {
  return {
      a.w * b.x + a.x * b.w + a.y * b.z - a.z * b.y, a.w * b.y + a.y * b.w + a.z * b.x - a.x * b.z,
      a.w * b.z + a.z * b.w + a.x * b.y - a.y * b.x, a.w * b.w - a.x * b.x - a.y * b.y - a.z * b.z};
}

Vec3 operator*(const Quaternion& q, Vec3 v) {
  // Inverse only flips signs, so a q that is not of unit length would also scale v.
  Quaternion turned = q * Quaternion{v.x, v.y, v.z, 0} * q.Inverse();
  return {turned.x, turned.y, turned.z};
}

Quaternion Quaternion::Euler(Vec3 degrees) {
  if (degrees == Vec3{}) return {};
  Vec3 half = degrees * kHalfDegree;
  Quaternion x{std::sin(half.x), 0, 0, std::cos(half.x)};
  Quaternion y{0, std::sin(half.y), 0, std::cos(half.y)};
  Quaternion z{0, 0, std::sin(half.z), std::cos(half.z)};
  return y * x * z;
}

Vec3 Quaternion::ToEuler() const {
  if (x == 0 && y == 0 && z == 0) return {};
  constexpr float degree = 0.5f / kHalfDegree;
  float sinX = 2 * (w * x - y * z);
  Vec3 angles;
  if (std::abs(sinX) > 0.99999f) {  // looking straight up or down: all turning is about y
    angles = {std::copysign(90.0f, sinX), 2 * std::atan2(y, w) * degree, 0};
  } else {
    angles = {std::asin(sinX) * degree,
              std::atan2(2 * (w * y + x * z), 1 - 2 * (x * x + y * y)) * degree,
              std::atan2(2 * (w * z + x * y), 1 - 2 * (x * x + z * z)) * degree};
  }
  // -90 becomes 270, while rounding noise such as -0.0001 is kept instead of becoming almost 360.
  auto positive = [](float a) { return a < -0.0005f ? a + 360 : a; };
  return {positive(angles.x), positive(angles.y), positive(angles.z)};
}

}  // namespace engine
