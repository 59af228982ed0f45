#pragma once
#include "slots/framework/types.h"

namespace slots {

// Counts seconds of game time, and reports its progress through events that content can bind.
class SimpleTimer : public Component {
  COMPONENT(SimpleTimer, Component)
 public:
  float time = 0;
  bool playOnEnable = true;
  bool ignoreStopEventOnDisable = false;
  bool reverse = true;  // reports the remaining time instead of the elapsed time
  Event<> onPlay, onStop;
  Event<float> onValueChange;

  bool IsPlay = false, IsPaused = false;

  void Play(Given<float> seconds = {});  // after a pause it goes on where it was
  void Replay(Given<float> seconds = {});
  void Stop() { End(false); }
  void Pause();
  float GetCurrentTime() const;

 protected:
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void End(bool ignoreEvent);
  Routine Count();

  RoutineHandle counting_;
  float currentTime_ = 0, goalTime_ = 0;
};

}  // namespace slots
