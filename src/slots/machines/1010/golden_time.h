#pragma once
#include "slots/framework/types.h"

namespace slots::s1010 {

enum class GoldenMode { None, Normal, Golden, Super };
ENUM_NAMES(GoldenMode, None, Normal, Golden, Super)

// A moment within a golden period, in milliseconds.
struct ModeTimeInfo {
  float startTime = 0, endTime = 0, current = 0;
  GoldenMode mode = GoldenMode::None;

  float GetProgress() const;
  float GetRemainTime() const { return std::max(endTime - current, 0.f); }
  std::string ToString() const;
};

// An hour that runs in real time and begins again. Its last twenty minutes are golden.
class GoldenTime1010 : public Component {
  COMPONENT(GoldenTime1010, Component)
 public:
  static constexpr int64_t GOLDEN_FIRST = 2'400'000, SUPER_GOLDEN = 3'000'000,
                           GOLDEN_END = 3'600'000, MAX_MILLISECONDS = 3'600'000;

  Event<Ref<GoldenTime1010>> OnChange, OnSecondTick, OnTimeAdded;

  int64_t currentMilliSeconds = 0;
  int currentSecond = 0;
  bool IsPause = true;

  void Init(int64_t milliseconds, float tickSeconds);
  void Pause();
  void Resume();
  void SyncTime(int64_t serverMilliseconds) { SetMilliTime(serverMilliseconds, true); }
  void SetMilliTime(int64_t milliseconds, bool ignorePause = false);
  void AddMilliTime(int64_t milliseconds, bool ignorePause = false) {
    SetMilliTime(currentMilliSeconds + milliseconds, ignorePause);
  }
  // No further than the start of the period that was next at the last UpdateNextLimit.
  void AddScatterTime(GoldenMode mode, int64_t milliseconds);
  void UpdateNextLimit();

  bool IsGoldenTime() const {
    return currentMilliSeconds >= GOLDEN_FIRST && currentMilliSeconds < SUPER_GOLDEN;
  }
  bool IsSuperTime() const {
    return currentMilliSeconds >= SUPER_GOLDEN && currentMilliSeconds < GOLDEN_END;
  }
  GoldenMode GetCurrentMode() const;
  float GetClockAngle() const;  // from 360 down to 1
  ModeTimeInfo GetModeTimeInfo(int64_t offset = 0) const;
  static std::string ConveretDigitalTime(int seconds);  // minutes:seconds

 private:
  Routine Tick();

  float timeInterval_ = 0.1f;
  int64_t nextLimit_ = GOLDEN_FIRST;
  RoutineHandle tick_;
};

}  // namespace slots::s1010
