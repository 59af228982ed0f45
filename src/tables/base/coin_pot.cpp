/*
 * Sorts chips into stacks by denomination, lays the stacks out and pays amounts out chip by chip.
 * StackOf selects the pool for a value, PutChip takes a chip from it, and Consolidate trades a
 * full stack for one chip of ten times the value. ArrangeChipStacks is separate and looks only at
 * how many chips each stack shows.
 */
#include "tables/base/coin_pot.h"

#include "app/ui/object_pool.h"
#include "tables/base/chip_setter.h"

namespace client {

FIELDS(ChipStacks, pot)

namespace {

constexpr int kFullStack = 9;

// By the number of stacks.
const std::vector<Vec2> kStackPlaces[] = {
    {},
    {{0, 0}},
    {{-16, 0}, {16, 0}},
    {{-16, 0}, {16, 0}, {0, 32}},
    {{16, 0}, {-16, 0}, {16, 32}, {-16, 32}},
    {{32, 0}, {0, 0}, {-32, 0}, {16, 32}, {-16, 32}},
    {{32, 0}, {0, 0}, {-32, 0}, {32, 32}, {0, 32}, {-32, 32}},
    {{-16, -28}, {32, 0}, {0, 0}, {-32, 0}, {32, 32}, {0, 32}, {-32, 32}},
    {{-16, -28}, {16, -28}, {32, 0}, {0, 0}, {-32, 0}, {32, 32}, {0, 32}, {-32, 32}}};

}  // namespace

void ArrangeChipStacks(std::span<const Ref<ObjectPool>> stacks) {
  std::vector<Ref<ObjectPool>> filled;
  for (const Ref<ObjectPool>& stack : stacks)
    if (stack->GetActiveChildNum() > 0) filled.push_back(stack);
  size_t count = filled.size();
  // The table has layouts for up to eight stacks; with more, they all stay where they are.
  if (count >= std::size(kStackPlaces)) return;
  // Ascending by number of chips, so the lowest stacks get the first places, which lie in front.
  // Equal stacks keep their order.
  if (count >= 3)
    std::ranges::stable_sort(filled, {}, [](auto& stack) { return stack->GetActiveChildNum(); });
  for (size_t i = 0; i < count; ++i)
    filled[i]->object->SetLocalPosition({kStackPlaces[count][i].x, kStackPlaces[count][i].y, 0});
  if (count < 3) return;
  // From the front to the back.
  if (count == 3) std::swap(filled[0], filled[1]);
  // Each call puts its stack before those already moved, so the last one in the list ends up as
  // the first sibling, behind the others.
  for (const Ref<ObjectPool>& stack : filled) stack->object->SetAsFirstSibling();
}

// Values beyond the highest denomination lie on its stack.
size_t ChipStacks::StackOf(int64_t chipValue) const {
  // The pot must have at least one stack, or this subtraction wraps around.
  size_t highest = pot.size() - 1;
  if (chipValue < 1) return 0;
  return std::min<size_t>(ChipSetter::DenominationOf(chipValue).value_or(INT_MAX), highest);
}

Ref<ChipSetter> ChipStacks::PutChip(int64_t chipValue) {
  Ref<SceneObject> taken = pot.at(StackOf(chipValue))->AllocPooledObject();
  Ref<ChipSetter> chip = taken ? taken->GetComponent<ChipSetter>() : nullptr;
  if (chip) chip->SetChip(chipValue);
  return chip;
}

int64_t ChipStacks::Consolidate(int64_t chipValue) {
  size_t stack = StackOf(chipValue);
  // The highest stack is never traded in, as there is none above it. With nine chips of 100 lying
  // there, a tenth clears the stack and 1,000 is returned for the caller to put.
  if (stack + 1 >= pot.size() || pot[stack]->GetActiveChildNum() < kFullStack) return chipValue;
  pot[stack]->ClearAllPooledObjects(false);
  return chipValue * 10;
}

// For 203 the first round shows 1 and 100 and leaves 102, the second shows the same and leaves 1,
// and the third shows 1.
Routine ChipStacks::PayOutByDigits(int64_t value, std::function<void(int64_t)> showChip) {
  while (value > 0) {
    int64_t chipValue = 1;
    for (int64_t digits = value; digits > 0; digits /= 10) {
      if (digits % 10 > 0) {
        showChip(chipValue);
        value -= chipValue;
      }
      // Stops at the top digit, since one more factor of ten would overflow for a value of 19
      // digits.
      if (digits >= 10) chipValue *= 10;
    }
    co_await Seconds(0.1);
  }
  co_await Seconds(0.2);
}

void ChipStacks::ClearCoin() {
  for (const Ref<ObjectPool>& stack : pot) stack->ClearAllPooledObjects(false);
}

Ref<SceneObject> ChipStacks::CopyCoinPotObj() const {
  Ref<SceneObject> copy = Instantiate(object);
  copy->SetPosition(object->Position());
  copy->SetAngles({});
  Ref<ChipStacks> copied = copy->GetComponent<ChipStacks>();
  // The copy is emptied first, so that chips it brought along are not counted twice when the
  // stacks are refilled.
  copied->ClearCoin();
  for (size_t i = 0; i < pot.size(); ++i)
    for (const Ref<SceneObject>& shown : pot[i]->GetActiveChildList()) {
      Ref<SceneObject> taken = copied->pot[i]->AllocPooledObject();
      Ref<ChipSetter> chip = shown->GetComponent<ChipSetter>();
      if (taken && chip) taken->GetComponent<ChipSetter>()->SetChip(chip->coinVal);
    }
  return copy;
}

}  // namespace client
