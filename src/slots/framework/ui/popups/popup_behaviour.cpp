/*
 * Closes popups, with or without an animation. PopupBehaviour::Close first tells PopupSystem that
 * closing starts, then calls closeDelegate or, without one, has the system close the popup.
 * PopupAnimator puts itself in as that delegate, so the system closes the popup only after the
 * closing states have ended. PopupAutoCloser counts down while enabled and then calls Close or
 * just raises its event.
 */
#include "slots/framework/ui/popups/popup_behaviour.h"

#include "engine/animation/animator.h"
#include "engine/text/text.h"
#include "slots/framework/ui/popups/popup_system.h"

namespace slots {

FIELDS(PopupBehaviour, orientation)
METHODS(PopupBehaviour, Close, StretchToFit)

void PopupBehaviour::Close() {
  PopupSystem::Instance().StartClosing(this);
  if (closeDelegate)
    closeDelegate();
  else
    PopupSystem::Instance().Close(this);
}

void PopupBehaviour::StretchToFit() {
  // Anchors on opposite corners with no offset and no size difference make it exactly as large as
  // its parent.
  object->SetAnchors({0, 0}, {1, 1});
  object->SetAnchoredPosition({});
  object->SetSizeDelta({});
}

FIELDS(PopupBackable, allowBackButton)

void PopupBackable::OnEnabled() { BackButtonSystem::Instance().Add(Ref<PopupBackable>(this)); }
void PopupBackable::OnDisabled() { BackButtonSystem::Instance().Remove(Ref<PopupBackable>(this)); }

// --- animator

FIELDS(PopupAnimator, playOnEnable, animator, openAnimation, openTrigger, closeAnimation,
       closeTrigger, onOpen, onClose, onCloseState)
METHODS(PopupAnimator, Play, StopState)

void PopupAnimator::OnCreated() {
  popup_ = GetComponent<PopupBehaviour>();
  // Without an animator the delegate stays unset, and Close goes straight to the popup system.
  if (animator && popup_)
    popup_->closeDelegate = [self = Ref<PopupAnimator>(this)] { self->OnClose(); };
}

void PopupAnimator::OnEnabled() {
  // Play starts only from Empty, so this lets a popup that is enabled again play its opening anew.
  currentState_ = State::Empty;
  if (playOnEnable) Play();
}

void PopupAnimator::OnDisabled() { StopState(); }

void PopupAnimator::Play() {
  if (currentState_ == State::Empty) Start(State::Open);
}

void PopupAnimator::StopState() {
  currentState_ = State::Empty;
  StopAllRoutines();
}

void PopupAnimator::OnClose() {
  // A second Close during the closing animation is ignored, so the animation does not restart.
  if (currentState_ != State::Close) animator ? Start(State::Close) : TellClose();
}

void PopupAnimator::Start(State state) {
  if (state == currentState_) return;
  StopState();
  currentState_ = state;
  if (!animator)
    TellOpen();
  else
    StartRoutine(state == State::Open ? OpenState() : CloseState());
}

Routine PopupAnimator::OpenState() {
  if (!openAnimation.empty()) {
    if (!openTrigger.empty()) {
      animator->SetTrigger(openTrigger);
      // The trigger has to reach the animator first; checked at once, the old state would look
      // like a finished animation.
      co_await EndOfFrame();
    }
    co_await WaitForAnimation(std::vector{openAnimation}, State::Open);
  }
  TellOpen();
}

Routine PopupAnimator::CloseState() {
  onCloseState();
  if (!closeAnimation.empty() && !closeTrigger.empty()) {
    animator->SetTrigger(closeTrigger);
    co_await EndOfFrame();
    co_await WaitForAnimation(text::Split(closeAnimation, ","), State::Close);
  }
  TellClose();
  // Calls the system and not popup_->Close(), which would lead back into closeDelegate.
  PopupSystem::Instance().Close(popup_);
}

Routine PopupAnimator::WaitForAnimation(std::vector<std::string> names, State during) {
  // The lambda refers to names and during, which live in this routine's frame because they are
  // taken by value. A change of state also ends the wait.
  co_await While([&] { return currentState_ == during && IsAnimationPlay(names); });
}

bool PopupAnimator::IsAnimationPlay(const std::vector<std::string>& names) const {
  if (!animator) return false;
  AnimatorStateInfo now = animator->CurrentState();
  for (const std::string& name : names)
    if (now.IsName(name)) return now.normalizedTime < 1;
  // While blending from idle to "Close" the current state is still idle, so the transition counts
  // as playing.
  return animator->IsInTransition();
}

void PopupAnimator::TellOpen() {
  onOpen();
  for (const auto& listener : object->GetComponents<IPopupAnimatorListener>())
    if (listener) listener->OnAnimatorOpen();
}

void PopupAnimator::TellClose() {
  onClose();
  for (const auto& listener : object->GetComponents<IPopupAnimatorListener>())
    if (listener) listener->OnAnimatorClose();
}

// --- automatic end

FIELDS(PopupAutoCloser, onTimesUp, duration, type)

void PopupAutoCloser::OnEnabled() {
  countDown_.Stop();
  countDown_ = StartRoutine(CountDown());
}
void PopupAutoCloser::OnDisabled() { countDown_.Stop(); }

Routine PopupAutoCloser::CountDown() {
  // A duration of 0 skips the loop, yet the end still comes a frame later and not inside
  // OnEnabled.
  for (float time = 0; time < duration;) {
    time += Clock::Delta();
    co_await NextFrame();
  }
  co_await NextFrame();
  if (type == PopupClosingType::External)
    onTimesUp();
  else if (auto popup = GetComponent<PopupBehaviour>())
    popup->Close();
}

}  // namespace slots
