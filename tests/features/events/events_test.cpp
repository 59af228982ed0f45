/*
 * Plays the ranking, promotion and Christmas features against a practice server and reads the
 * results off the screen. A case brings about a state by playing rounds, moving the clock, pushing
 * a server notice through run.op.lobby or writing into Managers::Data(), lets frames pass, and
 * then looks at widget fields or shown texts. The hubs are reached through static accessors, so a
 * case builds its app object before it touches them. Ranks in the messages count from 0, while the
 * widgets show them from 1.
 */
#include "app/assets/assets.h"
#include "app/base/command.h"
#include "app/data/banner.h"
#include "app/data/game_code.h"
#include "app/hub/data.h"
#include "app/hub/managers.h"
#include "app/hub/my_info.h"
#include "app/popups/loading.h"
#include "app/texts/time.h"
#include "app/ui/sprite_setter.h"
#include "app/ui/tabs.h"
#include "engine/text/datetime.h"
#include "engine/ui/button.h"
#include "engine/ui/loop_list_view.h"
#include "engine/ui/text.h"
#include "features/events/christmas/christmas_mini_game.h"
#include "features/events/christmas/popup_christmas_event.h"
#include "features/events/ingame/event_rank_ingame.h"
#include "features/events/ingame/event_tai_ingame.h"
#include "features/events/promotion.h"
#include "features/events/promotion_event_manager.h"
#include "features/events/ranking/channel_feature_ranking.h"
#include "features/events/ranking/popup_ranking.h"
#include "features/events/ranking/ranking_banners.h"
#include "features/events/ranking/ranking_list.h"
#include "features/events/ranking/ranking_rows.h"
#include "features/events/ranking_datas.h"
#include "features/events/slot_name.h"
#include "features/support/feature_app.h"
#include "lobby/navigation/quick_menu_link_mgr.h"
#include "lobby/scene/lobby_enum.h"
#include "practice/events/christmas.h"
#include "practice/missions/activity.h"
#include "practice/platform/phone.h"
#include "practice/social/community.h"
#include "protocol/Kavrin/Lobby/CRankingMyRank_Ntf.h"
#include "protocol/Kavrin/Lobby/CRankingRankerInfoOfGroupEx_Ans.h"
#include "protocol/Kavrin/Lobby/CRankingRankerInfoOfGroupEx_Req.h"
#include "protocol/Kavrin/Lobby/CRankingScheduleStatus_Ntf.h"
#include "protocol/Kavrin/Lobby/CommonPromotionList_Ntf.h"
#include "protocol/Kavrin/Lobby/LINK_ACTION_TYPE.h"
#include "protocol/Kavrin/Lobby/RankingBannerItem.h"
#include "protocol/Kavrin/Lobby/RankingBanner_Ans.h"
#include "protocol/Kavrin/Lobby/RankingID.h"
#include "protocol/Kavrin/Lobby/ScheduleStatus.h"
#include "protocol/Kavrin/Lobby/WebViewEventData.h"
#include "protocol/Kavrin/Ranking/CRankingRankerData.h"
#include "protocol/Kavrin/Slot/Slot_Display.h"
#include "protocol/Kavrin/WINNING_INFO_RANK_TYPE.h"
#include "slots/host/slot_game_datas.h"
#include "slots/host/slot_game_process.h"

namespace client {

namespace {

using namespace Kavrin::Lobby;

// Picks the page by the list's nearest index, so the result holds for the moment of the call. Ask
// again after a page has turned. The popup must be open with its pages laid out, as the shown item
// is used without a null check.
Ref<PopupRankingList> FrontPage(PopupRanking& popup) {
  return popup._loopListView->GetShownItem(popup._loopListView->NearestIndex())
      ->GetComponent<PopupRankingList>();
}

TEST(Rankings, ThePagesTurnInACircleAndShowThePlayersPlace) {
  FeatureApp run;
  run.PlayRounds(GAME_CODE_BACCARAT, 1, 6'500'000);
  PopupRanking::Open(1, 3);
  Ref<PopupRanking> popup = run.Await<PopupRanking>();
  Ref<PopupRankingList> page = FrontPage(*popup);
  EXPECT_EQ(page->_myRankItem->_txtRankNum->text, "2");
  EXPECT_EQ(page->_rankingItems[1]->_txtNickName->text, MyInfo::Instance().NickName());
  EXPECT_TRUE(page->_rankingItems[0]->_txtNickName->text.ends_with('*'));
  // The second tab is a group in which the player has not played, so his own row has a dash for a
  // rank.
  page->_tabGroup->SetTabIndex(1);
  EXPECT_EQ(page->_myRankItem->_txtRankNum->text, " - ");

  // The popup opened on Baccarat, so three turns pass the two other rankings and come back to the
  // start, which closes the circle.
  for (RankingID next :
       {RankingID::RankingBlackJack, RankingID::RankingSlot, RankingID::RankingBaccarat}) {
    run.Press("Next");
    page = FrontPage(*popup);
    EXPECT_EQ(page->_rankingID, next);
    EXPECT_NE(page->_rankingItems[9]->_txtNickName->text, "-");
    run.app.Press(page->_btnHistory);
    EXPECT_TRUE(Managers::Indicator().IsShow()) << "a second request would get the first answer";
    Ref<PopupRankingHistory> history = run.Await<PopupRankingHistory>();
    auto first = history->_loopListView->GetShownItem(0)->GetComponent<RankingHistoryItem>();
    // The slot ranking is left out here: its history rows are not expected to name this channel.
    if (next != RankingID::RankingSlot) EXPECT_EQ(first->_txtChannel->text, "Legend");
    history->OnClickClose();
    run.app.Run(1);
  }

  // The ids match the Baccarat page on which the loop ended, so this notice is for the page in
  // front. In the result state the names are cleared and the history is locked, but the prize of
  // the first place stays readable.
  CRankingScheduleStatus_Ntf over;
  over.rankingID = over.scheduleData.rankingID = 1;
  over.scheduleStatus = ScheduleStatus::Result;
  run.op.lobby.Push(over);
  run.app.Run(1);
  EXPECT_FALSE(page->_btnHistory->interactable);
  EXPECT_EQ(page->_rankingItems[0]->_txtNickName->text, "-");
  EXPECT_EQ(page->_rankingItems[0]->_txtReward->text, "1,000,000");
}

TEST(Rankings, ARefusalOpensNothingAndTurnsNoPage) {
  FeatureApp run;
  CRankingRankerInfoOfGroupEx_Ans refusal;
  refusal.errorCode = 7777;
  // Prepared before the popup is opened, because opening sends the request that this answers.
  run.op.Answer(refusal);
  PopupRanking::Open(1, 3);
  EXPECT_TRUE(run.Shows("(7777)"));
  EXPECT_FALSE(run.IsOpen<PopupRanking>());

  // Hands the request back to the practice server's own rule. Without this the second opening
  // would meet the refusal too.
  run.op.FollowRule<CRankingRankerInfoOfGroupEx_Req>();
  PopupRanking::Open(1, 3);
  Ref<PopupRanking> popup = run.Await<PopupRanking>();
  run.op.Answer(refusal);
  run.Press("Next");
  EXPECT_TRUE(run.Shows("(7777)"));
  // A page turns after its data has come, so a refused request leaves the old page in front.
  EXPECT_EQ(FrontPage(*popup)->_rankingID, RankingID::RankingBaccarat);
}

TEST(Rankings, MidnightPaysThePeriodOnceAndMovesItIntoTheHistory) {
  FeatureApp run;
  run.PlayRounds(GAME_CODE_BACCARAT, 1, 6'500'000);
  PopupRanking::Open(1, 3);
  Ref<PopupRankingList> page = FrontPage(*run.Await<PopupRanking>());
  run.app.Do("later midnight");
  // The two texts come one after the other: first the old period is being calculated, then the new
  // one counts down. The player's savings are read after that, when they have started again from
  // 0.
  EXPECT_TRUE(run.Sees("RANKINGS_CALCULATING", 6));
  EXPECT_TRUE(run.Sees("RANKING_REMAIN_TIME", 10));
  EXPECT_EQ(page->_myRankItem->_txtSavings->text, "0");
  run.app.Press(page->_btnHistory);
  Ref<LoopListView> groups = run.Await<PopupRankingHistory>()->_loopListView;
  // Brings the third group into view first, since the next line asks for an item that is shown.
  groups->MoveToItem(2);
  auto master = groups->GetShownItem(2)->GetComponent<RankingHistoryItem>();
  EXPECT_EQ(master->_userList[1]->_txtNickName->text, MyInfo::Instance().NickName());

  // Another whole day passes in which the player does not play. A period that was paid again would
  // now leave a second gift.
  run.app.Do("later 24");
  run.app.Run(10);
  // Holds the ranking gifts alone, whatever else the player was given. Comparing the whole list
  // checks the amount and the count together: a double payment would give two entries of 500,000
  // and fail.
  std::vector<int64_t> paid;
  for (const auto& gift : practice::Community::Current().Of(run.Player()).gifts)
    if (gift.model.giftType == int(Kavrin::GIFTTYPE::GIFTTYPE_RANKING))
      paid.push_back(gift.model.reward);
  EXPECT_EQ(paid, std::vector<int64_t>{500'000});
}

TEST(Rankings, AMachineWithoutATextGoesByTheServersName) {
  FeatureApp run;
  Kavrin::Slot::Slot_Display machine;
  machine.GID = 1999;
  machine.SlotName = "Newcomer";
  machine.SlotGameBetList = "[1]";
  // The list holds 1999 alone. That id has no text of its own and falls back to the server's
  // SlotName, while 1012 is named by its text without being in this list.
  Managers::Data().SlotGame().SetSlotGameListInfo({machine});
  EXPECT_EQ(GetSlotName("1999"), "Newcomer");
  EXPECT_EQ(GetSlotName("1012"), "Ink and Koi");
}

TEST(Rankings, ABannerSortsItsRankersAndLeadsToTheirChannel) {
  FeatureApp run;
  RankingBanner_Ans best;
  // Added in the wrong order on purpose: rank 1 comes before rank 0, so the banner passes the
  // check below only if it sorts them.
  for (int rank : {1, 0}) {
    RankingBannerItem& ranker = best.rankingItemList.emplace_back();
    ranker.rank = rank;
    ranker.groupID = "GRAND";
    ranker.nickName = rank == 0 ? "Winner" : "Second";
  }
  // Stored before UpdateItem, which gets no rankers in its argument and has to find them in the
  // ranking data.
  Managers::Data().Ranking().AddRankingBannerData(2, best);
  auto& banner = run.app.Open<RankingBannerBlackJack>("BannerItemBlackJackRanking");
  BannerData data;
  data.Info.actionType = LINK_ACTION_TYPE::LINK_ACTION_RANK_BLACKJACK;
  banner.UpdateItem(data);
  // Names keep three letters and the rest is masked, so "Winner" becomes "Win***". With two
  // rankers for three rows, the last row shows a dash but still has its number, 3.
  for (int i = 0; std::string_view name : {"Win***", "Sec***", "-"}) {
    EXPECT_EQ(banner._rankUserList[i]->_txtNickName->text, name);
    EXPECT_EQ(banner._rankUserList[i]->_txtRanking->text, std::to_string(i + 1));
    ++i;
  }
  banner.OnClick();
  Ref<PopupRankingList> page = FrontPage(*run.Await<PopupRanking>());
  EXPECT_EQ(page->_rankingID, RankingID::RankingBlackJack);
  // The channel comes from the rankers' group: "GRAND" leads to code 4.
  EXPECT_EQ(page->ChannelCode, 4);
}

TEST(Rankings, EveryCasinoTableOfARankedChannelShowsThePlayersRank) {
  for (int game : {GAME_CODE_BACCARAT, GAME_CODE_BLACKJACK, GAME_CODE_TAISAI}) {
    FeatureApp run;
    run.PlayRounds(game, 1, 6'500'000);
    Managers::QuickMenu().SetQuickLinkData(QuickMenuLinkMgr::MoveLobby{
        game, CARD_GAME_CHANNEL_MODE::POKERCHIP, QuickMenuLinkMgr::CustomMode::Classic});
    run.app.Run(5);
    SetDeviceZone(TimeSpan(-8, 0, 0));  // the ranking day ends at six by the operator's clock
    // Five hours less 30 seconds after the start of the day is 04:59:30, so 01:00:30 remains until
    // six. A countdown that used the device's zone would be off by hours. The check leaves the
    // seconds out because they run on while the popup opens.
    Utils::Time::SetServerTime(practice::DayStart() + 5 * 3600 - 30);
    Popup_ChannelFeatureRanking::Open(
        Kavrin::WINNING_INFO_RANK_TYPE::WINNING_INFO_RANK_TYPE_GETMONEY, 3);
    Ref<Popup_ChannelFeatureRanking> winners = run.Await<Popup_ChannelFeatureRanking>();
    EXPECT_NE(winners->_txtRemainTime->text.find(" 01:00:"), std::string::npos)
        << winners->_txtRemainTime->text;
    EXPECT_EQ(winners->_objLeftBtn->IsActive(), game != GAME_CODE_TAISAI);
    winners->ClosePopup();

    run.app.Run(1);
    run.Press("Master");
    run.app.Run(6);
    EXPECT_TRUE(run.app.Shows("Rank 2")) << run.app.ScreenInWords();
    // Finds nothing at the other two tables, so this part runs for Tai Sai alone.
    if (auto taisai = World::Current().FindComponent<Event_Tai_ingame>()) {
      CRankingMyRank_Ntf fall;
      fall.rankingID = static_cast<int>(RankingID::RankingTaisai);
      fall.groupID = "MASTER";
      // Counted from 0, so the widget has to end at "Rank 12". One second after the notice the
      // number is still on its way there.
      fall.rankerData.rank = 11;
      run.op.lobby.Push(fall);
      run.app.Run(1);
      EXPECT_TRUE(taisai->MyRankObj1->IsActiveSelf());  // still counting
      EXPECT_TRUE(run.Shows("Rank 12"));
      fall.rankerData.rank = 4;
      // Set directly with false, the rank is there at once: no frame runs before the next check
      // looks for it.
      taisai->SetData(fall, false);
      EXPECT_TRUE(run.app.Shows("Rank 5"));
    }
    if (game != GAME_CODE_BACCARAT) continue;
    run.Press("Ranking");
    EXPECT_TRUE(run.Shows("6,500,000"));
  }
}

TEST(Rankings, TheSlotWidgetCountsToANewRankAndCanBeCutShort) {
  FeatureApp run;
  // The id has to be the one under which moveTo stores the rank, "1071", and is set before the
  // widget is made.
  SlotGameProcess::Instance().SetGameID(1071);
  auto widget =
      Managers::AssetBundle().InstantiateFromBundle<Event_Slot_ingame>("Event_Slot_ingame");
  widget->SetIconPosition(false);
  run.app.Run(1);
  // Stores the rank before it invokes the command. The command carries the ranking's id and a flag
  // but not the rank, so the widget can take the new rank from the stored data alone.
  auto moveTo = [&](int rank) {
    Kavrin::Ranking::CRankingRankerData mine;
    mine.rank = rank;
    mine.reward = 500;
    Managers::Data().Ranking().AddMyRankingData(5, "1071", mine);
    Managers::Command().InvokeCommand(RankingMyRankCommand(5, true));
  };
  moveTo(7);
  // Long enough for the count to have begun and too short for it to end: a number of two digits is
  // still up. Ten seconds later it rests on 8, which is rank 7 counted from 1.
  run.app.Run(1.2);
  EXPECT_TRUE(widget->_goDoubleNumber->IsActive());
  run.app.Run(10);
  EXPECT_EQ(widget->_sprSingleNumbers->_index, 8);
  moveTo(2);
  run.app.Run(12);
  EXPECT_NE(widget->_txtRewardGold->text.find("500"), std::string::npos);
  // Closes ranking 1, while the widget shows ranking 5. It has to compare the ids and ignore this.
  Managers::Command().InvokeCommand(RankingScheduleStateCommand(1, ScheduleStatus::Close));
  EXPECT_FALSE(widget->_goEventOver->IsActiveSelf());  // it was another game's
  moveTo(0);
  // One second into the count from 3 to 1, so the sprite is not at 1 yet. The click ends the
  // count, and the final number is checked without another frame.
  run.app.Run(1);
  EXPECT_GT(widget->_sprSingleNumbers->_index, 1);
  widget->OnClickClose();
  EXPECT_EQ(widget->_sprSingleNumbers->_index, 1);
  run.app.Run(1);
  // A rank of -1 means that the player has none.
  moveTo(-1);
  run.app.Run(15);
  EXPECT_TRUE(widget->_goNoRank->IsActiveSelf());
}

TEST(Promotions, TheyEndWhenTheServerDropsThemOrTheirTimeIsOver) {
  FeatureApp run;
  // A reference, not a copy, so the checks below see the dictionary as it is after each notice.
  const auto& live = Managers::Promotion().PromotionDic;
  // Sends a complete list whose entries end five seconds from now by the server's clock. A name
  // that an earlier notice had brought and this one leaves out is dropped.
  auto announce = [&](std::vector<std::string> names) {
    CommonPromotionList_Ntf notice;
    for (std::string& name : names) {
      auto& entry = notice.data.lists.emplace_back();
      entry.promotionName = name;
      entry.endTime = Utils::Time::GetNowTimeFromServer() + 5;
    }
    run.op.lobby.Push(notice);
    run.app.Run(1);
  };
  announce({"BlackjackRank", "TaisaiRank"});
  EXPECT_EQ(live.size(), 4u);
  announce({"TaisaiRank"});
  EXPECT_FALSE(live.contains("BlackjackRank"));
  EXPECT_TRUE(live.contains("TaisaiRank"));
  announce({"TaisaiRank", "BlackjackRank"});
  EXPECT_TRUE(live.contains("BlackjackRank"));
  // Longer than the five seconds that the last notice gave, so the entries run out without a new
  // notice. BaccarratRank was in none of these notices and stays.
  run.app.Run(7);
  EXPECT_FALSE(live.contains("TaisaiRank"));
  EXPECT_TRUE(live.contains("BaccarratRank"));
}

TEST(Christmas, TheLobbyOpensItInSeasonOnly) {
  {
    FeatureApp outOfSeason;
    EXPECT_FALSE(outOfSeason.IsOpen<PopupChristmasEvent>());
  }
  // The season begins inside the callback given to the constructor, because the lobby opens the
  // popup by itself and no call here asks for it.
  FeatureApp run([] { practice::Christmas::Current().Begin(7); });
  Ref<PopupChristmasEvent> popup = run.Await<PopupChristmasEvent>();
  // This choice takes effect further down: Open(false) then shows nothing, while Open(true) shows
  // the popup all the same.
  run.Press("Not again today");
  run.Press("Mini game");
  EXPECT_EQ(run.Await<ChristmasEventView_MiniGame>()->txtTicketCount->text, "1");
  EXPECT_TRUE(popup->imgNewTicket->IsActive());
  run.Press("Ticket history");
  EXPECT_TRUE(run.Shows("Visits +1"));
  run.app.Back();
  run.app.Run(1);
  // The mark for a new ticket goes out once the player has looked at the history and come back.
  EXPECT_FALSE(popup->imgNewTicket->IsActive());
  popup->ClosePopup();

  Forget(PopupChristmasEvent::Open(false));
  run.app.Run(1);
  EXPECT_FALSE(run.IsOpen<PopupChristmasEvent>());
  run.app.Do("christmas hot");
  run.app.Run(1);
  Forget(PopupChristmasEvent::Open(true));
  popup = run.Await<PopupChristmasEvent>();
  EXPECT_TRUE(run.Shows("The hot time is on!"));
  EXPECT_FALSE(popup->_tabGroup->GetTab(2)->IsActive());
}

TEST(Christmas, TheWebGameSpendsATicketAndKeepsItsAddressOutOfTheLog) {
  FeatureApp run([] {
    practice::Phone::Current();
    practice::Christmas::Current().Begin(7);
  });
  run.Press("Mini game");
  Ref<ChristmasEventView_MiniGame> tab = run.Await<ChristmasEventView_MiniGame>();
  run.app.Press(tab->btnPlayGame);
  ASSERT_TRUE(run.Shows("events.invalid/christmas")) << run.app.ScreenInWords();
  run.Press("Close the page");
  // The single ticket of the first day was spent by opening the game.
  EXPECT_EQ(tab->txtTicketCount->text, "0");
  // An empty result means that no log line holds the text, so the token's parameter was not
  // written out with the address.
  EXPECT_EQ(run.LogLineWith("accessToken=event"), "");
}

TEST(Christmas, TheTokenGoesOnlyToHttpsAndEscaped) {
  TestApp app;
  WebViewEventData game;
  // Other schemes and a missing address give an empty result, so no address with the token in it
  // is built for them.
  for (const char* page : {"http://events.invalid/", "file:///etc/passwd", "javascript:1", ""}) {
    game.eventUrl = page;
    EXPECT_EQ(ChristmasEventView_MiniGame::GameAddress(game, "token"), "");
  }
  game.eventUrl = "https://events.invalid/game";
  // Left as it is, the & in this token would end the parameter and start a second one called pid.
  // Escaped as %26 and %3D, it stays one value.
  std::string address = ChristmasEventView_MiniGame::GameAddress(game, "a&pid=1");
  EXPECT_TRUE(address.starts_with("https://events.invalid/game?zone="));
  EXPECT_NE(address.find("&accessToken=a%26pid%3D1&efx="), address.npos);
}

}  // namespace

}  // namespace client
