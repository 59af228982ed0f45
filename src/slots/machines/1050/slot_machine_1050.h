/*
 * Runs a slot machine whose spins can lead into a wheel bonus. The overridden states cover
 * entering, spinning, stopping and hitting, and WheelScatterState, WheelSpinState and
 * WheelEndState add the bonus steps. The two halves meet in extraWheelStopIndex: at 0 or above,
 * IsWheelStart reports a wheel for the current result. GetJackpotInfo then separates jackpot
 * wedges from coin wedges, and each kind has its own popup routine. Camera moves, scaling and the
 * bars are driven by small records of timing and by tweens kept as members.
 */
#pragma once
#include "engine/animation/tween.h"
#include "slots/machines/common/common.h"

namespace slots {
// A declaration is enough here because the class holds just a Ref to it; code that calls into it
// needs the full header.
class ReelEffectSymbolLoop;
}

namespace slots::s1050 {

class WheelBonus1050;

enum class WedgeType { DirectPay, Jackpot };
enum class WedgeColor { Red, Yellow, Orange, Green, Pink, Blue, Purple, YellowGreen };

// Marks one wedge as a jackpot. A default entry is not neutral: left as it is, it makes wheelIndex
// 0 a Grand.
struct WheelJackpotInfo {
  RECORD(WheelJackpotInfo)
  int wheelIndex = 0;
  int value = 0;  // 0 Grand, 1 Mega, 2 Major
};
struct CameraMoveInfo {
  RECORD(CameraMoveInfo)
  float moveY = 0, moveDelay = 0, moveDuration = 0;
  Curve moveAnimationCurve = Curve::Linear();
};
// Scale starts at 1 and not 0, so a record that nobody fills in asks for the normal size, at once.
struct ScaleInfo {
  RECORD(ScaleInfo)
  float scale = 1, delay = 0, duration = 0;
  Curve animationCurve = Curve::Linear();
};

// An upright machine of five lines. Its scatters lift the camera to a wheel above the reels.
class SlotMachine1050 : public SlotMachine {
  COMPONENT(SlotMachine1050, SlotMachine)
 public:
  using Sounds = std::vector<Ref<SoundPlayer>>;

  static constexpr std::string_view WHEEL_SCATTER_STATE = "WheelScatterState";
  static constexpr std::string_view WHEEL_SPIN_STATE = "WheelSpinState";
  static constexpr std::string_view WHEEL_END_STATE = "WheelEndState";
  static constexpr std::string_view SYMBOL_ID_WILD = "6", SYMBOL_ID_JACKPOT = "5";
  static constexpr std::string_view CUSTOM_POPUP_BONUS_START = "BonusStartPopup1050";
  static constexpr std::string_view CUSTOM_POPUP_BONUS_DP = "WheelResultDPPopup1050";
  static constexpr std::string_view CUSTOM_POPUP_BONUS_GRAND = "GrandJackpotPopup";
  static constexpr std::string_view CUSTOM_POPUP_BONUS_MEGA = "MegaJackpotPopup";
  static constexpr std::string_view CUSTOM_POPUP_BONUS_MAJOR = "MajorJackpotPopup";
  // Counted from zero, the wedges run from 0 to 21. extraWheelStopIndex is one higher, so the last
  // wedge arrives there as 22.
  static constexpr int WEDGE_MAX_COUNT = 22;

  Ref<Camera> slotCamera;
  Ref<SceneObject> portraitTransform, machineRoot;
  Ref<Image> topVignetting;
  CameraMoveInfo introLookUp, introLookDown, wheelLookUp, wheelLookDown, wheelMoveWithScaleUp;
  ScaleInfo wheelScaleUp, wheelScaleDown;

  Ref<ReelEffect> reelEffect;
  Ref<ReelEffectSymbolLoop> reelEffectSymbolLoop;
  Ref<Animator> payNotiAnim, machineBgAnim, jackpotHudAnimator, reelLightBorderEffect;
  std::vector<Ref<Animator>> reelLightEffectList;
  Ref<Text> payNotiText;
  std::vector<Color> payNotiLineColors;
  Ref<SortingGroup> paylineSortingGroup;
  float paylineZposAll = 0, paylineZposEach = 0;
  int paylineOrderAll = 0, paylineOrderEach = 0;

  Ref<WheelBonus1050> wheel;
  std::vector<WheelJackpotInfo> wheelJackpotInfos;
  float wheelStartPopupDelay = 0.1f, wheelSpinDelay = 0.1f;
  float resultEndDuration = 0, resultHitSymbolDuration = 1;

  Ref<SoundPlayer> baseBGM, wheelBGM, scatterHitSFX, wildAppearSFX, wheelOutroSFX;
  Ref<SoundPlayer> jackpotUnlockSFX, jackpotLockSFX, jackpotAppearSFX;
  Sounds introSfxList, spinSFXList, wheelIntroVoiceSfxList;

  int extraWheelStopIndex = -1;  // the wedge plus one; below 0: no wheel
  std::vector<int> payTypes;     // by payline: the animation of the pay notice

  SlotMachine1050();
  void OnSlotMachineAwake() override;
  void SetupPopups() override;
  void StopSpin(const SpinData& spinData) override;
  void ParsingExtras();
  void ForceStop() override;
  void SkipResult() override;
  bool IsJackpot(const SpinResult& spinResult, int enabledJackpotGrade) override;
  using Base::GetStateBeforeEnd;
  // Overriding one overload hides the others of that name, so the using line above keeps those of
  // the base callable on this class.
  std::string GetStateBeforeEnd(const StateBeforeEndFlags& flags) override;

  Routine EnterState() override;
  Routine Intro();
  Routine SpinStartState() override;
  Routine SpinStopState() override;
  Routine HitState() override;
  Routine HitNormalState() override;
  Routine HitBigwinState() override;

  // --- the wheel
  bool IsWheelStart() const { return extraWheelStopIndex >= 0; }
  // Null is a normal answer here, not an error, so test the pointer before reading the grade from
  // it.
  const WheelJackpotInfo* GetJackpotInfo(int wedge) const;  // none: the wedge pays coins
  Routine WheelScatterState();
  Routine WheelSpinState();
  Routine WheelEndState();
  Routine OpenBonusStartPopup();
  // The arguments match those of BonusDPPopup1050::Open in order and type. The wedge is a
  // zero-based index there, not the raw extraWheelStopIndex.
  Routine OpenBonusDPPopup(int64_t bet, int64_t win, int wedge);
  Routine OpenBonusJackpotPopup(int grade, int64_t win);
  // The record is taken by value on purpose: a coroutine keeps its own copy of such a parameter,
  // which stays valid after the caller's has gone. A reference could dangle once the routine
  // suspends.
  Routine MoveCamera(float alpha, float alphaDuration, CameraMoveInfo move);
  Routine PlayScaleAnimation(ScaleInfo scale);
  void ControlTopAndBottomUI(bool isOn, bool top, bool bottom, bool other, float delay) {
    bars_.Start(*this, isOn, top, bottom, other, delay);
  }

  // --- the cabinet
  void OnReelStateStartHandler(int reelIndex, ReelState state, Ref<BaseReel> reel);
  void PlayReelLightEffect(int reelIndex, std::string_view trigger);
  void PlayReelLightBorderEffect(std::string_view trigger);
  void PlayMachineWinAnimation();
  void StopMachineWinAnimation();
  void PlayJackpotHudStartAnimation();
  void PlayJackpotHudAnimation(int grade);
  // Grades run from 0 to 2, so -1 matches none of them and stands for no jackpot.
  void StopJackpotHudAnimation() { PlayJackpotHudAnimation(-1); }
  void OnBenefitJackpotChanged(int jackpotId, bool isOn, bool isFirstUpdate);

  // --- the pay notice
  bool IsValidPayNoti() const { return !skipResult && Info->SpinResult.WinCoinsFeature == 0; }
  void OnPaylineDrawEvent(const SpinResult::WinInfo& win);
  void OnPaylineDrawAllEvent();
  void RollingPayNoti() { SetPayNoti(0); }
  void UpdatePaylinesOrder(int order, float z);

  // --- sounds
  void PlaySpinSFX();
  void StopSpinSFX() { StopRandomSound(spinSFXList); }
  static void PlayRandomSound(const Sounds& list);
  static void StopRandomSound(const Sounds& list);

 private:
  void SetPayNoti(int value);
  int PayTypeOfLargestWin() const;

  float topVignettingDefaultAlpha_ = 0;
  int currentSpinSfxIndex_ = 0;
  // Kept as members, the tweens outlive the routine that starts them, and other methods can still
  // reach a running one.
  Tween cameraTween_, scaleTween_;
  BarSwitch bars_;
};

}  // namespace slots::s1050
