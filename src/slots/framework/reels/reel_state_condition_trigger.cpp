/*
 * Reports when a reel of the group ends the target state, first to a general event with the
 * column, then to each condition that fits column and reel mode. Both subscriptions last from the
 * start on; arming and disarming only switches a flag that the handler checks.
 */
#include "slots/framework/reels/reel_state_condition_trigger.h"

#include "slots/framework/machine/slot_machine.h"
#include "slots/framework/reels/reel_group.h"

namespace slots {

FIELDS(ReelStateConditionTrigger::ReelCondition, reelIndex, reelMode, OnFit)
FIELDS(ReelStateConditionTrigger, OnReelStateMatched, reelGroup, slotMachine, targetReelState,
       conditions)
METHODS(ReelStateConditionTrigger, Active, Deactive)

void ReelStateConditionTrigger::OnStarted() {
  reelGroup->OnStateEnd.Add(this, &ReelStateConditionTrigger::OnStateEnd);
  // Followed even while disarmed, so the mode is current when the trigger is armed again.
  slotMachine->OnChangeReelMode.Add(this, [this](ReelMode mode) { currentReelMode_ = mode; });
  isActivated_ = true;
}

void ReelStateConditionTrigger::OnStateEnd(int column, ReelState state, Ref<BaseReel>) {
  if (!isActivated_ || state != targetReelState) return;
  OnReelStateMatched(column);
  // Several conditions may fit the same column; each of them fires, in list order.
  for (const ReelCondition& condition : conditions)
    if (condition.reelIndex == column &&
        (condition.reelMode == ReelMode::None || condition.reelMode == currentReelMode_))
      condition.OnFit();
}

}  // namespace slots
