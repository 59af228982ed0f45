#pragma once
#include "slots/framework/foundation/display/spine_player.h"
#include "slots/framework/machine/slot_machine.h"
#include "slots/machines/1039/effect_player_1039.h"
#include "slots/machines/1039/slot_ui_1039.h"
#include "slots/machines/1039/symbols_1039.h"
#include "slots/machines/common/direct_pay_table.h"

namespace slots::s1039 {

class LinkFeature1039;

// Three by three reels of one cell each. Mysteries open after the spin, nine equal jackpot symbols
// pay their jackpot, and link symbols start a link game on one board or, as a Bonanza, on four.
//
// Machine items: 0 the main grid, 1 the single board, 2 to 5 the Bonanza boards.
// Jackpot grades: 0 Grand, 1 Major, 2 Minor, 3 Mini.
class SlotMachine1039 : public SlotMachine {
  COMPONENT(SlotMachine1039, SlotMachine)
 public:
  enum class Mode { Normal, Link, Bonanza };

  static constexpr int kCells = 9, kBonanzaBoards = 4, kJackpotGrades = 4;
  static constexpr std::string_view POPUP_JACKPOT = "JackpotPopup1039",
                                    POPUP_LINK_START = "PumpkinLinkStartPopup",
                                    POPUP_LINK_RESULT = "LinkResultPopup";
  static constexpr std::string_view STATE_REGULAR_FM = "RegularFullMatchState";
  static constexpr std::string_view ANIM_LINK = "link", ANIM_BONANZA = "bonanza",
                                    ANIM_IMMEDIATELY = "immediately";
  static constexpr std::string_view ANIM_EMPHASIS = "emphasis", ANIM_LIGHT = "light",
                                    ANIM_WAIT = "wait", ANIM_HIT = "hit";
  static constexpr std::string_view SYMBOL_MINI = "5", SYMBOL_MINOR = "6", SYMBOL_MAJOR = "7",
                                    SYMBOL_GRAND = "8";
  static constexpr std::string_view SYMBOL_M_NORMAL = "9", SYMBOL_M_LINK = "10",
                                    SYMBOL_UNLOCK = "13", SYMBOL_NULL = "10000";
  static constexpr std::string_view SYMBOL_IDS_NOT_LINK[] = {"1", "2", "3", "4",
                                                             "5", "6", "7", "8"};
  static constexpr std::string_view LINK_SYMBOLS_ON_BASE[] = {"16", "17", "18", "19", "22", "23",
                                                              "24", "25", "26", "27", "28", "29"};
  static constexpr std::string_view LINK_SYMBOLS_ON_LINK[] = {
      "11", "16", "17", "18", "19", "22", "23", "24", "25", "26", "27", "28", "29"};
  static constexpr int LINK_TRIGGER_COUNT = 3;

  float spinForceStopDelay = 0.35f, spinEndDelay = 0.15f;
  Ref<ZoomInOut1039> zoomInOut;
  Ref<SlotUI1039> slotUI;
  Ref<ReelEffect> mainReelEffect;  // presets: a full match of each grade, then the link game
  Ref<LinkFeature1039> linkFeature;
  Ref<ReelGroup> mainReelGroup;
  Ref<ReelStripFeed> mainReelStripFeed;
  Ref<Animator> machineLight;
  float regularBigwinHitDelayTime = 0, linkBigwinHitDelayTime = 0;
  float linkReelEffectDuration = 1.5f, linkReelEffectLastDuration = 3;

  Ref<SceneObject> mysteryContainer;
  float mysteryOpenDuration = 2, mysteryFeatureOpenDuration = 2;
  float mysteryAmazingHitDelay = 0.5f, mysteryHitDelay = 0.5f, mysteryFailDelay = 0.2f;
  std::vector<Ref<Animator>> mysteryAreas;  // by reel
  int mysteryBigwinMinCount = 5;
  float mysteryBigwinMinMultiplier = 10;
  float mysteryBigwinRate = 0.3f, mysteryFullmatchRate = 0.3f, mysteryLinkRate = 0.3f;

  int fullMachingSymbolAppearMinCount = 1;
  float fullMachingJackpotDelay = 0.3f;
  std::vector<Ref<SpinePlayer>> fullMachingSpines;  // by grade
  float fullMatchDuration = 2, fullMatchLongSpinInterval = 0.5f;
  Ref<Animator> fullMatchTitleAnimator;
  std::vector<Ref<SceneObject>> fullMatchTitles;  // by grade

  Ref<DimPanel> linkDimPanel;
  Ref<SceneObject> stickyContainer;
  Ref<LinkTransitionListener1039> transition;
  std::vector<Ref<Animator>> anims;  // are told which link game is on
  float link_result_skip_delay = 0;

  Ref<SoundPlayer> bgmNormal, bgmLink, bgmLinkBonanaza;
  std::vector<Ref<SoundPlayer>> sfxMiddleAppears;                     // by reel
  std::vector<Ref<SoundPlayer>> sfxFullMatches, sfxMiddleSymbolHits;  // by grade
  std::vector<Ref<SoundPlayer>> sfxLinkAppears;                       // by count
  Ref<SoundPlayer> sfxJackpot, sfxFullMatcheLongspin, longSpinJackpot, longSpinLink;
  Ref<SoundPlayer> sfxMysteryAppear, sfxOpenMystery, sfxOpenMysteryFocus, sfxOpenMysteryFocsuEnd;
  Ref<SoundPlayer> sfxOpenMysteryHit, sfxLinkFullAppear, sfxLinkJackpotAddon, sfxLinkHit;
  Ref<SoundPlayer> sfxLinkStart, sfxLinkStartLoop, sfxIntro, sfxIntroBonanza, sfxOpenBottomPanel;
  Ref<SoundPlayer> sfxCong, sfxOutro;
  Ref<EffectPlayer1039> effectPlayer;

  SlotMachine1039();

  // --- set-up
  void OnSlotMachineAwake() override;
  void SetupPopups() override;
  void PostInitialize(const EnterData& enterData) override;
  void ReelStripJumpToStartIndex(const EnterData& enterData) override;
  void AddSymbolAddedEvent(ReelGroup& reels);
  void InitializeRegularReels();
  void ResetAnimParams() { SetAnimParams(false, false, false); }

  // --- what the server says
  void StopSpin(const SpinData& spinData) override;
  void ParsingExtras();
  bool IsBonanaza() const { return currentMode == Mode::Bonanza; }
  bool IsFullMatch() const { return Info->SpinResult.IsJackpot(); }
  const std::string& GetMysteryResultID(int reelIndex) const;  // empty: it has none
  std::string GetMysteryResultOrRandomID(int reelIndex) const;
  static std::string GetRandomSymbolIDExeptLink();
  static bool IsLinkSymbolID(std::string_view id, bool isLinkMode);
  int64_t GetLinkCoinValue(int reelIndex, int boardIndex) const;
  void CachinghDirectPaysValue(const DirectPayData& directPays);
  Ref<LinkSymbol1039> SetDirecttPay(Ref<LinkSymbol1039> link);  // gives it its starting value

  // Until a link jackpot is collected, the jackpot board shows what it pays.
  void CacheLinkJackpotCoins();
  int64_t GetLinkJackpotCoin(int grade) const;
  void SetLinkJackpotCoin(int grade, int64_t coin);
  void ResetLinkJackpotCoins(int grade);

  // --- states
  Routine EnterState() override;
  Routine IdleState() override;
  Routine SpinStartState() override;
  Routine SpinPreStopState() override;
  Routine SpinStopState() override;
  Routine SpinEndState() override;
  Routine HitState() override;
  Routine RegularFullMatchState();
  Routine LinkRespinStartState() override;
  Routine LinkRespinEndState() override;

  // --- link symbols
  // Lifts the link symbol of a reel into a sticky one over a blank; none if it shows another.
  Ref<LinkSymbol1039> StickLinkSymbol(BaseReel& reel, int sortingOrder, Ref<SceneObject> parent);
  bool StickyLinkSymbol(int reelIndex, bool atStart);
  void StopSyncLinkSymbols();
  void ClearStickiedSymbols(bool restoreIds);
  void ChangeStartingSymbolsOnNormal();
  void HitLinkSymbols() override;
  void IntroLinkSymbols();

  // --- the anticipation of a full match
  static bool IsFullMatchReelEffect(int presetIndex) { return presetIndex < kLinkPreset; }
  bool IsFullMatchReelEffectStarted() const { return fullMatchLongSpining; }
  bool DetectFullMatchJackpotSymbol(const BaseReel& reel) const;
  void StopJackpotUIAnimation();
  void StopLongSpin();

  // --- mysteries
  Routine OpenMysterySymbolAll();
  void OpenMysteryNormals() { featureYieldsList.push_back(StartRoutine(OpenMysteries(false))); }
  void OpenMysteryLinks() { featureYieldsList.push_back(StartRoutine(OpenMysteries(true))); }
  bool IsAllFeatureComplete() const;
  Ref<Symbol> OpenMysterySymbol(int reelIndex, std::string_view resultID, bool expectation);
  void AppearLinkFromDoor(int reelIndex, bool expectation);
  void ClearOpenedMysterySymbols();
  // Whether they bring something great; with `useChance`, whether that is hinted at beforehand.
  bool HasMysteryExpection(bool useChance) const;
  static bool GetChance(float rate);
  bool CheckWinMultiplier(float threshold) const;

  // --- wins
  Routine HitSymbols(float delayTime) override;
  void HitSymbols(const SpinResult& spinResult);
  static bool IsHit(const SpinResult& spinResult, int reelIndex, int row);
  void AddJackpotSymbolHitCount(std::string_view id);
  void ClearJackpotSymbolHitCount();
  void PlayMiddleSymbolHitSound();

  // --- the link game
  void WakeUpMachines(int start, int count);  // and puts all others to sleep
  std::optional<std::vector<std::string>> GetLinkStartSymbolIds() const;
  Routine LinkIntro(bool immediately, std::function<void()> onTransition,
                    std::function<void()> onBottomPanel);
  Routine LinkOutro(std::function<void()> onTransition);
  Routine OpenLinkStartPopup();
  Routine OpenLinkEndPopup();
  Routine OpenLinkJackpotPopup(int jackpotGrade, int64_t win);
  Routine HitLink();
  void UpdateMainReelStrips();
  void RestoreRegularReels();

  // --- light and music
  void HitMachine(bool on);
  void EmphasisMachine();
  void LightOnMachine();
  void WaitHitMachine();
  void PlayBGMNormal() { Play(bgmNormal); }
  void StopBGMNormal() { Stop(bgmNormal); }
  void PlayBGMLink() { Play(LinkMusic()); }
  void StopBGMLink() { Stop(LinkMusic()); }
  void ChangeBGMVol(float volume);

 private:
  static constexpr int kLinkPreset = kJackpotGrades, kLastReel = kCells - 1;

  struct OpenedMystery {
    Ref<BaseReel> reel;  // that has made it
    Ref<Symbol> shell;
  };

  Ref<BaseReel> MainReel(int reelIndex) const;
  Ref<Symbol> ShownSymbol(int reelIndex) const;  // the sticky one, if there is one
  Ref<LinkSymbol1039> StickOnMainGrid(int reelIndex);
  void ForEachLinkSymbol(void (LinkSymbol1039::*action)());
  Ref<SoundPlayer> LinkMusic() const { return IsBonanaza() ? bgmLinkBonanaza : bgmLink; }
  void SetAnimParams(bool link, bool bonanza, bool immediately);

  Routine StartFromNormal();
  Routine StartFromLinkStart();
  Routine StartFromLinkSpinning();
  void ResetRegularSpin();
  Routine OpenMysteries(bool areLinks);
  void EmphasizeMysteries();

  void OnMainReelStateStartHandler(int reelIndex, ReelState state, Ref<BaseReel> reel);
  void OnMainReelLanded(int reelIndex, const BaseReel& reel);
  void CountingLinkSymbols(int reelIndex, const BaseReel& reel);
  bool IsLastLinkSymbolDecisive() const;
  static bool DetectLinkSymbol(const BaseReel& reel);
  bool DetectMysterySymbol(int reelIndex, const BaseReel& reel);
  bool DetectJackpotMiddleSymbol(int reelIndex, const BaseReel& reel);
  void OnMainReelEffectAppear(int presetIndex, int reelIndex, Ref<BaseReel> reel);
  void OnReelEffectDisapperDetail(int presetIndex, int reelIndex, Ref<SceneObject> effect);
  Routine PlayPiggyLongSpin();

  void OnReelStripChangedListener();
  Routine EnterLinkGame(bool isResumed);
  void SwitchToLinkBoards(bool isResumed);
  void SwitchToMainGrid();

  // --- from the server
  AmountsByID dpDic;  // starting values by symbol id
  Mode currentMode = Mode::Normal;
  std::array<std::string, kCells> mysteryIds;
  int unlockedCount = 0;
  std::array<int64_t, kBonanzaBoards> linkCoinTotalValueList{};
  std::array<int64_t, kCells * kBonanzaBoards> linkCoinValueList{};
  std::vector<int64_t> cachedlinkJackpotCoins;

  // --- of a spin of the base game
  std::string fullMatchStartSymbolID;
  int fullMatchSameCount = 0, fullMatchConsecutivelyCount = 0;
  bool fullMatchLongSpining = false;
  int linkCount = 0, activatedLinkCount = 0;  // landed; shown as a step towards the link game
  bool isMysteryAmazingHit = false;
  std::vector<int> mysteryNormalIndexList, mysteryLinkIndexList;
  std::vector<OpenedMystery> openedMysterySymbolList;
  std::vector<RoutineHandle> featureYieldsList;  // mysteries that are opening
  std::array<int, kJackpotGrades> jackpotSymbolHitCounts_{};
  Ref<SoundPlayer> middleSymbolHitSound;
};
ENUM_NAMES(SlotMachine1039::Mode, Normal, Link, Bonanza)

}  // namespace slots::s1039
