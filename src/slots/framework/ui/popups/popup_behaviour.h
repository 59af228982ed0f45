#pragma once
#include "slots/framework/foundation/back_button_system.h"

namespace slots {

enum class PopupOrientationType { Universal, LandscapeOnly, PortraitOnly };
ENUM_NAMES(PopupOrientationType, Universal, LandscapeOnly, PortraitOnly)

// Base of all popups of the slot screens.
class PopupBehaviour : public Component {
  COMPONENT(PopupBehaviour, Component)
 public:
  PopupOrientationType orientation = PopupOrientationType::Universal;
  // What closes it in place of the popup system, once its closing has been told.
  std::function<void()> closeDelegate;

  virtual void Close();
  void StretchToFit();
};

// The back button closes it.
class PopupBackable : public PopupBehaviour, public IBackable {
  COMPONENT(PopupBackable, PopupBehaviour)
 public:
  bool allowBackButton = true;
  bool CanBack() override { return allowBackButton; }
  void GoBack() override { Close(); }

 protected:
  void OnEnabled() override;
  void OnDisabled() override;
};

// Told by the animator of the popup on the same object.
class IPopupAnimatorListener {
 public:
  virtual ~IPopupAnimatorListener() = default;
  virtual void OnAnimatorOpen() {}
  virtual void OnAnimatorClose() {}
};

// Plays the popup in and out; it closes when that has ended.
class PopupAnimator : public Component {
  COMPONENT(PopupAnimator, Component)
 public:
  bool playOnEnable = true;
  Ref<Animator> animator;
  std::string openAnimation = "Open", openTrigger;
  std::string closeAnimation = "Close";  // several with commas
  std::string closeTrigger = "Close";
  Event<> onOpen, onClose, onCloseState;

  void Play();
  void StopState();
  bool IsAnimationPlay(std::string_view names) const;  // one of them, or what leads to the next

 protected:
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  enum class State { Empty, Open, Close };
  void Close();
  void Start(State state);
  Routine OpenState();
  Routine CloseState();
  Routine WaitForAnimation(std::string names, State during);
  void TellOpen();
  void TellClose();

  Ref<PopupBehaviour> popup_;
  State currentState_ = State::Empty;
};

// Closes the popup after a time, or only tells that it has run out.
class PopupAutoCloser : public Component {
  COMPONENT(PopupAutoCloser, Component)
 public:
  enum class PopupClosingType { Self, External };
  Event<> onTimesUp;
  float duration = 10;
  PopupClosingType type = PopupClosingType::Self;

 protected:
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  Routine CountDown();
  RoutineHandle countDown_;
};
ENUM_NAMES(PopupAutoCloser::PopupClosingType, Self, External)

}  // namespace slots
