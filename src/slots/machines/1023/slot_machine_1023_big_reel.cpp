// Free spins, in which the big reel stands for the three reels in the middle.
#include "engine/text/text.h"
#include "slots/framework/reels/effects/reel_effect.h"
#include "slots/framework/reels/strips/reel_strip_helper.h"
#include "slots/machines/1023/slot_machine_1023.h"
#include "slots/machines/common/coin_link/fading.h"
#include "slots/machines/common/common.h"

namespace slots::s1023 {

// Setup and clear both use this one list, so the reel set that is removed matches the one that was
// added.
static const std::vector<int> kCoveredReels(CoinManager1023::freeHideReelIndexes.begin(),
                                            CoinManager1023::freeHideReelIndexes.end());

// Takes the ids by value, so the caller's list stays as it was.
static std::vector<std::string> AsBigIds(std::vector<std::string> ids) {
  for (std::string& id : ids) id += kBigSuffix;
  return ids;
}

void SlotMachine1023::SetupBigReelInfo() {
  bigReel->reelStrip.Setup(GetBigReelStripIds());
  bigReel->Initialize();
}

std::vector<std::string> SlotMachine1023::GetBigReelStripIds() const {
  return AsBigIds(text::Split(bigReelStripDefalut, ","));
}

// Takes the middle column of the answer and turns its small ids into big ones, to serve as the
// stop of the big reel.
std::vector<std::string> SlotMachine1023::GetBigSymsList() const {
  return AsBigIds(
      SlotMachineUtils::ConvertSymsToList(Info->GetSyms(), reelGroup->Column(), reelGroup->Row())
          .at(FIXED_REEL_INDEX));
}

// --- the two looks

Routine SlotMachine1023::FreespinStartState() {
  co_await Base::FreespinStartState();
  co_await FreeSpinSetup(false);
}

Routine SlotMachine1023::FreespinEndState() {
  co_await Base::FreespinEndState();
  // Triggered here and not in FreeSpinClear, which also runs when the machine is entered in
  // regular mode, where there is no free look to leave.
  LinkHUDAnimator->SetTrigger(LINK_HUD_FREE_TONORMAL_TRIGGER);
  changedCoinVisuals_.Reset();
  co_await FreeSpinClear(false);
}

// With instant set, neither routine reaches a wait, so the look changes without a pause.
void SlotMachine1023::ChangeEnvReelMove(ReelMode mode) {
  ChangeAmbience(mode);
  if (mode == ReelMode::Regular) StartRoutine(FreeSpinClear(true));
  if (mode == ReelMode::Free) StartRoutine(FreeSpinSetup(true));
}

// The music and the sliding jackpots.
void SlotMachine1023::ChangeAmbience(ReelMode mode) {
  if (mode == ReelMode::Regular) {
    Play(normal_bgm);
    // The check keeps a second loop from starting beside a running one, as both would move the
    // same holders.
    if (!jackpotHUDMovingRoutine_) jackpotHUDMovingRoutine_ = StartRoutine(MoveJackpotHUD());
  } else if (mode == ReelMode::Free) {
    Play(free_bgm);
    if (!jackpotHUDMovingRoutine_) return;
    // The loop is stopped before the move home; otherwise its next turn would slide the jackpots
    // away again during free spins.
    jackpotHUDMovingRoutine_.Stop();
    MoveJackpotHUDTo(defalutBindYPos);
  }
}

// Fades the big reel in over the three covered ones, then switches those off. The spin data and
// intervals change after the fade.
Routine SlotMachine1023::FreeSpinSetup(bool instant) {
  float time = instant ? 0 : fadeReelTime;
  LinkHUDAnimator->SetTrigger(LINK_HUD_NORMAL_TOFREE_TRIGGER);
  reelEffect->Disable(0);
  ReelGroup::ReelInfo bigReelInfo{.stopIntervalDefault = freeSpinMidReelInterval, .reel = bigReel};
  // Setup can run when the set is already there, and must not add it twice.
  if (!reelGroup->IsReelSet(FIXED_REEL_INDEX))
    reelGroup->AddReelSet(kCoveredReels, bigReelInfo, kBigReelIndex);
  // Made transparent before it is switched on, so it doesn't flash up at full strength.
  if (!instant) FadeBigReel(0, 0);
  bigReel->object->SetActive(true);
  FadeBigReel(1, time);
  FadeReelSet(0, time, true, true);
  if (!instant) co_await Seconds(time);

  // The covered reels are now inactive, so their alpha can go back to 1. From here they are hidden
  // by being off, not by being transparent.
  FadeReelSet(1, 0, false, false);
  for (int column = 0; column < reelGroup->Column(); ++column)
    ChangeSpinData(column, reelGroup->IsReelSet(column) ? ReelMode::Free : ReelMode::Regular);
  SetOuterStopIntervals(freeSpinFirstReelInterval, freeSpinLastReelInterval);
}

// The reverse of FreeSpinSetup. It also serves a machine entered in regular mode, where it sets
// the regular look from the start.
Routine SlotMachine1023::FreeSpinClear(bool instant) {
  float time = instant ? 0 : fadeReelTime;
  reelEffect->Enable(0);
  reelGroup->RemoveReelSet(kCoveredReels);
  // Done before the covered reels come into view, so that no coin on them shows without a value.
  RestoreNormalCoinSymbols();
  FadeBigReel(0, time);
  FadeReelSet(1, time, true, false);
  if (!instant) co_await Seconds(time);

  // Waits for the fade, which would be cut short if the object went off earlier.
  bigReel->object->SetActive(false);
  for (int column = 0; column < reelGroup->Column(); ++column)
    ChangeSpinData(column, ReelMode::Regular);
  SetOuterStopIntervals(originFirstReelInterval_, originLastReelInterval_);
}

void SlotMachine1023::FadeBigReel(float alpha, float time) {
  FadeSpritesAndTexts(*bigReel->object, alpha, time);
}

void SlotMachine1023::FadeReelSet(float alpha, float time, bool active, bool setIdle) {
  for (int column : kCoveredReels) {
    Ref<BaseReel> reel = reelGroup->GetReel(column);
    if (setIdle) reel->SetVisualAllMainSymbols(SymbolVisualType::Idle);
    reel->object->SetActive(active);
    FadeSpritesAndTexts(*reel->object, alpha, time);
  }
}

// A reel without a VerticalReel component keeps its data, as does any reel for other modes.
void SlotMachine1023::ChangeSpinData(int reelIndex, ReelMode mode) {
  Ref<VerticalReel> reel = reelGroup->GetReel(reelIndex)->GetComponent<VerticalReel>();
  if (reel && mode == ReelMode::Regular) reel->SetOverrideSpinData(regularReelSpinData);
  if (reel && mode == ReelMode::Free) reel->SetOverrideSpinData(bigReelSpinData);
}

void SlotMachine1023::SetOuterStopIntervals(float first, float last) {
  reelGroup->reelInfoList.front().stopIntervalDefault = first;
  reelGroup->reelInfoList.back().stopIntervalDefault = last;
}

void SlotMachine1023::RestoreNormalCoinSymbols() {
  // Coins that already have a value keep it, so what the player has seen on the outer reels
  // doesn't change.
  for (const ShownSymbol& coin : ShownSymbols(*reelGroup, coinSymbolID))
    if (coin.symbol->Value().empty()) coin.symbol->SetValue(coinManager->GetRandomCoinValue(false));
}

// Has no end of its own; ChangeAmbience stops it. With a wait of 5 seconds it heads for the
// default place at 0, the moved one at 5 and the default again at 10.
Routine SlotMachine1023::MoveJackpotHUD() {
  for (bool isMoved = false;; isMoved = !isMoved) {
    MoveJackpotHUDTo(isMoved ? moveBindYPos : defalutBindYPos);
    co_await Seconds(bindHUDwaitTime);
  }
}

void SlotMachine1023::MoveJackpotHUDTo(float y) {
  for (Ref<SceneObject> holder : {bindLeftHUD, bindRightHUD})
    Tween::LocalMoveY(holder, y, bindHUDmoveTime);
}

// --- a free spin

Routine SlotMachine1023::BigReelSpinStopState() {
  ReelStopInfo stop = CreateReelStopInfo(bigReel->reelStrip, GetBigSymsList(), 0, kBigReelIndex);
  // The stop of the big reel joins those of the answer, so that the StopSpin call below halts it
  // along with the other reels. Its coin values must be set before that call.
  Info->SpinResult.AddStopInfo(stop);
  coinManager->SetReelStripStopCoinValue(stop);
  reelGroup->StopSpin(Info->SpinResult.ReelStopInfoList);
  // Checked each frame, because ignoreInterval can be set while the reels are already stopping.
  // The shorter slowdown lasts until SpinStartState restores the saved one.
  for (; reelGroup->IsBusy(); co_await NextFrame())
    if (reelGroup->ignoreInterval) bigReel->slowdownDuration = bigReelForceStopSlowdownDuration;
  NextState(SlotMachineState::SPIN_END);
}

void SlotMachine1023::OnBigReelStateEnd(ReelState state) {
  if (state == ReelState::Slowdown) Play(bigReel_stop_sound);
  // A scatter sounds as the slowdown ends, the big coin later, once the stop has ended.
  for (const Ref<Symbol>& symbol : MainSymbols(*bigReel)) {
    if (state == ReelState::Slowdown && symbol->isScatter) Play(scatter_appear_sound);
    if (state == ReelState::Stop && symbol->id == bigCoinSymbolID) Play(bigSymbol_appear_sound);
  }
}

// Wins on the hidden reels show on the big symbol, until the next spin.
void SlotMachine1023::SetBigReelSymbolVisualDelegate() {
  // Runs after the big reel has stopped, so BigSymbol is the one that landed. With three covered
  // columns of three rows, nine hidden symbols would link to it.
  for (const ShownSymbol& shown : ShownSymbols(*reelGroup)) {
    if (!CoinManager1023::IsContainFreeHideReel(shown.reelIndex)) continue;
    shown.symbol->SetVisualDelegate(BigSymbol());
    bigReelDelegateSymbols_.push_back(shown.symbol);
  }
}

void SlotMachine1023::ClearBigReelSymbolVisualDelegate() {
  // The exchange empties the list first, so a second call does nothing. A symbol may be gone by
  // now, hence the check.
  for (Ref<Symbol> symbol : std::exchange(bigReelDelegateSymbols_, {})) {
    if (!symbol) continue;
    symbol->ClearVisualDelegate();
    symbol->RemoveAllSubstituteVisuals();
  }
}

Routine SlotMachine1023::ScatterState() {
  scatterHitDelayTime = IsFree() ? scatterHitDelayTimeForFree : scatterHitDelayTimeForRegular_;
  // Started but not awaited, as it lasts until the scatter state is over and would otherwise hold
  // up the base routine.
  if (IsFree()) StartRoutine(ChangeReelSetSymbol());
  changedCoinVisuals_.Reset();
  co_await Base::ScatterState();
}

// The hidden reels don't spin: the scatter state gets a scatter there that lights the big one.
Routine SlotMachine1023::ChangeReelSetSymbol() {
  constexpr int kMiddleRow = 1;
  Ref<BaseReel> reel = reelGroup->GetReel(FIXED_REEL_INDEX);
  // With a scatter already in the middle row there is nothing to swap or to put back.
  if (reel->GetMainSymbol(kMiddleRow)->isScatter) co_return;
  // The id is copied before the change, because the old symbol is replaced and its id is needed to
  // restore the row.
  std::string id = reel->GetMainSymbol(kMiddleRow)->id;
  Ref<Symbol> scatter = reel->ChangeMainSymbol(kMiddleRow, scatterSymbolID);
  scatter->SetVisualDelegate(BigSymbol());
  co_await While([this] { return CurrentState == SlotMachineState::SCATTER; });
  // The link is cut before the row changes back, so the big symbol no longer follows the borrowed
  // scatter.
  scatter->ClearVisualDelegate();
  reel->ChangeMainSymbol(kMiddleRow, id);
}

}  // namespace slots::s1023
