/*
 * Declares the reel of machine 1040 and the numbers it sends to its animator. The owner calls Init
 * once, then SpinStart for each spin, and picks looks and lights through the small Anim and
 * Disable calls. The base class's hooks for symbol looks are overridden with empty bodies, so a
 * state change of the reel leaves the symbols alone. Anticipation state sits in public fields that
 * the owner sets and the highlighting code reads.
 */
#pragma once
#include "slots/framework/reels/vertical_reel_3d.h"
#include "slots/machines/1040/reel_effects_1040.h"

namespace slots::s1040 {

// The values of the reel animator's parameters: what its frame shows, and its light.
enum class ReelVisual { Idle, Spin, Stop, Hit, Shake, ReadyToFreeSpin, StopFree = 10 };
// The numbers go to the animator as they are, so they must match the conditions in its controller.
// A name without a value takes the one before plus one: LightOff is 10, FreeSpin 16, PreF 41.
// Inserting a name in the middle shifts those after it up to the next explicit value.
enum class ReelColor {
  Idle,
  Red,  // this and the next four are those of the stars
  Orange,
  Green,
  Blue,
  Purple,
  FreeStop = 9,
  LightOff,
  ReadyToFreeSpin,
  HitSymbol,
  ReadyToStarSpin = 14,
  Spin,
  FreeSpin,
  WaitScatter = 20,
  ACCScatter,
  HITScatter,
  ReadyStar = 25,
  Stop = 27,
  BlinkA = 30,
  BlinkB,
  PreB = 40,
  PreF,
};

inline constexpr int kScatterPreset = 0, kSevenPreset = 1;  // of the anticipation

// A lit reel on a drum. It sets no look of a symbol by itself. Sevens are the symbols with isExtra.
class VerticalReel1040 : public VerticalReel3D {
  COMPONENT(VerticalReel1040, VerticalReel3D)
 public:
  // These must equal the parameter names in the animator controller.
  static constexpr std::string_view INTEGER_VISUAL = "visual", INTEGER_COLOR = "color";
  static constexpr std::string_view INTEGER_CURVE = "curveType";

  // reelIndex also sets timing and colour: the light of PreEffectB spreads from reel 2, and Blink
  // alternates by odd and even reels.
  int reelIndex = 0, curveType = 0;
  Ref<Animator> reelAnim;
  Ref<ReelShaker1040> shaker;
  Ref<ReelEffectPlayer1040> reelEffectPlayer;
  std::vector<float> bounceDurationList, bounceFreeDurationList;
  std::vector<Curve> bounceAnimationCurveList, bounceFreeAnimationCurveList;

  // The last values sent to the animator. Writing them directly would not change what is shown, so
  // use SetVisual and SetColor.
  ReelVisual CurrentVisual = ReelVisual::Idle;
  ReelColor CurrentColor = ReelColor::Idle;
  bool waitingScatter = false;  // an anticipation shows, of this preset:
  // Read by the highlighting only while waitingScatter is true.
  int waitingReelEffectPresetIndex = -1;
  // Chooses between the normal and the free bounce lists. It is separate from the argument of
  // SpinStart, so both have to agree.
  bool isFree = false;

  void Init();
  void SpinStart(bool isFreeSpin);
  // The machine sets the looks for each state.
  void ReelStateStart(ReelState) {}
  void ReelStateEnd(ReelState) {}

  // --- frame and light
  void SetVisual(ReelVisual visual);
  void SetColor(ReelColor color);
  void AnimIdle() { SetColor(ReelColor::Idle); }
  void AnimStop() { SetColor(ReelColor::Stop); }
  void AnimFreeStop() { SetColor(ReelColor::FreeStop); }
  void AnimStarStop() { SetColor(ReelColor::BlinkA); }
  // This and the next call send the same colour as a free spin, so CurrentColor cannot tell the
  // three apart.
  void AnimWaitScatter() { SetColor(ReelColor::FreeSpin); }
  void AnimWaitStarSpin() { SetColor(ReelColor::FreeSpin); }
  void AnimAccScatter() { SetColor(ReelColor::ACCScatter); }
  void AnimHitScatter() { SetColor(ReelColor::HITScatter); }
  void AnimLightOff() { SetColor(ReelColor::LightOff); }
  // The blue light calls share their values with other shows: BlinkB also appears in Blink, and
  // ReadyToStarSpin in StarEffect. A change to one of these animator states shows in both places.
  void AnimBlueLightOn() { SetColor(ReelColor::PreF); }
  void AnimBlueLightOff() { SetColor(ReelColor::BlinkB); }
  void AnimBlueLightLoop() { SetColor(ReelColor::ReadyToStarSpin); }
  void AnimHitSymbol();
  void ReadyToFreeSpin();

  // --- symbols
  void HighlightMainSymbol(bool disableSubSymbol);
  void ForeachMainSymbol(const std::function<void(Symbol&)>& action = {});  // none: highlights them
  void StopHighlightScatter(bool isFreeSpinStarted);
  void HitScatterSymbols();
  void DisableSymbolExceptScatter();
  void DisableSymbolExceptSeven();
  void DisableSymbolExceptReelEffectTarget(int presetIndex);
  // Covers the symbols outside the main rows too, unlike DisableAllSymbol below.
  void DisableSymbolAll() { SetVisualAllSymbols(SymbolVisualType::Disable); }
  void DisableAllSymbol() { SetVisualAllMainSymbols(SymbolVisualType::Disable); }

  // --- the shows before the stop
  void PreEffectA(float delay, float colorChangeDuration, int effectType);
  void PreEffectB(int effectType, float effectStartTime);
  void PreEffectC(int effectType);
  void PreEffectE(int effectType, int blinkCount, float interval, float blinkOnDuration,
                  float accDuration);
  void FreeGoodSpinReady();
  void FreeGoodSpin() { AnimAccScatter(); }
  void StopReelEffect();

  // --- the star bonus
  void Shake(int starIndex);
  void StarEffect(int colorIndex);
  void StarBonusSpin(int starIndex);
  void StopStarTriggerEffect() { reelEffectPlayer->StopStarTriggerEffect(reelIndex); }
  void AppearStackedWild() { reelEffectPlayer->PlayWildEffect(reelIndex); }

  void SetStartSpintSymbolVisual() override {}
  void SetSpinStateStartSymbolVisual() override {}
  void SetSlowDownStateStartSymbolVisual() override {}
  void SetSlowDownStateEndSymbolVisual() override {}
  void SetBounceStateEndSymbolVisual() override {}

 protected:
  Routine OnBounceState() override;

 private:
  void Highlight(Symbol& symbol) const;
  void DisableSymbolsWithout(bool Symbol::* flag);
  void PlayEffect(int type) { reelEffectPlayer->PlayPreReelEffect(reelIndex, type); }
  Routine CycleColors(float delay, float hold, int effectType);
  Routine LightFromCenter(int effectType, float effectStartTime);
  Routine Blink(int effectType, int count, float interval, float onDuration, float accDuration);

  // Shared by PreEffectA, PreEffectB and PreEffectE. PreEffectC plays at once and needs no handle.
  RoutineHandle preEffectCoroutine_;
  // The distance of a normal spin, saved by Init because free spins set the live value to 0.
  float originSlowdownRelativeY_ = 0;
};

}  // namespace slots::s1040
