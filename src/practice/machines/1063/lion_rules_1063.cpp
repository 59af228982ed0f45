// The lion with its coins, the pot, and the added wilds of machine 1063.
#include "practice/slots/machine_rules.h"

namespace client::practice {
namespace {

// Adds the lion's coins, the thrown wilds and the pot to a dealt spin. Spin builds fresh extras
// first, since DropCoins, ThrowWilds and FillPot write into them and into the pays. Kept values
// steer single outcomes and are cleared when taken. The pot and the kind of free games carry over
// from spin to spin.
class LionRules : public MachineRules {
 public:
  void Enter(SlotGame&, slots::EnterData& enter) override {
    coins_ = enter.direct_pays.value();
    if (!enter.extras) enter.extras = Numbers{wilds_ / kWildsPerLevel};
  }

  void Spin(SlotGame& game, slots::SpinData& spin) override {
    Numbers& extras = spin.extras.emplace(kExtras);
    bool isFree = game.NextSpinKind() == SlotGame::SpinKind::Free;
    if (spin.free_start) {
      game_ = Take(game, "game");
      // Finds the first segment with this total: 10 free spins give 2, not 3. A total the wheel
      // lacks would give 10, one past its end.
      extras[kFreeWheel] = std::ranges::find(kFreeSpins, spin.free_total) - kFreeSpins.begin();
    }
    extras[kGame] = isFree || spin.free_start ? game_ : 0;
    extras[kRows] = kBaseRows;

    // In a free game a lion in the lowest row is enough; a plain spin needs all of it.
    auto isLion = [&](int row) {
      // Looks at the first column, rows counted from the bottom: in 15 cells, row 0 is cell 10 and
      // row 2 is cell 0.
      return spin.syms[spin.syms.size() - kColumns * (row + 1)] == kLion;
    };
    extras[kLionKind] = Take(game, "lion");
    if (isFree ? game_ == kMoreLions && isLion(0)
               : game.RoundName().empty() && isLion(0) && isLion(kBaseRows - 1))
      extras[kLionKind] = kAtOnce;
    if (extras[kLionKind] != 0) DropCoins(game, spin, isFree);
    if (isFree && game_ == kMoreWilds && game.Roll(3) > 0) ThrowWilds(game, spin);
    if (!isFree && extras[kLionKind] != kAtOnce) FillPot(game, spin);
    extras[kPotLevel] = wilds_ / kWildsPerLevel;
  }

 private:
  // Slots without a name stay 0. The coins have 30 slots, 9 to 38, enough for six rows of five; a
  // seventh row would run into kGame.
  enum {
    kPotLevel,
    kPotBursts,
    kJackpotWheel,
    kLionKind = 4,
    kCoins = 9,
    kGame = 39,
    kRows,
    kWildCells,
    kFreeWheel,
    kExtras
  };
  static constexpr int kAtOnce = 1, kMoreLions = 1, kMoreWilds = 2;
  static constexpr int kColumns = 5, kBaseRows = 3, kWild = 11, kLion = 21;
  static constexpr int kWildsPerLevel = 15, kFullPot = 4 * kWildsPerLevel;
  // By the segments of the two wheels.
  static constexpr std::array kFreeSpins{12, 12, 10, 10, 8, 8, 6, 6, 5, 5};
  static constexpr std::array kGrades{3, 2, 3, 1, 3, 2, 3, 0, 3, 2};

  static int64_t Take(SlotGame& game, std::string_view name) {
    return std::exchange(game.Kept(name)[0], 0);
  }

  void DropCoins(SlotGame& game, slots::SpinData& spin, bool isFree) const {
    Numbers& extras = *spin.extras;
    int64_t rows = Take(game, "rows"), percent = Take(game, "coins"), credits = 0;
    if (isFree) extras[kRows] = rows > 0 ? rows : kBaseRows + game.Roll(4);
    auto active = std::span(spin.syms).last(extras[kRows] * kColumns);
    for (size_t cell = 0; cell < active.size(); ++cell) {
      if (cell % kColumns == 0) continue;
      int id = active[cell], kinds = static_cast<int>(coins_.syms.size());
      if (coins_.GetPay(id) == 0) {
        if (game.Roll(100) >= (percent > 0 ? percent : 30)) continue;
        // The lower of two rolls favours the front of the list: of 10 coins the first comes up 19
        // times in 100, the last once.
        id = coins_.syms[std::min(game.Roll(kinds), game.Roll(kinds))];
      }
      extras[kCoins + cell] = id;
      credits += coins_.GetPay(id);
    }
    if (extras[kLionKind] == kAtOnce) spin.pays.clear();  // the lion breaks every line
    spin.pays.push_back({.pay = credits * game.Reels().LineBet(game.TotalBet()), .feature = 1});
  }

  static void ThrowWilds(SlotGame& game, slots::SpinData& spin) {
    ReelSet::Grid covered = spin.syms;
    for (int left = 2 + game.Roll(3); left > 0; --left) {
      // Two throws may land on one cell, so fewer wilds than throws can show. spin.syms keeps the
      // dealt symbols; the mask tells where the wilds lie.
      size_t cell = covered.size() - 1 - game.Roll(kColumns * kBaseRows);
      covered[cell] = kWild;
      (*spin.extras)[kWildCells] |= int64_t{1} << cell;
    }
    spin.pays = game.Reels().Wins(covered, game.TotalBet());
  }

  void FillPot(SlotGame& game, slots::SpinData& spin) {
    int64_t wilds = std::ranges::count(spin.syms, kWild), segment = Take(game, "jackpot") - 1;
    // Tests the pot before this spin's wilds go in, so the spin that fills it to 60 cannot burst
    // it by chance. Seven segments leave out the eighth, the one of grade 0.
    if (game.RoundName().empty() && wilds > 0 && wilds_ == kFullPot)
      segment = game.Roll(7);  // short of the Grand
    wilds_ = std::min<int64_t>(wilds_ + wilds, kFullPot);
    if (segment < 0) return;
    wilds_ = 0;
    (*spin.extras)[kPotBursts] = 1;
    (*spin.extras)[kJackpotWheel] = segment;
    int grade = kGrades.at(segment);
    spin.pays.push_back({.pay = game.WinJackpot(grade), .jp = grade});
  }

  slots::DirectPayData coins_;
  int64_t wilds_ = 0;  // in the pot
  int64_t game_ = 0;   // the kind of the free games under way
};

MACHINE_RULES("lion", LionRules)

}  // namespace
}  // namespace client::practice
