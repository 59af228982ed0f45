#pragma once
#include "lobby/channels/channel_infos.h"
#include "protocol/Kavrin/Baccarat/ChannelConfigInfo.h"
#include "protocol/Kavrin/BlackJack/ChannelConfigInfo.h"
#include "protocol/Kavrin/Taisai/ChannelConfig.h"

namespace client {

// The channels of Baccarat, Blackjack and Taisai, as the lobby server gave them when the player
// entered the game's channels.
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
  // Whether that is the channel's highest bet; of Baccarat and Blackjack.
  template <class T>
  bool EqualsMaxBet(int channelCode, int64_t amount) const {
    const T* channel = GetChannelConfig<T>(channelCode);
    return channel && channel->config.maxBet == amount;
  }
  std::string GetCasinoGameChannelName(int gameCode, int channelCode) const;  // empty: none

  // As the lobby shows them, in its order.
  std::vector<CasinoChannelInfo> GetCasinoLobbyChannelList(int gameCode) const;
  std::vector<CasinoChannelInfo> GetBaccaratLobbyChannelList() const;
  std::vector<CasinoChannelInfo> GetBlackJackLobbyChannelList() const;
  std::vector<CasinoChannelInfo> GetTaisaiLobbyChannelList() const;
  // The first of them that admits the balance; -1: none.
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
