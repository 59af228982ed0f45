// How slot screens write amounts, and count them up.
#include <gmock/gmock.h>

#include "engine/ui/text.h"
#include "slots/framework/foundation/extensions.h"
#include "slots/framework/foundation/number_counter.h"
#include "slots/framework/ui/set_number.h"
#include "test_app.h"

namespace slots {
namespace {

// Digits are cut off, not rounded: 1999 with a minLength of 2 is "1.9K". minLength is filled up
// with decimals, so 1200 with 3 becomes "1.20K", and ignorZeroDecimalPoint drops the zeros at the
// end again. T is the last unit, so larger values grow in front of it. A startingValue leaves the
// number just below it whole.
TEST(SlotNumbers, AreShortenedByTheirOption) {
  struct Case {
    int64_t value;
    KMBOption option;
    const char* text;
  } cases[] = {
      {999, {}, "999"},
      {1000, {}, "1K"},
      {123456, {}, "123K"},
      {1234567, {}, "1M"},
      {999999999999, {}, "999B"},
      {12345678901234567, {}, "12,345T"},
      {1999, {.minLength = 2}, "1.9K"},
      {1200, {.minLength = 3}, "1.20K"},
      {1200, {.minLength = 3, .ignorZeroDecimalPoint = true}, "1.2K"},
      {1000, {.minLength = 3, .ignorZeroDecimalPoint = true}, "1K"},
      {5, {.minLength = 3}, "5.00"},
      {5, {.minLength = 3, .ignorZeroDecimalPoint = true}, "5"},
      {9999, {.kiloStartingPoint = 1, .minLength = 3}, "9,999"},
      {12345, {.kiloStartingPoint = 1, .minLength = 3}, "12.3K"},
      {1234, {.kiloStartingPoint = 1, .minLength = 6}, "1,234.0"},
      {1234, {.space = true}, "1 K"},
      {1234567, {.forceKMBUnitIndex = 0}, "1,234K"},
      {5, {.forceKMBUnitIndex = 0}, "0.005K"},
      {123, {.forceKMBUnitIndex = 0}, "0.1K"},
      {1234567, {.forceKMBUnitIndex = 7}, "0.000001T"},
      {1234, {.forceKMBUnitIndex = -1}, "1,234"},
      {12345678901234,
       {.kiloStartingPoint = 9, .startingValue = 10000000000000},
       "12,345,678,901K"},
      {9999999999999, {.startingValue = 10000000000000}, "9,999,999,999,999"},
  };
  for (const Case& each : cases) EXPECT_EQ(StringUtils::ToKMB(each.value, each.option), each.text);

  KMBOption option{.forceKMBUnitIndex = -1};
  // 12345 has five digits and leaves the option alone; 123456 has the six asked for, and forces K,
  // which is index 0.
  StringUtils::SetForceUnitKMB(option, 12345, 6, -1);
  EXPECT_EQ(option.forceKMBUnitIndex, -1);
  StringUtils::SetForceUnitKMB(option, 123456, 6, -1);
  EXPECT_EQ(option.forceKMBUnitIndex, 0);
  EXPECT_EQ(StringUtils::ToCommaWithSign(0), "+0");
  EXPECT_EQ(StringUtils::ToCommaWithSign(-1234), "-1,234");
  EXPECT_EQ(StringUtils::InsertSpaceBeforeUppercase("FreeSpin Bonus"), "Free Spin Bonus");
}

TEST(SlotNumbers, TellHowLongSomethingLasts) {
  TestApp app;
  using E = LudraExtensions;
  // 90061 seconds are 1 day, 1 hour, 1 minute and 1 second. ToSummeryDHM passes over units that
  // are zero, so 86460 gives "1d 1m", and it has no seconds, so 59 gives an empty text.
  // ToSummaryDHMS turns from days to a clock between 172800, two full days, and one second less.
  std::pair<std::string, const char*> cases[] = {
      {E::ToHMS(90061), "25h 1m 1s"},
      {E::ToHMS(60), "1m 0s"},
      {E::ToHMS(-5), ""},
      {E::ToSummeryDHM(90061, 2), "1d 1h"},
      {E::ToSummeryDHM(86460, 2), "1d 1m"},
      {E::ToSummeryDHM(59, 2), ""},
      {E::ToNDaysLeft(3 * 86400 + 5), "3DAYS LEFT"},
      {E::ToNDaysLeft(18189), "05:03:09"},
      {E::ToNDaysLeft(-1), "00:00:00"},
      {E::ToSummaryDHMS(172800), "2d"},
      {E::ToSummaryDHMS(172799), "47:59:59"},
      {E::ToSummaryDHMS(0, "Over"), "Over"},
      {E::ToSummaryDHMS(0), "00:00:00"},
      {E::ToBoosterRewardHM(150), "2h"},
      {E::ToBoosterRewardHM(119), "119min"},
  };
  for (const auto& [text, expected] : cases) EXPECT_EQ(text, expected);
}

TEST(SlotNumbers, ACountGoesOnFromWhatIsShown) {
  TestApp app;
  auto text = SceneObject::Create("text")->AddComponent<Text>();
  // Counts up to 1000 within one second, so about 500 shows after half of it. GetNumber finds the
  // number in spite of the prefix.
  SetNumber(text, 1000, {.prefix = "+ "}, 1);
  app.Run(0.5);
  int64_t shown = GetNumber(text);
  EXPECT_NEAR(static_cast<double>(shown), 500, 40);

  SetNumber(text, 100, {}, 1);  // takes the place of the first
  app.Step();
  // One frame later the text is still near the 500 it showed: the new count starts there, neither
  // at 0 nor at the 1000 the first one was heading for.
  EXPECT_NEAR(static_cast<double>(GetNumber(text)), static_cast<double>(shown), 40);
  app.Run(1.1);
  EXPECT_EQ(text->text, "100");

  // The text already shows 100, so it isn't written again and the new prefix does not appear. With
  // a duration of 0, as below, it is written at once.
  SetNumber(text, 100, {.prefix = "x"}, 1);  // there is nothing to count
  app.Step();
  EXPECT_EQ(text->text, "100");
  SetNumber(text, 1234, {.prefix = "x"}, 0);
  EXPECT_EQ(text->text, "x1,234");

  SetNumber(text, 5000, {}, 1);
  // The count outlives its text here, and must end quietly. A destroyed text reads as 0.
  text->object->DestroyNow();
  app.Run(2);
  EXPECT_EQ(GetNumber(text), 0);
}

TEST(SlotNumbers, CountsOfOneIdTakeTurns) {
  TestApp app;
  std::string told;
  // Notes a value only when it is the end value, and the name when the completion call comes.
  auto run = [&](const char* name, int64_t end, float duration) {
    NumberCounter::Instance().Run(
        "a", 0, end, duration, EasingFunction::Ease::Linear,
        [&told, end](int64_t value) {
          if (value == end) told += std::to_string(value) + " ";
        },
        [&told, name] { told += std::string(name) + " "; });
  };
  run("at once", 7, 0);
  // The next run of the same id takes its place, so neither its end value 8 nor its name is ever
  // told.
  run("replaced", 8, 1);
  run("killed", 9, 1);
  // With true, Kill jumps to the end value and makes the completion call: "9 killed".
  NumberCounter::Instance().Kill("a", true);
  run("counted", 10, 0.5);
  app.Run(1);
  NumberCounter::Instance().Kill("a", true);  // it has ended
  // A run that counts over frames tells its end value twice, hence "10 10". The one without a
  // duration tells it once, inside Run.
  EXPECT_EQ(told, "7 at once 9 killed 10 10 counted ");
}

}  // namespace
}  // namespace slots
