/*
 * Plays Hold'em hands through the client's own screen against the practice operator, and compares
 * what the player is shown with what the dealer has booked. A test first asks the tables for named
 * situations, then sits down, and plays by waiting for words on the screen while it checks and
 * calls. Some tests push notices by hand or replace the operator's answers, to reach moments that
 * ordinary play seldom brings. The account at the operator is the measure for the chips on the
 * screen.
 */
#include <gmock/gmock.h>

#include "app/base/proc_script.h"
#include "app/popups/popup.h"
#include "protocol/Kavrin/Holdem/CommunityCardsInfo_Ntf.h"
#include "protocol/Kavrin/Holdem/HandCardsInfo_Ntf.h"
#include "protocol/Kavrin/Holdem/HoldemAnimationEnd_Req.h"
#include "protocol/Kavrin/Holdem/HoldemEmoji_Ntf.h"
#include "protocol/Kavrin/Lobby/InsuranceType.h"
#include "protocol/Kavrin/Lobby/MoneyInsurance_Ntf.h"
#include "tables/holdem/holdem_app.h"
#include "tables/holdem/table/holdem_pot_manager.h"

namespace client {
namespace {

using namespace holdem;

// HoldemApp supplies the running client and the operator, so each test starts with a new pair of
// them.
struct HoldemHands : testing::Test, HoldemApp {
  // Takes the reports out of the operator's queue in the order they came, so a second call returns
  // only those sent since.
  std::vector<int> TakeReports() {
    std::vector<int> reports;
    while (auto report = op.Take<Holdem::HoldemAnimationEnd_Req>())
      reports.push_back(static_cast<int>(report->aniEndState));
    return reports;
  }
  // Read while the fixture is built, before anyone sits down, so no blind or buy-in has been taken
  // from it yet.
  const int64_t start = Me().account.coin;
  static constexpr int64_t kBlind = 1'000;
};

TEST_F(HoldemHands, AHandIsShownAndReportedPhaseByPhase) {
  ASSERT_TRUE(Sit("win"));
  // The order matters: each text is awaited from where the last one left the hand. The pot of 3K
  // holds one blind from each of three players, so the winner's gain is 2K, as checked below.
  for (auto text : {"K♣ K♦ (K One pair)", "your turn, 15 s left", "Board: K♥ K♠ 2♣",
                    "(K Four of a kind)", "Board: K♥ K♠ 2♣ 7♦ 9♦", "wins 3K"})
    ASSERT_TRUE(CallsUntil(text));
  ASSERT_TRUE(CallsDown());
  // One report for each phase the client has finished showing, in order and without repeats.
  EXPECT_EQ(TakeReports(), (std::vector{1, 2, 3, 5, 7, 9, 11}));
  EXPECT_EQ(Me().account.coin, start + 2 * kBlind);
  EXPECT_EQ(ShownChips(), Me().account.coin);
  EXPECT_FALSE(app.Shows("Board:"));
}

TEST_F(HoldemHands, AMessageInHisTurnHidesNeitherHisCardsNorTheClock) {
  ASSERT_TRUE(Sit("win") && WaitsForTurn());
  Managers::Popup().CreateBasicMsgPopup("Warning", "You are over the limit.");
  ASSERT_TRUE(Sees("You are over the limit.", 1));
  const std::string screen = app.ScreenInWords();
  // The message must be on top with the table still readable behind it. The pattern "1. s" accepts
  // 10 to 19 seconds, so the clock may have run a little but must still be there.
  EXPECT_THAT(screen,
              testing::ContainsRegex("\\(behind\\) -+\nYou: .*K♣ K♦.*your turn, 1. s left"));
}

TEST_F(HoldemHands, ABlindThatIsAllInWinsNoMoreThanItHasPaid) {
  ASSERT_TRUE(Sit("short-blind"));
  ASSERT_TRUE(CallsUntil("is all in"));
  ASSERT_TRUE(CallsDown());
  // This comes to 1,500, half of the 3K that a full blind wins from the same number of players.
  EXPECT_EQ(Dealer()->LastResult().resultPots.at(0).winnerChip, 3 * kBlind / 2);
  EXPECT_EQ(ShownChips(), Me().account.coin);
}

TEST_F(HoldemHands, ARoyalFlushWinsTheJackpotOfACoinRoom) {
  // Situations are used up in the order they are asked for, so the split hand comes first and the
  // jackpot second.
  for (auto name : {"split", "jackpot"}) tables.Ask(name);
  ASSERT_TRUE(Sit({}, {.channel = 3, .roomType = GAMEROOM_TYPE_COMMON}));
  // A coin room plays for money and not for coin. The stake can be read only now, since there is
  // no table before he sits.
  const int64_t before = Me().account.money, stake = Table()->setup.channel.stake;
  ASSERT_TRUE(CallsDown());  // one that lies on the board is nobody's
  EXPECT_EQ(Me().account.money, before);
  ASSERT_TRUE(CallsUntil("wins 1B"));
  ASSERT_TRUE(CallsDown());
  // The pot alone couldn't lift the balance by more than a thousand stakes, so this tells that the
  // jackpot was booked as well.
  EXPECT_GT(Me().account.money, before + 1000 * stake);
  EXPECT_EQ(ShownChips(), Me().account.money);
  EXPECT_TRUE(CallsUntil("1,000,000,000"));
}

TEST_F(HoldemHands, OnlyTheBuyInIsAtStakeAndIsBoughtAgain) {
  // The first hand takes the whole buy-in, and the second shows that he plays on with a new one.
  for (auto name : {"broke", "win"}) tables.Ask(name);
  ASSERT_TRUE(Sit({}, {.way = Way::ROOM_REQUEST_TYPE_CREATEROOM,
                       .roomType = GAMEROOM_TYPE_GOLD_FRIEND,
                       .seats = 5,
                       .buyIn = 50 * kBlind}));
  // He goes all in at each turn. Only the 50K he brought can be lost, though his account holds
  // more.
  ASSERT_TRUE(PlaysHands(1, [this] { Choose({TBET_BUTTONTYPE_ALLIN}); }));
  EXPECT_EQ(Me().account.coin, start - 50 * kBlind);
  ASSERT_TRUE(CallsDown());
  // A new buy-in of 50K and the 2K won from the others.
  EXPECT_EQ(ShownChips(), 52 * kBlind);

  Kavrin::Lobby::MoneyInsurance_Ntf paid;
  paid.type = static_cast<int>(Kavrin::Lobby::InsuranceType::InsuranceType_GoldPayment);
  // The operator's account is raised first and the notice carries the new total, as a real payment
  // would.
  paid.userMoney = Me().account.coin += kBlind;
  op.lobby.Push(paid);
  EXPECT_TRUE(app.Until([&] { return MyInfo::Instance().Coin() == paid.userMoney; }, 10));
  EXPECT_EQ(ShownChips(), 52 * kBlind) << "the rest of the balance isn't at the table";
  app.Press("Menu");
  app.Press("Leave");
  ASSERT_TRUE(Reaches("Scene_Lobby"));
  // The balance is 50K lost, 2K won and 1K paid out, so 47K below the start.
  EXPECT_EQ(MyInfo::Instance().Coin(), start - 47 * kBlind);
}

TEST_F(HoldemHands, HandsAskedForEndAsTheirNamesSay) {
  struct Case {
    std::string_view name, shown;
    int sign;  // of the player's gain
  };
  const Case cases[] = {{"loss", "K♣ K♦ (K Four of a kind)", -1},
                        {"split", "(A Royal flush)", 0},
                        {"royal-flush", "K♠ A♠ (A Royal flush)", 1},
                        {"wheel", "(5 Straight)", 1},
                        {"chance", "Chance: high hand", 1},
                        {"chance-low", "Chance: low hand", -1},
                        {"antes", "Pot 1K 800", 1},
                        {"gold-saving", "Chip bank 100", 1},
                        {"chat", "says Thanks", 1},
                        {"over-money", "wins 3K", 1}};
  // All ten are asked for before he sits, and the loop below meets them in the same order. A hand
  // too many or too few would shift every later case.
  for (const Case& each : cases) tables.Ask(each.name);
  ASSERT_TRUE(Sit());
  for (const Case& each : cases) {
    SCOPED_TRACE(each.name);
    int64_t before = Me().account.coin;
    ASSERT_TRUE(CallsUntil(each.shown));
    ASSERT_TRUE(CallsDown());
    // The difference of the two comparisons is 1 for a gain, 0 for no change and -1 for a loss,
    // whatever the amount.
    EXPECT_EQ((Me().account.coin > before) - (Me().account.coin < before), each.sign);
    EXPECT_EQ(ShownChips(), Me().account.coin);
  }
  EXPECT_EQ(MyInfo::Instance().Coin(), Me().account.coin);  // by the over-money notice
}

TEST_F(HoldemHands, ABankThatTheLobbyTellsDuringTheResultStays) {
  ASSERT_TRUE(Sit("gold-saving"));
  // A reference, so each later use reads the present value.
  const int64_t& shown = MyInfo::Instance().userInfo_client.goldBank;
  // The capture copies the value before the hand, because comparing the reference with itself
  // could never show a change. The comma plays his turn on each look and then tests the condition.
  ASSERT_TRUE(app.Until([&, before = shown] { return CheckOrCall(), shown != before; }, 120));
  app.Do("account bank");
  // Two more hands give a late result the chance to overwrite the newer bank, which the last line
  // would notice.
  ASSERT_TRUE(CallsDown(2));
  EXPECT_EQ(shown, Me().account.goldBank);
}

TEST_F(HoldemHands, ThreeAllInsOfDifferentSizesMakeThreePots) {
  // With him there are four players. The main pot is 4 * 10K, and the side pots are 3 * 10K and 2
  // * 10K.
  tables.computers = 3;
  ASSERT_TRUE(Sit("side-pots"));
  ASSERT_TRUE(CallsUntil("side pot 30.0K (with you)"));
  EXPECT_TRUE(app.Shows("Pot 40K"));
  EXPECT_TRUE(app.Shows("side pot 20.0K (with you)"));
  for (auto text : {"wins 40K", "wins 30K", "wins 20K"}) ASSERT_TRUE(CallsUntil(text));
  ASSERT_TRUE(CallsDown());

  EXPECT_EQ(TakeReports(), (std::vector{1, 2, 3, 11}));  // none for the run-out
  // He is in all three pots and so has paid 30K. He gets back only the last one of 20K, which
  // leaves him 10K down.
  EXPECT_EQ(Me().account.coin, start - 10 * kBlind);
  // A player may have left since the result, so only those still seated are compared.
  for (const Holdem::ResultUserChipInfo& user : Dealer()->LastResult().resultUserChips)
    if (auto seat = Manager().FindPlayer(user.playerId))
      EXPECT_EQ(seat->TxtMyChip->text, MoneyText(user.chips));
}

TEST_F(HoldemHands, ManySidePotsAreListedWithTheOwnOnesFirst) {
  ASSERT_TRUE(Sit());
  HoldemPotManager::Pots pots;
  // The pots are given straight to the view, without a hand that would make them. The first is the
  // main pot, and the third, of 300, is the one that gets him as a player.
  for (int64_t chips : {1'000, 5'000, 300, 700, 900, 800}) pots.emplace_back().potChips = chips;
  pots[2].potInPlayerId = {Me().account.pid};
  HoldemPotManager& view = *Manager().PotMng;
  view.SetBettingPot(pots);
  EXPECT_TRUE(app.Shows("side pot 300 (with you)"));
  EXPECT_TRUE(IsShown(view.BigSideNumArr[1]));
  // The own pot is listed although larger ones exist, and what doesn't fit waits behind the
  // button.
  EXPECT_FALSE(app.Shows("side pot 700"));
  app.Press("More side pots");
  EXPECT_TRUE(app.Shows("side pot 700"));
}

TEST_F(HoldemHands, AReservedActionIsSentOnceAndATurnRunsOutIntoACheckOrFold) {
  ASSERT_TRUE(Sit("win"));
  // The button is there before his turn, where a press only reserves the action.
  ASSERT_TRUE(app.Until([] { return IsShown(Button(TBET_BUTTONTYPE_CHECK)); }));
  ASSERT_FALSE(IsMyTurn());
  // A second press on the same button takes the reservation back.
  app.Press("Half");
  app.Press("Half");
  EXPECT_FALSE(MySeat().ReservBetBtn);
  app.Press("Check");
  // The turn's notice is then handled on arrival, and again by its step much later.
  TableRoot().MainProc->AddHoldProc("Delay");
  auto sent = op.WaitFor<Holdem::HoldemUserBetting_Req>();
  ASSERT_TRUE(sent);
  EXPECT_TRUE(sent->isReserve);
  EXPECT_EQ(sent->buttonType, TBET_BUTTONTYPE_CHECK);
  TableRoot().MainProc->DeleteProc("Delay");
  // A press after the reserved action has gone out must send nothing, which the empty queue below
  // confirms.
  Button(TBET_BUTTONTYPE_QUARTER)->OnClickBetButton();

  // No action is given for his turns, so each one runs out. He still wins the 2K, so he was
  // checked through and not folded.
  ASSERT_TRUE(PlaysHands(1));
  EXPECT_FALSE(op.Take<Holdem::HoldemUserBetting_Req>());
  EXPECT_EQ(Dealer()->refusedBets, 0);
  EXPECT_EQ(Me().account.coin, start + 2 * kBlind);
}

TEST_F(HoldemHands, AReservedCheckIsNeverSentAsACallThatCosts) {
  ASSERT_TRUE(Sit("win"));
  ASSERT_TRUE(app.Until([] { return IsShown(Button(TBET_BUTTONTYPE_CHECK)); }));
  ASSERT_FALSE(IsMyTurn());
  app.Press("Check");
  // Pushes a turn for the given player in which checking is barred and calling costs the given
  // chips, and lets the client handle it.
  auto offersCall = [&](std::string pid, int64_t chips) {
    Holdem::HoldemBettingStart_Ntf turn;
    turn.currentBetPlayerId = std::move(pid);
    for (TBET_BUTTONTYPE type : {TBET_BUTTONTYPE_CHECK, TBET_BUTTONTYPE_CALL}) {
      Holdem::BattingButtonInfo& button = turn.buttonList.lists.emplace_back();
      button.buttonType = type;
      button.bUse = type == TBET_BUTTONTYPE_CALL;
      button.chips = button.bUse ? chips : 0;
    }
    op.game.Push(turn);
    app.Run(0.1);
  };
  offersCall("computer-0", 0);
  // At a price of 0 a call is as good as a check, so the reservation moves over to it.
  EXPECT_EQ(MySeat().ReservBetBtn, Button(TBET_BUTTONTYPE_CALL));
  // Now it is his turn and the call costs 500, which he never agreed to. The reservation must
  // lapse and leave the choice to him.
  offersCall(Me().account.pid, 500);
  EXPECT_FALSE(MySeat().ReservBetBtn);
  EXPECT_FALSE(op.Take<Holdem::HoldemUserBetting_Req>());
}

TEST_F(HoldemHands, ARepeatedNoticeOfTheTurnSendsNoSecondBet) {
  ASSERT_TRUE(Sit("win"));
  ASSERT_TRUE(app.Until([] { return IsShown(Button(TBET_BUTTONTYPE_CHECK)); }));
  // Without an answer the first bet stays open, so the repeated notice meets a client that is
  // still waiting.
  op.Ignore<Holdem::HoldemUserBetting_Req>();
  app.Press("Check");
  ASSERT_TRUE(op.WaitFor<Holdem::HoldemUserBetting_Req>());
  Holdem::HoldemBettingStart_Ntf again;
  again.currentBetPlayerId = Me().account.pid;
  for (TBET_BUTTONTYPE type : {TBET_BUTTONTYPE_CHECK, TBET_BUTTONTYPE_HARF}) {
    Holdem::BattingButtonInfo& button = again.buttonList.lists.emplace_back();
    button.buttonType = type;
    button.bUse = 1;
  }
  // It offers Check again, so a reservation that was still kept would be sent a second time.
  op.game.Push(again);
  app.Run(1);
  EXPECT_FALSE(op.Take<Holdem::HoldemUserBetting_Req>());
}

TEST_F(HoldemHands, ARefusedBetCanBeMadeAgain) {
  ASSERT_TRUE(Sit("win"));
  ASSERT_TRUE(WaitsForTurn());
  Holdem::HoldemUserBetting_Ans refusal;
  refusal.errorCode = 1;
  // Replaces the operator's own handling, so the bet is refused without being booked.
  op.Answer(refusal);
  app.Press("Half");
  app.Run(0.3);
  EXPECT_TRUE(app.Shows("Something went wrong. (1)"));
  // The usual rule must be back before the next press, or that bet would be refused too.
  op.FollowRule<Holdem::HoldemUserBetting_Req>();
  ASSERT_TRUE(IsMyTurn());
  // The refusal must leave the buttons with their amounts, else the second press would bet
  // nothing.
  EXPECT_GT(Button(TBET_BUTTONTYPE_HARF)->Chip, 0);
  app.Press("Half");
  ASSERT_TRUE(CallsDown());
  EXPECT_GT(Me().account.coin, start + 2 * kBlind);
}

TEST_F(HoldemHands, AWinnerWithoutAShowdownMayShowHisCards) {
  tables.Ask("fold-win");
  tables.Ask("show-hand");
  ASSERT_TRUE(Sit());
  ASSERT_TRUE(CallsUntil("Show my cards"));
  app.Press("Show my cards");
  EXPECT_TRUE(op.WaitFor<Holdem::HoldemHandShow_Req>());
  ASSERT_TRUE(CallsDown());
  // Nobody called, so he wins only half a blind, 500, instead of the 2K of a full hand.
  EXPECT_EQ(Me().account.coin, start + kBlind / 2);

  // Waits for a turn in which calling has a price, so that folding is a real choice.
  ASSERT_TRUE(app.Until([&] { return IsMyTurn() && Button(TBET_BUTTONTYPE_CALL)->Chip > 0; }));
  app.Press("Fold");
  EXPECT_TRUE(CallsUntil("K♣ K♦"));
}

TEST_F(HoldemHands, WhoLosesAllIsRescuedOrLeavesAfterTheResult) {
  tables.Ask("all-in-rescue");
  tables.Ask("broke");
  ASSERT_TRUE(Sit());
  // Goes all in whenever it is his turn. Choose does nothing at other times, so it can run on
  // every look.
  auto shovesUntil = [&](auto condition) {
    return app.Until([&] { return Choose({TBET_BUTTONTYPE_ALLIN}), condition(); }, 90);
  };
  ASSERT_TRUE(shovesUntil([] { return IsShown(MySeat().AniAllinAngel); }));
  EXPECT_TRUE(app.Shows("All-in rescue: 2 left"));
  // Here the operator has already taken him from the table, while the client still has the result
  // to show. That is why "wins" is awaited only afterwards.
  ASSERT_TRUE(shovesUntil([&] { return !Table(); }));
  EXPECT_TRUE(CallsUntil("wins"));
  ASSERT_TRUE(Reaches("Scene_Lobby"));
  EXPECT_EQ(MyInfo::Instance().Coin(), 0);
}

TEST_F(HoldemHands, NonsenseFromTheServerStopsNothing) {
  ASSERT_TRUE(Sit("win"));
  ASSERT_TRUE(WaitsForTurn());
  Holdem::HandCardsInfo_Ntf deal;
  deal.handCardInfo.CardInfo.resize(2);
  // One entry names a seat that doesn't exist, and the other his own seat with a card that doesn't
  // exist, so both lookups are tried.
  deal.handCardInfo.CardInfo[0].seatNum = 77;
  deal.handCardInfo.CardInfo[1].seatNum = MySeat().ServerSeatNum;
  deal.handCardInfo.CardInfo[1].cards = {999};
  Holdem::CommunityCardsInfo_Ntf runOut;
  runOut.isGameEnd = true;
  runOut.jokbo = THOLDEMJOKBO(-4);
  Holdem::HoldemGameResult_Ntf result;
  // The indexes lie beyond the pots, below zero and far out of range, and the negative one also
  // names an unknown winner.
  for (int16_t index : {1, -3, 900}) {
    Holdem::PotResultChipInfo& pot = result.resultPots.emplace_back();
    pot.potIndex = index;
    pot.jokbo = THOLDEMJOKBO(42);
    pot.winnerPlayerId = index < 0 ? "nobody" : Me().account.pid;
  }
  Holdem::HoldemEmoji_Ntf emoji;
  emoji.playerId = Me().account.pid;
  emoji.emojiType = TEMOJI_TYPE(500);
  // The list's type is written out because pointers to four different messages share no type that
  // could be deduced.
  for (const IRuxMsg* notice :
       std::initializer_list<const IRuxMsg*>{&deal, &runOut, &result, &emoji})
    op.game.Push(*notice);
  app.Run(1);
  // A step that waited for something impossible would keep the queue from ever running empty.
  EXPECT_TRUE(app.Until([] { return TableRoot().MainProc->EmptyProc(); }, 60));
}

}  // namespace
}  // namespace client
