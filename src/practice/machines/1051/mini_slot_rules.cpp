// Machine 1051. These rules count the spins of the mini slots, fill the gauge, and write the
// extras.
#include "practice/slots/machine_rules.h"

namespace client::practice {
namespace {

class MiniSlotRules : public MachineRules {
 public:
  void Enter(SlotGame& game, slots::EnterData& enter) override { enter.extras = Extras(game); }
  void Bet(SlotGame& game, slots::BetData& bet) override { bet.extras = Extras(game); }

  void Spin(SlotGame& game, slots::SpinData& spin) override {
    bool isMini = game.NextSpinKind() == SlotGame::SpinKind::Respin;
    if (isMini && Next() < kMiniSlots) --spinsLeft_[Next()];
    if (spin.respin_start)
      for (size_t cell = 0; cell < spin.syms.size(); ++cell)
        spinsLeft_[cell % kMiniSlots] += spin.syms[cell] == kDiamond;

    int64_t& gauge = game.Kept("gauge")[0];
    if (spin.free_start && game.TotalBet() >= game.Machine().bets.at(kUnlockingBet))
      gauge = std::min(gauge + 1, kFullGauge);
    Numbers extras = Extras(game);
    if (isMini && spin.respin == 0) extras[kNext] = -1;
    // The last answer of a super bonus still has its average bet, beside the empty gauge.
    if (gauge == kFullGauge && spin.free_remained == 0 && spin.respin == 0)
      gauge = extras[kGauge] = 0;
    spin.extras = std::move(extras);
  }

 private:
  static constexpr size_t kMiniSlots = 5, kUnlockingBet = 1;
  static constexpr int kDiamond = 12;
  static constexpr int64_t kFullGauge = 10;
  static constexpr std::array<int64_t, kMiniSlots> kJackpotsInBets{20, 40, 60, 80, 100};
  // Places in the extras.
  static constexpr size_t kGauge = 0, kNext = 1, kSpinsLeft = 2, kUnlock = 7, kAverageBet = 8,
                          kJackpots = 9, kExtras = 14;

  // The mini slot that spins next; past the last if none does.
  size_t Next() const {
    return static_cast<size_t>(std::ranges::find_if(spinsLeft_, std::identity()) -
                               spinsLeft_.begin());
  }

  Numbers Extras(SlotGame& game) const {
    Numbers extras(kExtras);
    extras[kGauge] = game.Kept("gauge")[0];
    extras[kNext] = Next() < kMiniSlots ? static_cast<int64_t>(Next()) + 1 : 0;
    extras[kUnlock] = kUnlockingBet;
    extras[kAverageBet] = extras[kGauge] == kFullGauge ? game.TotalBet() : 0;
    for (size_t i = 0; i < kMiniSlots; ++i) {
      extras[kSpinsLeft + i] = spinsLeft_[i];
      extras[kJackpots + i] = kJackpotsInBets[i] * game.TotalBet();
    }
    return extras;
  }

  std::array<int, kMiniSlots> spinsLeft_{};
};

MACHINE_RULES("miniSlots", MiniSlotRules)

}  // namespace
}  // namespace client::practice
