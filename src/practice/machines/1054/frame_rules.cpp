// Machine 1054. These rules collect the frames, spin them, keep the link board and write the
// extras. Rounds state where free spins and link games begin, and steer the rest through kept
// values.

#include "practice/slots/machine_rules.h"

namespace client::practice {
namespace {

// Plays a machine of 20 cells in which clovers leave frames, and framed cells later receive fresh
// symbols. Spin branches on the kind of spin: a link spin works on the link board, while the
// others add frames and, on free spins and the tenth base spin, refill them. Six or more link
// symbols among the results can fill the board, which link spins complete and pay. Enter, Bet and
// Spin report this state through Extras, which Spin calls before it clears what has ended.
class FrameRules : public MachineRules {
 public:
  void Enter(SlotGame& game, slots::EnterData& enter) override {
    enter.extras = Extras(game);
    // The free spins before a link game that has waited are over and paid.
    if (!hasLinkWaited_) return;
    enter.free_total = 0;
    enter.free_coin = 0;
  }
  void Bet(SlotGame& game, slots::BetData& bet) override { bet.extras = Extras(game); }

  void Spin(SlotGame& game, slots::SpinData& spin) override {
    SlotGame::SpinKind kind = game.NextSpinKind();
    uint32_t mystery = 0;
    bool winsLink = false;
    if (kind == SlotGame::SpinKind::Link) {
      SpinLink(game, spin);
    } else {
      bool isFree = kind == SlotGame::SpinKind::Free;
      Frames& frames = isFree ? free_ : CountBaseSpin(game);
      mystery = AddFrames(game, spin, frames);
      // Must come before SpinFrames, which overwrites the framed cells: AddFrames has just framed
      // the very cells where the gold clovers landed.
      if (isFree) CollectGold(game, spin);
      if (isFree || frames.spins == kRoundLength) winsLink = SpinFrames(game, spin, frames);
      if (winsLink && spin.link_respin > 0) BeginLink(frames);
      if (spin.free_start) BeginFreeSpins(game);
    }

    // A link game is announced with no respin counted, yet this spin's frames have not won it: it
    // comes from the base frames and had to wait.
    bool startsWaitingLink = spin.link_respin > 0 && spin.link_respin_cnt == 0 && !winsLink;
    Numbers extras = Extras(game);
    extras[kMystery] = mystery;
    extras[kLinkWaits] = startsWaitingLink;
    spin.extras = std::move(extras);
    if (spin.link_respin > 0 && !startsWaitingLink) return;
    board_ = {};
    // This also clears gold_, so a waiting link game that begins below pays with a multiple of 1.
    if (spin.free_remained == 0) EndFreeSpins(game);
    hasLinkWaited_ = startsWaitingLink;
    if (startsWaitingLink) BeginLink(base_[game.TotalBet()]);
  }

 private:
  static constexpr int kCells = 20, kRoundLength = 10, kCoinsForLink = 6, kSuperEntry = 6,
                       kGaugeLength = 4, kHighestMultiple = 5;
  static constexpr int kFirstCoin = 21, kFirstJackpot = 32, kLastJackpot = 34, kClover = 41,
                       kGoldClover = 42, kFrameWild = 43;
  static constexpr std::array<int64_t, 8> kCoinPercents{50, 100, 150, 200, 300, 500, 1000, 2000};
  static constexpr std::array kPlainResults{1, 2, 3, 4, 5, 6, 7, 8, kFrameWild, kFrameWild};
  static constexpr std::array kFrameStrip{43, 21, 1, 22, 2, 23, 3, 24, 4,  25,
                                          5,  26, 6, 27, 7, 28, 8, 32, 33, 34};
  // Places in the extras.
  static constexpr int kFrameCount = 1, kBaseFrames = 4, kFreeFrames = 5, kEntries = 6,
                       kMultiple = 7, kMystery = 8, kGauge = 9, kAverageBet = 10, kBaseResults = 30,
                       kFreeResults = 50, kLinkCells = 70, kGrid = 105, kGaugeTotal = 125,
                       kCoins = 126, kLinkWaits = 134, kStrip = 136, kExtras = 153;

  // Bit n of the mask stands for cell n. The results hold one entry for each cell framed at the
  // last frame spin, in the order of the cells.
  struct Frames {
    int spins = 0;
    uint32_t mask = 0;
    std::vector<int> grid;     // under the frames
    std::vector<int> results;  // of the framed cells

    bool Has(size_t cell) const { return (mask >> cell & 1) != 0; }
  };

  static bool IsLinkSymbol(int id) { return id >= kFirstCoin && id <= kLastJackpot; }
  static int64_t CoinValue(SlotGame& game, int id) {
    return game.TotalBet() * kCoinPercents.at(id - kFirstCoin) / 100;
  }
  // Hands out a kept list once and leaves {0} in its place. Zeros mean that nothing was stated, so
  // they are dropped and the result may be empty.
  static Numbers Take(SlotGame& game, std::string_view name) {
    Numbers values = std::exchange(game.Kept(name), {0});
    std::erase(values, 0);
    return values;
  }
  static bool IsSuper(SlotGame& game) { return game.Kept("entries")[0] == kSuperEntry; }
  // Four gold clovers raise it by one: 3 still give 1, 4 give 2, and the cap of 16 in CollectGold
  // gives 5.
  int Multiple() const { return 1 + gold_ / kGaugeLength; }

  // --- frames

  Frames& CountBaseSpin(SlotGame& game) {
    Frames& frames = base_[game.TotalBet()];
    // A finished round is cleared by the next base spin at this bet and no sooner, because a
    // waiting link game still reads its results.
    if (frames.spins == kRoundLength) frames = {};
    // A frame spin could turn what these two rounds promise.
    bool isPromised = game.RoundName() == "lose" || game.RoundName() == "win";
    // isPromised subtracts 1, so such a round holds the count at 9 and leaves the frame spin to a
    // later one.
    frames.spins = std::min(frames.spins + 1, kRoundLength - isPromised);
    if (!Take(game, "tenth").empty()) frames.spins = kRoundLength;
    return frames;
  }

  // Returns those that the mystery clover adds.
  static uint32_t AddFrames(SlotGame& game, const slots::SpinData& spin, Frames& frames) {
    uint32_t mystery = 0;
    for (int64_t mask : Take(game, "mystery"))
      mystery |= static_cast<uint32_t>(mask) & ~frames.mask;
    frames.mask |= mystery;
    frames.grid = spin.syms;
    for (size_t cell = 0; cell < kCells; ++cell)
      if (spin.syms.at(cell) == kClover || spin.syms[cell] == kGoldClover)
        frames.mask |= 1u << cell;
    return mystery;
  }

  // The first frames land the kept "results", the others no coin. True: they win a link game.
  static bool SpinFrames(SlotGame& game, slots::SpinData& spin, Frames& frames) {
    Numbers stated = Take(game, "results");
    frames.results.clear();
    // Stated values go to the framed cells in ascending order: with frames on cells 3 and 7 and
    // {21} stated, cell 3 gets 21 and cell 7 a plain result. Surplus values are dropped.
    for (size_t cell = 0; cell < kCells; ++cell) {
      if (!frames.Has(cell)) continue;
      size_t next = frames.results.size();
      spin.syms[cell] = next < stated.size() ? static_cast<int>(stated[next])
                                             : kPlainResults[game.Roll(kPlainResults.size())];
      frames.results.push_back(spin.syms[cell]);
    }
    spin.pays = game.Reels().Wins(spin.syms, game.TotalBet());
    return std::ranges::count_if(frames.results, IsLinkSymbol) >= kCoinsForLink;
  }

  // --- free spins

  static void BeginFreeSpins(SlotGame& game) {
    // The sixth start makes the free spins super. The count then stays at 6 until EndFreeSpins
    // sets it back to 0.
    int64_t& entries = game.Kept("entries")[0];
    entries = std::min<int64_t>(entries + 1, kSuperEntry);
  }

  void CollectGold(SlotGame& game, const slots::SpinData& spin) {
    if (!IsSuper(game)) return;
    gold_ = std::min(gold_ + static_cast<int>(std::ranges::count(spin.syms, kGoldClover)),
                     (kHighestMultiple - 1) * kGaugeLength);
  }

  void EndFreeSpins(SlotGame& game) {
    if (IsSuper(game)) game.Kept("entries") = {0};
    free_ = {};
    gold_ = 0;
  }

  // --- the link game

  void BeginLink(const Frames& frames) {
    // next advances for each framed cell, even if its result is no link symbol; otherwise later
    // results would land on the wrong cells. The frames must have spun, since at() throws on a
    // missing result.
    board_ = {};
    for (size_t cell = 0, next = 0; cell < kCells; ++cell)
      if (int id = frames.Has(cell) ? frames.results.at(next++) : 0; IsLinkSymbol(id))
        board_[cell] = id;
  }

  // The kept "lands" go to the first empty cells.
  void SpinLink(SlotGame& game, slots::SpinData& spin) {
    if (hasLinkWaited_) spin.free_total = 0;
    spin.free_start = false;  // here free spins are announced before the link game
    for (int64_t id : Take(game, "lands"))
      if (auto empty = std::ranges::find(board_, 0); empty != board_.end())
        *empty = static_cast<int>(id);
    for (size_t cell = 0; cell < kCells; ++cell)
      spin.syms.at(cell) = board_[cell] != 0 ? board_[cell] : 1 + game.Roll(8);
    spin.pays.clear();
    // A count of 0 with respins left announces the next link game, so this board must be paid
    // before Spin replaces it.
    if (spin.link_respin == 0 || spin.link_respin_cnt == 0) PayBoard(game, spin);
  }

  // A full board wins jackpot 0 on top of its cells; ids 32 to 34 win jackpots 1 to 3. The coins
  // make one pay: at a bet of 100 and a multiple of 2, ids 21 and 22 give (50 + 100) * 2 = 300.
  void PayBoard(SlotGame& game, slots::SpinData& spin) const {
    auto addJackpot = [&](int grade) {
      spin.pays.push_back({.pay = game.WinJackpot(grade) * Multiple(), .jp = grade, .feature = 1});
    };
    if (std::ranges::count(board_, 0) == 0) addJackpot(0);
    int64_t coins = 0;
    for (int id : board_) {
      if (id >= kFirstJackpot)
        addJackpot(id - kFirstJackpot + 1);
      else if (id != 0)
        coins += CoinValue(game, id);
    }
    spin.pays.push_back({.pay = coins * Multiple(), .feature = 1});
  }

  Numbers Extras(SlotGame& game) {
    const Frames& base = base_[game.TotalBet()];
    // The first free spin fills free_.grid and EndFreeSpins empties it, so the base frames stay in
    // view until free spins are really played.
    const Frames& shown = free_.grid.empty() ? base : free_;
    Numbers extras(kExtras);
    extras[0] = base.spins;
    extras[kFrameCount] = std::popcount(shown.mask);
    extras[kBaseFrames] = base.mask;
    extras[kFreeFrames] = free_.mask;
    extras[kEntries] = game.Kept("entries")[0];
    extras[kMultiple] = Multiple();
    extras[kGauge] = gold_ % kGaugeLength;
    extras[kGaugeTotal] = kGaugeLength;
    extras[kAverageBet] = game.TotalBet();
    std::ranges::copy(base.results, extras.begin() + kBaseResults);
    std::ranges::copy(free_.results, extras.begin() + kFreeResults);
    std::ranges::copy(shown.grid, extras.begin() + kGrid);
    for (size_t cell = 0; cell < kCells; ++cell) extras[kLinkCells + cell] = board_[cell] ? -1 : 0;
    for (size_t i = 0; i < kCoinPercents.size(); ++i)
      extras[kCoins + i] = CoinValue(game, kFirstCoin + static_cast<int>(i));
    // Eight ids share one number, the first in the lowest byte: 43 and 21 start it as 43 + 21 *
    // 256. The id is widened before the shift, which reaches 56 bits.
    for (size_t i = 0; i < kFrameStrip.size(); ++i)
      extras[kStrip + i / 8] |= int64_t{kFrameStrip[i]} << i % 8 * 8;
    return extras;
  }

  std::map<int64_t, Frames> base_;  // by bet
  Frames free_;
  bool hasLinkWaited_ = false;  // the running link game has waited for free spins to end
  int gold_ = 0;                // clovers of the super free spins
  std::array<int, kCells> board_{};
};

MACHINE_RULES("frames", FrameRules)

}  // namespace
}  // namespace client::practice
