#pragma once
#include "engine/platform/phone.h"

namespace client::practice {

// Offers of advertisers and videos with a reward, each as a sheet. Who takes one finds some chips
// in his storage box.
class PracticeOffers final : public platform::OfferLauncher {
 public:
  void ShowOffers(std::string mode, std::string station, std::string user, std::string partnerUser,
                  std::string sex, int age) override;
  void ShowRewardedVideo(std::string mode) override;
};

}  // namespace client::practice
