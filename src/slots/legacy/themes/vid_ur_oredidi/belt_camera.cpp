/*
 * Shows a column of five symbols through a small camera that covers part of a reel, and keeps the
 * column in step with the reel's cells. CreateChangingCamera sets the visible area and leaves the
 * camera off, and CreateSymbolList sets the starting heights, so switching on comes after them.
 * While the reel moves, the column first follows one cell as a whole; once that cell jumps to the
 * other end, each symbol follows its own cell. Symbols appear at their first downward step, or at
 * once when a spin is restored.
 */
#include "slots/legacy/themes/vid_ur_oredidi/belt_camera.h"

#include "engine/core/screen.h"

namespace client::legacy {

namespace {

using BeltCamera = VidUrOredidiTransitionCamera;

constexpr float cameraViewportWidth = 0.2f, cameraViewportStartY = 0.17f;
constexpr float cameraViewportHeight = 0.112f;  // of one row
constexpr float cameraSizeMax = 212;
constexpr float addUpPositionY = 50, addDownPositionY = 60;

// Above 1 on screens that are taller than the 9 by 16 of the design.
float ScreenTallness() {
  // 720 by 1280 gives 1, 1080 by 2400 gives 0.5625 / 0.45 = 1.25, and a 3 by 4 screen gives 0.75.
  const Vec2 size = Screen::Current().Size();
  return 0.5625f / (size.x / size.y);
}

Vec3 InColumnAt(float y) { return {0, y, 50}; }

}  // namespace

void CameraSymbolInfo::SetBeltType() {
  isFeverAnimation = changeSymbolView = false;
  cameraInSymbol->object->SetActive(false);
}

BeltCamera::VidUrOredidiTransitionCamera(Ref<Camera> camera, bool isFever, int symbol)
    : transformCamera(camera), isfeverSymbol(isFever) {
  SwitchOff();
  for (CameraSymbolInfo& entry : symbolList) {
    entry.cameraInSymbol = SymbolManagerSprite::Instance().CreateSymbol(symbol);
    // Hanging under the camera's object makes the symbols' local heights relative to the camera,
    // and moving it takes them along.
    entry.cameraInSymbol->SetParent(camera->object);
    entry.SetBeltType();
  }
}

// --- where it shows

int BeltCamera::GetViewportIndex(ReelDirection direction, int place) {
  return direction == ReelDirection::UP ? kBeltPlaces - 1 - place : place;
}

float BeltCamera::GetCameraViewportX(int reel) {
  static constexpr std::array kFromMiddle{-2.012f, -1.012f, 0.f, 1.012f, 2.012f};
  const float offset = reel >= 0 && reel < std::ssize(kFromMiddle) ? kFromMiddle[reel] : 0;
  // Wider screens pull the columns to the middle, taller ones leave them: at tallness 0.75 reel 4
  // starts at (2 + 2.012 * 0.75) * 0.2 = 0.70, at 1 or more at 0.80. A reel out of range gets the
  // middle column's 0.4.
  return (2 + offset * std::min(1.f, ScreenTallness())) * cameraViewportWidth;
}

float BeltCamera::GetViewPortY(ReelDirection direction, int place) {
  const bool isUp = direction == ReelDirection::UP;
  const int leftOut = GetViewportIndex(direction, place);
  const float y = cameraViewportStartY + (isUp ? cameraViewportHeight * leftOut : 0);
  // Only taller screens are corrected. At tallness 1.25 this is 0.125, so an upward belt that
  // leaves out one row starts at 0.282 * 1.125 = 0.317 instead of 0.282.
  const float correction = std::max(0.f, ScreenTallness() - 1) / 2;
  if (leftOut == 2) return y + correction * (isUp ? 0.1f : 0.33f);
  return leftOut == 1 ? y + y * correction : y;
}

float BeltCamera::SetCameraType(bool isFever, Camera& camera) {
  camera.depth = isFever ? 1 : 0;
  return isFever ? 400 : 0;
}

void BeltCamera::CreateChangingCamera(ReelDirection direction, int reel, int place, int value) {
  const auto rows = static_cast<float>(3 - GetViewportIndex(direction, place));
  Camera& camera = *transformCamera;
  camera.rect = {GetCameraViewportX(reel), GetViewPortY(direction, place), cameraViewportWidth,
                 cameraViewportHeight * rows};
  // Height and view size shrink together, so the symbols keep their scale: two rows give a height
  // of 0.224 and a size of 212 * 2 / 3 = 141.
  camera.orthographicSize = cameraSizeMax * rows / 3;
  const float distance = SetCameraType(isfeverSymbol, camera);
  // Each stands by itself, far from the machine, and sees only its own column.
  camera.object->SetLocalPosition({-((imageSymbolSize + 100) * reel + 1000), 0, -distance});
  // With no rows to show, the camera is not switched on and the follow step does nothing, as both
  // look at this flag.
  isVIew = rows > 0;
  fever = value;
  SwitchOff();
}

// --- its column

int BeltCamera::GetReelstriptSymbolNumber(ReelDirection direction) {
  return direction == ReelDirection::UP ? kSymbols - 1 : 0;
}

// Gives the start height of the lowest symbol; the others stand 136 apart above it. At place 0
// that is -562 going up, so the column starts below the camera's middle, and 212 going down, so it
// starts above.
float BeltCamera::GetCameraSymbolPosition(ReelDirection direction, int place) {
  if (direction == ReelDirection::UP)
    return -imageSymbolSize * (4 + (place + 1) / 2.f) + addUpPositionY;
  return imageSymbolSize * (2 - place / 2.f) - addDownPositionY;
}

float BeltCamera::GetAddCameraSymbolPositionY(ReelDirection direction, int place) {
  if (direction == ReelDirection::UP)
    return imageSymbolSize * (5 - (place + 1) / 2.f) - addUpPositionY;
  return imageSymbolSize * (2 - place / 2.f) + addDownPositionY;
}

void BeltCamera::CreateSymbolList(ReelDirection direction,
                                  const VidUrOredidiTransitionStickybelt& belts, int place) {
  // The whole column starts out on one cell, number 4 going up and 0 going down, and that cell's
  // present height is the base for the first step.
  const int followed = GetReelstriptSymbolNumber(direction);
  for (int i = 0; CameraSymbolInfo & entry : symbolList) {
    entry.SetCameraSymbolLocalPosition(
        InColumnAt(i++ * imageSymbolSize + GetCameraSymbolPosition(direction, place)));
    entry.addCameraSymbolPositionY = GetAddCameraSymbolPositionY(direction, place);
    entry.symbolMovedPosition = belts.beltList.at(followed).GetSymbolLocalPosition();
    entry.reelstripsSymbolNumber = followed;
    entry.symbolChange = false;
  }
  isFeverFade = false;
}

void BeltCamera::transformCameraActive(bool isActive) {
  if (isActive && isVIew) transformCamera->object->SetActive(true);
}

void BeltCamera::SetTypeCameraInSymbol() {
  for (CameraSymbolInfo& entry : symbolList) entry.SetBeltType();
}

void BeltCamera::Reset() {
  isVIew = isFeverFade = false;
  SwitchOff();
}

// --- following the reel

void BeltCamera::StickyBeltTransitionEvent(ReelDirection direction,
                                           const VidUrOredidiTransitionStickybelt& belts,
                                           const ReelStripsSprite& reel) {
  if (!isVIew) return;
  for (size_t i = 0; i < symbolList.size(); ++i) {
    CameraSymbolInfo& entry = symbolList[i];
    // The second test is no else: an entry whose cell has just come round is placed by its own
    // cell in the same step.
    if (!entry.symbolChange)
      UpdateWildSymbol(entry, belts.beltList[entry.GetReelStripsSymbolNumber()]);
    if (entry.symbolChange) SetSymbolTransition(direction, entry, belts.beltList.at(i), reel);
  }
}

void BeltCamera::UpdateWildSymbol(CameraSymbolInfo& entry, const StickyBelt& followed) {
  const float fallen = entry.symbolMovedPosition.y - followed.GetSymbolLocalPosition().y;
  // A step of more than one symbol means that the cell has wrapped. From 100 to 60 the symbol
  // drops 40 as well, while from -272 to 408 is a jump of 680 and ends the shared phase.
  entry.symbolChange = std::abs(fallen) > imageSymbolSize;
  if (entry.symbolChange) return;
  entry.SetCameraSymbolLocalPosition(InColumnAt(entry.GetCameraSymbolLocalPosition().y - fallen));
  entry.symbolMovedPosition = followed.GetSymbolLocalPosition();
  // A reel that travels up also goes down at first, as it winds up.
  if (fallen > 0 && !std::exchange(entry.changeSymbolView, true))
    UpdateSymbolEvent(*entry.cameraInSymbol);
}

void BeltCamera::SetSymbolTransition(ReelDirection direction, const CameraSymbolInfo& entry,
                                     const StickyBelt& own, const ReelStripsSprite& reel) {
  // Set afresh from the cell at each step, so the shift added below does not pile up.
  entry.SetCameraSymbolLocalPosition(
      InColumnAt(own.GetSymbolLocalPosition().y - entry.addCameraSymbolPositionY));
  const float duration = reel.stopTime + reel.addStopTime;
  if (reel.TotalMoveTime() == 0 || duration <= 0) return;
  // TotalMoveTime serves as a moment on the game clock here: the time since then, as a share of
  // the duration, goes into the curve. A result of 0.5 shifts the symbol by 25 times the
  // direction's value.
  const float part =
      reel.currentCurve((static_cast<float>(Clock::Game()) - reel.TotalMoveTime()) / duration);
  if (part > 0) entry.cameraInSymbol->AddPosY(50 * part * static_cast<float>(direction));
}

void BeltCamera::UpdateSymbolEvent(SymbolSprite& symbol) const {
  // The camera must be on before the first downward step. The caller has set changeSymbolView by
  // now, so later steps do not try to show the symbol again.
  if (!transformCamera->IsActive()) return;
  symbol.object->SetActive(true);
  if (!isfeverSymbol) return symbol.PlaySymbol(true, false);
  symbol.ChangeSymbol(kMultiplierSymbol, false, false, false);
  symbol.ShowEvent("multiplier", fever);
}

// Starts at most one fade per call, for the first symbol found newly past the belt; the rest wait
// for the next call. Falling back behind the belt arms a symbol again. With the belt at 0, a
// symbol at 250 is 50 beyond it going up and -50 going down.
void BeltCamera::FadeBelt(ReelDirection direction, const StickyBelt& belt) {
  namespace Parameters = VidUrOredidiTransitionAnimatorController;
  const bool isUp = direction == ReelDirection::UP;
  for (CameraSymbolInfo& entry : symbolList) {
    const float above = entry.cameraInSymbol->GetPosition().y - 200 - belt.GetBeltPosition().y;
    const float beyond = isUp ? above : -above;
    if (beyond < 0) entry.isFeverAnimation = false;
    if (beyond <= 0 || std::exchange(entry.isFeverAnimation, true)) continue;
    return isUp ? Parameters::ChangeFeverUpAnimation(*belt.beltObject, belt.state.fever)
                : Parameters::ChangeFeverDownAnimation(*belt.beltObject, belt.state.fever);
  }
}

void BeltCamera::RestoreStickyBeltTransitionEvent() {
  // Run this after CreateSymbolList, which clears symbolChange, and with the camera on, or the
  // symbols stay hidden. Setting both flags skips the shared phase.
  for (CameraSymbolInfo& entry : symbolList) {
    entry.changeSymbolView = entry.symbolChange = true;
    UpdateSymbolEvent(*entry.cameraInSymbol);
  }
}

}  // namespace client::legacy
