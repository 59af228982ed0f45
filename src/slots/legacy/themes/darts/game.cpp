/*
 * Leads a darts game through its states, from the opening over the throws and perhaps the wheel to
 * the result. The outcome is known from the start: StartBonusGame reads all throws, and the rest
 * only reveals them. Each throw passes from OnSTOCallback through the dart's flight to
 * ScoreEffect, and DartScoreCallback then asks for another or moves on. Along the way
 * remainderScore falls from the total to what the wheel has to pay. A saved record has to be
 * handed in before StartBonusGame, which opens the game at once.
 */
#include "slots/legacy/themes/darts/game.h"

#include "engine/ui/description.h"
#include "slots/legacy/bonus/hosted/effects.h"
#include "slots/legacy/texts/casino_text.h"

namespace client::legacy {

FIELDS(RiziDazevBigMoneyShootingManager, endTimeGab, dart, dartBoard, hand, scoreEffect,
       fadeInOutTime, mainAudio, mainBgm, dartSound, dartActionSound, scoreSound, secondSound,
       collectSound, wheel)
METHODS(RiziDazevBigMoneyShootingManager, BonusGameRestoreDataSave, StartBonusGame, Result,
        DartSound, ScoreEffect, OnSTOCallback, DartScoreCallback, OnWheelEndEvent, WheelAddScoreEnd,
        ResultOK)

namespace {

using Darts = RiziDazevBigMoneyShootingManager;
using DartBoard = RiziDazevBigMoneyShootingDartBoard;

constexpr int kWheelEntry = 2, kFirstThrowEntry = 3, kThrows = 20;
constexpr size_t kStageByte = 0, kThrowsByte = 1;
constexpr uint8_t kWheelStarted = 1;

}  // namespace

void Darts::OnCreated() {
  effectAudio = object->AddComponent<AudioSource>();
  effectAudio->playOnAwake = false;
}

void Darts::StartBonusGame(const SlotBonusGameInfo& start) {
  info = start;
  totalScoreValue = remainderScore = Amount(0);
  std::vector<int>& throws = onlyScoreNoMultipleList;
  throws.clear();
  for (int i = 0; i < kThrows; ++i) throws.push_back(Entry(kFirstThrowEntry + i));
  // Finds the first throw that is no win. For 3, 5, 0 it stops at index 2. The bound keeps the
  // index inside the list even if all throws win.
  for (gameOverCount = 0; gameOverCount < kThrows - 1 && throws[gameOverCount] > 0;)
    ++gameOverCount;
  isSecondGame = throws[gameOverCount] == DartBoard::kSecondCollect;
  dartBoard->BoardScoreDesignSetting(info.betMoney);
  dart->object->SetActive(true);  // the game before has put it away
  FadeInOutSetting(*dart->object, true);
  dart->ScoreListSetting(throws);
  wheelController = wheel->GetComponent<MultiStepWheelController>();
  SetState(GAMESTATE::GameOpening);
}

// The two collect fields are 0 and -1, so the maximum turns both into no win. A 4 at a bet of 1000
// gives 4000.
int64_t Darts::WinOf(int index) const {
  return std::max(onlyScoreNoMultipleList[index], 0) * info.betMoney;
}

std::string Darts::ThrowInWords(int index) const {
  if (WinOf(index) > 0) return ToText(WinOf(index), "N0");
  return onlyScoreNoMultipleList[index] == DartBoard::kSecondCollect ? "2nd Collect" : "Collect";
}

void Darts::Describe(Description& out) {
  out.Label(scoreEffect, "");  // the last line says the same
  for (int i = 0; i < currentGameCount; ++i)
    out.Line(Format("Dart {0}: {1}", i + 1, ThrowInWords(i)));
}

void Darts::FadeInOutSetting(const SceneObject& target, bool isVisible) {
  BonusEffects::FadeSetting(target, isVisible);
}

Ref<SceneObject> Darts::FindObejct(const SceneObject& parent, std::string_view name) {
  for (SceneObject* child : parent.Children())
    if (child->name == name) return child;
  return {};
}

// --- states

void Darts::SetState(GAMESTATE state) {
  // The state is stored before its work begins, because that work may check it or set the next
  // one.
  switch (gameState = state) {
    case GAMESTATE::GameOpening: StartRoutine(DoGameOpening()); break;
    case GAMESTATE::GameFirstWait: DoGameFirstWait(); break;
    // Nothing to start: the dart's flight is already running and leads on through ScoreEffect.
    case GAMESTATE::GameFirstAnimation: break;
    case GAMESTATE::GameSecond: StartRoutine(DoGameSecond()); break;
    case GAMESTATE::GameResult: DoGameResult(); break;
    case GAMESTATE::GameEnding: SetState(GAMESTATE::GameInit); break;
    case GAMESTATE::GameInit: DoGameInit(); break;
  }
}

Routine Darts::DoGameOpening() {
  BonusSoundController::PlayBGM(mainAudio, mainBgm);
  // No record means a new game. Both bytes must exist, as later steps write them by index.
  if (restoreData.empty()) restoreData = {0, 0};
  OnSTOChangeCallback("OnSTOCallback");
  if (!IsRestoring()) co_return SetState(GAMESTATE::GameFirstWait);
  co_await Restore();
  EndRestoring();
}

void Darts::DoGameFirstWait() {
  hand->SendMessage("SetActive", true);
  dart->DartOriginalSetting();
  dart->dartAnimator->SetTrigger("DartEffectEnd");
  OnSTOEventStart();
}

void Darts::GoOnAfterThrows() {
  SetState(isSecondGame ? GAMESTATE::GameSecond : GAMESTATE::GameResult);
}

void Darts::PutDartAway() {
  mainAudio->Stop();
  dart->object->SetActive(false);
  hand->SetActive(false);
}

Routine Darts::DoGameSecond() {
  PutDartAway();
  StartRoutine(BonusEffects::FadeInOut(dart->object, false, fadeInOutTime));
  co_await NextFrame();
  // The wheel is told its outcome and only acts it out.
  wheelController->OnWheelStart(Entry(kWheelEntry));
}

void Darts::DoGameResult() {
  PutDartAway();
  ShowResult(totalScoreValue, "ResultOK");
}

void Darts::Result() {
  ShowWinMessage(0);
  SetState(GAMESTATE::GameEnding);
}

void Darts::DoGameInit() {
  // The counters are cleared before GameEnd, so that nothing of this game remains when the host
  // takes over.
  gameOverCount = currentGameCount = 0;
  isSecondGame = false;
  restoreData.clear();  // or the next game would be saved with this one's wheel
  dart->DartOriginalSetting();
  GameEnd();
}

// --- a throw

void Darts::OnSTOCallback() {
  hand->SendMessage("SetActive", false);
  dart->StartRoutine(dart->DartShooting());
}

// Accepts a throw only while one is awaited. Leaving that state at once is what turns down a
// second throw until DoGameFirstWait comes round again.
bool Darts::BeginThrow() {
  if (gameState != GAMESTATE::GameFirstWait) return false;
  OnSTOEventEnd();
  SetState(GAMESTATE::GameFirstAnimation);
  return true;
}

void Darts::ScoreEffect() {
  mainAudio->PlayOneShot(dartSound);
  const int field = onlyScoreNoMultipleList.at(currentGameCount);
  const int64_t win = WinOf(currentGameCount);
  if (win > 0) {
    effectAudio->PlayOneShot(scoreSound);
    scoreEffect->GetComponent<CasinoText>()->SetNumValue(static_cast<double>(win));
  } else {
    // The sound effects have a source of their own, so they stay audible when the music is muted
    // below.
    effectAudio->PlayOneShot(field == DartBoard::kCollect ? collectSound : secondSound);
    if (field == DartBoard::kCollect) dart->DartBoardScoreEffect();
    scoreEffect->SetText(ThrowInWords(currentGameCount));
  }
  // The throw is deducted, counted and saved before its win is counted up. A game interrupted
  // during the count-up therefore resumes with this throw already made. The win has to be read
  // beforehand, since the count then points at the next throw.
  remainderScore -= win;
  ShowWinMessage(win);
  scoreEffect->object->SetActive(true);
  restoreData[kThrowsByte] = static_cast<uint8_t>(++currentGameCount);
  SaveProgress(restoreData);
  // DartScoreCallback raises the volume again.
  if (field != DartBoard::kCollect) mainAudio->volume = 0;
  AddScore(win, "DartScoreCallback");
}

Routine Darts::DartScoreCallback(int64_t) {
  scoreEffect->object->SetActive(false);
  mainAudio->volume = 1;
  // The count already includes this throw. With the last throw at index 2, a count of 2 asks for
  // one more and a count of 3 ends the throwing.
  if (currentGameCount <= gameOverCount) co_return SetState(GAMESTATE::GameFirstWait);
  co_await Seconds(endTimeGab);
  GoOnAfterThrows();
}

// --- the wheel

void Darts::OnWheelEndEvent(WHEELSTEP step) {
  if (step == WHEELSTEP::WHEEL_ROTATE) {
    // Saved as soon as the wheel turns, so that a restored game replays the wheel instead of
    // returning to the throws.
    restoreData[kStageByte] = kWheelStarted;
    SaveProgress(restoreData);
  } else if (step == WHEELSTEP::WHEEL_END) {
    // Pays what the throws have left: with a total of 12000 and throws worth 8000, the wheel adds
    // 4000.
    AddScore(remainderScore, "WheelAddScoreEnd");
  }
}

Routine Darts::WheelAddScoreEnd(int64_t) {
  co_await BonusEffects::FadeInOut(dart->object, true, fadeInOutTime);
  SetState(GAMESTATE::GameResult);
}

// --- an interrupted game

void Darts::BonusGameRestoreDataSave(const SlotInfoRestoreDataBonus& data) {
  restoreData = data.bonusGameData;
}

// Checks the saved bytes against the throws of this game, so StartBonusGame must have set
// gameOverCount and isSecondGame. The length comes first because the bytes are read by index. The
// count may be one above the last throw's index, as it includes that throw.
bool Darts::IsRecordSound() const {
  if (restoreData.size() < 2 || restoreData.size() > 3 || restoreData[kStageByte] > 2) return false;
  if (restoreData[kStageByte] == kWheelStarted && !isSecondGame) return false;
  return restoreData[kThrowsByte] <= gameOverCount + 1;
}

// Rebuilds the running amounts from the record and enters the state it points to. A record that
// does not fit the game is dropped: the full total is credited and the result shown.
Routine Darts::Restore() {
  if (!IsRecordSound()) {
    AddScoreAtOnce(totalScoreValue);
    co_return SetState(GAMESTATE::GameResult);
  }
  currentGameCount = restoreData[kThrowsByte];
  // Only the count is saved; the remainder is worked out again from the list. The throws already
  // made are then credited at once as the total less that remainder.
  for (int i = 0; i < currentGameCount; ++i) remainderScore -= WinOf(i);
  AddScoreAtOnce(totalScoreValue - remainderScore);
  if (restoreData[kStageByte] == kWheelStarted) {
    co_await wheelController->Replay(Entry(kWheelEntry));
    AddScoreAtOnce(remainderScore);
    SetState(GAMESTATE::GameResult);
  } else if (currentGameCount > gameOverCount) {
    // All throws were made, but the wheel had not started or there is none.
    GoOnAfterThrows();
  } else {
    SetState(GAMESTATE::GameFirstWait);
  }
}

}  // namespace client::legacy
