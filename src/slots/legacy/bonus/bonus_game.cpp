/*
 * Reads amounts from a bonus game's score list and hands wins, messages and the countdown to the
 * machine's hub. Only the countdown functions first test that a machine is open.
 */
#include "slots/legacy/bonus/bonus_game.h"

#include "engine/ui/view_helpers.h"
#include "slots/legacy/hub/hub.h"

namespace client::legacy::BonusGame {

int Entry(const SlotBonusGameInfo& info, size_t index) { return ItemAt(info.scoreList, index); }

// A total bet of 500 and an entry of 20 give 10,000.
int64_t Amount(const SlotBonusGameInfo& info, size_t index) {
  return info.betMoney * Entry(info, index);
}

ValueList CreateAddScoreList(ValueList list, int64_t score, Ref<SceneObject> listener,
                             std::string message, bool isAnimation) {
  // The values carry no names, so their order has to stay as it is.
  list.insert(list.end(), {listener, std::move(message), score, isAnimation});
  return list;
}

void CountUp(int64_t score, Ref<SceneObject> listener, std::string message) {
  Hub().OnAddScore(CreateAddScoreList({}, score, listener, std::move(message), true));
}

void AddAtOnce(int64_t score) { Hub().money->AddScore(score, false); }

void ShowResult(int64_t total, Ref<SceneObject> listener, std::string message) {
  Hub().OnScoreResult({listener, std::move(message), total, false});
}

bool IsMachineOpen() { return SlotGameController::Instance() != nullptr; }

void StartCountdown(Ref<SceneObject> listener, std::string message) {
  if (!IsMachineOpen()) return;
  // The listener is set before the start, so that the countdown has someone to tell.
  Hub().interfaceManager->OnSTOEventCallback(
      {.target = listener, .methodName = std::move(message)});
  Hub().interfaceManager->OnSTOEventStart();
}

void StopCountdown() {
  if (IsMachineOpen()) Hub().interfaceManager->OnSTOEventEnd();
}

}  // namespace client::legacy::BonusGame
