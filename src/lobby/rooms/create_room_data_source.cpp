/*
 * Loads the channels of the game at the current location once, at construction, and answers
 * lookups from that copy. A card game fills the card list and another game the casino list, so one
 * of the two stays empty and its lookups find nothing. The pointers handed out point into these
 * lists and must not outlive this object.
 */
#include "lobby/rooms/create_room_data_source.h"

#include "app/data/game_code.h"
#include "app/navigation/locator_helper.h"
#include "app/screen.h"
#include "lobby/channels/card_game_channel_datas.h"
#include "lobby/channels/casino_game_channel_datas.h"

namespace client {

CreateRoomDataSource::CreateRoomDataSource(CARD_GAME_CHANNEL_MODE channelMode)
    : _channelMode(channelMode) {
  int gameCode = LocatorHelper::GetLocationGameCode();
  if (IsCardGame(gameCode))
    _dataCardGameChannelList =
        Managers::Data().CardGameChannel().GetCardGameLobbyChannelList(gameCode, channelMode);
  else
    _dataCasinoGameChannelList =
        Managers::Data().CasinoGameChannel().GetCasinoLobbyChannelList(gameCode);
}

const CasinoChannelInfo* CreateRoomDataSource::GetCasinoGameChannelInfo(
    CASINO_CHANNEL channel) const {
  for (const CasinoChannelInfo& each : _dataCasinoGameChannelList)
    if (each.channelCode == static_cast<int>(channel)) return &each;
  return nullptr;
}
const CardChannelInfo* CreateRoomDataSource::GetCardGameChannelInfoBySeed(int64_t seed) const {
  // The first match wins, so where two channels share a stake, the one earlier in the list is
  // taken.
  for (const CardChannelInfo& each : _dataCardGameChannelList)
    if (each.seed == seed) return &each;
  return nullptr;
}

std::vector<int64_t> CreateRoomDataSource::GetCardGameChannelSeedMoney() const {
  std::vector<int64_t> seeds;
  for (const CardChannelInfo& each : _dataCardGameChannelList)
    if (each.seed > 0) seeds.push_back(each.seed);
  // unique drops only neighbouring repeats, so the sort has to come first: 500, 100, 500 becomes
  // 100, 500, 500 and then 100, 500.
  std::ranges::sort(seeds);
  seeds.erase(std::ranges::unique(seeds).begin(), seeds.end());
  return seeds;
}

int64_t CreateRoomDataSource::GetCasinoGameMinChips(CASINO_CHANNEL channel) const {
  // The result doesn't tell a missing channel from one whose minimum is 0.
  const CasinoChannelInfo* info = GetCasinoGameChannelInfo(channel);
  return info ? info->minChips : 0;
}
int64_t CreateRoomDataSource::GetCasinoGameMinBet(CASINO_CHANNEL channel) const {
  const CasinoChannelInfo* info = GetCasinoGameChannelInfo(channel);
  return info ? info->minBet : 0;
}
int64_t CreateRoomDataSource::GetCasinoGameMaxBet(CASINO_CHANNEL channel) const {
  const CasinoChannelInfo* info = GetCasinoGameChannelInfo(channel);
  return info ? info->maxBet : 0;
}

}  // namespace client
