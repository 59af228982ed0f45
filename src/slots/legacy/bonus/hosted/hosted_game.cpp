#include "slots/legacy/bonus/hosted/hosted_game.h"

#include "slots/legacy/bonus/select_window.h"
#include "slots/legacy/components/buttons/button_state.h"
#include "slots/legacy/hub/hub.h"

namespace client::legacy {

FIELDS(HostedBonusGame)
METHODS(HostedBonusGame, GameEnd)

namespace {
bool HasMachine() { return static_cast<bool>(SlotGameController::Instance()); }
}  // namespace

scoreConvertLongSize::scoreConvertLongSize(const SlotBonusGameInfo& info) {
  for (int entry : info.scoreList) scoreList.push_back(entry * info.betMoney);
}

void HostedBonusGame::OnSTOChangeCallback(std::string callback) const {
  if (HasMachine())
    Hub().interfaceManager->OnSTOEventCallback({.target = object, .methodName = callback});
}

void HostedBonusGame::OnSTOEventStart() {
  if (HasMachine()) Hub().interfaceManager->OnSTOEventStart();
}

void HostedBonusGame::OnSTOEventEnd() {
  if (HasMachine()) BonusGame::StopCountdown();
}

ValueList HostedBonusGame::CreatAddScoreList(ValueList list, int64_t score, Ref<SceneObject> target,
                                             std::string callback, bool animate) {
  list.insert(list.end(), {target, std::move(callback), score, animate});
  return list;
}

void HostedBonusGame::AddScore(int64_t score, std::string callback, bool animate) const {
  if (!HasMachine()) return void(object->SendMessage(callback, score));
  Hub().OnAddScore(CreatAddScoreList({}, score, object, std::move(callback), animate));
  OnEnableSpin();
}

void HostedBonusGame::OnEnableSpin() {
  if (auto buttons = FindInScene<SlotGameButtonStateCommon>()) buttons->OnEnableSpin();
}

void HostedBonusGame::AddScoreAtOnce(int64_t score) {
  if (HasMachine()) BonusGame::AddAtOnce(score);
}

void HostedBonusGame::ShowWinMessage(int64_t score) {
  if (!HasMachine()) return;
  SlotGameUserInterfaceBase& display = *Hub().interfaceManager;
  score > 0 ? display.OnGameScoreMessage(score) : display.OnGameMessage("");
}

void HostedBonusGame::ShowResult(int64_t total, std::string callback, bool animate) const {
  if (!HasMachine()) return void(object->SendMessage(callback));
  Hub().OnScoreResult(CreatAddScoreList({}, total, object, std::move(callback), animate));
}

void HostedBonusGame::SaveProgress(const Bytes& progress) const {
  if (info.sender) info.sender->SendMessage("OnSaveBonusGame", progress);
}

bool HostedBonusGame::IsRestoring() const {
  const auto window = object->GetComponentInParent<QuadrupleSelectWindow>();
  return window && window->isRestore;
}

void HostedBonusGame::ForgetRestoring() const {
  if (auto window = object->GetComponentInParent<QuadrupleSelectWindow>())
    window->isRestore = false;
}

void HostedBonusGame::EndRestoring() {
  if (HasMachine()) Hub().OnShowRestore(false);
}

void HostedBonusGame::GameEnd() const {
  if (SceneObject* window = object->Parent()) window->SendMessage("BonusGameIsEnd");
}

}  // namespace client::legacy
