/*
 * Plays one bingo mini game from its first spin to its last and keeps its own grid, held cells,
 * spins left and win. Spin counts the spin first and then lets the kind decide the grid and the
 * pays, so IsOver already speaks of the spin being played. The wins are only added up in win_; the
 * owner reads them when the game is over. AskForSpin and Write then put the state into the answer,
 * and both may also be called before the first spin.
 */
#include "practice/machines/1053/bingo_mini_game.h"

namespace client::practice {

namespace {

constexpr int kRedSpins = 5, kPurpleRespins = 3, kBlueSpins = 3;
constexpr int kFirstHigh = 48, kMiniWild = 51, kFirstPurpleCoin = 61, kMiniGameFeature = 3;

}  // namespace

// The last digit picks the multiple, in the sixties and the seventies alike: 64 and 74 both give
// 75. 69 and 70 give 0, and the range check comes before the table is read.
int64_t BingoDirectPay(int symbol) {
  constexpr int64_t kMultiples[] = {10, 25, 50, 75, 100, 150, 250, 500};
  int rank = symbol % 10 - 1;
  return symbol > 60 && symbol < 80 && rank >= 0 && rank < 8 ? kMultiples[rank] : 0;
}

BingoMiniGame::BingoMiniGame(SlotGame& game, Kind kind, bool fills)
    : kind_(kind), fills_(fills), grid_{41, 42, 43, 42, 43, 41, 43, 41, 42} {
  switch (kind) {
    case kRed: left_ = kRedSpins; break;
    case kBlue: left_ = kBlueSpins; break;
    // Two to six spins, of which the last one loses.
    case kGreen: left_ = 2 + game.Roll(5); break;
    case kPurple:
      left_ = kPurpleRespins;
      multiples_.assign(kCells, 1);
      // If both fall on the same cell, the 3 replaces the 2.
      for (int multiple : {2, 3}) multiples_[game.Roll(kCells)] = multiple;
  }
}

const ReelSet& BingoMiniGame::Reels(const SlotGame& game) const {
  return game.Machine().reelSets.find(kind_ == kPurple ? "purple" : "mini")->second;
}

// Draws the cells that are not held, until the grid wins or loses as wanted.
std::vector<slots::Pay> BingoMiniGame::Draw(SlotGame& game, std::optional<bool> wins) {
  constexpr int kMostDraws = 1000;
  // One roll of the game seeds a generator of its own, so the number of tries does not change how
  // many rolls the game uses.
  std::mt19937 random(static_cast<unsigned>(game.Roll(INT32_MAX)));
  std::vector<slots::Pay> pays;
  for (int draws = 0; draws < kMostDraws; ++draws) {
    grid_ = Reels(game).Draw(random);
    // Held symbols go in before the wins are counted, so the pays fit the grid that is shown.
    for (size_t cell = 0; cell < kCells; ++cell)
      if (held_[cell] != 0) grid_[cell] = held_[cell];
    pays = Reels(game).Wins(grid_, game.TotalBet());
    // An empty `wins` differs from both values, so the first draw is taken. If no draw fits, the
    // last one stands.
    if (wins != pays.empty()) break;
  }
  return pays;
}

// Returns whether a further cell is held.
bool BingoMiniGame::Hold(int firstHeldSymbol) {
  auto before = held_;
  for (size_t cell = 0; cell < kCells; ++cell)
    if (grid_[cell] >= firstHeldSymbol && grid_[cell] != kMiniWild) held_[cell] = grid_[cell];
  // A cell held before gets the same symbol again, so a difference means a new one.
  return held_ != before;
}

void BingoMiniGame::Spin(SlotGame& game, slots::SpinData& spin, bool isLast) {
  ++played_;
  --left_;
  switch (kind_) {
    case kRed: spin.pays = SpinRed(game); break;
    case kPurple: spin.pays = SpinPurple(game, isLast); break;
    case kBlue: spin.pays = SpinBlue(game); break;
    // The count has already gone down, so each spin but the last must win.
    case kGreen: spin.pays = Draw(game, !IsOver());  // it goes on until a spin loses
  }
  spin.syms = grid_;
  for (slots::Pay& pay : spin.pays) {
    pay.feature = kMiniGameFeature;
    win_ += pay.pay;
  }
}

std::vector<slots::Pay> BingoMiniGame::SpinRed(SlotGame& game) {
  // The first red spin is certain to win.
  std::vector<slots::Pay> pays = Draw(game, played_ == 1 ? std::optional(true) : std::nullopt);
  int multiple = 1 + game.Roll(5);
  multiples_.push_back(multiple);
  // The coins before the multiple, with an entry for each spin even if it wins nothing, so that
  // they stay in step with multiples_.
  int64_t& coins = redCoins_.emplace_back();
  for (slots::Pay& pay : pays) {
    coins += pay.pay;
    pay.pay *= pay.mul = multiple;
  }
  return pays;
}

std::vector<slots::Pay> BingoMiniGame::SpinPurple(SlotGame& game, bool isLast) {
  // The line wins are dropped: a purple game pays its coins alone.
  Draw(game, {});
  // The first coin is certain.
  for (size_t cell = 0; cell < (fills_ && played_ == 2 ? kCells : 1); ++cell)
    grid_[cell] = std::max(grid_[cell], kFirstPurpleCoin);
  // A new coin sets the respins back to three. The check for a full board must follow, as it ends
  // the game all the same.
  if (Hold(kFirstPurpleCoin)) left_ = kPurpleRespins;
  bool isFull = std::ranges::count(held_, 0) == 0;
  if (isFull) left_ = 0;
  if (!IsOver()) return {};
  int64_t lineBets = 0;
  // A 62 on a cell with multiple 3 adds 25 * 3 = 75 line bets; an empty cell adds 0.
  for (size_t cell = 0; cell < kCells; ++cell)
    lineBets += BingoDirectPay(held_[cell]) * multiples_[cell];
  int64_t lineBet = game.Machine().BaseReels().LineBet(game.TotalBet());
  return {{.pay = lineBets * lineBet * (isFull && isLast ? 2 : 1)}};
}

// The last grid pays its lines, and a bet for each high symbol and for the wild.
std::vector<slots::Pay> BingoMiniGame::SpinBlue(SlotGame& game) {
  std::vector<slots::Pay> pays = Draw(game, {});
  Hold(kFirstHigh);
  // The wild is never held, so its cell is taken off the empty ones. With four cells held, free is
  // 4 and the game pays 9 - 4 = 5 bets.
  auto free = std::ranges::count(held_, 0) - 1;
  if (free == 0) left_ = 0;
  if (!IsOver()) return {};
  pays.push_back({.pay = game.TotalBet() * (std::ssize(held_) - free)});
  return pays;
}

void BingoMiniGame::AskForSpin(slots::SpinData& spin) const {
  // This stays 1 after the last spin too; the owner clears it when no game follows.
  spin.respin = kind_ == kPurple ? 0 : 1;
  spin.link_respin = kind_ == kPurple ? left_ : 0;
  spin.link_respin_cnt = kind_ == kPurple ? played_ : 0;
}

// A game that is about to begin writes over the last answer of the one before it.
void BingoMiniGame::Write(Numbers& extras) const {
  constexpr int kKind = 55, kRedMultiples = 60, kRedCoins = 65, kRedLeft = 171, kRedTotal = 173,
                kRedPlayed = 174, kPurpleHeld = 175, kPurpleMultiples = 184, kBlueHeld = 196,
                kGreenPlayed = 211, kGreenWin = 212;
  extras[kKind] = IsOver() ? 0 : kind_;
  switch (kind_) {
    case kRed:
      std::ranges::copy(multiples_, extras.begin() + kRedMultiples);
      std::ranges::copy(redCoins_, extras.begin() + kRedCoins);
      extras[kRedLeft] = left_;
      extras[kRedTotal] = kRedSpins;
      // Before its first spin a new red game leaves this place alone, so the count of a red game
      // that has just ended survives.
      if (played_ > 0) extras[kRedPlayed] = played_;
      break;
    case kPurple:
      // A held cell is written as -1, a free one as 0.
      for (size_t cell = 0; cell < kCells; ++cell) extras[kPurpleHeld + cell] = -(held_[cell] != 0);
      std::ranges::copy(multiples_, extras.begin() + kPurpleMultiples);
      break;
    case kBlue: std::ranges::copy(held_, extras.begin() + kBlueHeld); break;
    case kGreen: extras[kGreenPlayed] = played_; extras[kGreenWin] = win_;
  }
}

}  // namespace client::practice
