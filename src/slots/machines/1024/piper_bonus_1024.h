#pragma once
#include "slots/machines/1024/mouse_spine_control_1024.h"

namespace slots::s1024 {

// The wheel: one reel with the names of the features, which stops on the one that the server chose.
class PiperBonus1024 : public Component {
  COMPONENT(PiperBonus1024, Component)
 public:
  static constexpr std::string_view WHEEL_STATE_PULL = "Pull", WHEEL_STATE_OUT = "Out";

  Ref<ReelGroup> reelGroup;
  Ref<SkeletonAnimation> wheelSymbolAnimation;
  Ref<SpriteRenderer> caverMultiply;  // covers the machine
  Ref<ParticleSystem> wheelParticle;
  float caverMultiplyTime = 0.3f, animationTimeIn = 1, animationTimeStart = 0.5f;
  float animationTimeWheelResultStart = 0.3f, animationTimeWheelSymbol = 1.5f;
  float animationTimeWheelOut = 0.7f;
  float autoStartTime = 5;
  float autoStartDelayTime = 2;  // the countdown only begins if the lever can be pulled by then
  Ref<Button> pullButton;
  Ref<SceneObject> autoCount;
  Ref<Text> autoCountText;
  Ref<MouseSpineControl1024> mouseSpine;
  Ref<SoundPlayer> fountainUpSound, fountainPullSound, fountainWinSound, fountainDownSound;

  void Initialize(FeatureKind kind);
  Routine OnStart(FeatureKind kind, bool isAutoSpin);  // until the wheel has gone again
  void OnClickBtn_Pull();
  void StopSpin();
  std::string_view GetAnimationStateByCurrentKind() const;

 protected:
  void OnCreated() override;

 private:
  Routine AutoClickButton();
  Routine OnPlay();
  Routine OnResult();

  FeatureKind currentKind_ = FeatureKind::Normal;
  std::vector<ReelStopInfo> reelStopInfoList_;
  RoutineHandle countdown_;
  bool isEnded_ = false;
};

}  // namespace slots::s1024
