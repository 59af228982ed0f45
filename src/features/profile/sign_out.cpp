/*
 * Signs the player out: it first ends the local session, then logs out of the platform, and on the
 * full path goes to the login scene. The steps run in that order, so the lobby connection is
 * dropped before the platform's answer is awaited.
 */
#include "features/profile/sign_out.h"

#include "app/device/platform.h"
#include "app/device/publisher.h"
#include "app/hub/msg_box.h"
#include "app/navigation/login_scene_param.h"
#include "app/popups/busy_scope.h"
#include "app/screen.h"
#include "features/security/popup_third_password.h"
#include "net/network_controller_lobby.h"
#include "platform_sdk/exceptions.h"
#include "platform_sdk/wrappers.h"
#include "startup/login_manager.h"

namespace client {

void EndSession() {
  LoginManager::StopLogin();
  Managers::LobbyNetwork().Disconnect();
  Popup_ThirdPassword_Login::ForgetLogin();
  Managers::MsgBox().RemoveQueueAll();
}

Routine SignOutOfPlatform(vyrex::AuthPlatform toKeep) {
  EndSession();
  BusyScope busy;
  // The cookie is deleted only if no provider is to be kept for the next sign-in.
  if (toKeep == vyrex::AuthPlatform::None) Managers::Publisher().CurrentPlatform().DeleteCookie();
  if (Managers::VyrexAuth().IsLoggedIn()) try {
      // Only a LogoutException ends here; any other goes on to the caller, and the login scene
      // isn't reached.
      co_await Managers::VyrexAuth().Logout(true, toKeep);
    } catch (const VyrexException::Auth::LogoutException& e) {
      DebugLog::KELog(e.what());
    }
}

Routine SignOutToLoginScene() {
  co_await SignOutOfPlatform();
  GoToLoginScene();
}

void AskToSignOut() {
  Managers::Popup().CreateTwoBtnMsgPopup({}, LocalizeWapper::GetString("POPUP_TEXT_LOGOUT"),
                                         {.txtConfirm = LocalizeWapper::GetString("LOGOUT"),
                                          .onConfirm = [] { Forget(SignOutToLoginScene()); }});
}

}  // namespace client
