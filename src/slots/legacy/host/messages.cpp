/*
 * Passes on what animations and bonus games call by name to the hub, the five-of-kinds feature,
 * the interface's object or the free-game controllers. The receivers keep references but no game
 * state of their own.
 */
#include "slots/legacy/host/messages.h"

#include "slots/legacy/components/features/five_of_kinds.h"
#include "slots/legacy/components/features/free_standard.h"
#include "slots/legacy/hub/hub.h"

namespace client::legacy {

FIELDS(SlotGameSendMessageGate, slotGameFiveOfKinds)
METHODS(SlotGameSendMessageGate, OnEndFiveOfKinds)
FIELDS(SlotGameControllerMessage, gameController)
METHODS(SlotGameControllerMessage, OnBonusGameSelected, OnBonusGameTotalScore,
        OnFreeResultBonusGameEnd, OnBonusAutoPlay, OnBonusGameAddScore, OnStopScoring)

void SlotGameSendMessageGate::OnEndFiveOfKinds() {
  if (slotGameFiveOfKinds) slotGameFiveOfKinds->OnAnimationEnd();
}

// A reference that is already set is kept; otherwise the controller on the same object is taken.
// The handlers use it unchecked, so one of the two must be there.
void SlotGameControllerMessage::OnStarted() {
  if (!gameController) gameController = GetComponent<SlotGameController>();
}

void SlotGameControllerMessage::OnBonusGameSelected(int id) {
  zqDebug::Log(Format("BonusGame is selected to {0}", id));
  gameController->interfaceManager->object->SendMessage("OnSelectBonusGame", id);
}

// The total is not handed on: the interface's object learns that a result is due, without the
// amount.
void SlotGameControllerMessage::OnBonusGameTotalScore(int64_t) {
  gameController->interfaceManager->object->SendMessage("OnResultBonusGame");
}

// The free-game controllers of both flows wait for it.
void SlotGameControllerMessage::OnFreeResultBonusGameEnd() {
  if (auto older = FindInScene<SlotGameControllerFreeStandard>())
    older->FreeResultBonusCallBack = true;
  if (auto newer = FindInScene<SlotMachineGameControllerFreeStandard>())
    newer->FreeResultBonusCallBack = true;
}

void SlotGameControllerMessage::OnBonusAutoPlay() {
  gameController->bonusGameController->StartAutoPlay();
}
void SlotGameControllerMessage::OnBonusGameAddScore(int total) {
  gameController->OnAddScore({Value(), "", total, true});
}
void SlotGameControllerMessage::OnStopScoring() { gameController->OnAddScoreDone(); }

}  // namespace client::legacy
