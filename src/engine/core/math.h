/*
 * Small value types for vectors, rotations, colors and rectangles, with the arithmetic on them.
 * Equality, where defined, is exact and allows nothing for rounding. Types with RECORD are
 * reflected through the field lists in math.cpp, so a new field has to be added there too.
 */
#pragma once
#include <cmath>

#include "engine/core/fields.h"

namespace engine {

struct Vec2 {
  RECORD(Vec2)
  float x = 0, y = 0;
  friend Vec2 operator+(Vec2 a, Vec2 b) { return {a.x + b.x, a.y + b.y}; }
  friend Vec2 operator-(Vec2 a, Vec2 b) { return {a.x - b.x, a.y - b.y}; }
  // Multiplies by component and is no dot product: (2, 3) * (4, 5) is (8, 15).
  friend Vec2 operator*(Vec2 a, Vec2 b) { return {a.x * b.x, a.y * b.y}; }
  friend Vec2 operator*(Vec2 a, float f) { return {a.x * f, a.y * f}; }
  Vec2& operator+=(Vec2 b) { return *this = *this + b; }
  Vec2& operator-=(Vec2 b) { return *this = *this - b; }
  bool operator==(const Vec2&) const = default;
  float Length() const { return std::hypot(x, y); }
};

struct Vec3 {
  RECORD(Vec3)
  float x = 0, y = 0, z = 0;
  constexpr Vec3() = default;
  constexpr Vec3(float x, float y, float z = 0) : x(x), y(y), z(z) {}
  // Converts implicitly, as does the operator below: a Vec2 gains z = 0, a Vec3 used as a Vec2
  // loses its z.
  constexpr Vec3(Vec2 v) : x(v.x), y(v.y) {}
  operator Vec2() const { return {x, y}; }
  friend Vec3 operator+(Vec3 a, Vec3 b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
  friend Vec3 operator-(Vec3 a, Vec3 b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
  friend Vec3 operator*(Vec3 a, Vec3 b) { return {a.x * b.x, a.y * b.y, a.z * b.z}; }
  friend Vec3 operator*(Vec3 a, float f) { return {a.x * f, a.y * f, a.z * f}; }
  Vec3& operator+=(Vec3 b) { return *this = *this + b; }
  Vec3& operator-=(Vec3 b) { return *this = *this - b; }
  bool operator==(const Vec3&) const = default;
  float Length() const { return std::sqrt(x * x + y * y + z * z); }
};

// A rotation that can be composed and inverted.
struct Quaternion {
  float x = 0, y = 0, z = 0, w = 1;
  // From angles in degrees, applied about z, then x, then y.
  static Quaternion Euler(Vec3 degrees);
  Vec3 ToEuler() const;
  // The inverse only at unit length, since it does not divide by the squared length.
  Quaternion Inverse() const { return {-x, -y, -z, w}; }
  friend Quaternion operator*(const Quaternion& a, const Quaternion& b);
  friend Vec3 operator*(const Quaternion& q, Vec3 v);
};

// Channels range from 0 to 1.
struct Color {
  RECORD(Color)
  float r = 1, g = 1, b = 1, a = 1;
  bool operator==(const Color&) const = default;
};

struct Rect {
  RECORD(Rect)
  float x = 0, y = 0, width = 0, height = 0;
  float Right() const { return x + width; }
  float Top() const { return y + height; }
  Vec2 Center() const { return {x + width / 2, y + height / 2}; }
  Vec2 Size() const { return {width, height}; }
  // The left and bottom edges belong to the rectangle, the right and top ones do not: with x = 0
  // and width = 10, 0 is inside and 10 is not. A rectangle of zero width or height contains
  // nothing.
  bool Contains(Vec2 p) const { return p.x >= x && p.x < Right() && p.y >= y && p.y < Top(); }
  bool operator==(const Rect&) const = default;
};

// Does not clamp t: Lerp(10, 20, 1.5) is 25.
inline float Lerp(float a, float b, float t) { return a + (b - a) * t; }
template <class V>
V Lerp(V a, V b, float t) {
  return a + (b - a) * t;
}
// NaN fails both comparisons and is returned unchanged.
inline float Clamp01(float v) { return v < 0 ? 0 : v > 1 ? 1 : v; }

}  // namespace engine
