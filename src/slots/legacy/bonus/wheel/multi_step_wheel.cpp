/*
 * Drives a prize wheel whose motion lies in animator clips. The calls come in the order
 * OnWheelInit, OnWheelStart with the outcome, OnClickSpin and the clip's end event, while
 * wheelStep and isWheelEnd record how far the spin is. Report passes the start and the end on to
 * the game. Replay sends a spin down the same path, sped up and with the listener taken off.
 */
#include "slots/legacy/bonus/wheel/multi_step_wheel.h"

#include "slots/legacy/bonus/select_window.h"

namespace client::legacy {

FIELDS(MultiStepWheelController, sendMessageName, sendMessageTarget, disableTargetList,
       activeTargetList, wheelAnimatorList, animatorID, isSound, bgm)
METHODS(MultiStepWheelController, OnWheelInit, OnWheelStart, OnClickSpin, OnAniamtorV2EndEvent)

void MultiStepWheelController::OnStarted() {
  if (!isSound) return;
  audioSource = object->AddComponent<AudioSource>();
  audioSource->playOnAwake = false;
  audioSource->loop = true;
  audioSource->clip = bgm;
}

// Both lists are hidden before the start. After a spin, the second one stays shown until the next
// OnWheelInit.
void MultiStepWheelController::ShowTargets(bool isWaiting, bool isSpinning) const {
  for (const Ref<SceneObject>& target : disableTargetList) target->SetActive(isWaiting);
  for (const Ref<SceneObject>& target : activeTargetList) target->SetActive(isSpinning);
}

void MultiStepWheelController::Report(WHEELSTEP step) {
  // Stored before the message goes out, so a listener that reads wheelStep finds the new value.
  wheelStep = step;
  if (sendMessageTarget) sendMessageTarget->SendMessage(sendMessageName, step);
}

void MultiStepWheelController::OnWheelInit() {
  isWheelEnd = false;
  ShowTargets(false, false);
  // A target set by the design is kept. One found through the window is looked up again each time,
  // and the flag tells the two apart once the target is no longer empty.
  if (sendMessageTarget && !followsWindow_) return;
  followsWindow_ = true;  // the next bonus may be another of its games
  if (auto window = FindInScene<QuadrupleSelectWindow>())
    sendMessageTarget = window->selectGame.target;
}

void MultiStepWheelController::OnWheelStart(int outcome) {
  if (audioSource) audioSource->Play();
  wheelStep = WHEELSTEP::WHEEL_STOP;
  // Kept until OnClickSpin hands it to the animators; the wheel does not move before that.
  value = outcome;
  ShowTargets(true, false);
}

void MultiStepWheelController::OnClickSpin() {
  ShowTargets(false, true);
  for (const Ref<Animator>& animator : wheelAnimatorList) animator->SetInteger(animatorID, value);
  Report(WHEELSTEP::WHEEL_ROTATE);
}

void MultiStepWheelController::OnAniamtorV2EndEvent() {
  if (audioSource) audioSource->Stop();
  Report(WHEELSTEP::WHEEL_END);
  // Raised after the report, so the listener still sees false during its call.
  isWheelEnd = true;
}

void MultiStepWheelController::SetMaxSpeed(bool isFast) {
  // Stopping first means that two calls with true do not leave two loops running.
  fastForward_.Stop();
  if (isFast) fastForward_ = StartRoutine(StartAnimatorUpdate());
}

Routine MultiStepWheelController::StartAnimatorUpdate() {
  // Adds a second of animation per frame, so a clip of 6 seconds is over in about 6 frames. The
  // loop has no end of its own and runs until SetMaxSpeed stops it.
  for (;; co_await NextFrame())
    for (const Ref<Animator>& animator : wheelAnimatorList) animator->Update(1);
}

// isWheelEnd must be false on entry, as OnWheelInit leaves it, or the wait ends before the clip
// does. With no target, Report sends nothing; the listener is put back at the end.
Routine MultiStepWheelController::Replay(int outcome) {
  const Ref<SceneObject> listener = std::exchange(sendMessageTarget, nullptr);
  SetMaxSpeed(true);
  co_await NextFrame();
  OnWheelStart(outcome);
  OnClickSpin();
  co_await Until([this] { return isWheelEnd; });
  SetMaxSpeed(false);
  sendMessageTarget = listener;
}

}  // namespace client::legacy
