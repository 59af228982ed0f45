#pragma once
#include "engine/ui/pointer.h"

namespace client {

// Passes the device's back button to the popups and, if none takes it, to the scene roots as the
// message "BackButtonUp". Ignored in a slot machine and while the busy indicator shows.
class InputManager : public Component {
  COMPONENT(InputManager, Component)
 public:
  void ProcessBackButton();

 protected:
  void OnCreated() override;
  void OnFrame() override;
};

// On an input field: its hint is gone from the first tap on.
class InputFieldHandler : public Component, public PointerClickHandler {
  COMPONENT(InputFieldHandler, Component)
 public:
  void OnPointerClick(PointerEvent&) override;

 protected:
  void OnStarted() override;

 private:
  Ref<InputField> input_;
};

struct InputModel {
  std::string data;
};

}  // namespace client
