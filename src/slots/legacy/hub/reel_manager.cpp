/*
 * Drives the main and the free reel set by sending them the messages named in sendMessage, and
 * hands what the reels report to the sound, the reel events and the controller. Spins, stops and
 * stop positions go to CurrentReelManager, which UseMainReel and UseFreeReel set, so one of these
 * has to run before the first spin.
 */
#include "slots/legacy/hub/reel_manager.h"

#include "slots/legacy/host/base_client.h"
#include "slots/legacy/hub/hub.h"
#include "slots/legacy/reels/reel_manager.h"

namespace client::legacy {

FIELDS(SlotGameReelManagerSendMessage, InitReelManager, SetPayLine, UseReelManager, SpinReelMessage,
       StopReelMessage, SetReelStopStripIndexMessage, SetReelStopSymbolIndexMessage, BreakReel)
FIELDS(SlotGameReelManagerBase, gameController, mainReelManager, freeReelManager, sendMessage)
METHODS(SlotGameReelManagerBase, OnStopReelSpin, OnStopEndReelSpin, OnStopReelSpinAll)

namespace {

// The object must exist, and a receiver is demanded: the names in sendMessage have to match what
// the reel object handles.
void TellReels(Ref<SceneObject> reels, std::string_view message, const Value& argument = {}) {
  reels->SendMessage(message, argument, kRequireReceiver);
}

// Where this is true the free set must be assigned: InitFreeReelManager, SetPayLine and
// UseMainReel send to it without testing for null, while the main set may be absent there.
bool HasFreeReels() { return !UseFunc(Flag::NO_FREE); }

}  // namespace

ReelManager& SlotGameReelManagerBase::Main() const {
  return *mainReelManager->GetComponent<ReelManager>();
}
ReelManager& SlotGameReelManagerBase::Free() const {
  return *freeReelManager->GetComponent<ReelManager>();
}
ReelManager& SlotGameReelManagerBase::Current() const {
  return *CurrentReelManager->GetComponent<ReelManager>();
}

void SlotGameReelManagerBase::InitMainReelManager(const InitReelManagerInfo& info) {
  if (mainReelManager) TellReels(mainReelManager, sendMessage.InitReelManager, info);
}

void SlotGameReelManagerBase::InitFreeReelManager(const InitReelManagerInfo& info) {
  if (HasFreeReels()) TellReels(freeReelManager, sendMessage.InitReelManager, info);
}

void SlotGameReelManagerBase::SetPayLine(const Grid<int>& payLines) {
  Value lines = CommonDataType::Array2D{payLines};
  if (mainReelManager) TellReels(mainReelManager, sendMessage.SetPayLine, lines);
  if (HasFreeReels()) TellReels(freeReelManager, sendMessage.SetPayLine, lines);
}

void SlotGameReelManagerBase::UseMainReel() {
  // Both sets are told, one true and the other false, so that the set left behind learns that it
  // is out of use.
  CurrentReelManager = mainReelManager;
  if (mainReelManager) TellReels(mainReelManager, sendMessage.UseReelManager, true);
  if (HasFreeReels()) TellReels(freeReelManager, sendMessage.UseReelManager, false);
}

void SlotGameReelManagerBase::UseFreeReel() {
  // On a machine without free reels nothing changes and the current set stays in use.
  if (!HasFreeReels()) return;
  CurrentReelManager = freeReelManager;
  if (mainReelManager) TellReels(mainReelManager, sendMessage.UseReelManager, false);
  if (freeReelManager) TellReels(freeReelManager, sendMessage.UseReelManager, true);
}

void SlotGameReelManagerBase::BreakReel() { TellReels(CurrentReelManager, sendMessage.BreakReel); }
void SlotGameReelManagerBase::SpinReel() {
  TellReels(CurrentReelManager, sendMessage.SpinReelMessage);
}
void SlotGameReelManagerBase::StopReel() {
  TellReels(CurrentReelManager, sendMessage.StopReelMessage);
}

void SlotGameReelManagerBase::SetReelStopStripIndex(const std::vector<int>& list) {
  // Nothing is sent for an empty list, and the player is not told, unlike with the symbols below.
  if (list.empty())
    return zqDebug::LogError("SlotGameReelManagerBase>SetReelStopStripIndex> list is null.");
  TellReels(CurrentReelManager, sendMessage.SetReelStopStripIndexMessage, list);
}

void SlotGameReelManagerBase::SetReelStopSymbolIndex(const Grid<int>& list) {
  if (list.empty()) {  // the reels would never stop
    zqDebug::LogError("SlotGameReelManagerBase>SetReelStopSymbolIndex> list is null.");
    return BaseClient::POPUP_ErrorParsingData();
  }
  // The receiver gets one argument holding two items, first the grid of symbols and then the
  // model, and has to unpack them in that order.
  CommonDataType::ObjectList argument{
      {CommonDataType::Array2D{list}, gameController->logic->model}};
  TellReels(CurrentReelManager, sendMessage.SetReelStopSymbolIndexMessage, argument);
}

void SlotGameReelManagerBase::OnStopReelSpin(int reelIndex) {
  gameController->sound->PlayReelStopSound(reelIndex);
  gameController->reelEvent->ShowReelEvent(gameController->Model(), reelIndex);
}

void SlotGameReelManagerBase::OnStopEndReelSpin(int reelIndex) {
  gameController->reelEvent->EndReelEvent(gameController->Model(), reelIndex);
}

void SlotGameReelManagerBase::OnStopReelSpinAll() {
  // The end events of the reels go out before the controller is told to stop, so the extension has
  // heard of the end by the time the game moves on.
  gameController->reelEvent->EndReelEventAll(gameController->Model());
  gameController->SlotGameStop();
}

}  // namespace client::legacy
