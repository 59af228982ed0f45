/*
 * Holds the record of the signed-in player: his pid, his tokens and the linked providers, with one
 * id for each. Provider names arrive as text and become AuthPlatform values on the way in, so that
 * lookups compare enum values. The constructor puts the pid into the shared log data as I_PID, and
 * Logout blanks it again. Logout first has the refresh token revoked, then signs the providers out
 * on the phone if asked to, and finally drops the stored tokens and the shared UserInfo.
 */
#include "platform_sdk/core/user_info.h"

#include "platform_sdk/auth/auth.h"
#include "platform_sdk/auth/auth_common.h"
#include "platform_sdk/auth/login_key_store.h"
#include "platform_sdk/auth_results.h"
#include "platform_sdk/core/log.h"
#include "platform_sdk/core/log_data.h"
#include "platform_sdk/core/util.h"
#include "platform_sdk/core/vyrex.h"

namespace vyrex {

FIELDS(PromotionInfoData, title, priority, url, language, gameName, gameId, isGetURl)

std::string PromotionInfoData::ToString() const {
  return "title :: " + title + ", priority :: " + std::to_string(priority) + ", url :: " + url +
         ", isGetURI :: " + (isGetURl ? "True" : "False");
}

VyrexUserInfo::VyrexUserInfo(const VyrexLoginResult& login)
    : pid(login.PID),
      AccessToken(login.AccessToken),
      VyrexAccessToken(login.VyrexAccessToken),
      VyrexRefreshToken(login.VyrexRefreshToken) {
  VyrexDefaultLogData::Current().SetLogData("I_PID", pid);
}

// Only None empties the list first. For another platform the named entries are merged into what is
// there, so older links stay. Entries without a name or an id are skipped.
void VyrexUserInfo::SetProviderInfos(Platform platform, const VyrexChannelInfoResult& result) {
  if (platform == Platform::None) ClearProviderInfo();
  for (const Json& info : result.Infos)
    if (info.Has("name") && info.Has("id")) AddProviderInfo(info["name"].Text(), info["id"].Text());
}

// A name that differs only in case still matches, so "GOOGLE" gives Google. An unknown name is
// dropped. A provider that is linked already gets the new id instead of a second entry, which
// keeps GetProviderId unambiguous.
void VyrexUserInfo::AddProviderInfo(std::string_view name, std::string id) {
  std::optional<AuthPlatform> provider = ParseEnum<AuthPlatform>(name);
  for (const EnumEntry& known : EnumEntries<AuthPlatform>())
    if (text::EqualsIgnoreCase(known.name, name)) provider = static_cast<AuthPlatform>(known.value);
  if (!provider) return;
  auto linked =
      std::ranges::find(dicProviderInfo, *provider, &std::pair<AuthPlatform, std::string>::first);
  if (linked == dicProviderInfo.end())
    dicProviderInfo.emplace_back(*provider, std::move(id));
  else
    linked->second = std::move(id);
}

void VyrexUserInfo::RemoveProviderInfo(AuthPlatform provider) {
  std::erase_if(dicProviderInfo, [&](auto& each) { return each.first == provider; });
}

bool VyrexUserInfo::ContainsProvider(AuthPlatform provider) const {
  return std::ranges::any_of(dicProviderInfo, [&](auto& each) { return each.first == provider; });
}
std::string VyrexUserInfo::GetProviderId(AuthPlatform provider) const {
  for (auto& [linked, id] : dicProviderInfo)
    if (linked == provider) return id;
  return {};
}

Task<AuthResult> VyrexUserInfo::Logout(client::Held<VyrexUserInfo> user, bool bSocialLogout,
                                       AuthPlatform toKeep) {
  co_await VyrexAuthCommon::RevokeRefreshToken();
  Log::SendVyrexLog("vyrex_account", "logout",
                    Json::Object({{"gamecode", Util::TitleId()}, {"userid", user->pid}}));
  if (bSocialLogout) {
    // A provider stays signed in on the phone even if its link was refused or taken back, and would
    // let the next player into the account of this one without asking him for his own.
    std::set<AuthPlatform> providers{
        AuthPlatform::Google, AuthPlatform::Apple, AuthPlatform::FaceBook, AuthPlatform::VanTry,
        Auth::ConvertToAuthPlatform(LoginKeyStore::GetVyrexAccessProvider())};
    for (auto& [provider, id] : user->dicProviderInfo) providers.insert(provider);
    // The service may name a provider by a number that this client does not know.
    std::erase_if(providers, [](AuthPlatform provider) {
      // Keeps the values above None up to and including Device, so this relies on the order of the
      // enum.
      return provider <= AuthPlatform::None || provider > AuthPlatform::Device;
    });
    // If toKeep is None this removes nothing, since None was filtered out above.
    providers.erase(toKeep);
    Auth::Logout({providers.begin(), providers.end()});
  }
  LoginKeyStore::RemoveLoginTokens();
  user->ClearProviderInfo();
  VyrexDefaultLogData::Current().SetLogData("I_PID", "");
  Vyrex::Instance().UserInfo = nullptr;
  co_return AuthResult{Result::Success()};
}

}  // namespace vyrex
