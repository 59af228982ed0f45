#pragma once

namespace client {

// The first service: how the application behaves on the device. Configuration applies what the
// content server says of the log, crash reports and seasons.
class AppInitializer : public Component {
  COMPONENT(AppInitializer, Component)
 public:
  bool runInBackground = true;  // as the device has it

  Routine Configuration();

 protected:
  void OnCreated() override;
  void OnStarted() override;

 private:
  void RequestAdvertisingId();
};

}  // namespace client
