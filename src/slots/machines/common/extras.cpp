/*
 * Copies the extras of an answer into an Extras object, and guards the reads from it. Missing
 * indices and numbers too large for an int become fallbacks, and warnings go to the log instead of
 * stopping the game. Spin, choice and special extras differ only in the getters that CopyExtras is
 * given.
 */
#include "slots/machines/common/extras.h"

#include "engine/text/format.h"
#include "slots/framework/machine/slot_machine_info.h"

namespace slots {

bool Extras::Require(int count) const {
  if (Count() < count)
    LogWarning(Format("[SlotMachine] the answer has {0} extras, {1} are needed", Count(), count));
  return Count() >= count;
}

void Extras::WarnIfCutOff(int first, int groupSize) const {
  // With 10 extras, first 3 and groups of 2, 7 are left and the remainder is 1, so Require(11)
  // logs the warning. A start past the end leaves 0 and stays silent.
  int rest = std::max(Count() - std::max(first, 0), 0) % groupSize;
  if (rest > 0) Require(Count() - rest + groupSize);
}

int Extras::Int(int index, int fallback) const {
  constexpr int64_t kMost = 2'000'000'000;  // leaves a machine room to count up or down from it
  int64_t value = At(index, fallback);
  // The check is done in 64 bits, before the cast could change the value.
  if (value >= -kMost && value <= kMost) return static_cast<int>(value);
  // A missing index gives the fallback silently; only a value that the answer really holds is
  // reported.
  if (Has(index)) LogWarning(Format("[SlotMachine] extra {0} is out of range: {1}", index, value));
  return fallback;
}

std::vector<int64_t> Extras::Range(int first, int count, int64_t fallback) const {
  std::vector<int64_t> range;
  for (int i = 0; i < count; ++i) range.push_back(At(first + i, fallback));
  return range;
}

std::vector<int> Extras::Ints(int first, int count, int fallback) const {
  std::vector<int> range;
  for (int i = 0; i < count; ++i) range.push_back(Int(first + i, fallback));
  return range;
}

static Extras CopyExtras(const SlotMachineInfo& info, int count,
                         int64_t (SlotMachineInfo::*valueAt)(int) const) {
  std::vector<int64_t> values;
  for (int i = 0; i < count; ++i) values.push_back((info.*valueAt)(i));
  return Extras(std::move(values));
}

Extras SpinExtras(const SlotMachineInfo& info) {
  return CopyExtras(info, info.GetExtrasCount(), &SlotMachineInfo::GetExtraValue);
}
bool HasNewExtras(const SlotMachineInfo& info) {
  // Looks at the spin's own data, where the list may be absent as well as empty.
  const auto& extras = info.SpinResult.GetData().extras;
  return extras && !extras->empty();
}
Extras ChoiceExtras(const SlotMachineInfo& info) {
  return CopyExtras(info, info.GetChoiceExtrasCount(), &SlotMachineInfo::GetChoiceExtraValue);
}
Extras SpecialExtras(const SlotMachineInfo& info) {
  return CopyExtras(info, info.GetSpecialExtrasCount(), &SlotMachineInfo::GetSpecialExtraValue);
}

}  // namespace slots
