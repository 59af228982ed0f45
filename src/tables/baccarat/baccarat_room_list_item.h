#pragma once
#include "app/base/held.h"
#include "engine/core/component.h"
#include "protocol/Kavrin/Baccarat/RoomItem.h"

namespace client {

// A room in the list of Baccarat rooms. So far only what the score board takes from it.
class BaccaratRoomListItem : public Component {
  COMPONENT(BaccaratRoomListItem, Component)
 public:
  Held<Kavrin::Baccarat::RoomItem> RoomItemData;
};

}  // namespace client
