/*
 * Turns presses and drags into a value between two limits and shows it through the anchors of the
 * fill and handle objects. Follow converts the pointer into a fraction of the track,
 * SetNormalizedValue into a value, and Set limits, stores, places and reports it.
 */
#include "engine/ui/slider.h"

#include "engine/ui/event_system.h"

namespace engine {

FIELDS(Slider, fillRect, handleRect, direction, minValue, maxValue, wholeNumbers, onValueChanged,
       value)
METHODS(Slider, SetValue)

namespace {

// Relies on the enum's order: the two horizontal directions come first.
bool IsHorizontal(SliderDirection direction) { return direction <= SliderDirection::RightToLeft; }
bool IsReversed(SliderDirection direction) {
  return direction == SliderDirection::RightToLeft || direction == SliderDirection::TopToBottom;
}

// Anchors the object to the fractions `from` to `to` of its parent.
void Stretch(SceneObject& object, SliderDirection direction, float from, float to) {
  // Mirrors and swaps the ends: from right to left, 0 to 0.3 becomes 0.7 to 1.
  if (IsReversed(direction)) from = 1 - std::exchange(to, 1 - from);
  Vec2 min = object.AnchorMin(), max = object.AnchorMax();
  (IsHorizontal(direction) ? min.x : min.y) = from;
  (IsHorizontal(direction) ? max.x : max.y) = to;
  object.SetAnchors(min, max);
}

// The pointer's position as a fraction of the handle's area.
std::optional<float> PartAt(const PointerEvent& event, const SceneObject& area,
                            SliderDirection direction) {
  auto local = ScreenToLocal(area, event.position);
  Rect rect = area.GetRect();
  float length = IsHorizontal(direction) ? rect.width : rect.height;
  // Without a usable position or length there is no fraction, and the slider keeps its value.
  if (!local || length <= 0) return std::nullopt;
  float part =
      IsHorizontal(direction) ? (local->x - rect.x) / length : (local->y - rect.y) / length;
  return IsReversed(direction) ? 1 - part : part;
}

}  // namespace

void Slider::OnEnabled() {
  Base::OnEnabled();
  Set(value, false);
  // Needed although Set places too, since Set returns early when the value is unchanged.
  Place();
}

float Slider::NormalizedValue() const {
  // Equal limits would divide by zero. Reversed limits work: 7.5 between 10 and 0 gives 0.25.
  return maxValue == minValue ? 0 : Clamp01((Value() - minValue) / (maxValue - minValue));
}
void Slider::SetNormalizedValue(float part) { SetValue(Lerp(minValue, maxValue, part)); }

void Slider::Set(float to, bool notify) {
  // std::clamp needs ordered limits, and minValue may be the larger one.
  to = std::clamp(to, std::min(minValue, maxValue), std::max(minValue, maxValue));
  if (wholeNumbers) to = std::round(to);
  if (to == value) return;
  value = to;
  Place();
  if (notify) onValueChanged.Raise(to);
}

void Slider::Place() {
  float part = NormalizedValue();
  if (fillRect) Stretch(*fillRect, direction, 0, part);
  if (handleRect) Stretch(*handleRect, direction, part, part);
}

void Slider::Follow(const PointerEvent& event) {
  if (!IsInteractable()) return;
  // The anchors are fractions of the parent, so the pointer is measured in that same rectangle and
  // the handle lands under it.
  SceneObject* track = handleRect ? handleRect->Parent() : fillRect ? fillRect->Parent() : nullptr;
  if (auto part = PartAt(event, track ? *track : *object, direction))
    SetNormalizedValue(Clamp01(*part));
}
void Slider::OnPointerDown(PointerEvent& event) {
  Base::OnPointerDown(event);
  Follow(event);
}
void Slider::OnDrag(PointerEvent& event) { Follow(event); }

}  // namespace engine
