/*
 * Checks how durations, moments and server dates turn into text or back, and how the server's
 * clock is kept between its messages. Many cases are pairs of a call and its expected text handed
 * to Check. The tests set the device's language, zone and wall clock where these matter, so that a
 * result can be told apart from one that merely follows the device.
 */
#include "app/texts/time.h"

#include "engine/content/localization.h"
#include "engine/text/datetime.h"
#include "test_app.h"
#include "text_cases.h"

namespace client {
namespace {

using namespace Utils::Time;

constexpr int kClock = TIME_HOUR | TIME_MIN | TIME_SEC;
constexpr int64_t kDay = SECOND_PER_DAY;

TEST(Time, DurationsInTheirUnits) {
  TestApp app;
  // SetTime keeps the largest unit and drops the rest, so 3599 seconds give 59 minutes, and it
  // stops at 999 days. GetTimeStringSimple changes unit only above a limit: 60 seconds stay
  // seconds, 61 become one minute, and 0 is shown as 1 second.
  Check({{SetTime(0), "0초"},
         {SetTime(59), "59초"},
         {SetTime(3599), "59분"},
         {SetTime(kDay - 1), "23시간"},
         {SetTime(5000 * kDay), "999일"},
         {SetTimeByDay(kDay - 1), ""},
         {SetTimeByHour(90000), "25시간"},
         {SetTimeByHour(0), "0시간"},
         {SetTimeByHour(-3600), ""},
         {SetTimeByHourAndMinutes(3660), "1시간 1분"},
         {SetTimeByHourAndMinutes(3659), "1시간"},
         {SetTimeByMinute(3600), "1분"},
         {SetTimeBySecond(119), "59초"},
         {SetTimeByMinuteAndSeconds(3661), "01:01"},
         {GetRemainTimeToString(2 * kDay + 3661), "2일  01:01:01"},
         {GetRemainTimeToString(59), "00:00:59"},
         {GetTimeStringSimple(0), "1초"},
         {GetTimeStringSimple(60), "60초"},
         {GetTimeStringSimple(61), "1분"},
         {GetTimeStringSimple(kDay), "24시간"},
         {GetTimeStringSimple(360 * kDay), "12개월"},
         {GetTimeStringSimple(360 * kDay + 1), "1년"}});
  Localization::Current().SetLanguage("en");
  Check({{SetTime(3 * kDay), "3d"}, {GetTimeStringSimple(31 * kDay), "1mo"}});
}

TEST(Time, DurationsInChosenFields) {
  TestApp app;
  // 90000 seconds are 25 hours. SetTimeInColon lets hours pass 24 when no day field is chosen,
  // giving 25:00:00, but splits off the day when it is, giving 01:01.
  Check({{SetTimeForRoulette(kDay + 3600, TIME_DAY | kClock, false), "1일 1시간 0초"},
         {SetTimeForRoulette(90000, TIME_HOUR, false), "25시간 "},
         {SetTimeForRoulette(0, TIME_MIN, true), "0분 "},
         {SetTimeForRoulette(0, TIME_MIN, false), ""},
         {SetTimeForRoulette(0, TIME_HOUR | TIME_MIN, true), ""},
         {SetTimeInColon(3661, kClock), "01:01:01"},
         {SetTimeInColon(90000, kClock), "25:00:00"},
         {SetTimeInColon(90000, TIME_DAY | TIME_HOUR), "01:01"},
         {SetTimeInColon(3661, TIME_SEC), "01"},
         {SetTimeInColon(3661, 0), ""},
         {GetRemainTimeInColon(0, kClock), ""},
         {GetRemainTimeInColon(90000, TIME_DAY | kClock), "1일"},
         {GetRemainTimeInColon(3661, TIME_DAY | kClock), "01:01:01"},
         {GetDateStringSimple(0), "기간 만료"},
         {GetDateStringSimple(kDay + 3600), "남은 시간 : 1일 "},
         {GetDateStringSimple(3600), "남은 시간 : 1시간 0초"}});
}

TEST(Time, MomentsOnTheDevicesClock) {
  TestApp app;
  // Nine hours ahead turns 00:30:07 UTC into 09:30:07 on the same day.
  SetDeviceZone(TimeSpan(9, 0, 0));
  int64_t moment = DateTime(2024, 3, 5, 0, 30, 7, DateTimeKind::Utc).ToUnixSeconds();
  constexpr int kAll = TIME_YEAR | TIME_MONTH | TIME_DAY | kClock;
  // Six-digit times are read as pairs of hour, minute and second: 93005 is 9:30:05. Noon counts as
  // 12 in the afternoon.
  Check({{PrintDateFromSec(moment, kAll), "03-05 09:30:07"},
         {PrintDateFromSec(moment, TIME_DAY | TIME_HOUR), "05 09"},
         {PrintDateFromSecStand(moment, TIME_MONTH | TIME_DAY, "."), "3.5"},
         {PrintDateFromSecStand(moment, TIME_DAY | TIME_HOUR, ""), "5일 9시 "},
         {GetTimeStringSimple(ConvertTime(moment), kAll), "2024년 3월 5일 9시간 30분 7초 "},
         {UnixTimeStampToDateString(static_cast<double>(moment)), "2024년 3월 5일 09:30"},
         {GetTimeStringBy6Digits(93005, false), "오전9시 30분 5초"},
         {GetTimeStringBy6Digits(120000, false), "오후12시"},
         {GetTimeStringBy6Digits(130005, false), "오후1시 0분 5초"},
         {GetTimeStringBy6Digits(130000, true), "13시"}});
  // One day plus 2 hours 30 minutes, that is 86400 + 9000 seconds.
  EXPECT_EQ(GetDateStringToLong("1.02:30:00"), kDay + 9000);
  EXPECT_THROW(GetDateStringToLong("soon"), std::invalid_argument);
}

// The operator is in Korea.
TEST(Time, ServerDatesOnAPhoneElsewhere) {
  TestApp app;
  // The same answers are expected in each zone, because a server date without an offset is read as
  // Korean time whatever the device is set to.
  for (int zone : {-8, 0, 9}) {
    SetDeviceZone(TimeSpan(zone, 0, 0));
    const int64_t morning = DateTime(2026, 12, 27, 0, 30, 5, DateTimeKind::Utc).ToUnixSeconds();
    for (auto text : {"2026-12-27 09:30:05", "2026/12/27 9:30:05 AM", "2026-12-27T00:30:05Z",
                      "2026-12-26T16:30:05-08:00", "2026-12-27 01:30:05 +0100"})
      EXPECT_EQ(ReadServerDate(text), ConvertTime(morning)) << text;
    // A date alone means midnight in Korea, which lies 9 hours, 30 minutes and 5 seconds before
    // the morning moment: 32400 + 1805 seconds.
    EXPECT_EQ(ReadServerDate("2026-12-27").ToUnixSeconds(), morning - 9 * 3600 - 1805);
    EXPECT_EQ(ReadServerDate("27.12.2026_09:30", "dd.MM.yyyy_HH:mm"), ConvertTime(morning - 5));
    EXPECT_EQ(ToServerClock(morning).ToText("yyyy-MM-dd HH:mm:ss"), "2026-12-27 09:30:05");
    EXPECT_EQ(ReadServerDate("soon"), DateTime::Min());
    EXPECT_FALSE(TryReadServerDate("2026-12-32"));
  }
}

TEST(Time, TheServersClockRunsOnByItself) {
  TestApp app;
  app.Run(2.5);
  EXPECT_EQ(GetNowTimeFromServer(), 2) << "before the server has said anything";
  int64_t server = GetTodaySecTime() - 1000;
  SetServerTime(server);
  // The shift must not move the server's clock, which gains only the 90 seconds that ran. The
  // adjusted timestamp does follow the wall clock, hence 500 + 90 = 590.
  Clock::ShiftWall(500);  // the player sets the device's clock
  app.Run(90.5);
  EXPECT_EQ(GetNowTimeFromServer(), server + 90);
  EXPECT_EQ(GetRemainTimeByServerTime(server + 100), 10);
  EXPECT_NEAR(GetAdjustedTimestampBySec(), server + 590, 1);
  EXPECT_EQ(GetRemainTime(GetTodaySecTime() + 5), 5);

  int64_t now = GetNowTimeFromServer();
  // A moment still to come reads as 0 minutes ago. Exactly one day is still told as 24 hours,
  // while 36 hours are cut to one day.
  Check({{GetTimeInfoFromNow(now + 3600), "0분 전"},
         {GetTimeInfoFromNow(now - 30), "0분 전"},
         {GetTimeInfoFromNow(now - kDay), "24시간 전"},
         {GetTimeInfoFromNow(now - kDay * 3 / 2), "1일 전"},
         {GetTimeInfoFromNow(now - 40 * kDay), "1개월 전"}});
}

}  // namespace
}  // namespace client
