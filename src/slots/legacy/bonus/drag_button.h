#pragma once
#include "engine/ui/image.h"
#include "engine/ui/slider.h"

namespace client::legacy {

// Where the holder has a canvas without a camera.
void GiveCanvasCamera(const SceneObject& holder, std::string_view cameraName);

// A lever: a slider that sends its message when it is let go near its end, and else falls back. On
// its slider's object it gets touches by itself; otherwise the design binds its three operations.
class DragButton : public Component, public PointerDownHandler, public PointerUpHandler {
  COMPONENT(DragButton, Component)
 public:
  Ref<SceneObject> rootActive;
  Ref<Slider> sliderHandle;
  Ref<Image> fillImage;
  Ref<SceneObject> sendMessageTarget;
  std::string sendMessageName, sendMessageValue;
  std::string cameraName = "GameCamera";  // for a canvas beside it that has none
  float sliderHandleMaxValue = 0.9f;
  float smoothResetTime = 3;  // a speed: slider units a second

  void ReStart() { GiveCanvasCamera(*object, cameraName); }
  void Drag() { fillImage->fillAmount = sliderHandle->Value(); }
  void PointerDown() { falling_.Stop(); }
  void PointerUp();
  void Pull();  // all the way, for a player who has words in place of a finger
  void SetActive(bool isShown);
  void ResetFillValue();

  void OnPointerDown(PointerEvent&) override { PointerDown(); }
  void OnPointerUp(PointerEvent&) override { PointerUp(); }

 protected:
  void OnStarted() override { ReStart(); }

 private:
  Routine SmoothResetValue();

  RoutineHandle falling_;
};

}  // namespace client::legacy
