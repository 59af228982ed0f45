#pragma once
#include "slots/framework/types.h"

namespace slots {

// A touch area over the reels that does what the spin button does.
class SpinPanel : public Component, public ISlotMachineListener {
  COMPONENT(SpinPanel, Component)
 public:
  float MOVE_DELAY = 0.1f;  // seconds between updates of its position
  Ref<SceneObject> target;  // it lies over this, and takes touches only while it shows
  Vec3 offset;
  Color debugColor{1, 0.92f, 0.016f};  // only for the layout editor

  Ref<Button> button;  // once the machine is set up

  // Whether touches count, for all panels at once.
  static bool& activation() { return RunState<State>().activation; }

  void OnSlotMachineAwake() override;

 protected:
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  struct State {
    bool activation = true;
  };

  void OnClick();
  Routine UpdatePosition();

  Ref<SlotMachine> slotMachine_;
  Ref<CanvasGroup> canvasGroup_;
  RoutineHandle updatePosition_;
};

}  // namespace slots
