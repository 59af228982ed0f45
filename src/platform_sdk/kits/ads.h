#pragma once
// Rewarded video ads. A provider shows them; the platform's service keeps the rules and the count.

#include "platform_sdk/result.h"
#include "platform_sdk/sdk.h"

namespace vyrex {

enum class AdsPlatform : int { AdMob };
ENUM_NAMES(AdsPlatform, AdMob)

class BaseAds;

struct Ads {
  enum class AdType : int { Reward };
  enum class AdLoadState : int { LoadFail, LoadSuccess };
  enum class AdShowState : int {
    ContentOpened,
    ContentClosed,
    ImpressionRecorded,
    Clicked,
    ContentFailed,
    Paid,
    Reward
  };
  using AdInitDelegate = std::function<void(bool success, std::string message)>;
  using AdLoadDelegate = std::function<void(AdLoadState, std::string message)>;
  using AdShowDelegate = std::function<void(AdShowState, std::string message)>;

  // The rules of an ad unit.
  struct RewardAdInfo {
    RECORD(RewardAdInfo)
    std::string adUnit;
    int maxWatchNumber = 0, minRewardAmount = 0, maxRewardAmount = 0;
    std::string ToString() const;
  };
  // What the player may still watch of it.
  struct UserAdInfo {
    RECORD(UserAdInfo)
    bool AdAvailable = false;
    DetailCode ReasonCode = DetailCode::Success;
    std::string LastReward;
    int RemainingCount = 0;
    std::string RemainingTime, AdUnit;
    std::string ToString() const;
  };
  template <class T>
  struct Answer {
    std::optional<T> value;
    std::string error;  // why there is none
  };

  // This client has no ad provider built in: register one before Initialize.
  using Factory = std::function<std::shared_ptr<BaseAds>()>;
  static void SetProvider(AdsPlatform platform, Factory make);
  static std::shared_ptr<BaseAds> GetTargetClass(AdsPlatform platform);  // none: logged

  static void Initialize(AdsPlatform platform, AdInitDelegate callback = {});
  static bool IsInitialized(AdsPlatform platform);
  static void LoadRewardedAds(AdsPlatform platform, std::string adUnitId, AdLoadDelegate callback);
  static void ShowRewardedAds(AdsPlatform platform, AdShowDelegate callback = {});
  static bool CanShowRewardedAds(AdsPlatform platform);
  static void SetTestMode(AdsPlatform platform);

  // An id has the form "publisher/unit".
  static Task<Answer<RewardAdInfo>> GetAdRewardInfo(std::string adUnitId);
  static Task<Answer<UserAdInfo>> GetUserAdInfo(std::string adUnitId);
};

class BaseAds {
 public:
  virtual ~BaseAds() = default;
  virtual void Initialize(Ads::AdInitDelegate callback) = 0;
  virtual void LoadRewardedAds(std::string adUnitId, Ads::AdLoadDelegate callback) = 0;
  virtual void ShowRewardedAds(Ads::AdShowDelegate callback) = 0;
  virtual bool CanShowRewardedAds() const = 0;
  virtual void SetTestMode() = 0;
  virtual std::string GetProviderName() const { return EnumName(platform_); }
  virtual bool IsInitialized() const = 0;

  // What the provider hands to its network, so that the platform can reward the player.
  Task<Ads::Answer<std::string>> GetVyrexAdToken() const;

 private:
  friend struct Ads;
  AdsPlatform platform_ = AdsPlatform::AdMob;
};

}  // namespace vyrex
