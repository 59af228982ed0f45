#pragma once
// The older flow: a component for each state, which names its successor at the end of its run.
#include "slots/legacy/hub/common.h"
#include "slots/legacy/hub/game_state.h"

namespace client::legacy {

class SlotGameController;
class SlotGameModel;
class SlotGameStateBase;
class SlotGameStateMachine;

// What a theme or the restore adds to a state.
class SlotGameStateExtend : public Component {
  COMPONENT(SlotGameStateExtend, Component)
 public:
  virtual Routine Enter(Ref<SlotGameStateBase>) { co_return; }
  virtual Routine Exit(Ref<SlotGameStateBase>) { co_return; }
};

class SlotGameStateBase : public Component {
  COMPONENT(SlotGameStateBase, Component)
 public:
  SlotGameState stateID = SlotGameState::None;
  Ref<SlotGameStateExtend> extend;
  std::vector<Ref<SceneObject>> eventList;  // each gets "On" and the state's name
  Ref<SlotGameStateMachine> machine;
  Ref<SlotGameController> game;

  virtual Routine Enter();
  virtual Routine Interface();
  virtual Routine Run() = 0;
  virtual Routine Exit();

  Ref<SlotGameModel> model() const;
  // The object takes precedence over the id. With neither, this state stays until another is set.
  void GoToState(SlotGameState state, Ref<SlotGameStateBase> replaceState = {});
  void SendEvent(SlotGameStateEvent event);

 protected:
  explicit SlotGameStateBase(SlotGameState id = SlotGameState::None) : stateID(id) {}
  void OnCreated() override;
};

// When the spin request is sent.
enum class StartLogicTiming { BEFORE_SPIN, AFTER_SPIN };
ENUM_NAMES(StartLogicTiming, BEFORE_SPIN, AFTER_SPIN)

class SlotGameStateMachine : public Component {
  COMPONENT(SlotGameStateMachine, Component)
 public:
  Ref<SlotGameController> gameController;
  Ref<SlotGameStateBase> startState;
  Ref<SlotGameStateBase> CurrentState, PreviousState;
  StartLogicTiming startLogicTiming = StartLogicTiming::AFTER_SPIN;
  bool isRestored = false;  // the next spin's result is in the model already
  std::vector<Ref<SlotGameStateBase>> enableStates;
  bool showCurrentState = false;  // in its object's name, in developers' builds
  bool useLogForDebug = false;
  Color logColor{0, 1, 0, 1};
  bool isRunningState = false;

  // Changes that are asked for while a state runs are held, and made in their order.
  void SetState(Ref<SlotGameStateBase> state);
  void SetState(SlotGameState id);
  bool IsHeld(SlotGameState id) const;
  void SetStateRestore(SlotGameState id);  // makes it current, and runs and tells nothing
  void StateToggle(Ref<SlotGameStateBase> state, bool on);
  void LogForDebug(std::string_view message) const;

 protected:
  void OnStarted() override;

 private:
  Ref<SlotGameStateBase> FindState(SlotGameState id) const;
  Routine MakeHeldChanges();
  Routine LeaveState();
  Routine EnterAndRun(Ref<SlotGameStateBase> state);
  void LogStep(const SlotGameStateBase& state, std::string_view step) const;

  std::deque<Ref<SlotGameStateBase>> held_;
  bool isChanging_ = false;
};

// A state with one successor, which a design may change.
class SlotGameStateWithNext : public SlotGameStateBase {
  COMPONENT(SlotGameStateWithNext, SlotGameStateBase)
 public:
  SlotGameState nextState;
  Ref<SlotGameStateBase> replaceNextState;

 protected:
  SlotGameStateWithNext(SlotGameState id, SlotGameState next)
      : SlotGameStateBase(id), nextState(next) {}
  void GoToNext() { GoToState(nextState, replaceNextState); }
};

}  // namespace client::legacy

// A state with one successor, and only its run.
#define FLOW_STEP(Self, id, next)                            \
  class Self : public SlotGameStateWithNext {                \
    COMPONENT(Self, SlotGameStateWithNext)                   \
   public:                                                   \
    Self() : Base(SlotGameState::id, SlotGameState::next) {} \
    Routine Run() override;                                  \
  };
