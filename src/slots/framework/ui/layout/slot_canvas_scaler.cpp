/*
 * Sets up a canvas scaler so that a machine's reference size suits the screen. OnStarted finds the
 * scaler and the camera and updates once; OnFrame updates again when the screen size changes.
 */
#include "slots/framework/ui/layout/slot_canvas_scaler.h"

#include "engine/core/screen.h"
#include "engine/ui/camera.h"
#include "engine/ui/canvas.h"

namespace slots {

FIELDS(SlotCanvasScaler, canvasScaler, canvasCamera, referenceSize, slotOrientationType,
       matchWidthOrHeight_4_3)

void SlotCanvasScaler::OnStarted() {
  if (!canvasScaler) canvasScaler = GetComponent<CanvasScaler>();
  if (auto canvas = GetComponent<Canvas>(); canvas && !canvasCamera)
    canvasCamera = canvas->worldCamera;
  screenSize_ = Screen::Current().Size();
  // UpdateCanvas uses both without a check, so an object that lacks either one is destroyed.
  if (canvasScaler && canvasCamera)
    UpdateCanvas();
  else
    object->Destroy();
}

void SlotCanvasScaler::OnFrame() {
  if (Vec2 size = Screen::Current().Size(); std::exchange(screenSize_, size) != size)
    UpdateCanvas();
}

void SlotCanvasScaler::UpdateCanvas() {
  if (slotOrientationType == SlotOrientationType::Landscape) {
    canvasScaler->referenceResolution = referenceSize;
    canvasScaler->screenMatchMode = engine::ScreenMatchMode::Expand;
    return;
  }
  // The size is stated for landscape, so 1280x720 turns into 720x1280.
  canvasScaler->referenceResolution = {referenceSize.y, referenceSize.x};
  canvasScaler->screenMatchMode = engine::ScreenMatchMode::MatchWidthOrHeight;
  canvasScaler->matchWidthOrHeight = GetPortraitMatchWidthOrHeight(
      canvasCamera->Aspect(), referenceSize.y, referenceSize.x, matchWidthOrHeight_4_3);
}

float SlotCanvasScaler::GetPortraitMatchWidthOrHeight(float aspect, float referenceWidth,
                                                      float referenceHeight,
                                                      float matchWidthOrHeight_4_3) {
  float reference = referenceHeight == 0 ? 1 : referenceWidth / referenceHeight;
  if (aspect <= reference) return 0;
  // Also keeps the divisor below above zero.
  if (reference >= ASPECT_PORTRAIT_4_3) return matchWidthOrHeight_4_3;
  // Grows from 0 at the reference shape to the full value at 3:4. For 720x1280 the reference is
  // 0.5625, so an aspect of 0.65625 is halfway and turns 0.25 into 0.125. Wider screens keep the
  // full value.
  return matchWidthOrHeight_4_3 *
         std::min((aspect - reference) / (ASPECT_PORTRAIT_4_3 - reference), 1.f);
}

}  // namespace slots
