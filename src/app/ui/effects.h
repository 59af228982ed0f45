#pragma once
// Small effects that scenes and templates carry.
#include "engine/content/assets.h"
#include "engine/ui/graphic_modifiers.h"
#include "engine/ui/ui_behaviour.h"

namespace client {

// --- movement -----------------------------------------------------------------------------------

// Shakes its object, and loses 5 of its power a second.
class Shaker : public Component {
  COMPONENT(Shaker, Component)
 public:
  float shakePower = 0;
  void SetShake(float power) { shakePower = power; }

 protected:
  void OnCreated() override;
  void OnFrame() override;

 private:
  Vec3 originPos;
};

// Turns about y for ever.
class Rotate : public Component {
  COMPONENT(Rotate, Component)
 public:
  Vec3 angle;

 protected:
  void OnStarted() override;
  void OnFrame() override;
};

// Lets its object swing about z within limits, on the spot.
class ClampAngleRange : public Component {
  COMPONENT(ClampAngleRange, Component)
 public:
  float left = -20, right = 50;  // degrees from where it begins

 protected:
  void OnStarted() override;
  void OnFrame() override;

 private:
  float angleMin = 0, angleMax = 0;
  Vec3 trans;
};

// Ten turns of a loading circle at every enabling.
class ImageRotation : public Component {
  COMPONENT(ImageRotation, Component)
 public:
  Ref<Image> ImgCircle;

 protected:
  void OnEnabled() override;
};

// --- fading by place ----------------------------------------------------------------------------

// The renderer is there while the target is in the middle, and gone at `maxDown` to either side.
class DragTouchFade : public Component {
  COMPONENT(DragTouchFade, Component)
 public:
  Ref<SceneObject> target;
  Ref<Renderer> rendererTarget;
  float maxDown = 120;

 protected:
  void OnFrame() override;
};

// The renderer appears as its object goes to the right.
class HandDragTouchFade : public Component {
  COMPONENT(HandDragTouchFade, Component)
 public:
  Ref<Renderer> rendererTarget;
  float maxDown = 0;

 protected:
  void OnFrame() override;
};

// --- colours ------------------------------------------------------------------------------------

// Draws the graphic beside it with two pictures, blended as in a painting program.
class UIBlends : public UIBehaviour, public MaterialModifier {
  COMPONENT(UIBlends, UIBehaviour)
 public:
  Ref<Texture> UpperLayer, LowerLayer;
  int Mode = 0;

  Ref<Material> GetModifiedMaterial(Ref<Material> baseMaterial) override;

 protected:
  void OnDestroyed() override;

 private:
  Ref<Material> _material;
};

// Colours a text from its lower to its upper edge.
class KETextComponent : public UIBehaviour, public MeshModifier {
  COMPONENT(KETextComponent, UIBehaviour)
 public:
  bool Gradient = false;
  Color topColor, bottomColor{0, 0, 0, 1};
  float space = 0;  // set by scenes, but has no effect on the letters

  void ModifyMesh(Mesh& text) const override;
};

// --- assets -------------------------------------------------------------------------------------

class UseSpriteList : public Component {
  COMPONENT(UseSpriteList, Component)
 public:
  std::vector<Ref<Sprite>> _sprites;
  Ref<Sprite> GetSprite(int index) const { return _sprites.at(index); }
  Ref<Sprite> GetSprite(std::string_view name) const;  // none has it: none
};

// Frees a font that was made for its canvas.
class UnloadCanvasFont : public Component {
  COMPONENT(UnloadCanvasFont, Component)
 public:
  Ref<Font> font;

 protected:
  void OnDestroyed() override;
};

}  // namespace client
