#include "platform_sdk/auth/auth_providers.h"

#include "engine/platform/platform.h"
#include "engine/platform/sign_in.h"
#include "platform_sdk/auth/login_key_store.h"
#include "platform_sdk/core/game_object.h"
#include "platform_sdk/core/locale.h"
#include "platform_sdk/core/urls.h"
#include "platform_sdk/core/util.h"
#include "platform_sdk/core/vyrex.h"
#include "platform_sdk/web_view/web_view.h"

namespace vyrex {

using Mode = VyrexHttp::Mode;
using TokenType = LoginKeyStore::TokenType;

namespace {

engine::Platform& Phone() { return engine::Platform::Current(); }

Result NotSupported() {
  return Result::Fail(Result::Error_Vyrex, DetailCode::ThisAPINotSupportOnTargetPlatform);
}
constexpr int Code(int area, DetailCode code) { return area + static_cast<int>(code); }

}  // namespace

// --- without a sign-in of their own -------------------------------------------------------------

Task<AuthResult> BaseAuth::Login() { co_return AuthResult{NotSupported()}; }
Task<AuthResult> BaseAuth::AutoLogin() {
  return VyrexAuthCommon::RefreshAccessToken(GetPlatform());
}
Task<LinkResult> BaseAuth::LinkPlatform() { co_return LinkResult{{NotSupported()}, GetPlatform()}; }
Task<LinkResult> BaseAuth::UnlinkPlatform() {
  co_return LinkResult{{NotSupported()}, GetPlatform()};
}
Task<std::shared_ptr<VyrexAuthResult>> BaseAuth::GetChannelInfo() {
  co_return std::make_shared<VyrexNotSupportResult>();
}
void BaseAuth::Logout() { LoginKeyStore::RemoveSocialKey(GetPlatform()); }

Task<AuthResult> DeviceAuth::Login() {
  return VyrexAuthCommon::GetVyrexAccessToken(
      Platform::Device,
      Json::Object({{"DeviceType", "android"}, {"DeviceId", Util::DeviceUniqueIdentifier()}}));
}

// --- e-mail -------------------------------------------------------------------------------------

namespace {

struct VerifyToken {
  std::string latest;
};
std::string& LatestVerifyToken() { return RunState<VerifyToken>().latest; }

const char* ConvertTypeToString(VerifyCallType callType) {
  switch (callType) {
    case VerifyCallType::Register: return "reg";
    case VerifyCallType::ChangePassword: return "pwr";
    case VerifyCallType::ReVerify: return "evf";
    case VerifyCallType::Unlock: return "unl";
  }
  throw std::out_of_range("callType");
}

std::string EmailUrl(const char* operation) {
  return VyrexURLS::Current().GatrenURL + "/Auth/" + Util::TitleId() + "/Email/v3/" + operation;
}

}  // namespace

Task<AuthResult> EmailAuth::Login(std::string email, std::string password) {
  return VyrexAuthCommon::GetVyrexAccessToken(
      Platform::Email, Json::Object({{"Email", email}, {"Password", password}}));
}

Task<Answer<VyrexVerifyTokenResult>> EmailAuth::SendEmailVerifyCode(std::string email,
                                                                    VerifyCallType type) {
  auto answer = co_await VyrexAuthCommon::CallAPI<VyrexVerifyTokenResult>(
      {.mode = Mode::Post,
       .url = EmailUrl("SendEmailVerifyCode"),
       .headers = {{"X-Vyrex-Language", Locale::Current().vyrexLanguageCode},
                   {"X-Vyrex-Country", Locale::Current().vyrexCountryCode}},
       .body = Json::Object({{"Email", email},
                             {"CallType", ConvertTypeToString(type)},
                             {"Ip", Util::Current().GetIP}})});
  if (answer.success) LatestVerifyToken() = answer.success->VerifyToken;
  co_return answer;
}

Task<Answer<VyrexVerifyTokenResult>> EmailAuth::CheckEmailVerifyCode(std::string code,
                                                                     VerifyCallType type) {
  auto answer = co_await VyrexAuthCommon::CallAPI<VyrexVerifyTokenResult>(
      {.mode = Mode::Post,
       .url = EmailUrl("EmailVerifyCodeCheck"),
       .body = Json::Object({{"VerifyCode", code},
                             {"VerifyToken", LatestVerifyToken()},
                             {"CallType", ConvertTypeToString(type)},
                             {"DurationMinute", ""}})});
  if (answer.success) LatestVerifyToken() = answer.success->VerifyToken;
  co_return answer;
}

Task<Answer<VyrexLoginResult>> EmailAuth::EmailSignUp(std::string password) {
  VyrexAuthCommon::LogAccount("check", Json::Object({{"check_type", "1"}}));
  return VyrexAuthCommon::CallAPI<VyrexLoginResult>(
      {.mode = Mode::Post,
       .url = EmailUrl("SetEmailSignUp"),
       .body = Json::Object({{"VerifyToken", LatestVerifyToken()},
                             {"CountryCode", Locale::Current().GeoCountryCode},
                             {"Password", password},
                             {"DurationMinute", ""}})});
}

Task<Answer<VyrexVerifyTokenResult>> EmailAuth::ChangePassword(std::string password) {
  return VyrexAuthCommon::CallAPI<VyrexVerifyTokenResult>(
      {.mode = Mode::Post,
       .url = EmailUrl("SetEmailPasswordChange"),
       .body = Json::Object({{"VerifyToken", LatestVerifyToken()},
                             {"Password", password},
                             {"DurationMinute", ""}})});
}

// --- with a sign-in of their own ----------------------------------------------------------------

std::string SocialAuth::State::ToString() const {
  constexpr const char* kNames[] = {"NotLoggedIn", "LoggedIn", "LoginFailed"};
  return kNames[kind] + (", " + text);
}

Routine SocialAuth::Initialize() { co_return; }

std::string SocialAuth::GetProviderToken() {
  return LoginKeyStore::GetTempSocialLoginKey(GetPlatform());
}
Json SocialAuth::MakeAPIBody() { return Json::Object({{"providerToken", GetProviderToken()}}); }

Task<AuthResult> SocialAuth::Login() {
  if (Failure failure = co_await LoginToSocial())
    co_return AuthResult{VyrexAuthCommon::OnFailLogSocialAuth(GetPlatform(), "login", *failure)};
  co_return co_await VyrexAuthCommon::GetVyrexAccessToken(GetPlatform(), MakeAPIBody());
}

Task<AuthResult> SocialAuth::AutoLogin() {
  Util::VyrexDebug("AutoLogin: " + EnumName(GetPlatform()));
  State state = co_await LoginState();
  Util::VyrexDebug("AutoLogin LoginState: " + state.ToString());
  if (state.kind != State::LoggedIn)
    co_return AuthResult{Result::Fail(Result::Error_Vyrex, state.text)};
  co_return co_await BaseAuth::AutoLogin();
}

Task<LinkResult> SocialAuth::LinkPlatform() {
  Logout();
  if (Failure failure = co_await LoginToSocial())
    co_return LinkResult{{VyrexAuthCommon::OnFailLogSocialAuth(GetPlatform(), "link", *failure)},
                         GetPlatform()};
  co_return co_await VyrexAuthCommon::CallLink(
      GetPlatform(), {Vyrex::Instance().UserInfo->Authorization()}, MakeAPIBody());
}
Task<LinkResult> SocialAuth::UnlinkPlatform() { return VyrexAuthCommon::CallUnlink(GetPlatform()); }
Task<std::shared_ptr<VyrexAuthResult>> SocialAuth::GetChannelInfo() {
  return VyrexAuthCommon::CallGetChannelInfo(GetPlatform(),
                                             {Vyrex::Instance().UserInfo->Authorization()});
}

// --- the device's game services

Routine GoogleAuth::Initialize() {
  Phone().gameServices->Activate(
      {.serverAuthCode = true, .idToken = true, .scopes = {"profile"}, .debugLog = true});
  co_return;
}

Task<SocialAuth::State> GoogleAuth::LoginState() {
  co_await Initialize();
  Util::VyrexDebug("GoogleAuth Initialize: True, ");
  if (Phone().gameServices->IsSignedIn()) co_return State{State::LoggedIn};
  Completion<std::string> status;
  Phone().gameServices->SignInSilently([status](std::string answer) { status.Set(answer); });
  std::string answer = co_await status;
  if (answer == "Success") co_return State{State::LoggedIn};
  co_return State{State::LoginFailed, answer};
}

Task<SocialAuth::Failure> GoogleAuth::LoginToSocial() {
  State state = co_await LoginState();
  Util::VyrexDebug("GoogleAuth LoginState: " + state.ToString());
  if (state.kind == State::LoggedIn) co_return std::nullopt;
  Completion<std::optional<std::string>> result;
  Phone().gameServices->SignIn([result](bool ok, std::string error) {
    result.Set(ok ? std::nullopt : std::optional(std::move(error)));
  });
  std::optional<std::string> error = co_await result;
  if (!error) co_return std::nullopt;
  bool cancelled = *error == "Authentication canceled";
  co_return SocialFailure{Code(Result::Error_Google, cancelled ? DetailCode::LoginUserCancelled
                                                               : DetailCode::GoogleLoginFailed),
                          *error, cancelled};
}

std::string GoogleAuth::GetProviderToken() { return Phone().gameServices->IdToken(); }
void GoogleAuth::Logout() {
  if (Phone().gameServices->IsSignedIn()) Phone().gameServices->SignOut();
}

// --- the social network

Routine FaceBookAuth::Initialize() {
  platform::SocialNetwork& network = *Phone().socialNetwork;
  if (!network.IsInitialized()) {
    Completion<> ready;
    network.Initialize([ready] { ready.Set(); });
    co_await ready;
  }
  network.RecordActivation();
}

Task<SocialAuth::State> FaceBookAuth::LoginState() {
  co_await Initialize();
  platform::SocialNetwork& network = *Phone().socialNetwork;
  if (!network.IsSignedIn()) co_return State{};
  Completion<platform::SocialNetwork::Answer> me;
  network.GraphGet("/me?fields=id", [me](auto answer) { me.Set(std::move(answer)); });
  auto answer = co_await me;
  if (!answer.error.empty() || answer.cancelled) co_return State{State::LoginFailed, answer.raw};
  co_return State{State::LoggedIn};
}

Task<SocialAuth::Failure> FaceBookAuth::LoginToSocial() {
  State state = co_await LoginState();
  if (state.kind == State::LoggedIn) co_return std::nullopt;
  platform::SocialNetwork& network = *Phone().socialNetwork;
  if (state.kind == State::LoginFailed) network.SignOut();
  Completion<platform::SocialNetwork::Answer> signedIn;
  network.SignIn([signedIn](auto answer) { signedIn.Set(std::move(answer)); });
  auto answer = co_await signedIn;
  if (network.IsSignedIn() && answer.error.empty()) co_return std::nullopt;
  co_return SocialFailure{
      Code(Result::Error_FaceBook,
           answer.cancelled ? DetailCode::LoginUserCancelled : DetailCode::FaceBookLoginFailed),
      answer.raw, answer.cancelled};
}

std::string FaceBookAuth::GetProviderToken() { return Phone().socialNetwork->AccessToken(); }
void FaceBookAuth::Logout() {
  if (Phone().socialNetwork->IsSignedIn()) Phone().socialNetwork->SignOut();
}

// --- the other phone system's account

Task<SocialAuth::State> IosAppleAuth::LoginState() {
  using Credential = platform::AppleSignIn::CredentialState;
  std::string userId = LoginKeyStore::GetSocialKey(Platform::IosApple, TokenType::userId);
  if (userId.empty()) co_return State{};
  struct Known {
    Credential credential;
    std::string idToken, error;
  };
  Completion<Known> result;
  Phone().appleSignIn->GetCredentialState(
      userId, [result](Credential credential, std::string idToken, std::string error) {
        result.Set(Known{credential, std::move(idToken), std::move(error)});
      });
  Known known = co_await result;
  constexpr const char* kNames[] = {"Revoked", "Authorized", "NotFound"};
  std::string name = kNames[static_cast<int>(known.credential)];
  Util::VyrexDebug("User credential state is: " + name);
  Util::VyrexDebug("iosappleauth credential :: " + name);
  if (known.credential != Credential::Authorized) co_return State{State::LoginFailed, known.error};
  IosAppleIdToken = known.idToken;
  co_return State{State::LoggedIn};
}

Task<SocialAuth::Failure> IosAppleAuth::LoginToSocial() {
  State state = co_await LoginState();
  if (state.kind == State::LoggedIn) co_return std::nullopt;
  if (state.kind == State::LoginFailed) Logout();
  Completion<platform::AppleSignIn::Answer> signedIn;
  Phone().appleSignIn->SignIn([signedIn](auto answer) { signedIn.Set(std::move(answer)); });
  auto answer = co_await signedIn;
  Util::VyrexDebug("Sign in with Apple login has completed.");
  if (!answer.error.empty() || answer.userId.empty()) {
    bool cancelled = answer.error.find("1001") != answer.error.npos;
    co_return SocialFailure{Code(Result::Error_iOS, cancelled ? DetailCode::LoginUserCancelled
                                                              : DetailCode::IosAppleLoginFailed),
                            answer.error.empty() ? "userId Not Found" : answer.error, cancelled};
  }
  IosAppleIdToken = answer.idToken;
  LoginKeyStore::SetTempSocialKey(
      Platform::IosApple,
      {{TokenType::AccessToken, answer.authorizationCode}, {TokenType::userId, answer.userId}});
  co_return std::nullopt;
}

Routine IosAppleAuth::RevokeAccessToken() {
  std::string code = LoginKeyStore::GetSocialKey(Platform::IosApple, TokenType::AccessToken);
  if (code.empty()) co_return;
  std::string answer = co_await VyrexHttp::MakeApiCallForText(
      {.mode = Mode::Delete,
       .url = VyrexURLS::Current().GatrenURL + "/Auth/" + Util::TitleId() +
              "/Platform/Apple/AccessToken",
       .body = Json::Object({{"providerToken", code}})});
  Logout();
  Util::VyrexDebug("ProductResult :: " + answer);
}

Task<SocialAuth::State> IosGameCenterAuth::LoginState() {
  bool signedIn = Phone().gameCenter->IsAuthenticated();
  if (!signedIn) {
    Completion<bool> result;
    Phone().gameCenter->Authenticate([result](bool ok) { result.Set(ok); });
    signedIn = co_await result;
  }
  co_return State{signedIn ? State::LoggedIn : State::NotLoggedIn};
}

Task<SocialAuth::Failure> IosGameCenterAuth::LoginToSocial() {
  constexpr int kFailed = static_cast<int>(DetailCode::IOSGameCenterLoginFailed);
  bool signedIn = (co_await LoginState()).kind == State::LoggedIn ||
                  (co_await LoginState()).kind == State::LoggedIn;
  if (!signedIn) co_return SocialFailure{kFailed, "Login GameCenter Account Failed"};
  // Such an id holds for one developer's games only.
  if (Phone().gameCenter->LegacyId().starts_with("T:"))
    co_return SocialFailure{kFailed, "TeamID not available"};
  co_return std::nullopt;
}
std::string IosGameCenterAuth::GetProviderToken() {
  return Phone().gameCenter->GameId() + "," + Phone().gameCenter->LegacyId();
}

// --- pages of the platform

Task<AuthResult> WebAuth::Login(std::string tokens) {
  LoginKeyStore::SetTempSocialKeys(platform_,
                                   std::string_view(tokens).substr(tokens.find('?') + 1));
  return VyrexAuthCommon::GetVyrexAccessToken(platform_, MakeAPIBody());
}

Task<SocialAuth::State> WebAuth::LoginState() {
  bool signedIn =
      !LoginKeyStore::GetSocialLoginKey(platform_).empty() && Vyrex::Instance().Settings.bAutoLogin;
  co_return State{signedIn ? State::LoggedIn : State::NotLoggedIn};
}

Task<SocialAuth::Failure> WebAuth::LoginToSocial() {
  Util::VyrexDebug("==== ShowLoginWebView: " + EnumName(platform_));
  const VyrexURLS& urls = VyrexURLS::Current();
  std::string page = platform_ == Platform::VanTry
                         ? urls.VanTryWebLoginURL
                         : urls.GatrenURL + "/Auth/" + Util::TitleId() + "/Platform/Login/" +
                               EnumName(Auth::ConvertToAuthPlatform(platform_));
  Completion<Failure> result;
  WebView::ShowSocialLoginWebView(
      page, WebViewSettings::GetDefaultSettings(),
      [platform = platform_, result](WebState state, std::string idToken, std::string accessToken) {
        switch (state) {
          case WebState::VanTryLogin:
          case WebState::VyrexAuthWebSocialLogin:
            LoginKeyStore::SetTempSocialKey(
                platform, {{TokenType::AccessToken, accessToken}, {TokenType::IdToken, idToken}});
            result.Set(std::nullopt);
            break;
          case WebState::Close:
            result.Set(SocialFailure{Code(Result::Error_WebView, DetailCode::LoginUserCancelled),
                                     EnumName(state), true});
            break;
          case WebState::Fail:
          case WebState::NotSupported:  // then nothing more comes
            result.Set(SocialFailure{Code(Result::Error_WebView, DetailCode::WebAuthLoginFailed),
                                     EnumName(state), false});
            break;
          default: break;
        }
      });
  co_return co_await result;
}

// The verifier belongs to the token of the same page, so it is the pending one, not the stored one.
Json TwitterAuth::MakeAPIBody() {
  return WebAuth::MakeAPIBody().Set(
      "ProviderTokenVerifier", LoginKeyStore::GetTempSocialKey(GetPlatform(), TokenType::IdToken));
}

void VanTryAuth::Logout() {
  VyrexGameObject::Instance().StopVTRefresh();
  WebAuth::Logout();
}

}  // namespace vyrex
