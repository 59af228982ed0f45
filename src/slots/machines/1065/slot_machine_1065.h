/*
 * Holds what the machine remembers between spins and declares the steps of a round: overrides of
 * the framework's states, plus private routines for the two pick boards. The getters come in two
 * groups that report on different answers, the last spin's and the last special request's, though
 * both kinds of answer share the numbering of extras in the enum. The pot, the wheel and the
 * jackpot displays are separate components, held as references. Fields marked as shown follow the
 * screen and not the latest result.
 */
#pragma once
#include "slots/framework/machine/slot_machine.h"
#include "slots/machines/1065/multi_reel_1065.h"
#include "slots/machines/1065/pick_1065.h"

namespace slots::s1065 {

// Wilds fill a pot that starts two pick boards, each fetched with a special request. Five or more
// jackpot symbols win the jackpot of their count. Free games have sticky wild reels, on up to four
// reel sets.
class SlotMachine1065 : public SlotMachine {
  COMPONENT(SlotMachine1065, SlotMachine)
 public:
  enum class SlotMode { NONE, NORMAL, FREE, SELECT };
  using SuperPickMode = s1065::SuperPickMode;

  // Spins and special answers share one layout; 2 to 13 are the special answers'.
  enum : int {
    // Counting starts at 0, so EXTRA_SUPER_PICK is 2 and EXTRA_JACKPOT_ORI_PAY is 5. A name
    // inserted here moves the ones after it, but only up to the next name with a fixed value, so a
    // range could lose an entry without any compile error.
    EXTRA_POT_STEP,
    EXTRA_POT_TRIGGER,
    EXTRA_SUPER_PICK,
    EXTRA_JACKPOT_PICK,
    EXTRA_JACKPOT_PAY,
    EXTRA_JACKPOT_ORI_PAY,  // what the jackpot is worth after the win
    EXTRA_DOUBLE_JACKPOT_PICK,
    EXTRA_DOUBLE_JACKPOT_PAY,
    EXTRA_DOUBLE_JACKPOT_ORI_PAY,
    // Comes to 9, and the end at 13 is inclusive: five values, as many as there are jackpots from
    // MIN_JACKPOT to MAX_JACKPOT.
    EXTRA_UPGRADE_JACKPOT_PAY_INDEX_START,
    EXTRA_UPGRADE_JACKPOT_PAY_INDEX_END = 13,
    EXTRA_QUICK_HIT_NUM,
    EXTRA_FREE_WILD_INDEX,
    EXTRA_FREE_UNLOCK_REEL_NUM,
    // Comes to 17, with the end at 19 inclusive: three values, one fewer than the four reel sets
    // that a free game can have.
    EXTRA_FREE_UNLOCK_NEED_NUM_START,
    EXTRA_FREE_UNLOCK_NEED_NUM_END = 19,
  };
  // Only the jackpot popup's name equals that of its class; the free game names differ from
  // FreeStartPopup1065 and FreeEndPopup1065, so a search for the class will not find them.
  static constexpr std::string_view POPUP_JACKPOT = "JackpotPopup1065",
                                    POPUP_FREE_START = "FreeGamePopup1065",
                                    POPUP_FREE_END = "FreeResultPopup1065";
  // Each of these four strings is spelled like one of the private routines at the end of the
  // class. A rename on one side does not carry over to the other, because the compiler does not
  // compare them.
  static constexpr std::string_view REQUEST_SUPER_PICK_GAME_STATE = "RequestSuperPickGameState",
                                    REQUEST_JACKPOT_PICK_GAME_STATE = "RequestJackpotPickGameState",
                                    SUPER_PICK_GAME_STATE = "SuperPickGameState",
                                    JACKPOT_PICK_GAME_STATE = "JackpotPickGameState";
  static constexpr std::string_view ACT_SUPER_PICK = "superPick", ACT_JACKPOT_PICK = "jackpotPick";
  static constexpr std::string_view SYMBOL_SPLIT_TEXT = ",";
  static constexpr int NORMAL_REEL_GROUP_INDEX = 0, POT_TRIGGER_VALUE = 1;
  static constexpr int TRAIL_EFFECT_MAX_NUM = 15, MISTERY_SIGNAL_EFFECT_INDEX = 0;
  static constexpr int ADD_FREE_SPIN_NUM = 3, SCATTER_COLLECT_NUM = 3;
  static constexpr int BASE_SOUND_INDEX = 0, FREE_SOUND_INDEX = 1;

  SlotMachine1065();

  Ref<SuperPick1065> superPick;
  Ref<JackpotPick1065> jackpotPick;
  Ref<MultiReelFeature1065> multiReel;
  Ref<Pot1065> pot;
  Ref<FreeWheel1065> freeWheel;
  Ref<JackpotHUD1065> normalJackpotHUD, freeJackpotHUD;
  Ref<SceneObject> pickGameRoot, normalReel, freeReel, trailEffectRoot;
  Ref<MovableEffect> trailEffect;
  Ref<SceneObject> beforeBigwinEffect;
  float startSuperPickAniDuration = 1, chanegeJackpotPickAniDuration = 0.5f;
  float endSuperPickRoutineDuration = 1.5f, endPickRoutineDuration = 1;
  float endPickAniDuration = 0.5f, endSuperPickAniDuration = 0.5f;
  float freeMultiReelSetDuration = 0.5f, hitPotDuration = 1.5f;
  float singleJackpotDelay = 0.5f, multiJackpotDelay = 0.5f;
  std::string firstSetSymbolList;  // reel by reel, each from the top
  float wheelSpinSpeed = 0.6f;
  int misteryJackpotNum = 6;
  // These three defaults add up to 100, and so do the two on the next line; changing a single one
  // breaks that sum.
  int misteryBigWinPercent = 20, misteryScatterPercent = 30, misteryJackpotPercent = 50;
  int misteryPotPercent = 30, upgradePotPercent = 70;
  float misterySetBgmVolum = 0.3f;
  Ref<SoundPlayer> bgmBase, bgmPick, bgmFree;
  Ref<SoundPlayer> sfxScatterHit, sfxWildTrailStart, sfxWildTrailEnd, sfxAppearScatter;
  std::vector<Ref<SoundPlayer>> sfxAppearJackpot;
  Ref<SoundPlayer> sfxHitPot, sfxStartSuperPick, sfxEndSuperPick, sfxBeforeBigWin, sfxMistery,
      sfxContinueWheel;

  // --- of the last spin
  SlotMode GetSlotMode() const;
  int GetPotStep() const;
  int GetJackPotSymbolNum() const;
  int GetWildIndex() const;
  int GetUnlockReelNum() const;
  UnlockNeeds GetUnlockNeedNumList() const;
  // --- of the last special answer
  int GetSuperPick() const;
  // The picked value serves as the index unchanged, so both names give the same number.
  int GetSuperPickIndex() const { return GetSuperPick(); }
  int GetJackpotIndex() const;
  int GetDoubleJackpotIndex() const;
  int64_t GetJackpotWin() const;
  int64_t GetJackpotOriPay() const;
  int64_t GetDoubleJackpotPay() const;
  int64_t GetDoubleJackpotOriPay() const;
  // JackpotHUD1065::SetJackpotCoin reads a list of this type from the highest jackpot down: entry
  // 0 for jackpot 9, entry 4 for jackpot 5.
  std::vector<int64_t> GetUpgradeJackpotCoinList() const;

  std::vector<bool> GetJackpotLockList() const;  // the highest jackpot first
  // Rows count from 0 to 7, the eight wheel segments of STICKY_REEL_INFO_INDEX. Row 2 is {0, 1, 0,
  // 1, 1}, so the second, fourth and fifth reels stay wild.
  static StickyReels GetStickyReel(int row);     // none for a row that the wheel lacks
  // Takes a single line win, while the next function takes a whole spin. The two names differ in
  // the case of their first letter, so they are separate functions and not overloads.
  static bool isJackpotPay(const SpinResult::WinInfo& winInfo);
  static bool IsJackpotPay(const SpinResult& spinResult);
  void SetFree() { ShowLayout(true); }
  void SetNormal() { ShowLayout(false); }
  void SetSpinMachineReepGroup();
  void SetMainUI(bool show, bool animation);
  void AddFreeSpinCount();
  void SetBgmVolume(float value);
  void LockJackpotSymbol(bool isLock);
  void StopRepeatWinningLines(bool resetAllSymbolsVisual) override;
  void OnReelStateEnd(int reelIndex, ReelState state, Ref<BaseReel> reel);
  void OnSpecialPick(const SpecialData& specialData);
  Routine StartFreeWheelRoutine();

  using Base::GetStateBeforeEnd;
  using Base::OpenFreespinPopup;
  using Base::OpenJackpotPopup;
  using Base::OpenResultWinPopup;
  void SetupPopups() override;
  void PostInitialize(const EnterData& enterData) override;
  void ForceStop() override;
  void LoadSymbols() override;
  // An override hides the inherited functions of the same name that have other parameters. The
  // using declarations above keep those callable, here and for the three popup routines.
  std::string GetStateBeforeEnd(const StateBeforeEndFlags& flags) override;
  Routine EnterState() override;
  Routine SpinStartState() override;
  Routine SpinUpdateState() override;
  Routine SpinPreStopState() override;
  Routine SpinStopState() override;
  Routine ResultStartState() override;
  Routine ResultEndState() override;
  Routine ScatterState() override;
  Routine FreespinStartState() override;
  Routine ExtraspinState() override;
  Routine FreespinEndState() override;
  Routine OpenFreespinPopup() override;
  Routine OpenResultWinPopup() override;
  Routine OpenJackpotPopup(int jackpotGrade, int64_t winCoins) override;
  Routine HitSymbosAllBeforeRepeatWinningLines(const SpinResult& spinResult, float delay,
                                               int hitVisualIndex) override;
  Routine HitSymbolInRepeatWinningLinesForSingle(int enabledMachineIndex,
                                                 const SpinResult::WinInfo& winInfo,
                                                 PaylineIgnoreType ignore, bool isSkip, float delay,
                                                 int hitVisualIndex) override;
  Routine HitSymbolInRepeatWinningLinesForAll(int enabledMachineIndex, const SpinResult& spinResult,
                                              PaylineIgnoreType ignore, float delay,
                                              int hitVisualIndex) override;

 private:
  // Goes by the result in hand, so the answer changes when Info does and not when the layout is
  // switched.
  bool IsSpinOfReelSets() const { return Info->IsFreespinResult(); }
  // SetFree and SetNormal differ only in this flag; a change made here therefore reaches both
  // directions of the switch.
  void ShowLayout(bool isFree);
  void PlayMusic(bool isFree);
  void ShowFirstSymbols();
  void NumberJackpotSymbols();
  void PrepareWheel();
  void SetUpReelSets(bool isContinue);
  bool DrawTeaser() const;
  void OnTrailAtPot(bool isOfLastReel);
  JackpotHUD1065& ShownJackpotHUD() const;
  void HitJackpotSymbols();
  Routine WithJackpotSymbolsLit(bool paysJackpot, Routine hit);

  void RequestPick(std::string_view act);
  Routine RequestSuperPickGameState();
  Routine SuperPickGameState();
  Routine RequestJackpotPickGameState();
  Routine JackpotPickGameState();
  Routine OpenJackpotBoard(SuperPickMode mode);
  // The last two arguments are the same kind of pair as EXTRA_JACKPOT_PAY and
  // EXTRA_JACKPOT_ORI_PAY: the win, then the jackpot's worth after it. Both are int64_t, so
  // swapping them would still compile.
  Routine ShowPickedJackpot(int jackpot, int64_t pay, int64_t valueAfter);

  EffectPool trailEffectPool;
  // Kept apart from GetPotStep, which tells the last spin's step: the two can differ while that
  // spin is still being played out.
  int exPotStep = 0;             // as shown
  int exFreeSpinTotalCount = 0;  // as shown
  // JackpotSymbol1065::NumberAll and PlayRising go on from the number they are handed and advance
  // it. A count left at 6 from an earlier spin would make the next jackpot symbol show 7.
  int jackpotCount = 0, jackpotSoundIdx = 0, scatterNum = 0;
  bool afterEnterFreeSpin = false;    // the spin that filled the pot has won free spins too
  bool isContineJackpotPick = false;  // the first board was played on an earlier visit
};

}  // namespace slots::s1065
