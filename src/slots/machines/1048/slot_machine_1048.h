/*
 * Declares a slot machine whose spin runs as coroutine states overriding the framework's, with a
 * pick state added. A link game passes through LinkRespinScatterState, LinkRespinStartState and
 * LinkRespinEndState, while LinkInOutSetting swaps the boards behind a transition. A pick game
 * runs in PickFeatureState, which gets its result through the PickResult callback. Callbacks and
 * waiting states meet in flags such as isLinkOutSet_ and isPickEnd_, so a flag has to be cleared
 * before the step that sets it can begin. Both games share cachedJackpotCoins_, the jackpots as
 * the player sees them.
 */
#pragma once
#include "slots/framework/machine/slot_machine.h"
#include "slots/framework/reels/effects/reel_effect.h"
#include "slots/machines/1048/bubbles_1048.h"
#include "slots/machines/1048/coin_values_1048.h"
#include "slots/machines/1048/popups_1048.h"

namespace slots::s1048 {

// Held only through Ref in this header, so forward declarations are enough; a source that calls
// into them has to include their headers.
class JackpotUI1048;
class LinkBottomUI1048;
class LinkFeature1048;
class PickFeature1048;
class TopBubble1048;

// Wilds feed a pot of bubbles, which become the choices of a pick game. Link symbols start respins
// on a board of their own, and the base game has quick-hit and magic jackpots.
//
// Extras: 0 to 5 the pot, from 16 on the picks, 42 the pot's level, 43 to 48 the pot after a pick.
class SlotMachine1048 : public SlotMachine {
  COMPONENT(SlotMachine1048, SlotMachine)
 public:
  // PICK_HIT_POPUP_1048 is a pattern rather than a finished name: {0} has to be filled in before a
  // popup can be opened with it.
  static constexpr std::string_view MAGIC_JACKPOT_POPUP_1048 = "MagicJackpotPopup1048",
                                    LINK_START_POPUP_1048 = "LinkStartPopup1048",
                                    LINK_RESULT_POPUP_1048 = "LinkResultPopup1048",
                                    PICK_HIT_POPUP_1048 = "PickHit{0}Popup1048",
                                    JACKPOT_POPUP_1048 = "QuickHitPopup1048";
  // The first three go to ShowMode, each with the progress HUD of the same game; TRIGGER_ON starts
  // finishTransition at the end of a pick game.
  static constexpr std::string_view NORMAL_TRIGGER = "Normal", LINK_TRIGGER = "Link",
                                    PICK_TRIGGER = "Pick", TRIGGER_ON = "on", TRIGGER_OFF = "off";
  static constexpr std::string_view STATE_PICK_FEATURE = "PickFeatureState";
  static constexpr int EXTRA_INDEX_POT_LEVEL = 42;
  // FEATURE_ID_PICK is also the key under which PickFeatureState looks up the pick win in the spin
  // result.
  static constexpr int FEATURE_ID_NORMAL_QUICK = 1, FEATURE_ID_PICK = 2,
                       FEATURE_ID_NORMAL_MAGIC = 4;
  static constexpr int JUKE_BOX_PICK = 1;
  static constexpr SymbolVisualType appearVisual = SymbolVisualType::Etc1,
                                    hitWaitVisual = SymbolVisualType::Etc2,
                                    idleLoopVisual = SymbolVisualType::Etc7;

  SlotMachine1048();

  std::string wildSymbolID, wildLongSymbolID, jackpotSymbolID, magicSymbolID;
  Ref<Animator> machineAnimator, bgAnimator, finishTransition, signal;
  float signalPercentage = 0.2f;
  Ref<SceneObject> bigWinSignal;
  Ref<Animator> dimdPanel;
  Ref<ReelEffect> reelEffect;
  Ref<SceneObject> introPopup, resetPopup, normalFeature;
  Ref<LinkFeature1048> linkFeature;
  Ref<ReelStripFeed> feed;
  Ref<SceneObject> linkTransition;  // calls LinkInOutSetting, and switches itself off
  Ref<LinkBottomUI1048> linkBottomUI;
  Ref<QuickHitLinkPopup1048> quickHitLinkPopup;
  Ref<PickFeature1048> pickFeature;
  Ref<SceneObject> pickTransition;
  // pickEndTransitionTime delays the swap back to the base game. pickEndResetBubbleTime is how
  // long PickFeatureState then stays before it moves on, while SetDisableCoreBubble works on the
  // pot at the same time.
  float pickEndTransitionTime = 0, pickInitDelayTime = 0, pickEndResetBubbleTime = 2.5f;
  // SetDisableCoreBubble waits for either the dimming time or, after a reset, the reset time, and
  // in both cases for the shuffle time afterwards.
  float pickEndBubbleDimdTime = 0, pickEndBubbleShuffleTime = 0, pickEndBubbleResetTime = 2.5f;
  Ref<JackpotUI1048> normalJackpotUI;
  // linkEndWaitTime counts only during auto spin; the two delays are waited for in every link game
  // that passes through the start and end states.
  float linkStartDelayTime = 0, linkEndDelayTime = 0, linkEndWaitTime = 1;
  float jackpotTextAnimTime = 0, wildChangeTime = 0, signalDuration = 0, levelUpDuration = 0;
  float bwSignalDelayTime = 0, resetPopupDuration = 2.5f, introDelayTime = 0;
  float spinEndDropDownTime = 0.1f, reelEffectWaitTime = 0.5f;
  Ref<TopBubble1048> topBubble;
  Ref<SceneObject> normalProgressHUD, linkProgressHUD, pickProgressHUD;
  Ref<Animator> potCoinReference;
  Ref<SceneObject> potCoinRoot, potCoinMoveTarget;
  float potCoinMoveTime = 0, potCoinHitTime = 0;
  Ease potCoinMoveEase = Ease::Linear;
  // No two of these should run together: a state that starts one stops the one before it. linkBGM
  // is paused, not stopped, during a jackpot popup, so that it can resume.
  Ref<SoundPlayer> normalBGM, linkBGM, pickBGM;
  Ref<SoundPlayer> quickHitJackpotSound, magicJackpotSound, bubbleJackpotSound, jackpotBellSound;
  Ref<SoundPlayer> magicHitSound, introSound, wildTrailSound, wildTrailPotSound, wildChangeSound;
  Ref<SoundPlayer> signalSound, signalVoiceSound, bigwinSignalSound, shufflePopupSound;
  Ref<SoundPlayer> resetPopupSound, linkIntroPopupSound, linkTransitionSound, pickStartSound;
  Ref<SoundPlayer> pickTransitionSound;

  // --- set-up
  void SetupPopups() override;
  void OnSlotMachineAwake() override;
  void OnSlotMachineStart() override;
  void PostInitialize(const EnterData& enterData) override;
  void ReelStripJumpToStartIndex(const EnterData& enterData) override;
  void OnReelModeChanged(ReelMode mode) override;

  // --- a spin
  void StopSpin(const SpinData& spinData) override;
  void DispatchChangeJackpotCoins(const std::vector<int64_t>& jackpots,
                                  bool reset = false) override;
  using Base::GetStateBeforeEnd;
  // The using declaration above keeps the base's overloads of this name visible, which the
  // override alone would hide.
  std::string GetStateBeforeEnd() override;
  Routine EnterState() override;
  Routine IdleState() override;
  Routine SpinStartState() override;
  Routine SpinUpdateState() override;
  Routine SpinPreStopState() override;
  Routine SpinStopState() override;
  Routine SpinEndState() override;
  Routine ResultStartState() override;
  Routine ResultEndState() override;
  Routine HitState() override;
  Routine HitNormalState() override;
  Routine HitBigwinState() override;

  // --- the link game
  Routine LinkRespinScatterState() override;
  Routine LinkRespinStartState() override;
  Routine LinkRespinEndState() override;
  Routine QuickHitLinkJackpotPopup(int jackpotGrade, int multiCount, int64_t coins);
  // Adds coinValue to the running total and returns the routine that updates the display, so the
  // caller can wait for it. With 1,000 collected, a value of 250 makes the display go to 1,250.
  Routine SetLinkWinCoin(int64_t coinValue);

  // --- the pick game
  Routine PickFeatureState();
  // Callback for pickFeature. It starts the jackpot popup and returns at once, without waiting for
  // it; the second argument has no effect.
  void PickResult(BubbleCoreValue core, bool mul);

  // --- bound by content
  void OnSymbolAppeared(const ReelEffect::TriggeredInfo& triggeredInfo);
  void LinkInOutSetting();  // changes the boards behind the transition
  void PickTransitionOn() { pickTransition->SetActive(true); }
  // Releases PickFeatureState, which waits for this flag before it brings the base game back.
  void PickEndTransitionOn() { isPickEnd_ = true; }

  // The line, quick-hit and magic wins of a spin.
  struct NormalWin {
    int64_t winCoins = 0;
    // Grades index the jackpot list from 0, so -1 can't be mistaken for one.
    int jackpotGrade = -1;
  };
  NormalWin GetNormalFeatureWinCoins() const;
  int64_t GetNormalPaysWithQuick() const;
  int64_t GetNormalPaysWithMagic() const;
  bool IsPickFeature() const;
  bool IsAppearSignal() const;
  static bool IsIdleLoopSymbol(std::string_view symbolID);
  static bool IsLinkSymbol(std::string_view symbolID) { return IsLinkSymbolID(symbolID); }
  bool IsReelInPaylineHit(int reelIndex) const;
  // From the top left; none while the base reels are hidden.
  std::optional<std::vector<std::string>> GetCurrentSymbolList() const;
  void PlayWinSound(int64_t winCoins, float duration);
  void OnDispatchWinCoin(int64_t winCoins, float duration, bool paySoundOn);

 private:
  using FeatureWin = std::optional<SpinResult::WinInfo>;

  // Follows the reel mode, which changes during the board swap, and not the respin flags in Info,
  // which can already differ from what is on screen.
  bool IsLinkMode() const { return CurrentReelMode == ReelMode::LinkRespin; }
  int PotLevel() const;
  void ShowMode(std::string_view trigger, Ref<SceneObject> progressHUD);
  void SetCachedJackpot();
  void IgnoreForceStop();
  static std::string PickHitPopupName(int colorIndex);

  // --- reels and symbols
  void OnReelStateStart(int reelIndex, ReelState state, Ref<BaseReel> reel);
  void OnReelStateEnd(int reelIndex, ReelState state, Ref<BaseReel> reel);
  void OnSymbolVisualActive(int reelIndex, Ref<Symbol> symbol, SymbolVisualType visual,
                            bool active);
  void OnReelEffectAppear(int presetIndex, int reelIndex, Ref<BaseReel> reel);
  void TotalBetChange(int64_t totalBet);
  void OnReelStripChangedListener();
  void InitializeRegularReels();
  void UpdateMainReelStrips();
  void SetIdleLoopSymbols(SymbolVisualType visual);
  void SetIdleLoopSymbolPause() { SetIdleLoopSymbols(SymbolVisualType::Idle); }
  // Called whenever the base reels come back, from ShowBaseReels and from PickEndState.
  void SetIdleLoopSymbolStart() { SetIdleLoopSymbols(idleLoopVisual); }
  void SetLinkSymbolIdle();
  RoutineHandle SetSymbolHitWait(Ref<BaseReel> reel);
  Routine OnPotCoin(Vec3 position);
  Routine UpdatePotLevel();
  Routine ChangeWildSymbol();
  bool JoinWilds(BaseReel& reel);
  // Has to run before the link game saves the symbols, so that the saved board holds no long wild.
  void SeparateWilds();
  void ClearWildDelegates();

  // --- wins of the base game
  bool HasFeatureWin() const;
  Routine ResultFeature();
  Routine HitBeforeJackpot(int64_t winCoins);
  int64_t GetTotalBeforeFeatures() const;
  Routine OnJackpot(int jackpotGrade);
  WinCoinAction WinCoinCallback();
  Routine QuickHitJackpotPopup();
  Routine MagicJackpotOpen();
  Routine ShowJackpot(SpinResult::WinInfo win, std::string_view popupName, Ref<SoundPlayer> sound);

  // --- features
  void ShowLinkBoard();
  void ShowBaseReels();
  Routine LinkStartEnter();
  Routine OpenLinkStartPopup();
  Routine OpenLinkResultPopup();
  Routine OnInitPotLv();
  Routine PickEndState();
  Routine OnPickHitJackpotPopup(BubbleCoreValue core);
  Routine SetDisableCoreBubble(BubbleCoreValue core);

  // Has to hold a value before a link game ends, because ShowBaseReels dereferences it unchecked.
  std::optional<CoinManager1048> coinManager_;
  // Jackpots as displayed, indexed by grade. They may lag behind Info->finalJackpotCoins: in a
  // link game an entry catches up only once its jackpot popup has closed.
  std::vector<int64_t> cachedJackpotCoins_;
  // pickFeatureWininfo_ is emptied after its popup has paid out; while it is empty, the popup's
  // routine takes the win as 0.
  FeatureWin quickFeatureWinInfo_, magicFeatureWinInfo_, pickFeatureWininfo_;
  std::vector<Ref<Symbol>> wildDelegateSymbols_;  // cells that a long wild covers
  GameObjectPool<Animator> potCoinOP_;
  float reelEffectDuration_ = 0;  // as content has it
  bool isPotCoin_ = false;

  std::optional<std::vector<std::string>> currentSymbolList_;  // with which the link game starts
  // The set-up of the link board, started by LinkInOutSetting, which returns void and so can't
  // wait for it.
  RoutineHandle linkStart_;
  // Running total of the link game. It starts at 0, or at Info->TotalWinCoins when LinkStartEnter
  // takes the game up, and both the result popup and the big win are based on it.
  int64_t linkResultWinCoin_ = 0;
  // Set by LinkInOutSetting once the base reels are back; LinkRespinEndState clears it first and
  // later waits for it.
  bool isLinkOutSet_ = false;

  bool isPickEnd_ = false;
  bool isPickShowingBubbleMoved_ = true;  // false until the pot has settled after a pick game
};

}  // namespace slots::s1048
