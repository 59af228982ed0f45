#pragma once
#include "slots/framework/types.h"

namespace slots {

// Plays an animation of the skeleton on its object: when it is enabled, or when asked.
class SpinePlayer : public Component {
  COMPONENT(SpinePlayer, Component)
 public:
  bool resetOnEnable = true;  // off: only the first enabling plays
  std::string animationName;
  int trackIndex = 0;
  float delay = 0;
  bool loop = false;
  float loopInterval = 0;  // pause between two runs
  bool initWhenPlay = true;

  void Play(Given<std::string> name = {});  // a name replaces animationName
  void SetAnimationName(const std::string& name) { animationName = name; }

 protected:
  void OnEnabled() override;

 private:
  void PlayNow(bool looping);
  Routine PlayWithPauses();
  Routine PlayWhenReady();

  bool playOnEnable_ = true;
};

// Lets animation clips play skeletons.
class AnimatorSpinePlayer : public Component {
  COMPONENT(AnimatorSpinePlayer, Component)
 public:
  Ref<SpinePlayer> spinePlayer;

  void SetSpineAnimation(const std::string& name);
  void PlaySpineAnimation(const std::string& name);

 private:
  Routine PlayAfterFrame();
};

// The skeleton of an object or below it, found once.
class SpineObject : public Component {
  COMPONENT(SpineObject, Component)
 public:
  Ref<slots::SkeletonAnimation> SkeletonAnimation();
  Ref<SceneObject> CachedTransform() const { return object; }

 private:
  Ref<slots::SkeletonAnimation> skeleton_;
};

}  // namespace slots
