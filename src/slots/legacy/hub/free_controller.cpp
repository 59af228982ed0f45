/*
 * Runs a series of free games: holds its counters, switches the reel set at entry and exit, and
 * lets an optional extension join in. StartFreeGame and StopFreeGame bracket a series, and the
 * steps between them store the new number first and then await the extension's hook, so the hook
 * finds the counter already up to date. Entry and exit work differently: there a redefined hook
 * runs instead of the built-in step.
 */
#include "slots/legacy/hub/free_controller.h"

#include "slots/legacy/hub/hub.h"

namespace client::legacy {

FIELDS(SlotGameControllerFreeExtension, freeController)
FIELDS(SlotGameControllerFreeBase, gameController, extension)

namespace {
using FreeHook = SlotGameControllerFreeExtension::Hook;
}

Routine SlotGameControllerFreeBase::StartFreeGame(int count) {
  // Started but not awaited, so a long hook for the count doesn't hold up the entry.
  StartRoutine(InitFreeGameCount(count));
  co_await FreeGameEnter();
}

Routine SlotGameControllerFreeBase::StopFreeGame() {
  // The exit comes before the reset, so that an extension's exit can still read the total score
  // and the multiplier.
  co_await FreeGameExit();
  InitFreeGame();
}

// WinCount is left alone and keeps the last award.
void SlotGameControllerFreeBase::InitFreeGame() {
  FreeGameCount = FreeGameMultiplier = 0;
  FreeGameTotalScore = 0;
}

Routine SlotGameControllerFreeBase::UpdateScatterEvent(float delayTime, int winFreeCount,
                                                       int totalFreeCount, bool isMain) {
  if (TakesOver(extension, FreeHook::UpdateScatterEvent))
    co_await extension->UpdateScatterEvent(delayTime, winFreeCount, totalFreeCount, isMain);
}

Routine SlotGameControllerFreeBase::InitFreeGameCount(int count) {
  FreeGameCount = count;
  if (TakesOver(extension, FreeHook::InitFreeGameCount))
    co_await extension->InitFreeGameCount(count);
}

Routine SlotGameControllerFreeBase::WinFreeGameCount(int count) {
  WinCount = count;
  if (TakesOver(extension, FreeHook::WinFreeGameCount)) co_await extension->WinFreeGameCount(count);
}

// The count is set, not reduced: the caller passes what is left.
Routine SlotGameControllerFreeBase::UpdateFreeGameCount(int count) {
  FreeGameCount = count;
  if (TakesOver(extension, FreeHook::UpdateFreeGameCount))
    co_await extension->UpdateFreeGameCount(count);
}

Routine SlotGameControllerFreeBase::UpdateFreeGameMultiplier(int multiplier) {
  FreeGameMultiplier = multiplier;
  if (TakesOver(extension, FreeHook::UpdateFreeGameMultiplier))
    co_await extension->UpdateFreeGameMultiplier(multiplier);
}

Routine SlotGameControllerFreeBase::FreeGameEnter() {
  if (TakesOver(extension, FreeHook::FreeGameEnter)) co_return co_await extension->FreeGameEnter();
  UseFreeReel();
}

Routine SlotGameControllerFreeBase::FreeGameExit() {
  if (TakesOver(extension, FreeHook::FreeGameExit)) co_return co_await extension->FreeGameExit();
  UseMainReel();
}

void SlotGameControllerFreeBase::SaveFreeGame(const Bytes& freeGameData) {
  if (TakesOver(extension, FreeHook::SaveFreeGame)) extension->SaveFreeGame(freeGameData);
}

void SlotGameControllerFreeBase::UseMainStrips() {
  if (TakesOver(extension, FreeHook::UseMainStrips)) extension->UseMainStrips();
}

void SlotGameControllerFreeBase::UseMainReel() { gameController->reelManager->UseMainReel(); }
void SlotGameControllerFreeBase::UseFreeReel() { gameController->reelManager->UseFreeReel(); }

}  // namespace client::legacy
