#include "engine/ui/image.h"

namespace engine {

FIELDS(Image, type, fillMethod, fillAmount, preserveAspect)
FIELDS(RawImage, uvRect)

}  // namespace engine
