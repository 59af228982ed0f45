#include "slots/framework/ui/layout/portrait_slot.h"

#include <algorithm>

#include "engine/core/screen.h"
#include "engine/ui/camera.h"
#include "slots/framework/foundation/screen_system.h"
#include "slots/framework/ui/layout/slot_canvas_scaler.h"

namespace slots {

FIELDS(PortraitSlot::Element, target, pixelSize, anchor, pivot, offset, minPosY, scale_4_3,
       ypos_4_3)
FIELDS(PortraitSlot, referenceSize, pixelsPerUnit, cam, camMatchMode, matchWidthOrHeight_4_3,
       elements)
FIELDS(ScreenOrienationTransform, isUI, executeType, localPosL, anchorMinL, anchorMaxL, pivotL,
       anchoredPosL, localScaleL, localPosP, anchorMinP, anchorMaxP, pivotP, anchoredPosP,
       localScaleP)
METHODS(ScreenOrienationTransform, Execute)

void PortraitSlot::OnCreated() {
  if (!cam) cam = object->GetComponentInChildren<Camera>(true);
  Base::OnCreated();
}

void PortraitSlot::UpdateElement(bool force) {
  Vec2 size = FixedScreenSize::Current().Size();
  bool hasChanged = std::exchange(screenSize_, size) != size;
  if (!cam || !(force || hasChanged || ElementScaleChanged())) return;
  UpdateCameraSize();
  for (Element& element : elements)
    if (element.target) UpdateTargetAlign(element);
}

bool PortraitSlot::ElementScaleChanged() const {
  return std::ranges::any_of(elements, [](const Element& each) {
    return each.target && each.target->LossyScale() != each.lastLossyScale;
  });
}

void PortraitSlot::UpdateCameraSize() {
  if (!cam->orthographic) return;
  float height =
      camMatchMode == CameraMatchMode::Width ? referenceSize.x / ScreenAspect() : referenceSize.y;
  cam->orthographicSize = 0.5f * height / static_cast<float>(pixelsPerUnit);
}

void PortraitSlot::UpdateTargetAlign(Element& element) {
  float unit = 1 / static_cast<float>(pixelsPerUnit);
  int anchor = static_cast<int>(element.anchor);
  float x = static_cast<float>(anchor % 3 - 1) * element.pixelSize.x * unit * 0.5f;
  float y = static_cast<float>(1 - anchor / 3) * cam->orthographicSize;

  // 0 on the screen that it was made for, 1 on a tablet.
  float wide = SlotCanvasScaler::GetPortraitMatchWidthOrHeight(ScreenAspect(), referenceSize.x,
                                                               referenceSize.y, 1);
  float scale = 1;
  if (wide > 0) {
    float reference = referenceSize.y == 0 ? 1 : referenceSize.x / referenceSize.y;
    scale = Lerp(1, reference / ScreenAspect(), matchWidthOrHeight_4_3 * wide) *
            Lerp(1, element.scale_4_3, wide);
    y += wide * element.ypos_4_3;
  }
  SceneObject& target = *element.target;
  target.SetLocalScale({scale, scale, scale});
  element.lastLossyScale = target.LossyScale();
  Vec2 fromPivot =
      Vec2(element.lastLossyScale) * element.pixelSize * unit * (Vec2{0.5f, 0.5f} - element.pivot);
  target.SetPosition({x + unit * element.offset.x + fromPivot.x,
                      std::max(y + scale * unit * element.offset.y + fromPivot.y, element.minPosY),
                      target.Position().z});
}

void ScreenOrienationTransform::OnCreated() {
  if (executeType == ExecuteType::WhenCreated) Execute();
}
void ScreenOrienationTransform::OnStarted() {
  if (executeType == ExecuteType::WhenStarted) Execute();
}
void ScreenOrienationTransform::OnFrame() {
  Vec2 size = Screen::Current().Size();
  if (executeType == ExecuteType::EveryFrame && std::exchange(lastScreenSize_, size) != size)
    Execute();
}

void ScreenOrienationTransform::Execute() {
  bool upright = Screen::Current().width < Screen::Current().height;
  object->SetLocalScale(upright ? localScaleP : localScaleL);
  if (!isUI) return object->SetLocalPosition(upright ? localPosP : localPosL);
  object->SetAnchors(upright ? anchorMinP : anchorMinL, upright ? anchorMaxP : anchorMaxL);
  object->SetPivot(upright ? pivotP : pivotL);
  object->SetAnchoredPosition(upright ? anchoredPosP : anchoredPosL);
}

}  // namespace slots
