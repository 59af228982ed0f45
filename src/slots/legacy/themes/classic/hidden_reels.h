#pragma once
// The mystery wild: a hidden reel of one cell opens, and stops on the multiplier of the spin.
#include "slots/legacy/states/state_machine.h"

namespace client::legacy {

class ReelManager;
class SlotMachineAnimatorDirector;
class SlotMachineGameButtonState;

// One hidden reel, on a child of the manager's object.
class ClassicHiddenReelController : public Component {
  COMPONENT(ClassicHiddenReelController, Component)
 public:
  Ref<ReelManager> hiddenReelManager;
  std::vector<int> reelStrips{0, 20, 1, 20, 2, 20, 0, 20, 1, 20, 2, 20};

  void Init(Ref<ReelManager> mainReelManager, std::string_view reelName);
  void SetActive(bool isShown);
  void SpinReel();
  void StopReel(int value);  // on ten times the value
  void RotOn();
  void RotOff();
  void PlaySymbol();
  void StopSymbol();
  void OnStopReelSpinAll() { object->Parent()->SendMessage("OnHiddenReelStopAll"); }

 private:
  RoutineHandle stopping_;
};

class ClassicHiddenReelManager : public Component {
  COMPONENT(ClassicHiddenReelManager, Component)
 public:
  static constexpr int checkMultipleLowMax = 10;  // from here on, values are on the high reel

  Ref<ClassicHiddenReelController> hiddenLowReelController, hiddenHighReelController;
  Ref<ReelManager> mainReelManager;  // none: the hub's
  Ref<ClassicHiddenReelController> hiddenPlayingReelController;
  int getEventValue = 0;  // 0: this spin has no event
  bool isMysteryEventPlaying = false;

  void Init();
  Routine WheelEventAward();
  Routine WheelEventEnd();
  void SetHiddenReelManager(int value);  // shows the reel that has it

  void OnMysterySymbolEventValue(int value) { getEventValue = value; }
  bool IsEventValue() const { return getEventValue != 0; }
  void ResetEventValue() { getEventValue = 0; }

  // --- what the reels and the animations report
  void OnStopReelSpin();
  void OnStopReelSpinAll() { reelMoveCount = 0; }
  void OnHiddenReelStopAll() { isHiddenReelEnd = true; }
  void OnMysteryWildShowEnter() { isMysteryWildShow = false; }
  void OnMysteryWildHideEnter() { isMysteryWildHide = false; }

 private:
  Routine CheckSpinSkip();

  Ref<SlotMachineAnimatorDirector> director;
  Ref<SlotMachineGameButtonState> slotMachineGameButtonState;
  bool isMysteryWildShow = false, isMysteryWildHide = false;  // that animation is awaited
  bool isHiddenReelEnd = false;
  bool isSetUp_ = false;
  int reelMoveCount = 0;
};

class ClassicMysteryWildState : public StateBase {
  COMPONENT(ClassicMysteryWildState, StateBase)
 public:
  Ref<ClassicHiddenReelManager> classicHiddenReelManager;

  void RestoreMain() {}  // a restored spin plays the event again
};

// After the reels have stopped.
class SlotMachineStateClassicMysteryWildEventAward : public ClassicMysteryWildState {
  COMPONENT(SlotMachineStateClassicMysteryWildEventAward, ClassicMysteryWildState)
 public:
  Routine Enter(Ref<StateMachine> machine) override;
};

// After the win is shown.
class SlotMachineStateClassicMysteryWildEventEnd : public ClassicMysteryWildState {
  COMPONENT(SlotMachineStateClassicMysteryWildEventEnd, ClassicMysteryWildState)
 public:
  Routine Enter(Ref<StateMachine> machine) override;
};

}  // namespace client::legacy
