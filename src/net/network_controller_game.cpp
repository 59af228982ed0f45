#include "net/network_controller_game.h"

#include <fmt/format.h>

#include "app/base/command.h"
#include "app/base/log.h"
#include "app/hub/managers.h"
#include "app/hub/my_info.h"
#include "net/connector.h"
#include "net/control_messages.h"
#include "net/scene_common_msg_handler.h"
#include "protocol/Kavrin/Baccarat/BaccaratQuickStart_Req.h"
#include "protocol/Kavrin/BlackJack/BlackJackQuickStart_Req.h"
#include "protocol/Kavrin/GameAliveCheck_Ans.h"
#include "protocol/Kavrin/GameAliveCheck_Req.h"
#include "protocol/Kavrin/QuickStart_Req.h"
#include "protocol/Kavrin/ReconnectGameServer_Req.h"
#include "protocol/Kavrin/Taisai/TaisaiQuickStart_Req.h"

namespace client {

using namespace Kavrin;
using namespace NetworkControlPacket;
using BaseConnector::ErrorText;

FIELDS(GameEntry)
FIELDS(NetworkController_Game, NetworkHandler_Game, Connect_Game)

const NetworkController::Traits& NetworkController_Game::GetTraits() const {
  static constexpr std::string_view families[] = {
      "Kavrin",       "Kavrin::Baccarat",  "Kavrin::BlackJack", "Kavrin::Taisai",
      "Kavrin::Slot", "Kavrin::Promotion", "Kavrin::Holdem"};
  static constexpr Traits traits{
      .isLobby = false,
      .families = families,
      .notConnected = "GameSend :: connector is not connected",
      .silence = "NetworkController_Game::Update AliveCheck Timeout : ",
      .aliveRequest = GameAliveCheck_Req::msgid_,
      .aliveAnswer = GameAliveCheck_Ans::msgid_,
  };
  return traits;
}
std::unique_ptr<IRuxMsg> NetworkController_Game::MakeAliveRequest() const {
  return std::make_unique<GameAliveCheck_Req>();
}
Msg<IRuxMsg> NetworkController_Game::MakeError(std::exception_ptr error) const {
  auto message = std::make_shared<OnSocketError_ControlMsg_Game>();
  message->ex = std::move(error);
  return message;
}
void NetworkController_Game::LogProtocolError(const std::string& text) const { LogInfo(text); }

// The open table goes on during a room move or a re-entry, but the server has not seated the player
// yet.
bool NetworkController_Game::IsOpenTo(const IRuxMsg& message) const {
  static constexpr uint32_t kEntry[] = {GameAliveCheck_Req::msgid_,
                                        QuickStart_Req::msgid_,
                                        Baccarat::BaccaratQuickStart_Req::msgid_,
                                        BlackJack::BlackJackQuickStart_Req::msgid_,
                                        Taisai::TaisaiQuickStart_Req::msgid_,
                                        ReconnectGameServer_Req::msgid_};
  return joinGameType != JoinGameType::Connect ||
         std::ranges::count(kEntry, message.GetMessageId()) > 0;
}

// --- life cycle ---------------------------------------------------------------------------------

void NetworkController_Game::OnEnabled() {
  Managers::Command().AddCommandListenerUntilDisabled(this,
                                                      &NetworkController_Game::OnSceneRootReady);
}

void NetworkController_Game::OnDisabled() { StopAllRoutines(); }

void NetworkController_Game::OnSceneRootReady(const SceneRootReadyCommnad&) {
  if (MyInfo::Instance().IsGameRoom()) dontDispatchMsg = false;
}

void NetworkController_Game::SetJoinGameType(JoinGameType type) {
  if (joinGameType == JoinGameType::Accept_OutRoom) return;
  joinGameType = type;
  if (type == JoinGameType::GameRoom) OnRoomJoined.Raise();
}

// --- the connection -----------------------------------------------------------------------------

void NetworkController_Game::GSConnect() {
  Reset();
  std::shared_ptr<Connector> connector = MakeConnector();
  if (!connector) return;
  connector->SetOnConnectedCallback([this](Connector& conn, bool bConnectSuccess) {
    OnMainThread([=] {
      DebugLog::KELog(fmt::format("NetworkController_Game::OnConnectedCB {}", bConnectSuccess));
    });
    auto message = std::make_shared<OnConnect_ControlMsg_Game>();
    message->bSuccess = bConnectSuccess;
    Queue(conn, std::move(message));
  });
  connector->SetOnDisconnectedCallback([this](Connector& conn) {
    OnMainThread([] { DebugLog::KELog("NetworkController_Game::OnDisconnectedCB"); });
    QueueWhenEmpty(conn, std::make_shared<OnDisconnect_ControlMsg_Game>());
  });
  connector->SetOnDisconnect_SocketException_Callback(
      [this](Connector& conn, std::exception_ptr e) {
        auto message = std::make_shared<OnDisconnect_SocketException_ControlMsg_Game>();
        message->ex = std::move(e);
        QueueWhenEmpty(conn, std::move(message));
      });
  auto onError = [this](Connector& conn, std::exception_ptr e) {
    Queue(conn, MakeError(std::move(e)));
  };
  connector->SetOnSendErrorCallback(onError);
  connector->SetOnReceivedErrorCallback(onError);
  // If connecting fails or hangs, the caller's wait for the connection times out.
  connector->Connect(GSAddress.empty() ? GSIP : GSAddress, GSPort);
  joinGameType = JoinGameType::Connect;
}

void NetworkController_Game::Reset() {
  DebugLog::KELog("NetworkController_Game::Reset()");
  End();
}

void NetworkController_Game::Disconnect() {
  DebugLog::KELog("NetworkController_Game::Disconnect()");
  if (Connect_Game) Connect_Game->DeleteAllProc();
  End();
}

void NetworkController_Game::End() {
  ResetAliveTime();
  DropConnector();
  ClearQueues();
  if (NetworkHandler_Game) NetworkHandler_Game->StopAllRoutines();
  joinGameType = JoinGameType::None;
  IsConnected = dontDispatchMsg = false;
}

void NetworkController_Game::OnConnected(bool success) {
  if (success) {
    GameSocketHandler::Instance().OnSocketConnected.Raise(true);
    if (Connect_Game) Connect_Game->StartRoutine(Connect_Game->CorConnectSuccess_QuickStart());
    if (!aliveRoutine_) aliveRoutine_ = StartRoutine(SendAliveCheck());
  } else if (Connect_Game) {
    Connect_Game->GameServerConnectError(9);
  }
  DebugLog::KELog(fmt::format("NetworkController_Game::OnConnect_ControlMsg {}", success));
}

bool NetworkController_Game::HandleControlMsg(const IRuxMsg& message) {
  GameSocketHandler& events = GameSocketHandler::Instance();
  switch (message.GetMessageId()) {
    case OnConnect_ControlMsg_Game::msgid_:
      OnConnected(static_cast<const OnConnect_ControlMsg_Game&>(message).bSuccess);
      return true;

    case OnClose_ControlMsg_Game::msgid_: {
      std::string line =
          fmt::format("NetworkController_Game::OnClose_ControlMsg {}", EnumName(joinGameType));
      if (IsLeaving()) {
        DebugLog::KELog(line);
        return true;
      }
      std::string procName = Connect_Game ? Connect_Game->CurrentProcName() : "";
      DebugLog::KELog(fmt::format("{} : procName {}", line, procName));
      if (procName.empty())
        events.OnSocketClose.Raise();
      else
        Disconnect();
      return true;
    }

    case OnDisconnect_ControlMsg_Game::msgid_:
      if (!IsLeaving()) {
        events.OnSocketDisconnected.Raise();
        Disconnect();
      }
      DebugLog::KELog(fmt::format("NetworkController_Game::OnDisconnect_ControlMsg {}",
                                  EnumName(joinGameType)));
      return true;

    case OnSocketError_ControlMsg_Game::msgid_: {
      auto& error = static_cast<const OnSocketError_ControlMsg_Game&>(message).ex;
      if (!IsLeaving()) {
        events.OnSocketError.Raise(error);
        Disconnect();
      }
      DebugLog::KELog(fmt::format("NetworkController_Game::OnSocketError_ControlMsg {} er {}",
                                  EnumName(joinGameType), ErrorText(error)));
      return true;
    }

    case OnDisconnect_SocketException_ControlMsg_Game::msgid_:
      DebugLog::KELog(fmt::format(
          "NetworkController_Game::OnDisconnect_SocketException_ControlMsg_Game m.ex : {} ",
          ErrorText(static_cast<const OnDisconnect_SocketException_ControlMsg_Game&>(message).ex)));
      if (joinGameType == JoinGameType::GameRoom) {  // a new login leads back to his hand
        events.OnSocketDisconnected.Raise();
        Disconnect();
      } else if (NetworkHandler_Game) {
        NetworkHandler_Game->StopAllRoutines();
        NetworkHandler_Game->UserOutRoomProcess();
      }
      return true;

    default: return false;
  }
}

bool NetworkController_Game::HasInList(std::string_view name_) const {
  auto isNamed = [&](const Msg<IRuxMsg>& message) {
    return message->GetMessageName().find(name_) != std::string_view::npos;
  };
  if (std::ranges::any_of(_msgList, isNamed)) return true;
  std::lock_guard lock(lockMessageObj);
  return std::ranges::any_of(_asyncSocketMsgList, isNamed);
}

}  // namespace client
