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
};

// A range that content sets.
struct RangeValue {
  RECORD(RangeValue)
  float min = 0, max = 0;
  float Random() const { return min == max ? min : RandomFloat(min, max); }
};

}  // namespace slots
