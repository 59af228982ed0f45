// The cycle of a spin: from the idle machine to the result, and from its end back to idle. Wins and
// features are in between, in source files of their own.
#include "engine/text/format.h"
#include "slots/framework/foundation/string_utils.h"
#include "slots/framework/machine/slot_machine.h"
#include "slots/framework/machine/slot_machine_utils.h"
#include "slots/framework/reels/base_reel.h"
#include "slots/framework/reels/effects/signal_effect.h"
#include "slots/framework/reels/reel_group.h"
#include "slots/framework/ui/bottom_ui.h"

namespace slots {

using S = SlotMachineState;

// RunStates looks a state up by name in the table filled here. If NextState is given a name
// without an entry, the cycle ends with a logic_error that StartFSM reports.
SlotMachine::SlotMachine() {
  AddState(S::ENTER, &SlotMachine::EnterState);
  AddState(S::IDLE, &SlotMachine::IdleState);
  AddState(S::SPIN_START, &SlotMachine::SpinStartState);
  AddState(S::SPIN_UPDATE, &SlotMachine::SpinUpdateState);
  AddState(S::SPIN_PRESTOP, &SlotMachine::SpinPreStopState);
  AddState(S::SPIN_STOP, &SlotMachine::SpinStopState);
  AddState(S::SPIN_END, &SlotMachine::SpinEndState);
  AddState(S::RESULT_START, &SlotMachine::ResultStartState);
  AddState(S::HIT, &SlotMachine::HitState);
  AddState(S::HIT_WIN, &SlotMachine::HitNormalState);
  AddState(S::HIT_BIGWIN, &SlotMachine::HitBigwinState);
  AddState(S::HIT_JACKPOT, &SlotMachine::HitJackpotState);
  AddState(S::SCATTER, &SlotMachine::ScatterState);
  AddState(S::RESPIN_START, &SlotMachine::RespinStartState);
  AddState(S::RESPIN_END, &SlotMachine::RespinEndState);
  AddState(S::FREESPIN_START, &SlotMachine::FreespinStartState);
  AddState(S::FREESPIN_END, &SlotMachine::FreespinEndState);
  AddState(S::CHOICE_START, &SlotMachine::ChoiceStartState);
  AddState(S::CHOICE_END, &SlotMachine::ChoiceEndState);
  AddState(S::EXTRA_SPIN, &SlotMachine::ExtraspinState);
  AddState(S::RESULT_END, &SlotMachine::ResultEndState);
  AddState(S::LINK_RESPIN_SCATTER, &SlotMachine::LinkRespinScatterState);
  AddState(S::LINK_RESPIN_START, &SlotMachine::LinkRespinStartState);
  AddState(S::LINK_RESPIN_END, &SlotMachine::LinkRespinEndState);
  AddState(S::BUY_FEATURE, &SlotMachine::BuyFeatureState);
}
SlotMachine::~SlotMachine() = default;

// --- states in general

void SlotMachine::SetupFSM() {
  // One empty list per machine of the group. SetSpinReelIndexAt reaches these with at(), so an
  // index outside the group throws.
  spinReelIndexList.assign(static_cast<size_t>(machineGroup.Count()), {});
  enableReelGroupList.clear();
  StartRoutine(StartFSM());
}

// The cycle can't go on after a state has failed, or has waited for a routine that was stopped. The
// host then offers the way out; the server has the player's money and game.
Routine SlotMachine::StartFSM() {
  try {
    co_await RunStates();
  } catch (const std::exception& error) {
    // A machine that is no longer active ends its cycle without a report.
    if (!IsActive()) co_return;
    LogError(Format("[SlotMachine] {0} failed: {1}", runningState_, error.what()));
    DispatchError(runningState_, error.what(), false);
  }
}

// Runs one state after another: a handler runs to its end, and then the state that NextState left
// in CurrentState is taken up. An exception from a handler leaves the loop and lands in StartFSM.
Routine SlotMachine::RunStates() {
  co_await NextFrame();
  CurrentState = S::ENTER;
  for (;;) {
    // A pause holds the cycle between two states; it doesn't break into a handler that is already
    // waiting.
    co_await While([this] { return pauseStateTransition_; });
    LogDebug("[SlotMachine FSM] Change State : {0} -> {1}", runningState_, CurrentState);
    // Making both names equal opens NextState for a new request. The local copy picks the handler,
    // so this state still runs if a listener of OnStateChange has already asked for the next one.
    std::string state = runningState_ = CurrentState;
    if (state == S::IDLE) ++idleCount_;
    int64_t frame = Clock::Frame();
    OnStateChange(state);
    auto found = states_.find(state);
    if (found == states_.end()) throw std::logic_error("no state of the name " + state);
    co_await (this->*found->second)();
    OnStateEnd(state);
    // A state that asks for no other state runs again, but not endlessly within one frame.
    if (CurrentState == state && Clock::Frame() == frame) co_await NextFrame();
  }
}

std::vector<std::string> SlotMachine::StateNames() const {
  std::vector<std::string> names;
  for (const auto& [name, state] : states_) names.push_back(name);
  return names;
}

// The first request made during a state wins, and it takes effect when the handler ends. If
// IdleState starts an automatic spin, CurrentState goes from IDLE to SPIN_START, so the request
// for BUY_FEATURE at its end no longer matches runningState_ and is dropped.
void SlotMachine::NextState(std::string_view name) {
  if (CurrentState == runningState_) CurrentState = name;
}

// Stays false during ENTER even when the setup is done, so spins and answers are refused until the
// first state is over.
bool SlotMachine::IsInitialized() const {
  if (!isInitialize_) LogInfo("[SlotMachine] Initialization is required.");
  return isInitialize_ && CurrentState != S::ENTER;
}

// Counts frame time until the seconds are over, or until skipResult is set, unless
// ignoreSkipResult is true. With 1 second and a delta of 0.25 it waits four frames; with 0 it goes
// straight to the pause check. The count itself ignores a pause, so the last wait is what keeps
// the caller from going on during one.
Routine SlotMachine::WaitForSeconds(float seconds, bool ignoreSkipResult) {
  for (float time = 0; time < seconds && (ignoreSkipResult || !skipResult);) {
    time += Clock::Delta();
    co_await NextFrame();
  }
  co_await While([this] { return pauseStateTransition_; });
}

// ResultStartState starts this beside the cycle and doesn't wait for it. A change of idleCount_
// shows that the result it was started for is over, and then the flag must stay as IdleState left
// it.
Routine SlotMachine::ReadyToResultSkip(float delay) {
  // In automatic play the idle state may pass within a frame; the next spin is not to be skipped.
  int result = idleCount_;
  for (float time = 0; time < delay;) {
    time += Clock::Delta();
    co_await NextFrame();
    if (idleCount_ != result) co_return;
  }
  DispatchEnableSkip();
  validSkipResult = true;
}

// Pauses nest, and only the first one and the last release act on the machine and its reels. After
// two calls with true the count is 2; one release makes it 1 and changes nothing, the next finds 1
// and resumes. A release at 0 has no effect.
void SlotMachine::SetPause(bool on) {
  LogDebug("current pauseCount : {0}", pauseCount_);
  if (pauseCount_ == (on ? 0 : 1)) {
    LogDebug("Slotmachine pause : {0}", on);
    pauseStateTransition_ = on;
    for (const Ref<ReelGroup>& reels : object->GetComponentsInChildren<ReelGroup>(true))
      reels->SetPauseSpins(on);
  }
  pauseCount_ = std::max(pauseCount_ + (on ? 1 : -1), 0);
}

// Cuts nested pauses down to one, because 1 is the only count from which SetPause(false) lifts the
// pause.
void SlotMachine::ForceResume() {
  pauseCount_ = std::min(pauseCount_, 1);
  Resume();
}

// A link respin outranks the other two flags. A respin within free spins gives RespinOnFree, but
// with all three flags set the mode is LinkRespin.
ReelMode SlotMachine::CalculateReelMode(bool isFreespin, bool isLinkRespin, bool isRespin) {
  if (isLinkRespin) return ReelMode::LinkRespin;
  if (isFreespin) return isRespin ? ReelMode::RespinOnFree : ReelMode::Free;
  return isRespin ? ReelMode::RespinOnRegular : ReelMode::Regular;
}

void SlotMachine::SetReelMode(ReelMode mode) {
  if (mode == CurrentReelMode) return;
  LogDebug("[Reel] Chage mode : {0} -> {1}", CurrentReelMode, mode);
  // The mode is stored first, so that both the hook and the listeners see the new one in
  // CurrentReelMode.
  CurrentReelMode = mode;
  OnReelModeChanged(mode);
  DispatchChangeReelMode(mode);
}
void SlotMachine::OnReelModeChanged(ReelMode) {}

// --- the player's commands

void SlotMachine::StartSpin() {
  // One command with three meanings: it starts a paid spin from idle, hurries reels that are still
  // moving, and otherwise asks to skip the show of the result.
  if (CurrentState == S::IDLE)
    StartSpin(true);
  else if (machineGroup.IsBusy())
    ForceStop();
  else
    SkipResult();
}

void SlotMachine::StartSpin(bool isPaid) {
  if (!IsInitialized()) return;
  // BUY_FEATURE is let through because BuyFeatureState starts its spin from there.
  if (CurrentState != S::IDLE && CurrentState != S::BUY_FEATURE) {
    LogInfo("[SlotMachine] This machine is busy.");
    return;
  }
  if (isPaid && (Info->IsFreespin || Info->IsRespin || Info->IsLinkRespin)) {
    LogInfo("[SlotMachine] 유료 스핀은 프리스핀, 리스핀, 링크리스핀 상황에선 불가능 함.");
    return;
  }
  if (!AcceptSpin(isPaid)) return;
  // Undoes the time rate that ForceStop may have set during the last spin.
  machineGroup.ForEachGroupHelper(
      [this](ReelGroupHelper& reels) { reels.SetTimeRateAll(defaultReelTimeRate); });
  NextState(S::SPIN_START);
}

// Checks the balance but takes nothing; the coins are paid in TakeSpinAnswer. On a refusal
// automatic play is switched off in the machine and its control bar, so that IdleState doesn't
// start the next spin by itself.
bool SlotMachine::AcceptSpin(bool isPaid) {
  Info->isPaid = isPaid;
  if (isPaid && !HasEnoughCoinsForSpin()) {
    LogInfo("[SlotMachine] Not enough coins.");
    SetAutoSpin(false);
    if (MachineUI) MachineUI->SetAutoSpin(false);
    DispatchMoreCoins();
    return false;
  }
  // The first spin of a free game clears the total win even if wins are stacked. Later spins and a
  // restart keep a stacked total. ClearWinsForSpin reads the decision once the spin starts.
  bool freeGameStarts = Info->IsFreespinStart && !Info->IsFreespinRestart;
  clearsTotalWin_ = freeGameStarts || !Info->IsStackedTotalWin;
  LogDebug("[SlotMachine] Start spin");
  LogDebug("[SlotMachine] Pay for spin : {0} Coins",
           isPaid ? StringUtils::ToComma(GetCurrentTotalBet()) : "free");
  LogDebug("[SlotMachine] My coins : {0} Coins", StringUtils::ToComma(Info->coins));
  return true;
}

// Accepts one answer per spin. StopSpin moves CurrentState on right after it, so a second answer
// finds the wrong state and is refused before anything is paid.
bool SlotMachine::TakeSpinAnswer(const SpinData& spinData) {
  if (!IsInitialized()) return false;
  if (CurrentState != S::SPIN_START) {
    LogInfo("[SlotMachine] wrong state.");
    return false;
  }
  // The exchange clears the purchase as its price is taken, so the price is paid once and the bet
  // isn't charged on top of it.
  if (std::exchange(Info->buyFeaturePurchased, false))
    PayCoins(Info->BuyFeaturePrice);
  else if (Info->isPaid)
    PayCoins(GetCurrentTotalBet());
  bool hasNextReels = updateNextReelType == UpdateNextReelType::SpinStop && Info->HasNextReels();
  if (hasNextReels) Info->UpdateNextReels();
  Ref<ReelGroup> reels = MainMachine()->reelGroup();
  Info->SetData(spinData, machineGroup.EnabledCount(), reels->Column(), reels->Row(),
                includeFeatureToLineWin);
  // Added after SetData, so that reels moved on above count as changed in SpinUpdateState whatever
  // SetData left in the flag.
  Info->IsReelChanged |= hasNextReels;
  return true;
}

void SlotMachine::StopSpin(const SpinData& spinData) {
  if (!TakeSpinAnswer(spinData)) return;
  DispatchChangeJackpotCoins(Info->GetSuggestJackpotCoins());
  NextState(S::SPIN_UPDATE);
}

// Speeds the reels up but asks for no other state: SpinStopState still waits until they are at
// rest. IsForceStop stays set until IdleState clears it.
void SlotMachine::ForceStop() {
  IsForceStop = true;
  machineGroup.IgnoreInterval();
  machineGroup.ForEachGroupHelper([this](ReelGroupHelper& reels) {
    reels.SetTimeRateAll(forceStopReelTimeRate);
    reels.SetKeepSpinning(false);
  });
  DisaptchForceStop();
}

void SlotMachine::SkipResult() {
  if (IsResultSkipPossible()) skipResult = true;
}
bool SlotMachine::IsResultSkipPossible() {
  // ReadyToResultSkip sets validSkipResult after its delay. A request made during HIT is dropped,
  // not kept for later.
  return validSkipResult && CurrentState != S::IDLE && CurrentState != S::ENTER &&
         CurrentState != S::HIT;
}

// --- before the spin

Routine SlotMachine::EnterState() {
  co_await NextFrame();
  NextState(Info->IsFreeChoiceStart ? S::CHOICE_START : S::IDLE);
}

Routine SlotMachine::IdleState() {
  UpdateJackpotCoins();
  SetReelMode(CalculateReelMode(Info->IsFreespin, Info->IsLinkRespin, Info->IsRespin));
  // The numbers count the spin about to start: with a current count of 2 and a total of 10,
  // listeners get 3 and 10. A respin in between leaves the display alone.
  if (Info->IsFreespin && !Info->IsRespin && !Info->IsLinkRespin)
    DispatchChangeFreespins(Info->FreespinCurrentCount + 1, Info->FreespinTotalCount);
  if (Info->IsLinkRespin && !Info->IsRespin)
    DispatchChangeLinkRespins(Info->LinkRespinCurrentCount + 1, Info->LinkRespinRemainCount - 1);
  // Free spins and respins go on by themselves and unpaid; automatic play goes through the
  // player's command and is paid.
  if (Info->IsFreespin || Info->IsRespin || Info->IsLinkRespin)
    StartSpin(false);
  else if (autoSpin)
    StartSpin();
  skipResult = validSkipResult = IsForceStop = false;
  // The purchase flag also ends the wait. It stays set until TakeSpinAnswer takes the price.
  co_await While([this] { return CurrentState == S::IDLE && !Info->buyFeaturePurchased; });
  NextState(S::BUY_FEATURE);  // unless another state was asked for
}

Routine SlotMachine::BuyFeatureState() {
  StartSpin(false);  // its price is taken with the answer
  co_await While([this] { return CurrentState == S::BUY_FEATURE; });
}

void SlotMachine::UpdateJackpotCoins() {
  // IdleState and SpinStartState both call this, and resetJackpotCoins decides which of the two
  // calls raises the events.
  std::string_view when = resetJackpotCoins == ResetJackpotCoins::Idle ? S::IDLE : S::SPIN_START;
  if (CurrentState == when)
    DispatchChangeJackpotCoins(Info->GetSuggestFinalJackpotCoins(), Info->SpinResult.IsJackpot());
}

void SlotMachine::SetSpinReelIndexAt(int itemIndex, std::vector<int> reels) {
  spinReelIndexList.at(itemIndex) = std::move(reels);
}
void SlotMachine::ResetSpinReelIndexAll() {
  // Empties the lists but keeps one per machine, so the indexes stay valid.
  for (std::vector<int>& reels : spinReelIndexList) reels.clear();
}

// --- the reels move

void SlotMachine::ClearWinsForSpin() {
  if (clearsTotalWin_) DispatchTotalWinCoins(0, 0);
  DispatchWinCoins(0, 0, WinGrade::None, true);
}

Routine SlotMachine::SpinStartState() {
  UpdateJackpotCoins();
  ClearWinsForSpin();
  machineGroup.ForEachGroup([](ReelGroup& reels) { reels.ClearExtraStopDelayTimes(); });
  machineGroup.ForEachPayline([](PaylinesHelper& paylines) { paylines.Clear(); });
  HideDimPanel();
  StopRepeatWinningLines(true);
  machineGroup.StartSpin(spinReelIndexList);
  // The host has been told by the event of this state, and answers with StopSpin.
  co_await While([this] { return CurrentState == S::SPIN_START; });
}

Routine SlotMachine::SpinUpdateState() {
  // The strips must be changed before CreateReelStopInfo, which searches them for the stop
  // positions.
  if (Info->IsReelChanged) {
    DispatchReelStripChanged();
    co_await ChangeReels();
  }
  CreateReelStopInfo();
  NextState(S::SPIN_PRESTOP);
}

Routine SlotMachine::ChangeReels() {
  LogDebug("ChangeReels");
  co_await Seconds(reelChangeDelay);
  UpdateEnableReelGroupList();
  // Goes over the reels once a frame until TryChangeReelStrip returns true for all of them. The &=
  // doesn't short-circuit, so a reel that isn't ready doesn't keep the others from being tried.
  for (bool allChanged = false; !allChanged;) {
    allChanged = true;
    // Loops over a copy, so a listener that causes the list to be rebuilt doesn't break the
    // iteration.
    for (const Ref<ReelGroup>& reels : std::vector(enableReelGroupList))
      for (BaseReel& reel : reels->Reels()) allChanged &= TryChangeReelStrip(reel);
    co_await NextFrame();
  }
}

void SlotMachine::UpdateEnableReelGroupList() {
  enableReelGroupList.clear();
  machineGroup.ForEachGroup([this](ReelGroup& reels) { enableReelGroupList.push_back(&reels); });
}

// The result true means that nothing is left to do for this reel, which includes a reel without
// next data.
bool SlotMachine::TryChangeReelStrip(Ref<BaseReel> reel) {
  ReelStrip& strip = reel->reelStrip;
  if (!strip.HasNextData()) return true;
  strip.ConsumeNextData();
  // The position can be negative: a draw of 0 with a half length of 1 and 3 main symbols gives -4.
  strip.Jump(RandomInt(0, strip.Length()) - reel->SubSymbolsHalfLength() - reel->mainSymbolsLength);
  DispatchTryReelStripChange(reel);
  return true;
}

void SlotMachine::CreateReelStopInfo() {
  machineGroup.ForEachWithIndex([this](MachineItem& item, int machineIndex) {
    Ref<ReelGroup> reels = item.reelGroup();
    UpdateVariableSymbols(reels);
    const std::vector<int>& syms = Info->GetSymsAt(machineIndex);
    // A grid of 5 columns and 3 rows needs 15 symbols. With fewer, this machine gets no stop info
    // and the loop goes on with the next one.
    if (syms.size() < static_cast<size_t>(reels->Column() * reels->Row())) {
      LogError(Format("[SlotMachine] no symbols for the reels of machine {0}", machineIndex));
      return;
    }
    auto columns = SlotMachineUtils::ConvertSymsToList(syms, reels->Column(), reels->Row());
    for (int column = 0; column < reels->Column(); ++column) {
      ReelStrip& strip = reels->GetReel(column)->reelStrip;
      ReelStopInfo info = CreateReelStopInfo(strip, columns[column], machineIndex, column);
      Info->SpinResult.AddStopInfo(info);
      // The check saves building the text of the strip when debug messages aren't logged.
      if (IsLogged(LogLevel::Debug))
        LogDebug("[SlotMachine] {0} reel stopInfo {1}  reelstrip - {2}", column,
                 info.stopIndexOnReelStrip, strip.GetStripString());
    }
  });
}

ReelStopInfo SlotMachine::CreateReelStopInfo(ReelStrip& reelStrip,
                                             const std::vector<std::string>& symbolIds,
                                             int machineIndex, int reelIndex) {
  return {.machineIndex = machineIndex,
          .reelIndex = reelIndex,
          .stopIndexOnReelStrip = reelStripHelper->FindStopIndexOnReelStrip(reelStrip, symbolIds)};
}

Routine SlotMachine::SpinPreStopState() {
  co_await WaitForSpinSignalEffect();
  NextState(S::SPIN_STOP);
}

Routine SlotMachine::WaitForSpinSignalEffect() {
  // The type is qualified because the member of the same name hides it here.
  if (SignalEffect) co_await SignalEffect->Play(slots::SignalEffect::SignalPosition::Spin);
}

Routine SlotMachine::SpinStopState() {
  DispatchReelGroupStopSpin();  // listeners may still change where the reels stop
  const std::vector<ReelStopInfo>& stopInfos = Info->SpinResult.ReelStopInfoList;
  // The sequence runs as a routine of its own, and the wait on IsBusy below covers both ways of
  // stopping.
  if (machineGroup.EnabledCount() > 1 && machineItemsStopType == MachineItemsStopType::Sequence)
    StartRoutine(machineGroup.StopSpinInSequence(stopInfos));
  else
    machineGroup.StopSpin(stopInfos);
  co_await While([this] { return machineGroup.IsBusy(); });
  NextState(S::SPIN_END);
}

Routine SlotMachine::SpinEndState() {
  co_await NextFrame();
  NextState(S::RESULT_START);
}

// --- the result

Routine SlotMachine::ResultStartState() {
  co_await NextFrame();
  // The countdown to a possible skip runs beside the states that show the win. Without a win there
  // is nothing to skip, and HIT is left out.
  if (Info->SpinResult.WinGrade > WinGrade::None) {
    StartRoutine(ReadyToResultSkip(RESULT_SKIP_DELAY));
    NextState(S::HIT);
  } else {
    NextState(GetStateBeforeEnd());
  }
}

void SlotMachine::EarnTotalWin() {
  // A stacked total is still growing, so nothing is credited at the end of this spin.
  if (Info->IsStackedTotalWin) return;
  EarnCoins(Info->TotalWinCoins);
  EarnPearls(Info->TotalWinPearls);
  EarnTickets(Info->TotalWinTickets);
}

void SlotMachine::TakeNextReels() {
  // The counterpart of the SpinStop setting, which moves the reels on in TakeSpinAnswer instead.
  if (updateNextReelType == UpdateNextReelType::ResultEnd) Info->UpdateNextReels();
  if (Info->IsReelChanged) DispatchReelStripChanged();
}

Routine SlotMachine::ResultEndState() {
  // The win is credited before the delay, so a skip or a pause doesn't hold it back.
  EarnTotalWin();
  co_await WaitForSeconds(GetResultEndDelay());
  TakeNextReels();
  co_await NextFrame();
  NextState(S::IDLE);
}

float SlotMachine::GetResultEndDelay() {
  // The free spin interval goes before the automatic one. In manual play the delay is 0 and the
  // machine is soon idle again.
  if (Info->IsFreespin) return FreeSpinInterval;
  return autoSpin ? AutoSpinInterval : 0;
}

}  // namespace slots
