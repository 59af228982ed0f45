#pragma once
#include "net/network_controller.h"

namespace client {

class SceneCommonMsgHandler;
struct SceneRootReadyCommnad;

// The connection to the lobby server, for the whole run: Managers::LobbyNetwork().
class NetworkController_Lobby : public NetworkController {
  COMPONENT(NetworkController_Lobby, NetworkController)
 public:
  enum class JoinLobbyType : int32_t {
    None = 0,
    JoinLobby = 1,  // signing in: only the requests of the login are sent
    RestoreJoinLobby = 2,
    MoveServer = 3,
    JoinLobbyComplete = 4  // signed in: from here on the server may not fall silent
  };

  std::string LSIP;
  int32_t LSPort = 0;
  std::string LSAddress;  // a host name; used instead of LSIP where there is one
  JoinLobbyType joinLobbyType = JoinLobbyType::None;
  // Suppresses the popup about a lost connection. Set it while disconnecting on purpose.
  bool dontDisconnectMsg = false;
  Ref<SceneCommonMsgHandler> NetworkHandler_Lobby;

  void LSConnect();
  void Disconnect() override;
  void LobbySend(const IRuxMsg& message) { Send(message); }
  bool IsLSConnected() { return RefreshConnected(); }
  bool IsLSSocketActive() const { return HasConnector(); }

 protected:
  const Traits& GetTraits() const override;
  std::unique_ptr<IRuxMsg> MakeAliveRequest() const override;
  Msg<IRuxMsg> MakeError(std::exception_ptr error) const override;
  bool HandleControlMsg(const IRuxMsg& message) override;
  void LogProtocolError(const std::string& text) const override;
  bool IsSilenceWatched() const override {
    return joinLobbyType == JoinLobbyType::JoinLobbyComplete;
  }
  bool IsOpenTo(const IRuxMsg& message) const override;

  void OnCreated() override;
  void OnEnabled() override;
  void OnStarted() override;
  void OnDisabled() override;

 private:
  void OnSceneRootReady(const SceneRootReadyCommnad& command);
};

ENUM_NAMES(NetworkController_Lobby::JoinLobbyType, None, JoinLobby, RestoreJoinLobby, MoveServer,
           JoinLobbyComplete)

}  // namespace client
