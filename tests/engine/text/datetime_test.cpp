/*
 * Checks how dates and spans are calculated, moved between zones, written and read back. The
 * fixture puts the device nine hours ahead of UTC before each of its tests, so a time taken for
 * the wrong zone shows up as another hour or day. Tables pair an input with the text wanted for
 * it, which tries reader and writer together. The last tests do without the fixture and choose
 * their own zones.
 */
#include "engine/text/datetime.h"

#include <gtest/gtest.h>

#include "engine/text/format.h"

namespace engine {
namespace {

class DateTimeTest : public testing::Test {
 protected:
  App app{{.virtualTime = true, .quiet = true}};
  void SetUp() override { SetDeviceZone(TimeSpan(9, 0, 0)); }
  static constexpr std::string_view kAll = "yyyy-MM-dd HH:mm:ss.fff";
};

TEST_F(DateTimeTest, Calendar) {
  // Two seconds before the end of a leap day. A year later there is no 29 February, so the day
  // falls back to the 28th with the hour kept, and 58 + 2.5 seconds carries into 1 March.
  DateTime date(2024, 2, 29, 23, 59, 58);
  EXPECT_EQ(date.DayOfWeek(), DayOfWeek::Thursday);
  EXPECT_EQ(date.DayOfYear(), 60);
  EXPECT_EQ(date.AddYears(1).ToText("yyyy-MM-dd HH"), "2025-02-28 23");
  EXPECT_EQ(date.AddMonths(-12).ToText("yyyy-MM-dd"), "2023-02-28");
  EXPECT_EQ(date.AddSeconds(2.5).ToText(kAll), "2024-03-01 00:00:00.500");
  EXPECT_EQ(date.Date(), DateTime(2024, 2, 29));
  EXPECT_EQ(DateTime(1970, 1, 1).Ticks(), 621355968000000000);
  EXPECT_EQ(DateTime::Max().ToText(kAll), "9999-12-31 23:59:59.999");
  // Sums that leave the range stop at its end instead of wrapping or throwing, even for 1e300
  // days.
  EXPECT_EQ(DateTime::Max().AddDays(1), DateTime::Max());
  EXPECT_EQ(DateTime::Max().AddMonths(1), DateTime::Max());
  EXPECT_EQ(DateTime::Min() - TimeSpan::FromDays(1e300), DateTime::Min());
  EXPECT_THROW(DateTime(2023, 2, 29), std::out_of_range);
  // 257 is 1 in its low eight bits, so this fails if the month is narrowed to a byte before it is
  // checked.
  EXPECT_THROW(DateTime(2023, 257, 1), std::out_of_range);
}

TEST_F(DateTimeTest, Zones) {
  DateTime utc(2024, 1, 1, 20, 0, 0, DateTimeKind::Utc);
  EXPECT_EQ(utc.ToLocal().ToText("dd HH"), "02 05");
  // Equality goes by the instant, not the reading. A date without a kind counts as device time, so
  // 06:00 on the 2nd is 21:00 UTC, one hour after utc.
  EXPECT_EQ(utc.ToLocal(), utc);
  EXPECT_LT(utc, DateTime(2024, 1, 2, 6));
  EXPECT_EQ(DateTime(2024, 1, 2, 6) - utc, TimeSpan(1, 0, 0));
  EXPECT_EQ(utc.ToOffset(TimeSpan(-6, 0, 0)).ToText("dd HH"), "01 14");
  EXPECT_EQ(DateTime(2024, 1, 2, 5).ToUnixSeconds(), 1704139200);
  EXPECT_EQ(DateTime::FromUnixSeconds(1704139200), utc);
  EXPECT_EQ(DateTime::FromUnixSeconds(0.25).Millisecond(), 250);
  EXPECT_EQ(DateTime::FromUnixSeconds(INT64_MAX).Year(), 9999);
  EXPECT_EQ(DateTime::Min().ToUtc(), DateTime::Min());

  DateTime before = DateTime::Now();
  app.Step(1.5);
  EXPECT_NEAR((DateTime::Now() - before).TotalSeconds(), 1.5, 0.001);
}

TEST_F(DateTimeTest, ReadsWhatServersWrite) {
  // A row with no wanted text must be refused. Zones are turned into device time: 07:08:09+08:00
  // is 23:08:09 UTC on the day before, which is 08:08:09 here.
  struct {
    std::string_view text, wanted, culture = "";
  } cases[] = {
      {"2024-05-03 07:08:09", "2024-05-03 07:08:09.000"},
      {" 2024/5/3 ", "2024-05-03 00:00:00.000"},
      {"2024-05-03T07:08:09.1234567Z", "2024-05-03 16:08:09.123"},
      {"2024-05-03T07:08:09+08:00", "2024-05-03 08:08:09.000"},
      {"2024-05-03 07:08 -0600", "2024-05-03 22:08:00.000"},
      {"05/03/2024 12:08:09 AM", "2024-05-03 00:08:09.000"},
      {"5/3/24 1:08 pm", "2024-05-03 13:08:00.000"},
      {"2024-05-03 오후 1:08:09", "2024-05-03 13:08:09.000"},
      {"03.05.2024 07:08", "2024-05-03 07:08:00.000", "de-DE"},
      {"", ""},
      {"0", ""},
      {"soon", ""},
      {"2024-13-03", ""},
      {"2023-02-29", ""},
      {"2024-05-03 24:00:00", ""},
      {"2024-05-03 13:00 PM", ""},
      {"2024-05-03 07:08:09 x", ""},
      {"2024-05-0307:08:09", ""},
      {"2024-05-03 07:08:09+99:00", ""},
  };
  for (const auto& each : cases) {
    auto date = DateTime::TryParse(each.text, *Culture::Find(each.culture));
    EXPECT_EQ(date ? date->ToText(kAll) : "", each.wanted) << each.text;
  }
  EXPECT_EQ(DateTime::TryParse("x").value_or(DateTime()), DateTime::Min());
}

TEST_F(DateTimeTest, Forms) {
  DateTime date(2024, 5, 3, 0, 8, 9);
  struct {
    std::string_view form, wanted, culture = "en-US";
  } cases[] = {
      {"yyyy/MM/dd_HH:mm", "2024/05/03_00:08", "ko-KR"},
      {"MM.dd tt hh:mm", "05.03 AM 12:08"},
      {"yyMMddHHmm", "2405030008"},
      {"MM-dd-yyyy-HHmmssff", "05-03-2024-00080900"},
      {"G", "5/3/2024 12:08:09 AM"},
      {"", "2024-05-03 오전 12:08:09", "ko-KR"},
      {"M/d H:m:s", "5/3 0:8:9"},
      {"'day' d", "day 3"},
  };
  for (const auto& each : cases) {
    const Culture& culture = *Culture::Find(each.culture);
    EXPECT_EQ(Format(culture, "{0:" + std::string(each.form) + "}", date), each.wanted);
    // Only a form with both year and seconds can give this date back in full. The y in 'day'
    // passes the first check, but that form has no s.
    if (each.form.find('y') != each.form.npos && each.form.find('s') != each.form.npos)
      EXPECT_EQ(DateTime::TryParse(each.wanted, each.form, culture), date) << each.form;
  }
  // The general form of the client's languages can be read without knowing the language.
  for (std::string_view name : {"en-US", "ko-KR", "zh-CN", "zh-TW", "ja-JP"})
    EXPECT_EQ(DateTime::TryParse(date.ToText("G", *Culture::Find(name))), date) << name;

  EXPECT_EQ(DateTime::TryParse("2024/05/03_21:08", "yyyy/MM/dd_HH:mm"),
            DateTime(2024, 5, 3, 21, 8));
  // A given form is exact: a one-digit month, another separator or a trailing space is refused,
  // though the reader without a form takes spaces and 2024/5/3.
  for (std::string text : {"2024/5/03_21:08", "2024/05/03 21:08", "2024/05/03_21:08 ", ""})
    EXPECT_FALSE(DateTime::TryParse(text, "yyyy/MM/dd_HH:mm")) << text;
}

TEST_F(DateTimeTest, Spans) {
  // A lone number counts days, so 3 is 259200 seconds, and 2.10:00 is 172800 + 36000.
  struct {
    std::string_view text;
    double seconds;
    std::string_view written;
  } cases[] = {
      {"1:02:03", 3723, "01:02:03"},
      {"2.10:00", 208800, "2.10:00:00"},
      {"-0:00:01.5", -1.5, "-00:00:01.5000000"},
      {" 3 ", 259200, "3.00:00:00"},
  };
  for (const auto& each : cases) {
    auto span = TimeSpan::TryParse(each.text);
    ASSERT_TRUE(span) << each.text;
    EXPECT_EQ(span->TotalSeconds(), each.seconds);
    EXPECT_EQ(span->ToText(), each.written);
  }
  for (std::string text : {"", "24:00", "1:60", "1:2:3:4:5", "x", "1:", "99999999"})
    EXPECT_FALSE(TimeSpan::TryParse(text)) << text;
  EXPECT_EQ(TimeSpan::FromSeconds(93784.5).Days(), 1);
  EXPECT_EQ(TimeSpan::FromSeconds(93784.5).Hours(), 2);
  // The parts carry the sign of the span, so half a second is -500 here and not 500 borrowed from
  // the next second.
  EXPECT_EQ(TimeSpan::FromSeconds(-93784.5).Milliseconds(), -500);
}

TEST(DateTimeZones, TheOffsetIsWritten) {
  App app({.virtualTime = true});
  SetDeviceZone(TimeSpan(9, 0, 0));
  EXPECT_EQ(DateTime::Now().ToText("zzz|zz|z"), "+09:00|+09|+9");
  EXPECT_EQ(DateTime::UtcNow().ToText("zzz"), "+00:00");
  SetDeviceZone(-TimeSpan(3, 30, 0));
  EXPECT_EQ(DateTime::Now().ToText("zzz"), "-03:30");
}

TEST(DateTimeZones, ADayWhoseNightChangesTheClocksIsShorterOrLonger) {
  // Takes the rules from TZ, as a fixed offset can't change within a year. They switch on the
  // second Sunday of March and the first of November, which are 8 March and 1 November 2026. The
  // destructor leaves UTC behind for later tests, and tzset makes the C library read the variable
  // again.
  struct InLosAngeles {
    InLosAngeles() { Set("PST8PDT,M3.2.0,M11.1.0"); }
    ~InLosAngeles() { Set("UTC0"); }
    static void Set(const char* zone) {
      setenv("TZ", zone, 1);
      tzset();
    }
  } zone;
  EXPECT_EQ(DateTime(2026, 3, 9) - DateTime(2026, 3, 8), TimeSpan(23, 0, 0));
  EXPECT_EQ(DateTime(2026, 11, 2) - DateTime(2026, 11, 1), TimeSpan(25, 0, 0));
}

}  // namespace
}  // namespace engine
