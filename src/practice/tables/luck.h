#pragma once

namespace client::practice {

// The cards and dice of one table: seeded, and stacked at will. A card is suit * 13 + rank, with
// rank 0 the two and 12 the ace.
class Luck {
 public:
  static constexpr int kAny = -1;  // in a stack: left to chance

  explicit Luck(uint64_t seed) : random_(seed) {}

  // So many fresh packs of 52, and further cards such as jokers.
  void Shuffle(int packs = 1, const std::vector<int>& extraCards = {});
  int Draw();  // throws when the cards have run out
  int CardsLeft() const { return static_cast<int>(cards_.size()); }
  int ThrowDie();  // 1 to 6

  // What the next draws and throws give, in place of an earlier stack. It outlasts a shuffle.
  void Stack(const std::vector<int>& values) { stacked_.assign(values.begin(), values.end()); }

  // For the decisions of computer players; never stacked.
  int Below(int count) { return static_cast<int>(random_() % static_cast<uint64_t>(count)); }
  bool OneIn(int count) { return Below(count) == 0; }

 private:
  int TakeStacked();

  std::mt19937_64 random_;
  std::vector<int> cards_;  // the next one last
  std::deque<int> stacked_;
};

}  // namespace client::practice
