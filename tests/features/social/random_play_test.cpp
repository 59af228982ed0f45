#include "features/social/friends/popup_friend_msg.h"
#include "features/social/social_app.h"
#include "features/social/storage/popup_inventory.h"
#include "monkey.h"

namespace client {
namespace {

TEST(SocialPlayTest, RandomPressesLeaveNoErrorAndTheServersBalances) {
  SocialApp app;
  std::mt19937 random(41);
  for (int press = 0; press < 2500; ++press, app.Step(1 + int(random() % 20))) {
    if (Managers::Popup().PopupList.empty() && !Managers::Indicator().IsShow()) {
      random() % 4 == 0 ? PopupInventory::Open() : PopupFriendMsg::Open();
      app.Run(0.5);
    }
    if (random() % 40 == 0)
      app.Back();
    else
      UseAnyControl(random);
  }
  Managers::Popup().CloseAllPopup();
  app.Settle();
  EXPECT_EQ(MyInfo::Instance().Coin(), app.Player().account.coin);
  EXPECT_EQ(MyInfo::Instance().Money(), app.Player().account.money);
  EXPECT_GT(MyInfo::Instance().Coin(), practice::NewPlayer("").account.coin);
}

}  // namespace
}  // namespace client
