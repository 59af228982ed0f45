#pragma once
#include "app/data/game_code.h"

namespace client {

// The scenes of the tables. Machines have theirs by number.
inline constexpr std::pair<int, std::string_view> kGameScenes[] = {
    {GAME_CODE_POKER, "Scene_Game_7Poker"},      {GAME_CODE_BADUKI, "Scene_Game_Badugi"},
    {GAME_CODE_NEWPOKER, "Scene_Game_NewPoker"}, {GAME_CODE_HOLDEM, "Scene_Holdem"},
    {GAME_CODE_BACCARAT, "Scene_Baccarrat"},     {GAME_CODE_BLACKJACK, "Scene_Blackjack"},
    {GAME_CODE_TAISAI, "Scene_Taisai"}};

}  // namespace client
