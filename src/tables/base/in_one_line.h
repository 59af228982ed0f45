#pragma once
#include "engine/ui/describable.h"

namespace client {

// Describes the texts and the describable views below its object as one line: a hand with its
// score, a betting spot with its stakes. Controls belong elsewhere.
class InOneLine : public Component, public Describable {
  COMPONENT(InOneLine, Component)
 public:
  void Describe(Description& out) override;
};

}  // namespace client
