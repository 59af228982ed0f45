#pragma once
// The tokens of a sign-in. Those of the platform and of each provider lie in protected storage;
// what a provider gives waits in memory until the platform has accepted it.
#include "platform_sdk/auth_types.h"
#include "platform_sdk/sdk.h"

namespace vyrex {

struct LoginKeyStore {
  enum class TokenType : int { AccessToken, IdToken, userId, VyrexAccessToken, VyrexRefreshToken };
  using Tokens = std::map<TokenType, std::string>;

  // --- the platform's own, with the provider of the last sign-in
  static void SaveLoginTokens(Platform platform, std::string_view accessToken,
                              std::string_view refreshToken);
  static void RemoveLoginTokens();  // keeps the last provider
  static std::string GetVyrexAccessKey();
  static std::string GetVyrexRefreshKey();
  static Platform GetVyrexAccessProvider();  // None: nobody has signed in here

  // --- a provider's, while its sign-in is not finished
  static void SetTempSocialKey(Platform platform, const Tokens& tokens);
  static void SetTempSocialKeys(Platform platform, std::string_view fromPage);  // "at=..&it=.."
  static std::string GetTempSocialKey(Platform platform, TokenType type);
  static std::string GetTempSocialLoginKey(Platform platform);
  static void RemoveTempSocialKey(Platform platform);

  // --- and stored
  static void SaveSocialKey(Platform platform);  // those that wait
  static std::string GetSocialKey(Platform platform, TokenType type);
  static std::string GetSocialLoginKey(Platform platform);
  static void RemoveSocialKey(Platform platform);

  static std::string GetSocialKeyName(Platform platform, TokenType type);
  static TokenType GetLoginTokenType(Platform platform);  // which of them signs in
};
ENUM_NAMES(LoginKeyStore::TokenType, AccessToken, IdToken, userId, VyrexAccessToken,
           VyrexRefreshToken)

}  // namespace vyrex
