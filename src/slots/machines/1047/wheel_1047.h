#pragma once
#include "engine/ui/describable.h"
#include "slots/framework/machine/wheel.h"
#include "slots/machines/1047/map_progress_1047.h"

namespace slots::s1047 {

class SlotMachine1047;

// The pot wheel: extra free spins on the inner ring, coins on the outer one. The server's values
// include the multiplier, so the rings show them divided by it until its animation has played.
class Wheel1047 : public Component, public Describable {
  COMPONENT(Wheel1047, Component)
 public:
  static constexpr int WEDGE_MAX_COUNT = WheelData::WHEEL_WEDGE_COUNT, WEDGE_CORRECT_COUNT = 4;

  Ref<Animator> anim;
  Ref<Wheel> innerWheel, outerWheel;
  std::vector<Ref<Sprite>> extraSpinSprites, extraSpinMultiSprites;  // by the number of spins
  Ref<Sprite> extraSpinFalbackSprite;
  std::vector<Ref<Image>> imgInnerValues;
  std::vector<Ref<Text>> txtOuterValues;
  Ref<Text> txtMultiplier;
  std::vector<Ref<WheelVariation>> innerVariations, outerVariations;
  int innerForceVariation = -1, outerForceVariation = -1;  // -1: by chance
  Ref<SceneObject> innerHitEffect, outerHitEffect;
  std::vector<Ref<Animator>> outerHitAnims;
  Ref<ParticleSystem> addExtraParticle, addExtraCompleteParticle;
  Ref<Image> extraSpinImage, extraSpinAddImage;
  Ref<SceneObject> extraSpinContainer;

  float startDelay = 0, spinDuration = 0, secondWheelStopDelay = 0.5f;
  float hitDelay = 0, hitDuration = 0, extraSpinDuration = 2, addExtraCountDuration = 2;
  float extraSpinContainerMoveDelay = 0.75f, extraSpinContainerMoveDuration = 0.75f;
  Curve extraSpinContainerCurve = Curve::Linear(0, 1, 1, 1);
  float sfxWheelWinDelay = 1, sfxWheelWin2xDelay = 1.5f;
  Ref<SoundPlayer> sfxWheelAppear, sfxWheelSpin, sfxWheelStopOut, sfxWheelStopIn, sfxWheelWin;
  Ref<SoundPlayer> sfxWheelExtraCount, sfxWheel2x;

  Ref<SlotMachine1047> machine;
  bool IsReady = false;
  int currentMultiplierValue = 1;
  bool IsMulti() const { return currentMultiplierValue > 1; }

  void Setup(const WheelData& wheelData) { wheelData_ = wheelData; }
  Routine StartWheelBonus(int multiplierValue, std::function<void()> onMultiplied);
  Routine EndWheelBonus(std::function<void()> onAddExtraSpinCount,
                        float centerToMegaOrEpickDistance);
  void HitBigwin();

  // --- for its animations
  void ApplyMultiplier();
  void ReadyToSpin() { IsReady = true; }

  void Describe(Description& out) override;

 protected:
  void OnCreated() override { HideEffects(); }

 private:
  void ShowValues(float scale, bool isMultiplied);
  Ref<Sprite> ExtraSpinSprite(int64_t spins, bool isMultiplied) const;
  void ShowHit(SceneObject& effect, int wedge) const;
  void HideEffects();

  WheelData wheelData_;
  std::function<void()> onMultiplied_;
  float scale_ = 1;  // of the values on the rings
  bool isInnerSpinning_ = false, isOuterSpinning_ = false;
};

}  // namespace slots::s1047
