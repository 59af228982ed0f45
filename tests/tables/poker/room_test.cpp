// The player's stay in a room of the three poker games.
#include "app/base/proc_script.h"
#include "app/data/room_request.h"
#include "environment.h"
#include "features/social/item_friends_side.h"
#include "practice/ledger.h"
#include "protocol/Kavrin/BanishCancel_Req.h"
#include "protocol/Kavrin/Lobby/InviteFriendlyGame_Req.h"
#include "protocol/Kavrin/Lobby/Lobby_QuickStart_Req.h"
#include "protocol/Kavrin/MovingRoom_Req.h"
#include "protocol/Kavrin/MyBanishVote_Req.h"
#include "protocol/Kavrin/OutRoom_Req.h"
#include "protocol/Kavrin/OverMoney_InGame_Ntf.h"
#include "protocol/Kavrin/StartBtnEnable_Ntf.h"
#include "protocol/Kavrin/UserOutRoom_Ntf.h"
#include "tables/base/game_network_handler.h"
#include "tables/base/game_queue_manager.h"
#include "tables/poker/poker_app.h"
#include "tables/poker/popups/popup_banish_vote.h"
#include "tables/popups/popup_mini_profile_card_game.h"

namespace client {
namespace {

TEST(PokerRoom, SeatsTurnSoThatThePlayersOwnIsFirst) {
  TestApp app;
  GameRoomInfo& room = GameRoomInfo::Instance();
  room.RoomInfo.ri.maxUserNum = 5;
  // The place is (seat - own + 5) % 5. With own seat 2, seat 0 goes to place 3 and seat 2 to place
  // 0. An own seat of -1 gives the same places as 4, the last seat.
  for (auto [mine, positions] :
       {std::pair{0, "01234"}, {2, "34012"}, {4, "12340"}, {-1, "12340"}}) {
    room.MySeatNum = mine;
    std::string found;
    for (int seat = 0; seat < 5; ++seat) found += std::to_string(room.TransSeatNumber(seat));
    EXPECT_EQ(found, positions) << "own seat " << mine;
  }
}

TEST(PokerRoom, LeavingIsReservedDuringTheHandAndHappensAtTheFold) {
  PokerApp run;
  ASSERT_TRUE(run.Enter(run.At(GAME_CODE_POKER)));
  ASSERT_TRUE(run.PlaysUntil([&] { return run.IsMyBet(); }));
  // On, off and on again: the odd number of rounds leaves the request standing, which the fold
  // below needs. A round's first press comes 1.1 seconds after the last one that counted but only
  // 0.9 after the ignored tap, so it would fail if ignored taps started the wait anew.
  for (bool isLeaving : {true, false, true}) {
    run.app.Press("Leave");
    run.app.Run(0.2);
    run.app.Press("Leave");  // a double tap counts once, and doesn't put off the next
    run.app.Run(0.9);
    EXPECT_EQ(run.app.Shows("leaving"), isLeaving);
  }
  run.app.Press("Fold");
  ASSERT_TRUE(run.app.Until([&] { return run.IsIn("Scene_Lobby"); }, 10));
  EXPECT_EQ(MyInfo::Instance().Coin(), run.Me().account.coin);
  // The room's data is a singleton that can still be read in the lobby, so it has to be emptied
  // when he leaves.
  EXPECT_EQ(run.Room().ReturnPlayerCount(), 0);
  run.app.Run(3);
  EXPECT_TRUE(run.app.Shows("rounds 1/")) << "the hand counts\n" << run.app.ScreenInWords();
}

TEST(PokerRoom, ANoticeIsAnswerEnoughToARequestToLeave) {
  PokerApp run;
  run.tables.computers = 0;
  ASSERT_TRUE(run.Enter(run.At(GAME_CODE_POKER)));
  // The operator leaves the request unanswered, so only the notices pushed below can end the
  // client's wait for an answer.
  run.op.Ignore<Kavrin::OutRoom_Req>();
  run.app.Press("Leave");
  for (bool isLeaving : {true, false}) {  // reserved, and taken back
    Kavrin::ExitSubscript_Ntf notice;
    notice.pid = run.Me().account.pid;
    notice.bExit = isLeaving;
    run.op.game.Push(notice);
  }
  // Long enough for the message about a silent server to appear if the client were still waiting.
  run.app.Run(16);
  EXPECT_FALSE(run.app.Shows("The server does not answer."));
}

TEST(PokerRoom, AMoveAcceptedJustBeforeTheHandEndsWithItsDeparture) {
  PokerApp run;
  ASSERT_TRUE(run.Enter(run.At(GAME_CODE_POKER)));
  ASSERT_TRUE(run.PlaysUntil([&] { return run.IsMyBet(); }));
  // The answer is pushed without a request, and its error code is left at the default, which the
  // client takes as a granted move. The hand is still on, so the player is only marked as leaving.
  run.op.game.Push(Kavrin::MovingRoom_Ans());
  run.app.Run(0.2);
  EXPECT_TRUE(run.app.Shows("leaving"));
  run.app.Press("Leave");  // takes it back
  // A press of Leave soon after another is ignored, so the next one has to wait until this time is
  // over.
  run.app.Run(1.1);
  EXPECT_FALSE(run.app.Shows("leaving"));
  // Leaving is now asked for on its own. The move was taken back with the first request, so the
  // fold has to lead to the lobby and not to another room.
  run.app.Press("Leave");
  run.app.Press("Fold");
  EXPECT_TRUE(run.app.Until([&] { return run.IsIn("Scene_Lobby"); }, 10));
}

TEST(PokerRoom, TheLossLimitIsMarkedAndThenEndsTheStay) {
  PokerApp run;
  run.tables.Ask("losslimit");
  ASSERT_TRUE(run.Enter(run.At(GAME_CODE_NEWPOKER)));
  // The mark has to come first, while the game goes on. Leave is not pressed anywhere in this
  // test, so it is the limit alone that brings him to the lobby after the result.
  EXPECT_TRUE(run.PlaysUntil([&] { return run.app.Shows("near the loss limit"); }));
  ASSERT_TRUE(run.PlaysToResult());
  EXPECT_TRUE(run.app.Until([&] { return run.IsIn("Scene_Lobby"); }, 20));
}

TEST(PokerRoom, ABalanceThatTheLobbyTellsDuringTheResultStays) {
  PokerApp run;
  ASSERT_TRUE(run.Enter(run.At(GAME_CODE_NEWPOKER)));
  ASSERT_TRUE(run.PlaysToResult());
  auto& account = run.Me().account;
  // The two currencies change by different amounts, so that an exchange of one for the other would
  // show in the comparison too.
  account.money += 1;
  account.coin += 2;
  run.app.Do("account bank");
  // The client is checked only after the result has gone from the screen, because closing it could
  // bring back the figures from before the lobby's message.
  ASSERT_TRUE(run.app.Until([&] { return !IsShown(run.View().ResultObj); }));
  run.app.Run(0.6);
  EXPECT_EQ(practice::BalanceDifferences(), "");
}

TEST(PokerRoom, ABankThatTheLobbyTellsBeforeTheResultShowsStays) {
  PokerApp run;
  ASSERT_TRUE(run.Enter(run.At(GAME_CODE_POKER)));
  ASSERT_TRUE(run.PlaysUntil([&] { return run.app.Shows("Fold"); }));
  run.app.Press("Fold");
  Ref<ProcScript> steps = run.View().object->GetComponent<ProcScript>();
  // A held step stops the queue of the table. The result's step then waits behind it, which gives
  // the test time to let the lobby's newer message overtake it.
  steps->AddHoldProc("Slow");
  ASSERT_TRUE(run.app.Until([&] { return steps->IsProcPending("Proc_GameOverResult_Ntf"); }, 120));
  run.app.Do("account bank");
  // Now the result is carried out, although its figures are older than those the lobby has told.
  // The queue has to be empty before the balances are compared.
  steps->DeleteProc("Slow");
  ASSERT_TRUE(run.app.Until([&] { return steps->EmptyProc(); }));
  EXPECT_EQ(practice::BalanceDifferences(), "");
}

TEST(PokerRoom, AnEarlierNoticeDoesNotUndoTheResult) {
  PokerApp run;
  ASSERT_TRUE(run.Enter(run.At(GAME_CODE_POKER)));
  ASSERT_TRUE(run.PlaysUntil([&] { return run.app.Shows("Fold"); }));
  run.app.Press("Fold");
  Ref<ProcScript> steps = run.View().object->GetComponent<ProcScript>();
  // The queue is held before the notice is sent, so that the notice and the result can both arrive
  // before the steps go on.
  steps->AddHoldProc("Slow");
  auto& account = run.Me().account;
  Kavrin::OverMoney_InGame_Ntf notice;
  notice.pid = account.pid;
  notice.money = account.money;
  notice.gold = account.coin;
  notice.goldBank = account.goldBank;
  run.op.game.Push(notice);
  run.app.Run(0.2);
  // The notice was filled in before this, so its bank is 1000 short of what the operator has by
  // the time of the result. If the notice had the last word, the comparison at the end would show
  // that difference.
  account.goldBank += 1000;
  ASSERT_TRUE(run.app.Until([&] { return steps->IsProcPending("Proc_GameOverResult_Ntf"); }, 120));
  steps->DeleteProc("Slow");
  ASSERT_TRUE(run.app.Until([&] { return steps->EmptyProc(); }));
  EXPECT_EQ(practice::BalanceDifferences(), "");
}

TEST(PokerRoom, AResultIsNotForWhoHasTakenTheSeatSince) {
  PokerApp run;
  run.tables.computers = 0;
  ASSERT_TRUE(run.Enter(run.At(GAME_CODE_POKER)));
  Kavrin::GameOverResult_Ntf notice;
  // The entry has the player's own seat but the pid of someone else. A client that went by the
  // seat alone would set his balances to 5.
  Kavrin::GameOverInfo& former = notice.result.Ui[0];
  former.pid = former.nickName = "Jiho";
  former.seatNum = run.Room().MySeatNum;
  former.money = former.gold = former.goldBank = 5;
  run.op.game.Push(notice);
  ASSERT_TRUE(run.app.Sees("Jiho", 5)) << "in the result's list";
  ASSERT_TRUE(run.app.Until([&] { return run.View()._procScript->EmptyProc(); }, 20));
  EXPECT_EQ(practice::BalanceDifferences(), "");
  // In a gold room the money shown at the seat is his coins, hence the comparison of two fields
  // with different names.
  EXPECT_EQ(run.Room().FindPlayerInfo(run.Me().account.pid)->Ui.money, run.Me().account.coin);
}

TEST(PokerRoom, AHandAskedForBeforeItsStartIsTheNext) {
  PokerApp run;
  ASSERT_TRUE(run.Enter(run.At(GAME_CODE_POKER)));
  // Start is on the screen, so the room is set up but the hand has not begun. The wish has to
  // reach this very hand and not the one after it.
  ASSERT_TRUE(run.app.Sees("Start", 60));
  run.tables.Ask("royal");
  ASSERT_TRUE(run.PlaysToResult());
  constexpr int kRoyalFlush = 13;
  // The highest code among all entries is taken, because the test doesn't care who was dealt the
  // hand. It is compared with "at least", since royal flushes have codes from 13 up to 16,
  // depending on the suit.
  EXPECT_GE(
      std::ranges::max(run.Dealer()->LastResult().Ui, {}, &Kavrin::GameOverInfo::nJokbo).nJokbo,
      kRoyalFlush);
}

TEST(PokerRoom, AProfileRemembersTheHandsOfOtherRooms) {
  PokerApp run;
  ASSERT_TRUE(run.Enter(run.At(GAME_CODE_POKER)));
  ASSERT_TRUE(run.FinishesHand());
  run.app.Press("Leave");
  ASSERT_TRUE(run.app.Until([&] { return run.IsIn("Scene_Lobby"); }, 60));
  // The second entry begins a new stay, so the hand just played belongs to the past and not to the
  // current room.
  ASSERT_TRUE(run.Enter(run.At(GAME_CODE_POKER)));
  ASSERT_TRUE(run.PlaysUntil([&] { return run.IsMyBet(); }));
  run.View().Show_PlayerPopupInfo(0);
  Ref<Popup_MiniProfileCardGame> profile;
  ASSERT_TRUE(run.app.Until(
      [&] {
        // The popup can be there before its information is, so the wait is for both.
        profile = World::Current().FindComponent<Popup_MiniProfileCardGame>();
        return profile && profile->GetBuddyinfo();
      },
      2));
  const auto& info = profile->GetBuddyinfo();
  // Wins and losses are added up because the test doesn't know how the first hand ended. One hand
  // in total and none in this room is the expected answer.
  EXPECT_EQ(std::pair(info->pokerWins + info->pokerLoses, info->currentWins + info->currentLoses),
            std::pair(1, 0));
  run.app.Press("Fold");  // the table stays usable beside it
}

TEST(PokerRoom, OnesOwnProfileMakesWayForTheChoiceOfCards) {
  PokerApp run;
  ASSERT_TRUE(run.Enter(run.At(GAME_CODE_POKER)));
  ASSERT_TRUE(run.app.Sees("Start", 60));
  run.View().Show_PlayerPopupInfo(0);
  ASSERT_TRUE(run.app.Sees("Screenshot", 2));
  // The profile is still open at this point. The choice of a card has to come up all the same and
  // take a press, without the test closing anything.
  run.View().Button_GameStart->Click();
  ASSERT_TRUE(run.app.Sees("Choose a card to discard", 30));
  run.app.Press("Card 1");
}

TEST(PokerRoom, MovesToAnotherRoom) {
  PokerApp run;
  ASSERT_TRUE(run.Enter(run.At(GAME_CODE_BADUKI)));
  const int64_t first = run.Room().RoomNum();
  Kavrin::MovingRoom_Ans refusal;
  refusal.errorCode = 5;
  // This prepared answer takes the place of the operator's own rule for the request until
  // FollowRule brings the rule back.
  run.op.Answer(refusal);
  run.app.Press("Move room");
  ASSERT_TRUE(run.Sees(run.Text("TEXT_GCTR_MOVINGROOM_ANS_E5")));
  Managers::Popup().CloseAllPopup();
  run.op.FollowRule<Kavrin::MovingRoom_Req>();
  run.app.Run(0.2);
  run.app.Press("Move room");
  ASSERT_TRUE(run.app.Until([&] {
    // A number of 0 would differ from the first one as well, so it is ruled out: data that is
    // merely empty between two rooms must not pass for an arrival.
    return run.IsAtTable() && run.Room().RoomNum() != first && run.Room().RoomNum() != 0;
  }));
  // Playing a hand shows that the new room really works, beyond having another number.
  EXPECT_TRUE(run.FinishesHand());
}

TEST(PokerRoom, ACreatedRoomForTwoHasABuyInAndTheMaxBet) {
  PokerApp run;
  run.tables.Ask("showdown");
  const int64_t before = MyInfo::Instance().Coin();
  ASSERT_TRUE(run.Enter({.gameCode = GAME_CODE_POKER,
                         .way = PokerApp::Way::ROOM_REQUEST_TYPE_CREATEROOM,
                         .roomType = PokerApp::RoomType::GAMEROOM_TYPE_GOLD_FRIEND,
                         .seats = 2,
                         .buyIn = 50'000}));
  EXPECT_FALSE(IsShown(run.View().Button_move));
  // The seat shows the stack he bought and not his whole balance.
  EXPECT_EQ(run.View().GetPlayerInfo(0)->Text_MyMoney->text, "50K");
  ASSERT_TRUE(run.PlaysUntil([&] { return run.IsMyBet(); }));
  run.app.Press("All in");  // the MAX bet takes the whole stack
  ASSERT_TRUE(run.FinishesHand());
  // Either of the two may win, so only the size of the change is checked and not its sign.
  EXPECT_EQ(std::abs(run.Me().account.coin - before), 50'000);
  run.app.Press("Leave");
  ASSERT_TRUE(run.app.Until([&] { return run.Room().ReturnPlayerCount() == 0; }));
  EXPECT_EQ(MyInfo::Instance().Coin(), run.Me().account.coin);
}

TEST(PokerRoom, MoneyThatComesBetweenHandsIsTakenBackToTheLobby) {
  PokerApp run;
  // Both rounds use the same client, so the second one starts with whatever balance the first has
  // left behind.
  for (const char* notice : {"insurance", "overmoney"}) {
    run.tables.Ask(notice);
    ASSERT_TRUE(run.Enter({.gameCode = GAME_CODE_POKER,
                           .way = PokerApp::Way::ROOM_REQUEST_TYPE_CREATEROOM,
                           .roomType = PokerApp::RoomType::GAMEROOM_TYPE_GOLD_FRIEND,
                           .seats = 2,
                           .buyIn = 50'000}));
    ASSERT_TRUE(run.FinishesHand());
    run.app.Run(1);
    // The notice may have brought up popups. They are closed before Leave is pressed, so that the
    // press meets the table.
    Managers::Popup().CloseAllPopup();
    run.app.Run(0.2);
    run.app.Press("Leave");
    ASSERT_TRUE(run.app.Until([&] { return run.IsIn("Scene_Lobby"); }, 60));
    EXPECT_EQ(MyInfo::Instance().Coin(), run.Me().account.coin) << notice;
  }
}

TEST(PokerRoom, ANewPlayerHasNoMarksOfTheOneBeforeHim) {
  PokerApp run;
  run.tables.computers = 1;
  ASSERT_TRUE(run.Enter(run.At(GAME_CODE_NEWPOKER)));
  // Every empty seat gets the marks, so it doesn't matter which of them the newcomer takes.
  // ExitReserve is called with the place on the screen, the other two with the seat number.
  for (int seat = 0; seat < 5; ++seat) {
    if (run.Room().IsInGame(seat)) continue;
    run.View().ExitReserve(run.Room().TransSeatNumber(seat), true);
    run.View().UpdatePlayerLossMoneyLimit(seat, true);
    run.View().PlayBetAnimation(seat, BETBUTTON_INDEX::BETBUTTON_DIE, {});
  }
  run.Dealer()->AddComputer();
  run.app.Run(0.2);
  // He himself, the computer from the start and the one just added. This makes sure that the
  // newcomer is seated before his marks are looked for.
  ASSERT_EQ(run.Room().ReturnPlayerCount(), 3);
  for (const char* mark : {"leaving", "near the loss limit", "Fold"})
    EXPECT_FALSE(run.app.Shows(mark)) << run.app.ScreenInWords();
}

TEST(PokerRoom, WhoFollowsAnInvitationToAFullRoomGetsToTheLobby) {
  PokerApp run;
  ASSERT_TRUE(run.Enter(run.At(GAME_CODE_POKER)));
  Kavrin::InvitationCard invitation;
  invitation.gameCode = GAME_CODE_POKER;
  invitation.roomType = PokerApp::RoomType::GAMEROOM_TYPE_GOLD_FRIEND;
  invitation.roomPWD = 1234;
  // Stored as if he had already accepted it. When he leaves, the client finds it here and asks for
  // that room.
  Managers::Data().GameRoom().AcceptinvitationInfo = invitation;
  // The refusal is prepared only after he has entered, because entering a room sends the same kind
  // of request and would be refused too.
  Kavrin::Lobby::Lobby_QuickStart_Ans full;
  full.errorCode = 4;
  run.op.Answer(full);
  run.app.Press("Leave");
  ASSERT_TRUE(run.op.WaitFor<Kavrin::Lobby::Lobby_QuickStart_Req>(30));
  run.app.Run(1);
  EXPECT_TRUE(run.app.TookError("LobbyEnterGameCanceledException"));
  Managers::Popup().CloseAllPopup();
  EXPECT_TRUE(run.app.Until([&] { return run.IsIn("Scene_Lobby"); }, 20));
}

TEST(PokerRoom, AnAcceptedInvitationTakesThePlaceOfAGrantedMove) {
  PokerApp run;
  run.tables.Ask("invitation");
  ASSERT_TRUE(run.Enter(run.At(GAME_CODE_POKER)));
  // A move is stored first, as if the operator had granted it. The invitation accepted later has
  // to win over it.
  Managers::Data().GameRoom().AcceptMoveRoomInfo =
      MoveRoomData{.IsMoveRoom = true,
                   .GameCode = GAME_CODE_POKER,
                   .ChannelCode = 1,
                   .RequestType = Kavrin::ROOM_REQUEST_TYPE::ROOM_REQUEST_TYPE_QUICKSTART};
  ASSERT_TRUE(run.PlaysUntil([&] { return run.app.Shows("Accept"); }));
  run.app.Run(0.6);
  // Left unanswered, the request for the new room stays the last thing that happens. The requests
  // recorded so far are then taken out, or WaitFor below would find the one from his entry.
  run.op.Ignore<Kavrin::Lobby::Lobby_QuickStart_Req>();
  while (run.op.Take<Kavrin::Lobby::Lobby_QuickStart_Req>()) continue;  // that of his entry
  run.app.Press("Accept");
  run.app.Run(0.2);
  // He may change his mind as long as the hand is on. The result ends that, and the button has to
  // go while he is still at the table.
  EXPECT_TRUE(run.app.Shows("Stay here"));
  ASSERT_TRUE(run.PlaysToResult());
  EXPECT_FALSE(run.app.Shows("Stay here")) << "it would now send him to the lobby";
  // Coming back builds the table's display again from what the client has kept: he is still
  // leaving, and the choice to stay must not return with it.
  ASSERT_TRUE(run.LosesNetworkAndComesBack(1));
  run.app.Run(0.2);
  EXPECT_TRUE(run.app.Shows("leaving"));
  EXPECT_FALSE(run.app.Shows("Stay here"));
  auto request = run.op.WaitFor<Kavrin::Lobby::Lobby_QuickStart_Req>(90);
  ASSERT_TRUE(request);
  // The stored move asks for a quick start and the invitation for a certain room, so the type of
  // the request tells which of the two was followed.
  EXPECT_EQ(request->requestType, Kavrin::ROOM_REQUEST_TYPE::ROOM_REQUEST_TYPE_ENTERROOM);
}

TEST(PokerRoom, WhoHasFoldedAndAcceptsAnInvitationCannotStay) {
  PokerApp run;
  run.tables.Ask("invitation");
  ASSERT_TRUE(run.Enter(run.At(GAME_CODE_POKER)));
  ASSERT_TRUE(run.PlaysUntil([&] { return run.IsMyBet(); }));
  run.app.Press("Fold");
  ASSERT_TRUE(run.PlaysToResult());
  run.app.Press("Accept");
  run.app.Run(0.2);
  // He has to be at the result still. Without this check the button could be missing merely
  // because he has left the table.
  ASSERT_TRUE(IsShown(run.View().ResultObj));
  EXPECT_FALSE(run.app.Shows("Stay here")) << "it would send him to the lobby";
}

TEST(PokerRoom, AnAcceptedInvitationCanBeWithdrawnAfterALostNetwork) {
  PokerApp run;
  run.tables.Ask("invitation");
  ASSERT_TRUE(run.Enter(run.At(GAME_CODE_POKER)));
  ASSERT_TRUE(run.PlaysUntil([&] { return run.app.Shows("Accept"); }));
  run.app.Run(0.6);
  run.app.Press("Accept");
  run.app.Run(0.6);
  // The hand is still on when the connection returns, unlike in the test of the granted move, so
  // here the choice to stay has to survive.
  ASSERT_TRUE(run.LosesNetworkAndComesBack(1));
  run.app.Run(0.2);
  EXPECT_TRUE(run.app.Shows("leaving"));
  run.app.Press("Stay here");
  run.app.Run(0.2);
  EXPECT_FALSE(run.app.Shows("leaving"));
  // Taking it back has to clear the stored invitation as well. If it stayed, the next departure
  // would lead to that room instead of the lobby.
  EXPECT_FALSE(Managers::Data().GameRoom().AcceptinvitationInfo);
}

TEST(PokerRoom, AFriendRoomInvitesAndShowsProfilesUntilTheirPlayerLeaves) {
  PokerApp run;
  run.tables.computers = 0;
  ASSERT_TRUE(run.Enter({.gameCode = GAME_CODE_BADUKI,
                         .way = PokerApp::Way::ROOM_REQUEST_TYPE_CREATEROOM,
                         .roomType = PokerApp::RoomType::GAMEROOM_TYPE_GOLD_FRIEND,
                         .seats = 2,
                         .buyIn = 50'000}));
  EXPECT_TRUE(run.app.Shows(Format("NO.{0}", run.Table()->setup.room.password)));
  run.View().OnButtonInviteFriends();
  run.app.Run(2);
  auto row = run.View().Friends_side->GetComponentInChildren<item_friendsSide>();
  ASSERT_TRUE(row);
  // The row has a button for each state, and this is the one for a friend who can be invited.
  // After the click the row has to show its running time instead.
  PartOf<Button>(row->Button_State[item_friendsSide::CanInvite])->Click();
  auto invitation = run.op.WaitFor<Kavrin::Lobby::InviteFriendlyGame_Req>(2);
  ASSERT_TRUE(invitation);
  EXPECT_EQ(invitation->roomNum, run.Room().RoomNum());
  EXPECT_TRUE(run.app.Until([&] { return row->Text_TimeProgress->IsActive(); }, 1));
  // Back closes the list at the side first and leaves him in the room, as the rest of the test
  // needs.
  run.app.Back();
  run.app.Run(1);
  EXPECT_FALSE(IsShown(run.View().Friends_side));

  // The room stays empty up to here so that the invitation can be tried alone. Now the second seat
  // may be filled.
  run.tables.computers = 1;
  ASSERT_TRUE(run.app.Sees("Profile of Haneul", 2));
  run.app.Press("Profile of Haneul");
  ASSERT_TRUE(run.app.Sees("Add friend", 2));
  // The player whose profile is open is sent away by the dealer. The popup has to close without a
  // press, as there is nobody left for it to act on.
  run.Dealer()->SendAway(*run.Dealer()->At(1), practice::Table::kAsked);
  EXPECT_TRUE(run.app.Until([&] { return !run.app.Shows("Add friend"); }, 2));
}

TEST(PokerRoom, EmoticonsRoomInformationAndNotices) {
  PokerApp run;
  run.tables.Ask("fullhouse");
  ASSERT_TRUE(run.Enter(run.At(GAME_CODE_POKER)));
  run.app.Press("Emoticon");
  run.app.Press("Hurry");
  run.app.Run(0.2);
  EXPECT_TRUE(run.app.Shows("says hurry"));
  run.app.Press("Emoticon");
  // "Sorry" is another choice of the same list, so its absence shows that the second press didn't
  // open the list.
  EXPECT_FALSE(run.app.Shows("Sorry"));  // not so soon again
  run.app.Run(2.2);
  EXPECT_FALSE(run.app.Shows("says hurry"));

  // A notice is there after 1.1 seconds and gone after 2.4. The second round shows that the line
  // can be used again once it has hidden itself.
  for (const char* notice : {"Back at noon", "Back at one"}) {
    run.View().ShowTopNotice(notice, 0.1f);
    run.app.Run(1.1);
    EXPECT_TRUE(run.app.Shows(notice));
    run.app.Run(1.3);
    EXPECT_FALSE(run.app.Shows(notice));
  }

  ASSERT_TRUE(run.FinishesHand());
  run.app.Press("Room info");
  EXPECT_TRUE(run.app.Shows("Bets from the 4th card/1K chips") && run.app.Shows("Full house"))
      << run.app.ScreenInWords();
  // Back has to close only the information. A second effect, such as leaving the table, would show
  // in the last check.
  run.app.Back();
  EXPECT_FALSE(IsShown(run.View().Box_RoomInfo));
  EXPECT_TRUE(run.IsAtTable());
}

TEST(PokerRoom, APlayerIsWarnedFirstAndThenSentAway) {
  PokerApp run;
  run.tables.computers = 0;  // so that the room is his
  ASSERT_TRUE(run.Enter(run.At(GAME_CODE_BADUKI)));
  run.tables.computers = 2;
  ASSERT_TRUE(run.app.Until([&] { return run.Room().ReturnPlayerCount() == 3; }, 5));
  // Goes through the whole exchange: the question, OK, the outcome, OK. A failed ASSERT in here
  // ends the lambda and not the test.
  auto kick = [&](std::string_view question, std::string_view outcome) {
    run.View().ShowBanishWindow(1);
    for (std::string_view text : {question, outcome}) {
      ASSERT_TRUE(run.app.Sees(text, 2));
      run.app.Press("OK");
    }
  };
  kick("Warn Haneul?", "Haneul has been warned.");
  run.View().ShowBanishWindow(1);  // in the same hand, this takes the warning back
  EXPECT_TRUE(run.op.WaitFor<Kavrin::BanishCancel_Req>(1));
  run.app.Run(0.2);
  kick("Warn Haneul?", "Haneul has been warned.");
  // The warning can be taken back only within its hand. Once that is over, the same window asks
  // whether to send the player away.
  ASSERT_TRUE(run.FinishesHand());
  ASSERT_TRUE(run.PlaysUntil([&] { return run.IsMyBet(); }));
  run.app.Press("Record of Haneul");
  run.app.Run(0.2);
  EXPECT_TRUE(run.app.Shows("1 hands:")) << run.app.ScreenInWords();
  run.app.Press("Kick");
  EXPECT_TRUE(run.app.Sees("Send Haneul away?", 2));
  // The question from the record's button was only to be seen. It is closed unanswered, because
  // kick opens its own.
  Managers::Popup().CloseAllPopup();
  kick("Send Haneul away?", "Haneul has to leave after this hand.");
  // Sending away takes effect after the hand, so he is looked for only when it has ended and a
  // moment has passed.
  ASSERT_TRUE(run.FinishesHand());
  run.app.Run(0.3);
  EXPECT_FALSE(run.app.Shows("Haneul"));
}

TEST(PokerRoom, AVoteNeedsFourPlayersAndDisagreesByItself) {
  PokerApp run;
  ASSERT_TRUE(run.Enter(run.At(GAME_CODE_POKER)));
  // Only three are at the table now, so the vote is refused with a text. The computer added below
  // is the fourth.
  run.View().Show_BanishVoteWindow(0, 5);
  EXPECT_TRUE(run.Sees(run.Text("TEXT_GCTR_BANISHVOTE_E"), 1));
  Managers::Popup().CloseAllPopup();
  const std::string pid = run.Dealer()->AddComputer()->Id();
  run.app.Run(0.2);
  run.View().Show_BanishVoteWindow(pid, BANISHVOTE_TYPE::Type_Vote, "", 30);
  // Nobody presses anything. The client must not vote within 4.8 seconds and must have done so a
  // second later, with 0 for agree, so silence counts as a no.
  EXPECT_FALSE(run.op.WaitFor<Kavrin::MyBanishVote_Req>(4.8));
  auto vote = run.op.WaitFor<Kavrin::MyBanishVote_Req>(1);
  ASSERT_TRUE(vote);
  EXPECT_EQ(std::pair(vote->seatNum, vote->agree), std::pair(3, 0));
}

TEST(PokerRoom, ParkedMessagesAreReplayedOneAFrame) {
  PokerApp run;
  ASSERT_TRUE(run.Enter(run.At(GAME_CODE_POKER)));
  run.app.Run(0.2);
  GameQueueManager& parked = Managers::GameQueue();
  parked.Add(std::make_shared<Kavrin::UserOutRoom_Ntf>());  // of a kind that is never replayed
  // While the table is loading, messages that arrive are parked instead of carried out.
  run.View().bLoading = true;
  for (int seat : {0, 1}) {
    auto notice = std::make_shared<Kavrin::StartBtnEnable_Ntf>();
    notice->seatNum = seat;
    // The same object is raised twice but may be parked only once. If both stayed, the second
    // frame would replay seat 0 again and the check for seat 1 would fail.
    for (int twice = 0; twice < 2; ++twice)
      NetworkBroadcaster::On<Kavrin::StartBtnEnable_Ntf>().Raise(notice);
  }
  run.View().bLoading = false;
  // The order of arrival is kept, with one message a frame: seat 0 after the first step and seat 1
  // after the second.
  for (int seat : {0, 1}) {
    run.app.Step();
    EXPECT_EQ(run.Room().gameStartSeatNum, seat);
  }
  // Just the message added by hand is left. It came first, so it also shows that a message nobody
  // replays doesn't block those behind it.
  EXPECT_EQ(parked.GetList().size(), 1u);
}

// Random presses, players who come and go, and lost connections. SOAK=2000 plays that many hands,
// and SEED=7 others.
class PokerSoak : public testing::TestWithParam<int> {};
INSTANTIATE_TEST_SUITE_P(Games, PokerSoak,
                         testing::Values(GAME_CODE_POKER, GAME_CODE_NEWPOKER, GAME_CODE_BADUKI));

// Clicks one button of the table at random, and now and then also sends a bet directly or closes
// the popups. All choices come from the generator passed in, so the same seed draws the same
// numbers.
void PressAnything(PokerApp& run, std::mt19937& random) {
  CardTableController& view = run.View();
  const auto buttons = view.object->GetComponentsInChildren<Button>();
  const Ref<Button> button = buttons[random() % buttons.size()];
  // Leaving and moving are spared, because the loop of the soak test needs him to stay in this
  // room.
  if (button->object != view.Button_out && button->object != view.Button_move) button->Click();
  if (random() % 20 == 0)  // whether or not it is his turn, and whether or not there is such a bet
    run.Room().UserBetting(BETBUTTON_INDEX(random() % 12), BETBUTTON_STATE{1}, 1, 1);
  if (random() % 50 == 0) Managers::Popup().CloseAllPopup();
}

TEST_P(PokerSoak, KeepsItsBalanceAndDoesNotGrow) {
  const int hands = EnvironmentNumber("SOAK").value_or(6);
  PokerApp run;
  // With no fixed number, computers are free to come and go during the test.
  run.tables.computers.reset();
  ASSERT_TRUE(run.Enter(run.At(GetParam())));
  const auto dealer = run.Dealer();
  std::mt19937 random(EnvironmentNumber("SEED").value_or(5));
  // Starts at the largest value, so that the first count replaces it.
  size_t fewestObjects = SIZE_MAX;
  for (int hand = 0; hand < hands; ++hand) {
    // An all-in never sends him to the lobby.
    for (const auto& guest : dealer->Guests())
      if (guest->IsComputer())
        dealer->Chips(*guest) = std::min(dealer->Chips(*guest), 100 * dealer->setup.channel.stake);
    // He gets 1000 stakes for each hand while a computer keeps at most 100, so even a loss to four
    // of them leaves him more than half.
    run.Me().account.coin = run.Me().account.money = 1000 * dealer->setup.channel.stake;
    if (hand % 5 == 2) {
      // The condition is never true, so this plays for 0 to 29 seconds and the connection breaks
      // at any point of a hand. With the usual six hands, only hand 2 gets this.
      run.PlaysUntil([] { return false; }, static_cast<double>(random() % 30));
      ASSERT_TRUE(run.LosesNetworkAndComesBack(1 + static_cast<double>(random() % 8))) << hand;
    }
    ASSERT_TRUE(run.PlaysHands(1,
                               [&] {
                                 // Both are rare on purpose: between them many turns pass without
                                 // a move, so that running out of time is tried as well.
                                 if (random() % 20 == 0) PressAnything(run, random);
                                 if (random() % 60 == 0) run.PlayAlong();
                               }))
        << "hand " << hand << "\n"
        << run.app.ScreenInWords();
    // The steps of the result also change the balance, so the queue has to run empty before the
    // figures are compared.
    ASSERT_TRUE(run.app.Until([&] { return run.View()._procScript->EmptyProc(); }, 0.4)) << hand;
    // Hands with a lost connection are left out of this comparison.
    if (hand % 5 != 2) ASSERT_EQ(run.Balance(), run.OperatorsBalance()) << hand;
    fewestObjects = std::min(fewestObjects, World::Current().ObjectCount());
    // Measured against the lowest count so far and not the first, so that a full table at the
    // start doesn't hide a slow growth. If the lowest was 3000, the test fails at 4000.
    ASSERT_LT(World::Current().ObjectCount(), fewestObjects + 1000) << hand;
    // Emptied after each hand, so that the log doesn't pile up over a run of thousands.
    run.log.clear();
  }
}

}  // namespace
}  // namespace client
