#pragma once
// Draws that decide what is shown, never what is won. Machines compare them in two ways, which
// differ at the limits: "below 0" never holds, "at most 0" can.

namespace slots {

// A whole number from 0 to 99.
inline bool DrawPercentBelow(int percent) { return RandomInt(0, 100) < percent; }
inline bool DrawPercentAtMost(int percent) { return RandomInt(0, 100) <= percent; }

// A number from 0 to 1, both included.
inline bool DrawAtMost(float probability) { return RandomFloat(0, 1) <= probability; }

// Any item of a list; null if it is empty.
template <class List>
auto DrawOne(List& items) -> decltype(std::data(items)) {
  int count = static_cast<int>(std::size(items));
  return count == 0 ? nullptr : std::data(items) + RandomInt(0, count);
}

// An item by its weight; null if no item has any.
//
//   const CoinWeightInfo* drawn = DrawByWeight(weights, &CoinWeightInfo::weight);
template <class List, class Weight = std::identity>
auto DrawByWeight(List& items, Weight weight = {}) -> decltype(std::data(items)) {
  auto weightOf = [&](const auto& item) { return std::max<int>(std::invoke(weight, item), 0); };
  int total = 0;
  for (const auto& item : items) total += weightOf(item);
  int drawn = RandomInt(0, total);
  for (auto& item : items)
    if ((drawn -= weightOf(item)) < 0) return &item;
  return nullptr;
}

// What the picks of a jackpot game show, in which the first of four grades to show three times
// wins. The server has chosen the winner, so no other grade gets a third pick.
class MatchThree {
 public:
  static constexpr int kGrades = 4, kGoal = 3;

  explicit MatchThree(int winner = 0) : winner_(winner) {}

  int Pick() { return Pick(RandomInt(0, kGrades)); }
  int Pick(int drawn) {
    int grade = Count(drawn) == kGoal - 1 ? winner_ : drawn;
    ++counts_.at(grade);
    return grade;
  }
  int Count(int grade) const { return counts_.at(grade); }
  int Winner() const { return winner_; }
  bool IsWon() const { return Count(winner_) >= kGoal; }

 private:
  int winner_;
  std::array<int, kGrades> counts_{};
};

}  // namespace slots
