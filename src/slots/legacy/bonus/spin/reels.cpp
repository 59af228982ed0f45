#include "slots/legacy/bonus/spin/reels.h"

#include "engine/animation/tween.h"
#include "slots/legacy/bonus/drag_button.h"
#include "slots/legacy/bonus/spin/controller.h"
#include "slots/legacy/bonus/spin/look.h"
#include "slots/legacy/bonus/spin/sounds.h"
#include "zqlibs/text/strings.h"

namespace client::legacy {

FIELDS(SpinBonusGameRotater, rotateManager, number, rotationDirection, useReelStartPosition,
       dimensions, upEaseType, moveEaseType, downEaseType, upRotation, upTime, stopRotation,
       stopTime, stopDelay, defaultRotation)
FIELDS(SphereRotater, uvTarget, uvDefaultRotation, startPosition)
FIELDS(RotationPoints, twoSeven, oneSeven, threeBar, twoBar, oneBar, cherry)
FIELDS(SpinBonusGameRotateManager, rotater, dragButton, verticalPoint, spherePoint, moveTime)

// --- a drum -------------------------------------------------------------------------------------

float& SpinBonusGameRotater::AxisOf(Vec3& angles) const {
  return rotationDirection == "x" ? angles.x : rotationDirection == "y" ? angles.y : angles.z;
}

Routine SpinBonusGameRotater::Turn(float from, float to, float seconds, Ease ease) {
  co_await Tween::Value(this, from, to, seconds, [this](float angle) {
    Vec3 angles = object->LocalAngles();
    AxisOf(angles) = angle;
    object->SetLocalAngles(angles);
  }).SetEase(ease);
}

Routine SpinBonusGameRotater::StartRotate(float moveTime) {
  if (std::exchange(IsRunning, true)) co_return;
  Vec3 angles = object->LocalAngles();
  const float start = std::fmod(AxisOf(angles), 360.f), stop = moveRotation + defaultRotation;
  co_await Turn(start, start - upRotation, upTime, upEaseType);
  co_await Turn(start - upRotation, stop + stopRotation, moveTime, moveEaseType);
  co_await Turn(stop + stopRotation, stop, stopTime, downEaseType);
  IsRunning = false;
  co_await Seconds(stopDelay);
  co_await NextFrame();
  ReportStop();
}

bool SpinBonusGameRotater::ReportStop() {
  if (rotateManager)
    rotateManager->OnCompleteCallback(number, object->LocalAngles());
  else
    zqDebug::LogError("OnComplete target is null.");
  return static_cast<bool>(rotateManager);
}

void SpinBonusGameRotater::SetReelStartPosition(float value) {
  if (useReelStartPosition) object->SetLocalAngles({0, 270, value});
}

void SphereRotater::SetOffset(float offset) {
  uvTarget->GetComponent<Renderer>()->GetMaterial()->mainTextureOffset = {offset, 0};
}

Routine SphereRotater::StartRotate(float moveTime) {
  if (std::exchange(IsRunning, true)) co_return;
  auto scroll = [this](float offset) { SetOffset(offset); };
  const float woundBack = startPosition - upRotation, stop = moveRotation + uvDefaultRotation;
  co_await Tween::Value(this, startPosition, woundBack, upTime, scroll).SetEase(upEaseType);
  co_await Tween::Value(this, woundBack, stop, moveTime, scroll).SetEase(moveEaseType);
  IsRunning = false;
  co_await Seconds(stopTime + stopDelay);
  co_await NextFrame();
  if (!ReportStop()) co_return;
  zqDebug::Log(
      Format("startPosition: {0} defRotate: {1} {2}", startPosition, defaultRotation, stop));
  SetOffset(startPosition = stop - defaultRotation);
}

void SphereRotater::SetReelStartPosition(float value) {
  if (!useReelStartPosition) return;
  SetOffset(startPosition = value);
  uvDefaultRotation = defaultRotation;
}

// --- where the reels stop -----------------------------------------------------------------------

float SpinBonusGameRotateManager::ConvertSymbolToRotation(int value) const {
  const bool isVertical = GetComponent<SpinBonusGameUIManager>()->IsVertical();
  if (value < 0 || value >= SpinBonus::None) return isVertical ? 0 : kBetweenSphereSymbols;
  const RotationPoints& at = isVertical ? verticalPoint : spherePoint;
  return std::array{at.twoSeven, at.oneSeven, at.threeBar, at.twoBar, at.oneBar, at.cherry}[value];
}

void SpinBonusGameRotateManager::SetAllReelRandomStartPosition(int uiStyle) {
  for (const Ref<SpinBonusGameRotater>& reel : rotater) {
    if (uiStyle == 0)
      reel->SetReelStartPosition(ConvertSymbolToRotation(RandomInt(0, SpinBonus::None)));
    if (uiStyle == 1) reel->SetReelStartPosition(kBetweenSphereSymbols);
  }
}

void SpinBonusGameRotateManager::SetAllReelStartPosition(const Symbols& shown) {
  for (size_t reel = 0; reel < shown.size(); ++reel)
    rotater.at(reel)->SetReelStartPosition(ConvertSymbolToRotation(shown[reel]));
}

void SpinBonusGameRotateManager::SetRotate(int winSymbolType, std::optional<Symbols> saved) {
  if (winSymbolType == SpinBonus::None)
    currentSymbols = saved ? *saved : GetFailReel();
  else if (winSymbolType >= 0 && winSymbolType < SpinBonus::None)
    currentSymbols.fill(winSymbolType);
  else
    zqDebug::LogError("Symbol Type and Value is not match!");
  zqDebug::Log("SetRotate CurrentSymbols " + ArrayExtensions::ToString(currentSymbols, " "));
  for (size_t reel = 0; reel < currentSymbols.size(); ++reel)
    rotater.at(reel)->moveRotation = ConvertSymbolToRotation(currentSymbols[reel]);
  symbols = currentSymbols;
}

// The list has each symbol only twice, and each reel draws from a third of its own.
auto SpinBonusGameRotateManager::GetFailReel() -> Symbols {
  auto& list = randomArrayForSymbol;
  for (int k = static_cast<int>(list.size()) - 1; k > 0; --k)
    std::swap(list[k], list[RandomInt(0, k + 1)]);
  return {list[RandomInt(0, 3)], list[RandomInt(4, 7)], list[RandomInt(8, 11)]};
}

// --- levers -------------------------------------------------------------------------------------

void SpinBonusGameRotateManager::OnCreated() {
  for (const Ref<DragButton>& lever : dragButton)
    if (!lever->sendMessageTarget) lever->sendMessageTarget = object;
}

void SpinBonusGameRotateManager::SetRotateReady() {
  rotaterStopAll = false;
  rotateReady.fill(true);
}

void SpinBonusGameRotateManager::SetAllTouchButton() {
  rotateReady.fill(true);
  for (const Ref<DragButton>& lever : dragButton) lever->SetActive(true);
}

void SpinBonusGameRotateManager::SetTouchButton(int index, bool active) {
  zqDebug::Log(Format("rotateReady[index] = active;  {0}", active));
  rotateReady.at(index) = active;
  dragButton.at(index)->SetActive(active);
}

bool SpinBonusGameRotateManager::CanStart(int index) const {
  return index >= 0 && index < SpinBonus::kReels && rotateReady[index] &&
         !rotater.at(index)->IsRunning;
}

void SpinBonusGameRotateManager::StartRotater(int index) {
  if (!CanStart(index)) return;
  zqDebug::Log(Format("rotater[index].StartRotate( .... {0}", index));
  rotateReady[index] = false;
  GetComponent<SpinBonusGameUIManager>()->mainObjects.QuestionSetActive(index, false);
  const float time = moveTime.at(ReelStartCount++);
  StartRoutine(rotater[index]->StartRotate(time));
  StartRoutine(GetComponent<SpinBonusGameSoundManager>()->PlaySoundReel(index, time));
  dragButton.at(index)->SetActive(false);
}

// --- stops --------------------------------------------------------------------------------------

void SpinBonusGameRotateManager::OnCompleteCallback(int number, Vec3 rotation) {
  ++ReelEndCount;
  zqDebug::Log(Format("reel {0} stops at {1}, {2}, {3}; ReelEndCount {4}", number, rotation.x,
                      rotation.y, rotation.z, ReelEndCount));
  if (ReelCount == ReelEndCount && ReelCount < SpinBonus::kReels)
    GetComponent<SpinBonusGameController>()->SetSTO(true);
  RotateStopCountCheck(ReelEndCount);
}

void SpinBonusGameRotateManager::RotateStopCountCheck(int rotateStopCount) {
  if (rotateStopCount != SpinBonus::kReels) return;
  ReelEndCount = 0;
  rotaterStopAll = true;
  zqDebug::Log(Format("rotate Count {0} all finished", rotateStopCount));
}

Routine SpinBonusGameRotateManager::CheckReelEnd() {
  co_await Until([this] { return rotaterStopAll; });
  rotaterStopAll = false;
  ReelCount = ReelStartCount = 0;
}

}  // namespace client::legacy
