/*
 * Runs one state at a time and passes it events, frame logic and late-frame work. A state moves on
 * through GoNextState, which hands its successor to SetState; that ends the old state, prepares
 * the new one and enters it.
 */
#include "zqlibs/state_machine.h"

#include "engine/text/format.h"

namespace client::zq {

FIELDS(zqState, stateMachine, nextState)
FIELDS(zqStateMachine, startState)
METHODS(zqStateMachine, OnEvent)

void zqState::Init(Ref<zqStateMachine> fsm) {
  // A machine assigned beforehand is kept.
  if (!stateMachine) stateMachine = fsm;
  // Cleared on each entry, so a state that is visited again can leave again.
  goNext = false;
}

bool zqState::GoNextState() {
  // False means the state has already moved on since its last Init.
  if (goNext) return false;
  if (!stateMachine) {
    LogError("state machine is null");
  } else if (nextState) {
    goNext = true;  // first, since the successor may come straight back to this state
    stateMachine->SetState(nextState);
  }
  return true;
}

void zqState::UnknownEventError(int eventID) const {
  LogError(Format("Unknown EventID({0}) is found in {1}", eventID, Name()));
}

void zqStateMachine::SetState(Ref<zqState> state) {
  if (!state) {
    running = false;
    return LogError("SimpleFSM error : the state is null.");
  }
  if (currentState) currentState->Exit();
  currentState = state;
  // Init comes before Enter, so Enter can already use the machine and call GoNextState.
  state->Init(this);
  state->Enter();
  running = true;
}

void zqStateMachine::OnEvent(int eventID) {
  // running is set only after a state has been entered, which keeps currentState from being used
  // before then.
  if (running) currentState->RunEvent(eventID);
}
void zqStateMachine::OnFrame() {
  if (running) currentState->RunLogic();
}
void zqStateMachine::OnLateFrame() {
  if (running) currentState->RunGui();
}

}  // namespace client::zq
