/*
 * Holds the card games' channel lists and answers lookups on them, from the raw configuration up
 * to the list the lobby shows and the channel for a quick start. The lookups go through
 * GetChannelConfig, which maps a game and mode to one of twelve vectors, and SetChannelConfig
 * writes through the same mapping. The lobby list is a filtered and sorted copy, and the quick
 * start picks from that copy, so it can't return a channel the lobby hides. Raw lookups return
 * pointers into the vectors, and setting a list again invalidates pointers to its channels.
 */
#include "lobby/channels/card_game_channel_datas.h"

#include "app/data/channel.h"
#include "app/data/game_code.h"
#include "app/screen.h"
#include "lobby/scene/lobby_enum.h"

namespace client {

FIELDS(CardGameChannelDatas)

using enum CARD_GAME_CHANNEL_MODE;

// --- as they were configured --------------------------------------------------------------------

auto CardGameChannelDatas::GetChannelConfig(int gameCode, CARD_GAME_CHANNEL_MODE mode) const
    -> const ChannelList* {
  auto of = [&](const ChannelList& normal, const ChannelList& gold,
                const ChannelList& oneToOne) -> const ChannelList* {
    switch (mode) {
      case FYXCOIN: return &normal;
      // Both poker-chip modes read one list, so SetChannelConfig fills it once, under POKERCHIP.
      case POKERCHIP:
      case POKERCHIP_FRIEND: return &gold;
      case FYXCOIN_VS: return &oneToOne;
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
void CardGameChannelDatas::SetChannelConfig(int gameCode, ChannelList normal, ChannelList pokerChip,
                                            ChannelList singleBattle) {
  // The lookup is const, so the cast restores write access to a member of this object, which isn't
  // const here. For an unknown game the lookup gives null and the passed channels are dropped.
  auto set = [&](CARD_GAME_CHANNEL_MODE mode, ChannelList& channels) {
    if (auto* held = const_cast<ChannelList*>(GetChannelConfig(gameCode, mode)))
      *held = std::move(channels);
  };
  set(FYXCOIN, normal);
  set(POKERCHIP, pokerChip);
  set(FYXCOIN_VS, singleBattle);
}
auto CardGameChannelDatas::GetChannelConfig_Normal(int gameCode) const -> const ChannelList* {
  return GetChannelConfig(gameCode, FYXCOIN);
}
auto CardGameChannelDatas::GetChannelConfig_PokerChip(int gameCode) const -> const ChannelList* {
  return GetChannelConfig(gameCode, POKERCHIP);
}
auto CardGameChannelDatas::GetChannelConfig_SingleBattle(int gameCode) const -> const ChannelList* {
  return GetChannelConfig(gameCode, FYXCOIN_VS);
}

const Kavrin::ChannelConfigInfo* CardGameChannelDatas::GetChannelConfigByChannelNo(
    int gameCode, CARD_GAME_CHANNEL_MODE mode, int channelNo) const {
  if (const ChannelList* channels = GetChannelConfig(gameCode, mode))
    for (const Kavrin::ChannelConfigInfo& channel : *channels)
      if (channel.channelCode == channelNo) return &channel;
  return nullptr;
}

const Kavrin::ChannelConfigInfo* CardGameChannelDatas::GetChannelConfigBySeed(
    int gameCode, CARD_GAME_CHANNEL_MODE mode, int64_t seedMoney) const {
  const ChannelList* channels = GetChannelConfig(gameCode, mode);
  if (!channels || channels->empty()) return nullptr;
  // In Hold'em only the nine-player channels can match; other games have no such condition.
  auto isFullTable = [&](const Kavrin::ChannelConfigInfo& channel) {
    return gameCode != GAME_CODE_HOLDEM || channel.config.max_player == 9;
  };
  const Kavrin::ChannelConfigInfo* highest = &channels->front();
  for (const Kavrin::ChannelConfigInfo& channel : *channels) {
    if (!isFullTable(channel)) continue;
    // A stake of 0 or more needs an exact match, and the first one wins. With full-table stakes of
    // 100, 500 and 1000, asking for 500 returns the second channel, 300 returns null, and -1
    // returns the third.
    if (seedMoney >= 0 && channel.config.seed == seedMoney) return &channel;
    if (channel.config.seed > highest->config.seed) highest = &channel;
  }
  return seedMoney < 0 ? highest : nullptr;
}

std::string CardGameChannelDatas::GetCardGameChannelName(int gameCode, CARD_GAME_CHANNEL_MODE mode,
                                                         int channelCode) const {
  const Kavrin::ChannelConfigInfo* channel =
      GetChannelConfigByChannelNo(gameCode, mode, channelCode);
  return channel ? LocalizeWapper::GetKeyString(channel->config.channelName) : std::string();
}

// --- as the lobby shows them --------------------------------------------------------------------

std::vector<CardChannelInfo> CardGameChannelDatas::GetCardGameLobbyChannelList(
    int gameCode, CARD_GAME_CHANNEL_MODE mode) const {
  const ChannelList* channels = GetChannelConfig(gameCode, mode);
  if (!channels || channels->empty()) {
    DebugLog::KELog("카드 게임로비의 채널 리스트 정보가 없음");
    return {};
  }
  bool isPokerChip = mode == POKERCHIP || mode == POKERCHIP_FRIEND;
  // Hold'em channels for five players are left out in each mode. Poker-chip modes then keep type 0
  // only, while the others drop show_order -1 and -2 and types 2 and 3, so a type 1 channel can
  // still appear there.
  auto isShown = [&](const Kavrin::ChannelConfig& config) {
    if (gameCode == GAME_CODE_HOLDEM && config.max_player == 5) return false;
    if (isPokerChip) return config.channel_type == 0;
    return config.show_order != -1 && config.show_order != -2 && config.channel_type != 2 &&
           config.channel_type != 3;
  };
  std::vector<CardChannelInfo> shown;
  for (const Kavrin::ChannelConfigInfo& channel : *channels) {
    const Kavrin::ChannelConfig& config = channel.config;
    if (!isShown(config)) continue;
    shown.push_back({.gameCode = gameCode,
                     .channelCode = channel.channelCode,
                     .channelName = LocalizeWapper::GetKeyString(config.channelName),
                     .channel_type = config.channel_type,
                     .jp_enable = config.jp_enable,
                     .min = config.min,
                     .max = config.max,
                     .show_order = config.show_order,
                     .smallBlind = config.smallBlind,
                     .seed = config.seed,
                     .rankInfoList = channel.channelRanking,
                     .jackpot_list = config.jackpot_list,
                     .winning_list = config.winning_list});
  }
  // Poker-chip channels are ordered by stake, the others by their configured show_order. The
  // stable sort keeps channels with equal keys in the configured order.
  if (isPokerChip)
    std::ranges::stable_sort(shown, {}, &CardChannelInfo::seed);
  else
    std::ranges::stable_sort(shown, {}, &CardChannelInfo::show_order);
  return shown;
}

int CardGameChannelDatas::GetQuickStartChannelCode(int gameCode, CARD_GAME_CHANNEL_MODE mode,
                                                   int64_t balance, bool avoidFree) const {
  constexpr int kFreeChannel = 1;
  std::vector<CardChannelInfo> channels = GetCardGameLobbyChannelList(gameCode, mode);
  // Sorted again because lists outside the poker-chip modes arrive in show_order, while the loop
  // below relies on the lowest stake coming first.
  std::ranges::stable_sort(channels, {}, &CardChannelInfo::seed);
  int found = -1;
  for (const CardChannelInfo& channel : channels) {
    if (channel.channel_type != 0 || !Utils::Channel::IsAvailableChannel(balance, channel))
      continue;
    // With avoidFree the free channel is only remembered. If channels 1 and 4 both admit the
    // balance, 4 is returned; if only 1 does, the loop runs out and 1 is returned.
    if (!avoidFree || channel.channelCode != kFreeChannel) return channel.channelCode;
    found = kFreeChannel;
  }
  return found;
}

}  // namespace client
