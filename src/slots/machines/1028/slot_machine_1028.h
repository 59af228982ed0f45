/*
 * Declares the machine that links the main reels, the wild pot, the pick game and the link
 * feature. An answer's extras are turned into public fields; the spin states act on the nudges,
 * and the choice of the state before the end acts on picks and coins. The private flags and
 * counters connect the callbacks of landing reels with the routines that wait for them, and the
 * spin states reset or release them. Its methods are spread over three sources: the state flow,
 * the main reels with their wilds, and the features. The two reel groups take turns, and
 * currentReelGroupType_ tells where a start is sent.
 */
#pragma once
#include "slots/framework/machine/slot_machine.h"
#include "slots/framework/reels/effects/reel_effect.h"
#include "slots/framework/reels/effects/reel_prefab_spawner.h"
#include "slots/machines/1028/link_feature_1028.h"
#include "slots/machines/1028/pot_bonus_1028.h"
#include "slots/machines/1028/wild_collector_1028.h"
#include "slots/machines/common/common.h"

namespace slots::s1028 {

// Wilds nudge, expand and fly into a pot, which may open a game of picks for a jackpot. Red coins
// start the link feature.
class SlotMachine1028 : public SlotMachine {
  COMPONENT(SlotMachine1028, SlotMachine)
 public:
  // The values are the numbers the extras carry and are cast straight from them, so the order must
  // stay. GetFeatureType uses the last one as its upper limit; a type added after it needs that
  // check moved along.
  enum class FeatureType { None, Nudge, Link, NudgeAndLink, PotBonus, NudgeAndPotBonus };
  enum class ReelGroupType { Main, Link };
  // GetDim has a panel for Scatter, Link and WaitLink; showing or hiding one of the others does
  // nothing.
  enum class DimType { Hit, Scatter, Link, Wild, WaitLink };
  struct NudgeData {
    int reelIndex = 0;
    int nudgeCount = 0;  // cells; below 0: downwards
    bool operator==(const NudgeData&) const = default;
  };

  static constexpr std::string_view SYMBOL_SCATTER = "11", SYMBOL_WILD = "15";
  // Wilds are collected at different times: 15 and 17 as their reel lands, 16 after a nudge or an
  // expansion has ended.
  static constexpr std::string_view SYMBOL_WILD_LONG = "16", SYMBOL_SCATTER_WILD = "17";
  // Id 18 first expands over its neighbours. Along with 11 and 17 it also counts as a scatter in
  // IsScatterSymbol.
  static constexpr std::string_view SYMBOL_SCATTER_WILD_EX = "18", SYMBOL_EMPTY = "100";
  static constexpr std::string_view SCATTER_ID = "13";  // rests when the anticipation has ended
  static constexpr std::string_view POPUP_NAME_FREE_1028 = "FreeSpinPopup1028";
  static constexpr std::string_view POPUP_NAME_EXTRA_1028 = "ExtraSpinPopup1028";
  static constexpr std::string_view STATE_POT_BONUS = "PotBonusState";
  static constexpr std::string_view STATE_LINK_FEATURE_START = "LinkFeatureStartState";
  static constexpr std::string_view STATE_LINK_FEATURE_END = "LinkFeatureEndState";

  SlotMachine1028();

  Ref<Pot1028> pot;
  Ref<PotBonus1028> potBonus;
  Ref<WildCollector1028> wildCollector;
  Ref<ParticleSystem> freeLeaf;
  float freeSpinResultDelay = 0.75f, delayBeforeLink = 0.3f, delayNudgeBigwin = 0.3f;
  float delayFreeSpinEnd = 1.5f, potEndDelay = 0.5f;

  Ref<DimPanel> dimScatter, dimLink, dimWaitLink;
  Ref<Animator> potGrow, bgAnimator, machineAnimator;
  std::vector<Ref<ParticleSystem>> bgLinkPtcs;
  std::vector<Ref<SkeletonAnimation>> lanterns;
  std::vector<Ref<SceneObject>> lanternsPtcs;
  float PlayLinkSymbolLoopDelay = 0.1f, linkgSpineAccDuration = 0.5f, longSpinAfterDelay = 0.3f;

  // The total must cover the aim and the longest move, because SpinEndState waits for it and not
  // for the routines. With these values a wild that goes two rows needs 1 + 0.5 + 2 * 0.25 = 2
  // seconds, exactly the total.
  float expandAimDuration = 1, expandTotalDuration = 2;
  float expandMoveDuration = 0.5f, expandMoveInterval = 0.25f;
  Curve expandMoveCurve = Curve::Linear();
  float nudgeDuration = 0.3f;
  Curve nudgeCurve = Curve::Linear();
  // The second is used without a test, so it has to be assigned.
  Ref<ReelPrefabSpawner> nudgeStartEffectSpawner, nudgeEndEffectSpawner;  // the first may be none
  float collectWildPreDelay = 0.1f;
  Ref<SceneObject> addWilsAnim;
  float addWilsSpinDelay = 1, addWilsAnimDelay = 0.3f, addWilsAnimDuration = 0;
  // With a duration of 0 or less there is no ramp, and the time rate of the reels is left alone.
  float addWilsSpinTimeRate = 1, addWilsSpinTimeRateDuration = 1;
  Curve addWilsSpinAccelCurve = Curve::Linear();
  float scatterAppearDuration = 1;

  Ref<LinkIntroPopup1028> linkIntroPopup;
  Ref<LinkFeature1028> linkFeature;
  float linkFeatureStartDelayWithoutHit = 0.3f, linkFeatureHitDuration = 2;
  float linkFeatureInitDuration = 1, linkFeatureEndDelay = 1.5f;

  Ref<SoundPlayer> bgmRegular, bgmFree, bgmPot, bgmLink;
  std::vector<Ref<SoundPlayer>> sndScatterAppear, sndLinkAppearArr;  // in turn; by reel
  Ref<SoundPlayer> sndScatterHitJing, sndStackwildAppeared, sndStackwildNudge, sndPotIntro;
  Ref<SoundPlayer> sndLinkIntro1, sndLinkIntro2, sndReelEffectLink, sndReelEffectScatter;
  Ref<SoundPlayer> sndFreeSpinTransition, sndNudgeLaugh, sndWildExpand, sndAddWilds, sndLinkBell;

  // --- what the extras of the last answer say
  int PotLevel = 0;
  int64_t PotValue = 0;
  FeatureType featureType = FeatureType::None;
  // Filled when the stop begins and emptied by NudgeLongWilds as the spin ends.
  std::vector<NudgeData> nudgeDataList;
  // Any entry left here sends the machine to the pick game. The queue is cleared at a spin's start
  // and before new extras are read, and is moved out when the picks begin.
  std::deque<int64_t> potBonusPickQueue;  // jackpot grades

  void ProcessingExtras();
  bool HasNudgeFeature() const;
  bool HasLinkFeature() const;
  bool HasPotBonusFeature() const;
  static bool IsScatterSymbol(std::string_view id);

  void OnSlotMachineAwake() override;
  void OnSlotMachineStart() override;
  Routine EnterState() override;
  Routine SpinStartState() override;
  Routine SpinStopState() override;
  Routine SpinEndState() override;
  Routine ResultStartState() override;
  Routine ResultEndState() override;
  Routine HitState() override;
  Routine ScatterState() override;
  void HitScatterSymbols() override;
  Routine FreespinStartState() override;
  Routine FreespinEndState() override;
  using Base::OpenExtraSpinPopup, Base::OpenFreespinPopup;
  using Base::OpenResultLosePopup, Base::OpenResultWinPopup;
  Routine OpenFreespinPopup() override;
  Routine OpenExtraSpinPopup() override;
  Routine OpenResultWinPopup() override;
  Routine OpenResultLosePopup() override;
  using Base::GetStateBeforeEnd;
  std::string GetStateBeforeEnd() override;
  using Base::StartSpin;
  void StartSpin() override;
  void StopSpin(const SpinData& spinData) override;

 private:
  // Neither linkFeature nor its coinManager is tested here. Both must be set before the first
  // call, which comes in OnSlotMachineStart.
  CoinManager1028& Coins() const { return *linkFeature->coinManager; }
  bool IsInFreespins() const { return Info->IsFreespinResult(); }
  FeatureType GetFeatureType(const Extras& extras) const;
  // Adds to nudgeDataList without clearing it; the list relies on having been used up in the spin
  // before.
  int GetNudgeValue(const Extras& extras, int first);  // returns the index after them

  // --- scenery
  Ref<DimPanel> GetDim(DimType type) const;
  void ShowDim(DimType type);
  void HideDim(DimType type, std::optional<float> duration = {});
  void PlayBGM(Ref<SoundPlayer> bgm);
  void StopBGM();
  void SetSceneryBool(std::string_view name, bool on);
  void SetFreeLook(bool on);
  void TurnOnLanterns();
  void TurnOffLanterns();
  void ControlTopAndBottomUI(bool isOn, float delay);

  // --- landing reels and anticipation
  void OnReelStateEndHandler(int reelIndex, ReelState state, Ref<BaseReel> reel);
  void DetectStackWild(BaseReel& reel);
  void CollectNormalWild(int reelIndex, BaseReel& reel);
  void DetectScatterAppear(BaseReel& reel);
  void ReelEffectStarted(int preset, int reelIndex, Ref<BaseReel> reel);
  void ReelEffectStopped(int preset, int reelIndex, Ref<SceneObject> effect);
  void OnSymbolAppearedHander(const ReelEffect::TriggeredInfo& info);
  void OnReelSymbolVisualChanger(const ReelEffect::TriggeredInfo& info);
  void OnPaylineDrawAllEvent();
  Routine PlayLinkSymbolLoop();
  void StopLinkLongSpin();

  // --- wilds
  Routine AddWildsToFreeSpin();
  bool NudgeLongWilds();  // these two: whether any has begun
  bool ExpandWilds();
  Routine NudgeLongWild(Ref<BaseReel> reel, int count);
  Routine ExpandWild(ShownSymbol wild);
  Ref<Symbol> GetExpandedWild(BaseReel& reel, int row);
  Routine MoveExpandedWild(Ref<Symbol> wild, Ref<BaseReel> reel, int startRow, int endRow);
  // Has to run after the waits for nudging and expanding, since it reads the symbols that are on
  // the reels at that moment.
  Routine CollectExpandedOrNudgeWilds();

  // --- features
  Routine PotBonusState();
  Routine LinkFeatureStartState();
  Routine LinkFeatureEndState();
  void SwitchReelGroup(ReelGroupType type);
  void HitAllLinkSymbols();
  void LinkSubstituteVisual();

  // Changed together with the active state of both groups in SwitchReelGroup. Setting it alone
  // would send a start to reels that are hidden.
  ReelGroupType currentReelGroupType_ = ReelGroupType::Main;
  Ref<SoundPlayer> currentBGM_;
  BarSwitch bars_;
  // Kept so that SpinEndState can stop the ramp before it restores the normal rate.
  Tween addWildsAcceleration_;
  // The second also keeps PlayLinkSymbolLoop running; clearing it ends that loop.
  bool waitingFree_ = false, waitingLink_ = false;  // that anticipation has shown in this spin
  bool isScatterAppearInaRow_ = false;              // each reel so far has had one
  // The first picks the next scatter sound and tells how many reels light up. The second outlives
  // the free spins, which reset the first with every spin.
  int appearedScatterCount_ = 0, savedAppearedScatterCount_ = 0;
  // In game time, as SpinEndState compares it with the same clock.
  double latestScatterAppearTime_ = 0;
  std::set<int> linkSymbolAppearedInfo_;  // reels whose coins have had their sound
  // Set while the wilds are being added; SpinStartState does not finish before it is false.
  bool isAddigWild_ = false;
};

}  // namespace slots::s1028
