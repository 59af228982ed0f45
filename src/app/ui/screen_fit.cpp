/*
 * Adapts cameras, canvas scalers, colliders and panels to screens that are not 9:16. The camera
 * components act only when Narrowness is below 1, and the collider uses its inverse through
 * ScreenRatio. UIKeepInRect notes a change of rectangle and acts on it in OnFrame.
 * LayoutElementTextMax answers the layout's questions, and HorizontalLayoutWidth polls an animator
 * until the opening clip is over.
 */
#include "app/ui/screen_fit.h"

#include "app/base/log.h"
#include "app/device/platform.h"
#include "app/device/publisher.h"
#include "app/hub/managers.h"
#include "engine/animation/animator.h"
#include "engine/core/screen.h"
#include "engine/ui/camera.h"
#include "engine/ui/canvas.h"
#include "engine/ui/collider.h"

namespace client {

FIELDS(CameraResolution, IsMoveYPosition, MoveDirect)
FIELDS(CameraResolution_fov, GameID, IsMoveYPosition, IsMoveZPosition)
FIELDS(CanvasScalerMatch)
FIELDS(ResizeIPhoneX, recttrans, IphoneSize)
METHODS(ResizeIPhoneX, SetResizeIPhoneX)
FIELDS(ApplyCanvasRatioBoxCollider)
FIELDS(ApplyCanvasRatioObject)
FIELDS(UIKeepInRect, rect, target)
METHODS(UIKeepInRect, UpdateUI)
FIELDS(LayoutElementTextMax, maxHeight, maxWidth, useMaxWidth, useMaxHeight)
FIELDS(HorizontalLayoutWidth, Ani)

namespace {

// The screen's proportion as a share of 9:16: below 1 on narrower ones.
float Narrowness() {
  const Vec2 screen = Screen::Current().Size();
  // 1080 x 2400 gives 0.45 / 0.5625 = 0.8.
  return screen.x / screen.y / (9.f / 16);
}

}  // namespace

// --- cameras ------------------------------------------------------------------------------------

void CameraResolution::OnCreated() {
  const float narrowness = Narrowness();
  if (narrowness >= 1) return;
  const Ref<Camera> camera = GetComponent<Camera>();
  const float before = camera->orthographicSize;
  // The orthographic size is half the visible height, so dividing it keeps the visible width: at
  // 0.8, 5 becomes 6.25.
  camera->orthographicSize = before / narrowness;
  if (!IsMoveYPosition) return;
  // Negative here: 5 - 6.25 = -1.25. With DR_UP the camera sinks by that much and its upper edge
  // stays in place; with DR_DOWN the lower edge does.
  const float grown = before - camera->orthographicSize;
  const float up = MoveDirect == CAMERA_MOVE_DIRECT::DR_UP ? grown : -grown;
  object->SetLocalPosition(object->LocalPosition() + Vec3(0, up));
}

void CameraResolution_fov::OnCreated() {
  const float narrowness = Narrowness();
  if (narrowness >= 1) return;
  const Ref<Camera> camera = GetComponent<Camera>();
  const float missing = 1 - narrowness, half = missing / 2;
  Rect view = camera->rect;
  Vec3 at = object->LocalPosition();
  view.x = 0;
  view.width = 1;
  view.height += narrowness;
  // The cases change the copies view and at, which are written back after the switch; fieldOfView
  // is changed directly. The two IsMove flags count only in the default case.
  switch (GameID) {
    case 36:
    case 37:
    case 39:
    case 42:
    case 44:
    case 51:
    case 2321:
      view = {0, 0, 1, 1};
      camera->fieldOfView *= 1 + missing;
      break;
    case 3:
    case 7:
    case 21:
    case 47:
      view.height = 0.5f;
      view.y -= missing / 4 - (GameID == 3 ? 0.03f : 0);
      camera->fieldOfView *= 1 + missing;
      break;
    case 10:
    case 11:
    case 12:
    case 13:
      view.y += half * view.y - 0.1f;
      at.y += half * at.y;
      at.z += narrowness * at.z;
      break;
    case 14: view.y += half * view.y - 0.1f; break;
    case 15:
      view.y += half * view.y - 0.1f;
      at.y += half * view.height;
      break;
    case 20:
    case 23:
      view.y += half * view.y;
      at.y += 16 * half;
      at.z += GameID == 20 ? -16 * half : 16 * half;
      break;
    case 38:
    case 40:
    case 50:
      view.y += half - (GameID == 38 ? 0.03f : GameID == 40 ? 0.035f : 0);
      at.y += 640 * half;
      at.z += missing * at.z;
      break;
    default:
      view.y += half - (view.y > 0 ? 0.03f : 0);
      if (IsMoveYPosition) at.y += 640 * half;
      if (IsMoveZPosition) at.z += missing * at.z;
  }
  camera->rect = view;
  object->SetLocalPosition(at);
}

// --- canvases -----------------------------------------------------------------------------------

void CanvasScalerMatch::OnCreated() {
  const auto scaler = GetComponent<CanvasScaler>();
  if (!scaler) return;
  PlatformBase& device = Managers::Publisher().CurrentPlatform();
  // 0 matches the width, 1 the height. 1080 x 2400 gives 21600 > 17280, so the width; exactly 9:16
  // takes the height.
  scaler->matchWidthOrHeight = device.GetHeight() * 9 > device.GetWidth() * 16 ? 0 : 1;
}

void ResizeIPhoneX::SetResizeIPhoneX() {
  if (!recttrans) return;
  if (const SceneObject* parent = object->Parent()) {
    // SetParent takes children out of the parent's list, so the loop needs a copy of it.
    const std::vector<Ref<SceneObject>> siblings(parent->Children().begin(),
                                                 parent->Children().end());
    for (const Ref<SceneObject>& sibling : siblings)
      if (sibling != object) sibling->SetParent(object, true);
  }
  recttrans->SetLocalScale(IphoneSize);
  Vec3 at = recttrans->LocalPosition();
  // Half of the lost height: 1280 at a scale of 0.95 gives 32. It replaces the old y, so calls do
  // not add up.
  at.y = recttrans->Size().y * (1 - IphoneSize.y) * 0.5f;
  recttrans->SetLocalPosition(at);
}

float ApplyCanvasRatioBoxCollider::ScreenRatio() {
  struct Cached {
    float ratio = 1 / Narrowness();
  };
  return RunState<Cached>().ratio;
}
void ApplyCanvasRatioBoxCollider::ApplyingColliderRatio(BoxCollider& collider) {
  // A ratio of 1.25 gives 576 - 720 = -144. Each call adds to the present size, so a collider
  // should get only one.
  collider.size.x += 720 / ScreenRatio() - 720;
}
void ApplyCanvasRatioBoxCollider::OnStarted() {
  ApplyingColliderRatio(*GetComponent<BoxCollider>());
}

// --- rectangles ---------------------------------------------------------------------------------

void UIKeepInRect::OnFrame() {
  // The flag is cleared first, so a change of rectangle during UpdateUI is kept for the next
  // OnFrame.
  if (std::exchange(needUpdateUI, false)) UpdateUI();
}

void UIKeepInRect::UpdateUI() {
  if (!rect || !target) return;
  const auto bounds = rect->WorldCorners(), inner = target->WorldCorners();
  Vec3 at = target->Position();
  // The places of the target at which its edges are on those of the bounds.
  auto keep = [](float place, float low, float high) {
    // A target larger than the bounds makes low exceed high, which std::clamp does not allow. With
    // bounds from 0 to 100, a target 20 wide centred at 110 may be at 10 to 90 and goes to 90.
    return std::clamp(place, std::min(low, high), std::max(low, high));
  };
  at.x = keep(at.x, bounds[0].x + at.x - inner[0].x, bounds[2].x + at.x - inner[2].x);
  at.y = keep(at.y, bounds[0].y + at.y - inner[0].y, bounds[2].y + at.y - inner[2].y);
  target->SetPosition(at);
}

LayoutSize LayoutElementTextMax::Measure(Axis axis) {
  LayoutSize size = Base::Measure(axis);
  const bool across = axis == Axis::Horizontal;
  if (!(across ? useMaxWidth : useMaxHeight) || ignoreOnGettingPreferedSize) return size;
  // PreferredSize may come back to this element. The flag lowers its priority to -1 and ends a
  // nested Measure early, which prevents endless recursion. With maxWidth 300, a preferred 500
  // becomes 300 and 120 stays.
  ignoreOnGettingPreferedSize = true;
  size.preferred = std::min(PreferredSize(*object, axis), across ? maxWidth : maxHeight);
  ignoreOnGettingPreferedSize = false;
  return size;
}
int LayoutElementTextMax::LayoutPriority() {
  return ignoreOnGettingPreferedSize ? -1 : layoutPriority;
}
uint64_t LayoutElementTextMax::LayoutInputs() const {
  return HashOf(Base::LayoutInputs(), maxHeight, maxWidth, useMaxWidth, useMaxHeight);
}

void HorizontalLayoutWidth::OnFrame() {
  const AnimatorStateInfo state = Ani->CurrentState();
  // normalizedTime reaches 1 when the clip has played once; any other state counts as open.
  if (state.IsName("popup_common_in") && state.normalizedTime < 1) return;
  DebugLog::KELog("1");
  Ani->SetEnabled(false);
  SetEnabled(false);
}

}  // namespace client
