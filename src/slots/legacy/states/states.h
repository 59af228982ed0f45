#pragma once
// The states of the animator flow. Each fires "GoNext" when it is done, unless said otherwise.
#include "slots/legacy/states/state_machine.h"

namespace client::legacy {

class ClassicRewindController;
class SlotGameRestoreBase;
class SlotMachineGameButtonState;
class SlotMachineJackpotGameManager;
class SlotMachineMinorBonusGameController;
class SlotMachineReelEventStandard;
class SlotMachineStateDizoZizorerMainEvent;
class SlotMachineStateMonsterMainEvent;
class WarriorMysteryMain;

// --- opening -------------------------------------------------------------------------------------

// Tells the graph the "RestoreStep".
class SlotMachineStateInitDone : public StateBase {
  COMPONENT(SlotMachineStateInitDone, StateBase)
 public:
  Routine Enter(Ref<StateMachine> machine) override;
};

// Sets "IsRestore" where there is a game to restore.
class SlotMachineStateMainInit : public StateBase {
  COMPONENT(SlotMachineStateMainInit, StateBase)
 public:
  Routine Enter(Ref<StateMachine> machine) override;
};

// Puts the machine where the interrupted game was.
class SlotMachineStateGameRestore : public StateBase {
  COMPONENT(SlotMachineStateGameRestore, StateBase)
 public:
  Ref<SlotGameRestoreBase> slotGameRestoreBase;

  Routine Enter(Ref<StateMachine> machine) override;
};

// --- a spin --------------------------------------------------------------------------------------

// Waits for the player, or for the next auto spin.
class SlotMachineStateMainReady : public StateBase {
  COMPONENT(SlotMachineStateMainReady, StateBase)
 public:
  Routine Enter(Ref<StateMachine> machine) override;
};

// Takes the bet, or fires "NotEnough".
class SlotMachineStateMainStart : public StateBase {
  COMPONENT(SlotMachineStateMainStart, StateBase)
 public:
  Routine Enter(Ref<StateMachine> machine) override;
};

// Clears the last win away; counts a free game down.
class SlotMachineStateGameStart : public StateBase {
  COMPONENT(SlotMachineStateGameStart, StateBase)
 public:
  Routine Enter(Ref<StateMachine> machine) override;
};

// Asks the server and waits for the result.
class SlotMachineStateGameLogicReq : public StateBase {
  COMPONENT(SlotMachineStateGameLogicReq, StateBase)
 public:
  Routine Enter(Ref<StateMachine> machine) override;
};

// Starts the reels.
class SlotMachineStateGameRun : public StateBase {
  COMPONENT(SlotMachineStateGameRun, StateBase)
 public:
  Routine Enter(Ref<StateMachine> machine) override;
};

// Gives the reels their symbols. A lost game is ended at once.
class SlotMachineStateGameLogicDone : public StateBase {
  COMPONENT(SlotMachineStateGameLogicDone, StateBase)
 public:
  Routine Enter(Ref<StateMachine> machine) override;
};

// Stops the reels; the hub moves on when they rest.
class SlotMachineStateGameBreak : public StateBase {
  COMPONENT(SlotMachineStateGameBreak, StateBase)
 public:
  Routine Enter(Ref<StateMachine> machine) override;

 private:
  Ref<SlotMachineGameButtonState> buttonState;
  Ref<ClassicRewindController> RewindController;
};

class SlotMachineStateGameStop : public StateBase {
  COMPONENT(SlotMachineStateGameStop, StateBase)
 public:
  Routine Enter(Ref<StateMachine> machine) override;
};

// Shows what features do to the cells.
class SlotMachineStateMysteryEvent : public StateBase {
  COMPONENT(SlotMachineStateMysteryEvent, StateBase)
 public:
  Ref<WarriorMysteryMain> warriorMysteryMain;
  Ref<SlotMachineMinorBonusGameController> minorBonusGameController;

  Routine Enter(Ref<StateMachine> machine) override;

 protected:
  void OnCreated() override;

 private:
  Ref<SlotMachineReelEventStandard> slotMachineReelEventStandard;
};

// A theme's own event in the main game.
class SlotMachineStateMainEvent : public StateBase {
  COMPONENT(SlotMachineStateMainEvent, StateBase)
 public:
  Ref<SlotMachineStateMonsterMainEvent> slotMachineStateMonsterMainEvent;
  Ref<SlotMachineStateDizoZizorerMainEvent> slotMachineStateDizoZizorerMainEvent;

  void RestoreMain();
  Routine Enter(Ref<StateMachine> machine) override;
};

// Takes multipliers and spent sticky wilds away, in free games.
class SlotMachineStateRemoveEvent : public StateBase {
  COMPONENT(SlotMachineStateRemoveEvent, StateBase)
 public:
  Routine Enter(Ref<StateMachine> machine) override;
};

// The pause after a spin.
class SlotMachineStateGameEnd : public StateBase {
  COMPONENT(SlotMachineStateGameEnd, StateBase)
 public:
  Routine Enter(Ref<StateMachine> machine) override;
};

// Ends the game at the server.
class SlotMachineStateMainEnd : public StateBase {
  COMPONENT(SlotMachineStateMainEnd, StateBase)
 public:
  Routine Enter(Ref<StateMachine> machine) override;
};

// --- wins ----------------------------------------------------------------------------------------

// Fires "IsNoWin" where nothing is won.
class SlotMachineStateAwardCheck : public StateBase {
  COMPONENT(SlotMachineStateAwardCheck, StateBase)
 public:
  Routine Enter(Ref<StateMachine> machine) override;
};

// Counts the prize up and shows its lines.
class SlotMachineStateAwardPrize : public StateBase {
  COMPONENT(SlotMachineStateAwardPrize, StateBase)
 public:
  bool isShowAllLineEvent = true;  // in auto spins and free games it waits for them

  virtual int64_t SetAwardPrize();
  Routine Enter(Ref<StateMachine> machine) override;
};

// Fires "IsEndFree" after the last free game.
class SlotMachineStateAwardDone : public StateBase {
  COMPONENT(SlotMachineStateAwardDone, StateBase)
 public:
  Routine Enter(Ref<StateMachine> machine) override;
};

// --- jackpots ------------------------------------------------------------------------------------

// Fires "IsWinJackpot".
class SlotMachineStateJackpotCheck : public StateBase {
  COMPONENT(SlotMachineStateJackpotCheck, StateBase)
 public:
  Routine Enter(Ref<StateMachine> machine) override;
};

class SlotMachineStateJackpotAward : public StateBase {
  COMPONENT(SlotMachineStateJackpotAward, StateBase)
 public:
  Routine Enter(Ref<StateMachine> machine) override;
};

class SlotMachineStateJackpotAwardDone : public StateBase {
  COMPONENT(SlotMachineStateJackpotAwardDone, StateBase)
 public:
  Routine Enter(Ref<StateMachine> machine) override;
};

class SlotMachineStateJackpotGameStart : public StateBase {
  COMPONENT(SlotMachineStateJackpotGameStart, StateBase)
 public:
  Ref<SlotMachineJackpotGameManager> slotMachineJackpotGameManager;

  Routine Enter(Ref<StateMachine> machine) override;
};

// The jackpot game moves on when it has shown its result.
class SlotMachineStateJackpotGameRun : public StateBase {
  COMPONENT(SlotMachineStateJackpotGameRun, StateBase)
};

class SlotMachineStateJackpotGameEnd : public StateBase {
  COMPONENT(SlotMachineStateJackpotGameEnd, StateBase)
 public:
  Ref<SlotMachineJackpotGameManager> slotMachineJackpotGameManager;

  Routine Enter(Ref<StateMachine> machine) override;
};

// --- bonus games ---------------------------------------------------------------------------------

// Fires "IsWinBonus".
class SlotMachineStateBonusGameCheck : public StateBase {
  COMPONENT(SlotMachineStateBonusGameCheck, StateBase)
 public:
  Routine Enter(Ref<StateMachine> machine) override;
};

class SlotMachineStateBonusAward : public StateBase {
  COMPONENT(SlotMachineStateBonusAward, StateBase)
 public:
  Routine Enter(Ref<StateMachine> machine) override;
};

class SlotMachineStateBonusGameStart : public StateBase {
  COMPONENT(SlotMachineStateBonusGameStart, StateBase)
 public:
  Routine Enter(Ref<StateMachine> machine) override;
};

// The hub moves on when the bonus game reports its end.
class SlotMachineStateBonusGameRun : public StateBase {
  COMPONENT(SlotMachineStateBonusGameRun, StateBase)
 public:
  Routine Enter(Ref<StateMachine> machine) override;
};

class SlotMachineStateBonusGameEnd : public StateBase {
  COMPONENT(SlotMachineStateBonusGameEnd, StateBase)
 public:
  Routine Enter(Ref<StateMachine> machine) override;
};

// --- free games ----------------------------------------------------------------------------------

// Fires "IsWinFree".
class SlotMachineStateFreeGameCheck : public StateBase {
  COMPONENT(SlotMachineStateFreeGameCheck, StateBase)
 public:
  Routine Enter(Ref<StateMachine> machine) override;
};

// Shows the scatters, their prize and the games that are won.
class SlotMachineStateFreeAward : public StateBase {
  COMPONENT(SlotMachineStateFreeAward, StateBase)
 public:
  Routine Enter(Ref<StateMachine> machine) override;
};

class SlotMachineStateFreeGameStart : public StateBase {
  COMPONENT(SlotMachineStateFreeGameStart, StateBase)
 public:
  Routine Enter(Ref<StateMachine> machine) override;
};

// Shows the total; the graph leaves it by itself.
class SlotMachineStateFreeGameResult : public StateBase {
  COMPONENT(SlotMachineStateFreeGameResult, StateBase)
 public:
  Routine Enter(Ref<StateMachine> machine) override;
};

// Goes back to the spin that won the free games.
class SlotMachineStateFreeGameEnd : public StateBase {
  COMPONENT(SlotMachineStateFreeGameEnd, StateBase)
 public:
  Routine Enter(Ref<StateMachine> machine) override;
};

}  // namespace client::legacy
