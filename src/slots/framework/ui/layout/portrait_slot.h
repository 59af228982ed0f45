#pragma once
#include "slots/framework/ui/layout/resolution_transform.h"

namespace slots {

// Fits the camera of a portrait machine to the screen and pins objects to the screen's edges.
// Towards tablets of 3:4 they become smaller and rise.
class PortraitSlot : public ResolutionBehaviour {
  COMPONENT(PortraitSlot, ResolutionBehaviour)
 public:
  static constexpr float ASPECT_4_3 = 0.75f;
  enum class CameraMatchMode { Height, Width };
  enum class Anchor { TL, T, TR, L, C, R, BL, B, BR };

  struct Element {
    RECORD(Element)
    Ref<SceneObject> target;
    Vec2 pixelSize{720, 1280};
    PortraitSlot::Anchor anchor = Anchor::B;
    Vec2 pivot{0.5f, 0.5f};
    Vec2 offset;                               // pixels
    float minPosY = 0;                         // in the world; it is never lower
    float scale_4_3 = 0.8f, ypos_4_3 = 0.35f;  // on a tablet
    Vec3 lastLossyScale;                       // as it was placed
  };

  Vec2 referenceSize{720, 1280};
  int pixelsPerUnit = 100;
  Ref<Camera> cam;  // none: the first one below
  CameraMatchMode camMatchMode = CameraMatchMode::Width;
  float matchWidthOrHeight_4_3 = 0.25f;  // how far the scale follows the width on a tablet
  std::vector<PortraitSlot::Element> elements;

  void UpdateElement(bool force) override;
  bool HasChanged() { return ScreenSizeChanged() || ElementScaleChanged(); }
  bool ScreenSizeChanged();  // since the last call
  bool ElementScaleChanged() const;
  void UpdateCameraSize();
  void UpdateTargetAlign();
  float ScreenAspect() const { return screenSize_.x / screenSize_.y; }

 protected:
  void OnCreated() override;

 private:
  void Align(Element& element);

  Vec2 screenSize_;
};
ENUM_NAMES(PortraitSlot::CameraMatchMode, Height, Width)
ENUM_NAMES(PortraitSlot::Anchor, TL, T, TR, L, C, R, BL, B, BR)

// Has one placement on portrait screens and another on landscape ones.
class ScreenOrienationTransform : public ResolutionBehaviour {
  COMPONENT(ScreenOrienationTransform, ResolutionBehaviour)
 public:
  bool isUI = false;  // placed by its rectangle, not by its position
  Vec3 localPosL;
  Vec2 anchorMinL{0.5f, 0.5f}, anchorMaxL{0.5f, 0.5f}, pivotL{0.5f, 0.5f}, anchoredPosL;
  Vec3 localScaleL{1, 1, 1};
  Vec3 localPosP;
  Vec2 anchorMinP{0.5f, 0.5f}, anchorMaxP{0.5f, 0.5f}, pivotP{0.5f, 0.5f}, anchoredPosP;
  Vec3 localScaleP{1, 1, 1};

  ScreenOrienationTransform() { executeType = ExecuteType::EveryFrame; }
  void UpdateElement(bool force) override;
  void Execute();
  void Setup();  // both sets take the present placement

 private:
  Vec2 lastScreenSize_;
};

}  // namespace slots
