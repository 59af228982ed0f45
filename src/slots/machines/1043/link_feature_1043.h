#pragma once
#include "slots/framework/foundation/pools.h"
#include "slots/framework/reels/effects/reel_effect_element.h"
#include "slots/machines/1043/effects_1043.h"

namespace slots::s1043 {

class SlotMachine1043;
class SlotUI1043;

// The link game, on fifteen reels of one cell, numbered row by row from the top. Piggies stick;
// their values fly into the next-wins counter, and each new gold piggy takes what that shows. All
// of this is show: what is paid are the extras of the last answer, one for each cell.
class LinkFeature1043 : public Component, public ISlotMachineListener {
  COMPONENT(LinkFeature1043, Component)
 public:
  static constexpr std::string_view SYMBOL_BLANK = "10000", SYMBOL_GOLD = "12";
  static constexpr std::array SPIN_ORDERS{0, 5, 10, 1, 6, 11, 2, 7, 12, 3, 8, 13, 4, 9, 14};
  static constexpr std::string_view ANIM_COLLECT = "Collect", ANIM_HIDE = "Hide";
  static constexpr std::string_view ANIM_COLLECT_JACKPOT = "CollectJackpot";

  Ref<SlotMachine1043> slotMachine;
  Ref<SlotUI1043> slotUI;
  std::vector<std::string> linkSymbolIds;         // those that stick
  std::vector<std::string> linkSubstitutableIds;  // the others on the link reels
  std::string defaultStripChunk;
  Ref<ReelGroup> linkReelGroup;
  Ref<ReelStripFeed> feed;
  Ref<SceneObject> stickyContainer;
  float firstStopInterval = 1, firstStopIntervalAtLast = 2, jackpotStopInterval = 3;
  float eachStopInterval = 0.45f;
  float spinStopDelay = 0.2f, newPiggyStopDelay = 0.2f;
  float recoveryDelay = 0.3f, recoveryDuration = 1.5f;

  Ref<SceneObject> linkEffectPoolContainer;
  Ref<LinkEffect1043> linkEffectReference, linkEffectGoldReference;
  float linkEffectStartDelay = 0.2f;
  Vec3 linkEffectStartPosDiff;
  float effectMoveDuration = 1, effectGoldMoveDuration = 1;
  Curve effectMoveToWinCurve = Curve::Linear(), effectMoveToGoldCurve = Curve::Linear();
  float effectInterval = 0.75f, effectGoldInterval = 1;
  float effectMoveToNextWinEndDelay = 0.3f, effectMoveToGoldEndDelay = 0.3f;
  Ref<SceneObject> longSpinEffectPoolContainer;
  Ref<ReelEffectElement> longSpinReelEffect;
  float longSpinReelEffectDuration = 1;
  float toBlueDelay = 0.25f, toBlueDuration = 0.75f, toBlueLaunchDuration = 0.3f;

  Ref<Animator> resultAnim;
  Ref<Text> resultWinText;
  Ref<ParticleSystem> resultWinPtc, resultWinJackpotPtc;
  Vec3 collectAdditionalPos;
  float resultStartDelay = 0.4f, resultJackpotFadeOutDelay = 0.5f, resultJackpotDelay = 0.5f;
  float resultInterval = 0.5f, resultCollectEndDelay = 0.4f, resultEndDelay = 0.4f;
  float resultSumDuration = 1, resultHideDuration = 0.3f;

  std::vector<Ref<SoundPlayer>> bgms;  // in the order of Music
  Ref<SoundPlayer> sfxPiggyAppeared, sfxPiggyGoldAppeared, sfxPiggyJackpotAppeared;
  Ref<SoundPlayer> sfxTrailToNext, sfxTrailToGold1, sfxTrailToGold2, sfxLastSpin;
  Ref<SoundPlayer> sfxGrandJackpotAcc, sfxWin, sfxWinGold, sfxWinJackpot, sfxLinkFinish;
  Ref<SoundPlayer> sfxCountReset, sfxGoldTumbling;

  // --- run-time state
  std::vector<int> stickiedIndexList;
  std::vector<int> spinOrderList;  // the cells of the coming respin

  void OnSlotMachineAwake() override;

  // --- start and end
  void SetLinkStartSymbolsIds(std::vector<std::string> ids) {  // none: the reels show them already
    linkStartSymbolIds_ = std::move(ids);
  }
  void LinkRespinStart();
  void OverrideReelGroup();
  void ReelFeed();
  void InitializeReels();
  Routine ReadyToFirstSpin();
  Routine ResultState();
  void TransitionOutStart();
  void LinkRespinEnd();

  // --- a respin
  Routine SpinStart();
  void SpinPreStop();
  void SpinStop();
  Routine SpinEnd();
  bool IsGrandChance() const;
  bool IsLastSpin() const;
  bool AnyPiggyStopped() const;

  bool IsLinkSymbol(std::string_view id) const { return std::ranges::count(linkSymbolIds, id) > 0; }
  bool IsNormalSymbol(std::string_view id) const {
    return std::ranges::count(linkSubstitutableIds, id) > 0;
  }

 protected:
  void CreatePools();
  void ListenToReels();  // once, however often it is called

 private:
  enum Music { kSpinMusic, kFastMusic, kResultMusic };

  Ref<Symbol> SymbolOf(int cell) const;  // the stuck one, if any
  void ForEachLinkSymbol(const std::function<void(Symbol&)>& action) const;
  void ChangeStartSymbolIds();
  std::string GetRandomNormalSymbolID() const;
  void StickyStartLinkSymbols();
  void RestoreCounters();
  void SetStickyLinkSymbol(int cell, bool isAtStart);

  std::vector<int> SpinningCellsOfColumn(int column) const;
  void UpdateSpinOrderList();
  void SetSpinOrder();
  void PiggyTenseUP(float speed);
  void PiggyTenseDown() { PiggyTenseUP(1); }
  void ShowLongSpinEffect();
  void HideLongSpinEffect();
  Routine EndLongSpinEffect(Ref<ReelEffectElement> effect);
  void OnSymbolAdded(Ref<Symbol> symbol, int stripIndex);
  void OnStateEndHandler(int cell, ReelState state, Ref<BaseReel> reel);
  bool IsBottomReel(int cell) const;
  void DetectPiggySymbolsInVerticalColumns(int cell);
  void ChangeSubSymbolsToBlank(int cell);

  Routine AddDirectPayToNextWins();
  Routine CollectToGoldPiggy();
  Routine LaunchFlights(std::vector<int>* cells, Routine (LinkFeature1043::*flight)(Ref<Symbol>),
                        float interval, float endDelay);
  Routine AddDirectPayCoroutine(Ref<Symbol> piggy);
  Routine CollectToGoldPiggyCoroutine(Ref<Symbol> piggy);
  Routine FlyEffect(Ref<LinkEffect1043> effect, Vec3 from, Vec3 to, float duration, Curve curve);
  bool HasMovingLinkEffect() const { return addedLinkEffectCount_ > 0; }
  Routine CollectJackpot(Ref<Symbol> piggy, int grade, int64_t total);
  Routine CollectValue(Ref<Symbol> piggy, int64_t total);

  bool IsFastBGM() const { return bgmIndex_ == kFastMusic; }
  void PlaySpinBGM() { PlayBGM(spinOrderList.size() < 3 ? kFastMusic : kSpinMusic); }
  void PlayResultBGM() { PlayBGM(kResultMusic); }
  void PlayBGM(int index);
  void StopBGM();

  std::vector<std::string> linkStartSymbolIds_;
  GameObjectPool<LinkEffect1043> linkEffectPool_, linkEffectGoldPool_;
  GameObjectPool<ReelEffectElement> longSpinEffectPool_;
  // The cells whose piggies have had no flight yet.
  std::vector<int> addedNormalPiggyReelIndexList_, addedGoldPiggyReelIndexList_;
  int addedLinkEffectCount_ = 0;  // in flight
  Ref<ReelEffectElement> longSpinEffect_;
  bool updateRemainCount_ = false;  // the counter has been refilled in this respin
  int bgmIndex_ = kSpinMusic;
  Ref<SoundPlayer> currentBGM_, currentExpedtingSFX_;
  Ref<ReelGroup> baseReelGroup_;
};

}  // namespace slots::s1043
