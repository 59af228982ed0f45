/*
 * Runs the warrior's bonus: stages in which walls are struck for matching symbols, then a wheel.
 * StartBonusGame sets the stage control up, and a handle's callback starts either an attack or the
 * wheel. Events of the animator's clips then carry an attack on through AttackEnd and WallFoward,
 * while coroutines time the show and wait on isSpinActive for each win to be counted. Progress
 * gathers in restoreDataList, symbols first and the wheel's angle last; RestartBonusGame replays
 * it after a normal start.
 */
#include "slots/legacy/bonus/warrior/game.h"

#include "engine/content/word_table.h"
#include "engine/text/text.h"
#include "engine/ui/canvas.h"
#include "slots/legacy/bonus/hosted/effects.h"
#include "slots/legacy/design/shuffle.h"
#include "slots/legacy/hub/hub.h"
#include "slots/legacy/states/states.h"
#include "zqlibs/text/strings.h"

namespace client::legacy {

// Some of these are reached by name, as RestoreStateEnd is through Invoke, so renaming one means
// changing the strings too.
FIELDS(MultiBonusGameWarrior)
METHODS(MultiBonusGameWarrior, StartBonusGame, RestartBonusGame, OnClickSpin, AttackTurnWall,
        AttackEnd, WallFoward, OnAddScoreCallBack, OnResultCallBack, RestoreStateEnd)

namespace {

using Warrior = MultiBonusGameWarrior;

constexpr int kWheelStage = MultiStepControl::secondWheel;
constexpr size_t kWalls = MultiStepControl::kWalls;
// Lies outside the codes that DrawSymbols accepts, so a lost stage draws symbols that all differ.
constexpr int kNoMatch = -1;

auto SymbolsByWall(const MultiBonusGameWarriorDesign& design) {
  return std::array{&design.wallinSymbolList01, &design.wallinSymbolList02,
                    &design.wallinSymbolList03};
}

}  // namespace

// --- beginning and end

void Warrior::InitStep(MultiBonusGameWarriorDesign& design) {
  warriorDesign = &design;
  animatorController = GetComponent<Animator>();
  audioSourceTarget = GetComponent<AudioSource>();
  GetComponent<Canvas>()->SetEnabled(false);  // until a game starts
  // The multiples of the bet are read once, before ScalePayTable overwrites the same texts with
  // amounts. A text that is no number counts as 0.
  for (const auto& pay : design.payTable->GetComponentsInChildren<CasinoString>(true))
    payTables.emplace_back(pay, text::Parse<double>(pay->Text()).value_or(0));
}

void Warrior::StartBonusGame(const SlotBonusGameInfo& start) {
  GetComponent<Canvas>()->SetEnabled(true);
  stepControl.Init(
      animatorController, warriorDesign->stepContainerList,
      [this](int stage) { EventNextStepCallback(stage); }, [this] { EventButtonCallback(); });
  ShowGameCamera(true);
  info = start;
  infoLongSize = scoreConvertLongSize(info);
  totalScore = ResultScore();
  zqDebug::Log(ShowArray("info.scoreList ", info.scoreList));
  ScalePayTable();
  HideWalls(true);
  // This starts the animator anew, and stops what the game before has left waiting.
  object->SetActive(false);
  object->SetActive(true);
  // ResetAnimator leaves this set when a game closes.
  animatorController->SetBool("Reset", false);
  warriorDesign->wheelInfo->object->SetActive(true);
  stepControl.SetStep();
  BonusSoundController::PlayBGM(audioSourceTarget, warriorDesign->bonusBgmClip);
  stepControl.CurrentStepButton()->StartStoEvent();
  animatorController->SetInteger("WheelStop", 0);
}

Routine Warrior::OnResultCallBack() {
  // A result that a restore has opened can be closed before the flow is back in the bonus game.
  co_await While([] {
    const Ref<StateMachine> flow = FindInScene<StateMachine>();
    return flow && flow->IsIn<SlotMachineStateGameRestore>();
  });
  // Save appends, so bytes left here would end up in front of the next game's record.
  restoreDataList.clear();
  warriorDesign->wheelInfo->object->SetActive(false);
  ShowGameCamera(false);
  ResetAnimator();
  GetComponent<Canvas>()->SetEnabled(false);
  // The machine starts it without a window, so there may be none to pass the end on.
  SceneObject* window = object->Parent();
  // The sender is told only when no window took the message, so the end is reported once.
  if (!(window && window->SendMessage("BonusGameIsEnd")) && info.sender)
    info.sender->SendMessage("OnBonusGameEnd");
}

void Warrior::ResetAnimator() {
  for (const char* parameter :
       {"WheelStop", "WallForward", "StepCount", "Paytable", "ScoreEffect", "Second", "Attack"})
    animatorController->SetInteger(parameter, 0);
  animatorController->SetBool("Reset", true);
}

// --- the look

void Warrior::ShowGameCamera(bool isShown) {
  const Ref<Camera> camera = warriorDesign->cameraObject->GetComponent<Camera>();
  camera->depth = 0;
  camera->object->SetActive(isShown);
  for (const Ref<SceneObject>& holder : warriorDesign->cameraEventObject) {
    Ref<Camera>& drawnBy = holder->GetComponent<Canvas>()->worldCamera;
    if (isShown) restoreWorldCamera = drawnBy;
    drawnBy = isShown ? camera : restoreWorldCamera;
  }
}

void Warrior::ScalePayTable() {
  // The product starts from the stored multiple and not from the text, so a new bet does not build
  // on the last: 5 bets at 200 show 1000.
  for (const auto& [shown, bets] : payTables)
    shown->SetNumValue(bets * static_cast<double>(info.betMoney));
}

void Warrior::HideWalls(bool withSymbols) {
  for (const Ref<SceneObject>& wall : warriorDesign->walls) wall->SetActive(false);
  if (!withSymbols) return;
  for (const auto* symbols : SymbolsByWall(*warriorDesign))
    for (const Ref<SceneObject>& symbol : *symbols) symbol->SetActive(false);
}

void Warrior::TurnWallSymbol(int wall) {
  animatorController->SetInteger("WheelStop", 4 + wall);
  // The record holds one byte per wall, stage after stage: with three walls, stage 1 and wall 2
  // read byte 5. The stage's symbols must therefore be saved before its walls turn.
  const uint8_t symbol = restoreDataList.at(stepControl.step * kWalls + wall);
  warriorDesign->walls.at(wall)->SetActive(true);
  SymbolsByWall(*warriorDesign)[wall]->at(symbol)->SetActive(true);
}

void Warrior::SetWheelPieces() {
  constexpr int64_t kMultipliers[] = {8, 3, 4, 5, 2};
  warriorDesign->wheelInfo->pieceValueManager->SetAllWheelPieces(kMultipliers, "X");
}

void Warrior::SetScoreTextView(int64_t score) {
  const Ref<CasinoString> shown = warriorDesign->scoreEvent->GetComponent<CasinoString>();
  score == 0 ? shown->SetText(Say("Collect")) : shown->SetNumValue(static_cast<double>(score));
  animatorController->SetBool("ScoreEffect", true);
}

// --- wins

int64_t Warrior::StepTotalScore(int stages) const {
  // The argument is a count, not an index: 2 adds stages 0 and 1.
  int64_t sum = 0;
  for (int stage = 0; stage < stages; ++stage) sum += CurrentScore(stage);
  return sum;
}

void Warrior::SpinScoreWin(BONUSSTATE state, int64_t score) {
  BonusSoundController::BGMVolume(audioSourceTarget, 0);
  SpinScoreState(state, score);
}

// Ends the waits on isSpinActive in the coroutines and brings back the music that SpinScoreWin
// muted.
void Warrior::OnAddScoreCallBack(int64_t) {
  isSpinActive = false;
  BonusSoundController::BGMVolume(audioSourceTarget, 1);
}

int Warrior::SymbolCode() const {
  return stepControl.IsCollect(info.scoreList) ? kNoMatch : Entry(4 + 2 * stepControl.step);
}

// Code 9 gives 3 and code 0 gives 12; a stage without a match gives 13.
int Warrior::FindPayTableInt() const { return 12 - SymbolCode(); }

Bytes Warrior::DrawSymbols(int code) {
  Bytes pool{0, 1, 2, 3, 4};
  if (code < 0 || code >= 2 * kSymbols) return ShuffleManager::Out::Shuffle(pool, kWalls);
  Bytes symbols(kWalls, static_cast<uint8_t>(code / 2));
  // An odd code means three alike and an even one two: 7 gives 3 3 3, while 6 gives 3 3 and
  // another symbol. The bound of RandomInt has to be exclusive, as adding kSymbols would wrap
  // round to the same symbol.
  if (code % 2 == 0) symbols.back() = (symbols.back() + RandomInt(1, kSymbols)) % kSymbols;
  return symbols;
}

// --- a stage

void Warrior::EventButtonCallback() {
  // A replayed stage is in the record already; saving it again would append its bytes twice.
  const bool isNew = !stepControl.CurrentContainer().isAutoRestore;
  if (stepControl.IsSecond()) {
    SpinWarriorWheel(*warriorDesign->wheelRotator, currentFever());
    // Started after the spin, because the coroutine takes a wheel that is not running for one that
    // has stopped.
    StartRoutine(ResultAnimationCoroutine());
    if (isNew) SetRestoreRotate(warriorDesign->wheelRotator->EndPoint);
  } else {
    animatorController->SetBool("Attack", true);
    if (isNew) SetRestoreSymbol();
  }
}

// A replayed win is skipped, as RestoreStep shows its sum. A replayed loss is still shown, since
// that show leads to the result.
bool Warrior::IsAttackShown() {
  return !stepControl.CurrentContainer().isAutoRestore || stepControl.IsCollect(info.scoreList);
}

void Warrior::AttackEnd() {
  // RestoreStep silences the effects while it replays stages; the first attack to end turns them
  // on again.
  warriorDesign->bonusEffectSource->SetEnabled(true);
  StartRoutine(WheelMovingCoroutine());
}

Routine Warrior::WheelMovingCoroutine() {
  if (IsAttackShown()) {
    // The walls turn 1, 1.5 and 2.5 seconds after the attack ends.
    for (int wall = 0; double pause : {1.0, 0.5, 1.0}) {
      co_await Seconds(pause);
      TurnWallSymbol(wall++);
    }
    co_await SymbolEffectCoroutine();
  }
  co_await NextStepCoroutine();
}

// Without a win this never ends: the result does.
Routine Warrior::SymbolEffectCoroutine() {
  const int64_t win = CurrentScore(stepControl.step);
  SetScoreTextView(win);
  animatorController->SetInteger("Paytable", FindPayTableInt());
  SpinScoreWin(BONUSSTATE::BONUSSTATE_SCOREWIN, win);
  co_await While([this] { return isSpinActive; });
  HideWalls(false);
  animatorController->SetInteger("Paytable", 0);
}

Routine Warrior::NextStepCoroutine() {
  animatorController->SetBool("WallForward", true);
  animatorController->SetBool("ScoreEffect", false);
  // Before another stage of walls, only Attack is dropped, so that the next handle can raise it
  // anew. Before the wheel, its pieces are filled and the music changes first.
  if (stepControl.step + 1 != kWheelStage) co_return animatorController->SetBool("Attack", false);
  SetWheelPieces();
  co_await Seconds(2);
  BonusSoundController::PlayBGM(audioSourceTarget, warriorDesign->bonus2ndBgmClip);
  animatorController->SetBool("Second", true);
}

void Warrior::WallFoward() {
  // The symbols go too, or the last stage's would still be active when its walls are shown again.
  HideWalls(true);
  stepControl.NextStepView();
}

void Warrior::EventNextStepCallback(int stage) {
  animatorController->SetInteger("StepCount", stage + 1);
  animatorController->SetBool("WallForward", false);
}

Routine Warrior::ResultAnimationCoroutine() {
  co_await While([this] { return warriorDesign->wheelRotator->IsRunning; });
  SetFeverTextView();
  SpinScoreWin(BONUSSTATE::BONUSSTATE_SCOREWIN, StepAddFeverTotalScore(kWheelStage));
  co_await While([this] { return isSpinActive; });
  BonusSoundController::StopBGM(audioSourceTarget);
  SpinScoreWin(BONUSSTATE::BONUSSTATE_RESULT, totalScore);
}

// --- an interrupted game

void Warrior::Save(const Bytes& more) {
  restoreDataList.insert(restoreDataList.end(), more.begin(), more.end());
  // The whole record is sent each time, not just the new bytes.
  SaveProgress(restoreDataList);
}

// Bytes that are not sound may be the angle of a mystery wheel of the same spin.
bool Warrior::IsRecordSound(const Bytes& saved) const {
  constexpr size_t kAttackBytes = kWheelStage * kWalls;
  const bool hasWheel = saved.size() == kAttackBytes + sizeof(float);
  const ByteSpan symbols = ByteSpan(saved).first(std::min(saved.size(), kAttackBytes));
  if (saved.empty() || (!hasWheel && (saved.size() > kAttackBytes || saved.size() % kWalls != 0)))
    return false;
  // Each stage before the last must have been won to reach the next, while the last may be a loss.
  // Three walls and 6 bytes make 2 - 1 = 1 stage to check; once the wheel's angle is there, all
  // stages of walls must be wins.
  const int stagesWon = static_cast<int>(symbols.size() / kWalls) - !hasWheel;
  for (int stage = 0; stage < stagesWon; ++stage)
    if (CurrentScore(stage) == 0) return false;
  // This bound keeps the saved bytes usable as indices in TurnWallSymbol.
  return std::ranges::max(symbols) < kSymbols;
}

void Warrior::RestartBonusGame(const SlotInfoRestoreDataBonus& data) {
  // Comes first because the check below reads the scores of this game's info. If the record is
  // refused, the game simply plays from its first stage.
  StartBonusGame(data.slotBonusGameInfo);
  if (!IsRecordSound(data.bonusGameData)) return;
  restoreDataList = data.bonusGameData;
  RestoreStep();
}

void Warrior::RestoreStep() {
  using enum BONUSSTATE;
  warriorDesign->bonusEffectSource->SetEnabled(false);
  stepControl.SetRestoreCount(restoreDataList);
  if (stepControl.SecondContainer().isAutoRestore) {
    stepControl.step = kWheelStage;
    stepControl.SetStep();
    stepControl.CurrentStepButton()->SetActive(false);  // a second spin would pay again
    SetWheelPieces();
    SetFeverTextView();
    SpinScoreWin(BONUSSTATE_RESTORESCOREWIN, totalScore);
    SpinScoreWin(BONUSSTATE_RESULT, 0);
    animatorController->SetBool("Second", true);
    warriorDesign->wheelRotator->SetWheelRotation(GetRestoreRotate());
    warriorDesign->bonusEffectSource->SetEnabled(true);
  } else {
    while (stepControl.NextContainer().isAutoRestore) stepControl.NextStepView();
    stepControl.SetDisableButton();
    // The current stage is included: at step 1, wins of 100 and 250 restore 350. With nothing won,
    // no score is announced.
    if (const int64_t won = StepTotalScore(stepControl.step + 1); won > 0)
      SpinScoreWin(BONUSSTATE_RESTORESCOREWIN, won);
  }
  Invoke("RestoreStateEnd", 1);
}

}  // namespace client::legacy
