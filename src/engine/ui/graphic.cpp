#include "engine/ui/graphic.h"

#include "engine/content/assets.h"

namespace engine {

FIELDS(UIBehaviour)
FIELDS(Graphic, color, material, raycastTarget)
FIELDS(Mask, showMaskGraphic)
FIELDS(RectMask)

}  // namespace engine
