// The pot with its two picks, the jackpots by count, and the reel sets of machine 1065.
#include "practice/slots/machine_rules.h"

namespace client::practice {
namespace {

// Runs a pot bonus and free games on one extras list that outlives the spin. Spins with a single
// grid gather wilds, and once FillPot sets a mode, Special takes two picks in order: the first
// reveals the mode, the second pays the jackpots and empties the pot. The start of free games
// turns a wheel for the wild columns; spins with several reel sets use them, and Collect opens
// more sets as jackpot symbols land.
class PickPotRules : public MachineRules {
 public:
  void Enter(SlotGame&, slots::EnterData& enter) override { enter.extras = extras_; }

  void Spin(SlotGame& game, slots::SpinData& spin) override {
    if (spin.multi_result) {
      PlayReelSets(game, spin);
    } else {
      FillPot(game, spin);
      PayJackpot(game, std::ranges::count(spin.syms, kJackpotSymbol), spin.syms, spin.pays);
      if (spin.free_start) TurnWheel(game);
    }
    spin.extras = extras_;
  }

  bool Special(SlotGame& game, slots::SpecialData& answer) override {
    if (!game.AwaitsSpecial()) return false;
    if (answer.act != (extras_[kMode] == 0 ? "superPick" : "jackpotPick")) return false;
    // A zero in extras_[kMode] marks the first pick, so mode_ must not be 0 here, or the second
    // pick would not be accepted. FillPot sees to that by awaiting a special only when mode_ is
    // set.
    bool isFirstBoard = std::exchange(extras_[kMode], mode_) == 0;
    answer.extras = extras_;
    if (isFirstBoard) return true;
    // Writes to the answer's copy only, which still shows the pot as it was while extras_ is
    // cleared below.
    PickJackpots(game, answer.extras);
    extras_[kPot] = extras_[kTrigger] = extras_[kMode] = wilds_ = 0;
    game.AwaitSpecial(false);
    return true;
  }

 private:
  enum {
    kPot,
    kTrigger,
    kMode,
    kFirst,
    kSecond = 6,
    kUpgrades = 9,
    kCount = 14,
    kWheel,
    kOpen,
    kNeeds
  };
  enum { kRemove = 1, kUpgrade, kDouble };
  static constexpr int kExtras = 20, kWild = 11, kJackpotSymbol = 21, kSets = 4, kColumns = 5;
  static constexpr int kLowest = 5, kHighest = 9, kWildsPerStep = 12, kFullPot = 5;
  static constexpr int kSpinsPerSet = 3, kAllWild = 4;
  static constexpr std::array kNeedsAtStart{4, 9, 20};
  static constexpr std::array<std::string_view, 8> kWildReels{"01010", "01001", "01011", "10110",
                                                              "11111", "00100", "00001", "11010"};

  void FillPot(SlotGame& game, const slots::SpinData& spin) {
    int64_t wilds = std::ranges::count(spin.syms, kWild);
    wilds_ += wilds;
    mode_ = std::exchange(game.Kept("pick")[0], 0);
    // wilds_ runs on past 60 although the level shown stops at 5. The roll needs 61 or more, this
    // spin's wilds included: 59 plus 2 is enough.
    if (game.RoundName().empty() && wilds > 0 && wilds_ > kFullPot * kWildsPerStep)
      mode_ = 1 + game.Roll(4);
    extras_[kPot] = std::min<int64_t>(wilds_ / kWildsPerStep, kFullPot);
    extras_[kTrigger] = mode_ != 0;
    game.AwaitSpecial(mode_ != 0);
  }

  void PickJackpots(SlotGame& game, Numbers& answer) const {
    int factor = mode_ == kUpgrade ? 2 : 1;
    for (int i = 0; i <= kHighest - kLowest; ++i)
      answer[kUpgrades + i] = factor * game.Jackpot(kHighest - kLowest - i);
    auto win = [&](int at, int jackpot) {
      answer[at] = jackpot;
      answer[at + 1] = factor * game.WinJackpot(kHighest - jackpot);
      answer[at + 2] = game.Jackpot(kHighest - jackpot);
      game.Pay(answer[at + 1]);
    };
    // The lower of two rolls from 0 to 2 is 0 five times in nine, 1 three times and 2 once. A pick
    // thus gives 5 to 7, or 6 to 8 with kRemove, and 9 stays out of reach even for the second win
    // of kDouble.
    int jackpot = kLowest + (mode_ == kRemove) + std::min(game.Roll(3), game.Roll(3));
    win(kFirst, jackpot);
    if (mode_ == kDouble) win(kSecond, jackpot + 1);
  }

  void PayJackpot(SlotGame& game, int64_t count, const ReelSet::Grid& grid,
                  std::vector<slots::Pay>& pays) {
    extras_[kCount] = count;
    if (count < kLowest) return;
    ReelSet::Line cells;
    for (int cell = 0; cell < std::ssize(grid); ++cell)
      if (grid[cell] == kJackpotSymbol) cells.push_back(cell);
    int grade = kHighest - static_cast<int>(std::min<int64_t>(count, kHighest));
    pays.push_back({.pos = ReelSet::Mask(cells), .pay = game.WinJackpot(grade), .jp = grade});
  }

  void TurnWheel(SlotGame& game) {
    int64_t segment = std::exchange(game.Kept("wheel")[0], 0) - 1;
    // The kept value counts from 1, so a 5 there picks the all-wild segment, which the roll skips.
    if (segment < 0) do
        segment = game.Roll(kWildReels.size());
      while (segment == kAllWild);
    extras_[kWheel] = segment;
    extras_[kOpen] = 1;
    std::ranges::copy(kNeedsAtStart, extras_.begin() + kNeeds);
  }

  // A set that this spin opens pays already.
  void PlayReelSets(SlotGame& game, slots::SpinData& spin) {
    int64_t count = 0;
    for (int set = 0; slots::MachineData & grid : *spin.multi_result) {
      for (size_t cell = 0; cell < grid.syms.size(); ++cell)
        if (kWildReels.at(extras_[kWheel])[cell % kColumns] == '1') grid.syms[cell] = kWild;
      grid.pays.clear();
      if (set++ >= extras_[kOpen]) continue;
      grid.pays = game.Reels().Wins(grid.syms, game.TotalBet());
      for (int64_t left = std::ranges::count(grid.syms, kJackpotSymbol); left > 0; --left, ++count)
        Collect(spin);
    }
    slots::MachineData& first = spin.multi_result->front();
    PayJackpot(game, count, first.syms, first.pays);
    spin.syms = first.syms;
  }

  void Collect(slots::SpinData& spin) {
    if (extras_[kOpen] == kSets) return;
    // The needs are totals from the start and fall together, so sets open after 4, 9 and 20
    // symbols. By the ninth symbol the first need stands at -5; only the need of the next set is
    // tested.
    for (int at = kNeeds; at < kExtras; ++at) --extras_[at];
    if (extras_[kNeeds + extras_[kOpen] - 1] > 0) return;
    ++extras_[kOpen];
    spin.free_total += kSpinsPerSet;
    spin.free_remained += kSpinsPerSet;
  }

  Numbers extras_ = Numbers(kExtras);  // for a player who comes back
  int64_t wilds_ = 0;                  // in the pot
  int64_t mode_ = 0;                   // of the bonus under way
};

MACHINE_RULES("pickPot", PickPotRules)

}  // namespace
}  // namespace client::practice
