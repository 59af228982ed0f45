#pragma once
#include "engine/animation/ease.h"
#include "slots/machines/1010/golden_time.h"

namespace slots::s1010 {

// A light that slides over the reel of the stacked wild, and fires a shot when that reel lands.
// It is below the reel group.
class GoldenReelEffect1010 : public Component {
  COMPONENT(GoldenReelEffect1010, Component)
 public:
  using Particles = std::vector<Ref<ParticleSystem>>;
  static constexpr std::string_view PARAM_IN = "In";

  Ref<SceneObject> container;  // the frame that moves
  Ref<Animator> animatorTomBottom, animatorLight;
  float moveDuration = 0.4f;
  Ease moveEase = Ease::OutBack;
  Particles moveLeftParticles, moveRightParticles, lightParticles, shotParticles;
  float effectDuration = 0.3f;  // after the light has come on
  float stopDuration = 1;       // after the shot
  Ref<SceneObject> goldenEffect, superGoldenEffect;
  Ref<SoundPlayer> moveSFX, goldenSFX, superGoldenSFX, stackWildShotSFX;

  int currentReelIndex = 2;
  bool running = false;  // the light is on or coming on

  void In();
  void Out();
  RoutineHandle LightIn(GoldenMode mode, int reelIndex);  // none while it is on already
  void LightOut();

 protected:
  void OnCreated() override;

 private:
  void OnReelStateEnd(int reelIndex, ReelState state, Ref<BaseReel> reel);
  Routine MoveTo(int reelIndex);
  Routine Light(GoldenMode mode, int reelIndex);
  Routine Shoot();
  void HideEffects();

  Ref<ReelGroup> reelGroup_;
  RoutineHandle light_, shot_;
  Ref<SoundPlayer> currentEffectSFX_;
};

}  // namespace slots::s1010
