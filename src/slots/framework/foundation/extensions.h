#pragma once
#include "slots/framework/types.h"

namespace slots {

// Small help that machines and reels share.
struct LudraExtensions {
  // By the run's chance.
  template <class T>
  static void Shuffle(std::vector<T>& list) {
    int count = static_cast<int>(list.size());
    for (int i = 0; i + 1 < count; ++i)
      std::swap(list[static_cast<size_t>(i)], list[static_cast<size_t>(RandomInt(i, count))]);
  }
  template <class List>
  static std::string ToEachString(const List& list, std::string_view separator = ",") {
    std::string text;
    for (bool isFirst = true; const auto& each : list) {
      if (!std::exchange(isFirst, false)) text += separator;
      if constexpr (requires { std::to_string(each); })
        text += std::to_string(each);
      else
        text += each;
    }
    return text;
  }

  static void SetTriggerDistinct(Animator& animator, std::string_view name);  // not if it plays it
  static void ResetAllTriggers(Animator& animator);

  // --- how long something lasts still; below 0 counts as 0
  static std::string ToHMS(int64_t seconds);                        // "25h 1m 1s"
  static std::string ToSummeryDHM(int64_t seconds, int unitCount);  // "1d 1h": the largest ones
  static std::string ToNDaysLeft(int64_t seconds);                  // "3DAYS LEFT", "05:03:09"
  // "2d 1h" from two days on, then "47:59:59"; at its end a text of its own, if there is one.
  static std::string ToSummaryDHMS(int64_t seconds, std::string_view endMessage = {});
  static std::string ToBoosterRewardHM(int minute);  // "90min", "2h"
};

// A range that content sets.
struct RangeValue {
  RECORD(RangeValue)
  float min = 0, max = 0;
  float Random() const { return min == max ? min : RandomFloat(min, max); }
};

}  // namespace slots
