/*
 * Checks that id and password are filled in, shows the state of the login as text and lets only
 * the first such click start Login_Req.
 */
#include "startup/vantry_login_app_ui.h"

#include "app/base/settings.h"
#include "app/device/build.h"
#include "app/screen.h"
#include "engine/io/http.h"
#include "engine/ui/input_field.h"

namespace client {

FIELDS(VantryLoginAppUI, input_ID, input_PW, btnLogin, TxtErrorMessage)
METHODS(VantryLoginAppUI, OnClickLogin)

bool VantryLoginAppUI::Success() { return !Utils::Build::IsReviewBuild(); }

void VantryLoginAppUI::OnStarted() { btnLogin->onClick.Add(this, &VantryLoginAppUI::OnClickLogin); }

void VantryLoginAppUI::OnClickLogin() {
  if (input_ID->GetText().empty() || input_PW->GetText().empty()) return;
  TxtErrorMessage->color = Color{0, 0, 0, 1};
  // Tested and set in one step. Clicks with an empty field have returned above and don't use it
  // up.
  if (std::exchange(isRequested_, true)) {
    TxtErrorMessage->text = "이미 로그인 요청 중 입니다.";
    return;
  }
  TxtErrorMessage->text = "로그인 요청 중입니다.";
  StartRoutine(Login_Req());
}

Routine VantryLoginAppUI::Login_Req() { co_return; }

// The callback is held by value, so it outlives the wait. It must not be empty, and a failed
// request never calls it.
Routine VantryLoginAppUI::RemoteIP_Req(std::function<void(std::string)> callback) {
  HttpAnswer answer = co_await Http::Send({.url = Settings::Current().issueReports.publicIpUrl});
  if (answer.Ok()) callback(answer.body);
}

}  // namespace client
