/*
 * Counts through an hour in milliseconds and derives the golden mode, the progress and the hand's
 * angle from that one number. Ticks, syncs and scatter time all pass through SetMilliTime, which
 * wraps the hour and raises the events. Init leaves the clock paused and raises none, so Resume
 * has to follow it. The cap on scatter time moves only when UpdateNextLimit is called.
 */
#include "slots/machines/1010/golden_time.h"

#include "slots/machines/common/common.h"

namespace slots::s1010 {

namespace {
int WholeSeconds(int64_t milliseconds) {
  return static_cast<int>(static_cast<float>(milliseconds) * 0.001f);
}
}  // namespace

float ModeTimeInfo::GetProgress() const {
  // Outside the golden periods both ends are 0, and the check avoids dividing by zero. At
  // 2,700,000 between 2,400,000 and 3,000,000 the result is 0.5.
  return startTime == endTime ? 0 : Clamp01((current - startTime) / (endTime - startTime));
}

std::string ModeTimeInfo::ToString() const {
  return Format("start: {0} end: {1}, current: {2} progress: {3} remain: {4}", startTime, endTime,
                current, GetProgress(), GetRemainTime());
}

FIELDS(GoldenTime1010, OnChange, OnSecondTick, OnTimeAdded)

void GoldenTime1010::Init(int64_t milliseconds, float tickSeconds) {
  Pause();
  currentMilliSeconds = milliseconds;
  currentSecond = WholeSeconds(milliseconds);
  timeInterval_ = tickSeconds;
  UpdateNextLimit();
}

void GoldenTime1010::Pause() {
  IsPause = true;
  tick_.Stop();
}

void GoldenTime1010::Resume() {
  // Does nothing if the clock is running, since a second Tick would make time pass twice as fast.
  if (std::exchange(IsPause, false)) tick_ = StartRoutine(Tick());
}

Routine GoldenTime1010::Tick() {
  for (double last = Clock::Real();;) {
    co_await RealSeconds(timeInterval_);
    // Adds the time that really passed, not the interval: a wait that took 0.13 seconds instead of
    // 0.1 adds 130 ms.
    double passed = Clock::Real() - std::exchange(last, Clock::Real());
    AddMilliTime(static_cast<int64_t>(passed * 1000));
  }
}

void GoldenTime1010::SetMilliTime(int64_t milliseconds, bool ignorePause) {
  if (IsPause && !ignorePause) return;
  currentMilliSeconds =
      milliseconds > MAX_MILLISECONDS ? milliseconds - MAX_MILLISECONDS : milliseconds;
  int lastSeconds = std::exchange(currentSecond, WholeSeconds(currentMilliSeconds));
  OnChange(this);
  if (currentSecond != lastSeconds) OnSecondTick(this);
}

void GoldenTime1010::UpdateNextLimit() {
  if (currentMilliSeconds < 0 || currentMilliSeconds > GOLDEN_END) return;
  if (currentMilliSeconds < GOLDEN_FIRST)
    nextLimit_ = GOLDEN_FIRST;
  else
    nextLimit_ = IsGoldenTime() ? SUPER_GOLDEN : SUPER_GOLDEN + MAX_MILLISECONDS;
}

void GoldenTime1010::AddScatterTime(GoldenMode, int64_t milliseconds) {
  // At 2,390,000 with a limit of 2,400,000, adding 60,000 moves the time by only 10,000. At or
  // past the limit nothing is added and OnTimeAdded is not raised.
  int64_t target = std::min(nextLimit_, currentMilliSeconds + milliseconds);
  if (IsPause || target <= currentMilliSeconds) return;
  int before = currentSecond;
  SetMilliTime(target);
  LogDebug("[GoldenTime] AddScatter: {0} > {1} cu: {2} limit: {3}", ConveretDigitalTime(before),
           ConveretDigitalTime(currentSecond), currentMilliSeconds, nextLimit_);
  OnTimeAdded(this);
}

GoldenMode GoldenTime1010::GetCurrentMode() const {
  if (IsGoldenTime()) return GoldenMode::Golden;
  return IsSuperTime() ? GoldenMode::Super : GoldenMode::Normal;
}

float GoldenTime1010::GetClockAngle() const {
  // Scaled to 359 so that the end of the hour, at 1, differs from its start at 360. Half an hour
  // gives 360 - 179.5 = 180.5.
  float turned = static_cast<float>(currentMilliSeconds) / MAX_MILLISECONDS * 359;
  return 360 - std::clamp(turned, 0.f, 359.f);
}

ModeTimeInfo GoldenTime1010::GetModeTimeInfo(int64_t offset) const {
  // The offset moves only the reported moment; the period is still chosen by the present time. At
  // 2,999,500 with an offset of 1000 it stays golden, with its progress held at 1.
  auto current = static_cast<float>(currentMilliSeconds + offset);
  if (IsGoldenTime()) return {GOLDEN_FIRST, SUPER_GOLDEN, current, GoldenMode::Golden};
  if (IsSuperTime()) return {SUPER_GOLDEN, GOLDEN_END, current, GoldenMode::Super};
  return {.current = current};
}

std::string GoldenTime1010::ConveretDigitalTime(int seconds) {
  return Format("{0:D2}:{1:D2}", seconds / 60 % 60, seconds % 60);
}

}  // namespace slots::s1010
