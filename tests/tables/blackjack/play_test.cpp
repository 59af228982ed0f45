// Whole hands against the practice operator, played by touch.
#include "app/popups/popup.h"
#include "features/security/popup_over_money.h"
#include "lobby/rooms/popup_game_room_list.h"
#include "net/broadcaster.h"
#include "protocol/Kavrin/BanishFromRoom_Req.h"
#include "protocol/Kavrin/Lobby/InsuranceType.h"
#include "protocol/Kavrin/Lobby/Maintenance_Ntf.h"
#include "protocol/Kavrin/Lobby/MoneyInsurance_Ntf.h"
#include "protocol/Kavrin/Lobby/ViewCurrentDailyMission_Ans.h"
#include "protocol/Kavrin/OverMoney_InGame_Ntf.h"
#include "tables/base/card_shoe.h"
#include "tables/base/casino_widgets.h"
#include "tables/blackjack/blackjack_app.h"
#include "tables/blackjack/rooms/blackjack_room_list.h"
#include "tables/blackjack/views/emoticon_panel.h"

namespace client {
namespace {

using namespace blackjack;
using enum Kavrin::ROOM_REQUEST_TYPE;

struct Blackjack : testing::Test, BlackjackApp {
  // A failed ASSERT in a void helper returns from the helper and not from the test, so the test
  // goes on without a dealt bet.
  void Bets() { ASSERT_TRUE(Presses("Bet") && Presses("Deal")); }
  void Picks(size_t chip) {
    Ref<Button> button = Root().chipBettingRoot->BJChipButtonList.at(chip)->button;
    // The chip may not be ready for a touch yet, and a press that does not count would leave the
    // former chip selected for the next bet.
    ASSERT_TRUE(app.Until([&] { return static_cast<bool>(CanPress(button)); }));
    app.Press(button);
  }
  // The server offers the player's turn once more.
  void RepeatsTurn() {
    // The copy names the player's own seat and offers hit and stand alone. The second that runs
    // afterwards gives the client time to react, so a caller can then ask whether it has sent
    // another request.
    bj::BlackJackUserTurn_Ntf again;
    again.seatNum = static_cast<int16_t>(Root().MySeat()->SeatNum);
    again.time = 10;
    for (bj::TURNBET_BUTTONTYPE type : {TBET_TYPE_HIT, TBET_TYPE_STAND}) {
      bj::TurnButtonInfo& button = again.turnButtonList.lists.emplace_back();
      button.buttonType = type;
      button.bUse = 1;
    }
    op.game.Push(again);
    app.Run(1);
  }
};

TEST_F(Blackjack, NamedHandsAreShownAndPaid) {
  struct Case {
    std::string hand;
    std::vector<std::string> sideBets, answers, actions;
    std::string shown;
    // Counted over the whole hand, with side bets of one stake each. A lost insurance costs half a
    // stake, so a won hand leaves 1 - 0.5 = 0.5; an insurance that pays brings one stake and evens
    // out the lost bet. Two lost side bets turn a win of 1 into -1.
    double gain;  // in stakes
  };
  // The order matters only in that each hand is asked for while the one before it is being bet on.
  // Hands without actions end by themselves or by the clock.
  const Case cases[] = {
      {"win", {}, {}, {"Stand"}, "K♠ Q♥ (20) wins", 1},
      {"push", {}, {}, {"Stand"}, "(17) pushes", 0},
      {"bust", {}, {}, {"Hit"}, "(26) bust", -1},
      {"surrender", {}, {}, {"Surrender"}, "surrendered", -0.5},
      {"blackjack", {}, {}, {}, "A♠ K♥ (BJ) wins", 1.5},
      {"one-eyed", {}, {}, {}, "one-eyed blackjack wins", 2},
      {"double", {}, {}, {"Double down"}, "6♠ 5♥ ?? (11)", 2},
      {"split", {}, {}, {"Split", "Split", "Stand", "Hit", "Stand"}, "8♥ 3♥ 10♣ (21) wins", 2},
      {"split-aces", {}, {}, {"Split"}, "A♥ 5♣ (16) loses", 0},
      {"charlie", {}, {}, {"Hit", "Hit", "Hit", "Hit", "Hit", "Stand"}, "(20) Charlie wins", 3},
      {"side-bets", {"Pair", "21+3"}, {}, {"Stand"}, "9♣ 9♣ (18) wins", 25 + 30 + 1},
      {"win", {"Pair", "21+3"}, {}, {"Stand"}, "in all -", -1},
      {"insurance", {}, {"Take insurance"}, {}, "Dealer: A♣ K♥ (BJ)", 0},
      {"insurance", {}, {}, {}, "(20) loses", -1},
      {"insurance-lost", {}, {"Take insurance"}, {"Stand"}, "Dealer: A♣ 7♥ (18)", 0.5},
      {"even-money", {}, {"Take even money"}, {}, "even money", 1},
      {"even-money", {}, {"No even money"}, {}, "(BJ) wins", 1.5},
      {"dealer-one-eyed", {}, {}, {}, "Dealer: J♥ A♣ one-eyed blackjack", -1},
      {"dealer-bust", {}, {}, {}, "Dealer: 6♣ 10♥ K♠ (26) bust", 1},  // his time runs out
      {"gold-saving", {}, {}, {"Stand"}, "(20) wins", 1},
      {"all-win", {}, {}, {"Stand"}, "Everybody wins: 1 in a row", 1}};
  ASSERT_TRUE(Sit());
  ASSERT_TRUE(SkipsTo(cases[0].hand));
  for (const Case& each : cases) {
    SCOPED_TRACE(each.hand);
    // Read before the first bet, so that the difference below covers stakes, side bets, insurance
    // and winnings together.
    int64_t before = Me().account.coin;
    ASSERT_TRUE(Presses("Bet"));
    // Asking now names the next hand, since the cards of this one are already settled. The address
    // comparison works because each refers into the array itself, and it keeps the last case from
    // reading past the end.
    if (&each + 1 != std::end(cases)) tables.Ask((&each + 1)->hand);
    for (const auto& bet : each.sideBets) ASSERT_TRUE(Presses(bet));
    ASSERT_TRUE(Presses("Deal"));
    for (const auto& answer : each.answers) ASSERT_TRUE(Presses(answer));
    for (const auto& action : each.actions) ASSERT_TRUE(Acts(action));
    ASSERT_TRUE(Sees(each.shown));
    ASSERT_TRUE(PlaysHands(1));
    // Gains are whole or half stakes, which a double holds exactly: -0.5 * 10'000 is -5'000, so
    // comparing for equality is sound.
    EXPECT_EQ(Me().account.coin - before, each.gain * kStake);
    // What "Same bet" repeats has no doubles and splits in it.
    EXPECT_EQ(Root().Data.bljTotalSameBetMoney, std::ssize(each.sideBets) * kStake + kStake);
    EXPECT_TRUE(BalancesAgree());
    // The client counts the shoe down by itself from the cards it is shown, so a card that is
    // missed or counted twice in any hand shows up here against the operator's number.
    EXPECT_EQ(Root().CurCards, Server()->luck.CardsLeft());
    EXPECT_EQ(Root().endCardDec->curCnt, Root().MaxCards - Root().CurCards);
    EXPECT_EQ(MyInfo::Instance().userInfo_client.goldBank, Me().account.goldBank);
  }
}

TEST_F(Blackjack, BetsAreRaisedRefusedTakenBackAndRepeated) {
  ASSERT_TRUE(Sit());
  ASSERT_TRUE(SkipsTo("blackjack"));
  int64_t before = Me().account.coin;
  BlackjackPlayer& seat = *Root().MySeat();
  ASSERT_TRUE(Presses("Bet") && Presses("Twice the bet"));
  EXPECT_EQ(seat.mainBetChipInfo.chipCostSum, 2 * kStake);
  // This chip is worth 100'000, more than the 20'000 that lie on the main bet, so the pair is
  // refused. Further down the same chip is accepted for the pair, when the main bet is 100'000
  // too.
  Picks(1);
  ASSERT_TRUE(Presses("Pair") && Sees("the side bet is too high"));
  Picks(4);
  ASSERT_TRUE(Presses("Bet") && Presses("Bet") && Sees("the limit is reached"));
  ASSERT_TRUE(Presses("Reset"));
  app.Run(1);
  // A reset has to clear the chips still in the air as well, or they would land on a bet that is
  // already gone.
  EXPECT_FALSE(seat.MadeBet() || seat.HasFlyingChips() || IsShown(seat.mainBetSign));
  EXPECT_EQ(seat.PlayerInfo().chips, before);

  Picks(1);
  Bets();
  EXPECT_TRUE(IsShown(seat.BetCompleteMark));
  // A bet that is added after "Deal" takes the completion back, so the player has to press "Deal"
  // again.
  ASSERT_TRUE(Presses("Pair"));
  EXPECT_FALSE(IsShown(seat.BetCompleteMark));
  ASSERT_TRUE(Presses("Take back the pair") && Presses("Deal"));
  // Requests queue up: together with the hand skipped to above, these two give three blackjacks in
  // a row, one for the bet by hand, one for "Same bet" and one for "Auto bet".
  tables.Ask("blackjack");
  tables.Ask("blackjack");
  ASSERT_TRUE(PlaysHands(1) && Presses("Same bet") && Presses("Auto bet") && PlaysHands(2));
  // Each blackjack pays one and a half times the 100'000, which is 15 stakes of 10'000.
  EXPECT_EQ(Me().account.coin, before + 3 * 15 * kStake);
  EXPECT_TRUE(BalancesAgree());
}

TEST_F(Blackjack, BetsBeyondTheLargestChipAndTheDealersRule) {
  Me().account.coin = 2'000'000'000;
  // The operator's account and the client's copy are set to the same amount before entering, as
  // neither learns of the change from the other.
  MyInfo::Instance().SetCoin(Me().account.coin);
  ASSERT_TRUE(Enter({.gameCode = GAME_CODE_BLACKJACK, .channel = 5}));
  ASSERT_TRUE(SkipsTo("bust"));
  ASSERT_TRUE(Presses("Dealer's rule"));
  Picks(4);
  Bets();
  // One press of "Bet" with this chip puts down the whole sum, and together with the balance it
  // stays just inside the range of 32 bits.
  EXPECT_EQ(Root().MySeat()->mainBetChipInfo.chipCostSum, 1'000'000'000);
  ASSERT_TRUE(Sees("(26) bust") && PlaysHands(1));
  EXPECT_TRUE(BalancesAgree());
}

TEST_F(Blackjack, TheDealersRuleGoesByTheHigherTotalThatCountsAndOutlastsTheStake) {
  ASSERT_TRUE(Enter({.gameCode = GAME_CODE_BLACKJACK, .channel = 4}) && SkipsTo("bust"));
  BlackjackPlayer& seat = *Root().MySeat();
  // The low and the high total of a hand. A high total of 0 means that there is none, and one
  // above 21 does not count: 16/26 is played as 16 and draws, 7/17 is played as 17 and stands.
  for (auto [low, high, action] : {std::tuple(20, 0, TBET_TYPE_STAND),
                                   {16, 26, TBET_TYPE_HIT},
                                   {7, 17, TBET_TYPE_STAND},
                                   {6, 16, TBET_TYPE_HIT}}) {
    bj::BlackJackCardList hand;
    hand.minSum = static_cast<int16_t>(low);
    hand.maxSum = static_cast<int16_t>(high);
    seat.Deck(0)->deckInfo = hand;
    EXPECT_EQ(seat.DealerRuleAction("the test"), action) << low << "/" << high;
  }
  // The totals were written straight into the deck, so they have to go before a real hand is
  // dealt.
  seat.Deck(0)->ClearDeck();

  Me().account.coin = 150'000;  // less than another bet is left
  // The operator's balance was changed behind the client's back, and the seat has to show it
  // before the bet is made. The rule must go on drawing to 26 although no further bet could be
  // paid.
  seat.ShowBalance(150'000);
  ASSERT_TRUE(Presses("Dealer's rule"));
  Bets();
  EXPECT_TRUE(Sees("(26) bust"));
}

TEST_F(Blackjack, ARepeatedNoticeOfTheTurnDrawsNoSecondCard) {
  ASSERT_TRUE(Enter({.gameCode = GAME_CODE_BLACKJACK, .channel = 4}) && SkipsTo("bust"));
  ASSERT_TRUE(Presses("Dealer's rule"));
  // The request for a card stays unanswered, so the turn is still open when the notice is
  // repeated.
  op.Ignore<bj::BlackJackUserTurn_Req>();
  Bets();
  ASSERT_TRUE(op.WaitFor<bj::BlackJackUserTurn_Req>(90));
  RepeatsTurn();
  // WaitFor has already taken the first request, so whatever Take found here would be a second
  // one.
  EXPECT_FALSE(op.Take<bj::BlackJackUserTurn_Req>());
  EXPECT_TRUE(Root().IsMyTurn());
}

// Who makes a room has its first seat, beside the badge of the mission.
TEST_F(Blackjack, AMissionLeavesTheFirstSeatItsChoices) {
  Kavrin::Lobby::ViewCurrentDailyMission_Ans mission;
  mission.mission.missionId = "1";
  mission.mission.gameCode = GAME_CODE_BLACKJACK;
  mission.mission.completeCount = 3;
  // The answer is prepared before the player sits down, because the client asks for the mission on
  // its own.
  op.Answer(mission);
  ASSERT_TRUE(Sit(ROOM_REQUEST_TYPE_CREATEROOM) && SkipsTo("insurance-lost"));
  ASSERT_EQ(Root().MySeat()->SeatNum, 0);
  ASSERT_TRUE(Sees("Other mission", 1));
  Bets();
  tables.Ask("even-money");
  // Presses waits for a control that is usable, so a choice that lay under the mission badge would
  // let this fail after its time limit.
  ASSERT_TRUE(Presses("Take insurance") && Acts("Stand") && PlaysHands(1));
  Bets();
  Root().MySeat()->OnClickMiniProfile();  // and neither does what he has opened himself
  ASSERT_TRUE(Presses("No even money"));
}

TEST_F(Blackjack, ARepeatedOfferIsNotAnsweredAgain) {
  ASSERT_TRUE(Sit() && SkipsTo("even-money"));
  const int seat = Root().MySeat()->SeatNum;
  bj::EvenMoney_Ntf evenMoney;
  evenMoney.vecSeat = {seat};
  evenMoney.vecEvenMoney = {kStake};
  bj::Insurance_Ntf insurance;
  insurance.vecInsuranceUserInfo.emplace_back().seatNum = static_cast<int16_t>(seat);
  // The second round shows that the memory of an answered offer ends with its hand; otherwise the
  // offer would not appear again and Presses would fail.
  for (int hand = 0; hand < 2; ++hand) {  // each hand offers them anew
    tables.Ask("insurance-lost");
    Bets();
    ASSERT_TRUE(Presses("No even money"));
    // The same offer arrives once more after the answer. The client must recognize it as answered
    // and keep the choice off the screen.
    op.game.Push(evenMoney);
    app.Run(1);
    EXPECT_FALSE(app.Shows("Take even money"));
    ASSERT_TRUE(PlaysHands(1));

    tables.Ask("even-money");
    Bets();
    ASSERT_TRUE(Presses("Take insurance"));
    op.game.Push(insurance);
    app.Run(1);
    EXPECT_FALSE(app.Shows("Take insurance"));
    ASSERT_TRUE(PlaysHands(1));
  }
}

TEST_F(Blackjack, ATurnWithoutAResultDoesNotHoldUpTheHand) {
  ASSERT_TRUE(Sit());
  Bets();
  ASSERT_TRUE(app.Until([] { return Root().IsMyTurn(); }, 90));
  bj::BlackJackUserTurn_Ntf turn;
  // The other players get a turn that practically does not run out and that no result follows. The
  // client must still carry on with the messages of the real hand.
  turn.time = INT32_MAX;
  for (const auto& seat : Root().playerList)
    if (seat->IsSeat && !seat->IsMyPlayer()) {
      turn.seatNum = static_cast<int16_t>(seat->SeatNum);
      op.game.Push(turn);
    }
  EXPECT_TRUE(PlaysHands(1));
}

TEST_F(Blackjack, ARefusalLeavesTheTurnToThePlayer) {
  constexpr int kRefused = 30;
  ASSERT_TRUE(Sit() && SkipsTo("push"));
  tables.Ask("insurance-lost");
  Bets();
  bj::BlackJackUserTurn_Ans refusal;
  // An arbitrary code that comes back in the text of the message, in brackets.
  refusal.errorCode = kRefused;
  op.Answer(refusal);
  ASSERT_TRUE(Acts("Hit"));
  EXPECT_TRUE(Sees("Something went wrong. (30)", 1) && Root().IsMyTurn());
  // The refusal stays in force until FollowRule puts the operator's usual behaviour back, so this
  // second "Hit" draws no card either. The 17 of the dealt hand at the end confirms it.
  ASSERT_TRUE(LosesNetworkAndComesBack(1) && Acts("Hit"));
  op.FollowRule<bj::BlackJackUserTurn_Req>();
  EXPECT_TRUE(app.Until([] { return Root().IsMyTurn(); }, 1));
  ASSERT_TRUE(Presses("Stand", 1) && Sees("(17) pushes") && PlaysHands(1));

  // The insurance leaves too little for the double down that he has reserved.
  Me().account.coin = 24 * kStake / 10;
  // Of 24'000 the bet takes 10'000 and leaves 14'000, enough to double. The insurance takes
  // another 5'000 and leaves 9'000, so the reserved double down can no longer be paid and has to
  // be dropped when the turn comes.
  Root().MySeat()->ShowBalance(Me().account.coin);
  tables.Ask("insurance");
  Bets();
  ASSERT_TRUE(Presses("Take insurance") && Presses("Double down"));
  ASSERT_FALSE(Root().IsMyTurn());
  ASSERT_TRUE(app.Until([] { return Root().IsMyTurn(); }));
  // Time for a reserved action to be sent by mistake; the turn must still be open afterwards.
  app.Run(1);
  EXPECT_TRUE(Root().IsMyTurn() && Presses("Stand", 1) && PlaysHands(1));

  bj::InsuranceDecide_Ans uninsured;
  uninsured.errorCode = kRefused;
  op.Answer(uninsured);
  Bets();
  EXPECT_TRUE(Presses("Take insurance") && Sees("Something went wrong. (30)", 3));
}

TEST_F(Blackjack, AReservedActionIsTakenWhenTheTurnComes) {
  ASSERT_TRUE(Sit());
  ASSERT_TRUE(SkipsTo("bust"));
  Bets();
  // Both are pressed before the turn, and the later choice replaces the earlier one: the hand is
  // hit until it busts and does not stand.
  ASSERT_TRUE(Presses("Stand") && Presses("Hit"));
  ASSERT_FALSE(Root().IsMyTurn());
  EXPECT_TRUE(Sees("(26) bust") && PlaysHands(1));

  // But not one that he has pressed before the answer to his action.
  Bets();
  ASSERT_TRUE(app.Until([] { return Root().IsMyTurn(); }, 90));
  op.Ignore<bj::BlackJackUserTurn_Req>();
  ASSERT_TRUE(Presses("Hit") && Presses("Stand"));
  // Drops the "Hit" that the operator has recorded, so that the check at the end can find nothing
  // but a request sent after the answer.
  op.ForgetRequests();
  op.game.Push(bj::BlackJackUserTurn_Ans());
  app.Run(0.2);
  RepeatsTurn();
  EXPECT_TRUE(Root().IsMyTurn());
  EXPECT_FALSE(op.Take<bj::BlackJackUserTurn_Req>());
}

TEST_F(Blackjack, AFurtherSeatIsPlayedAndGivenUpAfterItsHand) {
  ASSERT_TRUE(Sit());
  ASSERT_TRUE(SkipsTo("insurance"));
  int64_t before = Me().account.coin;
  ASSERT_TRUE(Presses("Also take seat 4") && Presses("Bet"));
  // The further seat has no bet yet, so the button to start is not highlighted although the first
  // seat has one.
  EXPECT_FALSE(IsShown(Root().BtnStartEffect));
  ASSERT_TRUE(Presses("Bet on seat 4") && Presses("Take back the bet on seat 4"));
  ASSERT_TRUE(Presses("Bet on seat 4") && Presses("Pair on seat 4"));
  ASSERT_TRUE(Presses("Take back the pair on seat 4") && Presses("Deal"));
  // The wish to give the seat up can be withdrawn while the hand runs. The last press counts, and
  // the seat is freed once the hand is over.
  ASSERT_TRUE(Presses("Give up seat 4") && Presses("Keep seat 4") && Presses("Give up seat 4"));
  ASSERT_TRUE(Presses("Take insurance") && PlaysHands(1));
  app.Run(0.2);
  EXPECT_EQ(Root().MySeats().size(), 1u);
  // Both seats lose their 10'000 to the dealer's blackjack. One insurance of 5'000 brings 10'000,
  // which leaves a loss of a single stake.
  EXPECT_EQ(Me().account.coin, before - kStake);
  EXPECT_TRUE(BalancesAgree());
}

TEST_F(Blackjack, ThePlayerComesBackIntoHisBetsAndHisSplitHand) {
  ASSERT_TRUE(Sit());
  ASSERT_TRUE(SkipsTo("split"));
  tables.Ask("push");
  ASSERT_TRUE(Presses("Bet") && LosesNetworkAndComesBack(1));
  EXPECT_TRUE(IsShown(Root().BtnStartEffect) && IsShown(Root().MySeat()->btnBetX2));
  ASSERT_TRUE(Presses("Pair"));
  // The main bet from before the interruption and the new pair make two stakes, so the restored
  // bet is counted once.
  EXPECT_EQ(Root().MySeat()->TotalBetMoneyForSameBet(), 2 * kStake);
  ASSERT_TRUE(Presses("Deal") && Acts("Split") && Acts("Stand"));
  // The first of the split hands is finished here, so the connection breaks during the second.
  // After the return the client must know which hand is in play and not begin with the first
  // again.
  ASSERT_TRUE(app.Until([] { return Root().IsMyTurn(); }) && LosesNetworkAndComesBack(1));
  EXPECT_TRUE(Sees("> 8♥ K♠ (18)") && Sees("your turn", 1));
  ASSERT_TRUE(Acts("Hit") && Sees("8♥ K♠ 3♥ (21) wins") && PlaysHands(1));
  EXPECT_TRUE(BalancesAgree());

  Bets();
  ASSERT_TRUE(app.Until([] { return Root().IsMyTurn(); }, 90) && LosesNetworkAndComesBack(1));
  EXPECT_TRUE(op.WaitFor<bj::BlackJackUserTurn_Req>());  // he stands once his time is up
}

TEST_F(Blackjack, TheShoeIsShuffledAfterItsCutCardAndAHandWithoutBetsIsCancelled) {
  ASSERT_TRUE(Sit());
  ASSERT_TRUE(SkipsTo("cut-card") && Presses("Pass") && Sees("The last hand of this shoe"));
  // Asked for during the last hand of the shoe, so it applies to the first one after the shuffle.
  tables.Ask("no-bets");
  ASSERT_TRUE(Sees("The cards are shuffled", 120) && Sees("Shoe 312/312"));
  EXPECT_TRUE(Sees("the hand is cancelled") && Sees("Hands left: 4", 1));
  // The player does not bet in any of these hands, and when the count of hands left has run out he
  // loses his seat and watches.
  EXPECT_TRUE(PlaysHands(5) && Sees("You are watching", 1));
}

TEST_F(Blackjack, ThePlayerWatchesSitsMovesAndLeaves) {
  int64_t rid = house.Open({.gameCode = GAME_CODE_BLACKJACK, .channel = 3, .players = 2}).rid;
  ASSERT_TRUE(Enter({GAME_CODE_BLACKJACK, ROOM_REQUEST_TYPE_ENTER_OBSERVER, rid}));
  ASSERT_TRUE(Sees("You are watching") && PlaysHands(2) && Presses("Take seat 5"));
  Bets();
  // With a bet on the table the seat is not left at once but after the hand, hence the long wait.
  ASSERT_TRUE(Presses("Menu") && Presses("Leave the seat and watch") &&
              Sees("You are watching", 120));
  EXPECT_EQ(MyInfo::Instance().Coin(), Me().account.coin);

  ASSERT_TRUE(Presses("Take seat 4"));
  Bets();
  ASSERT_TRUE(Presses("Menu") && Presses("Leave") && Sees("Cancel leaving"));
  EXPECT_FALSE(IsShown(Root().DropdownMenu->object->Find("Button_Quit")));
  // The second press finds no reservation any more and must not bring up an error.
  for (int press = 0; press < 2; ++press) Root().button_Cancle_Book->OnButtonCancel();
  app.Run(1);
  EXPECT_FALSE(app.Shows("Something went wrong"));
  ASSERT_TRUE(Presses("Menu") && Presses("Move room"));
  // There is no table for a while between the rooms, so its existence has to be checked before its
  // room is read.
  ASSERT_TRUE(app.Until([&] { return Table() && Table()->setup.room.rid != rid; }, 120));
  ASSERT_TRUE(ReachesTable());
  Bets();
  ASSERT_TRUE(Presses("Menu") && Presses("Leave"));
  ASSERT_TRUE(app.Until([&] { return IsIn("Scene_Lobby"); }, 120));
  app.Run(3);
  EXPECT_EQ(MyInfo::Instance().Coin(), Me().account.coin);
}

TEST_F(Blackjack, TheOwnerClosesASeatAndSendsAPlayerAway) {
  ASSERT_TRUE(Sit(ROOM_REQUEST_TYPE_CREATEROOM));
  ASSERT_TRUE(Presses("Close seat 5") && Sees("Seat 5: closed"));
  ASSERT_TRUE(Presses("Emoticons") && Presses("Emoticon 7") && Sees("Seat 1 shows emoticon 7", 1));
  EXPECT_TRUE(IsShown(Root().Emoticon_UI->Block));
  // Both are copied as strings, because the seat changes its player further down while these
  // values are still needed.
  std::string guest = Server()->At(1)->Id(), name = Root().playerList[1]->nickName->text;
  ASSERT_TRUE(Presses("Close") && Presses("Profile of " + name) && Sees("0 hands in all") &&
              Sees("0.0% won, 0 blackjacks"));
  ASSERT_TRUE(Presses("Kick"));
  // A reference into the client's own data. Changing it while the question is open looks as if
  // somebody else had sat down in the meantime, and then "OK" must send nothing: the kick is meant
  // for the person and not for the seat.
  std::string& seated = Root().Data.bljPlayerInfos[1].playerId;
  seated = "his successor";
  ASSERT_TRUE(Presses("OK"));
  EXPECT_FALSE(op.WaitFor<Kavrin::BanishFromRoom_Req>(1));
  seated = guest;
  ASSERT_TRUE(Presses("Profile of " + name) && Presses("Kick"));
  ASSERT_TRUE(Presses("OK") && PlaysHands(1));
  app.Run(0.3);
  EXPECT_NE(Root().playerList[1]->PlayerInfo().playerId, guest);
  EXPECT_FALSE(app.Shows("shows emoticon"));
  ASSERT_TRUE(Presses("Menu") && Presses("Hide emoticons") && Presses("Show emoticons"));
}

TEST_F(Blackjack, AnOwnerWithoutCompanyCanSitDownAgain) {
  // Set before the room is made, so no computer player joins it. The owner then leaves an empty
  // table behind, and the room has to stay his.
  tables.computers = 0;
  ASSERT_TRUE(Sit(ROOM_REQUEST_TYPE_CREATEROOM) && Presses("Menu"));
  ASSERT_TRUE(Presses("Leave the seat and watch") && Presses("Take seat 2"));
  EXPECT_TRUE(Sees("Close seat 1"));
}

TEST_F(Blackjack, AToastCoversNoButtonOfAnySeat) {
  auto usable = [] {
    std::set<std::string> controls;
    // Collects what can be pressed at this moment, so a button that gets covered drops out of the
    // set.
    for (const ScreenSection& section : ScreenText::Read().sections)
      for (const ScreenItem& item : section.items)
        if (item.usable) controls.insert(item.text);
    return controls;
  };
  tables.computers = 0;
  ASSERT_TRUE(Sit(ROOM_REQUEST_TYPE_CREATEROOM));
  for (size_t seat = 1; seat <= Root().playerList.size(); ++seat) {
    SCOPED_TRACE(seat);
    if (seat > 1)
      ASSERT_TRUE(Presses("Menu") && Presses("Leave the seat and watch") &&
                  Presses("Take seat " + std::to_string(seat)));
    // Waits for the beginning of the betting time. Later the hand could move on between the two
    // readings, and the controls would differ for that reason alone.
    ASSERT_TRUE(Sees("place your bets, 12 s"));
    const std::set<std::string> before = usable();
    // Without this, two empty sets would compare as equal and prove nothing.
    EXPECT_TRUE(before.contains("Bet"));
    Managers::Popup().ShowAlramPopup("a toast");
    app.Run(0.5);
    EXPECT_TRUE(app.Shows("a toast"));
    EXPECT_EQ(usable(), before);
    // Lets the toast disappear before the next seat is tried.
    app.Run(2);
  }
}

TEST_F(Blackjack, MaintenanceEndsTheStayWithoutAReservation) {
  ASSERT_TRUE(Sit());
  Bets();
  Kavrin::Lobby::Maintenance_Ntf notice;
  notice.info.step = 3;
  op.lobby.Push(notice);
  ASSERT_TRUE(Sees("The room closes for maintenance"));
  app.Run(0.5);
  // The departure is forced by the operator, so there must be no reservation that the player could
  // cancel.
  EXPECT_FALSE(app.Shows("Cancel leaving"));
  EXPECT_TRUE(app.Until([&] { return !Managers::Context().BlackjackScene(); }, 120));
}

TEST_F(Blackjack, ABankThatTheLobbyTellsDuringTheResultStays) {
  ASSERT_TRUE(Sit());
  ASSERT_TRUE(SkipsTo("all-win"));
  Bets();
  ASSERT_TRUE(Acts("Stand"));
  ASSERT_TRUE(app.Until([] { return Root().CurGameState == TBLACKJACKT_GAME_STATE_RESULT; }));
  // The new bank arrives after the result of the hand was sent. The number from the result is
  // older by then and must not overwrite it when the hand is closed.
  app.Do("account bank");
  ASSERT_TRUE(PlaysHands(1));
  EXPECT_EQ(MyInfo::Instance().userInfo_client.goldBank, Me().account.goldBank);
}

TEST_F(Blackjack, AStakeThatIsTakenBackIsInTheLobby) {
  ASSERT_TRUE(Sit() && Presses("Bet"));
  app.Do("account bank");  // tells the balance without the stake
  // The stake comes back after the lobby was told the lower balance, so the client has to add it
  // there itself.
  ASSERT_TRUE(Presses("Reset") && Presses("Menu") && Presses("Leave") && Reaches("Scene_Lobby"));
  EXPECT_EQ(MyInfo::Instance().Coin(), Me().account.coin);
}

TEST_F(Blackjack, NoticesAboutTheAccountReachTheSeatAndTheLobby) {
  ASSERT_TRUE(Sit());
  for (const char* hand : {"betting-stopped", "gold-bank", "refund"}) {
    SCOPED_TRACE(hand);
    ASSERT_TRUE(SkipsTo(hand));
    Bets();
    ASSERT_TRUE(Acts("Stand") && PlaysHands(1));
    // The notices may come shortly after the hand, so the balances are compared a moment later.
    app.Run(0.3);
    EXPECT_TRUE(BalancesAgree());
    EXPECT_EQ(MyInfo::Instance().userInfo_client.goldBank, Me().account.goldBank);
  }
  ASSERT_TRUE(Presses("Menu") && Presses("Leave") && Reaches("Scene_Lobby"));
  EXPECT_EQ(MyInfo::Instance().Coin(), Me().account.coin);
}

TEST_F(Blackjack, AnInsuranceThatPaysDuringTheBetsCountsAtOnce) {
  ASSERT_TRUE(Sit() && Presses("Bet"));
  Kavrin::Lobby::MoneyInsurance_Ntf notice;
  notice.type = static_cast<int>(Kavrin::Lobby::InsuranceType::InsuranceType_GoldPayment);
  // Raises the operator's account and tells the new total in one step, so both sides start from
  // the same number.
  notice.userMoney = Me().account.coin += 12'345;
  op.lobby.Push(notice);
  app.Run(0.2);
  EXPECT_TRUE(BalancesAgree());
  // A further bet must be taken from the raised balance; a client that went back to its earlier
  // number would disagree from here on.
  ASSERT_TRUE(Presses("Bet") && Presses("Deal"));
  ASSERT_TRUE(app.Until([] { return Root().IsMyTurn(); }, 90));
  EXPECT_TRUE(BalancesAgree());
}

TEST_F(Blackjack, ChipsAboveTheLimitAreSetAside) {
  ASSERT_TRUE(Sit() && SkipsTo("over-money"));
  int64_t before = Me().account.coin;
  Bets();
  ASSERT_TRUE(Acts("Stand") && PlaysHands(1));
  app.Run(1);
  // After a win of one stake half of the total remains: with 100'000 before the hand it would be
  // 110'000 / 2 = 55'000.
  EXPECT_EQ(MyInfo::Instance().Coin(), (before + kStake) / 2);
  EXPECT_TRUE(BalancesAgree());
  EXPECT_TRUE(World::Current().FindComponent<Popup_OverMoney>());
}

// A side bet may be paid out above the limit before the hand is over.
TEST_F(Blackjack, AnEarlierNoticeOfTheLimitDoesNotReplaceTheResult) {
  ASSERT_TRUE(Sit() && SkipsTo("bust"));
  // The notice comes once with the limit and once without, and must be harmless in both forms.
  for (bool namesLimit : {true, false}) {
    Bets();
    ASSERT_TRUE(app.Until([] { return Root().IsMyTurn(); }, 90));
    Kavrin::OverMoney_InGame_Ntf notice;
    notice.pid = MyInfo::Instance().PID();
    // This is the balance in the middle of the hand. Doubling and losing changes it afterwards, so
    // the client must not keep it as the final one.
    notice.gold = Me().account.coin;
    if (namesLimit) notice.limitGold = notice.gold;
    op.game.Push(notice);
    app.Run(0.2);
    tables.Ask("bust");
    ASSERT_TRUE(Acts("Double down") && PlaysHands(1));
    app.Run(1);
    EXPECT_TRUE(BalancesAgree());
  }
}

TEST_F(Blackjack, TheRankingIsShownBesideTheTable) {
  ASSERT_TRUE(Sit() && SkipsTo("win"));
  Bets();
  ASSERT_TRUE(Acts("Stand") && PlaysHands(1));
  app.Run(5);
  EXPECT_TRUE(app.Shows("Rank ") && app.Shows("Reward: "));
}

TEST_F(Blackjack, ARestoreRebuildsTheTableOrEndsInTheLobby) {
  ASSERT_TRUE(Sit());
  Root().GameRestore();
  app.Run(11);
  ASSERT_TRUE(IsAtTable() && Root().MySeat());
  // Without the room's information the table cannot be built up again, so the second restore has
  // to end in the lobby.
  Root().Data.bljRoomInfo = nullptr;
  Root().GameRestore();
  EXPECT_TRUE(app.Until([&] { return IsIn("Scene_Lobby"); }, 80));
}

TEST_F(Blackjack, NumbersThatNameNoSeatHandOrCardAreHarmless) {
  ASSERT_TRUE(Sit());
  ASSERT_TRUE(Presses("Bet"));
  auto push = [&](auto message) {
    // Raises the message directly in the client, past the operator, so that it arrives although no
    // real hand would contain it. The message type is taken from the argument.
    NetworkBroadcaster::On<decltype(message)>().Raise(std::make_shared<decltype(message)>(message));
  };
  // -1 and 5 lie outside the five seats, while 0 is a real one, so the numbers for owner, card and
  // hand are also tried where the seat itself exists.
  for (int16_t seat : {-1, 5, 0}) {
    bj::BlackJackTakeSeat_Ntf sat;
    sat.playerInfo.seatNum = seat;
    sat.playerInfo.ownerSeatNum = 9;
    push(sat);
    bj::BlackJackCardDeal_Ntf deal;
    auto& hands = deal.playerCards.cardInfoList.emplace_back();
    hands.seatNum = seat;
    hands.cardList.emplace_back().lists = {500};
    deal.maxBetSeatList = {seat};
    push(deal);
    bj::DealerCardFake_Ntf peek;
    peek.vecInsuranceDecideSeat = {seat};
    push(peek);
    for (auto action : {TBET_TYPE_HIT, TBET_TYPE_SPLIT, TBET_TYPE_DOUBLEDOWN}) {
      bj::BlackJackUserTurnResult_Ntf result;
      result.seatNum = seat;
      result.buttonType = action;
      // A hit names the fourth hand, which the seat does not have; a split and a double down name
      // the first.
      result.curCardBundle = action == TBET_TYPE_HIT ? 3 : 0;
      push(result);
    }
    push(bj::BlackJackGameResult_Ntf());
  }
  // The operator's own hand follows.
  EXPECT_TRUE(app.Until([] { return Root().CurGameState == TBLACKJACKT_GAME_STATE_BETTIME; }, 300));
}

TEST_F(Blackjack, TheRoomListSortsAndLeadsToATable) {
  house.Open({.gameCode = GAME_CODE_BLACKJACK, .channel = 3, .players = 5});
  house.Open({.gameCode = GAME_CODE_BLACKJACK, .channel = 3, .players = 1});
  int64_t fuller = house.Open({.gameCode = GAME_CODE_BLACKJACK, .channel = 3, .players = 3}).rid;
  PopupGameRoomList::Open(GAME_CODE_BLACKJACK, GameRoomListTasks::CustomMode::Classic);
  // Waits until the rooms have arrived, since sorting an empty list would show nothing.
  ASSERT_TRUE(Sees("312/312"));
  auto list = World::Current().FindComponent<BlackJackRoomListView>();
  auto players = [&] {
    std::string counts;
    for (const auto& room : list->RoomItems) counts += std::to_string(room.cntCurrentSeat);
    return counts;
  };
  app.Press("ByState");
  // The rooms with a free seat come first and the full one last; within each group the fuller room
  // leads, which gives 3, 1, 5. The second press puts the full room in front: 5, 3, 1.
  EXPECT_EQ(players(), "315");
  app.Press("ByState");
  EXPECT_EQ(players(), "531");
  // After the second sorting the middle entry is the room with three players, whose number was
  // kept above.
  list->OnClick_EnterGameRoom(list->RoomItems[1]);
  ASSERT_TRUE(ReachesTable());
  EXPECT_EQ(Table()->setup.room.rid, fuller);
}

}  // namespace
}  // namespace client
