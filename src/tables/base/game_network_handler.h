#pragma once
#include "app/data/game_code.h"
#include "net/scene_common_msg_handler.h"
#include "protocol/Kavrin/GAMEROOM_TYPE.h"
#include "protocol/Kavrin/ROOM_REQUEST_TYPE.h"
#include "protocol/irux_msg.h"

namespace Kavrin {
struct ChangeRoomMaster_Ntf;
struct JackpotMoney_Ntf;
struct UserOutRoom_Ntf;
}  // namespace Kavrin

namespace client {

// The room to enter right after leaving this one: GameRoomDatas::AcceptMoveRoomInfo.
struct MoveRoomData {
  bool IsMoveRoom = false;
  int GameCode = GAME_CODE_NULL;
  int ChannelCode = 0;
  Kavrin::GAMEROOM_TYPE RoomType{};
  Kavrin::ROOM_REQUEST_TYPE RequestType{};
};

// The handler of the game connection. Every way out of every table ends here.
class GameNetworkHandler : public SceneCommonMsgHandler {
  COMPONENT(GameNetworkHandler, SceneCommonMsgHandler)
 public:
  static GameNetworkHandler& Current();

  // Asks the server of a card table to let the player go.
  static void Request_CardGameOutRoom(int gameCode, int64_t roomNum);
  // A casino table's server lets the player change rooms: after leaving, he enters one of that kind
  // in the same channel.
  static void AcceptMove(int gameCode, Kavrin::ROOM_REQUEST_TYPE requestType);
  // A card table's server doesn't let him change rooms now, or is silent.
  static bool IsMoveRefused(int errorCode);
  // From here on the player waits for no more than his departure: a disconnect is expected.
  static void MarkAsLeaving();
  // That player has left the room. If it is the own one, the client waits for the lobby server to
  // take him back and goes on with UserOutRoomProcess.
  void GameRoomExitProcess(int gameCode, std::string_view pid,
                           Msg<Kavrin::UserOutRoom_Ntf> message = nullptr);
  // Disconnects; then on to the room of a pending move, that of an invitation, or the lobby.
  void UserOutRoomProcess() override;

  void RemindOfLostConnection() override;

 protected:
  void OnEnabled() override;

 private:
  Routine Remind();
  Routine WatchTables();
  Routine CorCheckAcceptUserOutRoom();
  void ChangeRoomMaster_Ntf(Msg<Kavrin::ChangeRoomMaster_Ntf> m);
  void JackpotMoney_Ntf(Msg<Kavrin::JackpotMoney_Ntf> m);

  RoutineHandle reminder_, watch_;
};

}  // namespace client
