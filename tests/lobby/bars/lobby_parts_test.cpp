/*
 * Checks the lobby's bars, tooltips, banners and scrolling list, and the helpers that pick the
 * names of its artwork. A typical test writes its state straight into MyInfo or Managers::Data(),
 * or gives the practice operator an answer, then opens one component, runs the app's clock and
 * reads texts, sprites and active flags. Changed data reaches a component through a command, an
 * update method or a new activation, so a test that changes data has to add that step, unless the
 * value is worked out on asking. Run counts in seconds, and the figures given to it lie just
 * before or after the delays under test.
 */
#include "app/data/banner.h"
#include "app/data/small_datas.h"
#include "app/hub/data.h"
#include "app/hub/my_info.h"
#include "app/texts/time.h"
#include "engine/animation/animator.h"
#include "engine/text/format.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/loop_list_view.h"
#include "features/missions/mission_datas.h"
#include "features/profile/avatar.h"
#include "features/shop/shop_datas.h"
#include "lobby/bars/level_reward_tooltip.h"
#include "lobby/bars/lobby_scene_bottom_mission.h"
#include "lobby/bars/lobby_scene_bottom_ranking.h"
#include "lobby/bars/lobby_scene_shop_button.h"
#include "lobby/bars/lobby_scene_top_menu.h"
#include "lobby/bars/tooltip_controller.h"
#include "lobby/flows/lobby_tasks.h"
#include "lobby/games/common_banner_item.h"
#include "lobby/lobby_app.h"
#include "lobby/rooms/lobby_score_board_manager.h"
#include "lobby/scene/lobby_enum.h"
#include "lobby/scene/lobby_helper.h"
#include "lobby/scene/lobby_scroll_view_base.h"
#include "practice/content_server.h"
#include "practice/missions/activity.h"
#include "protocol/Kavrin/Lobby/CRankingMyRank_Req.h"
#include "protocol/Kavrin/Lobby/ITEM_SUB_CATEGORY.h"
#include "protocol/Kavrin/Lobby/RankingBanner_Req.h"
#include "protocol/Kavrin/Lobby/ViewCurrentDailyMission_Ans.h"
#include "protocol/Kavrin/Lobby/ViewMissionPass_Ans.h"
#include "startup/start_app.h"
#include "tables/baccarat/rooms/baccarat_room_list.h"

namespace client {
namespace {

using namespace Kavrin::Lobby;
using Side = CARD_GAME_CHANNEL_MODE;

// The expected strings are names of assets, put together from the game, the currency and a variant
// or stake. A combination without artwork gives an empty name, as the slot and New Poker cases
// show.
TEST(LobbyHelper, NamesOfContent) {
  using namespace LobbyHelper;
  EXPECT_EQ(GetGameName(GAME_CODE_BACCARAT, 0), "Baccarat_Super6");
  EXPECT_EQ(GetGameName(GAME_CODE_BACCARAT, 1), "Baccarat_Classic");
  EXPECT_EQ(GetGameName(GAME_CODE_HOLDEM, 1), "Holdem");
  EXPECT_EQ(GetGameName(GAME_CODE_SLOT, 0), "");
  EXPECT_EQ(GetGameViewPosterItemName(GAME_CODE_POKER, Side::POKERCHIP, 0),
            "GameViewPosterItem_7Poker_PokerChip");
  EXPECT_EQ(GetGameViewPosterItemName(GAME_CODE_POKER, Side::FYXCOIN, 0),
            "GameViewPosterItem_7Poker_FyxCoin");
  // The last argument picks the artwork: 999 is still small and 1,000 is big. On the FyxCoin side
  // below, the same step lies at 10,000,000.
  EXPECT_EQ(GetPokerChipChannelViewItemName(GAME_CODE_HOLDEM, 0, 999),
            "PokerChipChannelViewItem_Holdem_small");
  EXPECT_EQ(GetPokerChipChannelViewItemName(GAME_CODE_HOLDEM, 0, 1'000),
            "PokerChipChannelViewItem_Holdem_big");
  EXPECT_EQ(GetPokerChipChannelViewItemName(GAME_CODE_NEWPOKER, 0, 0), "");
  EXPECT_EQ(GetFyxCoinChannelViewItemName(GAME_CODE_HOLDEM, 9'999'999),
            "FyxCoinChannelViewItem_Holdem_small");
  EXPECT_EQ(GetFyxCoinChannelViewItemName(GAME_CODE_HOLDEM, 10'000'000),
            "FyxCoinChannelViewItem_Holdem_big");
  EXPECT_EQ(GetCasinoGameChannelEmblemSpriteName(5), "Common_Ui_Emblem_legend");
  // There is no emblem for 6, so the bare prefix comes back here and not an empty name.
  EXPECT_EQ(GetCasinoGameChannelEmblemSpriteName(6), "Common_Ui_Emblem_");
}

TEST(LobbyHelper, AnExcessCountsUntilItsTimeIsOver) {
  TestApp app;
  Utils::Time::SetServerTime(1'000'000);
  Kavrin::UserInfo_VPClient& me = MyInfo::Instance().userInfo_client;
  struct Case {
    int64_t amount, expiry;
    int grade;
    bool isOver;
  };
  // The clock stands at 1,000,000, so an expiry of 1,000,100 is ahead and 999,999 is over. The
  // last two rows are long over and differ in grade alone: 116 keeps its excess all the same, 126
  // does not.
  for (const Case& each :
       {Case{5, 1'000'100, 0, true}, Case{5, 999'999, 0, false}, Case{0, 1'000'100, 0, false},
        Case{1, 1, 116, true}, Case{1, 1, 126, false}}) {
    me.overMoney = each.amount;
    me.expireOverMoney = each.expiry;
    me.members_grade = each.grade;
    // The question has a side effect: when the answer is no, it clears both fields. An amount of 0
    // with an expiry still ahead thus loses the expiry too, which is why the fields are set anew
    // for each case.
    EXPECT_EQ(LobbyHelper::IsOverMoney(ITEM_SUB_CATEGORY::FYXCOIN), each.isOver) << each.expiry;
    EXPECT_EQ(me.overMoney, each.isOver ? each.amount : 0);
    EXPECT_EQ(me.expireOverMoney, each.isOver ? each.expiry : 0);
  }
}

TEST(LobbySceneShopButton, FollowsTheOffers) {
  TestApp app;
  auto date = [](int minutes) {
    return practice::DateText(Utils::Time::GetNowTimeFromServer() + 60 * minutes);
  };
  // An offer that began an hour ago and may be bought once, so bought = 1 means sold out. A
  // negative minutesLeft makes one that has ended already.
  auto offer = [&](int id, int group, int minutesLeft, int bought = 0, int64_t price = 100) {
    Kavrin::ShopDisplay goods;
    goods.goodsID = id;
    goods.displayGroup = group;
    goods.displayStartDate = date(-60);
    goods.displayEndDate = date(minutesLeft);
    goods.purchaseLimit = 1;
    goods.purchaseCount = bought;
    goods.price = price;
    return goods;
  };
  using enum LobbySceneShopButton::State;
  // The border between short and long is an hour, hence 59 and 61 minutes. Group 4 with a price of
  // 0 counts as a coupon and adds to the timer state instead of replacing it; with a price it
  // counts for neither.
  const std::pair<std::vector<Kavrin::ShopDisplay>, LobbySceneShopButton::State> cases[] = {
      {{}, Normal},
      {{offer(1, 0, 59)}, ShortTime},
      {{offer(1, 0, 61)}, LongTime},
      {{offer(1, 0, 300), offer(2, 0, 30)}, ShortTime},  // the earliest end counts
      {{offer(1, 0, 59, 1)}, Normal},                    // bought
      {{offer(1, 0, -1)}, Normal},                       // over
      {{offer(1, 4, 59, 0, 0)}, Coupon},
      {{offer(1, 4, 59)}, Normal},  // a lottery with a price
      {{offer(1, 0, 59), offer(2, 4, 59, 0, 0)}, ShortTimeAndCoupon},
      {{offer(1, 0, 61), offer(2, 4, 59, 0, 0)}, LongTimeAndCoupon}};
  LobbySceneShopButton& button = app.Open<LobbySceneShopButton>();
  for (int i = 0; const auto& [goods, state] : cases) {
    Managers::Data().Shop().SetGoods(goods);
    // No command and no frame lie between SetGoods and this call: the state follows from the goods
    // as they are now.
    EXPECT_EQ(button.GetState(), state) << i++;
  }

  // The countdown ends with its offer.
  Managers::Data().Shop().SetGoods({offer(1, 0, 1)});
  // Unlike GetState, the label and the animation are brought up to date by this command.
  Managers::Command().InvokeCommand(ShopRefreshCommand());
  EXPECT_NE(button._txtShortTimer->text, "");
  app.Run(2);
  // Less than a minute is left, so hours and minutes are zero. The seconds are left out of the
  // comparison, as they depend on the moment of reading.
  EXPECT_EQ(button._txtShortTimer->text.substr(0, 6), "00:00:");
  EXPECT_TRUE(button._animator->CurrentState().IsName("LimiteShopButton_Limite_Shot"));
  // With the 2 seconds before, 72 have gone by, which is past the offer's one minute. No further
  // command is sent: the button has to notice the end by itself.
  app.Run(70);
  EXPECT_TRUE(button._animator->CurrentState().IsName("LimiteShopButton_normal"));
  EXPECT_EQ(button._txtShortTimer->text, "");
}

TEST(LobbySceneTopMenu, ShowsThePlayersAvatarAndHisFrame) {
  StartApp run;
  run.SignIn();
  ASSERT_TRUE(run.Reaches("Scene_Lobby"));
  auto bar = World::Current().FindComponent<LobbySceneTopMenu>();
  Kavrin::UserInfo_VPClient& me = MyInfo::Instance().userInfo_client;
  me.curAvatarItemGroupCode = 1503;
  me.curFrameItemGroupCode = 6001;
  // The codes above were written straight into the user info, so the bar has to be told to read
  // them. Each code becomes the end of a sprite name, 1503 giving Avatar_Square_M_1503.
  bar->UpdateAvatar();
  bar->UpdateFrame();
  EXPECT_EQ(bar->ImgAvata->ImgAvatar->sprite->name, "Avatar_Square_M_1503");
  EXPECT_EQ(bar->FrameView->_imgFrame->sprite->name, "Frame_S_6001");
}

TEST(LobbySceneTopMenu, ABankWithoutALimitHasNoShare) {
  TestApp app;
  Kavrin::UserInfo_VPClient& me = MyInfo::Instance().userInfo_client;
  LobbySceneTopMenu& bar = app.Open<LobbySceneTopMenu>();
  // 1,234 of 10,000 is 12.34%, shown with one decimal, which is set smaller than the whole part. A
  // limit of 0 must not be divided by and gives 0.0%.
  for (auto [chips, limit, text] : {std::tuple(1234, 10'000, "12.<size=16>3%</size>"),
                                    std::tuple(10'000, 10'000, "100.<size=16>0%</size>"),
                                    std::tuple(5, 0, "0.<size=16>0%</size>")}) {
    me.goldBank = chips;
    me.members_limitGoldBank = limit;
    bar.UpdateGoods();
    EXPECT_EQ(bar.TxtPiggyBankRate->text, text);
  }
}

MissionPass_Comm_Data RewardAt(int64_t point) {
  MissionPass_Comm_Data reward;
  reward.completePoint = point;
  return reward;
}

TEST(LobbySceneBottomMission, ThePassFillsFromRewardToReward) {
  LobbyApp app;
  app.GoTo(LOBBY_FYXCOIN, GAME_CODE_HOLDEM);
  ViewCurrentDailyMission_Ans missions;  // all done
  // Equal steps mean that no daily mission is left, which makes the panel turn to the pass.
  missions.currentStep = missions.maxStep = 3;
  app.op.Answer(missions);
  LobbySceneBottomMission& panel = app.Open<LobbySceneBottomMission>();
  // Opened but not yet told of a game, the panel keeps itself hidden.
  EXPECT_FALSE(panel.object->IsActive());
  // The gauge covers only the stretch between two rewards, while the text counts from zero. At 400
  // the stretch runs from 300 to 600, so the fill is (400 - 300) / (600 - 300) = 1/3 and 600 - 400
  // = 200 points remain.
  const std::tuple<int64_t, float, std::string_view, std::string_view> cases[] = {
      {0, 0, "100 points to the next reward", "0/100"},
      {50, 0.5f, "50 points to the next reward", "50/100"},
      {400, 1 / 3.f, "200 points to the next reward", "400/600"}};
  for (auto& [point, fill, remain, progress] : cases) {
    ViewMissionPass_Ans pass;
    pass.currentPoint = point;
    pass.rewardNormalList = {RewardAt(100), RewardAt(300), RewardAt(600)};
    Managers::Data().Mission().SetFyxCoinPassData(pass);
    panel.SetMissionView(GAME_CODE_HOLDEM);
    // The progress text differs in each case, so waiting for it makes sure that the checks below
    // don't read what the case before has left.
    ASSERT_TRUE(app.Until([&] { return panel._txtPassProgress->text == progress; }, 2)) << point;
    EXPECT_TRUE(panel._pass->IsActive());
    EXPECT_FLOAT_EQ(panel._imgGauge->fillAmount, fill);
    EXPECT_EQ(panel._txtPassRemain->text, remain);
  }
  practice::ContentServer::Current().BringBundles();
  using enum Kavrin::REWARDTYPE;
  // Amounts are shortened, 5000 to 5K. For an item the count is not an amount: 1507 leaves the
  // amount text empty, and the item's own name stands as the type.
  for (auto [type, count, amount, name] :
       {std::tuple(REWARDTYPE_COIN, 5000, "5K", "MISSION_TAB_POKERCHIP"),
        std::tuple(REWARDTYPE_CRYSTAL, 10, "10", "ITEM_CRYSTAL"),
        std::tuple(REWARDTYPE_ITEM, 1507, "", "ITEM_FYXCOIN_MISSIONPASS_AVATAR1")}) {
    ViewMissionPass_Ans pass;
    pass.rewardNormalList = {RewardAt(100)};
    pass.rewardNormalList[0].rewardType = type;
    pass.rewardNormalList[0].rewardCount = count;
    Managers::Data().Mission().SetFyxCoinPassData(pass);
    // Refresh draws the pass data anew at once, so nothing has to be awaited here.
    panel.Refresh();
    EXPECT_EQ(panel._txtPassReward->text, amount);
    EXPECT_EQ(panel._txtPassRewardType->text, LocalizeWapper::GetString(name));
  }
  ViewMissionPass_Ans done;
  // The points equal those of the last reward, so no next one is left and the finished picture
  // takes the place of the gauge.
  done.currentPoint = 600;
  done.rewardNormalList = {RewardAt(600)};
  Managers::Data().Mission().SetFyxCoinPassData(done);
  panel.Refresh();
  EXPECT_TRUE(panel._passComplete->IsActive());
  EXPECT_FALSE(panel._pass->IsActive());
}

TEST(LobbySceneBottomMission, TellsOfItsOwnGameOnly) {
  LobbyApp app;
  app.GoTo(LOBBY_FYXCOIN, GAME_CODE_HOLDEM);
  ViewCurrentDailyMission_Ans answer;
  answer.maxStep = 3;
  answer.mission.gameCode = GAME_CODE_HOLDEM;
  answer.mission.rewardPoint = 7;
  app.op.Answer(answer);
  LobbySceneBottomMission& panel = app.Open<LobbySceneBottomMission>();
  panel.SetMissionView(GAME_CODE_HOLDEM);
  ASSERT_TRUE(app.Until([&] { return panel.object->IsActive(); }, 2));
  DailyMission_Comm_Data other;
  other.gameCode = GAME_CODE_POKER;
  other.rewardPoint = 8;
  // Both commands name Poker while the panel shows Hold'em, so the 8 must not appear.
  Managers::Command().InvokeCommand(MissionRefreshCommand(other));
  Managers::Command().InvokeCommand(MissionProgressCommand(other));
  EXPECT_EQ(panel._txtPoint->text, "7");

  // The command may tell of a mission for the other currency.
  answer.mission.rewardPoint = 9;
  app.op.Answer(answer);
  other.gameCode = GAME_CODE_HOLDEM;
  Managers::Command().InvokeCommand(MissionRefreshCommand(other));
  EXPECT_TRUE(app.Until([&] { return panel._txtPoint->text != "7"; }, 2));
  EXPECT_EQ(panel._txtPoint->text, "9");

  // The mission in the answer is still filled in, yet with an error code the panel has to hide and
  // must not fall back on the pass.
  answer.errorCode = 5;  // is not "all done"
  app.op.Answer(answer);
  panel.SetMissionView(GAME_CODE_HOLDEM);
  app.Run(1);
  EXPECT_FALSE(panel.object->IsActive());
}

TEST(LobbySceneBottomRanking, TellsOnlyRanksOfItsOwnGame) {
  LobbyApp app;
  Utils::Time::SetServerTime(Utils::Time::GetTodaySecTime());
  // The list of rankings has to be there before the panel can tell which of them belong to a game.
  app.Outcome(LobbyTasks::GetAllRankingData());
  app.GoTo(LOBBY_POKERCHIP, GAME_CODE_BACCARAT);
  int refused = 0;
  app.op.On<CRankingMyRank_Req>([&](practice::Session& client, const CRankingMyRank_Req& request) {
    auto answer = std::make_shared<CRankingMyRank_Ans>();
    // The count goes up only for ranking 2, so its first request fails and later ones succeed. The
    // panel has to ask again to show anything of it.
    if (request.rankingID == 2 && refused++ == 0) {
      answer->errorCode = 5;
    } else {
      answer->rankingID = request.rankingID;
      // Ranks count from zero here: ranking 2 answers 20, and the panel shows 21. Ten per ranking
      // tells from the text alone which ranking it came from.
      answer->rankerData.rank = request.rankingID * 10;
    }
    // The delay of a second leaves time for the change of game below to overtake the answers.
    client.SendLater(1, answer);
  });
  LobbySceneBottomRanking& panel = app.Open<LobbySceneBottomRanking>();
  panel.SetRankingView(GAME_CODE_BACCARAT);
  // Answers for Baccarat may still be on their way now and must not be shown for Blackjack.
  panel.SetRankingView(GAME_CODE_BLACKJACK);  // at once
  std::set<std::string> seen;
  // Looks every half second for 20 seconds and keeps each distinct text, so a wrong rank that
  // shows only for a while is caught as well.
  for (int i = 0; i < 40; ++i) {
    app.Run(0.5);
    seen.insert(panel._txtRanking->text);
  }
  seen.erase("");
  // Without this the loop below would pass on an empty set, for instance if the panel gave up
  // after the refusal.
  ASSERT_FALSE(seen.empty());
  for (const std::string& text : seen) EXPECT_TRUE(text.ends_with("rank 21")) << text;
}

TEST(LobbyScoreBoard, CountsTheRoundsOfARoom) {
  TestApp app;
  using enum Kavrin::Baccarat::TWIN_STATE;
  using enum Kavrin::Baccarat::TPAIR_STATE;
  using enum Kavrin::Baccarat::TENTRANCE_STATE;
  LobbyScoreBoardManager& board = app.Open<LobbyScoreBoardManager>();
  Ref<BaccaratRoomListItem> entry =
      SceneObject::Create("room")->AddComponent<BaccaratRoomListItem>();

  Kavrin::Baccarat::RoomItem room;
  room.entranceState = TENTRANCE_STATE_JOIN;
  for (int i = 0; i < 10; ++i) {
    Kavrin::Baccarat::Road road;
    // Makes 4 rounds for the banker, 5 for the player and 1 tie. The first banker round is a super
    // six, the second has both pairs and the third the player's pair.
    road.winState = i < 4 ? TWIN_STATE_BANKER : i < 9 ? TWIN_STATE_PLAYER : TWIN_STATE_TIE;
    road.superSix = i == 0;
    road.pairState = i == 1 ? TPAIR_STATE_BOTH : i == 2 ? TPAIR_STATE_PLAYER : TPAIR_STATE_NONE;
    room.mainRoads.roads.push_back(road);
  }
  entry->RoomItemData = room;
  board.BoardView(entry->object);
  // A super six is taken out of the banker's share: 4 - 1 = 3. The shares of the four outcomes are
  // of all ten rounds and add up to 100%.
  EXPECT_EQ(board.Text_BankerPer->text, "3 (30.0%)");
  EXPECT_EQ(board.Text_Super6->text, "1 (10.0%)");
  EXPECT_EQ(board.Text_PlayerPer->text, "5 (50.0%)");
  EXPECT_EQ(board.Text_TiePer->text, "1 (10.0%)");
  // The round with both pairs counts for neither line, so the player has 1 and the banker 0.
  EXPECT_EQ(board.Text_PlayerPairPer->text, "1 (10.0%)");
  EXPECT_EQ(board.Text_BankerPairPer->text, "0 (0.0%)");
  EXPECT_TRUE(board.Button_Enter->object->IsActive());
  EXPECT_FALSE(board.Button_Observe->object->IsActive());
  EXPECT_TRUE(board.Text_Super6->object->IsActive());

  room.isModFlag = true;  // Classic has no such bet
  // With no rounds at all the shares have to read 0.0% and not come from a division by zero.
  room.mainRoads.roads.clear();
  room.entranceState = TENTRANCE_STATE_OBSERVE_PURE;
  entry->RoomItemData = room;
  board.BoardView(entry->object);
  EXPECT_EQ(board.Text_BankerPer->text, "0 (0.0%)");
  EXPECT_FALSE(board.Button_Enter->object->IsActive());
  EXPECT_TRUE(board.Button_Observe->object->IsActive());
  EXPECT_FALSE(board.Text_Super6->object->IsActive());

  // Another tab was opened, where the room may go.
  EXPECT_TRUE(board.lobbyScoreBoard->IsActiveSelf());
  // Switching off the manager's object has to put the board away as well, so that it doesn't go on
  // showing a room of the tab before.
  board.object->SetActive(false);
  EXPECT_FALSE(board.lobbyScoreBoard->IsActiveSelf());
}

// --- banners ------------------------------------------------------------------------------------

TEST(CommonBannerItem, RollsAfterEachBannersDelay) {
  LobbyApp app;
  app.GoTo(LOBBY_FYXCOIN);
  auto banner = [](BANNER_TYPE type, uint64_t delay) {
    BannerData data;
    data.Info.BannerType = type;
    data.Info.Placement = PLACEMENT_TYPE::PLACEMENT_Fyxcoin;
    data.Info.delay = delay;
    // Ends well after the test does, so no banner runs out while the pages are counted.
    data.Info.endDate = Utils::Time::CurrentTime() + 1000;
    return data;
  };
  using enum BANNER_TYPE;
  Managers::Data().Banner().LobbyBannerInfoList = {banner(BANNER_TYPE_PACKAGE, 1000),  // no page
                                                   banner(BANNER_TYPE_PREFAB, 9000),
                                                   banner(BANNER_TYPE_PREFAB, 2000),
                                                   banner(BANNER_TYPE_SLOT, 5000)};

  Ref<SceneObject> screen = SceneObject::Create("Screen");
  screen->AddComponent<Canvas>();
  CommonBannerItem& banners = app.Open<CommonBannerItem>("CommonBannerItem", screen);
  banners.Init();
  app.Step(2);
  auto page = [&] { return banners._loopListView->NearestIndex(); };
  // The package has no page, so the four entries give pages 0 to 2. Time adds up over the checks:
  // page 0 still stands after 3.5 seconds, page 1 is there at 4.5 and page 2 at 6.5.
  EXPECT_EQ(page(), 0);
  app.Run(3.5);
  EXPECT_EQ(page(), 0);
  app.Run(1);  // 4.5
  EXPECT_EQ(page(), 1);
  app.Run(2);  // 6.5
  EXPECT_EQ(page(), 2);
  EXPECT_EQ(banners.GetSelectDotIndex(), 2);
  // A ranking at rest is asked for, once.
  Msg<RankingBanner_Req> request;
  while (auto next = app.op.WaitFor<RankingBanner_Req>(1)) request = next;
  // The loop above takes requests until a second passes without one and keeps the last.
  ASSERT_TRUE(request);
  EXPECT_EQ(request->rankingID, 5);

  banners.OnDotClicked(0);
  app.Run(0.5);
  EXPECT_EQ(banners.GetSelectDotIndex(), 0);
}

// --- views and tooltips -------------------------------------------------------------------------

class RowView : public LobbyScrollViewBase {
  COMPONENT(RowView, LobbyScrollViewBase)
 public:
  std::map<int, float> delays;
  // Returns nothing outside 0 to 19, which tells the list where it ends. The delay is taken while
  // the item is being made, so the map holds just the items that were given one.
  Ref<LoopListItem> OnGetItemByIndex(Ref<LoopListView> list, int index) override {
    Ref<LoopListItem> item = index < 0 || index >= 20 ? Ref<LoopListItem>() : list->NewItem("Row");
    if (auto delay = TakeScrollDelay(index)) delays[index] = *delay;
    return item;
  }
};
FIELDS(RowView)

TEST(LobbyScrollView, ItemsInViewMoveInOneAfterAnother) {
  TestApp app;
  Ref<SceneObject> screen = SceneObject::Create("Screen");
  screen->AddComponent<Canvas>();
  Ref<SceneObject> object = SceneObject::Create("View", screen);
  object->SetSize({400, 100});
  Ref<RowView> view = object->AddComponent<RowView>();
  view->Contents = SceneObject::Create("Contents", object);
  view->Contents->SetSize({400, 100});
  view->Contents->AddComponent<CanvasGroup>();
  Ref<SceneObject> row = SceneObject::Create("Row", object);
  row->SetSize({100, 100});
  // The row serves only as the template for NewItem and must not be seen itself.
  row->SetActive(false);
  view->mLoopListView = view->Contents->AddComponent<LoopListView>();
  view->mLoopListView->axis = Axis::Horizontal;
  view->mLoopListView->itemTemplates = {{row}};
  view->Init({});
  EXPECT_FALSE(view->IsActiveView());
  EXPECT_TRUE(view->IsMoveEnd());

  view->SetActiveView(true);
  view->mLoopListView->SetListItemCount(20);
  // The list needs frames to make its items before they can be given their delays.
  app.Step(2);
  view->ScrollItemsIn();
  // Four rows of 100 fill the width of 400, and the list keeps a fifth at hand.
  ASSERT_EQ(view->delays.size(), 5u);
  // Item 0 waits 0.3 seconds and item 4, the last, 0.5. This is why the move is still going on
  // after 0.5 seconds and over at 0.6.
  for (auto [index, delay] : view->delays) EXPECT_FLOAT_EQ(delay, 0.3f + 0.05f * index);
  app.Run(0.5);
  EXPECT_FALSE(view->IsMoveEnd());
  app.Run(0.1);
  EXPECT_TRUE(view->IsMoveEnd());

  // Shown again while it disappears, it stays.
  Forget(view->ViewWillDisappear(0.5f));
  app.Run(0.2);
  EXPECT_LT(view->CanvasGroup->alpha, 1);
  // Comes 0.2 seconds into a fade of 0.5. The fade must be given up, or it would hide the view
  // during the second that follows.
  view->EnableView({});
  app.Run(1);
  EXPECT_TRUE(view->IsActiveView());
  EXPECT_EQ(view->CanvasGroup->alpha, 1);
  Forget(view->ViewWillDisappear(0.5f));
  app.Run(0.6);
  EXPECT_FALSE(view->IsActiveView());
}

TEST(LevelRewardTooltip, ARewardThatItDoesNotKnowHasNoLine) {
  TestApp app;
  LevelRewardTooltip& tip = app.Open<LevelRewardTooltip>();
  auto shows = [&](Kavrin::REWARDTYPE type, int64_t amount) {
    Kavrin::LevelDataInfo next;
    next.rewardList.resize(1);
    next.rewardList[0].type = type;
    next.rewardList[0].amount = amount;
    Managers::Data().Level().FyxCoinNextLevelInfo = next;
    // The tip fills its lines when it is switched on, so it is turned off and on to read the new
    // level.
    tip.object->SetActive(false);
    tip.object->SetActive(true);
    auto lines = tip.object->GetComponentsInChildren<LevelRewardTooltipItem>();
    return std::ranges::any_of(lines, [](auto& line) { return line->_txtReward->text == "500"; });
  };
  EXPECT_TRUE(shows(Kavrin::REWARDTYPE::REWARDTYPE_MONEY, 500));
  // The amount is 1 here, so false means that the 500 of the first call is gone and was not left
  // standing.
  EXPECT_FALSE(shows(Kavrin::REWARDTYPE::REWARDTYPE_ITEM, 1));
}

TEST(TooltipController, AnyOtherTouchHidesIt) {
  TestApp app;
  Ref<SceneObject> screen = SceneObject::Create("Screen");
  screen->AddComponent<Canvas>();
  auto area = [&](Vec2 at, Vec2 size) {
    Ref<SceneObject> object = SceneObject::Create("Area", screen);
    object->SetAnchoredPosition(at);
    object->SetSize(size);
    return object;
  };
  Ref<TooltipController> tooltip =
      SceneObject::Create("Tip", screen)->AddComponent<TooltipController>();
  // The tip reaches past 50 on both sides of the centre but not to 300, and the ignored spot lies
  // inside it at 50. The three touches below thus hit the tip alone, both areas and neither.
  tooltip->tooltip = area({}, {200, 200});
  tooltip->_allowedAreas = {tooltip->tooltip};
  tooltip->_ignoredAreas = {area({50, 0}, {20, 20})};
  app.Step();
  EXPECT_FALSE(tooltip->tooltip->IsActive());
  auto staysAfterTouch = [&](Vec2 at) {
    // Shown anew each time, since the touch before may have hidden it.
    tooltip->Show();
    app.Step();
    Input::Current().Tap(LocalToScreen(*screen, at));
    // Some frames have to pass before the tap has been handled.
    app.Step(3);
    return tooltip->tooltip->IsActive();
  };
  EXPECT_TRUE(staysAfterTouch({-50, 0}));
  EXPECT_FALSE(staysAfterTouch({50, 0}));   // ignored, though it is allowed
  EXPECT_FALSE(staysAfterTouch({300, 0}));  // beside it
}

}  // namespace
}  // namespace client
