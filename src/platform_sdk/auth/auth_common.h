#pragma once
// Calls to the platform's sign-in service. A secret of each sign-in proves that the tokens go to
// the client that asked for them (PKCE). Every failure that the service reports is logged, and
// deletes the provider's stored tokens.
#include "platform_sdk/auth_results.h"
#include "platform_sdk/core/http.h"

namespace vyrex {

enum class SERVERAPI : int {
  Login,
  Link,
  GetAuthCode,
  GetAccessToken,
  GetRefreshToken,
  RevokeRefreshToken
};
ENUM_NAMES(SERVERAPI, Login, Link, GetAuthCode, GetAccessToken, GetRefreshToken, RevokeRefreshToken)
enum class GrantType : int { AccessToken, RefreshToken };
enum class SignType : int { SignIn, SignUp };
ENUM_NAMES(SignType, SignIn, SignUp)
enum class TFAType : int { SMS, NONE };
enum class SendSMSType : int { AccountVerification, ReAccountVerification, Verification };
ENUM_NAMES(SendSMSType, AccountVerification, ReAccountVerification, Verification)
enum class VerifySMSType : int { ConfirmPhoneNumber, VerifyVerificationCode };
ENUM_NAMES(VerifySMSType, ConfirmPhoneNumber, VerifyVerificationCode)

// How a provider's own sign-in failed, or that the player gave it up.
struct SocialFailure {
  int code = 0;
  std::string message;
  bool isCancelled = false;
};

struct VyrexAuthCommon {
  static std::string GenerateCodeVerifier();
  static std::string GenerateCodeChallenge(std::string_view verifier);
  static std::string GetAPIUrl(SERVERAPI api, Platform platform = Platform::None);

  // Signs in with what the provider gave, or with the stored refresh token.
  static Task<AuthResult> GetVyrexAccessToken(Platform platform, Json body);
  static Task<AuthResult> RefreshAccessToken(Platform platform);
  static Routine RevokeRefreshToken();  // whatever the answer

  static Task<LinkResult> CallLink(Platform platform, HttpHeaders headers, Json body);
  static Task<LinkResult> CallUnlink(Platform platform);
  // The ways to sign in that belong to the account; for None all of them.
  static Task<std::shared_ptr<VyrexAuthResult>> CallGetChannelInfo(Platform platform,
                                                                   HttpHeaders headers);

  template <class T>
  static Task<Answer<T>> CallAPI(VyrexHttp::Call call) {
    const HttpAnswer reply = co_await VyrexHttp::MakeApiCall(std::move(call));
    const std::string text = VyrexHttp::TextOf(reply);
    Answer<T> answer;
    if (text.empty() || Json::TryParse(text)) answer = ParseResult<T>(text);
    if (!answer.fail && (!answer.success || !reply.Ok())) {
      answer = {.fail = std::make_shared<VyrexFailResult>()};
      answer.fail->errorMessage = text;
    }
    if (VyrexFailResult* fail = answer.fail.get()) {
      // A refusal has a code. What a firewall or a gateway gives in its place says nothing, nor
      // does the code of a busy service that only repeats its status, as InternalServerError does.
      const bool isRepeated = reply.IsBusy() && fail->GetErrorCode() == reply.status;
      fail->isBusy = (!fail->HasCode() || isRepeated) && !reply.IsBareRefusal();
    }
    co_return answer;
  }

  // The provider's tokens stay. `api` is what was tried: "login" or "link".
  static Result OnFailLogSocialAuth(Platform platform, std::string_view api,
                                    const SocialFailure& failure);
  // A record about an account, with the game's id.
  static void LogAccount(std::string_view detailId, Json fields = Json::Object());

 private:
  static Task<AuthResult> CallVyrexAccessToken(GrantType grant, Platform platform, std::string code,
                                               std::string verifier);
  static Task<AuthResult> OnLoginLogAuth(Platform platform,
                                         std::shared_ptr<VyrexLoginResult> login);
  static Task<LinkResult> OnAccountLink(Platform platform, bool linked);
  static void OnFailLogServerAuth(Platform platform, SERVERAPI api, const VyrexFailResult& fail);
  static AuthResult LoginFailed(Platform platform, const VyrexFailResult& fail);
  static LinkResult LinkFailed(Platform platform, const VyrexFailResult& fail);
};

}  // namespace vyrex
