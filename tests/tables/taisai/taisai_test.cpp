/*
 * Plays whole rounds of Taisai against the practice operator and compares the client's balance,
 * seats and chips with the operator's books. Rounds with a wanted outcome are queued by name
 * before the player sits down. Then Presses works the controls while bets are open, and PlaysHands
 * waits for the end of a round, after which both sides must agree. Messages that a normal round
 * would not bring are pushed to the client directly. The payout rule is checked on its own,
 * without a table.
 */
#include "app/base/proc_script.h"
#include "app/sound/sound.h"
#include "app/ui/object_pool.h"
#include "engine/animation/animator.h"
#include "engine/io/preferences.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "environment.h"
#include "features/security/popup_over_money.h"
#include "lobby/rooms/popup_game_room_list.h"
#include "protocol/Kavrin/Lobby/InsuranceType.h"
#include "protocol/Kavrin/Lobby/MoneyInsurance_Ntf.h"
#include "protocol/Kavrin/ReconnectGameServerInfo.h"
#include "protocol/Kavrin/ReconnectGameServer_Req.h"
#include "tables/taisai/board/chip_result.h"
#include "tables/taisai/board/side_bet_manager.h"
#include "tables/taisai/dice/dice_cast_manager.h"
#include "tables/taisai/dice/dice_history.h"
#include "tables/taisai/rooms/taisai_room_list.h"
#include "tables/taisai/seats/panels.h"
#include "tables/taisai/seats/taisai_player.h"
#include "tables/taisai/taisai_app.h"

namespace client::taisai {
namespace {

using enum Kavrin::ROOM_REQUEST_TYPE;

// The bases are built before the members, so the player is signed in and in the lobby when start
// is read.
struct Taisai : testing::Test, TaisaiApp {
  const int64_t start = Me().account.coin;

  // The gain counts from the start of the whole test, so expectations after several rounds add up.
  // The second check catches a client that shows something other than the operator's balance.
  void ExpectGain(int64_t gain) {
    EXPECT_EQ(Me().account.coin - start, gain);
    EXPECT_EQ(MyInfo::Instance().Coin(), Me().account.coin);
  }
  static TaisaiBettingPoint& Spot(TBET_TYPE type) { return *Board().GetBettingPoint(type); }
  // When no chip lies on the board, the queue of free ones must be as long as the number the pool
  // has made. A shorter queue means that a chip was never returned.
  static void ExpectAllChipsBack() {
    EXPECT_EQ(std::ssize(Board().ChipPool->ChipQueue), Board().ChipPool->CurPoolCount);
  }
};

// What one chip on the spot returns over all 216 throws, stake included.
TEST(TaisaiRules, EverySpotReturnsWhatItsOddsAndChancesSay) {
  auto returned = [](int spot) {
    int sum = 0;
    // n is read as three digits in base 6, so every throw comes up once. Odds of 0 mean a loss;
    // otherwise the stake comes back on top of the odds.
    for (int n = 0; n < 216; ++n)
      if (int odds = practice::TaisaiOdds(TBET_TYPE(spot), {n % 6 + 1, n / 6 % 6 + 1, n / 36 + 1}))
        sum += odds + 1;
    return sum;
  };
  // Each row holds the first spot, the last spot and the sum. Spots 1 and 2 win even money on 105
  // throws, as triples lose: 105 * 2. Spots 45 to 50 pay by the number of matching dice: 75 * 2 +
  // 15 * 3 + 1 * 4 = 199. The numbers 0 and 51 lie just outside the spots and return nothing.
  const std::tuple<int, int, int> cases[] = {
      {1, 2, 105 * 2},  {3, 8, 16 * 11},  {9, 14, 151},     {15, 15, 6 * 25}, {16, 16, 3 * 61},
      {17, 17, 6 * 21}, {21, 21, 25 * 7}, {22, 23, 27 * 7}, {29, 29, 3 * 61}, {30, 44, 30 * 6},
      {45, 50, 199},    {0, 0, 0},        {51, 51, 0}};
  for (auto [first, last, expected] : cases)
    for (int spot = first; spot <= last; ++spot) EXPECT_EQ(returned(spot), expected) << spot;
}

TEST_F(Taisai, RoundsArePaidAndRemembered) {
  for (auto name : {"small", "triple", "doublebonus"}) tables.Ask(name);
  ASSERT_TRUE(Sits());
  // Four bets of 10,000. With 1 2 6, Small wins 10,000, Sum 9 wins 60,000 and the pair 50,000,
  // while Single 3 loses 10,000: +110,000.
  Presses({"Small", "Sum 9", "Pair 2-6", "Single 3", "Done"});
  EXPECT_TRUE(app.Shows(", closed")) << app.ScreenInWords();
  EXPECT_TRUE(Sees("Dice: 1 2 6 = 9, Small"));
  EXPECT_TRUE(Sees("+110K"));
  ASSERT_TRUE(PlaysHands(1));
  ExpectGain(110'000);
  ExpectAllChipsBack();

  // A triple beats Small, and the other three miss.
  ASSERT_TRUE(Reaches(TTAISAI_GAME_STATE_START));
  // Pressed before the bets open, so nothing is staked yet. The same four bets go down when
  // betting starts, which is the 40,000 lost below. Any triple pays 24 to 1 on 10,000.
  Presses({"Rebet"});
  EXPECT_EQ(StakeAtOperator(), 0);
  ASSERT_TRUE(ReachesBets());
  Presses({"Any triple", "Done"});
  ASSERT_TRUE(PlaysHands(1));
  ExpectGain(110'000 - 40'000 + 240'000);

  // The statistics open by themselves, and close again.
  EXPECT_TRUE(Sees("Small 50%, triple 50%, big 0%"));
  EXPECT_TRUE(app.Shows("Before round 3: 4 4 4 = 12 Triple, 1 2 6 = 9 Small"));
  EXPECT_TRUE(app.Shows("444 Rounds ago: 1"));
  // Six dice have fallen so far. 1 and 6 came up once each and still show 17% and 16%, so the
  // figures are not rounded one by one.
  EXPECT_TRUE(app.Shows("1: 17%") && app.Shows("4: 50%") && app.Shows("6: 16%"));
  app.Run(5.5);
  EXPECT_FALSE(TableRoot().HistoryPopup->PopupRoot->IsActiveSelf());
  Presses({"Sum 9", "Done"});
  EXPECT_TRUE(Sees("x2"));
  ASSERT_TRUE(PlaysHands(1));
  // Sum 9 pays 6 to 1, doubled by the bonus: 10,000 * 6 * 2. The 310,000 is the gain of the first
  // two rounds.
  ExpectGain(310'000 + 120'000);
}

TEST_F(Taisai, BetsCanBeTakenBackAndEndAtTheLimit) {
  tables.computers = 0;
  ASSERT_TRUE(Sits());
  // Big takes no stake while Small holds one. So the two undos remove Sum 4 and the second bet on
  // Small, and the first 10,000 remains. Had Big been accepted, more would be left.
  Presses({"Small", "Chip2", "Small", "Big", "Sum 4", "Undo", "Undo"});
  EXPECT_EQ(StakeAtOperator(), 10'000);
  EXPECT_EQ(Board().TotalMyBetChip, 10'000);
  ASSERT_EQ(Spot(TBET_TYPE_Small).SortChipList.size(), 1u);
  EXPECT_EQ(Spot(TBET_TYPE_Small).SortChipList[0]->ChipValue, 10'000);
  Presses({"Undo", "Sum 5", "Small", "Undo"});
  // Undo has emptied Small again, so Big must be open once more. Holding the button then takes
  // back everything that is left.
  EXPECT_FALSE(Spot(TBET_TYPE_Big).DimObj->IsActive());
  app.Do("hold Undo 1.2");
  app.Run(0.3);
  ExpectGain(0);
  ExpectAllChipsBack();

  Presses({"Big", "Chip5", "Big", "Sum 4"});
  // The large chip is cut to what the limit still allows. Big holds the whole 10 million, and
  // nothing is left for Sum 4.
  EXPECT_EQ(StakeAtOperator(), 10'000'000);
  EXPECT_TRUE(app.Shows("You have reached the highest stake."));
  EXPECT_TRUE(app.Sees("Big 1:1, mine 10M, hot"));
  Board().SetHotPlace(false);  // as for a tie
  EXPECT_FALSE(app.Shows(", hot"));

  // The table itself shows the reasons of the first three.
  auto isRefused = [&](int code) {
    // Pushed without a request, so each code can be tried without bringing about its cause.
    TaisaiUserBetting_Ans refusal;
    refusal.errorCode = code;
    op.game.Push(refusal);
    app.Run(0.1);
  };
  for (int code : {6110, 6112, 6117}) isRefused(code);
  EXPECT_FALSE(app.Shows("Something went wrong"));
  isRefused(6054);
  EXPECT_TRUE(app.Shows("You have too few chips."));
}

TEST_F(Taisai, TheCreatorStartsHisRoomAndShakesTheDice) {
  ASSERT_TRUE(Enter({.gameCode = GAME_CODE_TAISAI, .way = ROOM_REQUEST_TYPE_CREATEROOM}));
  EXPECT_TRUE(Sees("The game starts in 2 s"));
  // The countdown has to go on after the break instead of starting anew or getting stuck.
  ASSERT_TRUE(LosesNetworkAndComesBack(0.5));
  ASSERT_TRUE(app.Until(TakesBets, 6));
  Presses({"Big", "Done"});
  ASSERT_TRUE(Reaches(TTAISAI_GAME_STATE_DICE));
  DiceCastManager& shaker = *TableRoot().DiceCastMng;
  app.Step(2);
  // Level 5 begins just above 0.748. Waiting for more than 0.81 leaves some room for the gauge to
  // move before the button is pressed.
  ASSERT_TRUE(app.Until([&] { return shaker.ImgGauge->fillAmount > 0.81f; }, 1));
  Presses({"Throw"});
  EXPECT_TRUE(shaker.AniDice->CurrentState().Name().ends_with("_5"));
  EXPECT_EQ(shaker.State, CastState::Cast);
  ASSERT_TRUE(PlaysHands(1));

  // Left alone, the dice are thrown when the time is over.
  EXPECT_TRUE(PlaysHands(1));
  EXPECT_TRUE(Sees("passed 1/5"));
  // The steps are uneven at their edges: 0.502 already belongs to level 2, level 3 reaches from
  // 0.584 to 0.666 at least, and 0.748 still belongs to level 4.
  for (auto [fill, level] :
       {std::pair{0.501f, 1}, {0.502f, 2}, {0.584f, 3}, {0.666f, 3}, {0.748f, 4}, {0.7481f, 5}})
    EXPECT_EQ(DiceCastManager::LevelOfFill(fill), level) << fill;

  // A server that leaves the choice of the animations out gets the first ones.
  ASSERT_TRUE(ReachesBets());
  TaisaiDice_Ntf plain;
  plain.diceInfo.dice1 = plain.diceInfo.dice2 = plain.diceInfo.dice3 = 4;
  op.game.Push(plain);
  Presses({"Big", "Done"});
  ASSERT_TRUE(Reaches(TTAISAI_GAME_STATE_DICE));
  op.game.Push(TaisaiDiceBounce_Ntf());
  ASSERT_TRUE(app.Until([&] { return shaker.State == CastState::Cast; }, 10));
  app.Run(0.1);
  EXPECT_EQ(shaker.AniDice->CurrentState().Name(), "DiceAniRoot_Shoot_001_1");
}

TEST_F(Taisai, TheLuckyPotNeedsAFullGaugeAndPaysWhatItShows) {
  for (auto name : {"grand", "grand", "lucky", "maxwin"}) tables.Ask(name);
  ASSERT_TRUE(Sits());
  Presses({"Sum 4", "Done"});
  // 10,000 of the 100,000 that fill the gauge, so this round brings no prize and the stake is
  // lost.
  EXPECT_TRUE(app.Shows("staked 10% of 100K"));
  ASSERT_TRUE(PlaysHands(1));
  ExpectGain(-10'000);

  // Chip2 stakes 100,000, which fills the gauge. The prize won is the item that has stopped at the
  // height of the roulette's root. If none is there, the result is a null Ref.
  auto playsForPrize = [&] {
    EXPECT_TRUE(ReachesBets());
    Presses({"Chip2", "Sum 4", "Done"});
    EXPECT_TRUE(Sees("The lucky roulette spins"));
    EXPECT_TRUE(Reaches(TTAISAI_GAME_STATE_RESULT));
    for (const auto& item : SideBet().JackPotArr3)
      if (std::abs(item->object->Position().y - SideBet().RouletteRoot->Position().y) < 1)
        return item;
    return Ref<TaisaiJackpotItem>();
  };
  ASSERT_TRUE(ReachesBets());
  // Read before the round, because the pot may change once it is paid out.
  int64_t grand = TableRoot().Data.TSJackPotInfo->grandjackpot;
  EXPECT_EQ(playsForPrize()->Type, TJACKPOT_TYPE_GrandJackPot);
  EXPECT_TRUE(Sees("Grand jackpot: " + ToText(grand, "N0")));
  ASSERT_TRUE(PlaysHands(1));
  // Both stakes on Sum 4 are lost, 10,000 and then 100,000, and the pot comes on top.
  ExpectGain(grand - 110'000);

  int64_t before = Me().account.coin;
  std::string shown = playsForPrize()->TxtRatio->text;
  ASSERT_TRUE(PlaysHands(1));
  // The stake of 100,000 is added back, which leaves the prize alone to compare with the text on
  // the roulette.
  EXPECT_EQ(ToText(Me().account.coin - before + 100'000, "N0"), shown);

  ASSERT_TRUE(ReachesBets());
  Presses({"Triple 4", "Done"});
  EXPECT_TRUE(Sees("Highest win!"));
  ASSERT_TRUE(ReachesBets());
  // A result without an entry for the player must leave the mark of the highest win off.
  auto ofOthers = std::make_shared<TaisaiGameResult_Ntf>();
  Board().StartRoutine(Board().CorShowGameResult(ofOthers, TableRoot().PlayerList));
  EXPECT_FALSE(Board().IsMaxWin);
}

TEST_F(Taisai, ALostNetworkLeadsBackIntoEveryPhase) {
  ASSERT_TRUE(Sits());
  ASSERT_TRUE(PlaysHands(1));
  // Counted after a full round, and compared at the end to show that restoring the table does not
  // pile up groups of chips.
  const size_t chipGroups = Board().BetTypeChipRoot->ChildCount();
  for (auto phase : {TTAISAI_GAME_STATE_BETTING, TTAISAI_GAME_STATE_DOUBLE, TTAISAI_GAME_STATE_DICE,
                     TTAISAI_GAME_STATE_RESULT}) {
    SCOPED_TRACE(EnumName(phase));
    ASSERT_TRUE(ReachesBets());
    Presses({"Chip1", "Sum 10"});
    // Done would end the player's own betting, and the first pass has to come back while he can
    // still bet.
    if (phase != TTAISAI_GAME_STATE_BETTING) Presses({"Done"});
    ASSERT_TRUE(Reaches(phase));
    // Cuts the network in the middle of the payout, when chips are on the move.
    if (phase == TTAISAI_GAME_STATE_RESULT) ASSERT_TRUE(app.Sees("Paid to me", 20));
    ASSERT_TRUE(LosesNetworkAndComesBack(1));
    app.Run(0.2);
    EXPECT_TRUE(app.Shows("My stake: "));
    if (phase == TTAISAI_GAME_STATE_BETTING) {
      // The stake comes back from the operator and the player may go on: one more press makes
      // 20,000.
      EXPECT_EQ(Spot(TBET_TYPE_Sum10).MyBettingChip, 10'000);
      EXPECT_EQ(Board().MyBetState, MyBettingState::Betting);
      Presses({"Sum 10", "Done"});
      EXPECT_EQ(Board().TotalMyBetChip, 20'000);
    }
    ASSERT_TRUE(PlaysHands(1));
    EXPECT_EQ(MyInfo::Instance().Coin(), Me().account.coin);
  }
  ExpectAllChipsBack();
  EXPECT_EQ(Board().BetTypeChipRoot->ChildCount(), chipGroups);
  for (const auto& spot : Board().BetPointList)
    EXPECT_EQ(spot->object, spot->AniRoot->object->Parent());
}

TEST_F(Taisai, ReservationsWaitForTheEndOfTheRound) {
  ASSERT_TRUE(Sits());
  int64_t first = Table()->setup.room.rid;
  Presses({"Big", "Menu", "Leave"});
  // The second call finds no reservation any more. That must not show up as an error.
  for (int press = 0; press < 2; ++press) TableRoot().Menu->OnClickCancleRoomLeaveReserve();
  app.Run(0.2);
  EXPECT_TRUE(app.Shows("Leaving is cancelled."));
  EXPECT_FALSE(app.Shows("Something went wrong"));
  // The later reservation replaces the earlier one, so the player ends up in another room and not
  // in the lobby.
  Presses({"Menu", "Leave", "Menu", "Move room", "Done"});
  EXPECT_TRUE(app.Shows("Cancel the move"));
  ASSERT_TRUE(app.Until([&] { return Table() && Table()->setup.room.rid != first; }, 60));
  ASSERT_TRUE(ReachesTable() && ReachesBets());

  Presses({"Menu", "Make a room"});
  EXPECT_TRUE(Sees("The game starts in"));
  ASSERT_TRUE(ReachesBets());
  Presses({"Big", "Menu", "Leave", "Done"});
  EXPECT_TRUE(app.Until([&] { return IsIn("Scene_Lobby"); }, 60));
  EXPECT_EQ(MyInfo::Instance().Coin(), Me().account.coin);
}

TEST_F(Taisai, APoorServerKeepsNobodyAtTheTable) {
  ASSERT_TRUE(Sits());
  TaisaiEnterRoom_Ntf watcher;
  watcher.enterPlayerInfo.playerId = "watcher";
  // Seat -1 marks someone who only watches, so he must not become a player of the table.
  watcher.enterPlayerInfo.seatNum = -1;
  op.game.Push(watcher);
  // The lowest possible number must show as 0% instead of a negative share.
  SideBet().SetJackPotGuage(INT64_MIN);
  app.Run(1);
  EXPECT_FALSE(TableRoot().GetPlayer("watcher"));
  EXPECT_TRUE(app.Shows("staked 0% of"));

  op.Ignore<TaisaiMoveRoom_Req>();
  Presses({"Menu", "Move room"});
  EXPECT_TRUE(app.Sees("The server does not answer.", 60));

  // The state of the table comes once more while the result is on show.
  ASSERT_TRUE(ReachesBets());
  Presses({"Big", "Done"});
  ASSERT_TRUE(Reaches(TTAISAI_GAME_STATE_RESULT));
  app.Run(1);
  // Asks for the table's state in the middle of the result. The repeated state must not hold the
  // client there: the next round has to open for bets.
  Kavrin::ReconnectGameServer_Req again;
  again.reconnectInfo = tables.WayBack(Me()).reconnectInfo;
  SendToGame(again);
  ASSERT_TRUE(app.Until([] { return TableRoot().CurGameState != TTAISAI_GAME_STATE_RESULT; }, 30));
  ASSERT_TRUE(ReachesBets());

  // Dice that are never thrown may not be covered, but not for ever.
  TaisaiDice_Ntf endless;
  // The menu stays closed while the dice are out, but 30 seconds later it opens although nobody
  // has thrown.
  endless.diceCastTime = 30'000;
  op.game.Push(endless);
  Presses({"Big", "Done"});
  ASSERT_TRUE(Reaches(TTAISAI_GAME_STATE_DICE));
  Presses({"Menu"});
  EXPECT_FALSE(app.Shows("Move room"));
  app.Run(30);
  Presses({"Menu"});
  EXPECT_TRUE(app.Shows("Move room"));
}

TEST_F(Taisai, AResultCountsThatLeavingCutsShort) {
  ASSERT_TRUE(Sits());
  Presses({"Big", "Done"});
  ASSERT_TRUE(Reaches(TTAISAI_GAME_STATE_DICE));
  TaisaiGameResult_Ntf result;
  GameResultUserInfo& mine = result.vecGameResultUserInfo.emplace_back();
  mine.playerId = MyInfo::Instance().PID();
  // The operator's books and the message both get the 20,000, so the two agree.
  mine.chips = Me().account.coin += 20'000;
  op.game.Push(result);
  // Sent right behind the result, before the client has had time to show it. The balance must
  // include the win all the same.
  Table()->SendAway(*Table()->At(TableRoot().Data.TSMyplayerInfo->seatNum),
                    practice::Table::kAsked);
  ASSERT_TRUE(app.Until([&] { return IsIn("Scene_Lobby"); }, 10));
  EXPECT_EQ(MyInfo::Instance().Coin(), Me().account.coin);
}

TEST_F(Taisai, AWatcherCannotBetAndAnIdlePlayerLosesHisSeat) {
  tables.computers = 5;
  int64_t rid = house.Open({.gameCode = GAME_CODE_TAISAI, .channel = 3, .players = 5}).rid;
  // Five computers fill the room, so the player comes in as a watcher. His press on Big must not
  // even lead to a request.
  ASSERT_TRUE(Enter({GAME_CODE_TAISAI, ROOM_REQUEST_TYPE_ENTER_OBSERVER, rid}) && ReachesBets());
  Presses({"Big"});
  EXPECT_FALSE(op.Take<TaisaiUserBetting_Req>());
  EXPECT_TRUE(app.Shows("Watching"));
  EXPECT_FALSE(TableRoot().GetMyPlayer());
  ASSERT_TRUE(PlaysHands(2));
  for (const practice::GuestPtr& guest : Table()->Players())
    EXPECT_EQ(TableRoot().GetPlayer(guest->Id())->PlayerInfo->chips, Table()->Chips(*guest));
  Presses({"Menu", "Leave"});
  // Named in full, because TaisaiApp::Reaches for the game's states hides the one for scenes.
  ASSERT_TRUE(StartApp::Reaches("Scene_Lobby"));
  app.Run(3);

  tables.computers = 1;
  ASSERT_TRUE(Sits());
  // Four rounds without a bet are allowed. The fifth one passed costs the seat.
  EXPECT_TRUE(PlaysHands(4));
  EXPECT_TRUE(app.Until([&] { return IsIn("Scene_Lobby"); }, 70));
}

TEST_F(Taisai, SeatsShowEmoticonsProfilesAndMoneyNotices) {
  for (auto name : {"saving", "refund"}) tables.Ask(name);
  ASSERT_TRUE(Sits());
  // The second emoticon follows too soon after the first and is not shown.
  Presses({"Emoticons", "Haha", "Emoticons", "Sad"});
  EXPECT_TRUE(app.Shows("says \"Haha\""));
  EXPECT_FALSE(app.Shows("says \"Sad\""));
  Presses({"Menu", "Only my chips", "Sound: on"});
  EXPECT_TRUE(Managers::Sound().IsMuteAudioMixerGroupAll());
  Presses({"Sound: off", "Close the menu", "Big", "Done"});
  EXPECT_FALSE(Managers::Sound().IsMuteAudioMixerGroupAll());
  EXPECT_EQ(Preferences::GetString(kShowOnlyMyChip), "On");
  EXPECT_TRUE(Sees("saved 100 chips"));
  ASSERT_TRUE(ReachesBets());
  Presses({"You"});
  EXPECT_TRUE(app.Shows("Profile of " + MyInfo::Instance().NickName() + ": 1 rounds"));
  app.Run(3);
  EXPECT_FALSE(app.Shows("Profile of") || app.Shows(", others"));

  // Taking back a bet that was hidden leaves no debt on its spot.
  TaisaiUserBettingReset_Ntf undo;
  // Nothing is known of this bet on Six, so taking it back must leave the total at 0, not at -500.
  undo.playerId = "somebody";
  undo.subbetInfo.betType = TBET_TYPE_Six;
  undo.subbetInfo.subValue = 500;
  op.game.Push(undo);
  Kavrin::OverMoney_InGame_Ntf over;
  over.pid = Table()->At(0)->Id();
  over.gold = 777;
  op.game.Push(over);
  Presses({"Big", "Done"});
  EXPECT_EQ(Spot(TBET_TYPE_Six).TotalChip, 0);
  ASSERT_TRUE(PlaysHands(1));
  EXPECT_EQ(TableRoot().GetPlayer(over.pid)->PlayerInfo->chips, 777);
  app.Run(2.5);
  EXPECT_EQ(MyInfo::Instance().Coin(), Me().account.coin);
}

TEST_F(Taisai, ARefundAndChipsAboveTheLimitChangeTheSeat) {
  for (auto name : {"refund", "over-money", "big"}) tables.Ask(name);
  ASSERT_TRUE(Sits());
  for (int round = 0; round < 2; ++round) {
    ASSERT_TRUE(ReachesBets());
    Presses({"Big", "Done"});
    ASSERT_TRUE(PlaysHands(1));
    // Leaves time for notices that follow the result before the balances are compared.
    app.Run(2.5);
    EXPECT_EQ(TableRoot().GetMyPlayer()->PlayerInfo->chips, Me().account.coin);
    EXPECT_EQ(MyInfo::Instance().Coin(), Me().account.coin);
  }
  EXPECT_TRUE(World::Current().FindComponent<Popup_OverMoney>());

  // What is told during the bets knows neither those that follow nor the result.
  Presses({"Close"});
  ASSERT_TRUE(ReachesBets());
  app.Run(3);
  Kavrin::Lobby::MoneyInsurance_Ntf insurance;
  insurance.type = static_cast<int>(Kavrin::Lobby::InsuranceType::InsuranceType_GoldPayment);
  // This amount does not include the bet that comes next. Once the dice are out, the seat has to
  // show it less the stake.
  insurance.userMoney = Me().account.coin += 12'345;
  op.lobby.Push(insurance);
  app.Run(0.2);
  Presses({"Big", "Done"});
  ASSERT_TRUE(Reaches(TTAISAI_GAME_STATE_DICE));
  EXPECT_EQ(TableRoot().GetMyPlayer()->PlayerInfo->chips, Me().account.coin);
  Kavrin::OverMoney_InGame_Ntf earlier;
  earlier.pid = Me().account.pid;
  // The balance after the stake and before the win. It must not overwrite the higher amount that
  // the result brings.
  earlier.gold = Me().account.coin;
  op.game.Push(earlier);
  ASSERT_TRUE(PlaysHands(1));
  EXPECT_GT(Me().account.coin, earlier.gold);
  EXPECT_EQ(TableRoot().GetMyPlayer()->PlayerInfo->chips, Me().account.coin);
}

TEST_F(Taisai, TheRankingIsShownBesideTheTable) {
  ASSERT_TRUE(Sits());
  EXPECT_TRUE(Sees("No rank") && Sees("Reward: -"));
}

TEST_F(Taisai, ARestoreWithoutARoomEndsInTheLobby) {
  ASSERT_TRUE(Sits());
  TableRoot().GameRestore();
  app.Run(6);
  ASSERT_TRUE(IsAtTable());
  // A restore with a known room has just brought the player back. Without a number there is
  // nothing to return to.
  TableRoot().Data.TSRid = 0;
  TableRoot().GameRestore();
  EXPECT_TRUE(app.Until([&] { return IsIn("Scene_Lobby"); }, 80));
}

TEST_F(Taisai, AmountsAreSplitIntoStacksAndTheSelectorFollowsTheBalance) {
  // Both sides are set, so the client and the operator start from the same balance.
  Me().account.coin = 1'000'000;
  MyInfo::Instance().SetCoin(1'000'000);
  ASSERT_TRUE(Enter({.gameCode = GAME_CODE_TAISAI, .channel = 1}) && ReachesBets());
  // The counts begin with the lowest chip: 12,345 is 5 of 1, 4 of 10, 3 of 100, 2 of 1,000 and 1
  // of 10,000. For 99,999 the two lowest stay empty, so the stacks stand for 99,900.
  EXPECT_EQ(TaisaiBettingPoint::CreateChipCount(12'345), (ChipCounts{5, 4, 3, 2, 1}));
  EXPECT_EQ(TaisaiBettingPoint::CreateChipCount(99'999), (ChipCounts{0, 0, 9, 9, 9}));
  EXPECT_EQ(TaisaiSideBetManager::CreateChipCount(99'999), (ChipCounts{0, 30, 9, 9, 9}));
  TaisaiChipResult& result = *Board().ChipResult;
  result.StartRoutine(result.CorShowResult(12'345));
  // 5 + 4 + 3 + 2 + 1 chips. The list is read with no frame in between, so the routine has to fill
  // it before it first waits.
  ASSERT_EQ(result.ChipResultInfoList.size(), 15u);
  EXPECT_EQ(result.ChipResultInfoList[12], (TaisaiChipResultInfo{100, 3}));

  Presses({"Chip4"});  // of 100, 1,000, 5,000 and 10,000
  // The choice falls to the highest chip the balance still covers: 1,000 for 4,000 and 100 for
  // 500. With 50 no chip is left, and the border disappears.
  for (auto [chips, chosen] : {std::pair{4'000, 1'000}, {500, 100}, {50, 0}}) {
    TableRoot().GetMyPlayer()->SetChip(chips);
    EXPECT_EQ(Board().ImgSelectChipBorder->IsActive() ? Board().CurSelectChip->ChipValue : 0,
              chosen);
    for (const Ref<TaisaiSelectChip>& chip : Board().SelectChipArr)
      EXPECT_EQ(chip->GetComponent<Button>()->interactable, !chip->IsDisabled());
  }
}

TEST_F(Taisai, TheRoomListSortsAndLeadsToASeat) {
  for (auto [channel, players] : {std::pair{3, 5}, {1, 2}, {4, 4}})
    house.Open({.gameCode = GAME_CODE_TAISAI, .channel = channel, .players = players});
  RoutineHandle move = Forget(QuickMenuLinkTasks::MoveLobbyTask(
      {.GameCode = GAME_CODE_TAISAI, .ChannelMode = CARD_GAME_CHANNEL_MODE::POKERCHIP}));
  ASSERT_TRUE(app.Until([&] { return !move.IsRunning(); }));
  PopupGameRoomList::Open(GAME_CODE_TAISAI, PopupGameRoomList::CustomMode::None);
  ASSERT_TRUE(Sees("4/5")) << app.ScreenInWords();
  EXPECT_TRUE(app.Shows("500M"));  // the jackpot of its channel

  TaisaiRoomListView& view = *World::Current().FindComponent<TaisaiRoomListView>();
  auto seats = [&] {
    std::string order;
    for (const auto& room : view.RoomItems) order += std::to_string(room.cntCurrentSeat);
    return order;
  };
  // The second press turns the order round, so the room opened last comes first. Each digit is the
  // number of players in one room.
  Presses({"By number", "By number"});
  EXPECT_EQ(seats(), "425");
  // This is the room with two players, which therefore moves to the front when sorted by win rate.
  view.RoomItems[1].bestWinRate = 60;
  Presses({"By win rate"});
  EXPECT_EQ(seats(), "245");

  // One room is full, and one is for players with fewer chips.
  auto rows = view.object->GetComponentsInChildren<TaisaiRoomListItem>();
  // The room with four players is left. It lies in channel 4, which the last check confirms.
  std::erase_if(rows, [](const auto& row) { return !row->IsAvailableCondition(); });
  ASSERT_EQ(rows.size(), 1u);
  app.Press(rows[0]->JoinStateBtn);
  ASSERT_TRUE(ReachesTable());
  EXPECT_EQ(TableRoot().Data.TSChannelCode, TCHANNEL_CODE_GRAND);
}

// Any button at any time, with computers coming and going and a network that fails.
// SOAK=2000 makes it so many rounds, and SEED=6 others.
TEST_F(Taisai, Soak) {
  const int rounds = EnvironmentNumber("SOAK").value_or(15);
  tables.computers.reset();
  ASSERT_TRUE(Sits());
  // A fixed seed makes a failed run repeatable. All choices draw from this one sequence, so an
  // added or removed draw changes everything after it.
  std::mt19937 random(EnvironmentNumber("SEED").value_or(7));
  // Runs on each frame. It keeps a bet on the table whenever possible, since a player who passes
  // too many rounds loses his seat. About one frame in twelve also clicks some button, except
  // those named here.
  auto play = [&] {
    if (TakesBets() && Board().TotalMyBetChip == 0)
      Board().BetPointList[random() % 50]->OnClickBettingPoint();
    if (random() % 12 != 0) return;
    auto buttons = TableRoot().object->GetComponentsInChildren<Button>();
    Button& button = *buttons[random() % buttons.size()];
    if (!button.object->name.starts_with("Room") && button.object->name != "Chip5") button.Click();
  };
  // Counts animators, hidden ones included, but leaves out the chips, because their pools may
  // grow. What remains has to stay nearly constant, or something is left behind each round.
  auto countObjects = [] {
    int chips =
        Board().ChipPool->CurPoolCount + static_cast<int>(SideBet().ChipPool->object->ChildCount());
    return std::ssize(TableRoot().object->GetComponentsInChildren<Animator>(true)) - chips;
  };
  const auto objects = countObjects();
  for (int round = 0; round < rounds; ++round) {
    SCOPED_TRACE(round);
    if (random() % 5 == 0) {
      // Plays on for a random number of frames first, so the break can fall into any phase.
      for (auto frames = random() % 1800; frames > 0; --frames, app.Step()) play();
      ASSERT_TRUE(LosesNetworkAndComesBack(static_cast<double>(1 + random() % 8)));
    }
    ASSERT_TRUE(PlaysHands(1, play)) << app.ScreenInWords();
    ASSERT_EQ(MyInfo::Instance().Coin(), Me().account.coin);
    ASSERT_TRUE(app.Errors().empty());
    if (Me().account.coin < start / 2) {  // keeps him at the table
      // The operator and the seat are raised together, or the balances would differ in the next
      // round.
      Me().account.coin = start;
      TableRoot().GetMyPlayer()->SetChip(start);
    }
  }
  EXPECT_LE(countObjects(), objects + 10);  // icons and emoticons
  EXPECT_LT(Board().ChipPool->CurPoolCount, 1000);
}

}  // namespace
}  // namespace client::taisai
