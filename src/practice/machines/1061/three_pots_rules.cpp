// Machine 1061. Rounds state the grids alone: these rules fill the pots and the gauge, keep the
// link board with its lock rows and upgrades, pay it at the end, and write the extras.
#include "practice/slots/machine_rules.h"

namespace client::practice {
namespace {

// Runs a base game that fills pots and a link game on a board of eight rows, whose upper four
// start locked. A base spin that starts the link game places its coins in the lower four rows and
// freezes the jackpots. Link spins then hold what lands, count down the locks and spread upgrades.
// The last one pays the open cells, and Spin writes the extras between PayBoard and EndLink, so
// that the answer still shows the board that EndLink wipes.
class ThreePotsRules : public MachineRules {
 public:
  void Enter(SlotGame& game, slots::EnterData& enter) override {
    if (!game.IsInFeature()) enter.extras = Extras(game);
  }

  void Bet(SlotGame& game, slots::BetData& bet) override {
    if (game.IsInFeature()) bet.progs = link_.jackpots;
  }

  void Spin(SlotGame& game, slots::SpinData& spin) override {
    bool isLinkSpin = game.NextSpinKind() == SlotGame::SpinKind::Link;
    bool endsLink = isLinkSpin && spin.link_respin == 0;
    isLinkSpin ? SpinLink(game, spin) : SpinBaseGame(game, spin);
    if (endsLink) PayBoard(game, spin);
    spin.extras = Extras(game);
    spin.progs = link_.jackpots;
    if (endsLink) EndLink(game);
  }

 private:
  static constexpr int kColumns = 5, kCells = 40, kFirstBaseCell = 20, kGrades = 5;
  static constexpr int kFirstCoin = 21, kGrand = 29, kWheel = 34, kUnlock = 35, kUpgrade = 36;
  // One id names both a pot and a coin: 83 is 42 above the first, so 42 / 20 gives pot 2 and 42 %
  // 20 gives coin 21 + 2 = 23. kBluePot is the bit of pot 2.
  static constexpr int kFirstPotSymbol = 41, kIdsPerPot = 20, kBluePot = 4;
  static constexpr int kUpgradeCoin = 22, kUnlockCoin = 22, kUnlockSteps = 3;
  static constexpr int kSymbolsPerLevel = 8, kTopLevel = 4, kFullGauge = 10;
  static constexpr std::array<int64_t, 8> kCoinPercents{50, 100, 200, 300, 500, 1000, 2000, 2500};

  struct Cell {
    int symbol = 0;
    int paysAs = 0;  // the coin or jackpot symbol that it stands for
    int64_t upgrade = 0, result = 0;
    bool upgradesNow = false;
  };
  struct Link {
    int pots = 0;
    std::array<Cell, kCells> cells{};
    std::array<int64_t, 4> locks{12, 9, 6, 3};  // from the top row down
    size_t wheels = 0;
    Numbers jackpots;  // they stand still during the game
  };

  static int64_t CoinValue(SlotGame& game, int id) {
    return game.TotalBet() * kCoinPercents.at(id - kFirstCoin) / 100;
  }
  Cell& At(int cell) { return link_.cells.at(cell); }
  bool IsOpen(int cell) const {
    return cell >= kFirstBaseCell || link_.locks[cell / kColumns] == 0;
  }

  // Each wheel takes the next kept result and starts over at the end of the list; the position
  // returns to 0 with the next link game.
  void Hold(SlotGame& game, int cell, int symbol) {
    const Numbers& wheels = game.Kept("wheels");
    int paysAs = symbol == kUnlock ? kUnlockCoin : symbol;
    if (symbol == kWheel) paysAs = static_cast<int>(wheels[link_.wheels++ % wheels.size()]);
    At(cell) = {.symbol = symbol, .paysAs = paysAs};
  }

  void SpinBaseGame(SlotGame& game, const slots::SpinData& spin) {
    bool startsLink = spin.link_respin > 0;
    // The 20 symbols of a base spin belong to cells 20 to 39, below the lockable rows.
    for (int cell = kFirstBaseCell; int symbol : spin.syms) {
      if (int rank = symbol - kFirstPotSymbol; rank >= 0) {
        ++potSymbols_.at(rank / kIdsPerPot);
        if (startsLink) link_.pots |= 1 << (rank / kIdsPerPot);
        if (startsLink) Hold(game, cell, kFirstCoin + rank % kIdsPerPot);
      }
      ++cell;
    }
    if (!startsLink) return;
    // Sets all four locks to 0, which opens the rows at once; the defaults of 12, 9, 6 and 3 come
    // back when EndLink resets link_.
    if (link_.pots & kBluePot) link_.locks = {};
    for (int grade = 0; grade < kGrades; ++grade) link_.jackpots.push_back(game.Jackpot(grade));
    // The lowest bet leaves the gauge locked. The round "super" adds the last step itself.
    int64_t& gauge = game.Kept("gauge")[0];
    if (game.TotalBet() == game.Machine().bets.front() || gauge >= kFullGauge) return;
    // Stops at 9 and asks for "super", also when the gauge already stood at 9.
    gauge = std::min<int64_t>(gauge + 1, kFullGauge - 1);
    if (gauge == kFullGauge - 1) game.DealNext("super");
  }

  void SpinLink(SlotGame& game, slots::SpinData& spin) {
    int64_t steps = 0;
    for (int cell = 0; cell < kCells; ++cell) {
      int& symbol = spin.syms.at(cell);
      // An upgrade works only where it lands on an empty cell. It is not held, so the cell is free
      // again on the next spin.
      At(cell).upgradesNow = At(cell).symbol == 0 && symbol == kUpgrade;
      if (At(cell).symbol != 0) {
        symbol = At(cell).symbol;
      } else if (symbol < kFirstCoin) {
        symbol = 1 + game.Roll(10);
      } else if (symbol != kUpgrade) {
        // Symbols are held in locked rows too, but there they give no steps until their row opens.
        Hold(game, cell, symbol);
        if (IsOpen(cell)) steps += symbol == kUnlock ? kUnlockSteps : 1;
      }
    }
    CountDownLocks(steps);
    // Needs a second pass, since an upgrade must also reach symbols that landed in later cells.
    // Each upgrade has its own set, so two that touch the same group both add to it.
    for (int cell = 0; cell < kCells; ++cell) {
      std::set<int> reached;
      if (At(cell).upgradesNow) Connect(cell, reached);
      for (int each : reached) At(each).upgrade += CoinValue(game, kUpgradeCoin);
    }
  }

  // What a row holds when it opens counts towards the rows above it.
  void CountDownLocks(int64_t steps) {
    // Goes from the bottom row up. With locks of 12, 9, 6, 3 and 4 steps, the lowest row opens; if
    // it holds 2 symbols, 6 steps go on and open the next row as well. If that one is empty, the
    // others drop to 6 and 3.
    for (size_t row = link_.locks.size(); row-- > 0;) {
      int64_t& lock = link_.locks[row];
      if (lock == 0) continue;
      lock = std::max<int64_t>(lock - steps, 0);
      if (lock == 0)
        steps += std::ranges::count_if(std::span(link_.cells).subspan(row * kColumns, kColumns),
                                       [](const Cell& cell) { return cell.symbol != 0; });
    }
  }

  // Walks through held cells that share a side, not a corner. A cell already in the set is not
  // entered again, which ends the recursion.
  void Connect(int from, std::set<int>& reached) {
    for (int cell = 0; cell < kCells; ++cell) {
      int distance =
          std::abs(cell / kColumns - from / kColumns) + std::abs(cell % kColumns - from % kColumns);
      if (distance == 1 && At(cell).symbol != 0 && reached.insert(cell).second)
        Connect(cell, reached);
    }
  }

  void PayBoard(SlotGame& game, slots::SpinData& spin) {
    int64_t total = 0;
    for (int cell = 0; cell < kCells; ++cell) {
      Cell& held = At(cell);
      if (held.symbol == 0 || !IsOpen(cell)) continue;
      if (int grade = held.paysAs - kGrand; grade >= 0) {
        game.WinJackpot(grade);
        // Pays the frozen amount and puts the current jackpot in its place, so a second cell of
        // the same grade pays that one instead.
        held.result = std::exchange(link_.jackpots[grade], game.Jackpot(grade));
      } else {
        held.result = CoinValue(game, held.paysAs);
      }
      total += held.result + held.upgrade;
    }
    spin.pays.push_back({.pay = total, .feature = 1});
  }

  void EndLink(SlotGame& game) {
    link_ = {};
    potSymbols_ = {};
    // The gauge is emptied only after a game that began with it full; otherwise the steps carry
    // over.
    if (game.Kept("gauge")[0] >= kFullGauge) game.Kept("gauge") = {0};
  }

  Numbers Extras(SlotGame& game) const {
    Numbers extras;
    for (int symbols : potSymbols_)
      extras.push_back(std::min(symbols / kSymbolsPerLevel, kTopLevel));
    extras.insert(extras.end(), {game.Kept("gauge")[0], game.TotalBet(), link_.pots,
                                 kCells - std::ranges::count(link_.cells, 0, &Cell::symbol),
                                 std::ssize(link_.locks) - std::ranges::count(link_.locks, 0)});
    extras.insert(extras.end(), link_.locks.begin(), link_.locks.end());
    extras.push_back(kUnlockSteps);
    auto addBlock = [&](auto valueOf) {
      for (const Cell& cell : link_.cells) extras.push_back(valueOf(cell));
    };
    // Jackpots are sent as negative numbers to tell them from amounts: 29 becomes -1 and 33
    // becomes -5. A wheel sends the id that it stands for, and an empty cell 0.
    addBlock([&](const Cell& cell) -> int64_t {
      if (cell.symbol == 0 || cell.symbol == kWheel) return cell.paysAs;
      return cell.paysAs >= kGrand ? kGrand - 1 - cell.paysAs : CoinValue(game, cell.paysAs);
    });
    addBlock([](const Cell& cell) { return cell.upgrade; });
    addBlock([](const Cell& cell) { return cell.upgradesNow ? kUpgradeCoin : 0; });
    addBlock([](const Cell&) { return 0; });
    addBlock([](const Cell& cell) { return cell.result; });
    return extras;
  }

  std::array<int, 3> potSymbols_{};  // purple, red, blue
  Link link_;
};
MACHINE_RULES("threePots", ThreePotsRules)

}  // namespace
}  // namespace client::practice
