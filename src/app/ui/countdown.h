#pragma once
#include "app/texts/time.h"
#include "engine/ui/text.h"

namespace client {

// Calls `show` with the seconds until a time of the server's clock, at once and then every second.
// Ends when less than one is left.
inline Routine CountDown(int64_t endTime, std::function<void(int64_t)> show) {
  for (int64_t left; (left = Utils::Time::GetRemainTimeByServerTime(endTime)) > 0;) {
    show(left);
    co_await Seconds(1);
  }
}

// Writes the time left on a label, and in the end "-".
inline Routine CountDownOn(Ref<Text> label, int64_t endTime,
                           std::function<std::string(int64_t)> words) {
  co_await CountDown(endTime, [&](int64_t left) { label->text = words(left); });
  label->text = "-";
}

// 25:09:05: the hours go on beyond a day.
inline std::string ClockText(int64_t seconds) {
  using namespace Utils::Time;
  return SetTimeInColon(seconds, TIME_HOUR | TIME_MIN | TIME_SEC);
}

}  // namespace client
