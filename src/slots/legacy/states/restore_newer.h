#pragma once
// The restore workers of the animator flow. SlotMachineStateGameRestore runs one of them; the graph
// then branches on "RestoreStep".
#include "slots/legacy/states/restore_base.h"

namespace client::legacy {

// A spin of the main game is played again.
RESTORE_WORKER(SlotMachineRestoreMainRun, SlotGameRestoreBase)

// A free game is played again.
RESTORE_WORKER(SlotMachineRestoreFreeRun, SlotGameRestoreBase)

// The free games are over; their total is still to be shown.
RESTORE_WORKER(SlotMachineRestoreFreeResult, SlotGameRestoreBase)

// A bonus game goes on.
RESTORE_WORKER(SlotMachineRestoreBonusRun, SlotGameRestoreBase)

// A jackpot game goes on.
RESTORE_WORKER(SlotMachineRestoreJackpotResult, SlotGameRestoreBase)

// The mystery event of a main game goes on.
RESTORE_WORKER(SlotMachineStateMysteryRestoreMain, SlotGameRestoreBase)

}  // namespace client::legacy
