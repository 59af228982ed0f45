#pragma once
#include "engine/component.h"
#include "protocol/Kavrin/Baccarat/ChannelConfigInfo.h"
#include "protocol/Kavrin/BlackJack/ChannelConfigInfo.h"
#include "protocol/Kavrin/Taisai/ChannelConfig.h"

namespace client {

// The channels of Baccarat, Blackjack and Taisai. So far it only looks them up.
class CasinoGameChannelDatas : public Component {
  COMPONENT(CasinoGameChannelDatas, Component)
 public:
  std::vector<Kavrin::Baccarat::ChannelConfigInfo> ChannelListBaccarat;
  std::vector<Kavrin::BlackJack::ChannelConfigInfo> ChannelListBlackjack;
  std::vector<Kavrin::Taisai::ChannelConfig> ChannelListTaisai;

  // By the record of the game's list; null: none.
  //   GetChannelConfig<Kavrin::Baccarat::ChannelConfigInfo>(code)
  template <class T>
  const T* GetChannelConfig(int channelCode) const {
    for (const T& channel : ChannelList<T>())
      if (static_cast<int>(ConfigOf(channel).channelCode) == channelCode) return &channel;
    return nullptr;
  }
  // The first channel that admits the balance; -1: none.
  int GetQuickStartChannelCode(int gameCode, int64_t money) const;

 private:
  template <class T>
  const std::vector<T>& ChannelList() const {
    if constexpr (std::same_as<T, Kavrin::Baccarat::ChannelConfigInfo>)
      return ChannelListBaccarat;
    else if constexpr (std::same_as<T, Kavrin::BlackJack::ChannelConfigInfo>)
      return ChannelListBlackjack;
    else
      return ChannelListTaisai;
  }
  template <class T>
  static const auto& ConfigOf(const T& channel) {
    if constexpr (requires { channel.config; })
      return channel.config;
    else
      return channel;
  }
};

}  // namespace client
