#pragma once
#include "slots/framework/machine/slot_machine.h"

namespace slots::s1064 {

class ExtraInfo1064;
class Feature1064;
class PotTrail1064;

// Wilds fill a pot, which pays a jackpot by a pick game. Free spins play on taller reels whose rows
// are unlocked one by one.
class SlotMachine1064 : public SlotMachine {
  COMPONENT(SlotMachine1064, SlotMachine)
 public:
  enum class FeatureKind { Idle, Free, Pick };

  static constexpr std::string_view PICK_FEATURE = "OnPickFeature";
  static constexpr std::string_view SIGNAL_BASE = "baseSignal", SIGNAL_FREE = "freeSignal";
  static constexpr std::string_view FREE_START_POPUP = "FreeStartPopup1064",
                                    FREE_RESULT_POPUP = "FreeResultPopup1064",
                                    RETRIGGER_POPUP = "RetriggerPopup1064",
                                    JACKPOT_POPUP = "JackpotPopup1064";

  Ref<Animator> bgAnim, machineAnim, jackpotAnim;
  Ref<SceneObject> spinPanel;
  std::vector<Ref<Feature1064>> featureObject;  // by kind
  Ref<PotTrail1064> potTrail;
  float pickIntroTime = 0, jackpotTextAnimTime = 1.5f;
  float pickStartDelayTime = 0, pickTransitionTime = 0;

  Ref<ExtraInfo1064> extraInfo;
  std::vector<int64_t> cachedJackpotCoins;  // as shown: a won jackpot gains its upgrades by picks

  SlotMachine1064();

  FeatureKind CurrentFeature() const { return currentFeature; }
  void SetCurrentFeature(FeatureKind kind);
  void SetCurrentState();
  void SetCachedJackpot();
  void SetCachedJackpotCoins();
  void OnJackpotUpgradePick(int jackpotGrade);
  void OnPotTrail();
  Routine OnPickFeature();
  Routine PickResult();

  void PostInitialize(const EnterData& enterData) override;
  void SetupPopups() override;
  void StopSpin(const SpinData& spinData) override;
  void DispatchChangeJackpotCoins(const std::vector<int64_t>& jackpots,
                                  bool reset = false) override;
  using SlotMachine::GetStateBeforeEnd;
  std::string GetStateBeforeEnd(const StateBeforeEndFlags& flags) override;

  Routine EnterState() override;
  Routine WaitForSpinSignalEffect() override;
  Routine SpinEndState() override;
  Routine ResultStartState() override;
  Routine HitState() override;
  Routine HitNormalState() override;
  Routine HitBigwinState() override;
  Routine FreespinStartState() override;
  Routine FreespinEndState() override;
  Routine ResultEndState() override;

  using SlotMachine::OpenExtraSpinPopup, SlotMachine::OpenFreespinPopup;
  using SlotMachine::OpenJackpotPopup, SlotMachine::OpenResultWinPopup;
  Routine OpenJackpotPopup(int jackpotGrade, int64_t winCoins) override;
  Routine OpenFreespinPopup() override;
  Routine OpenResultWinPopup() override;
  Routine OpenExtraSpinPopup() override;

 private:
  Ref<Feature1064> FeatureObject() const;
  WinGrade LineWinGrade() const { return GetWinGrade(Info->SpinResult.WinCoinsHit); }
  int64_t* CachedJackpot(int grade);  // null for a grade that the server does not list

  FeatureKind currentFeature = FeatureKind::Idle;
  bool isPotWin_ = false;  // from the answer that wins the pot until its result has ended
};
ENUM_NAMES(SlotMachine1064::FeatureKind, Idle, Free, Pick)

}  // namespace slots::s1064
