#pragma once
// The machine's list of jackpots: the magic one, then the five that its features pay.
#include "slots/framework/types.h"

namespace slots::s1048 {

inline constexpr int kFeatureJackpots = 5;

// 0 for a grade that the server has not sent.
inline int64_t JackpotOf(const std::vector<int64_t>& jackpots, int grade) {
  return grade >= 0 && grade < std::ssize(jackpots) ? jackpots[grade] : 0;
}

// For the screen in words.
inline std::string JackpotName(int grade) {
  constexpr const char* kNames[] = {"Magic", "Grand", "Mega", "Major", "Minor", "Mini"};
  return grade >= 0 && grade < std::ssize(kNames) ? kNames[grade] : "?";
}

}  // namespace slots::s1048
