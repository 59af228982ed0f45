/*
 * Runs a bonus game of lines from its start record to its result, as one routine that waits for
 * each part in turn. Picks and wins come back as messages: a pick goes through OnTouchValue into
 * the saved progress, a win through OnSendAddScore, and the callback of that win marks the playing
 * line as ended. The routine learns from isGameCollect whether to go on. The two designs differ in
 * GetBoard and a few hooks; the rest works on board_, which GameInit must fill before the routine
 * starts.
 */
#include "slots/legacy/bonus/multi_step/sequencers.h"

#include "slots/legacy/bonus/hosted/effects.h"
#include "slots/legacy/bonus/multi_step/game_indexer.h"
#include "slots/legacy/bonus/picks/three_picks.h"
#include "slots/legacy/host/restore_record.h"

namespace client::legacy {

FIELDS(MultiStepSequencer, PlayType, AudioBgmClip, audio2ndClip, wheelController, collectDelayTime,
       restore, optionNumSymbolCount)
METHODS(MultiStepSequencer, BonusGameRestoreDataSave, BonusMainStart, OnSendAddScore, OnTouchValue,
        OnWheelEndEvent, OnAddScoreCallBack, OnResultCallBack)
FIELDS(MultiStepManager, secondController, TimeLineController, RandomFever, GetAudioSourceBgm,
       TouchAniDelayTime)
FIELDS(MultiStepMain, secondController, stepLineController, randomFever, audioSourceTarget)

namespace {
constexpr size_t kFeverEntry = 2, kFirstLineEntry = 3;
constexpr int kLastLine = MultistepRestore::kLines - 1;
}  // namespace

// --- the course of a game

void MultiStepSequencer::BonusGameRestoreDataSave(const SlotInfoRestoreDataBonus& data) {
  // board_ stays empty until GameInit runs, so the kind of game is asked of GetBoard here.
  restore->GetDataLoad(data.bonusGameData, GetBoard().isCardGame);
}

void MultiStepSequencer::BonusMainStart() {
  GameInit();
  StartRoutine(GameEvent());
}

void MultiStepSequencer::GameInit() {
  board_ = GetBoard();
  restore->Init();
  isGameCollect = false;
  BonusSoundController::PlayBGM(board_.music, AudioBgmClip);
  // The values of the lines lie back to back from entry 3. With three picks the first line takes
  // entries 3 to 5 and the second 6 to 8; with five picks they take 3 to 7 and 8 to 12. The card
  // game has three picks whatever PlayType says.
  const int picks = GetGameTypeIndex(board_.isCardGame ? MultiStepType::Step3X5 : PlayType);
  for (size_t entry = kFirstLineEntry; const Ref<MultiStepLine>& line : board_.lines) {
    std::vector<int64_t> values(picks);
    for (int64_t& value : values) value = infoLongSize.At(entry++);
    line->SetNumberWidth(optionNumSymbolCount);
    line->Init(false, std::move(values));
  }
  // The decided fever value comes out in front and the others follow in random order.
  const std::vector<int> fevers =
      MultiStepBonusGameInfoManager::FeverSuffle(board_.fevers, Entry(kFeverEntry));
  board_.feverLine->Init(true, {fevers.begin(), fevers.end()});
}

Routine MultiStepSequencer::NextStep() const {
  return restore->AutoPlayState(info.sender, PlayType, wheelController);
}

Routine MultiStepSequencer::PlayLine(Ref<MultiStepLine> line, bool isSecond) const {
  return line->GameControllerEvent(restore->GetRestoreGameData().touchValue, restore->AutoPlaying(),
                                   isSecond);
}

Routine MultiStepSequencer::GameEvent() {
  // The flag is tested before each line, so a win of 0 ends the loop. NextStep has to come before
  // PlayLine, which reads the touch value and the replay flag of the step just entered.
  for (GameIndexer lines(board_.lines); !isGameCollect && lines.MoveNext();) {
    co_await NextStep();
    if (lines.Getposition() == 0) OnFirstLine();
    co_await PlayLine(lines.Current());
  }
  if (isGameCollect && !restore->AutoPlaying()) co_await Seconds(collectDelayTime);
  co_await NextStep();
  if (!isGameCollect) {
    if (wheelController) {
      co_await PlayWheel();
    } else {
      BonusSoundController::PlayBGM(board_.music, audio2ndClip);
      co_await PlayLine(board_.feverLine);
    }
    co_await NextStep();
  }
  // A record with more steps than the game had must not keep the loading screen up.
  if (restore->AutoPlaying()) restore->StopAutoPlay(info.sender, wheelController);
  BonusSoundController::StopBGM(board_.music);
  OnResultScore(infoLongSize.At(0));
}

Routine MultiStepSequencer::PlayWheel() {
  co_await PlayLine(board_.feverLine, true);
  BonusSoundController::PlayBGM(board_.music, audio2ndClip);
  // OnAddScoreCallBack ends only a line that is in the playing state. The state must therefore be
  // set before the win is added, or the last wait below might not finish.
  board_.feverLine->stepState = StepState::MULTISTEP_PLAYING;
  wheelController->OnWheelStart(Entry(kFeverEntry));
  if (restore->AutoPlaying()) wheelController->OnClickSpin();
  co_await Until([this] { return wheelController->wheelStep == WHEELSTEP::WHEEL_END; });
  // The wheel adds what the total still lacks: with a total of 900 and 300 added so far, that is
  // 600.
  OnAddScore(infoLongSize.At(0) - GameSaveTotalScore, true);
  co_await Until([this] { return board_.feverLine->stepState == StepState::MULTISTEP_END; });
}

void MultiStepSequencer::OnResultCallBack() {
  restore->Clear();  // or the next game on this object would replay these picks
  GameEnd();
}

// --- wins

void MultiStepSequencer::OnSendAddScore(Ref<MultiStepLine> line) {
  // A fever win is a multiplier of the sum so far, which is already counted once: 300 at 3 adds
  // 300 * 2 = 600 and makes 900.
  OnAddScore(line->isFever ? GameSaveTotalScore * (line->Win() - 1) : line->Win(), line->isFever);
}

void MultiStepSequencer::OnAddScore(int64_t score, bool isFever) {
  // The music stays silent until OnAddScoreCallBack turns it up again.
  BonusSoundController::BGMVolume(board_.music, 0);
  isGameCollect = score == 0;
  if (score != 0 && restore->playingStep == kLastLine) InteractionBonusText();
  GameSaveTotalScore += score;
  AddScore(score, "OnAddScoreCallBack", !restore->AutoPlaying());
  ShowWinMessage(isFever ? 0 : score);
}

void MultiStepSequencer::OnAddScoreCallBack(int64_t) {
  auto end = [](const Ref<MultiStepLine>& line) {
    if (line->stepState == StepState::MULTISTEP_PLAYING) line->stepState = StepState::MULTISTEP_END;
  };
  std::ranges::for_each(board_.lines, end);
  end(board_.feverLine);
  BonusSoundController::BGMVolume(board_.music, 1);
}

// --- progress

void MultiStepSequencer::OnTouchValue(const MultistepSaveData& data) {
  restore->SetRestoreTouchValue(info.sender, data, board_.isCardGame);
  // The number combines step and pick: pick 1 on step 2 gives 2 * 3 + 1 = 7. The steps after the
  // five lines send none.
  if (restore->playingStep <= kLastLine)
    InteractionAniamiton(restore->playingStep * 3 + data.touchValue);
}

// Saves the fever entry as the touch value of the current step. At level Max a rotating wheel then
// moves the progress on, so its end is saved under a step of its own.
void MultiStepSequencer::OnWheelEndEvent(WHEELSTEP step) {
  const RestoreLevel::Level level = RestoreLevel::CurrentLevel();
  if (level == RestoreLevel::Level::None || step == WHEELSTEP::WHEEL_STOP) return;
  OnTouchValue({.touchValue = static_cast<uint8_t>(Entry(kFeverEntry))});
  if (level == RestoreLevel::Level::Max && step == WHEELSTEP::WHEEL_ROTATE)
    StartRoutine(NextStep());
}

// --- the two games

auto MultiStepManager::GetBoard() const -> Board {
  return {.lines = {TimeLineController.begin(), TimeLineController.end()},
          .feverLine = secondController,
          .fevers = RandomFever,
          .music = GetAudioSourceBgm};
}

void MultiStepManager::GameInit() {
  Base::GameInit();
  TouchAniDelayTime = 0;
  if (!GetComponent<MultistepStoBehaviour>()) object->AddComponent<MultistepStoBehaviour>();
}

auto MultiStepMain::GetBoard() const -> Board {
  return {.lines = {stepLineController.begin(), stepLineController.end()},
          .feverLine = secondController,
          .fevers = randomFever,
          .music = audioSourceTarget,
          .isCardGame = true};
}

void MultiStepMain::GameInit() {
  Base::GameInit();
  TotalScore = infoLongSize.At(0);
  // A reference into the progress, so that dealt cards are saved along with it. Loaded cards are
  // kept and just the missing ones are dealt: with two loaded for five lines, three are added.
  Bytes& openCards = restore->restorViewOpenCard;
  while (openCards.size() < stepLineController.size())
    openCards.push_back(static_cast<uint8_t>(MultiStepServe::GetRandomCardOpenIndex()));
  for (int step = 0; const Ref<MultiStepServe>& line : stepLineController) {
    line->viewOpenCard = openCards[step];
    line->viewHideCardArray =
        line->HideCardSetting(line->viewOpenCard, restore->GetRestoreGameData(step));
    ++step;
  }
}

// Saves the open cards before the player has seen one.
void MultiStepMain::OnFirstLine() {
  if (!restore->AutoPlaying() && RestoreLevel::CurrentLevel() == RestoreLevel::Level::Max)
    stepLineController.front()->SendRestoreData(0);
}

}  // namespace client::legacy
