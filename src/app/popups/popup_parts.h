#pragma once
// Components that popups carry.
#include "engine/animation/ease.h"
#include "engine/animation/state_behaviour.h"

namespace client {

// Plays the close animation on its object's animator and tells its end.
class PopupAnimationEvent : public Component {
  COMPONENT(PopupAnimationEvent, Component)
 public:
  bool HasTargetClip = false;
  std::string TargetClipName = "popup_common_out";
  Event<> OnAnimationComplete;
  Ref<Animator> animator;

  void SetEventKey(std::function<void()> action);            // unless it has a listener already
  bool PlayAnimationClip();                                  // false: there is no such animation
  void PopupAnimationCompleteHandler(std::string clipName);  // called by the animation

 protected:
  void OnCreated() override;
};

// Shows and hides by animator states.
class PopupAnimatorHandler : public Component, public IStateMachineCallback {
  COMPONENT(PopupAnimatorHandler, Component)
 public:
  Ref<Animator> animator;
  std::string hideAnimationState;

  void SetHideAnimationState(std::string state) { hideAnimationState = std::move(state); }
  Ref<Animator> GetAnimator() const { return animator; }
  void Show(std::function<void()> action);
  // The action runs when the animator enters "ClosePopup"; at once without a hide state.
  void Hide(std::function<void()> action);

  void OnStateEnter(const AnimatorStateInfo& state) override;
  void OnStateExit(const AnimatorStateInfo&) override {}

 protected:
  void OnCreated() override;

 private:
  void RunHideAction();
  std::function<void()> hideAction;
};

// The dim layer below the top-most popup that asks for it.
class PopupBackBlocker : public Component {
  COMPONENT(PopupBackBlocker, Component)
 public:
  Ref<Image> imgBlocker;
  float fadeTime = 0.2f;
  Ease fadeEase = Ease::Linear;
  Color startColor{0, 0, 0, 0};
  Color originColor;  // the image's own

  void SetShow(bool isShow);

 protected:
  void OnCreated() override;

 private:
  bool isShowBlocker = false;
};

}  // namespace client
