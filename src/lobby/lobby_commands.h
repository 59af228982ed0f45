#pragma once
#include "app/command.h"

namespace client {

// The channel views rebuild for that game and side.
struct LobbySceneCommand_RefreshChannelView : Command {
  int gameCode, channelMode, baccaratCustom;
  LobbySceneCommand_RefreshChannelView(int gameCode, int channelMode, int baccaratCustom)
      : gameCode(gameCode), channelMode(channelMode), baccaratCustom(baccaratCustom) {}
};

}  // namespace client
