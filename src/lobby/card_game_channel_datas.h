#pragma once
#include "engine/component.h"
#include "protocol/Kavrin/ChannelConfigInfo.h"

namespace client {

// The channels of the card games, one list per game and currency side. Not built yet.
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
};

}  // namespace client
