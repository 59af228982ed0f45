// The operator's clock for machine 1010, and the stacked wilds of its golden time.
#include "practice/slots/machine_rules.h"
#include "practice/slots/slot_game.h"

namespace client::practice {
namespace {

class GoldenTimeRules : public MachineRules {
 public:
  void Enter(SlotGame&, slots::EnterData&) override { lastPaidSpin_.reset(); }

  void Spin(SlotGame& game, slots::SpinData& spin) override {
    int64_t& time = game.Kept("time")[0];
    bool isFree = spin.free_total > 0;
    if (lastPaidSpin_)  // the clock pauses after a minute without a spin
      time += std::min(static_cast<int64_t>((Clock::Real() - *lastPaidSpin_) * 1000), kMinute);
    time %= kHour;
    lastPaidSpin_ = isFree ? std::nullopt : std::optional(Clock::Real());

    int64_t scatters = isFree ? 0 : std::ranges::count(spin.syms, kScatter);
    int64_t stackedReel = spin.extras->at(2);
    bool stacks = time >= kSuperGolden || (time >= kGolden && game.Roll(2) == 0);
    if (stacks && game.RoundName().empty()) stackedReel = StackWilds(game, spin);
    spin.extras = {{time, scatters, stackedReel}};

    // The minutes show in the next answer. They don't reach into the next golden period.
    int64_t limit = time < kGolden ? kGolden : time < kSuperGolden ? kSuperGolden : 2 * kHour;
    time = std::min(time + scatters * kMinute, limit) % kHour;
  }

 private:
  static constexpr int64_t kMinute = 60'000, kHour = 60 * kMinute;
  static constexpr int64_t kGolden = 40 * kMinute, kSuperGolden = 50 * kMinute;
  static constexpr int kWild = 10, kScatter = 11;

  static int StackWilds(SlotGame& game, slots::SpinData& spin) {
    const ReelSet& reels = game.Reels();
    int reel = game.Roll(reels.columns);
    for (int cell = reel; cell < reels.Cells(); cell += reels.columns) spin.syms[cell] = kWild;
    spin.pays = reels.Wins(spin.syms, game.TotalBet());
    return reel;
  }

  std::optional<double> lastPaidSpin_;  // none while the clock stands
};

MACHINE_RULES("golden time", GoldenTimeRules)

}  // namespace
}  // namespace client::practice
