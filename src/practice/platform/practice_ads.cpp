#include "practice/platform/practice_ads.h"

#include "practice/platform/phone_sheet.h"

namespace client::practice {

using vyrex::Ads;

void PracticeAds::Initialize(Ads::AdInitDelegate callback) {
  isInitialized_ = true;
  callback(true, "");
}

void PracticeAds::LoadRewardedAds(std::string, Ads::AdLoadDelegate callback) {
  Forget(Load(std::move(callback)));
}
Routine PracticeAds::Load(Ads::AdLoadDelegate callback) {
  Ads::Answer<std::string> token = co_await GetVyrexAdToken();
  isLoaded_ = token.value.has_value();
  callback(isLoaded_ ? Ads::AdLoadState::LoadSuccess : Ads::AdLoadState::LoadFail, token.error);
}

void PracticeAds::ShowRewardedAds(Ads::AdShowDelegate callback) {
  using enum Ads::AdShowState;
  if (!std::exchange(isLoaded_, false)) return callback(ContentFailed, "no video is loaded");
  callback(ContentOpened, "");
  auto skip = [callback] { callback(ContentClosed, ""); };
  auto watch = [callback, skip] {
    callback(Reward, "");
    skip();
  };
  PhoneSheet::Show("Advertisement", {"A video is playing."},
                   {{"Watch to the end", watch}, {"Skip the video", skip}});
}

}  // namespace client::practice
