#pragma once
#include "slots/framework/reels/reel_effect.h"

namespace slots {

// Plays the end of an anticipation, for success or failure, with its sounds and particles.
class ReelEffectElement : public Component, public IReelEffectElement {
  COMPONENT(ReelEffectElement, Component)
 public:
  enum class ElementType { Animator, Spine };

  ElementType elementType = ElementType::Animator;
  Ref<Animator> animator;
  std::string animatorPresetIndexInt, animatorReelIndexInt;  // parameters; none where empty
  std::string animatorSuccessTrigger, animatorFailureTrigger;
  Ref<SkeletonAnimation> skeletonAnimation;
  std::string spineSuccess, spineFailure;
  std::vector<Ref<SceneObject>> spineAdditionalSuccess, spineAdditionalFailure;
  Ref<SoundPlayer> sfxSuccess, sfxFailure;
  std::vector<Ref<ParticleSystem>> loopParticles;

  int presetIndex = 0, reelIndex = 0;  // of the last show

  void OnShowEffect(Ref<SceneObject> target, int presetIndex, int reelIndex) override;
  void OnHideEffect(Ref<SceneObject> target, float duration, bool isSuccess) override;
};
ENUM_NAMES(ReelEffectElement::ElementType, Animator, Spine)

}  // namespace slots
