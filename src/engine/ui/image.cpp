/*
 * Works out an image's native size from its shown sprite, for SetNativeSize and as the preferred
 * size in layouts.
 */
#include "engine/ui/image.h"

#include "engine/content/assets.h"
#include "engine/ui/canvas.h"

namespace engine {

FIELDS(Image, sprite, overrideSprite, type, fillMethod, fillAmount, preserveAspect)
FIELDS(SoftMask, source, sprite, texture)
METHODS(Image, SetNativeSize)

Vec2 Image::NativeSize() {
  Ref<Sprite> shown = ShownSprite();
  if (!shown) return {};
  auto canvas = object->GetComponentInParent<Canvas>(true);
  float reference = canvas ? canvas->RootCanvas()->referencePixelsPerUnit : 100;
  // A sprite 200 wide with 50 pixels per unit becomes 400 at a reference of 100. The lower bound
  // prevents a division by zero.
  return shown->rect.Size() * (reference / std::max(shown->pixelsPerUnit, 0.01f));
}

void Image::SetNativeSize() {
  if (!ShownSprite()) return;
  object->SetAnchors(object->AnchorMin(), object->AnchorMin());
  object->SetSizeDelta(NativeSize());
}

LayoutSize Image::Measure(Axis axis) {
  if (type == ImageType::Sliced || type == ImageType::Tiled) return {0, 0, -1};
  Vec2 size = NativeSize();
  return {0, axis == Axis::Horizontal ? size.x : size.y, -1};
}

}  // namespace engine
