#pragma once
// Signing in to the platform with one of its providers, and what goes with it. What cannot be done
// is in the result; a provider that does not exist here throws.

#include "platform_sdk/auth/auth_common.h"

namespace vyrex {

class BaseAuth;
enum class VerifyCallType : int { Register, ChangePassword, ReVerify, Unlock };

struct Auth {
  // A failed sign-in signs out of the provider as well. Address and password are for Email.
  static Task<AuthResult> Login(AuthPlatform authPlatform, std::string email = {},
                                std::string password = {});
  static Task<AuthResult> Login(Platform platform, std::string email, std::string password);
  static Task<AuthResult> Login(Platform platform);  // without that
  static Task<AuthResult> EmailLogin(std::string email, std::string password);
  // As at the last time; the player is asked nothing.
  static Task<AuthResult> AutoLogin();
  // After a link that was refused: signs in to the account that the provider belongs to.
  static Task<AuthResult> LoginToLinkedAccountAlreadyClaimed(LinkResult linkResult);
  // With the tokens "at=...&it=..." of a sign-in page.
  static Task<AuthResult> LoginToWebSocialTokens(AuthPlatform authPlatform, std::string tokens);
  static void SaveTokensFromLoginToken(std::string_view tokens);  // those of VanTry

  static Task<LinkResult> Link(AuthPlatform authPlatform);
  static Task<LinkResult> Unlink(AuthPlatform authPlatform);
  static Task<LinkResult> Link(Platform platform);
  static Task<LinkResult> Unlink(Platform platform);
  static void Logout(Platform platform);  // of the provider alone
  static void Logout(const std::vector<AuthPlatform>& providers);
  // A VyrexChannelInfoResult, or a VyrexFailResult. None: all providers of the account.
  static Task<std::shared_ptr<VyrexAuthResult>> GetChannelInfo(AuthPlatform authPlatform);

  // --- an account with an e-mail address, in this order
  static Task<AuthResult> SendVerifyEmail(std::string email, VerifyCallType callType);
  static Task<AuthResult> CheckVerifyCode(std::string code, VerifyCallType callType);
  static Task<AuthResult> SignUpEmail(std::string password);  // does not sign in
  static Task<AuthResult> ChangeEmailPassword(std::string password);

  // --- text messages: a VyrexTFAResult, or a VyrexFailResult
  static Task<std::shared_ptr<VyrexAuthResult>> ReqSMS(std::string phoneNumber, SendSMSType type);
  static Task<std::shared_ptr<VyrexAuthResult>> ReqSMS(std::string phoneNumber, SendSMSType type,
                                                       std::string language, std::string country);
  static Task<std::shared_ptr<VyrexAuthResult>> ConfirmSMS(std::string code, VerifySMSType type);

  static Routine RefreshVantryAccessToken();
  static Routine RevokeAuthToken(AuthPlatform authPlatform);

  static std::shared_ptr<BaseAuth> GetTargetClass(Platform platform);  // none: logged
  static Platform ConvertToPlatform(AuthPlatform authPlatform);
  static AuthPlatform ConvertToAuthPlatform(Platform platform);
};

}  // namespace vyrex
