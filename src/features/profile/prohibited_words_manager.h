#pragma once
#include "engine/component.h"

namespace client {

// Keeps forbidden words out of names and messages. Not built yet.
class ProhibitedWordsManager : public Component {
  COMPONENT(ProhibitedWordsManager, Component)
};

}  // namespace client
