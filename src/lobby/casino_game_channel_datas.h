#pragma once
#include "engine/component.h"
#include "protocol/Kavrin/Baccarat/ChannelConfigInfo.h"
#include "protocol/Kavrin/BlackJack/ChannelConfigInfo.h"
#include "protocol/Kavrin/Taisai/ChannelConfig.h"

namespace client {

// The channels of Baccarat, Blackjack and Taisai. Not built yet.
class CasinoGameChannelDatas : public Component {
  COMPONENT(CasinoGameChannelDatas, Component)
 public:
  std::vector<Kavrin::Baccarat::ChannelConfigInfo> ChannelListBaccarat;
  std::vector<Kavrin::BlackJack::ChannelConfigInfo> ChannelListBlackjack;
  std::vector<Kavrin::Taisai::ChannelConfig> ChannelListTaisai;
};

}  // namespace client
