#pragma once
#include "engine/animation/ease.h"
#include "slots/framework/machine/slot_machine.h"

namespace slots::s1008 {

class MultipleHUD;

// Three reels before decorative inner ones. In free spins a multiplier grows, and is counted up
// before the result. Free spins start without a popup.
class SlotMachine1008 : public SlotMachine {
  COMPONENT(SlotMachine1008, SlotMachine)
 public:
  static constexpr std::string_view STATE_MULTIPLE = "MultipleState";

  SlotMachine1008();

  Ref<MultipleHUD> multipleHUD;
  Ref<Animator> reelDotAnimator;
  Ref<ReelEffect> reelEffect;
  Ref<SceneObject> freeReel0, reelLightNormal;                     // without a multiplier
  Ref<SceneObject> freeReel1, reelLightMultiple, reelBottomLight;  // with one
  std::vector<Color> reelBottomLightColors;
  std::vector<Ref<SpriteRenderer>> reelBottomLights;  // by reel

  std::vector<Ref<SkeletonAnimation>> innerReelSkeletons;
  float innerReelsNormalSpeed = 1, innerReelsMultipleSpeed = 3;
  float innerReelStopSpeed = 0.06f;  // the share of their speed that they lose in a frame

  Ref<SceneObject> shakeTarget;
  Vec3 shakeStrength{0.005f, 0.1f, 0};
  int shakeVibrato = 30;
  float shakeRandomness = 90;
  Ease shakeEase = Ease::OutQuint;

  std::string scatterSymbolID = "8";
  std::vector<Ref<SoundPlayer>> scatterSfxList;  // for the first scatter of a spin, and so on
  std::vector<Ref<SoundPlayer>> spinSoundList;   // one for each spin, in turn

  Routine EnterState() override;
  Routine IdleState() override;
  Routine SpinStartState() override;
  Routine SpinEndState() override;
  Routine HitState() override;
  Routine FreespinStartState() override;
  using Base::OpenFreespinPopup;
  Routine OpenFreespinPopup() override { co_await NextFrame(); }
  Routine FreespinEndState() override;
  using Base::OpenResultLosePopup;
  Routine OpenResultLosePopup() override { co_await NextFrame(); }

 private:
  Routine MultipleState();
  void SetFreeReelAtMultiply(int64_t multiple);
  void OnReelStateStart(int reelIndex, ReelState state, Ref<BaseReel> reel);
  void OnReelStateEnd(int reelIndex, ReelState state, Ref<BaseReel> reel);
  void SpinInnerReels(float speed, std::string_view skinName);
  Routine StopInnerReels();
  void Shake(float duration);
  void StartChangeBottomLight(int reelIndex);
  void StopChangeBottomLight(int reelIndex);
  Routine ChangeBottomLight(Ref<SpriteRenderer> light);

  int64_t currentMultipleValue_ = 1;
  std::map<int, RoutineHandle> bottomLightRoutines_;  // by reel
  RoutineHandle innerReelsWindDown_;
  int scatterAppearedCount_ = 0, currentSpinSoundIndex_ = 0;
};

}  // namespace slots::s1008
