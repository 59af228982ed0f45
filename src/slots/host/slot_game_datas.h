#pragma once
#include "engine/component.h"

namespace client {

// The slot machines that the lobby offers. Not built yet.
class SlotGameDatas : public Component {
  COMPONENT(SlotGameDatas, Component)
 public:
  bool IsReceiveData() const;  // whether the lobby server has listed them
};

}  // namespace client
