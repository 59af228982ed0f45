// The base game: what an answer holds, the states of a spin, and how its wins are shown.
#include "slots/machines/1043/slot_machine_1043.h"

#include "engine/ui/button.h"
#include "slots/machines/1043/link_feature_1043.h"
#include "slots/machines/1043/slot_ui_1043.h"
#include "slots/machines/common/common.h"

namespace slots::s1043 {

using enum SymbolVisualType;

// Takes one spin from the server's answer to the display of its wins. StopSpin picks the collect
// win and the direct jackpot out of the answer, SpinEndState chooses the next state by them, and
// SpinStartState clears them for the following spin. Link respins pass through the same states,
// where the calls to linkFeature run ahead of the base class's own work. The states are
// coroutines, so whatever one awaits holds back the steps after it. Jackpot amounts go to slotUI
// before their popups open, since the popup call is given only the grade.
FIELDS(SlotMachine1043::MinMaxFloat, min, max)
FIELDS(SlotMachine1043, slotUI, linkFeature, reelEffect, longSpinAfterDelay, spineLongSpinDurtaion,
       holdButton, autoFramePiggyInterval, autoFramePiggyDuration, goodSignalProbability,
       forceStopLinkCount, forceStopAfterLinkGoodSignalProbability, leftFramePiggy, rightFramePiggy,
       startDelay, piggyAppearDuration, piggyFakeAppearDuration, piggyGoodSignalDuration,
       piggyWinDelay, goodSignalOpenDuration, goodSignalOpenDurationF, goodSignalReelSpeed,
       goodSignalReelSpeedF, goodSignalReelSpeedCurve, goodSignalReelSpeedCurveF, goodSignal,
       shakeTransform, shakeDuration, shakeStrength, shakeVibrato, shakeRandomness, shakeDelay,
       collectMatchDelay, collectMatchDuration, linkHitStartDelayTime, jackpotHitStartDelayTime,
       collectEffectPoolContainer, collectEffectReference, collectEffectDuration,
       collectJackpotDelay, dimLinkPanel, piggySymbolInfos, linkTransition,
       linkFeatureStartDuration, linkFeatureEndDuration, linkFeatureHitDelay, bgmBase,
       sfxPiggyAppearedArr, sfxCollectAppeared, sfxCollectMatched, sfxPiggyJackpotWin, sfxLinkIntro,
       sfxLinkIntroJackpot, sfxLinkOutro, sfxLinkOutroSpring, sfxReelEffect, sfxReelEffectStack,
       sfxReelEffectSuccess, sfxGoodSignal, sfxGoodSignalPre, sfxGoodSignalForceStop,
       sfxGoodSignalLight)

namespace {

// Feature numbers of the wins in an answer: StopSpin looks wins up by them, and OnPaylineDrawEvent
// recognises a collect win by the first.
constexpr int kCollectFeature = 1, kJackpotFeature = 2;

// Lights the cells of one win or of all, and darkens the other visible ones.
void LightCells(ReelGroup& reels, const auto& wins) {
  // The template takes a whole SpinResult or a single WinInfo, whichever HitsCell is given. Sub
  // symbols go to Idle, so only the main rows show the contrast of Hit and Disable.
  for (int column = 0; column < reels.Column(); ++column) {
    Ref<BaseReel> reel = reels.GetReel(column);
    reel->SetVisualAllSubSymbols(Idle);
    for (int row = 0; row < reel->mainSymbolsLength; ++row)
      reel->GetMainSymbol(row)->SetVisual(HitsCell(wins, {column, row}) ? Hit : Disable);
  }
}

}  // namespace

SlotMachine1043::SlotMachine1043() {
  // NextState reaches these two by name from SpinEndState, so they must be registered before a
  // spin can end in them.
  AddState(STATE_BASE_COLLECT, &SlotMachine1043::BaseCollectState);
  AddState(STATE_BASE_JACKPOT, &SlotMachine1043::BaseJackpotState);
}

void SlotMachine1043::OnSlotMachineAwake() {
  collectEffectPool_ = {collectEffectReference, collectEffectPoolContainer, 2};
  lastFrameAppearedTime_ = Clock::Game();
  reelEffect->onReelEffecAppear.Add(this, &SlotMachine1043::ReelEffectAppear);
  reelEffect->SetExternalJudgeEffectSuccess(
      [machine = Ref<SlotMachine1043>(this)](const ReelEffect::ActivatedEffect& effect) {
        return machine->JudgeEffectSuccess(effect);
      });
  reelGroup->OnStateStart.Add(this, &SlotMachine1043::OnStateStartHandler);
  reelGroup->OnStateEnd.Add(this, &SlotMachine1043::OnStateEndHandler);
  holdButton->onClick.Add(this, &SlotMachine1043::OnHoldButton);
  holdButton->object->SetActive(false);
  // Values are set when a symbol is added to a reel, not when it lands, so SpinEndState has no
  // values left to fill in.
  for (BaseReel& reel : reelGroup->Reels())
    reel.OnSymbolAdded.Add(
        this, [this](Ref<Symbol> symbol, int) { SetValueToLinkSymbolFromID(*symbol); });
}

// --- the piggy table

const PiggySymbolInfo* SlotMachine1043::FindPiggySymbolInfo(std::string_view id) const {
  // The result points into piggySymbolInfos and is good only while that vector is unchanged. Null
  // means that the id is no piggy, which IsLinkSymbol relies on.
  auto found = std::ranges::find(piggySymbolInfos, id, &PiggySymbolInfo::id);
  return found == piggySymbolInfos.end() ? nullptr : &*found;
}

int64_t SlotMachine1043::SetValueToLinkSymbolFromID(Symbol& symbol) {
  // The isLink test comes first, so ordinary symbols skip the search. A result of 0 doesn't tell a
  // jackpot piggy from a symbol without a value; use IsJackpotLinkSymbol for that.
  const PiggySymbolInfo* info = symbol.isLink ? FindPiggySymbolInfo(symbol.id) : nullptr;
  if (!info) return 0;
  if (info->IsJackpot()) {
    // The symbol's picture has the jackpot's name; the value is for the terminal.
    symbol.SetValue(SlotUI1043::JackpotName(info->jackpotGrade));
    return 0;
  }
  PiggyOf(symbol)->SetDP(info->dp);
  return info->dp;
}

// --- the answer

void SlotMachine1043::StopSpin(const SpinData& spinData) {
  // Read before the base call, which may move the state on. The answer itself is read from Info
  // only after that call.
  bool isAwaited = IsInitialized() && CurrentState == SlotMachineState::SPIN_START;
  Base::StopSpin(spinData);
  if (!isAwaited) return;  // it has been refused
  const std::vector<int>& syms = Info->GetSyms();
  if (CurrentReelMode == ReelMode::Regular) {
    // Looked up in regular mode only. In a link respin both pointers stay null, as SpinStartState
    // left them, so HasCollectPay and HasJackpot are false there.
    collectWinInfo_ = FindFeatureWin(kCollectFeature);
    directJackpotWinInfo_ = FindFeatureWin(kJackpotFeature);
    CheckSuperStackChance(syms);
    CheckLinkCount(syms);
  }
  UpdateJackpotCoins(syms);
  LogDebug("!!!!! recv syms:\n{0}", Info->GetPrettySyms(kColumns));
}

SpinResult::WinInfo* SlotMachine1043::FindFeatureWin(int feature) const {
  // A win of the feature that pays 0 is passed over, so null means that nothing is paid, not that
  // the feature is absent from the answer.
  for (WinInfo* win : Info->SpinResult.GetFeatureWinInfoList(feature))
    if (win->winCoins > 0) return win;
  return nullptr;
}

void SlotMachine1043::CheckLinkCount(const std::vector<int>& syms) {
  // Symbols come row by row, so cell % 5 is the column, and cells 4, 9 and 14 of the last reel are
  // left out. The increment sits in the first operand, so it also happens for the cells that are
  // skipped. The count adds to what is there and relies on SpinStartState to zero it.
  for (int cell = 0; int id : syms)
    if (cell++ % kColumns < kColumns - 1 && IsLinkSymbol(std::to_string(id)))
      ++linkSymbolCountInSyms_;
}

// The jackpots of the answer have started anew. Those that piggies have won show the amount won
// until their popup is over.
void SlotMachine1043::UpdateJackpotCoins(const std::vector<int>& syms) {
  slotUI->ResetJackpotCoins(Info->jackpotCoins);
  if (Info->SpinResult.WinCoinsFeature == 0) return;
  Extras extras = SpinExtras(*Info);
  // Extras 15 and 16, just past those of the cells, are compared, hence the 17 required. If they
  // are equal, no won amount is shown.
  if (!extras.Require(kCells + 2) || extras.At(kCells) == extras.At(kCells + 1)) return;
  for (int cell = 0; int id : syms) {
    int64_t won = cell < kCells ? extras.At(cell++) : 0;
    const PiggySymbolInfo* info = FindPiggySymbolInfo(std::to_string(id));
    // The larger amount stays when piggies share a grade: with 500 and then 800, the display ends
    // at 800, and in the reverse order the 500 is ignored.
    if (info && info->IsJackpot() && won > slotUI->GetWinjackpotCoins(info->jackpotGrade))
      slotUI->SetWinJackpotCoins(info->jackpotGrade, won);
  }
  slotUI->UpdateJackpotHUD(false);
}

// --- jackpots that the bet unlocks

std::optional<int64_t> SlotMachine1043::LowestBetOfGrade(int grade) const {
  // A grade equal to the range count is let through. The index it gives is then checked at both
  // ends of the bet list, so a grade without a bet yields an empty result and
  // OnJackpotButtonClicked does nothing.
  if (grade > Info->GetBenefitRangeCount()) return {};
  int index = Info->GetBenefitMinIndex(grade);
  if (index < 0 || index >= Info->GetTotalBetCount()) return {};
  return Info->GetTotalBet(index);
}

void SlotMachine1043::OnJackpotButtonClicked(int nextGrade) {
  // Clicks are dropped while the reels are busy or link respins run, so the bet can't change in
  // the middle of either.
  if (reelGroup->IsBusy() || Info->IsLinkRespin) return;
  if (std::optional<int64_t> bet = LowestBetOfGrade(nextGrade)) DispatchTotalBetRequest(*bet);
}

// --- states of a spin

Routine SlotMachine1043::EnterState() {
  dimLinkPanel->Hide(0);
  paylinesHelper->OnPaylineDrawAllEvent.Add(this, &SlotMachine1043::OnPaylineDrawAllEvent);
  paylinesHelper->OnPaylineDrawEvent.Add(this, &SlotMachine1043::OnPaylineDrawEvent);
  // Tested before IsLinkRespin, so a game entered at the start of the link game goes straight to
  // that state. Base::EnterState is not run on this path.
  if (Info->IsLinkRespinStart) {
    co_await NextFrame();
    NextState(SlotMachineState::LINK_RESPIN_START);
    co_return;
  }
  if (Info->IsLinkRespin) {
    LinkRespinStart();
    co_await Seconds(1);
  } else {
    IdleAllLinkSymbols();
  }
  co_await Base::EnterState();
}

void SlotMachine1043::IdleAllLinkSymbols() {
  ForEachLinkSymbol([](Symbol& piggy) {
    // Piggies that already have one of these three looks keep it; the rest are put into Etc2.
    SymbolVisualType look = piggy.GetVisual().visualType;
    if (look != Etc1 && look != Etc2 && look != Etc4) piggy.SetVisual(Etc2, 2);
  });
}

Routine SlotMachine1043::IdleState() {
  // Idle can be entered while the music is still playing, and the test keeps it from starting
  // over.
  if (CurrentReelMode != ReelMode::LinkRespin && !bgmBase->IsInPlay()) bgmBase->Play();
  PlayAutoFramePiggy();
  return Base::IdleState();
}

void SlotMachine1043::ResetLinkVariables() {
  linkSymbolCounts_ = {};
  appearedPiggyCount = appearedPiggyReelCount = 0;
}

Routine SlotMachine1043::SpinStartState() {
  // All resets come before the first co_await. StopSpin accepts an answer as soon as the state is
  // SPIN_START, so one that arrives while linkFeature->SpinStart is running would lose its wins
  // and counts if they were cleared afterwards.
  wasGoodSignalOpened = wasGoodSignalOpenedForce = isSuperStackLongSpinning = false;
  linkSymbolCountInSyms_ = 0;
  ResetLinkVariables();
  ResetCollectVariables();
  if (CurrentReelMode == ReelMode::LinkRespin) co_await linkFeature->SpinStart();
  co_await Base::SpinStartState();
}

Routine SlotMachine1043::SpinPreStopState() {
  if (CurrentReelMode == ReelMode::LinkRespin) linkFeature->SpinPreStop();
  return Base::SpinPreStopState();
}

Routine SlotMachine1043::SpinStopState() {
  if (CurrentReelMode == ReelMode::LinkRespin) {
    linkFeature->SpinStop();
  } else if (CurrentReelMode == ReelMode::Regular) {
    // A real signal takes precedence, and the fake one is considered only without it. Both are
    // awaited, so the base class begins to stop the reels only once the signal is over.
    if (HasGoodSignal())
      co_await PlayGoodSignal();
    else if (CanFakeGoodSignal())
      co_await PlayFakeGoodSignal();
  }
  co_await Base::SpinStopState();
}

Routine SlotMachine1043::SpinEndState() {
  // Read first, because the calls that stop the effects may change these flags.
  bool hadAnticipation = isLongSpinning || wasGoodSignalOpened || isSuperStackLongSpinning;
  StopReelEffectCoroutines();
  StopLongSpin();
  if (hadAnticipation) co_await WaitForSeconds(longSpinAfterDelay);
  if (appearedPiggyCount > 0) co_await WaitAppearAnimation();
  OnReelsSettled();

  if (CurrentReelMode == ReelMode::LinkRespin) co_await linkFeature->SpinEnd();
  // With both wins present, the collect state is chosen and BaseJackpotState is not entered from
  // here. These two states replace Base::SpinEndState and go on through GetStateBeforeEnd
  // themselves.
  if (CurrentReelMode == ReelMode::Regular && (HasCollectPay() || HasJackpot()))
    NextState(HasCollectPay() ? STATE_BASE_COLLECT : STATE_BASE_JACKPOT);
  else
    co_await Base::SpinEndState();
}

Routine SlotMachine1043::WaitAppearAnimation() {
  co_await While([this] { return HasAppearingAnimation(); });
}

bool SlotMachine1043::HasAppearingAnimation() {
  const ReelGroup& reels = *MainMachine()->reelGroup();
  // WaitAppearAnimation polls this, and a single piggy still appearing is enough to go on waiting.
  // PiggyOf is asked only about link symbols.
  return std::ranges::any_of(CellsFromBottom(reels), [&](SymbolPosition cell) {
    Ref<Symbol> symbol = SymbolIn(reels, cell);
    return symbol->isLink && PiggyOf(*symbol)->IsAppearing();
  });
}

void SlotMachine1043::ForceStop() {
  StopReelEffectCoroutines();
  // Once the good signal has opened, the stop is dispatched directly and the base class's handling
  // is bypassed. The reel effects end either way.
  if (wasGoodSignalOpened)
    DisaptchForceStop();
  else
    Base::ForceStop();
}

// --- the collect pay and the direct jackpot

Routine SlotMachine1043::BaseCollectState() {
  co_await WaitForSeconds(collectMatchDelay);
  ShowDimPanel();
  machineGroup.ForEachGroupHelper([](ReelGroupHelper& reels) { reels.SetVisualAllSymbols(Idle); });
  HitCollectedSymbols();
  co_await WaitForSeconds(collectMatchDuration);
  // Jackpot piggies are shown one at a time, column by column, each popup being awaited before the
  // next piggy. The amount has to be set before CollectJackpotPiggy, which opens that popup.
  for (int cell : CellsByColumn(kColumns, kRows)) {
    Ref<Symbol> symbol = SymbolAtCell(*reelGroup, cell);
    const PiggySymbolInfo* info = FindPiggySymbolInfo(symbol->id);
    if (!info || !info->IsJackpot()) continue;
    slotUI->SetWinJackpotCoins(info->jackpotGrade, SpinExtras(*Info).At(cell));
    co_await CollectJackpotPiggy(symbol, info->jackpotGrade);
  }
  slotUI->ResetJackpotUI();
  // Not awaited: it runs beside HitPiggy, so that the result can be skipped while it is shown.
  StartRoutine(ReadyToResultSkip(RESULT_SKIP_DELAY));
  co_await HitPiggy(true);
  NextState(GetStateBeforeEnd());
}

void SlotMachine1043::HitCollectedSymbols() {
  // One bit for each cell: hits in cells 0 and 7 give 1 + 128 = 129. Symbols that are neither link
  // nor extra leave their bit at 0. The mask is written into collectWinInfo_, which must not be
  // null here; SpinEndState enters the collect state only when it is set.
  int64_t cells = 0;
  for (int cell = 0; cell < kCells; ++cell) {
    Symbol& symbol = *SymbolAtCell(*reelGroup, cell);
    if (symbol.isLink) {
      SetLookAndLoop(symbol, {IsJackpotLinkSymbol(symbol.id) ? Etc1 : Etc6, 0}, 1);
    } else if (symbol.isExtra) {
      SetLookAndLoop(symbol, {Hit, 0}, 2);
    } else {
      continue;
    }
    cells |= int64_t{1} << cell;
  }
  Play(sfxCollectMatched);
  Info->SpinResult.SetHitSymbols(*collectWinInfo_, cells, kColumns, kRows);
}

Routine SlotMachine1043::CollectJackpotPiggy(Ref<Symbol> piggy, int grade) {
  SetLookAndLoop(*piggy, {Hit, 1}, 1);
  slotUI->WinJackpot(grade);
  PiggyOf(*piggy)->PlayJackpotReady();
  Play(sfxPiggyJackpotWin);
  co_await WaitForSeconds(collectJackpotDelay, true);
  PiggyOf(*piggy)->PlayJackpot();
  co_await slotUI->OpenJackpotPopup(grade);
  // The grade marked by WinJackpot above is released with -1 only after the popup has been
  // awaited, and the display then moves on to the next value.
  slotUI->WinJackpot(-1);
  slotUI->UpdateToNextJackpotValue(grade);
}

Routine SlotMachine1043::BaseJackpotState() {
  // Fifteen cells give (1 << 15) - 1 = 32767, bits 0 to 14 all set, so the direct jackpot counts
  // every cell as hit.
  constexpr int64_t kAllCells = (1 << kCells) - 1;
  Info->SpinResult.SetHitSymbols(*directJackpotWinInfo_, kAllCells, kColumns, kRows);
  co_await WaitForSeconds(jackpotHitStartDelayTime);
  co_await HitPiggy(true);
  // Sent after the win has been shown, so the final jackpot amounts don't appear ahead of it.
  DispatchChangeJackpotCoins(Info->finalJackpotCoins);
  NextState(GetStateBeforeEnd());
}

Routine SlotMachine1043::HitPiggy(bool hitSymbols) {
  const SpinResult& result = Info->SpinResult;
  // Any jackpot coins select the jackpot presentation, even if the collect state is the caller.
  // The routine is returned, not awaited, so the caller has to await it.
  if (result.WinCoinsJackpot >= 1)
    return HitJackpot(result.JackpotGrade, result.WinCoinsTotal, Info->TotalWinCoins, hitSymbols);
  return HitFeatureWin(*this, result.WinCoinsTotal, Info->TotalWinCoins, hitSymbols);
}

// --- winning lines

void SlotMachine1043::OnPaylineDrawAllEvent() {
  if (!Info->SpinResult.IsBigWin() && HasCollectPay()) Play(sfxLinkOutroSpring);
}

void SlotMachine1043::OnPaylineDrawEvent(const WinInfo& win) {
  if (win.feature == kCollectFeature && win.winCoins > 0) Play(sfxLinkOutroSpring);
}

void SlotMachine1043::HitSymbols(const SpinResult& spinResult) {
  machineGroup.ForEach([&](MachineItem& item) {
    LightCells(*item.reelGroup(), spinResult);
    item.PaylinesHelper->DrawAll(spinResult, paylineIgnoreType);
  });
}

void SlotMachine1043::HitSymbols(const WinInfo& win) {
  machineGroup.ForEach([&](MachineItem& item) {
    LightCells(*item.reelGroup(), win);
    item.PaylinesHelper->Draw(win, paylineIgnoreType, true);
  });
}

Routine SlotMachine1043::HitSymbols(float delayTime) {
  if (!IsValidPaylineExceptIgnoreType(paylineIgnoreType)) co_return;
  HitSymbols(Info->SpinResult);
  co_await WaitForSeconds(delayTime);
  // Without a repeat the winning cells stay lit. Otherwise all symbols go back to Idle first, so
  // the turn of single wins starts from an even picture.
  if (!ValidRepeatWinningLines()) co_return;
  machineGroup.ForEachGroupHelper([](ReelGroupHelper& reels) { reels.SetVisualAllSymbols(Idle); });
  StartRepeatWinningLines(Info->SpinResult, repeatWinningLines, paylineIgnoreType);
}

bool SlotMachine1043::ValidRepeatWinningLines() {
  // A long win sound alone is reason to repeat: with a hit animation of 2 seconds it must last
  // more than 3. With no sound info, the base class decides.
  return (winSoundInfo && winSoundInfo->duration > 1.5f * hitAnimationTime) ||
         Base::ValidRepeatWinningLines();
}

Routine SlotMachine1043::RepeatWinningLines(int, const SpinResult& spinResult,
                                            WinningLinesRepeatType repeat,
                                            PaylineIgnoreType ignore) {
  // The machine index is unused, since both HitSymbols overloads go through all machines of the
  // group. The argument's type picks the overload: one win, or the whole result.
  return ShowWinsInTurn(
      spinResult, repeat, ignore, [this](const WinInfo& win) { HitSymbols(win); },
      [this](const SpinResult& result) { HitSymbols(result); });
}

}  // namespace slots::s1043
