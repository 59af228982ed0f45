#pragma once
#include "devtools/pages/fps.h"
#include "devtools/panel/developer_tools.h"

namespace slots {
class SlotMachine;
}

namespace slots::devtools {

class ReelGroupDebugger;
class SpinRecorder;
class TimeScaleContents;

// Fills the panel's menu, and connects the spin recorder and the reel aids to the scene's machine.
class DeveloperPanel : public Component {
  COMPONENT(DeveloperPanel, Component)
 public:
  Ref<DeveloperToolsViewer> viewer;
  Ref<DeveloperToolsContents> logPage, systemPage, testActionPage;
  Ref<TimeScaleContents> timeScalePage;
  Ref<DeveloperToolsContents> testKeyPage, symbolsPage, stripsPage;
  Ref<SpinRecorder> spinRecorder;

  // Test actions. The reel aids stay on until the machine is gone.
  void NameReels();
  void SlowDownAtLanding();
  void LogStopTimes();
  void ResetRecorder();

 protected:
  void OnStarted() override;

 private:
  void AddItems();
  void TogglePause();
  Routine FindMachine();
  void AddDebugger(bool renames, bool pauses);

  std::optional<FPS> fps_;
  Ref<SlotMachine> machine_;
  float resumedScale_ = 1;
};

}  // namespace slots::devtools
