// Machine 1053. These rules keep a board for each bet, pay its bingos with their mini games, move
// the gauge, and write the extras. practice.json5 says how rounds steer them.
#include "practice/machines/1053/bingo_mini_game.h"
#include "practice/slots/machine_rules.h"

namespace client::practice {
namespace {

constexpr size_t kSide = 5, kBoardCells = kSide * kSide, kCentre = 12;
// Symbol ids go by range: jackpots from 21 to 26, the wheel at 27, mini games from 31 and bombs
// from 71. kBlank replaces a bomb that may not stay.
constexpr int kBlank = 9, kFirstJackpot = 21, kWheel = 27, kFirstMiniGame = 31, kFirstBomb = 71;
constexpr int64_t kSpreadMultiple = 10;  // what a bomb of mega or super free spins gives around it

// A cell may have an id, coins or both. Bombs leave coins without an id, and that is enough to
// mark it.
struct BingoCell {
  int id = 0;            // the symbol that has fallen on it
  int64_t multiple = 0;  // its coins, in line bets
  bool IsJackpot() const { return id >= kFirstJackpot && id < kWheel; }
  bool IsMiniGame() const { return id >= kFirstMiniGame && id < kFirstBomb; }
};

// The centre holds the wheel from the start, so the four lines through it need four more cells.
struct BingoBoard {
  std::array<BingoCell, kBoardCells> cells{};

  BingoBoard() { cells[kCentre].id = kWheel; }
  bool IsMarked(size_t cell) const { return cells[cell].id != 0 || cells[cell].multiple > 0; }
  // The new symbol replaces the old id, but coins add up: a 72 on a cell with 10 line bets leaves
  // 35.
  void Drop(size_t cell, int id) { cells[cell] = {id, cells[cell].multiple + BingoDirectPay(id)}; }

  // The cells of the complete lines in the order in which they pay: columns, rows, diagonals.
  std::vector<size_t> PayingCells() const {
    std::vector<size_t> paying;
    // A line is its first cell and the distance to the next: the diagonals are 0, 6, 12, 18, 24
    // and 4, 8, 12, 16, 20. A cell on two complete lines is listed twice and so pays twice.
    auto check = [&](size_t first, size_t step) {
      for (size_t i = 0; i < kSide; ++i)
        if (!IsMarked(first + i * step)) return;
      for (size_t i = 0; i < kSide; ++i) paying.push_back(first + i * step);
    };
    for (size_t column = 0; column < kSide; ++column) check(column, kSide);
    for (size_t row = 0; row < kSide; ++row) check(row * kSide, 1);
    check(0, kSide + 1);
    check(kSide - 1, kSide - 1);
    return paying;
  }

  // Bombs spread to the cells up to `reach` steps away, within the ring around them.
  std::set<size_t> AddBombs(const std::vector<int>& syms, int reach) {
    constexpr int side = kSide;
    // A set, so a cell between two bombs gets the spread coins once.
    std::set<size_t> reached;
    for (size_t bomb = 0; bomb < kBoardCells; ++bomb) {
      // The grid must have a symbol for each of the 25 cells, or at() throws.
      if (syms.at(bomb) < kFirstBomb) continue;
      cells[bomb].multiple += BingoDirectPay(syms[bomb]);
      for (size_t cell = 0; cell < kBoardCells; ++cell) {
        int down = std::abs(static_cast<int>(cell) / side - static_cast<int>(bomb) / side);
        int right = std::abs(static_cast<int>(cell) % side - static_cast<int>(bomb) % side);
        // Reach 1 takes the four cells beside the bomb, reach 2 the diagonal ones too, and reach 0
        // none. The centre never gets coins this way.
        if (std::max(down, right) == 1 && down + right <= reach && cell != kCentre)
          reached.insert(cell);
      }
    }
    for (size_t cell : reached) cells[cell].multiple += kSpreadMultiple;
    return reached;
  }

  void Write(Numbers& extras, size_t ids, size_t multiples) const {
    for (const BingoCell& cell : cells) {
      extras[ids++] = cell.id;
      extras[multiples++] = cell.multiple;
    }
  }
};

// A spin goes to the running mini game if there is one, else to the base reels. Complete lines
// there fill bingo_, whose queue of mini games is played one after another over the following
// spins, and EndBingo then pays the total and replaces the board. Until then the board must stay
// as it is, since the answers and the next mini game read it. Free spins won with such a bingo
// wait for its end, and mega and super ones use specialBoard_ in place of the board of the bet.
class BingoRules : public MachineRules {
 public:
  void Enter(SlotGame& game, slots::EnterData& enter) override {
    slots::DirectPayData& directPays = enter.direct_pays.emplace();
    // The range takes in all symbols with a direct pay, 61 to 68 and 71 to 78.
    for (int symbol = 0; symbol < 2 * kFirstBomb; ++symbol) {
      if (BingoDirectPay(symbol) == 0) continue;
      directPays.syms.push_back(symbol);
      directPays.pays.push_back(BingoDirectPay(symbol));
    }
    enter.extras = Standing(game);
    enter.free_coin = freeWin_;
    if (miniGame_) {
      enter.syms = miniGame_->Grid();
      enter.reels = miniGame_->Reels(game).StripsForClient();
    } else {
      // A grid of another size, such as the nine cells of a mini game, does not fit the base
      // reels.
      if (enter.syms.size() != kBoardCells) enter.syms.clear();
      enter.reels = game.Machine().BaseReels().StripsForClient();
    }
  }
  void Bet(SlotGame& game, slots::BetData& bet) override {
    bet.extras = Standing(game);
    if (miniGame_) bet.progs = bingo_.progs;
  }

  void Spin(SlotGame& game, slots::SpinData& spin) override {
    Numbers& extras = spin.extras.emplace(kExtras);
    int64_t paid = miniGame_ ? SpinMiniGame(game, spin) : SpinBaseReels(game, spin);
    // What the answer lists and does not pay yet comes with the bingo's total.
    if (spin.earn == 0) spin.earn = SumOf(spin.pays);
    // `earn` may list wins that wait for the bingo's end. With 500 listed and 0 paid this books
    // -500, and the total brings it back later. A direct bingo gives a difference of 0.
    game.Pay(paid - spin.earn);
    // The spin that starts the free spins does not count towards their win.
    freeWin_ = spin.free_total > 0 && !spin.free_start ? freeWin_ + paid : 0;

    if (miniGame_ && spin.free_start) {  // they wait for the end of the bingo
      waitingFreeSpins_ = std::exchange(spin.free_total, 0);
      spin.free_remained = 0;
      spin.free_start = false;
    }
    // This follows the check above, so free spins that wait do not move the gauge yet, and
    // precedes WriteCommon, so the answer has the new step.
    if (spin.free_start) BeginFreeSpins(game);
    WriteCommon(game, extras);
    // A bingo on the last free spin still needs the special board until its mini games are over.
    if (spin.free_remained > 0 || miniGame_) return;
    specialBoard_.reset();
    isGaugeLocked_ = false;
  }

 private:
  // Places in the extras.
  static constexpr size_t kIds = 0, kMultiples = 25, kStep = 50, kWild = 53, kMiniGameWin = 54,
                          kWheels = 70, kStanding = 120, kFinalEnd = 145, kNext = 146,
                          kAverageBet = 156, kJackpots = 158, kDropCount = 167, kDropCells = 168,
                          kBingoStart = 195, kRestoreIds = 215, kRestoreMultiples = 240,
                          kRefreshCells = 265, kRefreshIds = 268, kWheelAmounts = 271,
                          kExtras = 281;
  static constexpr int kDirectFeature = 1, kJackpotFeature = 2, kTotalFeature = 4;
  static constexpr int kSteps = 13, kSuperStep = 0, kMegaSteps[] = {2, 6, 11};
  static constexpr int64_t kWheelMultiples[] = {50, 100, 150, 200, 250, 300, 400, 500, 750, 1000};

  // The bingo that is being paid.
  struct Bingo {
    int64_t total = 0;
    // An entry for each turn of the wheel: the id of a jackpot, or an amount of coins.
    Numbers wheels;
    Numbers progs;  // stand still meanwhile: the client pays a grade's second cell from them
    std::map<int, int64_t> jackpots;       // the first win of each grade
    std::deque<size_t> miniGameCells;      // still to be played; the first is running
    std::map<size_t, int64_t> playedWins;  // by cell
  };

  static int64_t SumOf(const std::vector<slots::Pay>& pays) {
    int64_t sum = 0;
    for (const slots::Pay& pay : pays) sum += pay.pay;
    return sum;
  }
  BingoBoard& Board(SlotGame& game) {
    // A bet that has not been played yet gets a board with just the wheel on it.
    return specialBoard_ ? *specialBoard_ : boards_[game.TotalBet()];
  }

  // --- the extras

  void WriteCommon(SlotGame& game, Numbers& extras) {
    // 0 stands for a locked gauge, so the steps are written from 1.
    extras[kStep] = isGaugeLocked_ ? 0 : step_ + 1;
    extras[kAverageBet] = game.TotalBet();
    // The board of the bet is written during mega and super free spins too, beside the special one
    // that is being played.
    boards_[game.TotalBet()].Write(extras, kRestoreIds, kRestoreMultiples);
    std::ranges::copy(kWheelMultiples, extras.begin() + kWheelAmounts);
  }

  void WriteBingo(SlotGame& game, Numbers& extras) {
    std::ranges::copy(bingo_.wheels, extras.begin() + kWheels);
    for (auto [grade, win] : bingo_.jackpots) extras[kJackpots + static_cast<size_t>(grade)] = win;
    const BingoBoard& board = Board(game);
    for (size_t cell : board.PayingCells())
      if (board.cells[cell].IsMiniGame()) extras[kStanding + cell] = board.cells[cell].id;
    // Call this after the board has been written, as the win replaces the id of its cell. A cell
    // that is queued twice keeps its id until its second game is over.
    for (auto [cell, win] : bingo_.playedWins)
      if (std::ranges::count(bingo_.miniGameCells, cell) == 0) extras[kIds + cell] = win;
  }

  // For a player who enters or changes his bet.
  Numbers Standing(SlotGame& game) {
    Numbers extras(kExtras);
    Board(game).Write(extras, kIds, kMultiples);
    WriteCommon(game, extras);
    if (!miniGame_) return extras;
    WriteBingo(game, extras);
    miniGame_->Write(extras);
    return extras;
  }

  // --- the base reels

  // Both return what the answer pays.
  int64_t SpinBaseReels(SlotGame& game, slots::SpinData& spin) {
    Numbers& extras = *spin.extras;
    BingoBoard& board = Board(game);
    // A named round completes a line only if it asks for a bingo; rounds without a name may always
    // do so.
    bool mayComplete = game.RoundName().empty() || game.Kept("bingo")[0] == 1;
    // The first spin on a board of its own shows that board's symbols falling.
    if (!specialBoard_ || spin.free_total - spin.free_remained != 1)
      DropSymbols(game, board, mayComplete, extras);

    // Bombs spread to all eight neighbours in super free spins, to four in mega ones, and not at
    // all on a board of a bet.
    int reach = !specialBoard_ ? 0 : step_ == kSuperStep ? 2 : 1;
    // Tries the bombs on a copy, so the real board is untouched until they are settled.
    auto completes = [&] {
      BingoBoard tried = board;
      tried.AddBombs(spin.syms, reach);
      return !tried.PayingCells().empty();
    };
    // The test runs again for each bomb with the earlier ones already blanked, so it stops
    // removing them as soon as no line is complete.
    for (int& symbol : spin.syms)
      if (symbol >= kFirstBomb && !mayComplete && completes()) symbol = kBlank;
    std::set<size_t> reached = board.AddBombs(spin.syms, reach);
    board.Write(extras, kIds, kMultiples);
    // Must follow the board's own Write, which has put the full sums there.
    for (size_t cell : reached) extras[kMultiples + cell] = kSpreadMultiple;  // the client adds it

    // Comes before the sum, so the line wins include the wild's multiple.
    MultiplyWild(game, spin);
    int64_t lineWins = SumOf(spin.pays);
    return board.PayingCells().empty() ? lineWins : lineWins + BeginBingo(game, spin);
  }

  static void MultiplyWild(SlotGame& game, slots::SpinData& spin) {
    int64_t multiple = (*spin.extras)[kWild] = game.Kept("wild")[0];
    for (slots::Pay& pay : spin.pays) {
      // pos has a bit for each cell; a win that does not cross the centre keeps its pay.
      if ((pay.pos >> kCentre & 1) == 0) continue;
      pay.mul = static_cast<int>(multiple);
      pay.pay *= multiple;
    }
  }

  static int DrawSymbol(SlotGame& game) {
    constexpr int kSymbols[] = {71, 72, 73, 74, 75, 76, 25, 25, 24, 31, 32, 33, 34};
    return kSymbols[game.Roll(std::size(kSymbols))];
  }
  static size_t DrawEmptyCell(SlotGame& game, const BingoBoard& board) {
    // Starts at a random cell and goes on to the next empty one, from 24 back to 0.
    auto cell = static_cast<size_t>(game.Roll(kBoardCells));
    while (board.IsMarked(cell)) cell = (cell + 1) % kBoardCells;  // a full board has been paid
    return cell;
  }

  static void DropSymbols(SlotGame& game, BingoBoard& board, bool mayComplete, Numbers& extras) {
    constexpr int kDropEvery = 12;
    Numbers drops = game.Kept("drops");
    // Without a named round, about one spin in twelve drops a drawn symbol in place of the kept
    // list.
    if (game.RoundName().empty() && game.Roll(kDropEvery) == 0)
      drops = {static_cast<int64_t>(DrawEmptyCell(game, board)), DrawSymbol(game)};
    for (size_t i = 0; i + 1 < drops.size(); i += 2) {
      // Each drop is tried on a copy that has the earlier ones, so a drop that would complete a
      // line is left out and the rest still fall.
      BingoBoard next = board;
      next.Drop(static_cast<size_t>(drops[i]), static_cast<int>(drops[i + 1]));
      if (!mayComplete && !next.PayingCells().empty()) continue;
      board = next;
      // Counts and lists the drops that were made, not those left out.
      extras[kDropCells + static_cast<size_t>(extras[kDropCount]++)] = drops[i];
    }
  }

  // Three symbols on an empty board.
  static BingoBoard NewBoard(SlotGame& game) {
    // Three symbols and the wheel mark four cells, so a new board cannot have a complete line.
    BingoBoard board;
    for (int i = 0; i < 3; ++i) {
      size_t cell = DrawEmptyCell(game, board);
      board.Drop(cell, DrawSymbol(game));
    }
    return board;
  }

  // The lowest bet leaves the gauge locked, unless the round names a step.
  void BeginFreeSpins(SlotGame& game) {
    // A negative step means that the round names none.
    auto stated = static_cast<int>(game.Kept("step")[0]);
    isGaugeLocked_ = stated < 0 && game.TotalBet() == game.Machine().bets.front();
    if (isGaugeLocked_) return;
    // Without a stated step the gauge moves on by one and returns from 12 to 0, the super step.
    step_ = stated >= 0 ? stated : (step_ + 1) % kSteps;
    if (step_ == kSuperStep || std::ranges::count(kMegaSteps, step_) > 0)
      specialBoard_ = NewBoard(game);
  }

  // --- a bingo

  int64_t BeginBingo(SlotGame& game, slots::SpinData& spin) {
    bingo_ = {};
    const BingoBoard& board = Board(game);
    int64_t lineBet = game.Machine().BaseReels().LineBet(game.TotalBet()), direct = 0;
    auto winJackpot = [&](int64_t id) {
      int grade = static_cast<int>(id) - kFirstJackpot;
      spin.pays.push_back({.pay = game.WinJackpot(grade), .jp = grade, .feature = kJackpotFeature});
      // emplace leaves an earlier win of the same grade in place, while the total below counts
      // each win.
      bingo_.jackpots.emplace(grade, spin.pays.back().pay);
      bingo_.total += spin.pays.back().pay;
    };
    // Taken before any jackpot is added, while the pays are still the line wins alone.
    int64_t lineWins = SumOf(spin.pays), wheelJackpot = game.Kept("wheel")[0];
    for (size_t index : board.PayingCells()) {
      const BingoCell& cell = board.cells[index];
      direct += cell.multiple * lineBet;
      if (cell.IsJackpot()) winJackpot(cell.id);
      if (cell.IsMiniGame()) bingo_.miniGameCells.push_back(index);
      // The wheel turns once for each complete line through the centre.
      if (index != kCentre) continue;
      // A jackpot named by the round goes to the first turn; the exchange leaves the further turns
      // to coins.
      if (wheelJackpot != 0)
        winJackpot(bingo_.wheels.emplace_back(std::exchange(wheelJackpot, 0)));
      else
        direct += bingo_.wheels.emplace_back(
            lineBet * kWheelMultiples[game.Roll(std::size(kWheelMultiples))]);
    }
    bingo_.total += direct;
    // Read after the jackpots above have been won, and then sent unchanged until the bingo ends.
    for (int grade = 0; grade < std::ssize(game.Machine().jackpots); ++grade)
      bingo_.progs.push_back(game.Jackpot(grade));
    (*spin.extras)[kBingoStart] = 1;
    WriteBingo(game, *spin.extras);
    fillsPurple_ = game.Kept("fill")[0] == 1;
    // With a mini game to play nothing of the bingo is paid yet; its direct pays are already in
    // the total.
    if (BeginMiniGame(game, spin)) return 0;
    spin.pays.push_back({.pay = direct, .feature = kDirectFeature});
    return EndBingo(game, spin, lineWins);
  }

  bool BeginMiniGame(SlotGame& game, slots::SpinData& spin) {
    // With an empty queue this leaves no game, so the next spin goes to the base reels.
    miniGame_.reset();
    if (bingo_.miniGameCells.empty()) return false;
    int id = Board(game).cells[bingo_.miniGameCells.front()].id;
    // Ids 31 to 34 become the kinds 1 to 4, red to green.
    miniGame_.emplace(game, static_cast<BingoMiniGame::Kind>(id - kFirstMiniGame + 1),
                      fillsPurple_);
    miniGame_->Write(*spin.extras);
    miniGame_->AskForSpin(spin);
    spin.next_reels = miniGame_->Reels(game).StripsForClient();
    return true;
  }

  int64_t SpinMiniGame(SlotGame& game, slots::SpinData& spin) {
    Numbers& extras = *spin.extras;
    // The running game is still in the queue, so a size of 1 means that none follows.
    miniGame_->Spin(game, spin, bingo_.miniGameCells.size() == 1);
    spin.progs = bingo_.progs;
    Board(game).Write(extras, kIds, kMultiples);
    WriteBingo(game, extras);
    miniGame_->Write(extras);
    miniGame_->AskForSpin(spin);
    extras[kMiniGameWin] = miniGame_->Win();
    if (!miniGame_->IsOver()) return 0;

    // The win must be read before BeginMiniGame, which destroys the game. A second game on the
    // same cell replaces the cell's entry, but the total has both.
    bingo_.total += bingo_.playedWins[bingo_.miniGameCells.front()] = miniGame_->Win();
    bingo_.miniGameCells.pop_front();
    if (BeginMiniGame(game, spin)) {
      extras[kNext] = 1;
      return 0;
    }
    extras[kFinalEnd] = 1;
    // The finished game may have asked for another spin, and none follows.
    spin.respin = 0;
    spin.next_reels = game.Machine().BaseReels().StripsForClient();
    // Free spins held back at the start of the bingo begin here; Spin sees free_start and moves
    // the gauge.
    if (waitingFreeSpins_ > 0) {
      spin.free_start = true;
      spin.free_total = spin.free_remained = std::exchange(waitingFreeSpins_, 0);
    }
    // The line wins were paid with the spin that completed the lines.
    return EndBingo(game, spin, 0);
  }

  int64_t EndBingo(SlotGame& game, slots::SpinData& spin, int64_t lineWins) {
    spin.pays.push_back({.pay = bingo_.total, .feature = kTotalFeature});
    // Set here because the pays list direct wins and jackpots beside the total that contains them,
    // and their sum would count these twice.
    spin.earn = lineWins + bingo_.total;
    // The extras already hold the old board, so the answer shows it, and the new one goes to the
    // refresh places. Its three symbols exactly fill them.
    BingoBoard& board = Board(game) = NewBoard(game);
    for (size_t cell = 0, place = 0; cell < kBoardCells; ++cell) {
      if (cell == kCentre || !board.IsMarked(cell)) continue;
      (*spin.extras)[kRefreshCells + place] = static_cast<int64_t>(cell);
      (*spin.extras)[kRefreshIds + place++] = board.cells[cell].id;
    }
    return bingo_.total;
  }

  std::map<int64_t, BingoBoard> boards_;    // by bet
  std::optional<BingoBoard> specialBoard_;  // of mega and super free spins
  Bingo bingo_;
  std::optional<BingoMiniGame> miniGame_;
  // Kept from the spin that began the bingo, as its purple games may start many spins later.
  bool fillsPurple_ = false;
  int step_ = 0;
  bool isGaugeLocked_ = false;  // for the running free spins
  int waitingFreeSpins_ = 0;
  int64_t freeWin_ = 0;  // paid in the running free spins
};

MACHINE_RULES("bingo", BingoRules)

}  // namespace
}  // namespace client::practice
