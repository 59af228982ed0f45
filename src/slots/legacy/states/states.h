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
FLOW_STATE(SlotMachineStateInitDone)

// Sets "IsRestore" where there is a game to restore.
FLOW_STATE(SlotMachineStateMainInit)

// Puts the machine where the interrupted game was.
class SlotMachineStateGameRestore : public StateBase {
  COMPONENT(SlotMachineStateGameRestore, StateBase)
 public:
  Ref<SlotGameRestoreBase> slotGameRestoreBase;

  Routine Enter(Ref<StateMachine> machine) override;
};

// --- a spin --------------------------------------------------------------------------------------

// Waits for the player, or for the next auto spin.
FLOW_STATE(SlotMachineStateMainReady)

// Takes the bet, or fires "NotEnough".
FLOW_STATE(SlotMachineStateMainStart)

// Clears the last win away; counts a free game down.
FLOW_STATE(SlotMachineStateGameStart)

// Asks the server and waits for the result.
FLOW_STATE(SlotMachineStateGameLogicReq)

// Starts the reels.
FLOW_STATE(SlotMachineStateGameRun)

// Gives the reels their symbols. A lost game is ended at once.
FLOW_STATE(SlotMachineStateGameLogicDone)

// Stops the reels; the hub moves on when they rest.
class SlotMachineStateGameBreak : public StateBase {
  COMPONENT(SlotMachineStateGameBreak, StateBase)
 public:
  Routine Enter(Ref<StateMachine> machine) override;

 private:
  Ref<SlotMachineGameButtonState> buttonState;
  Ref<ClassicRewindController> RewindController;
};

FLOW_STATE(SlotMachineStateGameStop)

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
FLOW_STATE(SlotMachineStateRemoveEvent)

// The pause after a spin.
FLOW_STATE(SlotMachineStateGameEnd)

// Ends the game at the server.
FLOW_STATE(SlotMachineStateMainEnd)

// --- wins ----------------------------------------------------------------------------------------

// Fires "IsNoWin" where nothing is won.
FLOW_STATE(SlotMachineStateAwardCheck)

// Counts the prize up and shows its lines.
class SlotMachineStateAwardPrize : public StateBase {
  COMPONENT(SlotMachineStateAwardPrize, StateBase)
 public:
  bool isShowAllLineEvent = true;  // in auto spins and free games it waits for them

  virtual int64_t SetAwardPrize();
  Routine Enter(Ref<StateMachine> machine) override;
};

// Fires "IsEndFree" after the last free game.
FLOW_STATE(SlotMachineStateAwardDone)

// --- jackpots ------------------------------------------------------------------------------------

// Fires "IsWinJackpot".
FLOW_STATE(SlotMachineStateJackpotCheck)

FLOW_STATE(SlotMachineStateJackpotAward)

FLOW_STATE(SlotMachineStateJackpotAwardDone)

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
FLOW_STATE(SlotMachineStateBonusGameCheck)

FLOW_STATE(SlotMachineStateBonusAward)

FLOW_STATE(SlotMachineStateBonusGameStart)

// The hub moves on when the bonus game reports its end.
FLOW_STATE(SlotMachineStateBonusGameRun)

FLOW_STATE(SlotMachineStateBonusGameEnd)

// --- free games ----------------------------------------------------------------------------------

// Fires "IsWinFree".
FLOW_STATE(SlotMachineStateFreeGameCheck)

// Shows the scatters, their prize and the games that are won.
FLOW_STATE(SlotMachineStateFreeAward)

FLOW_STATE(SlotMachineStateFreeGameStart)

// Shows the total; the graph leaves it by itself.
FLOW_STATE(SlotMachineStateFreeGameResult)

// Goes back to the spin that won the free games.
FLOW_STATE(SlotMachineStateFreeGameEnd)

}  // namespace client::legacy
