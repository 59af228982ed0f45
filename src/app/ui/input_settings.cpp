/*
 * Sets up input when its components are created: the kind of input module by platform, and a drag
 * threshold in pixels by screen density.
 */
#include "app/ui/input_settings.h"

#include "engine/platform/device.h"

namespace client {

FIELDS(IgnoreDragThreshold)
FIELDS(UGUIEventSystem)
FIELDS(EventSystemDragController, dragThresholdCM)

void UGUIEventSystem::OnCreated() {
  const std::string& platform = Device::Current().platform;
  const Ref<InputModule> input = object->AddComponent<InputModule>();
  input->kind =
      platform == "Android" || platform == "iOS" ? InputKind::Touch : InputKind::Standalone;
  input->forceModuleActive = true;
}

void EventSystemDragController::OnCreated() {
  constexpr float inchToCm = 2.54f;
  // At 160 dpi, 0.5 cm is 31.5 pixels, cut down to 31.
  GetComponent<EventSystem>()->pixelDragThreshold =
      static_cast<int>(dragThresholdCM * Screen::Current().dpi / inchToCm);
}

}  // namespace client
