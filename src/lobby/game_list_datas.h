#pragma once
#include "engine/component.h"
#include "protocol/Kavrin/GameServiceDisplayInfo_Game.h"

namespace client {

// The games of the main lobbies, as the lobby server lists them. Not built yet.
class GameListDatas : public Component {
  COMPONENT(GameListDatas, Component)
 public:
  std::vector<Kavrin::GameServiceDisplayInfo_Game> FyxCoinGameList;
  std::vector<Kavrin::GameServiceDisplayInfo_Game> PokerChipGameList;
};

}  // namespace client
