#pragma once
#include "slots/framework/types.h"

namespace slots {

// What a link symbol's value stands for where it is below zero, and so no amount of coins.
enum class JackpotValueType {
  Grand = -1,
  Mega = -2,
  Major = -3,
  Minor = -4,
  Mini = -5,
  Wheel = -6
};
ENUM_NAMES(JackpotValueType, Grand, Mega, Major, Minor, Mini, Wheel)

// The place of a grade in the lists of jackpots, where the grand is first. Both -1 and 1 are the
// grand.
constexpr int JackpotIndex(int grade) { return grade < 0 ? -(grade + 1) : grade - 1; }

// The name of a grade, as a CoinVisual knows it; empty for any other value.
std::string ParseJackpotName(int64_t grade);
// An amount in short, or a grade's name.
std::string PayInWords(int64_t pay);

// The amounts that jackpots of each grade have won, which are shown one after the other.
class WonJackpots {
 public:
  void Clear() { amounts_.clear(); }
  void Add(int64_t grade, int64_t amount) { amounts_[grade].push_back(amount); }
  int64_t Take(int64_t grade);  // the next one; 0 if none is left

 private:
  std::map<int64_t, std::deque<int64_t>> amounts_;
};

}  // namespace slots
