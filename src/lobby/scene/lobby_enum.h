#pragma once
#include "app/data/channel.h"

namespace client {
inline namespace LobbyEnum {

enum class MoveAction : int { Out, In };
enum class SLOT_POSTER_TYPE : int { NONE, INDICATOR, POSTER, BANNER };
enum class SLOT_INDICATOR_TYPE : int {
  INDICATOR_NONE,
  INDICATOR_RECOMMEND,
  INDICATOR_RELATION,
  INDICATOR_ALL,
  INDICATOR_RECENTLY
};
enum class SLOT_POSTER_KIND : int { NONE, SINGLE, DOUBLE };
enum class LOBBY_BACKGROUND_TYPE : int { NONE, SLOT, FYXCOIN, POKERCHIP };  // tab + 1

// The two levels of a player, one per currency side.
enum class LevelType : int { Fyxcoin, Pokerchip };
ENUM_NAMES(LevelType, Fyxcoin, Pokerchip)

}  // namespace LobbyEnum

}  // namespace client
