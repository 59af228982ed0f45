#pragma once
#include "slots/framework/machine/slot_machine_info.h"

namespace slots::s1052 {

// Adds the fixed link: a link game without respins, which the client starts by itself when a spin
// fills the whole grid.
class SlotMachineInfo1052 : public SlotMachineInfo {
 public:
  using SetExtraEvent = Event<>;
  using SlotMachineInfo::SetData;
  using SlotMachineInfo::SlotMachineInfo;

  SetExtraEvent OnExtraSetting;
  bool IsFixedLink = false;

  void SetData(const SpinData& spinData, int machineCount, int reelColumn, int reelRow,
               bool includeFeatureToLineWin) override;

  void OnStartFixedLink();
  void OnEndFixedLink();
  void OnInitFixedLink();
  void SetFreeAndLinkState() { IsStackedTotalWin = true; }

 protected:
  using SlotMachineInfo::SetJackpotCoins;
  void SetJackpotCoins(const std::vector<int64_t>& jackpots,
                       const std::vector<int64_t>& averageJackpots,
                       const slots::SpinResult* spinResult) override;
  void SetLinkRespin(int count, int remain) override;
  void SetExtras(const std::optional<std::vector<int64_t>>& values) override;
};

}  // namespace slots::s1052
