// Machines 1058, 1059 and 1060: twenty of eighty numbers are drawn against the player's marks.
// A step steers one draw by the kept values "hits" (so many marks are drawn, at most all) and
// "specialHits" (so many of those come last); -1 leaves it to chance.

#include "practice/slots/machine_rules.h"

namespace client::practice {
namespace {

class KenoRules : public MachineRules {
 public:
  void Enter(SlotGame& game, slots::EnterData& enter) override {
    if (!enter.extras) enter.extras = Extras(game, {});
  }

  void Spin(SlotGame& game, slots::SpinData& spin) override {
    Round round{
        .drawn = Draw(game),
        .winsFreeGames = spin.free_start || (game.NextSpinKind() == SlotGame::SpinKind::Free &&
                                             spin.free_total > game.LastSpin().free_total)};
    round.hits = std::ranges::count_if(round.drawn, [&](int64_t n) { return IsMarked(game, n); });
    round.pay = PayFor(game, round.hits);
    Complete(game, spin, round);
    if (round.pay.pay > 0) spin.pays = {round.pay};
    if (round.multiple > 1 && !spin.free_start) spin.allwins_mul = round.multiple;

    for (int64_t number : round.drawn) ++timesDrawn_[number];
    std::shift_right(lastSpecials_.begin(), lastSpecials_.end(), 1);
    lastSpecials_[0] = round.drawn.back();
    spin.extras = Extras(game, round);
  }

 protected:
  static constexpr int kNumbers = 80, kDrawn = 20, kFewestMarks = 4, kMostMarks = 10;

  struct Round {
    Numbers drawn = Numbers(kDrawn), freeNumbers = Numbers(3);
    bool winsFreeGames = false;
    int64_t hits = 0;
    slots::Pay pay;
    int step = 0, multiple = 0;
  };

  // Adds what is the machine's own.
  virtual void Complete(SlotGame& game, const slots::SpinData& spin, Round& round) = 0;

  static bool IsMarked(SlotGame& game, int64_t number) {
    return std::ranges::count(game.Kept("marks"), number) > 0;
  }
  static bool IsPlainWin(const Round& round) { return round.pay.pay > 0 && round.pay.jp < 0; }
  static Numbers AllNumbers() {
    Numbers all(kNumbers);
    std::iota(all.begin(), all.end(), 1);
    return all;
  }
  static Numbers Shuffled(SlotGame& game, Numbers numbers) {
    for (int i = static_cast<int>(numbers.size()); i > 1; --i)
      std::iter_swap(numbers.begin() + i - 1, numbers.begin() + game.Roll(i));
    return numbers;
  }
  // Swaps a marked number, or an unmarked one, to that place of the draw from an earlier one.
  static void Arrange(SlotGame& game, Numbers& drawn, int place, bool marked) {
    auto fits = [&](int64_t number) { return IsMarked(game, number) == marked; };
    auto at = drawn.begin() + place;
    if (!fits(*at)) std::iter_swap(at, std::find_if(drawn.begin(), at, fits));
  }

 private:
  static Numbers Draw(SlotGame& game) {
    Numbers pool = Shuffled(game, AllNumbers());
    auto isMarked = [&](int64_t number) { return IsMarked(game, number); };
    int64_t marks = std::ranges::count_if(pool, isMarked);
    if (marks != std::ssize(game.Kept("marks")) || marks < kFewestMarks || marks > kMostMarks)
      throw DealError("a draw needs 4 to 10 different marks from 1 to 80");

    int64_t hits = std::min(std::exchange(game.Kept("hits")[0], -1), marks);
    if (hits >= 0) {
      std::ranges::stable_partition(pool, isMarked);
      pool.erase(pool.begin() + hits, pool.begin() + marks);
    }
    pool.resize(kDrawn);
    Numbers drawn = Shuffled(game, std::move(pool));
    if (int64_t last = std::exchange(game.Kept("specialHits")[0], -1); last >= 0)
      for (int i = 0; i < 2; ++i) Arrange(game, drawn, kDrawn - 1 - i, i < last);
    return drawn;
  }

  static slots::Pay PayFor(SlotGame& game, int64_t hits) {
    // In tenths of the bet, for 4 to 10 marks, by the number of marks that are missed.
    constexpr int kPays[][kMostMarks + 1] = {{400, 70, 10},
                                             {500, 100, 20, 10},
                                             {800, 200, 50, 20},
                                             {1500, 400, 130, 30, 10},
                                             {0, 700, 150, 40, 20, 10},
                                             {0, 1000, 300, 100, 30, 15},
                                             {0, 2000, 500, 250, 70, 20, 10}};
    int marks = static_cast<int>(game.Kept("marks").size());
    if (int grade = kMostMarks - marks; hits == marks && grade <= 2)
      return {.pay = game.WinJackpot(grade), .jp = grade};
    return {.pay = game.TotalBet() * kPays[marks - kFewestMarks][marks - hits] / 10};
  }

  Numbers Extras(SlotGame& game, const Round& round) const {
    constexpr int kListed = 10;
    Numbers byHeat = AllNumbers();
    std::ranges::stable_sort(byHeat, std::greater(),
                             [this](int64_t number) { return timesDrawn_[number]; });
    Numbers extras = game.Kept("marks");
    extras.resize(kMostMarks);
    auto add = [&](const auto& values) { std::ranges::copy(values, std::back_inserter(extras)); };
    add(round.freeNumbers);
    add(round.drawn);
    add(Numbers{round.hits, round.step, round.multiple});
    add(std::span(byHeat).first(kListed));
    add(Numbers(byHeat.rbegin(), byHeat.rbegin() + kListed));
    add(lastSpecials_);
    return extras;
  }

  std::array<int, kNumbers + 1> timesDrawn_{};
  std::array<int64_t, 10> lastSpecials_{};
};

// A win whose last ball hits is multiplied by its number of hits.
class MegaBallRules : public KenoRules {
  void Complete(SlotGame& game, const slots::SpinData&, Round& round) override {
    if (IsPlainWin(round))
      round.multiple = IsMarked(game, round.drawn.back()) ? static_cast<int>(round.hits) : 1;
  }
};

// The last ball, in free games each of the last two, quadruples a win if it hits. Free games come
// when all three free numbers are drawn.
class SuperBallRules : public KenoRules {
  void Complete(SlotGame& game, const slots::SpinData& spin, Round& round) override {
    size_t superBalls = game.NextSpinKind() == SlotGame::SpinKind::Free ? 2 : 1;
    if (IsPlainWin(round) && !spin.free_start)
      for (int64_t number : std::span(round.drawn).last(superBalls))
        if (IsMarked(game, number)) round.multiple = std::max(round.multiple, 1) * 4;

    // Only rounds bring free games, so the free numbers are chosen to suit the draw.
    Numbers unmarked = Shuffled(game, AllNumbers());
    std::erase_if(unmarked, [&](int64_t number) { return IsMarked(game, number); });
    auto isDrawn = [&](int64_t number) { return std::ranges::count(round.drawn, number) > 0; };
    if (round.winsFreeGames)
      std::ranges::stable_partition(unmarked, isDrawn);
    else
      std::iter_swap(unmarked.begin(), std::ranges::find_if_not(unmarked, isDrawn));
    std::copy_n(unmarked.begin(), round.freeNumbers.size(), round.freeNumbers.begin());
  }
};

// A win whose last ball hits brings free games. Their multiplier climbs with each retrigger.
class RaBallRules : public KenoRules {
  void Complete(SlotGame& game, const slots::SpinData& spin, Round& round) override {
    constexpr std::array kMultiples{2, 3, 5};
    // Only rounds bring free games, so other wins end on a miss.
    if (round.pay.pay > 0) Arrange(game, round.drawn, kDrawn - 1, round.winsFreeGames);
    if (spin.free_total == 0) return;
    if (round.winsFreeGames)
      step_ = spin.free_start ? 0 : std::min(step_ + 1, kMultiples.size() - 1);
    round.step = static_cast<int>(step_) + 1;
    round.multiple = kMultiples[step_];
  }

  size_t step_ = 0;
};

MACHINE_RULES("keno with mega ball", MegaBallRules)
MACHINE_RULES("keno with super balls", SuperBallRules)
MACHINE_RULES("keno with Ra ball", RaBallRules)

}  // namespace
}  // namespace client::practice
