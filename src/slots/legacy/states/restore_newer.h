#pragma once
// The restore workers of the animator flow. SlotMachineStateGameRestore runs one of them; the graph
// then branches on "RestoreStep".
#include "slots/legacy/states/restore_base.h"

namespace client::legacy {

// A spin of the main game is played again.
class SlotMachineRestoreMainRun : public SlotGameRestoreBase {
  COMPONENT(SlotMachineRestoreMainRun, SlotGameRestoreBase)
 public:
  Routine OnRestoreGame() override;
};

// A free game is played again.
class SlotMachineRestoreFreeRun : public SlotGameRestoreBase {
  COMPONENT(SlotMachineRestoreFreeRun, SlotGameRestoreBase)
 public:
  Routine OnRestoreGame() override;
};

// The free games are over; their total is still to be shown.
class SlotMachineRestoreFreeResult : public SlotGameRestoreBase {
  COMPONENT(SlotMachineRestoreFreeResult, SlotGameRestoreBase)
 public:
  Routine OnRestoreGame() override;
};

// A bonus game goes on.
class SlotMachineRestoreBonusRun : public SlotGameRestoreBase {
  COMPONENT(SlotMachineRestoreBonusRun, SlotGameRestoreBase)
 public:
  Routine OnRestoreGame() override;
};

// A jackpot game goes on.
class SlotMachineRestoreJackpotResult : public SlotGameRestoreBase {
  COMPONENT(SlotMachineRestoreJackpotResult, SlotGameRestoreBase)
 public:
  Routine OnRestoreGame() override;
};

// The mystery event of a main game goes on.
class SlotMachineStateMysteryRestoreMain : public SlotGameRestoreBase {
  COMPONENT(SlotMachineStateMysteryRestoreMain, SlotGameRestoreBase)
 public:
  Routine OnRestoreGame() override;
};

}  // namespace client::legacy
