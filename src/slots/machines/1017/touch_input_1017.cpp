/*
 * Turns each frame's input into events for touches, moves and pinches. OnFrame picks one of two
 * readers by device type: real touches on mobile, elsewhere a mouse that stands in for a finger.
 * Both compare the frame with state kept from the one before, and only the mobile reader reports
 * mode changes.
 */
#include "slots/machines/1017/touch_input_1017.h"

#include "engine/ui/event_system.h"
#include "slots/framework/foundation/file_io.h"

namespace slots::s1017 {

FIELDS(TouchInput1017, onMultiTouchMove, onSingleTouchMove, onTouchModeChanged, onTouchBegin,
       onTouchEnd)

bool TouchInput1017::IsPointerOverUIObject(Vec2 position) {
  return EventSystem::Current() && IsOverUI(position);
}

void TouchInput1017::OnFrame() {
  using SlotGame::Device;
  std::span<const Touch> touches = Input::Current().Touches();
  if (Device::GetDeviceType() == Device::DeviceType::Mobile) return ReadTouchFromMobile(touches);
  // The engine reports a mouse as its first touch, and has no wheel.
  ReadTouchFromDesktop({.position = Input::Current().PointerPosition(),
                        .wentDown = IsTouchOrMouseDown(),
                        .wentUp = !touches.empty() && touches[0].phase == TouchPhase::Ended});
}

void TouchInput1017::ReadTouchFromMobile(std::span<const Touch> touches) {
  using enum TouchMode;
  TouchMode mode = touches.empty() ? None : touches.size() == 1 ? Single : Multi;
  // Only the first finger is tested. The frame is dropped with modeBefore_ untouched, so a touch
  // that slides onto a control still gets its end when it lifts.
  if (mode != None && IsPointerOverUIObject(touches[0].position)) return;

  if (TouchMode before = std::exchange(modeBefore_, mode); mode != before) {
    if (before == None) onTouchBegin();
    if (mode == None) onTouchEnd();
    onTouchModeChanged(mode);
  }
  if (mode == Single) onSingleTouchMove(touches[0].delta);
  if (mode == Multi) {
    Vec2 gap = touches[0].position - touches[1].position;
    // Undoes this frame's movement. Fingers at x 100 and 300 that moved by -10 and 10 were 180
    // apart and are now 200, which reports 20.
    Vec2 gapBefore = gap - (touches[0].delta - touches[1].delta);
    onMultiTouchMove(touches[0].position, touches[1].position, gap.Length() - gapBefore.Length());
  }
}

void TouchInput1017::ReadTouchFromDesktop(const Mouse& mouse) {
  constexpr float kPinchPerScroll = 60;
  if (mouse.wentDown) {
    if (IsPointerOverUIObject(mouse.position)) return;
    mouseAsTouch_.Setup();
    onTouchBegin();
    // Taken at the press, so the first delta is zero and not a jump from an older position.
    mousePositionBefore_ = mouse.position;
  }
  if (mouseAsTouch_.InUse) {
    Vec2 delta = mouse.position - std::exchange(mousePositionBefore_, mouse.position);
    mouseAsTouch_.UpdateValue(mouseAsTouch_.fingerId, mouse.position, delta);
    onSingleTouchMove(delta);
  }
  if (mouse.wentUp) {
    mouseAsTouch_.Clear();
    onTouchEnd();
  }
  if (mouse.scroll != 0) {
    wheelAsTouch_.Setup();
    onMultiTouchMove(Vec2(), Vec2(), mouse.scroll * kPinchPerScroll);
  } else if (wheelAsTouch_.InUse) {
    // A wheel has no release, so the first frame without scroll counts as its end.
    wheelAsTouch_.Clear();
    onTouchEnd();
  }
}

}  // namespace slots::s1017
