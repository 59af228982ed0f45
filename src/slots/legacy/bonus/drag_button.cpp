#include "slots/legacy/bonus/drag_button.h"

#include "engine/ui/camera.h"
#include "engine/ui/canvas.h"

namespace client::legacy {

FIELDS(DragButton, rootActive, sliderHandle, fillImage, sendMessageTarget, sendMessageName,
       sendMessageValue, cameraName, sliderHandleMaxValue, smoothResetTime)
METHODS(DragButton, ReStart, Drag, PointerDown, PointerUp, SetActive, ResetFillValue)

void GiveCanvasCamera(const SceneObject& holder, std::string_view cameraName) {
  Ref<Canvas> canvas = holder.GetComponent<Canvas>();
  if (!canvas || canvas->worldCamera) return;
  if (Ref<SceneObject> camera = World::Current().Find(cameraName))
    canvas->worldCamera = camera->GetComponent<Camera>();
}

void DragButton::PointerUp() {
  if (sliderHandle->Value() < sliderHandleMaxValue) {
    falling_ = StartRoutine(SmoothResetValue());
    return;
  }
  if (sendMessageTarget) sendMessageTarget->SendMessage(sendMessageName, sendMessageValue);
  SetActive(false);
}

void DragButton::SetActive(bool isShown) {
  rootActive->SetActive(isShown);
  ResetFillValue();
}

void DragButton::ResetFillValue() {
  sliderHandle->SetValue(0);
  fillImage->fillAmount = 0;
}

Routine DragButton::SmoothResetValue() {
  for (Drag(); fillImage->fillAmount > 0; Drag()) {
    co_await NextFrame();
    sliderHandle->SetValue(sliderHandle->Value() - Clock::Delta() * smoothResetTime);
  }
}

void DragButton::Pull() {
  sliderHandle->SetValue(sliderHandle->maxValue);
  PointerUp();
}

}  // namespace client::legacy
