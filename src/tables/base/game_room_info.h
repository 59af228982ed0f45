#pragma once
#include "app/base/singleton.h"

namespace client {

// The state of the card room that the player is in. Not built yet.
class GameRoomInfo : public MonoSingleton<GameRoomInfo> {
  COMPONENT(GameRoomInfo, MonoSingleton<GameRoomInfo>)
 public:
  int64_t RoomNum() const;
  void OutRoom_Initialize();  // forgets the room
  // Shows at a seat how many cards it has changed in a section of the Badugi draw.
  void BD_ShowChangeCardNum(int seat, int section, int count);
};

}  // namespace client
