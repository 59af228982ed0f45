/*
 * Plays invitations to a friendly game, and the friend lists behind them, against the practice
 * operator app.op. Each test builds its own SocialApp, opens a popup and lets time pass with Step,
 * Run or Settle before it looks at texts, buttons and sent requests. The operator's conduct is set
 * per request type: Answer prepares a reply, Ignore keeps it silent until FollowRule. WaitFor,
 * Take and Requests remove the requests they find, so the order of these checks matters. The
 * SnsMgrTest cases call the list and present functions directly, without opening a popup.
 */
#include "app/data/mediator.h"
#include "app/data/room_request.h"
#include "app/hub/data.h"
#include "app/ui/horizontal_massive_scroll_rect.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "features/social/item_friends_side.h"
#include "features/social/popup_friends_alarm.h"
#include "features/social/popup_friends_side.h"
#include "features/social/social_app.h"
#include "net/network_helper.h"
#include "protocol/Kavrin/Lobby/Buddy_ConnectCheck_Req.h"
#include "protocol/Kavrin/Lobby/Buddy_List_Bidirectional_Req.h"
#include "protocol/Kavrin/Lobby/ConfirmInviteFriendlyGame_Req.h"
#include "protocol/Kavrin/Lobby/FacebookGiftBagReward_Req.h"
#include "protocol/Kavrin/Lobby/GamePush_Req.h"
#include "protocol/Kavrin/Lobby/InviteFriendlyGame_Ntf.h"
#include "protocol/Kavrin/Lobby/InviteFriendlyGame_Req.h"
#include "tables/poker/room/game_room_info.h"

namespace client {
namespace {

using namespace Kavrin::Lobby;
using enum Kavrin::ResponseOfInvite;

TEST(InvitationTest, ARowCountsDownUntilTheFriendAnswers) {
  SocialApp app;
  auto& panel =
      app.Open<popup_Friends_side>("popup_Friends_side", Managers::Popup().Canvas_Default->object);
  Managers::Popup().Canvas_Default->object->SetActive(true);
  app.Settle();
  // Presses the row's button, waits for the request that results and then calls SendInviteReq
  // directly to start the countdown. SendInviteReq puts out no request of its own, or the count of
  // 0 further down would fail.
  auto invite = [&](size_t resident) {
    const std::string& pid = app.Resident(resident).info.playerId;
    Ref<item_friendsSide> row = panel.TargetItem(pid);
    app.Press(row->Button_State[0]->GetComponent<Button>());
    EXPECT_EQ(app.op.WaitFor<InviteFriendlyGame_Req>()->targetPID, pid);
    panel.SendInviteReq(pid);
    app.Step(5);
    return row;
  };
  Ref<item_friendsSide> online = invite(0);
  EXPECT_EQ(online->Text_TimeProgress->text, "01:00");
  // Resident 0 gets one minute and no push, resident 3 five minutes and one push. The first count
  // has to come before the second invitation, because Requests would mix the two otherwise.
  EXPECT_EQ(app.Requests<GamePush_Req>(), 0);
  EXPECT_EQ(invite(3)->Text_TimeProgress->text, "05:00");
  EXPECT_EQ(app.Requests<GamePush_Req>(), 1);

  // A refused check takes the wish back: a later one invites nobody.
  Buddy_ConnectCheck_Ans refusal;
  refusal.errorCode = 7777;
  app.op.Answer(refusal);
  Ref<item_friendsSide> refused = panel.TargetItem(app.Resident(1).info.playerId);
  app.Press(refused->Button_State[0]->GetComponent<Button>());
  EXPECT_TRUE(Managers::Indicator().IsShow());
  app.Settle();
  EXPECT_TRUE(app.Shows("(7777)"));
  // Silence doesn't keep the player from his cards.
  app.op.Ignore<Buddy_ConnectCheck_Req>();
  // Settle expects the indicator to be gone, so the unanswered check may not block the screen any
  // longer after these seconds. Running kTimeout on top lets the request itself expire before the
  // operator answers again. The refresh then brings a good check, which must not revive the wish.
  app.Press(refused->Button_State[0]->GetComponent<Button>());
  app.Run(3);
  app.Settle();
  app.Run(NetworkHelper::kTimeout);
  app.op.FollowRule<Buddy_ConnectCheck_Req>();
  panel.OnButtonRefresh();
  app.Settle();
  EXPECT_EQ(app.Requests<InviteFriendlyGame_Req>(), 0);

  // He comes while his row is out of view.
  Ref<item_friendsSide> guest = panel.TargetItem(app.Resident(3).info.playerId);
  guest->object->SetActive(false);
  // The seat is filled while the row is inactive and no UpdateItemState call reports it. The row
  // has to find the pid in RoomInfo.uiGame when it becomes active, and drop its countdown.
  GameRoomInfo::Instance().RoomInfo.uiGame.emplace_back().Ui.pid = guest->PlayerId();
  guest->object->SetActive(true);
  EXPECT_TRUE(guest->Button_State[item_friendsSide::AtThisTable]->IsActive());
  EXPECT_FALSE(guest->Text_TimeProgress->IsActive());

  // Another one comes and leaves while the list is closed.
  Ref<item_friendsSide> visitor = invite(2);
  panel.object->SetActive(false);
  InviteFriendlyGame_Ntf accepted;
  accepted.targetPID = visitor->PlayerId();
  accepted.status = INVITE_ACCEPT;
  // The acceptance reaches an inactive panel, and his pid is never put into RoomInfo. So he isn't
  // at the table when the panel returns, and the row must offer an invitation again.
  panel.UpdateItemState(accepted);
  panel.object->SetActive(true);
  EXPECT_TRUE(visitor->Button_State[item_friendsSide::CanInvite]->IsActive());

  InviteFriendlyGame_Ntf later;
  later.targetPID = online->PlayerId();
  later.status = INVITE_POSTPONE;
  panel.UpdateItemState(later);
  // Postponing replaces the rest of the minute with a five-second wait. Six seconds outlast it, so
  // the invite button is back.
  EXPECT_EQ(online->Text_TimeProgress->text, "00:05");
  app.Run(6);
  EXPECT_TRUE(online->Button_State[item_friendsSide::CanInvite]->IsActive());
}

TEST(InvitationTest, ARefreshAlsoReachesFriendsOutOfViewAndARefusedListSaysSo) {
  SocialApp app;
  // Fifteen friends are more than the view holds. With entry 8 at the top, resident 0 has no row
  // and TargetItem finds nothing for him.
  for (size_t i = 0; i < 15; ++i) app.Life().friends.insert(app.Resident(i).info.playerId);
  auto& panel =
      app.Open<popup_Friends_side>("popup_Friends_side", Managers::Popup().Canvas_Default->object);
  Managers::Popup().Canvas_Default->object->SetActive(true);
  app.Settle();
  // Looks at the list's data instead of its rows, so that friends out of view are checked too.
  auto isOnline = [](const ItemData& item) {
    return std::static_pointer_cast<Buddy_InfoExtention>(item)->info.state != 0;
  };
  EXPECT_TRUE(std::ranges::any_of(*panel.scrollView->datalist, isOnline));

  auto invite = [&](size_t resident) {
    const std::string& pid = app.Resident(resident).info.playerId;
    app.Press(panel.TargetItem(pid)->Button_State[0]->GetComponent<Button>());
    return pid;
  };
  // If an answer is lost, the next one counts for him as well.
  app.op.Ignore<Buddy_ConnectCheck_Req>();
  invite(1);
  // The silence on resident 1's check must free the screen by now, or resident 2 couldn't be
  // pressed. The one good check that follows sends both waiting invitations, hence 2 requests.
  app.Run(3.1);
  app.op.FollowRule<Buddy_ConnectCheck_Req>();
  invite(2);
  app.Settle();
  EXPECT_EQ(app.Requests<InviteFriendlyGame_Req>(), 2);

  // An invitation goes on, too.
  app.op.latency = 0.5;
  // Half a second of latency leaves time to scroll the row away between the press and the request.
  // The invitation has to go on by pid without a row, and the row that appears after scrolling
  // back must show the countdown again.
  const std::string pid = invite(0);
  panel.scrollView->SetTopPosition(8);
  EXPECT_FALSE(panel.TargetItem(pid));
  EXPECT_TRUE(app.op.WaitFor<InviteFriendlyGame_Req>(2));
  panel.SendInviteReq(pid);
  panel.scrollView->SetTopPosition(0);
  EXPECT_TRUE(panel.TargetItem(pid)->Text_TimeProgress->IsActive());
  app.op.latency = 0;

  // A check answer without any entries makes nobody online, so after the refresh the state must be
  // 0 throughout the data.
  app.op.Answer(Buddy_ConnectCheck_Ans());
  panel.OnButtonRefresh();
  app.Settle();
  EXPECT_TRUE(std::ranges::none_of(*panel.scrollView->datalist, isOnline));

  // Code 7777 is shown as a bare number, while 11 has a sentence of its own. ResetLists drops the
  // loaded list first, so that the refresh meets the refusal instead of keeping old entries.
  for (auto [code, words] : {std::pair(7777, "(7777)"), {11, "There is no friend to invite."}}) {
    Buddy_List_Bidirectional_Ans refusal;
    refusal.errorCode = code;
    app.op.Answer(refusal);
    Managers::Sns().ResetLists();
    panel.OnButtonRefresh();
    app.Settle();
    EXPECT_TRUE(app.Shows(words)) << app.ScreenInWords();
  }
}

TEST(InvitationTest, ARefusedAcceptanceKeepsTheOneBeforeAndThoseBehind) {
  SocialApp app;
  auto from = [](const char* name) {
    Kavrin::InvitationCard card;
    card.fromPID = card.fromNickname = name;
    return card;
  };
  // A reference to the shared field, so the checks below see whatever the alarm has written there
  // by then.
  auto& accepted = Managers::Data().GameRoom().AcceptinvitationInfo;
  accepted = from("Ann");
  for (const char* name : {"Ben", "Cho"}) Forget(Popup_Friends_Alarm::Open(from(name)));
  auto& alarm = app.Await<Popup_Friends_Alarm>();
  ConfirmInviteFriendlyGame_Ans tableIsFull;
  tableIsFull.errorCode = 7777;
  app.op.Answer(tableIsFull);
  // Ben's invitation is accepted but refused by the server. Ann's earlier acceptance must stay
  // stored, and Cho's alarm, which waits behind Ben's, must still come up.
  alarm.OnButtonOk();
  app.Run(2);
  ASSERT_TRUE(accepted);
  EXPECT_EQ(accepted->fromPID, "Ann");
  EXPECT_TRUE(app.Shows("Cho invites you")) << app.ScreenInWords();
}

TEST(InvitationTest, AlarmsAreShownInTurnAndAnsweredOnce) {
  SocialApp app;
  for (const char* name : {"Ann", "Ben"}) {
    Kavrin::InvitationCard card;
    card.fromPID = card.fromNickname = name;
    Forget(Popup_Friends_Alarm::Open(card));
  }
  Ref<Popup_Friends_Alarm> alarm = &app.Await<Popup_Friends_Alarm>();
  app.Settle();
  app.Press("Decline");
  // A second answer to the same alarm, right after Decline. Only the first may count, so Ann's
  // request carries INVITE_REJECT.
  alarm->OnButtonOk();
  app.Run(2);
  auto first = app.op.Take<ConfirmInviteFriendlyGame_Req>();
  EXPECT_EQ(std::pair(first->invitation.fromPID, first->status),
            std::pair(std::string("Ann"), INVITE_REJECT));
  EXPECT_TRUE(app.Shows("Ben invites you"));
  // Nobody touches Ben's alarm. It has to postpone by itself within 70 seconds, and the Ref turns
  // empty once the popup is gone.
  EXPECT_EQ(app.op.WaitFor<ConfirmInviteFriendlyGame_Req>(70)->status, INVITE_POSTPONE);
  EXPECT_TRUE(app.Until([&] { return !alarm; }));
}

TEST(InvitationTest, WhoIsBlockedInvitesNoMore) {
  SocialApp app;
  const std::string pid = app.Resident(0).info.playerId;
  auto invitation = practice::InvitationOf(app.Resident(0), app.Player());
  // Comes in as a message from the server instead of through Popup_Friends_Alarm::Open, so the way
  // from the push to the alarm is covered as well.
  app.op.lobby.Push(*invitation);
  app.Await<Popup_Friends_Alarm>();
  app.Press("Block");
  app.Run(2);
  EXPECT_TRUE(app.Life().blocked.contains(pid));
  EXPECT_FALSE(app.Life().friends.contains(pid));
}

TEST(InvitationTest, AnAlarmNeitherClosesNorCoversWhatIsOpen) {
  SocialApp app;
  Managers::Popup().CreateMsgOneBtnPopup("Your turn", "All in?", {.txtConfirm = "Yes"});
  app.Settle();
  Kavrin::InvitationCard card;
  card.fromPID = card.fromNickname = "Ann";
  Forget(Popup_Friends_Alarm::Open(card));
  auto& alarm = app.Await<Popup_Friends_Alarm>();
  EXPECT_TRUE(app.Shows("All in?"));
  // The message opened before the alarm must still take its press. The alarm outlives that and can
  // be answered afterwards, with the refusal shown.
  app.Tap("Yes");
  EXPECT_FALSE(app.Shows("All in?"));

  ConfirmInviteFriendlyGame_Ans tableIsFull;
  tableIsFull.errorCode = 7777;
  app.op.Answer(tableIsFull);
  alarm.OnButtonOk();
  app.Settle();
  EXPECT_TRUE(app.Shows("(7777)"));
}

TEST(InvitationTest, TheBackButtonPutsOneInvitationAfterTheOtherAway) {
  SocialApp app;
  for (const char* name : {"Ann", "Ben"}) {
    Kavrin::InvitationCard card;
    card.fromPID = card.fromNickname = name;
    Forget(Popup_Friends_Alarm::Open(card));
  }
  Ref<Popup_Friends_Alarm> alarm = &app.Await<Popup_Friends_Alarm>();
  for (const char* name : {"Ann", "Ben"}) {
    ASSERT_TRUE(app.Sees(std::string(name) + " invites you", 2));
    // One press answers one alarm with INVITE_POSTPONE, in the order they were opened. If a press
    // put both away, Ben's text would never be seen in the second round.
    EXPECT_TRUE(Managers::Popup().ProcessBackButton());
    auto answer = app.op.WaitFor<ConfirmInviteFriendlyGame_Req>(2);
    ASSERT_TRUE(answer);
    EXPECT_EQ(std::pair(answer->invitation.fromPID, answer->status),
              std::pair(std::string(name), INVITE_POSTPONE));
  }
  EXPECT_TRUE(app.Until([&] { return !alarm; }, 1));
}

TEST(SnsMgrTest, EveryKindOfListCompletesItsPage) {
  using enum SnsMGR::eBuddyListType;
  SocialApp app;
  app.Life().blocked = {app.Resident(9).info.playerId};
  SnsMGR& sns = Managers::Sns();
  // Twenty is a full page, and the other lists end before that. BLOCKED_LIST has 1 entry because
  // resident 9 was just made the only one blocked.
  for (auto [kind, size] : {std::pair(BUDDY_LIST, 4u),
                            {CONNECTED_USER_LIST, 20u},
                            {SEARCH_LIST, 7u},
                            {BLOCKED_LIST, 1u},
                            {BIDRECTIONAL_LIST, 4u}}) {
    sns.GetNextPage(kind, {.searchNickname = "Miso"}, {});
    ASSERT_TRUE(app.Until([&] { return !sns.IsPagingProgress(); }, 1));
    EXPECT_EQ(sns.GetBuddyInfoList(kind)->size(), size);
  }
}

TEST(SnsMgrTest, ALostPageIsAskedForAgain) {
  SocialApp app;
  for (size_t i = 0; i < 45; ++i) app.Life().friends.insert(app.Resident(i).info.playerId);
  SnsMGR& sns = Managers::Sns();
  // Asks for one page and returns the size of the list afterwards. The 16 seconds leave room for
  // an ignored request to be given up, and a list that was never loaded is null and counts as 0.
  auto next = [&] {
    sns.GetNextPage(SnsMGR::eBuddyListType::BIDRECTIONAL_LIST, {}, {});
    EXPECT_TRUE(app.Until([&] { return !sns.IsPagingProgress(); }, 16));
    const auto* friends = sns.GetBuddyInfoList(SnsMGR::eBuddyListType::BIDRECTIONAL_LIST);
    return friends ? friends->size() : 0;
  };
  // With 45 friends the sizes run 0, 20, 20, 40 and finally 45: a lost page adds nothing, and the
  // next call fetches that same page.
  for (size_t before : {0u, 20u}) {
    app.op.Ignore<Buddy_List_Bidirectional_Req>();
    EXPECT_EQ(next(), before);
    app.op.FollowRule<Buddy_List_Bidirectional_Req>();
    EXPECT_EQ(next(), before + 20);
  }
  EXPECT_EQ(next(), 45u);
}

TEST(SnsMgrTest, ARefusedPresentDoesNotWipeTheBalances) {
  SocialApp app;
  // Presents 1 and 2 answer with balances of 100 and 200, present 3 with an error and its coin
  // left unset. The result must be 200: amounts replace the balance instead of adding up to 300,
  // and the refusal's goods are not taken over.
  app.op.On<FacebookGiftBagReward_Req>([](auto& client, const FacebookGiftBagReward_Req& request) {
    FacebookGiftBagReward_Ans answer;
    if (request.seq == 3)
      answer.errorCode = 14;
    else
      answer.userGoodsInfo.coin = 100 * request.seq;
    client.Send(answer);
  });
  Managers::Sns().RequestToSendPacket_FBReceiveGift(std::vector<int64_t>{1, 2, 3});
  ASSERT_TRUE(app.Until([] { return Managers::Sns().IsGiftReceiveEnd(); }, 1));
  EXPECT_EQ(Mediator::Coin(), 200);
  app.Settle();
}

}  // namespace
}  // namespace client
