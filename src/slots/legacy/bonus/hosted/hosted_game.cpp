/*
 * Connects a bonus game with the machine around it: countdown, count-up, result panel, saved
 * progress and the end of the game. Requests to the machine first check that one is open. Those
 * with a callback that the game waits for send it directly if there is none, so the game's
 * sequence still goes on. Progress goes to the sender in the game's info, and the restore flag is
 * kept by the window above.
 */
#include "slots/legacy/bonus/hosted/hosted_game.h"

#include "slots/legacy/bonus/select_window.h"
#include "slots/legacy/components/buttons/button_state.h"
#include "slots/legacy/hub/hub.h"

namespace client::legacy {

FIELDS(HostedBonusGame)
METHODS(HostedBonusGame, GameEnd)

scoreConvertLongSize::scoreConvertLongSize(const SlotBonusGameInfo& info) {
  // Entries keep their order and index, zeros included: 0 and 5 at a bet of 200 become 0 and 1000.
  for (int entry : info.scoreList) scoreList.push_back(entry * info.betMoney);
}

void HostedBonusGame::OnSTOChangeCallback(std::string callback) const {
  if (BonusGame::IsMachineOpen())
    Hub().interfaceManager->OnSTOEventCallback({.target = object, .methodName = callback});
}

void HostedBonusGame::OnSTOEventStart() {
  if (BonusGame::IsMachineOpen()) Hub().interfaceManager->OnSTOEventStart();
}

void HostedBonusGame::OnSTOEventEnd() { BonusGame::StopCountdown(); }

void HostedBonusGame::AddScore(int64_t score, std::string callback, bool animate) const {
  // The callback receives the score as its argument here, while the one in ShowResult is sent
  // without any.
  if (!BonusGame::IsMachineOpen()) return void(object->SendMessage(callback, score));
  Hub().OnAddScore(CreatAddScoreList({}, score, object, std::move(callback), animate));
  OnEnableSpin();
}

void HostedBonusGame::OnEnableSpin() {
  if (auto buttons = FindInScene<SlotGameButtonStateCommon>()) buttons->OnEnableSpin();
}

void HostedBonusGame::AddScoreAtOnce(int64_t score) {
  if (BonusGame::IsMachineOpen()) BonusGame::AddAtOnce(score);
}

void HostedBonusGame::ShowWinMessage(int64_t score) {
  if (!BonusGame::IsMachineOpen()) return;
  SlotGameUserInterfaceBase& display = *Hub().interfaceManager;
  score > 0 ? display.OnGameScoreMessage(score) : display.OnGameMessage("");
}

void HostedBonusGame::ShowResult(int64_t total, std::string callback, bool animate) const {
  if (!BonusGame::IsMachineOpen()) return void(object->SendMessage(callback));
  Hub().OnScoreResult(CreatAddScoreList({}, total, object, std::move(callback), animate));
}

void HostedBonusGame::SaveProgress(const Bytes& progress) const {
  if (info.sender) info.sender->SendMessage("OnSaveBonusGame", progress);
}

bool HostedBonusGame::IsRestoring() const {
  const auto window = object->GetComponentInParent<QuadrupleSelectWindow>();
  return window && window->isRestore;
}

// Clears the flag on the window itself, so IsRestoring is false from then on for everything below
// that window.
void HostedBonusGame::ForgetRestoring() const {
  if (auto window = object->GetComponentInParent<QuadrupleSelectWindow>())
    window->isRestore = false;
}

void HostedBonusGame::EndRestoring() {
  if (BonusGame::IsMachineOpen()) Hub().OnShowRestore(false);
}

void HostedBonusGame::GameEnd() const {
  // The message goes to the direct parent only, whereas the restore flag is looked up through
  // GetComponentInParent.
  if (SceneObject* window = object->Parent()) window->SendMessage("BonusGameIsEnd");
}

}  // namespace client::legacy
