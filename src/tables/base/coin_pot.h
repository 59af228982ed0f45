#pragma once
#include "engine/core/component.h"

namespace client {

class ChipSetter;
class ObjectPool;

// The chips on a betting spot of Blackjack: one stack for each denomination.
class BljCoinPot : public Component {
  COMPONENT(BljCoinPot, Component)
 public:
  std::vector<Ref<ObjectPool>> pot;  // by denomination
  bool doingResultAni = false;       // a pay-out is being stacked

  // One more chip of that value; the coin itself stays where it is.
  void AddCoinInPot(const ChipSetter& coin, bool playFall);
  // The same, but the tenth chip of a stack turns the stack, and the coin, into one of the next.
  void AddCoin(ChipSetter& coin);
  void AddCoinInPotByValue(int64_t value);  // in the bet chips of the room's channel
  void AddCoinAtResult(int64_t value) { StartRoutine(StackPayOut(value)); }
  void ClearCoin();
  Ref<SceneObject> CopyCoinPotObj() const;  // with the same stacks, to fly away
  void SortCoinPot();

 private:
  size_t StackOf(int64_t chipValue) const;
  void ShowChip(int64_t chipValue, bool playFall);
  int64_t Consolidate(int64_t chipValue);  // answers the value of the chip to add
  Routine StackPayOut(int64_t value);
};

// Places the stacks that have chips around the middle of their pot, the lowest in front.
void ArrangeChipStacks(std::span<const Ref<ObjectPool>> stacks);

}  // namespace client
