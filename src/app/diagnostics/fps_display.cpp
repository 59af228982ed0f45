/*
 * Registers the display's fields and deactivates its object on creation.
 */
#include "app/diagnostics/fps_display.h"

#include "engine/ui/text.h"

namespace client {

FIELDS(FPSDisplay, textTarget, sampleFrames)

void FPSDisplay::OnCreated() { object->SetActive(false); }

}  // namespace client
