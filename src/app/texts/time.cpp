/*
 * Keeps count of the server's time and turns times and durations into text. SetServerTime stores
 * the reported time with the moment of its arrival, and GetNowTimeFromServer counts on from there;
 * before the first report it counts from 0. Most texts are built by With, which joins a number and
 * its unit word. SetTimeInColon and SetTimeForRoulette take a duration apart by flags, from the
 * largest unit down, while the functions for moments read the fields of a DateTime.
 */
#include "app/texts/time.h"

#include "app/texts/localize.h"
#include "engine/content/localization.h"
#include "engine/text/datetime.h"
#include "platform_sdk/core/locale.h"

namespace client::Utils::Time {

namespace {

constexpr std::string_view kYear = "TEXT_TIMEUTIL_YEAR";
constexpr std::string_view kDateMonth = "TEXT_TIMEUTIL_MON";
constexpr std::string_view kMonths = "TEXT_TIMEUTIL_MONTH";  // of a duration
constexpr std::string_view kDay = "TEXT_TIMEUTIL_DAY";
constexpr std::string_view kHour = "TEXT_TIMEUTIL_HOUR";
constexpr std::string_view kClockHour = "TEXT_TIMEUTIL_HOUR1";  // of a time of day
constexpr std::string_view kMinute = "TEXT_TIMEUTIL_MIN";
constexpr std::string_view kSecond = "TEXT_TIMEUTIL_SEC";

struct ServerClock {
  int64_t time = 0;     // as it was reported last
  double received = 0;  // when, on the run's clock
  // Seconds by which the device's wall clock led the server at that report; negative if it was
  // behind.
  int64_t deviceAhead = 0;
};

// A server may send any number as a time; differences of these can't overflow.
int64_t Bounded(int64_t time) { return std::clamp(time, INT64_MIN / 4, INT64_MAX / 4); }

// Number and word are joined without a space: 5 and "min" give "5min".
std::string With(int64_t number, std::string_view unit) {
  return std::to_string(number) + LocalizeWapper::GetString(unit);
}
// The units of a date can have words of their own; otherwise those of a duration serve.
std::string_view DateUnit(std::string_view own, std::string_view ofDuration) {
  // Translate is asked because its result is empty when there is no translation, while GetString
  // is documented to show the key itself.
  return Localization::Current().Translate(own).empty() ? ofDuration : own;
}
std::string_view DateYear() { return DateUnit("TEXT_TIMEUTIL_DATE_YEAR", kYear); }
std::string_view DateDay() { return DateUnit("TEXT_TIMEUTIL_DATE_DAY", kDay); }
std::string Ago(std::string duration) {
  return std::move(duration) + " " + LocalizeWapper::GetString("TEXT_TIMEUTIL_BEFORE");
}
// Expects 0 or more: 5 gives "05", and 120 stays "120".
std::string TwoDigits(int64_t number) { return (number <= 9 ? "0" : "") + std::to_string(number); }

TimeSpan ServerZone() { return vyrex::TimeZone::Current().VyrexTimeZoneInfo.baseUtcOffset; }

}  // namespace

// --- clocks -------------------------------------------------------------------------------------

void SetServerTime(int64_t timestamp) {
  timestamp = Bounded(timestamp);
  // The time has to be bounded before this subtraction.
  RunState<ServerClock>() = {timestamp, Clock::Real(), GetTodaySecTime() - timestamp};
}
int64_t GetNowTimeFromServer() {
  const ServerClock& clock = RunState<ServerClock>();
  // The cast drops the fraction: 1000 received at 5.0 and read at 7.9 gives 1002. The device's
  // wall clock plays no part here.
  return clock.time + static_cast<int64_t>(Clock::Real() - clock.received);
}
DateTime GetNowDateTimeFromServer() { return ConvertTime(GetNowTimeFromServer()); }
int64_t GetAdjustedTimestampBySec() {
  // If the device showed 1010 when the server said 1000, deviceAhead is 10, and at 1015 this gives
  // 1005. Unlike GetNowTimeFromServer it moves when the wall clock is set.
  return GetTodaySecTime() - RunState<ServerClock>().deviceAhead;
}
int64_t GetTodaySecTime() { return Clock::WallMicroseconds() / 1'000'000; }
int64_t CurrentTime() { return GetTodaySecTime(); }
// Not held at zero: a moment that passed 5 seconds ago gives -5.
int64_t GetRemainTimeByServerTime(int64_t time) { return Bounded(time) - GetNowTimeFromServer(); }
int64_t GetRemainTime(int64_t time) { return Bounded(time) - GetTodaySecTime(); }
int64_t CalcRemainTime(int64_t time) { return GetRemainTime(time); }

DateTime ZeroDateTime() { return DateTime::FromUnixSeconds(0); }
DateTime ConvertTime(int64_t time) { return DateTime::FromUnixSeconds(time).ToLocal(); }
DateTime UnixTimeStampToDateTime(double seconds) {
  return DateTime::FromUnixSeconds(seconds).ToLocal();
}

DateTime ToServerClock(const DateTime& moment) { return moment.ToOffset(ServerZone()); }
DateTime ToServerClock(int64_t time) { return ToServerClock(DateTime::FromUnixSeconds(time)); }
DateTime GetNowOnServerClock() { return ToServerClock(GetNowTimeFromServer()); }
std::optional<DateTime> TryReadServerDate(std::string_view text, std::string_view form) {
  std::optional<DateTime> date =
      form.empty() ? DateTime::TryParse(text) : DateTime::TryParse(text, form);
  // A zone follows the time of day.
  bool namesZone = text.find_first_of("Z+-", text.find(':')) != text.npos;
  // The search for a zone starts at the first colon, so hyphens within the date don't count.
  // Without a colon it starts at npos and finds nothing. A failed parse leaves here as an empty
  // optional.
  if (!date || namesZone) return date;
  // The digits are first taken as UTC and then moved by the operator's offset: 09:30 at +9 hours
  // is 00:30 UTC.
  return (DateTime(date->Ticks(), DateTimeKind::Utc) - ServerZone()).ToLocal();
}
DateTime ReadServerDate(std::string_view text, std::string_view form) {
  return TryReadServerDate(text, form).value_or(DateTime());
}

int64_t GetDateStringToLong(std::string_view text) {
  std::optional<TimeSpan> span = TimeSpan::TryParse(text);
  if (!span) throw std::invalid_argument("no span of time: " + std::string(text));
  // The division drops fractions of a second: "1.02:30:00" is 86400 + 9000, so 95400.
  return span->Ticks() / TimeSpan::kTicksPerSecond;
}
int64_t CheckDay(int64_t seconds) { return std::max<int64_t>(seconds / SECOND_PER_DAY, 0); }

// --- durations ----------------------------------------------------------------------------------

std::string SetTime(int64_t seconds) {
  // The tests go from the largest unit down and the rest is dropped: 7300 seconds give 2 hours.
  // Negative values end up as 0 seconds.
  if (seconds >= SECOND_PER_DAY) return SetTimeByDay(seconds);
  if (seconds >= SECOND_PER_HOUR) return With(seconds / SECOND_PER_HOUR, kHour);
  if (seconds >= SECOND_PER_MINUTE) return With(seconds / SECOND_PER_MINUTE, kMinute);
  return With(std::max<int64_t>(seconds, 0), kSecond);
}
std::string SetTimeByDay(int64_t seconds) {
  int64_t days = seconds / SECOND_PER_DAY;
  // More than 999 days are shown as 999.
  return days < 1 ? "" : With(std::min<int64_t>(days, 999), kDay);
}
std::string SetTimeByHour(int64_t seconds) {
  int64_t hours = seconds / SECOND_PER_HOUR;
  return hours < 0 ? "" : With(hours, kHour);
}
std::string SetTimeByHourAndMinutes(int64_t seconds) {
  std::string text = SetTimeByHour(seconds);
  int64_t minutes = seconds % SECOND_PER_HOUR / SECOND_PER_MINUTE;
  // Seconds are dropped: 7500 gives 2 hours and 5 minutes, 7210 only 2 hours.
  if (!text.empty() && minutes >= 1) text += " " + With(minutes, kMinute);
  return text;
}
std::string SetTimeByMinute(int64_t seconds) {
  // Whole hours are taken off first: 7500 leaves 300 seconds and gives 5, while 7200 leaves 0 and
  // is raised to 1.
  return With(std::max<int64_t>(seconds % SECOND_PER_HOUR / SECOND_PER_MINUTE, 1), kMinute);
}
std::string MinutesText(int64_t seconds) {
  // A minute that has begun counts in full: 61 gives 2, and 120 gives 2 as well.
  int64_t minutes = seconds / SECOND_PER_MINUTE + (seconds % SECOND_PER_MINUTE > 0 ? 1 : 0);
  return With(std::max<int64_t>(minutes, 1), kMinute);
}
std::string SetTimeBySecond(int64_t seconds) {
  return With(std::max<int64_t>(seconds % SECOND_PER_MINUTE, 1), kSecond);
}
std::string SetTimeByMinuteAndSeconds(int64_t seconds) {
  // Without an hour field SetTimeInColon would put all hours into the minutes. With them cut off,
  // 3905 gives "05:05" and not "65:05".
  return SetTimeInColon(seconds % SECOND_PER_HOUR, TIME_MIN | TIME_SEC);
}
std::string GetRemainTimeToString(int64_t seconds) {
  int64_t days = seconds / SECOND_PER_DAY;
  // The days are taken off so that the hours stay below 24: 176945 is 2 days and 4145 seconds,
  // which read "01:09:05".
  return (days >= 1 ? With(days, kDay) + "  " : "") +
         SetTimeInColon(seconds % SECOND_PER_DAY, TIME_HOUR | TIME_MIN | TIME_SEC);
}

std::string SetTimeForRoulette(int64_t value, int flags, bool showZero) {
  std::string text;
  constexpr std::tuple<int, int64_t, std::string_view> units[] = {
      {TIME_DAY, SECOND_PER_DAY, kDay},
      {TIME_HOUR, SECOND_PER_HOUR, kHour},
      {TIME_MIN, SECOND_PER_MINUTE, kMinute}};
  for (auto [flag, size, unit] : units) {
    // A unit that isn't asked for stays in the value and goes to the next smaller one: 90000
    // without days gives 25 hours.
    if (!(flags & flag)) continue;
    // Units at zero are left out: 93605 with all flags gives 1 day, 2 hours and 5 seconds. With
    // showZero a zero is written only if this unit is the sole one asked for.
    if (int64_t count = value / size; count > 0)
      text += With(count, unit) + " ";
    else if (flags == flag && showZero)
      return With(0, unit) + " ";
    else
      continue;
    value %= size;
  }
  // Seconds are added even at 0, and they take all that is left: 90 with TIME_SEC alone gives 90
  // seconds. Without them the text ends in a space.
  return flags & TIME_SEC ? text + With(value, kSecond) : text;
}

std::string SetTimeInColon(int64_t value, int flags) {
  std::string text;
  constexpr std::pair<int, int64_t> fields[] = {{TIME_DAY, SECOND_PER_DAY},
                                                {TIME_HOUR, SECOND_PER_HOUR},
                                                {TIME_MIN, SECOND_PER_MINUTE},
                                                {TIME_SEC, 1}};
  for (auto [flag, size] : fields) {
    if (!(flags & flag)) continue;
    // Seconds are kept below 60 even if no minutes were asked for, whereas the first field shown
    // otherwise takes the whole amount: 4145 gives "69:05" with minutes and seconds, but "05" with
    // seconds alone.
    if (flag == TIME_SEC) value %= SECOND_PER_MINUTE;
    text += (text.empty() ? "" : ":") + TwoDigits(value / size);
    value %= size;
  }
  return text;
}

std::string GetRemainTimeInColon(int64_t value, int flags) {
  if (value < 1) return {};
  // From one day on only the days are shown, if the caller asked for them. If not, the hours run
  // on: 90000 gives "25:00:00".
  if (flags & TIME_DAY && value >= SECOND_PER_DAY) return With(value / SECOND_PER_DAY, kDay);
  // TIME_DAY is removed so that no "00:" stands before the hours.
  return SetTimeInColon(value, flags & ~TIME_DAY);
}

std::string GetDateStringSimple(int64_t value) {
  if (value < 1) return LocalizeWapper::GetString("TEXT_TIMEUTIL_LIMIT");
  // From one day on the hours and smaller units are dropped: 90000 leaves just 1 day.
  int flags = value >= SECOND_PER_DAY ? TIME_DAY : TIME_HOUR | TIME_MIN | TIME_SEC;
  return LocalizeWapper::GetString("TEXT_TIMEUTIL_REMIND") + " : " +
         SetTimeForRoulette(value, flags, false);
}

std::string GetTimeStringSimple(int64_t seconds) {
  if (seconds < 1) return With(1, kSecond);
  constexpr std::pair<int64_t, std::string_view> units[] = {{360 * SECOND_PER_DAY, kYear},
                                                            {30 * SECOND_PER_DAY, kMonths},
                                                            {SECOND_PER_DAY, kDay},
                                                            {SECOND_PER_HOUR, kHour},
                                                            {SECOND_PER_MINUTE, kMinute}};
  // A unit is used only above its own size: 3600 gives 60 minutes, 3601 gives 1 hour. Years count
  // as 360 days and months as 30.
  for (auto [size, unit] : units)
    if (seconds > size) return With(seconds / size, unit);
  return With(seconds, kSecond);
}

std::string GetTimeInfoFromNow(int64_t time) {
  // A time that another clock has set may lie ahead.
  int64_t elapsed = std::max<int64_t>(GetNowTimeFromServer() - Bounded(time), 0);
  // Exactly one day still goes to the hours below and reads as 24 of them.
  if (elapsed > SECOND_PER_DAY)
    return Ago(elapsed < 2 * SECOND_PER_DAY ? With(1, kDay) : GetTimeStringSimple(elapsed));
  if (elapsed >= SECOND_PER_HOUR) return Ago(With(elapsed / SECOND_PER_HOUR, kHour));
  // Less than a minute gives 0 minutes; seconds are not shown.
  return Ago(With(elapsed / SECOND_PER_MINUTE, kMinute));
}

// --- moments ------------------------------------------------------------------------------------

std::string GetTimeStringSimple(const DateTime& time, int flags) {
  std::string text;
  auto add = [&](int flag, int number, std::string_view unit) {
    // Each part ends in a space, the last one too.
    if (flags & flag) text += With(number, unit) + " ";
  };
  add(TIME_YEAR, time.Year(), DateYear());
  add(TIME_MONTH, time.Month(), kDateMonth);
  add(TIME_DAY, time.Day(), DateDay());
  add(TIME_HOUR, time.Hour(), kHour);
  add(TIME_MIN, time.Minute(), kMinute);
  add(TIME_SEC, time.Second(), kSecond);
  return text;
}

std::string PrintDateFromSec(int64_t time, int flags) {
  DateTime local = ConvertTime(time);
  std::string text;
  auto add = [&](int flag, int number, const char* before) {
    // The sign before a part is written only if something precedes it, so hours and minutes alone
    // give "09:30" without a leading space.
    if (flags & flag) text += (text.empty() ? "" : before) + TwoDigits(number);
  };
  add(TIME_MONTH, local.Month(), "");
  add(TIME_DAY, local.Day(), "-");
  add(TIME_HOUR, local.Hour(), " ");
  add(TIME_MIN, local.Minute(), ":");
  add(TIME_SEC, local.Second(), ":");
  return text;
}

std::string PrintDateFromSecStand(int64_t time, int flags, std::string_view seperator) {
  DateTime local = ConvertTime(time);
  std::string text;
  auto add = [&](int flag, int number, std::string_view unit) {
    if (!(flags & flag)) return;
    // Without a separator each part gets its unit word and a space after it. With one, bare
    // numbers are joined, without the leading zeros of PrintDateFromSec: 9 and 5 with "." give
    // "9.5".
    if (seperator.empty())
      text += With(number, unit) + " ";
    else
      text.append(text.empty() ? "" : seperator).append(std::to_string(number));
  };
  add(TIME_MONTH, local.Month(), kDateMonth);
  add(TIME_DAY, local.Day(), DateDay());
  add(TIME_HOUR, local.Hour(), kClockHour);
  add(TIME_MIN, local.Minute(), kMinute);
  add(TIME_SEC, local.Second(), kSecond);
  return text;
}

std::string GetTimeStringBy6Digits(int time, bool b24H) {
  // Cuts the number into pairs of digits: 93005 gives 9, 30 and 5.
  int hour = time / 10000, minutes = time / 100 % 100, seconds = time % 100;
  std::string text;
  if (!b24H) {
    text = LocalizeWapper::GetString(time < 120000 ? "TEXT_TIMEUTIL_MORNING"
                                                   : "TEXT_TIMEUTIL_AFTERNOON");
    // Hour 12 stays 12, and 150000 becomes 3 in the afternoon. Midnight keeps its hour 0, in the
    // morning.
    if (hour >= 13) hour -= 12;
  }
  text += With(hour, kClockHour);
  // Minutes at 0 are written if seconds follow: 90005 gives 9 hours, 0 minutes and 5 seconds.
  if (minutes > 0 || seconds > 0) text += " " + With(minutes, kMinute);
  if (seconds > 0) text += " " + With(seconds, kSecond);
  return text;
}

std::string UnixTimeStampToDateString(double seconds) {
  DateTime local = UnixTimeStampToDateTime(seconds);
  // The date already ends in a space, so the time of day is added directly.
  return GetTimeStringSimple(local, TIME_YEAR | TIME_MONTH | TIME_DAY) + local.ToText("HH:mm");
}

}  // namespace client::Utils::Time
