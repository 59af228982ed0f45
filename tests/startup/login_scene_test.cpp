// What is on the login scene besides the buttons: progress, a game for the time it takes, and the
// developers' panel.
#include "app/hub/context_manager.h"
#include "app/hub/my_info.h"
#include "engine/io/preferences.h"
#include "engine/ui/dropdown.h"
#include "engine/ui/image.h"
#include "engine/ui/input_field.h"
#include "engine/ui/slider.h"
#include "engine/ui/text.h"
#include "net/network_controller_lobby.h"
#include "startup/developer/develop_helper_pages.h"
#include "startup/game_loading_screen.h"
#include "startup/http/http_helper.h"
#include "startup/login_commands.h"
#include "startup/login_datas.h"
#include "startup/mini_game/find_card_manager.h"
#include "startup/start_app.h"

namespace client {
namespace {

TEST(LoginLoadingUI, Rates) {
  TestApp app;
  auto& panel = app.Open<LoginLoadingUI>();
  panel.TxtBundleRate = SceneObject::Create("Bundles", panel.object)->AddComponent<Text>();
  // The short rate is cut off, not rounded: 0.999 reads 99% beside 99.9%. 0.29f is stored slightly
  // below 0.29, so a careless cut would give 28%. Values above 1 stop at 100%, and at 0 the fill
  // is hidden, as even an empty bar could leave a visible rest.
  struct {
    float value;
    const char *rate, *bundles;
    bool fill;
  } cases[] = {{0.5f, "50%", "50.0%", true},
               {0.29f, "29%", "29.0%", true},
               {0.999f, "99%", "99.9%", true},
               {1.2f, "100%", "100.0%", true},
               {0, "0%", "0.0%", false}};
  for (auto& [value, rate, bundles, fill] : cases) {
    panel.SetProgressbarValue(value);
    EXPECT_EQ(panel.TxtRate->text, rate);
    EXPECT_EQ(panel.TxtBundleRate->text, bundles);
    if (panel.Slider->fillRect) EXPECT_EQ(panel.Slider->fillRect->IsActiveSelf(), fill);
  }
  // The last case above has left the bar at 0. One second of the two needed to reach 1 therefore
  // puts it near a half, with some room for the length of a frame.
  panel.PlayProgressbar(1, 2);
  app.Run(1);
  EXPECT_NEAR(panel.Slider->Value(), 0.5, 0.02);
  panel.SetText("loading", false);
  // A text of blanks does not replace the description that is already there.
  panel.SetText("  ", true);
  EXPECT_EQ(panel.TxtDescription->text, "loading");
}

TEST(LoginScene, OnePanelAtATime) {
  StartApp start;
  start.Start();
  ASSERT_TRUE(start.Sees("LOGIN_AS_GUEST"));
  using enum LoginSceneRoot::eLoadingType;
  LoginSceneRoot& scene = *Managers::Context().LoginScene();
  // Joins the names of all active panels, so that one comparison proves both that the right panel
  // is open and that no other is.
  auto shown = [&] {
    std::string names;
    for (const Ref<SceneObject>& panel :
         {scene.LoginUI, scene.ReconnectUI, scene.LoadingUI_LoadingInfo->object,
          scene.LoadingUI_ConnectServer->object})
      if (panel->IsActive()) names += panel->name + " ";
    return names;
  };
  // Passes on whatever arguments it gets, because the two panels are shown with different ones.
  auto show = [](auto... arguments) {
    Managers::Command().InvokeCommand(LoginLoadingUIShowCommand(arguments...));
  };
  show(LoadingInfo, std::string("a"));
  EXPECT_EQ(shown(), "LoadingUI_LoadingInfo ");
  // Showing the second panel has to close the first without a hide command in between.
  show(ConnectServer, std::string("b"), 0.25f, 0.f);
  EXPECT_EQ(shown(), "LoadingUI_ConnectServer ");
  EXPECT_EQ(scene.LoadingUI_ConnectServer->TxtRate->text, "25%");
  Managers::Command().InvokeCommand(LoginLoadingUIHideCommand());
  // Hiding leaves none of the four open; the login buttons do not come back by themselves.
  EXPECT_EQ(shown(), "");
  // The bar is emptied as well, so a later use does not begin with the 25% of this one.
  EXPECT_EQ(scene.LoadingUI_ConnectServer->Slider->Value(), 0);
  scene.ShowReconnectUI(true);
  EXPECT_EQ(shown(), "ReconnectUI ");
}

// G-Bob counts as Bob, and of the two entries that match, the later one is returned. Eve in seat 3
// shows that the result is the last match and not simply the last entry.
TEST(LoginDatas, TheLastOfThatNameCounts) {
  TestApp app;
  LoginDatas& login = Managers::Data().Login();
  // With an empty list there is no status to return, rather than a default one.
  EXPECT_FALSE(login.GetBanStatus("Bob"));
  for (auto [seat, name] : {std::pair(1, "Bob"), std::pair(2, "G-Bob"), std::pair(3, "Eve")}) {
    login.BanList.emplace_back().nickName = name;
    login.BanList.back().seatNum = static_cast<int16_t>(seat);
  }
  EXPECT_EQ(login.GetBanStatus("Bob")->seatNum, 2);
}

// --- the memory game ----------------------------------------------------------------------------

class FindCardTest : public testing::Test {
 protected:
  TestApp app;
  FindCardManager* game = nullptr;

  // Builds the smallest board that can be played: four cards with two faces, thus two pairs, and a
  // mark for each card. All parts must be assigned before the root becomes active, since the
  // manager starts to work with them then.
  void SetUp() override {
    Ref<SceneObject> root = SceneObject::Create("Game"), board = SceneObject::Create("Cards", root);
    root->SetActive(false);  // until it is complete
    game = root->AddComponent<FindCardManager>().Get();
    game->Root = root;
    auto text = [&] { return SceneObject::Create("Text", root)->AddComponent<Text>(); };
    auto part = [&] { return SceneObject::Create("Part", root); };
    game->TxtBestScore = text(), game->TxtCurScore = text(), game->TxtRemainChance = text();
    game->TxtPairScore = text();
    game->BtnStart = part(), game->BtnGotoPoker = part(), game->Sucess = part();
    game->Fail = part();
    for (SceneObject* hidden : {game->Sucess.Get(), game->Fail.Get()}) hidden->SetActive(false);
    // The number of sprites is the number of faces, so the cards get the indices 0 and 1.
    game->CardSpriteArr.resize(2);
    game->ScoreArr = {50};
    for (int i = 0; i < 4; ++i) {
      Ref<SceneObject> object = SceneObject::Create("Card", board);
      Ref<FindCard> card = object->AddComponent<FindCard>();
      card->ImgFront = SceneObject::Create("Front", object)->AddComponent<Image>();
      card->ImgBack = SceneObject::Create("Back", object)->AddComponent<Image>();
      game->CardArr.push_back(card);
      game->ImgSelectArr.push_back(SceneObject::Create("Mark", root)->AddComponent<Image>());
    }
    root->SetActive(true);
    app.Step(2);
  }
  // After the start the cards lie open for the player to memorize and then turn over. They are
  // open after three seconds and closed after seven; a try may only follow then.
  void Begin() {
    game->OnClickStart();
    app.Run(3);
    EXPECT_TRUE(game->CardArr[0]->IsOpen);
    app.Run(4);
    EXPECT_FALSE(game->CardArr[0]->IsOpen);
  }
  // Two cards of one face, or of two.
  void Try(bool isPair, int face = 0) {
    // The cards are looked up by their Index, so the tries do not depend on where the deal has put
    // them.
    std::vector<Ref<FindCard>> cards;
    for (const Ref<FindCard>& card : game->CardArr)
      if (card->Index == face || (!isPair && cards.size() == 1)) cards.push_back(card);
    // For two different faces the result of the loop is thrown away, and the first card of face 0
    // and the first of face 1 are taken; the argument face has no effect then.
    if (!isPair)
      cards = {*std::ranges::find(game->CardArr, 0, [](auto& c) { return c->Index; }),
               *std::ranges::find(game->CardArr, 1, [](auto& c) { return c->Index; })};
    cards[0]->OnClickCard();
    cards[0]->OnClickCard();  // the same one counts once
    cards[1]->OnClickCard();
    // Leaves time for the comparison and for unequal cards to turn back, so the next try finds the
    // board at rest.
    app.Run(1.5);
  }
};

TEST_F(FindCardTest, AClearedBoardEarnsABonus) {
  Begin();
  Try(false);
  // A miss costs one chance: 19 are left of the 20 at the start.
  EXPECT_EQ(game->TxtRemainChance->text, "19");
  EXPECT_FALSE(game->CardArr[0]->IsOpen);
  Try(true, 0);
  EXPECT_EQ(game->TxtCurScore->text, "100");
  Try(true, 1);
  // The second pair and the cleared board bring 600 together, while the first pair alone brought
  // 100.
  EXPECT_EQ(game->TxtCurScore->text, "700");
  EXPECT_EQ(game->TxtBestScore->text, "700");
  EXPECT_TRUE(game->Sucess->IsActive());
  // The success notice gives way to the start button after a while, so another game can begin.
  app.Run(3);
  EXPECT_TRUE(game->BtnStart->IsActive());
}

TEST_F(FindCardTest, TheLastTryEndsIt) {
  // Has to be set before the game starts.
  game->ChanceCount = 1;
  Begin();
  // Even a match ends the game here, because it uses up the only chance while the other pair still
  // lies closed. Its 100 points count for the best score all the same.
  Try(true);
  EXPECT_TRUE(game->Fail->IsActive());
  EXPECT_EQ(game->TxtBestScore->text, "100");
  game->OnClickClose();
  EXPECT_FALSE(game->Root->IsActive()) << "the login goes on without it";
  EXPECT_TRUE(game->IsDestroy());
}

// --- the developers' panel ----------------------------------------------------------------------

TEST(DevelopHelper, KeepsServersAndConnects) {
  TestApp app;
  Preferences::SetString(DevelopHelperUISaveData::SaveKey, "{");  // a damaged record begins anew
  auto& panel = app.Open<DevelopHelper>();
  app.Step(2);
  // Asserted, because the next line takes the first page.
  ASSERT_FALSE(panel.PageList.empty());
  auto& page = dynamic_cast<DevelopHelper_PageDummy&>(*panel.PageList[0]);
  EXPECT_EQ(page.InputID->GetText(), "dummy1");
  EXPECT_EQ(page.DropdownConnectAddress->options.size(), 2u);
  // Returns the message that is on screen, or an empty text if none is shown, which means that the
  // address was accepted.
  auto add = [&](const char* ip, const char* port) {
    page.InputIP->SetText(ip);
    page.InputPort->SetText(port);
    page.OnClickAddAddress();
    return panel.TxtMsg->object->IsActive() ? panel.TxtMsg->text : "";
  };
  // A port that is no number is taken as 0. That is why the next call with the port 0 is refused
  // as a duplicate of this one.
  EXPECT_EQ(add("10.0.0.1", "x7"), "");
  // Two addresses were there from the start, so the new one has the index 2 and is selected at
  // once. The connection further down uses this selection.
  EXPECT_EQ(page.DropdownConnectAddress->Value(), 2);
  EXPECT_EQ(add("10.0.0.1", "0"), "추가 실패 (리스트에 같은 값이 추가 되어있음)");
  // Three groups of digits are no address, and the check of the form comes with a message of its
  // own, apart from the one for an empty field.
  EXPECT_EQ(add("10.0.0", "7"), "IP 주소 형식이 아닙니다.");
  EXPECT_EQ(add("", "7"), "IP를 입력하세요.");
  app.Run(6);
  EXPECT_FALSE(panel.TxtMsg->object->IsActive());

  page.OnClickConnect();
  EXPECT_EQ(DevelopHelper::Data().IP, "10.0.0.1");
  EXPECT_EQ(DevelopHelper::Data().ID, "dummy1");
  EXPECT_FALSE(panel.object->IsActive());
  // The two addresses from the start and the added one have been saved; the duplicate and the
  // malformed ones have not.
  EXPECT_EQ(DevelopHelperUISaveData::Load().DummyPage.ServerInfoList.size(), 3u);
  DevelopHelper::Show();
  // One deletion more than there are entries: on an empty list it has to do nothing.
  for (int i = 0; i < 4; ++i) page.OnClickDeleteAddress();
  EXPECT_TRUE(page.DropdownConnectAddress->options.empty());
  // A mark that would be overwritten if connecting without a selected address still stored a
  // choice.
  DevelopHelper::Data().IP = "unchanged";
  page.OnClickConnect();
  EXPECT_EQ(DevelopHelper::Data().IP, "unchanged");
}

TEST(DevelopHelper, APageIgnoresTheRecordOfAnotherPage) {
  TestApp app;
  auto& page = app.Open<DevelopHelper_PageDummy>();
  // The data is of the kind that belongs to the other page. It must be passed over without a
  // crash, and connecting must then leave the shared choice empty.
  page.SetData(std::make_shared<DevelopHelperUISaveData::VyrexPageData>());
  page.InitUI({});
  app.Step(2);
  page.OnClickConnectWithIPPort();
  EXPECT_EQ(DevelopHelper::Data().ID, "");
}

TEST(DevelopHelper, SignsATestPlayerInFromTheLoginScene) {
  StartApp start;
  start.Start();
  ASSERT_TRUE(start.Sees("LOGIN_AS_GUEST"));
  Ref<DevelopHelper> panel = DevelopHelper::Instance();
  ASSERT_TRUE(panel);
  // The panel already exists on the login scene but stays hidden until the custom login is
  // clicked.
  EXPECT_FALSE(panel->object->IsActive());
  Managers::Context().LoginScene()->OnClickCustomLogin();
  start.app.Step(2);
  start.app.Press(dynamic_cast<DevelopHelper_PageDummy&>(*panel->PageList[0]).BtnConnect);
  EXPECT_FALSE(panel->object->IsActive());
  EXPECT_TRUE(start.Reaches("Scene_Lobby"));
  // The id from the panel's input field becomes the player's id.
  EXPECT_EQ(MyInfo::Instance().PID(), "dummy1");
}

TEST(DevelopHelper, ASignInThroughThePlatformStartsAnew) {
  StartApp start;
  auto& page = start.app.Open<DevelopHelper_PageVyrex>();
  page.SetData(std::make_shared<DevelopHelperUISaveData::VyrexPageData>());
  page.InitUI({});
  start.app.Step(2);
  page.InputAssetbundleVersion->SetText("57");
  // Stands for the remains of an earlier sign-in with a dummy. If the page kept them, the
  // platform's player would be sent to this address under this id.
  DevelopHelper::Data() = {.ServerType = DevelopHelper::eServerType::LobbyServer,
                           .ID = "dummy1",
                           .IP = "10.0.0.1",
                           .Port = 7};
  start.app.Press(page.BtnConnect);
  const auto& choice = DevelopHelper::Data();
  EXPECT_EQ(choice.ServerType, DevelopHelper::eServerType::LoginServer);
  // An empty id, an empty address and the port 0 join to "0", so one comparison proves that all
  // three were cleared.
  EXPECT_EQ(choice.ID + choice.IP + std::to_string(choice.Port), "0");
  EXPECT_EQ(choice.AssetBundleVersion, 57);
  EXPECT_TRUE(start.Reaches("Scene_Grade"));
}

// --- requests -----------------------------------------------------------------------------------

TEST(HttpHelper, BothCallbacksHearOfAnError) {
  TestApp app;
  // Sends the body back, so that what a callback receives can be traced to the request. Paths
  // other than the two named get 404.
  HttpServer server([](const HttpServer::Request& request) -> HttpServer::Answer {
    int status = request.path == "/ok" ? 200 : request.path == "/accepted" ? 202 : 404;
    return {.status = status, .body = request.body};
  });
  std::string heard;
  auto result = [&](const HttpResultModel& model) {
    heard += "result " + std::to_string(model.errCode) + " " + model.results + ";";
    // Throws after it has noted the success, to show what becomes of an exception out of the
    // caller's own callback.
    if (model.errCode == 0) throw std::runtime_error("mine");
  };
  auto error = [&](const HttpResultModel& model) {
    heard += "error " + std::to_string(model.errCode) + ";";
  };
  // Waits for the request to end and hands out what was heard, emptying the record for the next
  // one.
  auto run = [&](Routine call) {
    RoutineHandle running = Forget(std::move(call));
    EXPECT_TRUE(app.Until([&] { return !running.IsRunning(); }, 5));
    return std::exchange(heard, "");
  };
  Json body = Json::Object({{"a", 1}});
  KE::Framework::Http good(server.Url() + "/ok"), bad(server.Url() + "/none");
  // The success is reported first; the exception thrown there then leads to a second call of the
  // same callback with -9997, and the error callback stays silent.
  EXPECT_EQ(run(good.Json(body, result, error)), "result 0 {\"a\":1};result -9997 {\"a\":1};");
  // Json tells both callbacks of a failure, the error callback first, whereas PostRequest tells
  // only that one.
  EXPECT_EQ(run(bad.Json(body, result, error)), "error -9999;result -9999 {\"a\":1};");
  EXPECT_EQ(run(bad.PostRequest(body, result, error)), "error -9999;");
  KE::Framework::Http accepted(server.Url() + "/accepted"), nowhere("no address");
  // Even 202 is an error here, although it is a status of success.
  EXPECT_EQ(run(accepted.PostRequest(body, result, error)), "error -9999;");
  // An address that cannot be used has the code -9998 in PostRequest, but -9999 in Json, where the
  // text of the result is empty.
  EXPECT_EQ(run(nowhere.PostRequest(body, result, error)), "error -9998;");
  EXPECT_EQ(run(nowhere.Json(body, result, error)), "error -9999;result -9999 ;");
}

}  // namespace
}  // namespace client
