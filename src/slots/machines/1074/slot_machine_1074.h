/*
 * Declares a slot machine that hooks into the framework's state routines, from entering and
 * spinning to results, hits and scatters. Around them it adds a longer hit look for chosen
 * symbols, a multiplier reveal with its own state value, and popups of its own. The multiplier,
 * the feature state, the skip flag and the lists of upgraded wins and symbols are members, so they
 * carry over between routines and from one spin to the next until something resets them.
 */
#pragma once
#include "engine/ui/describable.h"
#include "slots/framework/machine/slot_machine.h"

namespace slots::s1074 {

// Declared only, which is enough to hold them by Ref; code that uses their members needs their own
// headers.
class BottleTrailEffect1074;
class MultipleFeature1074;

enum class MultipleFeatureState { None, SelectBottle, ReadyTrailBottle, StartTrailBottle };

// A win of this symbol gets a second, longer look if its line is long enough.
struct SymbolHitInfo {
  RECORD(SymbolHitInfo)
  std::string id;
  // Each entry carries its own threshold, 4 unless set, so symbols can differ.
  int startCountForAnimUpgrade = 4;
};

// A row of bottles reveals the multiplier of a winning spin before its wins are shown.
class SlotMachine1074 : public SlotMachine, public Describable {
  COMPONENT(SlotMachine1074, SlotMachine)
 public:
  using Symbols = std::vector<Ref<Symbol>>;

  // The trigger texts have to match those set up in the animator; the compiler cannot notice a
  // mismatch.
  static constexpr std::string_view MAIN_ANIM_TRIGGER_NORMAL = "Normal";
  static constexpr std::string_view MAIN_ANIM_TRIGGER_FREESPIN = "Freespin";
  static constexpr std::string_view MAIN_ANIM_TRIGGER_MULTIPLE = "Multiple";
  static constexpr std::string_view MAIN_ANIM_TRIGGER_MULTIPLERESULT = "MultipleResult";
  static constexpr std::string_view MAIN_ANIM_TRIGGER_FREESPINIDLE_SKIP = "FreespinIdleSkip";
  static constexpr std::string_view MAIN_ANIM_TRIGGER_MULTIPLE_SKIP = "MultipleSkip";
  static constexpr std::string_view POPUP_FREEGAME_1074 = "FreeSpinPopup1074";
  static constexpr std::string_view POPUP_RESULT_WIN_1074 = "ResultWinPopup1074";
  static constexpr std::string_view POPUP_EXTRA_1074 = "ExtraSpinPopup1074";
  static constexpr int HIT_SYMBOL_VISUALINDEX_UPGRADE = 1;
  // Symbol ids are text, so this is compared as a string and not as a number.
  static constexpr std::string_view SCATTER_SYMBOL_ID = "13";

  float hitAnimationUpgradeTime = 2;
  std::vector<SymbolHitInfo> hitAnimationUpgradeSymbols;
  float startMultipleDelay = 0.2f, transformationMultipleTime = 1, symbolMultiplyDuration = 2;
  float delayForReadyTrainBottleWhenSkip = 0.2f;
  bool multipleFeatureSkip = false;
  float freeGameStartPopupDimmedValue = 0.7f, freeGameResultPopupDimmedValue = 0.7f;
  float extraSpinPopupDimmedValue = 0.7f;
  Ref<Animator> mainAnim;
  Ref<BottleTrailEffect1074> bottleTrailEffect;
  Ref<MultipleFeature1074> multipleFeature;
  Ref<SoundPlayer> introSFX, featureStartSFX, bottleTrailSFX;
  std::vector<Ref<SoundPlayer>> multipleX2SFX, multipleX3SFX, multipleX5SFX, multipleX10SFX;

  // Public, so do not assume that only this class moves it.
  MultipleFeatureState multipleFeatureState = MultipleFeatureState::None;
  // Because 0 means none and not a factor, test for it before multiplying, or the amount becomes
  // 0.
  int GetCurrentMultiply() const { return currentMultiply_; }  // on hit symbols; 0: none
  void Describe(Description& out) override;

  void OnReelModeChanged(ReelMode mode) override;
  void SetMainAnim(std::string_view trigger);
  Routine EnterState() override;
  Routine SpinStartState() override;
  Routine SpinStopState() override;
  Routine SpinEndState() override;
  Routine ResultStartState() override;
  Routine HitState() override;
  Routine ScatterState() override;

  // --- scatters
  bool IsValidScatterSymbolAppearAnimation() const;
  static void SetScatterSymbolAppearAnimation(bool isOn);
  void HitScatterSymbols() override;

  // --- the upgraded hit
  void UpdateWinInfoForUpgrade(const SpinResult& spinResult);
  // Hands back both results through the reference arguments; they are the same two values that the
  // repeat routines below take last.
  void CalcSingleWinningLineDelayAndVisualIndex(const SpinResult::WinInfo& winInfo, float& delay,
                                                int& hitVisualIndex) const;
  bool SetAllWinningLinesUpgradeSymbols(Symbols& symbolList) const;  // whether there are any
  // Static, so it knows only the list it is given: pass the one that was filled when the looks
  // were set.
  static void ResetAllWinningLinesUpgradeSymbols(Symbols& symbolList);
  // A coroutine keeps a reference parameter as a reference, so winInfo has to outlive the whole
  // routine, not just the call.
  Routine HitSymbolInRepeatWinningLinesForSingle(int enabledMachineIndex,
                                                 const SpinResult::WinInfo& winInfo,
                                                 PaylineIgnoreType ignore, bool isSkip, float delay,
                                                 int hitVisualIndex) override;
  Routine HitSymbolInRepeatWinningLinesForAll(int enabledMachineIndex, const SpinResult& spinResult,
                                              PaylineIgnoreType ignore, float delay,
                                              int hitVisualIndex) override;
  Routine HitSymbosAllBeforeRepeatWinningLines(const SpinResult& spinResult, float delay,
                                               int hitVisualIndex) override;

  // --- the bottles
  Routine MultipleFeature(int targetMultiply);
  void SkipResult() override;
  void SetSymbolPositions();
  Vec2 GetSymbolPosition(int reelIndex, int mainSymbolIndex) const;
  static SymbolPosition FindFirstSymbolPositionWithWinInfo(const SpinResult::WinInfo& winInfo);

  // --- popups
  void SetupPopups() override;
  using Base::OpenExtraSpinPopup, Base::OpenFreespinPopup, Base::OpenResultWinPopup;
  // The using line above keeps the base's other overloads callable, which these overrides would
  // hide. The name comes by value, so a suspended routine has its own copy.
  Routine OpenFreespinPopup(std::string name, int freeSpinCount) override;
  Routine OpenExtraSpinPopup(std::string name) override;
  Routine OpenResultWinPopup() override;

 private:
  void LightWinsForMultiple();
  SymbolPosition FindTrailDestination() const;
  void PlayMultipleSound(int multiply) const;

  int currentMultiply_ = 0;
  // Plain pointers that keep nothing alive: they dangle once the spin result that holds the wins
  // is replaced or destroyed.
  std::vector<const SpinResult::WinInfo*> upgradeWinInfoList_;
  Symbols tempAllWinninSymbolList_;  // those that have the upgraded look in place of their hit
  // World points do not follow a reel that moves, so they fit only the layout in which they were
  // measured.
  std::vector<std::vector<Vec2>> symbolPositions_;  // in the world, by reel and row
};

}  // namespace slots::s1074
