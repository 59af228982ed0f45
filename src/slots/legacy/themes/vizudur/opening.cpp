/*
 * Swaps the main reels for five opening reels, lets the player pick one, and spins it to the
 * number of free games before the main reels return. The number and the scatter win come from the
 * result, so the pick decides which reel shows them and not what they are. The run state holds the
 * flow from Enter until its End state calls GoNext; in between, messages, animator flags and
 * routines move it along. A pick is saved as four bytes, from which Resume repeats the spin. The
 * last two states are a pair that shows and hides the counter for small wins in free games, linked
 * by isAct.
 */
#include "slots/legacy/themes/vizudur/opening.h"

#include "engine/text/text.h"
#include "engine/ui/description.h"
#include "slots/legacy/bonus/bonus_game.h"
#include "slots/legacy/components/buttons/button_state.h"
#include "slots/legacy/components/buttons/machine_buttons.h"
#include "slots/legacy/host/animator_director.h"
#include "slots/legacy/hub/hub.h"

namespace client::legacy {

FIELDS(SlotMachineStatePharaohFreeOpeningGameStart)
FIELDS(SlotMachineStatePharaohFreeOpeningGameRun)
METHODS(SlotMachineStatePharaohFreeOpeningGameRun, OnSTOEvent, OnStopEndReelSpin, OnAddScoreDone,
        StartSpin, EffectEnd, FreeEnd)
FIELDS(SlotMachineStatePharaohFreeOpeningGameEnd)
FIELDS(SlotMachineStatePharaohFreeAwardCheck)
FIELDS(SlotMachineStatePharaohFreeAwardDone)
FIELDS(SlotMachineRestorePharaohFreeOpening)

namespace {

using OpeningStart = SlotMachineStatePharaohFreeOpeningGameStart;
using OpeningRun = SlotMachineStatePharaohFreeOpeningGameRun;
using SmallWinCheck = SlotMachineStatePharaohFreeAwardCheck;

constexpr int kHalfTable = 5, kWithPrize = 100, kWithoutPrize = 200;

// Entries 0 to 4 are symbols 200 to 204, without a prize, and entries 5 to 9 are 105 to 109, with
// one. Entry 2 gives 202 and entry 7 gives 107.
int SymbolOfEntry(int entry) { return entry + (entry < kHalfTable ? kWithoutPrize : kWithPrize); }

Grid<int> OpeningStrips() {
  // The first 105 on the third reel is replaced by 205 afterwards, so a changed list must still
  // give that reel a 105. FaultOf accepts 205 for this reason.
  Grid<int> strips = PharaohExtendReelManager::StripsFrom(
      {108, 109, 203, 107, 105, 204, 108, 202, 109, 107, 200, 105, 201, 109, 200, 108,
       204, 106, 200, 105, 204, 107, 203, 109, 201, 106, 202, 108, 203, 106, 204, 107,
       202, 201, 108, 202, 105, 203, 107, 200, 105, 201, 109, 200, 108, 204, 106, 201,
       203, 105, 202, 106, 201, 108, 203, 200, 109, 204, 107, 203, 106, 202, 108, 200,
       201, 105, 204, 107, 109, 202, 106, 200, 107, 204, 203, 201, 105, 202, 109, 106});
  *std::ranges::find(strips[2], 105) = 205;
  return strips;
}

}  // namespace

// --- before and after the pick ------------------------------------------------------------------

Routine OpeningStart::Enter(Ref<StateMachine> machine) {
  slotMachineGameButtonState->OnSpinButtonEnable(false);
  const int symbols = Hub().Result().FreeSymbolCount();
  // The number of scatter symbols selects the table that the symbols stand for. With another
  // number the table from before stays in use.
  if (symbols == 3) reelStripsCount = freeSymbolCount3;
  if (symbols == 4) reelStripsCount = freeSymbolCount4;
  if (symbols == 5) reelStripsCount = freeSymbolCount5;
  extendReelManager->PutUp(OpeningStrips());
  extendReelManager->ChangeSymbolType(symbols);
  extendReelManager->HideMainReelManager();
  co_return machine->GoNext();
}

// Draws from both halves of the table, so a neighbor of the stopping symbol may show a prize
// whether or not one is won.
int OpeningStart::RandomReelIndex() const {
  return SymbolOfEntry(RandomInt(0, static_cast<int>(reelStripsCount.size())));
}

// Searches just the half that fits the award and takes the first match. A count found at entry 6
// gives 106 with an award, and one at entry 2 gives 202 without.
int OpeningStart::FindReelIndex(int count, bool isAward) const {
  const int first = isAward ? kHalfTable : 0;
  for (int entry = first; entry < first + kHalfTable && entry < std::ssize(reelStripsCount);
       ++entry)
    if (reelStripsCount[entry] == count) return SymbolOfEntry(entry);
  return isAward ? kWithPrize : kWithoutPrize;
}

Routine SlotMachineStatePharaohFreeOpeningGameEnd::Enter(Ref<StateMachine> machine) {
  // Undoes what the start state did to the reels, and then resets the two animator values that
  // Init of the run state doesn't fully cover, so that the next opening begins from neutral ones.
  extendReelManager->InitSymbolType();
  extendReelManager->ReelStripsSetActive(false);
  extendReelManager->ShowMainReelManager();
  extendReelManager->HideExtendReelManager();
  director->SlotMachineSetInteger("free_opening_select", 0);
  director->SlotMachineSetBool("free_opening_scatterwin", false);
  co_return machine->GoNext();
}

Routine SlotMachineRestorePharaohFreeOpening::OnRestoreGame() {
  TakeMainResult();
  OnRestoreReel(true, true);
  co_await NextFrame();
}

// --- the pick -----------------------------------------------------------------------------------

void OpeningRun::OpeningGameRunInit() {
  // Buttons are numbered from 1, so 0 can stand for no choice in "free_opening_select". The index
  // is captured by value, as each handler needs its own.
  for (size_t k = 0; k < buttons.size(); ++k)
    buttons[k]->onClick.Add(this, [this, k] { SelectButtons(std::to_string(k + 1)); });
}

void OpeningRun::SetState(State state) {
  switch (currentState = state) {
    case State::Init: return Init();
    case State::Idle: return Idle();
    case State::Select: return Select();
    case State::Spin: StartRoutine(Spin()); return;
    case State::Stop: return Stop();
    // Just sets an animator flag; the state is left when EffectEnd is called.
    case State::Effect: return director->SlotMachineSetBool("free_opening_reelstop", true);
    case State::Award: StartRoutine(Award()); return;
    case State::End: return Hub().stateMachine->GoNext();
  }
}

Routine OpeningRun::Enter(Ref<StateMachine>) {
  // Leaves this object as the receiver of the reels' stop messages, without a second entry from an
  // earlier opening.
  extendReelManager->ClearSendMessageTarget();
  extendReelManager->AddSendMessageTarget(object);
  // Has to come before Resume, which needs isAward and freeCount at once.
  ReadAward();
  // A saved step of this kind means that the pick was already made, so the idle phase and its
  // countdown are skipped.
  if (const RestoreDataManager& saved = Hub().restoreData;
      saved.restoreStep == SavedStep::kPharaohOpening)
    co_return Resume(saved.restoreData);
  SetState(State::Idle);
}

void OpeningRun::ReadAward() {
  // The scatter score is a multiple of the bet: a bet of 500 and a score of 2 pay 1000. Above
  // zero, it also selects the prize half of the table and the Award state.
  freeScatterScore = Hub().money->BetMoney() * Hub().Result().FreeScatterScore();
  freeCount = Hub().Result().TotalFreeCount;
  isAward = freeScatterScore > 0;
  textFreeScatter->SetNumValue(static_cast<double>(freeScatterScore));
}

std::string_view OpeningRun::FaultOf(const Bytes& record) {
  // The record holds the reel from 1 to 5 and three symbols. The length is checked first, since
  // the rest reads by position.
  if (record.size() != 4) return "restoreData.Length not equals 4.";
  if (record[0] < 1 || record[0] > PharaohExtendReelManager::kReels)
    return "reelIndex is inaccurate.";
  for (uint8_t symbol : std::span(record).subspan(1))
    if ((symbol < 105 || symbol > 109) && (symbol < 200 || symbol > 205))
      return "symbolIndex is inaccurate.";
  return {};
}

void OpeningRun::Resume(const Bytes& record) {
  // Set first, because it makes SelectButtons ignore clicks for the rest of the opening.
  isRestore = true;
  if (const std::string_view fault = FaultOf(record); !fault.empty()) {
    zqDebug::LogError(std::string(fault));
    // With a bad record there is no reel to show, so the number of free games is shown directly,
    // and a scatter win is still paid.
    ShowFreeCount();
    return SetState(isAward ? State::Award : State::End);
  }
  selectedButton_ = record[0];
  symbols_ = {record[1], record[2], record[3]};
  director->SlotMachineSetBool("free_opening_restore", true);
  director->SlotMachineSetInteger("free_opening_select", selectedButton_);
  SetBGM(true);
  // Goes past Select, which would draw new neighbors in place of the saved symbols.
  SetState(State::Spin);
}

void OpeningRun::Idle() {
  SetBGM(true);
  director->SlotMachineSetBool("free_opening_start", true);
  director->SlotMachineSetBool("free_end", false);
  // Without a pick in time the countdown calls OnSTOEvent, which picks a random reel through the
  // same method as a click.
  BonusGame::StartCountdown(object, "OnSTOEvent");
}

void OpeningRun::OnSTOEvent() {
  SelectButtons(std::to_string(1 + RandomInt(0, PharaohExtendReelManager::kReels)));
}

void OpeningRun::SelectButtons(const std::string& number) {
  // The first pick wins. The exchange marks it as made in the same step, so a second click, or a
  // countdown that ends just then, returns here.
  if (isRestore || std::exchange(isSelect, true)) return;
  BonusGame::StopCountdown();
  selectedButton_ = text::Parse<int>(number).value();
  // Has to run before the record is built, as Select draws the symbols that go into it.
  SetState(State::Select);
  // Reel 3 with 201, 107 and 204 is saved as 3, 201, 107, 204. The highest symbol, 205, still fits
  // into a byte.
  Bytes& record = Hub().restoreData.restoreData = {static_cast<uint8_t>(selectedButton_)};
  record.insert(record.end(), symbols_.begin(), symbols_.end());
  Hub().logic->SendRestoreData(SavedStep::kPharaohOpening);
}

void OpeningRun::Select() {
  director->SlotMachineSetInteger("free_opening_select", selectedButton_);
  // The middle symbol stands for the number of free games won; the ones above and below it are
  // random.
  symbols_ = {openingStart->RandomReelIndex(), openingStart->FindReelIndex(freeCount, isAward),
              openingStart->RandomReelIndex()};
}

Routine OpeningRun::Spin() {
  // The pick counts from 1 and the reels from 0.
  const int reel = selectedButton_ - 1;
  textTotalCount->SetNumValue(freeCount);
  extendReelManager->SpinReel(reel);
  extendReelManager->SelectSymbolIndex(reel, symbols_);
  runAudioSource->PlayOneShot(reelStopAudioSource->clip);
  co_await Seconds(spinTime);
  // The spin time may be shorter than the reel's wind-up, so the stop also waits for that to end.
  co_await While([&] { return extendReelManager->reelManager->Reel(reel).IsWindingUp(); });
  extendReelManager->StopReel(reel);
}

void OpeningRun::OnStopEndReelSpin(int index) {
  // Stops of reels other than the picked one are ignored, so the state moves on just for that one.
  if (index != selectedButton_ - 1) return;
  runAudioSource->PlayOneShot(spinLoopAudioSource->clip);
  SetState(State::Stop);
}

Routine OpeningRun::EffectEnd() {
  co_await Seconds(effectDelayTime);
  if (isAward) director->SlotMachineSetBool("free_opening_box", true);
  // Without a scatter win there is nothing to count, and the opening ends here.
  SetState(isAward ? State::Award : State::End);
}

Routine OpeningRun::Award() {
  director->SlotMachineSetBool("free_opening_scatterwin", true);
  co_await Seconds(awardDelayTime);
  BonusGame::CountUp(freeScatterScore, object, "OnAddScoreDone");
  buttonState->OnEnableSpin();
  // Added as soon as the count has started, so the free game total doesn't depend on when the
  // count ends.
  Hub().freeGameController->AddFreeGameScore(freeScatterScore);
}

void OpeningRun::OnAddScoreDone() {
  director->SlotMachineSetBool("free_opening_box", false);
  SetState(State::End);
}

void OpeningRun::FreeEnd() {
  // The flag stays set until Idle of the next opening clears it, so Init leaves it out of its
  // list.
  director->SlotMachineSetBool("free_end", true);
  SetState(State::Init);
}

void OpeningRun::Init() {
  for (std::string_view flag : {"free_opening_restore", "free_opening_start",
                                "free_opening_reelstop", "free_opening_box", "free_show_count"})
    director->SlotMachineSetBool(flag, false);
  director->SlotMachineSetInteger("free_opening_select", 0);
  // Opens the pick again: while either flag is set, SelectButtons returns at once.
  isRestore = isSelect = false;
  symbols_ = {};
  // A design that saves nothing else leaves the step standing, and the next pick isn't resumed.
  if (uint8_t& step = Hub().restoreData.restoreStep; step == SavedStep::kPharaohOpening) step = 0;
}

void OpeningRun::ShowFreeCount() { director->SlotMachineSetBool("free_show_count", true); }
// Changes the volume and leaves the music running, so it goes on from where it is when it becomes
// audible again.
void OpeningRun::SetBGM(bool on) { Hub().sound->audioBgmSource->volume = on ? 1 : 0; }

void OpeningRun::Describe(Description& out) {
  if (currentState == State::Idle) out.Line("Pick a reel: it spins to the number of free games");
  // The number is given away only after the reel has stopped, in the Effect and Award states.
  if (currentState != State::Effect && currentState != State::Award) return;
  out.Line(Format(
      isAward ? "Reel {0} brings {1} free games and {2:N0}" : "Reel {0} brings {1} free games",
      selectedButton_, freeCount, freeScatterScore));
}

// --- small wins ---------------------------------------------------------------------------------

Routine SmallWinCheck::Enter(Ref<StateMachine> machine) {
  const int64_t score = Hub().Result().TotalAwardScore();
  // Has to come before the test, which reads the Multiple that this sets.
  Hub().money->SetMultiple(score);
  if (Hub().IsFreeGame && score >= 1 &&
      Hub().money->Multiple == SlotGameMoneyBase::MultipleType::NONE) {
    // Tells the award done state that the display was opened here and has to be closed there. The
    // flow moves on while the counter is still running.
    isAct = true;
    InitScoreText();
    SetBool(true);
    ShowScore(score);
  }
  co_return machine->GoNext();
}

void SmallWinCheck::SetBool(bool isShown) {
  director->SlotMachineSetBool("free_show_score", isShown);
}

void SmallWinCheck::ShowScore(int64_t score) {
  // A count that is still running would write into the same text, so it is stopped before a new
  // one begins.
  counting_.Stop();
  skipShowScore = false;
  // Removing the old handlers first keeps one handler on the button, however often a score is
  // shown.
  buttonSpin->onClick.RemoveAllOf(this);
  buttonSpin->onClick.Add(this, &SmallWinCheck::OnClickSpin);
  counting_ = StartRoutine(Count(score));
}

Routine SmallWinCheck::Count(int64_t score) {
  const auto speed = static_cast<double>(Hub().money->ScoringSpeed());
  const auto end = static_cast<double>(score);
  // Adds speed times the frame time and stops at the score: with a speed of 1000 and frames of
  // 0.02 seconds, a score of 50 shows 20, 40 and 50.
  for (double counted = 0; counted < end && !skipShowScore; co_await NextFrame()) {
    counted = std::min(end, counted + Clock::Delta() * speed);
    scoreText->SetNumValue(counted);
  }
  // Sets the full score after a skip as well, and for a score of 0, where the loop doesn't run.
  scoreText->SetNumValue(end);
}

Routine SlotMachineStatePharaohFreeAwardDone::Enter(Ref<StateMachine> machine) {
  // Hides the display just when the check state has opened it, and resets isAct in the same step
  // so that the next round starts without it.
  if (std::exchange(pharaohAwardCheck->isAct, false)) pharaohAwardCheck->SetBool(false);
  co_return machine->GoNext();
}

}  // namespace client::legacy
