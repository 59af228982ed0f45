/*
 * Runs the ordinary spin and chooses what follows it. StopSpin takes in the server's answer: it
 * stores the beetles' cells, updates the coins and adjusts the jackpots to them. SpinStopState
 * hands those coins to the reels, and GetStateBeforeEnd picks the beetles, the link feature or the
 * base's choice. While the link board is active, StartSpin and StopSpin go to it instead.
 */
#include "slots/machines/1020/slot_machine_1020.h"

#include "engine/animation/skeleton.h"
#include "engine/ui/canvas.h"
#include "slots/machines/1020/link_feature.h"
#include "slots/machines/1020/link_feature_gate_animation.h"
#include "slots/machines/1020/link_feature_hud.h"
#include "slots/machines/common/coin_link/coins.h"
#include "slots/machines/common/common.h"

namespace slots::s1020 {

FIELDS(SlotMachine1020, root, rootMainY, rootFeatureY, rootMainScale, rootFeatureScale,
       rootMainScaleDelay, rootFeatureAutoStartDelay, rootMainMoveDuration, rootFeatureMoveDuration,
       intro, introDuration, coinSymbolID, coinWeightInfoList, beetleLightSkeleton,
       beetleStateStartDelay, beetleStateEndDelay, beetleAppearPostionList, beetleAppearInterval,
       beetleChoiceDelay, beetleResultInterval, beetleResultMoveDuration, beetleLightLoopDelay,
       beetleStartPos, beetleReference, beetleAngleSpeed, beetleMaxRadius, beetleMoveDuration,
       beetleMoveSpeedRatio, beetleShakeDuration, beetleShakeStrength, beetleShakeVibrato,
       beetleShakeRandomess, linkFeature, linkFeatureGateAnim, linkFeatureHUD, coinLightStartDelay,
       coinLightEndDelay, coinLightInterval, featureStartButton, regularBgm, freeBgm, bonusBgm,
       introSound, freeSpinSfx, gateSound, gateCloseSound, gateOpenSound, linkFeatureHitSFX,
       freeStartSfx, threeBeetlesFlySfx, beetleMoveSfx, beetleToCoinSfx, beetleDestroySfx)
METHODS(SlotMachine1020, OnFeatureStartTrigger)

SlotMachine1020::SlotMachine1020() {
  AddState(LINK_FEATURE_START_STATE, &SlotMachine1020::LinkFeatureStartState);
  AddState(LINK_FEATURE_END_STATE, &SlotMachine1020::LinkFeatureEndState);
  AddState(BEETLE_STATE, &SlotMachine1020::BeetleState);
}

// --- set-up

void SlotMachine1020::OnCreated() {
  Base::OnCreated();
  intro->SetActive(false);
  // Holds both tunes back for the length of the intro. Intro sets the delays to 0 again, so that a
  // later start, such as after the link feature, isn't late.
  regularBgm->delay = freeBgm->delay = introDuration;
  ZoomRoot(rootMainScale, rootMainY, 0);
  featureStartButton->object->SetActive(false);
}

void SlotMachine1020::OnSlotMachineStart() {
  spinEnabled_ = true;
  coinHelper_ = CoinHelper(coinWeightInfoList);
  coinManager_ = CoinManager();
  OnAutoSpin.Add(this, &SlotMachine1020::OnAutoSpinHandler);
  OnFastSpin.Add(this, &SlotMachine1020::OnFastSpinHandler);
  SetupBeetles();
  SwitchReelGroup(ReelGroupType::Main);
  SetRandomCoinValues();
  ShowBeetleLightEffect(BeetleLightType::Idle);
}

Routine SlotMachine1020::EnterState() {
  co_await Intro();
  co_await Base::EnterState();
}

Routine SlotMachine1020::Intro() {
  intro->SetActive(true);
  Play(introSound);
  co_await Seconds(introDuration);
  intro->SetActive(false);
  intro->Destroy();
  regularBgm->delay = freeBgm->delay = 0;
}

// --- spins

void SlotMachine1020::StartSpin() {
  // Refuses a start while the gate hides the change of boards; otherwise a press could spin reels
  // that are about to be switched off.
  if (!spinEnabled_) return;
  if (GetCurrentReelGrouopType() == ReelGroupType::Link)
    linkFeature->StartSpin();
  else
    Base::StartSpin();
}

void SlotMachine1020::StopSpin(const SpinData& spinData) {
  // Returns before the coins are updated: the feature and ShowFeatureWin still need those of the
  // spin that led here.
  if (GetCurrentReelGrouopType() == ReelGroupType::Link) return linkFeature->StopSpin();
  Base::StopSpin(spinData);
  UpdateBeetlePosList(spinData);
  coinManager_->UpdateCoins(*Info);
  if (SetJackpotCoins()) DispatchChangeJackpotCoins(Info->jackpotCoins);
}

bool SlotMachine1020::SetJackpotCoins() {
  std::vector<int64_t> jackpots = Info->jackpotCoins;
  for (const CoinInfo& coin : coinManager_->Coins())
    RaiseJackpot(jackpots, coin.Jackpot, coin.Coin);
  // The exchange stores the new list and gives back the old one to compare. Going from {100, 500}
  // to {100, 700} returns true; a list left as it was returns false, and nothing is dispatched.
  return std::exchange(Info->jackpotCoins, jackpots) != jackpots;
}

void SlotMachine1020::SetRandomCoinValues() {
  coinHelper_->SetRandomReelStripsValueForCoins(*reelGroup, coinSymbolID, GetCurrentTotalBet());
}

Routine SlotMachine1020::SpinStartState() {
  SetRandomCoinValues();
  if (CurrentReelMode == ReelMode::Free) Play(freeSpinSfx);
  co_await Base::SpinStartState();
}

Routine SlotMachine1020::SpinStopState() {
  // Comes before the base's stop state, so that the coins coming to rest carry the server's
  // amounts and not the random ones from SpinStartState.
  CoinHelper::SetReelStripsStopValueWithCoinDatas(*reelGroup, coinSymbolID, GetCurrentTotalBet(),
                                                  *coinManager_, Info->SpinResult.ReelStopInfoList);
  co_await Base::SpinStopState();
}

std::string SlotMachine1020::GetStateBeforeEnd() {
  // The beetles go first. BeetleState empties its list of cells and then asks here again, so the
  // second call passes on to the link feature or the base.
  if (IsBeetleStateTrigger()) return std::string(BEETLE_STATE);
  if (IsLinkFeatureTrigger()) return std::string(LINK_FEATURE_START_STATE);
  return Base::GetStateBeforeEnd();
}

// --- free spins

Routine SlotMachine1020::FreespinStartState() {
  co_await Base::FreespinStartState();
  Play(freeStartSfx);
}

Routine SlotMachine1020::OpenFreespinPopup() {
  return OpenOwnPopup<FeaturePopup>(*this, "FreeSpinPopup")
      .OnInitialize(&FeaturePopup::Initialize, IsAutoClose(), useVibrate)
      .SetBackgroundAlpha(0.8f)
      .WaitForClose();
}

Ref<SoundPlayer> SlotMachine1020::CurrentBgm() const {
  return CurrentReelMode == ReelMode::Regular ? regularBgm : freeBgm;
}

}  // namespace slots::s1020
