#include "slots/framework/foundation/simple_timer.h"

namespace slots {

FIELDS(SimpleTimer, time, playOnEnable, ignoreStopEventOnDisable, reverse, onPlay, onStop,
       onValueChange)
METHODS(SimpleTimer, Pause)

void SimpleTimer::OnEnabled() {
  IsPlay = IsPaused = false;
  if (playOnEnable) Play();
}
void SimpleTimer::OnDisabled() { Stop(ignoreStopEventOnDisable); }

void SimpleTimer::Play(float seconds) {
  if (std::exchange(IsPaused, false)) return;
  if (IsPlay) return LogInfo("현재 Play 중입니다.");
  if (seconds <= 0) return LogInfo("time값이 0");
  time = seconds;
  onPlay();
  IsPlay = true;
  currentTime_ = 0;
  goalTime_ = seconds;
  counting_ = StartRoutine(Count());
}

void SimpleTimer::Replay(float seconds) {
  Stop(true);
  Play(seconds);
}

void SimpleTimer::Stop(bool ignoreEvent) {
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
  return reverse ? goalTime_ - currentTime_ : currentTime_;
}

Routine SimpleTimer::Count() {
  while (currentTime_ < goalTime_) {
    bool wasPaused = IsPaused;
    co_await NextFrame();
    if (wasPaused) continue;
    currentTime_ = std::min(currentTime_ + Clock::Delta(), goalTime_);
    onValueChange(GetCurrentTime());
  }
  Stop();
}

}  // namespace slots
