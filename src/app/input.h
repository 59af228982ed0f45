#pragma once
#include "engine/component.h"

namespace client {

// Takes the device's back button to whoever wants it: first the popups, then the scene roots, as
// the message "BackButtonUp". Not in a slot machine, and not while the busy indicator shows.
class InputManager : public Component {
  COMPONENT(InputManager, Component)
 public:
  void ProcessBackButton();

 protected:
  void OnCreated() override;
  void OnFrame() override;
};

}  // namespace client
