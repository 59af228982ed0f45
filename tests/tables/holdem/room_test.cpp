/*
 * Follows a player into, around and out of Hold'em rooms: seats, watching, reserved departures,
 * kicks, invitations, profiles and lost connections. Tests press the controls by name and then
 * read the screen, the client's objects and the requests that reached the operator. Many of them
 * turn on timing, since the client still shows a hand that the operator has already closed, so the
 * order of pushes, presses and waits is part of what is tested. The last test presses at random
 * and checks the books after the hands.
 */
#include "app/data/mediator.h"
#include "environment.h"
#include "features/security/popup_over_money.h"
#include "lobby/channels/card_game_channel_datas.h"
#include "protocol/Kavrin/ErrorCode.h"
#include "protocol/Kavrin/Holdem/GoldSavingMutipleEvent_Ntf.h"
#include "protocol/Kavrin/Holdem/HoldemLeaveRoom_Req.h"
#include "protocol/Kavrin/Lobby/Buddy_Add_Req.h"
#include "protocol/Kavrin/Lobby/Buddy_BlockDelete_Req.h"
#include "protocol/Kavrin/Lobby/Buddy_ConnectCheck_Req.h"
#include "protocol/Kavrin/Lobby/Buddy_List_Bidirectional_Req.h"
#include "protocol/Kavrin/Lobby/InviteFriendlyGame_Ntf.h"
#include "protocol/Kavrin/Lobby/InviteFriendlyGame_Req.h"
#include "protocol/Kavrin/Lobby/OnUserLobby_Ntf.h"
#include "protocol/Kavrin/Lobby/Restriction_Status_Ntf.h"
#include "tables/holdem/holdem_app.h"
#include "tables/holdem/popups/holdem_invite_popup.h"
#include "tables/holdem/popups/holdem_menu.h"
#include "tables/holdem/popups/holdem_mini_profile.h"

namespace client {
namespace {

using namespace holdem;
using namespace Kavrin::Lobby;
using enum Kavrin::ROOM_REQUEST_TYPE;

struct HoldemRoom : testing::Test, HoldemApp {
  // The pause lets a panel finish opening or closing, so that the next press finds the right
  // controls.
  void PressAndWait(std::string_view control) {
    app.Press(control);
    app.Run(0.7);
  }
  // Opens a room at the operator before the player enters it, and returns the number he enters by.
  // The count should match the computers the test has set.
  int64_t OpenRoom(int players) {
    return house.Open({.gameCode = GAME_CODE_HOLDEM, .channel = 102, .players = players}).rid;
  }
};

TEST_F(HoldemRoom, SeatsAreRotatedAroundTheOwnOne) {
  // Eight others take seats 0 to 7, which leaves him seat 8.
  tables.computers = 8;
  ASSERT_TRUE(Sit({}, {.way = ROOM_REQUEST_TYPE_ENTERROOM, .rid = OpenRoom(8)}));
  std::vector<int> seats;
  for (const Ref<HoldemPlayer>& seat : Manager().PlayerList)
    seats.push_back(seat->PlayerInfo->seatNum);
  // The list is in the order of the screen, with his own seat 8 in the fifth place. The others
  // follow in turn and wrap from 8 to 0.
  EXPECT_EQ(seats, (std::vector{4, 5, 6, 7, 8, 0, 1, 2, 3}));
  ASSERT_TRUE(CallsDown(2));
  EXPECT_EQ(ShownChips(), Me().account.coin);
}

TEST_F(HoldemRoom, AWatcherSeesEverySeatAndHasNoButtons) {
  tables.computers = 9;
  ASSERT_TRUE(Sit("win", {.way = ROOM_REQUEST_TYPE_ENTER_OBSERVER, .rid = OpenRoom(9)}));
  // He has no seat himself, so all nine places belong to others, and the pot below is nine blinds
  // of 1K.
  EXPECT_EQ(Manager().GetRoomJoinPlayerList().size(), 9u);
  ASSERT_TRUE(CallsUntil("to act"));
  EXPECT_FALSE(IsShown(Button(TBET_BUTTONTYPE_FOLD)));
  ASSERT_TRUE(CallsUntil("wins 9K"));
  // With no cards in the hand he needn't reserve, and leaves at once.
  app.Press("Menu");
  app.Press("Leave");
  EXPECT_TRUE(Reaches("Scene_Lobby"));
}

TEST_F(HoldemRoom, AOneToOneRoomPlaysForCoinsAndMarksTheLossLimit) {
  tables.computers = 1;
  ASSERT_TRUE(Sit("loss-limit", {.roomType = GAMEROOM_TYPE_1VS1}));
  // This kind of room is laid out with five places, though only two play.
  EXPECT_EQ(Manager().PlayerList.size(), 5u);
  ASSERT_TRUE(CallsUntil("near the loss limit"));
  ASSERT_TRUE(CallsDown());
  // The chips here are the account's money, and not the coin that the gold rooms use.
  EXPECT_EQ(ShownChips(), Me().account.money);
}

TEST_F(HoldemRoom, LeavingIsReservedDuringAHandAndCanBeCancelled) {
  ASSERT_TRUE(Sit("win"));
  ASSERT_TRUE(WaitsForTurn());
  app.Press("Menu");
  // Moving is barred while he is in the hand, but leaving can be reserved.
  EXPECT_FALSE(TableRoot().Menu->RoomMoveBtn->interactable);
  PressAndWait("Leave");
  EXPECT_TRUE(app.Shows("leaving"));
  app.Press("Menu");
  PressAndWait("Stay");
  EXPECT_FALSE(app.Shows("leaving"));

  app.Press("Menu");
  PressAndWait("Leave");
  // The client loses its table here, so the reservation has to be restored from what the operator
  // tells on the way back.
  ASSERT_TRUE(LosesNetworkAndComesBack());
  app.Run(1);
  app.Press("Menu");
  PressAndWait("Stay");  // the reservation has come back with the table
  EXPECT_FALSE(app.Shows("leaving"));

  app.Press("Menu");
  PressAndWait("Leave");
  // The third reservation is left standing, and takes effect only after the result has been shown.
  ASSERT_TRUE(CallsUntil("wins 3K"));
  ASSERT_TRUE(Reaches("Scene_Lobby"));
  EXPECT_EQ(MyInfo::Instance().Coin(), Me().account.coin);
}

TEST_F(HoldemRoom, ARefusedOrCancelledDepartureUnlocksTheMenu) {
  ASSERT_TRUE(Sit("win"));
  ASSERT_TRUE(WaitsForTurn());
  Holdem::HoldemLeaveRoom_Ans refusal;
  refusal.errorCode = 1;
  // The departure that follows the warning is refused, so the menu must open again as if nothing
  // had been asked.
  op.Answer(refusal);
  Restriction_Status_Ntf warning;
  warning.type = decltype(warning.type)::Warning_OnLogin;
  warning.period = 1;
  op.lobby.Push(warning);
  app.Run(0.7);
  PressAndWait("I understand");
  PressAndWait("Menu");
  EXPECT_TRUE(app.Shows("Move room"));

  // This time the departure is accepted and reserved, so the menu stays locked until it is
  // cancelled.
  op.FollowRule<Holdem::HoldemLeaveRoom_Req>();
  op.lobby.Push(warning);
  app.Run(0.7);
  PressAndWait("I understand");
  PressAndWait("Menu");
  EXPECT_FALSE(app.Shows("Move room"));
  // Called on the menu itself, since its button can't be reached while the menu doesn't open.
  TableRoot().Menu->OnClickIviteCancle();
  app.Run(0.7);
  PressAndWait("Menu");
  EXPECT_TRUE(app.Shows("Move room"));
}

TEST_F(HoldemRoom, ChipsReturnedAfterTheLastResultAreToldInTheLobby) {
  // Alone at the table no hand begins, so no later result can carry the news of the chips.
  tables.computers = 0;
  ASSERT_TRUE(Sit({}, {.way = ROOM_REQUEST_TYPE_CREATEROOM, .seats = 5}));
  Kavrin::OverMoney_InGame_Ntf returned;
  returned.pid = Me().account.pid;
  // The balance is unchanged and only the returned part is news, so the popup can't come from a
  // difference in the balance.
  returned.gold = Me().account.coin;
  returned.overGoldGet = 500;
  op.game.Push(returned);
  app.Run(0.3);
  app.Press("Menu");
  app.Press("Leave");
  ASSERT_TRUE(Reaches("Scene_Lobby"));
  // The notice came at the table but has to survive the change of scene and open its popup in the
  // lobby.
  EXPECT_TRUE(app.Until(
      [] { return World::Current().FindComponent<Popup_OverMoneyReward>() != nullptr; }, 10));
}

TEST_F(HoldemRoom, AKickedPlayerSeesTheResultBeforeHeLeaves) {
  ASSERT_TRUE(Sit("kicked"));
  // He is gone from the operator's table at this point, while the client has yet to show who won.
  ASSERT_TRUE(app.Until([&] { return CheckOrCall(), !Table(); }, 120));
  op.game.Close();  // a server needn't wait until he has seen it
  ASSERT_TRUE(CallsUntil("wins 3K"));
  EXPECT_TRUE(Reaches("Scene_Lobby"));
  EXPECT_TRUE(Sees(Text("TEXT_NOTICE_CODE_BANISHED"), 10)) << app.ScreenInWords();
}

TEST_F(HoldemRoom, WhoHasGoneAwayLeavesAfterThreeHands) {
  // With the hand asked for by Sit there are three, and he presses nothing in any of them.
  for (const char* hand : {"win", "win"}) tables.Ask(hand);
  ASSERT_TRUE(Sit("win"));
  // Kept here because he has no table to ask once he is in the lobby.
  const auto table = Table();
  EXPECT_TRUE(app.Until([&] { return IsIn("Scene_Lobby"); }, 600));
  EXPECT_EQ(table->handsPlayed, 2) << "he needn't wait for the end of the third result";
  EXPECT_TRUE(Sees(Text("TEXT_NOTICE_CODE_BANISHED"), 10)) << app.ScreenInWords();
}

TEST_F(HoldemRoom, WhoIsOutOfChipsBetweenHandsLeavesAtOnce) {
  tables.computers = 0;
  ASSERT_TRUE(Sit({}, {.way = ROOM_REQUEST_TYPE_CREATEROOM, .seats = 5}));
  Me().account.goldBank = 5'000;  // or the lobby would refill him
  // Changed at the operator between hands, where no result would make the client look at his
  // chips.
  Me().account.coin = 0;
  ASSERT_TRUE(Reaches("Scene_Lobby"));
  EXPECT_TRUE(Sees(Text("TEXT_QUICKSTART_ANS_E1008"), 10)) << app.ScreenInWords();
}

TEST_F(HoldemRoom, AnInvitationAcceptedAfterLeavingWasReservedIsFollowed) {
  ASSERT_TRUE(Sit("invitation"));
  ASSERT_TRUE(WaitsForTurn());
  ASSERT_TRUE(app.Sees("Accept", 5));
  // The departure is reserved while the invitation is still open, and accepting it afterwards must
  // decide where he goes.
  TableRoot().Menu->OnClickRoomLeave();
  app.Run(0.7);
  PressAndWait("Accept");
  // The password tells the friend's room from the one he was in.
  EXPECT_TRUE(app.Until([&] { return IsAtTable() && Table()->setup.room.password != 0; }, 200))
      << app.ScreenInWords();
}

TEST_F(HoldemRoom, AProfileRemembersFriendshipAndBlock) {
  ASSERT_TRUE(Sit("win"));
  ASSERT_TRUE(WaitsForTurn());
  // Paging on and closing throws away what the popup shows, so the friendship must come from a
  // remembered choice when the profile is opened again.
  for (auto control :
       {"Profile of Haneul", "Add friend", "Next player", "Close", "Profile of Haneul"})
    PressAndWait(control);
  EXPECT_EQ(TableRoot().ProfilePopup->CurrentProfile->GetBuddyState(), eBuddyState::BUDDY);
  for (auto control : {"Close", "Profile of Mirae", "Block", "Close", "Profile of Mirae"})
    PressAndWait(control);
  EXPECT_EQ(TableRoot().ProfilePopup->CurrentProfile->GetBlockState(), eBlockState::BLOCKED);

  // Also if he is taken from the table while the profile is open.
  for (auto control : {"Close", "Fold", "Profile of Mirae", "Unblock"}) PressAndWait(control);
  // He leaves right after pressing Unblock, and the request must have reached the operator all the
  // same.
  TableRoot().Request_ExitRoomHoldem();
  ASSERT_TRUE(Reaches("Scene_Lobby"));
  EXPECT_TRUE(op.Take<Buddy_BlockDelete_Req>());
}

TEST_F(HoldemRoom, TheOpeningEventsBadgeGoesWhereTheAnteIsTooSmall) {
  ASSERT_TRUE(Sit());
  Holdem::GoldSavingMutipleEvent_Ntf event;
  // The dates lie so far apart that the event is running on whatever day the test is run.
  event.startDate = "2000-01-01 00:00:00";
  event.endDate = "2200-01-01 00:00:00";
  TableRoot().Data.HDOpenEvent.SetEventInfo(event);
  Ref<HoldemOpenEvent_InGame> badge = &app.Open<HoldemOpenEvent_InGame>();
  // First the badge must outlast a wait longer than the one that removes it below, or its going
  // would prove nothing.
  app.Run(11);
  EXPECT_TRUE(badge);
  TableRoot().Data.HDOpenEvent.Ante = 1'000;
  app.Run(10);
  // The reference turns false once the badge has been destroyed.
  EXPECT_FALSE(badge);
}

TEST_F(HoldemRoom, WhoHasFoldedMovesToAnotherRoomAtOnce) {
  ASSERT_TRUE(Sit("win"));
  // Noted before he moves, because a table with another number is the only sign that he has really
  // changed rooms.
  int64_t first = Table()->setup.room.rid;
  ASSERT_TRUE(WaitsForTurn());
  // Once folded he has no stake in the hand, so moving is open to him without waiting for its end.
  PressAndWait("Fold");
  app.Press("Menu");
  app.Press("Move room");
  ASSERT_TRUE(app.Until([&] { return IsAtTable() && Room().roomNum != first; }));
  EXPECT_TRUE(CallsDown());
}

TEST_F(HoldemRoom, ALostNetworkLeadsBackIntoTheHand) {
  ASSERT_TRUE(Sit("win"));
  ASSERT_TRUE(CallsUntil("Board: K♥ K♠ 2♣ 7♦"));
  ASSERT_TRUE(WaitsForTurn());
  ASSERT_TRUE(LosesNetworkAndComesBack());
  app.Run(0.5);
  // All of these were told before the connection was lost, so they can be there only if the whole
  // hand was rebuilt.
  for (auto text : {"Board: K♥ K♠ 2♣ 7♦", "K♣ K♦ (K Four of a kind)", "Pot 3K", "your turn"})
    EXPECT_TRUE(app.Shows(text)) << text << "\n" << app.ScreenInWords();
  app.Press("Half");
  ASSERT_TRUE(CallsDown());
  // The pot was 3,000, half of it is 1,500, and all three pay that: 3,000 + 3 * 1,500 = 7,500.
  EXPECT_EQ(Dealer()->LastResult().resultPots.at(0).winnerChip, 7'500);
  EXPECT_EQ(ShownChips(), Me().account.coin);
}

TEST_F(HoldemRoom, WhoComesBackInHisTurnSeesTheTimeThatIsLeft) {
  ASSERT_TRUE(Sit("win"));
  ASSERT_TRUE(WaitsForTurn());
  // Part of his time passes before the loss and part during it. At least 4 are gone before he is
  // back, and the clock mustn't give them to him again.
  app.Run(2);
  Reachability& network = Device::Current().reachability;
  // The old state is kept so that the same network can be put back.
  const Reachability before = std::exchange(network, Reachability::NotReachable);
  app.Run(2);
  network = before;
  // From here the client is stepped by hand, in at most 100 frames of 0.1 each.
  ASSERT_TRUE(op.WaitFor<Kavrin::ReconnectGameServer_Req>());
  for (int frames = 0; frames < 100 && !IsAtTable(); ++frames)
    app->Step(0.1);  // so that the table takes some seconds to load
  ASSERT_TRUE(IsMyTurn());
  double left = 0;
  ASSERT_TRUE(app.Until(
      [&] {
        // Ends when the turn does, which leaves the last reading in place.
        if (!IsMyTurn()) return true;
        AnimatorStateInfo gauge = MySeat().AniGauge->CurrentState();
        // The share of the gauge not yet played, in time. A gauge of length 15 at 0.8 has 15 * 0.2
        // = 3 left.
        left = gauge.length * (1 - gauge.normalizedTime);
        return false;
      },
      20));
  // The gauge must be nearly empty when the operator ends the turn. One that had started afresh
  // would still have 4 or more left.
  EXPECT_LT(left, 1.5);
}

TEST_F(HoldemRoom, AnEntryThatCannotBeShownLeadsBackToTheLobby) {
  // The answer names a room but brings none of its seats or players, so the client has nothing to
  // build a table from.
  Kavrin::QuickStart_Ans answer;
  answer.quickStartInfo.gameCode = answer.ei.ri.gameCode = GAME_CODE_HOLDEM;
  answer.ei.ri.roomType = GAMEROOM_TYPE_GOLD;
  answer.ei.ri.channel = 102;
  op.Answer(answer);
  // The operator never seated him, so the reply that sends him to the lobby has to be made here.
  op.On<Holdem::HoldemLeaveRoom_Req>([&](auto&, auto&) { op.lobby.Push(OnUserLobby_Ntf()); });
  EXPECT_FALSE(Sit());
  EXPECT_TRUE(op.Take<Holdem::HoldemLeaveRoom_Req>());
  EXPECT_TRUE(Reaches("Scene_Lobby"));
}

TEST_F(HoldemRoom, AChannelThatTheLobbyHasNotListedOnlyLeavesTheBlindsUnnamed) {
  ASSERT_TRUE(Sit("win"));
  ASSERT_TRUE(WaitsForTurn());
  // Coming back builds the table anew, and so has to look for its channel in the emptied list.
  Mediator::CardGameChannelList().ChannelListHoldemGold.clear();
  ASSERT_TRUE(LosesNetworkAndComesBack());
  EXPECT_TRUE(CallsDown());
}

TEST_F(HoldemRoom, EmoticonsRoomInfoAndHandRanksOpenAndCloseAgain) {
  ASSERT_TRUE(Sit("win"));
  ASSERT_TRUE(CallsDown());
  for (auto control : {"Emoticons", "Sorry"}) PressAndWait(control);
  // Emoticons and phrases are chosen in the same panel but announced differently, as shown or as
  // said.
  EXPECT_TRUE(app.Shows("shows Sorry"));
  for (auto control : {"Emoticons", "Phrases", "Nice fold"}) PressAndWait(control);
  EXPECT_TRUE(app.Shows("says Nice fold"));

  PressAndWait("Room info");
  EXPECT_TRUE(app.Shows("9 seats / 1K / NL"));
  // Checked after the hand is over, so the winning cards must be kept beyond the table's clearing.
  EXPECT_TRUE(app.Shows("Won: Four of a kind K♣ K♦ K♥ K♠")) << app.ScreenInWords();
  PressAndWait("Close");
  EXPECT_FALSE(app.Shows("says Nice fold"));
  ASSERT_TRUE(WaitsForTurn());
  PressAndWait("Hand ranks");
  EXPECT_TRUE(app.Shows("yours"));
  PressAndWait("Close");
  app.Press("Menu");
  // The back key must close the menu and not leave the room.
  app.Back();
  EXPECT_FALSE(app.Shows("Move room"));
}

TEST_F(HoldemRoom, ProfilesArePagedAndTheirChoicesOutliveThePopup) {
  ASSERT_TRUE(Sit("win"));
  ASSERT_TRUE(CallsDown());
  PressAndWait("My profile");
  EXPECT_TRUE(app.Shows("Lv.1"));
  EXPECT_TRUE(app.Shows("100.0%"));
  PressAndWait("Next player");
  EXPECT_EQ(TableRoot().ProfilePopup->CurrentProfile->TxtNickName->text, "Haneul");
  PressAndWait("Close");

  // Makes the second computer a blocked player without a request having been sent for it.
  Holdem::HoldemPlayerProfileInRoom_Ans blocked;
  blocked.playerId = "computer-1";
  blocked.profile.buddyType = 3;
  op.game.Push(blocked);
  op.On<Buddy_BlockDelete_Req>([](practice::Session& client, auto&) {
    // The answer to Unblock comes late, so that Add friend is pressed and the popup closed before
    // it arrives.
    client.SendLater(3, std::make_shared<Buddy_BlockDelete_Ans>());
  });
  Buddy_Add_Ans full;
  full.errorCode = 33;
  op.Answer(full);
  app.Run(1);
  for (auto control : {"Unblock", "Add friend", "Close"}) PressAndWait(control);
  // A blocked player can't be added, so this request must wait for the first answer. It is sent
  // later although the popup is gone, and its refusal still reaches the player.
  EXPECT_FALSE(op.Take<Buddy_Add_Req>());
  EXPECT_TRUE(op.WaitFor<Buddy_Add_Req>());
  EXPECT_TRUE(CallsUntil("Your list of friends is full."));
}

TEST_F(HoldemRoom, TheOwnerWarnsInOneHandAndKicksInTheNext) {
  // One hand for the warning, one for the kick and one before them.
  for (int i = 0; i < 3; ++i) tables.Ask("win");
  ASSERT_TRUE(Sit({}, {.way = ROOM_REQUEST_TYPE_CREATEROOM, .seats = 5}));
  // A name that strangers see masked.
  op.Player("computer-0").account.nickName = "D-Haneul";
  ASSERT_TRUE(CallsDown());
  for (auto step : {"Warn", "Kick"}) {
    ASSERT_TRUE(WaitsForTurn());
    for (auto control : {"Profile of Haneul", step, "OK", "OK"}) PressAndWait(control);
    // Neither step removes him during the hand. After the warning he stays for the next one, and
    // after the kick he goes when the hand has ended.
    EXPECT_TRUE(Manager().FindPlayer("computer-0"));
    ASSERT_TRUE(CallsDown());
  }
  app.Run(1);
  EXPECT_FALSE(Manager().FindPlayer("computer-0"));
}

TEST_F(HoldemRoom, TheOwnerOfAFriendRoomInvitesFriends) {
  // The seats stay empty, so there is a place to invite someone to.
  tables.computers = 0;
  ASSERT_TRUE(Sit(
      {},
      {.way = ROOM_REQUEST_TYPE_CREATEROOM, .roomType = GAMEROOM_TYPE_GOLD_FRIEND, .seats = 5}));
  bool isJihoOnline = false;
  // Plays a list of 21 friends on two pages: 20 on the first, with Jiho on top, and one on the
  // second. Names are made from page and position, so the last is "Friend 1-1".
  op.On<Buddy_List_Bidirectional_Req>([&](practice::Session& client, const auto& request) {
    Buddy_List_Bidirectional_Ans page;
    const bool isFirst = request.page_number < 1;
    page.buddyList.resize(isFirst ? 20 : 1);
    for (int i = 0; Kavrin::Buddy_Info & buddy : page.buddyList)
      buddy.playerId = buddy.nickName = Format("Friend {0}-{1}", request.page_number, ++i);
    if (isFirst) {
      page.buddyList[0].playerId = page.buddyList[0].nickName = "Jiho";
      page.buddyList[0].state = isJihoOnline;
    } else if (isJihoOnline) {  // the friend on the second page is gone, which a server may tell so
      page.buddyList.clear();
      // The error stands for an empty page here, and the client must take it as the end of the
      // list and keep the first page.
      page.errorCode = static_cast<int>(Kavrin::ErrorCode::ErrorCode_NotFoundData);
    }
    client.Send(page);
  });
  op.On<Buddy_ConnectCheck_Req>([](practice::Session& client, const auto&) {
    client.SendLater(1, std::make_shared<Buddy_ConnectCheck_Ans>());  // he is offline
  });
  op.Answer(InviteFriendlyGame_Ans());
  app.Run(1);
  app.Press(TableRoot().Invite5PlayerArr[0]->GetComponent<engine::Button>());
  app.Run(1);
  PressAndWait("Invite");
  // All goes on while he is scrolled out of view.
  Ref<HoldemInvitePopup> panel = TableRoot().InvitePopup;
  // Rows exist only while they are in view, so at row 10 there is none for Jiho. Whatever happens
  // meanwhile must be kept outside the row and appear when it returns.
  auto scrollsTo = [&](int row) {
    panel->scrollView->SetTopPosition(row);
    app.Run(0.1);
    EXPECT_EQ(panel->TargetItem("Jiho") != nullptr, row == 0);
  };
  scrollsTo(10);
  // The invitation goes out only after the check of his connection, which takes 1 and is answered
  // while his row is out of view.
  auto invitation = op.WaitFor<InviteFriendlyGame_Req>(1);
  ASSERT_TRUE(invitation);
  // Without the right password the friend couldn't enter the room.
  EXPECT_EQ(invitation->roomPWD, Table()->setup.room.password);
  app.Run(30);
  scrollsTo(0);
  // The countdown ran on unseen during the 30 above, and isn't started again by the scrolling.
  EXPECT_TRUE(app.Shows("04 : 29")) << app.ScreenInWords();

  using enum Kavrin::ResponseOfInvite;
  // The first pair is written with its type so that the second can be given in braces alone.
  for (auto [status, words] : {std::pair(INVITE_ACCEPT, "arrived"), {INVITE_REJECT, "declined"}}) {
    scrollsTo(10);
    InviteFriendlyGame_Ntf reply;
    reply.targetPID = "Jiho";
    reply.status = status;
    op.lobby.Push(reply);
    app.Run(1);
    scrollsTo(0);
    EXPECT_TRUE(app.Shows(words)) << app.ScreenInWords();
  }

  // Looked for among the friends and not among the rows, so it is found although the second page
  // is out of view.
  EXPECT_TRUE(panel->IsExistBuddy("Friend 1-1"));
  isJihoOnline = true;
  // Reads the list anew. Jiho is now online, the old reply is forgotten, and the friend from the
  // vanished page must go too.
  panel->OnButtonRefresh();
  app.Run(1);
  EXPECT_FALSE(panel->IsExistBuddy("Friend 1-1"));
  EXPECT_FALSE(app.Shows("declined"));
  EXPECT_TRUE(IsShown(panel->TargetItem("Jiho")->ImgOnGreen));
  EXPECT_TRUE(app.Shows("Jiho"));
  panel->OnButtonClose();
  app.Run(1);
  EXPECT_FALSE(app.Shows("Jiho"));
}

// SOAK=2000 makes it a long one, and SEED=7 another.
TEST_F(HoldemRoom, SoakWithRandomPressesAndLostConnections) {
  const int hands = EnvironmentNumber("SOAK").value_or(25);
  // Back to the number of computers that the tables choose themselves.
  tables.computers.reset();
  ASSERT_TRUE(Sit());
  // The same dealer is held throughout, so his counts go on through lost connections and a change
  // of table is noticed below.
  auto dealer = Dealer();
  auto objects = [] { return TableRoot().object->GetComponentsInChildren<Component>(true).size(); };
  // The measure for growth, taken before the first chips have been made.
  const size_t atFirst = objects();
  std::mt19937 random(EnvironmentNumber("SEED").value_or(5));
  auto pressAtRandom = [&] {
    // Covered buttons too, but not those that lead away or need other services.
    auto buttons = TableRoot().object->GetComponentsInChildren<engine::Button>();
    Ref<engine::Button> button = buttons[random() % buttons.size()];
    const std::string& name = button->object->name;
    if (name != "Leave" && name != "RoomMoveBtn" && name != "BtnFriends" && name != "BtnBlock" &&
        name != "Screenshot" && name != "BtnForcedExit")
      button->Click();
    // Calls the button's handler directly, also when it is hidden or it isn't his turn. The
    // numbers run from 1 to 7.
    if (random() % 8 == 0) Button(TBET_BUTTONTYPE(1 + random() % 7))->OnClickBetButton();
  };

  while (dealer->handsPlayed < hands) {
    // Filled up before each hand, so that random all-ins can't end the test by leaving him broke.
    Me().account.coin = 100'000'000;
    const int played = dealer->handsPlayed;
    // Steps until the dealer has counted the hand. The limit turns one that never ends into a
    // failure that prints the screen.
    for (double end = Clock::Real() + 900; dealer->handsPlayed == played; app->Step(0.1)) {
      ASSERT_LT(Clock::Real(), end) << "hand " << played << " is stuck\n" << app.ScreenInWords();
      // Leaves the loop for the comparison below, which then fails because the dealer is no longer
      // his.
      if (!Table()) break;
      if (random() % 3 == 0) pressAtRandom();
      if (random() % 2500 == 0) ASSERT_TRUE(LosesNetworkAndComesBack());
    }
    ASSERT_EQ(Table(), dealer);
    // Coming back may have taken until the next hand.
    if (dealer->CurrentState() != THOLDEM_GAME_STATE_WAIT) continue;
    int64_t gains = 0;
    for (const auto& user : dealer->LastResult().resultUserChips) {
      gains += user.changeChips;
      if (auto seat = Manager().FindPlayer(user.playerId))
        ASSERT_EQ(seat->PlayerInfo->chips, user.chips) << "hand " << played;
    }
    // What some win the others have lost, so the changes of one hand cancel out.
    ASSERT_EQ(gains, 0);
  }
  // The dealer had no need to go on without a report from the client, in spite of the presses and
  // lost connections.
  EXPECT_EQ(dealer->missedReports, 0);
  // Only the chip pool grows, up to a full pot and nine full bets.
  EXPECT_LE(objects(), atFirst + 4 * (100 + 9 * 8));
}

}  // namespace
}  // namespace client
