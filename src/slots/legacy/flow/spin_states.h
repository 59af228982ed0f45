#pragma once
// The states of the older flow that carry a spin from the bet to the end of its round.
#include "slots/legacy/flow/game_state_machine.h"

namespace client::legacy {

class SlotGameButtonState;

// Waits for the server's first answer.
class SlotGameStateInit : public SlotGameStateWithNext {
  COMPONENT(SlotGameStateInit, SlotGameStateWithNext)
 public:
  SlotGameStateInit() : Base(SlotGameState::Init, SlotGameState::None) {}
  Routine Run() override;
  Routine Exit() override;
};

// Goes on to the ready state, or into a game that is being restored.
class SlotGameStateMainInit : public SlotGameStateWithNext {
  COMPONENT(SlotGameStateMainInit, SlotGameStateWithNext)
 public:
  SlotGameState restoreState = SlotGameState::None;  // made current without its run

  SlotGameStateMainInit() : Base(SlotGameState::MainInit, SlotGameState::MainReady) {}
  Routine Run() override;
};

// Waits for a spin.
class SlotGameStateMainReady : public SlotGameStateBase {
  COMPONENT(SlotGameStateMainReady, SlotGameStateBase)
 public:
  SlotGameStateMainReady() : Base(SlotGameState::MainReady) {}
  Routine Run() override;
};

// Takes the bet, or goes back.
class SlotGameStateMainStart : public SlotGameStateWithNext {
  COMPONENT(SlotGameStateMainStart, SlotGameStateWithNext)
 public:
  SlotGameState prevState = SlotGameState::MainReady;
  Ref<SlotGameStateBase> replacePrevState;

  SlotGameStateMainStart() : Base(SlotGameState::MainStart, SlotGameState::GameStart) {}
  Routine Run() override;
};

// Begins a paid or a free spin.
FLOW_STEP(SlotGameStateGameStart, GameStart, GameRun)

// Starts the reels and waits for the result.
FLOW_STEP(SlotGameStateGameRun, GameRun, GameLogic)

// Tells the reels where to stop.
FLOW_STEP(SlotGameStateGameLogic, GameLogic, GameBreak)

// Has the reels stop. Their report moves the flow on.
class SlotGameStateGameBreak : public SlotGameStateWithNext {
  COMPONENT(SlotGameStateGameBreak, SlotGameStateWithNext)
 public:
  SlotGameStateGameBreak() : Base(SlotGameState::GameBreak, SlotGameState::None) {}
  Routine Run() override;

 private:
  bool AreReelsAtFullSpeed() const;

  Ref<SlotGameButtonState> buttonState;
};

// The reels rest.
FLOW_STEP(SlotGameStateGameStop, GameStop, AwardCheck)

// Chooses between the features, the award and the end.
FLOW_STEP(SlotGameStateAwardCheck, AwardCheck, JackpotCheck)

// Counts the win up and shows its lines.
class SlotGameStateAwardPrize : public SlotGameStateWithNext {
  COMPONENT(SlotGameStateAwardPrize, SlotGameStateWithNext)
 public:
  bool isShowAllLineEvent = true;  // auto spin and free games wait until every line was shown

  SlotGameStateAwardPrize() : Base(SlotGameState::AwardPrize, SlotGameState::AwardDone) {}
  Routine Run() override;
};

// Ends the free games after their last spin.
class SlotGameStateAwardDone : public SlotGameStateWithNext {
  COMPONENT(SlotGameStateAwardDone, SlotGameStateWithNext)
 public:
  SlotGameState freeEndState = SlotGameState::FreeEnd;
  Ref<SlotGameStateBase> replaceFreeEndState;

  SlotGameStateAwardDone() : Base(SlotGameState::AwardDone, SlotGameState::GameEnd) {}
  Routine Run() override;
};

// Pauses before the next spin. After free games it pays the spin that has won them.
class SlotGameStateGameEnd : public SlotGameStateWithNext {
  COMPONENT(SlotGameStateGameEnd, SlotGameStateWithNext)
 public:
  SlotGameState freeContinueState = SlotGameState::GameStart;
  Ref<SlotGameStateBase> replaceFreeContinueState;

  SlotGameStateGameEnd() : Base(SlotGameState::GameEnd, SlotGameState::MainEnd) {}
  Routine Run() override;
};

// Ends the round at the server.
FLOW_STEP(SlotGameStateMainEnd, MainEnd, MainReady)

}  // namespace client::legacy
