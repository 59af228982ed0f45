// The base of the operator's tables, played with a game of one die. The game borrows the messages
// and the scene's name of Baccarat.

#include "app/data/room_request.h"
#include "engine/text/text.h"
#include "protocol/Kavrin/ExitSubscript_Ntf.h"
#include "protocol/Kavrin/OutRoom_Req.h"
#include "protocol/Kavrin/ReservationCancle_Req.h"
#include "protocol/Kavrin/UserOutRoom_Ntf.h"
#include "protocol/baccarat.h"
#include "startup/table_scene_params.h"
#include "tables/base/game_network_handler.h"
#include "tables/base/table_messages.h"
#include "tables/table_app.h"
#include "terminal/commands.h"

namespace client {
namespace {

using namespace Kavrin::Baccarat;
using enum Kavrin::ROOM_REQUEST_TYPE;
using enum Kavrin::TRESERVATION_TYPE;
using practice::Guest;
using practice::GuestPtr;

// The scene reports this state and the table waits for it, so both have to use the same value.
constexpr auto kResultShown = TBACCARAT_ANIEND_STATE::TBACCARAT_ANIEND_STATE_RESULT;

// A stake is doubled by 4, 5 or 6.
class DieTable : public practice::Table {
 public:
  // Each handler's parameter types tell On which request it serves. The Serve functions take over
  // the rest of the talk with Baccarat's message types.
  explicit DieTable(const practice::TableSetup& setup) : Table(setup) {
    On(&DieTable::Welcome);
    On(&DieTable::WelcomeBack);
    On(&DieTable::Bet);
    ServeLeave<BaccaratLeaveRoom_Req>();
    ServeMove<BaccaratMoveRoom_Req>();
    ServeStandUp<BaccaratStandUp_Req>();
    ServeEmoji<BaccaratEmoji_Req, BaccaratEmoji_Ntf>();
    ServeReports<BaccaratAnimationEnd_Req>();
  }
  using Table::ServeCardRoom;
  // True during the betting phase of PlayHand. The fixture's Bet waits for it.
  bool takesBets = false;

 private:
  void Welcome(Guest&, const BaccaratQuickStart_Req&, BaccaratQuickStart_Ans& answer) {
    for (const GuestPtr& guest : Players())
      answer.playerInfos.push_back(InfoOf<PlayerInfo>(*guest));
  }
  void WelcomeBack(Guest& guest, const Kavrin::ReconnectGameServer_Req&,
                   Kavrin::ReconnectGameServer_Ans& answer) {
    answer.baccaratReEntryInfo.wasPlayerBet = guest.isPlaying;
  }
  // The stake leaves the balance at once, and further bets in the same hand add up. The shared
  // pointer keeps the guest alive until the payout, and isPlaying turns a request to leave, move
  // or stand up into a reservation.
  void Bet(Guest& guest, const BaccaratBetting_Req& request, BaccaratBetting_Ans&) {
    Chips(guest) -= request.bettingChips;
    stakes_[guest.shared_from_this()] += request.bettingChips;
    guest.isPlaying = true;
  }

  // One throw decides for everybody. The hand ends when the clients have reported the result as
  // shown, or after 5 seconds without a report.
  Routine PlayHand() override {
    takesBets = true;
    SendToAll(BaccaratBettingTime_Ntf());
    co_await Phase(10);
    takesBets = false;
    bool wins = luck.ThrowDie() >= 4;
    BaccaratGameResult_Ntf result;
    // The exchange empties the stakes before anyone is paid, so the next hand starts with none.
    // The stake is already gone from the balance, so a win returns it twice: 1000 staked and 2000
    // back is a gain of 1000. A loss adds 0.
    for (auto& [guest, stake] : std::exchange(stakes_, {}))
      result.userInfos.emplace_back().chips = Chips(*guest) += wins ? 2 * stake : 0;
    SendToAll(result);
    co_await Reports(kResultShown, 5);
  }

  std::map<GuestPtr, int64_t> stakes_;
};

// The client's side of the die game. Results go through the ProcScript as a step that takes time,
// while the answers about leaving and moving are handled as they arrive.
class DieSceneRoot : public SceneRootBase {
  COMPONENT(DieSceneRoot, SceneRootBase)
 public:
  // Set to false, it makes the client keep quiet about a shown result, which the table has to
  // survive.
  bool reports = true;
  int results = 0;

 protected:
  void OnStarted() override { Ready(); }
  void OnEnabled() override {
    procScript = ProcScript::AddTo(*this);
    TableMessages on(this, procScript);
    on(STEP(Proc_Result));
    on(&DieSceneRoot::LeaveRoom_Ans);
    on(&DieSceneRoot::MoveRoom_Ans);
  }

 private:
  Routine Proc_Result(Msg<BaccaratGameResult_Ntf> m) {
    co_await Seconds(1);
    ++results;
    // Each entry is taken as the player's own balance. This holds as long as he is the only one
    // with a stake, since the table lists nobody else.
    for (const auto& user : m->userInfos) MyInfo::Instance().SetCoin(user.chips);
    BaccaratAnimationEnd_Req report;
    report.aniEndState = kResultShown;
    if (reports) Managers::GameNetwork().GameSend(report);
    // Ends the step whether or not a report was sent. Without it the script would stay in this
    // step.
    procScript->DoneProc();
  }
  void LeaveRoom_Ans(Msg<BaccaratLeaveRoom_Ans> m) {
    // 50102 means that the leave is reserved until the hand is over. The player stays, and a later
    // answer with another code takes him out.
    if (m->errorCode != 50102)
      GameNetworkHandler::Current().GameRoomExitProcess(GAME_CODE_BACCARAT,
                                                        MyInfo::Instance().PID());
  }
  void MoveRoom_Ans(Msg<BaccaratMoveRoom_Ans> m) {
    if (m->errorCode != 0) return;
    // The destination is stored before the leave request goes out, so that it is known by the time
    // the player is out of this room.
    Managers::Data().GameRoom().AcceptMoveRoomInfo =
        MoveRoomData{true, GAME_CODE_BACCARAT, 3, {}, ROOM_REQUEST_TYPE_QUICKSTART};
    Managers::GameNetwork().GameSend(BaccaratLeaveRoom_Req());
  }

  Ref<ProcScript> procScript;
};
FIELDS(DieSceneRoot)

// A copy of the content in which the die's scene takes the place of Baccarat's.
std::string ContentWithDieScene() {
  namespace fs = std::filesystem;
  fs::path source = AppOptions().contentFolder, copy = fs::path(testing::TempDir()) / "die_content";
  for (const fs::path& file : fs::recursive_directory_iterator(source)) {
    if (file.extension() != ".jsonc") continue;
    std::ifstream in(file);
    std::string stated(std::istreambuf_iterator<char>(in), {});
    fs::path target = copy / fs::relative(file, source);
    fs::create_directories(target.parent_path());
    // Renaming the scene everywhere leaves its name free for die.jsonc. The temporary stream is
    // closed at the end of the statement, so the file is complete before the content is loaded.
    std::ofstream(target) << text::Replace(stated, "\"Scene_Baccarrat\"", "\"Scene_Replaced\"");
  }
  std::ofstream(copy / "die.jsonc")
      << R"({"scenes": {"Scene_Baccarrat": {"Root": {"DieSceneRoot": {}, "GameStartManager": {}}}}})";
  return copy;
}

struct PracticeTable : testing::Test {
  PracticeTable() {
    // A named hand fixes the die: "win" throws a 6 and "loss" a 1. The app is already in the lobby
    // at this point, so the game has to be registered before Enter is called.
    run.tables.games[GAME_CODE_BACCARAT] =
        practice::TableGame::Of<DieTable>({{"win", {6}}, {"loss", {1}}});
  }

  // Throws std::bad_cast when the loaded scene is not the die's, for instance back in the lobby.
  static DieSceneRoot& Root() {
    return dynamic_cast<DieSceneRoot&>(*Managers::Context().SceneRoot);
  }
  // Sends the request and waits for the first such message after it.
  template <class M>
  Msg<M> Provoke(const IRuxMsg& request) {
    // Shared, because the listener is not removed and may still be called after this function has
    // returned.
    auto received = std::make_shared<Msg<M>>();
    NetworkBroadcaster::On<M>().Add([received](Msg<M> m) {
      if (!*received) *received = m;
    });
    // Sent after the listener is in place, so that a quick answer cannot be missed.
    Managers::GameNetwork().GameSend(request);
    EXPECT_TRUE(run.app.Until([&] { return *received != nullptr; }, 2));
    // On a timeout the expectation has already failed. An empty message lets the caller read on
    // without a null pointer.
    return *received ? *received : std::make_shared<M>();
  }
  template <class R>
  int Ask(const R& request) {
    return Provoke<typename R::Answer>(request)->errorCode;
  }
  void Bet(int64_t chips) {
    ASSERT_TRUE(run.app.Until([&] { return run.Table<DieTable>()->takesBets; }));
    BaccaratBetting_Req request;
    request.bettingChips = chips;
    // Waits for the answer, so the stake is booked when Bet returns.
    Ask(request);
  }

  TableApp run{{.contentFolder = ContentWithDieScene()}};
  // Declared after run, because the account exists once run has signed in.
  const int64_t start = run.Me().account.coin;
};

TEST_F(PracticeTable, HandsAskedForByNameArePlayedInOrder) {
  const AddedCommand& hand = AddedCommand::All().at("hand");
  EXPECT_THROW(hand.run("no such hand"), CommandError);
  for (auto name : {"win", "win", "loss"}) hand.run(name);
  ASSERT_TRUE(run.Enter({.gameCode = GAME_CODE_BACCARAT}));
  // The player and the two computers of TableApp.
  EXPECT_EQ(Root().GetSceneParam<BaccaratSceneParam>()->QuickStgart_Ans->playerInfos.size(), 3u);
  for (int64_t stake : {1000, 200, 30}) {
    Bet(stake);
    ASSERT_TRUE(run.PlaysHands(1));
  }
  // 1000 and 200 are won and 30 is lost, which makes +1170.
  EXPECT_EQ(run.Me().account.coin, start + 1170);
  EXPECT_EQ(MyInfo::Instance().Coin(), start + 1170);
  EXPECT_EQ(Provoke<BaccaratEmoji_Ntf>(BaccaratEmoji_Req())->seatNum, 2);

  // A client that reports nothing holds up the table only for a while.
  Root().reports = false;
  // The fourth hand does end, but PlaysHands also returns false when a report was missed. The
  // count of hands tells the two apart.
  EXPECT_FALSE(run.PlaysHands(1));
  EXPECT_EQ(run.Table()->handsPlayed, 4);
}

TEST_F(PracticeTable, LeavingWaitsForTheEndOfTheHandAndCanBeCancelled) {
  ASSERT_TRUE(run.Enter({.gameCode = GAME_CODE_BACCARAT, .way = ROOM_REQUEST_TYPE_CREATEROOM}));
  EXPECT_EQ(run.Table()->Owner()->player, &run.Me());
  Kavrin::ReservationCancle_Req cancel;
  cancel.reservation = TRESERVATION_TYPE_LEAVEROOM;
  Bet(100);
  // With a stake on the table the leave is put off. The first cancellation takes it back, and the
  // second finds nothing to cancel and fails. PlaysHands then shows that the player kept his seat.
  EXPECT_EQ(Ask(BaccaratLeaveRoom_Req()), 50102);
  EXPECT_EQ(Ask(cancel), 0);
  EXPECT_NE(Ask(cancel), 0);
  ASSERT_TRUE(run.PlaysHands(1));

  Bet(100);
  Ask(BaccaratLeaveRoom_Req());
  // A weak pointer, so that this check does not itself keep the table alive after the player has
  // gone.
  std::weak_ptr table = run.Table();
  EXPECT_TRUE(run.app.Until([&] { return run.IsIn("Scene_Lobby"); }, 25));
  EXPECT_FALSE(LocatorHelper::IsInGame());
  EXPECT_EQ(MyInfo::Instance().Coin(), run.Me().account.coin);
  EXPECT_TRUE(table.expired());
}

TEST_F(PracticeTable, AReservedMoveLeadsToAnotherRoom) {
  ASSERT_TRUE(run.Enter({.gameCode = GAME_CODE_BACCARAT}));
  int64_t first = run.Table()->setup.room.rid;
  Bet(100);
  EXPECT_EQ(Ask(BaccaratMoveRoom_Req()), 50104);
  // The table is null while the player is between rooms, so it is tested before its number is
  // read.
  ASSERT_TRUE(run.app.Until([&] { return run.Table() && run.Table()->setup.room.rid != first; }));
  ASSERT_TRUE(run.ReachesTable());
  EXPECT_TRUE(run.PlaysHands(1));
}

TEST_F(PracticeTable, AFullRoomIsWatchedWhileComputersComeAndGo) {
  // Without a fixed number the computers may come and go. Meeting more than 7 names over 25 hands
  // shows that they did.
  run.tables.computers.reset();
  int64_t rid = run.house.Open({.gameCode = GAME_CODE_BACCARAT, .channel = 3, .players = 7}).rid;
  ASSERT_TRUE(run.Enter({GAME_CODE_BACCARAT, ROOM_REQUEST_TYPE_ENTER_OBSERVER, rid}));
  EXPECT_EQ(run.Table()->Players().size(), 7u);
  // A watcher has no seat from which to send an emoji.
  EXPECT_NE(Ask(BaccaratEmoji_Req()), 0);
  std::set<std::string> met;
  for (int hand = 0; hand < 25; ++hand) {
    ASSERT_TRUE(run.PlaysHands(1));
    for (const GuestPtr& guest : run.Table()->Players()) met.insert(guest->Id());
  }
  EXPECT_GT(met.size(), 7u);
  EXPECT_EQ(Root().results, 25);
  EXPECT_EQ(run.house.Find(rid)->players, std::ssize(run.Table()->Players()));
}

TEST_F(PracticeTable, ALostNetworkLeadsBackIntoTheRunningHand) {
  // A 5 wins, so the stake of 700 placed before the break must still be paid after it. WelcomeBack
  // takes wasPlayerBet from the guest, who stayed in the hand meanwhile.
  run.tables.Stack({5});
  ASSERT_TRUE(run.Enter({.gameCode = GAME_CODE_BACCARAT}));
  Bet(700);
  ASSERT_TRUE(run.LosesNetworkAndComesBack());
  EXPECT_TRUE(Root().GetSceneParam<BaccaratSceneParam>()->ReEntryInfo->wasPlayerBet);
  ASSERT_TRUE(run.PlaysHands(1));
  EXPECT_EQ(MyInfo::Instance().Coin(), start + 700);

  // A player who stays away loses his seat.
  Managers::GameNetwork().Disconnect();
  EXPECT_TRUE(run.app.Until([&] { return !run.Table(); }, 130));
}

TEST_F(PracticeTable, WhoStandsUpWatchesAndWhoIsBrokeIsSentAway) {
  run.tables.Ask("loss");
  run.tables.Ask("loss");
  ASSERT_TRUE(run.Enter({.gameCode = GAME_CODE_BACCARAT}));
  // The shared pointer stays valid while he stands. The computers hold seats 0 and 1, which gives
  // him seat 2.
  GuestPtr me = run.Table()->At(2);
  Bet(100);
  EXPECT_EQ(Ask(BaccaratStandUp_Req()), 50103);
  ASSERT_TRUE(run.PlaysHands(1));
  EXPECT_EQ(me->seat, -1);
  // Seat 0 is taken and 7 lies beyond the last seat, 6. The second loss then takes the whole
  // balance, and the table sends him to the lobby.
  EXPECT_NE(run.Table()->Sit(*me, 0), 0);
  EXPECT_NE(run.Table()->Sit(*me, 7), 0);
  EXPECT_EQ(run.Table()->Sit(*me, 6), 0);
  Bet(run.Me().account.coin);
  EXPECT_TRUE(run.Reaches("Scene_Lobby"));
}

TEST_F(PracticeTable, ASecondLeaveRequestOfACardRoomTakesTheFirstBack) {
  ASSERT_TRUE(run.Enter({.gameCode = GAME_CODE_BACCARAT}));
  // Switches on the card rooms' way of leaving, where one request toggles the reservation: 1 sets
  // it and 0 takes it back. With no stake left after the hand, the same request takes him out at
  // once.
  run.Table<DieTable>()->ServeCardRoom();
  Bet(100);
  EXPECT_EQ(Provoke<Kavrin::ExitSubscript_Ntf>(Kavrin::OutRoom_Req())->bExit, 1);
  EXPECT_EQ(Provoke<Kavrin::ExitSubscript_Ntf>(Kavrin::OutRoom_Req())->bExit, 0);
  ASSERT_TRUE(run.PlaysHands(1));
  EXPECT_EQ(Provoke<Kavrin::UserOutRoom_Ntf>(Kavrin::OutRoom_Req())->pid, run.Me().account.pid);
  EXPECT_FALSE(run.Table());
}

TEST_F(PracticeTable, AForgedTicketIsRefused) {
  // The lobby's answer is replaced by one in which everything but the token is real. The request
  // taken at the end proves that the client did reach the game server and was refused there.
  run.op.On<Kavrin::Lobby::Lobby_CasinoQuickStart_Req>([&](practice::Session& client, auto&) {
    Kavrin::Lobby::Lobby_CasinoQuickStart_Ans answer;
    answer.gameServerInfo.ip = "127.0.0.1";
    answer.gameServerInfo.port = run.op.game.Port();
    Kavrin::CasinoQuickStartInfo& ticket = answer.casinoQuickStartInfo;
    ticket.gameCode = GAME_CODE_BACCARAT;
    ticket.pid = run.Me().account.pid;
    ticket.rid = run.house.Open({.gameCode = GAME_CODE_BACCARAT, .channel = 3}).rid;
    ticket.token = "guessed";
    client.Send(answer);
  });
  EXPECT_FALSE(run.Enter({.gameCode = GAME_CODE_BACCARAT}));
  EXPECT_TRUE(run.op.Take<BaccaratQuickStart_Req>());
}

TEST(TableLuck, AStackedDeckStillHasEveryCardOnce) {
  using practice::Luck;
  Luck luck(1);
  // 40 free places, then three fixed cards. One deck and the extra card 100 make 53, and 53
  // different values show that fixing a card also took it out of the random part.
  std::vector<int> stack(40, Luck::kAny), drawn;
  stack.insert(stack.end(), {12, 25, 100});
  luck.Stack(stack);
  luck.Shuffle(1, {100});
  while (luck.CardsLeft() > 0) drawn.push_back(luck.Draw());
  EXPECT_EQ(std::vector(drawn.begin() + 40, drawn.begin() + 43), (std::vector{12, 25, 100}));
  EXPECT_EQ(std::set(drawn.begin(), drawn.end()).size(), 53u);
}

}  // namespace
}  // namespace client
