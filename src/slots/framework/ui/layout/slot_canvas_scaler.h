#pragma once
#include "slots/framework/types.h"

namespace slots {

// Fits a machine's canvas to the screen, upright or across.
class SlotCanvasScaler : public Component {
  COMPONENT(SlotCanvasScaler, Component)
 public:
  static constexpr float ASPECT_PORTRAIT_4_3 = 0.75f;

  Ref<CanvasScaler> canvasScaler;  // none: the one beside it
  Ref<Camera> canvasCamera;        // none: that of the canvas
  Vec2 referenceSize{1280, 720};   // of a machine across
  SlotOrientationType slotOrientationType = SlotOrientationType::Landscape;
  float matchWidthOrHeight_4_3 = 0.25f;  // how far an upright one of 3:4 goes by the height

  // These show with the next update.
  void SetReferenceSize(float width, float height) { referenceSize = {width, height}; }
  void SetOrientation(SlotOrientationType type) { slotOrientationType = type; }
  void UpdateCanvas();
  static float GetPortraitMatchWidthOrHeight(float aspect, float referenceWidth,
                                             float referenceHeight, float matchWidthOrHeight_4_3);

 protected:
  void OnStarted() override;
  void OnFrame() override;

 private:
  Vec2 screenSize_;
};

}  // namespace slots
