/*
 * Applies a design's drawing settings to renderers, cameras and canvases, and fades or toggles
 * groups of renderers. Components collect their renderers when created and work on that stored
 * list afterwards, so children added later are not covered until it is collected again. The canvas
 * width follows a screen ratio that is measured once and then kept.
 */
#include "slots/legacy/design/drawing.h"

#include "engine/content/assets.h"
#include "engine/core/screen.h"
#include "engine/ui/camera.h"
#include "engine/ui/canvas.h"
#include "engine/ui/renderer.h"
#include "slots/legacy/hub/common.h"

namespace client::legacy {

FIELDS(SortingLayerOrder, type, sortingLayer, orderInLayer)
METHODS(SortingLayerOrder, ApplySortingLayer)
FIELDS(CameraRatio, target, ratio)
FIELDS(SimpleFade)

void SortingLayerOrder::ApplySortingLayer() {
  Ref<Renderer> renderer;
  switch (type) {
    case Type::MESH: renderer = GetComponent<MeshRenderer>(); break;
    case Type::SKINNED_MESH: renderer = GetComponent<SkinnedMeshRenderer>(); break;
    case Type::PARTICLE: renderer = GetComponent<Renderer>(); break;
    case Type::SPRITE: renderer = GetComponent<SpriteRenderer>(); break;
  }
  // Without a renderer of the chosen type nothing is drawn differently, but the fields keep their
  // values.
  if (!renderer) return;
  renderer->sortingLayerName = sortingLayer;
  renderer->sortingOrder = orderInLayer;
}

void SortingLayerOrder::UpdateSortingLayer(std::string layer, int order) {
  sortingLayer = std::move(layer);
  orderInLayer = order;
  ApplySortingLayer();
}

void CameraRatio::OnEnabled() {
  if (!target) target = GetComponent<Camera>();
  // A zero in either part leaves the camera's aspect as it is; 9 by 16 gives 0.5625.
  if (ratio.x != 0 && ratio.y != 0) target->aspect = ratio.x / ratio.y;
}

void SimpleFade::SetRendererObjects() {
  rendererObjects = object->GetComponentsInChildren<Renderer>();
  SetColor({0, 0, 0, 0});
}

void SimpleFade::SetColor(Color color) {
  for (Ref<Renderer> renderer : rendererObjects)
    if (Ref<Material> material = renderer ? renderer->GetMaterial() : nullptr)
      material->color = color;
}

Routine SimpleFade::FadeAll(bool fade, float fadeTime, float fadeDelay) {
  co_await Seconds(fadeDelay);
  const float end = fade ? 0 : 1;
  // Alpha starts at the opposite end, whatever is shown now. The exact comparison works because
  // Clamp01 stops at precisely 0 or 1. The rate must be above zero to get there: 2 takes about
  // half a second.
  for (float alpha = 1 - end; alpha != end;) {
    co_await NextFrame();
    alpha = Clamp01(alpha + Clock::Delta() * (fade ? -fadeTime : fadeTime));
    SetColor({1, 1, 1, alpha});
  }
}

namespace design {

FIELDS(PayLineController)
METHODS(PayLineController, Show, Hide, ShowAll, HideAll)

float ScreenSizeRatio::ScreenRatio() {
  struct Measured {
    Vec2 screen = Screen::Current().Size();
  };
  Vec2 screen = RunState<Measured>().screen;
  // A screen of 1080 by 2400 gives 9 / 16 * 2400 / 1080 = 1.25, and one of 1080 by 1920 gives 1.
  return widthRatio / heightRatio * screen.y / screen.x;
}

void ScreenSizeRatio::ApplyCanvasRatio() {
  constexpr float kDesignWidth = 720;
  // Only the width changes: at a ratio of 1.25 it becomes 720 / 1.25 = 576.
  for (Ref<Canvas> canvas : World::Current().FindComponents<Canvas>(true))
    canvas->object->SetSize({kDesignWidth / ScreenRatio(), canvas->object->Size().y});
}

void PayLineController::OnCreated() {
  if (object->ChildCount() == 0) zqDebug::Log("gameObject.transform.childCount is 0");
  // The order of the children sets the line index, counted from 0.
  for (SceneObject* child : object->Children())
    payLineObjects.push_back(child->GetComponent<MeshRenderer>());
}

void PayLineController::Enable(int lineIndex, bool enable) {
  // Without any lines the call is ignored; otherwise an index out of range makes at() throw.
  if (!payLineObjects.empty()) payLineObjects.at(lineIndex)->SetEnabled(enable);
}

void PayLineController::EnableAll(bool enable) {
  for (Ref<MeshRenderer> line : payLineObjects) line->SetEnabled(enable);
}

}  // namespace design

}  // namespace client::legacy
