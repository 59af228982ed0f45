#pragma once
// The server's clock, which every countdown follows, and texts for times and durations. Seconds are
// whole; Unix times count from 1970, UTC. Texts use the localized unit words.

namespace client::Utils::Time {

inline constexpr int64_t SECOND_PER_MINUTE = 60;
inline constexpr int64_t SECOND_PER_HOUR = 3600;
inline constexpr int64_t SECOND_PER_DAY = 86400;

// Parts of a time; combined with |.
enum TIMEFORMAT {
  TIME_MONTH = 1,
  TIME_DAY = 2,
  TIME_HOUR = 4,
  TIME_MIN = 8,
  TIME_SEC = 16,
  TIME_YEAR = 32
};

// --- clocks
void SetServerTime(int64_t timestamp);  // on each answer to the lobby's keep-alive
int64_t GetNowTimeFromServer();         // what the server said last, and the real time since
engine::DateTime GetNowDateTimeFromServer();
int64_t GetAdjustedTimestampBySec();  // the server's time by the device's clock
int64_t GetTodaySecTime();            // the device's clock
int64_t CurrentTime();                // the same
int64_t GetRemainTimeByServerTime(int64_t time);
int64_t GetRemainTime(int64_t time);   // by the device's clock
int64_t CalcRemainTime(int64_t time);  // the same

engine::DateTime ZeroDateTime();
engine::DateTime ConvertTime(int64_t time);                // local
engine::DateTime UnixTimeStampToDateTime(double seconds);  // local, with its fraction
// What the operator's own clock shows: its days and hours count for players in every zone. Only for
// comparison with others of the kind.
engine::DateTime ToServerClock(const engine::DateTime& moment);
engine::DateTime ToServerClock(int64_t time);
engine::DateTime GetNowOnServerClock();
// Reads a date that the operator has written, and turns it into local time. Without a zone the text
// is by the operator's clock. The form is one of DateTime::TryParse; without it any usual one fits.
std::optional<engine::DateTime> TryReadServerDate(std::string_view text,
                                                  std::string_view form = {});
// The same; the earliest date if it is unreadable.
engine::DateTime ReadServerDate(std::string_view text, std::string_view form = {});
// Parses a span such as "1.02:30:00". Throws if the text is malformed.
int64_t GetDateStringToLong(std::string_view text);
int64_t CheckDay(int64_t seconds);  // whole days, 0 for less than none

// --- durations, in words
std::string SetTime(int64_t seconds);                  // in its largest unit: "2h"
std::string SetTimeByDay(int64_t seconds);             // "3d"; empty below a day
std::string SetTimeByHour(int64_t seconds);            // "50h"; empty below none
std::string SetTimeByHourAndMinutes(int64_t seconds);  // "2h 5min"; empty below none
std::string SetTimeByMinute(int64_t seconds);          // within the hour, at least "1min"
std::string MinutesText(int64_t seconds);              // all, rounded up: "90min", at least "1min"
std::string SetTimeBySecond(int64_t seconds);          // within the minute, at least "1s"
std::string SetTimeByMinuteAndSeconds(int64_t seconds);  // "09:05"
std::string GetRemainTimeToString(int64_t seconds);      // "2d  01:09:05"
// The asked units that are not zero: "1d 2h 5s". The flags are TIME_...
std::string SetTimeForRoulette(int64_t value, int flags, bool showZero);
std::string SetTimeInColon(int64_t value, int flags);        // "01:09:05"
std::string GetRemainTimeInColon(int64_t value, int flags);  // days alone, "2d", else "01:09:05"
std::string GetDateStringSimple(int64_t value);              // what remains: "Time left: 2h 5s"
std::string GetTimeStringSimple(int64_t seconds);            // the largest unit that fits: "2mo"
std::string GetTimeInfoFromNow(int64_t time);                // by the server's clock: "5min ago"

// --- moments
std::string GetTimeStringSimple(const engine::DateTime& time, int flags);
std::string PrintDateFromSec(int64_t time, int flags);  // 12-24 09:30:05
std::string PrintDateFromSecStand(int64_t time, int flags, std::string_view seperator);
std::string GetTimeStringBy6Digits(int time, bool b24H);  // from HHMMSS as a number
std::string UnixTimeStampToDateString(double seconds);

}  // namespace client::Utils::Time
