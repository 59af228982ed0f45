#pragma once
#include "slots/framework/machine/slot_machine.h"
#include "slots/framework/reels/reel_group.h"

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

}  // namespace slots
