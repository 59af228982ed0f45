// Machine 1052. Rounds state the grids alone: these rules keep the link symbols that have landed,
// pay them at the end of a link game, fill the gauge, and write the extras.
#include "practice/slots/machine_rules.h"

namespace client::practice {
namespace {

class StickyLinkRules : public MachineRules {
 public:
  void Enter(SlotGame& game, slots::EnterData& enter) override { enter.extras = AtRest(game); }
  void Bet(SlotGame& game, slots::BetData& bet) override { bet.extras = AtRest(game); }

  void Spin(SlotGame& game, slots::SpinData& spin) override {
    SlotGame::SpinKind kind = game.NextSpinKind();
    Numbers extras(kExtras);
    if (kind == SlotGame::SpinKind::Paid) {
      SpinBaseGame(game, spin, extras);
    } else {
      DropCoveredWins(board_, spin);
      AddLanded(game, spin.syms, board_);
    }
    WriteGame(game, extras);

    if (kind == SlotGame::SpinKind::Link ? spin.link_respin == 0 : IsFull(board_, spin))
      PayBoard(game, spin, extras);
    if (spin.link_respin == 0 && spin.free_remained == 0) EndFeature(game);
    spin.extras = std::move(extras);
  }

 private:
  static constexpr int kCells = 20, kBaseCells = 15, kGoal = 30, kBadge = 3, kWild = 10;
  // Places in the extras.
  static constexpr int kBasePays = 15, kPoints = 30, kWedges = 33, kAverageBet = 35, kLinkPays = 37,
                       kJackpots = 57, kWheels = 77, kBaseGrid = 97, kExtras = 112;
  // Six coins and five jackpots, the same again with a badge, and the wheel with and without one.
  static constexpr int kFirstCoin = 11, kFirstHeld = 22, kHeldWheel = 33, kLooseWheel = 34;
  static constexpr std::array<int64_t, 6> kCoinPercents{50, 100, 200, 500, 1000, 2500};
  static constexpr int64_t kWheelPay = -6;

  using Board = std::array<int64_t, kCells>;  // what each cell pays
  struct HeldSymbols {
    Board pays{};
    int badge = 0;
  };

  static int64_t PayOf(int symbol, int64_t bet) {
    if (symbol < kFirstCoin || symbol > kLooseWheel) return 0;
    if (symbol >= kHeldWheel) return kWheelPay;
    int rank = (symbol - kFirstCoin) % (kFirstHeld - kFirstCoin);
    int coins = static_cast<int>(kCoinPercents.size());
    return rank < coins ? bet * kCoinPercents[rank] / 100 : coins - 1 - rank;
  }

  static bool IsFull(const Board& board, const slots::SpinData& spin) {
    return std::ranges::count(board, 0) == kCells - std::ssize(spin.syms);
  }

  static void AddLanded(SlotGame& game, const std::vector<int>& syms, Board& board) {
    for (size_t cell = 0; cell < std::min(syms.size(), board.size()); ++cell)
      if (board[cell] == 0) board[cell] = PayOf(syms[cell], game.TotalBet());
  }

  static void DropCoveredWins(const Board& board, slots::SpinData& spin) {
    int64_t covered = 0;
    for (size_t cell = 0; cell < board.size(); ++cell) covered |= int64_t{board[cell] != 0} << cell;
    std::erase_if(spin.pays, [covered](const slots::Pay& pay) { return (pay.pos & covered) != 0; });
  }

  static void WriteBaseCells(const HeldSymbols& held, const Board& shown, Numbers& extras) {
    for (size_t cell = 0; cell < kBaseCells; ++cell) {
      extras[cell] = held.pays[cell] != 0 ? held.badge : 0;
      extras[kBasePays + cell] = shown[cell];
    }
  }

  void SpinBaseGame(SlotGame& game, slots::SpinData& spin, Numbers& extras) {
    HeldSymbols& held = held_[game.TotalBet()];
    if (--held.badge <= 0) held = {};
    DropCoveredWins(held.pays, spin);
    Board shown = held.pays;
    AddLanded(game, spin.syms, shown);
    for (size_t cell = 0; cell < kBaseCells; ++cell) {
      if (spin.syms.at(cell) < kFirstHeld || spin.syms[cell] > kHeldWheel) continue;
      held.pays[cell] = shown[cell];
      held.badge = kBadge;
    }
    WriteBaseCells(held, shown, extras);
    CollectWilds(game, spin);

    // A feature takes over what the grid shows.
    if (spin.link_respin == 0 && spin.free_total == 0 && !IsFull(shown, spin)) return;
    board_ = shown;
    baseGrid_ = spin.syms;
    held = {};
  }

  // The lowest bet leaves the gauge locked. The round "super" adds the last point itself.
  static void CollectWilds(SlotGame& game, const slots::SpinData& spin) {
    int64_t& points = game.Kept("points")[0];
    if (game.TotalBet() == game.Machine().bets.front() || points >= kGoal) return;
    points = std::min<int64_t>(points + std::ranges::count(spin.syms, kWild), kGoal - 1);
    if (points == kGoal - 1) game.DealNext("super");
  }

  void WriteGame(SlotGame& game, Numbers& extras) const {
    extras[kPoints] = game.Kept("points")[0];
    extras[kPoints + 1] = kGoal;
    std::ranges::copy(game.Kept("wedges"), extras.begin() + kWedges);
    extras[kAverageBet] = game.TotalBet();
    extras[kAverageBet + 1] = 1;
    std::ranges::copy(board_, extras.begin() + kLinkPays);
    std::ranges::copy(baseGrid_, extras.begin() + kBaseGrid);
  }

  // The wheel symbols take their results in turn from the kept list "wheels".
  void PayBoard(SlotGame& game, slots::SpinData& spin, Numbers& extras) {
    const Numbers& wheels = game.Kept("wheels");
    int64_t total = 0;
    for (size_t cell = 0, wheel = 0; int64_t pay : std::exchange(board_, {})) {
      if (pay == kWheelPay) pay = extras[kWheels + cell] = wheels[wheel++ % wheels.size()];
      if (pay < 0) pay = extras[kJackpots + cell] = game.WinJackpot(static_cast<int>(-pay - 1));
      total += pay;
      ++cell;
    }
    spin.pays.push_back({.pay = total, .feature = 1});
  }

  void EndFeature(SlotGame& game) {
    board_ = {};
    baseGrid_.clear();
    if (game.Kept("wedges")[1] == 0) return;
    game.Kept("wedges") = {0, 0};
    game.Kept("points") = {0};
  }

  Numbers AtRest(SlotGame& game) {
    Numbers extras(kExtras);
    const HeldSymbols& held = held_[game.TotalBet()];
    WriteBaseCells(held, held.pays, extras);
    WriteGame(game, extras);
    return extras;
  }

  std::map<int64_t, HeldSymbols> held_;  // in the base game, by bet
  Board board_{};                        // of the running feature
  std::vector<int> baseGrid_;            // that has started it
};

MACHINE_RULES("stickyLink", StickyLinkRules)

}  // namespace
}  // namespace client::practice
