/*
 * Drives the time rate of one vertical reel during a chosen state, when the dealt symbols of its
 * column include the target. The start of the state sets the duration, finds the strip position to
 * act from and starts a routine; the routine ends in Ramp, which writes the rate frame by frame.
 * The end of the state stops the routine and restores the machine's default rate.
 */
#include "slots/framework/reels/reel_speed_controller.h"

#include "engine/text/format.h"
#include "slots/framework/machine/slot_machine.h"
#include "slots/framework/machine/slot_machine_utils.h"
#include "slots/framework/reels/reel_group.h"
#include "slots/framework/reels/vertical_reel.h"

namespace slots {

FIELDS(ReelSpeedController, reelState, passToNotShowingSymbol, targetSymbolID, targetSymbolHeight,
       targetRowIndex, emptySymbolID, timeRate, animCurve, OnChangeSpeedStart, OnChangeSpeedEnd)

void ReelSpeedController::OnStarted() {
  currentTimeRate_ = timeRate;
  slotMachine_ = object->GetComponentInParent<SlotMachine>(true);
  reelGroup_ = slotMachine_->reelGroup;
  reel_ = GetComponent<VerticalReel>();
  reel_->OnStateStart.Add(this, &ReelSpeedController::OnReelStateStart);
  reel_->OnStateEnd.Add(this, &ReelSpeedController::OnReelStateEnd);
}

void ReelSpeedController::OnReelStateStart(ReelState state) {
  if (state != reelState || !ContainTargetSymbol(reelGroup_->GetReelIndex(reel_))) return;
  // Has to come before the routine starts, as Ramp measures its progress against duration_.
  SetDuration(state);
  int stripIndex = GetTargetSymbolAppearIndex();
  if (stripIndex == -1) return;
  hasStarted_ = true;
  changing_ = StartRoutine(ChangeSpeedByState(stripIndex));
}

void ReelSpeedController::OnReelStateEnd(ReelState state) {
  if (state != reelState) return;
  if (std::exchange(hasStarted_, false)) {
    OnChangeSpeedEnd();
    changing_.Stop();
  }
  // Done even if no routine ran. Ramp leaves its last rate on the reel, so without this the next
  // state would inherit it.
  reel_->timeRate = slotMachine_->defaultReelTimeRate;
}

bool ReelSpeedController::ContainTargetSymbol(int column) const {
  if (column == -1) return false;
  auto columns = SlotMachineUtils::ConvertSymsToList(slotMachine_->Info->GetSyms(),
                                                     reelGroup_->Column(), reelGroup_->Row());
  return std::ranges::count(columns[column], targetSymbolID) > 0;
}

void ReelSpeedController::SetDuration(ReelState state) {
  if (state == ReelState::Slowdown) duration_ = reel_->slowdownDuration;
  if (state == ReelState::Bounce) duration_ = reel_->bounceDuration;
  // Nudging at once is one movement over all cells: a NudgeCount of -3 at 0.2 seconds gives 0.6.
  // Otherwise the duration is that of one step, and ChangeSpeedNudge ramps once per step.
  if (state == ReelState::Nudge)
    duration_ = reel_->nudgeDuration *
                static_cast<float>(reel_->nudgeMovingAtOnce ? std::abs(reel_->NudgeCount) : 1);
}

int ReelSpeedController::GetTargetSymbolAppearIndex() const {
  int stop = reel_->StopIndexOnReelStrip, rows = reel_->mainSymbolsLength;
  // These states act at once; the value only has to differ from -1, their routines don't use it.
  if (reelState == ReelState::Bounce || reelState == ReelState::Nudge) return stop;
  int found = -1;
  if (reelState == ReelState::Slowdown)
    for (int i = stop - targetSymbolHeight - 1; i < stop + rows; ++i)
      if (reel_->reelStrip.GetID(i) == targetSymbolID) found = i + targetRowIndex - rows + 1;
  return found;
}

bool ReelSpeedController::IsShowingSymbol() const {
  const std::string& top =
      reel_->reelStrip.GetID(reel_->reelStrip.CurrentIndex + reel_->mainSymbolsLength - 1);
  return top == targetSymbolID || top == emptySymbolID;
}

// --- slow motion

float ReelSpeedController::SlowDelta() const { return Clock::SmoothDelta() * currentTimeRate_; }

Routine ReelSpeedController::ChangeSpeedByState(int stripIndex) {
  // Set anew each time, because Ramp may have raised it to 1 in an earlier run.
  currentTimeRate_ = timeRate;
  if (reelState == ReelState::Slowdown) return ChangeSymbolSlowdown(stripIndex);
  if (reelState == ReelState::Bounce) return ChangeSpeedBounce();
  if (reelState == ReelState::Nudge) return ChangeSpeedNudge();
  return {};
}

Routine ReelSpeedController::ChangeSymbolSlowdown(int stripIndex) {
  LogDebug("ChangeSymbolSlowdown targetIndex : {0}", stripIndex);
  float time = 0;
  // Waits for the reel to reach the position, adding up slowed time, which Ramp then continues
  // from. Time stays 0 if the reel is already there, and the slowdown is left alone.
  for (; reel_->reelStrip.CurrentIndex != stripIndex; time += SlowDelta()) co_await NextFrame();
  if (time <= 0) co_return;
  OnChangeSpeedStart(reel_);
  LogDebug(
      "ChangeSymbolSlowdown moveTime/duration : {0}/{1}, ignoreInterval : {2}, passSymbol : {3}",
      time, duration_, reelGroup_->ignoreInterval, passToNotShowingSymbol);
  co_await Ramp(time);
}

Routine ReelSpeedController::ChangeSpeedBounce() {
  OnChangeSpeedStart(reel_);
  return Ramp(0);
}

// In step with the reel's own nudges.
Routine ReelSpeedController::ChangeSpeedNudge() {
  int steps = reel_->nudgeMovingAtOnce ? 1 : std::abs(reel_->NudgeCount);
  if (steps == 0) co_return;
  OnChangeSpeedStart(reel_);
  for (; steps > 0; --steps) {
    if (reel_->nudgeInterval > 0) co_await Seconds(reel_->nudgeInterval);
    co_await Ramp(0);
  }
}

Routine ReelSpeedController::Ramp(float time) {
  // The exact comparison works because min() below ends on duration_ itself. A start beyond the
  // duration is pulled back to it and gets one pass.
  while (time != duration_) {
    if (reelState == ReelState::Slowdown && passToNotShowingSymbol && !IsShowingSymbol()) {
      LogDebug("IsShowingSymbol is false");
      // Also speeds up SlowDelta, so the rest of the curve runs off in normal time.
      currentTimeRate_ = 1;
    }
    if (reelGroup_->ignoreInterval) {  // it is to stop now
      reel_->timeRate = 1;
      co_return;
    }
    time = std::min(time + SlowDelta(), duration_);
    // A curve value of 0.75 with a rate of 0.4 gives 0.3. The check avoids dividing by zero when a
    // slowdown arrives here with time counted but no duration.
    reel_->timeRate = animCurve(duration_ > 0 ? time / duration_ : 1) * currentTimeRate_;
    co_await NextFrame();
  }
}

}  // namespace slots
