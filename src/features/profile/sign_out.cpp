#include "features/profile/sign_out.h"

#include "app/hub/msg_box.h"
#include "app/popups/busy_scope.h"
#include "app/screen.h"
#include "features/security/popup_third_password.h"
#include "platform_sdk/exceptions.h"
#include "platform_sdk/wrappers.h"

namespace client {

Routine SignOutOfPlatform() {
  BusyScope busy;
  Popup_ThirdPassword_Login::ForgetLogin();
  Managers::MsgBox().RemoveQueueAll();  // the next player's queue begins empty
  if (Managers::VyrexAuth().IsLoggedIn()) try {
      co_await Managers::VyrexAuth().Logout(true);
    } catch (const VyrexException::Auth::LogoutException& e) {
      DebugLog::KELog(e.what());
    }
}

}  // namespace client
