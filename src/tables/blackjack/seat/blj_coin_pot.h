#pragma once
#include "tables/base/coin_pot.h"

namespace client {

// The chips on a betting spot of Blackjack.
class BljCoinPot : public ChipStacks {
  COMPONENT(BljCoinPot, ChipStacks)
 public:
  bool doingResultAni = false;  // a pay-out is being stacked

  // One more chip of that value; the coin itself stays where it is.
  void AddCoinInPot(const ChipSetter& coin, bool playFall);
  // The same, but the tenth chip of a stack turns the stack, and the coin, into one of the next.
  void AddCoin(ChipSetter& coin);
  void AddCoinInPotByValue(int64_t value);  // in the bet chips of the room's channel
  void AddCoinAtResult(int64_t value) { StartRoutine(StackPayOut(value)); }
  void SortCoinPot();

 private:
  void ShowChip(int64_t chipValue, bool playFall);
  Routine StackPayOut(int64_t value);
};

}  // namespace client
