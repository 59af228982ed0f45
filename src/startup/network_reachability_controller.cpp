#include "startup/network_reachability_controller.h"

#include "app/assets/bundle_loader.h"
#include "app/device/platform.h"
#include "app/device/publisher.h"
#include "app/hub/context_manager.h"
#include "app/hub/msg_box.h"
#include "app/navigation/locator.h"
#include "app/navigation/locator_helper.h"
#include "app/navigation/login_scene_param.h"
#include "app/navigation/scene_navigator.h"
#include "app/screen.h"
#include "engine/core/scenes.h"
#include "engine/io/http.h"
#include "engine/platform/device.h"
#include "lobby/flows/lobby_network_handler.h"
#include "net/connection_notice.h"
#include "net/connector.h"
#include "net/network_controller_game.h"
#include "net/network_controller_lobby.h"
#include "platform_sdk/wrappers.h"
#include "startup/login_manager.h"
#include "startup/login_scene_root.h"

namespace client {

FIELDS(NetworkReachabilityController, ConnectionWaitTime, WaitReconnectTime)

namespace {

void TellNotReachable() {
  ShowConnectionNotice(LocalizeWapper::GetString("NETWORK_ERROR_NOT_REACHABLE"), GoToLoginScene);
}

}  // namespace

void NetworkReachabilityController::OnCreated() {
  App::Current().OnPause.Add(this, &NetworkReachabilityController::OnPause);
}

void NetworkReachabilityController::OnStarted() {
  if (!App::Current().options.virtualTime) StartRoutine(WatchNetwork());
}

Routine NetworkReachabilityController::WatchNetwork() {
  Device& device = Device::Current();
  for (;;) {
    std::shared_ptr<BaseConnector::Connector> lobby;
    co_await Until([&] {
      lobby = Managers::LobbyNetwork().GetConnector();
      return lobby && lobby->IsConnected();
    });
    const std::string server = lobby->GetRemoteIP(), here = device.addressTowards(server);
    // A server that stalls leaves nothing stuck, and its players must not all sign in anew. If only
    // one of two is out of reach, that is no reason to leave the other. After a tunnel TCP stays
    // silent for up to as long again, which only a table can't wait for.
    for (int gone = 0, stuck = 0; lobby->IsConnected();) {
      co_await RealSeconds(1);
      NetworkController_Game& game = Managers::GameNetwork();
      const bool isAtTable = game.IsGSConnected();
      const bool isUrgent = isAtTable || device.addressTowards(server) != here;
      const bool isAllStuck = Managers::LobbyNetwork().IsStuck() && (!isAtTable || game.IsStuck());
      gone = device.hasAddress(here) ? 0 : gone + 1;
      stuck = isAllStuck ? stuck + 1 : 0;
      if (gone > 0 ? gone >= 3 : stuck >= (isUrgent ? 7 : 30)) break;
    }
    if (!lobby->IsConnected()) continue;

    auto isLoggingIn = [] {
      return LoginManager::IsLoginUnderWay() && !Managers::LobbyNetwork().IsLSConnected();
    };
    do {
      // A new network has its address before its name server, or first wants its page agreed to. So
      // the question is for a file that a login needs.
      const Reachability network = std::exchange(device.reachability, Reachability::NotReachable);
      const HttpRequest anything{
          .method = "HEAD",
          .url = Managers::Publisher().CurrentPlatform().GetGlobalConfigUrl(),
          .timeout = 5};
      while ((co_await Http::Send(anything)).status == 0) co_await RealSeconds(1);
      const std::string way = device.addressTowards(server);
      device.reachability = network;
      // The player may have signed in before the answer came.
      if (!lobby->IsConnected() && Managers::LobbyNetwork().IsLSConnected())
        CurReachability = network;
      CheckReachability();  // or whoever waits for the network begins a login of his own
      co_await While([&] { return lobby->IsConnected(); });  // until a login has closed it
      co_await While([&] { return isLoggingIn() && device.addressTowards(server) == way; });
    } while (isLoggingIn());  // the network has gone again, and that login could only fail
  }
}

// Stops reconnecting until the player joins the next room.
void NetworkReachabilityController::GiveUpRoom() {
  IsReconnectFail = true;
  Event<>& joined = Managers::GameNetwork().OnRoomJoined;
  joined.RemoveAllOf(this);
  joined.Add(this, [this] { IsReconnectFail = false; });
}

void NetworkReachabilityController::CheckReachability() {
  Reachability now = Device::Current().reachability;
  if (now == CurReachability) return;
  CurReachability = now;
  if (!Managers::Context().LoginScene()) {
    NetworkChangeReachableEvent();
  } else if (!IsNetworkReachable() && Managers::LobbyNetwork().IsLSConnected()) {
    Managers::LobbyNetwork().Disconnect();
    TellNotReachable();
    // The lobby may be loading already, and its popups can take the notice's place.
    Managers::LobbyNetwork().NetworkHandler_Lobby->RemindOfLostConnection();
  }
}

void NetworkReachabilityController::NetworkChangeReachableEvent() {
  auto [slot, game, lobby] =
      Managers::Locator().FindLast<Location_InGame_Slot, Location_InGame, Location_Lobby>();
  if (slot)
    StartReconnect(POS::LOBBY);
  else if (game)
    StartReconnect(POS::GAME);
  else if (lobby)
    StartReconnect(POS::LOBBY);
}

void NetworkReachabilityController::StartReconnect(POS pos) {
  reconnect_.Stop();
  reconnect_ = Forget(Reconnect(pos));
}

Routine NetworkReachabilityController::Reconnect(POS pos) {
  Managers::Indicator().ShowLoading(false);
  if (pos == POS::GAME && IsReconnectFail) co_return;
  OnNetworkReachability_ResetProcScript.Raise();

  // Without a network a login can only fail, and its message would cover the notice below.
  if (!IsNetworkReachable()) LoginManager::StopLogin();
  const double end = Clock::Real() + WaitReconnectTime;
  auto remainingSeconds = [end] {
    return std::max(0, static_cast<int>(std::nearbyint(end - Clock::Real())));
  };
  for (int remaining; (remaining = remainingSeconds()) > 0 && !IsNetworkReachable();) {
    Managers::Popup().CloseAllPopup();
    Managers::Indicator().ShowLoading(true, true, true, true);
    Managers::Indicator().SetRemainTimeText(
        LocalizeWapper::Format("NETWORK_REMAIN_TIME_FORMAT", remaining));
    co_await NextFrame();
  }
  Managers::Indicator().ShowLoading(false);

  if (!IsNetworkReachable()) {
    if (pos == POS::GAME) GiveUpRoom();
    TellNotReachable();
    co_return;
  }
  // A login belongs to its scene, and between two scenes there is none. A table that still loads
  // must not lose its connection, without which it never gets ready.
  auto isInScene = [] {
    return Managers::Context().LoginManager && !Managers::Scene().IsLeavingScene() &&
           !(MyInfo::Instance().IsGameRoom() && Scenes::Current().IsLoaded("Scene_MoveScene"));
  };
  if (!isInScene()) co_await Until(isInScene);
  // The player has signed out during the outage.
  if (Managers::Context().LoginScene() && !Managers::VyrexAuth().IsLoggedIn()) co_return;
  Managers::LobbyNetwork().Disconnect();
  Managers::GameNetwork().Disconnect();
  Managers::MsgBox().RemoveQueueAll();
  OnNetworkReachability_ResetGameState.Raise();
  // Ownerless: the next change of the network stops this routine, but must not stop the login.
  Forget(Managers::Context().LoginManager->LoginAsync(true, false));
  Managers::LobbyNetwork().NetworkHandler_Lobby->RemindOfLostConnection();
}

void NetworkReachabilityController::OnPause(bool isPause) {
  if (MyInfo::Instance().IsGameRoom() && !LocatorHelper::IsInGameSlot()) {
    auto now = static_cast<float>(Clock::Real());
    if (isPause) {
      Managers::Indicator().ShowLoading(true, true, false, true);
      AppPauseTime = now;
    } else if (Managers::GameNetwork().IsGSConnected() && now - AppPauseTime < ConnectionWaitTime) {
      Managers::Indicator().ShowLoading(false);
      OnNetworkReachability_BettingTimeCrrection.Raise();
    } else {
      StartReconnect(POS::GAME);
    }
  }
  if (!isPause) {
    LobbyNetworkHandler::Request_UserSleepMode(false);
    Managers::LobbyNetwork().ResetAliveTime();
  }
}

}  // namespace client
