/*
 * Helpers for scene objects, images, delayed calls and rectangles, none of which keep state. Set
 * and the Invoke group do nothing on a null reference. The rectangle getters turn layout
 * rectangles, whose y grows upwards, into an upper-left corner with a size, and GetScreenRect also
 * turns y around so that it grows downwards.
 */
#include "app/base/extensions.h"

#include "engine/core/screen.h"
#include "engine/ui/camera.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"

namespace client {
namespace LudraScriptExtension {

void SetActive(const Ref<Component>& component, bool active) { SetShown(component, active); }
void SetActiveObject(const Ref<SceneObject>& object, bool active) { SetShown(object, active); }
void SetLayerRecursively(SceneObject& object, int layer) {
  object.layer = layer;
  for (SceneObject* child : object.Children()) SetLayerRecursively(*child, layer);
}
void Set(const Ref<Image>& image, Ref<Sprite> sprite, bool nativeSize) {
  if (!image) return;
  image->sprite = sprite;
  // Comes after the sprite is assigned, because the native size is that of the sprite.
  if (nativeSize) image->SetNativeSize();
}

// Climbs to the root first, so names are joined from the top down: "Canvas/Popup/Title". There is
// no leading slash.
std::string GetHierarchyPath(const SceneObject& object) {
  const SceneObject* parent = object.Parent();
  return parent ? GetHierarchyPath(*parent) + "/" + object.name : object.name;
}

void Invoke(const Ref<Component>& component, std::string_view method, float delay) {
  if (component) component->Invoke(method, delay);
}
void InvokeRepeating(const Ref<Component>& component, std::string_view method, float delay,
                     float repeatRate) {
  if (component) component->InvokeRepeating(method, delay, repeatRate);
}
void CancelInvoke(const Ref<Component>& component, std::string_view method) {
  if (component) component->CancelInvoke(method);
}

// Only y changes, from the bottom edge to the top one: x -50, y -20, width 100, height 40 becomes
// -50, 20, 100, 40.
Rect GetLocalRectInGUIForm(const SceneObject& rectangle) {
  Rect rect = rectangle.GetRect();
  return {rect.x, rect.Top(), rect.width, rect.height};
}
// The size is the difference between two opposite corners: (10, 50) and (110, 20) give a width of
// 100 and a height of 30. For a rotated rectangle this is not the length of its sides.
Rect GetWorldRectInGUIForm(const SceneObject& rectangle) {
  auto [lowerLeft, upperLeft, upperRight, lowerRight] = rectangle.WorldCorners();
  return {upperLeft.x, upperLeft.y, lowerRight.x - upperLeft.x, upperLeft.y - lowerRight.y};
}
Rect GetScreenRect(const SceneObject& rectangle, const Canvas& canvas) {
  // Without a camera the corners are taken as screen points already, as they are on an overlay
  // canvas.
  Ref<Camera> camera =
      canvas.renderMode == RenderMode::ScreenOverlay ? nullptr : canvas.worldCamera;
  auto onScreen = [&](Vec3 world) {
    Vec2 point = camera ? camera->WorldToScreen(world) : world;
    // On a screen 1080 high, a point at y 1000 ends up at 80, measured from the top.
    return Vec2{point.x, static_cast<float>(Screen::Current().height) - point.y};
  };
  auto corners = rectangle.WorldCorners();
  // Corners 1 and 3 are the upper left and the lower right. After the flip the lower one has the
  // larger y, so the height of an upright rectangle is positive.
  Vec2 upperLeft = onScreen(corners[1]), lowerRight = onScreen(corners[3]);
  Vec2 size = lowerRight - upperLeft;
  return {upperLeft.x, upperLeft.y, size.x, size.y};
}

}  // namespace LudraScriptExtension

void RectTransformExtensions::SetAnchor(SceneObject& rectangle, AnchorPresets allign, float offsetX,
                                        float offsetY) {
  struct Anchors {
    Vec2 min, max;
  };
  static constexpr float kCenter = 0.5f;
  // The preset's number is the index, so the rows must keep the order of AnchorPresets. Equal min
  // and max pin the rectangle to one point, and different ones stretch it along that axis: (0, 1)
  // to (1, 1) spans the whole top edge.
  static const std::optional<Anchors> presets[] = {
      Anchors{{0, 1}, {0, 1}},                          // TopLeft
      Anchors{{kCenter, 1}, {kCenter, 1}},              // TopCenter
      Anchors{{1, 1}, {1, 1}},                          // TopRight
      Anchors{{0, kCenter}, {0, kCenter}},              // MiddleLeft
      Anchors{{kCenter, kCenter}, {kCenter, kCenter}},  // MiddleCenter
      Anchors{{1, kCenter}, {1, kCenter}},              // MiddleRight
      Anchors{{0, 0}, {0, 0}},                          // BottomLeft
      Anchors{{kCenter, 0}, {kCenter, 0}},              // BottonCenter
      Anchors{{1, 0}, {1, 0}},                          // BottomRight
      std::nullopt,                                     // BottomStretch
      Anchors{{0, 0}, {0, 1}},                          // VertStretchLeft
      Anchors{{1, 0}, {1, 1}},                          // VertStretchRight
      Anchors{{kCenter, 0}, {kCenter, 1}},              // VertStretchCenter
      Anchors{{0, 1}, {1, 1}},                          // HorStretchTop
      Anchors{{0, kCenter}, {1, kCenter}},              // HorStretchMiddle
      Anchors{{0, 0}, {1, 0}},                          // HorStretchBottom
      Anchors{{0, 0}, {1, 1}},                          // StretchAll
  };
  // The offset is applied even if the preset leaves the anchors alone.
  rectangle.SetAnchoredPosition({offsetX, offsetY});
  auto index = static_cast<size_t>(allign);
  // BottomStretch and values beyond the table keep the present anchors. A negative value becomes a
  // huge index in the cast, so this one comparison covers it too.
  if (index < std::size(presets) && presets[index])
    rectangle.SetAnchors(presets[index]->min, presets[index]->max);
}

}  // namespace client
