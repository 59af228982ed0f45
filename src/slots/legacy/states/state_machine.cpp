/*
 * Ties the states of an animator to components of the same name and starts their Enter and Exit
 * routines as the graph moves.
 */
#include "slots/legacy/states/state_machine.h"

#include "slots/legacy/hub/common.h"

namespace client::legacy {

FIELDS(StateBase, stateName)
FIELDS(StateMachine, states, extend)
METHODS(StateMachine, OnStateEnter, OnStateExit)

Routine StateBase::Enter(Ref<StateMachine>) { co_await NextFrame(); }
Routine StateBase::Exit(Ref<StateMachine>) { co_await NextFrame(); }

void StateMachine::OnCreated() {
  animator = GetComponent<Animator>();
  if (!animator) zqDebug::LogError("animator is not found.");
}

// If two components share a name, the first in the list is taken. An animator state without a
// component gives an empty Ref, and OnStateEnter then leaves currentState as it was.
Ref<StateBase> StateMachine::Find(const AnimatorStateInfo& info) const {
  for (const Ref<StateBase>& state : states)
    if (info.IsName(state->stateName)) return state;
  return {};
}

void StateMachine::OnStateEnter(const AnimatorStateInfo& info) {
  Ref<StateBase> state = Find(info);
  if (!state) return;
  currentState = state;
  for (const Ref<SceneObject>& listener : extend) listener->SendMessage("OnStateBegin", Ref(this));
  StartRoutine(state->Enter(this));
  for (const Ref<SceneObject>& listener : extend) listener->SendMessage("OnStateEnd", Ref(this));
}

void StateMachine::OnStateExit(const AnimatorStateInfo& info) {
  if (Ref<StateBase> state = Find(info)) StartRoutine(state->Exit(this));
}

}  // namespace client::legacy
