/*
 * Sizes and places screen canvases and computes the scale between their units and pixels. Enabling
 * a canvas or moving it in the tree runs FitToScreen(), which takes the pixel size from the screen
 * or the camera, asks the CanvasScaler for a factor and writes the result to the object's
 * transform. World canvases and those nested in another canvas are left as they are.
 */
#include "engine/ui/canvas.h"

#include "engine/core/screen.h"
#include "engine/ui/camera.h"
#include "engine/ui/ui_system.h"

namespace engine {

FIELDS(Canvas, renderMode, worldCamera, planeDistance, pixelPerfect, referencePixelsPerUnit,
       overrideSorting, sortingLayerName, sortingOrder)
FIELDS(CanvasScaler, uiScaleMode, scaleFactor, referenceResolution, screenMatchMode,
       matchWidthOrHeight, referencePixelsPerUnit)
FIELDS(CanvasGroup, alpha, interactable, blocksRaycasts, ignoreParentGroups)
FIELDS(GraphicRaycaster)

void Canvas::OnEnabled() {
  UISystem::Current().canvases_.push_back(this);
  FitToScreen();
}
void Canvas::OnDisabled() { std::erase(UISystem::Current().canvases_, this); }
void Canvas::OnParentChanged() {
  if (IsActive()) FitToScreen();
}
void Canvas::UpdateAll() { UISystem::Current().Update(); }

Ref<Canvas> Canvas::RootCanvas() const {
  Ref<Canvas> root;
  // Each canvas found further up replaces the last, so the outermost wins. The search starts at
  // the own object, so the result is not null here.
  for (const SceneObject* at = object.Get(); at; at = at->Parent())
    if (auto canvas = at->GetComponent<Canvas>()) root = canvas;
  return root;
}

Ref<Camera> Canvas::EventCamera() const {
  Ref<Canvas> root = RootCanvas();
  // The root's mode decides, not that of a nested canvas. A ScreenCamera root without a camera
  // gives null, just as an overlay does.
  if (root->renderMode == RenderMode::ScreenOverlay) return {};
  if (root->renderMode == RenderMode::World && !root->worldCamera) return Camera::Main();
  return root->worldCamera;
}

void Canvas::FitToScreen() {
  if (renderMode == RenderMode::World) return;
  if (SceneObject* parent = object->Parent(); parent && parent->GetComponentInParent<Canvas>(true))
    return;
  Vec2 pixels = Screen::Current().Size();
  // For an overlay one world unit is one pixel, with the screen's lower left corner at the origin.
  Vec3 position = pixels * 0.5f, angles;
  float pixelSize = 1;  // of a screen pixel, in the world
  if (renderMode == RenderMode::ScreenCamera && worldCamera) {
    const Camera& eye = *worldCamera;
    pixels = eye.PixelRect().Size();
    position = eye.object->ToWorld({0, 0, planeDistance});
    angles = eye.object->Angles();
    // The visible height at the plane spread over the pixels: an orthographicSize of 5 on 1080
    // pixels gives 10 / 1080, about 0.0093 units each.
    pixelSize = eye.HeightAt(planeDistance) / std::max(pixels.y, 1.0f);
  }
  if (!scaler_) scaler_ = GetComponent<CanvasScaler>();
  const CanvasScaler* scaler = scaler_.Get();
  scaleFactor_ = scaler && scaler->IsEnabled() ? scaler->ScaleFor(pixels) : 1;
  if (scaler) referencePixelsPerUnit = scaler->referencePixelsPerUnit;

  SceneObject& own = *object;
  float scale = pixelSize * scaleFactor_;
  own.SetPivot({.5f, .5f});
  own.SetAnchors({.5f, .5f}, {.5f, .5f});
  // Size shrinks by the factor that the scale grows by, so the canvas still fills the view: 1920 x
  // 1080 at factor 2 becomes 960 x 540 units, drawn at double size.
  own.SetSizeDelta({pixels.x / scaleFactor_, pixels.y / scaleFactor_});
  if (SceneObject* parent = own.Parent()) {
    Vec3 above = parent->LossyScale();
    // Divides out the parent's scale, so that the canvas ends up with the intended one in the
    // world. A parent scale of 0 cannot be undone and is ignored.
    auto part = [&](float of) { return of == 0 ? scale : scale / of; };
    own.SetLocalScale({part(above.x), part(above.y), part(above.z)});
    own.SetAngles(angles);
    own.SetPosition(position);
  } else {
    own.SetLocalScale({scale, scale, scale});
    own.SetLocalAngles(angles);
    own.SetLocalPosition(position);
  }
}

float CanvasScaler::ScaleFor(Vec2 screen) const {
  if (uiScaleMode == ScaleMode::ConstantPixelSize) return std::max(scaleFactor, 0.01f);
  // With 1920 x 1080 against 800 x 600, x is 2.4 and y is 1.8: Expand takes 1.8, Shrink 2.4, and a
  // match of 0.5 about 2.08.
  float x = screen.x / std::max(referenceResolution.x, 1.0f);
  float y = screen.y / std::max(referenceResolution.y, 1.0f);
  float scale = 1;
  switch (screenMatchMode) {
    case ScreenMatchMode::Expand: scale = std::min(x, y); break;
    case ScreenMatchMode::Shrink: scale = std::max(x, y); break;
    // Interpolate in log space, so that half way between doubling and halving is a factor of 1.
    case ScreenMatchMode::MatchWidthOrHeight:
      scale = matchWidthOrHeight == 0 || x == y ? x : x * std::pow(y / x, matchWidthOrHeight);
  }
  // FitToScreen() divides by this, so it must stay above 0.
  return std::max(scale, 0.01f);
}

}  // namespace engine
