#pragma once
#include "app/base/held.h"
#include "app/data/game_code.h"

namespace Kavrin {
struct CasinoQuickStartInfo;
struct GameServiceDisplayInfo;
struct GSServerInfo;
struct InvitationCard;
struct QuickStartInfo;
}  // namespace Kavrin

namespace client {

struct MoveRoomData;

// A pending entry into a table: the ticket, and the server to present it to.
struct RequestGameRoom {
  Held<Kavrin::QuickStartInfo> CardGameQuickStartInfo;
  Held<Kavrin::CasinoQuickStartInfo> CasinoGameQuickStartInfo;
  Held<Kavrin::GSServerInfo> ServerInfo;

  int GameCode() const;  // GAME_CODE_NULL without a ticket
  void Clear();
};

// The state of entering rooms, which must outlive a change of scene.
class GameRoomDatas : public Component {
  COMPONENT(GameRoomDatas, Component)
 public:
  Held<Kavrin::GameServiceDisplayInfo> SelectGameInfo;
  Held<RequestGameRoom> RequestGameRoomInfo = RequestGameRoom();  // never none
  Held<MoveRoomData> AcceptMoveRoomInfo;  // to another room, accepted at a table
  Held<Kavrin::InvitationCard> AcceptinvitationInfo;
  Held<Kavrin::InvitationCard> WaitingInvitation;  // came before the login; not yet shown
  int64_t channel_active_money_1vs1 = 0;

  void Clear();
  // The player stays at his table, so a later departure must not lead to where this one would have.
  void ForgetDestination();
};

}  // namespace client
