#pragma once
#include "slots/framework/types.h"

namespace slots {

// What the picks of a jackpot game show, in which the first of four grades to show three times
// wins. The server has chosen the winner, so no other grade gets a third pick.
class MatchThree {
 public:
  static constexpr int kGrades = 4, kGoal = 3;

  explicit MatchThree(int winner = 0) : winner_(winner) {}

  int Pick() { return Pick(RandomInt(0, kGrades)); }
  int Pick(int drawn) {
    int grade = Count(drawn) == kGoal - 1 ? winner_ : drawn;
    ++counts_.at(static_cast<size_t>(grade));
    return grade;
  }
  int Count(int grade) const { return counts_.at(static_cast<size_t>(grade)); }
  int Winner() const { return winner_; }
  bool IsWon() const { return Count(winner_) >= kGoal; }

 private:
  int winner_;
  std::array<int, kGrades> counts_{};
};

}  // namespace slots
