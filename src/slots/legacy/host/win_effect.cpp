/*
 * Looks up the controller and the button state in the scene once, when the effect is created.
 */
#include "slots/legacy/host/win_effect.h"

#include "slots/legacy/components/buttons/button_state.h"
#include "slots/legacy/hub/controller.h"

namespace client::legacy {

FIELDS(WinEffect)

void WinEffect::OnCreated() {
  gameController = FindInScene<SlotGameController>();
  slotGameButtonState = FindInScene<SlotGameButtonState>();
}

}  // namespace client::legacy
