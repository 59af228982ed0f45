/*
 * Answers the events of a network connection on behalf of the player: it hides the loading
 * indicator, logs errors and opens a notice whose answer disconnects both networks and leads to
 * the login scene. Whether OnSocketDisconnected shows that notice depends on dontDisconnectMsg,
 * while OnSocketError shows it without asking.
 */
#include "net/scene_common_msg_handler.h"

#include <fmt/format.h>

#include "app/base/log.h"
#include "app/base/proc_script.h"
#include "app/hub/managers.h"
#include "app/navigation/login_scene_param.h"
#include "app/navigation/scene_navigator.h"
#include "app/popups/loading.h"
#include "app/texts/localize.h"
#include "net/connection_notice.h"
#include "net/connector.h"
#include "net/network_controller_game.h"
#include "net/network_controller_lobby.h"

namespace client {

FIELDS(SceneCommonMsgHandler)

void SceneCommonMsgHandler::OnCreated() {
  if (!procScript) procScript = ProcScript::AddTo(*this);
}

void SceneCommonMsgHandler::OnSocketConnected(bool isSuccess) {
  DebugLog::KELog(fmt::format("Socket Connect {}", isSuccess ? "Success" : "Failed"));
}

void SceneCommonMsgHandler::OnSocketClose() { Managers::Indicator().ShowLoading(false); }

void SceneCommonMsgHandler::OnSocketDisconnected() {
  RemindOfLostConnection();  // also after a notice that keeps this one away
  // The loading indicator stays as it is in this case too.
  if (Managers::LobbyNetwork().dontDisconnectMsg) return;
  Managers::Indicator().ShowLoading(false);
  OpenConnectionLostPopup();
}

void SceneCommonMsgHandler::OnSocketError(std::exception_ptr e) {
  Managers::Indicator().ShowLoading(false);
  LogError(BaseConnector::ErrorText(e));
  OpenConnectionLostPopup();
  RemindOfLostConnection();
}

void SceneCommonMsgHandler::OpenConnectionLostPopup() {
  // The function captures nothing, so it doesn't depend on this handler still being there when the
  // player answers.
  ShowConnectionNotice(LocalizeWapper::GetString("TEXT_SCMHND_SOCKET_ERROR"), [] {
    Managers::LobbyNetwork().Disconnect();
    Managers::GameNetwork().Disconnect();
    GoToLoginScene();
  });
}

}  // namespace client
