// The states of 1037, its titles and its counters. The pay row and its lights are in
// pay_row_1037.cpp.
#include "slots/machines/1037/slot_machine_1037.h"

#include "engine/content/word_table.h"
#include "engine/ui/description.h"
#include "engine/ui/text.h"
#include "slots/framework/reels/effects/reel_effect.h"
#include "slots/machines/common/common.h"

namespace slots::s1037 {

FIELDS(SlotMachine1037, hitDelay, commonDelay, reelEffectDurations, machineAnimator, reelAnimators,
       zeroRespinAnim, zeroRespinExitAnim, redRespinAnim, redRespinExitAnim1, redRespinExitAnim2,
       freespinAnim, freespinExitAnim, freespinZeroRespinAnim1, freespinZeroRespinAnim2,
       freespinZeroRespinExitAnim, freespinRedRespinAnim, freespinRedRespinExitAnim1,
       freespinRedRespinExitAnim2, freespinCountOnAnim, freespinCountOffAnim,
       freespinCurrentCountAnim, freespinTotalCountAnim, freespinSpinCountAnim,
       freespinCurrentCountText, freespinTotalCountText, freespinSpinCountText, bgmBase, bgmFree,
       sfxBonusPopup, sfxBonus3SpinCount, sfxBonus4Close, sfxRespin1Zero, sfxRespin1Red1,
       sfxRespin1Red2, sfxRespin2Spin, sfxRespin3, sfxReelSpin, sfxReelStop, sfxGreenLight,
       sfxBonus, sfxMulties, sfxZeros, sfxReelAcces)

constexpr float kFreeMusicDelay = 1;

// --- set-up

void SlotMachine1037::OnStarted() {
  reelEffect = object->GetComponentInChildren<ReelEffect>();
  // One entry per reel goes into each list, in group order, so a reel index fits them all. Entries
  // can be null where a reel lacks the component.
  for (BaseReel& reel : reelGroup->Reels()) {
    verticalReels.push_back(reel.GetComponent<VerticalReel1037>());
    verticalReelSpinTranstions.push_back(reel.GetComponent<VerticalReelSpinTranstion>());
    latestReelInfos.emplace_back();
  }
  reelGroup->OnStateStart.Add(this, &SlotMachine1037::OnReelStateStart);
  reelGroup->OnStateEnd.Add(this, &SlotMachine1037::OnReelStateEnd);
  reelGroup->OnSpinStateChange.Add(this, &SlotMachine1037::OnSpinStateChange);
}

void SlotMachine1037::OnSlotMachineAwake() {
  for (std::string_view name : {POPUP_NAME_FREESPIN, POPUP_NAME_EXTRASPIN})
    CacheOwnPopup<FreeSpinPopup1037>(*this, name);
}

// Without the server's symbols: anywhere but on a blank that has no diamond beside it.
void SlotMachine1037::ReelStripJumpToStartIndex(const EnterData& enterData) {
  if (!enterData.syms.empty()) {
    LogDebug("enter syms:\n{0}", Info->GetPrettySyms(reelGroup->Row()));
    return machineGroup.AllReelStripsJumpToStartIndexFromServer(*Info);
  }
  std::vector<int> chosen;
  machineGroup.ForEachGroup([&](ReelGroup& reels) {
    for (BaseReel& reel : reels.Reels()) {
      ReelStrip& strip = reel.reelStrip;
      std::vector<int> starts;
      // The middle cell is at + 1. Starting on 5, blank, 5 is refused, while diamond, blank, 5 is
      // allowed, as is any start whose middle is not blank.
      for (int at = 0; at < strip.Length(); ++at)
        if (strip.GetID(at + 1) != SYMBOL_ID_BLK || strip.GetID(at) == SYMBOL_ID_DIA ||
            strip.GetID(at + 2) == SYMBOL_ID_DIA)
          starts.push_back(at);
      // If nothing is drawn, the strip stays where it is, and that index is logged.
      if (const int* start = DrawOne(starts)) strip.Jump(*start);
      chosen.push_back(strip.CurrentIndex);
    }
  });
  LogDebug("enter syms null. random startIndices: {0}",
           LudraExtensions::ToEachString(chosen, ", "));
}

// The row is read before the titles, since GetRespinState needs prizeSteps. The free-spin title
// goes before the respin title, because BeginRespinCoroutine picks its animation by
// freespinTitleState.
Routine SlotMachine1037::EnterState() {
  SaveMainSymbols();
  ReadPayRow();
  InitFreespinCurrentCount();
  InitFreespinSpinCount();
  UpdateFreespinCurrentCount();
  UpdateFreespinTotalCount();
  UpdateFreespinSpinCount();
  Info->IsFreespin ? PlaySound(bgmFree, kFreeMusicDelay) : PlaySound(bgmBase);
  co_await ChangeFreespinTitleStateCoroutine();
  co_await ChangeRespinTitleStateCoroutine();
  co_await Base::EnterState();
}

// --- a spin

auto SlotMachine1037::GetFreespinState() const -> FreespinState {
  return Info->IsFreespin ? FreespinState::True : FreespinState::None;
}

// Fixes both states for the coming spin. Once the answer is in, GetRespinState may say something
// else, while respinState still tells which way the running spin is read.
void SlotMachine1037::ChangeState() {
  freespinState = GetFreespinState();
  respinState = GetRespinState();
}

Routine SlotMachine1037::IdleState() {
  RevertSpinSettings();
  // Has to come before the loop and ChooseSpinningReels, as both go by respinState.
  ChangeState();
  for (const Ref<VerticalReel1037>& reel : verticalReels) {
    if (!reel) continue;
    reel->SetRespinState(respinState);
    reel->reverse = respinState == RespinState::Zero;
  }
  ChooseSpinningReels();
  return Base::IdleState();
}

// A respin of a row in which nothing can spin again turns all reels.
void SlotMachine1037::ChooseSpinningReels() {
  if (!Info->IsRespin || respinReels.empty()) {
    ResetSpinReelIndex();
    latestSpinReelIndexList.assign(defaultSpinReelIndexList.begin(),
                                   defaultSpinReelIndexList.end());
    reelGroup->intervalType = IntervalType::Default;
    return;
  }
  // The list is also kept in latestSpinReelIndexList, by which ExtendStopDelay tells held reels
  // from spinning ones.
  SetSpinReelIndex(latestSpinReelIndexList = respinReels);
  // A zero respin is keyed by its rightmost spinning reel, which heads the reversed list: for 3, 1
  // it takes entry 3. A red one is keyed by its leftmost held reel, so at least one reel must be
  // held.
  reelGroup->intervalType = respinState == RespinState::Zero
                                ? zeroRespinIntervals.at(respinReels.at(0))
                                : redRespinIntervals.at(noneRespinReels.at(0));
  LogDebug("==== ReelGroup.intervalType : {0}", reelGroup->intervalType);
}

Routine SlotMachine1037::SpinStartState() {
  // Finishes the second half of a red respin's exit, if one is still owed, before the reels move.
  co_await RedRespinExit2();
  if (Info->IsFreespin) {
    // Waits only when the shown number changed; a respin that leaves the count as it was starts
    // without the pause.
    if (UpdateFreespinCurrentCount() && freespinCurrentCountAnim)
      co_await freespinCurrentCountAnim->WaitForDuration(commonDelay);
    if (UpdateFreespinSpinCount()) PlaySound(sfxBonus3SpinCount);
  }
  PlaySound(respinState == RespinState::None ? sfxReelSpin : sfxRespin2Spin);
  co_await Base::SpinStartState();
}

// The answer may come while the titles still play.
Routine SlotMachine1037::WaitForSpinStart(SpinData spinData) {
  // Holds the answer back until the reels are moving, so that the stop is not asked for before the
  // start. spinData is taken by value because this routine outlives the call.
  co_await Until([this] { return reelGroup->IsBusy(); });
  UpdateStopSpin(spinData);
}

// Reads the new pay row as soon as the answer is handed over, not when the reels land. The lights,
// sounds and anticipation of the landing reels all depend on that.
void SlotMachine1037::UpdateStopSpin(const SpinData& spinData) {
  Base::StopSpin(spinData);
  SaveSyms(spinData.syms);
  ReadPayRow();
}

Routine SlotMachine1037::SpinStopState() {
  // The reels of a zero respin are listed from right to left, so the stop infos are turned to
  // match. This reverses the list inside Info itself; a second call for the same result would undo
  // it.
  if (respinState == RespinState::Zero) std::ranges::reverse(Info->SpinResult.ReelStopInfoList);
  return Base::SpinStopState();
}

Routine SlotMachine1037::SpinEndState() {
  StopSound(sfxReelSpin);
  StopSound(sfxRespin2Spin);
  StopSounds(sfxReelAcces);
  // Forgotten here so that the next spin's ExtendStopDelay does not take an old sound for one
  // still playing.
  sfxReelAccInPlay = {};
  return Base::SpinEndState();
}

Routine SlotMachine1037::ResultStartState() {
  co_await ChangeRespinTitleStateCoroutine();
  co_await Base::ResultStartState();
}

// --- wins

Routine SlotMachine1037::HitBigwinState() {
  const SpinResult& result = Info->SpinResult;
  // Not awaited: the symbols animate while the big win is counted. The handle is kept so that the
  // routine can be reached later.
  hitSymbolsCoroutine = StartRoutine(HitSymbols(hitAnimationTime));
  co_await WaitForSeconds(bigwinDelayTime);
  co_await HitBigwin(result.WinGrade, result.WinCoinsHit,
                     Info->TotalWinCoins - result.WinCoinsFeature, false);
  NextState(GetStateBeforeEnd());
}

void SlotMachine1037::ShowHits(const SpinResult& spinResult, PaylineIgnoreType ignore) {
  ResetSymbolsBeforeHit(*reelGroupHelper);
  reelGroupHelper->HitAllSymbols(spinResult, ignore);
}

Routine SlotMachine1037::HitSymbols(float delayTime) {
  // With no payline type to show, the wait is skipped as well.
  if (IsValidPaylineExceptIgnoreType(paylineIgnoreType)) {
    ShowHits(Info->SpinResult, paylineIgnoreType);
    co_await WaitForSeconds(delayTime);
  }
  reelGroupHelper->SetVisualAllSymbols(SymbolVisualType::Idle, -1);
  // A delay of one second or less never goes on to repeating the lines.
  if (delayTime > 1 && ValidRepeatWinningLines())
    StartRepeatWinningLines(Info->SpinResult, repeatWinningLines, paylineIgnoreType);
}

Routine SlotMachine1037::RepeatWinningLines(int, const SpinResult& spinResult,
                                            WinningLinesRepeatType repeat,
                                            PaylineIgnoreType ignore) {
  // The lambdas copy ignore, because they are called while the returned routine runs, after this
  // function has ended.
  auto showOne = [=, this](const SpinResult::WinInfo& win) {
    ResetSymbolsBeforeHit(*reelGroupHelper);
    reelGroupHelper->HitSymbols(win, ignore);
  };
  auto showAll = [=, this](const SpinResult& result) { ShowHits(result, ignore); };
  return ShowWinsInTurn(spinResult, repeat, ignore, showOne, showAll);
}

void SlotMachine1037::StopRepeatWinningLines(bool) {
  Base::StopRepeatWinningLines(false);
  // During a respin the held reels keep the look that ChangeSymbolsVisual gave them. Outside one,
  // every main symbol goes back to idle with its own index.
  SetMainSymbolsVisual([this](int reel) { return !Info->IsRespin || !IsReelInNoneRespin(reel); },
                       SymbolVisualType::Idle, -1);
}

// --- free spins

Routine SlotMachine1037::ScatterState() {
  co_await RedRespinExit2();
  co_await Seconds(commonDelay);
  // All lights go out first, so the last reel's light counts as a change in SwitchLight and is
  // triggered again even if it was lit.
  SetIdleToReels();
  SetTriggerToReel(LastReel(), kLightOn, false, hitDelay);
  co_await Base::ScatterState();
}

auto SlotMachine1037::OpenCountPopup(std::string_view name, int count, bool autoClose, bool vibrate,
                                     bool mute) -> Popup {
  // Set before the popup opens, so a callback that comes early is not overwritten. Asking to
  // close, failing to open and closing all clear it, and thus the waiting routines can't hang on
  // any of these. The callback checks its reference to the machine, which may be gone by then.
  isPopupWaiting_ = true;
  auto endWait = [machine = Ref<SlotMachine1037>(this)] {
    if (machine) machine->isPopupWaiting_ = false;
  };
  return OpenOwnPopup<FreeSpinPopup1037>(*this, name)
      .OnInitialize(&FreeSpinPopup1037::Initialize, count, autoClose, vibrate, mute, endWait)
      .OnError(endWait)
      .OnClose(endWait);
}

// A popup that never opened gives no object, and then only the wait remains. CloseManually is
// needed because the popup's Close merely runs the callback.
static Routine CloseCountPopup(PopupObject<FreeSpinPopup1037> opened) {
  if (Ref<FreeSpinPopup1037> popup = opened.GetPopup()) popup->CloseManually();
  co_await opened.WaitForClose();
}

// The title comes up while the popup still shows.
Routine SlotMachine1037::OpenFreespinPopup() {
  PlaySound(sfxBonusPopup);
  Popup popup = OpenCountPopup(POPUP_NAME_FREESPIN, Info->FreespinTotalCount, IsAutoClose(),
                               useVibrate, true);
  popup.SetBackgroundAlpha(0);
  // Ends when the popup asks to close, not when it has closed. Music, counters and title change
  // behind it, and CloseCountPopup then takes it away.
  co_await While([this] { return isPopupWaiting_; });
  StopSound(bgmBase);
  PlaySound(bgmFree, kFreeMusicDelay);
  InitFreespinCurrentCount();
  InitFreespinSpinCount();
  UpdateFreespinTotalCount();
  co_await ChangeFreespinTitleStateCoroutine();
  co_await CloseCountPopup(popup);
}

Routine SlotMachine1037::OpenExtraSpinPopup() {
  Popup popup = OpenCountPopup(POPUP_NAME_EXTRASPIN, Info->ExtraSpinCount, true, false,
                               muteBgmWhenExtraPopupOpens);
  co_await While([this] { return isPopupWaiting_; });
  co_await CloseCountPopup(popup);
  // The new total appears after the popup has gone, and the pause follows only if the number
  // changed.
  if (UpdateFreespinTotalCount() && freespinTotalCountAnim)
    co_await freespinTotalCountAnim->WaitForDuration(commonDelay);
}

Routine SlotMachine1037::FreespinEndState() {
  co_await Base::FreespinEndState();
  PlaySound(bgmBase);
  co_await RedRespinExit2();
  // Reads the row from the reels again and renews prizeSteps, on which GetRespinState depends.
  // respinReels is left as it was.
  SaveMainSymbols();
  WritePrizeSteps();
  co_await ChangeFreespinTitleStateCoroutine();
}

void SlotMachine1037::InitFreespinCurrentCount() { freespinCurrentCountText->text = "0"; }
void SlotMachine1037::InitFreespinSpinCount() { freespinSpinCountText->text = "0"; }

bool SlotMachine1037::UpdateFreespinCurrentCount() {
  // The bool adds one for a spin that is not a respin. With a current count of 2, a new spin shows
  // 3, while a respin shows 2 and so stays within the same free spin.
  int count = Info->FreespinCurrentCount + !Info->IsRespin;
  return UpdateFreespinText(count, freespinCurrentCountText, freespinCurrentCountAnim);
}

bool SlotMachine1037::UpdateFreespinTotalCount() {
  return UpdateFreespinText(Info->FreespinTotalCount, freespinTotalCountText,
                            freespinTotalCountAnim);
}

bool SlotMachine1037::UpdateFreespinSpinCount() {
  constexpr int kSpinCountExtra = 1;
  // A missing extra reads as -1 and shows 0; a value of 3 shows 4. Widening to 64 bits before
  // adding keeps the largest int from overflowing.
  int64_t count = Info->IsFreespin ? int64_t{SpinExtras(*Info).Int(kSpinCountExtra, -1)} + 1 : 0;
  return UpdateFreespinText(count, freespinSpinCountText, freespinSpinCountAnim);
}

bool SlotMachine1037::UpdateFreespinText(int64_t value, Ref<Text> text, Ref<AnimatorParser> anim) {
  std::string digits = std::to_string(value);
  // Returns true only when the text changed, which callers use to decide on a pause or a sound.
  // The animator may be null, the text may not.
  if (std::exchange(text->text, digits) == digits) return false;
  if (anim) anim->SetTrigger();
  return true;
}

// --- titles

Routine SlotMachine1037::SetMachineAnimation(Ref<AnimatorParser> anim) {
  LogDebug("==== SetMachineAnimation : " + anim->object->name);
  // The trigger goes to the machine's animator; anim supplies its name and the time to wait.
  machineAnimator->SetTrigger(anim->Trigger());
  co_await anim->WaitForDuration();
}

// The title state changes between the two halves for a reason: the beginning compares with the
// title still showing, and the end needs the one just left in respinTitleStateBefore.
Routine SlotMachine1037::ChangeRespinTitleStateCoroutine() {
  if (Info->IsRespin) co_await BeginRespinCoroutine();
  ChangeRespinTitleState();
  if (!Info->IsRespin) co_await EndRespinCoroutine();
}

void SlotMachine1037::ChangeRespinTitleState() {
  respinTitleStateBefore = std::exchange(respinTitleState, GetRespinState());
}

Routine SlotMachine1037::BeginRespinCoroutine() {
  SetRespinToReelsInIdle();
  ChangeSymbolsVisual();
  bool isFree = freespinTitleState == FreespinState::True;
  if (GetRespinState() == RespinState::Red) {
    PlaySound(sfxRespin1Red1);
    PlaySound(sfxRespin1Red2);
    return SetMachineAnimation(isFree ? freespinRedRespinAnim : redRespinAnim);
  }
  PlaySound(sfxRespin1Zero);
  if (!isFree) return SetMachineAnimation(zeroRespinAnim);
  // In free spins, a zero respin that follows another zero respin plays the second animation
  // instead of the entry. The base game has one animation for both cases.
  bool goesOn = respinTitleState == RespinState::Zero;
  return SetMachineAnimation(goesOn ? freespinZeroRespinAnim2 : freespinZeroRespinAnim1);
}

Routine SlotMachine1037::EndRespinCoroutine() {
  if (respinTitleStateBefore == RespinState::None) co_return;
  bool isFree = freespinTitleState == FreespinState::True;
  Ref<AnimatorParser> exit = isFree ? freespinZeroRespinExitAnim : zeroRespinExitAnim;
  // Cleared first, so leaving a zero respin owes no second half; only a red one sets it again
  // below.
  nextRedRespinExitAnim2 = {};
  if (respinTitleStateBefore == RespinState::Red) {
    exit = isFree ? freespinRedRespinExitAnim1 : redRespinExitAnim1;
    nextRedRespinExitAnim2 = isFree ? freespinRedRespinExitAnim2 : redRespinExitAnim2;
  }
  // With an exit of 2 s, the leading lights go out after 1 s, while the animation still plays.
  After(exit->Duration() / 2, [this] { SetIdleToReelsInRespin(); });
  PlaySound(sfxRespin3);
  co_await SetMachineAnimation(exit);
}

// The reels stay red while the win shows, until the game goes on.
Routine SlotMachine1037::RedRespinExit2() {
  if (!nextRedRespinExitAnim2) co_return;
  SetAllSymbolsVisual(SymbolVisualType::Etc2, 0);
  // The exchange empties the field before the wait, so whichever state comes first plays this half
  // and later calls return at once.
  co_await SetMachineAnimation(std::exchange(nextRedRespinExitAnim2, {}));
  co_await Seconds(commonDelay);
}

// Keeps the same order as the respin title: begin, change the state, end. Changing it earlier
// would make BeginFreespinCoroutine believe the title was already up.
Routine SlotMachine1037::ChangeFreespinTitleStateCoroutine() {
  SelectWinSounds(*this, Info->IsFreespin ? 1 : 0);
  if (Info->IsFreespin) co_await BeginFreespinCoroutine();
  ChangeFreespinTitleState();
  if (!Info->IsFreespin) co_await EndFreespinCoroutine();
}

void SlotMachine1037::ChangeFreespinTitleState() {
  freespinTitleStateBefore = std::exchange(freespinTitleState, GetFreespinState());
}

Routine SlotMachine1037::BeginFreespinCoroutine() {
  if (freespinTitleState != FreespinState::None) co_return;
  PlaySound(sfxBonus4Close);
  freespinCountOnAnim->SetTrigger();
  co_await SetMachineAnimation(freespinAnim);
}

Routine SlotMachine1037::EndFreespinCoroutine() {
  // Plays only on the way out of free spins; in the base game the state before was None and
  // nothing happens.
  if (freespinTitleStateBefore != FreespinState::True) co_return;
  PlaySound(sfxBonus4Close);
  SetIdleToReels();
  freespinCountOffAnim->SetTrigger();
  co_await SetMachineAnimation(freespinExitAnim);
}

// --- delayed steps

static Routine ActAfter(float delay, std::function<void()> action) {
  co_await Seconds(delay);
  action();
}

void SlotMachine1037::After(float delay, std::function<void()> action) {
  // Without a delay the action runs inside the call, not a frame later, so steps with zero delay
  // keep the order in which they were written.
  if (delay > 0)
    StartRoutine(ActAfter(delay, std::move(action)));
  else
    action();
}

void SlotMachine1037::PlaySound(Ref<SoundPlayer> player, float delay) {
  After(delay, [player] { Play(player); });
}
void SlotMachine1037::StopSound(Ref<SoundPlayer> player, float delay) {
  After(delay, [player] { Stop(player); });
}

// --- in words

void SlotMachine1037::Describe(Description& out) {
  for (const Ref<Text>& text :
       {freespinCurrentCountText, freespinTotalCountText, freespinSpinCountText})
    out.Label(text, "");
  if (freespinTitleState == FreespinState::True)
    out.Line(Format("Free spin {0} of {1}, spin counter {2}", freespinCurrentCountText->text,
                    freespinTotalCountText->text, freespinSpinCountText->text));
  if (respinTitleState != RespinState::None)
    out.Line(Say("{0} respin", Say(EnumName(respinTitleState))));
  out.Line("Pay row:");
  for (int reel = 0; reel <= LastReel(); ++reel) {
    // The busy test comes first because the saved row may already hold the result while the reel
    // still turns; "~" stands in until it lands.
    std::string words(reelGroup->GetReel(reel)->IsBusy()  ? "~"
                      : IsReelHittable(reel)              ? DigitsOf(reel)
                      : IsReelBonus(reel)                 ? "bonus"
                      : ReadSymbol(reel) == SYMBOL_ID_DIA ? "diamond"
                                                          : "blank");
    out.Add(words + (IsReelInNoneRespin(reel) ? " (lit)" : ""));
  }
}

}  // namespace slots::s1037
