/*
 * Picks one of several bonus games by the id in the score list, runs it, and reports its end to
 * the sender. StartBonusGame and RestartBonusGame share one path, on which isRestore decides
 * whether saved data is sent before the start. The end comes in two steps: BonusGameIsEnd passes
 * the news on, and SendMessageOnGameEnd later puts the game away and allows a new start.
 */
#include "slots/legacy/bonus/select_window.h"

#include "slots/legacy/bonus/bonus_game.h"
#include "slots/legacy/bonus/wheel/multi_step_wheel.h"
#include "slots/legacy/hub/hub.h"
#include "slots/legacy/states/states.h"

namespace client::legacy {

FIELDS(BonusGameElement, target, startMethod, isCharacterOn)
FIELDS(QuadrupleSelectWindow, bonusGames, wheelController)
METHODS(QuadrupleSelectWindow, StartBonusGame, RestartBonusGame, BonusGameIsEnd,
        SendMessageOnGameEnd, RestoreDataSendMessage)

void QuadrupleSelectWindow::StartBonusGame(const SlotBonusGameInfo& info) {
  // A second start is ignored until SendMessageOnGameEnd clears the flag.
  if (std::exchange(isStart, true)) return;
  slotInfo = info;
  bonusGameTitle = BonusGame::Type(info);
  // Emptied first, so that after an unknown id the closing methods find no target or character
  // left from the run before.
  selectGame = {};
  if (bonusGameTitle < 0 || bonusGameTitle >= std::ssize(bonusGames)) {
    zqDebug::LogError(Format("The design has no bonus game {0}.", bonusGameTitle));
    StartRoutine(EndUnknownGame());
    return;
  }
  Select(bonusGames[bonusGameTitle]);
  if (wheelController) {
    wheelController->object->SetActive(true);
    wheelController->OnWheelInit();
  }
  selectGame.target->SetActive(true);
  if (isRestore) RestoreDataSendMessage();
  selectGame.target->SendMessage("StartBonusGame", info);
  info.sender->SendMessage("OnBonusGameSelected", bonusGameTitle);
}

void QuadrupleSelectWindow::Select(const BonusGameElement& game) {
  // Works on a copy, so the entry in bonusGames keeps its original target for the next run. With
  // no character in the scene, isCharacterOn is set to skip both the hiding here and the showing
  // in BonusGameIsEnd.
  selectGame = game;
  selectGame.characterObject = World::Current().Find("/Character");
  if (!selectGame.characterObject) selectGame.isCharacterOn = true;
  if (!selectGame.isCharacterOn) selectGame.characterObject->SetActive(false);
  if (game.startMethod != BonusGameElement::StartMethod::INSTANCE) return;
  selectGame.target = Instantiate(game.target, object);
  selectGame.target->SetPosition(game.target->Position());
}

// The server has paid the bonus anyway, and the flow must not wait for a game that doesn't exist.
Routine QuadrupleSelectWindow::EndUnknownGame() {
  slotInfo.sender->SendMessage("OnShowRestore", false);
  // Paying and ending wait until the machine has reached its bonus state, then one frame more.
  co_await Until([] {
    return Hub().IsState(SlotGameState::BonusStart) ||
           (Hub().stateMachine && Hub().stateMachine->IsIn<SlotMachineStateBonusGameRun>());
  });
  co_await NextFrame();
  BonusGame::AddAtOnce(BonusGame::Total(slotInfo));
  BonusGameIsEnd();
}

void QuadrupleSelectWindow::RestartBonusGame(const SlotInfoRestoreDataBonus& restoreData) {
  // Checked before isRestore is set, or a game already running would be marked as resumed.
  if (isStart) return;
  isRestore = true;
  slotInfoRestoreDataBonus = restoreData;
  StartBonusGame(restoreData.slotBonusGameInfo);
}

void QuadrupleSelectWindow::RestoreDataSendMessage() {
  selectGame.target->SendMessage("BonusGameRestoreDataSave", slotInfoRestoreDataBonus);
}

// Undoes what StartBonusGame and Select changed around the game. The target stays and isStart
// remains set until SendMessageOnGameEnd.
void QuadrupleSelectWindow::BonusGameIsEnd() {
  if (wheelController) wheelController->object->SetActive(false);
  if (!selectGame.isCharacterOn && selectGame.characterObject)
    selectGame.characterObject->SetActive(true);
  slotInfo.sender->SendMessage("OnBonusGameEnd");
}

void QuadrupleSelectWindow::SendMessageOnGameEnd() {
  // Cleared even without a target, so an unknown game doesn't block the next one.
  isStart = isRestore = false;
  if (!selectGame.target) return;
  if (selectGame.startMethod == BonusGameElement::StartMethod::INSTANCE)
    selectGame.target->Destroy();
  else
    selectGame.target->SetActive(false);
}

}  // namespace client::legacy
