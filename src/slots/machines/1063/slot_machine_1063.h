/*
 * Runs a slot machine by overriding the states of the framework's spin cycle and playing its own
 * features inside them. Info carries the answer of the server through these states, and its flags
 * decide whether the lion, the added wilds or the pot take part. A lion spin goes from intro to
 * extra coins to result over successive states, and its outro waits for the next spin.
 * SwitchReelGroup keeps the paylines, the coin manager and Info on the same reel group, so changes
 * of the group must go through it.
 */
#pragma once
#include "slots/framework/machine/slot_machine.h"
#include "slots/framework/reels/effects/signal_effect.h"
#include "slots/machines/1063/slot_machine_info_1063.h"
#include "slots/machines/1063/views_1063.h"
#include "slots/machines/1063/wheel_1063.h"
#include "slots/machines/common/common.h"

namespace slots::s1063 {

// A lion on the first reel collects the coins of the others, and wilds fill a pot that brings a
// jackpot wheel. Free games play on a second, taller reel group, with more lions or more wilds.
class SlotMachine1063 : public SlotMachine {
  COMPONENT(SlotMachine1063, SlotMachine)
 public:
  enum class BGMode { Normal, Free };
  enum class FuLionMode { None, Normal, Free };  // which lion stands beside the reels
  // Intro and ExtraDP are the steps in which ForceStop also skips the result.
  enum class FuLionFeatureState { None, Intro, ExtraDP, Result, Outro };

  // The constructor registers the state under this name, and GetStateBeforeEnd returns it.
  static constexpr std::string_view POST_FEATURE_STATE = "PostFeatureState";
  // FreeA belongs to more lions and FreeB to more wilds. The number after Long is that of the
  // added rows, from 1 to 3.
  static constexpr std::string_view REEL_BG_ANIM_TRIGGER_MORE_WILD_INTRO = "FreeB_Intro",
                                    REEL_BG_ANIM_TRIGGER_MORE_WILD_OUTRO = "FreeB_Normal_Intro",
                                    REEL_BG_ANIM_TRIGGER_MORE_FULION_INTRO = "FreeA_Intro",
                                    REEL_BG_ANIM_TRIGGER_MORE_FULION_OUTRO = "FreeA_Normal_Intro",
                                    REEL_BG_ANIM_TRIGGER_EXPAND_1_INTRO = "Long1_Intro",
                                    REEL_BG_ANIM_TRIGGER_EXPAND_1_OUTRO = "Long1_Outro",
                                    REEL_BG_ANIM_TRIGGER_EXPAND_2_INTRO = "Long2_Intro",
                                    REEL_BG_ANIM_TRIGGER_EXPAND_2_OUTRO = "Long2_Outro",
                                    REEL_BG_ANIM_TRIGGER_EXPAND_3_INTRO = "Long3_Intro",
                                    REEL_BG_ANIM_TRIGGER_EXPAND_3_OUTRO = "Long3_Outro";
  static constexpr std::string_view BG_ANIM_TRIGGER_NORMAL = "Normal",
                                    BG_ANIM_TRIGGER_FREESPIN = "FreeSpin";
  static constexpr std::string_view POPUP_NAME_FREESPIN_1063 = "FreeStartPopup1063",
                                    POPUP_NAME_FREERESULT_1063 = "FreeResultPopup1063",
                                    POPUP_NAME_JACKPOT_1063 = "JackpotPopup1063";

  SlotMachine1063();

  // --- content
  Ref<Camera> mainCamera;  // none: that of the control bar shows the reels too
  // One of the two is in use at a time. They need matching columns, since a switch carries the
  // strip index over reel by reel.
  Ref<ReelGroup> normalReelGroup, expandedReelGroup;
  Ref<ReelEffect> normalReelEffect, expandReelEffect;
  Ref<Paylines> paylines;  // its reel group is the one in use
  Ref<JackpotHUD1063> jackpotHUD;
  Ref<WheelView1063> wheelView;
  Ref<SpriteMask> flexibleReelMask;
  Ref<Animator> bgAnimator, reelBgAnimator;
  Ref<SceneObject> freeTransition;
  // In seconds, as are the delays, intervals and durations below.
  float freeTransitionTime = 4;
  DimmedSymbolData1063 dimmedSymbolData;

  Ref<NormalFuLionCharacter1063> normalFuLionCharacter;
  Ref<MoreFuLionCharacter1063> moreFuLionCharacter;
  Ref<FuLionSymbol1063> fuLionSymbolTemplate;
  Ref<SceneObject> fuLionTrailEffectPoolRoot, fuLionTrailEffectRoot;
  Ref<MovableEffect> fuLionTrailEffectTemplate;
  float fuLionFeatureSymbolChangeDelay = 0.05f, fuLionFeatureSymbolChangeDuration = 1;
  float fuLionFeatureSymbolExpandEffectDelay = 0.5f, fuLionFeatureSymbolExpandEffectDuration = 1;
  float fuLionFeatureSymbolExpandEffectAfterDelay = 1;
  float fuLionFeatureExtraSymbolDelay = 0.3f, fuLionFeatureExtraSymbolInterval = 0.2f;
  float fuLionFeatureChangeDpDelay = 0.3f, fuLionFeatureChangeDpAfterDelay = 0.3f;
  float fuLionFeatureWinDuration = 0.2f;
  float fuLionFeatureEndBigwinDelay = 0.5f, fuLionFeatureEndInterval = 0.5f;

  Ref<SceneObject> potTrailEffectPoolRoot, potTransition;
  Ref<MovableEffect> potTrailEffectTemplate;
  // With these values the pot bursts after 2 seconds, the transition appears after 3 and the wheel
  // starts after 4, since the last two waits both begin at the burst.
  float potFeatureStartDelay = 2, potFeatureTriggerDuration = 2, potTransitionDelay = 1;

  Ref<MoreWildCharacter1063> moreWildCharacter;
  float moreWildSignalRate = 0.2f;  // how often it teases a spin without wilds
  // With these values three wilds land 1.3, 1.6 and 1.9 seconds after the start, and the reels are
  // released at 2.4, after the closing delay.
  float moreWildIntroDelay = 1, moreWildSymbolDelay = 0.3f, moreWildSymbolInterval = 0.3f;
  float moreWildSymbolAfterDelay = 0.5f;

  // --- run-time state
  std::shared_ptr<SlotMachineInfo1063> Info;
  // Its reel group has to be the one in use. PostInitialize sets it first, and SwitchReelGroup
  // from then on.
  CoinManager1063 coinManager;
  FuLionFeatureState fuLionFeatureState = FuLionFeatureState::None;
  // Outlasts the placing of the wilds: it falls at the end of the spin, or at the start of the
  // next if a lion was triggered.
  bool isMoreWildFeaturePlaying = false;

  Ref<SpriteMask> FlexibleReelMask() const { return flexibleReelMask; }
  DimmedSymbolData1063& DimmedSymbolData() { return dimmedSymbolData; }
  void SwitchReelGroup(int paylineIndex, Ref<ReelGroup> target);
  void SetBG(BGMode mode);
  void ExpandReel(int activeRow, bool isOn);  // off: closes the rows of the last answer
  void SetReelEffectType(ReelEffectType type);
  Ref<ReelEffect> GetCurrentReelEffect() const;
  // Also ends KeepSpinning, so reels that a feature holds turning are let go.
  void ResetForceStop();

  // --- the lion
  void InitializeFuLionFeature();
  // Hides the symbol and keeps it for the next lion, so fuLionSymbol must be set by then.
  void HideFuLionSymbol() { fuLionSymbol->object->SetActive(false); }
  void ShowFuLionSymbol(Ref<SceneObject> parent, Vec3 position);
  void SetFuLionFeatureMode(FuLionMode mode);
  Ref<BaseFuLionFeatureCharacter1063> GetCurrentFuLionCharacter() const;
  void SetDpSymbolsAppearAnimation();
  void ClearDpSymbolsAppearAnimation();
  void SetWildSymbolAppearAnimation();
  void ClearWildSymbolAppearAnimation();
  void CheckFuLionFeatureSignal(slots::SignalEffect::CustomConditionStatus status);
  // True while the reels are still stopping, false for a mystery lion that comes after the spin.
  // ExtraDp and Result must follow in this order.
  Routine IntroFuLionFeature(bool isSpinning);
  Routine ExtraDpFuLionFeature();
  Routine ResultFuLionFeature();
  Routine OutroFuLionFeature();

  // --- the pot
  void InitializePotFeature();
  void CheckPotTrail(int reelIndex, ReelState state, Ref<BaseReel> reel);
  // Takes the data by value, since the caller removes its entry from the queue right after the
  // call.
  void TrailToPot(Vec3 startPosition, PotData potData);
  // Needs the wheel index, grade and coins of the jackpot in Info, and ends with an empty pot.
  Routine PlayPotFeature();
  Routine PlayPotTransition();
  Routine HitJackpot(int grade, int64_t winCoins, int64_t totalWinCoins);

  // --- more wilds
  void SetMoreWildFeature(bool isOn) { moreWildCharacter->object->SetActive(isOn); }
  bool IsMoreWildFeatureReady() const;
  // Clears the flag and leaves the added wilds on the reels, so that the result can still show
  // them. ResetMoreWildFeature removes those too.
  void EndMoreWildFeature() { isMoreWildFeaturePlaying = false; }
  void ResetMoreWildFeature();
  Routine PlayMoreWildFeature();

  using Base::GetStateBeforeEnd;
  using Base::HitJackpot;
  using Base::OpenFreespinPopup;
  using Base::OpenResultWinPopup;
  Held<SlotMachineInfo> CreateSlotMachineInfo(int reelColumn, int reelRow,
                                              SlotOrientationType orientation,
                                              JackpotWinType winType) override;
  void PostInitialize(const EnterData& enterData) override;
  void SetupPopups() override;
  void ForceStop() override;
  bool ValidRepeatWinningLines() override;
  // The first call of a spin gives the machine's own state, and later ones give that of the base.
  std::string GetStateBeforeEnd(const StateBeforeEndFlags& flags) override;
  Routine EnterState() override;
  Routine SpinStartState() override;
  Routine SpinStopState() override;
  Routine SpinEndState() override;
  Routine ResultStartState() override;
  Routine FreespinStartState() override;
  Routine FreespinEndState() override;
  Routine OpenFreespinPopup(std::string name, int freeSpinCount) override;
  Routine OpenResultWinPopup() override;

 private:
  // A bonus symbol together with its coins, so that both stay paired in the list of ConvertCoins.
  struct Coin {
    Ref<Symbol> symbol;
    int64_t coins;
  };
  static constexpr int kTrails = 5;  // in each pool at first

  // Looks the group up at each call, so it follows a switch. A reference kept across
  // SwitchReelGroup would still mean the old reels.
  ReelGroup& Reels() const { return *MainMachine()->reelGroup(); }
  Routine PostFeatureState();
  void ShowFreeGame();
  void ShowBaseGame();
  void KeepSpinning(bool isOn);
  void OnReelStateEndInIntro(int reelIndex, ReelState state, Ref<BaseReel> reel);
  std::vector<Ref<Symbol>> BonusSymbolsOf(int reel) const;  // in the active rows, from the top
  std::vector<Coin> ConvertCoins();
  Routine FlyToTotalWin(Ref<Symbol> symbol);

  // Both are false until the first spin starts, so a forced stop before it has no effect.
  bool enablePostFeatureState = false, isValidForceStop = false;
  Ref<FuLionSymbol1063> fuLionSymbol;
  Vec3 fuLionSymbolPosition;
  FuLionMode currentFuLionMode = FuLionMode::None;
  bool hasLionLanded_ = false;
  // Trails are borrowed from these pools and must be returned when their flight ends.
  // InitializePotFeature fills the second, so no wild may fly before it.
  EffectPool fuLionTrails_, potTrails_;
};

}  // namespace slots::s1063
