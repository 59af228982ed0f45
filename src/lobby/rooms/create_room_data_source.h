#pragma once

#include "lobby/channels/channel_infos.h"
#include "lobby/scene/lobby_enum.h"

namespace client {

// The channels of the current game as a create-room popup offers them. It keeps them as they were
// when the popup opened.
class CreateRoomDataSource {
 public:
  explicit CreateRoomDataSource(CARD_GAME_CHANNEL_MODE channelMode);

  const std::vector<CasinoChannelInfo>& CasinoGameChannelList() const {
    return _dataCasinoGameChannelList;
  }
  const std::vector<CardChannelInfo>& CardGameChannelList() const {
    return _dataCardGameChannelList;
  }
  CARD_GAME_CHANNEL_MODE ChannelMode() const { return _channelMode; }

  // Null: none.
  const CasinoChannelInfo* GetCasinoGameChannelInfo(CASINO_CHANNEL channel) const;
  const CardChannelInfo* GetCardGameChannelInfoBySeed(int64_t seed) const;
  std::vector<int64_t> GetCardGameChannelSeedMoney() const;  // ascending, each once
  // 0 without such a channel.
  int64_t GetCasinoGameMinChips(CASINO_CHANNEL channel) const;
  int64_t GetCasinoGameMinBet(CASINO_CHANNEL channel) const;
  int64_t GetCasinoGameMaxBet(CASINO_CHANNEL channel) const;

 private:
  std::vector<CasinoChannelInfo> _dataCasinoGameChannelList;
  std::vector<CardChannelInfo> _dataCardGameChannelList;
  CARD_GAME_CHANNEL_MODE _channelMode;
};

}  // namespace client
