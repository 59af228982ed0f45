#pragma once
#include "engine/animation/ease.h"
#include "engine/ui/describable.h"
#include "slots/framework/machine/slot_machine.h"
#include "slots/machines/common/multiplier_pot/parts.h"

namespace slots {

// What 1045 and 1070 have in common: three reels, a multiplier reel that stops after them, and a
// pot that climbs as multipliers land. Before longer free games the low multipliers are struck out.
// The first three extras are the symbols of the multiplier reel.
class MultiplierPotMachine : public SlotMachine, public Describable {
  COMPONENT(MultiplierPotMachine, SlotMachine)
 public:
  enum class PotState { None, Appear, Upgade };  // no coin; a coin; one that raises the pot

  static constexpr int EXTRA_VALUE_MAINSYMBOL_COUNT = 3, EXTRA_INDEX_MULTIPLE_ID = 1;
  static constexpr int LAST_REEL_INDEX = 2, EXTRA_REEL_INDEX = 0, EXTRA_REEL_MAINSYMBOL_INEX = 1;
  static constexpr int kLowestMultiplier = 10;  // its symbol id
  static constexpr std::string_view rowSymbolID_1 = "10", rowSymbolID_2 = "11";
  static constexpr std::array POT_POS{-0.2f, 0.0f, 0.2f, 0.4f, 0.6f, 0.8f};
  static constexpr float POT_POS_DEFAULT = -0.4f;
  static constexpr std::string_view HIT_TRIGGER = "hit", EMPHASIS_TRIGGER = "emphasis";
  static constexpr std::string_view POT_COIN_TRAIL_TRIGGER = "trail", POT_FREESPIN = "freespin";
  static constexpr std::string_view POT_COMPLETE = "complete", POT_RESET = "reset";
  static constexpr std::string_view REEL_LONG_SPIN_TRIGGER = "longSpin";
  static constexpr std::string_view REEL_APPEAR_TRIGGER = "appear";
  static constexpr std::string_view FREE_COUNT_TRIGGER = "count", FREE_MULTI_TRIGGER = "multi";
  static constexpr std::string_view FREE_TO_RESULT_TRIGGER = "freeToResult";
  static constexpr std::string_view RESULT_TO_NORMAL_TRIGGER = "resultToNormal";
  static constexpr std::string_view NORMAL_TO_FREE_TRIGGER = "normalToFree";
  static constexpr std::string_view NORMAL_TO_FREE_LOCK_TRIGGER = "normalToFreeLock";
  static constexpr std::string_view FORCE_FREESPIN_TRIGGER = "forcefreespin";
  static constexpr std::string_view MACHINE_LIGHT_FREESPIN = "freespin";
  static constexpr std::string_view MACHINE_LIGHT_WINGRADE = "winGrade";
  static constexpr std::string_view MACHINE_LIGHT_COMPLETE = "complete";
  static constexpr std::array nudgeVector{-1, 0, 1};

  Ref<Animator> slotAnimator, flexibleAnimator, machineLightAnimator, extraFireAnimator;
  Ref<Animator> potCoinAnimator, potAnimator, extraReelAnimator;
  std::vector<Ref<Animator>> reelAnimator;
  Ref<SceneObject> machineTopObject;  // free spins end only when it shows again
  Ref<PotAnimationCtrl> potControl;
  Ref<ReelEffect> reelEffect;
  Ref<SymbolPool> symbolPool, extraSymbolPool;
  Ref<ReelGroup> extraReelGroup;
  Ref<MultiplierPotUI> slotUI;
  std::string emptySymbolID;
  Ref<SceneObject> potCoinTransform;
  std::vector<Ref<SceneObject>> potStepBG, frameRoots;
  float freespinHitDelayTime = 0, titleIntroDelayTime = 0, freeSirenDelayTime = 0;
  float normalToFreeTime = 0, normalToFreeEndTime = 0, freeToResultTime = 0;
  float potCoinTime = 0, potCoinEndTime = 0, potMoveBeforeDelayTime = 0;
  float potCoinMoveTime = 0, potCoinFreeMoveTime = 0, potAppearTime = 0;
  float potUpgradeTime = 0, potUpgradeDelayTime = 0, potCompleteTime = 0, potResetTime = 0;
  float zoomInValue = 1, zoomOutValue = 1, zoomInTime = 0, zoomOutTime = 0;
  Ease zoomInEase = Ease::Linear, zoomOutEase = Ease::Linear;
  float deleteSymbolWaitingTime = 0, deleteEventEndTime = 0;
  int rateNudgeUp = 0, rateNudgeDown = 0;  // percent
  Ref<SoundPlayer> normalBGM, freeBGM, longspinSound, extraReelStopSound;
  Ref<SoundPlayer> extraNormalLongSpinSound, extraFreeLongSpinSound, coinTrailSound;
  std::vector<Ref<SoundPlayer>> extraSymbolHitSound, freeIntro_title_Sound;
  Ref<SoundPlayer> freeIntro_potExplo_Sound, freeWinNormalSound, freeWinBigSound;
  Ref<SoundPlayer> freeExtraDelMoveSound, freeExtraDelSound, freeEndFireEffectSound;
  Ref<SoundPlayer> potUpgradeSound, nudgeSound, potResetSound, sirenSound;

  Ref<MultiplierReel> extraReel;
  int currentPotIndex = 0;
  PotState potState = PotState::None;
  bool isFreespinEnd = false;  // the pot has been reset after the free spins
  std::array<float, 3> weights{};

  Routine EnterState() override;
  Routine IdleState() override;
  Routine SpinStartState() override;
  Routine SpinStopState() override;
  Routine HitState() override;
  Routine ScatterState() override;
  Routine FreespinStartState() override;
  Routine ResultEndState() override;
  void UpdateEnableReelGroupList() override;
  using Base::StartSpin;
  void StartSpin() override;
  void OnReelModeChanged(ReelMode mode) override;
  void Describe(Description& out) override;

  // --- the cabinet
  void ChangeReelModeEnv();
  void FreeSpinSymbolVisualChange(bool resetToIdle);
  void SetAllSymbolVisualIdle();
  void OnReelStateHit(bool on);
  void OnPaylineDrawAllEvent();
  void OnPaylineDrawEvent(const SpinResult::WinInfo&) { OnPaylineDrawAllEvent(); }
  void OnZoomIn();
  void OnZoomOut();
  void OnUnlockButtonClicked(int unlockBetIndex);
  Routine FreespinIntroSiren();
  Routine FreeSpinSoundPlay();

  // --- the multiplier reel
  void ExtraSpinEndState();  // stops it
  void SetExtraReelStopInterval();
  float CalculateMultiValueToWinCoin() const;  // the win in whole bets, at least 1 if there is any
  void SetNudgeWeights();
  int GetRandomValue() const;
  void SetNudgeCount();
  int GetMultipleIndex() const;  // which sound the multiplier has; -1: none
  void PlayExtraHitSound();
  void SetVisualInExtraLongSpin();
  void OnReelStateStart(int reelIndex, ReelState state, Ref<BaseReel> reel);
  virtual void OnReelStateEnd(int reelIndex, ReelState state, Ref<BaseReel> reel);
  void OnExtraReelStateStart(int reelIndex, ReelState state, Ref<BaseReel> reel);
  virtual void OnExtraReelStateEnd(int reelIndex, ReelState state, Ref<BaseReel> reel);
  void OnReelEffectAppear(int presetIndex, int reelIndex, Ref<BaseReel> reel);
  void OnReelEffecDisappearDetail(int presetIndex, int reelIndex, Ref<SceneObject> effect);
  Routine StopLongSpinSound(int presetIndex);

  // --- the pot
  virtual void SetupPotState();
  void SetCurrentPotState(int potIndex);
  void PotCoinEffect(int multiplierID);
  static std::string GetTriggerName(std::string_view name, int multiplierID);
  virtual Routine OnPotCoin();
  virtual Routine PlayResetCoins();

  // --- striking low multipliers out
  bool IsValidEventReelSymbol(std::string_view id) const;
  bool IsContinueEventMoveReel(const std::vector<std::string>& ids) const;
  void ChangeExistDeleteSymbol();
  Routine EventReelControl();
  void TestBtnEventRrel() { StartRoutine(EventReelControl()); }

 protected:
  explicit MultiplierPotMachine(int potExtraIndex) : EXTRA_INDEX_POT_STATE(potExtraIndex) {}

  // --- steps in which the machines differ
  virtual Routine ShowFreeMultiplier();  // of a win in the free spins
  virtual Routine IntroduceFreeSpins() = 0;
  virtual void DressReelsForFreeSpins() {}
  virtual bool WaitsForPot() const { return true; }

  // --- steps of which they make their own states
  int MultiplierID() const;
  Ref<Symbol> MiddleMultiplier() const;  // none: the reel shows a blank there
  bool IsFree() const { return CurrentReelMode == ReelMode::Free; }
  void MovePot(float height, float duration);
  bool SendPotCoin();  // false: the multiplier is a blank
  Routine ReceivePotCoin();
  void ShowFreeResult();
  void ClearFreeSpinLook();
  void LeaveFreeResult();

  const int EXTRA_INDEX_POT_STATE;

 private:
  int PotIndex() const;
  void OnMultiplierLanded();

  // Of the coin in flight: the next spin may begin before it arrives.
  PotState stateOfCoin_ = PotState::None;
  int potIndexOfCoin_ = 0;
};
ENUM_NAMES(MultiplierPotMachine::PotState, None, Appear, Upgade)

}  // namespace slots
