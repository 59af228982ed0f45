#pragma once
#include "devtools/panel/developer_tools.h"

namespace slots::devtools {

// The page that shows the uptime, the device, the memory and the loaded bundles.
class SystemContents : public DeveloperToolsContents, public Describable {
  COMPONENT(SystemContents, DeveloperToolsContents)
 public:
  Ref<Text> systemText;
  int64_t uptimeSec = 0;  // of game time

  void SetActive(bool isOn) override;
  void Initialize() override {}

  void Describe(Description& out) override;

 protected:
  void OnCreated() override;
  void OnDestroyed() override { uptime_.Stop(); }

 private:
  Routine UpdateUptime();
  Routine UpdateSystemInfo();

  RoutineHandle uptime_;
};

}  // namespace slots::devtools
