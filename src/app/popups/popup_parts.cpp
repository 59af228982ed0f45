/*
 * Three components that animate popups. One plays a closing clip and raises an event at its end,
 * one plays a hide state and waits for the animator to enter the closing state, and one fades a
 * dim image in and out. The first two hand control back through a stored callback, so that the
 * caller can go on once the animation has got there.
 */
#include "app/popups/popup_parts.h"

#include "engine/animation/animator.h"
#include "engine/animation/tween.h"
#include "engine/ui/image.h"

namespace client {

// --- the close animation ------------------------------------------------------------------------

FIELDS(PopupAnimationEvent, TargetClipName, OnAnimationComplete)
METHODS(PopupAnimationEvent, PopupAnimationCompleteHandler)

namespace {
constexpr std::string_view kClipEnded = "PopupAnimationCompleteHandler";
}

void PopupAnimationEvent::OnCreated() {
  animator = GetComponent<Animator>();
  if (!animator) return;
  for (const Ref<AnimationClip>& clip : animator->Clips()) {
    if (clip->name != TargetClipName) continue;
    HasTargetClip = true;
    // All popups share the clip: only the first one adds the call.
    if (clip->HasEvent(kClipEnded)) break;
    // The clip's name travels with the call, and the handler compares it with its own
    // TargetClipName before raising the event.
    clip->AddEvent({.functionName = std::string(kClipEnded),
                    .time = clip->length,
                    .stringParameter = TargetClipName});
  }
}

void PopupAnimationEvent::SetEventKey(std::function<void()> action) {
  if (OnAnimationComplete.Empty()) OnAnimationComplete.Add(std::move(action));
}

bool PopupAnimationEvent::PlayAnimationClip() {
  if (!HasTargetClip) return false;
  if (animator) animator->Play(TargetClipName);
  return true;
}

void PopupAnimationEvent::PopupAnimationCompleteHandler(std::string clipName) {
  if (clipName == TargetClipName) OnAnimationComplete.Raise();
}

// --- showing and hiding by states ---------------------------------------------------------------

FIELDS(PopupAnimatorHandler, animator, hideAnimationState)

void PopupAnimatorHandler::OnCreated() {
  if (!animator) animator = GetComponent<Animator>();
}

void PopupAnimatorHandler::Show(std::function<void()> action) {
  if (action) action();
}

void PopupAnimatorHandler::Hide(std::function<void()> action) {
  // Stored before playing, since entering the closing state is what runs it.
  hideAction = std::move(action);
  if (hideAnimationState.empty())
    RunHideAction();
  else if (animator)
    animator->Play(hideAnimationState);
}

void PopupAnimatorHandler::OnStateEnter(const AnimatorStateInfo& state) {
  if (state.Name() == "ClosePopup") RunHideAction();
}

void PopupAnimatorHandler::RunHideAction() {
  // Emptied before the call, so that entering the state again does not run the action twice.
  if (auto action = std::exchange(hideAction, nullptr)) action();
}

// --- the dim layer ------------------------------------------------------------------------------

FIELDS(PopupBackBlocker, imgBlocker, fadeTime, fadeEase, startColor)

void PopupBackBlocker::OnCreated() {
  if (imgBlocker) originColor = imgBlocker->color;
}

void PopupBackBlocker::SetShow(bool isShow) {
  if (isShow == isShowBlocker || !imgBlocker) return;
  isShowBlocker = isShow;
  // A fade-out still running would otherwise switch the image off after it was shown again.
  Tween::KillOf(imgBlocker);
  if (isShow) {
    imgBlocker->color = startColor;
    imgBlocker->object->SetActive(true);
  }
  // Fading out starts from the present colour, even halfway through a fade-in.
  Tween fade = Tween::Fade(imgBlocker, isShow ? originColor.a : 0, fadeTime).SetEase(fadeEase);
  if (!isShow) fade.OnComplete([image = imgBlocker] { image->object->SetActive(false); });
}

}  // namespace client
