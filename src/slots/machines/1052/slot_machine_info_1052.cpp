#include "slots/machines/1052/slot_machine_info_1052.h"

#include "engine/text/format.h"

namespace slots::s1052 {

// Unlike the base class, this saves no reels when free games start, and keeps the buy offer of the
// last bet answer.
void SlotMachineInfo1052::SetData(const SpinData& spinData, int machineCount, int reelColumn,
                                  int reelRow, bool includeFeatureToLineWin) {
  LogDebug("Custom Info SetData");
  IsFixedLink = false;
  int previousFreeTotal = IsFreespin ? FreespinTotalCount : 0;
  SetReels(spinData.reels, spinData.multi_result);
  SetNextReels(spinData.next_reels, spinData.multi_result);
  SetSyms(spinData.syms, spinData.multi_result);
  SetExtras(spinData.extras);  // may start a fixed link
  SetRespin(spinData.respin_start, spinData.respin);
  SetLinkRespin(spinData.link_respin_cnt, spinData.link_respin);
  SetFreespins(spinData.free_start, spinData.free_remained, spinData.free_total, IsRespin,
               IsLinkRespin);
  SetExtraSpins(previousFreeTotal, spinData.free_total, spinData.free_remained, IsFreespinRestart);
  SetChoice(spinData.free_choice);
  SetVariableSymbols(spinData.vs);
  SpinResult.SetData(spinData, CurrentTotalBet(), machineCount, reelColumn, reelRow,
                     includeFeatureToLineWin);
  SetTotalWin(SpinResult.WinCoinsTotal, SpinResult.WinPearlTotal, SpinResult.WinTicketTotal);
  SetJackpotCoins(spinData.progs, spinData.avg_progs, &SpinResult);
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
