/*
 * Declares the machine and the records its content fills in: fields with default values, the
 * states that override the base, and the run-time data that the state routines share. The current
 * and previous collection lists drive the collecting: their difference decides what flies and
 * lights up, and one entry belongs to each reel. Handles of the collecting routines are kept so
 * that a bet change or a newer result can stop them.
 */
#pragma once
#include "engine/animation/curve.h"
#include "slots/framework/foundation/pools.h"
#include "slots/framework/machine/slot_machine.h"
#include "slots/machines/1041/collection_hud_1041.h"
#include "slots/machines/1041/effects_1041.h"
#include "slots/machines/1041/panels_1041.h"

namespace slots::s1041 {

struct ShakeInfo {
  RECORD(ShakeInfo)
  float duration = 0.3f, strength = 0.2f;
  int vibrato = 10;
  float randomness = 90;
};

// Where an object is in one of the two layouts, and how it gets there.
struct TransitionItem {
  RECORD(TransitionItem)
  Vec2 destination;
  float duration = 0;
  Curve moveEase = Curve::Linear();
  Vec2 scale{1, 1};
  Curve scaleEase = Curve::Linear();
};
struct TransitionInfo {
  RECORD(TransitionInfo)
  TransitionItem expand, fold;
  Ref<SceneObject> target;  // found when the machine is entered, like the destinations
};
struct SuperBonusTransitionInfo : TransitionInfo {
  RECORD(SuperBonusTransitionInfo, TransitionInfo)
  float freeMoveDistance = 0;
  // By default the stars sort above the title when expanded, 10 over -5, and just below it when
  // folded, -20 under -19.
  int expandTitleOrder = -5, flodTitleOrder = -19;
  int expandStarOrder = 10, foldStarOrder = -20;
};

enum class FreeGameEffectTriggerType { TransitionStart, FreeGamePopupOpen };
ENUM_NAMES(FreeGameEffectTriggerType, TransitionStart, FreeGamePopupOpen)

// Each reel collects goldbars; with three it is a golden wild reel while its counter runs. Free
// games light stars, and with the tenth they are super free spins.
class SlotMachine1041 : public SlotMachine {
  COMPONENT(SlotMachine1041, SlotMachine)
 public:
  static constexpr int EXTRA_SUPERBONUS_INDEX = 0;
  // Positions in the extras of the spin answer, one entry per reel. Goldbar counts take 1 to 5 and
  // counters 6 to 10, so this layout fits five reels; the goldbar count of a sixth would run into
  // the counters.
  static constexpr int EXTRA_GOLDBAR_COUNT_START_INDEX = 1, EXTRA_BONUS_COUNT_START_INDEX = 6;
  // Agrees with SuperBonusHUD1041, which plays its last title level from 10 on.
  static constexpr int MAX_SUPERBONUS_COUNT = 10;
  // Symbol ids from here on count as golden: 27 and 28 do, the wild's 12 does not.
  // ContainsGoldenSymbolsInReel compares them as numbers.
  static constexpr int GOLDEN_SYMBOL_ID_MIN = 18;
  static constexpr int FREEGAME_COUNT_1 = 12, FREEGAME_COUNT_2 = 25, FREEGAME_COUNT_3 = 50;
  static constexpr int WINSOUND_NORMAL_INDEX = 0, WINSOUND_FREE_INDEX = 1;
  static constexpr std::string_view SYMBOL_ID_WILD = "12";
  // The golden form of a symbol has an id of its own, here 17 above the plain one (10 and 27, 11
  // and 28), so a test for a symbol has to name both.
  static constexpr std::string_view SYMBOL_ID_LADY = "10", SYMBOL_ID_LADY_GOLD = "27";
  static constexpr std::string_view SYMBOL_ID_SHERIFF = "11", SYMBOL_ID_SHERIFF_GOLD = "28";
  static constexpr std::string_view SYMBOL_ID_GOLDBAR1 = "14", SYMBOL_ID_GOLDBAR2 = "15";
  static constexpr std::string_view SYMBOL_ID_GOLDBAR3 = "16";
  static constexpr std::string_view POPUP_INTRO_1041 = "IntroPopup1041";
  static constexpr std::string_view POPUP_FREE_1041 = "FreeSpinPopup1041";
  static constexpr std::string_view POPUP_SUPERFREE_1041 = "SuperFreeSpinPopup1041";
  static constexpr std::string_view POPUP_EXTRA_1041 = "ExtraSpinPopup1041";
  static constexpr std::string_view POPUP_RESULTWIN_1041 = "ResultWinPopup1041";

  // --- content
  Ref<SceneObject> reelGroupRoot;
  // All three get the same trigger. bgAnim must be set, as EnterState reads its object's height;
  // the others may be missing.
  Ref<Animator> bgAnim, reelBgAnim, reelGlowAnim;
  std::string bgTriggerNormal = "normal", bgTriggerFree = "free", bgTriggerSuper = "super";
  Ref<BetInfoView1041> betInfoView;  // optional
  float hitDelayTimeForGoldbar = 1;
  Ref<SoundPlayer> regularBGM, freeBGM, superFreeBGM;
  Ref<SoundPlayer> goldbarAppearSFX1, goldbarAppearSFX2, goldbarAppearSFX3;
  Ref<SoundPlayer> hitSheriffSymbolSFX, hitLadySymbolSFX, hitWildSymbolSFX;

  Ref<CollectionHUD1041> collectionHUD;
  bool waitForGoldbarCollection = false;  // before the next spin's reels stop
  Ref<GoldbarEffect1041> goldbarEffectTemplate;
  float goldbarEffectMoveDuration = 0.3f, goldbarEffectEndDuration = 0.5f;
  Curve goldbarEffectMoveCurve = Curve::Linear();
  // Three goldbars lit from none take two intervals, 0.4 seconds by default, and the counters
  // follow 0.2 seconds later.
  float goldbarInterval = 0.2f, counterDelay = 0.2f;
  Ref<Animator> goldenWildFrontTemplate, goldenWildBackTemplate;
  float goldenWildInterval = 0.25f, goldenWildHideDuration = 0.5f;
  // Delays the wild and its start sound alike in free and auto spins; a manual spin has no delay.
  float goldenWildShowDelayWhenAutoSpin = 0.15f;
  Ref<SoundPlayer> goldbarEffectSFX, bonusCountingSFX1, bonusCountingSFX2, bonusCountingSFX3;
  // The start sound goes with a wild that appears, the refill sound with one that already stands
  // and gets a full counter.
  Ref<SoundPlayer> goldenWildStartSFX, goldenWildRefillSFX, reduceCountSFX;

  float superBonusChangeDuration = 2, freeGameSuperBonusUpdateDelay = 0.3f;
  bool resetSymbolsWhenChangeSuperBonus = true, waitingStartFreeTransition = true;
  float freeTransitionStartDelay = 0.3f, freeTransitionFlashDelay = 0.5f;
  float freeGamePopupOpenDelay = 0.3f, freeGamePopupCloseAfterDelay = 0.3f;
  float freeGameStartDelay = 0.5f;
  float superFreeGameCollectionDelay = 1, superFreeGameCollectionDuration = 1;
  float superFreeGameChangeGoldbarDelay = 0.5f, superFreeGameCollecitonEndDelay = 0.5f;
  float freeGameEndTransitionDelay = 1, freeGameBigwinDelay = 0.3f;
  float freeTransitionEndFlashDelay = 0, freeTransitionEndChangeBgDelay = 0.5f;
  float freeTransitionEndExpandDelay = 0.5f, freeGameEndSuperbonusResetDelay = 0.5f;
  float bgTransY = -7, bgTransOnDuration = 0.5f, bgTransOffDuration = 0.5f;
  float reelTransY = -7, reelTransOnDuration = 0.5f, reelTransOffDuration = 0.5f;
  Curve bgTransOnAnimCurve = Curve::Linear(), bgTransOffAnimCurve = Curve::Linear();
  Curve reelTransOnAnimCurve = Curve::Linear(), reelTransOffAnimCurve = Curve::Linear();
  FreeGameEffectTriggerType freeGameEffectTriggerType = FreeGameEffectTriggerType::TransitionStart;
  std::vector<Ref<SceneObject>> freeGameEffectList;  // for 12, 25 and 50 free spins
  Ref<SceneObject> flashEffect, flashEffect2, freeGameEndEffect;
  ShakeInfo freeResultReelShake, freeResultBgShake;
  Ref<SoundPlayer> freeGameIntroSFX, superFreeGameIntroSFX, freeGameResultShotSFX;
  Ref<SoundPlayer> collectionChangeSFX;

  Ref<SuperBonusHUD1041> superBonusHUD;
  float superBonusSequenceCountingDelay = 0.3f, superBonusSequenceCountingInterval = 0.3f;
  float superBonusSequenceTitleInterval = 0.3f, superBonusSequenceTitleAfterDelay = 0.2f;
  Ref<SoundPlayer> superBonusAddSFX, superBonusMaxSFX;
  TransitionInfo reelGroupTransitionInfo;
  SuperBonusTransitionInfo superBonusTransitionInfo;

  // --- run-time state
  bool IsSuperFree = false;  // of the free spins that run or are about to start
  // The previous list is a copy of the last current one, but its running counters are lowered by
  // one at each stop, so they can differ from the answer they came from.
  CollectionInfoList currCollectionInfoList, prevCollectionInfoList;  // by reel
  // Empty until EnterState; the bet handler takes that as the sign that the machine has not been
  // entered.
  std::vector<Ref<GoldenWild1041>> goldenWildList;                    // by reel

  // --- for animations
  void Flash(int index, float delay);
  void SakeFreeResult();
  // Starts the private routine of the same name with no delay and returns at once, without waiting
  // for the layout.
  void TransitionExpand(bool immediately) { StartRoutine(TransitionExpand(0, immediately)); }
  void TransitionFold(bool immediately);
  void ResetAllCollectionsInfoList();

  void OnSlotMachineAwake() override;
  void SetupPopups() override;
  Routine EnterState() override;
  Routine SpinStartState() override;
  Routine SpinStopState() override;
  Routine SpinEndState() override;
  Routine ResultStartState() override;
  Routine HitState() override;
  Routine HitSymbols(float delayTime) override;
  void HitScatterSymbols() override;
  Routine FreespinStartState() override;
  Routine FreespinEndState() override;
  using Base::OpenExtraSpinPopup;
  using Base::OpenFreespinPopup;
  using Base::OpenResultLosePopup;
  using Base::OpenResultWinPopup;
  // A declaration here hides the base's functions of the same name; the using lines above keep
  // them callable.
  Routine OpenFreespinPopup() override;
  Routine OpenExtraSpinPopup() override;
  Routine OpenResultWinPopup() override;
  Routine OpenResultLosePopup() override;
  using Base::StartSpin;
  void StartSpin() override;
  void OnReelModeChanged(ReelMode mode) override;

 private:
  // Options for UpdateGoldenWilds. All false means that wilds are both shown and hidden, with
  // animation. ignoreShow and ignoreHide each switch off one half; checkGoldenSymbols limits
  // showing to reels whose symbols are all golden.
  struct GoldenWildUpdate {
    bool immediately = false, ignoreShow = false, ignoreHide = false, checkGoldenSymbols = false;
  };

  void OnTotalBetChangeHandler(int64_t totalBet);
  void OnReelStateStart(int reelIndex, ReelState state, Ref<BaseReel> reel);
  void SetBgAnimation(ReelMode mode, Ref<Animator> animator) const;
  void SetAllBgAnimations(ReelMode mode) const;
  void PlayBGM(ReelMode mode) const;
  static void StopBGM();
  int FindSymbolHitSfxIndex() const;
  void ResetSymbolsAndLines();
  static int GoldbarsOf(std::string_view symbolID);

  // --- collections
  void SetupCollectionInfo();
  void SyncCollectionInfoListWithServer(CollectionInfoList& list) const;
  void UpdateAllCollectionsInfoList();
  void ReduceAllCollectionsBonusCount(CollectionInfoList& list);
  bool IsGoldbarChanged() const;
  void SetupGoldbarEffect();
  void SetupGoldenWilds();
  void UpdateGoldenWilds(const CollectionInfoList& list, GoldenWildUpdate how);
  bool ContainsGoldenSymbolsInReel(int reelIndex) const;
  void HideAllGoldenWilds();
  void UpdateCollections();
  void StopCollecting();
  Routine CollectionRoutine();
  Routine StartAllGoldbarsEffect();
  Routine StartGoldbarEffect(int reelIndex, int64_t prev, int64_t curr);
  Routine UpdateAllGoldbarsView(bool updateWithServer);
  Routine UpdateGoldbarView(int reelIndex, int64_t prev, int64_t curr);
  int64_t CountGoldbarsOnReel(int reelIndex) const;
  void UpdateCounters(const CollectionInfoList& list);
  void FillCountersForSuperFree();
  void AnnounceRefill(int reelIndex) const;

  // --- free spins
  void UpdateSuperFreeValue();
  Routine StartFreeTransition(bool isOn);
  Routine ShowFreeResultWin();
  RoutineHandle ChangeRegularBG(float delay);
  void PlayFreeGameEffect(int freeSpinTotal);
  Routine StartSuperFreeCollectionsTransition();

  // --- the meter and the layouts
  int SuperBonusCount() const;
  void SetupSuperBonus();
  void UpdateSuperBonusCount(bool immediately);
  void UpdateSuperBonusCount(int count, bool immediately, bool playSound, bool playTitleAnimation);
  RoutineHandle UpdateSuperBonusCountWithDelay(float delay);
  Routine WaitForUpdateSuperBonusCount(int target);
  void SetupReelTransitions();
  Routine TransitionExpand(float delay, bool immediately);
  void PlayTransition(Ref<SceneObject> target, const TransitionItem& item, bool immediately,
                      std::function<void()> onComplete = {});

  float cachedHitDelayTime_ = 0;
  float defaultBgLocalY_ = 0, defaultReelRootLocalY_ = 0;
  Ref<SceneObject> goldbarEffectRoot_;
  // An effect is taken for a flight and comes back through the callback of its Stop.
  GameObjectPool<GoldbarEffect1041> goldbarEffectPool_;
  // Held so that autoplay and free spins can wait for it and a new result or bet can stop it.
  RoutineHandle collection_;
  int64_t answerInLists_ = 0;  // the spin answer that the current list is of, by its count
  // Sized on entry and then kept in place, because UntilAllEnd holds a reference to the vector it
  // waits for.
  std::vector<RoutineHandle> goldbarFlights_, goldbarViews_;  // by reel
  // True while goldbars light up, not during the flights before.
  bool isGoldbarCollecting_ = false;
};

}  // namespace slots::s1041
