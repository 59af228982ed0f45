#pragma once
#include "engine/ui/describable.h"
#include "slots/framework/machine/slot_machine.h"
#include "slots/machines/1066/pots_1066.h"
#include "slots/machines/common/common.h"

namespace slots::s1066 {

class BearRespin1066;
class BearSymbol1066;
class PotBonusHUD1066;
class RespinWinPanel1066;

// The server keeps the totals of this machine's features, and the machine puts them in.
class SlotMachineInfo1066 : public SlotMachineInfo {
 public:
  using SlotMachineInfo::SlotMachineInfo;
  void SetStackTotalWin(bool isStacked) { IsStackedTotalWin = isStacked; }
  void AddTotalWin(int64_t coins) { TotalWinCoins += coins; }
  void SetTotalWin(int64_t coins) { TotalWinCoins = coins; }
};

// Nine reels of one cell. Bears carry beads to three pots, each of which adds a feature to the free
// spins; a bear in the middle can become the king of respins.
class SlotMachine1066 : public SlotMachine, public Describable {
  COMPONENT(SlotMachine1066, SlotMachine)
 public:
  SlotMachine1066() { UseInfo(info1066); }

  enum Extra {
    EXTRA_PURPLE_POT_STEP,
    EXTRA_GREEN_POT_STEP,
    EXTRA_BLUE_POT_STEP,
    EXTRA_CURRENT_POT_BONUS,
    EXTRA_RESERVE_POT_BONUS,
    EXTRA_TRIGGER_POT_BONUS,
    EXTRA_HIT_ZONE_FIRST_POS,  // this and the next: the reel plus one
    EXTRA_STICKY_BEAR_FIRST_POS,
    EXTRA_BEAR_RESPIN_TOTAL_WIN,
    EXTRA_BEAR_RESPIN_TOTAL_SPIN,
    EXTRA_FREE_SPIN_TOTAL_WIN,
    EXTRA_FREE_SPIN_TOTAL_SPIN,
    EXTRA_FREE_SPIN_TOTAL_RESPIN,
    EXTRA_OVERLAY_POT_TRAIL_START_INDEX,  // the beads of each reel's bear
    EXTRA_OVERLAY_POT_TRAIL_END_INDEX = 21,
  };
  static constexpr std::string_view POPUP_POT_BONUS = "BonusIntroPopup1066";
  static constexpr std::string_view POPUP_RESPIN_START = "RespinPopup1066";
  static constexpr std::string_view POPUP_JACKPOT = "JackpotPopup1066";
  static constexpr std::string_view POPUP_RESULT = "ResultPopup1066";
  static constexpr std::string_view BEAR_SYMBOL_ID = "11", EMPTY_SYMBOL_ID = "99";
  static constexpr int SPIN_ORDERS[] = {0, 3, 6, 1, 4, 7, 2, 5, 8};
  static constexpr int MAX_TRAIL_NUM = 9, KING_SYMBOL_REEL_INDEX = 4;
  static constexpr int MAIN_SYMBOL_INDEX = 0, ALL_MAIN_SYMBOL_INDEX = 1;
  static constexpr int DP_FEATURE_ID = 1;
  static constexpr int MIN_PERCENT = 0, MAX_PERCENT = 100;

  Ref<BearRespin1066> bearRespin;
  Ref<MoreBearRespin1066> moreBearRespin;
  Ref<HitZone1066> hitZone;
  Ref<StickyBear1066> stickyBear;
  Ref<RespinWinPanel1066> respinWinPanel;
  Ref<PotBonusHUD1066> potBouneHUD;
  Ref<PotControl1066> potControl;
  Ref<SceneObject> trailEffectRoot;
  Ref<MovableEffect> purpleTrailEffect, greenTrailEffect, blueTrailEffect;
  float waitTrailDealy = 0, beforeTrailDelay = 0, potHitDelay = 0;
  float showBearDPDelay = 0, beforeShowWinCoin = 0;
  float winPanelAddYValue = 0;
  int bigDpCheckValue = 0;    // total bets from which a bear's pay is written large
  int upgradePotPercent = 0;  // the chance that a pot rises before its last bead

  Held<SlotMachineInfo1066> info1066;
  PotType potType = NONE;                                    // of the bonus in play
  std::vector<int> spinOrderList;                            // the reels that spin, as they stop
  int purplePotStep = 0, greenPotStep = 0, bluePotStep = 0;  // as shown

  // --- the extras
  int GetPurplePotStep() const { return ExtraInt(EXTRA_PURPLE_POT_STEP); }
  int GetGreenPotStep() const { return ExtraInt(EXTRA_GREEN_POT_STEP); }
  int GetBluePotStep() const { return ExtraInt(EXTRA_BLUE_POT_STEP); }
  PotType GetCurrentPotMode() const { return ExtraPots(EXTRA_CURRENT_POT_BONUS); }
  PotType GetReservePotMode() const { return ExtraPots(EXTRA_RESERVE_POT_BONUS); }
  PotType GetTriggerPotMode() const { return ExtraPots(EXTRA_TRIGGER_POT_BONUS); }
  int GetHitZonePos() const { return ExtraInt(EXTRA_HIT_ZONE_FIRST_POS); }
  int GetStickyBearPos() const { return ExtraInt(EXTRA_STICKY_BEAR_FIRST_POS); }
  int64_t GetBearRespinTotalWin() const { return ExtraAt(EXTRA_BEAR_RESPIN_TOTAL_WIN); }
  int GetBearRespinTotalSpin() const { return ExtraInt(EXTRA_BEAR_RESPIN_TOTAL_SPIN); }
  int64_t GetFreeSpinTotalWin() const { return ExtraAt(EXTRA_FREE_SPIN_TOTAL_WIN); }
  int GetFreeSpinTotalSpin() const { return ExtraInt(EXTRA_FREE_SPIN_TOTAL_SPIN); }
  int GetFreeSpinTotalRespin() const { return ExtraInt(EXTRA_FREE_SPIN_TOTAL_RESPIN); }
  PotType GetPotTrail(int reelIndex) const {
    return ExtraPots(EXTRA_OVERLAY_POT_TRAIL_START_INDEX + reelIndex);
  }
  std::vector<PotType> GetPotTrailList() const;

  void PostInitialize(const EnterData& enterData) override;
  void SetupPopups() override;
  void DispatchWinCoins(int64_t coins, float duration, WinGrade grade, bool coinInit) override;
  void DispatchTotalWinCoins(int64_t coins, float duration) override;
  void DispatchChangeReelMode(ReelMode mode) override;
  void Describe(Description& out) override;

  Routine EnterState() override;
  Routine SpinStartState() override;
  Routine SpinStopState() override;
  Routine ResultStartState() override;
  Routine HitState() override;
  Routine ResultEndState() override;
  Routine RespinStartState() override;
  Routine RespinEndState() override;
  Routine FreespinStartState() override { return SetPotModeRoutine(false); }
  Routine FreespinEndState() override;
  Routine SetPotModeRoutine(bool init);  // init: a player comes back to the bonus
  using Base::OpenJackpotPopup, Base::OpenResultWinPopup;
  Routine OpenJackpotPopup(int jackpotGrade, int64_t winCoins) override;
  Routine OpenResultWinPopup() override;

  // --- beads
  void OnReelStateEnd(int reelIndex, ReelState state, Ref<BaseReel> reel);
  Routine StartTrailEffect(Ref<BearSymbol1066> bear, PotType beads, int reelIndex);
  bool IsLastTrail(PotType type, int reelIndex) const;

 private:
  int64_t ExtraAt(int index) const;
  int ExtraInt(int index) const;
  PotType ExtraPots(int index) const { return PotType(ExtraAt(index) & PURPLE_GREEN_BLUE_POT); }
  bool IsWithinRespins() const { return Info->IsRespin && !Info->IsRespinStart; }
  void TakeBonusTotal();
  void TakePotSteps();
  Routine ShowHitZonePay();
  void EndPotFeatures();
  void OnBeadArrived(size_t colour, int reelIndex);

  std::array<EffectPool, 3> trailPools_;  // by colour
  bool isTrail_ = false;                  // a bead flies in this spin
};

}  // namespace slots::s1066
