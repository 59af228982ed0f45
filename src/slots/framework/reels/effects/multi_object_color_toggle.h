#pragma once
#include "slots/framework/types.h"

namespace slots {

// Fades everything below its object in when it is switched on, and out when it is switched off.
class MultiObjectColorToggle : public Component {
  COMPONENT(MultiObjectColorToggle, Component)
 public:
  std::string propertyName;  // of the meshes' materials; empty: sprites only
  float duration = 1;

 protected:
  void OnEnabled() override { Fade(0, 1); }
  void OnDisabled() override { Fade(1, 0); }

 private:
  void Fade(float from, float to);
};

}  // namespace slots
