#pragma once
#include "engine/ui/graphic.h"

namespace engine {

class Sprite;
class Texture;

enum class ImageType { Simple, Sliced, Tiled, Filled };
ENUM_NAMES(ImageType, Simple, Sliced, Tiled, Filled)
enum class FillMethod { Horizontal, Vertical, Radial90, Radial180, Radial360 };
ENUM_NAMES(FillMethod, Horizontal, Vertical, Radial90, Radial180, Radial360)

class Image : public Graphic {
  COMPONENT(Image, Graphic)
 public:
  Ref<Sprite> sprite;
  Ref<Sprite> overrideSprite;  // shown in place of the sprite while set
  ImageType type = ImageType::Simple;
  FillMethod fillMethod = FillMethod::Horizontal;
  float fillAmount = 1;
  bool preserveAspect = false;

  Ref<Sprite> ShownSprite() const { return overrideSprite ? overrideSprite : sprite; }
  Vec2 NativeSize();
  void SetNativeSize();  // the rectangle takes the size of the shown sprite

  LayoutSize Measure(Axis axis) override;
  uint64_t LayoutInputs() const override {
    return HashOf(sprite.GetIdentity(), overrideSprite.GetIdentity(), type);
  }
};

// The picture whose opaque parts let a SoftMask's descendants show through.
enum class MaskSource { Graphic, Sprite, Texture };
ENUM_NAMES(MaskSource, Graphic, Sprite, Texture)

class SoftMask : public Mask {
  COMPONENT(SoftMask, Mask)
 public:
  MaskSource source = MaskSource::Graphic;
  Ref<Sprite> sprite;
  Ref<Texture> texture;
};

}  // namespace engine
