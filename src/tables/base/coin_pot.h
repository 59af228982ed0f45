#pragma once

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
  // Empties a full stack for the chip that comes to it. Returns the value of the chip to put.
  int64_t Consolidate(int64_t chipValue);
  // Every tenth of a second, one chip for each decimal digit that is not used up; then a pause.
  static Routine PayOutByDigits(int64_t value, std::function<void(int64_t chipValue)> showChip);
};

// Places the stacks that have chips around the middle of their pot, the lowest in front.
void ArrangeChipStacks(std::span<const Ref<ObjectPool>> stacks);

}  // namespace client
