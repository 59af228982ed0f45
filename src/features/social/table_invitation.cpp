/*
 * Sends the connection check that comes before an invitation to a table, and then the invitation
 * itself. Every check goes through Ask, which keeps the awaited player ids in MyInfo's
 * listCheckConnectionPid until TakeAsked empties it. AskBeforeInviting also leaves a mark and a
 * deadline on the buddy, which InviteIfAsked tests before it sends the invitation.
 */
#include "features/social/table_invitation.h"

#include "app/screen.h"
#include "features/social/buddy_info_extention.h"
#include "net/network_controller_lobby.h"
#include "protocol/Kavrin/Lobby/Buddy_ConnectCheck_Req.h"
#include "protocol/Kavrin/Lobby/InviteFriendlyGame_Req.h"
#include "tables/base/table_common.h"
#include "tables/poker/room/game_room_info.h"

namespace client::TableInvitation {

namespace {

const Kavrin::RoomInfo& RoomOfTable() { return GameRoomInfo::Instance().RoomInfo.ri; }

// An answer doesn't say whom it is for, so who still waits for one is asked about again.
void Ask(std::vector<std::string> pids, Kavrin::GAMEROOM_TYPE roomType) {
  std::vector<std::string>& asked = MyInfo::Instance().listCheckConnectionPid;
  // Ids still waiting are appended once each: asking for B while A waits sends B, A.
  for (const std::string& pid : asked)
    if (!std::ranges::count(pids, pid)) pids.push_back(pid);
  Kavrin::Lobby::Buddy_ConnectCheck_Req request;
  // The kept list is assigned first and the request is filled from it, so both name the same
  // players.
  request.playerIdList = asked = std::move(pids);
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

std::vector<std::string> TakeAsked() {
  return std::exchange(MyInfo::Instance().listCheckConnectionPid, {});
}

void AskBeforeInviting(Buddy_InfoExtention& buddy, double seconds) {
  constexpr float kMoments = 3;
  buddy.IsInvite = true;
  buddy.InviteTime = Clock::Real() + seconds;
  Managers::Indicator().ShowTimeLoading(kMoments, false, false);
  Ask({buddy.info.playerId}, RoomOfTable().roomType);
}

bool InviteIfAsked(Buddy_InfoExtention& buddy) {
  // The mark is cleared even when the deadline has passed, so one check leads to one invitation at
  // most. With 5 seconds granted at 100, an answer at 105 is already too late.
  if (!std::exchange(buddy.IsInvite, false) || Clock::Real() >= buddy.InviteTime) return false;
  Kavrin::Lobby::InviteFriendlyGame_Req request;
  request.targetPID = buddy.info.playerId;
  request.roomNum = RoomOfTable().roomNum;
  request.roomPWD = RoomOfTable().roomPWD;
  Managers::LobbyNetwork().LobbySend(request);
  return true;
}

}  // namespace client::TableInvitation
