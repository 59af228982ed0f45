// The base game with its pot, the jackpots, and free spins.
#include "slots/machines/1042/slot_machine_1042.h"

#include "engine/animation/skeleton.h"
#include "slots/framework/reels/effects/reel_effect.h"
#include "slots/framework/reels/strips/reel_strip_feed.h"
#include "slots/machines/1042/displays_1042.h"
#include "slots/machines/1042/link_feature_1042.h"
#include "slots/machines/1042/popups_1042.h"
#include "slots/machines/common/common.h"

namespace slots::s1042 {

FIELDS(SlotMachine1042, linkFeature, feed, superBonusPopup, linkStartDelayTime,
       superLinkStartDelayTime, linkEndBeforeTime, linkEndAfterTime, jackpotTextAnimTime,
       wildTrailDelayTime, freespinStartDelayTime, freespinEndDelayTime, retriggerEndDelayTime,
       wholeAnimator, introDuration, linkFreeDuration, slotUI, jackpotUI, wildTrailMoveTarget,
       wildTrailReference, wildTrailPool, wildTrailRoot, wildTrailMoveTime, wildTrailReleaseTime,
       sctTrail1, sctTrail2, sctTrail3, sctTrailTarget, sctTrailMoveTime, bgmRegular, bgmFree,
       bgmLink, bgmLinkSuper, introSound, linkPopupSound, linkSuperPopupSound, linkEndPopupSound,
       jackpotPopupSound, nomalToLinkSound, freeToNormalSound, retriggerPopupEndSound,
       jackpotHitSound, jackpotHitFreeSound, wildTrailSound, wildPotSound)
METHODS(SlotMachine1042, OnInitializeWholeAnimator, PlayIntroSound, SuperLinkStartSetting,
        OnDispatchGetCoinToLinkResult)

// --- set-up

void SlotMachine1042::SetupPopups() {
  // The type and name given here are the same pair that the opening calls use further down, so
  // change both together.
  Base::SetupPopups();
  CacheOwnPopup<LinkStartPopup1042>(*this, POPUP_LINK_START);
  CacheOwnPopup<LinkEndPopup1042>(*this, POPUP_LINK_END);
  CacheOwnPopup<FreeSpinPopup>(*this, POPUP_FREE_START);
  CacheOwnPopup<JackpotPopup1042>(*this, POPUP_JACKPOT);
  CacheOwnPopup<FreespinResultPopup1042>(*this, POPUP_RESULT_WIN);
  CacheOwnPopup<LinkSuperStartPopup1042>(*this, POPUP_SUPER_LINK_START);
  CacheOwnPopup<ExtraSpinPopup>(*this, POPUP_RETRIGGER);
}

// Only a link game already under way is resumed on its own board. A spin that has just won one
// still shows the main reels, and EnterState then moves on to LINK_RESPIN_START.
void SlotMachine1042::ReelStripJumpToStartIndex(const EnterData& enterData) {
  bool resumesLink = Info->IsLinkRespin && !Info->IsLinkRespinStart;
  ShowLinkBoard(resumesLink);
  if (resumesLink) {
    // The link strips are put in place before the base class jumps to the start index, and the
    // reels are initialized after the jump.
    linkFeature->OverrideReelGroup();
    linkFeature->FeedToReelStrip();
  }
  Base::ReelStripJumpToStartIndex(enterData);
  resumesLink ? linkFeature->InitializeReels() : InitializeRegularReels();
}

void SlotMachine1042::InitializeRegularReels() {
  InitializeEachReel(*reelGroup);
  Symbol::RemoveAllSubstituteVisualsAtGlobal();
  reelGroupHelper->SetVisualAllSymbols(SymbolVisualType::Idle);
}

// Picks the opening animation from the state in which the player enters. Link comes before free
// spins, so a link game won within free spins starts with the link trigger.
Routine SlotMachine1042::OnInitializeWholeAnimator() {
  co_await Until([this] { return CurrentState == SlotMachineState::ENTER && Info; });
  LogDebug("OnInitializeWholeAnimator");
  bool isLink = Info->IsLinkRespin || Info->IsLinkRespinEnd;
  wholeAnimator->SetTrigger(isLink             ? LINK_TRIGGER
                            : Info->IsFreespin ? FREE_TRIGGER
                                               : INTRO_TRIGGER);
  // EnterState waits this long before it frees the spin button. The field starts at 0, so it has
  // to be set before that wait begins.
  introDelayTime_ = isLink || Info->IsFreespin ? linkFreeDuration : introDuration;
}

// Clears the listed triggers first, so that one still pending cannot fire along with the new one.
void SlotMachine1042::SwitchWholeAnimator(std::initializer_list<std::string_view> reset,
                                          std::string_view trigger) {
  for (std::string_view pending : reset) wholeAnimator->ResetTrigger(pending);
  wholeAnimator->SetTrigger(trigger);
}

Routine SlotMachine1042::EnterState() {
  // The button stays off through the set-up and the opening animation, and comes back just before
  // the base state runs.
  OnEnableSpinButton(false);
  superBonusPopup->object->SetActive(false);
  // Reads the gauge early, because isSuperBonus() depends on it.
  SetBonus();
  LoadSymbols();
  PlayBGM();
  if (Info->IsLinkRespinStart)
    NextState(SlotMachineState::LINK_RESPIN_START);
  else if (Info->IsLinkRespin)
    co_await LinkStart();
  OnReelStripChanged.Add(this, &SlotMachine1042::OnReelStripChangedListener);
  reelGroup->OnStateEnd.Add(this, &SlotMachine1042::OnReelStateEnd);
  if (Ref<ReelEffect> anticipation = reelGroup->GetComponent<ReelEffect>())
    anticipation->onReelEffecAppear.Add(this, &SlotMachine1042::OnReelEffectAppear);
  // The pool has to exist before the first wild lands, as OnWildTrail takes its trails from it.
  CreateWildLineTrailObject();
  co_await Seconds(introDelayTime_);
  OnEnableSpinButton(true);
  co_await Base::EnterState();
}

// --- reel modes

void SlotMachine1042::ShowLinkBoard(bool on) {
  // The two boards swap places: one is active exactly when the other is not.
  reelGroup->object->SetActive(!on);
  linkFeature->object->SetActive(on);
}

void SlotMachine1042::OnReelModeChanged(ReelMode mode) {
  // Other modes leave both the board and the win sounds as they are.
  if (mode != ReelMode::Regular && mode != ReelMode::Free && mode != ReelMode::LinkRespin) return;
  SetJuckeBox();
  ShowLinkBoard(mode == ReelMode::LinkRespin);
}

void SlotMachine1042::SetJuckeBox() {
  if (CurrentReelMode == ReelMode::Regular) winSoundPlayer->SelectJukeBox(JUKE_BOX_REGULAR);
  if (CurrentReelMode == ReelMode::Free) winSoundPlayer->SelectJukeBox(JUKE_BOX_FREE);
  if (IsInLinkMode()) winSoundPlayer->SelectJukeBox(JUKE_BOX_LINK);
}

void SlotMachine1042::DispatchChangeReelMode(ReelMode mode) {
  // Keeps the amounts as they stand on entering the link game. OnJackpotPopup later replaces one
  // grade at a time in this copy and shows the result.
  if (mode == ReelMode::LinkRespin) cachedJackpotCoins_ = Info->jackpotCoins;
  Base::DispatchChangeReelMode(mode);
}

// The jackpot display holds its values through free spins and the link game.
void SlotMachine1042::DispatchChangeJackpotCoins(const std::vector<int64_t>& jackpots, bool reset) {
  if (CurrentReelMode == ReelMode::Regular) Base::DispatchChangeJackpotCoins(jackpots, reset);
}

// --- states of a spin

Routine SlotMachine1042::SpinStartState() {
  // The link board finishes its own start before the base class starts the spin.
  if (IsInLinkMode()) co_await linkFeature->SpinStart();
  co_await Base::SpinStartState();
}

Routine SlotMachine1042::SpinPreStopState() {
  // This is a plain function, not a coroutine: the link board is told at the moment of the call,
  // and the base routine is handed back for the caller to run.
  if (IsInLinkMode()) linkFeature->SpinPreStop();
  return Base::SpinPreStopState();
}

Routine SlotMachine1042::SpinStopState() {
  if (IsInLinkMode()) linkFeature->SpinStop();
  return Base::SpinStopState();
}

// Outside the link game only a wild on the last reel holds up the end of the spin, to give its
// trail time to fly. A wild on an earlier reel adds no delay.
Routine SlotMachine1042::SpinEndState() {
  if (IsInLinkMode())
    co_await linkFeature->SpinEnd();
  else if (IsLastReelAppearWild())
    co_await Seconds(wildTrailDelayTime);
  co_await Base::SpinEndState();
}

Routine SlotMachine1042::ResultStartState() {
  // When free spins are about to start, the scatters keep their look. Otherwise the look set
  // during the anticipation is taken off here.
  if (!Info->IsFreespinStart && !IsInLinkMode()) ScatterSymbolReset();
  return Base::ResultStartState();
}

Routine SlotMachine1042::HitState() {
  co_await WaitForSeconds(hitDelayTime);
  ShowDimPanel();
  if (!IsInLinkMode()) {  // a link game has shown its wins block by block
    if (!Info->SpinResult.IsJackpot()) {
      // The base class handles an ordinary win to its end, so this path must not reach NextState
      // below.
      co_await Base::HitState();
      co_return;
    }
    co_await HitJackpotLine(Info->SpinResult.JackpotGrade);
  }
  NextState(GetStateBeforeEnd());
}

// --- wilds and the pot

void SlotMachine1042::ReadBonus() {
  Extras extras = SpinExtras(*Info);
  // The index plus one is the number of extras needed: the gauge is at 1, so two must be present.
  extras.Require(EXTRA_INDEX_GAUGECOUNT + 1);
  currentPotCount = extras.Int(EXTRA_INDEX_POTSTEP);
  currentBonusCount = extras.Int(EXTRA_INDEX_GAUGECOUNT);
}

void SlotMachine1042::SetBonus() {
  // Without the extras the last known counts stay, and the gauge is not redrawn.
  if (!Info->IsValidExtra(EXTRA_INDEX_GAUGECOUNT)) return;
  ReadBonus();
  StartRoutine(slotUI->GaugeReset(currentPotCount, currentBonusCount));
}

bool SlotMachine1042::IsLastReelAppearWild() const {
  return reelGroup->GetReel(REEL_INDEX_LAST)->ContainsMainSymbol(WILD_SYMBOL_ID);
}

bool SlotMachine1042::IsAppearWild() const {
  return std::ranges::any_of(reelGroup->Reels(), [](const BaseReel& reel) {
    return reel.ContainsMainSymbol(WILD_SYMBOL_ID);
  });
}

void SlotMachine1042::CreateWildLineTrailObject() {
  wildTrailOP_ = {wildTrailReference, wildTrailPool, 15};
}

void SlotMachine1042::OnReelStateEnd(int, ReelState state, Ref<BaseReel> reel) {
  // Acts once per reel, when its slowdown ends.
  if (state != ReelState::Slowdown) return;
  for (const Ref<Symbol>& symbol : MainSymbols(*reel)) {
    // Each wild sends its own trail, but the sound and the pot update below run once per reel. Two
    // wilds on one reel give two trails and one update.
    if (symbol->id == WILD_SYMBOL_ID) OnWildTrail(*symbol);
    // Fetched after OnWildTrail, so that for a wild the loop is queued on the look just set there.
    SymbolVisualElement* look = IsNoLinkSymbol(symbol->id) ? symbol->GetVisualElement() : nullptr;
    if (look && look->skeletonAnimation) look->skeletonAnimation->AddAnimation(0, "loop", true);
  }
  if (!reel->ContainsMainSymbol(WILD_SYMBOL_ID)) return;
  Play(wildTrailSound);
  StartRoutine(UpdatePotCoin());
}

void SlotMachine1042::OnWildTrail(Symbol& wild) {
  wild.SetVisual(SymbolVisualType::Etc1, 0);
  Ref<CurveMovement> trail = wildTrailOP_.Get();
  Vec3 at = wild.object->Position();
  trail->object->SetParent(wildTrailRoot);
  // Takes x and y from the symbol but z from the trail root, so that the trail flies at the root's
  // depth.
  trail->object->SetPosition({at.x, at.y, wildTrailRoot->Position().z});
  // Local scale is relative to the parent, so it is set after SetParent. A pooled trail may also
  // bring other values from its last use.
  trail->object->SetLocalScale({1, 1, 1});
  trail->Move(wildTrailMoveTarget->Position());
  wildTrailRelease(trail);
}

// The time runs from the launch, not from the arrival. If it is shorter than the flight, the trail
// goes back to the pool on its way.
RoutineHandle SlotMachine1042::wildTrailRelease(Ref<CurveMovement> trail) {
  return After(wildTrailReleaseTime, [this, trail] { wildTrailOP_.Return(trail); });
}

Routine SlotMachine1042::UpdatePotCoin() {
  LogDebug("updatePotCoin");
  // Lets the trails reach the pot before it reacts.
  co_await Seconds(wildTrailMoveTime);
  // If the extra is absent, the current count is the fallback and the pot does not rise.
  int step = SpinExtras(*Info).Int(EXTRA_INDEX_POTSTEP, currentPotCount);
  // With wilds on two reels, a pot at 2 and a new step of 3, the first update raises the pot and
  // the second finds 3 already there. Both still play the sound and the twinkle.
  if (step != currentPotCount && !Info->IsLinkRespinStart) {
    currentPotCount = step;
    slotUI->OnPotCoinUp(step, false);
  }
  Play(wildPotSound);
  co_await slotUI->OnPotTwinkle();
}

// --- jackpots

Routine SlotMachine1042::HitJackpotLine(int grade) {
  const SpinResult& result = Info->SpinResult;
  jackpotUI->OnJackpotUI(grade);
  if (CurrentReelMode == ReelMode::Free) Play(jackpotHitFreeSound);
  if (CurrentReelMode == ReelMode::Regular) Play(jackpotHitSound);
  reelGroupHelper->SetVisualAllSymbols(SymbolVisualType::Idle);
  StartRepeatWinningLines(result, WinningLinesRepeatType::JackpotSymbols, paylineIgnoreType);
  co_await WaitForSeconds(jackpotDelayTime);
  co_await OnJackpotPopup(grade, result.WinCoinsTotal);
  StopRepeatWinningLines(true);
  StartRepeatWinningLines(result, repeatWinningLines, paylineIgnoreType);
  jackpotUI->OffJackpotUI();
}

Routine SlotMachine1042::OnJackpotPopup(int jackpotGrade, int64_t winCoins) {
  // Tells the popup that other wins are part of the amount. This is never so in the link game,
  // where the amount is for a single jackpot.
  bool includesLines = Info->SpinResult.GetWinInfoCountOfAllMachines() > 1 && !IsInLinkMode();
  PauseBGM();
  Play(jackpotPopupSound);
  // The callback holds a Ref to the machine rather than a bare pointer, since the popup keeps it
  // beyond this statement.
  auto countWin = [machine = Ref<SlotMachine1042>(this)](int64_t win) {
    machine->OnJackpotWinCoins(win);
  };
  co_await OpenOwnPopup<JackpotPopup1042>(*this, POPUP_JACKPOT)
      .OnInitialize(&JackpotPopup1042::Open, jackpotGrade, winCoins, IsAutoClose(),
                    jackpotTextAnimTime, includesLines, GetShareAction(), countWin)
      .SetBackgroundAlpha(0)
      .WaitForClose();

  // A grade of -1 turns into a huge unsigned number, so the single range check below rejects it as
  // well as grades that are too high.
  auto grade = static_cast<size_t>(jackpotGrade);
  if (IsInLinkMode() &&
      grade < std::min(cachedJackpotCoins_.size(), Info->finalJackpotCoins.size())) {
    cachedJackpotCoins_[grade] = Info->finalJackpotCoins[grade];
    // Calls the base class directly, because this class's own version drops updates outside the
    // regular mode.
    Base::DispatchChangeJackpotCoins(cachedJackpotCoins_, false);
  }
  // Sets the full amount with no counting time, whatever the popup's count had reached.
  ShowJackpotWin(winCoins, 0, WinGrade::None);
  ResumeBGM();
  // OnJackpotWinCoins has switched to the jackpot sounds. Without this, later wins would go on
  // using them.
  SetJuckeBox();
}

void SlotMachine1042::OnJackpotWinCoins(int64_t win) {
  winSoundPlayer->SelectJukeBox(JUKE_BOX_JACKPOT);
  winSoundInfo = winSoundPlayer->GetInfo(win, GetCurrentTotalBet());
  // Stretches or cuts the sound to the time of the count, so that both end together. There may be
  // no sound for this win.
  if (winSoundInfo) winSoundInfo->duration = jackpotTextAnimTime;
  ShowJackpotWin(win, jackpotTextAnimTime, Info->SpinResult.WinGrade);
}

// Within the link game the total is the sum so far, to which the block adds the jackpot.
void SlotMachine1042::ShowJackpotWin(int64_t win, float duration, WinGrade grade) {
  if (IsInLinkMode())
    DispatchWinCoins(win, duration, grade, true);
  else
    CountWins(win, Info->TotalWinCoins, duration, grade);
}

// --- scatters and free spins

void SlotMachine1042::SetScatterLook(int reelCount, SymbolVisualType look) {
  // Touches scatters only on reels below reelCount: 3 covers reels 0, 1 and 2.
  for (SymbolPosition cell : CellsFromBottom(*reelGroup)) {
    Ref<Symbol> symbol = SymbolIn(*reelGroup, cell);
    if (cell.reelIndex < reelCount && symbol->isScatter) symbol->SetVisual(look, 0);
  }
}

void SlotMachine1042::OnReelEffectAppear(int preset, int reelIndex, Ref<BaseReel>) {
  // Uses the reel's own index as the count, so only scatters on the reels before it change.
  if (preset == 0) SetScatterLook(reelIndex, SymbolVisualType::Etc3);
}

void SlotMachine1042::ScatterSymbolReset() {
  SetScatterLook(reelGroup->Column(), SymbolVisualType::Idle);
}

Routine SlotMachine1042::FreespinStartState() {
  HideDimPanel();
  DispatchGameUiRaycast(false);
  // Saved before the reel mode changes, and not on a restart, so the grid kept is the one from
  // before the free spins.
  if (saveSymbolsBeforeFreespins && !Info->IsFreespinRestart) SaveSymbols(false);
  DispatchWinCoins(0, 0, WinGrade::None, true);
  co_await OpenFreespinPopup();
  StopRepeatWinningLines(true);
  SetReelMode(ReelMode::Free);
  DispatchChangeFreespins(Info->FreespinCurrentCount, Info->FreespinTotalCount);
  co_await Seconds(freespinStartDelayTime);
  NextState(SlotMachineState::RESULT_END);
  DispatchGameUiRaycast(true);
}

Routine SlotMachine1042::OpenFreespinPopup() {
  // Not awaited, so the trails fly while the popup is being opened.
  StartRoutine(OnScatterTrail());
  StopBGM();
  co_await OpenOwnPopup<FreeSpinPopup>(*this, POPUP_FREE_START)
      .OnInitialize(&FreeSpinPopup::Initialize, Info->FreespinTotalCount, IsAutoClose(), useVibrate,
                    true)
      .WaitForClose();
  Play(freeToNormalSound);
  SwitchWholeAnimator({IDLE_TRIGGER}, FREE_TRIGGER);
  // Started directly, because FreespinStartState switches the reel mode only after this routine
  // ends and PlayBGM would still choose by the old mode.
  Play(bgmFree);
}

Routine SlotMachine1042::OnScatterTrail() {
  const std::pair<int, Ref<CurveMovement>> trails[] = {
      {REEL_INDEX_MID, sctTrail3}, {REEL_INDEX_FIRST, sctTrail1}, {REEL_INDEX_LAST, sctTrail2}};
  for (const auto& [reel, trail] : trails) {
    for (int row = 0; row < reelGroup->Row(); ++row) {
      Ref<Symbol> symbol = SymbolIn(*reelGroup, {reel, row});
      // The first scatter found on a reel launches its trail and ends the search. A reel without
      // one leaves its trail hidden.
      if (!symbol->isScatter) continue;
      // Moved into place before it is shown, or it would appear where its last flight ended.
      trail->object->SetPosition(symbol->object->Position());
      trail->object->SetActive(true);
      trail->Move(sctTrailTarget->Position());
      break;
    }
  }
  co_await Seconds(sctTrailMoveTime);
  for (const auto& [reel, trail] : trails) trail->object->SetActive(false);
}

Routine SlotMachine1042::FreespinEndState() {
  HideDimPanel();
  co_await Base::FreespinEndState();
  SwitchWholeAnimator({LINK_TRIGGER, LINK_SUPER_START_TRIGGER}, IDLE_TRIGGER);
  Play(bgmRegular);
  if (IsAutoClose()) co_await Seconds(freespinEndDelayTime);
}

Routine SlotMachine1042::OpenResultWinPopup() {
  // Goes on as soon as the popup starts to close, whereas the extra spin popup is waited for until
  // it has closed.
  return OpenOwnResultPopup<FreespinResultPopup1042>(*this, POPUP_RESULT_WIN, Info->TotalWinCoins)
      .WaitForStartClosing();
}

Routine SlotMachine1042::OpenExtraSpinPopup() {
  OnRetriggerPopupSound();
  return OpenOwnExtraSpinPopup(*this, POPUP_RETRIGGER).WaitForClose();
}

RoutineHandle SlotMachine1042::OnRetriggerPopupSound() {
  // Timed from the opening of the popup, so it plays after the set delay whether or not the popup
  // has closed by then.
  return After(retriggerEndDelayTime, [this] { Play(retriggerPopupEndSound); });
}

// --- music

Ref<SoundPlayer> SlotMachine1042::MusicOfMode() const {
  switch (CurrentReelMode) {
    case ReelMode::Regular: return bgmRegular;
    case ReelMode::Free: return bgmFree;
    case ReelMode::LinkRespin: return isSuperBonus() ? bgmLinkSuper : bgmLink;
    // Other modes have no music. PauseBGM and ResumeBGM check for this empty result.
    default: return {};
  }
}

void SlotMachine1042::PlayBGM() {
  LogDebug("PlayBGM : {0}", CurrentReelMode);
  // Link music is not started here, although MusicOfMode knows it for pausing and resuming.
  if (!IsInLinkMode()) Play(MusicOfMode());
}
// Stops just these two tracks; the link game's music has StopLinkBGM.
void SlotMachine1042::StopBGM() { StopSounds({bgmRegular, bgmFree}); }
void SlotMachine1042::PauseBGM() {
  if (Ref<SoundPlayer> music = MusicOfMode()) music->Pause();
}
void SlotMachine1042::ResumeBGM() {
  if (Ref<SoundPlayer> music = MusicOfMode()) music->Resume();
}

}  // namespace slots::s1042
