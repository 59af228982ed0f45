/*
 * Declares a slot machine as overrides of the base class's state routines, from entering the
 * machine through spin end and results to the start and end of free spins. Its info object takes
 * in the data of a spin and judges whether the bonus symbol expands, and the machine reads it as
 * info1075 or through the base's Info. Reel handlers deal with landing scatters, whose number and
 * rows are kept as state of the machine. Popups are routines too, so a state can wait for one
 * before it goes on.
 */
#pragma once
#include "slots/framework/machine/slot_machine.h"

namespace slots {
class SpinPanel;
}

namespace slots::s1075 {

class ExpandPay1075;

class SlotMachineInfo1075 : public SlotMachineInfo {
 public:
  static constexpr int EXPAND_REEL_INDICES[] = {1, 2, 3, 4, 5};  // into the extras

  bool IsExpandPay = false;

  using SlotMachineInfo::SetData;
  using SlotMachineInfo::SlotMachineInfo;
  // Declaring this override would hide the base's other SetData overloads; the using declaration
  // above keeps them callable on this type.
  void SetData(const SpinData& spinData, int machineCount, int reelColumn, int reelRow,
               bool includeFeatureToLineWin) override;
  // Being const, it only reports its verdict and leaves IsExpandPay as it is, so whoever calls it
  // has to store the result.
  bool JudgementExpandPay() const;
};

// Pulses while further scatters may still land.
class ScatterSymbol1075 : public Component {
  COMPONENT(ScatterSymbol1075, Component)
 public:
  Ref<Symbol> symbol;
  SymbolVisualType lockLoopVisual = SymbolVisualType::Etc1;
  bool isLockLoop = false;

  void StartLockLoop();
  void StopLockLoop();

 protected:
  // Clears a flag left over from earlier use when the object is enabled again. Only the flag is
  // touched here, not the visual.
  void OnEnabled() override { isLockLoop = false; }
};

// Each run of free spins has a bonus symbol, which can expand over whole reels and then pays again
// after the lines.
class SlotMachine1075 : public SlotMachine {
  COMPONENT(SlotMachine1075, SlotMachine)
 public:
  // This has to happen in the body: info1075 is a member, and is built only after the base
  // constructor has run.
  SlotMachine1075() { UseInfo(info1075); }

  static constexpr int INDEX_JUKEBOX_BASE = 0, INDEX_JUKEBOX_FREE = 1;
  static constexpr std::string_view SYMBOL_SCATTER_ID = "10";
  static constexpr std::string_view POPUP_FREESPIN = "FreespinPopup1075";
  static constexpr std::string_view POPUP_EXTRA_SPIN = "ExtraSpinPopup1075";
  static constexpr std::string_view POPUP_FREESPIN_RESULT = "FreespinResultPopup1075";
  static constexpr std::string_view ANIM_TRIGGER_FREESPIN = "Free", ANIM_TRIGGER_BASE = "Base";

  float changeBonusSymbolDelay = 0.5f, changeBonusAfterSpinDelay = 1;
  float expandPayBeforeDelayTime = 1;
  float longSpinStopSoundDelay = 0.4f;
  float freespinIntroDelay = 2.367f;
  Ref<Animator> rootAnimator;
  Ref<ExpandPay1075> expandPay;
  Ref<SceneObject> shakeTrigger, scatterDimmedPanel;
  Ref<SoundPlayer> sfxIntro, bgmBase, bgmFree, sfxLongSpin, sfxAppearBonusSymbol, sfxScatterHit;
  std::vector<Ref<SoundPlayer>> sfxAppearScatterArray, sfxChangeBonusSymbolArray;

  Ref<SpinPanel> spinPanel;
  Held<SlotMachineInfo1075> info1075;
  bool isPopupClose = false;  // the free-spin popup has shown the bonus symbol

  void OnSlotMachineStart() override;
  void TriggerAnimation(std::string_view trigger);

  Routine EnterState() override;
  Routine SpinEndState() override;
  Routine ResultStartState() override;
  Routine HitNormalState() override;
  Routine HitBigwinState() override;
  Routine ScatterState() override;
  Routine FreespinStartState() override;
  Routine FreespinEndState() override;
  void HitScatterSymbols() override;
  Routine ChangeBonusSymbol();
  Routine ExpandingPay();
  // Only raises a flag, and resumes nothing by itself. The flag stays up until it is set to false
  // again, so a later expansion that relies on it must not start with the old value.
  void FinishExpandPay() { isFinishExpandPay_ = true; }

  // --- landing scatters
  void OnReelEffectAppear(int presetIndex, int reelIndex, Ref<BaseReel> reel);
  Routine StopLongSpinSound();
  void OnStateSlowdownEndHandler(int reelIndex, ReelState state, Ref<BaseReel> reel);
  void OnStateStopEndHandler(int reelIndex, ReelState state, Ref<BaseReel> reel);
  bool IsPotentialHit(int reelIndex, int scatterCount, int hitCount) const;
  // Needs two scatters or more: a single one gives false.
  bool IsLockLoop(int reelIndex) const { return ScattersUpTo(reelIndex).size() > 1; }
  void PlayLockLoop(int reelIndex);
  void ResetLockLoop();
  void ShakeOnLockLoop();
  void ShakeOffLockLoop();

  // --- popups
  void SetupPopups() override;
  using Base::OpenExtraSpinPopup, Base::OpenFreespinPopup, Base::OpenResultWinPopup;
  Routine OpenFreespinPopup() override;
  // Ends when the popup has shown the symbol; it may still be closing.
  Routine OpenFreespinPopup(std::string bonusSymbolID, int spinCount) override;
  // The count is read from Info at the moment of the call and passed by value, so a later change
  // of Info doesn't reach the open popup.
  Routine OpenExtraSpinPopup() override { return OpenExtraSpinPopup(Info->ExtraSpinCount); }
  Routine OpenExtraSpinPopup(int extraSpinCount);
  Routine OpenResultWinPopup() override;
  Routine OpenFreespinResultPopup(int64_t coins, int totalSpinCount);
  void TestFreespinStartPopup(std::string symbolID);
  void TestExtraSpinPopup() { StartRoutine(OpenExtraSpinPopup(10)); }
  void TestFreespinResultPopup() { StartRoutine(OpenFreespinResultPopup(999999999, 10)); }

 private:
  // The end flag counts as well, so a spin that is marked as the end is still treated as part of
  // the free spins, even if IsFreespin is already off.
  bool InFreeSpins() const { return Info->IsFreespin || Info->IsFreespinEnd; }
  void PlayMusic(Ref<SoundPlayer> bgm, int jukebox);
  void ChooseExpandPaySound(float duration);
  std::vector<Ref<Symbol>> ScattersUpTo(int reelIndex) const;

  bool isFinishExpandPay_ = false;
  int scatterCount_ = 0;            // of the reels that have landed, at most one for each
  // A reel without a scatter has no entry. Look one up with find: operator[] would add the reel
  // with row 0, which is a real row.
  std::map<int, int> scatterInfo_;  // the row by reel, since an expansion may cover them
};

}  // namespace slots::s1075
