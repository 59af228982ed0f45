/*
 * Adds the machine's own steps to the states of a spin and then hands on to Base. In link mode the
 * states pass their work to linkFeature; otherwise they run the signal, the pot and the joining of
 * wilds. A won pick game leaves the usual path in GetStateBeforeEnd, which names the state
 * registered in the constructor. Some values span several states: the effect duration is zeroed at
 * the stop and restored at the end, and the joined wilds are released when the next spin starts.
 */
#include "slots/machines/1048/slot_machine_1048.h"

#include "engine/animation/skeleton.h"
#include "slots/framework/reels/strips/reel_strip_feed.h"
#include "slots/machines/1048/displays_1048.h"
#include "slots/machines/1048/link_feature_1048.h"
#include "slots/machines/1048/pick_feature_1048.h"
#include "slots/machines/1048/popups_1048.h"
#include "slots/machines/1048/top_bubble_1048.h"
#include "slots/machines/common/coin_link/board.h"
#include "slots/machines/common/common.h"

namespace slots::s1048 {

FIELDS(SlotMachine1048, wildSymbolID, wildLongSymbolID, jackpotSymbolID, magicSymbolID,
       machineAnimator, bgAnimator, finishTransition, signal, signalPercentage, bigWinSignal,
       dimdPanel, reelEffect, introPopup, resetPopup, normalFeature, linkFeature, feed,
       linkTransition, linkBottomUI, quickHitLinkPopup, pickFeature, pickTransition,
       pickEndTransitionTime, pickInitDelayTime, pickEndResetBubbleTime, pickEndBubbleDimdTime,
       pickEndBubbleShuffleTime, pickEndBubbleResetTime, normalJackpotUI, linkStartDelayTime,
       linkEndDelayTime, linkEndWaitTime, jackpotTextAnimTime, wildChangeTime, signalDuration,
       levelUpDuration, bwSignalDelayTime, resetPopupDuration, introDelayTime, spinEndDropDownTime,
       reelEffectWaitTime, topBubble, normalProgressHUD, linkProgressHUD, pickProgressHUD,
       potCoinReference, potCoinRoot, potCoinMoveTarget, potCoinMoveTime, potCoinHitTime,
       potCoinMoveEase, normalBGM, linkBGM, pickBGM, quickHitJackpotSound, magicJackpotSound,
       bubbleJackpotSound, jackpotBellSound, magicHitSound, introSound, wildTrailSound,
       wildTrailPotSound, wildChangeSound, signalSound, signalVoiceSound, bigwinSignalSound,
       shufflePopupSound, resetPopupSound, linkIntroPopupSound, linkTransitionSound, pickStartSound,
       pickTransitionSound)
METHODS(SlotMachine1048, OnSymbolAppeared, LinkInOutSetting, PickTransitionOn, PickEndTransitionOn)

// --- set-up

SlotMachine1048::SlotMachine1048() {
  AddState(STATE_PICK_FEATURE, &SlotMachine1048::PickFeatureState);
}

std::string SlotMachine1048::PickHitPopupName(int colorIndex) {
  return Format(PICK_HIT_POPUP_1048, static_cast<PICK_HIT_KIND>(colorIndex));
}

void SlotMachine1048::SetupPopups() {
  Base::SetupPopups();
  CacheOwnPopup<JackpotPopup1048>(*this, MAGIC_JACKPOT_POPUP_1048);
  CacheOwnPopup<JackpotPopup1048>(*this, JACKPOT_POPUP_1048);
  CacheOwnPopup<LinkStartPopup1048>(*this, LINK_START_POPUP_1048);
  CacheOwnPopup<LinkResultWinPopup1048>(*this, LINK_RESULT_POPUP_1048);
  // One popup is cached for each colour index, from 0 up to but not including Max.
  for (int color = 0; color < static_cast<int>(PICK_HIT_KIND::Max); ++color)
    CacheOwnPopup<PickHitPopup1048>(*this, PickHitPopupName(color));
}

void SlotMachine1048::OnSlotMachineAwake() { CoinVisual1048::SetInfo(Info); }

void SlotMachine1048::OnSlotMachineStart() {
  potCoinOP_ = {potCoinReference, potCoinRoot, 5};
  // SpinStopState may set this duration to 0, so the configured value is kept here for
  // SpinEndState to put back.
  reelEffectDuration_ = reelEffect->GetPreset(0).duration;
  // Content can only bind methods of at most one argument.
  reelEffect->onReelEffecAppear.Add(this, &SlotMachine1048::OnReelEffectAppear);
}

void SlotMachine1048::PostInitialize(const EnterData& enterData) {
  coinManager_.emplace(*this, reelGroup);
  // An answer without direct pays sets an empty DirectPayData.
  coinManager_->SetDirectPays(enterData.direct_pays.value_or(DirectPayData()));
  coinManager_->SetReelstripCoinValue();
  Base::PostInitialize(enterData);
}

void SlotMachine1048::ReelStripJumpToStartIndex(const EnterData& enterData) {
  // A link game that is just about to start doesn't count as resumed. It begins on the regular
  // reels, and EnterState sends it to LINK_RESPIN_START.
  bool resumesLink = Info->IsLinkRespin && !Info->IsLinkRespinStart;
  OnReelModeChanged(resumesLink ? ReelMode::LinkRespin : ReelMode::Regular);
  if (resumesLink) {
    // The link game's reel group and strips have to be in place before Base moves the strips to
    // their start.
    linkFeature->OverrideReelGroup();
    linkFeature->FeedToReelStrip(false);
  }
  Base::ReelStripJumpToStartIndex(enterData);
  resumesLink ? linkFeature->InitializeReels() : InitializeRegularReels();
}

void SlotMachine1048::OnReelModeChanged(ReelMode mode) {
  // Other modes leave both features as they are.
  if (mode != ReelMode::Regular && mode != ReelMode::LinkRespin) return;
  normalFeature->SetActive(mode == ReelMode::Regular);
  linkFeature->object->SetActive(mode == ReelMode::LinkRespin);
}

void SlotMachine1048::ShowMode(std::string_view trigger, Ref<SceneObject> progressHUD) {
  machineAnimator->SetTrigger(trigger);
  bgAnimator->SetTrigger(trigger);
  // The given display is shown and the rest are hidden, so a mode can't leave the display of the
  // one before it on screen.
  for (const Ref<SceneObject>& hud : {normalProgressHUD, linkProgressHUD, pickProgressHUD})
    hud->SetActive(hud == progressHUD);
}

Routine SlotMachine1048::EnterState() {
  topBubble->Initialize(Info);
  pickTransition->GetComponent<PopupAutoCloser>()->onTimesUp.Add(
      this, [this] { pickTransition->SetActive(false); });
  for (const Ref<SceneObject>& hidden :
       {dimdPanel->object, pickFeature->object, pickProgressHUD, linkTransition, pickTransition})
    hidden->SetActive(false);
  finishTransition->object->SetActive(true);
  LoadSymbols();
  SetCachedJackpot();

  // There are three ways in: a link game about to start, one under way, or the regular game with
  // its intro. NextState just names what follows, so the listeners below are added in each case.
  if (Info->IsLinkRespinStart) {
    NextState(SlotMachineState::LINK_RESPIN_START);
  } else if (Info->IsLinkRespin) {
    Play(linkBGM);
    co_await LinkStartEnter();
  } else {
    introPopup->SetActive(true);
    Play(introSound);
    SetIdleLoopSymbolStart();
    coinManager_->SetReelGroupCoinValue();
  }

  // Added after the set-up above, so the symbol changes made there don't reach these listeners.
  OnReelStripChanged.Add(this, &SlotMachine1048::OnReelStripChangedListener);
  reelGroup->OnStateStart.Add(this, &SlotMachine1048::OnReelStateStart);
  reelGroup->OnStateEnd.Add(this, &SlotMachine1048::OnReelStateEnd);
  OnTotalBetChange.Add(this, &SlotMachine1048::TotalBetChange);
  reelGroup->OnSymbolVisualActivationEvent.Add(this, &SlotMachine1048::OnSymbolVisualActive);
  // An answer may lack the pot level, in which case the bubbles aren't set to one.
  if (Info->IsValidExtra(EXTRA_INDEX_POT_LEVEL)) topBubble->OnBubbleLvInit(PotLevel());

  co_await WaitForSeconds(introDelayTime);
  if (CurrentReelMode == ReelMode::Regular) Play(normalBGM);
  co_await Base::EnterState();
}

// --- what the answer says

bool SlotMachine1048::IsPickFeature() const {
  return SpinExtras(*Info).At(EXTRA_INDEX_PICK_START) > 0;
}

int SlotMachine1048::PotLevel() const { return SpinExtras(*Info).Int(EXTRA_INDEX_POT_LEVEL); }

bool SlotMachine1048::IsAppearSignal() const {
  // The draw merely decides whether a real link start, pick game or big win is announced, so a
  // signal never promises something that isn't there. Each call draws anew, so ask once per spin.
  return DrawAtMost(signalPercentage) &&
         (Info->IsLinkRespinStart || IsPickFeature() || IsBigWin(Info->SpinResult.WinCoinsTotal));
}

bool SlotMachine1048::IsReelInPaylineHit(int reelIndex) const {
  auto reel = static_cast<size_t>(reelIndex);
  return std::ranges::any_of(Info->SpinResult.AllWins(), [reel](const SpinResult::WinInfo& win) {
    // Wins with a feature of 1 or more don't count. A win may list fewer reels than the machine
    // has, hence the size check before the lookup.
    return win.feature < 1 && reel < win.hitSymbolPositions.size() &&
           !win.hitSymbolPositions[reel].empty();
  });
}

void SlotMachine1048::StopSpin(const SpinData& spinData) {
  Base::StopSpin(spinData);
  // Reads Info, so it has to follow Base, which is handed the new spin.
  SetCachedJackpot();
}

// A jackpot that was won goes on showing what it paid, without a multiplier.
void SlotMachine1048::SetCachedJackpot() {
  // Starts again from the server's amounts, so a payout shown for the last spin doesn't stay.
  cachedJackpotCoins_ = Info->jackpotCoins;
  for (const SpinResult::WinInfo& win : Info->SpinResult.AllWins()) {
    if (win.jackpot < 0 || win.jackpot >= std::ssize(cachedJackpotCoins_)) continue;
    int64_t& shown = cachedJackpotCoins_[win.jackpot];
    // A win of 3000 with a multiplier of 3 shows 1000. Without a multiplier the larger amount is
    // shown: against a jackpot of 1000, a win of 1200 shows 1200 and one of 900 leaves 1000.
    shown = win.multiply > 1 ? win.winCoins / win.multiply : std::max(shown, win.winCoins);
  }
  DispatchChangeJackpotCoins(cachedJackpotCoins_);
}

void SlotMachine1048::DispatchChangeJackpotCoins(const std::vector<int64_t>& jackpots, bool reset) {
  // Outside the regular reels the amounts aren't passed on, though cachedJackpotCoins_ has been
  // updated by then.
  if (CurrentReelMode == ReelMode::Regular) Base::DispatchChangeJackpotCoins(jackpots, reset);
}

std::string SlotMachine1048::GetStateBeforeEnd() {
  if (!IsPickFeature()) return Base::GetStateBeforeEnd();
  // Switched off here so that no new spin can be asked for before the pick game takes over.
  DispatchEnableSpinButton(false);
  return std::string(STATE_PICK_FEATURE);
}

// --- a spin

Routine SlotMachine1048::IdleState() {
  if (!isPickShowingBubbleMoved_) {
    // The player can't start a spin while the bubble of the pick game is still on its way.
    DispatchEnableSpinButton(false);
    co_await Until([this] { return isPickShowingBubbleMoved_; });
  }
  co_await Base::IdleState();
}

Routine SlotMachine1048::SpinStartState() {
  if (IsLinkMode()) {
    // The start of the link game may still be running. The check below would fail too early if it
    // didn't wait for that.
    co_await While([this] { return linkStart_.IsRunning(); });
    // The server may count respins of a game that it has never started.
    if (!linkFeature->IsInitialize() || MainMachine()->reelGroup() != linkFeature->reelGroup)
      throw std::runtime_error("the link game has not begun");
    co_await linkFeature->SpinStart();
  } else {
    // Cells joined to a long wild are released before the reels move on.
    ClearWildDelegates();
  }
  co_await Base::SpinStartState();
}

Routine SlotMachine1048::SpinUpdateState() {
  if (IsLinkMode()) linkFeature->SpinPreStop();
  return Base::SpinUpdateState();
}

Routine SlotMachine1048::SpinPreStopState() {
  if (!IsLinkMode()) topBubble->OnMoveChange(false, false);
  return Base::SpinPreStopState();
}

Routine SlotMachine1048::SpinStopState() {
  if (IsLinkMode()) {
    linkFeature->SpinStop();
  } else {
    if (IsAppearSignal()) {  // it takes the place of the anticipation
      // A duration of 0 leaves out the anticipation for this spin. SpinEndState restores it
      // whether or not there was a signal.
      reelEffect->GetPreset(0).duration = 0;
      signal->SetTrigger(TRIGGER_ON);
      Play(signalSound);
      Play(signalVoiceSound);
      co_await WaitForSeconds(signalDuration);
      signal->SetTrigger(TRIGGER_OFF);
      // Has to come after the signal, so that a stop pressed meanwhile is dropped as well.
      IgnoreForceStop();
    }
    coinManager_->SetReelstripCoinValue();
  }
  co_await Base::SpinStopState();
}

void SlotMachine1048::IgnoreForceStop() {
  // Drops a stop that was already asked for, in the reels and in the machine, and then turns the
  // button off. Without a MachineUI the reels are still reset, and just the button is skipped.
  machineGroup.ForEachGroup([](ReelGroup& reels) { reels.ignoreInterval = false; });
  IsForceStop = false;
  if (!MachineUI) return;
  MachineUI->enableForceStop = false;
  MachineUI->UpdateButtons();
}

Routine SlotMachine1048::SpinEndState() {
  if (IsLinkMode()) {
    if (IsForceStop) co_await WaitForSeconds(spinEndDropDownTime, true);
    co_await linkFeature->SpinEnd();
  } else {
    reelEffect->GetPreset(0).duration = reelEffectDuration_;
    SetLinkSymbolIdle();
    co_await UpdatePotLevel();
    bool isBigWin = IsBigWin(Info->SpinResult.WinCoinsTotal);
    if (isBigWin) {
      bigWinSignal->SetActive(true);
      Play(bigwinSignalSound);
    }
    // The wilds join while the big win signal is already showing. Its own delay is waited out
    // afterwards.
    co_await ChangeWildSymbol();
    if (isBigWin) co_await WaitForSeconds(bwSignalDelayTime);
  }
  co_await Base::SpinEndState();
}

// --- the pot

Routine SlotMachine1048::OnPotCoin(Vec3 position) {
  // UpdatePotLevel watches this flag before it picks up the bubbles.
  isPotCoin_ = true;
  Ref<Animator> coin = potCoinOP_.Get();
  coin->object->SetPosition(position);
  coin->object->SetLocalScale({1, 1, 1});
  Play(wildTrailSound);
  co_await Tween::Move(coin->object, potCoinMoveTarget->Position(), potCoinMoveTime)
      .SetEase(potCoinMoveEase);
  topBubble->OnBubbleHit(PotLevel());
  Play(wildTrailPotSound);
  co_await Seconds(potCoinHitTime);
  potCoinOP_.Return(coin);
  isPotCoin_ = false;
}

Routine SlotMachine1048::UpdatePotLevel() {
  if (PotLevel() == topBubble->CurrentLevel()) co_return;
  if (IsPickFeature()) {
    // Picking up the bubbles waits for the coin to reach the pot. A mere rise in level doesn't
    // wait.
    co_await While([this] { return isPotCoin_; });
    topBubble->OnBubblePickUp();
  } else {
    topBubble->OnBubbleLvUp(PotLevel());
  }
}

// --- reels and symbols

bool SlotMachine1048::IsIdleLoopSymbol(std::string_view symbolID) {
  return symbolID == "13" || symbolID == "14" || IsLinkSymbol(symbolID);
}

void SlotMachine1048::OnReelStateStart(int, ReelState state, Ref<BaseReel>) {
  if (state == ReelState::Spin) Symbol::RemoveAllSubstituteVisualsAtGlobal();
}

void SlotMachine1048::OnReelStateEnd(int, ReelState state, Ref<BaseReel> reel) {
  // Coins leave for the pot as soon as a reel has slowed down, while the idle loops wait until it
  // has stopped. For other states the loop below ends before its first row.
  bool hasLanded = state == ReelState::Slowdown;
  bool isAtRest = state == ReelState::Stop && CurrentReelMode == ReelMode::Regular;
  for (int row = 0; (hasLanded || isAtRest) && row < reel->mainSymbolsLength; ++row) {
    Ref<Symbol> symbol = reel->GetMainSymbol(row);
    if (hasLanded && symbol->id == wildSymbolID) {
      StartRoutine(OnPotCoin(symbol->object->Position()));
    } else if (isAtRest && IsIdleLoopSymbol(symbol->id)) {
      symbol->AddSubstituteVisual(SymbolVisualType::Idle, 0, idleLoopVisual, 0);
      // A symbol in its waiting look keeps it until SetLinkSymbolIdle ends it. It still gets the
      // idle loop as its substitute.
      if (symbol->GetVisual().visualType != hitWaitVisual)
        symbol->SetVisual(SymbolVisualType::Idle);
    }
  }
}

void SlotMachine1048::OnSymbolVisualActive(int, Ref<Symbol> symbol, SymbolVisualType visual,
                                           bool active) {
  if (active && visual == idleLoopVisual) EndSkeletonAnimation(*symbol, "hit");
}

void SlotMachine1048::TotalBetChange(int64_t) {
  // The coin values are set anew for the strips as well as for the symbols on the reels, so what
  // is on screen and what is still to come agree.
  coinManager_->SetReelstripCoinValue();
  coinManager_->SetReelGroupCoinValue();
}

void SlotMachine1048::OnReelStripChangedListener() {
  // In link mode linkFeature supplies the strips, so this feed stays out of it.
  if (CurrentState == SlotMachineState::SPIN_PRESTOP && !IsLinkMode()) feed->OnReelStripChanged();
}

void SlotMachine1048::OnSymbolAppeared(const ReelEffect::TriggeredInfo& triggeredInfo) {
  const ReelEffect::SymbolInfo& cell = triggeredInfo.symbolInfo;
  Ref<Symbol> symbol = reelGroup->GetReel(cell.column)->GetMainSymbol(cell.row);
  symbol->SetVisual(appearVisual);
  if (SymbolVisualElement* element = symbol->GetVisualElement();
      element && element->skeletonAnimation)
    element->skeletonAnimation->AddAnimation(0, "idle", true);
}

void SlotMachine1048::OnReelEffectAppear(int presetIndex, int reelIndex, Ref<BaseReel>) {
  if (presetIndex != 0) return;
  // When the effect appears on reel 3, reels 0, 1 and 2 take on the waiting look. An effect on
  // reel 0 changes nothing.
  for (int i = 0; i < reelIndex; ++i) SetSymbolHitWait(reelGroup->GetReel(i));
}

RoutineHandle SlotMachine1048::SetSymbolHitWait(Ref<BaseReel> reel) {
  // The reel is captured by value, because this runs after the function has returned.
  return After(reelEffectWaitTime, [reel] {
    for (const Ref<Symbol>& symbol : MainSymbols(*reel))
      if (IsLinkSymbol(symbol->id)) symbol->SetVisual(hitWaitVisual);
  });
}

void SlotMachine1048::SetIdleLoopSymbols(SymbolVisualType visual) {
  for (const Ref<Symbol>& symbol : MainSymbols(*reelGroup))
    if (IsIdleLoopSymbol(symbol->id)) symbol->SetVisual(visual);
}

void SlotMachine1048::SetLinkSymbolIdle() {
  for (const Ref<Symbol>& symbol : MainSymbols(*reelGroup))
    if (symbol->isLink) symbol->SetVisual(SymbolVisualType::Idle);
}

void SlotMachine1048::InitializeRegularReels() {
  InitializeEachReel(*reelGroup);
  Symbol::RemoveAllSubstituteVisualsAtGlobal();
  reelGroupHelper->SetVisualAllSymbols(SymbolVisualType::Idle);
}

void SlotMachine1048::UpdateMainReelStrips() {
  feed->Feed(Info->GetReelsAt(0));
  JumpStripsAtRandom(*reelGroup, 1);
}

std::optional<std::vector<std::string>> SlotMachine1048::GetCurrentSymbolList() const {
  // While the regular reels are hidden there is no list to give, which differs from an empty one.
  if (!normalFeature->IsActive()) return {};
  return VisibleSymbolIds(*reelGroup);
}

Routine SlotMachine1048::ChangeWildSymbol() {
  wildDelegateSymbols_.clear();
  bool hasChanged = false;
  for (int i = 0; i < reelGroup->Column(); ++i)
    if (IsReelInPaylineHit(i)) hasChanged |= JoinWilds(*reelGroup->GetReel(i));
  if (!hasChanged) co_return;
  Play(wildChangeSound);
  co_await WaitForSeconds(wildChangeTime);
}

// Two or three wilds above each other become one long wild, in the top cell of them.
bool SlotMachine1048::JoinWilds(BaseReel& reel) {
  using enum SymbolVisualType;
  // The check for negative rows lets the code below ask for top - 2 when top is 1.
  auto isWild = [&](int row) { return row >= 0 && reel.GetMainSymbol(row)->id == wildSymbolID; };
  // Searches downwards for the highest pair. With three rows, wilds in 1 and 2 or in all three
  // give 2, and wilds in 0 and 1 give 1. Wilds in 0 and 2 don't touch, so top ends at 0 and
  // nothing is joined.
  int top = reel.mainSymbolsLength - 1;
  while (top > 0 && !(isWild(top) && isWild(top - 1))) --top;
  if (top == 0) return false;

  // 0 is the look for two wilds and 1 the look for three.
  int look = isWild(top - 2) ? 1 : 0;
  Ref<Symbol> longWild = reel.ChangeMainSymbol(top, wildLongSymbolID);
  longWild->SetVisual(Etc2, look);
  // For wilds in rows 0 to 2, top is 2 and look is 1, so rows 0 and 1 follow the long wild. For a
  // pair in rows 1 and 2, just row 1 does.
  for (int row = top - 1 - look; row < top; ++row) {
    reel.GetMainSymbol(row)->SetVisualDelegate(longWild);
    wildDelegateSymbols_.push_back(reel.GetMainSymbol(row));
  }
  // Idle, hit and spin must use the same look, or the wild would change its length between them.
  // The look for a hit is taken from Etc1.
  longWild->AddSubstituteVisual(Idle, 0, Idle, look);
  longWild->AddSubstituteVisual(Hit, 0, Etc1, look);
  longWild->AddSubstituteVisual(Spin, 0, Spin, look);
  return true;
}

void SlotMachine1048::SeparateWilds() {
  // The joined cells refer to the long wild, so they are released before it is replaced.
  ClearWildDelegates();
  for (auto [column, row] : CellsFromBottom(*reelGroup))
    if (Ref<BaseReel> reel = reelGroup->GetReel(column);
        reel->GetMainSymbol(row)->id == wildLongSymbolID)
      reel->ChangeMainSymbol(row, wildSymbolID);
}

void SlotMachine1048::ClearWildDelegates() {
  // The list is emptied as it is read, so a second call finds nothing to do. Refs that no longer
  // hold a symbol are passed over.
  for (const Ref<Symbol>& symbol : std::exchange(wildDelegateSymbols_, {}))
    if (symbol) symbol->ClearVisualDelegate();
}

}  // namespace slots::s1048
