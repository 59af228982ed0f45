#pragma once
// The lobby's tabs, the grades of channels and whether a balance admits to one, and avatar codes.

namespace client {

inline namespace LobbyEnum {
enum class BottomGameTab : int { None = -1, Slot, FyxCoin, PokerChip };
enum class CASINO_CHANNEL : int {
  CHANNEL_NONE,
  CHANNEL_ROOKIE,
  CHANNEL_PRO,
  CHANNEL_MASTER,
  CHANNEL_GRAND,
  CHANNEL_LEGEND
};
}  // namespace LobbyEnum

// The currency side of a card game's channels.
enum class CARD_GAME_CHANNEL_MODE : int {
  NONE = -1,
  FYXCOIN,
  POKERCHIP,
  FYXCOIN_VS,       // one against one
  POKERCHIP_FRIEND  // friends' rooms
};

namespace Utils::Channel {
// -1: no upper limit.
inline bool IsAvailableChannel(int64_t balance, int64_t min, int64_t max) {
  return balance >= min && (max == -1 || balance < max);
}
// Any record of a channel: with min and max, or with minChips and maxChips.
template <class Channel>
bool IsAvailableChannel(int64_t balance, const Channel& channel) {
  if constexpr (requires { channel.minChips; })
    return IsAvailableChannel(balance, channel.minChips, channel.maxChips);
  else
    return IsAvailableChannel(balance, channel.min, channel.max);
}
std::string_view PokerSeedMoneyToChannelName(int64_t seedMoney);  // empty: none
}  // namespace Utils::Channel

namespace Utils::Avata {
// To one of the four default avatars.
constexpr int VCAvataConvert(int avatarCode) {
  int rest = avatarCode % 4;
  return rest < 1 ? 1501 : 1501 + rest;
}
}  // namespace Utils::Avata

// The avatar to show for a code from the server: codes of the older avatars become default ones.
constexpr int CurrentAvatarCode(int code) {
  constexpr int kFirstAvatarItem = 1500;
  return code < kFirstAvatarItem ? Utils::Avata::VCAvataConvert(code) : code;
}

}  // namespace client
