#pragma once
#include "engine/animation/curve.h"
#include "slots/framework/types.h"

namespace slots {

// Slows the reel on the same object down while it lands, bounces or nudges, if the server has dealt
// it a target symbol.
class ReelSpeedController : public Component {
  COMPONENT(ReelSpeedController, Component)
 public:
  ReelState reelState = ReelState::Slowdown;  // in which it acts: Slowdown, Bounce or Nudge
  bool passToNotShowingSymbol = false;  // full speed again once the top row doesn't show the target
  std::string targetSymbolID;
  int targetSymbolHeight = 0;  // cells below the stop that are searched, less one
  int targetRowIndex = 0;      // row from the top that the target has to reach first
  std::string emptySymbolID;   // counts as showing the target
  float timeRate = 0;
  Curve animCurve = Curve::Linear(0, 0.5f, 1, 1);  // of the rate, over the state's duration

  Event<Ref<BaseReel>> OnChangeSpeedStart;
  Event<> OnChangeSpeedEnd;

 protected:
  void OnStarted() override;

 private:
  void OnReelStateStart(ReelState state);
  void OnReelStateEnd(ReelState state);
  bool ContainTargetSymbol(int column) const;
  void SetDuration(ReelState state);
  int GetTargetSymbolAppearIndex() const;  // -1: none
  bool IsShowingSymbol() const;

  Routine ChangeSpeedByState(int stripIndex);
  Routine ChangeSymbolSlowdown(int stripIndex);
  Routine ChangeSpeedBounce();
  Routine ChangeSpeedNudge();
  Routine Ramp(float time);
  float SlowDelta() const;

  Ref<SlotMachine> slotMachine_;
  Ref<ReelGroup> reelGroup_;
  Ref<VerticalReel> reel_;
  RoutineHandle changing_;
  bool hasStarted_ = false;
  float duration_ = 0;
  float currentTimeRate_ = 0;
};

}  // namespace slots
