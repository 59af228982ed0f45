/*
 * Presses random controls of the message and storage popups while the practice operator answers
 * with some latency. The fixed seed of 41 keeps the sequence of random numbers the same in each
 * run. Every tenth press is followed by a pause and a check of the conversations, and at the end
 * the client's balances must equal the server's.
 */
#include "features/social/friends/popup_friend_msg.h"
#include "features/social/social_app.h"
#include "features/social/storage/popup_inventory.h"
#include "monkey.h"
#include "protocol/Kavrin/Lobby/Message_Send_Ntf.h"

namespace client {
namespace {

// Each partner has one room, and the open conversation is that of the chosen one.
void ExpectConversationsInOrder(const PopupFriendMsg& popup) {
  std::set<std::string> partners;
  // The insertion fails for a partner who is already there. Admin rooms share the empty key, so
  // there may be only one.
  for (const MsgRoom& room : popup.MsgRoomDataList)
    EXPECT_TRUE(partners.insert(room->IsAdmin ? "" : room->GetOtherPID()).second);
  const bool isOpen = popup.ListTapType == PopupFriendMsg::UserListTapType::Msg;
  if (!isOpen || !popup.OtherInfo) return;
  for (const Message_Info& message : popup.MsgItemList)
    EXPECT_EQ(PartnerOf(message).pid, popup.OtherInfo->playerId);
}

TEST(SocialPlayTest, RandomPressesLeaveNoErrorAndTheServersBalances) {
  SocialApp app;
  app.op.latency = 0.15;
  std::mt19937 random(41);
  for (int press = 0; press < 2500; ++press, app.Step(1 + int(random() % 20))) {
    if (Managers::Popup().PopupList.empty() && !Managers::Indicator().IsShow()) {
      random() % 4 == 0 ? PopupInventory::Open() : PopupFriendMsg::Open();
      app.Run(0.5);
    }
    if (random() % 60 == 0) {
      Kavrin::Lobby::Message_Send_Ntf notice;
      notice.messageInfo =
          app.Life().AddMessage(app.Player(), app.Resident(random() % 6), false, "psst");
      app.op.lobby.Push(notice);
    }
    if (random() % 40 == 0)
      app.Back();
    else
      UseAnyControl(random);
    if (press % 10 != 0) continue;
    app.Run(2);
    if (Ref<PopupFriendMsg> popup = PopupFriendMsg::Find();
        popup && !Managers::Indicator().IsShow())
      ExpectConversationsInOrder(*popup);
  }
  Managers::Popup().CloseAllPopup();
  app.Run(3);
  app.Settle();
  EXPECT_EQ(MyInfo::Instance().Coin(), app.Player().account.coin);
  EXPECT_EQ(MyInfo::Instance().Money(), app.Player().account.money);
  // Equal balances would also result if no press had ever received anything, so the coins must
  // have grown.
  EXPECT_GT(MyInfo::Instance().Coin(), practice::NewPlayer("").account.coin);
}

}  // namespace
}  // namespace client
