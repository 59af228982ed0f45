/*
 * Runs the states one after another in coroutines: the old state's exit, then the new one's enter,
 * interface and run. A state names its successor through GoToState, which puts it in held_, and
 * the loop in MakeHeldChanges takes it from there a frame later. isChanging_ tells SetState
 * whether that loop is alive, so one loop does all the changes. With nothing held the loop ends,
 * and the next SetState starts it again.
 */
#include "slots/legacy/flow/game_state_machine.h"

#include "slots/legacy/hub/hub.h"

namespace client::legacy {

FIELDS(SlotGameStateExtend)
FIELDS(SlotGameStateBase, stateID, extend, eventList)
FIELDS(SlotGameStateWithNext, nextState, replaceNextState)
FIELDS(SlotGameStateMachine, gameController, startState, startLogicTiming, enableStates,
       showCurrentState, useLogForDebug, logColor)

// --- a state

void SlotGameStateBase::OnCreated() {
  machine = FindInScene<SlotGameStateMachine>();
  if (!machine) return zqDebug::LogError(object->name + " >> Cannot find SlotGameStateMachine.");
  // The controller is copied here once, so it has to be set on the machine before its states are
  // created.
  game = machine->gameController;
}

Ref<SlotGameModel> SlotGameStateBase::model() const { return game->logic->model; }

Routine SlotGameStateBase::Enter() {
  // Listeners hear ENTER before the extension works and EXIT after it, so the two events enclose
  // all that the extension does.
  SendEvent(SlotGameStateEvent::ENTER);
  if (extend) co_await extend->Enter(this);
}

Routine SlotGameStateBase::Interface() { return game->interfaceManager->OnSetState(stateID); }

Routine SlotGameStateBase::Exit() {
  if (extend) co_await extend->Exit(this);
  SendEvent(SlotGameStateEvent::EXIT);
}

void SlotGameStateBase::SendEvent(SlotGameStateEvent event) {
  // For GameRun the message is "OnGameRun", with ENTER or EXIT as its argument. Empty entries are
  // skipped.
  for (Ref<SceneObject> target : eventList)
    if (target) target->SendMessage("On" + EnumName(stateID), event);
}

// From within a run this just queues the successor. The caller's remaining code still runs, and
// its Exit comes after that.
void SlotGameStateBase::GoToState(SlotGameState state, Ref<SlotGameStateBase> replaceState) {
  if (replaceState)
    machine->SetState(replaceState);
  else if (state != SlotGameState::None)
    machine->SetState(state);
}

// --- the machine

void SlotGameStateMachine::OnStarted() { SetState(startState); }

Ref<SlotGameStateBase> SlotGameStateMachine::FindState(SlotGameState id) const {
  if (id == SlotGameState::None) {
    zqDebug::LogError("None is cannot be set.");
    return {};
  }
  // The first match wins, so a second state with the same id can be reached by its object alone.
  for (Ref<SlotGameStateBase> state : enableStates)
    if (state && state->stateID == id) return state;
  zqDebug::LogError(EnumName(id) + " state is not exist in state lists.");
  return {};
}

void SlotGameStateMachine::SetState(SlotGameState id) {
  if (Ref<SlotGameStateBase> state = FindState(id)) SetState(state);
}

void SlotGameStateMachine::SetStateRestore(SlotGameState id) {
  // PreviousState, sound and buttons stay as they are. The next change will call Exit on this
  // state although its Enter was not run.
  if (Ref<SlotGameStateBase> state = FindState(id)) CurrentState = state;
}

void SlotGameStateMachine::SetState(Ref<SlotGameStateBase> state) {
  if (!state) return zqDebug::LogError("SlotGameStateMachine Error : input state is null.");
  if (state->stateID == SlotGameState::None) return zqDebug::LogError("None is cannot be start.");
  // The state is queued before the loop starts, because the loop begins by testing whether the
  // list is empty.
  held_.push_back(state);
  if (!isChanging_) StartRoutine(MakeHeldChanges());
}

bool SlotGameStateMachine::IsHeld(SlotGameState id) const {
  // Also true for the next state while the current one is still being left, since it is taken from
  // the list after that.
  return std::ranges::any_of(
      held_, [&](Ref<SlotGameStateBase> state) { return state && state->stateID == id; });
}

// A change stays in the list until its state is current, and the next begins a frame after its run.
Routine SlotGameStateMachine::MakeHeldChanges() {
  isChanging_ = true;
  while (!held_.empty()) {
    // Drops to false in the frame between two changes, while isChanging_ stays true until the list
    // is empty.
    isRunningState = true;
    co_await LeaveState();
    PreviousState = std::exchange(CurrentState, held_.front());
    held_.pop_front();
    co_await EnterAndRun(CurrentState);
    isRunningState = false;
    // Gives each change its own frame. Without it, states that hand on at once would all pass
    // within one frame, and a circle of them would not let the frame end.
    if (!held_.empty()) co_await NextFrame();
  }
  isChanging_ = false;
}

Routine SlotGameStateMachine::LeaveState() {
  Ref<SlotGameStateBase> state = CurrentState;
  // The first change has no state to leave.
  if (!state) co_return;
  LogStep(*state, "Exit");
  co_await state->Exit();
  gameController->sound->SetState(state->stateID, false);
  if (showCurrentState) StateToggle(state, false);
}

Routine SlotGameStateMachine::EnterAndRun(Ref<SlotGameStateBase> state) {
  if (showCurrentState) StateToggle(state, true);
  gameController->sound->SetState(state->stateID, true);
  LogStep(*state, ", Enter");
  co_await state->Enter();
  LogStep(*state, ", Interface");
  co_await state->Interface();
  LogStep(*state, ", Run");
  // The buttons follow the run alone, so they are told after Enter and Interface are done, and
  // told again before the state is left.
  gameController->button->SetState(state->stateID, true);
  co_await state->Run();
  gameController->button->SetState(state->stateID, false);
  LogStep(*state, ", Run Complete");
}

// --- for developers

void SlotGameStateMachine::StateToggle(Ref<SlotGameStateBase> state, bool on) {
  constexpr std::string_view kMark = ">> ";
  if (!zqDebug::IsDebugBuild()) return;
  std::string& name = state->object->name;
  // The mark is looked for before it is cut: a state set by SetStateRestore never got one, and its
  // name must stay whole.
  if (on)
    name.insert(0, kMark);
  else if (name.starts_with(kMark))
    name.erase(0, kMark.size());
}

void SlotGameStateMachine::LogStep(const SlotGameStateBase& state, std::string_view step) const {
  if (useLogForDebug) LogForDebug(state.object->name + std::string(step));
}

void SlotGameStateMachine::LogForDebug(std::string_view message) const {
  if (!useLogForDebug) return;
  // Maps a channel from 0..1 to 0..255 and cuts the fraction: 0.5 gives 127, written 7F. The
  // default colour becomes #00FF00FF.
  auto byte = [](float channel) { return static_cast<int>(channel * 255); };
  zqDebug::Log(Format("<color=#{0:X2}{1:X2}{2:X2}{3:X2}>{4}</color>", byte(logColor.r),
                      byte(logColor.g), byte(logColor.b), byte(logColor.a), message));
}

}  // namespace client::legacy
