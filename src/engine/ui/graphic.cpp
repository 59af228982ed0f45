#include "engine/ui/graphic.h"

namespace engine {

FIELDS(UIBehaviour)
FIELDS(Graphic, color, raycastTarget)
FIELDS(Mask, showMaskGraphic)
FIELDS(RectMask)

}  // namespace engine
