#include "net/network_controller_lobby.h"

#include <fmt/format.h>

#include "app/base/command.h"
#include "app/base/log.h"
#include "app/hub/managers.h"
#include "net/broadcaster.h"
#include "net/connector.h"
#include "net/control_messages.h"
#include "net/scene_common_msg_handler.h"
#include "protocol/Kavrin/Lobby/ClientAliveCheck_Ans.h"
#include "protocol/Kavrin/Lobby/ClientAliveCheck_Req.h"
#include "protocol/Kavrin/Lobby/ConnectorVersion_Req.h"
#include "protocol/Kavrin/Lobby/GetOneTimeToken_Req.h"
#include "protocol/Kavrin/Lobby/Login_Ans.h"
#include "protocol/Kavrin/Lobby/Login_Req.h"
#include "protocol/Kavrin/Lobby/PlayerIDConvertCheck_Req.h"
#include "protocol/Kavrin/Lobby/SelfVerifyComplete_Req.h"

namespace client {

using namespace Kavrin::Lobby;
using namespace NetworkControlPacket;

FIELDS(NetworkController_Lobby, joinLobbyType, NetworkHandler_Lobby)

const NetworkController::Traits& NetworkController_Lobby::GetTraits() const {
  static constexpr std::string_view families[] = {"Kavrin::Lobby"};
  static constexpr Traits traits{
      .isLobby = true,
      .families = families,
      .notConnected = "connector is not connected",
      .silence = "NetworkController_Lobby AliveCheck Timeout : ",
      .aliveRequest = ClientAliveCheck_Req::msgid_,
      .aliveAnswer = ClientAliveCheck_Ans::msgid_,
  };
  return traits;
}
std::unique_ptr<IRuxMsg> NetworkController_Lobby::MakeAliveRequest() const {
  return std::make_unique<ClientAliveCheck_Req>();
}
Msg<IRuxMsg> NetworkController_Lobby::MakeError(std::exception_ptr error) const {
  auto message = std::make_shared<OnSocketError_ControlMsg_Lobby>();
  message->ex = std::move(error);
  return message;
}
void NetworkController_Lobby::LogProtocolError(const std::string& text) const {
  DebugLog::KELogError(text);
}

// The open scene goes on during a new login, but the server doesn't know yet who is asking.
bool NetworkController_Lobby::IsOpenTo(const IRuxMsg& message) const {
  static constexpr uint32_t kLogin[] = {
      ClientAliveCheck_Req::msgid_,     GetOneTimeToken_Req::msgid_,
      ConnectorVersion_Req::msgid_,     SelfVerifyComplete_Req::msgid_,
      PlayerIDConvertCheck_Req::msgid_, Login_Req::msgid_};
  return joinLobbyType != JoinLobbyType::JoinLobby ||
         std::ranges::count(kLogin, message.GetMessageId()) > 0;
}

// --- life cycle ---------------------------------------------------------------------------------

void NetworkController_Lobby::OnCreated() {
  Base::OnCreated();
  NetworkBroadcaster::On<Login_Ans>().Add(this, [this](Msg<Login_Ans> answer) {
    if (answer->errorCode == 0) joinLobbyType = JoinLobbyType::JoinLobbyComplete;
  });
}

void NetworkController_Lobby::OnEnabled() {
  Managers::Command().AddCommandListenerUntilDisabled(this,
                                                      &NetworkController_Lobby::OnSceneRootReady);
}

void NetworkController_Lobby::OnStarted() {
  Base::OnStarted();
  StartRoutine(SendAliveCheck());
}

void NetworkController_Lobby::OnDisabled() { StopAllRoutines(); }

void NetworkController_Lobby::OnSceneRootReady(const SceneRootReadyCommnad&) {
  dontDispatchMsg = false;
}

// --- the connection -----------------------------------------------------------------------------

void NetworkController_Lobby::LSConnect() {
  std::shared_ptr<Connector> connector = MakeConnector();
  if (!connector) return;
  connector->SetOnConnectedCallback([this](Connector& conn, bool bConnectSuccess) {
    OnMainThread([=, this] {
      DebugLog::KELog(
          fmt::format("bConnectSuccess : {}  {}", bConnectSuccess, EnumName(joinLobbyType)));
    });
    auto message = std::make_shared<OnConnect_ControlMsg_Lobby>();
    message->bSuccess = bConnectSuccess;
    Queue(conn, std::move(message));
  });
  connector->SetOnDisconnectedCallback([this](Connector& conn) {
    OnMainThread([this] {
      DebugLog::KELog(
          fmt::format("NetworkController_Lobby::OnDisconnectedCB {}", EnumName(joinLobbyType)));
    });
    QueueWhenEmpty(conn, std::make_shared<OnDisconnect_ControlMsg_Lobby>());
  });
  connector->SetOnDisconnect_SocketException_Callback(
      [this](Connector& conn, std::exception_ptr e) {
        auto message = std::make_shared<OnDisconnect_SocketException_ControlMsg_Lobby>();
        message->ex = std::move(e);
        QueueWhenEmpty(conn, std::move(message));
      });
  connector->SetOnSendErrorCallback(
      [this](Connector& conn, std::exception_ptr e) { Queue(conn, MakeError(std::move(e))); });
  connector->SetOnReceivedErrorCallback([this](Connector& conn, std::exception_ptr e) {
    QueueWhenEmpty(conn, MakeError(std::move(e)));
  });
  // If connecting fails or hangs, the caller's wait for the connection times out.
  connector->Connect(LSAddress.empty() ? LSIP : LSAddress, LSPort);
}

void NetworkController_Lobby::Disconnect() {
  ResetAliveTime();
  DebugLog::KELog("NetworkController_Lobby::Disconnect called");
  DropConnector();
  ClearQueues();
  joinLobbyType = JoinLobbyType::None;
  IsConnected = false;
}

bool NetworkController_Lobby::HandleControlMsg(const IRuxMsg& message) {
  LobbySocketHandler& events = LobbySocketHandler::Instance();
  switch (message.GetMessageId()) {
    case OnConnect_ControlMsg_Lobby::msgid_:
      if (static_cast<const OnConnect_ControlMsg_Lobby&>(message).bSuccess) return true;
      events.OnSocketConnected.Raise(false);
      break;
    case OnClose_ControlMsg_Lobby::msgid_: events.OnSocketClose.Raise(); break;
    case OnDisconnect_ControlMsg_Lobby::msgid_:
      DebugLog::KELog("DisConnect Socket");
      events.OnSocketDisconnected.Raise();
      break;
    case OnSocketError_ControlMsg_Lobby::msgid_:
      events.OnSocketError.Raise(static_cast<const OnSocketError_ControlMsg_Lobby&>(message).ex);
      break;
    case OnDisconnect_SocketException_ControlMsg_Lobby::msgid_:
      DebugLog::KELog(fmt::format(
          "OnDisconnect_SocketException_ControlMsg_Lobby m.ex : {}",
          BaseConnector::ErrorText(
              static_cast<const OnDisconnect_SocketException_ControlMsg_Lobby&>(message).ex)));
      events.OnSocketDisconnected.Raise();
      break;
    default: return false;
  }
  Disconnect();
  return true;
}

}  // namespace client
