#pragma once

namespace client {

// Saves the screen to the device's gallery, and says so the way the current game shows notices.
class ScreenshotManager : public Component {
  COMPONENT(ScreenshotManager, Component)
 public:
  void CaptureScreenshot() { StartRoutine(CorCaptureScreenshot()); }
  Routine CorCaptureScreenshot();
};

}  // namespace client
