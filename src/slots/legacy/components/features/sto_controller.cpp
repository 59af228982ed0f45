/*
 * Runs a countdown that first waits unseen, then shows itself and at zero makes one call.
 * EventStart sets the number and starts STOPlay, which triggers the display after
 * insideWaitingTime. From there CountDown lowers the number by one per call, and the last one ends
 * the run. EventStart and EventEnd do nothing if isRunning already says so.
 */
#include "slots/legacy/components/features/sto_controller.h"

#include "slots/legacy/hub/common.h"

namespace client::legacy {

FIELDS(SlotGameSTOController, showName, hideName, insideWaitingTime, displayWaitingTime)
METHODS(SlotGameSTOController, CountDown)

void SlotGameSTOController::Init() {
  countdownText = TextBase(targetText);
  stoAudio = GetComponent<AudioSource>();
}

void SlotGameSTOController::EventStart() {
  if (!isRunning) STOStart();
}

void SlotGameSTOController::EventEnd() {
  if (isRunning) STOEnd();
}

void SlotGameSTOController::STOStart() {
  state = State::Ready;
  // Halves go to the even number in the default rounding mode: 2.5 gives 2 and 3.5 gives 4.
  count = static_cast<int>(std::nearbyint(displayWaitingTime));
  countdownText.SetNumValue(count);
  playing_.Stop();
  playing_ = StartRoutine(STOPlay());
}

void SlotGameSTOController::STOEnd() {
  playing_.Stop();
  state = State::Ready;
  isRunning = false;
  SetTrigger(hideName);
}

Routine SlotGameSTOController::STOPlay() {
  isRunning = true;
  if (insideWaitingTime > 0) {
    state = State::Inside;
    co_await Seconds(insideWaitingTime);
  }
  if (!isRunning) co_return;
  state = State::Display;
  if (targetAnimator) targetAnimator->ResetTrigger(hideName);  // left by one that ended unseen
  SetTrigger(showName);
}

void SlotGameSTOController::CountDown() {
  constexpr int kLoudFrom = 3;
  if (!isRunning) return;  // the animation may tick once more on its way out
  // Tested before the count drops: starting from 5, the ticks at 3, 2 and 1 sound.
  if (count <= kLoudFrom) PlayAudio();
  count = std::max(count - 1, 0);
  countdownText.SetNumValue(count);
  if (count > 0) return;
  // The run ends before the call, so the receiver may use EventStart to begin a new one.
  STOEnd();
  if (std::function<void()> action = callback)  // a copy: it may set the next one
    action();
  else if (callbackTarget)
    callbackTarget->SendMessage(std::string(callbackName), {}, kRequireReceiver);
}

void SlotGameSTOController::ChangeCallback(std::function<void()> action) {
  // Clears the target first, as the two kinds of callback replace each other.
  ChangeCallback({}, {});
  callback = std::move(action);
}

void SlotGameSTOController::ChangeCallback(Ref<SceneObject> target, std::string methodName) {
  callback = nullptr;
  callbackTarget = target;
  callbackName = std::move(methodName);
}

void SlotGameSTOController::SetTrigger(std::string_view name) {
  if (targetAnimator) targetAnimator->SetTrigger(name);
}

void SlotGameSTOController::PlayAudio() {
  if (stoAudio) stoAudio->PlayOneShot(stoAudio->clip);
}

}  // namespace client::legacy
