/*
 * Declares the machine that steers play between two boards, the main reels and the link board. The
 * spin states are overridden so that in link mode they first bring in linkFeature and then run the
 * base step. The reel mode decides which board is shown, which music and win sounds play, and
 * whether the jackpot display may change. The extras of a spin supply the pot and gauge counts,
 * and a full gauge selects the super link music. The link game's collection calls back for its win
 * sounds and jackpot popups.
 */
#pragma once
#include "slots/framework/foundation/pools.h"
#include "slots/framework/machine/slot_machine.h"
#include "slots/framework/reels/effects/curve_movement.h"

namespace slots::s1042 {

// Only declared here, so a source file that calls into these types must include their own headers.
class JackpotUI1042;
class LinkFeature1042;
class SlotUI1042;

// Wilds feed a pot, scatters bring free spins, and pinatas start a link game in which they merge
// into blocks. Each link game lights a cell of a gauge; the tenth is a super link game.
class SlotMachine1042 : public SlotMachine {
  COMPONENT(SlotMachine1042, SlotMachine)
 public:
  // Each name serves both to cache a popup in SetupPopups and to open it later, so the two uses
  // cannot drift apart.
  static constexpr std::string_view POPUP_SUPER_LINK_START = "SuperLinkPopup1042";
  static constexpr std::string_view POPUP_LINK_START = "LinkPopup1042";
  static constexpr std::string_view POPUP_LINK_END = "LinkEndPopup1042";
  static constexpr std::string_view POPUP_FREE_START = "FreeSpinPopup";
  static constexpr std::string_view POPUP_JACKPOT = "JackpotPopup1042";
  static constexpr std::string_view POPUP_RESULT_WIN = "FreeSpinResultPopup";
  static constexpr std::string_view POPUP_RETRIGGER = "RetriggerPopup";
  // Trigger names have to match those in the animator that receives them.
  static constexpr std::string_view INTRO_TRIGGER = "Intro", FREE_TRIGGER = "Free";
  static constexpr std::string_view LINK_TRIGGER = "Link", IDLE_TRIGGER = "Idle";
  static constexpr std::string_view POT_LINK_SUPER_TRIGGER = "PotLinkSuper";
  static constexpr std::string_view LINK_SUPER_START_TRIGGER = "LinkSuperStart";
  static constexpr std::string_view SUPER_BONUS_POS_TRIGGER = "Pos";
  // The first two are positions in a spin's extras, while the last is a count: a gauge of 10 is
  // full.
  static constexpr int EXTRA_INDEX_POTSTEP = 0, EXTRA_INDEX_GAUGECOUNT = 1, MAX_GAUGE_COUNT = 10;
  static constexpr std::string_view WILD_SYMBOL_ID = "13";
  // The wild is in this list too, so OnReelStateEnd queues the looping animation for it as well as
  // for the other two.
  static constexpr std::string_view noLinkSymbolID[] = {"11", "12", "13"};
  // Reel indices count from 0, so on five reels these are the first, the third and the fifth.
  static constexpr int REEL_INDEX_FIRST = 0, REEL_INDEX_MID = 2, REEL_INDEX_LAST = 4;
  // These are the numbers passed to SelectJukeBox, so they must agree with the order of the
  // jukeboxes in the win sound player.
  static constexpr int JUKE_BOX_REGULAR = 0, JUKE_BOX_LINK = 1, JUKE_BOX_FREE = 2;
  static constexpr int JUKE_BOX_JACKPOT = 3;

  Ref<LinkFeature1042> linkFeature;
  Ref<ReelStripFeed> feed;  // of the main reels
  Ref<Animator> superBonusPopup;
  float linkStartDelayTime = 0, superLinkStartDelayTime = 0;
  float linkEndBeforeTime = 0, linkEndAfterTime = 0;
  // jackpotTextAnimTime sets both the length of the win count and that of its sound.
  // wildTrailDelayTime holds the spin's end for a wild on the last reel.
  float jackpotTextAnimTime = 0, wildTrailDelayTime = 0;
  float freespinStartDelayTime = 0, freespinEndDelayTime = 1.5f, retriggerEndDelayTime = 2;
  Ref<Animator> wholeAnimator;
  // The wait before the first spin: introDuration for a regular entry, linkFreeDuration when
  // entering in free spins or a link game.
  float introDuration = 0, linkFreeDuration = 0;
  Ref<SlotUI1042> slotUI;
  Ref<JackpotUI1042> jackpotUI;

  Ref<SceneObject> wildTrailMoveTarget;
  Ref<CurveMovement> wildTrailReference;
  Ref<SceneObject> wildTrailPool, wildTrailRoot;
  // Both run from the launch of a trail: after the first the pot reacts, after the second the
  // trail returns to its pool. Keep the second at least as long as the first.
  float wildTrailMoveTime = 0, wildTrailReleaseTime = 0;
  Ref<CurveMovement> sctTrail1, sctTrail2, sctTrail3;  // of the first, last and middle reel
  Ref<SceneObject> sctTrailTarget;
  float sctTrailMoveTime = 0;

  Ref<SoundPlayer> bgmRegular, bgmFree, bgmLink, bgmLinkSuper, introSound;
  Ref<SoundPlayer> linkPopupSound, linkSuperPopupSound, linkEndPopupSound, jackpotPopupSound;
  Ref<SoundPlayer> nomalToLinkSound, freeToNormalSound, retriggerPopupEndSound;
  Ref<SoundPlayer> jackpotHitSound, jackpotHitFreeSound, wildTrailSound, wildPotSound;

  // --- run-time state
  int currentBonusCount = 0, currentPotCount = 0;  // the gauge and the pot, as last shown

  // Tests for exactly 10, so 9 is not super. It relies on the count last read from the extras,
  // which therefore has to be read before this is asked.
  bool isSuperBonus() const { return currentBonusCount == MAX_GAUGE_COUNT; }
  static bool IsNoLinkSymbol(std::string_view id) {
    return std::ranges::count(noLinkSymbolID, id) > 0;
  }
  // Counts the end of free spins as free: with only isFreeEnd true, the base class is asked with
  // isFree true, so the closing spin does not fall back to the regular mode.
  static ReelMode CalculateReelMode(bool isFree, bool isLink, bool isRespin, bool isFreeEnd) {
    return Base::CalculateReelMode(isFree || isFreeEnd, isLink, isRespin);
  }
  bool IsLastReelAppearWild() const;
  bool IsAppearWild() const;

  // --- for content to call
  Routine OnInitializeWholeAnimator();
  void PlayIntroSound() { Play(introSound); }
  void SuperLinkStartSetting();
  void OnDispatchGetCoinToLinkResult(int64_t win);

  // --- for the collection of the link game
  float OnDispatchPlayWinSound(int64_t win);  // returns for how many seconds it plays
  // Also used by HitJackpotLine for a jackpot on the main reels. It ends only after the popup has
  // closed and the music has resumed.
  Routine OnJackpotPopup(int jackpotGrade, int64_t winCoins);

  // Ignored outside the regular mode. Code that must change the display during a link game has to
  // call the base version.
  void DispatchChangeJackpotCoins(const std::vector<int64_t>& jackpots,
                                  bool reset = false) override;
  void DispatchChangeReelMode(ReelMode mode) override;
  Routine EnterState() override;
  Routine SpinStartState() override;
  Routine SpinPreStopState() override;
  Routine SpinStopState() override;
  Routine SpinEndState() override;
  Routine ResultStartState() override;
  Routine HitState() override;
  Routine FreespinStartState() override;
  Routine OpenFreespinPopup() override;
  Routine FreespinEndState() override;
  Routine OpenResultWinPopup() override;
  Routine OpenExtraSpinPopup() override;
  Routine LinkRespinScatterState() override;
  Routine LinkRespinStartState() override;
  Routine LinkRespinEndState() override;
  void ReelStripJumpToStartIndex(const EnterData& enterData) override;
  void SetupPopups() override;
  void OnReelModeChanged(ReelMode mode) override;
  using Base::OpenExtraSpinPopup;
  using Base::OpenFreespinPopup;
  using Base::OpenResultWinPopup;

 private:
  // A duration of 0 shows the amount at once.
  void ShowJackpotWin(int64_t win, float duration, WinGrade grade);
  bool IsInLinkMode() const { return CurrentReelMode == ReelMode::LinkRespin; }

  // --- slot_machine_1042.cpp: the base game and free spins
  void InitializeRegularReels();
  // True shows the link board and hides the main reels; false does the reverse.
  void ShowLinkBoard(bool on);
  void SetJuckeBox();
  void SwitchWholeAnimator(std::initializer_list<std::string_view> reset, std::string_view trigger);
  void SetBonus();
  // Requires both extras to be present, which SetBonus checks before calling it.
  void ReadBonus();
  void CreateWildLineTrailObject();
  void OnReelStateEnd(int reelIndex, ReelState state, Ref<BaseReel> reel);
  void OnWildTrail(Symbol& wild);
  RoutineHandle wildTrailRelease(Ref<CurveMovement> trail);
  // Waits for the trails to arrive, so it is started on its own and does not hold up the reels.
  Routine UpdatePotCoin();
  void OnReelEffectAppear(int preset, int reelIndex, Ref<BaseReel> reel);
  void SetScatterLook(int reelCount, SymbolVisualType look);
  void ScatterSymbolReset();
  Routine OnScatterTrail();
  RoutineHandle OnRetriggerPopupSound();
  Routine HitJackpotLine(int grade);
  void OnJackpotWinCoins(int64_t win);
  // Empty for a mode without music, so test the result before using it.
  Ref<SoundPlayer> MusicOfMode() const;
  void PlayBGM();
  void StopBGM();
  void PauseBGM();
  void ResumeBGM();

  // --- slot_machine_1042_link.cpp
  std::vector<std::string> GetCurrentSymbolList() const;
  Routine OpenLinkStartPopup();
  Routine OpenSuperLinkStartPopup();
  void LinkStartSetting() { StartLinkBoard(LINK_TRIGGER); }
  void StartLinkBoard(std::string_view trigger);
  void SuperLinkOutSetting();
  Routine LinkStart();
  void OnLinkBGM();
  void StopLinkBGM();
  void OnReelStripChangedListener();
  float ChooseLinkWinSound();
  ReelMode ModeOfAnswer() const;
  void SetIdleIntroAnimator();
  void UpdateMainReelStrips();
  Routine OpenLinkEndPopup();
  Routine GaugeUIRecharging();

  int64_t linkTotalWinCoins_ = 0;     // collected so far
  std::vector<int> linkTriggerSyms_;  // the grid that began the link game; none if it was resumed
  std::vector<std::string> currentSymbolList_;  // with which the link board begins
  // Filled by CreateWildLineTrailObject on entering. Each trail taken from it is given back by
  // wildTrailRelease.
  GameObjectPool<CurveMovement> wildTrailOP_;
  // Stays 0 until OnInitializeWholeAnimator has chosen the opening animation.
  float introDelayTime_ = 0;
  // Indexed by jackpot grade. It is refilled whenever the link mode is dispatched, so changes from
  // an earlier link game do not carry over.
  std::vector<int64_t> cachedJackpotCoins_;  // as shown during the link game
};

}  // namespace slots::s1042
