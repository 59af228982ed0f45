/*
 * Names the fields that each basic UI component adds to those of its base, if any.
 */
#include "engine/ui/graphic.h"

#include "engine/content/assets.h"
#include "engine/ui/graphic_effects.h"

namespace engine {

FIELDS(UIBehaviour)
FIELDS(Graphic, color, material, raycastTarget)
FIELDS(Mask, showMaskGraphic)
FIELDS(RectMask)
FIELDS(GraphicEffect, effectColor, effectDistance, useGraphicAlpha)
FIELDS(Shadow)
FIELDS(Outline)

}  // namespace engine
