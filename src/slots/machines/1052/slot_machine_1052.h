/*
 * Runs one slot machine as coroutine states over a current feature: the base game, free spins, the
 * wheel, super free spins or a link game. Each answer is read into info1052, whose extras event
 * updates extraInfo, and the states decide from both. SetFeatureState changes the feature and
 * raises OnFeatureChange, whose listeners switch the scene, music and reels. PostInitialize must
 * come before EnterState, which hands the prepared extraInfo to the features and picks the first
 * of them.
 */
#pragma once
#include "slots/framework/foundation/routine_group.h"
#include "slots/framework/machine/slot_machine.h"
#include "slots/framework/reels/effects/reel_effect.h"
#include "slots/machines/1052/dimmed_symbol_1052.h"
#include "slots/machines/1052/slot_machine_info_1052.h"
#include "slots/machines/common/common.h"

namespace slots {
class ReelSoundPlayer;
}

namespace slots::s1052 {

class LinkBottomUI1052;
class LinkFeature1052;
class SuperBonusHUD1052;
class SuperFreeFeature1052;
class WheelBonus1052;

// Link symbols that stay for some spins, a link game and free spins. Wilds fill a gauge, which
// leads over a wheel to super free spins with a fourth row and a link game of their own.
class SlotMachine1052 : public SlotMachine {
  COMPONENT(SlotMachine1052, SlotMachine)
 public:
  // Called in the constructor's body, when the member info1052 already exists, so that the base
  // class works on the data that this machine extends.
  SlotMachine1052() { UseInfo(info1052); }

  using FeatureKind = s1052::FeatureKind;
  using OnFeatureStateChange = Event<FeatureKind>;

  // What shows and sounds while a feature is played.
  struct FeatureObject {
    RECORD(FeatureObject)
    FeatureKind kind = FeatureKind::Normal;
    Ref<SceneObject> root, spinPanel;
    std::vector<Ref<SceneObject>> HUD;
    Ref<SoundPlayer> bgmSound;
    int winSoundIndex = 0;
    Event<const std::string&> OnAnimatorTrigger;

    int WinSoundIndex() const { return winSoundIndex; }
    void SetObject(bool enable);
    void StopBGM() const { Stop(bgmSound); }
    void PauseBGM(bool active) const;
  };

  // SetupPopups caches each popup under its name together with a type; the code that opens it must
  // use the same pair.
  static constexpr std::string_view LINK_START_POPUP = "LinkStartPopup1052";
  static constexpr std::string_view LINK_RESULT_POPUP = "LinkResultPopup1052";
  static constexpr std::string_view LINK_END_POPUP = "LinkEndPopup1052";
  static constexpr std::string_view JACKPOT_POPUP = "JackpotPopup1052";
  static constexpr std::string_view FREESPIN_START_POPUP = "FreeStartPopup1052";
  static constexpr std::string_view FREESPIN_EXTRA_POPUP = "ExtraFreePopup1052";
  static constexpr std::string_view FREESPIN_RESULT_POPUP = "FreeResultPopup1052";
  static constexpr std::string_view SUPER_FREESPIN_START_POPUP = "SuperFreeStartPopup1052";
  static constexpr std::string_view SUPER_FREESPIN_EXTRA_POPUP = "SuperExtraFreePopup1052";
  static constexpr std::string_view SUPER_FREESPIN_RESULT_POPUP = "SuperFreeResultPopup1052";
  static constexpr std::string_view INTRO_POPUP = "IntroPopup1052";

  // --- content
  std::vector<FeatureObject> featureObject;  // by kind, from Normal to SuperFree
  // Raised before FeatureState() changes. The extras reader must be called first, and the sticky
  // manager last: it needs the reels of the new feature.
  OnFeatureStateChange OnFeatureChange;
  Ref<LinkFeature1052> linkFeature, superLinkFeature;
  Ref<SuperFreeFeature1052> superFreeFeature;
  Ref<StickyManager1052> stickyManager;
  Ref<LinkSymbolManager1052> linkSymbolManager;
  Ref<LinkBottomUI1052> linkBottomUI;
  Ref<SuperBonusHUD1052> superBonusHUD;
  Ref<WheelBonus1052> wheelBonus;
  Ref<ReelEffect> reelEffect;
  Ref<ReelStripFeed> feed;
  std::vector<Ref<ReelSoundPlayer>> reelSoundPlayers;  // of the base game, of free spins
  DimmedSymbolData1052 dimmedSymbolData;
  Ref<Animator> bgAnim, machineBGAnim;
  std::vector<Ref<SceneObject>> roots, stickyRoots;
  Ref<SceneObject> commonPoolRoot, wildMovableEffectRoot, shakeObject;
  // The first is the model for the pool of wild trails, of which several can fly at once. The
  // second is a single effect that is used again after each wheel.
  Ref<MovableEffect> wildMovableEffectRef, wheelResultTrailEffect;
  Ref<SceneObject> freeIntro, superFreeIntro, freeOutro, superFreeOutro, wheelIntro;

  Ref<SoundPlayer> scatterHitSound, wildTrailMoveSound, wildTrailEndSound, introPopupSound;
  // The first also tells whether an anticipation is running: OnReelEffectAppear and OnReelStateEnd
  // ask if it is in play.
  Ref<SoundPlayer> reelEffectSound, reelEffectHitSound, reelEffectShakeSound;
  Ref<SoundPlayer> freeStartPopupSound, freeIntroSound, freeEndPopupSound, freeOutroSound;
  Ref<SoundPlayer> superFreeStartPopupSound, superFreeIntroSound, superFreeEndPopupSound;
  Ref<SoundPlayer> superFreeOutroSound, linkEndPopupSound, superLinkEndPopupSound;
  Ref<SoundPlayer> wheelBellSound, wheelIntroSound;

  float jackpotTextAnimTime = 1.5f;
  float jackpotPopupOpenDelayTime = 0.5f, jackpotPopupCloseDleayTime = 0.5f;
  float freeStartTimeForEnter = 2, superFreeStartWildDelayTime = 1;
  float linkResultCoinIntervalTime = 0.5f, linkOutTransitionDelayTime = 0;
  float defaultReelEffectDuration = 1.9f, shortReelEffetcDuration = 0.5f;
  float tooltipAutoWaitTime = 2, appearTime = 0.433f;
  // The first two are shared by both intros and both outros: the feature changes
  // freeIntroIntervalTime after the effect starts, and the effect is hidden freeIntroTime later.
  // With 1 and 2 seconds the change comes at 1 and the end at 3.
  float freeIntroTime = 0, freeIntroIntervalTime = 0, wheelIntroTime = 0;
  SymbolVisualType appearVisual = SymbolVisualType::Etc5, loopVisual = SymbolVisualType::Etc1;

  // --- run-time state
  Ref<ExtraInfo1052> extraInfo;
  Held<SlotMachineInfo1052> info1052;
  // The link game in play. The spin states call it without a null check when the reel mode or the
  // feature is that of a link game, so it must be set before a spin in either.
  Ref<LinkFeature1052> currentLinkFeature;
  int64_t linkResultWinCoin = 0;
  std::vector<int64_t> cachedJackpotCoins;  // as last shown
  bool IsSignalOn = false;                  // a teaser plays

  // --- features
  FeatureKind FeatureState() const { return featureState; }
  // Keeps prevFeature and raises the event; ChangeFeatureState is the listener's part and relies
  // on both.
  void SetFeatureState(FeatureKind kind);
  void ChangeFeatureState(FeatureKind kind);
  void UseAverageBet();
  void ChangeReelSoundPlayer(FeatureKind kind);
  void SetBGAnimator(const std::string& trigger);
  void UpdateHUD();
  void OnTotalBetChangeHandler(int64_t totalBet);
  void OnTotalBetRequestMap(int index);

  // --- symbols and reels
  void SetInitializeSymbol();
  void InitializeRegularReels();
  void UpdateMainReelStrips();
  std::vector<std::string> GetCurrentSymbolList() const;  // empty outside of the base game
  void StopRepeatWinningLinkAndSetVisual();
  void OnReelStateEnd(int reelIndex, ReelState state, Ref<BaseReel> reel);
  Routine SetVisualAppear(Ref<BaseReel> reel, Ref<Symbol> symbol, int reelIndex, int row);
  bool isAppearEnd() const { return landingSymbols_ == 0; }
  bool IsAppearWildBonus() const;

  // --- anticipation
  void OnInitializeReelEffectDuration();
  // Sets just the first reel, at the start of a spin. SpinPreStopState sets all reels, except in
  // link games and super free spins.
  void OnInitializeFirstReelEffectDuration() { SetReelEffectDuration(0); }
  void SetReelEffectDuration();
  void ResetReelEffectDuration();
  void OnSymbolAppeared(const ReelEffect::TriggeredInfo& info);
  void OnReelEffectAppear(int presetIndex, int reelIndex, Ref<BaseReel> reel);
  void OnSignalStart();
  void OnSignalEnd() { IsSignalOn = false; }

  // --- the gauge and the wheel
  void OnWildTrail();
  Routine TrailWildBonuses();
  Routine OnWheelFeature();
  void OnWheelFeatureChange() { SetFeatureState(FeatureKind::Wheel); }
  // Called from an animation, which cannot await, so the game runs as a routine of its own and
  // reports back through isWheelGameEnd.
  void OnWheelGameStart() { StartRoutine(OnWheelGame()); }
  Routine OnWheelGame();
  void OnWheelResultTrail();

  // --- the link game
  void AllLinkAppear();
  void LinkInOutSetting();
  Routine OnDelayLinkOutSetting();
  Routine LinkStartEnter();
  void OnLinkBottomUI();
  Routine SetLinkWinCoin(int64_t coin);
  Routine OpenLinkStartPopup();
  Routine OpenLinkResultPopup();
  Routine OpenLinkEndPopup();
  // A value of 0 stands for the one that is shown.
  using SlotMachine::OpenJackpotPopup;
  Routine OpenJackpotPopup(JackpotValueType grade, int64_t jackpotValue);
  void SetCachedJackpot() { DispatchChangeJackpotCoins(Info->GetSuggestJackpotCoins()); }
  int64_t GetCachedJackpotCoins(int grade, int64_t value) const;

  // --- the framework's
  void DispatchChangeJackpotCoins(const std::vector<int64_t>& jackpots,
                                  bool reset = false) override;
  Routine EnterState() override;
  Routine IdleState() override;
  Routine SpinStartState() override;
  Routine SpinUpdateState() override;
  Routine SpinPreStopState() override;
  Routine SpinStopState() override;
  Routine SpinEndState() override;
  Routine ResultEndState() override;
  Routine ScatterState() override;
  void HitScatterSymbols() override;
  Routine FreespinStartState() override;
  Routine FreespinEndState() override;
  Routine LinkRespinScatterState() override;
  Routine LinkRespinStartState() override;
  Routine LinkRespinEndState() override;
  using SlotMachine::OpenExtraSpinPopup;
  using SlotMachine::OpenFreespinPopup;
  using SlotMachine::OpenResultWinPopup;
  // These overrides would hide the base class's other overloads of the same names; the using lines
  // above keep them callable.
  Routine OpenFreespinPopup() override;
  Routine OpenExtraSpinPopup() override;
  Routine OpenResultWinPopup() override;
  Routine WaitForSpinSignalEffect() override;
  void PostInitialize(const EnterData& enterData) override;
  void ReelStripJumpToStartIndex(const EnterData& enterData) override;
  void SetupPopups() override;

 private:
  // Indexes by the enumerator's value, so featureObject must keep the order of FeatureKind; at()
  // throws for a kind that has no entry.
  FeatureObject& ObjectsOf(FeatureKind kind) { return featureObject.at(static_cast<size_t>(kind)); }
  // Asks the extras and not featureState, so it can be true while the base game is still shown.
  // FreespinStartState needs that to play the wheel before the feature changes.
  bool IsSuper() const;
  // The end flag counts as well, so the last free spin is still inside the free game.
  bool IsInFreeGame() const { return Info->IsFreespin || Info->IsFreespinEnd; }
  FeatureKind FreeKind() const { return IsSuper() ? FeatureKind::SuperFree : FeatureKind::Free; }
  void InitWildMovalbeEffect();
  void SetReelEffectDuration(int reelIndex);
  void ResetGauge();
  Routine SetInitializeEnterState();
  Routine OpenIntroPopup();
  Routine PlayFreeIntro();
  Routine PlaySuperFreeIntro();
  Routine RevealSuperReels();
  Routine PlayFreeOutro();
  Routine PlaySuperFreeOutro();
  void ReturnToBaseGame();
  void EnterLinkFeature();
  void LeaveLinkFeature();

  // Both start at None, so the first SetFeatureState finds a change and there is no old feature to
  // hide.
  FeatureKind featureState = FeatureKind::None, prevFeature = FeatureKind::None;
  EffectPool wildMovableEffectPool;
  Coroutines wildTrail_;
  std::vector<std::string> currentSymbolList;  // the grid that has started the link game
  // Lets OnTotalBetChangeHandler tell a new bet from a repeated message.
  int currentTotalBetIndex = -1;
  // Counts the SetVisualAppear routines that have not finished; raised before their first wait and
  // lowered on failure too.
  int landingSymbols_ = 0;
  float reelEffectDuration = 0;  // for scatters, as content has it
  // Cleared at the start of OnWheelFeature, set at the very end of OnWheelGame.
  bool isWheelGameEnd = false;
};

}  // namespace slots::s1052
