#pragma once
// A small machine whose states are components, each naming its successor.
#include "zqlibs/singleton.h"

namespace client::zq {

class zqStateMachine;

class zqState : public Component {
  COMPONENT(zqState, Component)
 public:
  Ref<zqStateMachine> stateMachine;  // none: the one that first enters it
  Ref<zqState> nextState;

  virtual std::string Name() const = 0;
  virtual void Enter() = 0;
  virtual void RunLogic() = 0;
  virtual void RunGui() = 0;  // after the logic of all components
  virtual void RunEvent(int eventID) = 0;
  virtual void Exit() = 0;

  void Init(Ref<zqStateMachine> fsm);
  bool GoNextState();  // false: it has handed over since it was entered
  void UnknownEventError(int eventID) const;

 private:
  bool goNext = false;
};

class zqStateMachine : public SceneSingleton<zqStateMachine> {
  COMPONENT(zqStateMachine, SceneSingleton<zqStateMachine>)
 public:
  Ref<zqState> startState;

  void SetState(Ref<zqState> state);
  void OnEvent(int eventID);
  Ref<zqState> GetState() const { return currentState; }
  std::string GetStateName() const { return currentState->Name(); }

 protected:
  void OnStarted() override { SetState(startState); }
  void OnFrame() override;
  void OnLateFrame() override;
  void OnDestroyed() override { EndTogether(); }

 private:
  Ref<zqState> currentState;
  bool running = false;
};

}  // namespace client::zq
