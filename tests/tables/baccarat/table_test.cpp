// The Baccarat table against the practice operator, played by its controls.
#include <cstdlib>

#include "app/assets/assets.h"
#include "engine/core/screen.h"
#include "engine/ui/button.h"
#include "environment.h"
#include "lobby/bars/level_commands.h"
#include "lobby/rooms/popup_game_room_list.h"
#include "practice/missions/activity.h"
#include "protocol/Kavrin/Baccarat/BaccaratAnimationEnd_Req.h"
#include "protocol/Kavrin/BanishFromRoom_Req.h"
#include "tables/baccarat/baccarat_app.h"
#include "tables/baccarat/roads/main_roads.h"
#include "tables/baccarat/rooms/baccarat_room_list.h"
#include "tables/baccarat/seats/payback_rank.h"

namespace client {
namespace {

using namespace baccarat;

// Plays the table through its controls and compares two accounts of the same money: Chips() is
// what the operator has booked, MyInfo what the client believes. Tests ask for named rounds with
// tables.Ask, which are dealt in the order asked, then sit down, wait for the betting phase, press
// controls and finish the round. An ASSERT in a helper or lambda ends just that function, so the
// test goes on after it.
struct Baccarat : testing::Test, BaccaratApp {
  // Raises a message inside the client as if it had arrived. The operator knows nothing of it, so
  // its own table stays as it was.
  template <class M>
  static void Receive(M message) {
    NetworkBroadcaster::On<M>().Raise(std::make_shared<M>(std::move(message)));
  }
  // Compares his own balance, then seat by seat who sits there and with how many chips. Occupancy
  // is asserted first, because player is dereferenced after it.
  void ExpectBalancesAgree() {
    EXPECT_EQ(MyInfo::Instance().Coin(), Chips());
    for (int seat = 0; seat < kSeats; ++seat) {
      practice::GuestPtr guest = Table()->At(seat);
      const bct::PlayerInfo* player = Root().Data.PlayerAt(seat);
      ASSERT_EQ(guest != nullptr, player != nullptr) << seat;
      if (guest) EXPECT_EQ(player->chips, Table()->Chips(*guest)) << seat;
    }
  }
  // He must be seated: a watcher's seat is negative and has no entry here.
  static Bct_User& SeatOfMine() { return *Root().bct_User.at(Root().Data.MySeat()); }
  void FinishRound() {
    ASSERT_TRUE(PlaysHands(1)) << app.ScreenInWords();
    app.Run(0.2);
  }
};

TEST_F(Baccarat, NamedRoundsAreShownAndPaid) {
  struct Round {
    const char* situation;
    std::vector<const char*> presses, shown;
    double gain;  // in the lowest chips
  };
  // The order matters, as a rebet repeats an earlier round. "player" leaves two chips each on
  // Player and Tie, which win 2 and lose 2. Rebet in "tie", they gain 2 x 8 = 16, and the Player
  // stake comes back. "super-six" gains half a chip on Banker and 12 on Super Six.
  const Round rounds[] = {
      {"player", {"Bet on Player", "Bet on Tie", "Double"}, {"[9♣]", "Natural", "Player wins!"}, 0},
      {"banker", {"Bet on Player", "Take back", "Bet on Banker"}, {"Banker wins!", "+"}, 1},
      {"tie", {"Rebet Player"}, {"A tie!"}, 16},
      {"pairs", {"Bet on a Player pair", "Bet on a Banker pair"}, {"Pair"}, 22},
      {"super-six", {"Rebet Banker", "Bet on Super Six"}, {"[K♣]", "Super Six!"}, 12.5},
      {"third-cards", {"Bet on Banker"}, {"[4♣]", "[3♦]", "= 7"}, -1},
      {"squeeze", {"Bet on Player"}, {"being squeezed", "[3♦]", "Player wins!"}, 1},
      {"cancelled", {"Bet on Player"}, {"The round is cancelled"}, 0}};
  for (const Round& round : rounds) tables.Ask(round.situation);
  ASSERT_TRUE(Sits());
  for (const Round& round : rounds) {
    SCOPED_TRACE(round.situation);
    ASSERT_TRUE(ReachesBetting()) << app.ScreenInWords();
    int64_t before = Chips();
    // Some texts appear when the hand is already over. FinishRound would then play another one,
    // and its result would spoil the comparison.
    int hand = Table()->handsPlayed;
    for (const char* control : round.presses) Press(control);
    for (const char* text : round.shown) ASSERT_TRUE(Sees(text)) << text << app.ScreenInWords();
    if (Table()->handsPlayed == hand) FinishRound();
    // Computed as a double, since 12.5 lowest chips need not be a whole multiple of the stake.
    EXPECT_EQ(Chips() - before, round.gain * static_cast<double>(MinBet()));
    ExpectBalancesAgree();
  }
  Press("Roads");
  // Seven of the eight rounds count, as the cancelled one leaves no result. Player has won four of
  // them, and 4 / 7 is 57.1%.
  EXPECT_TRUE(app.Shows("4 (57.1%)")) << app.ScreenInWords();
}

TEST_F(Baccarat, ButtonsFollowTheStakes) {
  ASSERT_TRUE(Sits(true) && ReachesBetting());
  // One character per button, in the order of their numbers: x is offered, a dot is not.
  auto offered = [] {
    std::string all;
    for (int button = 0; button < kButtons; ++button) all += Offers(button) ? 'x' : '.';
    return all;
  };
  EXPECT_EQ(offered(), "xxxxx..x....");  // a classic table has no Super Six
  app.Run(2);
  // The operator leaves this request unanswered, so the profile stays pending while he bets.
  op.Ignore<bct::ProfileInRoom_Req>();
  Press("Profile 1");
  app.Run(2.5);  // a profile that doesn't come must not cost him the round
  Press("Bet on Player");
  EXPECT_EQ(offered(), "x.xxx.xxx...");

  Press("Chip MAX");
  Press("Bet on Player");
  app.Run(2);
  EXPECT_TRUE(Root().JoinedMaxBet());  // it has filled the spot up
  Press("Bet on Player");
  EXPECT_TRUE(app.Shows("That spot holds your maximum bet."));
  Press("Take back");
  // Taking everything back must restore exactly the buttons from before the first bet.
  EXPECT_EQ(offered(), "xxxxx..x....");
  EXPECT_FALSE(Root().IsMadeMyBet());
  // After a pass he has no more say in this round, so no button remains.
  Press("Pass");
  EXPECT_EQ(offered(), "............");
  Press("Roads");
  EXPECT_TRUE(app.Shows("Tie")) << app.ScreenInWords();
  EXPECT_FALSE(app.Shows("Super Six")) << app.ScreenInWords();
}

TEST_F(Baccarat, CutCardEndsTheShoe) {
  tables.Ask("cut-card");
  ASSERT_TRUE(Sits());
  ASSERT_TRUE(Sees("last round of the shoe"));
  FinishRound();
  // A shoe is eight decks, 8 x 52 = 416 cards. The client's curCard counts what is left: after 6
  // dealt cards it would be 410.
  int dealt = 416 - Table()->luck.CardsLeft();
  EXPECT_EQ(Root().curCard, 416 - dealt);
  // The last round still belongs to the old shoe's road. Data and drawn board are emptied when the
  // next betting phase opens, not earlier.
  EXPECT_EQ(Root().Data.bctGameInfo.mainRoad.roads.size(), 1u);
  ASSERT_TRUE(ReachesBetting());
  EXPECT_TRUE(Root().Data.bctGameInfo.mainRoad.roads.empty());
  EXPECT_TRUE(PartOf<WonmeBoard>(Root().object)->wonmeList.empty());
}

TEST_F(Baccarat, AccountNoticesReachTheBalances) {
  for (const char* situation :
       {"gold-saving", "redraw", "over-money", "chip-insurance", "money-insurance"})
    tables.Ask(situation);
  ASSERT_TRUE(Sits());
  // The first is a copy of the operator's account, the second a reference to the client's live
  // one. The checks below therefore compare the client's present state with the past.
  const Kavrin::UserInfo_VPClient before = Me().account,
                                  &shown = MyInfo::Instance().userInfo_client;
  // One hand for each situation asked for above.
  ASSERT_TRUE(PlaysHands(5));
  app.Run(0.3);
  EXPECT_EQ(shown.goldBank, before.goldBank + MinBet());
  // With 1,000 chips and a lowest bet of 10, this expects 500 + 100 = 600.
  EXPECT_EQ(shown.coin, before.coin / 2 + 10 * MinBet());
  EXPECT_GT(shown.money, before.money);
  EXPECT_TRUE(app.Shows("5 more rounds without a bet"));
  ExpectBalancesAgree();
}

TEST_F(Baccarat, AStakeThatIsTakenBackIsInTheLobby) {
  auto leaves = [this] {
    ChooseInMenu("Leave");
    ASSERT_TRUE(app.Until([] { return Scenes::Current().IsLoaded("Scene_Lobby"); }, 90));
    EXPECT_EQ(MyInfo::Instance().Coin(), Chips());
  };
  // Leaves the client with a balance that lacks the stake on the table. Whatever returns the stake
  // has to add it again.
  auto bets = [this] {
    ASSERT_TRUE(Sits() && ReachesBetting());
    Press("Bet on Player");
    app.Do("account bank");  // tells the balance without the stake
  };
  bets();
  Press("Take back");
  leaves();

  bets();
  // What the lobby tells before the steps have run is newer than they are.
  for (const char* request : {"Take back", "Stand up"}) {
    // Holds up the table's queue of steps, so that the steps of the request are still waiting when
    // the newer balance arrives.
    Root()._procScript->AddHoldProc("Slow");
    // Standing up is an entry of the menu, which has to be opened first.
    if (request == std::string_view("Stand up")) Press("Menu");
    Press(request);
    // One chip more makes the new balance differ from what the waiting steps know. If they
    // overwrote it when released, the comparison below would be off.
    ++Me().account.coin;
    app.Do("account bank");
    app.Run(0.2);
    Root()._procScript->DeleteProc("Slow");
    app.Run(1);
    EXPECT_EQ(MyInfo::Instance().Coin(), Chips()) << request;
  }
  leaves();
}

// With a stake on the table, leaving, standing up, moving and making a room are reserved until the
// result. Each part below bets first, then reserves one of them.
TEST_F(Baccarat, ReservationsWaitForTheResult) {
  tables.Ask("player");
  ASSERT_TRUE(Sits() && ReachesBetting());
  int64_t before = Chips(), stake = MinBet();
  Press("Bet on Player");
  ChooseInMenu("Leave");
  bct::BaccaratStandUp_Ans refusal;
  // The refusal of standing up must leave the earlier reservation to leave in force, so "Cancel
  // leaving" is still there.
  refusal.errorCode = 30;
  op.Answer(refusal);
  ChooseInMenu("Stand up");
  // Ends the canned refusal, so that the later request is answered by the operator's normal rule.
  op.FollowRule<bct::BaccaratStandUp_Req>();
  EXPECT_TRUE(app.Shows("Cancel leaving"));
  app.Run(5);  // the toast
  // The second press comes before the first is answered. It must not bring up an error.
  for (int press = 0; press < 2; ++press) Root().button_Cancle_Book->OnButtonCancel();
  app.Run(1);
  EXPECT_TRUE(app.Shows("You are staying in the room."));
  EXPECT_FALSE(app.Shows("Something went wrong"));
  ChooseInMenu("Stand up");
  FinishRound();
  EXPECT_TRUE(app.Shows("You are watching."));
  // The round asked for was a win for Player, which pays one to one.
  EXPECT_EQ(MyInfo::Instance().Coin(), before + stake);

  ASSERT_TRUE(Sees("Place your bets"));
  EXPECT_FALSE(Offers(kPlayer));
  Press("Take seat 6");
  Press("Bet on Tie");
  // Room numbers are compared because the new table looks like the old one; being at a table alone
  // wouldn't prove the move.
  int64_t room = Table()->setup.room.rid;
  ChooseInMenu("Move room");
  ASSERT_TRUE(app.Until([&] { return IsAtTable() && Table()->setup.room.rid != room; }, 90));

  ASSERT_TRUE(ReachesBetting());
  Press("Bet on Tie");
  room = Table()->setup.room.rid;
  ChooseInMenu("Make a room");
  ASSERT_TRUE(app.Until([&] { return IsAtTable() && Table()->setup.room.rid != room; }, 90));
  EXPECT_EQ(Table()->Owner()->player, &Me());

  ASSERT_TRUE(ReachesBetting());
  Press("Bet on Banker");
  ChooseInMenu("Leave");
  ASSERT_TRUE(app.Until([] { return Scenes::Current().IsLoaded("Scene_Lobby"); }, 90));
  EXPECT_EQ(MyInfo::Instance().Coin(), Chips());
}

// Labels count seats from one, the data from zero: "Profile 2" belongs to PlayerAt(1).
TEST_F(Baccarat, OwnerKicksAndClosesSeats) {
  tables.computers = 1;
  ASSERT_TRUE(Sits(false, Way::ROOM_REQUEST_TYPE_CREATEROOM) && ReachesBetting());
  Press("Emoticons");
  Press("Haha");
  EXPECT_TRUE(app.Shows("says haha"));
  // The profile is opened while the seat bears another id, and the real one returns before OK. The
  // kick was meant for someone who has left, so no request may go out.
  std::string guest = std::exchange(Root().Data.PlayerAt(1)->playerId, "his predecessor");
  Press("Profile 2");
  Press("Kick");
  Root().Data.PlayerAt(1)->playerId = guest;
  Press("OK");
  EXPECT_FALSE(op.Take<Kavrin::BanishFromRoom_Req>());
  Press("Profile 2");
  Press("Kick");
  Press("OK");
  Press("Profile 2");
  // Nobody is to fill the seat again once the kicked player has gone after the round.
  tables.computers = 0;
  FinishRound();
  EXPECT_FALSE(Root().Data.PlayerAt(1) || app.Shows("Kick"));

  ASSERT_TRUE(ReachesBetting());
  Press("Bet on Banker");
  for (int seat = 2; seat <= kSeats; ++seat) {
    // Dealing at once is offered only when no other player can join, so it stays hidden until the
    // last free seat is closed.
    EXPECT_FALSE(Offers(kComplete));
    Press("Close seat " + std::to_string(seat));
  }
  EXPECT_EQ(Table()->AddComputer(), nullptr);
  Press("Deal now");
  EXPECT_TRUE(Root().Eft_bct_cardfly_Player[1]->IsActive());
  FinishRound();

  ChooseInMenu("Stand up");      // the last player to go leaves the room without an owner
  bct::RoomOwnerInfo_Ntf owner;  // but another server may go on naming him
  owner.ownerInfo.playerId = Me().account.pid;
  // A negative seat marks an owner who is watching. Though the id is his, he must not get the
  // owner's controls over seats.
  owner.ownerInfo.seatNum = -1;
  Receive(owner);
  EXPECT_FALSE(app.Shows("Open seat"));
  Press("Take seat 1");
  EXPECT_EQ(Root().Data.MySeat(), 0);
}

TEST_F(Baccarat, ComesBackIntoEveryPhase) {
  // A display cutout moves the seats. Their place is noted after the first round and compared at
  // the end, since each return could apply the shift once more.
  Screen::Current().cutout = Rect{0, 20, 1280, 700};
  ASSERT_TRUE(Sits() && ReachesBetting());
  FinishRound();
  Vec2 seatsPlace = Root().PlayersRoot->AnchoredPosition();
  // Each text marks a phase of the round at which the network is lost, from betting to the time
  // after the result.
  for (const char* moment : {"Place your bets", "[?]", "= ", "top win"}) {
    SCOPED_TRACE(moment);
    tables.Ask("player");
    ASSERT_TRUE(ReachesBetting());
    int64_t before = Chips();
    Press("Bet on Player");
    ASSERT_TRUE(Sees(moment));
    ASSERT_TRUE(LosesNetworkAndComesBack());
    Bct_User& mine = SeatOfMine();
    // The seat's money still includes what lies on the table, while the operator has already
    // deducted it: 1,000 with a stake of 10 goes with 990.
    EXPECT_EQ(mine.money - mine.totalBetMoney, Chips());
    ASSERT_TRUE(ReachesBetting());
    FinishRound();
    EXPECT_EQ(Chips(), before + MinBet());
    ExpectBalancesAgree();
    // A return must neither repeat nor lose a round on the drawn road.
    EXPECT_EQ(PartOf<YukmeBoard>(Root().object)->GetActiveObjCount(),
              std::ssize(house.Find(Table()->setup.room.rid)->roads));
  }
  EXPECT_EQ(Root().PlayersRoot->AnchoredPosition(), seatsPlace);
}

TEST_F(Baccarat, StakesThatLieOnTheTableAreNotOfferedAgainAfterAReturn) {
  ASSERT_TRUE(Sits() && ReachesBetting());
  Bct_ButtonChip& chip = *Root().bct_ButtonChip[1];
  // One and a half chips: with a chip of 200 he owns 300. After one bet 100 remain, so that chip
  // must be disabled. Counting the stake twice after the return would leave it enabled.
  Me().account.coin = Root().Data.GetMyBctPlayerInfo()->chips = chip.coinVal * 3 / 2;
  SeatOfMine().SetMoney(Chips());
  Root().OnButtonCoin(chip);
  Press("Bet on Player");
  ASSERT_TRUE(LosesNetworkAndComesBack(1));
  EXPECT_TRUE(chip.Image_Disable->IsActive());
  Press("Chip MAX");
  Press("Bet on Tie");
  // The maximum chip takes the remaining half, which shows that the rest can still be bet to the
  // last chip.
  EXPECT_EQ(Chips(), 0);
}

TEST_F(Baccarat, LeavingAfterAReturnKeepsTheBalance) {
  auto leaves = [&] {
    Root().OnButtonRoomOut();
    ASSERT_TRUE(app.Until([] { return Scenes::Current().IsLoaded("Scene_Lobby"); }, 90));
    app.Run(3);
    EXPECT_EQ(MyInfo::Instance().Coin(), Chips());
  };
  // The operator pays eight seconds after the deal: before the login, or before the re-entry.
  for (double outage = 7.5; outage < 8.05; outage += 0.1) {
    SCOPED_TRACE(outage);
    tables.Ask("player");
    ASSERT_TRUE(Sits() && ReachesBetting());
    Press("Bet on Player");
    // The outage is timed from the start of the deal, as the operator's payment is.
    ASSERT_TRUE(app.Until([] { return Root()._procScript->CurrentProcName() == "Proc_CardDeal"; }));
    ASSERT_TRUE(LosesNetworkAndComesBack(outage));
    leaves();
  }

  SCOPED_TRACE("the login's balance lacks a stake that then comes back");
  tables.Ask("cancelled");
  ASSERT_TRUE(Sits() && ReachesBetting());
  Press("Bet on Player");
  ASSERT_TRUE(LosesNetworkAndComesBack(0.5));
  ASSERT_TRUE(Sees("The round is cancelled"));
  leaves();
}

// The server doesn't wait for a player who has come back during the deal.
TEST_F(Baccarat, AResultCountsThatLeavingCutsShort) {
  // One win and one loss for the bet on Player, so that a result left out shows up in either
  // direction.
  for (const char* situation : {"player", "banker"}) {
    SCOPED_TRACE(situation);
    tables.Ask(situation);
    ASSERT_TRUE(Sits() && ReachesBetting());
    Press("Bet on Player");
    ASSERT_TRUE(
        app.Until([] { return !Root().IsMadeMyBet(); }, 60));  // the chips have left the spot
    // The operator sends him off at once, while the client is still showing the round.
    Table()->SendAway(*Table()->At(Root().Data.MySeat()), practice::Table::kAsked);
    ASSERT_TRUE(app.Until([] { return Scenes::Current().IsLoaded("Scene_Lobby"); }));
    app.Run(3);
    EXPECT_EQ(MyInfo::Instance().Coin(), Chips());
  }
}

TEST_F(Baccarat, UnsoundMessagesDoNotBlockTheTable) {
  ASSERT_TRUE(Sits() && ReachesBetting());
  bct::BaccaratBetting_Ntf bet;
  // Seat numbers off the table must be dropped without harm. Nothing is checked right after them;
  // that he can go on to bet below is the proof.
  bet.playerInfo.seatNum = 99;
  bet.bettingChips = 100;
  Receive(bet);
  bct::BaccaratTakeSeat_Ntf arrival;
  arrival.playerInfo.seatNum = -7;
  Receive(arrival);
  bct::BaccaratStandUp_Ntf departure;
  departure.seatNum = 7;
  Receive(departure);

  Press("Chip MAX");
  Press("Bet on Player");
  app.Run(2);
  bct::BaccaratCardDeal_Ntf deal;  // a squeeze of cards whose points don't fit their faces
  // Two blank cards for each side are enough to start the squeeze. The client has to give up with
  // a message and lead to the lobby, not hang.
  deal.player.cardInfos.resize(2);
  deal.banker.cardInfos.resize(2);
  Receive(deal);
  ASSERT_TRUE(Sees("The cards could not be read."));
  app.Run(1);
  Press("OK");
  EXPECT_TRUE(app.Until([] { return Scenes::Current().IsLoaded("Scene_Lobby"); }, 120));
}

TEST_F(Baccarat, MaintenanceWarnsAndThenEndsThePlay) {
  ASSERT_TRUE(Sits() && ReachesBetting());
  Press("Bet on Banker");
  Kavrin::Lobby::Maintenance_Ntf notice;
  notice.info.step = 2;
  // 300 seconds are announced as 5 minutes.
  notice.info.remainTime = 300;
  Receive(notice);
  EXPECT_TRUE(Sees("Maintenance begins in 5", 1));
  // The next step ends the play: leaving is reserved for him, and carried out after the round with
  // his bet on Banker settled.
  notice.info.step = 3;
  Receive(notice);
  app.Run(1);
  EXPECT_FALSE(app.Shows("Cancel leaving"));  // it is reserved, but he has no choice
  ASSERT_TRUE(app.Until([] { return Scenes::Current().IsLoaded("Scene_Lobby"); }, 60));
  EXPECT_EQ(MyInfo::Instance().Coin(), Chips());
}

TEST_F(Baccarat, RestoreGivesUpAfterTenSeconds) {
  ASSERT_TRUE(Sits() && ReachesBetting());
  // Without the room's data the restore can't complete, so its time limit has to end it. The two
  // waits place that between 9.5 and 10.5 seconds.
  Root().Data.bctRoomInfo = nullptr;
  Root().GameRestore();
  auto isLeaving = [] {
    return Managers::GameNetwork().joinGameType != NetworkController_Game::JoinGameType::GameRoom;
  };
  EXPECT_FALSE(app.Until(isLeaving, 9.5));
  EXPECT_TRUE(app.Until(isLeaving, 1));
}

TEST_F(Baccarat, LevelUpAndPaybackRanksAreShown) {
  ASSERT_TRUE(Sits() && ReachesBetting());
  for (auto side : {Kavrin::MONEYTYPE::MONEYTYPE_MONEY, Kavrin::MONEYTYPE::MONEYTYPE_GOLD}) {
    // Checked before each command, so the second pass also proves that the level-up on the money
    // side shows nothing at this table. The gold side does.
    EXPECT_FALSE(PartOf<FxLevelUp>(Root().object));
    Managers::Command().InvokeCommand(LevelUpCommand(side, practice::LevelAfter(4, side)));
  }
  EXPECT_TRUE(PartOf<FxLevelUp>(Root().object));
  EXPECT_TRUE(app.Shows("reaches level 5: "));
  app.Run(6);
  EXPECT_FALSE(app.Shows("reaches level 5"));

  auto board = Managers::AssetBundle().InstantiateFromBundle<Bct_PaybackRankBoard>(
      "Bct_PaybackRankBoard", Root().object);
  board->showHideScript->Show();
  Kavrin::Lobby::CRankingRankerInfoOfGroup_Ans answer;
  answer.rankingID = 1;
  answer.rankerInfo.resize(9);  // more than it has rows
  answer.rankerInfo[0].score = 12345;
  // Ranks count from zero: 2 is shown as 3rd, and 10 as 11th, not 11st. A negative rank means
  // unranked, with a dash and no suffix.
  for (auto [rank, number, suffix] : {std::tuple(2, "3", "rd"), {10, "11", "th"}, {-1, "-", ""}}) {
    answer.rankerInfo[4].rank = rank;
    Receive(answer);
    auto own = board->item_PaybackRank[4]->rank_my_bottom_Num;
    EXPECT_EQ(own->text, number);
    EXPECT_EQ(PartOf<engine::Text>(own->object->Find("th"))->text, suffix);
  }
  // Scores get thousands separators, and a row without a score shows a dash.
  EXPECT_EQ(board->item_PaybackRank[0]->save_gold_Num->text, "12,345");
  EXPECT_EQ(board->item_PaybackRank[1]->save_gold_Num->text, "-");
}

TEST_F(Baccarat, RoomListSortsAndLetsWatchAFullRoom) {
  bct::Road tie;
  tie.round = 1;
  tie.winState = bct::TWIN_STATE::TWIN_STATE_TIE;
  // Each room starts with a single tie on its road, which the list's totals and the 100.0% below
  // count on.
  auto open = [&](int channel, int players) {
    practice::Room room{.gameCode = GAME_CODE_BACCARAT, .channel = channel, .players = players};
    room.roads = {tie};
    return house.Open(room).rid;
  };
  int64_t full = open(3, 7), cheap = open(2, 5), dear = open(3, 1), busy = open(3, 4);
  tables.computers = 7;
  PopupGameRoomList::Open(GAME_CODE_BACCARAT, bct::BaccaratCustomMode::SuperSix);
  ASSERT_TRUE(Sees("Roads: Player 0, Banker 0, Tie 1, Super Six 0")) << app.ScreenInWords();
  app.Run(1);
  BaccaratRoomListView& list = *World::Current().FindComponent<BaccaratRoomListView>();
  // Choosing the same order again reverses it, as the two checks of States show.
  auto sorted = [&](BaccaratSortType type) {
    list.OnClickSort(type);
    std::vector<int64_t> rooms;
    for (const bct::RoomItem& room : list.RoomItems) rooms.push_back(room.rid);
    return rooms;
  };
  // By players, ascending: 1, 4, 5 and 7.
  EXPECT_EQ(sorted(BaccaratSortType::PlayerNumber), (std::vector{dear, busy, cheap, full}));
  // He has too many chips for the cheap one.
  EXPECT_EQ(sorted(BaccaratSortType::States), (std::vector{busy, dear, full, cheap}));
  EXPECT_EQ(sorted(BaccaratSortType::States), (std::vector{cheap, full, busy, dear}));

  for (const auto& row : list.object->GetComponentsInChildren<BaccaratRoomListItem>())
    if (row->RoomItemData->rid == full) app.Press(row->ScoreBtn);
  ASSERT_TRUE(Sees("1 (100.0%)"));
  app.Press("Watch this room");
  EXPECT_FALSE(app.Shows("Watch this room"));  // it would stay in the way of a refusal
  ASSERT_TRUE(ReachesTable());
  ASSERT_TRUE(PlaysHands(2));
  app.Run(0.2);
  EXPECT_TRUE(app.Shows("You are watching."));
  // One tie from the start and two hands watched make three.
  EXPECT_EQ(Root().Data.bctGameInfo.mainRoad.roads.size(), 3u);  // he has kept up
  ExpectBalancesAgree();
  // The table doesn't wait for a watcher's animations, so he must not report their end.
  EXPECT_FALSE(op.WaitFor<bct::BaccaratAnimationEnd_Req>());
}

// SOAK=2000 makes it that many hands, and SEED=6 others.
TEST_F(Baccarat, Soak) {
  const int hands = EnvironmentNumber("SOAK").value_or(12);
  tables.computers.reset();
  ASSERT_TRUE(Sits());
  // A fixed seed makes a failure repeatable; the number of hands and the seed both come from the
  // environment if set there.
  std::mt19937 random(EnvironmentNumber("SEED").value_or(5));
  // A number from 0 to count - 1; count must be above zero.
  auto below = [&](int count) { return static_cast<int>(random() % static_cast<unsigned>(count)); };
  auto pressAnything = [&] {
    // Acts on about one call in 45, so that presses are spread over the hand.
    if (below(45) != 0) return;
    int seat = Root().Data.MySeat();
    // Of 40 values, 26 press a bet button and 8 choose a chip, with larger chips only for a full
    // purse. Standing up is rare, 1 in 160. Values that match no branch take a random seat if he
    // is watching, so he gets back into play.
    if (int what = below(40); what < 26)
      Root().OnButtonBet(below(kButtons + 1));  // also what is not offered
    else if (what < 34)
      Root().OnButtonCoin(Root().bct_ButtonChip[below(Chips() > 2000 * MinBet() ? 5 : 1)]);
    else if (what == 34 && below(4) == 0)
      Root().OnButtonStandUp();
    else if (what == 35)
      Root().OnButtonEmoticon(below(11));
    else if (what == 36)
      Root().OnButtonChoiceScoreBoard();
    else if (seat < 0)
      PartOf<Bct_Button_Join>(Root().bct_Button_Join[below(kSeats)])->OnButtonJoin();
  };
  auto objects = [] { return World::Current().FindComponents<Component>(true).size(); };
  size_t halfway = 0;
  for (int hand = 0; hand < hands; ++hand) {
    SCOPED_TRACE(hand);
    // About every eighth hand loses the network after 0 to 29 seconds, so that the break falls
    // into different phases.
    if (below(8) == 0) {
      app.Run(below(30));
      ASSERT_TRUE(LosesNetworkAndComesBack());
    }
    ASSERT_TRUE(PlaysHands(1, pressAnything)) << app.ScreenInWords();
    app.Run(0.3);
    // The table doesn't wait for a watcher, so he may be in the middle of its next bets.
    ASSERT_TRUE(app.Until([] { return Root()._procScript->EmptyProc(); }, 20))
        << Root()._procScript->CurrentProcName();
    ASSERT_EQ(MyInfo::Instance().Coin(), Chips());
    // The count at the middle is the measure for growth. With 10,000 components there, the end
    // must stay below 15,000; short runs skip this, as their pools are still filling.
    if (hand == hands / 2) halfway = objects();
  }
  // The pools of chips fill up slowly, to a fixed size.
  if (hands >= 200) EXPECT_LT(objects(), halfway * 3 / 2);
}

}  // namespace
}  // namespace client
