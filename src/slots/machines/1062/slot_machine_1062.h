/*
 * Declares a slot machine that lays modes over the states of the base machine: a normal game, two
 * kinds of free game and four mini games. slotMode decides which feature's wins are counted and
 * which result is played, while exSlotMode remembers the game beneath a mini game, so that its
 * grid can still be read. Symbols, pays and flags come from the extras of the last spin, and the
 * readers choose the base or the free grid by mode, so the mode has to be right before they are
 * called. Coins that a grid holds back are paid in the result end state, after the opened game is
 * over.
 */
#pragma once
#include "slots/framework/machine/slot_machine.h"
#include "slots/framework/ui/jackpot_hud.h"
#include "slots/machines/1062/link_candies_1062.h"

namespace slots::s1062 {

// Candies pop one after the other after each spin. Some open a free game or a mini game; when that
// has ended, the grid is rebuilt from the extras, the rest of it pops, and all of it pays together.
class SlotMachine1062 : public SlotMachine {
  COMPONENT(SlotMachine1062, SlotMachine)
 public:
  using Symbols = std::vector<Ref<Symbol>>;

  // The candies of a grid in the order in which they pop, and how far they have. Jackpot and free
  // candies only turn gold at first, and pop in a second walk.
  struct PopOrder {
    // The first list is the main walk; the second holds the candies that pop after having turned
    // gold.
    Symbols popCandySymbolList, afterPopCandySymbolList;
    // -1 stands before the first candy, since 0 is already a position in the list.
    int popCandySymbolIndex = -1, afterPopCandySymbolIndex = -1;
  };

  // The constructor registers the mini game states under these names, and NextState is called with
  // them.
  static constexpr std::string_view MINI_GAME_START_STATE = "StartMiniGameState",
                                    MINI_GAME_END_STATE = "EndMiniGameState",
                                    MINI_GAME_RESULT_STATE = "ResultMiniGameState";
  static constexpr std::string_view POPUP_FREE_START = "Pop_FreeGame",
                                    POPUP_FREE_END = "Pop_Result_Free",
                                    POPUP_RETRIGGER = "Pop_FreeRetrigger",
                                    POPUP_JACKPOT = "Pop_Jackpot",
                                    POPUP_MINIGAME_SPIN_MATCH = "Pop_MG01",
                                    POPUP_MINIGAME_COLLECT_WIN = "Pop_MG02",
                                    POPUP_MINIGAME_UPGRADE_WIN = "Pop_MG03",
                                    POPUP_MINIGAME_MAJOR_WIN = "Pop_MG04",
                                    POPUP_MINIGAME_END = "Pop_Result_MG",
                                    POPUP_DOUBLE_UP = "Pop_Double";
  // The ranges include both ends. The four kinds divide 21 to 40 without gap or overlap, so "27"
  // is a candy and a free candy but no jackpot. A new candy id has to fit into one kind and into
  // the whole range.
  static constexpr IdRange CANDY_SYMBOL_ID_LIST{21, 40}, JACKPOT_SYMBOL_ID_LIST{21, 25},
      FREE_GAME_SYMBOL_ID_LIST{26, 28}, MINI_GAME_SYMBOL_ID_LIST{29, 32},
      DIRECT_PAY_SYMBOL_ID_LIST{33, 40};
  // The spin match id is also the first of the mini game range, so IsMiniGameSymbol holds for it
  // as well.
  static constexpr std::string_view FREE_SYMBOL_1_ID = "26", FREE_SYMBOL_2_ID = "27",
                                    FREE_SYMBOL_3_ID = "28", SPIN_MATCH_SYMBOL_ID = "29",
                                    WILD_SYMBOL_ID = "12", SCATTER_SYMBOL_ID = "13";
  // The second number is the size given to the pool of trail effects in PostInitialize.
  static constexpr int SCATTER_COLLECT_NUM = 3, POT_TRAIL_EFFECT_MAX_NUM = 15;
  // Positions within JACKPOT_SYMBOL_ID_LIST counted from 0, as GetJackpotGrade gives them: 25 is 4
  // and 24 is 3.
  static constexpr int MINI_JACKPOT_INDEX = 4, MINOR_JACKPOT_INDEX = 3;
  static constexpr std::string_view MINI_JACKPOT_TRIGGER = "Mini", MINOR_JACKPOT_TRIGGER = "Minor",
                                    JACKPOT_WIN_TRIGGER = "Win", JACKPOT_IDLE_TRIGGER = "Idle";
  static constexpr int MISTERY_SIGNAL_EFFECT_INDEX = 0;
  // Each mode shows the lines of its own kind of pay only.
  static constexpr PaylineIgnoreType BASE_IGNORE_PAYLINE_TYPE{30},
      SCATTER_FREE_IGNORE_PAYLINE_TYPE{30}, CANDY_FREE_IGNORE_PAYLINE_TYPE{29},
      MINI_GAME_IGNORE_PAYLINE_TYPE{3};

  SlotMachine1062();

  Ref<BackgroundControl1062> backgroundControl;
  Ref<SpinMatch1062> spinMatchMiniGame;
  Ref<CollectWin1062> collectWinMiniGame;
  Ref<UpgradeWin1062> upgradeWinMiniGame;
  Ref<MajorWin1062> majorWinMiniGame;
  Ref<ReelStripFeed> feed;
  Ref<BenefitJackpotHUD> benefitJackpotHUD;
  Ref<JackpotHUD> jackpotHUD;
  Ref<Animator> jackpotHudAnimator;
  std::vector<Ref<Animator>> jackpotAnimator;  // by grade
  Ref<SceneObject> potTrailEffectRoot, changeModeEffect;
  Ref<MovableEffect> potTrailEffect;
  Ref<SpriteRenderer> dimmedPanel;
  std::string defaultStrip;
  // Chances out of 100. HitBigwin draws against beforeBigWinDelayPercent for its prelude.
  int fakePotPercent = 2, beforeBigWinDelayPercent = 30, potUpgradePercent = 50;
  float dimmedPanelAlpha = 0.6f, dimmedPanelFadeTime = 0.2f;
  float popCandyDelay = 0.4f, afterPopCandyDelay = 0.3f, jackpotPopupDealy = 0.5f;
  float miniGamePopupDelay = 0.5f, miniGameSetDelay = 0.5f, miniGameContinueDelay = 0.5f;
  // In seconds. setCandyDPDelay is the wait after the opened candy has been shown, and
  // beforeBigWinDelay is how long the prelude of a big win stays up.
  float setCandyDPDelay = 0.5f, fakePotDelay = 1, beforeBigWinDelay = 1;
  float setMisteryReelDelay = 1, setAfterMisteryReelDelay = 0.5f;
  float beforeChangeModeEffectDuration = 0.5f, afterChangeModeEffectDuration = 0.5f;
  float setFreeBackgroundDelay = 0.2f, linkMiniGameEndDelay = 0.5f, freeMiniGameEndDelay = 0.5f;
  Ref<SoundPlayer> introSFX, candyAppearSFX, candyPopSFX, candyGoldPopSFX, wildTrailSFX,
      wildTrailEndSFX, miniGameAppearSFX, candyResultSFX, changeGoldCandySFX, beforeBigWinSFX,
      changeSceneEffectSFX, freePopupOpenSFX, candyFreePopupOpenSFX, scatterHit;
  std::vector<Ref<SoundPlayer>> scatterAppearSFX, candyPotSFX;

  // --- run-time state
  SlotMode slotMode = SlotMode::Normal;
  SlotMode exSlotMode = SlotMode::Normal;  // to return to
  std::shared_ptr<SlotMachineInfo1062> info1062;
  int currentBaseCandyIndex = -1, currentFreeCandyIndex = -1;  // the cells whose features run
  int exFreespinCurrentCount = 0, exFreespinTotalCount = 0;    // as the player has been told
  // Holds the pay back: while it is true, ResultEndState doesn't pay the grid and marks the total
  // win as stacked.
  bool isRemainCandy = false;
  bool isEndMiniGame = false;  // the next result end presents the return
  // Set in SpinStopState and kept until LeaveAfterGrid consumes them, so that the end of a free
  // game can wait until the grid has been paid.
  bool isCandyFreeEnd = false, isScatterFreeEnd = false;
  // The step shown by the background's pot. It is read from the extras on entry and goes back to 0
  // after a mistery spin.
  int potStep = 0;

  // --- modes
  static bool IsMiniGame(SlotMode mode, bool includeFree = false) {
    // Relies on the order of SlotMode: whatever stands at or after SpinMatch counts as a mini
    // game. A new mode has to be placed in the enum with this and IsLinkGame in mind.
    return mode >= (includeFree ? SlotMode::Free : SlotMode::SpinMatch);
  }
  static bool IsFreeGame(SlotMode mode) {
    return mode == SlotMode::Free || mode == SlotMode::Scatter;
  }
  bool IsNowFreeGame() const { return IsFreeGame(slotMode); }
  // Counts the Free mode as well, unlike IsMiniGame with its default. In Free, both this and
  // IsNowFreeGame are true.
  bool isNowMiniGame() const { return IsMiniGame(slotMode, true); }
  static SlotMode GetSlotMode(int64_t code);
  // Depends on the extras of the last spin, so the answer changes as soon as a new result is in.
  SlotMode GetNextSlotMode() const { return GetSlotMode(Extra(EXTRA_NEXT_GAME_MODE)); }
  // Sets the mode alone and leaves exSlotMode as it was, as needed on entry, where there is no
  // earlier mode to keep.
  void SetSlotMode(int64_t code) { slotMode = GetSlotMode(code); }
  // Steps to the next mode and remembers the one just left: from Scatter with SpinMatch next,
  // slotMode becomes SpinMatch and exSlotMode Scatter. A second call without a new result would
  // overwrite exSlotMode with the mini game itself.
  void SetSlotMode() { exSlotMode = std::exchange(slotMode, GetNextSlotMode()); }
  void SetExSlotMode();
  bool CheckStartMiniGame() const;
  bool CheckEndMiniGame() const;
  void SetReelGroup();
  void SetReelStrip(const std::vector<std::string>& reels);
  void SetIgnorePayline();
  void ReelInitialize();
  std::string_view GetMiniGamePopupName() const;
  void SetMiniGameWinPanel(int64_t win, float duration);
  Routine OpenDoubleUpPopup();

  // --- extras. Unless one is forced, the grid is that of the mode, or of the mode to return to.
  std::vector<std::string> GetSymbolIDList(bool forceBase = false, bool forceFree = false) const;
  std::vector<int64_t> GetCandySymbolPayList(bool forceBase = false, bool forceFree = false) const;
  int64_t GetCandySymbolPay(int index) const;  // 0 for a cell outside of the grid
  int64_t GetCandySymbolPay(int reelIndex, int row) const;
  int64_t GetCandySymbolPay(Ref<Symbol> symbol) const;
  int64_t GetCandySymbolAllPay() const;
  // Despite its name it reads the base grid's pays in any mode.
  int64_t GetCadnyFreeTotalPay(int index) const;
  int64_t GetExTotalFreeCoin() const;
  int GetCandySymbolFreeNum(std::string_view symbolId) const;
  std::vector<std::string> GetLinkSymbolList() const;
  std::vector<int64_t> GetLinkPayList() const;
  // The pays lie one after the other by reel, so reel 2 is read two places after the start. An
  // index without an extra gives 0.
  int64_t GetLinkPay(int reelIndex) const { return Extra(EXTRA_LINK_PAY_INDEX_START + reelIndex); }
  int GetCurrentCandyIndex() const;
  // The fallback is -1 because 0 is a real cell; the same goes for the free grid below.
  int GetBaseCurrentCandyIndex() const { return Count(EXTRA_BASE_CURRENT_CANDY_SYMBOL_INDEX, -1); }
  int GetFreeCurrentCandyIndex() const { return Count(EXTRA_FREE_CURRENT_CANDY_SYMBOL_INDEX, -1); }
  int GetPotStep() const { return Count(EXTRA_POT_STEP); }
  // Only the value 1 counts; a missing extra reads as 0 and so means no.
  bool IsMistery() const { return Extra(EXTRA_MISTERY_FLAG) == 1; }
  int GetSpinMatchLeftSpinNum() const { return Count(EXTRA_SPIN_MATCH_LEFT_SPIN); }
  void SetMiniGamePay();

  // --- wins of the last spin
  int64_t GetTotalWinCoin(int featureId) const;
  // Line pays of the present mode, without jackpots; 0 in a mini game.
  int64_t GetLineTotalWinCoin() const;
  int64_t GetSpinMatchFeatureTotalWinCoin() const {
    return GetTotalWinCoin(SPIN_MATCH_PAY_FEATURE_ID);
  }
  int64_t GetCadnyFreeFeatureTotalWinCoin() const {
    return GetTotalWinCoin(CANDY_FREE_PAY_FEATURE_ID);
  }
  // Call it once the reels of the grid are back, as it uses the present columns and rows.
  void SetBasePaylinePos();

  // --- the grid
  static bool IsCandySymbol(std::string_view id) { return CANDY_SYMBOL_ID_LIST.Contains(id); }
  static bool IsJackpotSymbol(std::string_view id) { return JACKPOT_SYMBOL_ID_LIST.Contains(id); }
  static bool IsFreeSymbol(std::string_view id) { return FREE_GAME_SYMBOL_ID_LIST.Contains(id); }
  static bool IsMiniGameSymbol(std::string_view id) {
    return MINI_GAME_SYMBOL_ID_LIST.Contains(id);
  }
  static bool IsDirectPaySymbol(std::string_view id) {
    return DIRECT_PAY_SYMBOL_ID_LIST.Contains(id);
  }
  static bool IsNormalSymbol(std::string_view id) { return NORMAL_SYMBOL_ID_LIST.Contains(id); }
  static bool IsScatterSymbol(std::string_view id) { return id == SCATTER_SYMBOL_ID; }
  static bool IsSpinMatchSymbol(std::string_view id) { return id == SPIN_MATCH_SYMBOL_ID; }
  // The grade is the position in the range counted from 0: 21 gives 0 and 25 gives 4.
  static int GetJackpotGrade(std::string_view id) { return JACKPOT_SYMBOL_ID_LIST.IndexOf(id); }

  Symbols GetCandySymbolList() const;
  bool IsCandySymbolOnReel() const { return !GetCandySymbolList().empty(); }
  bool IsMiniGameCandySymbolOnReel() const;
  int GetScatterSymbolCount() const;
  int GetSymbolIndex(Ref<Symbol> symbol) const;  // its cell; -1: not on the grid
  bool IsCurrentCandy(Ref<Symbol> symbol) const;
  // Differs from the method above in the case of its first letter too, so the two are separate
  // names and not overloads.
  bool isCurrentCandy(int reelIndex, int row) const;
  bool IsAfterCandySymbol(Ref<Symbol> symbol) const;

  // A mini game reads the order of the grid that opened it, and can't change it.
  const Symbols& GetPopCandySymbolList() const { return Order().popCandySymbolList; }
  // The reference belongs to the grid in use at the time of the call. After a change of mode a new
  // call may give the other grid's list, so don't keep it across one.
  const Symbols& GetAfterPopCandySymbolList() const { return Order().afterPopCandySymbolList; }
  int GetPopCandySymbolIndex() const { return Order().popCandySymbolIndex; }
  int GetAfterPopCandySymbolIndex() const { return Order().afterPopCandySymbolIndex; }
  void SetPopCandySymboliList(Symbols list);
  void SetAfterPopCandySymbolList(Symbols list);
  void SetPopCandySymbolIndex(int index);
  void SetAfterPopCandySymbolIndex(int index);

  void MakePopCandySymbolList();
  void MakeContinuePopCandySymbolIndex();
  void ClearCandySymbolData();
  void SetExSymbol(bool exScatter);
  void SetCandySymbol();
  void LockVisualCandySymbol();
  void HitCandySymbol();
  Routine CandyPopRoutine();
  void ShowPotTrailEffect(Vec3 start, bool isLast);
  void ShowJackpotEffect(int grade);
  void HideJackpotEffect(int grade);

  // --- overrides
  using Base::GetStateBeforeEnd;
  using Base::HitBigwin;
  using Base::OpenExtraSpinPopup;
  using Base::OpenFreespinPopup;
  using Base::OpenResultWinPopup;
  void DispatchWinCoins(int64_t coins, float duration, WinGrade grade, bool coinInit) override;
  void DispatchTotalWinCoins(int64_t coins, float duration) override;
  Routine EnterState() override;
  Routine IdleState() override;
  Routine SpinStartState() override;
  Routine SpinUpdateState() override;
  Routine SpinStopState() override;
  Routine ResultStartState() override;
  Routine ResultEndState() override;
  Routine HitState() override;
  Routine HitBigwin(WinGrade winGrade, int64_t winCoins, int64_t totalWinCoins,
                    bool hitSymbols) override;
  Routine HitJackpotState() override;
  Routine ScatterState() override;
  Routine FreespinStartState() override;
  Routine OpenFreespinPopup() override;
  Routine FreespinEndState() override;
  Routine OpenResultWinPopup() override;
  Routine ExtraspinState() override;
  Routine OpenExtraSpinPopup() override;
  Routine LinkRespinStartState() override;
  Routine LinkRespinEndState() override;
  Routine HitSymbolInRepeatWinningLinesForSingle(int enabledMachineIndex,
                                                 const SpinResult::WinInfo& winInfo,
                                                 PaylineIgnoreType ignore, bool isSkip, float delay,
                                                 int hitVisualIndex) override;
  Routine HitSymbols(float delayTime) override;
  std::string GetStateBeforeEnd() override;
  void PostInitialize(const EnterData& enterData) override;
  void ReelStripJumpToStartIndex(const EnterData& enterData) override;
  void SetupPopups() override;

 private:
  // An index that isn't valid reads as 0, which makes absent flags count as unset. Where 0 has a
  // meaning of its own, use Count with a fallback.
  int64_t Extra(int index) const {
    return Info->IsValidExtra(index) ? Info->GetExtraValue(index) : 0;
  }
  int Count(int index, int fallback = 0) const;
  std::vector<int64_t> ExtraRange(int start, int end) const;
  bool UsesFreeGrid(bool forceBase = false, bool forceFree = false) const;
  // During a mini game this is the candy of the grid beneath it. It is -1 once PayGrid has paid
  // that grid.
  int OpenedCandyIndex() const {
    return UsesFreeGrid() ? currentFreeCandyIndex : currentBaseCandyIndex;
  }
  // Chooses by the same rule as the readers of the extras, so the symbols, their pays and the
  // order of popping belong to the same grid.
  const PopOrder& Order() const { return UsesFreeGrid() ? freeOrder : baseOrder; }
  PopOrder* WritableOrder();
  Ref<MiniGame1062> CurrentMiniGame() const;  // none outside of them
  // Like IsMiniGame it relies on the enum's order: CollectWin and what follows it, but not
  // SpinMatch.
  bool IsLinkGame() const { return slotMode >= SlotMode::CollectWin; }
  int64_t GetFeatureWin() const;  // of the running feature, as its candy has it
  int64_t GetJackpotsDue(int featureId) const;

  void RestoreExSlotMode();
  Routine ContinueMiniGameRoutine();
  int64_t GetResumedSpinMatchCoins() const;
  Routine StartMiniGameState();
  Routine SetMiniGame();
  Routine ResultMiniGameState();
  Routine EndMiniGameState();
  Routine ShowMajorWin(int64_t win);
  Routine OpenMiniGameEndPopup(int64_t win);
  Routine OpenRetriggerPopup(int count);
  Routine ReturnToExSlotMode();
  Routine PlayResultOfMode();
  Routine HitByGrade(int64_t win, int64_t totalWin);
  Routine ShowOpenedCandy();
  // Expects candy and line pays already added together. It resets the index of the opened candy,
  // so ShowOpenedCandy has to come first.
  Routine PayGrid(int64_t gridTotal);
  // True means that the next state has been chosen and the caller has to return without the base's
  // result end. Call it after PayGrid, as it may leave the grid for good.
  bool LeaveAfterGrid(int64_t gridTotal);
  void BeginScatterGame();

  void ShowCandyStates();
  void SaveBufferSymbols();
  void RestoreBufferSymbols();
  Routine PopJackpotCandy(Ref<Symbol> candy);
  void OnReelStateEnd(int reelIndex, ReelState state, Ref<BaseReel> reel);
  void AnnounceSymbols(int reelIndex, const BaseReel& reel);
  void OnPotTrailArrived(bool isLast);
  Routine TeasePot();

  // Kept apart so that the spins of a free game don't overwrite the walk of the base grid that
  // opened it.
  PopOrder baseOrder, freeOrder;
  std::vector<std::string> upSaveSymbolList, downSaveSymbolList;  // buffer symbols, by reel
  int scatterNum = 0;
  EffectPool potTrailEffectPool;
};

}  // namespace slots::s1062
