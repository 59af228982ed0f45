/*
 * Turns the first touch of each frame into press messages for scene objects with colliders. A
 * press starts when a touch begins over an object that no popup or busy indicator covers. That
 * object is kept in `target`, and later frames compare what lies under the finger with it. The
 * message that ends a press goes out after `target` has been emptied, so the rest of the same
 * touch does nothing.
 */
#include "app/ui/touch_buttons.h"

#include "app/hub/managers.h"
#include "app/popups/loading.h"
#include "app/popups/popup.h"
#include "engine/ui/collider.h"
#include "engine/ui/event_system.h"
#include "engine/ui/input.h"

namespace client {

FIELDS(ButtonTouch, tabTime)
FIELDS(ButtonTouchTab, moveLength)

namespace {

// The camera's culling mask limits the ray, so an object on a layer this camera doesn't draw can't
// be pressed through it. Null where the ray meets nothing.
Ref<SceneObject> HitBy(const Camera& camera, Vec2 touch) {
  const RayHit hit = Raycast(camera.ScreenRay(touch), camera.cullingMask);
  return hit ? hit.collider->object : nullptr;
}

// What a popup or the busy indicator covers can't be pressed. Other canvases may lie over a button.
bool IsCovered(Vec2 touch) {
  const Ref<SceneObject> top = TopmostAt(touch);
  return top &&
         (top->IsUnder(*Managers::Popup().object) || top->IsUnder(*Managers::Indicator().object));
}

void Send(const Ref<SceneObject>& to, std::string_view message) {
  if (to) to->SendMessage(message);
}

}  // namespace

void ButtonTouch::OnStarted() {
  ignoreLayerMask = Layers::Mask("Ignore Raycast");
  currentCamera = GetComponent<Camera>();
}

void ButtonTouch::OnFrame() {
  const std::span<const Touch> touches = Input::Current().Touches();
  if (touches.empty()) return;
  const Touch touch = touches[0];
  // Comes before any phase is looked at, so a blocked touch neither starts a press nor adds
  // resting time.
  if (Raycast(currentCamera->ScreenRay(touch.position), ignoreLayerMask)) return;
  const Ref<SceneObject> hit = HitBy(*currentCamera, touch.position);

  if (touch.phase == TouchPhase::Began) {
    if (!hit || IsCovered(touch.position)) return;
    currentTime = 0;
    target = hit;
    return Send(target, "OnMouseDownAction");
  }
  if (!target) return;
  const bool isOn = hit == target;
  switch (touch.phase) {
    case TouchPhase::Moved:
      if (!isOn) Send(std::exchange(target, {}), "OnMouseExitAction");
      break;
    case TouchPhase::Stationary:
      if (isOn) currentTime += Clock::Delta();
      // Only frames at rest on the target add time. With `tabTime` 0.5 and frames of 0.2 seconds,
      // the sums are 0.2, 0.4 and 0.6, so the third resting frame sends the long press.
      if (hit && currentTime > tabTime) {
        const Ref<SceneObject> held = std::exchange(target, {});
        Send(held, "OnMouseTab");
        Send(held, "OnMouseExitAction");
      }
      break;
    case TouchPhase::Ended:
      Send(std::exchange(target, {}), isOn ? "OnMouseUpAsButtonAction" : "OnMouseExitAction");
      break;
    default: break;  // a cancelled touch leaves the target to the next one
  }
}

void ButtonTouchTab::OnStarted() { currentCamera = GetComponent<Camera>(); }

void ButtonTouchTab::OnFrame() {
  const std::span<const Touch> touches = Input::Current().Touches();
  if (touches.empty()) return;
  const Touch touch = touches[0];
  if (touch.phase == TouchPhase::Began) {
    const Ref<SceneObject> hit = HitBy(*currentCamera, touch.position);
    if (!hit || IsCovered(touch.position)) return;
    target = hit;
    beginPos = touch.position;
    Send(target, "OnMouseDownAction");
  } else if (target && (touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Cancelled)) {
    // Both tests must hold. With `moveLength` 5, an end 3 right and 4 up of the start is exactly 5
    // away and no tap; 2 right and 4 up, about 4.5, is one.
    const bool isTap = HitBy(*currentCamera, touch.position) == target &&
                       (touch.position - beginPos).Length() < moveLength;
    Send(std::exchange(target, {}), isTap ? "OnMouseUpAsButtonAction" : "OnMouseExitAction");
  }
}

}  // namespace client
