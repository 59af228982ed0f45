#include "slots/machines/1052/slot_machine_info_1052.h"

#include "engine/text/format.h"

namespace slots::s1052 {

void SlotMachineInfo1052::SetData(const SpinData& spinData, int machineCount, int reelColumn,
                                  int reelRow, bool includeFeatureToLineWin) {
  LogDebug("Custom Info SetData");
  IsFixedLink = false;  // the answer's extras may set it again
  SlotMachineInfo::SetData(spinData, machineCount, reelColumn, reelRow, includeFeatureToLineWin);
}

// The last answer of a link game has the values after the win, which must not show before it is
// paid.
void SlotMachineInfo1052::SetJackpotCoins(const std::vector<int64_t>& jackpots,
                                          const std::vector<int64_t>& averageJackpots,
                                          const slots::SpinResult*) {
  LogDebug("SetJackpotCoins ----- {0}", IsFixedLink);
  finalJackpotCoins = jackpots;
  averageFinalJackpotCoins = averageJackpots;
  if (IsLinkRespinEnd) return;
  jackpotCoins = jackpots;
  averageJackpotCoins = averageJackpots;
}

void SlotMachineInfo1052::SetLinkRespin(int count, int remain) {
  if (!IsFixedLink) SlotMachineInfo::SetLinkRespin(count, remain);
}

void SlotMachineInfo1052::SetExtras(const std::optional<std::vector<int64_t>>& values) {
  SlotMachineInfo::SetExtras(values);
  OnExtraSetting();
}

void SlotMachineInfo1052::OnStartFixedLink() {
  IsFixedLink = IsLinkRespinStart = true;
  IsLinkRespinEnd = false;
}

void SlotMachineInfo1052::OnEndFixedLink() {
  IsLinkRespinStart = false;
  IsLinkRespinEnd = true;
}

void SlotMachineInfo1052::OnInitFixedLink() {
  IsFixedLink = IsLinkRespinStart = IsLinkRespinEnd = false;
}

}  // namespace slots::s1052
