#pragma once
#include "engine/core/component.h"

namespace engine {
class Button;
class Text;
}  // namespace engine

namespace client {

// The controls of one level of the play-protection notice; its popup drives them.
class UPPStepControl : public Component {
  COMPONENT(UPPStepControl, Component)
 public:
  Ref<Text> StepText, UsageTimeText, PurchaseAmountText, RestictionTimeText;
  Ref<Button> ProgramButton, ConfirmButton, GameStopButton, UPPTestButton;
};

}  // namespace client
