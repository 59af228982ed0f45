#pragma once
#include "engine/animation/tween.h"
#include "slots/framework/machine/slot_machine.h"
#include "slots/framework/reels/vertical_reel.h"
#include "slots/machines/1016/free_mode.h"

namespace slots {
class DisplayToggle;
class ReelStateConditionTrigger;
}  // namespace slots
namespace slots::s1016 {

class FairyCircleEffector1016;
class RetriggerSelector;
class ScatterSymbol1016;

// Fairy circles mark cells, whose symbols the server may enchant. Free spins play in one of three
// modes that the player chooses; in one of them the middle reels are clones of each other.
class SlotMachine1016 : public SlotMachine {
  COMPONENT(SlotMachine1016, SlotMachine)
 public:
  using Twins = std::array<std::string_view, 6>;
  static constexpr Twins ENCHANTABLE_SYMBOLS{"5", "6", "7", "8", "9", "10"};
  static constexpr Twins ENCHANTED_SYMBOLS{"12", "13", "14", "15", "16", "17"};
  static constexpr std::string_view SCATTER_ID = "11";

  // The extras: two masks of cells, then on a retrigger three offers and which of them is won.
  static constexpr int kExtraCircles = 0, kExtraEnchanted = 1, kExtraOffers = 2, kExtraWonOffer = 5;
  static constexpr int kOfferCount = 3, kRetriggerExtras = 6;

  Ref<RetriggerSelector> retriggerSelector;
  Ref<ReelEffect> reelEffect;
  Ref<Animator> introAnimator, magicTrail;
  float introDuration = 3;
  Ref<SoundPlayer> introSFX, magicTrailSFX, enchantSFX;
  Ref<FairyCircleEffector1016> fairyCircleEffector;
  Ref<SymbolPool> symbolPool;
  float enchantStartDuration = 0.5f, enchantEachDuration = 0.1f, enchantEndDuration = 1.5f;
  float shakeDuration = 0, shakeStrength = 0;
  int shakeVibrato = 0;
  float shakeRandomness = 0;
  Ref<SpriteRenderer> reelsDimPanel;
  float reelsDimPanelAlpha = 0.5f;
  float showDuration = 0.15f, hideDuration = 0.15f;
  Ease showEase = Ease::OutCubic, hideEase = Ease::InCubic;

  std::vector<int> unCloneReelIndices{0, 4};
  std::vector<int> clonedReelIndices{1, 2, 3};  // the others copy the first
  Ref<FreeModeFlag> freeModeFlag;
  Ref<ClonedReelEffect1016> clonedReelMask;
  Ref<ReelStripFeed> reelStripFeed, feed;  // by reel mode, and by the name of a free mode
  float choiceTransitionDuration = 1.5f;
  Ref<DisplayToggle> normalBG, freeBG, cabinetDisplay;
  Ref<SoundPlayer> transitionSFX, clonedEffectSound;
  std::vector<int> reelStopOrderInCloned;  // only its length counts
  OverrideSpinData unClonedReelsOverrideData, clonedReelsOverrideData;
  float unClonedReelsExtraSpinDelay = 0.5f, clonedReelsExtraSpinDelay = 1.5f;
  Ref<ReelStateConditionTrigger> clonedReelSlowDownTrigger, clonedReelWindTrigger;
  float clonedReelStopAfterDelay = 0.3f;

  ChoiceFeature currentFeature = ChoiceFeature::None;

  // --- for content to bind
  void OnChangeReelModeStrip(ReelMode mode);
  void ReelEffectStarted();
  void ReelEffectStopped();
  void Shake();

  void OnSlotMachineAwake() override;
  Routine EnterState() override;
  Routine IdleState() override;
  Routine SpinStartState() override;
  Routine SpinStopState() override;
  Routine SpinEndState() override;
  Routine ScatterState() override;
  Routine FreespinEndState() override;
  Routine ChoiceStartState() override;
  Routine ChoiceEndState() override;
  Routine ExtraspinState() override;
  void StopRepeatWinningLines(bool resetAllSymbolsVisual) override;

 private:
  Routine PlayIntro();
  Routine HitRandomMiddleMoreSymbols();
  RoutineHandle AllScatterLoop();
  void ShowReelsDim();
  void HideReelsDim();

  // --- circles and enchantment
  std::vector<SymbolPosition> CellsOfExtra(int index) const;
  void RestoreFairyCircles();
  void OnTotalBetChangeHandler(int64_t totalBet);
  Routine EnchantSymbolsByCircle();
  Routine EnchantAllSymbols(bool isEnchant);
  Ref<Symbol> GetTwin(const Symbol& symbol, const Twins& from, const Twins& to) const;
  Ref<Symbol> GetEnchantedSymbol(const Symbol& symbol) const {
    return GetTwin(symbol, ENCHANTABLE_SYMBOLS, ENCHANTED_SYMBOLS);
  }
  Ref<Symbol> GetUnEnchantedSymbol(const Symbol& symbol) const {
    return GetTwin(symbol, ENCHANTED_SYMBOLS, ENCHANTABLE_SYMBOLS);
  }

  // --- free spins
  bool IsCloned() const { return currentFeature == ChoiceFeature::Cloned; }
  void OnChoiceSelected(int index);
  void TransitionToFree();
  void ShowFreeBackground(bool on);
  void StartChoiceFeature();
  void ClearChoiceFeature();
  void StartClonedReels();
  void ClearClonedReels();
  void CloneStopInfos();
  std::vector<ReelStopInfo> ReOrderedReelStopInfoList(std::vector<ReelStopInfo> list) const;
  Routine WaitForEextraSpinSelect();
  std::vector<Ref<ScatterSymbol1016>> FindScatterSymbols() const;

  RoutineHandle scatterLoop_;
};

}  // namespace slots::s1016
