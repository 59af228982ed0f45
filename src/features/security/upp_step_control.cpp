/*
 * Lists the texts and buttons that make up one play-protection level.
 */
#include "features/security/upp_step_control.h"

#include "app/screen.h"

namespace client {

FIELDS(UPPStepControl, StepText, UsageTimeText, PurchaseAmountText, RestictionTimeText,
       ProgramButton, ConfirmButton, GameStopButton, UPPTestButton)

}  // namespace client
