// Hands of the three games against the practice operator.
#include <gmock/gmock.h>

#include "app/data/settings_datas.h"
#include "protocol/Kavrin/BDCardExchangeEnd_Req.h"
#include "protocol/Kavrin/BDCardExchangeStart_Ntf.h"
#include "protocol/Kavrin/BDCardExchange_Ans.h"
#include "protocol/Kavrin/BDCardExchange_Ntf.h"
#include "protocol/Kavrin/BDCardExchange_Req.h"
#include "protocol/Kavrin/BettingTurn_Ntf.h"
#include "protocol/Kavrin/ChangeRoomMaster_Ntf.h"
#include "protocol/Kavrin/DistCard_Ntf.h"
#include "protocol/Kavrin/GameOverResult_Ntf.h"
#include "protocol/Kavrin/ImageChat_Req.h"
#include "protocol/Kavrin/SelectCard_Ntf.h"
#include "protocol/Kavrin/SelectCard_Req.h"
#include "protocol/Kavrin/UserBetting_Ans.h"
#include "protocol/Kavrin/UserBetting_Ntf.h"
#include "startup/network_reachability_controller.h"
#include "tables/base/table_common.h"
#include "tables/poker/cards/card_face.h"
#include "tables/poker/poker_app.h"

namespace client {
namespace {

using enum BETBUTTON_INDEX;

// Each test gets a fresh app and runs once per game code, so nothing carries over from one game to
// the next. A test may change its entry before it enters.
class EachPoker : public testing::TestWithParam<int> {
 protected:
  PokerApp run;
  PokerApp::Entry entry = PokerApp::At(GetParam());
};
INSTANTIATE_TEST_SUITE_P(Games, EachPoker,
                         testing::Values(GAME_CODE_POKER, GAME_CODE_NEWPOKER, GAME_CODE_BADUKI));

TEST_P(EachPoker, ShowsTheOperatorsCardsAndEndsWithHisBalance) {
  // Situations are queued, one for each coming hand, so this one has to be asked for before
  // entering starts the first hand.
  run.tables.Ask("showdown");
  ASSERT_TRUE(run.Enter(entry));
  const int seat = run.Room().MySeatNum;
  int turns = 0;
  ASSERT_TRUE(run.PlaysUntil([&] {
    // The condition counts as it looks, so the total is right only because a turn is played before
    // the condition is tried again.
    if (run.IsMyBet()) {
      ++turns;
      // The table may sort the player's cards differently from the operator, so only the set of
      // cards is compared.
      EXPECT_TRUE(std::ranges::is_permutation(run.CardsAt(seat), run.MyHand()->cards));
      EXPECT_TRUE(run.app.Shows("to act"));
    }
    return IsShown(run.View().ResultObj);
  }));
  EXPECT_EQ(turns, GetParam() == GAME_CODE_NEWPOKER ? 3 : 4);
  // At the result the opponents' cards are open too, and here their order counts. Entries without
  // a pid have no player and are skipped.
  for (const Kavrin::GameOverInfo& player : run.Dealer()->LastResult().Ui)
    if (!player.pid.empty()) EXPECT_EQ(run.CardsAt(player.seatNum), player.nCard);
  ASSERT_TRUE(run.FinishesHand());
  // Compared after the hand is finished, when the winnings have been booked on both sides.
  EXPECT_EQ(run.Balance(), run.OperatorsBalance());
  EXPECT_EQ(run.Dealer()->missedReports, 0);
  run.app.Run(0.2);
  EXPECT_TRUE(run.CardsAt(seat).empty());
}

TEST_P(EachPoker, AMessageInHisTurnHidesNeitherHisCardsNorTheClock) {
  ASSERT_TRUE(run.Enter(entry));
  ASSERT_TRUE(run.PlaysUntil([&] { return run.IsMyBet(); }));
  Managers::Popup().CreateBasicMsgPopup("Warning", "You are over the limit.");
  ASSERT_TRUE(run.Sees("You are over the limit.", 1));
  const std::string screen = run.app.ScreenInWords();
  // What follows "(behind)" is the screen under the message. If the mark is missing, find returns
  // npos, which substr would answer with an exception; cut down to the size it gives an empty
  // text, and the expectations below fail with the screen printed.
  const std::string table = screen.substr(std::min(screen.find("(behind)"), screen.size()));
  // At least two cards must stand between the brackets on the player's own line.
  EXPECT_THAT(table, testing::ContainsRegex("\\(you\\): .*\\[.+ .+\\]")) << screen;
  EXPECT_THAT(table, testing::HasSubstr("to act, 5 s left")) << screen;
}

TEST_P(EachPoker, ALostNetworkLeadsBackIntoTheHand) {
  run.tables.Ask("showdown");
  ASSERT_TRUE(run.Enter(entry));
  // While a step is running.
  ASSERT_TRUE(run.PlaysUntil(
      [&] { return run.View()._procScript->CurrentProcName() == "Proc_UserBetting_Ntf"; }));
  // The state is reset in the middle of a step, so the step that was running must not block the
  // queue after the return.
  Managers::NetworkReachability().OnNetworkReachability_ResetGameState.Raise();
  ASSERT_TRUE(run.LosesNetworkAndComesBack(1));
  ASSERT_TRUE(run.PlaysUntil([&] { return run.IsMyBet(); }, 30));
  // No hand has been completed meanwhile, so the turn he gets belongs to the hand he was cut off
  // from.
  EXPECT_EQ(run.Dealer()->handsPlayed, 0);
  EXPECT_TRUE(std::ranges::is_permutation(run.CardsAt(run.Room().MySeatNum), run.MyHand()->cards));
  ASSERT_TRUE(run.PlaysToResult());
  // The cards dealt before the break and those dealt after it must add up to the operator's hands.
  for (const Kavrin::GameOverInfo& player : run.Dealer()->LastResult().Ui)
    if (!player.pid.empty()) EXPECT_EQ(run.CardsAt(player.seatNum), player.nCard);
  ASSERT_TRUE(run.FinishesHand());
  EXPECT_EQ(run.Balance(), run.OperatorsBalance());
}

TEST_P(EachPoker, AWatcherFollowsAHandInAListedRoom) {
  entry.way = PokerApp::Way::ROOM_REQUEST_TYPE_ENTER_OBSERVER;
  // A watcher needs a room that exists already, so one with two players is opened first and
  // entered by its number.
  entry.rid =
      run.house
          .Open({.gameCode = GetParam(),
                 .channel = entry.roomType == PokerApp::RoomType::GAMEROOM_TYPE_GOLD ? 102 : 3,
                 .type = entry.roomType,
                 .players = 2})
          .rid;
  run.tables.Ask("showdown");
  ASSERT_TRUE(run.Enter(entry));
  const int64_t before = run.Balance();
  ASSERT_TRUE(run.app.Until(
      [&] {
        // Checked at every look at the table, not just at the end: a watcher is at no moment
        // offered the start button or a bet.
        EXPECT_FALSE(run.View().Button_GameStart->IsActive() || run.IsMyBet());
        return IsShown(run.View().ResultObj);
      },
      120));
  EXPECT_TRUE(run.app.Shows("watching"));
  EXPECT_EQ(run.CardsAt(0), run.Dealer()->LastResult().Ui[0].nCard);
  EXPECT_TRUE(run.PlaysHands(1));
  // The hands he watched must not have moved his own money.
  EXPECT_EQ(run.Balance(), before);
}

// Two idle hands, a sign of life, then three more idle ones: the count starts again at the
// message, so he leaves after the fifth hand and not after the third.
TEST_P(EachPoker, WhoHasGoneAwayLeavesAfterThreeHands) {
  for (int hand = 0; hand < 5; ++hand) run.tables.Ask("showdown");
  ASSERT_TRUE(run.Enter(entry));
  // Kept from before he leaves, because its hand count is read when he is back in the lobby.
  const auto table = run.Dealer();
  ASSERT_TRUE(run.PlaysHands(2));
  SendToGame(Kavrin::ImageChat_Req());  // he is still there
  ASSERT_TRUE(run.PlaysHands(2));
  EXPECT_TRUE(run.app.Until([&] { return run.IsIn("Scene_Lobby"); }, 100));
  EXPECT_EQ(table->handsPlayed, 5);
  EXPECT_TRUE(run.Sees(run.Text("TEXT_NOTICE_CODE_BANISHED"), 10)) << run.app.ScreenInWords();
}

TEST_P(EachPoker, EverySituationPlaysToItsEnd) {
  run.tables.computers = 1;
  ASSERT_TRUE(run.Enter(entry));
  // The hand that began on entering was not asked for. It is finished first, so that the
  // situations below start with a hand of their own.
  ASSERT_TRUE(run.FinishesHand());
  // These take the player away from the table, and the loop needs him seated for the next
  // situation.
  const std::set<std::string> endTheStay{"losslimit", "restriction", "maintenance"};
  for (const practice::Situation& situation : run.tables.games.at(GetParam()).situations) {
    if (endTheStay.contains(situation.name)) continue;
    run.tables.Ask(situation.name);
    ASSERT_TRUE(run.FinishesHand()) << situation.name;
    run.app.Run(0.2);
    EXPECT_EQ(run.Balance(), run.OperatorsBalance()) << situation.name;
    // A message left open by one situation would still cover the table in the next.
    Managers::Popup().CloseAllPopup();
  }
}

// Wrong seats, cards, buttons and amounts may be shown in any way, but no step may hang or crash:
// the queue has to run empty afterwards.
TEST_P(EachPoker, NumbersOutOfRangeLeaveTheQueueRunning) {
  ASSERT_TRUE(run.Enter(entry));
  for (int wild : {-7, 5, 53, 100, INT32_MAX, INT32_MIN}) {
    Kavrin::DistCard_Ntf deal;
    deal.round = 4, deal.boss = deal.nJokbo = wild;
    deal.distUserList.resize(2);
    // The wild number goes to the seat of one entry and to the card of the other, so that a bad
    // seat does not hide what a bad card would do.
    deal.distUserList[0].seatNum = deal.distUserList[1].card = deal.distUserList[1].joker = wild;
    Kavrin::BettingTurn_Ntf turn;
    turn.turn.seatNum = wild;
    turn.turn.betInfoList.emplace_back().seatNum = run.Room().MySeatNum;
    Kavrin::UserBetting_Ntf bet;
    bet.bet.seatNum = bet.bet.btn = bet.bet.buttonType = wild;
    // The amounts take the 64-bit limits, where adding or negating would overflow.
    bet.bet.nowBat = bet.bet.totBat = wild < 0 ? INT64_MIN : INT64_MAX;
    Kavrin::SelectCard_Ntf selection;
    selection.seatNum = run.Room().MySeatNum;
    selection.dropCard = selection.selCard = wild;
    Kavrin::BDCardExchangeStart_Ntf draw;
    draw.currType = draw.nextChangerPNum = wild;
    Kavrin::BDCardExchange_Ntf exchange;
    exchange.changedNum = wild;
    Kavrin::GameOverResult_Ntf over;
    over.result.nWinnerSeatNum = {wild};
    over.result.Ui[0].pid = "stranger";
    over.result.Ui[0].seatNum = over.result.Ui[0].nJokbo = wild;
    over.result.Ui[0].nCard = {wild};
    // Seven notices for each of six numbers, 42 in all, are pushed without running the app between
    // them, so they also pile up behind the hand in progress.
    for (const IRuxMsg* notice : std::initializer_list<const IRuxMsg*>{
             &deal, &turn, &bet, &selection, &draw, &exchange, &over})
      run.op.game.Push(*notice);
  }
  // The notices need time to arrive; a queue looked at straight away could be empty because
  // nothing had reached it.
  run.app.Run(1);
  EXPECT_TRUE(run.app.Until([&] { return run.View()._procScript->EmptyProc(); }, 120));
}

// --- betting ------------------------------------------------------------------------------------

TEST(PokerBetting, ATurnLeftAloneFoldsOnceAndTheHandCanBeLookedAt) {
  PokerApp run;
  run.tables.Ask("showdown");
  ASSERT_TRUE(run.Enter(run.At(GAME_CODE_POKER)));
  ASSERT_TRUE(run.PlaysUntil([&] { return run.IsMyBet(); }));
  // Copied before the fold, since the table covers the cards afterwards.
  const std::vector<int> cards = run.MyHand()->cards;
  // The clock allows 5 seconds: nothing is sent after 4.8, and the fold has gone out by 5.3.
  run.app.Run(4.8);
  EXPECT_FALSE(run.op.Take<Kavrin::UserBetting_Req>());
  run.app.Run(0.5);
  auto fold = run.op.Take<Kavrin::UserBetting_Req>();
  ASSERT_TRUE(fold);
  // Button 8 with code 1000 is how a fold is written in the request.
  EXPECT_EQ(std::pair(fold->betInfo.btn, fold->betInfo.buttonType), std::pair(8, 1000));

  const int seat = run.Room().MySeatNum;
  // 52 stands for a covered card, so the four cards are there but face down, even for their owner.
  EXPECT_EQ(run.CardsAt(seat), std::vector(4, 52));
  run.app.Press("Look at your cards");
  EXPECT_EQ(run.CardsAt(seat), cards);
  // The look lasts about three seconds, then the cards are covered again without another press.
  run.app.Run(3.2);
  EXPECT_EQ(run.CardsAt(seat), std::vector(4, 52));
  EXPECT_TRUE(run.PlaysHands(1));
  // Take has removed the first fold, so a request found here would be a second one from the same
  // clock.
  EXPECT_FALSE(run.op.Take<Kavrin::UserBetting_Req>());
}

TEST(PokerBetting, ABetStopsTheTimerAndARefusedOneCanBeMadeAgain) {
  PokerApp run;
  run.tables.Ask("showdown");
  ASSERT_TRUE(run.Enter(run.At(GAME_CODE_POKER)));
  ASSERT_TRUE(run.PlaysUntil([&] { return run.IsMyBet(); }));
  // The operator leaves the bet unanswered, which holds the table between sending and the answer.
  run.op.Ignore<Kavrin::UserBetting_Req>();
  // Half a second is left on the clock. The second that runs after the bet takes it past the
  // limit, so a timer still going would send a fold.
  run.app.Run(4.5);
  run.app.Press(run.BetButton(BETBUTTON_HALF));
  EXPECT_TRUE(run.op.WaitFor<Kavrin::UserBetting_Req>(0.2));
  run.app.Run(1);
  EXPECT_FALSE(run.op.Take<Kavrin::UserBetting_Req>());
  // While the answer is awaited, no second bet can be made.
  EXPECT_FALSE(run.IsMyBet());

  Kavrin::UserBetting_Ans refusal;
  refusal.errorCode = 1;
  run.op.game.Push(refusal);
  run.app.Run(0.2);
  EXPECT_TRUE(run.app.Shows("Something went wrong. (1)"));
  // The operator answers again from here on, so the repeated bet counts. The single raise checked
  // below shows that the refused one did not.
  run.op.FollowRule<Kavrin::UserBetting_Req>();
  run.app.Press(run.BetButton(BETBUTTON_HALF));
  run.app.Run(0.2);
  EXPECT_EQ(run.MyHand()->raises, 1);
  run.op.game.Push(refusal);  // too late to mean anything
  run.app.Run(0.2);
  // A refusal that comes after the bet was accepted must not give the turn back.
  EXPECT_FALSE(run.IsMyBet());
  EXPECT_TRUE(run.FinishesHand());
}

TEST(PokerBetting, AReservedBetIsSentOnlyWhileItIsAPlainBet) {
  PokerApp run;
  ASSERT_TRUE(run.Enter(run.At(GAME_CODE_POKER)));
  // The turns below are made up by the test and unknown to the operator, so he must not answer a
  // bet sent on them.
  run.op.Ignore<Kavrin::UserBetting_Req>();
  // Offers the player a set of buttons at 500 each, either ahead of time, with the turn at another
  // seat, or in his own turn. The entry at position 7 belongs to the call button, and its code
  // tells a plain call (1) from an all-in (207).
  auto offer = [&](int turnSeat, int callCode) {
    Kavrin::BettingTurn_Ntf notice;
    Kavrin::ButtonInfo& mine = notice.turn.betInfo;
    mine.seatNum = run.Room().MySeatNum;
    mine.bBtn = {0, 0, 0, 0, 1, 1, 0, callCode, 1, 0};
    mine.betMoney.assign(10, 500);
    notice.turn.seatNum = turnSeat;
    notice.turn.betInfoList = {mine};
    run.op.game.Push(notice);
    run.app.Run(0.1);
  };
  offer(0, 1);
  run.app.Press(run.BetButton(BETBUTTON_HALF, true));
  // One reservation at most is held: choosing the call releases the half.
  run.app.Press(run.BetButton(BETBUTTON_CALL, true));
  EXPECT_TRUE(run.app.Shows("Call 500 (reserved)") && run.app.Shows("Half 500 (ahead)"));
  // A second press takes the reservation back, and the third one below makes it again for the
  // turns that follow.
  run.app.Press(run.BetButton(BETBUTTON_CALL, true));
  EXPECT_TRUE(run.app.Shows("Call 500 (ahead)"));
  run.app.Press(run.BetButton(BETBUTTON_CALL, true));

  // The call has become an all-in, which the player did not agree to when he reserved it. Nothing
  // is sent, and he is shown an all-in button.
  offer(run.Room().MySeatNum, 207);
  EXPECT_FALSE(run.op.Take<Kavrin::UserBetting_Req>());
  EXPECT_TRUE(run.BetButton(BETBUTTON_ALLIN));
  // With a plain call on offer the reservation is carried out at once, without a press.
  offer(run.Room().MySeatNum, 1);
  auto sent = run.op.Take<Kavrin::UserBetting_Req>();
  ASSERT_TRUE(sent);
  EXPECT_EQ(sent->betInfo.btn, 7);
  EXPECT_FALSE(run.IsMyBet());
}

TEST(PokerBetting, ASeatSaysWhatItHasBet) {
  PokerApp run;
  run.tables.computers = 0;  // a hand would begin meanwhile, and hold up the notices
  ASSERT_TRUE(run.Enter(run.At(GAME_CODE_POKER)));
  struct Case {
    BETBUTTON_INDEX button;
    int rawCode;
    std::string_view words;
  };
  // The order of the rows counts: the text for a double is erased at the end of the first pass, so
  // the second row falls back to the words for a half. The raw code can outweigh the button, as
  // 207 turns a call into an all-in.
  for (const Case& bet : std::initializer_list<Case>{
           {BETBUTTON_DOUBLE, 1, "Double"},
           {BETBUTTON_DOUBLE, 1, "Half"},  // without words of its own
           {BETBUTTON_CHECK, 1, "Check"},
           {BETBUTTON_BASIC, 1, "Bet"},
           {BETBUTTON_QUATER, 1, "Quarter"},
           {BETBUTTON_HALF, 1, "Half"},
           {BETBUTTON_FULL, 1, "Full"},
           {BETBUTTON_CALL, 1, "Call"},
           {BETBUTTON_CALL, 207, "All in"},
           {BETBUTTON_HALF, 304, "MAX"},
       }) {
    Kavrin::UserBetting_Ntf notice;
    notice.bet.seatNum = run.Room().MySeatNum;
    notice.bet.btn = static_cast<int>(bet.button);
    notice.bet.buttonType = bet.rawCode;
    notice.bet.totBat = 5000;
    notice.bet.myCallMoney = 1500;
    run.op.game.Push(notice);
    run.app.Run(1.5);
    // The first place on the screen is the player's own, whatever his seat number.
    EXPECT_EQ(run.View().TurnBetState[0]->TurnBetText->text, bet.words);
    EXPECT_TRUE(run.app.Shows("to call 1K 500"));
    Localization::Current().FindSource("PokerTexts")->terms.erase("TEXT_BETTING_DOUBLE_000");
  }
}

TEST(PokerBetting, ThreeAllInsOfDifferentSizesEachWinTheirOwnPot) {
  PokerApp run;
  run.tables.computers = 3;
  // The cards are dealt in blocks of four, the player's first. As the only situation left for this
  // game, it replaces the operator's usual ones.
  run.tables.games.at(GAME_CODE_BADUKI).situations = {
      // The player's four kings lose to all; the shorter a computer's stack, the better its hand.
      {"sidepots", {12, 25, 38, 51, 0, 14, 28, 42, 13, 27, 41, 4, 26, 40, 3, 17}}};
  run.tables.Ask("sidepots");
  ASSERT_TRUE(run.Enter(run.At(GAME_CODE_BADUKI)));
  const int64_t ante = run.Room().RoomInfo.ri.seedMoney, before = run.Balance();
  ASSERT_TRUE(run.app.Until(
      [&] {
        // Passing keeps the hands as dealt; a drawn card could change who wins which pot.
        if (IsShown(run.View<BadugiGameController>().CardChangeBoard)) run.app.Press("Pass");
        run.PlayAlong();
        return IsShown(run.View().ResultObj);
      },
      120));
  // Stacks of two, three and four antes.
  const auto& players = run.Dealer()->LastResult().Ui;
  // Four players pay two antes each, making 8 for the shortest stack. Three pay a third ante,
  // making 3 for the next, and two pay a fourth, making 2 for the last.
  EXPECT_EQ(players[0].money, 8 * ante);
  EXPECT_EQ(players[1].money, 3 * ante);
  EXPECT_EQ(players[2].money, 2 * ante);
  EXPECT_EQ(run.Room().WinnerList, (std::vector{0, 1, 2}));
  ASSERT_TRUE(run.FinishesHand());
  // The player has matched the largest stack, four antes, and wins none of the pots.
  EXPECT_EQ(run.Balance(), before - 4 * ante);
}

// Chip index is the power of ten, and zeros get no stack: 1,201,100 gives one 6, two 5s, one 3 and
// one 2. A shadow lies 5 below its stack, and a further chip sits 4 higher. The stacks at height 0
// come before those at -40, which stand in front of them.
TEST(PokerBetting, ThePotIsStackedDigitByDigitFromTheBack) {
  PokerApp run;
  ASSERT_TRUE(run.Enter(run.At(GAME_CODE_POKER)));
  run.View().CreateChips(1'201'100, run.View().BetChipRect);
  std::string stacked;
  for (const auto& chip : run.View().BetChipRect->GetComponentsInChildren<ChipController>())
    stacked += Format("{0}@{1},{2} ", IsShown(chip->Shadow) ? "s" : ToText(chip->Index_),
                      chip->object->LocalPosition().x, chip->object->LocalPosition().y);
  EXPECT_EQ(stacked,
            "s@0,-5 6@0,0 s@-50,-5 2@-50,0 s@-25,-45 5@-25,-40 5@-25,-36 s@25,-45 3@25,-40 ");
}

// --- the seven-card games -----------------------------------------------------------------------

TEST(SevenCardPoker, TheSelectionIsCompletedWhenTimeIsUp) {
  PokerApp run;
  ASSERT_TRUE(run.Enter(run.At(GAME_CODE_POKER)));
  run.app.Press("Start");
  ASSERT_TRUE(run.Sees(run.Text("TEXT_SCCTRL_MSG_DISCARD")));
  // Copied now, because the selection takes a card out of the list and rearranges the rest.
  const std::vector<int> dealt = run.Room().MyCardList;
  run.app.Step();
  // The second press on card 2 takes the first one back, so card 3 is the one discarded, at index
  // 2.
  for (const char* card : {"Card 2", "Card 2", "Card 3"}) run.app.Press(card);
  ASSERT_TRUE(run.Sees(run.Text("TEXT_SCCTRL_MSG_OPEN"), 0.3));
  // The message must stop neither the clock nor its display. With no open card chosen, the request
  // goes out when time is up.
  Managers::Popup().CreateBasicMsgPopup("Warning", "You are over the limit.");
  run.app.Run(4);
  EXPECT_THAT(run.app.ScreenInWords(), testing::HasSubstr(" s left")) << "behind the message";
  auto choice = run.op.WaitFor<Kavrin::SelectCard_Req>(9);
  ASSERT_TRUE(choice);
  EXPECT_EQ(std::pair(choice->dropCard, choice->selCard), std::pair(2, 0));
  ASSERT_TRUE(run.app.Until([&] { return run.Room().ThisGameStart; }));
  // The first card was opened for him. The two kept covered come first and the open one last, so
  // indexes 1, 3, 0 remain of the four dealt.
  EXPECT_EQ(run.CardsAt(run.Room().MySeatNum), (std::vector{dealt[1], dealt[3], dealt[0]}));
  // Of an opponent's hand, just the opened card is known; the other two arrive as 52.
  EXPECT_EQ(run.CardsAt(0), (std::vector{52, 52, run.Dealer()->Hands()[0].cards[2]}));
}

TEST(SevenCardPoker, ShowsOddsAHiddenCardAndTheJackpot) {
  PokerApp run;
  run.tables.Ask("jackpot");
  ASSERT_TRUE(run.Enter(run.At(GAME_CODE_POKER)));
  ASSERT_TRUE(run.PlaysUntil([&] { return run.IsMyBet(); }));
  while (run.View().bCalculateStart) run.app->Step(0);  // the count runs in real time
  // Three chances at one card in 44 are 3/44, or 0.068.
  EXPECT_TRUE(run.app.Shows("Royal flush 6.8%"))
      << run.app.ScreenInWords();  // one card of 44, in three
  ASSERT_TRUE(run.PlaysUntil([&] { return run.app.Shows("Hidden card") && run.IsMyBet(); }));
  // The bracket ties the text to the end of the hand, where the covered card lies. It must stay
  // unreadable until it is dragged open.
  EXPECT_FALSE(run.app.Shows("4♦]"));
  run.app.Do("drag \"Hidden card\" right");
  run.app.Run(1.2);
  EXPECT_TRUE(run.app.Shows("4♦]")) << run.app.ScreenInWords();
  ASSERT_TRUE(run.PlaysToResult());
  run.app.Run(3);
  EXPECT_TRUE(run.app.Shows("Royal flush jackpot"));
  EXPECT_TRUE(run.app.Shows(Utils::Money::GetCommaNumber(run.Dealer()->LastResult().JackPotMoney)));
}

TEST(SevenCardPoker, AWinnersFullChipBankIsMarked) {
  PokerApp run;
  run.tables.Ask("bankfull");
  ASSERT_TRUE(run.Enter(run.At(GAME_CODE_POKER)));
  ASSERT_TRUE(run.PlaysToResult());
  EXPECT_TRUE(run.app.Sees("(full)", 2));
}

TEST(SevenCardPoker, ACoveredCardIsNotGivenAwayByTheNameOfTheHand) {
  PokerApp run;
  // The last of the player's eight cards, of which he discards the first, pairs the second.
  run.tables.games.at(GAME_CODE_POKER).situations = {{"late", {0, 14, 29, 44, 7, 22, 37, 1}}};
  run.tables.Ask("late");
  ASSERT_TRUE(run.Enter(run.At(GAME_CODE_POKER)));
  ASSERT_TRUE(run.PlaysUntil([&] { return run.app.Shows("Hidden card") && run.IsMyBet(); }));
  // Gives the name of the hand time to appear; checked at once, its absence would prove nothing.
  run.app.Run(1);
  EXPECT_FALSE(run.app.Shows("has: One pair")) << run.app.ScreenInWords();
  run.app.Do("drag \"Hidden card\" right");
  run.app.Run(1.5);
  EXPECT_TRUE(run.app.Shows("has: One pair")) << run.app.ScreenInWords();
}

TEST(SevenCardPoker, CardsInFlightSurviveARedrawOfTheSeats) {
  PokerApp run;
  ASSERT_TRUE(run.Enter(run.At(GAME_CODE_POKER)));
  // Stops as soon as the player's first card lies on the table, while the rest of the deal is
  // still under way.
  ASSERT_TRUE(run.PlaysUntil([&] { return !run.CardsAt(run.Room().MySeatNum).empty(); }));
  Kavrin::ChangeRoomMaster_Ntf notice;
  notice.roomNum = run.Room().RoomNum();
  run.op.game.Push(notice);
  // This report ends the deal. After it, no card may have been lost or doubled by the redraw in
  // between, so each seat holds four.
  ASSERT_TRUE(run.op.WaitFor<Kavrin::WindCardEnd_Req>());
  for (int seat : {0, 1, 2}) EXPECT_EQ(run.CardsAt(seat).size(), 4u);
}

TEST(JokerPoker, TheSeventhCardComesFromTheMiddle) {
  PokerApp run;
  ASSERT_TRUE(run.Enter(run.At(GAME_CODE_NEWPOKER)));
  // The first hand began unasked, so it is played out before the special cards are requested.
  ASSERT_TRUE(run.FinishesHand());
  const int mine = run.Room().MySeatNum;
  for (bool isJoker : {true, false}) {
    run.tables.Ask(isJoker ? "joker" : "bomb");
    ASSERT_TRUE(run.PlaysUntil([&] { return run.IsMyBet() && run.MyHand()->cards.size() == 7; }));
    auto cardAt = [&](int seat) {
      // The seventh card is the child at index 6 of the hand's grid.
      return run.View().GetPlayerInfo(seat)->Grid_HandCard->object->Child(6);
    };
    auto faceAt = [&](int seat) { return PartOf<NewPokerCard>(cardAt(seat)); };
    for (int seat : {0, mine}) {
      EXPECT_EQ(faceAt(seat)->Card_Gold->sprite->name,
                isJoker ? "NP_GoldMultifly_Joker" : "NP_GoldMultifly_Bomb");
      // The joker mark is for the others' cards; the player's own joker goes without it, though
      // both are named as joker in words.
      EXPECT_EQ(faceAt(seat)->Card_Joker->IsActive(), isJoker && seat != mine);
      EXPECT_TRUE(PartOf<CardController>(cardAt(seat))
                      ->InWords()
                      .ends_with(isJoker ? "(joker)" : "(bomb)"));
    }
    // A bomb is one card shared by the table, so the last card is the same at both seats.
    if (!isJoker) EXPECT_EQ(run.CardsAt(0).back(), run.CardsAt(mine).back());
    EXPECT_EQ(World::Current().Find("JokerCard")->ChildCount(), 1u);
    // The bomb hand comes second, so this also shows that the joker's effect has gone by then.
    EXPECT_EQ(static_cast<bool>(World::Current().Find("eft_bonuscarddeal")), isJoker);
    ASSERT_TRUE(run.FinishesHand());
  }
}

// --- Badugi -------------------------------------------------------------------------------------

TEST(Badugi, AChoiceWaitsForTheTurnAndItsOwnCardsLeave) {
  PokerApp run;
  run.tables.Ask("showdown");  // he folds it, so that a computer is the boss of the next
  run.tables.Ask("draw");
  ASSERT_TRUE(run.Enter(run.At(GAME_CODE_BADUKI)));
  ASSERT_TRUE(run.PlaysUntil([&] { return run.IsMyBet(); }));
  run.app.Press("Fold");
  ASSERT_TRUE(run.PlaysHands(1));
  auto& view = run.View<BadugiGameController>();
  ASSERT_TRUE(run.PlaysUntil([&] { return IsShown(view.CardChangeBoard); }));
  const int seat = run.Room().MySeatNum;
  // The board opens before his turn, so a choice can be made early and has to be kept.
  ASSERT_NE(run.Room().CurrentTurnSeatNum, seat);
  // Stars mark the cards to be changed. The queen and king are marked beforehand: they share the
  // ace's suit, and a Badugi hand counts one card of a suit.
  EXPECT_TRUE(run.app.Shows("[A♣ 2♥ *Q♣* *K♣*]")) << run.app.ScreenInWords();

  // Card 3 takes the mark off the queen and card 2 puts one on the two of hearts, which leaves the
  // two and the king to go.
  run.app.Press("Card 3");
  run.app.Press("Card 2");
  run.app.Press("Change");
  view.OnButtonChange_1();  // it goes all the same, and must not seem to stay
  EXPECT_TRUE(run.app.Shows("[A♣ *2♥* Q♣ *K♣*]")) << run.app.ScreenInWords();
  // The choice is made but stays with the client until the turn comes round.
  EXPECT_FALSE(run.op.Take<Kavrin::BDCardExchange_Req>());
  auto request = run.op.WaitFor<Kavrin::BDCardExchange_Req>();
  ASSERT_TRUE(request);
  // Positions count from zero and match the card numbers in order: the two of hearts (14) at 1,
  // the king of clubs (12) at 3.
  EXPECT_EQ(request->posIndex, (std::vector{1, 3}));
  EXPECT_EQ(request->cardIndex, (std::vector{14, 12}));
  run.app.Run(0.25);  // both have left, and no new card has landed
  EXPECT_EQ(run.CardsAt(seat), (std::vector{0, 11}));
  run.app.Run(1);
  EXPECT_EQ(run.CardsAt(seat), run.MyHand()->cards);
  EXPECT_TRUE(run.app.Shows("drew 2"));

  // In the next round he does nothing.
  ASSERT_TRUE(run.PlaysUntil([&] { return IsShown(view.CardChangeBoard); }));
  // When the clock runs out without a choice, a request to change nothing is sent. The long wait
  // covers the turns of the others as well.
  request = run.op.WaitFor<Kavrin::BDCardExchange_Req>(15);
  ASSERT_TRUE(request);
  EXPECT_EQ(request->changedNum, 0);

  // In the last one, the new card comes covered. Some servers name the old one by its number.
  ASSERT_TRUE(run.PlaysUntil([&] { return IsShown(view.CardChangeBoard); }));
  std::vector<int> hand = run.CardsAt(seat);
  Kavrin::BDCardExchange_Ntf exchange;
  exchange.seatNum = seat;
  exchange.changedNum = 1;
  // This is a card number where the client's own request carries a position. The right card has to
  // leave all the same.
  exchange.posIndex = {hand[3]};
  exchange.cardIndex = {51};
  exchange.sortCardIndex = {hand[0], hand[1], hand[2], 51};
  run.op.game.Push(exchange);
  run.app.Run(1.5);
  // The table must follow the sorted list from the notice, including the order.
  EXPECT_EQ(run.CardsAt(seat), exchange.sortCardIndex);
}

TEST(Badugi, WhatTheServerHasDecidedIsNotAskedAgainButARefusedChoiceIs) {
  PokerApp run;
  run.tables.Ask("draw");
  ASSERT_TRUE(run.Enter(run.At(GAME_CODE_BADUKI)));
  auto& view = run.View<BadugiGameController>();
  auto isAsked = [&] { return IsShown(view.CardChangeBoard); };
  ASSERT_TRUE(run.PlaysUntil([&] { return isAsked() && run.app.Shows("to act"); }));
  Kavrin::BDCardExchange_Ans refusal;
  refusal.errorCode = 1;
  // The operator will refuse the next exchange, so the choice below fails although it was made in
  // time.
  run.op.Answer(refusal);
  ASSERT_TRUE(run.app.Until([&] { return run.Room().CurrentTurnSeatNum == run.Room().MySeatNum; }));
  run.app.Run(4);
  run.app.Press("Pass");
  // In his own turn the choice goes out at once, unlike one made ahead.
  EXPECT_TRUE(run.op.WaitFor<Kavrin::BDCardExchange_Req>(0.1));
  // With the 4 seconds before, this makes 5.5, so a 5-second clock that had not been restarted
  // would have sent a request by now.
  run.app.Run(1.5);  // he has all his time again
  EXPECT_FALSE(run.op.Take<Kavrin::BDCardExchange_Req>());
  EXPECT_TRUE(isAsked());

  Kavrin::BDCardExchange_Ntf pass;  // his time is up
  pass.seatNum = run.Room().MySeatNum;
  run.op.game.Push(pass);
  run.app.Run(0.2);
  EXPECT_FALSE(isAsked());
  // The wait is longer than the clock, so a timer that outlived the closed board would be caught.
  EXPECT_FALSE(run.op.WaitFor<Kavrin::BDCardExchange_Req>(6));
}

// The old table stays on the screen while the connection to the next one is made.
TEST(Badugi, AnExchangeThatEndsDuringARoomMoveIsNotReported) {
  PokerApp run;
  run.tables.computers = 3;
  ASSERT_TRUE(run.Enter(run.At(GAME_CODE_BADUKI)));
  bool isDrawing = false;
  // The flag follows the latest notice: an exchange of cards sets it, and a pass clears it again.
  NetworkBroadcaster::On<Kavrin::BDCardExchange_Ntf>().Add(
      [&](Msg<Kavrin::BDCardExchange_Ntf> m) { isDrawing = m->changedNum > 0; });
  // Odd frame counts from 1 to 31 make sixteen moves, each starting at another point of the
  // exchange animation, before, during or near its end.
  for (int frames = 1; frames < 32; frames += 2) {
    SCOPED_TRACE(frames);
    isDrawing = false;
    ASSERT_TRUE(run.app.Until(
        [&] {
          // He folds so that he is out of the hand and free to move while the computers are still
          // drawing.
          if (run.IsMyBet()) run.app.Press("Fold");
          // With no hand dealt, playing along gets the next one started.
          if (run.Dealer()->Hands().empty()) run.PlayAlong();
          return isDrawing && !run.MyHand()->guest->isPlaying;
        },
        600));
    run.app.Step(frames);
    const int64_t room = run.Room().RoomNum();
    run.app.Press("Move room");
    ASSERT_TRUE(run.app.Until([&] {
      // The number differs from the old room's and is not zero, so the new table has really been
      // reached.
      return run.IsAtTable() && run.Room().RoomNum() != room && run.Room().RoomNum() != 0;
    }));
    // Reports for the old or the new room are fine. One numbered zero would have been sent between
    // the two, when no room was set.
    while (auto report = run.op.Take<Kavrin::BDCardExchangeEnd_Req>())
      EXPECT_NE(report->roomNum, 0);
  }
}

}  // namespace
}  // namespace client
