/*
 * Keeps the room's player list addressable by seat and answers questions about the own player and
 * the channel's limits. SetPlayers first sizes the list to the table's seats; Seat, PlayerAt and
 * Vacate then work within that size and treat other numbers as no seat. An empty seat stays in the
 * list as a record with seat number -1.
 */
#include "tables/baccarat/baccarat_data.h"

#include "app/screen.h"
#include "lobby/channels/casino_game_channel_datas.h"
#include "tables/baccarat/baccarat_common.h"

namespace client {

bct::PlayerInfo* BaccaratData::GetMyBctPlayerInfo() {
  std::string me = MyInfo::Instance().PID();
  for (bct::PlayerInfo& player : bctPlayerInfos)
    if (player.seatNum >= 0 && player.playerId == me) return &player;
  return nullptr;
}

int BaccaratData::MySeat() {
  const bct::PlayerInfo* me = GetMyBctPlayerInfo();
  return me ? me->seatNum : -1;
}

bct::PlayerInfo* BaccaratData::PlayerAt(int seat) {
  if (seat < 0 || seat >= std::ssize(bctPlayerInfos)) return nullptr;
  bct::PlayerInfo& player = bctPlayerInfos[seat];
  return player.seatNum == -1 ? nullptr : &player;
}

void BaccaratData::SetPlayers(const std::vector<bct::PlayerInfo>& players) {
  bct::PlayerInfo nobody;
  nobody.seatNum = -1;
  bctPlayerInfos.assign(baccarat::kSeats, nobody);
  for (const bct::PlayerInfo& player : players) Seat(player);
}

bool BaccaratData::Seat(const bct::PlayerInfo& player) {
  if (player.seatNum < 0 || player.seatNum >= std::ssize(bctPlayerInfos)) return false;
  bctPlayerInfos[player.seatNum] = player;
  return true;
}

void BaccaratData::Vacate(int seat) {
  if (bct::PlayerInfo* player = PlayerAt(seat)) {
    // The other fields keep their old values, so the seat number is what tells that nobody sits
    // here.
    player->seatNum = -1;
    player->playerId.clear();
  }
}

int BaccaratData::ChannelCode() const {
  return bctRoomInfo ? static_cast<int>(bctRoomInfo->channelCode) : 0;
}

const bct::ChannelConfig* BaccaratData::Channel() const {
  if (!bctRoomInfo) return nullptr;
  const auto* channel =
      Managers::Data().CasinoGameChannel().GetChannelConfig<bct::ChannelConfigInfo>(ChannelCode());
  return channel ? &channel->config : nullptr;
}

bool BaccaratData::IsMaxBet(int64_t amount) const {
  // Without a known channel no amount counts as the maximum.
  const bct::ChannelConfig* channel = Channel();
  return channel && channel->maxBet == amount;
}

}  // namespace client
