#pragma once
#include <typeindex>

#include "app/base/command.h"

namespace client {

struct ILocation;
enum class CARD_GAME_CHANNEL_MODE : int;
inline namespace LobbyEnum {
enum class LOBBY_BACKGROUND_TYPE : int;
}

// The lobby shows the view of a place.
struct LobbySceneCommand_LoadViewInfo : Command {
  std::shared_ptr<ILocation> LoadView;
  CARD_GAME_CHANNEL_MODE ChannelMode{};
  int GameCode = 0;  // of the place; 0: none

  LobbySceneCommand_LoadViewInfo() = default;
  LobbySceneCommand_LoadViewInfo(std::shared_ptr<ILocation> place, CARD_GAME_CHANNEL_MODE mode);
  std::type_index GetLocationType() const;  // the place's own class; void: none
};

// The channel views rebuild for that game and side.
struct LobbySceneCommand_RefreshChannelView : Command {
  int GameCode, ChannelMode, BaccaratCustom;
  LobbySceneCommand_RefreshChannelView(int gameCode, int channelMode, int baccaratCustom)
      : GameCode(gameCode), ChannelMode(channelMode), BaccaratCustom(baccaratCustom) {}
};

struct LobbyCommandChangeBackground : Command {
  LOBBY_BACKGROUND_TYPE BackType;
  explicit LobbyCommandChangeBackground(LOBBY_BACKGROUND_TYPE type) : BackType(type) {}
};

// A tab change has failed: the bar goes back to the tab before.
struct LobbyCommand_ReturnBottomMenuBackground : Command {};

// Refreshes the badges of the inventory and of the missions.
struct LobbyInventoryNewCommnad : Command {};
struct LobbyMissionNewCommnad : Command {};

}  // namespace client
