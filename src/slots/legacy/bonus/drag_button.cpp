/*
 * Registers the lever's fields and methods, and finds a camera by name for a canvas; the sliding
 * itself is in DragHandle.
 */
#include "slots/legacy/bonus/drag_button.h"

#include "engine/ui/camera.h"
#include "engine/ui/canvas.h"

namespace client::legacy {

FIELDS(DragButton, rootActive, sliderHandle, fillImage, sendMessageTarget, sendMessageName,
       sendMessageValue, cameraName, sliderHandleMaxValue, smoothResetTime)
METHODS(DragButton, ReStart, Drag, PointerDown, PointerUp, SetActive, ResetFillValue)

void GiveCanvasCamera(const SceneObject& holder, std::string_view cameraName) {
  Ref<Canvas> canvas = holder.GetComponent<Canvas>();
  // A camera already set stays. If no object has the name, the canvas is left without one.
  if (!canvas || canvas->worldCamera) return;
  if (Ref<SceneObject> camera = World::Current().Find(cameraName))
    canvas->worldCamera = camera->GetComponent<Camera>();
}

}  // namespace client::legacy
