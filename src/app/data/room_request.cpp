/*
 * Tells which game a pending entry is for, and resets the state of entering rooms.
 */
#include "app/data/room_request.h"

#include "protocol/Kavrin/CasinoQuickStartInfo.h"
#include "protocol/Kavrin/QuickStartInfo.h"

namespace client {

FIELDS(GameRoomDatas)

int RequestGameRoom::GameCode() const {
  // The card ticket wins if both are set.
  if (CardGameQuickStartInfo) return static_cast<int>(CardGameQuickStartInfo->gameCode);
  if (CasinoGameQuickStartInfo) return static_cast<int>(CasinoGameQuickStartInfo->gameCode);
  return GAME_CODE_NULL;
}
void RequestGameRoom::Clear() { *this = {}; }

void GameRoomDatas::Clear() {
  SelectGameInfo = nullptr;
  // An empty request and not nullptr, so that readers can use it without a check.
  RequestGameRoomInfo = RequestGameRoom();
  ForgetDestination();
  WaitingInvitation = nullptr;
}

void GameRoomDatas::ForgetDestination() {
  AcceptMoveRoomInfo = nullptr;
  AcceptinvitationInfo = nullptr;
}

}  // namespace client
