// The goldbar collections of machine 1041, for each bet, and its stars.
#include "practice/slots/machine_rules.h"
#include "practice/slots/slot_game.h"

namespace client::practice {
namespace {

// Each reel has a goldbar count and a counter. Filling the count to 3 sets the counter to 3, the
// next three spins can turn the reel golden, and the spin after those empties the count.
class GoldbarRules : public MachineRules {
 public:
  void Enter(SlotGame& game, slots::EnterData& enter) override { enter.extras = Extras(game); }
  void Bet(SlotGame& game, slots::BetData& bet) override { bet.extras = Extras(game); }

  void Spin(SlotGame& game, slots::SpinData& spin) override {
    bool hasGoldenReels = false;
    // The |= doesn't short-circuit, so Collect runs for every reel even after one has turned
    // golden.
    for (size_t reel = 0; reel < kReels; ++reel) hasGoldenReels |= Collect(game, spin.syms, reel);
    if (hasGoldenReels) spin.pays = game.Reels().Wins(spin.syms, game.TotalBet());

    int64_t& stars = game.Kept("stars")[0];
    if (spin.free_start) stars = std::min(stars + 1, kMostStars);
    // A full set of stars lasts until the series of free games ends. The extras are built
    // afterwards, so that last answer already shows 0.
    if (spin.free_total > 0 && spin.free_remained == 0 && stars == kMostStars) stars = 0;
    spin.extras = Extras(game);
  }

 private:
  static constexpr size_t kReels = 5;
  static constexpr int64_t kMostStars = 10, kFull = 3;
  static constexpr int kScatter = 13, kGoldbars[] = {14, 15, 16}, kGoldenStack[] = {27, 28, 18};

  // Moves the reel's counter on and adds its goldbars. Returns whether it has turned it golden.
  static bool Collect(SlotGame& game, std::vector<int>& syms, size_t reel) {
    int64_t& goldbars = game.Kept("goldbars")[reel];
    int64_t& counter = game.Kept("counters")[reel];
    bool isGolden = counter > 0;
    // The counter goes 3, 2, 1, 0 and then rests at -1. Only the step below 0 clears the goldbars,
    // before this spin's own are added.
    if (counter >= 0 && --counter < 0) goldbars = 0;

    int64_t landed = 0;
    for (size_t cell = reel; cell < syms.size(); cell += kReels) {
      // Symbols 14, 15 and 16 are worth 1, 2 and 3 goldbars.
      if (std::ranges::count(kGoldbars, syms[cell]) > 0) landed += syms[cell] - kGoldbars[0] + 1;
      if (landed > 0 || syms[cell] == kScatter) isGolden = false;  // these stay in sight
    }
    goldbars = std::min(goldbars + landed, kFull);
    // Goldbars that land on a reel that is still full start its three spins again.
    if (landed > 0 && goldbars == kFull) counter = kFull;
    for (size_t row = 0; isGolden && row < std::size(kGoldenStack); ++row)
      syms[reel + row * kReels] = kGoldenStack[row];
    return isGolden;
  }

  static Numbers Extras(SlotGame& game) {
    Numbers extras;
    for (const char* name : {"stars", "goldbars", "counters"})
      std::ranges::copy(game.Kept(name), std::back_inserter(extras));
    return extras;
  }
};

MACHINE_RULES("goldbars", GoldbarRules)

}  // namespace
}  // namespace client::practice
