#pragma once
#include "tables/holdem/holdem_open_event.h"

namespace client {

// The server's last snapshot of the table. A running hand changes the views, not these records.
struct HoldemData {
  int HoldemSelectMaxUser = 0;  // 5: the layout with five seats; else the one with nine
  Holdem::RoomInfo HDRoomInfo;
  Holdem::GameInfo HDGameInfo;
  std::vector<Holdem::PlayerInfo> HDPlayerInfoList;
  Holdem::RoomOwnerInfo HDOwnerInfo;
  Holdem::RoomSeatInfo HDSeatInfo;
  // The next three are empty after a first entry.
  std::vector<Holdem::PotInfo> HDPotsInfo;
  Holdem::BattingButtonInfoList HDBetBtnList;
  std::string HDCurTurnPid;
  HoldemOpenEvent HDOpenEvent;
  Kavrin::TRESERVATION_TYPE HDLeaveReserveType{};

  // From an entry, a re-entry or a room answer.
  template <class Snapshot>
  void Take(const Snapshot& snapshot) {
    HDRoomInfo = snapshot.roomInfo;
    HDGameInfo = snapshot.gameInfo;
    HDPlayerInfoList = snapshot.playerInfos;
    HDOwnerInfo = snapshot.ownerInfo;
    HDSeatInfo = snapshot.seatInfo;
    if constexpr (requires { snapshot.potsInfo; }) {
      HDPotsInfo = snapshot.potsInfo;
      HDBetBtnList = snapshot.buttonList;
      HDCurTurnPid = snapshot.currentBetPlayerId;
    }
  }
};

}  // namespace client
