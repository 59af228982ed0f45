#pragma once
#include "tables/base/chip_setter.h"
#include "tables/blackjack/declarations.h"

namespace client {

// A chip on its way to a betting spot.
class BlackjackChip : public ChipSetter {
  COMPONENT(BlackjackChip, ChipSetter)
 public:
  bj::TCHIP_BET_BUTTONTYPE betType{};  // NONE: the insurance
  RoutineHandle takeOff;               // while it waits for its turn to fly
};

// One bet of a seat.
struct BlackjackChipStackInfo {
  bj::TCHIP_BET_BUTTONTYPE betType{};
  int64_t chipCostSum = 0;
  std::vector<Ref<BlackjackChip>> chipList;  // those that have landed are in their pool again

  int Count() const { return static_cast<int>(chipList.size()); }
  void Add(Ref<BlackjackChip> chip);
  void Clear();
  // The powers of ten that make up an amount, largest first. Empty from 100,000,000 on.
  static std::vector<int64_t> GetChipValueList(int64_t total);
};

}  // namespace client
