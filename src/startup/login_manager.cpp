#include "startup/login_manager.h"

#include "app/managers.h"
#include "net/network_controller_lobby.h"

namespace client {

FIELDS(LoginManager)

Routine LoginManager::LoginAsync(bool isIncludePatch, bool SelfVerifyComplete) {
  Managers::LobbyNetwork().Disconnect();
  co_await LoginAsyncImpl(isIncludePatch, SelfVerifyComplete);
}
Routine LoginManager::LoginAsyncImpl(bool, bool) { return {}; }

}  // namespace client
