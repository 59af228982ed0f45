#pragma once
// What the animations of content call by name: clips call methods of these components on the
// animated object, states carry the behaviours.
#include "engine/animation/animator.h"

namespace client {

// --- called by clips ----------------------------------------------------------------------------

class AnimatorEventV1 : public Component {
  COMPONENT(AnimatorEventV1, Component)
 public:
  // Each is taken from its object if it is not set.
  Ref<Animator> animator;
  Ref<AudioSource> audioSource;
  Ref<SceneObject> parent;

  // The event's text is the parameter's name. True is 1, nothing else.
  void SetBoolCondition(const AnimationEvent& event);
  void SetIntCondition(const AnimationEvent& event);
  void SetFloatCondition(const AnimationEvent& event);
  void SendMessage(std::string_view message);  // to the root of its hierarchy
  void PlaySound(Ref<AudioClip> clip);
  void AddPositionToParent();

 protected:
  void OnCreated() override;
};

// Base of the two classes below. They drive their own animator and that of another object.
class AnimatorEventBase : public Component {
  COMPONENT(AnimatorEventBase, Component)
 public:
  Ref<Animator> animatorTarget;
  Ref<SceneObject> sendMessageTarget;
  Ref<Animator> animatorSelf;
  Ref<AudioSource> audioSource;

  void SetBoolConditionToSelf(const AnimationEvent& event);
  void SetBoolConditionToTarget(const AnimationEvent& event);
  void SetIntConditionToSelf(const AnimationEvent& event);
  void SetIntConditionToTarget(const AnimationEvent& event);
  void SetFloatConditionToSelf(const AnimationEvent& event);
  void SetFloatConditionToTarget(const AnimationEvent& event);
  void SetTriggerConditionToSelf(std::string_view name);
  void SetTriggerConditionToTarget(std::string_view name);

  // With a parameter: the event's text is the message, its decimal number the argument.
  void SendMessageToRoot(std::string_view message);
  void SendMessageParamToRoot(const AnimationEvent& event);
  void SendMessageToTarget(std::string_view message);
  void SendMessageParamToTarget(const AnimationEvent& event);

  void PlaySound(Ref<AudioClip> clip);
  virtual void PlayLoopSound(Ref<AudioClip> clip);
  void StopLoopSound();
  void PlayVibrate() {}
  void AddPositionToRoot();

 protected:
  void OnCreated() override;
};

class AnimatorEventV2 : public AnimatorEventBase {
  COMPONENT(AnimatorEventV2, AnimatorEventBase)
};

class AnimatorEventV3 : public AnimatorEventBase {
  COMPONENT(AnimatorEventV3, AnimatorEventBase)
 public:
  std::vector<Ref<SceneObject>> sendMessageTargetList;
  float fadeOutAlpha = 0, fadeInAlpha = 1;

  void SendMessageParamToTargetList(const AnimationEvent& event);  // to the one of its number
  void PlayLoopSound(Ref<AudioClip> clip) override;  // unless something is playing already
  // Fades everything below its object in that time, then sets the animator's trigger "fade_done".
  void FadeOut(float seconds) { StartRoutine(Fade(fadeOutAlpha, seconds)); }
  void FadeIn(float seconds) { StartRoutine(Fade(fadeInAlpha, seconds)); }

 protected:
  void OnCreated() override;

 private:
  Routine Fade(float alpha, float seconds);

  std::vector<Ref<Renderer>> render;
  std::vector<Ref<Text>> text;
};

using LudraAnimationEvent = Event<std::string>;  // with the clip's name

// Tells of the beginning and the end of every clip of the animator beside it.
class AnimationEventDispatcher : public Component {
  COMPONENT(AnimationEventDispatcher, Component)
 public:
  LudraAnimationEvent OnAnimationStart, OnAnimationComplete;

  void AnimationStartHandler(std::string clip) { OnAnimationStart.Raise(std::move(clip)); }
  void AnimationCompleteHandler(std::string clip) { OnAnimationComplete.Raise(std::move(clip)); }

 protected:
  void OnCreated() override;
};

// Passes the state of the sprite button on its object to an animator.
class ButtonAnimator : public Component {
  COMPONENT(ButtonAnimator, Component)
 public:
  enum ButtonState : int { NORMAL, HOVER, DOWN, DISABLE };

  Ref<Animator> animator;
  void SetButtonState(int state);  // a ButtonState, as the button's message carries it

 protected:
  void OnStarted() override;
};

// --- carried by states --------------------------------------------------------------------------

// Sets a parameter, or sends a message, at a moment of its state.
class StateParams : public StateBehaviour {
  COMPONENT(StateParams, StateBehaviour)
 public:
  enum class Type : int { Trigger, Int, Float, Bool, SendMessage };
  enum class When : int { Enter, Exit, Frame };

  Type type = Type::Trigger;
  When when = When::Enter;
  Ref<SceneObject> target;  // of the message; none: the animator's object
  std::string targetName;   // if it is set, the target is looked up by it
  float frame = 0;          // for Frame: once in every pass, at this part of it
  std::string name;
  float value = 0;

  void OnStateEnter(Animator& animator, const AnimatorStateInfo& info, int layer) override;
  void OnStateUpdate(Animator& animator, const AnimatorStateInfo& info, int layer) override;
  void OnStateExit(Animator& animator, const AnimatorStateInfo& info, int layer) override;

 private:
  void Set(Animator& animator);
  bool isUsed = false;
};
ENUM_NAMES(StateParams::Type, Trigger, Int, Float, Bool, SendMessage)
ENUM_NAMES(StateParams::When, Enter, Exit, Frame)

// Content names these two behaviours to have objects told of a state. They do nothing, because
// animators report every state anyway.
class StateMachineCallback : public StateBehaviour {
  COMPONENT(StateMachineCallback, StateBehaviour)
};
class StateNotify : public StateBehaviour {
  COMPONENT(StateNotify, StateBehaviour)
};

class DisableAnimator : public StateBehaviour {
  COMPONENT(DisableAnimator, StateBehaviour)
 public:
  void OnStateEnter(Animator& animator, const AnimatorStateInfo&, int) override;
};
class DisableGameObject : public StateBehaviour {
  COMPONENT(DisableGameObject, StateBehaviour)
 public:
  void OnStateEnter(Animator& animator, const AnimatorStateInfo&, int) override;
};

// --- awaited by routines ------------------------------------------------------------------------

// Until the first layer is in its state "EndState"; not at all without an animator.
Routine WaitForAnimaterEndStateEnd(Ref<Animator> animator);
// Until each has come to the end of its current state.
Routine WaitForAnimatorsEnd(std::vector<Ref<Animator>> animators);

}  // namespace client
