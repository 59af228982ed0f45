#include "slots/legacy/host/win_effect.h"

#include "slots/legacy/hub/controller.h"
//NEEDS SlotGameButtonState

namespace client::legacy {

FIELDS(WinEffect)

void WinEffect::OnCreated() {
  gameController = FindInScene<SlotGameController>();
  slotGameButtonState = FindInScene<SlotGameButtonState>();
}

}  // namespace client::legacy
