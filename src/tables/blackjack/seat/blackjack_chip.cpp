/*
 * Keeps the chips of one bet with their running sum, and splits an amount into chip values by
 * powers of ten.
 */
#include "tables/blackjack/seat/blackjack_chip.h"

namespace client {

FIELDS(BlackjackChip, betType)

void BlackjackChipStackInfo::Add(Ref<BlackjackChip> chip) {
  chipCostSum += chip->coinVal;
  chipList.push_back(chip);
}

void BlackjackChipStackInfo::Clear() {
  chipCostSum = 0;
  chipList.clear();
}

std::vector<int64_t> BlackjackChipStackInfo::GetChipValueList(int64_t total) {
  std::vector<int64_t> values;
  if (!ChipSetter::DenominationOf(total)) return values;
  // 2,350,000 gives two of 1,000,000, three of 100,000 and five of 10,000.
  for (int64_t value = 10'000'000; value > 0; total %= value, value /= 10)
    values.insert(values.end(), static_cast<size_t>(total / value), value);
  return values;
}

}  // namespace client
