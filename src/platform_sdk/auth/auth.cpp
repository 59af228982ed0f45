/*
 * Carries out sign-in, linking and sign-out by making the provider for a platform and passing the
 * call to it. A provider is made anew for each call, so what has to last between calls lies in
 * LoginKeyStore and the Vyrex singleton, not in the fields of the provider object. Calls that take
 * an AuthPlatform convert it to a Platform to find the provider. E-mail calls use an EmailAuth
 * directly, text messages go straight to the web service, and the web account's token is renewed
 * without a provider.
 */
#include "platform_sdk/auth/auth.h"

#include "engine/platform/device.h"
#include "platform_sdk/auth/auth_providers.h"
#include "platform_sdk/auth/login_key_store.h"
#include "platform_sdk/core/game_object.h"
#include "platform_sdk/core/locale.h"
#include "platform_sdk/core/urls.h"
#include "platform_sdk/core/util.h"
#include "platform_sdk/core/vyrex.h"

namespace vyrex {

using Mode = VyrexHttp::Mode;
using TokenType = LoginKeyStore::TokenType;

namespace {

std::string ClassName(Platform platform) {
  return "vyrex.Client.Auth." + EnumName(platform) + "Auth";
}

std::shared_ptr<BaseAuth> Make(Platform platform) {
  switch (platform) {
    case Platform::Google: return std::make_shared<GoogleAuth>();
    case Platform::FaceBook: return std::make_shared<FaceBookAuth>();
    case Platform::Email: return std::make_shared<EmailAuth>();
    case Platform::Device: return std::make_shared<DeviceAuth>();
    case Platform::IosGameCenter: return std::make_shared<IosGameCenterAuth>();
    case Platform::IosApple: return std::make_shared<IosAppleAuth>();
    case Platform::VanTry: return std::make_shared<VanTryAuth>();
    case Platform::WebFaceBook: return std::make_shared<WebFaceBookAuth>();
    case Platform::WebGoogle: return std::make_shared<WebGoogleAuth>();
    case Platform::WebApple: return std::make_shared<WebAppleAuth>();
    case Platform::Twitter: return std::make_shared<TwitterAuth>();
    // Line, IosGoogle and None are among those that end here, although the conversions below know
    // them.
    default: return nullptr;
  }
}

std::shared_ptr<BaseAuth> Require(Platform platform) {
  std::shared_ptr<BaseAuth> provider = Auth::GetTargetClass(platform);
  if (!provider) throw std::runtime_error("there is no " + ClassName(platform));
  return provider;
}
// The provider made by GetTargetClass is dropped, as only its log entry is wanted. The caller gets
// an EmailAuth of its own by value, which lives in its coroutine for as long as the request runs.
EmailAuth Email() {
  Auth::GetTargetClass(Platform::Email);  // is logged
  return {};
}

// A failure keeps its restrictData; a success carries only the message, and a caller with more to
// give, like SignUpEmail, adds it afterwards.
template <class T>
AuthResult ForCaller(const Answer<T>& answer, std::string message = {}) {
  if (answer.fail) return {answer.fail->ForCaller(), "", "", answer.fail->restrictData};
  return {Result::Success(0, std::move(message))};
}

std::string MessageUrl(const std::string& operation) {
  // For the operation "X/Send" and a title id of 12 the address ends in /Auth/12/Message/X/Send.
  return VyrexURLS::Current().GatrenURL + "/Auth/" + Util::TitleId() + "/Message/" + operation;
}

}  // namespace

std::shared_ptr<BaseAuth> Auth::GetTargetClass(Platform platform) {
  std::string className = ClassName(platform);
  Util::VyrexDebug("AuthClassName :: " + className);
  std::shared_ptr<BaseAuth> provider = Make(platform);
  if (provider)
    Util::LogKit("Core_AuthKit", className);
  else
    LogError(EnumName(DetailCode::ThisAPINotSupportOnTargetPlatform) + ": " + className);
  return provider;
}

// No AuthPlatform leads to IosApple, IosGoogle, WebGoogle or WebFaceBook; those are reached only
// by calls that work with a Platform.
Platform Auth::ConvertToPlatform(AuthPlatform authPlatform) {
  switch (authPlatform) {
    case AuthPlatform::None: return Platform::None;
    case AuthPlatform::Google: return Platform::Google;
    case AuthPlatform::Apple: return Platform::WebApple;
    case AuthPlatform::FaceBook: return Platform::FaceBook;
    case AuthPlatform::GameCenter:
      Util::VyrexWarning("GameCenter is supported only iOS");
      return Platform::IosGameCenter;
    case AuthPlatform::VanTry: return Platform::VanTry;
    case AuthPlatform::Line: return Platform::Line;
    case AuthPlatform::Twitter: return Platform::Twitter;
    case AuthPlatform::Email: return Platform::Email;
    case AuthPlatform::Device: return Platform::Device;
  }
  // A value without a case, such as a number cast to the enum, ends here; it isn't turned into
  // None.
  throw std::out_of_range("authPlatform");
}

// Several platforms share one result, so converting there and back can change the value: IosApple
// gives Apple, and that gives WebApple.
AuthPlatform Auth::ConvertToAuthPlatform(Platform platform) {
  switch (platform) {
    case Platform::Google:
    case Platform::IosGoogle:
    case Platform::WebGoogle: return AuthPlatform::Google;
    case Platform::FaceBook:
    case Platform::WebFaceBook: return AuthPlatform::FaceBook;
    case Platform::Email: return AuthPlatform::Email;
    case Platform::Device: return AuthPlatform::Device;
    case Platform::IosGameCenter: return AuthPlatform::GameCenter;
    case Platform::IosApple:
    case Platform::WebApple: return AuthPlatform::Apple;
    case Platform::VanTry: return AuthPlatform::VanTry;
    case Platform::Line: return AuthPlatform::Line;
    case Platform::Twitter: return AuthPlatform::Twitter;
    default: return AuthPlatform::None;
  }
}

// --- signing in and out

Task<AuthResult> Auth::Login(AuthPlatform authPlatform, std::string email, std::string password) {
  co_return co_await Login(ConvertToPlatform(authPlatform), std::move(email), std::move(password));
}
Task<AuthResult> Auth::EmailLogin(std::string email, std::string password) {
  EmailAuth provider = Email();
  co_return co_await provider.Login(std::move(email), std::move(password));
}
Task<AuthResult> Auth::Login(Platform platform, std::string email, std::string password) {
  // Email leaves before the Logout below, and the other platforms make no use of email and
  // password.
  if (platform == Platform::Email)
    co_return co_await EmailLogin(std::move(email), std::move(password));
  AuthResult result = co_await Login(platform);
  // A failed result is followed by a sign-out from the same platform; the overload that takes only
  // a platform leaves that to its caller.
  if (!result.IsSuccess()) Logout(platform);
  co_return result;
}
Task<AuthResult> Auth::Login(Platform platform) {
  // The local pointer keeps the provider alive until its Login is done, as GetTargetClass holds on
  // to none.
  std::shared_ptr<BaseAuth> provider = Require(platform);
  co_return co_await provider->Login();
}

Task<AuthResult> Auth::AutoLogin() {
  Platform platform = LoginKeyStore::GetVyrexAccessProvider();
  Util::VyrexDebug("AutoLogin VyrexAccessProvider: " + EnumName(platform));
  // None is sorted out before GetTargetClass, which would log an error for a player who just has
  // no earlier sign-in. A provider that can't be made leads to the same failed result, not to an
  // exception.
  std::shared_ptr<BaseAuth> provider =
      platform == Platform::None ? nullptr : GetTargetClass(platform);
  if (!provider)
    co_return AuthResult{Result::Fail(Result::Error_Vyrex, "lastLoginProvider not found")};
  // A busy service or a lost answer must not lead the player to the sign-in buttons, where another
  // account can begin.
  AuthResult result;
  Patience patience;
  // Only a busy result is tried again; a success or another failure leaves at once without calling
  // Wait. When Wait gives false, the last busy result goes to the caller.
  do result = co_await provider->AutoLogin();
  while (result.isBusy && co_await patience.Wait());
  co_return result;
}

Task<AuthResult> Auth::LoginToLinkedAccountAlreadyClaimed(LinkResult linkResult) {
  const DetailCode code = linkResult.GetErrorCode();
  // Only these two codes go on to the sign-in; any other one fails here, before the key store is
  // changed.
  if (code != DetailCode::LinkedAccountAlreadyClaimed && code != DetailCode::AlreadyExists)
    co_return AuthResult{Result::Fail(Result::Error_Vyrex, "not LinkedAccountAlreadyClaimed")};
  LoginKeyStore::SaveSocialKey(linkResult.linkPlatform);
  co_return co_await Login(linkResult.linkPlatform);
}

Task<AuthResult> Auth::LoginToWebSocialTokens(AuthPlatform authPlatform, std::string tokens) {
  auto provider =
      std::dynamic_pointer_cast<WebAuth>(GetTargetClass(ConvertToPlatform(authPlatform)));
  // The cast gives null both when no provider can be made and when the one made isn't a WebAuth,
  // so both cases end in this exception.
  if (!provider) throw std::runtime_error("this function is only available webauth");
  co_return co_await provider->Login(std::move(tokens));
}

void Auth::SaveTokensFromLoginToken(std::string_view tokens) {
  // The tokens must be set first, since SaveSocialKey is told only the platform and not what to
  // save.
  LoginKeyStore::SetTempSocialKeys(Platform::VanTry, tokens);
  LoginKeyStore::SaveSocialKey(Platform::VanTry);
}

Task<LinkResult> Auth::Link(AuthPlatform authPlatform) {
  co_return co_await Link(ConvertToPlatform(authPlatform));
}
Task<LinkResult> Auth::Link(Platform platform) {
  std::shared_ptr<BaseAuth> provider = Require(platform);
  co_return co_await provider->LinkPlatform();
}
Task<LinkResult> Auth::Unlink(AuthPlatform authPlatform) {
  co_return co_await Unlink(ConvertToPlatform(authPlatform));
}
Task<LinkResult> Auth::Unlink(Platform platform) {
  std::shared_ptr<BaseAuth> provider = Require(platform);
  co_return co_await provider->UnlinkPlatform();
}
void Auth::Logout(Platform platform) {
  // Without a provider nothing is done but the log entry, so one unsupported platform in a list
  // doesn't keep the others from being signed out.
  if (auto provider = GetTargetClass(platform)) provider->Logout();
}
void Auth::Logout(const std::vector<AuthPlatform>& providers) {
  for (AuthPlatform provider : providers) Logout(ConvertToPlatform(provider));
}

Task<std::shared_ptr<VyrexAuthResult>> Auth::GetChannelInfo(AuthPlatform authPlatform) {
  // None needs no provider: the call is made with the authorization from UserInfo, which must be
  // set by then.
  if (authPlatform == AuthPlatform::None)
    co_return co_await VyrexAuthCommon::CallGetChannelInfo(
        Platform::None, {Vyrex::Instance().UserInfo->Authorization()});
  std::shared_ptr<BaseAuth> provider = Require(ConvertToPlatform(authPlatform));
  co_return co_await provider->GetChannelInfo();
}

Routine Auth::RevokeAuthToken(AuthPlatform authPlatform) {
  auto provider =
      std::dynamic_pointer_cast<IRevokeAuth>(GetTargetClass(ConvertToPlatform(authPlatform)));
  // A provider that doesn't implement IRevokeAuth, or none at all, makes this end without an
  // exception.
  if (provider) co_await provider->RevokeAccessToken();
}

// --- e-mail

Task<AuthResult> Auth::SendVerifyEmail(std::string email, VerifyCallType callType) {
  EmailAuth provider = Email();
  co_return ForCaller(co_await provider.SendEmailVerifyCode(std::move(email), callType));
}
Task<AuthResult> Auth::CheckVerifyCode(std::string code, VerifyCallType callType) {
  EmailAuth provider = Email();
  co_return ForCaller(co_await provider.CheckEmailVerifyCode(std::move(code), callType));
}
Task<AuthResult> Auth::SignUpEmail(std::string password) {
  EmailAuth provider = Email();
  auto answer = co_await provider.EmailSignUp(std::move(password));
  AuthResult result = ForCaller(answer, "Email SignUp / SignIn Success");
  if (answer.success) {
    result.PlayFabId = answer.success->PID;
    result.SessionTicket = answer.success->AccessToken;
  }
  co_return result;
}
Task<AuthResult> Auth::ChangeEmailPassword(std::string password) {
  EmailAuth provider = Email();
  co_return ForCaller(co_await provider.ChangePassword(std::move(password)));
}

// --- text messages

Task<std::shared_ptr<VyrexAuthResult>> Auth::ReqSMS(std::string phoneNumber, SendSMSType type) {
  // This overload is no coroutine: the locale is read at the call, and the other overload takes
  // its own copies of both codes.
  const Locale& locale = Locale::Current();
  return ReqSMS(std::move(phoneNumber), type, locale.vyrexLanguageCode, locale.vyrexCountryCode);
}
Task<std::shared_ptr<VyrexAuthResult>> Auth::ReqSMS(std::string phoneNumber, SendSMSType type,
                                                    std::string language, std::string country) {
  auto answer = co_await VyrexAuthCommon::CallAPI<VyrexTFAResult>(
      {.mode = Mode::Post,
       .url = MessageUrl(EnumName(type) + "/Send"),
       .headers = {{"X-Vyrex-Language", language}, {"X-Vyrex-Country", country}},
       .body =
           Json::Object({{"pid", Vyrex::Instance().UserInfo->pid}, {"phoneNumber", phoneNumber}})});
  co_return answer.Either();
}
Task<std::shared_ptr<VyrexAuthResult>> Auth::ConfirmSMS(std::string code, VerifySMSType type) {
  // The path has no /Send at its end, which tells confirming a code from requesting one. The
  // account is named by its pid in both calls, so UserInfo must be set.
  auto answer = co_await VyrexAuthCommon::CallAPI<VyrexTFAResult>(
      {.mode = Mode::Post,
       .url = MessageUrl(EnumName(type)),
       .body = Json::Object({{"pid", Vyrex::Instance().UserInfo->pid}, {"code", code}})});
  co_return answer.Either();
}

// --- the web account's token, which must be renewed again and again

Routine Auth::RefreshVantryAccessToken() {
  // Noted before the request, so the time is that of the attempt, whether or not it succeeds.
  VyrexGameObject::Instance().VTRefreshTime = Clock::WallMicroseconds();
  const Device& device = Device::Current();
  const auto& user = Vyrex::Instance().UserInfo;
  const std::string token = LoginKeyStore::GetSocialLoginKey(Platform::VanTry);
  const HttpAnswer reply = co_await VyrexHttp::MakeApiCall(
      {.mode = Mode::Post,
       .url = VyrexURLS::Current().QMTransferURL + "/api/GetRefreshAccessToken/",
       .body = Json::Object({{"AccessToken", token},
                             {"vyrex_PID", user ? user->pid : std::string()},
                             {"TitleID", Util::TitleId()},
                             {"ClientID", Util::Current().VanTryOpenClientID},
                             {"etc", text::Join({device.operatingSystem, device.model,
                                                 Util::GetLocalIP, Util::Current().GetIP},
                                                ", ")}})});
  // A sign-out has deleted it, or a newer one has taken its place.
  if (LoginKeyStore::GetSocialLoginKey(Platform::VanTry) != token) co_return;
  auto answer = Json::TryParse(VyrexHttp::TextOf(reply));
  bool renewed = answer && (*answer)["ResultCode"].Text() == "1";
  std::string message = "ResultMsg Not Found";
  // There are three outcomes. A ResultCode of "1" saves both new tokens; another code, say "5",
  // removes the stored key and calls StopVTRefresh; an answer that can't be parsed or lacks
  // ResultCode leaves the store as it is.
  if (renewed) {
    LoginKeyStore::SetTempSocialKey(Platform::VanTry,
                                    {{TokenType::AccessToken, (*answer)["AccessToken"].Text()},
                                     {TokenType::IdToken, (*answer)["IDToken"].Text()}});
    LoginKeyStore::SaveSocialKey(Platform::VanTry);
  } else if (!answer || !answer->Has("ResultCode")) {
    message = "the service doesn't answer";  // the token may be valid
  } else {
    message = (*answer)["ResultMsg"].Text(message);
    LoginKeyStore::RemoveSocialKey(Platform::VanTry);
    VyrexGameObject::Instance().StopVTRefresh();
  }
  Util::VyrexDebug(std::string("RefreshVantryAccessToken :: ") + (renewed ? "True" : "False") +
                   ", " + message);
}

}  // namespace vyrex
