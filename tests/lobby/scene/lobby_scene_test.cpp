/*
 * Loads the complete lobby scene against the practice operator and checks arrivals, changes
 * between tabs and channels, links, popups, music and the loss of the connection. A test first
 * scripts the operator and sets the player's data, because the scene reads them while it arrives.
 * It then calls Open, and IsAt to wait for the first view to settle, since a change that is still
 * running locks the tabs. Results are polled with a time limit, as loading, requests and movements
 * take many frames.
 */
#include "app/data/hot_time.h"
#include "app/data/player_prefs.h"
#include "app/data/room_request.h"
#include "app/data/small_datas.h"
#include "app/hub/context_manager.h"
#include "app/hub/data.h"
#include "app/hub/msg_box.h"
#include "app/hub/my_info.h"
#include "app/navigation/locator_helper.h"
#include "app/popups/loading.h"
#include "app/sound/sound.h"
#include "app/texts/time.h"
#include "app/ui/tabs.h"
#include "engine/core/scenes.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "features/security/over_money_get_datas.h"
#include "features/security/popup_over_money.h"
#include "features/shop/money/charge_popups.h"
#include "features/shop/money/insurance_popups.h"
#include "features/shop/vip/vip_popups.h"
#include "lobby/bars/level_reward_tooltip.h"
#include "lobby/bars/lobby_scene_bottom_channel.h"
#include "lobby/bars/lobby_scene_bottom_main.h"
#include "lobby/bars/lobby_scene_top_menu.h"
#include "lobby/lobby_app.h"
#include "lobby/navigation/quick_menu_link_mgr.h"
#include "lobby/rooms/popup_game_room_list.h"
#include "lobby/scene/lobby_enum.h"
#include "lobby/scene/lobby_helper.h"
#include "lobby/scene/lobby_scene_root.h"
#include "lobby/scene/lobby_scroll_view_base.h"
#include "lobby/scene/popup_end.h"
#include "practice/content_server.h"
#include "protocol/Kavrin/Lobby/BannerList_Req.h"
#include "protocol/Kavrin/Lobby/CasinoFreeCharge_Ans.h"
#include "protocol/Kavrin/Lobby/CasinoFreeCharge_Req.h"
#include "protocol/Kavrin/Lobby/GameDisplayInfo_Fyxcoin_Ans.h"
#include "protocol/Kavrin/Lobby/GameDisplayInfo_Fyxcoin_Req.h"
#include "protocol/Kavrin/Lobby/HoldemEnterGame_Ans.h"
#include "protocol/Kavrin/Lobby/HoldemEnterGame_Req.h"
#include "protocol/Kavrin/Lobby/HotTimeEvent_Ntf.h"
#include "protocol/Kavrin/Lobby/LeaveGame_Ans.h"
#include "protocol/Kavrin/Lobby/LeaveGame_Req.h"
#include "protocol/Kavrin/Lobby/MoneyInsurance_Ntf.h"
#include "protocol/Kavrin/Lobby/ServerNotice_Ntf.h"
#include "protocol/Kavrin/Lobby/ShopInfo_Req.h"
#include "protocol/Kavrin/Lobby/VIPInfo_Ntf.h"
#include "protocol/Kavrin/MEMBERS_GRADE.h"
#include "startup/login_datas.h"
#include "terminal/screen_text.h"

namespace client {
namespace {

using namespace Kavrin::Lobby;

// The player in the lobby's scene, connected to the practice operator.
class LobbySceneTest : public testing::Test {
 protected:
  LobbyApp app;
  practice::Operator& op = app.op;

  LobbySceneTest() { practice::ContentServer::Current().BringBundles(); }

  // Asked for anew each time and not kept, because every Open loads the scene again and brings
  // another root.
  Ref<LobbySceneRoot> Root() { return Managers::Context().LobbyScene(); }
  Ref<UITabGroup> Tabs() { return Root()->MainBottomScript->_tabGroup; }
  // True as soon as the root and its top menu exist. The first view may still be on its way then,
  // so a test that needs a settled lobby calls IsAt next.
  bool Open(double seconds = 20) {
    Scenes::Current().Load("Scene_Lobby");
    app.Step(2);
    return app.Until([&] { return Root() && Root()->TopMenuScript; }, seconds);
  }
  // Dereferences the root, so the scene must have been opened. Both conditions count: no change
  // under way, and tabs that take presses.
  bool IsFree() { return !Root()->IsChangeGameLobbyChannel && Tabs()->Interactable; }
  // The lobby shows the view of that tab and can be used again.
  bool IsAt(BottomGameTab tab) {
    // All conditions must hold in the same frame, as the tab index may change before the view and
    // the background follow. The view is tested for null before it is used, since there may be
    // none yet.
    return app.Until(
        [&] {
          Ref<LobbyScrollViewBase> view = Root()->CurrentScrollViewBase();
          return IsFree() && Tabs()->TabIndex() == static_cast<int>(tab) && view &&
                 view->IsActiveView() && view->IsMoveEnd() &&
                 LobbyHelper::GetLobbyBackgroundType() == LobbyHelper::GetBackgroundOf(tab);
        },
        10);
  }
  void PressTab(BottomGameTab tab) {
    // Presses only and expects nothing, so it also serves where the change is meant to be refused.
    app.Press(Tabs()->GetTab(static_cast<int>(tab))->_normalbutton);
  }
  // Goes to the main lobby of the wanted side first, because the way back from the channels leads
  // to that side.
  bool GoToHoldem(BottomGameTab side) {
    PressTab(side);
    if (!IsAt(side)) return false;
    // Started without being awaited, as a test is no coroutine. Its end is read from the locator
    // and the tabs instead. IsAt would not do, since it looks for the view of a main lobby.
    Forget(Root()->EnterChannelChangeView(
        LocationFactory::CreateLocationLobbyChannel(GAME_CODE_HOLDEM, 1)));
    return app.Until([&] { return LocatorHelper::IsChannelLobby() && IsFree(); }, 10);
  }
};

TEST_F(LobbySceneTest, TabsLeadFromLobbyToLobby) {
  ASSERT_TRUE(Open());
  ASSERT_TRUE(IsAt(BottomGameTab::Slot));
  // Ends on PokerChip so that the second arrival cannot be mistaken for the first, which began at
  // Slot. Each finished change stores its lobby as the last one played, and the arrival starts
  // from that.
  for (BottomGameTab tab : {BottomGameTab::FyxCoin, BottomGameTab::PokerChip, BottomGameTab::Slot,
                            BottomGameTab::PokerChip}) {
    PressTab(tab);
    ASSERT_TRUE(IsAt(tab)) << static_cast<int>(tab);
    EXPECT_EQ(Utils::PlayerPrefs::LoadLastPlayGame(), LobbyHelper::GetMainLobbyCode(tab));
  }
  EXPECT_TRUE(Managers::Sound().IsBgmPlaying("lobby_bgm"));
  // The next arrival begins there.
  ASSERT_TRUE(Open());
  EXPECT_TRUE(IsAt(BottomGameTab::PokerChip));
}

TEST_F(LobbySceneTest, AFailedChangeLeavesTheLobbyAsItWas) {
  ASSERT_TRUE(Open());
  ASSERT_TRUE(IsAt(BottomGameTab::Slot));

  GameDisplayInfo_Fyxcoin_Ans refusal;
  refusal.errorCode = 7;
  LeaveGame_Ans stay;
  stay.errorCode = 7;
  op.Answer(refusal);
  op.Answer(stay);
  // A change first leaves the old lobby and then asks for the display of the new one. In round 0
  // the leaving is refused. After that its rule applies again, so round 1 gets as far as the
  // second refusal. Both rounds have to show a message and end at Slot with usable tabs.
  for (int refused = 0; refused < 2; ++refused) {
    PressTab(BottomGameTab::FyxCoin);
    EXPECT_FALSE(IsFree());
    ASSERT_TRUE(app.Message()) << refused;
    app.Press("OK");
    app.Run(1);
    EXPECT_TRUE(IsAt(BottomGameTab::Slot));
    op.FollowRule<LeaveGame_Req>();  // then it is the next step that is refused
  }
  // Now no answer comes at all. The change ends only when the request times out, hence the longer
  // limit of 20 seconds.
  op.Ignore<LeaveGame_Req>();
  PressTab(BottomGameTab::FyxCoin);
  EXPECT_TRUE(app.Until([&] { return app.Message() && IsFree(); }, 20));
  EXPECT_TRUE(IsAt(BottomGameTab::Slot));
}

TEST_F(LobbySceneTest, AfterARefusedArrivalTheSameTabCanBePressed) {
  // Sends the arrival to the FyxCoin lobby, whose display is then refused.
  Utils::PlayerPrefs::SaveLastPlayGame(LOBBY_FYXCOIN, MyInfo::Instance().PID());
  GameDisplayInfo_Fyxcoin_Ans refusal;
  refusal.errorCode = 7;
  op.Answer(refusal);
  ASSERT_TRUE(Open());
  ASSERT_TRUE(app.Message());
  // The bar needs its picture even though no lobby could be shown.
  EXPECT_TRUE(Root()->MainBottomScript->GameBarImg->sprite);
  app.Press("OK");
  op.FollowRule<GameDisplayInfo_Fyxcoin_Req>();
  app.Run(1);
  // This tab was the goal of the failed arrival. Pressing it must start a new attempt and not be
  // ignored as a press on the current tab.
  PressTab(BottomGameTab::FyxCoin);
  EXPECT_TRUE(IsAt(BottomGameTab::FyxCoin));
}

TEST_F(LobbySceneTest, ALinkThatEndsHalfWayShowsWhereItEnded) {
  ASSERT_TRUE(Open());
  ASSERT_TRUE(IsAt(BottomGameTab::Slot));
  // The link takes two steps, from Slot to the poker chip lobby and on to the Hold'em channels.
  // Only the second is refused, so the player is left in the poker chip lobby, and tab, view and
  // background have to show that and not Slot.
  HoldemEnterGame_Ans refusal;
  refusal.errorCode = 7;
  op.Answer(refusal);
  Managers::QuickMenu().SetQuickLinkData(QuickMenuLinkMgr::MoveLobby{
      .GameCode = GAME_CODE_HOLDEM, .ChannelMode = CARD_GAME_CHANNEL_MODE::POKERCHIP});
  ASSERT_TRUE(app.Message());
  EXPECT_TRUE(IsAt(BottomGameTab::PokerChip));
  EXPECT_EQ(Root()->CurrentScrollViewBase(), Root()->PokerChipGameView);
}

TEST_F(LobbySceneTest, AGameThatCouldNotBeResumedLeavesTheLobbyUsable) {
  // Tells the arrival that there is a game to return to, while the test provides none.
  Managers::Data().Login().ReconnectInfo.isReconnect = true;
  ASSERT_TRUE(Open());
  EXPECT_TRUE(IsAt(BottomGameTab::Slot));
}

TEST_F(LobbySceneTest, AnInvitationThatWasAcceptedAtALostTableIsShownOnceMore) {
  Kavrin::InvitationCard card;
  card.fromPID = card.fromNickname = "Ann";
  Managers::Data().GameRoom().AcceptinvitationInfo = card;
  ASSERT_TRUE(Open());
  // The stored invitation is already cleared when Open returns, before its popup is seen. A later
  // arrival therefore cannot show it again.
  EXPECT_FALSE(Managers::Data().GameRoom().AcceptinvitationInfo);
  EXPECT_TRUE(app.Sees("Ann", 20));
}

TEST_F(LobbySceneTest, ALostConnectionIsReportedAfterTheServersNotice) {
  ASSERT_TRUE(Open());
  ASSERT_TRUE(IsAt(BottomGameTab::Slot));
  PopupEnd::Open();  // whatever lies below the messages
  app.Run(1);
  ServerNotice_Ntf notice;
  notice.strChat.key = "Good night";
  notice.Kind = 1;
  op.lobby.Push(notice);
  // The notice lies above the popup that was opened first. It must also stay on top when the
  // connection closes, so the report of the loss has to wait.
  EXPECT_EQ(app.Shown(), "Announcement: Good night");
  op.lobby.Close();
  app.Run(2);
  EXPECT_EQ(app.Shown(), "Announcement: Good night");
  // Closes the notice without its button. The waiting error must appear however the message before
  // it went away.
  Managers::Popup().ClosePopupByDepth(POPUP_DEPTH::DIALOG);  // as another message would
  app.Run(2);
  EXPECT_EQ(app.Shown(), "Error: The connection to the server was lost.");
}

TEST_F(LobbySceneTest, WhatTheBarsShowCanBeTouched) {
  MyInfo::Instance().userInfo_client.members_grade =
      static_cast<int>(Kavrin::MEMBERS_GRADE::MEMBERS_GRADE_GOLD);
  MyInfo::Instance().userInfo_client.members_expireTime = Utils::Time::CurrentTime() + 100'000;
  ASSERT_TRUE(Open());
  ASSERT_TRUE(IsAt(BottomGameTab::Slot));
  auto tap = [&](const Ref<SceneObject>& object) {
    // Taps a point on the screen instead of calling the button, so anything that lies over the
    // button would take the tap.
    Input::Current().Tap(LocalToScreen(*object, object->GetRect().Center()));
    app.Step(5);
  };
  Ref<SceneObject> bar = Root()->TopMenuScript->object;
  for (auto [button, tooltip] :
       {std::pair("Level", "LevelTooltip"), {"OldMembers/_goGoldMembers", "OldMembers/Benefits"}}) {
    tap(bar->Find(button));
    EXPECT_TRUE(bar->Find(tooltip)->IsActive()) << tooltip;
    // The close button of each tooltip is tapped too, which also clears the way for the next pair.
    tap(bar->Find(std::string(tooltip) + "/Close"));
    EXPECT_FALSE(bar->Find(tooltip)->IsActive()) << tooltip;
  }

  ASSERT_TRUE(GoToHoldem(BottomGameTab::PokerChip));
  app.Run(1);
  Ref<SceneObject> rooms = Root()->ChannelBottomScript->RoomListBtn->object;
  // Measures from the button's origin to the lower edge of the screen. A button 80 high needs its
  // origin above 40, or its lower part would be cut off.
  EXPECT_GT(LocalToScreen(*rooms, {}).y, rooms->Size().y / 2) << "not all of it is on the screen";
  EXPECT_TRUE(app.Shows("Bonus"));
}

TEST_F(LobbySceneTest, ALinkFromChannelsToChannelsBringsTheirHotTimeAndMusic) {
  HotTimeDatas& hotTime = Managers::Data().HotTimeEvent();
  hotTime.HotTimeEVent = HotTimeEvent_Ntf();
  ASSERT_TRUE(Open());
  ASSERT_TRUE(IsAt(BottomGameTab::Slot));
  ASSERT_TRUE(GoToHoldem(BottomGameTab::PokerChip));
  EXPECT_EQ(hotTime.curGameCode, GAME_CODE_HOLDEM);
  // Leads from one game's channels straight to those of another. Both the game code of the hot
  // time and the music must change, though no main lobby is chosen in between.
  Managers::QuickMenu().SetQuickLinkData(QuickMenuLinkMgr::MoveLobby{
      .GameCode = GAME_CODE_TAISAI, .ChannelMode = CARD_GAME_CHANNEL_MODE::POKERCHIP});
  EXPECT_TRUE(app.Until([&] { return hotTime.curGameCode == GAME_CODE_TAISAI; }, 5));
  EXPECT_TRUE(app.Until([] { return Managers::Sound().IsBgmPlaying("TS_Lobby_BGM_Loop"); }, 5));
}

TEST_F(LobbySceneTest, OnlyOneChangeAtATime) {
  ASSERT_TRUE(Open());
  ASSERT_TRUE(IsAt(BottomGameTab::Slot));
  PressTab(BottomGameTab::FyxCoin);
  app.Step(2);
  while (op.Take<LeaveGame_Req>()) {
  }
  // A poster's tap meanwhile is answered at once, without a request.
  bool answer = true, isDone = false;
  // A static function and not a lambda with captures: a coroutine keeps its parameters in its own
  // frame, while captures would live only as long as the lambda object.
  struct Ask {
    static Routine Run(Ref<LobbySceneRoot> root, bool& answer, bool& isDone) {
      answer = co_await root->EnterChannelChangeView(
          LocationFactory::CreateLocationLobbyChannel(GAME_CODE_HOLDEM, 1));
      isDone = true;
    }
  };
  Forget(Ask::Run(Root(), answer, isDone));
  // No frame has passed since the call, so the refusal came back without any waiting. The first
  // change goes on and still arrives at FyxCoin.
  EXPECT_TRUE(isDone);
  EXPECT_FALSE(answer);
  EXPECT_TRUE(IsAt(BottomGameTab::FyxCoin));
  EXPECT_FALSE(op.Take<HoldemEnterGame_Req>());

  // A tab that is tapped meanwhile is taken back, with its pictures.
  auto look = [&] { return Root()->MainBottomScript->GameBarImg->sprite; };
  Ref<Sprite> before = look();
  Forget(Root()->EnterChannelChangeView(
      LocationFactory::CreateLocationLobbyChannel(GAME_CODE_HOLDEM, 1)));
  PressTab(BottomGameTab::Slot);
  app.Step(2);
  // The tap moved the selection while the change to the channels was running. Index and picture
  // both have to return, or the bar would show a lobby where the player is not.
  EXPECT_EQ(Tabs()->TabIndex(), static_cast<int>(BottomGameTab::FyxCoin));
  EXPECT_EQ(look(), before);
}

TEST_F(LobbySceneTest, BackDuringTheArrivalLeavesTheTabsAsTheyAre) {
  ASSERT_TRUE(Open());
  // Open has returned but no view has settled, so there is nothing to go back from. The arrival
  // must carry on to Slot.
  Root()->OnClick_Back();  // its button is there before the first view
  EXPECT_TRUE(IsAt(BottomGameTab::Slot));
}

TEST_F(LobbySceneTest, TheBackKeyLeadsToTheLobbyOfTheSideAndThenOut) {
  ASSERT_TRUE(Open());
  ASSERT_TRUE(IsAt(BottomGameTab::Slot));
  // Both sides are tried, because Back has to return to the lobby from which the channels were
  // entered and not to a fixed one. The back button is visible only among the channels.
  for (BottomGameTab side : {BottomGameTab::FyxCoin, BottomGameTab::PokerChip}) {
    ASSERT_TRUE(GoToHoldem(side));
    EXPECT_TRUE(Root()->ChannelBottomScript->IsActiveView());
    EXPECT_TRUE(Root()->TopMenuScript->BackBtnObject->IsActive());
    EXPECT_TRUE(Managers::Sound().IsBgmPlaying("holdem_bgm"));
    app.Back();
    ASSERT_TRUE(IsAt(side));
    EXPECT_FALSE(Root()->TopMenuScript->BackBtnObject->IsActive());
  }
  // Counts the open popups of this type, so a second one would be noticed as well.
  auto popups = [] { return Managers::Popup().FindPopup<PopupEnd>().size(); };
  app.Press("Level");
  const auto tip = World::Current().FindComponent<LevelRewardLobbyTooltip>();
  ASSERT_TRUE(tip);
  // One key, three effects in turn: it hides the open tip, then opens the question whether to end,
  // then closes that again.
  app.Back();
  EXPECT_FALSE(tip->object->IsActive()) << "the tip goes first";
  app.Back();
  EXPECT_TRUE(app.Until([&] { return popups() == 1; }, 2));
  app.Back();
  EXPECT_TRUE(app.Until([&] { return popups() == 0; }, 2));
}

TEST_F(LobbySceneTest, AnArrivalInAChannelShowsItWithoutAskingForIt) {
  app.GoTo(LOBBY_POKERCHIP, GAME_CODE_HOLDEM);
  ASSERT_TRUE(Open());
  EXPECT_TRUE(app.Until([&] { return Root()->ChannelBottomScript->IsActiveView(); }, 5));
  EXPECT_EQ(Root()->CurrentScrollViewBase(), Root()->PokerChipChannelView);
  EXPECT_TRUE(Managers::Sound().IsBgmPlaying("holdem_bgm"));
  // The player stood in this channel before the scene was loaded, so neither leaving nor entering
  // may be requested.
  EXPECT_FALSE(op.Take<LeaveGame_Req>());
  EXPECT_FALSE(op.Take<HoldemEnterGame_Req>());
}

TEST_F(LobbySceneTest, ASilentServerKeepsNobodyOut) {
  op.Ignore<ShopInfo_Req>();
  Managers::LobbyNetwork().dontDispatchMsg = true;
  // The unanswered request has to run into its timeout before the scene can go on, so more time is
  // allowed than usual.
  ASSERT_TRUE(Open(30));
  // One silent request ends the questions of the arrival. Otherwise every further one would add a
  // wait of its own.
  EXPECT_FALSE(op.Take<BannerList_Req>());  // it is asked no further
  EXPECT_TRUE(IsAt(BottomGameTab::Slot));
}

TEST_F(LobbySceneTest, ThePopupsOfTheArrivalWaitWhileThePlayerIsBusy) {
  // These three entries each call for a popup of their own and have to be there before the scene
  // arrives.
  MyInfo::Instance().VipInfo_Ntf = VIPInfo_Ntf();
  Managers::Data().OverMoneyGet().SetOverMoneyGet(5, 0, 0);
  Managers::Data().MoneyInsurance().ListMoneyInsurance = {MoneyInsurance_Ntf()};
  ASSERT_TRUE(Open());
  ASSERT_TRUE(IsAt(BottomGameTab::Slot));
  auto isOpen = [](std::string_view name) { return !!Managers::Popup().FindPopup(name); };
  ASSERT_TRUE(app.Until([&] { return isOpen(Popup_VIPChangeGrade::PopupName); }, 5));
  // Shown before the first popup is closed, so that no frame is left in which the next one could
  // slip through.
  Managers::Indicator().ShowLoading(true);
  Managers::Popup().ClosePopup(Popup_VIPChangeGrade::PopupName);
  app.Run(5);
  for (std::string_view next : {Popup_OverMoneyReward::PopupName, PopupMoneyInsurance::PopupName})
    EXPECT_FALSE(isOpen(next)) << next;
  Managers::Indicator().ShowLoading(false);
  for (std::string_view next : {Popup_OverMoneyReward::PopupName, PopupMoneyInsurance::PopupName})
    EXPECT_TRUE(app.Until([&] { return isOpen(next); }, 5)) << next;
}

TEST_F(LobbySceneTest, ARefillCountsThoughItsAnswerComesTooLate) {
  op.On<CasinoFreeCharge_Req>([](practice::Session& client, const CasinoFreeCharge_Req&) {
    auto refill = std::make_shared<CasinoFreeCharge_Ans>();
    refill->chips = refill->chargeChip = 50'000;
    // Later than the 15 seconds that a request waits, so the caller has given up by then. The
    // balance must still take over the 50'000. The message is shared because it has to outlive
    // this handler.
    client.SendLater(16, refill);
  });
  ASSERT_TRUE(Open());
  EXPECT_TRUE(app.Until([] { return MyInfo::Instance().Coin() == 50'000; }, 20));
}

TEST_F(LobbySceneTest, ARefillThatIsReadLaterLeavesTheBalanceAsItIs) {
  op.On<CasinoFreeCharge_Req>([](practice::Session& client, const CasinoFreeCharge_Req&) {
    CasinoFreeCharge_Ans refill;
    refill.chips = refill.chargeChip = 50'000;
    client.Send(refill);
    // Keeps the refill popup waiting, while the balance takes the answer at once.
    Managers::Indicator().ShowLoading(true);  // the player has pressed something
  });
  ASSERT_TRUE(Open());
  MyInfo& me = MyInfo::Instance();
  ASSERT_TRUE(app.Until([&] { return me.Coin() == 50'000; }, 10));
  // Stands for a win or a purchase made in the meantime. When the popup appears at last, it must
  // not write the 50'000 of the old answer over the 135'000.
  me.SetCoin(135'000);
  Managers::Indicator().ShowLoading(false);
  ASSERT_TRUE(app.Until([] { return !!Managers::Popup().FindPopup(PopupRefil::PopupName); }, 5));
  EXPECT_EQ(me.Coin(), 135'000);
}

TEST_F(LobbySceneTest, TheMusicFollowsTheRoomListsLastTab) {
  ASSERT_TRUE(Open());
  ASSERT_TRUE(IsAt(BottomGameTab::Slot));
  ASSERT_TRUE(GoToHoldem(BottomGameTab::PokerChip));
  PopupGameRoomList::Open(GAME_CODE_HOLDEM, PopupGameRoomList::CustomMode::None);
  auto isReady = [] { return ScreenText::Reach("Badugi") && !Managers::Indicator().IsShow(); };
  ASSERT_TRUE(app.Until(isReady, 20));
  EXPECT_TRUE(Managers::Sound().IsBgmPlaying("holdem_bgm"));
  app.Press("Badugi");
  app.Run(2);
  Managers::Popup().ClosePopup(PopupGameRoomList::PopupName);
  // Closing takes the lobby behind to Badugi, the last tab, so the Hold'em music has to give way.
  EXPECT_TRUE(app.Until([] { return Managers::Sound().IsBgmPlaying("lobby_bgm"); }, 5));
}

TEST_F(LobbySceneTest, MessageBoxesWaitForThePopupsOfTheArrival) {
  // The arrival waits for this answer until the request times out, which keeps message boxes held
  // back long enough to be observed.
  op.Ignore<CasinoFreeCharge_Req>();
  auto message = std::make_shared<LeaveGame_Ans>();  // any: it is gone once boxes may be shown
  auto isHeld = [&] { return Managers::MsgBox().HasInfoInQueue(message->GetMessageName()); };
  auto arrive = [&] {
    ASSERT_TRUE(Open());
    ASSERT_TRUE(op.WaitFor<CasinoFreeCharge_Req>());
    Managers::MsgBox().EnqueueInfo(message);
    app.Run(1);
    EXPECT_TRUE(isHeld());
  };
  arrive();
  // Nobody answers the refill, so the limit has to cover the whole timeout.
  EXPECT_TRUE(app.Until([&] { return !isHeld(); }, 20));
  // Also where the player leaves the lobby before their end.
  arrive();
  bool isReleased = false;
  // The |= keeps a hit once it was found, whatever lines follow.
  app->OnLog.Add([&](LogLevel, const std::string& line) {
    isReleased |= line.find("MsgBoxManager : SetReady") != line.npos;
  });
  Scenes::Current().Load("Scene_Controls");
  // Two seconds are much less than the timeout, so it is the change of scene that releases the
  // boxes and not the end of the waiting.
  EXPECT_TRUE(app.Until([&] { return isReleased; }, 2));
}

}  // namespace
}  // namespace client
