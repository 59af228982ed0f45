/*
 * Works through missions, their dashes and passes, the daily reset and the level banner, with the
 * practice server's answers bent where a case needs it. run.op can refuse a request, ignore it,
 * delay it by latency or go back to its rule, and the cases then check that the client neither
 * pays twice nor stays locked. Most follow one path: rounds are played, the popup loads the
 * missions, a row is claimed, and the request and the crystals are compared. Sixteen seconds recur
 * because they outlast the client's wait for an answer.
 */
#include "app/data/game_code.h"
#include "app/hub/data.h"
#include "app/hub/managers.h"
#include "app/hub/my_info.h"
#include "app/navigation/location_factory.h"
#include "app/navigation/locator.h"
#include "app/popups/loading.h"
#include "app/popups/popup.h"
#include "app/popups/popup_common_msg.h"
#include "app/texts/time.h"
#include "app/ui/tabs.h"
#include "engine/text/datetime.h"
#include "engine/text/format.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/loop_list_view.h"
#include "engine/ui/text.h"
#include "features/events/ranking_datas.h"
#include "features/missions/daily_bonus.h"
#include "features/missions/daily_checker.h"
#include "features/missions/mission_datas.h"
#include "features/missions/mission_noti_view.h"
#include "features/missions/mission_popups.h"
#include "features/missions/pass/mission_pass_track.h"
#include "features/missions/pass/mission_pass_view.h"
#include "features/missions/pass/popup_mission_pass_complete.h"
#include "features/missions/popup_level_up.h"
#include "features/missions/popup_mission.h"
#include "features/support/feature_app.h"
#include "lobby/bars/level_commands.h"
#include "practice/missions/activity.h"
#include "protocol/Kavrin/Lobby/ItemBagList_Req.h"
#include "protocol/Kavrin/Lobby/MISSION_CATEGORY.h"
#include "protocol/Kavrin/Lobby/RecvDailyMissionReward_Ans.h"
#include "protocol/Kavrin/Lobby/RecvDailyMissionReward_Req.h"
#include "protocol/Kavrin/Lobby/RefreshMission_Req.h"
#include "protocol/Kavrin/Lobby/UpdateDailyUserData_Ans.h"
#include "protocol/Kavrin/Lobby/UpdateDailyUserData_Req.h"
#include "protocol/Kavrin/Lobby/VerifyTransactions_Ans.h"
#include "protocol/Kavrin/Lobby/ViewMissionPass_Ans.h"
#include "protocol/Kavrin/MONEYTYPE.h"

namespace client {

namespace {

using namespace Kavrin::Lobby;

// Takes the row that the list has at the top now. Fetch it again after the popup was opened anew,
// as the old row went with the old popup.
Ref<PopupMissionItem> FirstRow(PopupMission& popup) {
  return popup._loopListView->GetShownItem(0)->GetComponent<PopupMissionItem>();
}

// Opening loads from the server first, so the popup is awaited and not expected right after the
// call.
Ref<PopupMission> OpenMissions(FeatureApp& run) {
  PopupMission::Open();
  return run.Await<PopupMission>();
}

// Completes one Baccarat mission and takes its reward. The popups are closed first so that the
// list is loaded after the rounds. A failed ASSERT leaves this helper but not the test that called
// it.
void FinishAndClaim(FeatureApp& run) {
  Managers::Popup().CloseAllPopup();
  run.PlayRounds(GAME_CODE_BACCARAT, 20);
  Ref<PopupMissionItem> row = FirstRow(*OpenMissions(run));
  ASSERT_EQ(row->GetGameCode(), GAME_CODE_BACCARAT);  // the completed one leads
  // Clicked twice in a row, yet one request may go out: the first Take below finds it and the
  // second must find nothing.
  row->OnClickReward();
  row->OnClickReward();
  run.Await<PopupMissionComplete>()->OnClickClose();
  EXPECT_TRUE(run.op.Take<RecvDailyMissionReward_Req>());
  EXPECT_FALSE(run.op.Take<RecvDailyMissionReward_Req>());
  run.app.Run(1);
}

TEST(Missions, PlayingLeadsThroughTheDashesToThePassRewards) {
  FeatureApp run;
  // A dash has three missions, so three claims finish it and unlock the next.
  for (int step = 0; step < 3; ++step) FinishAndClaim(run);
  run.Press("Next dash");
  EXPECT_TRUE(run.Shows("Dash 2"));
  for (int step = 0; step < 3; ++step) FinishAndClaim(run);
  run.Press("Buy an extra dash");
  run.Await<PopupMissionConfirm>()->OnClick_Confirm();
  run.app.Run(1);
  EXPECT_TRUE(run.Shows("Extra dash"));
  // The extra dash took 20 of the 100 crystals.
  EXPECT_EQ(MyInfo::Instance().Crystal(), 80);

  run.Press("Mission pass");
  Ref<MissionPassView> pass = run.Await<MissionPassView>();
  run.op.Ignore<ItemBagList_Req>();  // which comes after an avatar
  run.app.Press(pass->_btnRecieveAll);
  Ref<PopupMissionPassComplete> rewards = run.Await<PopupMissionPassComplete>();
  EXPECT_TRUE(rewards->_pokerChip->IsActive());
  EXPECT_TRUE(rewards->_crystal->IsActive());
  EXPECT_FALSE(rewards->_fyxCoin->IsActive());
  EXPECT_TRUE(run.op.WaitFor<ItemBagList_Req>());
  // Lets the wait for the ignored item list run out. The rewards are received by then, so the
  // button has nothing left to give.
  run.app.Run(16);
  EXPECT_FALSE(pass->_btnRecieveAll->interactable);
  rewards->ClosePopup();
  run.app.Run(1);
  run.app.Press(pass->_btnPassPurchase);
  run.app.Run(1);
  run.Press("Buy");
  run.Press("OK");
  EXPECT_FALSE(pass->_btnPassPurchase->interactable) << run.app.ScreenInWords();
  // The bought pass brings rewards of its own, so there is something to receive again.
  EXPECT_TRUE(pass->_btnRecieveAll->interactable);
}

TEST(Missions, APassThatComesLateIsNotSoldAgain) {
  FeatureApp run;
  OpenMissions(run);
  run.Press("Mission pass");
  Ref<MissionPassView> page = run.Await<MissionPassView>();
  EXPECT_TRUE(page->_btnPassPurchase->interactable);
  page->Hide();
  // Gives both passes on the server's side alone. The client still believes that they are for sale
  // until the notices below make it ask.
  for (bool isForChips : {false, true}) practice::GrantPremiumPass(run.Player(), isForChips);
  run.op.latency = 0.3;
  // The notices come 0.1 seconds apart while an answer takes 0.3, so the second arrives before the
  // first has been dealt with. The data of the two sides must not get mixed up.
  for (int purchase = 0; purchase < 2; ++purchase) {
    run.op.lobby.Push(VerifyTransactions_Ans());
    run.app.Run(0.1);
  }
  run.app.Run(2);
  for (auto side : {MISSION_CATEGORY::FYXCOIN, MISSION_CATEGORY::POKERCHIP}) {
    EXPECT_EQ(Managers::Data().Mission().GetMissionPassData(side)->missionCategory, side);
    page->SetMissionPass(side);
    EXPECT_FALSE(page->_btnPassPurchase->interactable);
  }
}

TEST(Missions, APassThatIsConfirmedLateIsPaidOnce) {
  for (auto side : {MISSION_CATEGORY::FYXCOIN, MISSION_CATEGORY::POKERCHIP}) {
    SCOPED_TRACE(Format("{0}", side));
    FeatureApp run;
    OpenMissions(run);
    run.Press("Mission pass");
    Ref<MissionPassView> page = run.Await<MissionPassView>();
    page->SetMissionPass(side);
    run.Press(page->_btnPassPurchase);
    // This side has one more step before the payment, so its last button is "Pay". On the other
    // side "Buy" is the last one.
    if (side == MISSION_CATEGORY::FYXCOIN) run.Press("Buy");
    // Set just before the press that sends the purchase, and taken back right after it. The
    // purchase alone is answered after 22 seconds, later than the client waits; requests made
    // afterwards are answered at once.
    run.op.latency = 22;
    run.Press(side == MISSION_CATEGORY::FYXCOIN ? "Pay" : "Buy");
    run.op.latency = 0;
    run.app.Run(16);
    EXPECT_TRUE(run.app.TookError("timed out"));
    EXPECT_FALSE(page) << "it would go on selling";
    run.Press("OK");

    // Loads the pass again. The server has recorded the purchase, so the button must be locked
    // although the client was told of a timeout.
    PopupMission::Open();
    run.app.Run(5);
    run.Press("Mission pass");
    page = run.Await<MissionPassView>();
    page->SetMissionPass(side);
    EXPECT_FALSE(page->_btnPassPurchase->interactable);
  }
}

TEST(Missions, ARefreshIsFreeThenPaidEvenIfThePopupClosesMeanwhile) {
  FeatureApp run;
  Ref<PopupMission> popup = OpenMissions(run);
  // Backing out of the question must send nothing and must not use up a free refresh.
  FirstRow(*popup)->OnClickRefresh();
  run.Await<PopupMissionConfirm>();
  run.app.Back();
  run.app.Run(1);
  EXPECT_FALSE(run.op.Take<RefreshMission_Req>());
  // Crystals left after each refresh: two are free and the third costs 5. In that last round the
  // popup is closed while the request is under way, and the price is still taken off.
  for (int crystals : {100, 100, 95}) {
    FirstRow(*popup)->OnClickRefresh();
    run.Await<PopupMissionConfirm>()->OnClick_Confirm();
    if (crystals < 100) popup->ClosePopup();
    run.app.Run(1);
    EXPECT_EQ(MyInfo::Instance().Crystal(), crystals);
  }
  // One crystal short of the price, so the message comes instead of the question.
  MyInfo::Instance().SetCrystal(4, 0);
  FirstRow(*OpenMissions(run))->OnClickRefresh();
  EXPECT_TRUE(run.Sees("COMMON_ERROR_NOT_ENOUGH_CRYSTAL", 2));
  EXPECT_FALSE(run.IsOpen<PopupMissionConfirm>());
}

TEST(Missions, ARefusedOrUnansweredClaimLocksNothing) {
  FeatureApp run;
  run.PlayRounds(GAME_CODE_BACCARAT, 10);
  Ref<PopupMissionItem> row = FirstRow(*OpenMissions(run));
  run.op.Ignore<RecvDailyMissionReward_Req>();
  // This claim gets no answer. After the timeout the indicator has to be gone, or the screen would
  // stay blocked.
  row->OnClickReward();
  run.app.Run(16);
  EXPECT_TRUE(run.app.TookError(""));
  EXPECT_FALSE(Managers::Indicator().IsShow());
  EXPECT_FALSE(run.IsOpen<PopupMission>()) << "a change that is paid already could be paid again";

  // The timeout closed the popup, so the old row is of no use.
  row = FirstRow(*OpenMissions(run));

  // Pairs each error code with the text it has to show. The same row is clicked in all four
  // rounds, which works only if a refusal leaves the popup open and the row free to claim again.
  for (auto [code, key] : {std::pair(1, "MISSION_ERROR_DASH_PURCHASE"),
                           {1008, "COMMON_ERROR_NOT_ENOUGH_FYXCOIN"},
                           {1009, "COMMON_ERROR_NOT_ENOUGH_POKERCHIP"},
                           {4, "MISSION_ERROR_INVALID_DATA"}}) {
    RecvDailyMissionReward_Ans refusal;
    refusal.errorCode = code;
    run.op.Answer(refusal);
    row->OnClickReward();
    EXPECT_TRUE(run.Sees(key, 2)) << code;
    EXPECT_FALSE(Managers::Indicator().IsShow());
    EXPECT_FALSE(run.IsOpen<PopupMissionComplete>());
  }
}

TEST(Missions, ABannerChoosesTheSide) {
  FeatureApp run;
  using enum PopupMission::CategoryType;
  for (auto side : {PokerChip, FyxCoin}) {
    PopupMission::Open(side);
    // The enum's value doubles as the index of the tab, so the two have to keep the same order.
    EXPECT_EQ(run.Await<PopupMission>()->_tabGroup->TabIndex(), static_cast<int>(side));
    Managers::Popup().CloseAllPopup();
    run.app.Run(1);
  }
}

TEST(Missions, WhoHasBoughtAllDashesNeedsNoMoreCrystals) {
  FeatureApp run;
  // With no crystals and no purchases left, both errors apply. The limit has to be checked first,
  // or the player would be sent to buy crystals that are of no use here.
  MyInfo::Instance().SetCrystal(0, 0);
  ViewDailyMission_Ans day;
  day.missionDashPurchaseCount = day.missionDashMaxPurchaseCount = 2;
  day.missionDashPurchasePriceType = Kavrin::PRICE_TYPE::PRICE_TYPE_CRYSTAL;
  day.missionDashPurchasePrice = 20;
  Forget(MissionTask::NextDashPurchaseAsync(MISSION_CATEGORY::POKERCHIP, day));
  EXPECT_TRUE(run.Sees("MISSION_PURCAHSE_MAXCOUNT_ERROR", 2));
}

TEST(Missions, ARefusedLoadOpensNothing) {
  FeatureApp run;
  // Refuses the pass, not the missions: the popup needs both, so one failure is enough to keep it
  // closed.
  ViewMissionPass_Ans refusal;
  refusal.errorCode = 4;
  run.op.Answer(refusal);
  PopupMission::Open();
  EXPECT_TRUE(run.Sees("MISSION_ERROR_INVALID_DATA", 2));
  EXPECT_FALSE(run.IsOpen<PopupMission>());
  EXPECT_FALSE(Managers::Indicator().IsShow());
}

TEST(Missions, TheBadgeOfAGameFollowsItsRoundsAndClaims) {
  FeatureApp run;
  Managers::Locator().Push(LocationFactory::CreateLocationMainLobby(LOBBY_POKERCHIP));
  Managers::Locator().Push(LocationFactory::CreateLocationLobbyChannel(GAME_CODE_BACCARAT, 1));
  MissionNotiView& badge = run.app.Open<MissionNotiView>();
  run.app.Run(1);
  EXPECT_EQ(badge._txtProgress->text, "0%");
  // The tooltip is open at first, and each press turns it over.
  for (bool isTooltipShown : {true, false, true, false}) {
    EXPECT_EQ(run.app.Shows("Dash 1: 0/3"), isTooltipShown);
    run.app.Press(badge._progress->GetComponent<Button>());
    run.app.Run(0.5);
  }
  // The first mission takes five rounds, so one makes 20%. The two Tai Sai rounds leave the badge
  // alone, and four more at Baccarat complete it.
  run.PlayRounds(GAME_CODE_BACCARAT, 1);
  run.PlayRounds(GAME_CODE_TAISAI, 2);
  EXPECT_EQ(badge._txtProgress->text, "20%") << "the other game has a mission of its own";
  run.PlayRounds(GAME_CODE_BACCARAT, 4);
  EXPECT_TRUE(badge._complete->IsActive());
  badge.OnClick_Reward();
  run.Await<PopupMissionComplete>();
  EXPECT_TRUE(badge._progress->IsActive());
  EXPECT_EQ(badge._txtTooltipMission->text, "Dash 1: 1/3");

  // At a table a claim must not get in the way of play: no indicator while it waits, and a passing
  // text instead of a message box when it times out.
  Managers::Locator().Push(std::make_shared<Location_InGame_Baccarat>());
  run.PlayRounds(GAME_CODE_BACCARAT, 20);
  run.op.Ignore<RecvDailyMissionReward_Req>();
  badge.OnClick_Reward();
  EXPECT_FALSE(Managers::Indicator().IsShow()) << "he may have to act";
  EXPECT_TRUE(run.Sees("NETWORK_ERROR_TIMEOUT", 16));
  EXPECT_FALSE(run.IsOpen<PopupCommonMsg_Title>()) << "it may be the player's turn";
  EXPECT_TRUE(run.app.TookError("timed out"));

  badge.object->SetActive(false);  // as when a machine hides its top bar
  run.app.Run(1);
  badge.object->SetActive(true);
  // Comes after the badge was hidden and shown again, to prove that it still hears of the new day.
  run.app.Do("later midnight");
  EXPECT_TRUE(run.Sees("MISSION_DAILY_TIME_RESET", 10));
  EXPECT_FALSE(badge.IsActive());
}

TEST(DailyChecker, MidnightIsAppliedOnceAlsoAfterAFailure) {
  FeatureApp run;
  OpenMissions(run);
  UpdateDailyUserData_Ans refusal;
  refusal.errorCode = 4;
  run.op.Answer(refusal);
  run.app.Do("later midnight");
  // The first request after midnight meets the refusal, so the day must not count as begun.
  ASSERT_TRUE(run.op.WaitFor<UpdateDailyUserData_Req>(10));
  run.app.Run(1);
  EXPECT_FALSE(DailyBonusHelper::IsReceiveReward());

  UpdateDailyUserData_Ans tooEarly;  // for a server whose midnight has yet to come
  tooEarly.dailyUserData.dailyBonusDayIndex = 1;
  tooEarly.dailyUserData.lastUpdateDate = "2020-01-01 09:30:00";
  // The same date that the client already holds. An answer that does not move it on says that the
  // day has not changed yet, and the client has to ask again later.
  tooEarly.dailyUserData.nextUpdateDate =
      MyInfo::Instance().userInfo_client.nextUpdateDateForDailyUserData;
  run.op.Answer(tooEarly);
  ASSERT_TRUE(run.op.WaitFor<UpdateDailyUserData_Req>(40));
  // A retry is expected, but not a stream of them: after one request at least 20 seconds stay
  // quiet.
  EXPECT_FALSE(run.op.WaitFor<UpdateDailyUserData_Req>(20));
  EXPECT_FALSE(DailyBonusHelper::IsReceiveReward());

  run.op.FollowRule<UpdateDailyUserData_Req>();
  ASSERT_TRUE(run.op.WaitFor<UpdateDailyUserData_Req>(40));
  EXPECT_TRUE(run.Sees("MISSION_DAILY_TIME_RESET", 2));
  // Once the day has been applied, the asking stops.
  EXPECT_FALSE(run.op.WaitFor<UpdateDailyUserData_Req>(40));
  EXPECT_TRUE(Managers::Data().Ranking().CheckRankingTime(1));

  Forget(DailyBonusTasks::OpenDailyBonusPopup());
  Ref<PopupDailyBonus> bonus = run.Await<PopupDailyBonus>();
  EXPECT_EQ(bonus->paramBase->strName, "PopupWelcomeBonus");
  // On the first day the focus is on the first item alone.
  EXPECT_TRUE(bonus->_items[0]->_goFocus->IsActive());
  EXPECT_FALSE(bonus->_items[1]->_goFocus->IsActive());
  EXPECT_EQ(bonus->_items[6]->_txtReward->text, "A lottery ticket");
}

TEST(DailyChecker, ADayThatIsNoticedLateEndsAtTheNextMidnight) {
  FeatureApp run;
  // Here the operator's evening has the same date as its next midnight.
  SetDeviceZone(TimeSpan(-8, 0, 0));
  // A reference into the client's data. Setting it to yesterday inside the loop makes the update
  // due at once, without moving the clock.
  std::string& next = MyInfo::Instance().userInfo_client.nextUpdateDateForDailyUserData;
  UpdateDailyUserData_Ans late;
  late.dailyUserData.lastUpdateDate = practice::DateText(practice::DayStart() + 20 * 3600);
  // Once the server states the next date and once it leaves it out, so that the client has to work
  // it out from the last update at 20:00. Both must end at the start of the operator's next day.
  for (std::string stated : {practice::DayText(1), std::string()}) {
    late.dailyUserData.nextUpdateDate = stated;
    run.op.Answer(late);
    next = practice::DayText(-1);
    ASSERT_TRUE(run.op.WaitFor<UpdateDailyUserData_Req>(5));
    run.app.Run(1);
    EXPECT_EQ(Utils::Time::ReadServerDate(next).ToUnixSeconds(), practice::DayStart(1)) << stated;
  }
}

TEST(MissionPassTrack, CellsAndGaugesFollowThePoints) {
  TestApp app;
  ViewMissionPass_Ans pass;
  // Given out of order, so the track has to sort them into 0, 100 and 300 before it can find a
  // position.
  for (int point : {300, 0, 100}) pass.rewardNormalList.emplace_back().completePoint = point;
  Managers::Data().Mission().SetFyxCoinPassData(pass);
  MissionPassDataSource track;
  track.Set(MISSION_CATEGORY::FYXCOIN);
  // The index goes up by two for each reward reached: 99 points have reached the first alone and
  // give 2, while 100 reach the second and give 4.
  for (auto [point, index] : {std::pair(0, 2), {99, 2}, {100, 4}, {150, 4}})
    EXPECT_EQ(track.GetCurrentPositionIndex(point), index);
  auto& gauge = app.Open<MissionPassViewGauge>();
  // The gauge runs from 100 to 200: 50 is held at 0, 150 gives 50 / 100 = 0.5, and 200 is full. It
  // counts as in progress only between the ends, not on them.
  for (auto [point, fill] : {std::pair(50, 0.f), {150, 0.5f}, {200, 1.f}}) {
    gauge.SetGauge(100, 200, point);
    EXPECT_EQ(gauge._imgGauge->fillAmount, fill);
    EXPECT_EQ(gauge.IsProgressGague, point == 150);
  }
}

TEST(LevelUp, TheBannerStaysItsTimeAfterTheLatestLevel) {
  TestApp app;
  auto& banner = app.Open<PopupLevelUp>();
  constexpr auto kChips = Kavrin::MONEYTYPE::MONEYTYPE_GOLD;
  // The second level comes four seconds after the first and starts the time again. The banner is
  // still up eight seconds after the first level and gone seven seconds after the second.
  for (int level : {2, 3}) {
    MyInfo::Instance().userInfo_client.pokerChipLevel = level;
    banner.Show(LevelUpCommand(kChips, practice::LevelAfter(level - 1, kChips)));
    app.Run(4);
    EXPECT_TRUE(app.Shows(Format("Lv.{0}", level)));
  }
  EXPECT_FALSE(banner.Items[1]->IsActive());
  app.Run(3);
  EXPECT_FALSE(banner.IsActive());

  banner.Show(LevelUpCommand(kChips, practice::LevelAfter(3, kChips)));
  // Hiding the parent cuts the banner's time short. When the bar is shown again, the old banner
  // must not come back with it.
  Ref<SceneObject> bar = SceneObject::Create("a bar that a machine hides");
  banner.object->SetParent(bar);
  bar->SetActive(false);
  bar->SetActive(true);
  EXPECT_FALSE(banner.IsActive());
}

}  // namespace

}  // namespace client
