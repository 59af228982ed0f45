#pragma once
// Base of all components that live on rectangles: what the layout asks of them.
#include "engine/component.h"
#include "engine/math.h"

namespace engine {

enum class Axis : uint8_t { Horizontal, Vertical };
ENUM_NAMES(Axis, Horizontal, Vertical)

// Lengths along one axis. Below zero: no opinion.
struct LayoutSize {
  float min = -1;
  float preferred = -1;
  float flexible = -1;  // its share of what is left over
};

class UIBehaviour : public Component {
  COMPONENT(UIBehaviour, Component)
 public:
  // Widths are settled before heights are asked for. May ask the layout in its turn.
  virtual LayoutSize Measure(Axis) { return {}; }
  // Of the components on an object, those of the highest priority count; below 0: never.
  virtual int LayoutPriority() { return 0; }
};

}  // namespace engine
