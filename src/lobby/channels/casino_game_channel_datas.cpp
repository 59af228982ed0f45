/*
 * Converts the channel configurations of three casino games into one common form for the lobby,
 * and names channels. Each list method passes its records through MakeInfo and then Arrange, and
 * GetCasinoLobbyChannelList chooses the method by game code. The quick start walks that finished
 * list, so it follows the lobby's order and skips what the lobby hides. An unknown game gives an
 * empty name, an empty list or -1.
 */
#include "lobby/channels/casino_game_channel_datas.h"

#include "app/data/channel.h"
#include "app/data/game_code.h"
#include "app/screen.h"

namespace client {

FIELDS(CasinoGameChannelDatas)

std::string CasinoGameChannelDatas::GetCasinoGameChannelName(int gameCode, int channelCode) const {
  // The name is made from the code alone; the configured lists aren't consulted. Each game has its
  // own code type, hence the casts.
  switch (gameCode) {
    case GAME_CODE_BACCARAT:
      return Utils::Localize::SetBctTitle(Kavrin::Baccarat::TCHANNEL_CODE(channelCode));
    case GAME_CODE_BLACKJACK:
      return Utils::Localize::SetBljTitle(Kavrin::BlackJack::TCHANNEL_CODE(channelCode));
    case GAME_CODE_TAISAI:
      return Utils::Localize::SetTaisaiTitle(Kavrin::Taisai::TCHANNEL_CODE(channelCode));
    default: return {};
  }
}

namespace {

template <class Config>
CasinoChannelInfo MakeInfo(int gameCode, const Config& config) {
  CasinoChannelInfo info{.GameCode = gameCode,
                         .channelCode = static_cast<int>(config.channelCode),
                         .channelName = LocalizeWapper::GetKeyString(config.channelName),
                         .minChips = config.minChips,
                         .maxChips = config.maxChips,
                         .minBet = config.minBet,
                         .maxBet = config.maxBet,
                         .channelType = config.channelType};
  // These branches are chosen at compile time, so the fields read for one game needn't exist in
  // another's config. Fields not copied keep their defaults.
  if constexpr (std::same_as<Config, Kavrin::Taisai::ChannelConfig>) {
    info.jackpotType = config.jackpotType;
    info.jackpot_list = config.jackpot_list;
  } else {
    info.displayOrder = config.displayOrder;
    info.winning_list = config.winning_list;
  }
  if constexpr (std::same_as<Config, Kavrin::BlackJack::ChannelConfig>)
    info.channelCriterion = config.channelCriterion;
  return info;
}

std::vector<CasinoChannelInfo> Arrange(std::vector<CasinoChannelInfo> channels) {
  // Only type 0 is shown. Taisai entries all keep displayOrder 0, so it is the stable sort that
  // leaves them in their configured order.
  std::erase_if(channels, [](const CasinoChannelInfo& each) { return each.channelType != 0; });
  std::ranges::stable_sort(channels, {}, &CasinoChannelInfo::displayOrder);
  return channels;
}

}  // namespace

std::vector<CasinoChannelInfo> CasinoGameChannelDatas::GetBaccaratLobbyChannelList() const {
  std::vector<CasinoChannelInfo> channels;
  for (const auto& each : ChannelListBaccarat)
    channels.push_back(MakeInfo(GAME_CODE_BACCARAT, each.config));
  return Arrange(std::move(channels));
}
std::vector<CasinoChannelInfo> CasinoGameChannelDatas::GetBlackJackLobbyChannelList() const {
  std::vector<CasinoChannelInfo> channels;
  for (const auto& each : ChannelListBlackjack)
    channels.push_back(MakeInfo(GAME_CODE_BLACKJACK, each.config));
  return Arrange(std::move(channels));
}
std::vector<CasinoChannelInfo> CasinoGameChannelDatas::GetTaisaiLobbyChannelList() const {
  std::vector<CasinoChannelInfo> channels;
  // Taisai's list holds the configs themselves, so there is no inner config to unwrap as for the
  // other two games.
  for (const auto& each : ChannelListTaisai) channels.push_back(MakeInfo(GAME_CODE_TAISAI, each));
  return Arrange(std::move(channels));
}
std::vector<CasinoChannelInfo> CasinoGameChannelDatas::GetCasinoLobbyChannelList(
    int gameCode) const {
  switch (gameCode) {
    case GAME_CODE_BACCARAT: return GetBaccaratLobbyChannelList();
    case GAME_CODE_BLACKJACK: return GetBlackJackLobbyChannelList();
    case GAME_CODE_TAISAI: return GetTaisaiLobbyChannelList();
    default: return {};
  }
}

int CasinoGameChannelDatas::GetQuickStartChannelCode(int gameCode, int64_t money) const {
  // Where several channels admit the balance, the one shown first wins, even if a later one has
  // lower limits.
  for (const CasinoChannelInfo& channel : GetCasinoLobbyChannelList(gameCode))
    if (Utils::Channel::IsAvailableChannel(money, channel)) return channel.channelCode;
  return -1;
}

}  // namespace client
