#pragma once
// The flow of the newer machines is the graph of an animator. Each of its states has a component of
// the same name, which does the work and moves the graph on by a parameter, mostly "GoNext".
#include "engine/animation/animator.h"

namespace client::legacy {

class StateMachine;

class StateBase : public Component {
  COMPONENT(StateBase, Component)
 public:
  std::string stateName;

  virtual Routine Enter(Ref<StateMachine> machine);
  virtual Routine Exit(Ref<StateMachine> machine);
};

class StateMachine : public Component {
  COMPONENT(StateMachine, Component)
 public:
  Ref<Animator> animator;
  Ref<StateBase> currentState;  // the last one entered
  std::vector<Ref<StateBase>> states;
  // Get "OnStateBegin" with this machine before a state is started, and "OnStateEnd" at its first
  // wait.
  std::vector<Ref<SceneObject>> extend;

  template <class State>
  bool IsIn() const {
    return currentState && currentState->GetClass().Is(State::StaticClass());
  }
  void GoNext() { animator->SetTrigger("GoNext"); }

  void OnStateEnter(const AnimatorStateInfo& info);
  void OnStateExit(const AnimatorStateInfo& info);

 protected:
  void OnCreated() override;

 private:
  Ref<StateBase> Find(const AnimatorStateInfo& info) const;
};

}  // namespace client::legacy

// A state that has only its work.
#define FLOW_STATE(Self)                               \
  class Self : public StateBase {                      \
    COMPONENT(Self, StateBase)                         \
   public:                                             \
    Routine Enter(Ref<StateMachine> machine) override; \
  };
