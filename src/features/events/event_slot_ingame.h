#pragma once
#include "engine/core/component.h"

namespace client {

// The player's place in the slot ranking, shown beside a machine. Not built yet.
class Event_Slot_ingame : public Component {
  COMPONENT(Event_Slot_ingame, Component)
 public:
  void SetIconPosition(bool isPortrait);
};

}  // namespace client
