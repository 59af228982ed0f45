#pragma once
// Copies of the graphic beside them, drawn behind it in another colour.
#include "engine/ui/ui_behaviour.h"

namespace engine {

class GraphicEffect : public UIBehaviour {
  COMPONENT(GraphicEffect, UIBehaviour)
 public:
  Color effectColor{0, 0, 0, 0.5f};
  Vec2 effectDistance{1, -1};
  bool useGraphicAlpha = true;  // it fades with the graphic
};

// One copy, at the distance.
class Shadow : public GraphicEffect {
  COMPONENT(Shadow, GraphicEffect)
};

// Four copies, at the distance in each diagonal direction.
class Outline : public GraphicEffect {
  COMPONENT(Outline, GraphicEffect)
};

}  // namespace engine
