#include "features/security/upp_step_control.h"

#include "engine/ui/button.h"
#include "engine/ui/text.h"

namespace client {

FIELDS(UPPStepControl, StepText, UsageTimeText, PurchaseAmountText, RestictionTimeText,
       ProgramButton, ConfirmButton, GameStopButton, UPPTestButton)

}  // namespace client
