#pragma once
// An ad network with one video, which the player watches or skips.
#include "platform_sdk/kits/ads.h"

namespace client::practice {

class PracticeAds : public vyrex::BaseAds {
 public:
  void Initialize(vyrex::Ads::AdInitDelegate callback) override;
  void LoadRewardedAds(std::string adUnitId, vyrex::Ads::AdLoadDelegate callback) override;
  void ShowRewardedAds(vyrex::Ads::AdShowDelegate callback) override;
  bool CanShowRewardedAds() const override { return isLoaded_; }
  void SetTestMode() override {}  // it has no other
  bool IsInitialized() const override { return isInitialized_; }

 private:
  Routine Load(vyrex::Ads::AdLoadDelegate callback);
  bool isInitialized_ = false, isLoaded_ = false;
};

}  // namespace client::practice
