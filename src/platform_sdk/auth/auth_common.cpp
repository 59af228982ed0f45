#include "platform_sdk/auth/auth_common.h"

#include "engine/io/crypto.h"
#include "platform_sdk/auth/auth.h"
#include "platform_sdk/auth/login_key_store.h"
#include "platform_sdk/core/game_object.h"
#include "platform_sdk/core/locale.h"
#include "platform_sdk/core/log.h"
#include "platform_sdk/core/log_data.h"
#include "platform_sdk/core/urls.h"
#include "platform_sdk/core/util.h"
#include "platform_sdk/core/vyrex.h"

namespace vyrex {

using Mode = VyrexHttp::Mode;

namespace {

std::pair<std::string, std::string> StoredAuthorization() {
  return {"Authorization", "Bearer " + LoginKeyStore::GetVyrexAccessKey()};
}

// An answer without what it is for, as a gateway gives in place of a busy service.
VyrexFailResult Incomplete(std::string message) {
  VyrexFailResult incomplete;
  incomplete.errorMessage = std::move(message);
  incomplete.isBusy = true;
  return incomplete;
}

}  // namespace

std::string VyrexAuthCommon::GenerateCodeVerifier() {
  constexpr std::string_view kAlphabet =
      "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ123456789-._~";
  constexpr size_t kFair = 256 / kAlphabet.size() * kAlphabet.size();
  std::string verifier;
  while (verifier.size() < 16)
    for (uint8_t byte : crypto::RandomBytes(16 - verifier.size()))
      if (byte < kFair) verifier += kAlphabet[byte % kAlphabet.size()];
  return verifier;
}
std::string VyrexAuthCommon::GenerateCodeChallenge(std::string_view verifier) {
  return crypto::Base64Url(crypto::Sha256(verifier));
}

std::string VyrexAuthCommon::GetAPIUrl(SERVERAPI api, Platform platform) {
  const std::string& base = VyrexURLS::Current().GatrenURL;
  const std::string& title = Util::TitleId();
  std::string provider = "/" + EnumName(Auth::ConvertToAuthPlatform(platform));
  switch (api) {
    case SERVERAPI::Link:
      return base + "/Auth/" + title + "/Link/" + Vyrex::Instance().UserInfo->pid +
             (platform == Platform::None ? "" : provider);
    case SERVERAPI::GetAuthCode: return base + "/Auth/v3/Authorize/" + title + provider;
    case SERVERAPI::GetAccessToken: return base + "/Auth/v3/Token/" + title;
    case SERVERAPI::GetRefreshToken: return base + "/Auth/v3/Authorize/" + title + "/RefreshToken";
    case SERVERAPI::RevokeRefreshToken: return base + "/Auth/v3/Token/Revoke";
    case SERVERAPI::Login: break;
  }
  return base + "/Auth/v3";
}

void VyrexAuthCommon::LogAccount(std::string_view detailId, Json fields) {
  Log::SendVyrexLog("vyrex_account", detailId, fields.Set("gamecode", Util::TitleId()));
}

// --- signing in

Task<AuthResult> VyrexAuthCommon::GetVyrexAccessToken(Platform platform, Json body) {
  std::string verifier = GenerateCodeVerifier();
  body.Set("CodeChallenge", GenerateCodeChallenge(verifier)).Set("Platform", "app");
  auto answer = co_await CallAPI<VyrexAuthorizeResult>(
      {.mode = Mode::Post, .url = GetAPIUrl(SERVERAPI::GetAuthCode, platform), .body = body});
  if (answer.fail) co_return LoginFailed(platform, *answer.fail);
  co_return co_await CallVyrexAccessToken(GrantType::AccessToken, platform,
                                          answer.success->AuthorizationCode, verifier);
}

Task<AuthResult> VyrexAuthCommon::RefreshAccessToken(Platform platform) {
  std::string refreshToken = LoginKeyStore::GetVyrexRefreshKey();
  if (refreshToken.empty())
    co_return AuthResult{Result::Fail(Result::Error_Vyrex, "VyrexRefreshToken Not Found")};
  std::string verifier = GenerateCodeVerifier();
  auto answer = co_await CallAPI<VyrexAuthorizeResult>(
      {.mode = Mode::Post,
       .url = GetAPIUrl(SERVERAPI::GetRefreshToken),
       .headers = {StoredAuthorization()},
       .body = Json::Object({{"CodeChallenge", GenerateCodeChallenge(verifier)},
                             {"Platform", "app"},
                             {"RefreshToken", refreshToken}})});
  if (answer.fail) co_return LoginFailed(platform, *answer.fail);
  co_return co_await CallVyrexAccessToken(GrantType::RefreshToken, platform,
                                          answer.success->AuthorizationCode, verifier);
}

Task<AuthResult> VyrexAuthCommon::CallVyrexAccessToken(GrantType grant, Platform platform,
                                                       std::string code, std::string verifier) {
  if (code.empty()) co_return LoginFailed(platform, Incomplete("the answer has no code"));
  const Locale& locale = Locale::Current();
  auto answer = co_await CallAPI<VyrexLoginResult>(
      {.mode = Mode::Post,
       .url = GetAPIUrl(SERVERAPI::GetAccessToken),
       .headers = {{"X-Vyrex-Language", locale.vyrexLanguageCode},
                   {"X-Vyrex-Country", locale.vyrexCountryCode}},
       .body = Json::Object(
           {{"CodeVerifier", verifier},
            {"AuthorizationCode", code},
            {"GrantType", grant == GrantType::AccessToken ? "access_token" : "refresh_token"},
            {"Platform", "app"},
            {"CountryCode", locale.GeoCountryCode}})});
  if (answer.fail) co_return LoginFailed(platform, *answer.fail);
  if (answer.success->PID.empty() || answer.success->AccessToken.empty())
    co_return LoginFailed(platform, Incomplete("the answer names no player"));
  co_return co_await OnLoginLogAuth(platform, answer.success);
}

Task<AuthResult> VyrexAuthCommon::OnLoginLogAuth(Platform platform,
                                                 std::shared_ptr<VyrexLoginResult> login) {
  if (login->SignType == text::ToLower(EnumName(SignType::SignUp)))
    LogAccount("check", Json::Object({{"check_type", "1"}}));
  client::Held<VyrexUserInfo> user = Vyrex::Instance().CreateUserInfo(*login);
  LoginKeyStore::SaveLoginTokens(platform, login->VyrexAccessToken, login->VyrexRefreshToken);
  VyrexDefaultLogData::Current().SetLogChannelCode(platform);
  co_await Auth::GetChannelInfo(AuthPlatform::None);
  if (user->ContainsProvider(AuthPlatform::VanTry)) {
    Forget(Auth::RefreshVantryAccessToken());
    VyrexGameObject::Instance().StartVTRefresh();
  }
  LogAccount(
      "login",
      Json::Object({{"channel_type", EnumName(platform)},
                    {"channel_userid", user->GetProviderId(Auth::ConvertToAuthPlatform(platform))},
                    {"userid", user->pid}}));
  co_return AuthResult{Result::Success(Result::Error_Vyrex, "Authenticate Success"), login->PID,
                       login->AccessToken};
}

Routine VyrexAuthCommon::RevokeRefreshToken() {
  co_await CallAPI<VyrexAuthorizeResult>(
      {.mode = Mode::Delete,
       .url = GetAPIUrl(SERVERAPI::RevokeRefreshToken),
       .headers = {StoredAuthorization()},
       .body = Json::Object(
           {{"RefreshToken", LoginKeyStore::GetVyrexRefreshKey()}, {"Platform", "app"}}),
       .timeout = 5});
}

// --- further ways to sign in to the account

Task<LinkResult> VyrexAuthCommon::CallLink(Platform platform, HttpHeaders headers, Json body) {
  auto answer = co_await CallAPI<VyrexLinkResult>({.mode = Mode::Post,
                                                   .url = GetAPIUrl(SERVERAPI::Link, platform),
                                                   .headers = std::move(headers),
                                                   .body = std::move(body)});
  if (answer.fail) co_return LinkFailed(platform, *answer.fail);
  LoginKeyStore::SaveSocialKey(platform);
  co_return co_await OnAccountLink(platform, true);
}

Task<LinkResult> VyrexAuthCommon::CallUnlink(Platform platform) {
  auto answer =
      co_await CallAPI<VyrexLinkResult>({.mode = Mode::Delete,
                                         .url = GetAPIUrl(SERVERAPI::Link, platform),
                                         .headers = {Vyrex::Instance().UserInfo->Authorization()}});
  if (answer.fail) co_return LinkFailed(platform, *answer.fail);
  if (platform == Platform::VanTry) VyrexGameObject::Instance().StopVTRefresh();
  LoginKeyStore::RemoveSocialKey(platform);
  co_return co_await OnAccountLink(platform, false);
}

Task<LinkResult> VyrexAuthCommon::OnAccountLink(Platform platform, bool linked) {
  client::Held<VyrexUserInfo> user = Vyrex::Instance().UserInfo;
  co_await Auth::GetChannelInfo(AuthPlatform::None);
  if (linked && platform == Platform::VanTry) VyrexGameObject::Instance().StartVTRefresh();
  LogAccount(linked ? "link_account" : "unlink_account",
             Json::Object(
                 {{"channel_type", static_cast<int>(platform)},
                  {"channel_userid", user->GetProviderId(Auth::ConvertToAuthPlatform(platform))}}));
  co_return LinkResult{{Result::Success()}, platform};
}

Task<std::shared_ptr<VyrexAuthResult>> VyrexAuthCommon::CallGetChannelInfo(Platform platform,
                                                                           HttpHeaders headers) {
  client::Held<VyrexUserInfo> user = Vyrex::Instance().UserInfo;
  auto answer = co_await CallAPI<VyrexChannelInfoResult>(
      {.url = GetAPIUrl(SERVERAPI::Link, platform), .headers = std::move(headers), .timeout = 10});
  if (answer.fail)
    OnFailLogServerAuth(platform, SERVERAPI::Link, *answer.fail);
  else
    user->SetProviderInfos(platform, *answer.success);
  co_return answer.Either();
}

// --- failures

void VyrexAuthCommon::OnFailLogServerAuth(Platform platform, SERVERAPI api,
                                          const VyrexFailResult& fail) {
  if (!fail.isBusy) LoginKeyStore::RemoveSocialKey(platform);  // else they may still be valid
  LogAccount(text::ToLower(EnumName(api)) + "_fail",
             Json::Object({{"channel_type", EnumName(platform)},
                           {"code", EnumName(static_cast<DetailCode>(fail.GetErrorCode()))},
                           {"message", fail.errorMessage}}));
}
AuthResult VyrexAuthCommon::LoginFailed(Platform platform, const VyrexFailResult& fail) {
  OnFailLogServerAuth(platform, SERVERAPI::Login, fail);
  return {fail.ForCaller(), "", "", fail.restrictData};
}
LinkResult VyrexAuthCommon::LinkFailed(Platform platform, const VyrexFailResult& fail) {
  OnFailLogServerAuth(platform, SERVERAPI::Link, fail);
  return {{fail.ForCaller(Result::Error_Vyrex), "", "", fail.restrictData}, platform};
}

Result VyrexAuthCommon::OnFailLogSocialAuth(Platform platform, std::string_view api,
                                            const SocialFailure& failure) {
  LogAccount(std::string(api) + "_fail", Json::Object({{"channel_type", EnumName(platform)},
                                                       {"code", failure.code},
                                                       {"message", failure.message},
                                                       {"isCancelled", failure.isCancelled}}));
  return Result::Fail(failure.code, failure.message);
}

}  // namespace vyrex
