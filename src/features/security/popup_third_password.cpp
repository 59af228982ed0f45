/*
 * Registers, checks, changes and removes the player's second password. Each Confirm reads the
 * input fields, hashes their text with WireForm and hands a request to SendPassword, which waits
 * for the lobby server and shows a refusal by itself. After an acceptance the popup closes, apart
 * from the login by way of a message box. Two pieces of shared state outlast the popups:
 * thirdState in MyInfo, which joining and terminating write, and the id in AcceptedSecondPassword,
 * which the login writes and isLoginComplete reads.
 */
#include "features/security/popup_third_password.h"

#include "app/popups/busy_scope.h"
#include "app/popups/dialogs.h"
#include "app/popups/popup_base.h"
#include "app/screen.h"
#include "engine/ui/input_field.h"
#include "protocol/Kavrin/ErrorCode.h"
#include "protocol/Kavrin/Lobby/ThirdAuthChangePassword_Req.h"
#include "protocol/Kavrin/Lobby/ThirdAuthJoin_Req.h"
#include "protocol/Kavrin/Lobby/ThirdAuthStatus_Ntf.h"
#include "protocol/Kavrin/Lobby/ThirdAuthTerminate_Req.h"
#include "protocol/Kavrin/Lobby/ThirdAuth_Req.h"
#include "protocol/Kavrin/THIRDAUTHSTATE.h"

namespace client {

using namespace Kavrin;
using namespace Kavrin::Lobby;

FIELDS(ThirdPasswordPopup, passwordInput)
FIELDS(Popup_ThirdPassword_Join, PasswordConfirmInput)
METHODS(Popup_ThirdPassword_Join, OnClickConfirm)
FIELDS(Popup_ThirdPassword_Login)
METHODS(Popup_ThirdPassword_Login, OnClickConfirm, OnClickHelpDesk)
FIELDS(Popup_ThirdPassword_Modify, userState)
METHODS(Popup_ThirdPassword_Modify, OnClickChangePassword, OnClickTerminateService)
FIELDS(Popup_ThirdPassword_Change, newPasswordInput, newPasswordConfirmInput)
METHODS(Popup_ThirdPassword_Change, OnClickConfirm)
FIELDS(Popup_ThirdPassword_Terminate, goCheckState)
METHODS(Popup_ThirdPassword_Terminate, OnClickCheck, OnClickConfirm)

namespace {

// Keys of messages; that of a message's title has "_TITLE" behind it.
constexpr char kWrongLength[] = "THIRDPASSWORD_MESSAGE_PW_LENGTH_MISMATCH";
constexpr char kAgainstRule[] = "THIRDPASSWORD_MESSAGE_CONDITION_MISMATCH";
constexpr char kWrongPassword[] = "THIRDPASSWORD_MESSAGE_CURRENT_PW_MISMATCH";
constexpr char kNewOnesDiffer[] = "THIRDPASSWORD_MESSAGE_NEW_PW_MISMATCH";

// Kept for the run of the app. It holds whose password was accepted rather than a bare flag, so an
// acceptance for one account doesn't count for another. Empty means that none has been accepted.
struct AcceptedSecondPassword {
  std::optional<std::string> pid;
};

// Doesn't wait for the box, so the caller goes on, or ends, while the message is still open.
void ShowPasswordMessage(const std::string& key) { Forget(Dialogs::Tell(key + "_TITLE", key)); }

// Requests carry this hash, not the typed text. Length and characters must therefore be checked on
// the input before it comes here.
std::string WireForm(const Ref<InputField>& input) {
  return Utils::String::GetHashString(input->GetText());
}

// Whether the fields follow the password rule. Tells the player if they don't.
bool FollowRule(std::initializer_list<Ref<InputField>> inputs) {
  // The anchors make the whole text count: 8 to 15 ASCII letters or digits and nothing else.
  static const text::Pattern kRule("^[0-9a-zA-Z]{8,15}$");
  // Shortness is tested over all fields first, so one short field decides the message even if
  // another breaks the rule. Seven characters give kWrongLength; "abcd_1234" gives kAgainstRule,
  // and so do 16 letters, since the upper bound is found only in the pattern.
  if (std::ranges::any_of(inputs,
                          [](const auto& input) { return text::Length(input->GetText()) < 8; }))
    ShowPasswordMessage(kWrongLength);
  else if (!std::ranges::all_of(inputs,
                                [](const auto& input) { return kRule.Matches(input->GetText()); }))
    ShowPasswordMessage(kAgainstRule);
  else
    return true;
  return false;
}

// A wrong password has its own message for each request. The other three codes are explained only
// where a password is being set; for a login or a termination they fall through to the general
// text, which shows the error number.
void ShowPasswordRefusal(int errorCode, bool setsPassword) {
  using enum ErrorCode;
  auto code = ErrorCode(errorCode);
  if (code == ErrorCode_ThirdAuth_WrongPassword)
    ShowPasswordMessage(kWrongPassword);
  else if (setsPassword && code == ErrorCode_ThirdAuth_NotEnoughDigit)
    ShowPasswordMessage(kAgainstRule);
  else if (setsPassword && code == ErrorCode_ThirdAuth_DoesNotMatchCheckPassword)
    ShowPasswordMessage(kNewOnesDiffer);
  else if (setsPassword && code == ErrorCode_ThirdAuth_NotQualifying)
    Forget(Dialogs::Tell("THIRDPASSWORD_MESSAGE_CHANGED_JOIN_TITLE",
                         "THIRDPASSWORD_MESSAGE_CONDITION_JOIN"));
  else
    Managers::Popup().CreateMsgOneBtnPopup(
        LocalizeWapper::GetString("POPUP_COMMON_ALARM_TITLE"),
        LocalizeWapper::Format("TEXT_THIRDPASSWORD_LOGIN_E_ETC", errorCode));
}

// Whether the server accepts it; a refusal is shown.
template <class Request>
Task<bool> SendPassword(Request request) {
  // The request was taken by value, so it lives in this coroutine's frame for as long as the
  // answer is awaited.
  auto answer = co_await AskLobby(request);
  // The type of the request decides at compile time whether it sets a password: joining and
  // changing do, logging in and terminating don't.
  if (answer->errorCode != 0)
    ShowPasswordRefusal(answer->errorCode, std::same_as<Request, ThirdAuthJoin_Req> ||
                                               std::same_as<Request, ThirdAuthChangePassword_Req>);
  co_return answer->errorCode == 0;
}

template <class Popup>
void OpenPasswordPopup() {
  Forget(Dialogs::OpenBusy<Popup>(POPUP_DEPTH::STAGE_00));
}

}  // namespace

// Masks the fields that subclasses add as well, since it goes through the children and not just
// passwordInput. A subclass that overrides this has to call it, or its fields stay unmasked.
void ThirdPasswordPopup::OnStarted() {
  for (const Ref<InputField>& input : object->GetComponentsInChildren<InputField>(true))
    input->contentType = ContentType::Password;
}

// The popup may be destroyed while the box is open, hence the test before it is touched again. The
// key is taken by value because it is used within a coroutine.
Routine ThirdPasswordPopup::Finish(std::string messageKey) {
  co_await Dialogs::Tell(messageKey + "_TITLE", messageKey);
  if (!IsDestroyed()) OnClickClose();
}

void Popup_ThirdPassword_Join::Open() { OpenPasswordPopup<Popup_ThirdPassword_Join>(); }

Routine Popup_ThirdPassword_Join::Confirm() {
  // Checking the first field is enough: the second must equal it to get past the next test.
  if (!FollowRule({passwordInput})) co_return;
  if (passwordInput->GetText() != PasswordConfirmInput->GetText())
    co_return ShowPasswordMessage(kWrongPassword);
  ThirdAuthJoin_Req request;
  request.password = WireForm(passwordInput);
  request.passwordCheck = WireForm(PasswordConfirmInput);
  if (!co_await SendPassword(request)) co_return;
  // Set before the message box, so whoever reads the state while the box is open already sees the
  // new one. It doesn't depend on the popup still being there.
  MyInfo::Instance().ThirdPasswordInfo->thirdState = THIRDAUTHSTATE::THIRDAUTHSTATE_USE;
  co_await Finish("THIRDPASSWORD_MESSAGE_CHANGED_JOIN");
}

void Popup_ThirdPassword_Login::Open() { OpenPasswordPopup<Popup_ThirdPassword_Login>(); }

// An empty optional equals no string, so this is false before the first acceptance and after
// ForgetLogin. It is also false once another player's id is signed in.
bool Popup_ThirdPassword_Login::isLoginComplete() {
  return RunState<AcceptedSecondPassword>().pid == MyInfo::Instance().PID();
}

void Popup_ThirdPassword_Login::ForgetLogin() { RunState<AcceptedSecondPassword>().pid.reset(); }

Routine Popup_ThirdPassword_Login::Confirm() {
  // Copied before the wait, because the acceptance belongs to the player who was signed in when
  // the request went out.
  std::string pid = MyInfo::Instance().PID();
  ThirdAuth_Req request;
  // No rule is checked here: the server alone judges what was typed.
  request.password = WireForm(passwordInput);
  if (!co_await SendPassword(request)) co_return;
  RunState<AcceptedSecondPassword>().pid = pid;
  if (!IsDestroyed()) OnClickClose();
}

void Popup_ThirdPassword_Login::OnClickHelpDesk() { Forget(Dialogs::OpenSupport()); }

void Popup_ThirdPassword_Modify::Open() { OpenPasswordPopup<Popup_ThirdPassword_Modify>(); }

void Popup_ThirdPassword_Modify::OnStarted() {
  userState->text =
      LocalizeWapper::Format("THIRDPASSWORD_MODIFY_USER_STATE", MyInfo::Instance().NickName());
}

// Open is static and needs nothing from this popup, which closes only after the next one has been
// asked for.
void Popup_ThirdPassword_Modify::OnClickChangePassword() {
  Popup_ThirdPassword_Change::Open();
  OnClickClose();
}

void Popup_ThirdPassword_Modify::OnClickTerminateService() {
  Popup_ThirdPassword_Terminate::Open();
  OnClickClose();
}

void Popup_ThirdPassword_Change::Open() { OpenPasswordPopup<Popup_ThirdPassword_Change>(); }

// The current password must follow the rule too, but whether it is the right one only the server's
// answer tells. thirdState stays as it is, since a second password remains in use.
Routine Popup_ThirdPassword_Change::Confirm() {
  if (!FollowRule({passwordInput, newPasswordInput, newPasswordConfirmInput})) co_return;
  if (newPasswordInput->GetText() != newPasswordConfirmInput->GetText())
    co_return ShowPasswordMessage(kNewOnesDiffer);
  ThirdAuthChangePassword_Req request;
  request.password = WireForm(passwordInput);
  request.newPassword = WireForm(newPasswordInput);
  request.newPasswordCheck = WireForm(newPasswordConfirmInput);
  if (co_await SendPassword(request)) co_await Finish("THIRDPASSWORD_MESSAGE_CHANGED_PW");
}

void Popup_ThirdPassword_Terminate::Open() { OpenPasswordPopup<Popup_ThirdPassword_Terminate>(); }

void Popup_ThirdPassword_Terminate::OnStarted() {
  // Masks the password field. The mark then starts hidden, so each new popup needs a fresh
  // agreement.
  Base::OnStarted();
  goCheckState->SetActive(false);
}

// The mark's active state is the agreement itself; Confirm reads it from there and no other flag
// exists.
void Popup_ThirdPassword_Terminate::OnClickCheck() {
  goCheckState->SetActive(!goCheckState->IsActiveSelf());
}

Routine Popup_ThirdPassword_Terminate::Confirm() {
  if (!goCheckState->IsActiveSelf())
    co_return ShowPasswordMessage("THIRDPASSWORD_MESSAGE_AGREE_TERMANATE_CHECK");
  // Only the length counts here: 7 or 16 characters stop with a message, while "abcd_123" goes on
  // to the server.
  if (int length = text::Length(passwordInput->GetText()); length < 8 || length > 15)
    co_return ShowPasswordMessage(kWrongLength);
  ThirdAuthTerminate_Req request;
  request.password = WireForm(passwordInput);
  if (!co_await SendPassword(request)) co_return;
  // As in joining, the state changes only after the server's acceptance and before the box.
  MyInfo::Instance().ThirdPasswordInfo->thirdState = THIRDAUTHSTATE::THIRDAUTHSTATE_NONE;
  co_await Finish("THIRDPASSWORD_MESSAGE_CHANGED_TERMINATION");
}

}  // namespace client
