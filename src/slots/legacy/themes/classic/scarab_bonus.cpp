/*
 * Plays a two-turn bonus whose results are known from the start: the server's list is unpacked
 * first, and the turns merely reveal it. Opening or Restore leads to ShowBoard, which waits for a
 * click; OnButtonClick starts the light, EndAction brings GameEnd, and Check then begins the next
 * turn or calls Result. The field state gates this cycle, so clicks and end signals that come in
 * another state are ignored. Progress is saved as a turn begins, and the total is sent once both
 * turns are over.
 */
#include "slots/legacy/themes/classic/scarab_bonus.h"

#include "slots/legacy/bonus/bonus_game.h"
#include "slots/legacy/design/casino_string.h"
#include "slots/legacy/themes/classic/wiring.h"

namespace client::legacy {

FIELDS(ScarabBonusGameAnimatorEvent, inGameAssets)
FIELDS(ScarabBonusGameController, scarabBonusGame, animatorEvent, gold, sound, gameStartButton,
       betScore, totalScore, playTime)
METHODS(ScarabBonusGameController, StartBonusGame, RestartBonusGame, OnButtonClick, OnSTOCallback,
        End, ShowButton, HideButton, GoldMoveEnd, OnEndGameCameraIntro, OnEndGameCameraOutro,
        MoveGoldObject, SetGold1, SetGold2, CallBackDisplayReelSymbol)

ScarabBonusGameInfo::ScarabBonusGameInfo(const SlotBonusGameInfo& start)
    : totalScore(BonusGame::Total(start)),
      multiplication(BonusGame::Entry(start, 2)),
      type(BonusGame::Type(start)),
      betMoney(start.betMoney) {
  // Turns start at entry 3, and at least entries 3 and 4 are read even from a shorter list. Both
  // vectors thus hold two items or more, which the at() calls for turns 0 and 1 rely on.
  constexpr size_t kFirstTurn = 3, kShortest = kFirstTurn + ScarabBonusGameController::maxGameCount;
  for (size_t entry = kFirstTurn; entry < std::max(start.scoreList.size(), kShortest); ++entry) {
    scores.push_back(BonusGame::Amount(start, entry));
    multiple.push_back(BonusGame::Entry(start, entry));
  }
  count = absCount = static_cast<int>(scores.size());
}

void ScarabBonusGameAnimatorEvent::Set(std::string_view parameter, int value) {
  if (inGameAssets) inGameAssets->SetInteger(parameter, value);
}

// --- beginning

void ScarabBonusGameController::OnEnabled() {
  ScarabBonusGame::Any().EndAction.AddUntilDisabled(this, &ScarabBonusGameController::GameEnd);
  SetActiveButton(false);
}

void ScarabBonusGameController::OnDisabled() {
  // The button may already be gone when the component is disabled, and SetActiveButton would
  // dereference it.
  if (gameStartButton) SetActiveButton(false);
}

void ScarabBonusGameController::RestartBonusGame(const SlotInfoRestoreDataBonus& saved) {
  // A second start during a game is ignored; End() clears the flag.
  if (std::exchange(isPlaying, true)) return;
  info = ScarabBonusGameInfo(saved.slotBonusGameInfo);
  sender = saved.slotBonusGameInfo.sender;
  currentCount = 0;
  // Nothing is paid before the end, so a game with damaged progress can begin again.
  const Bytes& bytes = saved.bonusGameData;
  // Byte 0 is the piece and byte 1 the turns begun, which must be 1 or 2. With {5, 0} or a single
  // byte the game opens from the first turn.
  isRestoreGame = bytes.size() >= 2 && bytes[1] >= 1 && bytes[1] <= maxGameCount;
  if (isRestoreGame) LoadRestore(bytes);
  state = State::BonusStart;
  OnSTOChangeCallback(object, "OnSTOCallback");
  StartRoutine(isRestoreGame ? Restore() : Opening());
}

void ScarabBonusGameController::RaiseCamera() {
  gold->GoldColorUpAll();
  animatorEvent->CameraUp();
  sound->PlayBonusBGM();
}

// These values go to the animator as they are, unlike SetGold1() and SetGold2() of this class,
// which first turn a piece index into a gold number.
void ScarabBonusGameController::SetGolds(int value) {
  animatorEvent->SetGold1(value);
  animatorEvent->SetGold2(value);
}

void ScarabBonusGameController::ShowAmounts(int64_t total) {
  betScore->SetNumValue(static_cast<double>(info.betMoney));
  totalScore->SetNumValue(static_cast<double>(total));
}

Routine ScarabBonusGameController::Opening() {
  state = State::Opening;
  RaiseCamera();
  co_await Seconds(1.5);
  SetGolds(1);
  co_await Seconds(1.5);
  gold->GoldColorDownAll();
  co_await Seconds(1.1);
  ShowAmounts(0);
  co_await Check();
}

// A turn that had begun is shown as finished.
Routine ScarabBonusGameController::Restore() {
  // ShowBoard() reads this state and leaves out the GoldOut sound, which belongs to a board set up
  // by Check().
  state = State::Restore;
  RaiseCamera();
  SetGolds(1);
  co_await Seconds(1.5);
  gold->GoldColorDownAll();
  // Replaces the saved piece with that of turn 0, since SetGoldFirst() works on targetNumber.
  ChooseTarget(0);
  gold->ShowGoldText();
  SetGoldFirst();
  co_await Seconds(1);
  // With one turn begun this readies the second. With two, the second piece is also put in place
  // below, and ShowBoard() goes on to the result.
  ChooseTarget(1);
  if (currentCount == maxGameCount) {
    gold->ShowGoldText();
    SetGoldSecond();
  }
  animatorEvent->Reset1();
  co_await ShowBoard();
}

// --- a turn

void ScarabBonusGameController::ChooseTarget(int turn) {
  gold->ValueChange(turn);
  // The target is the piece that carries the multiplier already fixed for this turn; at() throws
  // if the turn has none.
  targetNumber = gold->GetScoreListNumber(info.multiple.at(turn));
}

Routine ScarabBonusGameController::Check() {
  state = State::Check;
  // currentCount doubles as the index of the next turn: 0 and 1 choose a target, 2 ends the game.
  if (currentCount >= maxGameCount) co_return Result();
  ChooseTarget(currentCount);
  currentCount == 0 ? animatorEvent->Reset1() : animatorEvent->MoveGoldObjectReset();
  sound->GoldIn();
  co_await ShowBoard();
}

Routine ScarabBonusGameController::ShowBoard() {
  co_await Seconds(1.6);
  gold->ShowGoldText();
  animatorEvent->Reset2();
  if (state == State::Check) sound->GoldOut();
  co_await Seconds(2);
  // Reached with both turns begun only from Restore(), as Check() has returned before this.
  if (currentCount >= maxGameCount) co_return Result();
  state = State::Wait;
  OnSTOEventStart();
  SetActiveButton(true);
  ShowButton();
}

void ScarabBonusGameController::OnButtonClick() {
  // The button and OnSTOCallback() both end here; the first to arrive leaves Wait, so a turn
  // cannot start twice.
  if (state != State::Wait) return;
  state = State::GameStart;
  zqDebug::Log("GameStart");
  // Counted before the save, so a first turn on piece 5 is stored as {5, 1} and a restored game
  // shows it as finished instead of playing it again.
  ++currentCount;
  scarabBonusGame->StartBonus(targetNumber, static_cast<float>(playTime));
  SaveRestore_GameStart();
  state = State::GameRunning;
  OnSTOEventEnd();
  SetActiveButton(false);
  sound->StartSoundTypeTimer();
}

Routine ScarabBonusGameController::GameEnd() {
  if (state != State::GameRunning) co_return;
  state = State::GameEnd;
  zqDebug::Log("GameEnd");
  co_await Seconds(1);
  // Must be cleared before the move starts: GoldMoveEnd() sets it from the animation, and clearing
  // it later could lose that signal and leave the wait below without end.
  goldMoveEnd = false;
  MoveGoldObject(targetNumber);
  co_await Until([this] { return goldMoveEnd; });
  currentCount == maxGameCount ? SetGoldSecond() : SetGoldFirst();
  sound->ResetSoundType();
  co_await Seconds(1);
  co_await Check();
}

void ScarabBonusGameController::SetGoldFirst() {
  SetGold1(targetNumber);
  gold->SetSubGoldText1(targetNumber);
  gold->SetActiveText(targetNumber);
  ShowAmounts(info.scores.at(0));
}

void ScarabBonusGameController::SetGoldSecond() {
  SetGold2(targetNumber);
  gold->SetSubGoldText2(targetNumber);
  gold->SetActiveText(targetNumber);
  // The final amount is the list's own total, not a sum of the scores by turn.
  ShowAmounts(info.totalScore);
}

// --- the end

void ScarabBonusGameController::OnAddScore(std::string_view message, std::string callback,
                                           int64_t point, bool animate,
                                           Ref<SceneObject> target) const {
  sender->SendMessage(message, ValueList{target, std::move(callback), point, animate});
}

void ScarabBonusGameController::Result() {
  state = State::Result;
  OnAddScore("OnAddScore", "", info.totalScore, false, {});
  // Names End() as the callback and this object as its target, so the game resumes there; the
  // message before it carries neither.
  OnAddScore("OnScoreResult", "End", info.totalScore, false, object);
}

Routine ScarabBonusGameController::End() {
  state = State::End;
  if (isRestoreGame) animatorEvent->Reset1();
  animatorEvent->MoveGoldObjectReset();
  sound->GoldIn();
  co_await Seconds(1.6);
  SetGolds(0);
  gold->HideSubGoldText();
  gold->SetAllGoldHide();
  gold->ShowGoldText2();
  animatorEvent->Reset2();
  animatorEvent->CameraDown();
  sound->StopBonusBGMFadeOut();
  gold->GoldColorHideAll();
  co_await Seconds(3);
  betScore->SetText({});
  totalScore->SetText({});
  // Cleared before the message, so that a receiver may start the next game at once.
  isPlaying = false;
  sender->SendMessage("OnBonusGameEnd");
}

Routine ScarabBonusGameController::OnEndGameCameraOutro() {
  co_await Seconds(1);
  sound->StopBonusBGM();
}

// --- progress

void ScarabBonusGameController::SaveRestore_GameStart() {
  // The cells are asked for first because the save packs whatever displaySymbol holds at that
  // moment.
  SaveDisplayReelSymbolData();
  SaveRestoreData(sender, targetNumber, currentCount, displaySymbol);
}

void ScarabBonusGameController::SaveDisplayReelSymbolData() { Classic::AskForCells(displaySymbol); }

void ScarabBonusGameController::SaveRestoreData(Ref<SceneObject> receiver, int goldNumber,
                                                int count, const Grid<int>& cells) {
  // Same order as GetRestoreGoldNumber() and GetRestoreCount() read. Each number must fit in one
  // byte, 0 to 255.
  data = {static_cast<uint8_t>(goldNumber), static_cast<uint8_t>(count)};
  receiver->SendMessage("OnSaveBonusGame", Classic::WithCells(data, cells));
}

void ScarabBonusGameController::LoadRestore(const Bytes& bytes) {
  LoadRestoreData(bytes);
  targetNumber = GetRestoreGoldNumber();
  currentCount = info.count = GetRestoreCount();
}

}  // namespace client::legacy
