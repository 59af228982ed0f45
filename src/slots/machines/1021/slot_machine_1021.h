#pragma once
#include "engine/animation/ease.h"
#include "slots/framework/foundation/pools.h"
#include "slots/framework/machine/slot_machine.h"

namespace slots::s1021 {

class GoldenCollect1021;

// In free spins golden buffaloes fill a gauge, and each of its panels turns one more kind of symbol
// into buffaloes.
class SlotMachine1021 : public SlotMachine {
  COMPONENT(SlotMachine1021, SlotMachine)
 public:
  static constexpr std::array<std::string_view, 4> collectedChangeSymbols{"10", "9", "8", "7"};
  static constexpr float spinStopDelayNormal = 0.35f, spinStopDelayFree = 0.4f;
  static constexpr std::string_view FEATURE_TRIGGER = "Open", SIDE_OUT_TRIGGER = "Out";
  static constexpr int EXTRA_COUNT_GOLDEN_BUFFALO = 0;

  std::string goldenBuffaloSymbolID, buffaloSymbolID;
  std::string subSymbolID;  // above and below the window during the buffalo's run
  Ref<SoundPlayer> buffalo_win_sound, regularBGM, spinStopSound;

  // --- the start and the end of free spins
  float freespinEndDelayTime = 0;
  Ref<SkeletonAnimation> cabinetLeftAnimation;
  float cabinetIntroTime = 0;
  float freeReelPosX = 0;  // the reels make room for the gauge
  float freeUIIntroTime = 0, freeUIOutroTime = 0;
  float freeReelMovePosY = 0;  // the reels make way for the buffalo
  Ease freeReelMoveUpEase = Ease::Unset, freeReelMoveDownEase = Ease::Unset;
  float freeReelMoveUpTime = 0, freeReelMoveDownTime = 0;
  Ref<SceneObject> freeBuffaloIntro;
  Ref<SkeletonAnimation> freeBuffaloSkeleton;
  float freeBuffaloIntroTime = 0, changeGoldenSymbolTime = 0, freeIntroWaitingTime = 0;
  Ref<CanvasGroup> buyFeatureRoot;
  Ref<SoundPlayer> free_intro1_sound, free_intro2_sound, free_intro4_sound;
  std::vector<Ref<SoundPlayer>> free_intro3_sound;  // by reel

  // --- collecting and converting
  Ref<GoldenCollect1021> goldenCollect;
  Ref<SceneObject> lineTrail;
  float lineTrailDelayTime = 0, lineTrailMoveTime = 0;
  Ref<SceneObject> collectFeaturePopup;
  float featureShowingTime = 0;
  Ref<Animator> enchantEffectReference;
  Ref<SceneObject> enchantEffectPool;
  float enchantTime = 0, buffaloTranceTime = 0;  // before and after the symbols change
  Ref<SoundPlayer> free_h1g_fire_sound, free_buffalorized_sound, free_buffalo_change_sound;

  // --- shakes: of the reels and the background after the drop, during the run, at a scatter
  std::vector<Ref<SceneObject>> bgObjectlist;
  float shakeDuration = 0, shakeStrength = 0, shakeRandomness = 0;
  float shakeBgDuration = 0, shakeBgStrength = 0, shakeBgRandomness = 0;
  float shakeDurationInterval = 0, shakeStrengthBuffalo = 0, shakeRandomnessBuffalo = 0;
  float shakeDurationScatter = 0, shakeStrengthScatter = 0, shakeRandomnessScatter = 0;
  int shakeVibrato = 0, shakeBgVibrato = 0, shakeVibratoBuffalo = 0, shakeVibratoScatter = 0;

  void ShakeScatterAppear();

  Routine EnterState() override;
  Routine IdleState() override;
  Routine SpinStartState() override;
  Routine SpinEndState() override;
  Routine FreespinStartState() override;
  Routine FreespinEndState() override;

 private:
  void ChangeEnvReelMove(ReelMode reelMode);
  void OnPaylineDrawAllEvent();

  std::vector<SymbolPosition> CellsWith(std::string_view id) const;
  Ref<Symbol> ChangeToBuffalo(SymbolPosition cell);
  Routine GoldenBuffaloEntrance();
  Routine ChangeBuffaloSymbol();

  Routine FreespinIntro(bool init);  // init: the free spins are resumed
  Routine FreeBuffaloIntro();
  Routine CabinetLeftPannelControll();
  Routine FreespinOutro();
  void FillReelsWithBuffaloes();
  void RestoreSymbols();
  void Shake();
  void ShakeRunBuffalo();

  Ref<Animator> goldenCollectAnimator_, collectFeatureAnimator_;
  GameObjectPool<Animator> enchantEffectOP_;
  float reelGroupDefaultPosY_ = 0;
  std::deque<std::string> restoreSymbols_;  // of all reels before the buffalo's run
  bool hitBuffaloSoundPlay_ = false;        // in this spin
};

}  // namespace slots::s1021
