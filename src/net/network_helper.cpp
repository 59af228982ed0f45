#include "net/network_helper.h"

#include "app/hub/managers.h"
#include "net/network_controller_game.h"
#include "net/network_controller_lobby.h"

namespace client {

Ref<NetworkController> NetworkHelper::Lobby() { return Managers::LobbyNetwork(); }
Ref<NetworkController> NetworkHelper::Game() { return Managers::GameNetwork(); }

bool NetworkHelper::Send(const Ref<NetworkController>& network, const IRuxMsg& request) {
  return network->Send(request);
}

bool NetworkHelper::IsOver(const Ref<NetworkController>& network, const Pending& pending,
                           double& due) {
  if (!pending.isSent || !network || !network->CanBringAnswers()) throw CancelledError();
  if (network->IsOverdue(due)) throw TimeoutError();
  return false;
}

}  // namespace client
