/*
 * Adjusts rectangles to their content, platform or state. TextFit scales a text down until it
 * fits, the override and snapshot components write a chosen value when it differs from the present
 * one, and the two simulate components report changes of a field once per change.
 */
#include "slots/framework/ui/layout/rect_fitting.h"

#include "engine/text/format.h"
#include "engine/ui/font.h"
#include "engine/ui/text.h"

namespace slots {

FIELDS(TextFit, fitType)
FIELDS(RectTransformOverrideValue, os, value)
FIELDS(RectTransformOverride, overrideType, overrideValues, currentOs)
FIELDS(RectTransformOverrideSimulate, targetOS, onTargetOsChanged)
FIELDS(RectTransformSnapshotValue, on, off)
FIELDS(RectTransformSnapshot, snapshotType, snapshotValue, isOn)
METHODS(RectTransformSnapshot, SetIsOn)
FIELDS(RectTransformSnapshotSimulate, targetValue, onTargetValueChanged)

namespace {
bool IsNear(Vec2 a, Vec2 b) { return (a - b).Length() < 1e-5f; }

// Logs a change of the value; false where there is none.
bool LogChange(std::string_view what, Vec2 from, Vec2 to) {
  // The callers write to the rectangle only on true, so a value already in place is neither logged
  // nor set again.
  if (IsNear(from, to)) return false;
  LogInfo(
      Format("==== {0} : ({1:F1}, {2:F1}) → ({3:F1}, {4:F1})", what, from.x, from.y, to.x, to.y));
  return true;
}
}  // namespace

void TextFit::OnCreated() {
  text_ = GetComponent<Text>();
  if (text_) Fit();
}
void TextFit::OnFrame() {
  // Texts with a dynamic font are fitted once, on creation; the others are checked each frame.
  if (text_ && text_->font && !text_->font->dynamic) Fit();
}

void TextFit::Fit() {
  text_->wrap = false;
  text_->overflow = true;
  int anchor = static_cast<int>(text_->alignment);
  // Scaling works around the pivot, so it is put where the text is aligned. Alignment 0 gives (0,
  // 1), the upper left, and 5 gives (1, 0.5).
  object->SetPivot(
      {static_cast<float>(anchor % 3) * 0.5f, 1 - static_cast<float>(anchor / 3) * 0.5f});

  Vec2 wanted{text_->PreferredWidth(), text_->PreferredHeight()}, room = object->Size();
  // Nothing is rescaled while both the text's wish and the rectangle are as they were.
  if (IsNear(wanted, textSize_) && IsNear(room, rectSize_)) return;
  textSize_ = wanted;
  rectSize_ = room;
  float share = fitType == FitType::Horizontal ? room.x / wanted.x : room.y / wanted.y;
  // Room for 200 and a wish of 250 give 0.8. A wish of 0 gives infinity or NaN, which fails the
  // test and leaves 1.
  float scale = share > 0 && share < 1 ? share : 1;  // what has no size fits
  object->SetLocalScale({scale, scale, 0});
}

void RectTransformOverride::OnEnabled() {
  // The first entry for the platform counts, and later duplicates are ignored. Without an entry
  // the rectangle stays as it is.
  auto found = std::ranges::find(overrideValues, currentOs, &RectTransformOverrideValue::os);
  if (found == overrideValues.end()) return;
  Vec2 value = found->value;
  switch (overrideType) {
    case RectTrasnformOverrideType::Position:
      if (LogChange("RectTrasnformOverrideType.Position", object->AnchoredPosition(), value))
        object->SetAnchoredPosition(value);
      break;
    case RectTrasnformOverrideType::Size:
      if (LogChange("RectTrasnformOverrideType.Size", object->SizeDelta(), value))
        object->SetSizeDelta(value);
      break;
    case RectTrasnformOverrideType::Scale:
      if (LogChange("RectTrasnformOverrideType.Scale", object->LocalScale(), value))
        object->SetLocalScale({value.x, value.y, 1});
      break;
    case RectTrasnformOverrideType::LeftAndRight: {
      // The value holds the insets from left and right. The right one is stored negated, so {20,
      // 30} sets min.x to 20 and max.x to -30; the vertical offsets are kept.
      Vec2 min = object->OffsetMin(), max = object->OffsetMax();
      if (LogChange("RectTrasnformOverrideType.LeftAndRight", {min.x, -max.x}, value))
        object->SetOffsets({value.x, min.y}, {-value.y, max.y});
      break;
    }
  }
}

void RectTransformSnapshot::SetIsOn(bool on) {
  // Applied even if the state is the same, which restores a size that something else has changed.
  isOn = on;
  UpdateSnapshot();
}

void RectTransformSnapshot::UpdateSnapshot() {
  if (snapshotType != RectTransformSnapshotType::Size) return;
  Vec2 size = isOn ? snapshotValue.on : snapshotValue.off;
  if (LogChange("RectTransformSnapshotType.Size", object->SizeDelta(), size))
    object->SetSizeDelta(size);
}

void RectTransformOverrideSimulate::OnFrame() {
  // The new value is stored before the event goes out, so a listener that sets targetOS again is
  // heard on the next frame.
  if (std::exchange(valueBefore_, targetOS) != targetOS) onTargetOsChanged(targetOS);
}
void RectTransformSnapshotSimulate::OnFrame() {
  if (std::exchange(prevValue_, targetValue) != targetValue) onTargetValueChanged(targetValue);
}

}  // namespace slots
