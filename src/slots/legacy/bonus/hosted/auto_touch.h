#pragma once
// What waits for the player in a bonus game, and touches itself when the countdown of auto spin
// runs out.
#include "engine/animation/animator.h"
#include "engine/content/audio.h"
#include "engine/ui/describable.h"
#include "slots/legacy/bonus/drag_button.h"

namespace client::legacy {

class MultistepStoBehaviour : public Component {
  COMPONENT(MultistepStoBehaviour, Component)
 public:
  enum class MultistepStoState { STATE_START, STATE_END, STATE_WITHDRAWN };

  // The message goes to its own object. With a start, it carries a random number from there up to,
  // and without, the length.
  void SendInterfaceStartMessage(std::string message, std::optional<int> touchStart = {},
                                 int touchLength = 0);
  void SendInterfaceEndMessage();
  void StoStateNext();
  void StoEndCallBack();

 protected:
  virtual Ref<AudioSource> TouchSound() const;  // its own, or else that of a button below it

 private:
  std::string touchMessage_, sendValue;
  MultistepStoState stoState = MultistepStoState::STATE_START;
};

// The warrior's form: its touch is silent without an audio source of its own.
class MultiBonusGameWarriorStoBehaviour : public MultistepStoBehaviour {
  COMPONENT(MultiBonusGameWarriorStoBehaviour, MultistepStoBehaviour)
 protected:
  Ref<AudioSource> TouchSound() const override { return GetComponent<AudioSource>(); }
};

// A handle with a hand that shows what to do. It stands on either of the two behaviours above.
template <class AutoTouch>
class StoDragHandle : public DragHandle<AutoTouch>, public Describable {
 public:
  Ref<SceneObject> handTarget;  // none: the child "Hand"

  void StartTouchEvent();
  void StartStoEvent() { this->SendInterfaceStartMessage("Touch"); }
  void Drag() override;
  void Touch() override;
  void Describe(Description& out) override;

 protected:
  void OnSlidBack() override { ShowHand(true); }

 private:
  void ShowHand(bool isShown);
};
extern template class StoDragHandle<MultistepStoBehaviour>;
extern template class StoDragHandle<MultiBonusGameWarriorStoBehaviour>;

// A handle that an animation brings up. Objects turn with it, and a wheel can rest while it waits.
class MultiStepBonusDragButton : public StoDragHandle<MultistepStoBehaviour> {
  COMPONENT(MultiStepBonusDragButton, MultistepStoBehaviour)
 public:
  Ref<Animator> wheelAnimator;
  std::vector<Ref<SceneObject>> rotationTargetList;
  std::string cameraName = "GameCamera";  // for a canvas beside it that has none

  void ReStart();
  void OnAniamtorV2Event();
  void Drag() override;
  void Touch() override;

 protected:
  void OnStarted() override { ReStart(); }

 private:
  std::vector<float> startAngle;  // of each target, about x
};

}  // namespace client::legacy
