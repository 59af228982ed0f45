#pragma once
#include "engine/animation/tween.h"
#include "slots/framework/foundation/pools.h"
#include "slots/framework/machine/slot_machine.h"
#include "slots/machines/1020/coins.h"

namespace slots::s1020 {

class LinkFeature;
class LinkFeatureGateAnimation;
class LinkFeatureHUD;

// Coins carry amounts and jackpots. Enough of them start the link feature: a gate closes over the
// reels, and opens on a board on which more coins land. In free spins beetles make coins of other
// symbols before that.
class SlotMachine1020 : public SlotMachine {
  COMPONENT(SlotMachine1020, SlotMachine)
 public:
  enum class ReelGroupType { Main, Link };
  enum class BeetleLightType { Idle, Hit };

  static constexpr std::string_view LINK_FEATURE_START_STATE = "LinkFeatureStartState";
  static constexpr std::string_view LINK_FEATURE_END_STATE = "LinkFeatureEndState";
  static constexpr std::string_view BEETLE_STATE = "BeetleState";
  static constexpr int BEETLE_EXTRA_LENGTH = 3;  // the first extras: the cells where beetles land
  static constexpr int BEETLE_TRIGGER_SYMBOL_MIN = 3, BEETLE_TRIGGER_SYMBOL_MAX = 5;

  SlotMachine1020();

  Ref<SceneObject> root;  // smaller and lower while the link board shows
  float rootMainY = 0.13f, rootFeatureY = -0.19f;
  float rootMainScale = 1.13f, rootFeatureScale = 0.92f;
  float rootMainScaleDelay = 0.3f;
  float rootFeatureAutoStartDelay = 5;
  float rootMainMoveDuration = 2, rootFeatureMoveDuration = 2;
  Ref<SceneObject> intro;
  float introDuration = 2.5f;
  std::string coinSymbolID = "10";
  std::vector<CoinWeightInfo> coinWeightInfoList;

  Ref<SkeletonAnimation> beetleLightSkeleton;
  float beetleStateStartDelay = 0.5f, beetleStateEndDelay = 0.5f;
  std::vector<Vec3> beetleAppearPostionList;  // where they wait
  float beetleAppearInterval = 0.4f;
  float beetleChoiceDelay = 1.5f;
  float beetleResultInterval = 0.2f, beetleResultMoveDuration = 0.2f;
  float beetleLightLoopDelay = 5;
  Ref<SceneObject> beetleStartPos;
  Ref<SceneObject> beetleReference;
  float beetleAngleSpeed = 5;  // radians a second
  float beetleMaxRadius = 3;
  float beetleMoveDuration = 2;
  float beetleMoveSpeedRatio = 1.3f;  // by which the middle of the spiral is there earlier
  float beetleShakeDuration = 0.3f, beetleShakeStrength = 0.35f;
  int beetleShakeVibrato = 25;
  float beetleShakeRandomess = 70;

  Ref<LinkFeature> linkFeature;
  Ref<LinkFeatureGateAnimation> linkFeatureGateAnim;
  Ref<LinkFeatureHUD> linkFeatureHUD;
  float coinLightStartDelay = 0.3f, coinLightEndDelay = 0.8f, coinLightInterval = 0.14f;
  Ref<CanvasGroup> featureStartButton;

  Ref<SoundPlayer> regularBgm, freeBgm, bonusBgm;
  Ref<SoundPlayer> introSound, freeSpinSfx, gateSound, gateCloseSound, gateOpenSound;
  Ref<SoundPlayer> linkFeatureHitSFX, freeStartSfx;
  Ref<SoundPlayer> threeBeetlesFlySfx, beetleMoveSfx, beetleToCoinSfx, beetleDestroySfx;

  void OnFeatureStartTrigger() { featureStartTrigger_ = true; }
  ReelGroupType GetCurrentReelGrouopType() const;

  void OnSlotMachineStart() override;
  Routine EnterState() override;
  Routine SpinStartState() override;
  Routine SpinStopState() override;
  Routine FreespinStartState() override;
  using Base::OpenFreespinPopup;
  Routine OpenFreespinPopup() override;
  using Base::GetStateBeforeEnd;
  std::string GetStateBeforeEnd() override;
  using Base::StartSpin;
  void StartSpin() override;
  void StopSpin(const SpinData& spinData) override;

 protected:
  void OnCreated() override;

 private:
  Routine Intro();
  bool SetJackpotCoins();
  void SetRandomCoinValues();
  Ref<SoundPlayer> CurrentBgm() const;

  // --- the link feature
  bool IsLinkFeatureTrigger() const { return Info->SpinResult.WinCoinsFeature > 0; }
  Routine LinkFeatureStartState();
  Routine LinkFeatureEndState();
  Routine CoinLightEffect();
  Routine CloseGateOverReels();
  Routine WaitForFeatureStart();
  Routine ShowFeatureWin();
  void SwitchReelGroup(ReelGroupType type);
  void SetupLinkFeature();
  std::vector<std::string> GetCurrentSymbolList() const;
  void ChangeSubstitueSymbolVisualsByReelGroupType(ReelGroupType type);
  void ZoomRoot(float scale, float y, float duration);
  void OnAutoSpinHandler(bool on);
  void OnFastSpinHandler(bool on);

  // --- beetles
  void SetupBeetles();
  void UpdateBeetlePosList(const SpinData& spinData);
  bool IsBeetleStateTrigger() const;
  Routine BeetleState();
  Routine FlyAndHover(Ref<SceneObject> beetle, Vec3 target);
  Routine MoveBeetle(Ref<SceneObject> beetle, Vec3 target);
  Routine IdleBeetle(Ref<SceneObject> beetle);
  Tween SendBeetle(Ref<SceneObject> beetle, int cell);
  void LoseBeetle(Ref<SceneObject> beetle);
  void ChangeToCoin(int cell);
  void ShowBeetleLightEffect(BeetleLightType type);
  Routine IdleBeetleLightLoop();

  Held<CoinHelper> coinHelper_;
  Held<CoinManager> coinManager_;
  bool spinEnabled_ = false;  // not while the reels and the link board change places
  bool featureStartTrigger_ = false;
  std::vector<int> beetlePosList_;  // of the last answer; below 0: one beetle fewer
  GameObjectPool<SceneObject> beetlePool_;
  RoutineHandle beetleLightLoop_;
};

}  // namespace slots::s1020
