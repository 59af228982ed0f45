/*
 * Passes rewarded ad calls to the provider of the chosen platform and asks the ad service for
 * limits, rewards and tokens. A factory must be set for a platform before it is initialized; the
 * first initialization makes the provider, which is then kept and reused. Loading and showing work
 * only after that provider reports itself initialized, and otherwise answer with a failure. The
 * questions to the service need no provider, except that a token is requested under the provider's
 * name.
 */
#include "platform_sdk/kits/ads.h"

#include <fmt/format.h>

#include "platform_sdk/auth/login_key_store.h"
#include "platform_sdk/core/urls.h"
#include "platform_sdk/core/util.h"
#include "platform_sdk/core/vyrex.h"
#include "platform_sdk/iap/iap.h"

namespace vyrex {

FIELDS(Ads::RewardAdInfo, adUnit, maxWatchNumber, minRewardAmount, maxRewardAmount)
FIELDS(Ads::UserAdInfo, AdAvailable, ReasonCode, LastReward, RemainingCount, RemainingTime, AdUnit)

std::string Ads::RewardAdInfo::ToString() const {
  return fmt::format(
      "adUnit : {} / maxWatchNumber : {} / minRewardAmount : {} / maxRewardAmount : {}", adUnit,
      maxWatchNumber, minRewardAmount, maxRewardAmount);
}
std::string Ads::UserAdInfo::ToString() const {
  return fmt::format(
      "AdAvailable : {} / Reason : {} / LastReward : {} / RemainingCount : {} / RemainingTime : {} "
      "/ AdUnit : {}",
      AdAvailable ? "True" : "False", EnumName(ReasonCode), LastReward, RemainingCount,
      RemainingTime, AdUnit);
}

namespace {

struct AdProviders {
  static AdProviders& Current() { return RunState<AdProviders>(); }
  std::map<AdsPlatform, Ads::Factory> factories;
  // An entry means only that the provider has been made. Whether it is ready is for the provider
  // to say.
  std::map<AdsPlatform, std::shared_ptr<BaseAds>> DicAdsInstance;
};

// Throws std::out_of_range if the platform has no provider yet, so callers first make sure that
// there is one.
BaseAds& ProviderOf(AdsPlatform platform) {
  return *AdProviders::Current().DicAdsInstance.at(platform);
}
std::string NotInitialized(AdsPlatform platform) { return EnumName(platform) + " Not Initialized"; }

std::string AdUrl(const std::string& path) {
  return VyrexURLS::Current().GatrenURL + "/Orlith/AD/" + Util::TitleId() + "/" + path;
}
// Takes the part behind the first slash: "abc/123" gives "123". An id without a slash gives an
// empty text, and the address then ends in a slash.
std::string UnitOf(std::string_view adUnitId) {
  std::vector<std::string> parts = text::Split(adUnitId, "/");
  return parts.size() >= 2 ? Http::Escape(parts[1]) : std::string();
}

template <class T>
Task<Ads::Answer<T>> GetAdInfo(std::string url) {
  HttpAnswer answer = co_await VyrexHttp::MakeApiCall({.url = std::move(url)});
  try {
    // Parsed before the status is looked at. A refusal in JSON is returned as its full body, but
    // one that isn't JSON yields the parser's message instead. A record that can't be read ends in
    // the same handler.
    Json body = Json::Parse(answer.body);
    if (answer.status != 200) co_return Ads::Answer<T>{.error = answer.body};
    co_return Ads::Answer<T>{ReadRecord<T>(body)};
  } catch (const JsonError& error) {
    co_return Ads::Answer<T>{.error = error.what()};
  }
}

Task<Ads::Answer<std::string>> RequestAdToken(std::string provider) {
  // The service gets enum values as numbers in text form, for example "9" for MicrosoftStore.
  auto number = [](auto value) { return std::to_string(static_cast<int>(value)); };
  std::string text = co_await VyrexHttp::MakeApiCallForText(
      {.mode = VyrexHttp::Mode::Post,
       .url = AdUrl(provider + "/Token"),
       .headers = {{"Authorization", "Bearer " + LoginKeyStore::GetVyrexAccessKey()}},
       .body =
           Json::Object({{"storeOption", number(IAP::GetMarketStore())},
                         {"downloadPlatform", number(Vyrex::Instance().Settings.downloadPlatform)},
                         {"adid", Util::Current().DeviceADID},
                         {"udid", Util::DeviceUniqueIdentifier()}})});
  // An unreadable answer becomes an empty value, finds no token below and ends as ParsingError.
  Json answer = Json::TryParse(text).value_or(Json());
  if (std::string token = answer["adToken"].Text(); !token.empty())
    co_return Ads::Answer<std::string>{token};
  Json error = AsObject(answer["error"]);
  // The service's own text is passed on only if it has the expected shape: an adToken member, even
  // an empty one, beside an error with code and message. Anything else is reported as
  // ParsingError.
  bool isExplained = answer.Has("adToken") && error.Has("code") && error.Has("message");
  co_return Ads::Answer<std::string>{.error =
                                         isExplained ? text : EnumName(DetailCode::ParsingError)};
}

}  // namespace

void Ads::SetProvider(AdsPlatform platform, Factory make) {
  // Replaces an earlier factory, but a provider that was already made stays in use.
  AdProviders::Current().factories[platform] = std::move(make);
}

std::shared_ptr<BaseAds> Ads::GetTargetClass(AdsPlatform platform) {
  std::string className = "vyrex.Client.Ads.Ads" + EnumName(platform);
  Util::VyrexDebug("AdsClassName :: " + className);
  // For an unknown platform this lookup adds an empty factory. That is harmless to a later
  // SetProvider, which overwrites it, and the test below treats it as missing.
  const Factory& make = AdProviders::Current().factories[platform];
  if (!make) {
    LogError(EnumName(DetailCode::ThisAPINotSupportOnTargetPlatform) + ": " + className);
    return nullptr;
  }
  Util::LogKit("Core_AdsKit", className);
  std::shared_ptr<BaseAds> provider = make();
  // Set after construction, so a provider can't rely on its platform in its constructor.
  provider->platform_ = platform;
  return provider;
}

void Ads::Initialize(AdsPlatform platform, AdInitDelegate callback) {
  if (!callback) callback = [](bool, std::string) {};
  if (IsInitialized(platform)) return callback(true, "Already Initialized");
  auto& providers = AdProviders::Current().DicAdsInstance;
  // A provider that failed to start, or hasn't finished, stays in the map. Calling again
  // initializes that same object instead of making a second one.
  if (!providers.contains(platform)) {
    std::shared_ptr<BaseAds> provider = GetTargetClass(platform);
    if (!provider) return callback(false, EnumName(DetailCode::ThisAPINotSupportOnTargetPlatform));
    providers[platform] = std::move(provider);
  }
  ProviderOf(platform).Initialize(std::move(callback));
}

bool Ads::IsInitialized(AdsPlatform platform) {
  // The order matters: ProviderOf would throw for a platform that was never initialized, where the
  // answer should be false.
  return AdProviders::Current().DicAdsInstance.contains(platform) &&
         ProviderOf(platform).IsInitialized();
}

void Ads::LoadRewardedAds(AdsPlatform platform, std::string adUnitId, AdLoadDelegate callback) {
  if (!IsInitialized(platform)) return callback(AdLoadState::LoadFail, NotInitialized(platform));
  ProviderOf(platform).LoadRewardedAds(std::move(adUnitId), std::move(callback));
}
void Ads::ShowRewardedAds(AdsPlatform platform, AdShowDelegate callback) {
  if (!callback) callback = [](AdShowState, std::string) {};
  if (!IsInitialized(platform))
    return callback(AdShowState::ContentFailed, NotInitialized(platform));
  ProviderOf(platform).ShowRewardedAds(std::move(callback));
}
bool Ads::CanShowRewardedAds(AdsPlatform platform) {
  // With no callback to carry a reason, a missing provider shows up as a warning in the log and as
  // false, the same answer as when no ad can be shown.
  if (IsInitialized(platform)) return ProviderOf(platform).CanShowRewardedAds();
  Util::VyrexWarning(NotInitialized(platform));
  return false;
}
void Ads::SetTestMode(AdsPlatform platform) {
  if (IsInitialized(platform)) return ProviderOf(platform).SetTestMode();
  Util::VyrexWarning(NotInitialized(platform));
}

Task<Ads::Answer<Ads::RewardAdInfo>> Ads::GetAdRewardInfo(std::string adUnitId) {
  return GetAdInfo<RewardAdInfo>(AdUrl("ADRewardInfo/" + UnitOf(adUnitId)));
}
Task<Ads::Answer<Ads::UserAdInfo>> Ads::GetUserAdInfo(std::string adUnitId) {
  // The address is put together at the call, so the question concerns the player signed in at that
  // moment.
  return GetAdInfo<UserAdInfo>(AdUrl(Vyrex::Instance().UserInfo->pid + "/" + UnitOf(adUnitId)));
}

Task<Ads::Answer<std::string>> BaseAds::GetVyrexAdToken() const {
  // The provider's name becomes a part of the address, directly before "/Token".
  return RequestAdToken(GetProviderName());
}

}  // namespace vyrex
