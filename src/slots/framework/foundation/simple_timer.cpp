/*
 * Counts game time in a routine that adds the frame time until a goal is reached. Play starts the
 * routine or lifts a pause, while Pause only sets a flag that Count looks at. Stop, Replay,
 * disabling and reaching the goal all leave through End, which fires onStop unless told not to.
 */
#include "slots/framework/foundation/simple_timer.h"

namespace slots {

FIELDS(SimpleTimer, time, playOnEnable, ignoreStopEventOnDisable, reverse, onPlay, onStop,
       onValueChange)
METHODS(SimpleTimer, Play, Replay, Stop, Pause)

void SimpleTimer::OnEnabled() {
  IsPlay = IsPaused = false;
  if (playOnEnable) Play();
}
void SimpleTimer::OnDisabled() { End(ignoreStopEventOnDisable); }

void SimpleTimer::Play(Given<float> given) {
  if (std::exchange(IsPaused, false)) return;
  if (IsPlay) return LogInfo("현재 Play 중입니다.");
  float seconds = given.value_or(time);
  if (seconds <= 0) return LogInfo("time값이 0");
  time = seconds;
  onPlay();
  IsPlay = true;
  currentTime_ = 0;
  goalTime_ = seconds;
  counting_ = StartRoutine(Count());
}

void SimpleTimer::Replay(Given<float> seconds) {
  End(true);
  Play(seconds);
}

void SimpleTimer::End(bool ignoreEvent) {
  IsPaused = false;
  if (!std::exchange(IsPlay, false)) return;
  counting_.Stop();
  if (!ignoreEvent) onStop();
}

void SimpleTimer::Pause() {
  if (IsPaused) return LogInfo("현재 Pause 중입니다.");
  if (!IsPlay) return LogInfo("현재 Play 중이 아닙니다.");
  IsPaused = true;
}

float SimpleTimer::GetCurrentTime() const {
  // With a goal of 5 seconds and 2 elapsed, reverse gives 3.
  return reverse ? goalTime_ - currentTime_ : currentTime_;
}

Routine SimpleTimer::Count() {
  while (currentTime_ < goalTime_) {
    // Read before the wait, so the frame in which a pause is lifted adds no time.
    bool wasPaused = IsPaused;
    co_await NextFrame();
    if (wasPaused) continue;
    currentTime_ = std::min(currentTime_ + Clock::Delta(), goalTime_);
    onValueChange(GetCurrentTime());
  }
  Stop();
}

}  // namespace slots
