#pragma once
// Scenes are made for a screen of 9:16. These components fit cameras, canvases and rectangles to
// the one there is; most act once, at their beginning.
#include "engine/ui/layout.h"

namespace client {

enum class CAMERA_MOVE_DIRECT : int { DR_UP, DR_DOWN };
ENUM_NAMES(CAMERA_MOVE_DIRECT, DR_UP, DR_DOWN)

// On narrower screens the camera beside it shows more above and below.
class CameraResolution : public Component {
  COMPONENT(CameraResolution, Component)
 public:
  bool IsMoveYPosition = false;
  CAMERA_MOVE_DIRECT MoveDirect = CAMERA_MOVE_DIRECT::DR_UP;

 protected:
  void OnCreated() override;
};

// The same for cameras with perspective, each older slot machine in its own way.
class CameraResolution_fov : public Component {
  COMPONENT(CameraResolution_fov, Component)
 public:
  int GameID = -1;
  bool IsMoveYPosition = false, IsMoveZPosition = false;

 protected:
  void OnCreated() override;
};

class CanvasScalerMatch : public Component {
  COMPONENT(CanvasScalerMatch, Component)
 protected:
  void OnCreated() override;
};

// Makes room for a notch: its siblings become its children and shrink with it.
class ResizeIPhoneX : public Component {
  COMPONENT(ResizeIPhoneX, Component)
 public:
  Ref<SceneObject> recttrans;
  Vec3 IphoneSize;

  void SetResizeIPhoneX();
};

class ApplyCanvasRatioBoxCollider : public Component {
  COMPONENT(ApplyCanvasRatioBoxCollider, Component)
 public:
  static float ScreenRatio();  // 1 for 9:16, more for taller ones; stays for the run
  static void ApplyingColliderRatio(BoxCollider& collider);

 protected:
  void OnStarted() override;
};

// Does nothing; it exists because content still carries it.
class ApplyCanvasRatioObject : public Component {
  COMPONENT(ApplyCanvasRatioObject, Component)
 public:
  static float ScreenRatio() { return ApplyCanvasRatioBoxCollider::ScreenRatio(); }
  static void ApplyingCanvasRatio(Canvas&) {}
};

// Keeps a rectangle inside another one; or, if it is larger, covering it.
class UIKeepInRect : public UIBehaviour {
  COMPONENT(UIKeepInRect, UIBehaviour)
 public:
  Ref<SceneObject> rect;
  Ref<SceneObject> target;

  void UpdateUI();

 protected:
  void OnStarted() override { needUpdateUI = true; }
  void OnRectChanged() override { needUpdateUI = true; }
  void OnFrame() override;

 private:
  bool needUpdateUI = false;
};

// A layout element with the preferred size of the text beside it, up to a limit.
class LayoutElementTextMax : public LayoutElement {
  COMPONENT(LayoutElementTextMax, LayoutElement)
 public:
  float maxHeight = 0, maxWidth = 0;
  bool useMaxWidth = false, useMaxHeight = false;

  LayoutSize Measure(Axis axis) override;
  int LayoutPriority() override;
  uint64_t LayoutInputs() const override;

 private:
  bool ignoreOnGettingPreferedSize = false;  // while the others are asked
};

// Switches a popup's animator off once it is open: it would hold the layout as it is.
class HorizontalLayoutWidth : public Component {
  COMPONENT(HorizontalLayoutWidth, Component)
 public:
  Ref<Animator> Ani;

 protected:
  void OnFrame() override;
};

}  // namespace client
