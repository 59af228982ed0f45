#pragma once
#include "engine/component.h"

namespace client {

// Opens what a quick menu or a server's link points to. Not built yet.
class QuickMenuLinkMgr : public Component {
  COMPONENT(QuickMenuLinkMgr, Component)
};

}  // namespace client
