/*
 * Keeps the table's player records in an array indexed by seat and answers questions about
 * ownership, closed seats and the channel. A seat number of -1 marks an empty record, so the
 * queries test the number before they use a record.
 */
#include "tables/blackjack/blackjack_data.h"

#include "app/screen.h"
#include "lobby/channels/casino_game_channel_datas.h"

namespace client {

// With seats 1 and 3 both owned by seat 1, only record 1 matches. The pointer leads into
// bljPlayerInfos, so a later change of that seat shows through it.
const bj::PlayerInfo* BlackjackData::GetMyBljPlayerInfo() const {
  std::string myId = MyInfo::Instance().PID();
  for (const bj::PlayerInfo& info : bljPlayerInfos)
    if (info.seatNum >= 0 && info.seatNum == info.ownerSeatNum && info.playerId == myId)
      return &info;
  return nullptr;
}

std::vector<bj::PlayerInfo> BlackjackData::GetMyBljPlayerInfoList() const {
  std::vector<bj::PlayerInfo> mine;
  if (const bj::PlayerInfo* me = GetMyBljPlayerInfo())
    for (const bj::PlayerInfo& info : bljPlayerInfos)
      if (info.ownerSeatNum == me->ownerSeatNum) mine.push_back(info);
  return mine;
}

std::vector<bj::PlayerInfo> BlackjackData::GetBljPlayerInfoList() const {
  std::vector<bj::PlayerInfo> seated;
  for (const bj::PlayerInfo& info : bljPlayerInfos)
    if (info.seatNum >= 0) seated.push_back(info);
  return seated;
}

bool BlackjackData::IsMine(int seat) const {
  const bj::PlayerInfo* me = GetMyBljPlayerInfo();
  // An emptied seat has owner -1 and cannot match, because the player's own number is at least 0.
  return me && IsSeatNumber(seat) && bljPlayerInfos[seat].ownerSeatNum == me->ownerSeatNum;
}

bool BlackjackData::IsClosed(int seat) const {
  return seat >= 0 && seat < std::ssize(bljSeatInfo.seatStatus) &&
         bljSeatInfo.seatStatus[seat] != 0;
}

int BlackjackData::ChannelCode() const {
  return bljRoomInfo ? std::max(static_cast<int>(bljRoomInfo->channelCode), 0) : 0;
}

const bj::ChannelConfig* BlackjackData::Channel() const {
  if (!bljRoomInfo) return nullptr;
  const auto* channel =
      Managers::Data().CasinoGameChannel().GetChannelConfig<bj::ChannelConfigInfo>(ChannelCode());
  return channel ? &channel->config : nullptr;
}

bool BlackjackData::AddPlayerInfo(const bj::PlayerInfo& info) {
  if (!IsSeatNumber(info.seatNum) || !IsSeatNumber(info.ownerSeatNum)) return false;
  bljPlayerInfos[info.seatNum] = info;
  return true;
}

void BlackjackData::SetPlayerInfos(std::span<const bj::PlayerInfo> infos) {
  // Adding overwrites only the seats that are named, so players who left must be cleared first.
  for (int seat = 0; seat < kSeats; ++seat) RemovePlayerInfo(seat);
  for (const bj::PlayerInfo& info : infos) AddPlayerInfo(info);
}

void BlackjackData::RemovePlayerInfo(int seat) {
  if (!IsSeatNumber(seat)) return;
  bj::PlayerInfo& info = bljPlayerInfos[seat];
  // The other fields, such as chips, keep their old values.
  info.seatNum = info.ownerSeatNum = -1;
  info.playerId.clear();
}

}  // namespace client
