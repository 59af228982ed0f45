#pragma once
#include "engine/component.h"

namespace client {

// Sharing and invitations over social networks. Not built yet.
class SnsMGR : public Component {
  COMPONENT(SnsMGR, Component)
};

}  // namespace client
