#pragma once
#include "engine/ui/image.h"
#include "engine/ui/slider.h"

namespace client::legacy {

// Where the holder has a canvas without a camera.
void GiveCanvasCamera(const SceneObject& holder, std::string_view cameraName);

// A slider that sends its message when it is let go near its end, and else slides back. On its
// slider's object it gets touches by itself; otherwise the design binds its operations.
template <class Base>
class DragHandle : public Base, public PointerDownHandler, public PointerUpHandler {
 public:
  Ref<SceneObject> rootActive;  // shown while it waits
  Ref<Slider> sliderHandle;
  Ref<Image> fillImage;
  Ref<SceneObject> sendMessageTarget;
  std::string sendMessageName, sendMessageValue;
  float sliderHandleMaxValue = 0.9f;
  float smoothResetTime = 3;  // a speed: slider units a second

  virtual void Drag() { fillImage->fillAmount = sliderHandle->Value(); }
  void PointerDown() { slidingBack_.Stop(); }
  void PointerUp() {
    if (sliderHandle->Value() >= sliderHandleMaxValue) return Touch();
    slidingBack_ = this->StartRoutine(SmoothResetValue());
  }
  virtual void Touch() {
    ResetFillValue();
    if (sendMessageTarget) sendMessageTarget->SendMessage(sendMessageName, sendMessageValue);
    SetActive(false);
  }
  void SetActive(bool isShown) {
    rootActive->SetActive(isShown);
    ResetFillValue();
  }
  void ResetFillValue() {
    sliderHandle->SetValue(0);
    fillImage->fillAmount = 0;
  }

  void OnPointerDown(PointerEvent&) override { PointerDown(); }
  void OnPointerUp(PointerEvent&) override { PointerUp(); }

 protected:
  virtual void OnSlidBack() {}

 private:
  Routine SmoothResetValue() {
    while (sliderHandle->Value() > 0) {
      co_await NextFrame();
      sliderHandle->SetValue(sliderHandle->Value() - Clock::Delta() * smoothResetTime);
      Drag();
    }
    OnSlidBack();
  }

  RoutineHandle slidingBack_;
};

// A lever that a bonus game shows and hides.
class DragButton : public DragHandle<Component> {
  COMPONENT(DragButton, Component)
 public:
  std::string cameraName = "GameCamera";  // for a canvas beside it that has none

  void ReStart() { GiveCanvasCamera(*object, cameraName); }
  void Pull() { Touch(); }  // for a player who has words in place of a finger

 protected:
  void OnStarted() override { ReStart(); }
};

}  // namespace client::legacy
