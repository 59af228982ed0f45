#pragma once
#include "app/base/held.h"
#include "protocol/Kavrin/ChannelCriterion.h"
#include "protocol/Kavrin/TRESERVATION_TYPE.h"
#include "protocol/baccarat.h"

namespace client {

namespace bct = Kavrin::Baccarat;

// The state of the Baccarat room, as the server has told it.
struct BaccaratData {
  Held<bct::RoomInfo> bctRoomInfo = bct::RoomInfo();  // none from a lost network to the re-entry
  bct::GameInfo bctGameInfo;
  std::vector<bct::PlayerInfo> bctPlayerInfos;  // by seat; seat number -1: empty
  Kavrin::TRESERVATION_TYPE bctReservation{};
  bct::RoomOwnerInfo bctOwnerInfo;
  bct::RoomSeatInfo bctSeatInfo;
  Kavrin::ChannelCriterion bctChannelCriterion;
  bool bctWasPlayerBet = false, bctWasBankerBet = false;  // in an earlier round: he may rebet
  bool bctFirstInGame = false;                            // the table has been set up once
  int bctCustomMode = 1;

  bool IsClassicMode() const { return bctCustomMode == 1; }
  bool BctOwner(std::string_view playerId) const { return bctOwnerInfo.playerId == playerId; }
  bct::PlayerInfo* GetMyBctPlayerInfo();  // null: he watches
  int MySeat();                           // -1: he watches
  bct::PlayerInfo* PlayerAt(int seat);    // null: empty, or no such seat

  // Both keep the list indexed by seat. A record whose seat the table lacks is dropped.
  void SetPlayers(const std::vector<bct::PlayerInfo>& players);
  bool Seat(const bct::PlayerInfo& player);
  void Vacate(int seat);

  int ChannelCode() const;                    // 0: in no room
  const bct::ChannelConfig* Channel() const;  // null: not in the lobby's list
  bool IsMaxBet(int64_t amount) const;
};

}  // namespace client
