#pragma once
// The restore of the older flow runs as the extension of MainInit. Its worker chooses the state
// that follows.
#include "slots/legacy/flow/game_state_machine.h"
#include "slots/legacy/states/restore_base.h"

namespace client::legacy {

class SlotGameRestoreState : public SlotGameStateExtend {
  COMPONENT(SlotGameRestoreState, SlotGameStateExtend)
 public:
  Routine Enter(Ref<SlotGameStateBase> state) override;
  virtual void InitRestore();  // before MainInit is entered
  virtual void OnException();  // normalises the saved step

 protected:
  Ref<SlotGameController> gameController;
  Ref<SlotGameStateMainInit> slotGameStateMainInit;
  Ref<SlotGameRestoreBase> slotGameRestoreBase;
};

class SlotGameRestoreManager : public SlotGameRestoreState {
  COMPONENT(SlotGameRestoreManager, SlotGameRestoreState)
 public:
  Routine Enter(Ref<SlotGameStateBase> state) override;
  void InitRestore() override;

 private:
  Ref<SlotGameButtonState> slotGameButtonState;
};

// The steps that the workers of this flow share.
class SlotGameRestoreWorker : public SlotGameRestoreBase {
  COMPONENT(SlotGameRestoreWorker, SlotGameRestoreBase)
 protected:
  void Finish(SlotGameState nextState);  // lets the loading screen go
  void ShowMainResult();
  Routine ShowFreeResult();
  void ShowFreeSymbols();
  void RestoreStickyWilds(bool skipWilds);
  Routine StartRaruvIrazerev();
  Routine RestoreVidUrOredidi();
};

// A spin of the main game is played again if it has won.
RESTORE_WORKER(SlotGameRestoreMainRun, SlotGameRestoreWorker)

// A free game is played again.
RESTORE_WORKER(SlotGameRestoreFreeRun, SlotGameRestoreWorker)

// Vid ur Oredidi's free games are about to begin, and their direction may be chosen already.
RESTORE_WORKER(SlotGameRestoreFreeDirection, SlotGameRestoreWorker)

// The reels of the main game have stopped.
RESTORE_WORKER(SlotGameRestoreMainAwardPrize, SlotGameRestoreWorker)

// The reels of a free game have stopped.
RESTORE_WORKER(SlotGameRestoreFreeAwardPrize, SlotGameRestoreWorker)

// A bonus game is won.
RESTORE_WORKER(SlotGameRestoreBonusEnter, SlotGameRestoreWorker)

// A bonus game goes on; it lets the loading screen go when it is ready.
RESTORE_WORKER(SlotGameRestoreBonusStart, SlotGameRestoreWorker)

// A bonus game is over.
RESTORE_WORKER(SlotGameRestoreBonusEnd, SlotGameRestoreWorker)

// Free games are won during free games.
RESTORE_WORKER(SlotGameRestoreFreeAward, SlotGameRestoreWorker)

// The free games are over; their total is still to be shown.
RESTORE_WORKER(SlotGameRestoreFreeResult, SlotGameRestoreWorker)

// Their total has been shown.
RESTORE_WORKER(SlotGameRestoreFreeEnd, SlotGameRestoreWorker)

}  // namespace client::legacy
