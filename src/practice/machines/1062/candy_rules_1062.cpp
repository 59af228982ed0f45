// The candies of machine 1062 and the games that they open. Rounds state grids; all that follows
// from a grid, the counters too, is made here.

#include "practice/slots/machine_rules.h"

namespace client::practice {
namespace {

// Plays a grid of 15 candies, some of which open games of their own. PlayGrid keeps the grid,
// values its candies and queues the openers; GoOn then opens the next one or, when none is left,
// pays the grid. A mini game runs over several spins, adds its win to the candy that opened it and
// calls GoOn again. Free spins use a second grid, so the base grid can wait with its queue, and
// the wins of candy free spins flow back into its candy. Spin overwrites the answer's counters
// from this state.
class CandyRules : public MachineRules {
 public:
  void Enter(SlotGame& game, slots::EnterData& enter) override {
    // Open leaves the former link board in place. If the player enters before the new game's first
    // spin, that old board must not show.
    if (linkSpins_ == 0) ClearBoard();
    enter.extras = Extras(game, Mode());
    enter.reels = Strips(game);
  }

  void Spin(SlotGame& game, slots::SpinData& spin) override {
    // Taken before the play, because the extras report both the mode that this spin was played in
    // and the one that comes next.
    int played = Mode();
    endedGame_ = kNone;
    spin.free_start = false;
    spin.link_respin_cnt = 0;
    if (game.NextSpinKind() == SlotGame::SpinKind::Paid) freeTotal_ = 0;
    // The client falls back to strips of its own after every game.
    if (std::exchange(hasChangedGame_, false)) spin.reels = Strips(game);
    if (miniGame_ == kNone)
      PlayGrid(game, spin);
    else
      PlayMiniGame(game, spin);

    // The match game is presented to the client as three free spins, the link games as respins.
    bool isMatch = miniGame_ == kSpinMatch;
    spin.free_total = isMatch ? kMatchSpins : freeTotal_;
    spin.free_remained = isMatch ? miniLeft_ : freeLeft_;
    spin.link_respin = miniGame_ > kSpinMatch ? miniLeft_ : 0;
    // The pot bursts, and empties, on some of the spins that open a game.
    bool isMystery = std::exchange(game.Kept("mystery")[0], 0) != 0;
    if (isMystery) potStep_ = 0;
    spin.extras = Extras(game, played);
    (*spin.extras)[1] = isMystery;
  }

 private:
  enum { kNone = 0, kWild = 12, kScatter = 13, kGrand = 21, kFreeCandy = 26, kSpinMatch = 29 };
  enum { kCollectWin = 30, kUpgradeWin, kMajorWin, kFirstAmount, kLastAmount = 40 };
  enum { kLeftWild = 41, kRightWild, kNextWin = 61, kLinkAmount, kUpgrade = 71, kHigh = 89 };
  static constexpr size_t kColumns = 5, kCells = 15, kLinkCells = 9, kCentre = 4;
  static constexpr int kCentreWild = 92, kRespins = 3, kMatchSpins = 3, kScatterSpins = 3;
  static constexpr int kPotSteps = 5;
  static constexpr std::array kFreeSpins{3, 4, 5};

  // values holds the win of each cell, whether or not it has been paid out yet. The defaults give
  // the extras 15 cells even before the first spin.
  struct Grid {
    std::vector<int> syms = std::vector(kCells, 1);
    Numbers values = Numbers(kCells);
    std::set<size_t> paid;  // candies whose games have paid spin by spin
    std::vector<slots::Pay> lines;
    std::deque<size_t> openers;    // candies whose games are still to come
    std::optional<size_t> opened;  // the one whose game runs
  };

  static bool IsFreeCandy(int id) { return id >= kFreeCandy && id < kSpinMatch; }
  static int FreeSpinsOf(int id) { return kFreeSpins.at(id - kFreeCandy); }
  // A mini game takes precedence over the free spins around it. Free spins from scatters report 0,
  // like the base game.
  int Mode() const {
    return miniGame_ != kNone ? miniGame_ : freeGame_ == kScatter ? 0 : freeGame_;
  }
  Grid& Current() { return freeGame_ != kNone ? free_ : base_; }

  // Steps of half a total bet: at a bet of 100, a count of 3 gives 50, 100 and 150.
  static Numbers Multiples(const SlotGame& game, int count) {
    Numbers amounts;
    for (int i = 1; i <= count; ++i) amounts.push_back(game.TotalBet() * i / 2);
    return amounts;
  }

  Numbers Extras(const SlotGame& game, int currentMode) const {
    Numbers extras{potStep_, 0};
    auto add = [&](const auto& values) {
      extras.insert(extras.end(), values.begin(), values.end());
    };
    auto cellOf = [](const Grid& grid) {
      return grid.opened ? static_cast<int64_t>(*grid.opened) : -1;
    };
    add(base_.values);
    add(base_.syms);
    add(linkValues_);
    add(linkSyms_);
    add(Numbers{miniGame_ == kSpinMatch ? miniLeft_ : 0, Mode(), currentMode});
    add(kFreeSpins);
    add(Numbers{cellOf(base_)});
    add(Multiples(game, 7));
    add(Multiples(game, 8));
    add(free_.values);
    add(free_.syms);
    add(Numbers{cellOf(free_), IsFreeCandy(endedGame_), endedGame_ == kScatter, freeLeft_,
                freeTotal_});
    return extras;
  }

  const ReelSet& Reels(const SlotGame& game) const {
    constexpr const char* kNames[] = {"match", "collect", "upgrade", "major"};
    return miniGame_ == kNone ? game.Machine().BaseReels()
                              : game.Machine().reelSets.at(kNames[miniGame_ - kSpinMatch]);
  }
  std::vector<std::string> Strips(const SlotGame& game) const {
    return Reels(game).StripsForClient();
  }

  // --- the main grid

  void PlayGrid(SlotGame& game, slots::SpinData& spin) {
    bool isFree = freeGame_ != kNone;
    // Replaces the whole grid, so no queue or paid cell survives from the last spin. The line wins
    // move into the grid, as nothing is paid before its games are over.
    Grid& grid = Current() = {.syms = spin.syms, .lines = std::exchange(spin.pays, {})};
    int wonSpins = std::ranges::count(grid.syms, kScatter) >= 3 ? kScatterSpins : 0;
    for (size_t cell : PopOrder()) {
      int id = grid.syms[cell];
      if (id >= kGrand && id < kFreeCandy) grid.values[cell] = game.WinJackpot(id - kGrand);
      if (id >= kFirstAmount && id <= kLastAmount)
        grid.values[cell] = game.TotalBet() * (id - kFirstAmount + 1) / 2;
      if (id >= kSpinMatch && id <= kMajorWin) grid.openers.push_back(cell);
    }
    // A second pass puts free candies behind all mini games in the queue. During free spins they
    // open nothing and add spins instead.
    for (size_t cell : PopOrder()) {
      if (!IsFreeCandy(grid.syms[cell])) continue;
      if (isFree)
        wonSpins += FreeSpinsOf(grid.syms[cell]);
      else
        grid.openers.push_back(cell);
    }
    // The 1 is the spin just played: with 3 left and a candy worth 4 spins, 3 + 4 - 1 = 6 remain.
    if (isFree) {
      freeLeft_ += wonSpins - 1;
      freeTotal_ += wonSpins;
    }
    if (std::ranges::count(grid.syms, kWild) > 0 && potStep_ < kPotSteps && game.Roll(4) == 0)
      ++potStep_;
    GoOn(spin, false);
  }

  // Orders the cells by diagonals from the top left, each from its leftmost column on: 0, 5, 1,
  // 10, 6, 2 and so on.
  static std::vector<size_t> PopOrder() {
    std::vector<size_t> cells(kCells);
    std::iota(cells.begin(), cells.end(), 0);
    std::ranges::sort(cells, {}, [](size_t cell) {
      return std::pair(cell % kColumns + cell / kColumns, cell % kColumns);
    });
    return cells;
  }

  // Opens the grid's next game; without one, the grid pays.
  void GoOn(slots::SpinData& spin, bool isAfterGame) {
    Grid& grid = Current();
    grid.opened.reset();
    hasChangedGame_ |= isAfterGame;
    if (!grid.openers.empty()) return Open(spin, grid);
    PayGrid(spin, grid, isAfterGame);
    // Scatters start their free spins only here, after the base grid has paid. When candy free
    // spins end, Current() is the base grid again, and the second call goes on with its queue.
    // Scatter free spins have no base grid to return to, since it was paid before they began.
    if (freeGame_ == kNone) {
      if (std::ranges::count(grid.syms, kScatter) >= 3) StartFree(spin, kScatter, kScatterSpins);
    } else if (freeLeft_ == 0) {
      endedGame_ = std::exchange(freeGame_, kNone);
      hasChangedGame_ = true;
      if (endedGame_ != kScatter) GoOn(spin, true);
    }
  }

  void Open(slots::SpinData& spin, Grid& grid) {
    size_t cell = grid.openers.front();
    grid.openers.pop_front();
    grid.opened = cell;
    int id = grid.syms[cell];
    // These candies are paid while their games run, so PayGrid must not pay them again. The
    // collect and upgrade games pay nothing on the way and leave their win to PayGrid.
    if (id != kCollectWin && id != kUpgradeWin) grid.paid.insert(cell);
    if (IsFreeCandy(id)) return StartFree(spin, id, FreeSpinsOf(id));
    miniGame_ = id;
    hasChangedGame_ = true;
    miniLeft_ = id == kSpinMatch ? kMatchSpins : kRespins;
    spin.free_start = id == kSpinMatch;
    // If this answer also ends another link game, PlayLink has already written that game's count
    // here.
    if (id != kSpinMatch) spin.link_respin_cnt = 0;
    linkSpins_ = 0;  // the board stays, since this answer may also end another link game
  }

  void StartFree(slots::SpinData& spin, int game, int spins) {
    freeGame_ = game;
    freeLeft_ = freeTotal_ = spins;
    spin.free_start = true;
  }

  // After a game the client adds the candies from the extras, so their pays name no cells.
  void PayGrid(slots::SpinData& spin, const Grid& grid, bool isAfterGame) {
    int feature = IsFreeCandy(freeGame_);
    int64_t total = 0;
    for (slots::Pay line : grid.lines) {
      line.feature = feature;
      total += spin.pays.emplace_back(line).pay;
    }
    // Each value counts towards the total, but a candy in paid gets no pay of its own. The total
    // is what candy free spins hand to the base candy, which therefore receives mini game wins
    // too.
    for (size_t cell = 0; cell < kCells; ++cell) {
      total += grid.values[cell];
      if (grid.values[cell] == 0 || grid.paid.contains(cell)) continue;
      spin.pays.push_back({.pos = isAfterGame ? 0 : int64_t{1} << cell,
                           .pay = grid.values[cell],
                           .jp = grid.syms[cell] < kFreeCandy ? grid.syms[cell] - kGrand : -1,
                           .feature = feature});
    }
    if (IsFreeCandy(freeGame_)) base_.values[*base_.opened] += total;
  }

  // --- mini games

  void PlayMiniGame(SlotGame& game, slots::SpinData& spin) {
    spin.pays.clear();
    // Counted down before the play, since a link spin may set it back to 3 or, with a full board,
    // to 0.
    --miniLeft_;
    int64_t& won = Current().values[*Current().opened];
    won += miniGame_ == kSpinMatch ? PlayMatch(game, spin) : PlayLink(game, spin);
    if (miniLeft_ > 0) return;
    // Must be cleared before GoOn, which may open the next game in the same answer.
    miniGame_ = kNone;
    GoOn(spin, true);
  }

  int64_t PlayMatch(SlotGame& game, slots::SpinData& spin) {
    std::mt19937 random(static_cast<unsigned>(game.Roll(INT32_MAX)));
    spin.syms = Reels(game).Draw(random);
    int64_t won = 0;
    // Takes the cells in pairs. A pair wins half a total bet if either side is its wild or the
    // right id is one above the left; the pair at cells 2 and 3 is marked by 3 << 2 = 12.
    for (size_t cell = 0; cell < spin.syms.size(); cell += 2) {
      int left = spin.syms[cell], right = spin.syms[cell + 1];
      if (left != kLeftWild && right != kRightWild && left + 1 != right) continue;
      won += spin.pays
                 .emplace_back(slots::Pay{
                     .pos = int64_t{3} << cell, .pay = game.TotalBet() / 2, .feature = 2})
                 .pay;
    }
    return won;
  }

  void ClearBoard() {
    linkSyms_ = {};
    linkValues_ = {};
  }

  // Returns the game's win with its last spin.
  int64_t PlayLink(SlotGame& game, slots::SpinData& spin) {
    if (linkSpins_ == 0) ClearBoard();
    if (miniGame_ == kMajorWin) linkSyms_[kCentre] = kCentreWild;
    spin.link_respin_cnt = ++linkSpins_;
    int64_t& fills = game.Kept("fills")[0];
    std::vector<size_t> landed;
    spin.syms.clear();
    for (size_t cell = 0; cell < kLinkCells; ++cell) {
      // With "fills" kept, the first four empty cells receive a candy on each spin, so nine cells
      // are full after three spins at the latest. Otherwise cells 0 and 5 are due on the first
      // spin. The other empty cells have a chance of 1 in 12.
      bool isDue = fills != 0 ? landed.size() < 4 : linkSpins_ == 1 && cell % 5 == 0;
      if (linkSyms_[cell] == 0 && (isDue || game.Roll(12) == 0)) {
        linkSyms_[cell] = DrawLinkSymbol(game, landed.size());
        landed.push_back(cell);
      }
      spin.syms.push_back(linkSyms_[cell] != 0 ? linkSyms_[cell] : 1 + game.Roll(3));
    }
    if (miniGame_ != kMajorWin) ValueCandies(game, landed);
    if (!landed.empty()) miniLeft_ = kRespins;
    bool isFull = std::ranges::count(linkSyms_, 0) == 0;
    if (isFull) miniLeft_ = 0;
    if (miniLeft_ > 0) return 0;
    // Cleared only when the game ends, because the fill has to last over all its spins.
    fills = 0;
    if (miniGame_ == kMajorWin) return PayHighLines(game, spin);
    // A full board doubles all values before they are added up.
    for (int64_t& value : linkValues_) value *= isFull ? 2 : 1;
    return std::reduce(linkValues_.begin(), linkValues_.end());
  }

  // The second candy of a spin is the game's own kind.
  int DrawLinkSymbol(SlotGame& game, size_t landedBefore) const {
    if (miniGame_ == kMajorWin) return kHigh + game.Roll(3);
    if (landedBefore != 1) return kLinkAmount + game.Roll(7);
    return miniGame_ == kCollectWin ? kNextWin : kUpgrade + game.Roll(8);
  }

  void ValueCandies(const SlotGame& game, const std::vector<size_t>& landed) {
    Numbers amounts = Multiples(game, 8);
    auto isAmount = [&](size_t cell) {
      return linkSyms_[cell] >= kLinkAmount && linkSyms_[cell] < kUpgrade;
    };
    // Amounts are set first, so that the special candy also reaches those that landed after it. At
    // a bet of 100 with 50 and 150 on the board, a collect candy becomes 200, while an upgrade of
    // 50 makes them 100 and 200 and keeps its own 50.
    for (size_t cell : landed)
      if (isAmount(cell)) linkValues_[cell] = amounts[linkSyms_[cell] - kLinkAmount];
    for (size_t cell : landed) {
      if (isAmount(cell)) continue;
      bool isUpgrade = linkSyms_[cell] >= kUpgrade;
      if (isUpgrade) linkValues_[cell] = amounts[linkSyms_[cell] - kUpgrade];
      for (size_t other = 0; other < kLinkCells; ++other)
        if (isAmount(other))
          linkValues_[isUpgrade ? other : cell] += linkValues_[isUpgrade ? cell : other];
    }
  }

  // Each high symbol pays together with the wild in the centre.
  int64_t PayHighLines(const SlotGame& game, slots::SpinData& spin) const {
    int64_t won = 0;
    for (size_t cell = 0; cell < kLinkCells; ++cell) {
      if (linkSyms_[cell] == 0 || cell == kCentre) continue;
      // The distance to the centre wild is the pay in total bets: 89 pays 3, 90 pays 2 and 91 pays
      // 1.
      int64_t pay = game.TotalBet() * (kCentreWild - linkSyms_[cell]);
      spin.pays.push_back({.pos = 1 << cell | 1 << kCentre, .pay = pay, .feature = 3});
      won += pay;
    }
    return won;
  }

  Grid base_, free_;
  int freeGame_ = kNone, miniGame_ = kNone;  // by the symbol that has opened it
  int endedGame_ = kNone;                    // the free game that the last answer has ended
  int freeLeft_ = 0, freeTotal_ = 0, miniLeft_ = 0, linkSpins_ = 0;
  int potStep_ = 0;
  std::array<int, kLinkCells> linkSyms_{};
  std::array<int64_t, kLinkCells> linkValues_{};
  // Makes the next answer carry the strips of the game that then runs.
  bool hasChangedGame_ = false;
};

MACHINE_RULES("candies", CandyRules)

}  // namespace
}  // namespace client::practice
