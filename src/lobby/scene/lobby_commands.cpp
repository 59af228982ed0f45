/*
 * Fills the load-view command from a place and tells the place's class on request.
 */
#include "lobby/scene/lobby_commands.h"

#include "app/navigation/location.h"
#include "app/navigation/locator_helper.h"
#include "lobby/scene/lobby_enum.h"

namespace client {

// GameCode must be read from LoadView, since the parameter has been moved from. This relies on
// LoadView being declared first.
LobbySceneCommand_LoadViewInfo::LobbySceneCommand_LoadViewInfo(std::shared_ptr<ILocation> place,
                                                               CARD_GAME_CHANNEL_MODE mode)
    : LoadView(std::move(place)),
      ChannelMode(mode),
      GameCode(LocatorHelper::GetLocationGameCode(LoadView.get())) {}

std::type_index LobbySceneCommand_LoadViewInfo::GetLocationType() const {
  const ILocation* place = LoadView.get();
  return place ? std::type_index(typeid(*place)) : std::type_index(typeid(void));
}

}  // namespace client
