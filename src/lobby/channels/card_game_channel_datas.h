#pragma once
#include "lobby/channels/channel_infos.h"
#include "protocol/Kavrin/ChannelConfigInfo.h"

namespace client {

enum class CARD_GAME_CHANNEL_MODE : int;

// The channels of the card games, one list per game and currency side, as the lobby server gave
// them when the player entered the game's channels.
class CardGameChannelDatas : public Component {
  COMPONENT(CardGameChannelDatas, Component)
 public:
  using ChannelList = std::vector<Kavrin::ChannelConfigInfo>;
  ChannelList ChannelListSPoker, ChannelListSPokerGold, ChannelListSPokerMtoM;
  ChannelList ChannelListBadugi, ChannelListBadugiGold, ChannelListBadugiMtoM;
  ChannelList ChannelListNewPoker, ChannelListNewPokerGold, ChannelListNewPokerMtoM;
  ChannelList ChannelListHoldem, ChannelListHoldemGold, ChannelListHoldemMtoM;

  // --- as they were configured. Null: none.
  void SetChannelConfig(int gameCode, ChannelList normal, ChannelList pokerChip,
                        ChannelList singleBattle);
  const ChannelList* GetChannelConfig(int gameCode, CARD_GAME_CHANNEL_MODE mode) const;
  const ChannelList* GetChannelConfig_Normal(int gameCode) const;
  const ChannelList* GetChannelConfig_PokerChip(int gameCode) const;
  const ChannelList* GetChannelConfig_SingleBattle(int gameCode) const;
  const Kavrin::ChannelConfigInfo* GetChannelConfigByChannelNo(int gameCode,
                                                               CARD_GAME_CHANNEL_MODE mode,
                                                               int channelNo) const;
  // Below 0: the channel with the highest stake.
  const Kavrin::ChannelConfigInfo* GetChannelConfigBySeed(int gameCode, CARD_GAME_CHANNEL_MODE mode,
                                                          int64_t seedMoney) const;
  std::string GetCardGameChannelName(int gameCode, CARD_GAME_CHANNEL_MODE mode,
                                     int channelCode) const;  // empty: none

  // --- as the lobby shows them, in its order
  std::vector<CardChannelInfo> GetCardGameLobbyChannelList(int gameCode,
                                                           CARD_GAME_CHANNEL_MODE mode) const;
  // The cheapest channel that admits the balance; -1: none. The free one may be left out where
  // there is another.
  int GetQuickStartChannelCode(int gameCode, CARD_GAME_CHANNEL_MODE mode, int64_t balance,
                               bool avoidFree = false) const;
  int GetRecommandChannelList(int gameCode, CARD_GAME_CHANNEL_MODE mode, int64_t balance) const {
    return GetQuickStartChannelCode(gameCode, mode, balance, true);
  }
};

}  // namespace client
