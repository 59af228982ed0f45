#pragma once
// The machine's list of jackpots: the magic one, then the five that its features pay.
#include "slots/framework/types.h"

namespace slots::s1048 {

inline constexpr int kFeatureJackpots = 5;

// For the screen in words.
inline std::string JackpotName(int grade) {
  constexpr const char* kNames[] = {"Magic", "Grand", "Mega", "Major", "Minor", "Mini"};
  return grade >= 0 && grade < std::ssize(kNames) ? kNames[grade] : "?";
}

}  // namespace slots::s1048
