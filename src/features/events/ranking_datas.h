#pragma once
#include "engine/component.h"

namespace client {

// Rankings and their schedules. Not built yet.
class RankingDatas : public Component {
  COMPONENT(RankingDatas, Component)
};

}  // namespace client
