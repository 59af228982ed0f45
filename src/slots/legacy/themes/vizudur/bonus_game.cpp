/*
 * Runs the bonus as a chain of states: SetState starts the work of a state, which ends by setting
 * the next one or by waiting for a message. Hold deals the symbols, Spin saves them and turns the
 * reels, and the reels' stop message leads through Stop and Animation to the moving box. The box
 * reports back by name, ShowScore counts the win, and its end message leads to the next stage or
 * the result. Amounts come from the score list in info; the symbols and the won row are chosen to
 * fit it and never change the pay. RestartBonusGame uses the saved bytes to re-enter the chain at
 * Spin or Result.
 */
#include "slots/legacy/themes/vizudur/bonus_game.h"

#include "engine/ui/description.h"
#include "slots/legacy/bonus/bonus_game.h"
#include "slots/legacy/components/buttons/button_state.h"
#include "slots/legacy/hub/hub.h"

namespace client::legacy {

FIELDS(PharaohBonusGameUpDown)
FIELDS(PharaohBonusGameManager)
METHODS(PharaohBonusGameManager, StartBonusGame, RestartBonusGame, OnStopReelSpin,
        OnStopReelSpinAll, OnAnimationEnd, OnAddScoreDone, SendMessageOnGameEnd)

namespace {

constexpr int kBonusReels = PharaohExtendReelManager::kReels;
constexpr int kBonusRows = PharaohExtendReelManager::kRows;
constexpr int kFirstValueSymbol = 300;
constexpr int kLastStage = 2, kResultStage = 3;
// Two leading bytes, stage and row, and then 5 reels of 3 symbols make 17 bytes. FaultOf names
// that length in its message.
constexpr size_t kFirstSymbolByte = 2, kRecordSize = kFirstSymbolByte + kBonusReels * kBonusRows;
// By symbol: its total bets, and how often it is drawn as a decoy.
constexpr std::array kBonusScores{20, 15, 12, 10, 8, 6, 4, 2, 1, 0};
// Has to be as long as kBonusScores, since the drawn position becomes a symbol. The weights add up
// to 67, so the worthless symbol 309 is drawn 21 times in 67 and the top symbol 300 just 2 times.
constexpr std::array kDecoyWeights{2, 2, 3, 4, 5, 6, 7, 8, 9, 21};

// The position in kBonusScores is the symbol less 300: value 12 is at position 2 and gives 302. A
// value that isn't listed falls back to 300.
int SymbolOfValue(int value) {
  const auto found = std::ranges::find(kBonusScores, value);
  return kFirstValueSymbol +
         (found == kBonusScores.end() ? 0 : static_cast<int>(found - kBonusScores.begin()));
}

// The inverse of SymbolOfValue. The checked access throws for a symbol outside 300 to 309.
int ValueOfSymbol(int symbol) { return kBonusScores.at(symbol - kFirstValueSymbol); }

int DrawDecoy() {
  std::discrete_distribution<int> decoys(kDecoyWeights.begin(), kDecoyWeights.end());
  return kFirstValueSymbol + decoys(App::Current().Random());
}

// Stages count from 1 and reels from 0. Stage 1 uses entries 3 to 7 and stage 2 entries 8 to 12.
size_t StageEntry(int stage, int reel) { return 3 + (stage - 1) * kBonusReels + reel; }

Grid<int> BonusStrips() {
  return PharaohExtendReelManager::StripsFrom(
      {308, 309, 303, 309, 307, 309, 308, 309, 309, 305, 309, 303, 309, 308, 309, 306,
       309, 304, 309, 307, 309, 306, 309, 308, 309, 302, 309, 306, 305, 309, 309, 300,
       309, 308, 309, 304, 309, 309, 305, 309, 307, 309, 309, 306, 309, 304, 309, 305,
       309, 308, 309, 309, 301, 309, 307, 309, 308, 309, 302, 307, 309, 306, 309, 309});
}

}  // namespace

ScoreColor ScoreColor::Of(const zqLudraText& form) {
  // The values are listed in the order of the struct's fields, so a field that is moved there has
  // to move here too.
  const TextProperties& look = form.Properties();
  return {look.fontColorTop, look.fontColorBottom, look.enableOutline,
          look.outlineColor, look.enableShadow,    look.shadowColor};
}

void ScoreColor::ApplyTo(const PharaohExtendReelManager::Cells& cells) const {
  for (const ReelSprite& cell : cells) {
    cell.symbol->SetFontColor(fontTopColor, fontBottomColor);
    // A look without an outline or shadow leaves the cell's present color for it alone; it doesn't
    // clear what an earlier look has set.
    if (useOutline) cell.symbol->SetOutlineColor(outlineColor);
    if (useShadow) cell.symbol->SetShadowColor(shadowColor);
  }
}

// --- the box ------------------------------------------------------------------------------------

void PharaohBonusGameUpDown::MoveStart(float totalTime) {
  // Without a target nothing starts, and then the callback isn't sent either, so target has to be
  // set first.
  if (target) StartRoutine(Move(Clock::Game() + totalTime));
}

Routine PharaohBonusGameUpDown::Move(double end) {
  co_await Step();
  // The pause grows before each step: from 0.1 with a factor of 1.2 it goes 0.1, 0.12, 0.144. When
  // the time is up one more step is made, and then the box goes on at the last pause until it
  // stands on its target. A round trip passes all three rows, so the target is always met within a
  // few steps.
  for (bool isTimeOver = false; !isTimeOver;) {
    gapTime *= acceleration;
    isTimeOver = Clock::Game() > end;
    co_await Step();
  }
  while (state != targetState) co_await Step();
  if (callback) callback->SendMessage(callbackName);
}

Routine PharaohBonusGameUpDown::Step() {
  // From the middle the box goes on in its direction, and from either end it turns back. Starting
  // in the middle with UP, it visits top, middle, bottom, middle and top again.
  if (state == STATE::MIDDLE) {
    ResetPosition(dir == Direction::DOWN ? STATE::BOTTOM : STATE::TOP);
  } else {
    dir = state == STATE::TOP ? Direction::DOWN : Direction::UP;
    ResetPosition(STATE::MIDDLE);
  }
  if (audioSource && audioClip) audioSource->PlayOneShot(audioClip);
  // A pause of zero still waits for a frame, so the loops in Move can't run through within a
  // single one.
  if (gapTime > 0)
    co_await Seconds(gapTime);
  else
    co_await NextFrame();
}

void PharaohBonusGameUpDown::ResetPosition(STATE row) {
  // Keeps state and place together: Move compares the state with the target, and Describe uses it
  // as the row number.
  state = row;
  target->SetPosition(row == STATE::TOP      ? topPosition
                      : row == STATE::MIDDLE ? middlePosition
                                             : bottomPosition);
}

// --- the start ----------------------------------------------------------------------------------

void PharaohBonusGameManager::SetState(State state) {
  // The state is stored before its work begins, because Init moves on to Hold from inside this
  // call and would otherwise be overwritten.
  switch (currentState = state) {
    case State::Init: return Init();
    case State::Hold: StartRoutine(Hold()); return;
    case State::Spin: StartRoutine(Spin()); return;
    case State::Stop: StartRoutine(Stop()); return;
    case State::Animation: StartRoutine(Animation()); return;
    case State::ShowScore: StartRoutine(ShowScore()); return;
    case State::Result: return Result();
  }
}

void PharaohBonusGameManager::StartBonusGame(const SlotBonusGameInfo& start) {
  info = start;
  // An empty backup differs from any record that Spin builds, so the first stage of a new game is
  // always saved.
  restoreDataBackup.clear();
  SetState(State::Init);
}

void PharaohBonusGameManager::Init() {
  SetUp();
  // Hold adds 1 before it deals, so the first stage is number 1.
  stage = 0;
  SetState(State::Hold);
}

void PharaohBonusGameManager::SetUp() {
  extendReelManager->PutUp(BonusStrips());
  // Clearing first keeps the object from being entered twice when the bonus is played again, which
  // would run its stop messages twice.
  extendReelManager->ClearSendMessageTarget();
  extendReelManager->AddSendMessageTarget(object);
  selectedColor = ScoreColor::Of(*selectedScoreForm);
  notSelectedColor = ScoreColor::Of(*notSelectedScoreForm);
  bonusAudioSource->clip = bonusBGM;
  bonusAudioSource->loop = true;
  // A big win in the last stage leaves the volume at 0, so it has to be set again for the next
  // game.
  bonusAudioSource->volume = 1;
  bonusAudioSource->Play();
}

// --- a stage ------------------------------------------------------------------------------------

int64_t PharaohBonusGameManager::StageScore(int number) const {
  int64_t score = 0;
  for (int reel = 0; reel < kBonusReels; ++reel)
    score += BonusGame::Amount(info, StageEntry(number, reel));
  return score;
}

void PharaohBonusGameManager::DealStage() {
  // The row is drawn freely because it has no effect on the win: the values of the stage are put
  // on whichever row comes up, and the decoys fill the other two.
  targetPosition = RandomInt(0, kBonusRows);
  selectedValue.assign(kBonusReels, {});
  for (int reel = 0; reel < kBonusReels; ++reel)
    for (int row = 0; row < kBonusRows; ++row)
      selectedValue[reel].push_back(
          row == targetPosition ? SymbolOfValue(BonusGame::Entry(info, StageEntry(stage, reel)))
                                : DrawDecoy());
}

Routine PharaohBonusGameManager::Hold() {
  ++stage;
  DealStage();
  co_await Seconds(holdToSpin);
  SetState(State::Spin);
}

Routine PharaohBonusGameManager::Spin() {
  // Built anew from the dealt stage. A symbol is stored less 300, so 309 becomes 9 and fits the
  // check in FaultOf.
  restoreData = {static_cast<uint8_t>(stage), static_cast<uint8_t>(targetPosition)};
  for (const std::vector<int>& reel : selectedValue)
    for (int symbol : reel) restoreData.push_back(static_cast<uint8_t>(symbol - kFirstValueSymbol));
  // Saved before the reels turn, so a game that is broken off during the spin comes back with the
  // same row and symbols.
  Save();
  extendReelManager->SpinReel();
  extendReelManager->SelectSymbolIndex(selectedValue);
  co_await Seconds(spinToStop);
  // The routine ends here; the state changes when the reels report through OnStopReelSpinAll.
  extendReelManager->StopReel();
}

Routine PharaohBonusGameManager::Stop() {
  const PharaohExtendReelManager::Cells cells = extendReelManager->GetTotalSymbols();
  selectedColor.ApplyTo(cells);
  // Shows the value times the bet: symbol 304 is worth 8, so a bet of 500 shows 4000. Symbols
  // worth 0 get no number.
  for (const ReelSprite& cell : cells)
    if (const int64_t amount = ValueOfSymbol(cell.SymbolIndex) * info.betMoney; amount > 0)
      cell.symbol->ShowScore(amount);
  co_await Seconds(stopToAnimation);
  SetState(State::Animation);
}

Routine PharaohBonusGameManager::Animation() {
  co_await Seconds(animationToShowScore);
  PharaohBonusGameUpDown& box = *bonusUpDown;
  box.target = moveBox;
  // Works because STATE lists the rows from top to bottom, just as targetPosition counts them from
  // 0.
  box.targetState = static_cast<PharaohBonusGameUpDown::STATE>(targetPosition);
  box.callback = object;
  // Sent as a message by name, so it has to match an entry of the METHODS list above.
  box.callbackName = "OnAnimationEnd";
  // Set again for each stage, because Move multiplies the box's own gapTime and leaves it
  // enlarged.
  box.gapTime = moveBoxGapTime;
  box.acceleration = moveBoxAcceleration;
  box.topPosition = moveBoxTopPos;
  box.middlePosition = moveBoxMiddlePos;
  box.bottomPosition = moveBoxBottomPos;
  // Needs the target and the three positions from above, and puts the box in the middle before the
  // animator shows it.
  box.ResetPosition(PharaohBonusGameUpDown::STATE::MIDDLE);
  bonusAnimator->SetBool("bonus_box_show", true);
  co_await Seconds(animationShowDelay);
  bonusUpDown->MoveStart(moveBoxTotalTime);
}

Routine PharaohBonusGameManager::ShowScore() {
  const int64_t stageScore = StageScore(stage);
  // A stage without a win dims the whole grid and ends at once, without counting or touching the
  // music.
  if (stageScore == 0) {
    notSelectedColor.ApplyTo(extendReelManager->GetTotalSymbols());
    co_return EndStage();
  }
  co_await Seconds(showScoreToResult);
  selectedColor.ApplyTo(extendReelManager->GetAwardLineSymbols(targetPosition));
  notSelectedColor.ApplyTo(extendReelManager->GetNotAwardSymbols(targetPosition));
  awardCheck->InitScoreText();
  awardCheck->SetBool(true);
  awardCheck->ShowScore(stageScore);
  // The count reports its end through OnAddScoreDone, which closes the stage.
  BonusGame::CountUp(stageScore, object, "OnAddScoreDone");
  SetMusicUnderBigWin(0);
  buttonState->OnEnableSpin();
}

void PharaohBonusGameManager::SetMusicUnderBigWin(float volume) {
  // The multiple is worked out anew at each call. Both calls of a stage come before Hold raises
  // the number, so they see the same score and agree on whether the music was muted.
  Hub().money->SetMultiple(StageScore(stage));
  if (Hub().money->Multiple != SlotGameMoneyBase::MultipleType::NONE)
    bonusAudioSource->volume = volume;
}

Routine PharaohBonusGameManager::OnAddScoreDone() {
  co_await Seconds(awardDoneDelayTime);
  // ShowScore switched the display on without setting isAct, so
  // SlotMachineStatePharaohFreeAwardDone won't hide it and this has to.
  awardCheck->SetBool(false);
  // After the last stage the music stays muted, since Result stops it next.
  if (stage < kLastStage) SetMusicUnderBigWin(1);
  EndStage();
}

void PharaohBonusGameManager::EndStage() {
  bonusAnimator->SetBool("bonus_box_show", false);
  for (const ReelSprite& cell : extendReelManager->GetTotalSymbols()) cell.symbol->ShowScore(true);
  SetState(stage < kLastStage ? State::Hold : State::Result);
}

void PharaohBonusGameManager::Result() {
  bonusAudioSource->Stop();
  bonusAudioSource->loop = false;
  bonusAudioSource->clip = nullptr;
  // Stage 3 marks the game as finished, so a restart goes straight to the result. The record has
  // to be filled already, by Spin or by RestartBonusGame, as at(0) throws on an empty one.
  restoreData.at(0) = stage = kResultStage;
  BonusGame::ShowResult(BonusGame::Total(info));
  Save();
}

void PharaohBonusGameManager::Describe(Description& out) {
  // Keeps the symbols back until the reels have stopped. The comparison relies on the order of the
  // states in the enum.
  if (currentState < State::Stop || currentState == State::Result) return;
  Description::Rows rows(kBonusRows);
  // The symbols are stored by reel but printed by row, so the two indexes change places here.
  for (int row = 0; row < kBonusRows; ++row) {
    for (const std::vector<int>& reel : selectedValue)
      rows[row].push_back(Format("{0}x", ValueOfSymbol(reel[row])));
    const bool hasBox = moveBox->IsActive() && row == static_cast<int>(bonusUpDown->state);
    rows[row].push_back(hasBox ? "<- box" : "");
  }
  out.Line(Format("Stage {0} of {1}", stage, kLastStage));
  out.Grid(rows);
}

// --- saving and restoring -----------------------------------------------------------------------

void PharaohBonusGameManager::Save() {
  // Skips a record equal to the one the game was restored from, as when a resumed stage spins
  // again with the same symbols.
  if (restoreData != restoreDataBackup) Hub().OnSaveBonusGame(restoreData);
}

std::string_view PharaohBonusGameManager::FaultOf(const Bytes& record) {
  // The length is checked first because the checks below index into the record.
  if (record.size() != kRecordSize) return "restoreData.Length not equals 17.";
  if (record[0] > kResultStage) return "stageValue is inaccurate.";
  if (record[1] >= kBonusRows) return "positionValue is inaccurate.";
  if (std::ranges::max(std::span(record).subspan(kFirstSymbolByte)) >= kBonusScores.size())
    return "symbolIndex is inaccurate.";
  return {};
}

void PharaohBonusGameManager::RestartBonusGame(const SlotInfoRestoreDataBonus& data) {
  const Bytes& record = data.bonusGameData;
  // An empty record also gets a fault, for its length, but the test below sends it to a fresh
  // start before that matters.
  const std::string_view fault = FaultOf(record);
  // Before the first spin there is nothing to go on from.
  if (record.empty() || (fault.empty() && record[0] == 0))
    return StartBonusGame(data.slotBonusGameInfo);
  info = data.slotBonusGameInfo;
  // The backup keeps the record as it came, so a faulty one that is replaced below still differs
  // from it and gets saved over.
  restoreData = restoreDataBackup = record;
  SetUp();
  if (!fault.empty()) {
    zqDebug::LogError(std::string(fault));
    restoreData.assign(kRecordSize, 0);
  }
  // A faulty record counts as a finished game: both stages are paid and the result is shown.
  stage = fault.empty() ? record[0] : kResultStage;
  // Pays the stages before the saved one without a show: none for stage 1, the first for stage 2,
  // both for stage 3.
  for (int paid = 1; paid < stage; ++paid) BonusGame::AddAtOnce(StageScore(paid));
  if (stage == kResultStage) return SetState(State::Result);
  targetPosition = record[1];
  selectedValue.assign(kBonusReels, {});
  // Undoes the order in which Spin wrote the symbols: cell 7 belongs to reel 7 / 3 = 2 and lands
  // there in row 1.
  for (size_t cell = 0; cell + kFirstSymbolByte < kRecordSize; ++cell)
    selectedValue[cell / kBonusRows].push_back(kFirstValueSymbol + record[kFirstSymbolByte + cell]);
  // Skips Hold, which would raise the stage number and deal new symbols.
  SetState(State::Spin);
}

}  // namespace client::legacy
