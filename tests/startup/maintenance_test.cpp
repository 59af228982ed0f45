// What may keep a player from starting: the content server, maintenance, an old version.
#include "startup/boot/maintenance_manager.h"

#include "app/data/zone_data.h"
#include "engine/io/preferences.h"
#include "engine/platform/device.h"
#include "engine/text/datetime.h"
#include "startup/start_app.h"

namespace client {
namespace {

// The device's version is first compared with BuildVersion, and only an older one is weighed
// against RecommendVersion. With build 1.0.6 and recommended 1.0.3, 1.0.5 gives 2 and 1.0.2 gives
// 1. Parts compare as numbers, so 1.0.10 is newer than 1.0.9, and a missing part ranks below zero,
// so 1.0 is older than 1.0.0.
TEST(ZoneData, Versions) {
  TestApp app;
  struct {
    const char *own, *build, *recommended;
    // 0 lets the player go on, 1 forces the update, 2 offers one that can be declined.
    int type;
  } cases[] = {
      {"1.0.5", "", "1.0.9", 0}, {"1.0.5", "1.0.6", "1.0.3", 2}, {"1.0.2", "1.0.6", "1.0.3", 1},
      {"1.0.5", "1.0.6", "", 1}, {"1.0.6", "1.0.6", "", 0},      {"1.0.10", "1.0.9", "", 0},
      {"1.0", "1.0.0", "", 1},   {"2.0", "1.9.9.9", "1.0", 0},
  };
  for (auto& [own, build, recommended, type] : cases) {
    Device::Current().appVersion = own;
    ZoneData zone{.BuildVersion = build, .RecommendVersion = recommended};
    EXPECT_EQ(zone.GetAppUpdateType(), type) << own << " " << build << " " << recommended;
  }
  // Lower than any readable version used below, so a result of 0 can only come from the unreadable
  // text and not from the device being up to date.
  Device::Current().appVersion = "0.1";
  for (const char* bad : {"7", "1.x", "1.2.3.4.5", "1..2", "-1.0"}) {
    EXPECT_EQ(ZoneData{.BuildVersion = bad}.GetAppUpdateType(), 0) << bad;
    // An unreadable recommendation is not treated like an empty one: 0.1 against build 1.0 would
    // be forced to update if the recommendation were empty, but here the answer is 0.
    ZoneData zone{.BuildVersion = "1.0", .RecommendVersion = bad};
    EXPECT_EQ(zone.GetAppUpdateType(), 0) << bad;
  }
}

TEST(ZoneData, MaintenanceMessage) {
  TestApp app;
  // The form defaults to bare placeholders split by bars, so each inserted value can be checked by
  // its place in the result.
  auto message = [](std::string start, std::string end, std::string text = {},
                    std::string form = "{0}|{1}|{2}") {
    ZoneData zone{.Maintenance = {text, form, start, end}};
    // The message is built from the times worked out here, so this has to come before
    // GetMaintenanceMessage.
    zone.InitMaintenanceTime();
    return zone.GetMaintenanceMessage();
  };
  auto text = [](const char* key) { return LocalizeWapper::GetString(key); };
  // A ready text wins over the form; with neither, the localized default is shown.
  EXPECT_EQ(message("", "", "closed"), "closed");
  EXPECT_EQ(message("", "", "", ""), text("MAINTENANCE_ZONE_DEFAULT"));
  std::string open =
      text("MAINTENANCE_ZONE_CURRENT_TIME") + "|" + text("MAINTENANCE_ZONE_NONE_VALUE") + "|";
  EXPECT_EQ(message("", ""), open);
  // One unreadable end is enough to drop the period as a whole: the result equals that for no
  // times at all, although the start is valid.
  EXPECT_EQ(message("2024/05/01_02:00", "soon"), open);
  auto hours = [](int count) {
    return LocalizeWapper::Format("MAINTENANCE_ZONE_REMAIN_TIME_HOUR_FORMAT", count);
  };
  auto minutes = [](int count) {
    return LocalizeWapper::Format("MAINTENANCE_ZONE_REMAIN_TIME_MINUTE_FORMAT", count);
  };
  EXPECT_TRUE(
      message("2024/05/01_02:00", "2024/05/01_04:30").ends_with("|" + hours(2) + minutes(30)));
  // Hours are not carried over into days: from 02:00 to 03:10 the next day is 25 hours and 10
  // minutes.
  EXPECT_TRUE(
      message("2024/05/01_02:00", "2024/05/02_03:10").ends_with("|" + hours(25) + minutes(10)));
}

TEST(Maintenance, OnlyListedDevicesAndVersionsMayPlay) {
  struct {
    bool isListed;
    int pages;  // in place of the list: a firewall's soon goes, that of a server without one stays
    const char* versions;
    bool mayPlay;
  } cases[] = {{false, 0, "", false},
               {true, 0, "", true},
               {true, 1, "", true},
               {true, 99, "", false},
               {true, 99, "1.0.0, 1.0.1", true}};
  for (auto& [isListed, pages, versions, mayPlay] : cases) {
    SCOPED_TRACE(testing::Message() << isListed << " " << pages << " " << versions);
    StartApp start;
    start.content.zone.Maintenance_yn = "y";
    start.content.zone.Maintenance.Message = "back at noon";
    // The last two cases differ only in this value: a listed version lets the player in even when
    // the list of devices never arrives.
    start.content.zone.WhiteListVersion = versions;
    // The blanks around the id and the entry before it check that entries are trimmed and that the
    // search goes past the first.
    if (isListed) start.content.whitelist = {"other", " " + Device::Current().id + " "};
    start.content.Disturb(
        "/whitelist.txt", [](auto& answer) { answer.body = "\n<html>\nFiles"; }, pages);
    start.Start();
    ASSERT_TRUE(start.app.Sees("back at noon"));
    start.app.Run(1);
    start.app.Press(start.Text("BUTTON_TEXT_OK"));
    EXPECT_EQ(start.Sees("LOGIN_AS_GUEST", 20), mayPlay);
    // Read after the wait for the login button, so a refused player must have quit and not merely
    // be left without a button.
    EXPECT_EQ(start.app->IsQuitting(), !mayPlay);
  }
}

TEST(Maintenance, AnOldVersionLeadsToTheStore) {
  StartApp start;
  start.content.zone.BuildVersion = "9.0";
  start.content.zone.MarketUrl = "market://game";
  start.Start();
  ASSERT_TRUE(start.Sees("MAINTENANCE_APP_UPDATE_FORCE_INFO"));
  start.app.Run(1);
  start.app.Press(start.Text("BUTTON_TEXT_OK"));
  EXPECT_TRUE(start.app.Until([&] { return start.app->IsQuitting(); }, 3));
  // The whole list is compared, so opening the store twice would fail as well.
  EXPECT_EQ(Device::Current().openedAddresses, std::vector<std::string>{"market://game"});
}

TEST(Maintenance, ADeclinedUpdateIsOfferedAgainTheNextDay) {
  for (bool byBackButton : {false, true}) {
    StartApp start;
    start.content.zone.BuildVersion = "9.0";
    // The device's version lies between 0.1 and 9.0, which makes the update optional; without a
    // lower bound it would be forced.
    start.content.zone.RecommendVersion = "0.1";
    start.Start();
    ASSERT_TRUE(start.Sees("MAINTENANCE_APP_UPDATE_RECOMMEND_INFO"));
    start.app.Run(1);
    // Leaving by the back button must count as declining, just like the cancel button.
    if (byBackButton)
      start.app.Back();
    else
      start.app.Press(start.Text("BUTTON_TEXT_CANCEL"));
    EXPECT_TRUE(start.Sees("LOGIN_AS_GUEST"));
    // A reference to the zone the app itself uses: its answer goes from 0 back to 2 without the
    // zone being loaded again, as only the clock moves.
    const ZoneData& zone = *Managers::Data().Config().ZoneData;
    EXPECT_EQ(zone.GetAppUpdateType(), 0) << byBackButton;
    // One second more than a day of 86400 seconds.
    Clock::ShiftWall(86401);
    EXPECT_EQ(zone.GetAppUpdateType(), 2) << byBackButton;
  }
}

// Who is listed would be sent away.
TEST(Maintenance, TheListOfDevicesIsWaitedFor) {
  StartApp start;
  start.content.zone.Maintenance_yn = "y";
  start.content.zone.Maintenance.Message = "back at noon";
  start.content.whitelist = {Device::Current().id};
  // Three failed answers bring up the network error once; confirming it asks again, and the list
  // then arrives.
  start.content.Disturb("/whitelist.txt", [](auto& answer) { answer.status = 503; }, 3);
  start.Start();
  // The order matters: the maintenance notice has to be confirmed before the failure to fetch the
  // list is reported.
  for (const std::string& message :
       {std::string("back at noon"), start.Text("TEXT_NC_LOGIN_ANS_E107")}) {
    ASSERT_TRUE(start.app.Sees(message, 20));
    start.app.Run(1);
    start.app.Press(start.Text("BUTTON_TEXT_OK"));
  }
  EXPECT_TRUE(start.Sees("LOGIN_AS_GUEST", 15));
}

TEST(Preparation, NoContentServer) {
  StartApp start;
  start.content.Disturb("/zone.json", [](auto& answer) { answer.status = 404; });
  start.Start();
  ASSERT_TRUE(start.Sees("MAINTENANCE_EXCEED_APP_FORCE_INFO"));
  start.app.Run(1);
  start.app.Press(start.Text("BUTTON_TEXT_OK"));
  EXPECT_TRUE(start.app.Until([&] { return start.app->IsQuitting(); }, 3));
}

TEST(Preparation, NoPlatform) {
  StartApp start;
  start.platform.Disturb("", [](auto& answer) { answer.status = 404; });
  start.Start();
  // A platform that fails does not hold up the start: the login scene is reached first and the
  // failure is reported there.
  ASSERT_TRUE(start.Reaches("Scene_Login"));
  ASSERT_TRUE(start.Sees("TEXT_NC_VYREX_INITIALIZE_FAIL"));
  start.app.Run(1);
  start.app.Press(start.Text("BUTTON_TEXT_OK"));
  EXPECT_TRUE(start.app.Until([&] { return start.app->IsQuitting(); }, 3));
}

TEST(Preparation, AnUnreadableVersionKeepsNobodyOut) {
  StartApp start;
  // Takes the unreadable version through the whole start, where it must lead to the login and not
  // to an update notice.
  start.content.zone.BuildVersion = "newest";
  start.Start();
  EXPECT_TRUE(start.Sees("LOGIN_AS_GUEST"));
}

TEST(Preparation, TheGradeScreenStaysForThreeSeconds) {
  StartApp start;
  start.Start();
  ASSERT_TRUE(start.Reaches("Scene_Grade"));
  double begin = Clock::Real();
  ASSERT_TRUE(start.Reaches("Scene_Login"));
  // The time runs from when the grade scene is seen until the login scene is, so the upper bound
  // leaves two seconds for the change of scenes.
  EXPECT_GT(Clock::Real() - begin, 3);
  EXPECT_LT(Clock::Real() - begin, 5);
}

}  // namespace
}  // namespace client
