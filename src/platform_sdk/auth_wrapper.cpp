/*
 * Puts the platform SDK's sign-in calls behind one wrapper and turns their failures into
 * exceptions. The sign-in, linking and email calls wait for the SDK's result, throw an exception
 * built from an unsuccessful one and otherwise return it; the channel and SMS calls hand their
 * result back unchecked. The getters keep no copy of their own but read the SDK's shared state at
 * each call, so their answers change with initialization, login and logout. A second wrapper packs
 * the fields of a game log into one JSON object.
 */
#include "app/data/player_prefs.h"
#include "app/hub/managers.h"
#include "engine/io/preferences.h"
#include "engine/text/text.h"
#include "platform_sdk/auth/auth.h"
#include "platform_sdk/core/locale.h"
#include "platform_sdk/core/log.h"
#include "platform_sdk/core/util.h"
#include "platform_sdk/core/vyrex.h"
#include "platform_sdk/exceptions.h"
#include "platform_sdk/whole.h"
#include "platform_sdk/wrappers.h"

namespace client {

FIELDS(VyrexAuthWrapper)
FIELDS(VyrexLogWrapper)

using namespace vyrex;
using namespace VyrexException::Auth;

namespace {

// Returns a reference to the singleton's own field, so each use sees the current user. The field
// is empty while there is none, so the getters test it before reading through it.
client::Held<VyrexUserInfo>& User() { return Vyrex::Instance().UserInfo; }

}  // namespace

// --- calls

Task<Held<VyrexInitResult>> VyrexAuthWrapper::Initialize(VyrexSettings settings) {
  Held<VyrexInitResult> result = co_await Whole(Vyrex::Initialize(std::move(settings)));
  // A caller that gets a result back can take it as successful; the details of a failure travel
  // inside the exception.
  if (!result->IsSuccess()) throw InitializeException(result);
  co_return result;
}
Task<Held<AuthResult>> VyrexAuthWrapper::Login(AuthPlatform authPlatform) {
  Held<AuthResult> result = co_await Whole(Auth::Login(authPlatform));
  if (!result->IsSuccess()) throw AuthLoginException(authPlatform, result);
  co_return result;
}
Task<Held<AuthResult>> VyrexAuthWrapper::Login(Held<LinkResult> linkResult) {
  // linkResult is dereferenced at once, so it must not be empty. As a by-value parameter it lives
  // on in the coroutine while the login is awaited, and the exception can still carry it.
  Held<AuthResult> result = co_await Whole(Auth::LoginToLinkedAccountAlreadyClaimed(*linkResult));
  if (!result->IsSuccess()) throw LinkLoginException(linkResult, result);
  co_return result;
}
Task<Held<AuthResult>> VyrexAuthWrapper::Logout(bool bSocialLogout, AuthPlatform toKeep) {
  // This comes before the logout because GetPID reads the current user, who may be gone
  // afterwards. It is not undone if the logout then throws.
  Utils::PlayerPrefs::DeletePlayGame(GetPID());
  Held<AuthResult> result = co_await Whole(VyrexUserInfo::Logout(User(), bSocialLogout, toKeep));
  if (!result->IsSuccess()) throw LogoutException(result);
  co_return result;
}
Task<Held<LinkResult>> VyrexAuthWrapper::Link(AuthPlatform authPlatform, bool /*overwrite*/) {
  Held<LinkResult> result = co_await Whole(Auth::Link(authPlatform));
  if (!result->IsSuccess()) throw LinkException(authPlatform, result);
  co_return result;
}
Task<Held<LinkResult>> VyrexAuthWrapper::Unlink(AuthPlatform authPlatform) {
  Held<LinkResult> result = co_await Whole(Auth::Unlink(authPlatform));
  if (!result->IsSuccess()) throw UnlinkException(result);
  co_return result;
}
Task<Held<AuthResult>> VyrexAuthWrapper::SignUpEmail(std::string password) {
  Held<AuthResult> result = co_await Whole(Auth::SignUpEmail(std::move(password)));
  if (!result->IsSuccess()) throw SignUpEmailException(result);
  co_return result;
}
Task<Held<AuthResult>> VyrexAuthWrapper::ChangeEmailPassword(std::string password) {
  Held<AuthResult> result = co_await Whole(Auth::ChangeEmailPassword(std::move(password)));
  if (!result->IsSuccess()) throw ChangeEmailPasswordException(result);
  co_return result;
}
// No exception here for an unsuccessful result, nor in the two SMS calls below: the caller has to
// test what it gets.
Task<Held<VyrexAuthResult>> VyrexAuthWrapper::GetChannelInfo(AuthPlatform authPlatform) {
  co_return co_await Whole(Auth::GetChannelInfo(authPlatform));
}
Task<Held<VyrexAuthResult>> VyrexAuthWrapper::ReqSMS(std::string tfaDetailInfo,
                                                     SendSMSType smsType) {
  co_return co_await Whole(Auth::ReqSMS(std::move(tfaDetailInfo), smsType));
}
Task<Held<VyrexAuthResult>> VyrexAuthWrapper::ConfirmSMS(std::string code,
                                                         VerifySMSType verifyType) {
  co_return co_await Whole(Auth::ConfirmSMS(std::move(code), verifyType));
}
Task<WebState> VyrexAuthWrapper::ShowAccessAuthority() {
  return Managers::VyrexWebView().ShowAccessAuthority();
}
// Forget starts the task without waiting, so neither this method nor RevokeAuthToken can tell its
// caller how the request ended.
void VyrexAuthWrapper::RefreshVantryAccessToken() { Forget(Auth::RefreshVantryAccessToken()); }
void VyrexAuthWrapper::RevokeAuthToken(AuthPlatform authPlatform) {
  Forget(Auth::RevokeAuthToken(authPlatform));
}

// --- what is known

bool VyrexAuthWrapper::IsInitialized() const { return Vyrex::Instance().IsInitialize; }
bool VyrexAuthWrapper::IsLoggedIn() const { return Vyrex::Instance().IsLoggedIn(); }
std::string VyrexAuthWrapper::GetAccessToken() const {
  return User() ? User()->AccessToken : std::string();
}
// Needs both a finished initialization and a user; otherwise the text is empty, and Logout passes
// that on as it is.
std::string VyrexAuthWrapper::GetPID() const {
  return IsInitialized() && User() ? User()->pid : std::string();
}
bool VyrexAuthWrapper::ContainsProvider(AuthPlatform providerType) const {
  return User() && User()->ContainsProvider(providerType);
}
std::vector<std::pair<AuthPlatform, std::string>> VyrexAuthWrapper::GetProviderList() const {
  if (!User()) return {};
  return User()->GetProviderList();
}
// Looks only for the Device provider, so others linked beside it do not change the answer.
bool VyrexAuthWrapper::IsGuestLogin() const { return ContainsProvider(AuthPlatform::Device); }
std::string VyrexAuthWrapper::GetVyrexVersion() const { return Util::Version; }
Zone VyrexAuthWrapper::GetZone() const { return Vyrex::Instance().Settings.zone; }
std::string VyrexAuthWrapper::GetCountryCode() const { return Locale::Current().vyrexCountryCode; }
std::string VyrexAuthWrapper::GetLanguageCode() const {
  return Locale::Current().vyrexLanguageCode;
}
std::string VyrexAuthWrapper::GetDeviceKey() const { return Util::DeviceUniqueIdentifier(); }
std::string VyrexAuthWrapper::GetPlatformADID() const { return Util::Current().DeviceADID; }
int16_t VyrexAuthWrapper::GetChannelType() const {
  // The channel is kept as text in the log data: "12" gives 12, and text that cannot be read as an
  // int16_t gives 1000.
  std::string code = Util::GetLogDictData("I_ChannelType");
  return text::Parse<int16_t>(code).value_or(1000);
}

void VyrexLogWrapper::SendGameLog(std::string logID, std::string detailID,
                                  std::map<std::string, Json> logDic) {
  Json fields = Json::Object();
  // logDic is this method's own copy, so its values can be moved out; the names are const map keys
  // and are copied.
  for (auto& [name, value] : logDic) fields.Set(name, std::move(value));
  Log::SendGameLog(logID, detailID, fields);
}

}  // namespace client
