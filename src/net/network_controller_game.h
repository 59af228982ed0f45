#pragma once
#include "net/network_controller.h"

namespace client {

class SceneCommonMsgHandler;
struct SceneRootReadyCommnad;

// The game connection's interface to the component that takes the player into a room.
class GameEntry : public Component {
  COMPONENT(GameEntry, Component)
 public:
  virtual Routine CorConnectSuccess_QuickStart() = 0;  // the connection is there
  virtual void GameServerConnectError(int errorCode) = 0;
  virtual void DeleteAllProc() = 0;
  virtual std::string CurrentProcName() = 0;  // empty: nothing runs
};

// The connection to the server of the table the player sits at: Managers::GameNetwork().
class NetworkController_Game : public NetworkController {
  COMPONENT(NetworkController_Game, NetworkController)
 public:
  enum class JoinGameType : int32_t {
    None = 0,
    Connect = 1,  // only the request for a seat is sent
    GameRoom = 2,
    Request_OutRoom = 3,  // from here on a disconnect is expected
    Accept_OutRoom = 4
  };

  std::string GSIP;
  int32_t GSPort = 0;
  std::string GSAddress;  // a host name; used instead of GSIP where there is one
  Ref<SceneCommonMsgHandler> NetworkHandler_Game;
  Ref<GameEntry> Connect_Game;
  JoinGameType joinGameType = JoinGameType::None;
  Event<> OnRoomJoined;

  void GSConnect();
  void Disconnect() override;
  void GameSend(const IRuxMsg& message) { Send(message); }
  bool IsGSConnected() { return RefreshConnected(); }
  bool IsGSSocketActive() const { return HasConnector(); }
  bool IsGSConnectting() { return HasConnector() && !RefreshConnected(); }
  // Accept_OutRoom stays until the connection ends.
  void SetJoinGameType(JoinGameType type);

  // Whether a message waits to be dispatched; by a part of its wire name.
  bool HasInList(std::string_view name_) const;
  bool HasMsg() const { return !_msgList.empty(); }

 protected:
  const Traits& GetTraits() const override;
  std::unique_ptr<IRuxMsg> MakeAliveRequest() const override;
  Msg<IRuxMsg> MakeError(std::exception_ptr error) const override;
  bool HandleControlMsg(const IRuxMsg& message) override;
  void LogProtocolError(const std::string& text) const override;
  bool IsOpenTo(const IRuxMsg& message) const override;

  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void Reset();
  void End();  // what Reset and Disconnect share
  bool IsLeaving() const {
    return joinGameType == JoinGameType::Request_OutRoom ||
           joinGameType == JoinGameType::Accept_OutRoom;
  }
  void OnConnected(bool success);
  void OnSceneRootReady(const SceneRootReadyCommnad& command);

  RoutineHandle aliveRoutine_;
};

ENUM_NAMES(NetworkController_Game::JoinGameType, None, Connect, GameRoom, Request_OutRoom,
           Accept_OutRoom)

}  // namespace client
