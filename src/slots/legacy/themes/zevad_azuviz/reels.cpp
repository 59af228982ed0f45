/*
 * Runs the reel set of the bonus by forwarding to a ReelManager and its reels. The init takes the
 * free reel strips from the hub's model, builds the reels from them and hides them; one state
 * class calls it on entering and the other on exit. Later, ChangeReelStrips moves the kept strips
 * into a game type's symbol range, and ReelChange sets the cells from the strips. Stopping is a
 * routine that waits for each reel's due time, and ReelSpinBreak cuts those waits short through
 * isBreak.
 */
#include "slots/legacy/themes/zevad_azuviz/reels.h"

#include "slots/legacy/components/buttons/button_state.h"
#include "slots/legacy/hub/hub.h"

namespace client::legacy {

FIELDS(ZevadAzuvizReelManager)
FIELDS(SlotMachineStateZevadAzuvizInit)
FIELDS(ZevadAzuvizCreateSymbolManager)

Grid<int> ZevadAzuvizReelManager::InColor(Grid<int> symbols, int colorValue) {
  // An unknown game type leaves the symbols as they came. Otherwise symbol 4 becomes 104 for type
  // 0 and 304 for type 2.
  if (colorValue < 0 || colorValue > 2) return symbols;
  for (std::vector<int>& reel : symbols)
    for (int& symbol : reel) symbol += (colorValue + 1) * 100;
  return symbols;
}

void ZevadAzuvizReelManager::ZevadAzuvizReelManagerInit() {
  reelStrip = Hub().Model().gameInitInfo->FreeReelStrips;
  // Makes the outer size exactly three, so that ChangeReelStrips can index it by reel; missing
  // strips become empty ones.
  reelStrip.resize(kSize);
  ReelManager& reels = *reelManager;
  reels.reelPosition = {};
  reels.reelWidth = 146.5f;
  reels.stopTimeGab.assign(kSize, 0.5f);
  for (const auto& reel : reels.reelStripsList) reel->maxSpeed = 600;
  reels.InitReelStrips(reelStrip, kSize, kSize, reels.reelWidth, reels.symbolSpace,
                       SymbolManagerSprite::Instance().GetSymbolSize(100));
  ReelStripListSetActive(false);
}

Grid<int> ZevadAzuvizReelManager::ChangeReelStrips(int colorValue) {
  // InColor works on a copy, so reelStrip keeps the plain numbers and a second change of type does
  // not add to the first.
  const Grid<int> strips = InColor(reelStrip, colorValue);
  for (int i = 0; i < kSize; ++i) reelManager->Reel(i).reelStrips = strips[i];
  return strips;
}

void ZevadAzuvizReelManager::ReelChange() {
  for (const auto& reel : reelManager->reelStripsList)
    for (int position = 0; ReelSprite & cell : reel->CurrentReel()) {
      cell.ChangeReel(position, reel->GetStripValue(position));
      ++position;
    }
}

void ZevadAzuvizReelManager::ReelStripListSetActive(bool isActive) {
  for (const auto& reel : reelManager->reelStripsList) reel->object->SetActive(isActive);
}

void ZevadAzuvizReelManager::ReelSelectSymbol(const Grid<int>& symbolIndexArray) {
  for (int i = 0; i < kSize; ++i) {
    reelManager->Reel(i).SelectReelClean();
    reelManager->Reel(i).SelectSymbolIndex(symbolIndexArray.at(i));
  }
}

Routine ZevadAzuvizReelManager::DelayStopReel(std::vector<float> baseDelayTime) {
  co_await Until([this] { return reelManager->IsRunAll(); });
  SetStop(true);
  for (int i = 0; i < kSize; ++i) {
    // Taken only once the reel before has stopped, so the delays add up: at 0.5 each and no extra
    // time, the reels stop about 0.5, 1.0 and 1.5 seconds after all of them run.
    const double due = Clock::Game() + baseDelayTime.at(i) + reelManager->Reel(i).addStopTime;
    co_await Until([&] { return reelManager->isBreak || Clock::Game() >= due; });
    reelManager->Reel(i).StopReelGame();
    // After a break the reels still stop in order, a twentieth of a second apart.
    if (reelManager->isBreak) co_await Seconds(0.05);
  }
}

void ZevadAzuvizReelManager::ReelSpinBreak() {
  reelManager->isBreak = true;
  for (const auto& reel : reelManager->reelStripsList) {
    reel->addStopTime = 0;
    reel->stopNow = true;
  }
}

void ZevadAzuvizReelManager::SetStop(bool active) {
  buttonState->SetStop(active);
  buttonState->OnSpinButtonEnable(active);
}

void ZevadAzuvizReelManager::SetSkip(bool active) {
  buttonState->SetSkip(active);
  buttonState->OnSpinButtonEnable(active);
}

Routine SlotMachineStateZevadAzuvizInit::Enter(Ref<StateMachine> machine) {
  FindInScene<ZevadAzuvizReelManager>()->ZevadAzuvizReelManagerInit();
  co_return machine->GoNext();
}

Routine ZevadAzuvizCreateSymbolManager::Exit(Ref<SlotGameStateBase>) {
  co_return FindInScene<ZevadAzuvizReelManager>()->ZevadAzuvizReelManagerInit();
}

}  // namespace client::legacy
