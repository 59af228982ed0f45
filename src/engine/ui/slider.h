/*
 * Declares a slider that is set by code or by pointer. Both ways end in the private Set, which
 * keeps the value, the anchors and the event in step.
 */
#pragma once
#include "engine/ui/button.h"

namespace engine {

enum class SliderDirection { LeftToRight, RightToLeft, BottomToTop, TopToBottom };
ENUM_NAMES(SliderDirection, LeftToRight, RightToLeft, BottomToTop, TopToBottom)

class Slider : public Selectable, public PotentialDragHandler, public DragHandler {
  COMPONENT(Slider, Selectable)
 public:
  // Either object may be null. Only the anchors along the slider's direction are overwritten.
  Ref<SceneObject> fillRect;
  Ref<SceneObject> handleRect;
  SliderDirection direction = SliderDirection::LeftToRight;
  float minValue = 0;
  float maxValue = 1;
  bool wholeNumbers = false;
  Event<float> onValueChanged;

  // Rounds on reading too, because wholeNumbers can be switched on without a call to Set.
  float Value() const { return wholeNumbers ? std::round(value) : value; }
  // Clamps to the limits; raises onValueChanged if the value changes.
  void SetValue(float value) { Set(value, true); }
  void SetValueWithoutNotify(float value) { Set(value, false); }
  float NormalizedValue() const;
  void SetNormalizedValue(float part);

  void OnPointerDown(PointerEvent&) override;
  void OnInitializePotentialDrag(PointerEvent& event) override { event.useDragThreshold = false; }
  void OnDrag(PointerEvent&) override;

 protected:
  void OnEnabled() override;

 private:
  void Set(float value, bool notify);
  void Follow(const PointerEvent& event);
  void Place();
  // Can lie outside the limits after these were changed, until the next Set.
  float value = 0;
};

}  // namespace engine
