#include "practice/platform/practice_offers.h"

#include "app/hub/my_info.h"
#include "practice/missions/activity.h"
#include "practice/platform/phone_sheet.h"

namespace client::practice {

namespace {

constexpr int64_t kGift = 100'000;

PhoneSheet::Choice Take(std::string name, Kavrin::GIFTTYPE from) {
  return {std::move(name), [from] {
            Reward(Operator::Current().Player(MyInfo::Instance().PID()), from,
                   Kavrin::REWARDTYPE::REWARDTYPE_COIN, kGift);
          }};
}

}  // namespace

void PracticeOffers::ShowOffers(std::string, std::string, std::string, std::string, std::string,
                                int) {
  PhoneSheet::Show(
      "Offers", {"Try another game, and 100,000 chips come to your storage box."},
      {Take("Take the offer", Kavrin::GIFTTYPE::GIFTTYPE_FREE_CHARGE), {"Close", [] {}}});
}

void PracticeOffers::ShowRewardedVideo(std::string) {
  PhoneSheet::Show(
      "Video", {"A video. At its end, 100,000 chips come to your storage box."},
      {Take("Watch to the end", Kavrin::GIFTTYPE::GIFTTYPE_VIDEO_CHARGE), {"Close", [] {}}});
}

}  // namespace client::practice
