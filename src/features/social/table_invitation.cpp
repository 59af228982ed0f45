#include "features/social/table_invitation.h"

#include "app/screen.h"
#include "net/network_controller_lobby.h"
#include "protocol/Kavrin/Lobby/Buddy_ConnectCheck_Req.h"
#include "protocol/Kavrin/Lobby/InviteFriendlyGame_Req.h"
#include "tables/base/table_common.h"
#include "tables/poker/room/game_room_info.h"

namespace client::TableInvitation {

namespace {

const Kavrin::RoomInfo& RoomOfTable() { return GameRoomInfo::Instance().RoomInfo.ri; }

void Ask(std::vector<std::string> pids, Kavrin::GAMEROOM_TYPE roomType) {
  Kavrin::Lobby::Buddy_ConnectCheck_Req request;
  request.playerIdList = MyInfo::Instance().listCheckConnectionPid = std::move(pids);
  request.roomType = roomType;
  Managers::LobbyNetwork().LobbySend(request);
}

}  // namespace

void AskWhoIsOnline(std::vector<std::string> pids, Kavrin::GAMEROOM_TYPE roomType) {
  BlockBriefly();
  Ask(std::move(pids), roomType);
}

void AskWhoIsOnline(std::vector<std::string> pids) {
  AskWhoIsOnline(std::move(pids), RoomOfTable().roomType);
}

void AskBeforeInviting(std::string pid) {
  constexpr float kMoments = 3;
  Managers::Indicator().ShowTimeLoading(kMoments, false, false);
  Ask({std::move(pid)}, RoomOfTable().roomType);
}

std::vector<std::string> TakeAsked() {
  return std::exchange(MyInfo::Instance().listCheckConnectionPid, {});
}

void Invite(std::string_view pid) {
  Kavrin::Lobby::InviteFriendlyGame_Req request;
  request.targetPID = pid;
  request.roomNum = RoomOfTable().roomNum;
  request.roomPWD = RoomOfTable().roomPWD;
  Managers::LobbyNetwork().LobbySend(request);
}

}  // namespace client::TableInvitation
