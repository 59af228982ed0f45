/*
 * Lets a bonus game that waits for the player go on by itself: a start message stores what to send
 * and starts a countdown, whose end sends that message to the object. A touch by the player
 * withdraws the countdown first. The drag handles build on this with the message "Touch", so
 * player and countdown end in the same method, and the last handle also turns other objects along
 * with its slider.
 */
#include "slots/legacy/bonus/hosted/auto_touch.h"

#include "engine/ui/description.h"
#include "slots/legacy/bonus/bonus_game.h"
#include "slots/legacy/components/buttons/button_base.h"

namespace client::legacy {

FIELDS(MultistepStoBehaviour)
METHODS(MultistepStoBehaviour, StoEndCallBack)
FIELDS(MultiBonusGameWarriorStoBehaviour)
FIELDS(MultiStepBonusDragButton, rootActive, sliderHandle, fillImage, wheelAnimator, handTarget,
       rotationTargetList, sendMessageTarget, sendMessageName, sendMessageValue, cameraName,
       sliderHandleMaxValue, smoothResetTime)
METHODS(MultiStepBonusDragButton, SetActive, Drag, PointerDown, PointerUp, Touch, ReStart,
        OnAniamtorV2Event)

// --- the countdown

void MultistepStoBehaviour::SendInterfaceStartMessage(std::string message,
                                                      std::optional<int> touchStart,
                                                      int touchLength) {
  stoState = MultistepStoState::STATE_START;
  touchMessage_ = std::move(message);
  // RandomInt leaves out its upper bound, so a start of 1 and a length of 4 give "1", "2" or "3".
  sendValue = touchStart ? std::to_string(RandomInt(*touchStart, touchLength)) : "";
  BonusGame::StartCountdown(object, "StoEndCallBack");
  StoStateNext();
}

void MultistepStoBehaviour::SendInterfaceEndMessage() {
  // Only a countdown that was started and not yet withdrawn is stopped, so a second call, or one
  // before any start, does nothing.
  if (stoState != MultistepStoState::STATE_END) return;
  BonusGame::StopCountdown();
  StoStateNext();
}

// Steps from START to END when the countdown begins and from END to WITHDRAWN when it is stopped.
// Nothing checks the range, so callers must not step on from the last state.
void MultistepStoBehaviour::StoStateNext() {
  stoState = static_cast<MultistepStoState>(static_cast<int>(stoState) + 1);
}

Ref<AudioSource> MultistepStoBehaviour::TouchSound() const {
  if (Ref<AudioSource> own = GetComponent<AudioSource>()) return own;
  const Ref<ButtonBase> button = object->GetComponentInChildren<ButtonBase>();
  return button ? button->audioSource : nullptr;
}

void MultistepStoBehaviour::StoEndCallBack() {
  if (Ref<AudioSource> sound = TouchSound()) sound->Play();
  object->SendMessage(touchMessage_, sendValue.empty() ? Value() : Value(sendValue));
}

// --- handles

template <class AutoTouch>
void StoDragHandle<AutoTouch>::StartTouchEvent() {
  this->SetActive(true);
  if (!handTarget) handTarget = this->object->Find("Hand");
  ShowHand(true);
}

template <class AutoTouch>
void StoDragHandle<AutoTouch>::ShowHand(bool isShown) {
  if (handTarget) handTarget->SetActive(isShown);
}

template <class AutoTouch>
void StoDragHandle<AutoTouch>::Drag() {
  DragHandle<AutoTouch>::Drag();
  ShowHand(false);
}

template <class AutoTouch>
void StoDragHandle<AutoTouch>::Touch() {
  // Withdraws the countdown before the touch takes effect, so that it cannot touch the handle a
  // second time.
  this->SendInterfaceEndMessage();
  DragHandle<AutoTouch>::Touch();
}

template <class AutoTouch>
void StoDragHandle<AutoTouch>::Describe(Description& out) {
  out.Label(this->sliderHandle, "");
  if (this->rootActive->IsActive())
    out.Action(this->object->name, [handle = Ref(this)] { handle->Touch(); });
}

template class StoDragHandle<MultistepStoBehaviour>;
template class StoDragHandle<MultiBonusGameWarriorStoBehaviour>;

void MultiStepBonusDragButton::ReStart() { GiveCanvasCamera(*object, cameraName); }

void MultiStepBonusDragButton::OnAniamtorV2Event() {
  StartStoEvent();
  if (wheelAnimator) wheelAnimator->SetEnabled(false);
  // A repeated event must not append to the old angles, as Drag pairs both lists by index.
  startAngle.clear();
  for (const Ref<SceneObject>& target : rotationTargetList)
    startAngle.push_back(target->Angles().x);
  StartTouchEvent();
}

void MultiStepBonusDragButton::Drag() {
  StoDragHandle::Drag();
  // Before the animation event there are no start angles and nothing turns. Later a start of 30
  // with the slider at 0.25 gives 30 + 90 = 120 degrees.
  for (size_t i = 0; i < startAngle.size(); ++i)
    rotationTargetList[i]->SetLocalAngles({startAngle[i] + sliderHandle->Value() * 360, 0, 0});
}

void MultiStepBonusDragButton::Touch() {
  StoDragHandle::Touch();
  if (wheelAnimator) wheelAnimator->SetEnabled(true);
}

}  // namespace client::legacy
