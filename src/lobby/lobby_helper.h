#pragma once
#include <cstdint>

namespace Kavrin::Lobby {
enum class ITEM_SUB_CATEGORY : int32_t;
}

namespace client::LobbyHelper {

// Whether a balance is above its limit and the time to spend the excess still runs. What has run
// out is cleared.
bool IsOverMoney(Kavrin::Lobby::ITEM_SUB_CATEGORY goods);
bool IsOverPokerChipBank();

}  // namespace client::LobbyHelper
