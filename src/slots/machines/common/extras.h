#pragma once
#include "slots/framework/types.h"

namespace slots {

class SlotMachineInfo;

// A copy of the extras of an answer, read by index. No index is out of bounds: what the answer
// lacks reads as the fallback.
//
//   Extras extras = SpinExtras(*Info);
//   int potStep = extras.Int(EXTRA_POT_STEP);
//   for (auto [cell, value] : extras.Groups<2>(EXTRA_FIRST_COIN)) ...
class Extras {
 public:
  explicit Extras(std::vector<int64_t> values) : values_(std::move(values)) {}

  int Count() const { return static_cast<int>(values_.size()); }
  bool Has(int index) const { return index >= 0 && index < Count(); }
  // Whether there are at least so many; logs a warning if not.
  bool Require(int count) const;

  int64_t At(int index, int64_t fallback = 0) const {
    return Has(index) ? values_[index] : fallback;
  }
  int Int(int index, int fallback = 0) const;  // also the fallback for what does not fit an int

  // Always `count` values.
  std::vector<int64_t> Range(int first, int count, int64_t fallback = 0) const;
  std::vector<int> Ints(int first, int count, int fallback = 0) const;

  // The whole groups of N values from an index to the end; logs a warning if the last one is cut
  // off.
  template <int N>
  std::vector<std::array<int64_t, N>> Groups(int first) const {
    std::vector<std::array<int64_t, N>> groups;
    for (int at = std::max(first, 0); at <= Count() - N; at += N)
      std::copy_n(values_.begin() + at, N, groups.emplace_back().begin());
    WarnIfCutOff(first, N);
    return groups;
  }

 private:
  void WarnIfCutOff(int first, int groupSize) const;

  std::vector<int64_t> values_;
};

Extras SpinExtras(const SlotMachineInfo& info);  // of the last answer to enter, bet or spin
// Whether the answer of the last spin has brought any. Without them the earlier ones read as zeros.
bool HasNewExtras(const SlotMachineInfo& info);
Extras ChoiceExtras(const SlotMachineInfo& info);
Extras SpecialExtras(const SlotMachineInfo& info);

}  // namespace slots
