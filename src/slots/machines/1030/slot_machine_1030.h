#pragma once
#include "engine/animation/tween.h"
#include "slots/framework/machine/slot_machine.h"
#include "slots/framework/reels/effects/reel_effect.h"

namespace slots::s1030 {

class BonusHUD1030;

// A part of the scene that pans and zooms towards the symbol that is collected.
struct FrameInfo {
  RECORD(FrameInfo)
  Ref<SceneObject> target;
  bool isCanvasElement = false;  // its positions are in hundredths
};

// Bonus symbols carry values, which a safe collects one by one after the line wins: the small ones
// first, then the golden pigs. The extras are pairs of a cell and its value.
class SlotMachine1030 : public SlotMachine {
  COMPONENT(SlotMachine1030, SlotMachine)
 public:
  static constexpr std::string_view STATE_BONUS = "BonusState";
  static constexpr std::string_view POPUP_INTRO = "IntroPopup1030";
  static constexpr std::string_view POPUP_BONUS = "BonusPopup1030";
  static constexpr std::string_view POPUP_JACKPOT = "JackpotPopup1030";

  SlotMachine1030();

  Ref<SceneObject> bg;
  float freegameInterval = 0.5f;  // kept for content; nothing reads it
  std::string bonusSymbolID = "11";
  Ref<BonusHUD1030> bonusHUD;
  float bonusTransformInterval = 0.2f, bonusIntroDelay = 1.5f, bonusHudShowDuration = 1;
  float bonusInterval = 0.1f, bonusStartDelay = 1, bonusEndDelay = 0.5f;
  float bonusCoinInterval = 0.05f, bonusCoinDuration = 0.3f;
  std::vector<float> bonusTimes;  // how long a symbol is held, by its hit index
  float bonusMoveRate = -0.1f, bonusMoveDuration = 1.2f;
  Ease bonusMoveEase = Ease::OutExpo;
  float bonusZoomScale = 1.05f, bonusZoomDuration = 2.5f;
  Ease bonusZoomEase = Ease::OutQuint;
  float bonusBigZoomScale = 1.15f, bonusBigZoomDuration = 3;
  float bonusBgScaleRate = 0.1f, bonusBgMoveRate = 0.3f, bonusBgDurationRate = 2;
  float bonusShakeDuration = 0.3f, bonusShakeStrength = 0.2f;
  int bonusShakeVibrato = 10;
  float bonusShakeRandomness = 90;
  float bonusPopAnimationTime = 1;
  std::vector<FrameInfo> bonusFrames;
  Ref<SceneObject> bonusEffect;
  Ref<SoundPlayer> sfxAppearBonusSymbol, sfxChangeBonusSymbols, sfxBonusWin;
  Ref<SoundPlayer> sfxCollectBonus1, sfxCollectBonus2, sfxCollectBonus3;

  static bool IsBigBonus(int64_t value) { return value > 99; }
  static int ConvertBonusValueToHitIndex(int64_t value);
  static int ConvertBonusValueToWinIndex(int64_t value);

  void OnSymbolAppeared(const ReelEffect::TriggeredInfo& triggeredInfo);

  void OnSlotMachineAwake() override;
  Routine EnterState() override;
  Routine SpinStartState() override;
  Routine FreespinEndState() override;
  using Base::GetStateBeforeEnd;
  std::string GetStateBeforeEnd(const StateBeforeEndFlags& flags) override;

 private:
  struct Bonus {
    SymbolPosition at;
    int64_t value = 0;
  };

  Routine BonusState();
  std::vector<Bonus> ReadBonuses() const;  // in the order in which they are collected
  Ref<Symbol> SymbolOf(const Bonus& bonus) const;
  void TransformToGoldenPigs(int column, const std::vector<Bonus>& bonuses);
  void DarkenReel(int column);
  Routine Collect(Bonus bonus, int64_t total);
  Routine ShowBonusWin();
  void ZoomFrames(float scale, float duration);
  void MoveFrames(Vec3 focus);
  void ResetFrames();
  Routine OpenBanner(std::string_view name);
  void AllIdle2ToIdle();
  void IdleToIdle2(int column, int row);

  int targetBonusReelIndex_ = 0;  // the furthest reel on which a bonus symbol has landed
};

}  // namespace slots::s1030
