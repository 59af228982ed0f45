#pragma once
#include "engine/ui/describable.h"
#include "engine/ui/particle_system.h"
#include "engine/ui/slider.h"
#include "slots/framework/machine/slot_machine.h"
#include "slots/framework/reels/effects/reel_effect.h"
#include "slots/machines/1017/effects_1017.h"

namespace slots::s1017 {

class MapFeaturePopup1017;

// Bonus symbols fill a gauge, and each full gauge plays the next stage of a map. In free spins a
// wild fills its reel.
class SlotMachine1017 : public SlotMachine, public Describable {
  COMPONENT(SlotMachine1017, SlotMachine)
 public:
  static constexpr int EXTRAS_INDEX_STAGE = 0;            // stages played, with that of this answer
  static constexpr int EXTRAS_INDEX_BNS_COUNT = 1;        // collected by this spin
  static constexpr int EXTRAS_INDEX_BNS_TOTAL_COUNT = 2;  // 0 when this spin has filled the gauge
  static constexpr int EXTRAS_INDEX_BNS_NORMAL_PICK1 = 4, EXTRAS_INDEX_BNS_NORMAL_PICK2 = 5;
  static constexpr int EXTRAS_INDEX_BNS_PICK_INDEX = 6;
  static constexpr int EXTRAS_INDEX_COIN_GRAND = 7, EXTRAS_INDEX_COIN_MEGA = 8;
  static constexpr int EXTRAS_INDEX_COIN_MAJOR = 9, EXTRAS_INDEX_COIN_MINOR = 10;
  static constexpr int MAX_STAGE_INDEX = 19;
  static constexpr std::string_view STATE_BONUS_MAX = "BonusMaxState";
  static constexpr std::string_view STATE_MAP_FEATURE = "MapFeatureState";

  SlotMachine1017();

  Ref<SceneObject> intro;  // also shows when the gauge is full
  Ref<SpriteRenderer> introDimm;
  float introWaitingTime = 0, introFadeoutTime = 0;
  Ref<SkeletonAnimation> introAnimation;

  std::string wildSymbolTargetID;
  float wildChangeTime = 0, wildSymbolAppearTimeInFree = 0, wildEndTime = 0;
  Ref<WildEffect1017> wildEffectReference;
  Ref<ParticleSystem> wildParticleReference;
  Ref<SceneObject> wildEffectPool;
  float shakeDuration = 0, shakeStrength = 0, shakeRandomness = 0;
  float shakeBgDuration = 0, shakeBgStrength = 0, shakeBgRandomness = 0;
  int shakeVibrato = 0, shakeBgVibrato = 0;
  std::vector<Ref<SceneObject>> bgObjectlist;

  Ref<Slider> bonusSlider;
  Ref<SceneObject> bonusPos, bonusIconPool, bonusIconRoot;
  Ref<BonusIcon1017> bonusIconReference;
  float bonusIconMoveDelay = 0.02f, bonusIntervalTime = 0.2f;
  float bonusLayerOffset = 0.01f, bonusIconPosOffest = 0.3f;
  std::string bonusSymbolID;
  int bonusMaxCount = 120;
  int bonusGaugeStart = 0, bonusLastGaugeLength = 5;  // units of the slider below and above those
  Ref<Animator> bonusFullEffectAnimator;
  Ref<SceneObject> bonusFreeMode, bonusButton;
  float bonusFullEffectTime = 0, bonusIntroTime = 0;
  Ref<MapFeaturePopup1017> mapFeaturePopup;
  Ref<Animator> backgroundAnimator;

  Ref<SoundPlayer> normalBGM, freeBGM, wildAppearSound, wildDropSound, wildFrameSound;
  Ref<SoundPlayer> vikingSigSound, bonusSound, bonusGaugePullSound;

  void OnClickedBtn_MapFeature();
  void OnReelEffectSymbolCanceled(const std::vector<ReelEffect::TriggeredInfo>& canceled);
  void Describe(Description& out) override;

  Routine EnterState() override;
  Routine IdleState() override;
  Routine SpinStartState() override;
  Routine SpinEndState() override;
  Routine ResultStartState() override;
  Routine FreespinStartState() override;
  Routine FreespinEndState() override;
  using Base::OpenFreespinPopup;
  Routine OpenFreespinPopup() override;
  using Base::GetStateBeforeEnd;
  std::string GetStateBeforeEnd(const StateBeforeEndFlags& flags) override;

 protected:
  void OnCreated() override;

 private:
  void OnAutoSpinHandler(bool on);
  Routine PlayIntro();
  void ChangeEnvReelMode(ReelMode mode);
  Routine UntilNextSpin();
  Routine DimScatterUntilNextSpin(Ref<Symbol> scatter);
  int GetExtraValueIndex(int index) const;
  int64_t GetExtraValueCoin(int index) const;

  // --- the gauge and the map
  void SetupBonus();
  bool IsBonusCountMax() const;
  int GetNextStageIndex() const;
  void UpdateBonusPointSlider(int points, float animationTime);
  void SlideGaugeTo(int64_t units, float animationTime);
  Routine BonusAppearState();
  Routine FlyIcon(Vec3 from, std::optional<int> points);
  Routine BonusMaxState();
  Routine MapFeatureState();
  Routine ResultMapFeature();

  // --- wild reels
  void SetupWild();
  Routine ChangeWildSymbol();
  Routine WildEffectGetPool();
  void AddWildSymbolSetting(BaseReel& reel);
  void ReturnWildEffectPool(Ref<WildEffect1017> effect, Ref<SceneObject> particlePos);
  Routine PlayWildParticle(Vec3 position);
  void Shake();
  Routine RemoveWildSymbolVisual();
  void ReleaseCoveredCells();
  void RemoveAllSubstituteVisuals();

  int64_t myBonusCount_ = 0;  // what the gauge shows, in units of the slider
  GameObjectPool<BonusIcon1017> bonusIcons_;
  bool isAutoSpin_ = false;  // goes on after the map, unless the player has ended it
  bool isDoneUpdateSlider_ = false;
  int spinsStarted_ = 0;
  std::vector<Ref<BaseReel>> wildReels_;
  std::vector<Ref<Symbol>> freeModeWildSymbolList_;  // the cells below their top ones
  GameObjectPool<WildEffect1017> wildEffects_;
  GameObjectPool<ParticleSystem> wildParticles_;
};

}  // namespace slots::s1017
