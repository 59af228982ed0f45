#pragma once
#include "engine/component.h"
#include "protocol/Kavrin/ChannelConfigInfo.h"

namespace client {

enum class CARD_GAME_CHANNEL_MODE : int;

// The channels of the card games, one list per game and currency side. So far it only looks them
// up.
class CardGameChannelDatas : public Component {
  COMPONENT(CardGameChannelDatas, Component)
 public:
  std::vector<Kavrin::ChannelConfigInfo> ChannelListSPoker, ChannelListSPokerGold,
      ChannelListSPokerMtoM;
  std::vector<Kavrin::ChannelConfigInfo> ChannelListBadugi, ChannelListBadugiGold,
      ChannelListBadugiMtoM;
  std::vector<Kavrin::ChannelConfigInfo> ChannelListNewPoker, ChannelListNewPokerGold,
      ChannelListNewPokerMtoM;
  std::vector<Kavrin::ChannelConfigInfo> ChannelListHoldem, ChannelListHoldemGold,
      ChannelListHoldemMtoM;

  using ChannelList = std::vector<Kavrin::ChannelConfigInfo>;
  // Null for what is no card game, or no side of one.
  const ChannelList* GetChannelConfig(int gameCode, CARD_GAME_CHANNEL_MODE mode) const;
  const Kavrin::ChannelConfigInfo* GetChannelConfigByChannelNo(int gameCode,
                                                               CARD_GAME_CHANNEL_MODE mode,
                                                               int channelNo) const;  // null: none
};

}  // namespace client
