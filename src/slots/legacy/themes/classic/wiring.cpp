/*
 * Connects the extra parts of the classic machines to the reel flow: the multiplier display, the
 * hidden reels, the wheel and the cells that the bonus games need. ClassicFinder hands scene
 * objects to the reel event object, and ClassicWheelController registers itself there. A turn of
 * the wheel goes from OnStartRotate through EndRotate to EndWheel, which the rotator's EndAction
 * calls. The flag wheelRot marks a turn with anticipation and is shared by OnEventROT, EndRotate
 * and EndWheel.
 */
#include "slots/legacy/themes/classic/wiring.h"

#include "slots/legacy/bonus/wheel/rotator.h"
#include "slots/legacy/host/animator_director.h"
#include "slots/legacy/hub/hub.h"
#include "slots/legacy/reels/reel_event_standard.h"
#include "slots/legacy/reels/reel_manager.h"
#include "slots/legacy/themes/classic/hidden_reels.h"
#include "slots/legacy/themes/classic/scarab_bonus.h"
#include "slots/legacy/themes/classic/wheel_bonus.h"

namespace client::legacy {

FIELDS(ClassicMultipleValueController)
FIELDS(ClassicFinder, hiddenReelManager, multipleValueController)
FIELDS(ClassicWheelController, eventStandard, rotator, mainReelManager, stopTiming, rotEventTime)
METHODS(ClassicWheelController, GetDisplayReelSymbolIndex)

Ref<ReelManager> Classic::MainReels() { return &Hub().reelManager->Main(); }

void Classic::AskForCells(Grid<int>& displaySymbol) {
  displaySymbol.assign(kReels, std::vector<int>(kCells));
  // The cells come back by callback, not as a return value: the controller reads the main reels
  // and calls CallBackDisplayReelSymbol on the bonus games it finds. The string must match the
  // name listed under METHODS.
  if (Ref<SceneObject> reels = World::Current().Find("Game_Classic/ClassicWheelController"))
    reels->SendMessage("GetDisplayReelSymbolIndex");
}

Bytes Classic::WithCells(Bytes progress, const Grid<int>& displaySymbol) {
  // Goes reel by reel with one byte per cell, so a full table adds 3 x 9 = 27 bytes.
  for (const std::vector<int>& reel : displaySymbol)
    for (int code : reel) progress.push_back(static_cast<uint8_t>(code));
  return progress;
}

void ReelListening::TakeOver(Ref<ReelManager> reels, Ref<SceneObject> listener) {
  // Must come first: taking over the same set twice would otherwise store the temporary listener
  // as the original one.
  GiveBack();
  reels_ = reels;
  originalReelManagerListeners = std::exchange(reels->OnSendMessageTargets, {listener});
}

void ReelListening::GiveBack() {
  if (Ref<ReelManager> reels = std::exchange(reels_, {}))
    reels->OnSendMessageTargets = originalReelManagerListeners;
}

// --- the multiplier

void ClassicMultipleValueController::Init() { director = Hub().slotMachineAnimatorDirector; }

void ClassicMultipleValueController::OnStartValue(int multiplier) {
  StartRoutine(ShowValue(multiplier));
  zqDebug::Log(Format("OnStopValue ----------------- {0}", multiplier));
}

// By way of 0, so that the animator sees a change where two spins have the same multiplier.
Routine ClassicMultipleValueController::ShowValue(int multiplier) {
  director->SlotMachineSetInteger("Upper_award_effect", 0);
  co_await Seconds(0.1);
  co_await NextFrame();
  director->SlotMachineSetInteger("Upper_award_effect", multiplier);
}

// --- the finder

void ClassicFinder::SetHiddenReelManager() {
  if (!hiddenReelManager) hiddenReelManager = FindInScene<ClassicHiddenReelManager>();
  FindInScene<SlotMachineReelEventStandard>()->classicHiddenReelManager = hiddenReelManager;
  for (const auto& state : World::Current().FindComponents<ClassicMysteryWildState>())
    state->classicHiddenReelManager = hiddenReelManager;
  hiddenReelManager->Init();
}

void ClassicFinder::SetMultipleValueController() {
  if (!multipleValueController)
    multipleValueController = FindInScene<ClassicMultipleValueController>();
  // Init comes before the hand-over, so that director is set by the time the event object gets the
  // controller.
  multipleValueController->Init();
  FindInScene<SlotMachineReelEventStandard>()->classicMultipleValueController =
      multipleValueController;
}

// --- the wheel

void ClassicWheelController::OnCreated() {
  if (!eventStandard) eventStandard = FindInScene<SlotMachineReelEventStandard>();
  if (eventStandard) eventStandard->classicWheelController = this;
}

// Listens to this wheel only: the machine may have a bonus wheel too.
BaseWheelRotator& ClassicWheelController::Wheel() {
  if (!rotator) rotator = FindInScene<BaseWheelRotator>();
  // Subscribes once per enabled period. Disabling ends the subscription and OnDisabled clears the
  // flag, so the next call subscribes again. Without the flag, each call would add one more
  // EndWheel per stop.
  if (!std::exchange(isListening_, true))
    rotator->EndAction.AddUntilDisabled(this, &ClassicWheelController::EndWheel);
  return *rotator;
}

bool ClassicWheelController::IsRotatorRunning() { return Wheel().IsRunning; }

void ClassicWheelController::OnStartRotate() {
  // The check also finds the rotator by way of Wheel(), which the direct use of rotator below
  // relies on.
  if (IsRotatorRunning()) return;
  Hub().stateMachine->animator->SetBool("WheelRotate", true);
  rotator->StartRotate();
}

void ClassicWheelController::OnEventROT() {
  wheelRot = true;
  tempRotEventTime = rotEventTime;
}

void ClassicWheelController::SkipROT() {
  Hub().slotMachineAnimatorDirector->SlotMachineSetInteger("rot_show", 0);
  wheelRot = false;
}

Routine ClassicWheelController::EndRotate(int score) {
  co_await Seconds(stopTiming);
  // Asked only after the wait, as the wheel may have stopped in the meantime; then no stop is
  // requested.
  if (IsRotatorRunning()) {
    if (wheelRot) Hub().slotMachineAnimatorDirector->SlotMachineSetInteger("rot_show", 3);
    rotator->useSmoothStop = wheelRot;
    rotator->QuickStopRotation(score);
  }
  if (!wheelRot) co_return;
  co_await Seconds(tempRotEventTime);
  tempRotEventTime = 0;
}

void ClassicWheelController::EndWheel() {
  Hub().stateMachine->animator->SetBool("WheelRotate", false);
  Hub().sound->StopReelBgm();
  if (wheelRot) SkipROT();
}

void ClassicWheelController::GetDisplayReelSymbolIndex() {
  if (!mainReelManager) mainReelManager = Classic::MainReels();
  const Grid<int> cells = mainReelManager->GetDisplayReelSymbolIndex();
  if (auto game = FindInScene<ScarabBonusGameController>()) game->CallBackDisplayReelSymbol(cells);
  if (auto game = FindInScene<ClassicBonusGameController>()) game->CallBackDisplayReelSymbol(cells);
}

}  // namespace client::legacy
