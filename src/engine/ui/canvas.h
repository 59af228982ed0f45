#pragma once
#include "engine/ui/ui_behaviour.h"

namespace engine {

class Camera;
class CanvasScaler;

enum class RenderMode { ScreenOverlay, ScreenCamera, World };
ENUM_NAMES(RenderMode, ScreenOverlay, ScreenCamera, World)

// Draws its descendants in tree order. A screen canvas has the screen's size: in pixels, or in the
// units that a CanvasScaler on the same object sets.
class Canvas : public UIBehaviour {
  COMPONENT(Canvas, UIBehaviour)
 public:
  RenderMode renderMode = RenderMode::ScreenOverlay;
  Ref<Camera> worldCamera;  // without one, ScreenCamera is drawn as an overlay
  float planeDistance = 100;
  bool pixelPerfect = false;
  float referencePixelsPerUnit = 100;
  // Higher orders are drawn on top. A nested canvas's order counts only with overrideSorting.
  bool overrideSorting = false;
  std::string sortingLayerName = "Default";
  int sortingOrder = 0;

  bool IsRoot() const { return RootCanvas().Get() == this; }
  Ref<Canvas> RootCanvas() const;
  // Pixels of the screen per unit.
  float ScaleFactor() const { return scaleFactor_; }
  // The camera that renders the canvas; null for an overlay.
  Ref<Camera> EventCamera() const;

  // Brings sizes and layouts up to date now, as the end of every frame does.
  static void UpdateAll();

 protected:
  void OnEnabled() override;
  void OnDisabled() override;
  void OnParentChanged() override;

 private:
  friend class UISystem;
  void FitToScreen();
  Ref<CanvasScaler> scaler_;  // on the same object, once found
  float scaleFactor_ = 1;
};

enum class ScaleMode { ConstantPixelSize, ScaleWithScreenSize };
ENUM_NAMES(ScaleMode, ConstantPixelSize, ScaleWithScreenSize)
enum class ScreenMatchMode { MatchWidthOrHeight, Expand, Shrink };
ENUM_NAMES(ScreenMatchMode, MatchWidthOrHeight, Expand, Shrink)

class CanvasScaler : public UIBehaviour {
  COMPONENT(CanvasScaler, UIBehaviour)
 public:
  ScaleMode uiScaleMode = ScaleMode::ConstantPixelSize;
  float scaleFactor = 1;
  Vec2 referenceResolution{800, 600};
  ScreenMatchMode screenMatchMode = ScreenMatchMode::MatchWidthOrHeight;
  float matchWidthOrHeight = 0;  // 0: by the width, 1: by the height
  float referencePixelsPerUnit = 100;

  float ScaleFor(Vec2 screen) const;
};

// Alpha and interactivity for an object and all its descendants.
class CanvasGroup : public UIBehaviour {
  COMPONENT(CanvasGroup, UIBehaviour)
 public:
  float alpha = 1;
  bool interactable = true;
  bool blocksRaycasts = true;
  bool ignoreParentGroups = false;
};

// Lets touches reach a canvas. A canvas without a raycaster takes touches too; one with a disabled
// raycaster does not.
class GraphicRaycaster : public UIBehaviour {
  COMPONENT(GraphicRaycaster, UIBehaviour)
 public:
  // The topmost object at a screen point, if it belongs to this canvas.
  Ref<SceneObject> Raycast(Vec2 screenPoint) const;
};

}  // namespace engine
