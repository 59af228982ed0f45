#pragma once

namespace client {

// The controls of one level of the play-protection notice; its popup drives them.
class UPPStepControl : public Component {
  COMPONENT(UPPStepControl, Component)
 public:
  Ref<Text> StepText, UsageTimeText, PurchaseAmountText, RestictionTimeText;
  Ref<Button> ProgramButton, ConfirmButton, GameStopButton, UPPTestButton;
};

}  // namespace client
