#pragma once
#include "engine/core/component.h"

namespace client {

// Where a seat shows how many cards it has changed. Not built yet.
class AniChangeCardNum : public Component {
  COMPONENT(AniChangeCardNum, Component)
};

}  // namespace client
