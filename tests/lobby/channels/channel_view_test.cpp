/*
 * Builds the lobby's game and channel views from their bundles and checks what they show, what
 * they ask of the operator and how they follow commands and events. The fixture sets up the app, a
 * canvas and the list of games; a test then sets money or list data and brings up a view with
 * ShowChannels, or with Make and Show. Location and data have to come before the view, which is
 * shown with the last location. Quick start requests stay unanswered, so a test reads them from
 * the operator and hides the loading sign itself.
 */
#include "lobby/channels/channel_view.h"
#include "engine/ui/image.h"

#include "app/assets/assets.h"
#include "app/base/command.h"
#include "app/base/event.h"
#include "app/hub/data.h"
#include "app/hub/my_info.h"
#include "app/navigation/locator_helper.h"
#include "app/popups/loading.h"
#include "app/popups/popup.h"
#include "engine/core/screen.h"
#include "engine/ui/canvas.h"
#include "engine/ui/loop_list_view.h"
#include "lobby/channels/casino_game_channel_datas.h"
#include "lobby/channels/channel_view_item.h"
#include "lobby/channels/popup_game_guide.h"
#include "lobby/channels/winner_ticker.h"
#include "lobby/flows/lobby_tasks.h"
#include "lobby/games/game_list_datas.h"
#include "lobby/games/game_view.h"
#include "lobby/lobby_app.h"
#include "lobby/scene/lobby_enum.h"
#include "lobby/scene/lobby_scene_root.h"
#include "practice/content_server.h"
#include "protocol/Kavrin/Lobby/Lobby_CasinoQuickStart_Req.h"
#include "protocol/Kavrin/Lobby/Lobby_QuickStart_Req.h"

namespace client {
namespace {

using namespace Kavrin::Lobby;
using Mode = Kavrin::Baccarat::BaccaratCustomMode;
using Place = std::shared_ptr<ILocation>;

// The views as the lobby's scene shows them.
class LobbyViewTest : public testing::Test {
 protected:
  // Has to stay first: members are made in the order they are declared, and op below refers into
  // the app.
  LobbyApp app;
  practice::Operator& op = app.op;
  MyInfo& me = MyInfo::Instance();
  Ref<SceneObject> canvas = SceneObject::Create("Canvas");

  LobbyViewTest() {
    practice::ContentServer::Current().BringBundles();
    canvas->AddComponent<Canvas>();
    app.Step();
    EXPECT_EQ(app.Outcome(LobbyTasks::LeaveGameLobbyTask("me")), "done");  // brings the games
    // Left without an answer, so pressing a channel does not lead out of the lobby and the request
    // can be looked at.
    op.Ignore<Lobby_QuickStart_Req>();
    op.Ignore<Lobby_CasinoQuickStart_Req>();
  }

  template <class T>
  T& Make(std::string_view name) {
    Ref<T> view = Managers::AssetBundle().InstantiateFromBundle<T>(name, canvas);
    view->Init({});
    return *view;
  }
  // Hands the view the current location, then waits until its items have moved in. It may be
  // called again on a view already shown, to make it take up changed data.
  void Show(LobbyScrollViewBase& view) {
    Place place = Managers::Locator().Last();
    view.EnableView({place, LocatorHelper::GetChannelMode()});
    view.OnUpdateScrollView(place, true);
    EXPECT_TRUE(app.Until([&] { return view.IsMoveEnd(); }, 3));
    app.Run(1);
  }
  // Goes to the lobby, enters the game's channel lobby, and only then makes the view, so that the
  // channels are there when it is shown.
  template <class T>
  T& ShowChannels(std::string_view name, int lobby, int gameCode, Mode mode = Mode::Classic) {
    app.GoTo(lobby);
    EXPECT_EQ(app.Outcome(LobbyTasks::EnterGameChannelLobby(
                  gameCode, "me", Managers::Data().GameList().GetGameDisplayInfo(gameCode), mode)),
              "done");
    T& view = Make<T>(name);
    Show(view);
    return view;
  }
  // Gives the index of the first shown item that does not begin before the view's edge, with a
  // unit of slack for rounding, or -1 if there is none.
  int FirstItem(const LobbyScrollViewBase& view) {
    for (const auto& item : view.mLoopListView->ShownItems())
      if (view.mLoopListView->DistanceFromStart(*item) > -1) return item->ItemIndex();
    return -1;
  }
};

TEST_F(LobbyViewTest, ACardGamesChannels) {
  me.userInfo_client.coin = 500'000;
  auto& view = ShowChannels<PokerChipChannelView>("PokerChipChannelViewPrefab", LOBBY_POKERCHIP,
                                                  GAME_CODE_HOLDEM);
  EXPECT_EQ(view._imgChannelTitle->sprite->name, "Channellobby_Holdem_Title_text");
  ASSERT_EQ(view.PokerChipChannelList.size(), 4u);
  std::string locked;
  for (const auto& item : view.mLoopListView->ShownItems())
    locked += item->GetComponent<PokerChipChannelViewItem>()->IsEnterable() ? "+" : "-";
  // One sign per shown channel: 500,000 chips open the first two of four.
  EXPECT_EQ(locked, "++--");
  app.Press("Semi-pro");
  auto request = op.WaitFor<Lobby_QuickStart_Req>();
  ASSERT_TRUE(request);
  EXPECT_EQ(request->channelNo, 102);
  EXPECT_EQ(static_cast<int>(request->roomType), 3);
  EXPECT_EQ(static_cast<int>(request->requestType), 1);
  // The request was ignored, so nothing else takes the loading sign away before the test goes on.
  Managers::Indicator().HideLoading();

  // SetCoin makes the view check its locks by itself. Further down the field is written directly,
  // and the view has to learn of it from the event.
  me.SetCoin(5'000'000);  // opens a further channel
  app.Run(1);
  EXPECT_TRUE(view.IsActiveView());
  auto isLocked = [&](int channel) {
    return view.mLoopListView->GetShownItem(channel)
        ->GetComponent<PokerChipChannelViewItem>()
        ->LockObject->IsActive();
  };
  // 5,000,000 chips open index 2 but not index 3, which takes the larger sum below.
  EXPECT_FALSE(isLocked(2));
  EXPECT_TRUE(isLocked(3));
  // A gift or a purchase is told to the top bar only.
  me.userInfo_client.coin = 500'000'000;
  Managers::Event().DispatchEvent(EventName::LOBBY_UPDATE_UI_TOP_MENU_GOODS);
  app.Run(0.1);
  EXPECT_FALSE(isLocked(3));
}

TEST_F(LobbyViewTest, ARefreshMayBringAnotherGame) {
  auto& view = ShowChannels<PokerChipChannelView>("PokerChipChannelViewPrefab", LOBBY_POKERCHIP,
                                                  GAME_CODE_HOLDEM);
  auto artworks = [&] {
    // Joins the names of all children, so the comparison also fails if the old artwork stays or
    // the new one comes twice.
    std::string names;
    for (SceneObject* each : view._characterTransform->Children()) names += each->name + " ";
    return names;
  };
  EXPECT_EQ(artworks(), "ChannelViewCharacter_Holdem ");
  EXPECT_EQ(app.Outcome(LobbyTasks::EnterGameChannelLobby(
                GAME_CODE_TAISAI, "me",
                Managers::Data().GameList().GetGameDisplayInfo(GAME_CODE_TAISAI), Mode::Classic)),
            "done");
  // The commands are 0.2 seconds apart, so one may arrive while the refresh before it is still
  // running.
  for (int i = 0; i < 3; ++i) {  // the last of several counts
    Managers::Command().InvokeCommand(LobbySceneCommand_RefreshChannelView(GAME_CODE_TAISAI, 1, 1));
    app.Run(0.2);
  }
  app.Run(2);
  EXPECT_EQ(view._imgChannelTitle->sprite->name, "Channellobby_Taisai_Title_text");
  EXPECT_EQ(artworks(), "ChannelViewCharacter_Taisai ");
  EXPECT_EQ(view.PokerChipChannelList.size(), 5u);
  // The FyxCoin side is another view's.
  Managers::Command().InvokeCommand(LobbySceneCommand_RefreshChannelView(GAME_CODE_POKER, 0, 1));
  app.Run(2);
  EXPECT_EQ(view.PokerChipChannelList.size(), 5u);
}

TEST_F(LobbyViewTest, TheRecommendedChannelComesFirst) {
  me.userInfo_client.money = 20'000'000;
  auto& view =
      ShowChannels<FyxCoinChannelView>("FyxCoinChannelViewPrefab", LOBBY_FYXCOIN, GAME_CODE_POKER);
  EXPECT_EQ(view.FyxCoinChannelList.size(), 5u);
  EXPECT_TRUE(app.Shows("free"));
  // The free channel gives way to the next; the last one ends at the view's edge.
  EXPECT_EQ(FirstItem(view), 1);
  // Taken away so that the next view is the only one on the canvas.
  view.object->Destroy();

  // The chips decide about the others, here in a view that is too narrow for all.
  Screen::Current().width = 700;
  // Makes the canvases take up the new width before the view is laid out in it.
  Canvas::UpdateAll();
  // This sum opens all four channels, up to index 3. Index 2 still comes first, since the list
  // can't scroll on past its end.
  me.userInfo_client.coin = 500'000'000;
  EXPECT_EQ(FirstItem(ShowChannels<PokerChipChannelView>("PokerChipChannelViewPrefab",
                                                         LOBBY_POKERCHIP, GAME_CODE_HOLDEM)),
            2);
}

TEST_F(LobbyViewTest, CasinoChannels) {
  me.userInfo_client.coin = 500'000;
  auto& view = ShowChannels<PokerChipChannelView>("PokerChipChannelViewPrefab", LOBBY_POKERCHIP,
                                                  GAME_CODE_BACCARAT);
  EXPECT_TRUE(view.ChannelFeature->object->IsActive());
  app.Press("Pro");
  // Casino games ask with a request of their own, not with the one that Hold'em uses. The classic
  // mode of 1 comes from the default of ShowChannels.
  auto request = op.WaitFor<Lobby_CasinoQuickStart_Req>();
  ASSERT_TRUE(request);
  EXPECT_EQ(request->channelNo, 2);
  EXPECT_EQ(request->baccaratClassicMode, 1);
  Managers::Indicator().HideLoading();
  view.object->Destroy();

  auto& taisai = ShowChannels<PokerChipChannelView>("PokerChipChannelViewPrefab", LOBBY_POKERCHIP,
                                                    GAME_CODE_TAISAI);
  EXPECT_FALSE(app.Shows("Jackpot"));
  // The list is changed in place, so the view has to be shown again to pick up the jackpot.
  auto& jackpots = Managers::Data().CasinoGameChannel().ChannelListTaisai[0].jackpot_list;
  jackpots.resize(1);
  jackpots[0].jackpotMoney = 4000;
  Show(taisai);
  EXPECT_TRUE(app.Shows("Jackpot 4,000"));
  EXPECT_FALSE(taisai.ChannelFeature->object->IsActive());
  taisai.object->Destroy();

  // Is not played for poker chips.
  auto& none = ShowChannels<PokerChipChannelView>("PokerChipChannelViewPrefab", LOBBY_POKERCHIP,
                                                  GAME_CODE_NEWPOKER);
  // A game without channels here gives an empty list, and the feature area turns to its empty
  // state.
  EXPECT_TRUE(none.PokerChipChannelList.empty());
  EXPECT_TRUE(none.ChannelFeature->EmptyTrans->IsActive());
}

TEST_F(LobbyViewTest, GuidesTurnPages) {
  ShowChannels<PokerChipChannelView>("PokerChipChannelViewPrefab", LOBBY_POKERCHIP,
                                     GAME_CODE_HOLDEM);
  app.Press("How to play");
  Ref<PopupGameGuide> guide;
  EXPECT_TRUE(app.Until([&] {
    return guide = Managers::Popup().FindPopup<PopupGameGuide>(PopupGameGuide::PopupName);
  }));
  app.Run(1);
  EXPECT_TRUE(app.Shows("How to play Hold'em"));
  int pages = guide->PageCount();
  // With three pages there is one in the middle that has both buttons, besides the two ends with
  // one each.
  ASSERT_GE(pages, 3);
  auto state = [&] {
    app.Run(1);
    // Writes the page and the visible buttons as text. The left button stands for the next page
    // and the right one for the page before.
    return std::to_string(guide->_loopListView->NearestIndex()) +
           (guide->_btnLeft->object->IsActive() ? " next" : "") +
           (guide->_btnRight->object->IsActive() ? " before" : "");
  };
  app.Do("scroll right");
  EXPECT_EQ(state(), "1 next before");
  app.Do("scroll left");
  EXPECT_EQ(state(), "0 next");
  app.Press("Next page");
  EXPECT_EQ(state(), "1 next before");
  // Dots count from zero, so the last is pages - 1.
  app.Press("dot" + std::to_string(pages - 1));
  EXPECT_EQ(state(), std::to_string(pages - 1) + " before");
  app.Press("Page before");
  EXPECT_EQ(state(), std::to_string(pages - 2) + " next before");

  // The guide stands on page pages - 2. Resetting must bring back the missing dots and select the
  // one for that page.
  guide->RemoveDots(2);
  app.Step();
  guide->ResetDots();
  std::string shown = "dot" + std::to_string(pages - 2) + "/DotSelect";
  EXPECT_TRUE(guide->_dotsRoot->Find(shown)->IsActive());
  guide->AppendDots(1);
  guide->ResetDots();
  app.Step();
  // Dot names end at pages - 1, so a dot with the number pages would be the extra one that the
  // reset has to remove.
  EXPECT_FALSE(guide->_dotsRoot->Find("dot" + std::to_string(pages)));
}

TEST_F(LobbyViewTest, ATabShowsAPosterPerGame) {
  app.GoTo(LOBBY_FYXCOIN);
  auto& games = Managers::Data().GameList();
  games.FyxCoinGameList.resize(3);
  games.FyxCoinGameList[0].gameId = GAME_CODE_NEWPOKER;
  games.FyxCoinGameList[0].jackpot_list.resize(1);
  games.FyxCoinGameList[0].jackpot_list[0].jackpotMoney = 1'234'567;
  games.FyxCoinGameList[1].gameId = 1099;  // newer than the client
  games.FyxCoinGameList[2].gameId = GAME_CODE_BADUKI;
  games.FyxCoinGameList[2].jackpot_list.resize(1);
  auto& view = Make<FyxCoinGameView>("FyxCoinGameViewPrefab");
  Show(view);
  EXPECT_TRUE(app.Shows("New Poker"));
  EXPECT_TRUE(app.Shows("1,234,567"));
  // The unknown game gets no poster, so Baduki moves up to index 1. Its jackpot entry has no money
  // set and reads 0.
  EXPECT_EQ(view.mLoopListView->GetShownItem(1)
                ->GetComponent<GameViewPosterItem>()
                ->_jackpotView->_txtJackpotInfo->text,
            "0");
}

TEST_F(LobbyViewTest, WinnersRollThroughTheirWindow) {
  app.GoTo(LOBBY_POKERCHIP);
  auto& games = Managers::Data().GameList().PokerChipGameList;
  games.resize(1);
  games[0].gameId = GAME_CODE_BLACKJACK;
  games[0].winning_list.resize(2);
  games[0].winning_list[0].value = 12;
  games[0].winning_list[1].value = 7;
  Show(Make<PokerChipGameView>("PokerChipGameViewPrefab"));
  auto& ticker = *World::Current().FindComponent<GameFeatureView>();
  ticker.Play();
  // Runs on for the given seconds and lists each line as value@height. A single entry at 0 means
  // that one winner stands in the window and no roll is under way.
  auto at = [&](double seconds) {
    app.Run(seconds);
    std::string lines;
    for (auto& line : ticker.ViewTrans->GetComponentsInChildren<GameFeatureViewItem>())
      lines += std::to_string(line->GetWinningData().value) + "@" +
               std::to_string(std::lround(line->object->AnchoredPosition().y)) + " ";
    return lines;
  };
  // The change comes about three seconds in: 12 still stands at 2.9, and 7 has taken its place at
  // 3.7.
  EXPECT_EQ(at(2.9), "12@0 ");
  EXPECT_EQ(at(0.8), "7@0 ");
  ticker.object->SetActive(false);  // it stands still
  EXPECT_EQ(at(10), "");
  ticker.object->SetActive(true);
  // The ten seconds switched off don't count: 7 is still there and has its time before the list
  // begins again with 12.
  EXPECT_EQ(at(2.5), "7@0 ");
  EXPECT_EQ(at(1), "12@0 ");
}

}  // namespace
}  // namespace client
