#pragma once
#include "app/base/held.h"
#include "protocol/Kavrin/ChannelCriterion.h"
#include "protocol/Kavrin/TRESERVATION_TYPE.h"
#include "tables/blackjack/declarations.h"

namespace client {

// The client's state of the Blackjack room that it is in.
struct BlackjackData {
  static constexpr int kSeats = 5;

  // The distances between the cards of a hand: usually, of a long one, and of a waiting split hand.
  static constexpr float BjCardInterval = 28, Bj7OverCardInterval = 5, BjSplitCardInterval = 28;

  Held<bj::RoomInfo> bljRoomInfo = bj::RoomInfo();  // none while the connection is lost
  bj::GameInfo bljGameInfo;                         // as it was at the entry
  // By seat. The further seats of a player have the number of his first one as their ownerSeatNum.
  std::array<bj::PlayerInfo, kSeats> bljPlayerInfos;
  Kavrin::TRESERVATION_TYPE bljReservation{};
  int64_t bljTotalSameBetMoney = 0;  // the bets of the player's first seat in the last hand
  bj::RoomOwnerInfo bljOwnerInfo;
  bj::RoomSeatInfo bljSeatInfo;
  Kavrin::ChannelCriterion bljChannelCriterion;
  // By seat, as they were at the re-entry.
  std::vector<int16_t> BljVecCompleteBetting, BljVecSeatWinning, BljTopGainChipList;

  BlackjackData() { SetPlayerInfos({}); }

  bool bPassedByShop = false;  // cleared by Popup_Insurance

  static bool IsSeatNumber(int seat) { return seat >= 0 && seat < kSeats; }

  const bj::PlayerInfo* GetMyBljPlayerInfo() const;  // of the first seat; null: the player watches
  std::vector<bj::PlayerInfo> GetMyBljPlayerInfoList() const;
  std::vector<bj::PlayerInfo> GetBljPlayerInfoList() const;  // of all taken seats
  bool IsMine(int seat) const;
  bool BljOwner(std::string_view playerId) const { return bljOwnerInfo.playerId == playerId; }
  bool IsClosed(int seat) const;
  int ChannelCode() const;                   // 0 without a room
  const bj::ChannelConfig* Channel() const;  // null: unknown

  // A record goes to the seat that it names. False, and no change, if the table has no such seats.
  bool AddPlayerInfo(const bj::PlayerInfo& info);
  bool UpdatePlayerInfo(const bj::PlayerInfo& info) { return AddPlayerInfo(info); }
  void SetPlayerInfos(std::span<const bj::PlayerInfo> infos);
  void RemovePlayerInfo(int seat);
};

}  // namespace client
