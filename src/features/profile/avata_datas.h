#pragma once
#include "engine/core/component.h"

namespace client {

// Profile pictures that were loaded. Not built yet.
class AvataDatas : public Component {
  COMPONENT(AvataDatas, Component)
};

}  // namespace client
