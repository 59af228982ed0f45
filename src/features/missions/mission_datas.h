#pragma once
#include "engine/component.h"

namespace client {

// Missions and mission passes. Not built yet.
class MissionDatas : public Component {
  COMPONENT(MissionDatas, Component)
};

}  // namespace client
