/*
 * Runs the free-charge entry points, the addresses and pages they open, and the attribution
 * events, and compares what a fake phone recorded with expected texts. A test calls Enter to put a
 * zone into the practice content server and load the configuration, then drives a coroutine to its
 * end through Finish. TakeCalls and TakeEvents hand over the phone's records and empty them, so a
 * check sees only what happened since the last one.
 */
#include "features/shop/money/free_charge.h"

#include "app/base/event.h"
#include "app/data/channel.h"
#include "app/data/config.h"
#include "app/data/log_datas.h"
#include "app/data/settings_datas.h"
#include "app/device/platform_log.h"
#include "app/hub/data.h"
#include "app/hub/managers.h"
#include "app/hub/my_info.h"
#include "app/popups/popup.h"
#include "app/texts/time.h"
#include "engine/io/files.h"
#include "engine/platform/device.h"
#include "engine/platform/fake.h"
#include "engine/text/datetime.h"
#include "engine/ui/text.h"
#include "features/shop/money/charge_popups.h"
#include "practice/content_server.h"
#include "protocol/Kavrin/Lobby/CasinoFreeCharge_Ans.h"
#include "startup/developer/develop_helper.h"
#include "test_app.h"

namespace client {
namespace {

using Texts = std::vector<std::string>;

class ChargeTest : public testing::Test {
 protected:
  TestApp app;
  platform::FakePhone phone;
  practice::ContentServer& server = practice::ContentServer::Current();
  MyInfo& me = MyInfo::Instance();

  ChargeTest() {
    DevelopHelper::Data().ID = "me";
    // A set clock keeps the numbers that depend on today, such as the age of 35 below, from
    // changing with the year.
    Utils::Time::SetServerTime(DateTime(2025, 6, 15).ToUnixSeconds());
  }
  void Enter(std::string zone) {
    server.config.LsZone = std::move(zone);
    EXPECT_TRUE(Finish(Managers::Data().LoadConfigData()));
  }
  // Steps the app until the routine has ended; false means it was still running at the limit of 3.
  bool Finish(Routine routine) {
    RoutineHandle running = Forget(std::move(routine));
    return app.Until([&] { return !running.IsRunning(); }, 3);
  }
  Texts TakeCalls() { return std::exchange(phone.offers.calls, {}); }
  Texts TakeEvents() {
    Texts names;
    // The range-for keeps the exchanged temporary alive until the loop ends, so report may refer
    // into it.
    for (platform::Report& report : std::exchange(phone.attribution.reports, {}))
      names.push_back(report.name);
    return names;
  }
};

// --- free charge --------------------------------------------------------------------------------

TEST_F(ChargeTest, OffersKnowZoneAndAge) {
  struct Case {
    std::string zone;
    // 19901231 gives 35, the plain difference between 2025 and 1990, although on 15 June the
    // birthday is still to come. A bare year such as 1990 gives 0.
    int birthday;
    std::string offers, video;
  };
  me.userInfo_client.gender = 1;
  for (const Case& c :
       {Case{"REAL", 19901231, "ShowOffers prod pokerchip-aos me 1 35", "ShowRewardedVideo prod"},
        Case{"review", 1990, "ShowOffers qa pokerchip-aos me 1 0", "ShowRewardedVideo qa"}}) {
    Enter(c.zone);
    me.userInfo_client.birthday = c.birthday;
    EXPECT_TRUE(Finish(ChageUtil::FreeCharge()));
    EXPECT_TRUE(Finish(ChageUtil::VideoCharge()));
    EXPECT_EQ(TakeCalls(), (Texts{c.offers, c.video}));
  }
}

TEST_F(ChargeTest, AnInspectionCountsFromTheNextTapOn) {
  Enter("real");
  // Set after Enter has loaded the configuration and without loading it again, so the tap itself
  // has to fetch the flag.
  server.global.FreeCharge_Inspection = "y";
  EXPECT_TRUE(Finish(ChageUtil::FreeCharge()));
  EXPECT_TRUE(Finish(ChageUtil::VideoCharge()));
  // The flag stops the offers alone; the video still starts.
  EXPECT_EQ(TakeCalls(), Texts{"ShowRewardedVideo prod"});
  EXPECT_TRUE(app.Until([] { return Managers::Popup().PopupList.size() == 1; }, 3));

  server.global.FreeCharge_Inspection = "n";
  EXPECT_TRUE(Finish(ChageUtil::FreeCharge()));
  EXPECT_EQ(TakeCalls().size(), 1u);
}

TEST_F(ChargeTest, TheLastChargeNamesTheNextOnesHourByThePlayersClock) {
  // Read as 06:00:00 at UTC+9, hence 6 in the morning in the first case. UTC-8 is 17 hours behind,
  // where the same moment is 13:00, hence 1 in the afternoon.
  Managers::Data().Settings().MyOption.baseConfig.freechargeResetTime = 60'000;
  PopupRefil& popup = app.Open<PopupRefil>();
  for (auto [zone, text] :
       {std::pair(9, "오전6시에 초기화됩니다."), {-8, "오후1시에 초기화됩니다."}}) {
    SetDeviceZone(TimeSpan(zone, 0, 0));
    popup.Init(Kavrin::Lobby::CasinoFreeCharge_Ans());
    EXPECT_EQ(popup.TxtRefil->text, text);
  }
}

TEST_F(ChargeTest, IncompleteFormsAreRefused) {
  using namespace VantryAdChargeStationLauncher;
  // Returns the text of the std::invalid_argument, or an empty string if nothing was thrown. An
  // exception of another type would leave the lambda and fail the test.
  auto complaint = [](auto launch, auto form) -> std::string {
    try {
      launch(form);
    } catch (const std::invalid_argument& error) {
      return error.what();
    }
    return {};
  };
  EXPECT_EQ(complaint(Launch, ChargeStationLaunchForm()), "충전소 접속 모드가 없습니다.");
  EXPECT_EQ(complaint(Launch, ChargeStationLaunchForm{.Mode = "qa"}), "충전소 ID가 없습니다.");
  EXPECT_EQ(complaint(initializeChargeStation, InitializeChargeStationForm{"qa", "poker-vaos"}),
            "유저 ID가 없습니다.");
  // A video needs only the mode, so a form without IDs passes.
  EXPECT_EQ(complaint(LaunchVideoAdChargeStation, VideoChargeStationLaunchForm{"qa"}), "");
}

TEST_F(ChargeTest, PagesTakeNamesAsTheyAre) {
  Enter("real");
  ChageUtil::OpenFreeChargeUrl("pokerchip-aos", "p&1", "김 <b>", "1", "35");
  // The UTF-8 bytes of the name, percent-encoded: three for the Korean syllable, then %20 and not
  // a plus for the space.
  std::string name = "%EA%B9%80%20%3Cb%3E";
  EXPECT_EQ(
      Device::Current().openedAddresses.back(),
      "https://charge.example/pokerchip-vp/adList?pid=p%261&usn=" + name + "&gender=1&age=35");
  EXPECT_EQ(Utils::Url::GetFreeChargeUrl("p", "", "0", "0"),
            "https://charge.example/poker-vp/adList?pid=p&usn=&gender=0&age=0");

  Enter("qa");
  ChageUtil::OpenFreeChargeHtml("poker-aos", "'/><script>");
  std::string path = files::DataFolder() + "/FreeChargePage.html";
  EXPECT_EQ(Device::Current().openedAddresses.back(), "file://" + path);
  std::string page = files::Read(path).value();
  EXPECT_NE(page.find("action='https://charge-test.example/poker-vp/adList' method='POST'"),
            page.npos);
  // The page puts values between single quotes, so a quote in a name must become an entity or it
  // would end the value early.
  EXPECT_NE(page.find("value='&#39;/&gt;&lt;script&gt;'/>"), page.npos) << page;
}

// --- attribution events -------------------------------------------------------------------------

TEST_F(ChargeTest, ARiseOverAMilestoneIsReported) {
  constexpr int64_t kUnit = 1'000'000'000;
  struct Case {
    int64_t previous, current;
    Texts events;
  };
  Ref<PlatformLogMediator> mediator =
      SceneObject::Create("Mediator")->AddComponent<PlatformLogMediator>();
  // A rise that reaches a new milestone also names the lower ones: from 5 to 20 units 10_umoney
  // comes again with 100_umoney. Ending one short of 10 units, or falling, reports nothing.
  for (const Case& c : {
           Case{0, kUnit, {"10_umoney"}},
           Case{kUnit, 10 * kUnit - 1, {}},
           Case{5 * kUnit, 20 * kUnit, {"10_umoney", "100_umoney"}},
           Case{20 * kUnit, 5 * kUnit, {}},
           Case{999 * kUnit, 1000 * kUnit, {"10_umoney", "100_umoney", "1000_umoney", "1_jmoney"}},
       }) {
    mediator->SendChangMoneyLog(c.previous, c.current);
    EXPECT_EQ(TakeEvents(), c.events) << c.previous << " to " << c.current;
  }
  mediator->SendChangeGoldLog(5000, 10'000);
  EXPECT_EQ(TakeEvents(), (Texts{"100_Gold", "1000_Gold", "5000_Gold", "1M_Gold"}));
}

TEST_F(ChargeTest, BalancesAreWatchedAndEventsCarryThePlayer) {
  me.SetNickName("Kim");
  Managers::Data().Log().advertisingId = "ad";
  me.SetCoin(1'500'000'000);
  app.Step(2);
  // Must be fatal, since the next line indexes the first report.
  ASSERT_EQ(phone.attribution.reports.size(), 1u);
  EXPECT_EQ(phone.attribution.reports[0].properties,
            (platform::Properties{{"user_id", "me"}, {"user_adid", "ad"}, {"user_name", "Kim"}}));
}

TEST_F(ChargeTest, PlaysAreCountedForTwoDaysAfterTheSignUp) {
  me.userInfo_client.pid = "me";
  // 47 hours ago is still inside the two days; the 2 hours taken off below make it 49 and end the
  // counting.
  me.userInfo_client.regDate = Utils::Time::GetNowTimeFromServer() - 47 * 3600;
  for (int i = 1; i <= 200; ++i) PlatformLog::SendPlayLog(i, "Play_Slot");
  EXPECT_EQ(TakeEvents(), (Texts{"1Play_Slot", "5Play_Slot", "10Play_Slot", "15Play_Slot",
                                 "20Play_Slot", "N_A_Play100", "N_A_Play200"}));
  me.userInfo_client.regDate -= 2 * 3600;
  // Enough calls to pass several more hundreds, had the counting gone on.
  for (int i = 0; i < 400; ++i) PlatformLog::SendPlayLogSinceSignUp();
  EXPECT_EQ(TakeEvents(), Texts());
}

}  // namespace
}  // namespace client
