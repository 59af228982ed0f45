#pragma once
#include "practice/slots/slot_game.h"

namespace client::practice {

// One mini game of machine 1053. It draws its own spins, whatever a round states.
class BingoMiniGame {
 public:
  enum Kind { kRed = 1, kPurple, kBlue, kGreen };

  // `fills`: a purple game ends with nine coins.
  BingoMiniGame(SlotGame& game, Kind kind, bool fills);

  // `isLast`: no other game follows; only then is a full purple board doubled.
  void Spin(SlotGame& game, slots::SpinData& spin, bool isLast);
  bool IsOver() const { return left_ == 0; }
  int64_t Win() const { return win_; }
  const ReelSet::Grid& Grid() const { return grid_; }
  const ReelSet& Reels(const SlotGame& game) const;

  void AskForSpin(slots::SpinData& spin) const;  // makes the next spin a free one
  void Write(Numbers& extras) const;

 private:
  static constexpr size_t kCells = 9;

  std::vector<slots::Pay> Draw(SlotGame& game, std::optional<bool> wins);
  bool Hold(int firstHeldSymbol);
  std::vector<slots::Pay> SpinRed(SlotGame& game);
  std::vector<slots::Pay> SpinPurple(SlotGame& game, bool isLast);
  std::vector<slots::Pay> SpinBlue(SlotGame& game);

  Kind kind_;
  bool fills_;
  int played_ = 0, left_ = 0;
  int64_t win_ = 0;
  ReelSet::Grid grid_;
  std::array<int, kCells> held_{};  // symbols
  Numbers multiples_;               // of the purple cells, or of the red spins
  Numbers redCoins_;
};

// The line bets that the enter answer lists for a direct-pay symbol; 0 for any other.
int64_t BingoDirectPay(int symbol);

}  // namespace client::practice
