#include "platform_sdk/auth/login_key_store.h"

#include "engine/io/preferences.h"
#include "engine/io/protected_store.h"

namespace vyrex {

namespace {

using TokenType = LoginKeyStore::TokenType;

const std::string kAccessToken = EnumName(TokenType::VyrexAccessToken);
const std::string kRefreshToken = EnumName(TokenType::VyrexRefreshToken);
constexpr std::string_view kProvider = "VyrexAccessProvider";

struct Pending : std::map<Platform, LoginKeyStore::Tokens> {
  static Pending& Current() { return RunState<Pending>(); }
};

// Earlier versions kept tokens among the preferences.
std::string Load(std::string_view name) {
  return ProtectedStore::Has(name) ? ProtectedStore::Get(name) : Preferences::GetString(name);
}
void Store(std::string_view name, std::string_view value) {
  ProtectedStore::Set(name, value);
  Preferences::Delete(name);
}
void Remove(std::string_view name) {
  if (ProtectedStore::Has(name)) ProtectedStore::Delete(name);
  Preferences::Delete(name);
}

}  // namespace

void LoginKeyStore::SaveLoginTokens(Platform platform, std::string_view accessToken,
                                    std::string_view refreshToken) {
  Store(kAccessToken, accessToken);
  Store(kRefreshToken, refreshToken);
  Preferences::SetString(kProvider, EnumName(platform));
  SaveSocialKey(platform);
}
void LoginKeyStore::RemoveLoginTokens() {
  Remove(kAccessToken);
  Remove(kRefreshToken);
  Pending::Current().clear();
  Preferences::Save();
}
std::string LoginKeyStore::GetVyrexAccessKey() { return Load(kAccessToken); }
std::string LoginKeyStore::GetVyrexRefreshKey() { return Load(kRefreshToken); }
Platform LoginKeyStore::GetVyrexAccessProvider() {
  return ParseEnum<Platform>(Preferences::GetString(kProvider)).value_or(Platform::None);
}

void LoginKeyStore::SetTempSocialKey(Platform platform, const Tokens& tokens) {
  Tokens& pending = Pending::Current()[platform];
  for (const EnumEntry& type : EnumEntries<TokenType>())
    pending.try_emplace(static_cast<TokenType>(type.value));
  for (auto& [type, value] : tokens) pending[type] = value;
}
void LoginKeyStore::SetTempSocialKeys(Platform platform, std::string_view fromPage) {
  Tokens tokens{{TokenType::AccessToken, ""}, {TokenType::IdToken, ""}};
  for (const std::string& part : text::Split(fromPage, "&")) {
    if (part.starts_with("at=")) tokens[TokenType::AccessToken] = part.substr(3);
    if (part.starts_with("it=")) tokens[TokenType::IdToken] = part.substr(3);
  }
  SetTempSocialKey(platform, tokens);
}
std::string LoginKeyStore::GetTempSocialKey(Platform platform, TokenType type) {
  auto pending = Pending::Current().find(platform);
  return pending == Pending::Current().end() ? std::string() : pending->second[type];
}
std::string LoginKeyStore::GetTempSocialLoginKey(Platform platform) {
  return GetTempSocialKey(platform, GetLoginTokenType(platform));
}
void LoginKeyStore::RemoveTempSocialKey(Platform platform) { Pending::Current().erase(platform); }

void LoginKeyStore::SaveSocialKey(Platform platform) {
  if (auto pending = Pending::Current().find(platform); pending != Pending::Current().end())
    for (auto& [type, value] : pending->second) Store(GetSocialKeyName(platform, type), value);
  Preferences::Save();
}
std::string LoginKeyStore::GetSocialKey(Platform platform, TokenType type) {
  return Load(GetSocialKeyName(platform, type));
}
std::string LoginKeyStore::GetSocialLoginKey(Platform platform) {
  return GetSocialKey(platform, GetLoginTokenType(platform));
}
void LoginKeyStore::RemoveSocialKey(Platform platform) {
  for (const EnumEntry& type : EnumEntries<TokenType>())
    Remove(GetSocialKeyName(platform, static_cast<TokenType>(type.value)));
  RemoveTempSocialKey(platform);
  Preferences::Save();
}

std::string LoginKeyStore::GetSocialKeyName(Platform platform, TokenType type) {
  struct Names {
    Platform platform;
    const char *accessToken, *idToken;
  };
  constexpr Names named[] = {{Platform::Google, "GoogleAccessToken", "GoogleIdToken"},
                             {Platform::FaceBook, "FaceBookAccessToken", "FaceBookIdToken"},
                             {Platform::IosGoogle, "iOSGoogleAccessToken", "iOSGoogleIdToken"},
                             {Platform::IosApple, "iOSAuthCode", "iOSAppleToken"},
                             {Platform::VanTry, "VyrexVanTryTok", "VyrexVantryIDToken"},
                             {Platform::WebFaceBook, "PCFBIDKey", "PCFBIDToken"},
                             {Platform::Line, "LineAccessToken", "LineIdToken"},
                             {Platform::WebGoogle, "PCGoogleAccessToken", "PCGoogleIDKey"},
                             {Platform::WebApple, "PCAppleAccessToken", "PCAppleIDKey"},
                             {Platform::Twitter, "TwitterIDKey", "TwitterIDToken"}};
  if (platform == Platform::IosApple && type == TokenType::userId) return "iOSAppleID";
  for (const Names& names : named)
    if (names.platform == platform) {
      if (type == TokenType::AccessToken) return names.accessToken;
      if (type == TokenType::IdToken) return names.idToken;
    }
  return "Vyrex_" + EnumName(platform) + "_" + EnumName(type);
}

LoginKeyStore::TokenType LoginKeyStore::GetLoginTokenType(Platform platform) {
  switch (platform) {
    case Platform::FaceBook:
    case Platform::VanTry:
    case Platform::WebFaceBook:
    case Platform::Line:
    case Platform::Twitter: return TokenType::AccessToken;
    default: return TokenType::IdToken;
  }
}

}  // namespace vyrex
