#pragma once

namespace client {

// Notices the server's change of day outside of games, fetches the new day's data and raises
// DailyUserDataUpdateCommand.
class DailyChecker : public Component {
  COMPONENT(DailyChecker, Component)
 public:
  static constexpr double kRetrySeconds = 30;  // after a request that brought no new day

 protected:
  void OnStarted() override { StartRoutine(Watch()); }

 private:
  static Routine Watch();
};

}  // namespace client
