#pragma once
// Steps of a spin, for machines that replace a state or add one.
#include "slots/framework/framework.h"

namespace slots {

// For a StopSpin that sells no feature and decides by itself which jackpot values to show: pays for
// the spin and gives the answer to the info. False: the machine awaits no answer.
inline bool TakeSpinAnswer(SlotMachine& machine, const SpinData& spinData) {
  if (!machine.IsInitialized()) return false;
  if (machine.CurrentState != SlotMachineState::SPIN_START) {
    LogInfo("[SlotMachine] wrong state.");
    return false;
  }
  SlotMachineInfo& info = *machine.Info;
  if (info.isPaid) machine.PayCoins(machine.GetCurrentTotalBet());
  if (machine.updateNextReelType == UpdateNextReelType::SpinStop) info.UpdateNextReels();
  Ref<ReelGroup> reels = machine.MainMachine()->reelGroup();
  info.SetData(spinData, machine.machineGroup.EnabledCount(), reels->Column(), reels->Row(),
               machine.includeFeatureToLineWin);
  return true;
}

// Shows the win of a feature: grades it against the current bet, then runs the machine's HitBigwin
// or HitNormal, which count up the win and the total. The coins are credited in ResultEndState.
inline Routine HitFeatureWin(SlotMachine& machine, int64_t win, int64_t totalWin,
                             bool hitSymbols = false) {
  WinGrade grade = machine.GetWinGrade(win);
  return SlotMachine::IsBigWin(grade) ? machine.HitBigwin(grade, win, totalWin, hitSymbols)
                                      : machine.HitNormal(grade, win, totalWin, hitSymbols);
}

// The same for what the last answer's feature pays, and the total that the machine has.
inline Routine HitFeatureWin(SlotMachine& machine) {
  return HitFeatureWin(machine, machine.Info->SpinResult.WinCoinsFeature,
                       machine.Info->TotalWinCoins);
}

}  // namespace slots
