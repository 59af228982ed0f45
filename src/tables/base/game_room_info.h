#pragma once
#include "app/base/singleton.h"
#include "protocol/Kavrin/EnterRoomInfo.h"

namespace client {

// The state of the card room that the player is in. Not built yet.
class GameRoomInfo : public MonoSingleton<GameRoomInfo> {
  COMPONENT(GameRoomInfo, MonoSingleton<GameRoomInfo>)
 public:
  Kavrin::EnterRoomInfo RoomInfo;
  int64_t JackpotMoney = 0;

  int64_t RoomNum() const { return RoomInfo.ri.roomNum; }
  void UpdatePlayerInfo(int seat, int64_t money, int64_t bet, int64_t buyinMoney, bool refreshNow,
                        bool refreshGold, bool lossLimit);
  void OutRoom_Initialize();  // forgets the room
  // Shows at a seat how many cards it has changed in a section of the Badugi draw.
  void BD_ShowChangeCardNum(int seat, int section, int count);
};

}  // namespace client
