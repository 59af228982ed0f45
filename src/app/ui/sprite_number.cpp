/*
 * Writes an integer into a row of images, lowest digit first, and shows the separators it needs.
 * TweenNumber counts by calling SetNumber at each step, so GetNumber follows the count.
 */
#include "app/ui/sprite_number.h"

#include "engine/content/assets.h"
#include "engine/ui/image.h"
#include "engine/ui/view_helpers.h"

namespace client {

FIELDS(UISpriteNumber, imageTarget, objectComma, spriteNumber, number)
METHODS(UISpriteNumber, SetNumber)

void UISpriteNumber::SetNumber(int value) {
  number = value;
  // Widened first, because the absolute value of the lowest int does not fit an int.
  int64_t left = std::abs(int64_t{value});
  // 1205 in six places gives 5, 0, 2, 1 and two empty ones; 0 still shows one digit.
  for (size_t i = 0; i < imageTarget.size(); ++i, left /= 10)
    SetNumberImage(static_cast<int>(i), left > 0 || i == 0 ? static_cast<int>(left % 10) : -1);
  int64_t thousands = std::abs(int64_t{value});
  for (const Ref<SceneObject>& comma : objectComma) {
    // 1234567 leaves 1234, then 1, then 0: two separators are shown, a third is hidden.
    thousands /= 1000;
    SetShown(comma, thousands > 0);
  }
}

void UISpriteNumber::SetNumberImage(int slot, int digit) {
  if (slot < 0 || static_cast<size_t>(slot) >= imageTarget.size()) return;
  Image& image = *imageTarget[slot];
  const bool known = digit >= 0 && static_cast<size_t>(digit) < spriteNumber.size();
  image.sprite = known ? spriteNumber[digit] : nullptr;
  image.object->SetActive(known);
}

void UISpriteNumber::SetNumberColorTint(float r, float g, float b, float a) {
  if (images.empty()) images = object->GetComponentsInChildren<Image>(true);
  for (const Ref<Image>& image : images)
    if (image) image->color = {r, g, b, a};
}

Tween TweenUISpriteNumber::TweenNumber(Ref<UISpriteNumber> widget, int endValue, float duration) {
  return Tween::Value(widget, widget->GetNumber(), endValue, duration,
                      [widget](int value) { widget->SetNumber(value); });
}

}  // namespace client
