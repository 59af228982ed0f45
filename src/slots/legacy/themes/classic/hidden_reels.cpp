/*
 * Plays the mystery wild event on one of two hidden reels, from opening to closing. The award
 * state awaits WheelEventAward and the end state WheelEventEnd; both return at once when the event
 * value is 0. In between, the routines wait on flags that messages clear: the animations report to
 * the manager directly, while the hidden reel reports to its controller, which passes the stop on
 * to its parent. Init has to run first, and the value must stay until WheelEventEnd resets it.
 */
#include "slots/legacy/themes/classic/hidden_reels.h"

#include "slots/legacy/components/buttons/button_state.h"
#include "slots/legacy/components/display/sound_standard.h"
#include "slots/legacy/host/animator_director.h"
#include "slots/legacy/hub/hub.h"
#include "slots/legacy/reels/reel_manager.h"
#include "slots/legacy/themes/classic/wiring.h"

namespace client::legacy {

FIELDS(ClassicHiddenReelController)
METHODS(ClassicHiddenReelController, OnStopReelSpinAll)
FIELDS(ClassicHiddenReelManager, hiddenLowReelController, hiddenHighReelController, mainReelManager)
METHODS(ClassicHiddenReelManager, OnMysterySymbolEventValue, OnStopReelSpin, OnStopReelSpinAll,
        OnHiddenReelStopAll, OnMysteryWildShowEnter, OnMysteryWildHideEnter)
FIELDS(ClassicMysteryWildState)
FIELDS(SlotMachineStateClassicMysteryWildEventAward)
FIELDS(SlotMachineStateClassicMysteryWildEventEnd)

// --- one reel

void ClassicHiddenReelController::Init(Ref<ReelManager> mainReelManager,
                                       std::string_view reelName) {
  // The reel is a copy of the main one, placed and filled from objects in the scene. For "Low"
  // these are HiddenReelPosition and HiddenLowReelMultiple, and both must exist.
  World& world = World::Current();
  hiddenReelManager = Instantiate(mainReelManager, object);
  hiddenReelManager->object->name = Format("Hidden{0}ReelManager", reelName);
  hiddenReelManager->object->SetPosition(world.Find("HiddenReelPosition")->Position());

  // The design keeps the three symbols in a position.
  const Vec3 at = world.Find(Format("Hidden{0}ReelMultiple", reelName))->Position();
  // Even cells take the three codes in turn, odd cells keep their 20. A position of (30, 50, 80)
  // gives 30, 20, 50, 20, 80, 20, and then the same again.
  const std::array codes{at.x, at.y, at.z};
  for (size_t cell = 0; cell < reelStrips.size(); cell += 2)
    reelStrips[cell] = static_cast<int>(codes[cell / 2 % codes.size()]);
  hiddenReelManager->InitReelStrips({reelStrips}, 1, 1, mainReelManager->reelWidth,
                                    mainReelManager->symbolSpace, 0);
  // Lets this object hear the copy stop, which OnStopReelSpinAll then hands on to the manager.
  hiddenReelManager->OnSendMessageTargets.push_back(object);
  SetActive(false);
}

void ClassicHiddenReelController::SetActive(bool isShown) {
  hiddenReelManager->object->SetActive(isShown);
}

void ClassicHiddenReelController::SpinReel() { hiddenReelManager->SpinReel(); }

// Ignored unless the reel is winding up or moving, so a late skip can't stop it twice. A value of
// 3 selects symbol 30, which has to be on the strip.
void ClassicHiddenReelController::StopReel(int value) {
  ReelStripsSprite& reel = hiddenReelManager->Reel(0);
  if (!reel.IsWindingUp() && reel.reelState != ReelStripsSprite::UnitReelState::REEL_MOVE) return;
  reel.SelectReelClean();
  reel.SelectSymbolIndex(std::array{value * 10});
  // A skip calls this a second time; the new routine replaces the pending one, so two never work
  // on the same reel.
  stopping_.Stop();
  stopping_ = StartRoutine(hiddenReelManager->StopReel());
}

void ClassicHiddenReelController::RotOn() {
  ReelStripsSprite& reel = hiddenReelManager->Reel(0);
  reel.isAddSpeed = true;
  reel.addStopTime = 2;
}

// Resets the speed along with the flag and the extra time, so nothing of RotOn is left for the
// next event.
void ClassicHiddenReelController::RotOff() {
  ReelStripsSprite& reel = hiddenReelManager->Reel(0);
  reel.isAddSpeed = false;
  reel.addStopTime = 0;
  reel.movePerSecond = reel.maxSpeed;
}

void ClassicHiddenReelController::PlaySymbol() { hiddenReelManager->PlaySymbol(0, 0, 1); }
void ClassicHiddenReelController::StopSymbol() { hiddenReelManager->StopSymbol(0, 0); }

// --- the event

void ClassicHiddenReelManager::Init() {
  // A second run would copy the hidden reels again and register this object twice for the main
  // reels' messages.
  if (std::exchange(isSetUp_, true)) return;
  director = Hub().slotMachineAnimatorDirector;
  slotMachineGameButtonState = FindInScene<SlotMachineGameButtonState>();
  if (!mainReelManager) mainReelManager = Classic::MainReels();
  mainReelManager->OnSendMessageTargets.push_back(object);
  hiddenLowReelController->Init(mainReelManager, "Low");
  hiddenHighReelController->Init(mainReelManager, "High");
}

// The limit itself belongs to the high reel: 9 plays on the low one, 10 on the high one. The other
// reel is hidden.
void ClassicHiddenReelManager::SetHiddenReelManager(int value) {
  const bool isHigh = value >= checkMultipleLowMax;
  hiddenPlayingReelController = isHigh ? hiddenHighReelController : hiddenLowReelController;
  hiddenHighReelController->SetActive(isHigh);
  hiddenLowReelController->SetActive(!isHigh);
}

Routine ClassicHiddenReelManager::WheelEventAward() {
  if (!IsEventValue()) co_return;
  isMysteryEventPlaying = true;
  isHiddenReelEnd = false;
  SetHiddenReelManager(getEventValue);
  // The button shows stop but stays disabled until the reel spins, so the opening can't be
  // skipped.
  slotMachineGameButtonState->SetStop(true);
  slotMachineGameButtonState->OnSpinButtonEnable(false);
  co_await NextFrame();

  director->SlotMachineSetInteger("mystery_wheel_fever", 0);
  director->SlotMachineSetBool("mystery_wheel", true);
  // Cleared by OnMysteryWildShowEnter. If the animation never sends that message, the machine
  // stays in this state.
  isMysteryWildShow = true;
  co_await While([this] { return isMysteryWildShow; });

  hiddenPlayingReelController->SpinReel();
  co_await Seconds(0.5);
  hiddenPlayingReelController->RotOn();
  hiddenPlayingReelController->StopReel(getEventValue);
  // Must come before the watcher starts: CheckSpinSkip takes a disabled button for a press and
  // would skip at once.
  slotMachineGameButtonState->OnSpinButtonEnable(true);
  RoutineHandle watcher = StartRoutine(CheckSpinSkip());
  co_await Until([this] { return isHiddenReelEnd; });
  watcher.Stop();  // or the next press, whatever it is for, would stop the reel again

  director->SlotMachineSetInteger("mystery_wheel_fever", getEventValue);
  hiddenPlayingReelController->PlaySymbol();
  co_await NextFrame();
}

// A press switches the spin button off.
Routine ClassicHiddenReelManager::CheckSpinSkip() {
  // RotOff goes first, so the new stop routine starts without the extra two seconds.
  co_await While([this] { return slotMachineGameButtonState->buttonSpin->interactable; });
  hiddenPlayingReelController->RotOff();
  hiddenPlayingReelController->StopReel(getEventValue);
}

// Undoes the award step by step. The reel stays visible until OnMysteryWildHideEnter reports, and
// the value is reset only afterwards because the guard above depends on it.
Routine ClassicHiddenReelManager::WheelEventEnd() {
  if (!IsEventValue()) co_return;
  hiddenPlayingReelController->StopSymbol();
  hiddenPlayingReelController->RotOff();
  co_await NextFrame();
  director->SlotMachineSetBool("mystery_wheel", false);
  isMysteryWildHide = true;
  co_await While([this] { return isMysteryWildHide; });
  hiddenPlayingReelController->SetActive(false);
  ResetEventValue();
  isMysteryEventPlaying = false;
  co_await NextFrame();
}

// Picks the sound at the first stop of a main spin only: the count lets the first call through,
// and OnStopReelSpinAll sets it back to 0. Symbols 0 to 2 get the special sound; others leave it
// unchanged.
void ClassicHiddenReelManager::OnStopReelSpin() {
  constexpr int kLastWild = 2;
  if (isMysteryEventPlaying || reelMoveCount++ > 0) return;
  const int symbol = Hub().Result().DisplaySymbolInfo.at(1).at(0);
  if (symbol < 0 || symbol > kLastWild) return;
  // The sounds of the older flow have no one-shot type.
  if (auto sounds = FindInScene<SlotMachineGameSoundExtensionStandard>())
    sounds->SetOneShotReelStopSoundType(
        SlotGameSoundExtensionCommon::ReelStopSoundType::ReelStop_WildBoost);
}

// --- the states

Routine SlotMachineStateClassicMysteryWildEventAward::Enter(Ref<StateMachine> machine) {
  // Without an event value this finishes at once, and the machine simply moves on.
  co_await classicHiddenReelManager->WheelEventAward();
  machine->GoNext();
}

Routine SlotMachineStateClassicMysteryWildEventEnd::Enter(Ref<StateMachine> machine) {
  co_await classicHiddenReelManager->WheelEventEnd();
  machine->GoNext();
}

}  // namespace client::legacy
