#pragma once
#include "engine/ui/describable.h"
#include "slots/framework/machine/slot_machine.h"

namespace slots::s1036 {

// Three reels among three panels of lamps, which light up for the lines being drawn: their numbers,
// their rows of the paytable, and how many lucky pots they have.
class SlotMachine1036 : public SlotMachine, public Describable {
  COMPONENT(SlotMachine1036, SlotMachine)
 public:
  static constexpr std::string_view REEL_SPIN_TRIGGER = "reel_spin_onoff";
  static constexpr std::string_view REEL_STOP_TRIGGER = "reel_stop_onoff";
  static constexpr std::string_view PAY_NUMBER_TRIGGER = "pay_number_onoff";
  static constexpr std::string_view PAY_INFO_TRIGGER = "pay_info_onoff";
  static constexpr std::string_view LUCKY_POT_TRIGGER = "pot_info_onoff";
  static constexpr std::string_view TREE_TRIGGER = "tree_onoff", DIMM_TRIGGER = "dimd_onoff";
  static constexpr int LINE_BET_HIT_COUNT = 3;
  static constexpr int LUCKY_POT_COUNT_WIN_9 = 2, LUCKY_POT_COUNT_JACKPOT = 3;

  Ref<Animator> reelAnimator, payNumberHeadAnimator, payInfoHeadAnimator, luckyPotHeadAnimator;
  Ref<Animator> treeAnimator, dimmAnimator;
  std::vector<Ref<SceneObject>> payNumberEachObject;  // by payline
  std::vector<Ref<SceneObject>> payInfoEachObject;    // as lineBetSymbolIDs, the top two last
  std::vector<Ref<SceneObject>> luckyPotEachObject;   // from one pot on
  Ref<SceneObject> LightEffect, reelEffectObj, luckyPotReelEffectInfo;
  std::string luckyPotSymbolID, high1SymbolID, high2SymbolID;
  std::vector<std::string> lineBetSymbolIDs;
  std::vector<Ref<SoundPlayer>> AccSound;  // for the anticipations of a spin, in turn

  bool isHitPayline = false;
  bool isAlreadyShowReelEffect = false;  // that of the lucky pots
  int accSoundPlayCount = 0;
  Ref<ReelEffect> reelEffect;

  Routine EnterState() override;
  Routine IdleState() override;
  Routine SpinStartState() override;
  Routine SpinEndState() override;
  Routine HitState() override;
  void Describe(Description& out) override;

  void OnPaylineDrawAllEvent();
  void OnPaylineDrawEvent(const SpinResult::WinInfo& win);
  void SetLineBetHit(const std::vector<std::vector<int>>& hitPositions, bool allLines);
  void PayInfoHit(const std::string& symbolID);
  void LuckyPotHit(int potCount, int cellCount, bool allLines);
  void PayNumberObjectInitialize();
  void LineBetObjectInitialize();
  void LuckyPotObjectInitialize();
  Routine OnTreeBG();

  void OnReelEffectAppear(int presetIndex, int reelIndex, Ref<BaseReel> reel);
  void OnReelEffectDisappear();
  void ReelAccSoundPlay();

 private:
  void SetHeads(bool on);
  void HideLamps();
  void LightLine(const SpinResult::WinInfo& win, bool allLines);

  RoutineHandle tree_;
};

}  // namespace slots::s1036
