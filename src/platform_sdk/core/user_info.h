#pragma once
// Who is signed in, and small records about players.
#include "app/base/held.h"
#include "platform_sdk/auth_types.h"
#include "platform_sdk/sdk.h"

namespace vyrex {

struct AuthResult;
struct VyrexChannelInfoResult;
struct VyrexLoginResult;

struct VyrexUserInfo {
  explicit VyrexUserInfo(const VyrexLoginResult& login);

  std::string pid;
  std::string AccessToken;                          // for the platform's services
  std::string VyrexAccessToken, VyrexRefreshToken;  // for signing in again
  // The ways to sign in that belong to the account, each with the player's id there.
  std::vector<std::pair<AuthPlatform, std::string>> dicProviderInfo;

  // The header that authenticates the player to the services.
  std::pair<std::string, std::string> Authorization() const {
    return {"Authorization", "Bearer " + AccessToken};
  }

  // Those that the platform has named. For None they are all there are.
  void SetProviderInfos(Platform platform, const VyrexChannelInfoResult& result);
  void AddProviderInfo(std::string_view name, std::string id);
  bool ContainsProvider(AuthPlatform provider) const;
  std::string GetProviderId(AuthPlatform provider) const;  // empty: not linked
  std::vector<std::pair<AuthPlatform, std::string>> GetProviderList() const {
    return dicProviderInfo;
  }
  void RemoveProviderInfo(AuthPlatform provider);
  void ClearProviderInfo() { dicProviderInfo.clear(); }

  // Always succeeds, regardless of the platform's answer. The provider to keep, if any, stays
  // signed in on the phone.
  static Task<AuthResult> Logout(client::Held<VyrexUserInfo> user, bool bSocialLogout,
                                 AuthPlatform toKeep = AuthPlatform::None);
};

// A page that advertises something.
struct PromotionInfoData {
  RECORD(PromotionInfoData)
  std::string title;
  int priority = -1;
  std::string url;
  std::string language;
  std::string gameName;
  std::string gameId;
  bool isGetURl = false;
  std::string ToString() const;
};

}  // namespace vyrex
