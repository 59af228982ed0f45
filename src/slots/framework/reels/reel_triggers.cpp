/*
 * Turns reel states and reel mode changes into events for content. One trigger forwards a single
 * state of any reel in its group, at its start or end; the other compares each new mode with five
 * fixed ones and tells each of them whether it matched.
 */
#include "slots/framework/reels/reel_triggers.h"

#include "slots/framework/machine/slot_machine.h"
#include "slots/framework/reels/reel_group.h"

namespace slots {

FIELDS(ReelStateTrigger, reelGroup, targetReelState, targetTiming, onReelStateChanged)
FIELDS(ReelModeMatchTrigger::ReelModeMatchInfo, eventType, successEvent, failureEvent, matchEvent)
FIELDS(ReelModeMatchTrigger, regularRespinEnable, freeRespinEnable, regularMatchInfo, freeMatchInfo,
       respinRegularMatchInfo, respinFreeMatchInfo, linkMatchInfo)

void ReelStateTrigger::OnStarted() {
  if (!reelGroup) reelGroup = ReelGroup::OfMachineAround(*object);
  if (!reelGroup) return;
  // The timing is read once, here; changing it later has no effect on the subscription.
  auto& event =
      targetTiming == ReelStateTiming::Start ? reelGroup->OnStateStart : reelGroup->OnStateEnd;
  event.Add(this, [this](int, ReelState state, Ref<BaseReel>) {
    if (state == targetReelState) onReelStateChanged();
  });
}

void ReelModeMatchTrigger::OnCreated() {
  auto machine = object->GetComponentInParent<SlotMachine>(true);
  if (!machine) return;
  // Called by hand before subscribing, so that content learns the mode the machine is already in.
  OnChangeReelModeHandler(machine->CurrentReelMode);
  machine->OnChangeReelMode.Add(this, &ReelModeMatchTrigger::OnChangeReelModeHandler);
}

ReelMode ReelModeMatchTrigger::GetValidReelMode(ReelMode mode) const {
  if (mode == ReelMode::RespinOnFree && !freeRespinEnable) return ReelMode::Free;
  if (mode == ReelMode::RespinOnRegular && !regularRespinEnable) return ReelMode::Regular;
  return mode;
}

void ReelModeMatchTrigger::OnChangeReelModeHandler(ReelMode mode) {
  mode = GetValidReelMode(mode);
  // Compares after the mapping: with freeRespinEnable off, going from Free to RespinOnFree counts
  // as Free and fires nothing.
  if (mode == currentReelMode_) return;
  currentReelMode_ = mode;
  // A change reaches all five: on Free, freeMatchInfo gets the match and the other four the
  // mismatch.
  for (const auto& [info, of] : {std::pair(&regularMatchInfo, ReelMode::Regular),
                                 {&freeMatchInfo, ReelMode::Free},
                                 {&respinRegularMatchInfo, ReelMode::RespinOnRegular},
                                 {&respinFreeMatchInfo, ReelMode::RespinOnFree},
                                 {&linkMatchInfo, ReelMode::LinkRespin}}) {
    if (info->eventType == EventType::Type1)
      info->matchEvent(mode == of);
    else
      mode == of ? info->successEvent() : info->failureEvent();
  }
}

}  // namespace slots
