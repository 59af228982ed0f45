/*
 * Builds a canvas under its host object, with a camera that draws just the canvas's layer.
 * Initialize packs its arguments into Settings for OnInitialize, where order matters: the root
 * must exist before the canvas is put on it, and the camera before the canvas refers to it.
 * Subclasses can override the virtual steps.
 */
#include "slots/framework/foundation/canvas_singleton.h"

#include "engine/ui/camera.h"
#include "engine/ui/canvas.h"
#include "engine/ui/layers.h"

namespace slots {

void ScaleWithScreen(CanvasScaler& scaler, ScreenMatchMode match) {
  scaler.uiScaleMode = ScaleMode::ScaleWithScreenSize;
  scaler.screenMatchMode = match == ScreenMatchMode::Expand
                               ? engine::ScreenMatchMode::Expand
                               : engine::ScreenMatchMode::MatchWidthOrHeight;
  // 1 follows the height and 0 the width; Expand gets 0 as well.
  scaler.matchWidthOrHeight = match == ScreenMatchMode::Height ? 1 : 0;
}

void CanvasHost::Initialize(std::string_view popupLayerName, int resolutionWidth,
                            int resolutionHeight, ScreenMatchMode match, int pixelsPerUnit,
                            int depth) {
  // The flag is set before anything is built, so even a call made from within OnInitialize returns
  // here.
  if (std::exchange(isInit_, true)) return;
  Vec2 resolution{static_cast<float>(resolutionWidth), static_cast<float>(resolutionHeight)};
  OnInitialize({std::string(popupLayerName), resolution, match, pixelsPerUnit, depth});
}

void CanvasHost::OnInitialize(const Settings& settings) {
  DefaultLayer = settings.layerName;
  SetupRoot();
  SetupRenderes(settings);
}

void CanvasHost::SetupRoot() { root_ = SceneObject::Create("Root", object); }

void CanvasHost::SetupRenderes(const Settings& settings) {
  CreateCamera(settings);
  canvas_ = CreateCanvas(root_, settings);
}

void CanvasHost::CreateCamera(const Settings& settings) {
  camera_ = SceneObject::Create("Camera", object)->AddComponent<slots::Camera>();
  camera_->object->SetLocalPosition({0, 0, -100});
  camera_->orthographic = true;
  camera_->cullingMask = Layers::Mask(settings.layerName);
  camera_->clearFlags = ClearFlags::Depth;
  camera_->depth = static_cast<float>(settings.depth);
  // With Width the height follows from the screen's shape: 1280 x 720 at an aspect of 2 gives 640.
  // The other modes keep 720.
  float height = settings.match == ScreenMatchMode::Width
                     ? settings.resolution.x / camera_->Aspect()
                     : settings.resolution.y;
  // Half the view height in world units: 720 at 100 pixels per unit gives 3.6.
  camera_->orthographicSize = 0.5f * height / static_cast<float>(settings.pixelsPerUnit);
}

Ref<slots::Canvas> CanvasHost::CreateCanvas(Ref<SceneObject> target, const Settings& settings) {
  target->layer = Layers::Number(settings.layerName);
  auto canvas = target->AddComponent<slots::Canvas>();
  canvas->renderMode = RenderMode::ScreenCamera;
  canvas->worldCamera = camera_;
  canvas->sortingLayerName = settings.layerName;
  // Interactable and SetInteractable use this reference, so they need a canvas first; creating
  // another canvas replaces it.
  graphicRaycaster_ = target->AddComponent<GraphicRaycaster>();
  auto scaler = target->AddComponent<CanvasScaler>();
  ScaleWithScreen(*scaler, settings.match);
  scaler->referenceResolution = settings.resolution;
  scaler->referencePixelsPerUnit = static_cast<float>(settings.pixelsPerUnit);
  return canvas;
}

bool CanvasHost::Interactable() const { return graphicRaycaster_->IsEnabled(); }
void CanvasHost::SetInteractable(bool interactable) { graphicRaycaster_->SetEnabled(interactable); }

}  // namespace slots
