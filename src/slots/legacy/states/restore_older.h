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
class SlotGameRestoreMainRun : public SlotGameRestoreWorker {
  COMPONENT(SlotGameRestoreMainRun, SlotGameRestoreWorker)
 public:
  Routine OnRestoreGame() override;
};

// A free game is played again.
class SlotGameRestoreFreeRun : public SlotGameRestoreWorker {
  COMPONENT(SlotGameRestoreFreeRun, SlotGameRestoreWorker)
 public:
  Routine OnRestoreGame() override;
};

// Vid ur Oredidi's free games are about to begin, and their direction may be chosen already.
class SlotGameRestoreFreeDirection : public SlotGameRestoreWorker {
  COMPONENT(SlotGameRestoreFreeDirection, SlotGameRestoreWorker)
 public:
  Routine OnRestoreGame() override;
};

// The reels of the main game have stopped.
class SlotGameRestoreMainAwardPrize : public SlotGameRestoreWorker {
  COMPONENT(SlotGameRestoreMainAwardPrize, SlotGameRestoreWorker)
 public:
  Routine OnRestoreGame() override;
};

// The reels of a free game have stopped.
class SlotGameRestoreFreeAwardPrize : public SlotGameRestoreWorker {
  COMPONENT(SlotGameRestoreFreeAwardPrize, SlotGameRestoreWorker)
 public:
  Routine OnRestoreGame() override;
};

// A bonus game is won.
class SlotGameRestoreBonusEnter : public SlotGameRestoreWorker {
  COMPONENT(SlotGameRestoreBonusEnter, SlotGameRestoreWorker)
 public:
  Routine OnRestoreGame() override;
};

// A bonus game goes on; it lets the loading screen go when it is ready.
class SlotGameRestoreBonusStart : public SlotGameRestoreWorker {
  COMPONENT(SlotGameRestoreBonusStart, SlotGameRestoreWorker)
 public:
  Routine OnRestoreGame() override;
};

// A bonus game is over.
class SlotGameRestoreBonusEnd : public SlotGameRestoreWorker {
  COMPONENT(SlotGameRestoreBonusEnd, SlotGameRestoreWorker)
 public:
  Routine OnRestoreGame() override;
};

// Free games are won during free games.
class SlotGameRestoreFreeAward : public SlotGameRestoreWorker {
  COMPONENT(SlotGameRestoreFreeAward, SlotGameRestoreWorker)
 public:
  Routine OnRestoreGame() override;
};

// The free games are over; their total is still to be shown.
class SlotGameRestoreFreeResult : public SlotGameRestoreWorker {
  COMPONENT(SlotGameRestoreFreeResult, SlotGameRestoreWorker)
 public:
  Routine OnRestoreGame() override;
};

// Their total has been shown.
class SlotGameRestoreFreeEnd : public SlotGameRestoreWorker {
  COMPONENT(SlotGameRestoreFreeEnd, SlotGameRestoreWorker)
 public:
  Routine OnRestoreGame() override;
};

}  // namespace client::legacy
