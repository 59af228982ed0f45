/*
 * Turns presses into calls of the game controller and keeps the count of auto spins. Pressed and
 * automatic spins both go through the controller's OnClickSpin, so one place decides what a spin
 * request does in the current state. How the buttons react is left to the extension.
 */
#include "slots/legacy/hub/button_controller.h"

#include "slots/host/slot_game_process.h"
#include "slots/legacy/host/slot_game_scene_hd.h"
#include "slots/legacy/hub/hub.h"

namespace client::legacy {

FIELDS(SlotGameControllerButtonExtension)
FIELDS(SlotGameControllerButton, gameController, extension)
METHODS(SlotGameControllerButton, SetBetPerLine, OnClickSpin, OnClickSkip, OnClickStop,
        OnClickAutoSpin, OnClickAutoStop)

namespace {
using ButtonHook = SlotGameControllerButtonExtension::Hook;
}

void SlotGameControllerButton::SetState(SlotGameState state, bool start) {
  if (extension) extension->SetState(state, start);
}

Routine SlotGameControllerButton::HideSkipButton() {
  if (TakesOver(extension, ButtonHook::HideSkipButton)) co_await extension->HideSkipButton();
}

void SlotGameControllerButton::HideBetEffect() {
  if (TakesOver(extension, ButtonHook::HideBetEffect)) return extension->HideBetEffect();
  // Unlike HideSkipButton, which then does nothing silently, a hook that the extension doesn't
  // take over leaves an error in the log.
  zqDebug::LogError("HideBetEffect");
}

void SlotGameControllerButton::OnRestoreMainInit() {
  if (TakesOver(extension, ButtonHook::OnRestoreMainInit)) return extension->OnRestoreMainInit();
  zqDebug::LogError("OnRestoreMainInit");
}

void SlotGameControllerButton::OnRestoreFreeGame() {
  if (TakesOver(extension, ButtonHook::OnRestoreFreeGame)) return extension->OnRestoreFreeGame();
  zqDebug::LogError("OnRestoreFreeGame");
}

void SlotGameControllerButton::OnRestoreBonusGame() {
  if (TakesOver(extension, ButtonHook::OnRestoreBonusGame)) return extension->OnRestoreBonusGame();
  zqDebug::LogError("OnRestoreBonusGame");
}

void SlotGameControllerButton::SetBetPerLine(int betPerLine) {
  SlotGameProcess& process = SlotGameProcess::Instance();
  // A refused amount returns before either copy of the bet is touched, so the money and the scene
  // don't drift apart.
  if (!process.IsValidVIPBetAmount(betPerLine)) return;
  gameController->money->betPerLine = betPerLine;
  if (Ref<SlotGameScene_HD> root = SlotGameScene_HD::Current()) root->SetBetPerLine(betPerLine);
}

void SlotGameControllerButton::OnClickSpin() { gameController->OnClickSpin(); }
void SlotGameControllerButton::OnClickSkip() { gameController->OnClickSkip(); }
void SlotGameControllerButton::OnClickStop() { gameController->SlotGameStop(); }

void SlotGameControllerButton::OnClickAutoSpin(int count) {
  AutoSpinCount = count;
  // Outside MainReady the count is only stored, and UpdateAutoSpin takes the first spin off it
  // later. In MainReady 10 becomes 9 and a spin starts now; -1 becomes -2, which is still without
  // end.
  if (count == 0 || !gameController->IsState(SlotGameState::MainReady)) return;
  --AutoSpinCount;
  gameController->OnClickSpin();
}

// A spin that can't be paid is asked for all the same: the flow refuses it and says why.
void SlotGameControllerButton::UpdateAutoSpin() {
  if (!IsAutoSpin()) return;
  // At 1 the count drops to 0 and the last spin is still asked for below. A negative count is left
  // alone.
  if (AutoSpinCount > 0 && gameController->money->IsBetPossible()) --AutoSpinCount;
  gameController->OnClickSpin();
}

}  // namespace client::legacy
