#pragma once
// Dates and spans of time, to a ten-millionth of a second.
#include <compare>
#include <concepts>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

struct Culture;
const Culture& CurrentCulture();    // for numbers and dates shown to players
const Culture& InvariantCulture();  // for texts that programs exchange

class TimeSpan {
 public:
  static constexpr int64_t kTicksPerSecond = 10'000'000;

  constexpr TimeSpan() = default;
  constexpr explicit TimeSpan(int64_t ticks) : ticks_(ticks) {}
  constexpr TimeSpan(int hours, int minutes, int seconds) : TimeSpan(0, hours, minutes, seconds) {}
  constexpr TimeSpan(int days, int hours, int minutes, int seconds)
      : ticks_((((days * int64_t{24} + hours) * 60 + minutes) * 60 + seconds) * kTicksPerSecond) {}
  static TimeSpan FromDays(double days) { return FromSeconds(days * 86400); }
  static TimeSpan FromHours(double hours) { return FromSeconds(hours * 3600); }
  static TimeSpan FromMinutes(double minutes) { return FromSeconds(minutes * 60); }
  static TimeSpan FromSeconds(double seconds);  // saturates on overflow

  // The parts of 1.02:03:04.005; all negative for a negative span.
  constexpr int Days() const { return static_cast<int>(ticks_ / (86400 * kTicksPerSecond)); }
  constexpr int Hours() const { return static_cast<int>(ticks_ / (3600 * kTicksPerSecond) % 24); }
  constexpr int Minutes() const { return static_cast<int>(ticks_ / (60 * kTicksPerSecond) % 60); }
  constexpr int Seconds() const { return static_cast<int>(ticks_ / kTicksPerSecond % 60); }
  constexpr int Milliseconds() const { return static_cast<int>(ticks_ / 10'000 % 1000); }
  // The whole span in one unit.
  constexpr double TotalDays() const { return TotalSeconds() / 86400; }
  constexpr double TotalHours() const { return TotalSeconds() / 3600; }
  constexpr double TotalSeconds() const { return static_cast<double>(ticks_) / kTicksPerSecond; }
  constexpr int64_t Ticks() const { return ticks_; }

  constexpr TimeSpan operator-() const { return TimeSpan(-ticks_); }
  constexpr TimeSpan operator+(TimeSpan other) const { return TimeSpan(ticks_ + other.ticks_); }
  constexpr TimeSpan operator-(TimeSpan other) const { return TimeSpan(ticks_ - other.ticks_); }
  constexpr auto operator<=>(const TimeSpan&) const = default;

  // [-][days.]hours:minutes[:seconds[.fraction]] or whole days.
  static std::optional<TimeSpan> TryParse(std::string_view text);
  std::string ToText() const;  // "1.02:03:04"

 private:
  int64_t ticks_ = 0;
};

enum class DateTimeKind : uint8_t { Local, Utc };
enum class DayOfWeek : uint8_t { Sunday, Monday, Tuesday, Wednesday, Thursday, Friday, Saturday };

// A moment from year 1 to 9999, in local time or UTC. Comparisons are by the instant, whichever
// kind each side has. Arithmetic saturates at the ends of the range.
class DateTime {
 public:
  constexpr DateTime() = default;  // the earliest moment
  constexpr DateTime(int64_t ticks, DateTimeKind kind) : ticks_(ticks), kind_(kind) {}
  // Throws std::out_of_range for an invalid date or time.
  DateTime(int year, int month, int day, int hour = 0, int minute = 0, int second = 0,
           DateTimeKind kind = DateTimeKind::Local);
  static constexpr DateTime Min() { return {}; }
  static constexpr DateTime Max() { return {kMaxTicks, DateTimeKind::Local}; }
  static DateTime Now();  // local
  static DateTime UtcNow();
  static DateTime Today() { return Now().Date(); }
  static DateTime FromUnixSeconds(double seconds);  // UTC
  static DateTime FromUnixSeconds(std::integral auto seconds) { return FromUnix(seconds); }

  int64_t ToUnixSeconds() const;  // whole ones
  DateTime ToLocal() const;
  DateTime ToUtc() const;
  DateTime ToOffset(TimeSpan fromUtc) const;  // that zone's wall-clock time

  int Year() const { return GetDate().year; }
  int Month() const { return GetDate().month; }
  int Day() const { return GetDate().day; }
  int Hour() const { return TimeOfDay().Hours(); }
  int Minute() const { return TimeOfDay().Minutes(); }
  int Second() const { return TimeOfDay().Seconds(); }
  int Millisecond() const { return TimeOfDay().Milliseconds(); }
  engine::DayOfWeek DayOfWeek() const;
  int DayOfYear() const;
  DateTime Date() const { return {ticks_ - ticks_ % kTicksPerDay, kind_}; }  // its midnight
  TimeSpan TimeOfDay() const { return TimeSpan(ticks_ % kTicksPerDay); }
  DateTimeKind Kind() const { return kind_; }
  int64_t Ticks() const { return ticks_; }

  DateTime operator+(TimeSpan span) const;
  DateTime operator-(TimeSpan span) const { return *this + -span; }
  DateTime AddSeconds(double seconds) const { return *this + TimeSpan::FromSeconds(seconds); }
  DateTime AddMinutes(double minutes) const { return *this + TimeSpan::FromMinutes(minutes); }
  DateTime AddHours(double hours) const { return *this + TimeSpan::FromHours(hours); }
  DateTime AddDays(double days) const { return *this + TimeSpan::FromDays(days); }
  DateTime AddMonths(int months) const;  // clamps the day to the month's length
  DateTime AddYears(int years) const { return AddMonths(years * 12); }
  TimeSpan operator-(const DateTime& other) const;
  std::strong_ordering operator<=>(const DateTime& other) const;
  bool operator==(const DateTime& other) const { return (*this <=> other) == 0; }

  // Dates as servers and people write them. Without a zone it is local; with one it is turned into
  // local time. Callers that want the earliest moment for an unreadable text:
  // .value_or(DateTime()).
  static std::optional<DateTime> TryParse(std::string_view text,
                                          const Culture& culture = InvariantCulture());
  // Exactly as the form says: "yyyy/MM/dd_HH:mm".
  static std::optional<DateTime> TryParse(std::string_view text, std::string_view form,
                                          const Culture& culture = InvariantCulture());
  // Forms are those of Format; "G" is the date and the time of day.
  std::string ToText(std::string_view form = "G", const Culture& culture = CurrentCulture()) const;

 private:
  static constexpr int64_t kTicksPerDay = 86400 * TimeSpan::kTicksPerSecond;
  static constexpr int64_t kMaxTicks = 3'155'378'976'000'000'000 - 1;
  struct Calendar {
    int year, month, day;
  };
  Calendar GetDate() const;
  static DateTime FromUnix(int64_t seconds);

  int64_t ticks_ = 0;  // since the first midnight of year 1
  DateTimeKind kind_ = DateTimeKind::Local;
};

// A fixed zone for the device in this run, in place of the system's.
void SetDeviceZone(TimeSpan fromUtc);

}  // namespace engine
