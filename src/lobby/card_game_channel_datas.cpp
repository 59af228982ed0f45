/*
 * Finds the channel list for a game and mode, and a single channel in that list by its code. The
 * game code selects three lists, and the mode then picks one of the three. Results point into this
 * component's own vectors, so a channel pointer holds only until its vector changes.
 */
#include "lobby/card_game_channel_datas.h"

#include "app/game_code.h"
#include "lobby/lobby_enum.h"

namespace client {

FIELDS(CardGameChannelDatas)

auto CardGameChannelDatas::GetChannelConfig(int gameCode, CARD_GAME_CHANNEL_MODE mode) const
    -> const ChannelList* {
  auto of = [&](const ChannelList& normal, const ChannelList& gold,
                const ChannelList& oneToOne) -> const ChannelList* {
    switch (mode) {
      case CARD_GAME_CHANNEL_MODE::FYXCOIN: return &normal;
      // Both poker-chip modes share the gold list.
      case CARD_GAME_CHANNEL_MODE::POKERCHIP:
      case CARD_GAME_CHANNEL_MODE::POKERCHIP_FRIEND: return &gold;
      case CARD_GAME_CHANNEL_MODE::FYXCOIN_VS: return &oneToOne;
      default: return nullptr;
    }
  };
  switch (gameCode) {
    case GAME_CODE_POKER:
      return of(ChannelListSPoker, ChannelListSPokerGold, ChannelListSPokerMtoM);
    case GAME_CODE_BADUKI:
      return of(ChannelListBadugi, ChannelListBadugiGold, ChannelListBadugiMtoM);
    case GAME_CODE_NEWPOKER:
      return of(ChannelListNewPoker, ChannelListNewPokerGold, ChannelListNewPokerMtoM);
    case GAME_CODE_HOLDEM:
      return of(ChannelListHoldem, ChannelListHoldemGold, ChannelListHoldemMtoM);
    default: return nullptr;
  }
}

const Kavrin::ChannelConfigInfo* CardGameChannelDatas::GetChannelConfigByChannelNo(
    int gameCode, CARD_GAME_CHANNEL_MODE mode, int channelNo) const {
  // An unknown game or mode gives a null list, which skips the loop and ends in the same null as a
  // code that isn't found.
  if (const ChannelList* channels = GetChannelConfig(gameCode, mode))
    for (const Kavrin::ChannelConfigInfo& channel : *channels)
      if (channel.channelCode == channelNo) return &channel;
  return nullptr;
}

}  // namespace client
