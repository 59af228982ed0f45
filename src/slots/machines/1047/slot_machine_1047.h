/*
 * Declares a machine that strings together base spins, free spins and a bonus round on a map. The
 * overridden states run as coroutines: ScatterState, FreespinStartState and ExtraspinState lead
 * into and through free spins, while PotBonusState runs either the wheel or the map's own free
 * spins. Both kinds of free spins share the same entry, exit and sticky-wild code, and progress
 * decides which look, sounds and ending they get. The progress object, the sticky-wild list and
 * the map lock carry data from one state to the next, so a new order of steps in one state can
 * upset a later one.
 */
#pragma once
#include "slots/framework/machine/slot_machine.h"
#include "slots/machines/1047/effects_1047.h"
#include "slots/machines/1047/gauge_1047.h"
#include "slots/machines/1047/map_1047.h"
#include "slots/machines/1047/wheel_1047.h"
#include "slots/machines/common/common.h"

namespace slots::s1047 {

// Diamonds fill a gauge, and each full gauge is a step on a map: a wheel, or at the end of a stage
// free spins with sticky wilds. Scatters on every reel bring such free spins too.
class SlotMachine1047 : public SlotMachine {
  COMPONENT(SlotMachine1047, SlotMachine)
 public:
  static constexpr std::string_view CUSTOM_POPUP_FREESPIN = "FreespinPopup_Start1047";
  static constexpr std::string_view CUSTOM_POPUP_FREESPIN_RESULT = "FreespinPopup_Result1047";
  static constexpr std::string_view CUSTOM_POPUP_EXTRA = "FreeSpinRetrigger1047";
  static constexpr std::string_view CUSTOM_POPUP_WHEEL_START = "WheelBonusPopup_Start1047";
  static constexpr std::string_view CUSTOM_POPUP_FREE_START = "BonusPopup_Start1047";
  static constexpr std::string_view STATE_POT_BONUS = "PotBonusState";
  static constexpr std::string_view ANIMATION_APPEAR = "Appear";
  // GetScatterType tells the three scatter kinds apart by these ids, and the kind is handed to a
  // sticky wild that has to turn into the scatter beneath it.
  static constexpr std::string_view SYMBOL_SCATTER_RED = "13", SYMBOL_SCATTER_GOLD = "14";
  static constexpr std::string_view SYMBOL_SCATTER_RED2 = "21";
  // The sticky id is used both to fetch wilds from the pool and to register their substitute
  // visual. The null id replaces the reel's own symbol in a cell that a sticky wild covers.
  static constexpr std::string_view SYMBOL_WILD_STICKY = "42", SYMBOL_NULL = "10000";
  static constexpr std::string_view ANIM_OPEN = "Open", ANIM_CLOSE = "Close", ANIM_FREE = "Free";
  static constexpr std::string_view ANIM_BONUS = "BonusFree", ANIM_IMMEDIATELY = "immediately";

  SlotMachine1047();

  // --- content
  float bigwinEffectHitDelay = 0.2f, bigwinEffectDuration = 1;
  // UnlockAndCloseMap waits for the first of these after it starts closing the map. The second is
  // the pause between wilds that map free spins place one by one.
  float potBonusMapCloseDuration = 0.5f, potBonusMapStickyInterval = 0.5f;
  float potFreeStartTransitionDuration = 2.5f, potFreeEndTransitionDuration = 2.5f;
  float freeStartTransitionDuration = 0.5f, freeEndTransitionDuration = 0.5f;
  float collectDiaDuration = 0.3f, collectDiaAutoSpinMinDuration = 1;
  // These run one after the other in DismissStickyWilds, so with these values a wild returns to
  // the pool 4.5 seconds after RemoveAllStickyWilds.
  float removeStickyWildDelay = 2.5f, unStickyDuration = 2;
  // Each is waited for once for all wilds that change together, not once per wild.
  float wildToScatterDuration = 2, scatterToWildDuration = 2;
  float stickyWildImmediatelyAppearDUration = 1;
  float epickResetDelay = 0.3f, totalFreeBigwinAutoDelay = 0.2f;
  float mapBGMFadeOutVol = 0.2f, mapBGMFadeOutDuration = 0.3f, mapBGMFadeInDuration = 0.3f;

  Ref<EffectPlayer1047> effectPlayer;
  Ref<SymbolPool> symbolPool;
  Ref<SceneObject> bigwinEffect, stickyWildContainer;
  Ref<Button> uiMapCloseButton, uiUnlockButton;
  Ref<Animator> mapFrame;
  Ref<UIMap1047> uiMap;
  Ref<UIGauge1047> uiGauge;
  Ref<Wheel1047> wheel;
  std::vector<Ref<Animator>> freeTransitionAnims;
  Ref<Animator> freeSipnUI;
  Ref<Text> freeSipnUICurrent, freeSipnUITotal;

  Ref<SoundPlayer> bgmRegular, bgmFree, bgmWheel, sfxMapOpen, sfxMapAmbient;
  Ref<SoundPlayer> sfxScatter, sfxMapScatter, sfxScatterAdditional;
  std::vector<Ref<SoundPlayer>> sfxScatterAppears;  // by reel
  std::vector<Ref<SoundPlayer>> sfxDiaAppears;      // in the order of the landings
  Ref<SoundPlayer> sfxDiaReady, sfxDiaStart, sfxDiaEnd;
  Ref<SoundPlayer> sfxFreeTransitinoIn, sfxFreeTransitinoOut;
  Ref<SoundPlayer> sfxMapTransitinoIn, sfxMapTransitinoOut;
  Ref<SoundPlayer> sfxMoveToWheel, sfxMoveToMega, sfxMoveToEpick;
  Ref<SoundPlayer> sfxPopupWheel, sfxAppearNextMegaOrEpick;
  Ref<SoundPlayer> sfxStickyWildAtOnce, sfxStickyWildEach, sfxBinwinSignal, sfxReelEffect;

  // --- run-time state
  MapProgress1047 progress;
  // AddStickyWild appends here, and RemoveAllStickyWilds moves the whole list into the routine
  // that returns the wilds to the pool.
  std::vector<Ref<StickyWild1047>> stickyWildList;
  // What has landed in this spin: diamonds, and scatters on plain cells and under sticky wilds.
  std::vector<SymbolPosition> diaSymbolList, hitScatterPosList, hitStickyWildPosList;
  // The bonus routines set this after opening the map and clear it before closing it. In the other
  // order their own call would be refused.
  bool lockMap = false;  // it neither opens nor closes
  bool isGaugeUnlock = false;

  void ParsingExtras();
  // At most one of these two is true: both need map free spins that have ended, and they split on
  // whether the marker stands before or on the last step.
  bool IsMegaBonusEnd() const;
  bool IsEpickBonusEnd() const;
  void OpenMap(bool ignoreState);
  void CloseMap(bool direct);
  void ControlTopAndBottomUI(bool isOn, bool top, bool bottom, bool other, float delay = 0);
  static ScatterType GetScatterType(std::string_view id);

  void OnSlotMachineAwake() override;
  void SetupPopups() override;
  Routine EnterState() override;
  Routine SpinStartState() override;
  void StopSpin(const SpinData& spinData) override;
  void ForceStop() override;
  Routine SpinEndState() override;
  Routine ResultStartState() override;
  Routine ResultEndState() override;
  float GetResultEndDelay() override;
  using Base::GetStateBeforeEnd;
  std::string GetStateBeforeEnd() override;
  using Base::HitBigwin;
  Routine HitBigwin(WinGrade winGrade, int64_t winCoins, int64_t totalWinCoins,
                    bool dispatchWinCoins, bool hitSymbols) override;
  Routine ScatterState() override;
  Routine FreespinStartState() override;
  Routine ExtraspinState() override;
  Routine FreespinEndState() override;
  void BeforeOpeningResult() override;
  using Base::OpenExtraSpinPopup;
  using Base::OpenFreespinPopup;
  using Base::OpenResultWinPopup;
  Routine OpenFreespinPopup(std::string name, int freeSpinCount) override;
  Routine OpenExtraSpinPopup(std::string name) override;
  Routine OpenResultWinPopup(std::string name) override;

 private:
  // Arguments for SelectWinSounds. Code that switches to the free or wheel set has to see that the
  // base set comes back, as FreespinOut and PotWheelState do.
  static constexpr int kBaseJukebox = 0, kFreeJukebox = 1, kWheelJukebox = 2;

  void OnCloseButtonListener() { CloseMap(false); }
  void OnGaugeButtonClicked();
  void OnMainReelStateStartHandler(int reelIndex, ReelState state, Ref<BaseReel> reel);
  void OnChangeFreespinsHandler(int current, int total);
  void OnTotalBetChangeListener(int64_t totalBet);
  // Grade 1 and up count as unlocking, grade 0 does not. The answer follows the current bet index,
  // so it can change with the bet.
  bool IsUnlockingBet() const { return Info->GetBenefitGrade(Info->TotalBetIndex) > 0; }
  Routine CollectDia();
  void RestartGauge();

  // --- music
  void PlayBaseBGM() const;
  void PlayFreeBGM(float delay) const;
  void PlayWheelBGM() const;
  void StopWheelBGM() const;
  void StopBGM() const;
  static void FadeOutBGM(float duration, float volume);
  static void FadeInBGM(float duration);
  void PlayMapAmbient();
  void StopMapAmbinet();

  // --- the pot bonus
  Routine PotBonusState();
  Routine PotWheelState();
  Routine PotWheelEndState();
  Routine PotFreeSpinStartState();
  Routine OpenPotBonusWheelPopup();
  Routine OpenPotBonusFreePopup();
  void EnterPotBonus();
  Routine ResetBonusMap();
  Routine UnlockAndCloseMap();

  // --- free spins
  void FreespinIn(bool immediately);
  void FreespinOut();
  void SetTransitions(bool isFree, bool immediately) const;
  Routine PlayTotalFreespinBigWin();
  Ref<StickyWild1047> StickyWildIn(SymbolPosition cell) const;
  bool AddStickyWild(int reelIndex, int row, bool fromScatter);
  Routine AddStickyWilds(bool fromScatter, float delay);
  void LoopAllStickyWilds() const;
  void RemoveAllStickyWilds();
  // Takes the list by value because the coroutine outlives the call that starts it; a reference to
  // the temporary would dangle after the first wait.
  Routine DismissStickyWilds(std::vector<Ref<StickyWild1047>> wilds);

  int diaAppearReelCount_ = 0, scatterAppearReelCount_ = 0;
  bool isScatterAppearInaRow_ = false;  // every reel so far has shown a scatter
  double collectDiaTime_ = 0;
  bool wasTotalFreespinBinwin_ = false;
  bool isMapAmbientPlaying_ = false;
  BarSwitch bars_;
};

}  // namespace slots::s1047
