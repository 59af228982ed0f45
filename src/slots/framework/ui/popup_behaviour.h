#pragma once
#include "slots/framework/types.h"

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

 protected:
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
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
};
ENUM_NAMES(PopupAutoCloser::PopupClosingType, Self, External)

}  // namespace slots
