#pragma once
#include "engine/core/component.h"

namespace client {

class ChipSetter;
class ObjectPool;

// Chips that lie on a table: one stack for each denomination.
class ChipStacks : public Component {
  COMPONENT(ChipStacks, Component)
 public:
  std::vector<Ref<ObjectPool>> pot;  // by denomination

  void ClearCoin();
  Ref<SceneObject> CopyCoinPotObj() const;  // with the same stacks, to fly away

 protected:
  size_t StackOf(int64_t chipValue) const;
  Ref<ChipSetter> PutChip(int64_t chipValue);  // none: its stack takes no more
  // Empties a full stack for the chip that comes to it. Answers the value of the chip to put.
  int64_t Consolidate(int64_t chipValue);
  // Every tenth of a second, one chip for each decimal digit that is not used up; then a pause.
  static Routine PayOutByDigits(int64_t value, std::function<void(int64_t chipValue)> showChip);
};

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

// Places the stacks that have chips around the middle of their pot, the lowest in front.
void ArrangeChipStacks(std::span<const Ref<ObjectPool>> stacks);

}  // namespace client
