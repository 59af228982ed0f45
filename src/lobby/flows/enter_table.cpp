/*
 * Builds a quick-start request for a casino game, taking the channel that fits the chips and
 * reading the Baccarat mode whatever the game.
 */
#include "lobby/flows/enter_table.h"

#include "app/navigation/locator_helper.h"
#include "lobby/channels/casino_game_channel_datas.h"

namespace client {

Kavrin::Lobby::Lobby_CasinoQuickStart_Req CasinoQuickStart(int gameCode, int64_t chips) {
  return CasinoRequest(
      gameCode, Managers::Data().CasinoGameChannel().GetQuickStartChannelCode(gameCode, chips),
      Kavrin::ROOM_REQUEST_TYPE::ROOM_REQUEST_TYPE_QUICKSTART,
      static_cast<int>(LocatorHelper::GetBaccaratCustomMode()));
}

}  // namespace client
