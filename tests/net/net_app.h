/*
 * Ties a test run to the practice operator's lobby and game servers. ConnectLobby and ConnectGame
 * fill in the loopback address and the operator's port, start connecting, and run until that has
 * succeeded or the limit of 10 is used up. Ports put into stuckPorts make the connections to them
 * look stuck.
 */
#pragma once
#include <arpa/inet.h>
#include <sys/socket.h>

#include "app/hub/managers.h"
#include "engine/platform/device.h"
#include "net/network_controller_game.h"
#include "net/network_controller_lobby.h"
#include "practice/operator.h"
#include "test_app.h"

namespace client {

// A run with a practice operator to connect to.
class NetApp : public TestApp {
 public:
  practice::Operator& op = practice::Operator::Current();
  NetworkController_Lobby& lobby = Managers::LobbyNetwork();
  NetworkController_Game& game = Managers::GameNetwork();

  std::set<int32_t> stuckPorts;  // connections to them are stuck

  NetApp() {
    // The hook gets a bare socket, so the port is asked of the system; if that fails, it stays 0.
    Device::Current().sendsAgain = [this](int socket) {
      sockaddr_in server{};
      socklen_t size = sizeof(server);
      getpeername(socket, reinterpret_cast<sockaddr*>(&server), &size);
      return stuckPorts.contains(ntohs(server.sin_port));
    };
    Step();
  }

  bool ConnectLobby() {  // as if signed in
    lobby.LSIP = "127.0.0.1";
    lobby.LSPort = op.lobby.Port();
    lobby.LSConnect();
    lobby.joinLobbyType = NetworkController_Lobby::JoinLobbyType::JoinLobbyComplete;
    return Until([&] { return lobby.IsLSConnected(); }, 10);
  }
  bool ConnectGame() {
    game.GSIP = "127.0.0.1";
    game.GSPort = op.game.Port();
    game.GSConnect();
    return Until([&] { return game.IsGSConnected(); }, 10);
  }
};

}  // namespace client
