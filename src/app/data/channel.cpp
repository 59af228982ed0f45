/*
 * Maps a poker channel's seed money to its grade name by exact match: 100 gives "semipro", 150 an
 * empty view.
 */
#include "app/data/channel.h"

namespace client {

std::string_view Utils::Channel::PokerSeedMoneyToChannelName(int64_t seedMoney) {
  switch (seedMoney) {
    case 1: return "rookie";
    case 10: return "amateur";
    case 100: return "semipro";
    case 1000: return "pro";
    case 3000: return "champ";
    case 5000: return "expert";
    case 10'000: return "master";
    case 20'000: return "grand";
    case 30'000: return "legend";
    default: return {};
  }
}

}  // namespace client
