#pragma once
// The character and the other animations around the reels.
#include "engine/animation/animator.h"
#include "engine/content/audio.h"

namespace client::legacy {

class SlotMachineAnimatorDirector;

namespace AnimatorHelper {
inline bool ContainsParam(Ref<Animator> animator, std::string_view name) {
  return animator->HasParameter(name);
}
}  // namespace AnimatorHelper

// The effect behind a result panel.
class EffectController : public Component {
  COMPONENT(EffectController, Component)
 public:
  Ref<Animator> effectAnimator;
  Ref<SlotMachineAnimatorDirector> director;
  Vec3 hideTransform{0, 5000, 0}, showTransform;

  void Idle() { Show(false); }
  void Result() { Show(true); }

 protected:
  void OnStarted() override;

 private:
  void Show(bool show);
};

// Passes the events of an older machine on to the animators of its design.
class SlotEventAnimation : public Component {
  COMPONENT(SlotEventAnimation, Component)
 public:
  std::vector<Ref<Animator>> eventObjects;

  void OnSetEventState(int event);
  void OnEventTrigger(std::string_view trigger);
  void OnEventBool(bool value);
  static void SetActiveAll(const std::vector<Ref<SceneObject>>& objects, bool active);
};

// Passes those of a newer machine on to its character.
class SlotMachineEventAnimation : public Component {
  COMPONENT(SlotMachineEventAnimation, Component)
 public:
  Ref<Animator> CharacterAnimator;

  void OnSetEventState(int event);
};

class CharacterManager : public Component {
  COMPONENT(CharacterManager, Component)
 public:
  Ref<SceneObject> character;
  Ref<SceneObject> interaction;       // a child for each type of bonus game, named by its number
  Ref<Animator> interactionAnimator;  // the one that stands in for the character

  void ShowCharacter();
  void HideCharacter();
};

class SlotGameShareToastPopup : public Component {
  COMPONENT(SlotGameShareToastPopup, Component)
 public:
  Ref<AudioSource> audioSource;

  void PlayOnShotAudio();
};

// Designs carry it as a marker.
class SlotGameControllerBet : public Component {
  COMPONENT(SlotGameControllerBet, Component)
};

}  // namespace client::legacy
