/*
 * Takes the machine through its spins and through the link feature. Once a spin has ended,
 * GetStateBeforeEnd looks for enough coins and can lead to LinkFeatureStartState, which swaps the
 * reels for the link board, lets linkFeature play the respins and goes on to LinkFeatureEndState.
 * That state pays, swaps back and rejoins the flow of the base class. reelGroupType_ records which
 * board shows, and the spin calls go to the reels or to linkFeature by it. The coin manager
 * carries the coins of the answer to both.
 */
#include "slots/machines/1023/slot_machine_1023.h"

#include "slots/framework/reels/effects/reel_effect.h"
#include "slots/machines/common/common.h"

namespace slots::s1023 {

FIELDS(SlotMachine1023, bigReel, reelEffect, bigReelSpinData, regularReelSpinData,
       bigReelStripDefalut, scatterSymbolID, wildSymbolID, wildBigSymbolID,
       scatterHitDelayTimeForFree, fadeReelTime, freeSpinFirstReelInterval, freeSpinMidReelInterval,
       freeSpinLastReelInterval, bigReelForceStopSlowdownDuration, bindLeftHUD, bindRightHUD,
       defalutBindYPos, moveBindYPos, bindHUDmoveTime, bindHUDwaitTime, scatter_scratch_sound,
       normal_bgm, free_bgm, bigReel_stop_sound, bigSymbol_appear_sound, scatter_appear_sound,
       wild_win_sound, coinSymbolID, bigCoinSymbolID, featureStartDelayTime, popupStartWaitTime,
       popupEndWaitTime, winWaitTime, featureEndDelayTime, popupDisappearTime, winDelayTime,
       LinkHUDAnimator, linkFeaturePopup, linkFeature, linkFeature_pop_bonus_sound, bonus_bgm,
       popup_ending, link_win_sound, isSkipLinkFeature)
METHODS(SlotMachine1023, OnClickedBtn_LinkFeatureStartPopup, ChangeEnvReelMove)

SlotMachine1023::SlotMachine1023() {
  // NextState reaches these two routines by name, so the names must be registered before the
  // feature can start.
  AddState(STATE_LINK_FEATURE_START, &SlotMachine1023::LinkFeatureStartState);
  AddState(STATE_LINK_FEATURE_END, &SlotMachine1023::LinkFeatureEndState);
}

// --- set-up

void SlotMachine1023::OnCreated() {
  Base::OnCreated();
  Stop(normal_bgm);
}

void SlotMachine1023::OnSlotMachineStart() {
  // The big reel needs its strip and its first symbols before the coin manager is built on it and
  // gives the strips their coin values.
  SetupBigReelInfo();
  // Passes a switch made during the feature on to the board. One made earlier is copied by
  // LinkFeatureStartState just before it calls Play.
  OnFastSpin.Add(this, [this](bool) {
    if (ShowsLinkBoard()) linkFeature->fastSpin = fastSpin;
  });
  coinManager = CoinManager1023(Info, reelGroup, bigReel);
  coinManager->SetReelStripStartCoinValue(CurrentReelMode);
}

Routine SlotMachine1023::EnterState() {
  // These values are saved before ChangeEnvReelMove below, because FreeSpinSetup overwrites the
  // stop intervals when the machine is entered in free spins. Saved later, the free spin intervals
  // would pass for the regular ones.
  originFirstReelInterval_ = reelGroup->reelInfoList.front().stopIntervalDefault;
  originLastReelInterval_ = reelGroup->reelInfoList.back().stopIntervalDefault;
  scatterHitDelayTimeForRegular_ = scatterHitDelayTime;
  bigReelSlowdownDuration_ = bigReel->slowdownDuration;
  reelGroup->OnStateEnd.Add(this, &SlotMachine1023::OnReelStateEnd);
  bigReel->OnStateEnd.Add(this, &SlotMachine1023::OnBigReelStateEnd);
  for (BaseReel& reel : reelGroup->Reels())
    reel.OnSymbolVisualActivationChange.Add(this, &SlotMachine1023::SymolVisualActivationChange);
  // Called directly, as the listener added next handles just the music and the jackpots. Later
  // changes of the reels' look come from FreespinStartState and FreespinEndState, with fades.
  ChangeEnvReelMove(CurrentReelMode);
  OnChangeReelMode.Add(this, &SlotMachine1023::ChangeAmbience);
  co_await Base::EnterState();

  for (int column : CoinManager1023::freeHideReelIndexes) {
    Ref<VerticalReel> reel = reelGroup->GetReel(column)->GetComponent<VerticalReel>();
    // While free spins end, a covered reel that enters a new state is sent straight to idle.
    reel->OnStateStart.Add(this, [this, reel](ReelState) {
      if (CurrentState == SlotMachineState::FREESPIN_END) reel->ForceSpinToIdle();
    });
  }
  paylinesHelper->OnPaylineDrawAllEvent.Add(this, &SlotMachine1023::OnPaylineDrawAllEvent);
}

// --- spins

Routine SlotMachine1023::IdleState() {
  if (IsFree()) bigReel->SetVisualAllMainSymbols(SymbolVisualType::Idle);
  co_await Base::IdleState();
}

void SlotMachine1023::StartSpin() {
  ShowsLinkBoard() ? linkFeature->StartSpin() : Base::StartSpin();
}

// Undoes what the last spin left behind before the reels move: tinted coins, links from hidden
// symbols to the big one, and a slowdown that BigReelSpinStopState may have shortened.
Routine SlotMachine1023::SpinStartState() {
  isWildHitSoundPlay_ = false;
  changedCoinVisuals_.Reset();
  ClearBigReelSymbolVisualDelegate();
  coinManager->SetReelStripStartCoinValue(CurrentReelMode);
  if (IsFree()) bigReel->slowdownDuration = bigReelSlowdownDuration_;
  co_await Base::SpinStartState();
}

void SlotMachine1023::StopSpin(const SpinData& spinData) {
  if (ShowsLinkBoard()) {
    linkFeature->StopSpin();
  } else {
    Base::StopSpin(spinData);
    coinManager->SetCoinInfo(CurrentReelMode);
  }
  // Comes last because it reads the jackpot coins from the coin manager, which SetCoinInfo has
  // just filled on the normal path.
  SetCachedJackpot();
}

// Works on a copy of the jackpots in Info, raised by the jackpot coins of this answer, so Info
// keeps its own amounts. LinkFeatureStartState later hands the copy to the board.
void SlotMachine1023::SetCachedJackpot() {
  cachedJackpotCoins_ = Info->jackpotCoins;
  std::vector<CoinInfo> coins = coinManager->GetJackpotCoinInfoList();
  for (const CoinInfo& coin : coins)
    RaiseJackpot(cachedJackpotCoins_, coin.JackpotKind, coin.CoinValueLong);
  // Without a jackpot coin nothing is dispatched, though the copy is still renewed.
  if (!coins.empty()) DispatchChangeJackpotCoins(cachedJackpotCoins_);
}

// Not a coroutine itself: it returns the routine of one branch, so the coin values are set at the
// call, before the base routine is created. In free spins the base version is not used at all.
Routine SlotMachine1023::SpinStopState() {
  if (IsFree()) return BigReelSpinStopState();
  coinManager->SetReelStripStopCoinValue();
  return Base::SpinStopState();
}

Routine SlotMachine1023::SpinEndState() {
  // Must come before the base state, so that wins shown from there on already reach the big
  // symbol.
  if (IsFree()) SetBigReelSymbolVisualDelegate();
  co_await Base::SpinEndState();
}

std::string SlotMachine1023::GetStateBeforeEnd() {
  // Reel modes other than free and regular don't start the feature.
  bool isLink = IsFree()
                    ? IsLinkFeatureConditionInFree()
                    : CurrentReelMode == ReelMode::Regular && IsLinkFeatureConditionInRegular();
  if (isLink && !isSkipLinkFeature) return std::string(STATE_LINK_FEATURE_START);
  return Base::GetStateBeforeEnd();
}

bool SlotMachine1023::IsLinkFeatureConditionInRegular() const {
  return reelGroupHelper->GetCountBySymbolID(coinSymbolID, false) >= LINK_START_COUNT;
}

// --- looks and sounds of symbols

// Coins that start the feature stay bright while a line win shows.
void SlotMachine1023::SymolVisualActivationChange(Ref<Symbol> symbol, SymbolVisualType visualType,
                                                  bool active) {
  // Setting Idle below can raise this event again, but with a look that this check lets go, so the
  // handler doesn't loop.
  if (!active || visualType != SymbolVisualType::Disable || symbol->id != coinSymbolID) return;
  if (IsLinkFeatureConditionInRegular())
    symbol->SetVisual(SymbolVisualType::Idle);
  else
    changedCoinVisuals_.Add(symbol, {0.5f, 0.5f, 0.5f, 1});
}

void SlotMachine1023::OnReelStateEnd(int reelIndex, ReelState state, Ref<BaseReel> reel) {
  if (state != ReelState::Slowdown) return;
  Ref<Animator> scratch = reel->object->GetComponentInChildren<Animator>();
  if (!scratch) return;
  // The scratch ends as a win if the reel shows a scatter and reelEffect also has triggered
  // symbols for it; otherwise it just disappears.
  bool isScatterStop = reel->ContainsMainSymbol(scatterSymbolID) &&
                       !reelEffect->GetTriggeredSymbols(reelIndex).empty();
  scratch->SetTrigger(isScatterStop ? "Win" : "Disappear");
  if (isScatterStop) Play(scatter_scratch_sound);
}

void SlotMachine1023::OnPaylineDrawAllEvent() {
  // The flag keeps later draws of the same spin's lines silent. SpinStartState clears it.
  if (Info->SpinResult.IsBigWin() || isWildHitSoundPlay_) return;
  for (const SpinResult::WinInfo& win : Info->SpinResult.AllWins())
    for (int column = 0; column < std::ssize(win.hitSymbolPositions); ++column)
      for (int row : win.hitSymbolPositions[column]) PlayWildSound(column, row);
}

void SlotMachine1023::PlayWildSound(int reelIndex, int row) {
  // On a covered column the big wild counts, as does a wild on the hidden reel itself.
  bool isBigWild = IsFree() && CoinManager1023::IsContainFreeHideReel(reelIndex) &&
                   BigSymbol()->id == wildBigSymbolID;
  if (!isBigWild && reelGroup->GetReel(reelIndex)->GetMainSymbol(row)->id != wildSymbolID) return;
  Play(wild_win_sound);
  isWildHitSoundPlay_ = true;
}

// --- the link feature

Routine SlotMachine1023::LinkFeatureStartState() {
  linkFeature->LinkHUDActive(false, false);
  // The button stays dead until the board behind the popup is ready, so an early click has no
  // effect.
  linkFeaturePopupBtnEnable_ = isStartLinkFeature_ = false;
  StopRepeatWinningLines(true);
  paylinesHelper->Clear();
  DispatchUseSpinUI(true);
  co_await Seconds(0.5);
  LinkFeatureHit();
  co_await Seconds(featureStartDelayTime);

  linkFeaturePopup->SetActive(true);
  Play(linkFeature_pop_bonus_sound);
  LinkHUDAnimator->SetTrigger(IsFree() ? LINK_HUD_FREE_TOLINK_TRIGGER : LINK_HUD_TOLINK_TRIGGER);
  co_await Seconds(popupStartWaitTime);
  // Must come before Initialize: it sets reelGroupType_, which is passed on and which
  // GetCurrentSymbolList also reads.
  ChangeReelGroup();
  linkFeature->Initialize(coinManager, GetCurrentSymbolList(), reelGroupType_, cachedJackpotCoins_);
  linkFeaturePopupBtnEnable_ = true;
  Event<>& timesUp = linkFeaturePopup->GetComponent<PopupAutoCloser>()->onTimesUp;
  // The timer uses the button's handler, so whichever comes first starts the feature.
  if (IsAutoClose()) timesUp.Add(this, &SlotMachine1023::OnClickedBtn_LinkFeatureStartPopup);
  co_await Until([this] { return isStartLinkFeature_; });
  // Without this the popup would keep the listener, and the next feature would add a second one.
  timesUp.RemoveAllOf(this);

  Play(bonus_bgm);
  linkFeature->LinkHUDActive(true, false);
  co_await Seconds(popupEndWaitTime);
  linkFeaturePopup->SetActive(false);
  linkFeature->autoSpin = true;
  linkFeature->fastSpin = fastSpin;
  co_await linkFeature->Play();
  NextState(STATE_LINK_FEATURE_END);
}

void SlotMachine1023::OnClickedBtn_LinkFeatureStartPopup() {
  // The exchange lets one call through and closes the gate, so a double click, or a click just
  // before the timer, starts the feature once.
  if (!std::exchange(linkFeaturePopupBtnEnable_, false)) return;
  linkFeaturePopup->GetComponent<Animator>()->SetTrigger("On");
  isStartLinkFeature_ = true;
}

Routine SlotMachine1023::LinkFeatureEndState() {
  co_await Seconds(winDelayTime);
  DispatchUseSpinUI(false);
  if (coinManager->EndsWithGrand()) {
    co_await HitJackpot(kGrandCoin, Info->TotalWinCoins, Info->TotalWinCoins, false);
    // The grand is read again after the hit, so that the cached list doesn't bring back the old
    // amount. The list can be empty if Info had no jackpots.
    if (!cachedJackpotCoins_.empty()) cachedJackpotCoins_[kGrandCoin] = GetJackpotCoins(kGrandCoin);
    DispatchChangeJackpotCoins(cachedJackpotCoins_);
  } else {
    co_await HitFeatureWin(*this);
  }
  co_await Seconds(winWaitTime);

  linkFeaturePopup->SetActive(true);
  linkFeaturePopup->GetComponent<Animator>()->SetTrigger("Disappear");
  Play(popup_ending);
  co_await Seconds(popupDisappearTime);
  ChangeReelGroup();
  LinkHUDAnimator->SetTrigger(IsFree() ? LINK_HUD_LINK_TOFREE_TRIGGER
                                       : LINK_HUD_LINK_TONORMAL_TRIGGER);
  co_await Seconds(featureEndDelayTime);
  linkFeaturePopup->SetActive(false);
  linkFeature->ResetSymbol();
  NextState(Base::GetStateBeforeEnd());  // the override would choose this feature again
}

void SlotMachine1023::LinkFeatureHit() {
  // The tint goes first, so the coins appear in full colour.
  changedCoinVisuals_.Reset();
  if (!IsFree())
    reelGroupHelper->SetVisualSymbolsByID(coinSymbolID, SymbolVisualType::Appear);
  else if (IsLinkFeatureConditionInFree())
    BigSymbol()->SetVisual(SymbolVisualType::Appear);
  Play(link_win_sound);
}

void SlotMachine1023::ChangeReelGroup() {
  using enum SymbolVisualType;
  // The direction follows from the current state, so call this from the two link states, before
  // NextState.
  bool toBoard = CurrentState == STATE_LINK_FEATURE_START;
  reelGroup->object->SetActive(!toBoard);
  linkFeature->object->SetActive(toBoard);
  if (toBoard) {
    reelGroupType_ = IsFree() ? ReelGroupType::Link_Free : ReelGroupType::Link_Regular;
    // While the board shows, the listed symbols appear in their Disable look even when set to Idle
    // or Appear.
    for (const std::string& id : SymbolIdsUpTo(12, coinSymbolID))
      for (SymbolVisualType look : {Idle, Appear})
        Symbol::AddSubstituteVisualAtGlobal(id, {look, 0}, {Disable, 0});
  } else {
    reelGroupType_ = ReelGroupType::Main;
    Play(IsFree() ? free_bgm : normal_bgm);
    // Must precede the Idle call below, which would otherwise still show the Disable look. It
    // removes global substitutes of other origin too.
    Symbol::RemoveAllSubstituteVisualsAtGlobal();
    reelGroupHelper->SetVisualAllSymbols(Idle);
  }
}

std::vector<std::string> SlotMachine1023::GetCurrentSymbolList() const {
  std::vector<std::string> ids = VisibleSymbolIds(*reelGroup);
  if (reelGroupType_ == ReelGroupType::Link_Free)
    for (int cell = 0; cell < std::ssize(ids); ++cell)
      if (CoinManager1023::IsContainFreeHideReel(cell % reelGroup->Column()))
        ids[cell] = BigSymbol()->id;  // what the hidden reels show is out of date
  return ids;
}

}  // namespace slots::s1023
