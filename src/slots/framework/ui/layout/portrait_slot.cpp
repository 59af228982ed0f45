/*
 * Adapts a scene to the screen's shape. PortraitSlot sizes an orthographic camera, then places its
 * elements in world units from that camera size, so the order matters. ScreenOrienationTransform
 * switches one object between two stored placements. Both remember the last screen size and work
 * again when it changes or when forced.
 */
#include "slots/framework/ui/layout/portrait_slot.h"

#include "engine/core/screen.h"
#include "engine/ui/camera.h"
#include "slots/framework/ui/layout/slot_canvas_scaler.h"

namespace slots {

FIELDS(PortraitSlot::Element, target, pixelSize, anchor, pivot, offset, minPosY, scale_4_3,
       ypos_4_3)
FIELDS(PortraitSlot, referenceSize, pixelsPerUnit, cam, camMatchMode, matchWidthOrHeight_4_3,
       elements)
FIELDS(ScreenOrienationTransform, isUI, localPosL, anchorMinL, anchorMaxL, pivotL, anchoredPosL,
       localScaleL, localPosP, anchorMinP, anchorMaxP, pivotP, anchoredPosP, localScaleP)
METHODS(ScreenOrienationTransform, Execute)

void PortraitSlot::OnCreated() {
  // UpdateElement does nothing without a camera, so one is sought before the base class sets up.
  if (!cam) cam = object->GetComponentInChildren<Camera>(true);
  Base::OnCreated();
}

void PortraitSlot::UpdateElement(bool force) {
  // HasChanged comes first: a forced update needs the present screen size as well.
  if (!(HasChanged() || force) || !cam) return;
  UpdateCameraSize();
  UpdateTargetAlign();
}

// Each call uses up the change: the new size is stored, and ScreenAspect reads it from there.
bool PortraitSlot::ScreenSizeChanged() {
  Vec2 size = CurrentScreenSize();
  return std::exchange(screenSize_, size) != size;
}

bool PortraitSlot::ElementScaleChanged() const {
  return std::ranges::any_of(elements, [](const Element& each) {
    // World scale is compared, so a change made on a parent also leads to a new alignment.
    return each.target && each.target->LossyScale() != each.lastLossyScale;
  });
}

void PortraitSlot::UpdateCameraSize() {
  if (!cam->orthographic) return;
  // Matching the width keeps 720 pixels across: an aspect of 0.5625 gives a height of 1280 and a
  // size of 6.4, while 0.75 gives 960 and 4.8. The size is half the visible height.
  float height =
      camMatchMode == CameraMatchMode::Width ? referenceSize.x / ScreenAspect() : referenceSize.y;
  cam->orthographicSize = 0.5f * height / static_cast<float>(pixelsPerUnit);
}

void PortraitSlot::UpdateTargetAlign() {
  for (Element& element : elements)
    if (element.target) Align(element);
}

void PortraitSlot::Align(Element& element) {
  float unit = 1 / static_cast<float>(pixelsPerUnit);
  int anchor = static_cast<int>(element.anchor);
  // The anchors are numbered by rows, so the remainder gives the column and the quotient the row.
  // BR is 8: column 1, row -1. The side edges come from the element's own pixelSize, the upper and
  // lower ones from the camera.
  float x = static_cast<float>(anchor % 3 - 1) * element.pixelSize.x * unit * 0.5f;
  float y = static_cast<float>(1 - anchor / 3) * cam->orthographicSize;

  // 0 on the screen that it was made for, 1 on a tablet.
  float wide = SlotCanvasScaler::GetPortraitMatchWidthOrHeight(ScreenAspect(), referenceSize.x,
                                                               referenceSize.y, 1);
  float scale = 1;
  if (wide > 0) {
    float reference = referenceSize.y == 0 ? 1 : referenceSize.x / referenceSize.y;
    // With the defaults on a 3:4 screen, the width part is Lerp(1, 0.75, 0.25) = 0.9375, and times
    // 0.8 the scale is 0.75.
    scale = Lerp(1, reference / ScreenAspect(), matchWidthOrHeight_4_3 * wide) *
            Lerp(1, element.scale_4_3, wide);
    y += wide * element.ypos_4_3;
  }
  SceneObject& target = *element.target;
  target.SetLocalScale({scale, scale, scale});
  // Read after the local scale is set, since it includes the parents' scale. Storing it also keeps
  // ElementScaleChanged from taking this very change for a new one.
  element.lastLossyScale = target.LossyScale();
  // Moves the centre so that the pivot lands on the anchor: a pivot y of 0 lifts it by half the
  // scaled height.
  Vec2 fromPivot =
      Vec2(element.lastLossyScale) * element.pixelSize * unit * (Vec2{0.5f, 0.5f} - element.pivot);
  target.SetPosition({x + unit * element.offset.x + fromPivot.x,
                      std::max(y + scale * unit * element.offset.y + fromPivot.y, element.minPosY),
                      target.Position().z});
}

void ScreenOrienationTransform::UpdateElement(bool force) {
  Vec2 size = Screen::Current().Size();
  // The exchange stands first so that a forced call stores the size too.
  if (std::exchange(lastScreenSize_, size) != size || force) Execute();
}

void ScreenOrienationTransform::Execute() {
  // A square screen counts as landscape.
  bool upright = Screen::Current().width < Screen::Current().height;
  object->SetLocalScale(upright ? localScaleP : localScaleL);
  if (!isUI) return object->SetLocalPosition(upright ? localPosP : localPosL);
  object->SetAnchors(upright ? anchorMinP : anchorMinL, upright ? anchorMaxP : anchorMaxL);
  object->SetPivot(upright ? pivotP : pivotL);
  object->SetAnchoredPosition(upright ? anchoredPosP : anchoredPosL);
}

void ScreenOrienationTransform::Setup() {
  localScaleL = localScaleP = object->LocalScale();
  // Only ever switched on here; a flag set by hand is kept even if the rectangle is empty.
  isUI = isUI || object->Size() != Vec2{};  // a plain object's rectangle is empty
  if (!isUI) {
    localPosL = localPosP = object->LocalPosition();
    return;
  }
  anchorMinL = anchorMinP = object->AnchorMin();
  anchorMaxL = anchorMaxP = object->AnchorMax();
  pivotL = pivotP = object->Pivot();
  anchoredPosL = anchoredPosP = object->AnchoredPosition();
}

}  // namespace slots
