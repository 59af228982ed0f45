// Changes of scene, and the entry into a table over them.
#include "app/data/room_request.h"
#include "app/device/build.h"
#include "app/hub/msg_box.h"
#include "app/navigation/locator.h"
#include "app/navigation/locator_helper.h"
#include "app/navigation/scene_navigator.h"
#include "app/popups/popup.h"
#include "engine/platform/device.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "net/net_app.h"
#include "protocol/Kavrin/Baccarat/BaccaratQuickStart_Req.h"
#include "protocol/Kavrin/QuickStart_Req.h"
#include "protocol/Kavrin/ReconnectGameServer_Req.h"
#include "protocol/Kavrin/Taisai/TaisaiQuickStart_Ans.h"
#include "startup/game_loading_screen.h"
#include "startup/game_server_connect.h"
#include "startup/login_datas.h"
#include "startup/move_scene_root.h"
#include "startup/start_app.h"
#include "startup/table_scene_params.h"
#include "tables/baccarat/baccarrat_game_scene_root.h"

namespace client {
namespace {

using JoinGameType = NetworkController_Game::JoinGameType;

// A request for a scene goes through Scene_MoveScene. While that is up, a second request for the
// same target changes nothing: it comes without a parameter, yet the first one's parameter stays
// and reaches the lobby's own scene root.
TEST(SceneNavigator, OnTheWay) {
  StartApp start;
  SceneNavigator& navigator = Managers::Scene();
  auto param = std::make_shared<LoginSceneParam>();
  navigator.LoadScene("Scene_Lobby", param);
  EXPECT_EQ(Managers::Scene().MoveSceneInfo.nextscenename, "Scene_Lobby");
  ASSERT_TRUE(start.app.Until([&] { return Scenes::Current().IsLoaded("Scene_MoveScene"); }, 2));
  navigator.LoadScene("Scene_Lobby");  // is being loaded
  EXPECT_EQ(navigator.SceneParam, param);
  ASSERT_TRUE(start.Reaches("Scene_Lobby"));
  EXPECT_EQ(Managers::Context().LobbyScene()->SceneParam, param);
  EXPECT_FALSE(Managers::LobbyNetwork().dontDispatchMsg);
  // The way to the lobby is measured too: more than half a second, less than a whole one.
  EXPECT_GT(navigator.GetTimeSceneLoad(), 0.5f);
  EXPECT_LT(navigator.GetTimeSceneLoad(), 1);
}

TEST(SceneNavigator, AnotherSceneTakesThePlaceOfTheOneOnItsWay) {
  StartApp start;
  Managers::Scene().LoadScene("Scene_Grade");
  // A few steps are enough for the first change to be under way, but not finished, when the second
  // request arrives.
  start.app.Step(5);
  Managers::Scene().LoadScene("Scene_Lobby");
  ASSERT_TRUE(start.Reaches("Scene_Lobby"));
  // Five more seconds give the abandoned scene time to turn up late, which would make the next
  // check fail.
  start.app.Run(5);
  EXPECT_TRUE(start.IsIn("Scene_Lobby"));
}

TEST(SceneNavigator, ChristmasLogin) {
  StartApp start;
  // The flag is compared by case: "y" swaps in the Christmas scene, while "Y" leaves the plain
  // login. The target's name is set within LoadScene, so neither scene has to load before it is
  // checked.
  for (auto [flag, scene] :
       {std::pair("y", "Scene_Login_Xmas2023"), std::pair("Y", "Scene_Login")}) {
    Managers::Data().Config().GlobalConfigData = GlobalConfigData{.IsXMasEvent = flag};
    Managers::Scene().LoadScene("Scene_Login", nullptr);
    EXPECT_EQ(Managers::Scene().MoveSceneInfo.nextscenename, scene);
  }
}

TEST(SceneNavigator, BackFromAnUprightMachine) {
  StartApp start;
  // The lobby stands in for an upright slot machine here, as only the orientation matters.
  Managers::Scene().LoadSlotScene(ScreenOrientation::Portrait, "Scene_Lobby");
  ASSERT_TRUE(start.Reaches("Scene_Lobby"));
  EXPECT_GT(Screen::Current().height, Screen::Current().width);
  // The lobby is already the current scene, yet this request must go through, because it turns the
  // screen back to landscape.
  Managers::Scene().LoadScene("Scene_Lobby");
  // Without these steps Reaches would succeed at once: the old lobby is still loaded and
  // Scene_MoveScene may not be there yet.
  start.app.Step(3);
  ASSERT_TRUE(start.Reaches("Scene_Lobby"));
  start.app.Run(3);
  EXPECT_LT(Screen::Current().height, Screen::Current().width);
}

// One letter is due every 0.3 seconds, and an unfinished text must consist of whole characters.
// The emoji takes one interval longer than the other letters, so the fourth sample equals the
// third. The sixth is empty because Repeat starts the text over.
TEST(TextTypingAnimation, LetterByLetter) {
  TestApp app;
  auto& typing = app.Open<TextTypingAnimation>();
  typing.Repeat = true;
  typing.DoTyping("a한😀", 0.3f);
  std::string seen;
  // Half an interval of offset puts the samples at 0.15, 0.45 and so on up to 1.65 seconds, away
  // from the moments at which the text changes.
  app.Run(0.15);
  for (int i = 0; i < 6; ++i) {
    seen += typing.Txt->text + "|";
    app.Run(0.3);
  }
  EXPECT_EQ(seen, "|a|a한|a한|a한😀||");
}

// --- into a table -------------------------------------------------------------------------------

class GameEntryTest : public testing::Test {
 protected:
  // Declared first, so that it is constructed before the references below are bound, and destroyed
  // last.
  NetApp app;
  GameRoomDatas& rooms = Managers::Data().GameRoom();
  SceneNavigator& scene = Managers::Scene();

  GameEntryTest() { practice::ContentServer::Current().BringBundles(); }
  // Pushes from left to right, so the outer place has to come before the channel inside it.
  void Enter(auto... places) { (Managers::Locator().Push(places), ...); }
  // The target that the navigator was last given. It tells where the client has decided to go,
  // without waiting for that scene to load.
  std::string Next() const { return scene.MoveSceneInfo.nextscenename; }
};

// Connecting is all it takes: the client sends the stored ticket as its request, and the answer
// picks the scene, its parameter and the location. The test itself doesn't call LoadScene.
TEST_F(GameEntryTest, PresentsTheTicketAndLoadsTheTable) {
  Enter(std::make_shared<Location_Lobby_FyxCoin>(),
        std::make_shared<Location_Lobby_Channel_NPoker>());
  Kavrin::QuickStartInfo ticket;
  ticket.gameCode = GAME_CODE_NEWPOKER;
  ticket.channelNo = 3;
  rooms.RequestGameRoomInfo->CardGameQuickStartInfo = ticket;
  // The operator echoes the ticket, so channel 3 in the scene's parameter proves that the request
  // carried it.
  app.op.On<Kavrin::QuickStart_Req>(
      [](practice::Session& client, const Kavrin::QuickStart_Req& request) {
        Kavrin::QuickStart_Ans answer;
        answer.quickStartInfo = request.quickStartInfo;
        answer.ei.ri.gameCode = request.quickStartInfo.gameCode;
        client.Send(answer);
      });
  ASSERT_TRUE(app.ConnectGame());
  ASSERT_TRUE(app.Until([&] { return Next() == "Scene_Game_NewPoker"; }, 5));
  // The cast gives null for the parameter of another kind of game, hence the ASSERT before it is
  // used.
  auto param = std::dynamic_pointer_cast<PokerSceneParam>(scene.SceneParam);
  ASSERT_TRUE(param);
  EXPECT_EQ(param->QuickStgart_Ans->quickStartInfo.channelNo, 3);
  EXPECT_TRUE(Managers::Locator().Contain<Location_InGame_NPoker>());
  EXPECT_EQ(app.game.joinGameType, JoinGameType::GameRoom);
  EXPECT_TRUE(app.game.dontDispatchMsg);
}

// The game's own screen, until its scene is there.
TEST_F(GameEntryTest, ALoadingScreenWithATip) {
  // The Classic mode of this channel is what selects the "_classic" variant of the loading screen
  // below.
  Enter(std::make_shared<Location_Lobby_PokerChip>(),
        std::make_shared<Location_Lobby_Channel_Baccarat>(
            Kavrin::Baccarat::BaccaratCustomMode::Classic));
  ASSERT_TRUE(app.ConnectGame());
  scene.LoadScene("Scene_Baccarrat");
  Ref<GameLoadingScreen> screen;
  ASSERT_TRUE(
      app.Until([&] { return screen = World::Current().FindComponent<GameLoadingScreen>(); }, 5));
  EXPECT_EQ(screen->object->name, "RN_GameLoading_2001_classic");
  EXPECT_EQ(screen->TxtGameTip->text, LocalizeWapper::GetString("TIP_BACCARAT"));
  EXPECT_EQ(screen->ImgLoadingIcon->color, screen->Baccarrat_Color);
  app.Run(0.25);
  // A quarter of a second for a quarter turn is one turn per second. At that speed the tolerance
  // of 8 degrees is worth about 0.02 seconds.
  EXPECT_NEAR(screen->ImgLoadingIcon->object->LocalAngles().z, -90, 8);
  EXPECT_FALSE(app.game.dontDispatchMsg) << "the table is not joined yet";
  // Joining is simulated by hand, to show that the join type is what holds back the messages of
  // both connections.
  app.game.SetJoinGameType(JoinGameType::GameRoom);
  app.Step(2);
  EXPECT_TRUE(app.game.dontDispatchMsg);
  EXPECT_TRUE(Managers::LobbyNetwork().dontDispatchMsg);
  EXPECT_TRUE(app.TookError("CasinoQuickStartInfo is none")) << "no ticket names the table";
}

// A quick start that is refused undoes the entry: the connection closes, no in-game location
// remains, and a message box is queued under the answer's message name.
TEST_F(GameEntryTest, ARefusalLeadsBackToTheLobby) {
  Kavrin::CasinoQuickStartInfo ticket;
  ticket.gameCode = GAME_CODE_BACCARAT;
  rooms.RequestGameRoomInfo->CasinoGameQuickStartInfo = ticket;
  Kavrin::Baccarat::BaccaratQuickStart_Ans refusal;
  // Any other field keeps its default; the error code alone makes this a refusal.
  refusal.errorCode = 5;
  app.op.Answer(refusal);
  ASSERT_TRUE(app.ConnectGame());
  ASSERT_TRUE(app.Until([&] { return Next() == "Scene_Lobby"; }, 5));
  EXPECT_FALSE(app.game.IsGSSocketActive());
  EXPECT_FALSE(Managers::Locator().Contain<Location_InGame>());
  EXPECT_TRUE(Managers::MsgBox().HasInfoInQueue(refusal.GetMessageName()));
}

TEST_F(GameEntryTest, AnAnswerOpensItsOwnGamesTableWhateverTheTicketNames) {
  Enter(std::make_shared<Location_Lobby_PokerChip>(),
        std::make_shared<Location_Lobby_Channel_Taisai>());
  ASSERT_TRUE(app.ConnectGame());
  // Sent without a request. The test has stored no ticket, so the game can be told from the type
  // of the answer and from the channel.
  app.op.game.Push(Kavrin::Taisai::TaisaiQuickStart_Ans());
  ASSERT_TRUE(app.Until([&] { return Next() == "Scene_Taisai"; }, 5));
}

// The same answer as in the test before, but the player stands in a Blackjack channel. The
// mismatch closes the connection instead of opening the table.
TEST_F(GameEntryTest, ATableOfAnotherChannelLeadsBackToTheLobby) {
  Enter(std::make_shared<Location_Lobby_PokerChip>(),
        std::make_shared<Location_Lobby_Channel_Blackjack>());
  ASSERT_TRUE(app.ConnectGame());
  app.op.game.Push(Kavrin::Taisai::TaisaiQuickStart_Ans());
  ASSERT_TRUE(app.Until([&] { return Next() == "Scene_Lobby"; }, 5));
  EXPECT_FALSE(app.game.IsGSSocketActive());
}

// Coming back to a running game rebuilds from the answer what a normal entry has beforehand: the
// ticket with its game and channel, and the lobby location. He entered through FyxCoin, but the
// table's gold stakes put him under PokerChip.
TEST_F(GameEntryTest, BackAtALostTable) {
  Enter(std::make_shared<Location_Lobby_FyxCoin>(),
        std::make_shared<Location_Lobby_Channel_Holdem>());
  // Must be set before connecting, since it is what keeps the client from sending a quick start.
  Managers::Data().Login().ReconnectInfo.isReconnect = true;
  Kavrin::ReconnectGameServer_Ans answer;
  answer.gameCode = GAME_CODE_HOLDEM;
  answer.holdemReEntryInfo.ei.ri.channel = 7;
  answer.holdemReEntryInfo.roomInfo.moneyType = Kavrin::MONEYTYPE::MONEYTYPE_GOLD;
  app.op.Answer(answer);
  ASSERT_TRUE(app.ConnectGame());
  // Time for a quick start to go out, if one were sent by mistake.
  app.Step(5);
  EXPECT_FALSE(app.op.Take<Kavrin::QuickStart_Req>()) << "a resumed game asks for itself";
  app.game.GameSend(Kavrin::ReconnectGameServer_Req());
  ASSERT_TRUE(app.Until([&] { return Next() == "Scene_Holdem"; }, 5));
  EXPECT_TRUE(std::dynamic_pointer_cast<HoldemSceneParam>(scene.SceneParam)->ReEntryInfo);
  EXPECT_EQ(rooms.RequestGameRoomInfo->GameCode(), GAME_CODE_HOLDEM);
  EXPECT_EQ(rooms.RequestGameRoomInfo->CardGameQuickStartInfo->channelNo, 7);
  EXPECT_TRUE(Managers::Locator().Contain<Location_Lobby_PokerChip>());
  // The mark is used up by the return, so the next connection counts as a normal entry.
  EXPECT_FALSE(Managers::Data().Login().ReconnectInfo.isReconnect);
}

// The locator says Classic, but the table he returns to plays Super Six. The answer's mode has to
// win, or the table would be shown by the wrong rules.
TEST_F(GameEntryTest, BackAtATableTheChannelsAreOfItsKind) {
  using Kavrin::Baccarat::BaccaratCustomMode;
  Enter(std::make_shared<Location_Lobby_PokerChip>(),
        std::make_shared<Location_Lobby_Channel_Baccarat>(BaccaratCustomMode::Classic));
  Kavrin::ReconnectGameServer_Ans answer;
  answer.gameCode = GAME_CODE_BACCARAT;
  answer.baccaratReEntryInfo.customMode = static_cast<int>(BaccaratCustomMode::SuperSix);
  app.op.Answer(answer);
  Managers::Data().Login().ReconnectInfo.isReconnect = true;
  ASSERT_TRUE(app.ConnectGame());
  app.game.GameSend(Kavrin::ReconnectGameServer_Req());  // answered before the frame ends
  ASSERT_TRUE(app.Until([&] { return Next() == "Scene_Baccarrat"; }, 5));
  EXPECT_EQ(LocatorHelper::GetBaccaratCustomMode(), BaccaratCustomMode::SuperSix);
  EXPECT_FALSE(app.op.Take<Kavrin::Baccarat::BaccaratQuickStart_Req>());
}

TEST_F(GameEntryTest, ATableWhoseServerIsGoneLeadsToTheLobby) {
  ASSERT_TRUE(app.ConnectGame());
  scene.LoadScene("Scene_Holdem");
  // Far enough for the change of scene to have begun when the connection breaks.
  app.Step(10);
  app.game.Disconnect();
  ASSERT_TRUE(app.Until([] { return Scenes::Current().IsLoaded("Scene_Lobby"); }, 10));
}

}  // namespace
}  // namespace client
