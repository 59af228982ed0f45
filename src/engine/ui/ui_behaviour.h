#pragma once
// Base of all components on rectangles, with the interface that the layout queries.
#include "engine/core/component.h"
#include "engine/core/math.h"

namespace engine {

enum class Axis : uint8_t { Horizontal, Vertical };
ENUM_NAMES(Axis, Horizontal, Vertical)
inline float On(Axis axis, const Vec2& v) { return axis == Axis::Horizontal ? v.x : v.y; }
inline float& On(Axis axis, Vec2& v) { return axis == Axis::Horizontal ? v.x : v.y; }

// Size hints along one axis; a negative value gives no hint.
struct LayoutSize {
  float min = -1;
  float preferred = -1;
  float flexible = -1;  // share of the leftover space
};

template <class... T>
uint64_t HashOf(const T&... values) {
  uint64_t hash = 0;
  auto mix = [&](uint64_t bits) {
    hash = (hash ^ bits) * 0x9e3779b97f4a7c15;
    hash ^= hash >> 32;
  };
  auto add = [&]<class V>(const V& value) {
    if constexpr (std::is_same_v<V, float>)
      mix(std::bit_cast<uint32_t>(value));
    else if constexpr (std::is_integral_v<V> || std::is_enum_v<V>)
      mix(static_cast<uint64_t>(value));
    else if constexpr (std::is_trivially_copyable_v<V> && sizeof(V) == 8)
      mix(std::bit_cast<uint64_t>(value));
    else
      mix(std::hash<V>()(value));
  };
  (add(values), ...);
  return hash;
}

class UIBehaviour : public Component {
  COMPONENT(UIBehaviour, Component)
 public:
  // Widths are settled before heights are asked for. May query the layout recursively.
  virtual LayoutSize Measure(Axis) { return {}; }
  // A HashOf the fields that affect the layout, which runs again when the hash changes. Object
  // sizes and the hierarchy are tracked separately.
  virtual uint64_t LayoutInputs() const { return 0; }
  // Only the components with the highest priority on an object count; negative ones never do.
  virtual int LayoutPriority() { return 0; }

 private:
  friend class UISystem;
  mutable uint64_t watchedIn_ = 0;  // the last layout update that queried it
};

}  // namespace engine
