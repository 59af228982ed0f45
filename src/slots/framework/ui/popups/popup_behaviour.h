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
  // When set, Close calls this after the start-closing notifications instead of closing the popup.
  std::function<void()> closeDelegate;

  virtual void Close();
  void StretchToFit();
};

// The back button closes it.
class PopupBackable : public PopupBehaviour, public IBackable {
  COMPONENT(PopupBackable, PopupBehaviour)
 public:
  bool allowBackButton = true;
  std::string name() const override { return object->name; }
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
  // One of these states has not reached its end, or a transition from another state is under way.
  bool IsAnimationPlay(const std::vector<std::string>& names) const;
  bool IsAnimationPlay(const std::string& name) const { return IsAnimationPlay(std::vector{name}); }
  void OnClose();  // the popup's closeDelegate

 protected:
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  enum class State { Empty, Open, Close };
  void Start(State state);
  Routine OpenState();
  Routine CloseState();
  Routine WaitForAnimation(std::vector<std::string> names, State during);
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
