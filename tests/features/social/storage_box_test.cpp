/*
 * Drives the storage box against the practice operator: its pages and tabs, receiving, giving away
 * and the scratch cards. Tests that need particular gifts put them into Life() before the box
 * opens and asks for its list. Results are compared with the client's earlier balance or with the
 * server's account. Tap settles and expects a free screen, whereas Press returns at once and
 * leaves room to act before the answer.
 */
#include "engine/ui/button.h"
#include "engine/ui/loop_list_view.h"
#include "features/social/social_app.h"
#include "features/social/storage/popup_inventory.h"
#include "features/social/storage/popup_scratch.h"
#include "net/network_helper.h"
#include "practice/missions/activity.h"
#include "protocol/Kavrin/Lobby/GiftBagCount_Req.h"
#include "protocol/Kavrin/Lobby/GiftBagList_Ans.h"
#include "protocol/Kavrin/Lobby/GiftBagList_Req.h"
#include "protocol/Kavrin/Lobby/GiftBagReward_Req.h"
#include "protocol/Kavrin/Lobby/MISSION_CATEGORY.h"
#include "protocol/Kavrin/Lobby/SendGift_Req.h"
#include "protocol/Kavrin/Lobby/ViewDailyMission_Req.h"
#include "protocol/Kavrin/MEMBERS_GRADE.h"

namespace client {
namespace {

using namespace Kavrin::Lobby;

PopupInventory& OpenBox(SocialApp& app) {
  PopupInventory::Open();
  return app.Await<PopupInventory>();
}

// Leaves a single gift of 700 coins, so that "Receive" can mean only one row and the expected gain
// is known.
void KeepOneChipGift(SocialApp& app) {
  app.Life().gifts.clear();
  app.Life().AddGift(Kavrin::GIFTTYPE::GIFTTYPE_GM, Kavrin::REWARDTYPE::REWARDTYPE_COIN, 700);
}

TEST(StorageBoxTest, PullingPastTheEndLoadsTheNextPage) {
  SocialApp app;
  LoopListView& list = *OpenBox(app)._loopListView;
  // Item 20 brings the row for pulling into view. The pull loads the rest, 25 gifts in all, and
  // the row must then be gone.
  list.MoveToItem(20);
  app.Step(2);
  ASSERT_TRUE(app.Shows("Pull up for more"));
  app.Do("drag _loopListView up 200");
  app.Settle();
  EXPECT_EQ(list.ItemCount(), 25);
  EXPECT_FALSE(app.Shows("Pull up for more"));

  // One that arrives while the box is open lies before the loaded ones.
  app.Life().AddGift(Kavrin::GIFTTYPE::GIFTTYPE_GM, Kavrin::REWARDTYPE::REWARDTYPE_CRYSTAL, 77);
  list.MoveToItem(0);
  app.Step(2);
  app.Tap("Receive");
  app.Run(3);
  list.MoveToItem(25);
  app.Step(2);
  ASSERT_TRUE(app.Shows("Pull up for more"));
  app.Do("drag _loopListView up 200");
  app.Settle();
  // One gift came and one was received, so the total is 25 again.
  EXPECT_EQ(list.ItemCount(), 25);
  EXPECT_FALSE(app.Shows("Pull up for more"));
}

TEST(StorageBoxTest, ATabWhoseGiftsComeOnALaterPageCanBePulledToo) {
  SocialApp app;
  OpenBox(app);
  app.Tap("Items");  // the few of the first page leave nothing to scroll
  app.Tap("Pull up for more");
  EXPECT_FALSE(app.Shows("Pull up for more"));
  Managers::Popup().CloseAllPopup();

  // New gifts go to the front, so these twenty push the tickets off the first page. The tab then
  // has nothing to show yet, but must offer to load more instead of calling itself empty.
  for (int i = 0; i < 20; ++i)
    app.Life().AddGift(Kavrin::GIFTTYPE::GIFTTYPE_GM, Kavrin::REWARDTYPE::REWARDTYPE_COIN, 10);
  OpenBox(app);
  app.Tap("Tickets");
  EXPECT_FALSE(app.Shows("There are no gifts here."));
  EXPECT_FALSE(app.Shows("Mystery ticket"));
  app.Tap("Pull up for more");
  EXPECT_TRUE(app.Shows("Mystery ticket")) << app.ScreenInWords();
}

TEST(StorageBoxTest, ReceiveAllTakesTheCurrenciesAndThenExplainsTheRest) {
  SocialApp app;
  PopupInventory& box = OpenBox(app);
  const int64_t before = MyInfo::Instance().Coin();
  app.Tap("Receive all");
  // The currencies among the starting gifts come to 22,100 coins. The four gifts left over can't
  // be taken together, so the second press only brings the explanation.
  EXPECT_EQ(MyInfo::Instance().Coin(), before + 17'100 + 5'000);
  EXPECT_EQ(box._loopListView->ItemCount(), 4);
  app.Run(3);
  app.Press("Receive all");
  EXPECT_TRUE(app.Sees("received one by one"));
}

TEST(StorageBoxTest, AGiftCountsOnceAlsoIfTheBoxIsClosedBeforeTheAnswer) {
  SocialApp app;
  KeepOneChipGift(app);
  PopupInventory& box = OpenBox(app);
  const int64_t before = MyInfo::Instance().Coin();
  // Press doesn't wait for the answer, so the buttons are still locked and ClosePopup comes before
  // the reply. The 700 must arrive all the same, from one request.
  app.Press("Receive");
  EXPECT_FALSE(CanPress(box._btnReceiveAll));
  box.ClosePopup();
  app.Settle();
  EXPECT_EQ(MyInfo::Instance().Coin(), before + 700);
  EXPECT_EQ(app.Requests<GiftBagReward_Req>(), 1);
}

TEST(StorageBoxTest, RefusalsAndSilenceKeepTheGiftAndLockNothing) {
  using enum Kavrin::MEMBERS_GRADE;
  // The grade changes the words for the same code: 1013 speaks of a membership to GOLD, but only
  // of the limit to grade 7, which has no special text.
  const struct {
    int error;
    Kavrin::MEMBERS_GRADE grade;
    std::string_view shown;
  } cases[] = {{3, MEMBERS_GRADE_NONE, "Under maintenance"},
               {1013, MEMBERS_GRADE_GOLD, "FyxCoins is reached. A membership"},
               {1014, MEMBERS_GRADE_PREMIUM, "Your limit of chips is reached."},
               {1013, Kavrin::MEMBERS_GRADE{7}, "Your limit of FyxCoins is reached."},
               {1002, MEMBERS_GRADE_NONE, "ErrorCode_NotFoundItem"}};
  SocialApp app;
  KeepOneChipGift(app);
  PopupInventory& box = OpenBox(app);
  for (const auto& each : cases) {
    GiftBagReward_Ans refusal;
    refusal.errorCode = each.error;
    app.op.Answer(refusal);
    auto& grade = MyInfo::Instance().userInfo_client.members_grade;
    // decltype yields a reference here, which has to be stripped before the value can be cast to
    // the field's own type.
    grade = static_cast<std::remove_reference_t<decltype(grade)>>(each.grade);
    app.Tap("Receive");
    EXPECT_TRUE(app.Shows(each.shown)) << app.ScreenInWords();
    // Only the message is closed. The box stays open with the refused gift, which the next case
    // tries to receive again.
    Managers::Popup().ClosePopupByDepth(POPUP_DEPTH::DIALOG);
    app.Settle();
  }
  app.op.Ignore<GiftBagReward_Req>();
  app.Press("Receive");
  app.Run(16);
  EXPECT_TRUE(app.TookError("timed out"));
  EXPECT_TRUE(app.Shows("The server does not answer.")) << app.ScreenInWords();
  app.Run(3);
  EXPECT_TRUE(CanPress(box._btnReceiveAll));
  // Neither the refusals nor the silence may have changed the coins.
  EXPECT_EQ(MyInfo::Instance().Coin(), app.Player().account.coin);
}

TEST(StorageBoxTest, ARefusedListIsToldUnlessAGiftHasJustCome) {
  SocialApp app;
  PopupInventory& box = OpenBox(app);
  GiftBagList_Ans refusal;
  refusal.errorCode = 7777;
  // Set only after the box has loaded its first list. Once coins have arrived the refusal stays
  // unmentioned, while a fresh opening has to show it.
  app.op.Answer(refusal);
  const int64_t before = MyInfo::Instance().Coin();
  app.Tap("Receive all");
  EXPECT_GT(MyInfo::Instance().Coin(), before);
  EXPECT_FALSE(app.Shows("7777"));
  box.ClosePopup();
  PopupInventory::Open();
  app.Settle();
  EXPECT_TRUE(app.Shows("(7777)"));
}

TEST(StorageBoxTest, ABoxThatTheServerDoesNotOpenSaysSo) {
  SocialApp app;
  app.op.Ignore<GiftBagList_Req>();
  // OpenBox wouldn't do here, as it settles and expects a free screen while the list is still
  // awaited. Sixteen seconds outlast the request.
  PopupInventory::Open();
  app.Run(16);
  EXPECT_TRUE(app.TookError("timed out"));
  EXPECT_TRUE(app.Shows("The server does not answer.")) << app.ScreenInWords();
}

TEST(StorageBoxTest, AReceivedGiftCountsAlsoIfTheNewCountNeverComes) {
  for (const char* button : {"Receive", "Receive all"})
    for (bool isConnectionLost : {false, true}) {
      SocialApp app;
      KeepOneChipGift(app);
      OpenBox(app);
      const int64_t before = MyInfo::Instance().Coin();
      app.op.Ignore<GiftBagCount_Req>();
      app.Press(button);
      app.Run(1);
      // The reward's own answer must be enough, as the new count never comes. The 5 set next
      // exposes a late write: when the count request fails, by timeout or lost connection, the
      // older balance must not return.
      EXPECT_EQ(MyInfo::Instance().Coin(), before + 700) << button;
      MyInfo::Instance().SetCoin(5);  // what another message has told meanwhile
      if (isConnectionLost) app.LoseConnection();
      app.Run(16);
      EXPECT_EQ(MyInfo::Instance().Coin(), 5) << button << isConnectionLost;
    }
}

TEST(StorageBoxTest, AConnectionLostBeforeTheAnswerLeavesTheGiftInTheBox) {
  SocialApp app;
  KeepOneChipGift(app);
  OpenBox(app);
  app.op.Ignore<GiftBagReward_Req>();
  app.Press("Receive");
  app.LoseConnection();
  app.Reconnect();
  // The ignored request never reached the gift, so both sides agree on the coins and the reopened
  // box offers it again.
  EXPECT_EQ(MyInfo::Instance().Coin(), app.Player().account.coin);
  OpenBox(app);
  EXPECT_TRUE(ScreenText::Reach("_btnReceive")->usable);
}

TEST(StorageBoxTest, AnExpiredGiftCannotBeReceived) {
  SocialApp app;
  KeepOneChipGift(app);
  app.Life().gifts[0].expiry = practice::WallSeconds() + 5;
  OpenBox(app);
  // The last digit is left out, so the check holds whichever of the final seconds is on display.
  // Six seconds later the gift has expired in the open box.
  EXPECT_TRUE(app.Shows("00:00:0"));
  app.Run(6);
  EXPECT_FALSE(ScreenText::Reach("_btnReceive")->usable);
}

TEST(StorageBoxTest, WhatWasPaidForWaitsForItsOwner) {
  using enum Kavrin::GIFTTYPE;
  SocialApp app;
  app.Life().gifts.clear();
  for (auto from : {GIFTTYPE_BUY_ITEM, GIFTTYPE_STARTER_PACKAGE, GIFTTYPE_GM})
    app.Life().AddGift(from, Kavrin::REWARDTYPE::REWARDTYPE_COIN, 700);
  app.Do("later 1000");
  const int64_t before = MyInfo::Instance().Coin();
  OpenBox(app);
  app.Tap("Receive all");
  // Of 2,100 coins only 1,400 are left to receive: the two paid gifts outlast the time skipped,
  // the GIFTTYPE_GM one doesn't.
  EXPECT_EQ(MyInfo::Instance().Coin(), before + 1'400);
}

TEST(StorageBoxTest, ATicketIsRevealedByRubbingAndLeavesItsPrizeInTheBox) {
  SocialApp app;
  OpenBox(app);
  app.Tap("Tickets");
  app.Press("Receive");
  PopupScratch& card = app.Await<PopupScratch>("PopupScratchCard_04");
  // One stroke uncovers too little and the card can't be closed yet. Rubbing all over it unlocks
  // the button.
  app.Do("drag Card right 100");
  EXPECT_FALSE(card.BtnScratchClose->interactable);
  app.Do("drag Card over");
  app.Step(2);  // closes it during the fade
  app.Tap("BtnScratchClose");
  EXPECT_TRUE(app.Shows("Prize of your Mystery ticket"));
  app.Tap("OK");
  EXPECT_TRUE(app.Shows("Your reward waits in the storage box."));
  app.Run(2);
  // The prize isn't paid out at once but lies in the box as a new gift, under another tab than the
  // ticket.
  app.Tap("Currency");
  app.Do("scroll _loopListView down 3000");
  EXPECT_TRUE(app.Shows("Reward: Mystery ticket")) << app.ScreenInWords();
}

TEST(StorageBoxTest, TheTicketOfAWeeksVisitsIsScratched) {
  SocialApp app;
  app.Life().gifts.clear();
  // Six visits up to the day before make today's the seventh. With the gifts cleared, the free
  // ticket can only come from Attend.
  practice::RecordOf<practice::Attendance>(app.Player()) = {practice::DayStart(-1), 6};
  EXPECT_EQ(practice::Attend(app.Player()), 7);
  OpenBox(app);
  app.Tap("Tickets");
  EXPECT_TRUE(app.Shows("Free ticket"));
  app.Press("Receive");
  app.Await<PopupScratch>("PopupScratchCard_00");
}

TEST(StorageBoxTest, AGiftIsSentOnlyAfterConfirmationAndTheFriendsAnswerCanBeReceived) {
  SocialApp app;
  app.Life().friends = {app.Resident(1).info.playerId};
  app.Life().gifts.clear();
  app.Life().AddGift(Kavrin::GIFTTYPE::GIFTTYPE_BUY_ITEM, Kavrin::REWARDTYPE::REWARDTYPE_ITEM, 1,
                     5300);
  OpenBox(app);
  app.Tap("Give away");
  app.Tap("Send");
  EXPECT_TRUE(app.Shows("Send Nickname change to Chanho?"));
  // Leaving the question with Back must send nothing. Only OK sends the gift.
  app.Back();
  app.Settle();
  EXPECT_EQ(app.Requests<SendGift_Req>(), 0);
  app.Tap("Send");
  app.Tap("OK");
  app.Tap("OK");
  EXPECT_TRUE(app.Shows("From Chanho: Chip mission change"));
  // Asks the server for the free mission changes left. The coroutine uses the captures of ask, so
  // ask has to stay alive until Outcome returns; count stays -1 if no answer is stored.
  auto freeChanges = [&] {
    int count = -1;
    auto ask = [&]() -> Routine {
      ViewDailyMission_Req request;
      request.missionCategory = MISSION_CATEGORY::POKERCHIP;
      count = (co_await NetworkHelper::SendToLobbyServer(request))->remainRefreshCount;
    };
    EXPECT_EQ(app.Outcome(ask()), "done");
    return count;
  };
  const int before = freeChanges();
  app.Tap("Receive");
  EXPECT_TRUE(app.Shows("Swaps one of your missions"));
  app.Tap("OK");
  EXPECT_EQ(freeChanges(), before + 1);
  EXPECT_TRUE(MyInfo::Instance().HasItem(5201));
}

}  // namespace
}  // namespace client
