/*
 * Runs the lobby's routines against a practice server and checks where the player ends up, what
 * data has arrived and which failures reach the screen. Outcome drives a routine to its end and
 * returns "done", "timed out", "cancelled" or the text of the exception. Server replies are
 * prepared beforehand through op: Answer sets a reply, On a handler, and Ignore leaves a request
 * unanswered. The order of the tests goes from moves between places, through entering a game, to
 * the wrappers that turn failures into messages and the loaders of the lobby's data.
 */
#include "lobby/flows/lobby_tasks.h"

#include "app/base/command.h"
#include "app/data/config.h"
#include "app/data/room_request.h"
#include "app/data/small_datas.h"
#include "app/hub/data.h"
#include "app/hub/msg_box.h"
#include "app/navigation/locator_helper.h"
#include "app/navigation/scene_navigator.h"
#include "app/popups/loading.h"
#include "app/texts/time.h"
#include "features/events/ranking_datas.h"
#include "features/missions/lucky/lucky_bonus_datas.h"
#include "features/missions/mission_datas.h"
#include "features/shop/shop_datas.h"
#include "lobby/channels/card_game_channel_datas.h"
#include "lobby/channels/casino_game_channel_datas.h"
#include "lobby/flows/lobby_exception_handler.h"
#include "lobby/flows/lobby_exceptions.h"
#include "lobby/games/game_list_datas.h"
#include "lobby/lobby_app.h"
#include "lobby/scene/lobby_commands.h"
#include "lobby/scene/lobby_enum.h"
#include "practice/content_server.h"
#include "protocol/Kavrin/Lobby/CheckInvitation_Req.h"
#include "protocol/Kavrin/Lobby/EnterGame_Req.h"
#include "protocol/Kavrin/Lobby/GameDisplayInfo_Fyxcoin_Req.h"
#include "protocol/Kavrin/Lobby/HoldemEnterGame_Req.h"
#include "protocol/Kavrin/Lobby/LevelRewardItemInfo_Req.h"
#include "protocol/Kavrin/Lobby/Lobby_CasinoQuickStart_Req.h"
#include "protocol/Kavrin/Lobby/Lobby_QuickStart_Req.h"
#include "protocol/Kavrin/Lobby/MISSION_CATEGORY.h"
#include "protocol/Kavrin/Lobby/SlotEnterGame_Req.h"
#include "protocol/Kavrin/Lobby/Slot_Jackpot_List_Req.h"
#include "protocol/Kavrin/Lobby/ViewMissionPass_Req.h"
#include "protocol/Kavrin/Taisai/TaisaiQuickStart_Req.h"
#include "slots/host/slot_game_datas.h"

namespace client {
namespace {

using namespace Kavrin::Lobby;
using Mode = Kavrin::Baccarat::BaccaratCustomMode;

// app has to stay in front, since op is a reference into it and data is taken from the managers
// once it has been set up.
class LobbyTasksTest : public testing::Test {
 protected:
  LobbyApp app;
  practice::Operator& op = app.op;
  DataManager& data = Managers::Data();

  std::string EnterLobby(int gameCode) {
    return app.Outcome(LobbyTasks::EnterMainLobby(gameCode, "me", {}));
  }
  // The tile is looked up in the game list, so tests that care about it first run
  // LeaveGameLobbyTask, which loads that list.
  std::string EnterChannels(int gameCode, Mode mode = Mode::Classic) {
    auto info = data.GameList().GetGameDisplayInfo(gameCode);
    return app.Outcome(LobbyTasks::EnterGameChannelLobby(gameCode, "me", info, mode));
  }
  // The ticket is looked up at each call, so a test sees the current one even after it was
  // replaced. There must be one, as the pointer is not checked.
  const RequestGameRoom& Ticket() const { return *data.GameRoom().RequestGameRoomInfo; }
};

// --- places -------------------------------------------------------------------------------------

TEST_F(LobbyTasksTest, EachMainLobbyBringsItsGames) {
  EXPECT_EQ(EnterLobby(GAME_CODE_SLOT), "done");
  EXPECT_EQ(app.Place(), "Locator : Location_Lobby_Slot");
  const SlotGameDatas& slots = data.SlotGame();
  // The jackpots are not part of the entry's outcome, so the test allows them five more seconds to
  // arrive.
  ASSERT_TRUE(app.Until([&] { return slots.GetSlotGameJackpotMoney(1001) > 0; }, 5));
  int64_t jackpot = slots.GetSlotGameJackpotMoney(1001);
  // The time passing lets the practice server's jackpot grow, so a larger sum proves that the list
  // was fetched again.
  app.Run(600);
  EXPECT_EQ(app.Outcome(LobbyTasks::GetSlotJackPotListAsync()), "done");
  EXPECT_GT(slots.GetSlotGameJackpotMoney(1001), jackpot);

  // Starting two places deep shows that entering a main lobby replaces the whole path instead of
  // adding to it.
  app.GoTo(GAME_CODE_SLOT, GAME_CODE_BACCARAT);
  EXPECT_EQ(EnterLobby(LOBBY_FYXCOIN), "done");
  EXPECT_EQ(app.Place(), "Locator : Location_Lobby_FyxCoin");  // alone
  EXPECT_TRUE(data.GameList().HaveGame(GAME_CODE_NEWPOKER, CARD_GAME_CHANNEL_MODE::FYXCOIN, {}));
  EXPECT_EQ(EnterLobby(LOBBY_POKERCHIP), "done");
  // The same game is asked for on the other side, where it is missing, so the two lists are kept
  // apart.
  EXPECT_FALSE(data.GameList().HaveGame(GAME_CODE_NEWPOKER, CARD_GAME_CHANNEL_MODE::POKERCHIP, {}));

  // A game code that names no main lobby still ends as "done", but the place stays as it was.
  EXPECT_EQ(EnterLobby(GAME_CODE_HOLDEM), "done");  // is none
  EXPECT_EQ(app.Place(), "Locator : Location_Lobby_PokerChip");
}

TEST_F(LobbyTasksTest, ARefusedMoveChangesNothing) {
  app.GoTo(LOBBY_POKERCHIP);
  SlotEnterGame_Ans closed;
  closed.errorCode = 5;
  // The refusal carries one machine with the default ID 0. If its list were taken over,
  // IsContain(0) would find it.
  closed.infoLists.lists.resize(1);
  op.Answer(closed);
  EXPECT_EQ(EnterLobby(GAME_CODE_SLOT), "LobbyEnterMainLobbyCanceledException : 5");
  EXPECT_FALSE(data.SlotGame().IsContain(0));
  HoldemEnterGame_Ans full;
  full.errorCode = 3;
  op.Answer(full);
  // The code in the answer travels in the exception, and the type of the exception tells which
  // kind of move was refused.
  EXPECT_EQ(EnterChannels(GAME_CODE_HOLDEM), "LobbyEnterGameChannelCanceledException : 3");
  EXPECT_EQ(app.Place(), "Locator : Location_Lobby_PokerChip");

  // Who is in the channels of one game keeps them if another game refuses him.
  app.Outcome(LobbyTasks::LeaveGameLobbyTask("me"));  // brings the list of games
  EXPECT_EQ(EnterChannels(GAME_CODE_TAISAI), "done");
  // The full answer set above still applies, so Holdem refuses again. The channels of Taisai must
  // be there afterwards, which means they may not be cleared before the new game has agreed.
  EXPECT_EQ(app.Outcome(LobbyTasks::EnterChannelChangeView(
                "me", data.GameList().GetGameDisplayInfo(GAME_CODE_HOLDEM), Mode::Classic)),
            "LobbyEnterGameChannelCanceledException : 3");
  EXPECT_TRUE(data.HasGameChannelList(GAME_CODE_TAISAI));
}

TEST_F(LobbyTasksTest, EveryTableGameHasItsChannels) {
  app.GoTo(LOBBY_POKERCHIP);
  EXPECT_EQ(app.Outcome(LobbyTasks::LeaveGameLobbyTask("me")), "done");  // brings the games' tiles
  for (int gameCode : {GAME_CODE_POKER, GAME_CODE_BADUKI, GAME_CODE_NEWPOKER, GAME_CODE_HOLDEM,
                       GAME_CODE_BACCARAT, GAME_CODE_BLACKJACK, GAME_CODE_TAISAI}) {
    // Cleared in each round, so the channels found below were brought by this entry.
    data.ClearGameChannel();
    EXPECT_EQ(EnterChannels(gameCode), "done") << gameCode;
    EXPECT_TRUE(data.HasGameChannelList(gameCode)) << gameCode;
    EXPECT_EQ(LocatorHelper::GetLocationGameCode(), gameCode);
  }
}

TEST_F(LobbyTasksTest, WhoIsThereAlreadyIsLetIn) {
  app.GoTo(LOBBY_POKERCHIP);
  HoldemEnterGame_Ans there;
  // Code 19 counts as success: the server already has the player in this lobby, so the entry goes
  // on and takes the channels that came along.
  there.errorCode = 19;
  there.goldConfig.resize(2);
  op.Answer(there);
  EXPECT_EQ(EnterChannels(GAME_CODE_HOLDEM), "done");
  EXPECT_EQ(data.CardGameChannel().ChannelListHoldemGold.size(), 2u);
  EXPECT_EQ(app.Place(), "Locator : Location_Lobby_PokerChip > Location_Lobby_Channel_Holdem");
  // An answer without channels must leave the two from before, or the player would face an empty
  // lobby.
  there.goldConfig.clear();  // as before
  op.Answer(there);
  EXPECT_EQ(EnterChannels(GAME_CODE_HOLDEM), "done");
  EXPECT_EQ(data.CardGameChannel().ChannelListHoldemGold.size(), 2u);
}

// Writes down the game and side of each view command, so one comparison covers their order too.
struct ViewWatcher : Component {
  COMPONENT(ViewWatcher, Component)
 public:
  std::string seen;
  void OnLoad(const LobbySceneCommand_LoadViewInfo& c) {
    seen += "show " + std::to_string(c.GameCode) + " of side " +
            std::to_string(static_cast<int>(c.ChannelMode)) + "; ";
  }
};
FIELDS(ViewWatcher)

TEST_F(LobbyTasksTest, TheLobbySceneIsToldWhatToShow) {
  Ref<ViewWatcher> watcher = SceneObject::Create("Watcher")->AddComponent<ViewWatcher>();
  // The listener has to be in place before the first move, since the commands are recorded as they
  // are sent.
  Managers::Command().AddCommandListener(watcher.Get(), &ViewWatcher::OnLoad);
  auto show = [&](int gameCode) { return data.GameList().GetGameDisplayInfo(gameCode); };
  // Loads the tiles that show looks up for the moves below.
  app.Outcome(LobbyTasks::LeaveGameLobbyTask("me"));
  app.Outcome(LobbyTasks::EnterMainLobbyChangeView("me", show(LOBBY_FYXCOIN)));
  app.Outcome(LobbyTasks::EnterChannelChangeView("me", show(GAME_CODE_HOLDEM), Mode::Classic));
  app.Outcome(LobbyTasks::EnterMainLobbyChangeView("me", show(GAME_CODE_SLOT)));
  // One command per move, in order. Holdem is entered from the FyxCoin lobby and keeps its side 0,
  // while the slots bring side 1.
  EXPECT_EQ(watcher->seen, "show 10000 of side 0; show 1004 of side 0; show 2004 of side 1; ");
}

// --- into a game --------------------------------------------------------------------------------

TEST_F(LobbyTasksTest, AQuickStartEndsAtTheGameServerWithATicket) {
  app.GoTo(LOBBY_POKERCHIP, GAME_CODE_HOLDEM);
  auto request = std::make_shared<Lobby_QuickStart_Req>();
  request->gameCode = GAME_CODE_HOLDEM;
  request->channelNo = 102;
  request->roomType = Kavrin::GAMEROOM_TYPE::GAMEROOM_TYPE_GOLD;
  request->requestType = Kavrin::ROOM_REQUEST_TYPE::ROOM_REQUEST_TYPE_QUICKSTART;
  EXPECT_EQ(app.Outcome(LobbyTasks::EnterGame(GAME_CODE_HOLDEM, request)), "done");
  EXPECT_TRUE(app.game.IsGSConnected());
  // The ticket must hold the channel that was asked for, and a room ID other than 0 shows that the
  // server assigned a room.
  EXPECT_EQ(Ticket().CardGameQuickStartInfo->channelNo, 102);
  EXPECT_NE(Ticket().CardGameQuickStartInfo->rid, 0);
  EXPECT_EQ(Ticket().GameCode(), GAME_CODE_HOLDEM);
  // The change of scene is not finished when the entry reports "done", so the test waits for the
  // name of the next scene.
  EXPECT_TRUE(app.Until([] { return Managers::Scene().MoveSceneInfo.nextscenename != ""; }));
  EXPECT_NE(Managers::Scene().MoveSceneInfo.nextscenename, "Scene_Lobby");
}

TEST_F(LobbyTasksTest, TheTicketOfTheLastWishCounts) {
  app.GoTo(LOBBY_POKERCHIP, GAME_CODE_HOLDEM);
  auto holdem = std::make_shared<Lobby_QuickStart_Req>();  // to a channel that is not there
  holdem->gameCode = GAME_CODE_HOLDEM;
  // This outcome is not checked: the request names no channel and serves to leave an earlier wish
  // behind.
  app.Outcome(LobbyTasks::EnterGame(GAME_CODE_HOLDEM, holdem));
  auto taisai = std::make_shared<Lobby_CasinoQuickStart_Req>();
  taisai->gameCode = GAME_CODE_TAISAI;
  taisai->channelNo = 3;
  EXPECT_EQ(app.Outcome(LobbyTasks::EnterGame(GAME_CODE_TAISAI, taisai)), "done");
  // The game server must receive the Taisai request. A ticket still holding the Holdem wish would
  // send another one.
  EXPECT_TRUE(op.WaitFor<Kavrin::Taisai::TaisaiQuickStart_Req>(5));
}

TEST_F(LobbyTasksTest, OnlyBaccaratHasAMode) {
  struct {
    // asked is what the caller puts into the request, sent is what the server should get.
    // Blackjack loses its 1, and for Baccarat a -1 becomes 0 while 1 goes through.
    int gameCode, asked, sent;
  } const cases[] = {
      {GAME_CODE_BLACKJACK, 1, 0}, {GAME_CODE_BACCARAT, -1, 0}, {GAME_CODE_BACCARAT, 1, 1}};
  for (const auto& each : cases) {
    app.GoTo(LOBBY_POKERCHIP, each.gameCode);
    auto request = std::make_shared<Lobby_CasinoQuickStart_Req>();
    request->gameCode = each.gameCode;
    request->channelNo = 3;
    request->requestType = Kavrin::ROOM_REQUEST_TYPE::ROOM_REQUEST_TYPE_CREATEROOM;
    request->baccaratClassicMode = each.asked;
    EXPECT_EQ(app.Outcome(LobbyTasks::EnterGame(each.gameCode, request)), "done");
    // Take removes the request from the record, so each round reads its own.
    EXPECT_EQ(op.Take<Lobby_CasinoQuickStart_Req>()->baccaratClassicMode, each.sent);
    if (each.gameCode == GAME_CODE_BACCARAT)
      EXPECT_EQ(static_cast<int>(LocatorHelper::GetBaccaratCustomMode()), each.sent);
    // The next case needs to begin without a connection to a game server.
    app.game.Disconnect();
  }
}

TEST_F(LobbyTasksTest, RefusedLateAndLostEntriesLeaveThePlayerWhereHeIs) {
  app.GoTo(LOBBY_FYXCOIN, GAME_CODE_POKER);
  std::string place = app.Place();
  // Each try runs as the lobby would start it: loading indicator on, entry inside its wrapper. The
  // indicator must be gone afterwards whatever the reason for the failure.
  auto enter = [&] {
    auto request = std::make_shared<Lobby_QuickStart_Req>();
    request->gameCode = GAME_CODE_POKER;
    Managers::Indicator().ShowLoading(true);
    std::string outcome = app.Outcome(LobbyExceptionHandler::TryCatchEnterGameRoomException(
        LobbyTasks::EnterGame(GAME_CODE_POKER, request)));
    EXPECT_FALSE(Managers::Indicator().IsShow()) << "it covers the message";
    return outcome;
  };
  Lobby_QuickStart_Ans answer;
  answer.errorCode = 1106;
  answer.quickStartInfo.channelNo = 7;
  op.Answer(answer);
  // "done" does not mean that the player got in: the wrapper has caught the refusal and turned it
  // into a message.
  EXPECT_EQ(enter(), "done");
  EXPECT_TRUE(app.TookError("[1106] [ErrorCode_HasNoSeat]"));
  EXPECT_NE(app.Shown(), "");
  // Even a refusal leaves its quick start info in the ticket.
  EXPECT_EQ(Ticket().CardGameQuickStartInfo->channelNo, 7);
  app.CloseMessages();

  answer.errorCode = 0;  // to a server that is not there
  answer.gameServerInfo.ip = "127.0.0.1";
  answer.gameServerInfo.port = 1;
  op.Answer(answer);
  // The server agreed, but the connection to the game fails. This try ends as "cancelled", and its
  // message is looked for after some more time has run.
  EXPECT_EQ(enter(), "cancelled");
  app.Run(15);
  EXPECT_EQ(app.Shown(), "Error: You could not enter. (9)");
  // Losing the game server must not cost the player the lobby.
  EXPECT_TRUE(app.lobby.IsLSConnected());
  app.CloseMessages();

  op.Ignore<Lobby_QuickStart_Req>();
  // Here the missing answer is caught by the wrapper, which asks the player to sign in again.
  EXPECT_EQ(enter(), "done");
  EXPECT_EQ(app.Shown(), "Error: The server does not answer. Please sign in again.");
  // The place was noted before the first try and must be the same after all three.
  EXPECT_EQ(app.Place(), place);
}

TEST_F(LobbyTasksTest, AGameServerThatDoesNotAnswerIsGivenUp) {
  app.stuckPorts = {op.lobby.Port()};  // a tunnel, in which none can
  // The port is freed after 15 seconds, so the attempt goes on for a while with a working network
  // before it is given up.
  app.lobby.After(15, [this] { app.stuckPorts.clear(); });
  const double start = Clock::Game();
  EXPECT_EQ(app.Outcome(LobbyTasks::ConnectGameServer(Kavrin::GSServerInfo())), "timed out");
  // Given up 25 seconds after the start, which is 10 after the port was freed. The half second
  // allows for the length of the steps.
  EXPECT_NEAR(Clock::Game() - start, 25, 0.5);
  // A socket left open could still connect after the player was told that it failed.
  EXPECT_FALSE(app.game.IsGSSocketActive()) << "it would seat the player later";
}

TEST_F(LobbyTasksTest, ANewLoginEndsAnEntry) {
  // Without an answer the entry stays in its waiting state, which is where the new login has to
  // catch it.
  op.Ignore<Lobby_QuickStart_Req>();
  auto request = std::make_shared<Lobby_QuickStart_Req>();
  request->gameCode = GAME_CODE_POKER;
  RoutineHandle entry = Forget(LobbyTasks::EnterGame(GAME_CODE_POKER, request));
  data.GameRoom().Clear();  // as the login scene does
  Lobby_QuickStart_Ans late;
  late.quickStartInfo.channelNo = 7;
  // An answer that comes after the clearing must neither fill the new ticket nor open a
  // connection, and the entry must end by itself.
  op.lobby.Push(late);
  EXPECT_TRUE(app.Until([&] { return !entry.IsRunning(); }, 5));
  EXPECT_FALSE(Ticket().CardGameQuickStartInfo);
  EXPECT_FALSE(app.game.IsGSSocketActive());
}

// --- wrappers -----------------------------------------------------------------------------------

template <class E>
Routine Fail(E error) {
  // The co_return below is not reached, but it makes this a coroutine. Without it the error would
  // be thrown at the call, before a wrapper had a routine to catch it from.
  throw error;
  co_return;
}

TEST_F(LobbyTasksTest, EachWrapperShowsTheFailuresOfItsMove) {
  using namespace LobbyExceptionHandler;
  constexpr std::string_view server = "Could not go there: The server reported an error. (5)";
  constexpr std::string_view link = "Error: You can't go there now.";
  using LobbyRefusal = LobbyEnterMainLobbyCanceledException;
  using ChannelRefusal = LobbyEnterGameChannelCanceledException;
  using LeaveRefusal = LobbyLeaveGameChannelCanceledException;
  // Each row pairs a wrapper and an error with the expected end. A wrapper that knows the error
  // ends as "done" and shows a message; one that does not lets it through, and Outcome returns its
  // text. The same quick menu code 7 reads differently in the friend wrapper than in the one for
  // game rooms. The array is not const because the routines are moved out of it.
  struct {
    Routine wrapped;
    std::string_view outcome, shown;
  } cases[] = {
      {TryCatchEnterLobbyException(Fail(LobbyRefusal(5))), "done", server},
      {TryCatchEnterLobbyException(Fail(ChannelRefusal(5))), "done", server},
      {TryCatchEnterMainLobbyException(Fail(LobbyRefusal(5))), "done", server},
      {TryCatchEnterMainLobbyException(Fail(ChannelRefusal(5))),
       "LobbyEnterGameChannelCanceledException : 5", ""},
      {TryCatchEnterGameChannelLobbyException(Fail(ChannelRefusal(5))), "done", server},
      {TryCatchLeaveGameLobbyException(Fail(LeaveRefusal(5))), "done", server},
      {TryCatchLeaveGameLobbyException(Fail(QuickMenuCanceledException(1004, 7))),
       "QuickMenuCanceledException : GameCode = 1004, errorCode = 7", ""},
      {TryCatchEnterGameRoomException(Fail(QuickMenuCanceledException(1004, 7))), "done", link},
      {TryCatchEnterGameRoomException(Fail(QuickMenuCanceledException(2004, 9999))), "done", link},
      {TryCatchEnterGameRoomException(Fail(LobbyRefusal(5))), "done", server},
      {TryCatchEnterGameRoomException(Fail(ChannelRefusal(5))), "done", server},
      {TryCatchEnterFriendGameRoomException(Fail(QuickMenuCanceledException(2004, 7))), "done",
       "Error: The server does not answer. Please sign in again."},
      {TryCatchEnterGameRoomException(Fail(CancelledError())), "cancelled", ""},
  };
  for (auto& each : cases) {
    EXPECT_EQ(app.Outcome(std::move(each.wrapped)), each.outcome);
    // Just the start is compared, so the messages may go on after the given words.
    EXPECT_TRUE(app.Shown().starts_with(each.shown)) << app.Shown();
    // Closed before the next row, so that its check does not read this row's message.
    app.CloseMessages();
  }
}

// --- loaders ------------------------------------------------------------------------------------

TEST_F(LobbyTasksTest, TheLobbysDataArriveInOneGo) {
  auto& content = practice::ContentServer::Current();
  // The page answers with HTML where JSON is expected. The load must get past that and still end
  // as "done".
  content.pages["/exchange.json"] = "<html>not now</html>";
  ConfigData config = content.config;
  config.MoneyExchangeHideConfigUrl = content.Url() + "/exchange.json";
  // The address is read from the stored configuration, so the changed copy has to be in place
  // before the load begins.
  data.Config().ConfigData = config;
  Utils::Time::SetServerTime(Utils::Time::GetTodaySecTime());
  op.On<ViewMissionPass_Req>([&](practice::Session& client, const ViewMissionPass_Req& request) {
    ViewMissionPass_Ans pass;
    // One pass is refused with code 9 and the other granted, to show that a refusal leaves a gap
    // and does not stop the requests after it.
    pass.errorCode = request.missionCategory == MISSION_CATEGORY::FYXCOIN ? 9 : 0;
    client.Send(pass);
  });
  EXPECT_EQ(app.Outcome(LobbyTasks::GetLobbyDataAsync()), "done");
  EXPECT_TRUE(data.Ranking().CheckRankingOpenEvent(1, 3));
  EXPECT_EQ(data.LuckyBonus().Bonuses.size(), 3u);
  EXPECT_FALSE(data.Level().PokerChipLevelRewardItemList.empty());
  EXPECT_FALSE(data.Mission().GetMissionPassData(MISSION_CATEGORY::FYXCOIN));
  EXPECT_TRUE(data.Mission().GetMissionPassData(MISSION_CATEGORY::POKERCHIP));
}

TEST_F(LobbyTasksTest, ALateAnswerEndsTheLoad) {
  // A refusal is skipped, but silence is not: with this request unanswered the whole load times
  // out.
  op.Ignore<CheckInvitation_Req>();
  EXPECT_EQ(app.Outcome(LobbyTasks::GetLobbyDataAsync()), "timed out");
  // The two checks fix the order of the load: the rankings come before the invitation, the level
  // rewards after it and are therefore not requested.
  EXPECT_FALSE(data.Ranking().AllRankingInfos.empty());
  EXPECT_FALSE(op.Take<LevelRewardItemInfo_Req>());
}

}  // namespace
}  // namespace client
