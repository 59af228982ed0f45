#pragma once
#include "slots/framework/types.h"

namespace slots {

// Tells content when a reel has ended a state, by column and reel mode. Machines arm it.
class ReelStateConditionTrigger : public Component {
  COMPONENT(ReelStateConditionTrigger, Component)
 public:
  struct ReelCondition {
    RECORD(ReelCondition)
    int reelIndex = 0;
    ReelMode reelMode = ReelMode::None;  // None: in all
    Event<> OnFit;
  };

  Event<int> OnReelStateMatched;
  Ref<ReelGroup> reelGroup;
  Ref<SlotMachine> slotMachine;
  ReelState targetReelState = ReelState::Slowdown;
  std::vector<ReelCondition> conditions;

  void Active() { isActivated_ = true; }
  void Deactive() { isActivated_ = false; }

 protected:
  void OnStarted() override;

 private:
  void OnStateEnd(int column, ReelState state, Ref<BaseReel> reel);

  bool isActivated_ = false;
  ReelMode currentReelMode_ = ReelMode::None;
};

}  // namespace slots
