#pragma once
// Buttons made of sprites in the world, which the camera's ButtonTouch drives.
#include "engine/animation/animator.h"
#include "engine/content/audio.h"
#include "engine/ui/describable.h"
#include "engine/ui/renderer.h"

namespace client::legacy {

// Tells its own object of each look, by "SetButtonState", and its target of a click.
class ButtonBase : public Component, public Describable {
  COMPONENT(ButtonBase, Component)
 public:
  enum class BUTTON_STATE { NORMAL, HOVER, DOWN, DISABLE };

  Ref<SpriteRenderer> spriteRenderer;
  BUTTON_STATE state = BUTTON_STATE::NORMAL;
  Ref<Sprite> hover, normal, down, disable;  // none: the look keeps what is drawn
  Ref<AudioSource> audioSource;
  Ref<SceneObject> sendMessageTarget;
  std::string sendMessageName, sendMessageValue;
  bool doNotUseMouseEventInMobile = true;
  bool DoNotUse = false;  // SetDISABLED has no effect

  void Init();
  void SetDISABLED(bool disabled);
  void SetACTIVE(bool active) { object->SetActive(active); }
  void SetState(BUTTON_STATE look);
  void Refresh() { SetState(state); }
  void SetSprite(Ref<Sprite> sprite);
  void SendMessageToSetButtonState(BUTTON_STATE look);
  void SendMessageToTarget();
  bool IsMobile() const;
  void Describe(Description& out) override;

  // --- a mouse, where there is one
  void OnMouseEnter();
  void OnMouseExit();
  void OnMouseDown();
  void OnMouseUp() {}
  void OnMouseUpAsButton();

  // --- a mouse or a finger
  void OnMouseEnterAction() { Follow(BUTTON_STATE::HOVER); }
  void OnMouseExitAction() { Follow(BUTTON_STATE::NORMAL); }
  void OnMouseDownAction() { Follow(BUTTON_STATE::DOWN); }
  void OnMouseUpAsButtonAction();

 protected:
  void OnCreated() override { Init(); }

 private:
  bool Follow(BUTTON_STATE look);  // false while it is disabled

  bool isInit = false;
};
ENUM_NAMES(ButtonBase::BUTTON_STATE, NORMAL, HOVER, DOWN, DISABLE)

// A button of the machine, while a bonus game gets its clicks.
class BorrowedButton {
 public:
  void Take(Ref<ButtonBase> button, Ref<SceneObject> target, std::string message);
  void GiveBack();

 private:
  Ref<ButtonBase> button_;
  Ref<SceneObject> spinTarget;
  std::string spinName;
};

// Gives the button beside it another set of sprites for each of its states.
class ButtonToggle : public Component {
  COMPONENT(ButtonToggle, Component)
 public:
  std::vector<Ref<Sprite>> hover, normal, down, disable;
  bool useStateToSendMessageValue = true;

  int State() const { return state; }
  void SetState(int wanted);  // one without sprites is refused

 protected:
  void OnStarted() override;

 private:
  Ref<ButtonBase> button;
  int state = 0;
};

// Plays a clip for each look of the button beside it.
class ButtonAnimation : public Component {
  COMPONENT(ButtonAnimation, Component)
 public:
  Ref<AnimationClip> hover, normal, down, disable;

  void Init();
  void SetButtonState(ButtonBase::BUTTON_STATE look);
  void SetAnimation(Ref<AnimationClip> clip);

 private:
  Ref<Animator> playAnimator;
};

}  // namespace client::legacy
