/*
 * Checks when an event with daily hours is on and what its watcher reports as time passes. The
 * fixture sets up one event in Korean time on a device in another zone, and tests move the
 * server's time to chosen moments. Watch hooks a short word onto each callback and starts the
 * watcher, and Take returns the words since the last call.
 */
#include "app/data/hot_time.h"

#include "app/hub/data.h"
#include "app/hub/managers.h"
#include "app/texts/time.h"
#include "engine/text/datetime.h"
#include "protocol/Kavrin/Lobby/HotTimeEvent_Ntf.h"
#include "test_app.h"

namespace client {
namespace {

constexpr int kGame = GAME_CODE_HOLDEM;

class HotTimeTest : public testing::Test {
 protected:
  // From 20:00 to 22:00 in Korea on the 10th to the 12th, on a phone in Los Angeles.
  HotTimeTest() {
    SetDeviceZone(TimeSpan(-8, 0, 0));
    Kavrin::Lobby::HotTimeEvent_Ntf notice;
    notice.eventInfo.resize(2);
    // The first entry stays empty, so the event has to be found by its game code and not by its
    // position.
    Kavrin::HotTimeEventData& event = notice.eventInfo[1];
    event.gameCode = kGame;
    event.isOn = true;
    event.startDate = static_cast<int32_t>(InKorea(10));
    event.endDate = static_cast<int32_t>(InKorea(12, 23));
    // Hours are kept apart from the dates, as seconds since midnight in Korea: 72000 and 79200.
    event.startTime = 20 * 3600;
    event.endTime = 22 * 3600;
    hotTime.SetHotTimeEvent(notice);
  }
  static int64_t InKorea(int day, int hour = 0, int minute = 0, int second = 0) {
    DateTime clock(2024, 5, day, hour, minute, second, DateTimeKind::Utc);
    // Korea is nine hours ahead of UTC, so 20:00 on the 10th there is 11:00 UTC on the 10th.
    return clock.AddHours(-9).ToUnixSeconds();
  }
  void SetNow(int day, int hour, int minute = 0, int second = 0) {
    Utils::Time::SetServerTime(InKorea(day, hour, minute, second));
  }
  void Watch() {
    // A flag is written as its name with "+" for true or "-" for false, and seconds as the name
    // with the number, as in "left7200 ".
    auto flag = [this](std::string name) {
      return [this, name](bool on) { seen += name + (on ? "+ " : "- "); };
    };
    auto seconds = [this](std::string name) {
      return [this, name](int64_t left) { seen += name + std::to_string(left) + " "; };
    };
    hotTime.OnTriggerBegin = flag("begin");
    hotTime.OnTriggerEnd = flag("end");
    hotTime.OnTriggerChange = flag("change");
    hotTime.OnTriggerPrepareChange = flag("prepare");
    hotTime.OnTriggerOnTimeUpdate = seconds("left");
    hotTime.OnTriggerPrepareTimeUpdate = seconds("in");
    hotTime.StartHotTimeEvent(kGame);
  }
  std::string Take() { return std::exchange(seen, ""); }

  TestApp app;
  HotTimeDatas& hotTime = Managers::Data().HotTimeEvent();
  std::string seen;
};

TEST_F(HotTimeTest, OpenWithinItsHoursOnItsDays) {
  struct {
    int day, hour, minute, second;
    bool on;
  } cases[] = {{10, 19, 59, 59, false}, {10, 20, 0, 0, true}, {10, 22, 0, 0, true},
               {10, 22, 0, 1, false},   {9, 21, 0, 0, false}, {12, 21, 0, 0, true},
               {13, 21, 0, 0, false}};
  // Both ends belong to the event: 22:00:00 is still on, and one second later it is off.
  for (auto [day, hour, minute, second, on] : cases) {
    SetNow(day, hour, minute, second);
    EXPECT_EQ(hotTime.IsHotTimeOn(kGame), on) << day << " " << hour << ":" << minute;
  }
  hotTime.HotTimeEVent->eventInfo[1].isOn = false;
  SetNow(10, 21);
  EXPECT_FALSE(hotTime.IsHotTimeOn(kGame));
  // The remaining time goes by the hours alone, so from 21:00 to 22:00 it is 3600 even with isOn
  // false. A game without an event gets 0.
  EXPECT_EQ(hotTime.GetHotTimeOnRemainSeconds(kGame), 3600);
  EXPECT_EQ(hotTime.GetHotTimeOnRemainSeconds(GAME_CODE_SLOT), 0);
}

// The hours after midnight belong to the evening before.
TEST_F(HotTimeTest, LastsOverMidnight) {
  hotTime.HotTimeEVent->eventInfo[1].startTime = 22 * 3600;
  hotTime.HotTimeEVent->eventInfo[1].endTime = 2 * 3600;
  struct {
    int day, hour;
    int64_t left;  // 0: not on
  } cases[] = {{10, 1, 0},  {10, 21, 0},   {10, 23, 3 * 3600}, {11, 1, 3600},
               {11, 12, 0}, {13, 1, 3600}, {13, 23, 0}};
  // At 1:00 on the 13th the evening of the 12th still has an hour to go. At 1:00 on the 10th it is
  // off, because that night would have begun on the 9th, before the first day.
  for (auto [day, hour, left] : cases) {
    SetNow(day, hour);
    EXPECT_EQ(hotTime.IsHotTimeOn(kGame), left > 0) << day << " " << hour;
    if (left > 0) EXPECT_EQ(hotTime.GetHotTimeOnRemainSeconds(kGame), left) << day << " " << hour;
  }
}

TEST_F(HotTimeTest, TheWatcherTellsWhatChanges) {
  // One second before the last hour ahead of the start, so nothing is announced yet. The next
  // tick, at 19:00, tells of the 3600 seconds to go.
  SetNow(10, 18, 59, 59);
  Watch();
  EXPECT_EQ(Take(), "begin- ");
  app.Run(1.1);
  EXPECT_EQ(Take(), "in3600 prepare+ ");
  SetNow(10, 20);
  app.Run(1);
  EXPECT_EQ(Take(), "left7200 change+ ");
  // The end is told at 22:00 itself, and the change to off one tick later, since that last second
  // still counts as on.
  SetNow(10, 22);
  app.Run(1);
  EXPECT_EQ(Take(), "end+ ");
  app.Run(1);
  EXPECT_EQ(Take(), "change- ");

  hotTime.StopHotTimeEvent();
  EXPECT_EQ(Take(), "end- ");
  EXPECT_EQ(hotTime.curGameCode, GAME_CODE_NULL);
  app.Run(2);
  EXPECT_EQ(Take(), "");
}

TEST_F(HotTimeTest, ACallbackMayStopTheWatcher) {
  SetNow(10, 21);
  Watch();
  // Too long for the string's inline storage, so the captured copy lives on the heap. If stopping
  // destroyed the callback while it runs, the text added afterwards would be read from freed
  // memory.
  std::string text(100, 'x');
  hotTime.OnTriggerOnTimeUpdate = [this, text](int64_t) {
    hotTime.StopHotTimeEvent();
    seen += text;
  };
  Take();
  app.Run(3);
  EXPECT_EQ(Take(), "end- " + text);
}

}  // namespace
}  // namespace client
