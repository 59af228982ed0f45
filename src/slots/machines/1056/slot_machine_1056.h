/*
 * Runs a three-reel slot machine by overriding the spin, result, hit and respin states of its base
 * class. StopSpin takes an answer, SpinPreStopState copies its pot step into currentPotStep, and
 * SpinEndState sends the flames to the pot and plays a change of step. CurrentEffectType holds the
 * look now shown, and the summary line, the wild and long-spin sounds and the trigger that ends a
 * hit effect are chosen from it. Is5xModeStep reads currentPotStep, so it lags behind the answer
 * until SetCurrentPotStep has run. RespinStartState sets a respin up and RespinEndState takes it
 * down again.
 */
#pragma once
#include "engine/ui/describable.h"
#include "slots/framework/machine/slot_machine.h"
#include "slots/framework/ui/bottom_ui.h"
#include "slots/machines/common/common.h"

namespace slots::s1056 {

// Selects texts, sounds and triggers in several switches, so a new value needs a case in each.
// Respin5xResult is passed to OpenTopScreenByState for the final count, while the look stays
// Respin5x.
enum class EffectType { Idle, Respin, Respin5x, Respin5xResult, Mode5x };
ENUM_NAMES(EffectType, Idle, Respin, Respin5x, Respin5xResult, Mode5x)
enum class BGMType { Base, Respin, Mode5x };

// Three reels under a sizzling pot. Flames from marked cells raise the pot, whose last step is the
// 5x mode. In a respin only the outer reels spin.
class SlotMachine1056 : public SlotMachine, public Describable {
  COMPONENT(SlotMachine1056, SlotMachine)
 public:
  using Sounds = std::vector<Ref<SoundPlayer>>;
  using Symbols = std::vector<Ref<Symbol>>;

  // The same name is used to cache the popup at the start and to open it in HitJackpot.
  static constexpr std::string_view POPUP_JACKPOT = "JackpotPopup1056";
  static constexpr std::string_view summary_wait_spin = "HIT SPIN TO START!";
  static constexpr std::string_view summary_spin_1 = "BEST OF LUCK!", summary_spin_2 = "GOOD LUCK!";
  static constexpr std::string_view summary_respin_start = "SIZZLING RESPIN ON FIRE!";
  static constexpr std::string_view summary_5x_mode_on = "SUPER BONUS MODE ON!";
  static constexpr std::string_view summary_5x_respin_start = "SUPER SIZZLING RESPIN!";
  static constexpr std::string_view summary_jackpot = "JACKPOT WINNER!";
  static constexpr std::string_view summary_big_win = "CONGRATULATIONS!", summary_blank = "";
  // Positions in the extras of an answer: first a bit mask of the cells with flames, then the
  // pot's step.
  static constexpr int EXTRA_OVERLAY_INDEX = 0, EXTRA_POTSTEP_INDEX = 1;
  // The step at which the pot is full. Lower steps, from 0 to 3, belong to the base game.
  static constexpr int MODE5X_ON_POTSTEP = 4;
  static constexpr int WINSOUND_BASE_INDEX = 0, WINSOUND_SPECIAL_INDEX = 1;

  Ref<SceneObject> bottomUI;   // holds the control bar; none: it stays where the host has put it
  Ref<ReelEffect> reelEffect;  // preset 1 is that of the 5x mode
  Ref<Animator> machineAnimator, machineLightAnimator, uiPotSizzlingAnimator, uiJackpotAnimator;
  Ref<Animator> uiBetAreaAnimator, topScreenAnimator;
  // Ids that light up when a reel has slowed down. A sound comes only with the ids that
  // PlayWildSound knows.
  std::vector<std::string> wildSymbolIDList;
  std::vector<Ref<SceneObject>> sizzlingPotMoveList;  // a flame for each cell, reel by reel
  // The first is how long one flame stays visible on its way, the second the gap between the
  // starts of two flames.
  float potSaveDelayTimeValue = 0, potMoveDelayTimeValue = 0;
  // Time for which the result screen shows 0 before it counts up to the total.
  float respin5xResultCountDelayTimeValue = 0;
  Ref<Text> respin5xResultText;
  Ref<SoundPlayer> baseBGM, respinBGM, mode5xBGM;
  // The first two are played in turn, one sound for each spin, while the endless sounds are picked
  // at random.
  Sounds spinSFXList, mode5xSpinSFXList, Respin5xEndlessSFXList;
  Sounds baseIntroSFXList, respinIntroSFXList, mode5xIntroSFXList, respin5xIntroSFXList;
  Ref<SoundPlayer> respinSpinSFX, respin5xSpinSFX;
  Ref<SoundPlayer> baseWildNormalSFX, baseWildNormal3SFX, baseWildNormal5SFX;
  Ref<SoundPlayer> respinWildNormalSFX, respinWildNormal3SFX, respinWildNormal5SFX;
  Ref<SoundPlayer> mode5xWildNormalSFX, mode5xWildNormal3SFX, mode5xWildNormal5SFX;
  Ref<SoundPlayer> respinEndlessSFX, respinPopJackpotBellSFX, potSwingSFX, mode5xAlmostSFX;
  Ref<SoundPlayer> beforeBigwinPopupBellSFX, baseReelBackSFX;
  Ref<SoundPlayer> baseFlameTrailSFX, baseFlameGetSFX, basePotUpgradeSFX, respin5xOutro10SFX;
  Ref<SoundPlayer> baseLongSpinSFX, respinLongSpinSFX, mode5xLongSpinSFX, respin5xLongSpinSFX;

  EffectType CurrentEffectType = EffectType::Idle;
  // Step of the last answer that SetCurrentPotStep has taken over. ExtraPotStep can already be
  // ahead of it.
  int currentPotStep = 0;
  bool IsUpgrade = false;  // the last answer has changed the pot's step
  bool Is5xModeStep() const { return currentPotStep == MODE5X_ON_POTSTEP; }
  // True just for the answer that fills the pot: 3 to 4 gives true, while staying at 4 gives
  // false.
  bool Is5xModeOn() const { return Is5xModeStep() && IsUpgrade; }
  int ExtraPotStep() const;
  // A fall counts as well, so the reset from 4 to 0 is also an upgrade in this sense.
  static bool IsPotStepUpgrade(int before, int after) { return before != after; }

  void OnSlotMachineAwake() override;
  void StopSpin(const SpinData& spinData) override;
  Routine EnterState() override;
  Routine IdleState() override;
  Routine SpinStartState() override;
  Routine SpinPreStopState() override;
  Routine SpinStopState() override;
  Routine SpinEndState() override;
  Routine ResultStartState() override;
  Routine ResultEndState() override;
  Routine HitState() override;
  Routine HitBigwinState() override;
  Routine HitJackpotState() override;
  Routine RespinStartState() override;
  Routine RespinEndState() override;
  using Base::HitJackpot;
  Routine HitJackpot(int jackpotGrade, int64_t winCoins, int64_t totalWinCoins,
                     bool dispatchWinCoins, bool hitSymbols) override;
  bool JudgeIncludeLinepay() const;
  void Describe(Description& out) override;

  // --- the summary line and the cabinet
  void SetSummary(std::string_view text);
  void SetSummaryAnimation(BottomUI::SummaryAnimType type);
  void SetSummaryByType(EffectType type);
  void SetSpinSummary();
  static void ApplyEffectAnimators(std::string_view trigger,
                                   const std::vector<Ref<Animator>>& animators);
  std::string_view HitEffectByWinGrade(WinGrade grade);  // a trigger, or empty
  static std::string_view GetHashAnyTrigger(EffectType type);
  void TurnOnHitEffect();
  void TurnOffHitEffect();

  // --- sounds
  void PlayBGM(BGMType type);
  static BGMType BGMTypeByCurrentType(EffectType type);
  void PlaySpinSFX(bool isRespin, bool is5x);
  void StopSpinSFX();
  static void RandomPlaySFXList(const Sounds& sounds);
  void PlayBaseWildSFX(std::string_view symbolID);
  void PlayRespinWildSFX(std::string_view symbolID);
  void PlayMode5xWildSFX(std::string_view symbolID);
  void PlayReelEffectSound();
  void StopReelEffectSound();

  // --- the reels
  void SetupReelEffectByEffectType();
  // Only the outer reels, 0 and 2, take part in the spin until RespinReelEffectOff.
  void RespinReelEffectOn() { SetSpinReelIndex({0, 2}); }
  void RespinReelEffectOff() { ResetSpinReelIndex(); }
  void OnReelStateEndHandler(int reelIndex, ReelState state, Ref<BaseReel> reel);
  bool IsPaylinePosition(int reelIndex, int row) const;
  void MainSymbolsAction(const std::function<void(Ref<Symbol>)>& action);
  void AllSymbolsAction(const std::function<void(Ref<Symbol>)>& action);
  void CenterReelSymbolsAction(const std::function<void(Ref<Symbol>, int)>& action);

  // --- flames and the pot
  static bool IsOverlaySymbol(const Symbol& symbol);
  bool HasOverlaySymbol() const;
  void CachingOverlaySymbol();
  static void CancleOverlaySymbol(Symbols& symbols, bool setIdle);
  static void SetVisualOverlaySymbol(Symbol& symbol, SymbolVisualType type);
  float CalcDelayUpgradeTime(const std::vector<SymbolPosition>& positions, bool withPotSave) const;
  // Takes the positions by value, because it is started without being awaited and needs a list
  // that outlives the caller's.
  Routine SizzlingPotMove(std::vector<SymbolPosition> positions, size_t index);
  void PotSaveTrigger();
  void SetCurrentPotStep();
  void ApplyPotStepUpgrade();
  void Show5xMode();
  Routine ApplyMode5x();
  Routine TurnOnEffectForEnterState();
  Routine OpenTopScreenByState(EffectType type);
  static float GetAnimationClipDuration(const Animator& animator, std::string_view name);

 private:
  void SetEffectType(EffectType type);  // with its summary
  bool ShowsRespin() const;
  void TriggerCabinet(std::string_view trigger);

  // What the pot displays. It follows currentPotStep only when the change is shown, so Describe
  // does not give the result away early.
  int shownPotStep_ = 0;
  bool isPreviousHit_ = false;
  int respinCount_ = 0, mode5xSpinCount_ = 0;
  int almostSFXPlayCount_ = 0;  // the spin of the 5x mode that teases
  // Raised before use, so -1 makes the first spin play sound 0.
  int currentSpinSFXIndex_ = -1, currentRespin5xSpinSFXIndex_ = -1;
  // The running respin was in the 5x mode when it started.
  bool is5xModeForRespin_ = false;
  // Set at the end of a respin and cleared by the next spin, which then drops the symbols in
  // cache5xRespinSymbolList_.
  bool isAfter5xRespinFirst_ = false;
  // Symbols that show another look in place of Idle.
  Symbols cacheSideReelOverlaySymbolList_, cacheCenterReelOverlaySymbolList_;
  Symbols cache5xRespinSymbolList_;
};

}  // namespace slots::s1056
