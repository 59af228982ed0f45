#pragma once
#include "engine/animation/animator.h"
#include "engine/content/audio.h"

namespace client::legacy {

enum class WHEELSTEP { WHEEL_STOP, WHEEL_ROTATE, WHEEL_END };
ENUM_NAMES(WHEELSTEP, WHEEL_STOP, WHEEL_ROTATE, WHEEL_END)

// The prize wheel of several bonus games. Its motion is the design's: the animators play one clip
// for each outcome. It sends its game a WHEELSTEP when a spin starts and when it ends.
class MultiStepWheelController : public Component {
  COMPONENT(MultiStepWheelController, Component)
 public:
  std::string sendMessageName;
  Ref<SceneObject> sendMessageTarget;               // none: the game that the window has chosen
  std::vector<Ref<SceneObject>> disableTargetList;  // shown while it waits for the spin
  std::vector<Ref<SceneObject>> activeTargetList;   // shown while it spins
  std::vector<Ref<Animator>> wheelAnimatorList;
  std::string animatorID;  // the integer parameter that takes the outcome
  bool isSound = false;
  Ref<AudioClip> bgm;

  bool isWheelEnd = false;
  WHEELSTEP wheelStep = WHEELSTEP::WHEEL_STOP;

  void OnWheelInit();
  void OnWheelStart(int outcome);
  void OnClickSpin();
  void OnAniamtorV2EndEvent();  // ends every clip
  void SetMaxSpeed(bool isFast);
  // For a game that was left while the wheel turned: a spin of a few frames, without callbacks.
  Routine Replay(int outcome);

 protected:
  void OnStarted() override;

 private:
  void ShowTargets(bool isWaiting, bool isSpinning) const;
  void Report(WHEELSTEP step);
  Routine StartAnimatorUpdate();

  Ref<AudioSource> audioSource;
  int value = 0;
  bool followsWindow_ = false;
  RoutineHandle fastForward_;
};

}  // namespace client::legacy
