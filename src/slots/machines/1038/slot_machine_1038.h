/*
 * Ties a reel game, a nudge feature, a statue and a wheel bonus into one machine component. The
 * public fields hold scene references and timings, and the members from featureType on hold what
 * one spin has led to. The long sequences are declared as Routine coroutines, so they can wait for
 * time or for one another. Statue and wheels live in components of their own, which this class
 * reaches through sol and wheelBonus.
 */
#pragma once
#include "slots/framework/foundation/pools.h"
#include "slots/framework/reels/effects/reel_effect.h"
#include "slots/machines/1038/wheel_bonus_1038.h"
#include "slots/machines/common/common.h"

namespace slots::s1038 {

class MultiplierFX1038;
class StatueOfLiberty1038;

enum class FeatureType { None, Nudge, Wheel, StatueOfLiberty };
// Repeats the enumerators in the same order, so a new feature has to be added to both lists.
ENUM_NAMES(FeatureType, None, Nudge, Wheel, StatueOfLiberty)

// Five reels that hang from the top and grow towards the middle. A spin may nudge wilds into the
// middle reel, fill it with a statue, or begin a bonus on three wheels.
class SlotMachine1038 : public SlotMachine {
  COMPONENT(SlotMachine1038, SlotMachine)
 public:
  static constexpr int REEL_LIBERTY = 2, REEL_LAST = 4;
  // Reel indices count from zero: both outer reels come first and the middle one last, while reels
  // 1 and 3 do not occur.
  static constexpr int SCATTER_CLONE_ORDER[] = {0, 4, 2};
  static constexpr std::string_view SYMBOL_SCATTER = "10", SYMBOL_WILD_SOL = "13";
  // These three texts are spelled exactly like the routines WheelStartState, WheelGameState and
  // WheelEndState below.
  static constexpr std::string_view WHEEL_START = "WheelStartState", WHEEL_GAME = "WheelGameState";
  static constexpr std::string_view WHEEL_END = "WheelEndState";
  static constexpr std::string_view AINM_WHEEL = "Wheel", AINM_REEL = "Reel", ANIM_OUT = "out";
  static constexpr int APPEAR_60_VALUE = 60, APPEAR_30_VALUE = 30;  // chances of the teaser

  Ref<Animator> machineAnim;
  Ref<SlotMachineHUD1038> hud;
  Ref<SlotPopups1038> popups;
  Ref<SceneObject> signalObject, normalBGFX, wheelBGFX;
  Ref<ReelEffect> reelEffect;
  float reelEffectDuration = 0;

  float nudgeStartDelay = 0.3f, nudgeDuration = 0.4f, nudgeInterval = 0.2f, nudgeEndDelay = 0.5f;
  Curve nudgeCurve = Curve::Linear();
  Ref<StatueOfLiberty1038> sol;
  float solStartDelay = 0.5f, solEndDelay = 0.5f;
  Ref<SceneObject> multiplierPoolRoot;
  Ref<MultiplierFX1038> multiplierTemplate;

  float transitionInterval = 0, cloneInterval = 1.5f;
  float cloneEndDelayTime = 0, transitionEndDelayTime = 0;
  // Needs Init before Setup, and Setup before StartWheel, because each step uses what the one
  // before has stored.
  Ref<WheelBonus1038> wheelBonus;
  std::vector<Ref<ParticleSystem>> wheelStartFireworks;
  float wheelTransitionOutDuration = 0.5f, wheelModeTransitionDuration = 1;
  float wheelGameStartDelay = 0.5f, wheelResultCloseDelay = 0.5f, wheelTransitionEndDelay = 0;

  Ref<SoundPlayer> bgmRegular, bgmWheel, wildAppear, wildLongAppear, signalSound, reelAccSound;
  std::vector<Ref<SoundPlayer>> wildNudges;
  Ref<SoundPlayer> scatterHit, scatterSound1, scatterSound2, scatterSound3, scatterSound4,
      scatterSound5;

  FeatureType featureType = FeatureType::None;
  // One entry for each turn of a wheel, level-ups included. With a wheelSpinCount of 3 and one
  // level-up among the stops, StartWheel uses four entries, because the level-up gives its spin
  // back.
  std::vector<WheelSpinData> wheelSpinDatas;
  int wheelSpinCount = -1;  // as the player counts them: without the level-ups
  int nudgeDirection = -1, nudgeCount = -1;

  SlotMachine1038();
  Routine EnterState() override;
  Routine IdleState() override;
  Routine SpinStartState() override;
  Routine SpinEndState() override;
  using Base::GetStateBeforeEnd;
  // Declaring this name here would hide the other overloads of the base class; the using line
  // keeps them callable.
  std::string GetStateBeforeEnd() override;
  void StopSpin(const SpinData& spinData) override;
  void ControlTopAndBottomUI(bool isOn, bool top, bool bottom, bool other, float delay) {
    bars_.Start(*this, isOn, top, bottom, other, delay);
  }

  // --- what an answer means
  void DetermineFeatureType();
  void ProcessNudgeExtras();
  void ProcessWheelExtras();
  bool DetectWholeStackWilds() const;
  bool IsOnSignalAcc() const;

  // --- the reels
  static int GetStartIndex(int reelIndex);  // the lowest row that plays
  void OnReelStateStart(int reelIndex, ReelState state, Ref<BaseReel> reel);
  void OnReelStateEnd(int reelIndex, ReelState state, Ref<BaseReel> reel);
  void OnReelEffect();
  void OnReelEffectDisapperDetail(int presetIndex, int reelIndex, Ref<SceneObject> effectObject);
  void ScatterSymbolAppear(const ReelEffect::TriggeredInfo& triggerInfo);
  Routine ScatterWaiting();

  // --- nudges and the statue
  void InitMultiplier();
  Routine NudgeWilds();
  Routine StatueOfLiberty();
  Routine ShowStatueOfLiberty(int multiplier);
  void SpinStatueOfLiberty();

  // --- the wheels
  Routine WheelStartState();
  Routine WheelGameState();
  Routine WheelEndState();
  static int GetScatterIndex(Ref<BaseReel> reel, int reelIndex);  // -1: none
  using Base::HitScatterSymbols;
  void HitScatterSymbols(int visualIndex, bool includeStickySymbol);
  Routine CloneScatter(int reelIndex);
  Routine TransitionScatterSymbols(int reelIndex);
  void RestoreScatterDepth();
  // Sends whatever updateJackpotCoins_ holds at the moment of the call, so the amounts must be in
  // place before. Without parameters it fits the callback that WheelBonus1038::Setup takes.
  void DispatchJackpotCoins() { DispatchChangeJackpotCoins(updateJackpotCoins_); }

 private:
  std::vector<Ref<Symbol>> ScattersOn(int reelIndex, bool includeSticky = false) const;
  void DelegateMiddleReelTo(Ref<Symbol> symbol);

  // MultiplierFX1038 does not go back to a pool by itself; it only reports its end through the
  // callback given to Play.
  GameObjectPool<MultiplierFX1038> multiplierPool_;
  BarSwitch bars_;
  std::vector<std::vector<std::string>> resultSymsList_;  // by column, the top row first
  std::vector<int64_t> updateJackpotCoins_;
  std::vector<Ref<Symbol>> scatterSymbols_;  // that wait for the last reel
  RoutineHandle scatterWaiting_;
};

}  // namespace slots::s1038
