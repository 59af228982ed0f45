#pragma once
#include "engine/ui/ui_behaviour.h"

namespace engine {

class Material;

// Base of everything that a canvas draws.
class Graphic : public UIBehaviour {
  COMPONENT(Graphic, UIBehaviour)
 public:
  Color color;
  Ref<Material> material;
  bool raycastTarget = true;  // touches hit it

  float Alpha() const { return color.a; }
  void SetAlpha(float alpha) { color.a = alpha; }
};

// Clips touches on its descendants to its own rectangle.
class Mask : public UIBehaviour {
  COMPONENT(Mask, UIBehaviour)
 public:
  bool showMaskGraphic = true;
};
class RectMask : public Mask {
  COMPONENT(RectMask, Mask)
};

}  // namespace engine
