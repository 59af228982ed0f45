/*
 * Declares the machine: its constants, the parts that content fills in, the questions put to the
 * last answer, and the state routines that override the framework's. Two sources of truth run side
 * by side: Info's extras tell what the server last said, while fields such as currentSlotType and
 * currentMiniSlotIndex tell how far the machine has got in showing it. The states move the fields
 * after the answer. The machine also hands the diamond jackpot amounts to their display, which
 * reads them through JackpotCoins.
 */
#pragma once
#include "engine/ui/describable.h"
#include "slots/framework/machine/slot_machine.h"
#include "slots/framework/ui/jackpot_hud.h"
#include "slots/framework/ui/popups/popup_system.h"
#include "slots/machines/1051/mini_slot_feature_1051.h"

namespace slots::s1051 {

// Five reels with a mini slot above each. Diamonds win spins on the mini slot of their reel, which
// the server deals as respins. Free games fill a gauge; the tenth is played at the average bet.
class SlotMachine1051 : public SlotMachine,
                        public JackpotHUD::IJackpotCoinsDelegate,
                        public Describable {
  COMPONENT(SlotMachine1051, SlotMachine)
 public:
  // Null stands for no type set yet, so the first real type always counts as a change and starts
  // its music.
  enum class SlotType { Null, Normal, MiniSlot, Freespin };

  // Counts the diamonds of a reel, and then the spins of its mini slot.
  struct TopDiamond {
    RECORD(TopDiamond)
    bool isFocus = false;  // its mini slot is played in this feature
    // The total is hidden while diamonds are counted and shown for spins, and Describe tells the
    // two uses apart by that.
    Ref<Text> count, totalCount;
    Ref<SceneObject> pluralExpression;
    Ref<Animator> animator;
    Ref<SceneObject> dim;  // its mini slot has finished
  };

  // Each name serves both to cache the popup and to open it, so the two must agree.
  static constexpr std::string_view POPUP_MINISLOT_START = "MiniSlotStartPopup1051",
                                    POPUP_MINISLOT_RESULT = "MiniSlotResultPopup1051",
                                    POPUP_FREESPIN_START = "FreeSpinStartPopup1051",
                                    POPUP_SUPER_FREESPIN_START = "SuperFreeSpinStartPopup1051",
                                    POPUP_FREESPIN_RETRIGGER = "FreeSpinRetriggerPopup1051",
                                    POPUP_FREESPIN_RESULT = "FreeSpinResultPopup1051",
                                    POPUP_RAPID_JACKPOT = "RapidJackpotPopup1051",
                                    POPUP_DIAMOND_JACKPOT = "DiamondJackpotPopup1051";
  // The constructor registers the routines under these names.
  static constexpr std::string_view MINISLOT_FEATURE_START_STATE = "MiniSlotFeatureStartState",
                                    MINISLOT_FEATURE_END_STATE = "MiniSlotFeatureEndState";
  // Positions for SelectJukeBox on the win sound player.
  static constexpr int INDEX_JUKEBOX_TYPE_A = 0, INDEX_JUKEBOX_TYPE_C = 1;  // base, features
  // Compared with Symbol::id as text. Diamonds have no id here because they are marked by isExtra.
  static constexpr std::string_view SCATTER_SYMBOL_ID = "11", BUCKS_SYMBOL_ID = "13",
                                    WILDBUCKS_SYMBOL_ID = "14";
  // The hit counts decide how long a landing symbol is still worth a sound; see IsChanceHit.
  static constexpr int BUCKS_HIT_COUNT = 5, DIAMOND_HIT_COUNT = 3, MINISLOT_COUNT = 5;
  // Positions in the answer's extras. From 2 there is room for five values before 7, and the
  // jackpot amounts take up to five places from 9, so 9 to 13. A new extra must stay clear of
  // these ranges.
  static constexpr int EXTRA_SUPER_BONUS_GAGE_INDEX = 0, EXTRA_CURRENT_MINISLOT_INDEX = 1,
                       EXTRA_MINISLOT_SPIN_COUNT_INDEX = 2, EXTRA_SUPER_BONUS_UNLOCK = 7,
                       EXTRA_SUPER_BONUS_AVERAGE_BET = 8, EXTRA_DIA_JACKPOT_COIN_INDEX = 9;
  // The gauge must equal this exactly for free spins to be super; 9 is still an ordinary feature.
  static constexpr int SUPER_FREESPIN_GAGE = 10;
  static constexpr std::string_view LAYER_DEFAULT = DEFAULT_LAYER;
  static constexpr std::string_view ANIM_CLIPNAME_HIT = "Hit", ANIM_CLIPNAME_FOCUSOUT = "FocusOut";
  static constexpr std::string_view ANIM_TRIGGER_NORMAL = "Normal",
                                    ANIM_TRIGGER_MINISLOT = "MiniSlot",
                                    ANIM_TRIGGER_MINISLOT_NOT_INTRO = "MiniSlotNotIntro",
                                    ANIM_TRIGGER_FREESPIN_MINISLOT = "FreeSpinMiniSlot",
                                    ANIM_TRIGGER_FREESPIN = "FreeSpin", ANIM_TRIGGER_IDLE = "Idle",
                                    ANIM_TRIGGER_APPEAR = "Appear", ANIM_TRIGGER_HIT = "Hit",
                                    ANIM_TRIGGER_COUNTON = "CountOn",
                                    ANIM_TRIGGER_COUNTOFF = "CountOff",
                                    ANIM_TRIGGER_SPINCOUNT = "SpinCount",
                                    ANIM_TRIGGER_ADDSPIN = "AddSpin",
                                    ANIM_TRIGGER_COLLECT = "Collect",
                                    ANIM_TRIGGER_UNLOCK = "Unlock", ANIM_INTEGER_GAGE = "Gage",
                                    ANIM_INTEGER_GRADE = "Grade";

  SlotMachine1051();

  // Used without a null check from OnSlotMachineAwake on, so content has to set it.
  Ref<MiniSlotFeature1051> miniSlotFeature;
  // OnSlotMachineStart attaches to its two events without a null check.
  Ref<ReelEffect> reelEffect;
  Ref<Animator> backgroundAnimator, reelGroupAnimator, uiAnimator, superBonusAnimator,
      rapidJackpotAnimator, superBonusUnlockEffect;
  // Whether superBonusLockView is active doubles as the remembered lock state, so switching it
  // elsewhere would upset the next comparison.
  Ref<SceneObject> freeGameReelBackground, superBonusLockView, superBonusCoinIntro;
  Ref<SceneObject> superBonusGage;  // its children are the lights
  Ref<JackpotHUD> topDiaJackpotHUD;
  Ref<Text> countValue, countTotalValue;  // of the free spins
  // In the order of the reels; Describe numbers them from 1.
  std::vector<TopDiamond> topDiamondList;
  std::vector<Ref<SceneObject>> diamondsTrailTransformList;  // per reel; children from the top row
  // By grade, in the order of Info's benefitRangeList. An empty entry is skipped.
  std::vector<Ref<Text>> unlockValueList;
  float topDiamondDelay = 0, diamondTrailTermDelay = 0, topDiamondCountDelay = 0;
  float miniSlotStartEffectDelay = 0, miniSlotEndEffectDelay = 0;
  float freeSpinEnterDelay = 0, freeSpinStartVoiceDelay = 0, freeSpinEndDelay = 0;
  Ref<SoundPlayer> bgmNormal, bgmFreeGame, bgmMiniSlot, sfxIntro, sfxScatterBell, sfxBucksAppear,
      sfxBucksWin, sfxDiamondAppear, sfxDiamondWin, sfxDiamondTrailStart, sfxDiamondTrailEnd,
      sfxLongSpin, sfxReelStop, sfxRapidJackpotBell, sfxMiniSlotJackpotBell, sfxLockSound,
      sfxUnlockSound, sfxMiniSlotLeverPull, sfxSuperBonusCoinIntro, sfxFreeSpinStartVoice;
  std::vector<Ref<SoundPlayer>> sfxMiniSlotSpinList;

  // Change these through SetupCurrentSlotType, which also switches the jukebox and the music.
  SlotType currentSlotType = SlotType::Null, previousSlotType = SlotType::Null;
  // The amount that the mini slots' result popup shows.
  int64_t miniSlotFeatureWinCoin = 0;
  bool isPopupClose = false;  // set by the mini slots' start popup

  // --- what the last answer says; missing extras read as 0
  int64_t ExtraCurrentMiniSlotIndex() const { return Extra(EXTRA_CURRENT_MINISLOT_INDEX); }
  // 1 to 5 names the mini slot in play. Both 0, which a missing extra also gives, and -1 for the
  // last spin are outside, so code that must include the last spin asks IsMiniSlotLastSpin as
  // well.
  bool IsMiniSlotFeature() const {
    return ExtraCurrentMiniSlotIndex() >= 1 && ExtraCurrentMiniSlotIndex() <= MINISLOT_COUNT;
  }
  bool IsMiniSlotLastSpin() const { return ExtraCurrentMiniSlotIndex() == -1; }
  bool IsSuperFreeSpin() const { return Gage() == SUPER_FREESPIN_GAGE; }
  // A bet equal to the unlock bet is already unlocked.
  bool IsSuperBonusLock() const { return GetCurrentTotalBet() < SuperBonusUnlockBet(); }
  int64_t AverageBet() const { return Extra(EXTRA_SUPER_BONUS_AVERAGE_BET); }
  // Needs both: a full gauge without an average bet is a super free spin feature to the popups,
  // but leaves the bet alone.
  bool IsSuperBonus() const { return AverageBet() >= 1 && IsSuperFreeSpin(); }
  bool IsFreespin() const { return Info->IsFreespin; }
  // May be null, so check it before use.
  MiniSlotFeature1051::MiniSlot* CurrentMiniSlot() const {
    return miniSlotFeature->currentMiniSlot;
  }
  // Holds for the whole spin once the last reel has slowed down; before that the count is still
  // growing.
  bool IsBucksWin() const;
  bool IsChanceHit(int reelIndex, int total,
                   int hitCount) const;  // the later reels may complete it

  // --- for content
  void OnStateChangeEnableSpinButtonHandler(const std::string& state);
  // Called by the reel effect, to which OnSlotMachineStart attaches it.
  void OnReelEffectAppear(int presetIndex, int reelIndex, Ref<BaseReel> reel);
  void OnReelEffectDisappearDetail(int presetIndex, int reelIndex, Ref<SceneObject> effect);
  void PlayReelStopSound();
  // Asks for the bet that unlocks the super bonus; outside the idle state it does nothing.
  void ChangeTotalBetForUnlock();

  // --- for the mini slots
  void OverrideReelGroup(Ref<ReelGroup> group, bool setActive);
  void ClearReelGroup();
  void ChangeSymbolsWithCurrentReelStripIndex();
  void StopRepeatWinningLinesReelGroup() { StopRepeatWinningLines(true); }
  void ActiveDimTopDiamond(int index);
  void DeactiveDimTopDiamond();
  void TopDiamondCountOff(bool resetFocus);

  // --- the diamond jackpots
  const std::vector<int64_t>& JackpotCoins() override { return jackpotCoins_; }
  // Replaces the whole list, whatever its length; UpdateJackpotCoin makes it longer again when a
  // higher grade is asked for.
  void SetJackpotCoins(std::vector<int64_t> coins) { jackpotCoins_ = std::move(coins); }
  void UpdateJackpotCoinsWhenBetChanged() override;
  // Copies one amount into the list that the display reads. Which amounts it copies from depends
  // on isCalcDiaJackpotCoins.
  void UpdateJackpotCoin(int index) override;

  // --- the framework
  void OnSlotMachineAwake() override;
  void OnSlotMachineStart() override;
  void Describe(Description& out) override;
  void SetupPopups() override;
  void DispatchTotalWinCoins(int64_t coins, float duration) override;
  using Base::GetStateBeforeEnd, Base::HitJackpot, Base::OpenExtraSpinPopup,
      Base::OpenFreespinPopup, Base::OpenResultWinPopup, Base::StartSpin;
  // A declaration here hides base overloads of the same name; the using-declaration above keeps
  // them callable.
  void StartSpin() override;
  // An answer that TakeSpinAnswer turns down changes nothing, and the state stays as it is.
  void StopSpin(const SpinData& spinData) override;

  Routine EnterState() override;
  Routine IdleState() override;
  Routine SpinStartState() override;
  Routine SpinPreStopState() override;
  Routine SpinEndState() override;
  Routine ResultStartState() override;
  Routine ResultEndState() override;
  Routine HitState() override;
  Routine HitJackpotState() override;
  Routine HitJackpot(int jackpotGrade, int64_t winCoins, int64_t totalWinCoins,
                     bool dispatchWinCoins, bool hitSymbols) override;
  Routine HitSymbols(float delayTime) override;
  Routine RepeatWinningLines(int enabledMachineIndex, const SpinResult& spinResult,
                             WinningLinesRepeatType repeat, PaylineIgnoreType ignore) override;
  Routine ScatterState() override;
  Routine FreespinStartState() override;
  Routine FreespinEndState() override;
  Routine RespinStartState() override;
  Routine RespinEndState() override;
  // Opens the super or the ordinary start popup, depending on whether the gauge stands at 10.
  Routine OpenFreespinPopup() override;
  // The framework's two general popup hooks lead to the machine's own free spin popups.
  Routine OpenExtraSpinPopup() override { return OpenFreeSpinRetriggerPopup(); }
  Routine OpenResultWinPopup() override { return OpenFreeSpinResultPopup(); }
  std::string GetStateBeforeEnd() override;

 private:
  // Checks before reading, so a shorter list of extras is no error. The 0 then means no mini slot,
  // an empty gauge, no average bet, or the first bet as the unlock bet.
  int64_t Extra(int index) const {
    return Info->IsValidExtra(index) ? Info->GetExtraValue(index) : 0;
  }
  int64_t Gage() const { return Extra(EXTRA_SUPER_BONUS_GAGE_INDEX); }
  int64_t SuperBonusUnlockBet() const;
  // Tells what the machine is showing, while IsMiniSlotFeature tells what the last answer says.
  // They differ between taking an answer and the next SetupCurrentSlotType.
  bool IsInMiniSlot() const { return currentSlotType == SlotType::MiniSlot; }

  // --- slot types, sounds and the control bar
  void SetupCurrentSlotType(SlotType type);
  // True asks for the features' jukebox whatever the slot type; false chooses by the type.
  void SwitchJukebox(bool isJackpot);
  void PlayBGM();
  // Acts just when free spins wait behind the mini slots. The bar goes on ignoring the reel mode
  // event until UnlockBottomUI.
  void LockBottonUI();
  void UnlockBottomUI();
  // Start reacts to the bounce and End to the slowdown; other reel states pass through both
  // unused.
  void OnMainReelStateStart(int reelIndex, ReelState state, Ref<BaseReel> reel);
  void OnMainReelStateEnd(int reelIndex, ReelState state, Ref<BaseReel> reel);
  Routine StopLongSpinSound(float delay);

  // --- looks
  // Reel by reel; in reverse each from its top row.
  void ActionLoopMainSymbols(const std::function<void(SymbolPosition, Symbol&)>& action,
                             bool reverse = false);
  // Undoes the look that OnReelEffectAppear gives to the scatters.
  void ResetScatterSymbolVisual();
  void AddSubstituteVisualOfMainSymbols(SymbolVisualType target, SymbolVisualType shown,
                                        std::string_view id);
  void RemoveSubstituteVisualOfMainSymbols(SymbolVisualType target, std::string_view id);
  void HitAllWins(const SpinResult& spinResult, PaylineIgnoreType ignore, bool isBucksLook);
  static void SetTriggerAnimators(std::string_view trigger,
                                  std::initializer_list<Ref<Animator>> animators);

  // --- the super bonus and free spins
  void SetupSuperBonusGage();
  // Pass true on entry, which leaves out the unlock effect.
  void UpdateSuperBonusLockView(bool isStart);
  // Pass true to play the collect animation along with the lights. It lights but never puts out.
  void CollectSuperBonus(bool isTrigger);
  void ResetSuperBonusGage();
  // Does nothing outside the super bonus, so it can be called without asking first.
  // ResetSuperBonusAverageBet undoes it.
  void SetSuperBonusAverageBet();
  void ResetSuperBonusAverageBet();
  void SetupUnlockTextValue();
  void SetTextFreeSpinCount();
  void SetTextFreeSpinTotalCount();
  Routine PlayFreeSpinEffect();
  Routine PlayFreeSpinStartVoice();
  Routine PlaySuperBonusIntro();

  void InitDiaJackpotCoins();
  std::vector<int64_t> GetExtraDiaJackpotCoins() const;
  // Null is allowed and means that there is no win to put in. Leaves isCalcDiaJackpotCoins on, and
  // StopSpin turns it off after its dispatch.
  void CalcDiaJackpotCoins(const SpinResult* spinResult);

  // --- the mini slots
  Routine MiniSlotFeatureStartState();
  Routine MiniSlotFeatureEndState();
  Routine RestoreMiniSlotFeature();
  Routine MiniSlotStartEffect(bool isEntering);
  Routine MiniSlotEndEffect();
  void SetupMiniSlotExtraValues();
  // Takes a copy that holds until the next call, even if a newer answer has come meanwhile. It
  // copies 0 and -1 as they are, so the field is not always a valid mini slot.
  void SetupCurrentMiniSlotIndex() { currentMiniSlotIndex = ExtraCurrentMiniSlotIndex(); }
  void SetupAtSpinPreStopState();
  void SetupMiniSlotStartFeature();
  void SpinMiniSlot();
  void ShowRecordedSpins();
  void HitMiniSlot();
  void PlayMiniSlotSpinSound();
  void StopMiniSlotSpinSound();

  // --- the top diamonds
  TopDiamond* GetTopDiamond(int64_t index);
  Ref<Animator> currentCountAnimator();  // of the mini slot that the last answer names
  void SetupTopDiamondFocus();
  void SetTextTopDiamondTotalCount();
  void SetTextMiniSlotAllSpinCount(int count);
  void SetTextMiniSlotStartFeature();
  void SetTextMiniSlotSpinCount(int count);
  static void SetTextTopDiamondTrailCount(TopDiamond& diamond, int count);
  void ToggleTopDiamondTotalCount(bool show);
  void TopDiamondCountOn();
  void TopDiamondTriggerHitAndFocusout();
  void TopDiamondTriggerIdle();
  void SetupDiamondEffectQueue();
  void SetVisualDiamondSymbol(SymbolVisualType visual);
  Routine DiamondTrail();
  Routine PlayDiamondTrail();
  Routine DiamondTrail(SymbolPosition from, int count);

  // --- popups
  Routine OpenFreeSpinPopup();
  Routine OpenSuperFreeSpinPopup();
  Routine OpenFreeSpinRetriggerPopup();
  Routine OpenFreeSpinResultPopup();
  // Returns once isPopupClose is true, whether the popup was closed or failed to open.
  Routine OpenMiniSlotStartPopup();
  Routine OpenMiniSlotResultPopup();
  // Without share the popup gets an empty function, and without soundInfo an empty optional.
  Routine OpenRapidJackpotPopup(int grade, int64_t win, std::function<void()> share = {},
                                std::optional<WinSoundInfo> soundInfo = {});
  Routine OpenDiamondJackpotPopup(int miniSlotIndex, int64_t win, std::function<void()> share = {},
                                  std::optional<WinSoundInfo> soundInfo = {});
  // Defined in a source file, so the code that uses it has to be there too. Gives the popup a
  // fully clear background.
  template <class T>
  PopupObject<T> OpenPopup(std::string_view name);

  // Empty until SetupSuperBonusGage has run; until then lighting and resetting have no effect.
  std::vector<Ref<SceneObject>> superBonusGageList;
  // Handed to the mini slot feature when a running one is picked up on entry.
  std::vector<int> miniSlotSpinCountList;
  std::vector<Ref<Symbol>> diamondSymbolList;  // of the spin that has won the mini slots
  std::vector<SymbolPosition> diamondTrailPositionQueue;
  int64_t currentMiniSlotIndex = 0;  // from 1
  // Counted up reel by reel and started again at reel 0, so between spins they hold the last
  // landing.
  int bucksSymbolTotalCount = 0, diamondSymbolTotalCount = 0;
  int currentFreeSpinTotalCount = 0, currentMiniSlotSpinSoundIndex = -1;
  bool isFirstMiniSlotSpin = true, isMiniSlotHit = false;
  bool isMiniSlotStarted = false;  // before this visit
  // Free spins that were won with the mini slots wait until those are over.
  bool isFreespinTrigger = false, isFreespinRetrigger = false;
  // Shown by the retrigger popup when the answer has no extra spins of its own.
  int freespinRetriggerCount = 0;
  // Turns the spin button into a stop or skip button; see StartSpin.
  bool isInvalidSpinButton = false;
  // Starts as five zeros, so the display has a value for each diamond before the first amounts
  // come. It may grow beyond five.
  std::vector<int64_t> jackpotCoins_ = std::vector<int64_t>(MINISLOT_COUNT);
  std::vector<int64_t> diaJackpotCoins, diaFinalJackpotCoins;  // with and without the one just won
  // Picks diaJackpotCoins when true and diaFinalJackpotCoins when false. StopSpin keeps it on just
  // while it dispatches.
  bool isCalcDiaJackpotCoins = false;
};

}  // namespace slots::s1051
