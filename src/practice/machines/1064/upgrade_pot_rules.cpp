// Machine 1064: counts wilds into the pot and pays it, and keeps the lock rows of the free spins.
#include "practice/slots/machine_rules.h"

namespace client::practice {
namespace {

// Carries two counts across spins: wilds that fill a pot, and unlock symbols that open rows. A
// paid spin restores the locks; any other goes through PlayOpenRows, which replaces the pays, so
// the pot prize has to be added after it. Extras then reports the locks, the pot level and what
// one upgrade is worth for each grade.
class UpgradePotRules : public MachineRules {
 public:
  void Enter(SlotGame& game, slots::EnterData& enter) override { enter.extras = Extras(game); }

  void Spin(SlotGame& game, slots::SpinData& spin) override {
    if (game.NextSpinKind() == SlotGame::SpinKind::Paid)
      locks_ = kLocks;
    else
      PlayOpenRows(game, spin);

    int64_t& wilds = game.Kept("wilds")[0];
    wilds = std::min<int64_t>(wilds + std::ranges::count(spin.syms, kWild), kFullPot);
    // Takes the prize once: the {-1, 0} left behind means no win on the next spin unless a new
    // prize is set. Grade 0 is a win too, hence the test for >= 0.
    Numbers prize = std::exchange(game.Kept("prize"), {-1, 0});
    int grade = static_cast<int>(prize.at(0));
    int64_t upgrades = prize.at(1);
    if (grade >= 0) {
      wilds = 0;
      int64_t pay = game.WinJackpot(grade) + upgrades * AddValue(game, grade);
      spin.pays.push_back({.pay = pay, .jp = grade, .feature = 1});
    }
    spin.extras = Extras(game, grade >= 0, upgrades);
  }

 private:
  static constexpr int kWild = 10, kUnlock = 21, kColumns = 5, kGrades = 5;
  static constexpr int kWildsPerLevel = 10, kFullPot = 40;
  using Locks = std::array<int64_t, 5>;  // the unlock symbols that each row needs, from the top
  static constexpr Locks kLocks{10, 8, 6, 4, 2};

  static int64_t AddValue(SlotGame& game, int grade) {
    return game.TotalBet() * game.Machine().jackpots.at(grade) / 5;
  }

  // Rows that stay locked after this spin's unlock symbols pay nothing.
  void PlayOpenRows(SlotGame& game, slots::SpinData& spin) {
    int64_t landed = std::ranges::count(spin.syms, kUnlock);
    ReelSet::Grid open = spin.syms;
    for (size_t row = 0; row < locks_.size(); ++row) {
      // Each unlock symbol counts for all rows at once: three of them turn 10, 8, 6, 4, 2 into 7,
      // 5, 3, 1, 0, and the bottom row pays in this same spin.
      locks_[row] = std::max<int64_t>(locks_[row] - landed, 0);
      if (locks_[row] > 0) std::ranges::fill(std::span(open).subspan(row * kColumns, kColumns), 0);
    }
    spin.pays = game.Reels().Wins(open, game.TotalBet());
  }

  Numbers Extras(SlotGame& game, bool isPotWon = false, int64_t upgrades = 0) const {
    Numbers extras(locks_.begin(), locks_.end());
    extras.insert(extras.end(), {std::ranges::count(locks_, 0),
                                 game.Kept("wilds")[0] / kWildsPerLevel, upgrades, isPotWon});
    for (int grade = 0; grade < kGrades; ++grade) extras.push_back(AddValue(game, grade));
    return extras;
  }

  Locks locks_ = kLocks;
};
MACHINE_RULES("upgradePot", UpgradePotRules)

}  // namespace
}  // namespace client::practice
