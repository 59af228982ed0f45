/*
 * Implements spans and moments as counts of ticks, ten million to the second, and their conversion
 * to and from text. Calendar work goes through std::chrono, shifted by the days between year 1 and
 * 1970. A local moment holds wall-clock ticks, so differences, comparisons and Unix seconds go
 * through ToUtc first, with the offset from OffsetAt. ToText and the TryParse that takes a form
 * both split the form with EachToken. The parsers move a Scanner along the text and gather Parts,
 * which Make checks and joins into a moment.
 */
#include "engine/text/datetime.h"

#include "engine/text/format.h"
#include "engine/text/text.h"

namespace engine {

namespace {

constexpr int64_t kSecond = TimeSpan::kTicksPerSecond;
constexpr int64_t kDay = 86400 * kSecond;
// Days from 1 January of year 1 to 1 January 1970, which convert between this count and that of
// std::chrono.
constexpr int64_t kDaysTo1970 = 719162;

// Rounds to the nearest tick, so that 0.1 seconds is exactly 1000000. NaN and values beyond 64
// bits are sorted out before the cast, which is undefined for them.
int64_t TicksOf(double seconds) {
  double ticks = std::round(seconds * static_cast<double>(kSecond));
  if (std::isnan(ticks)) return 0;
  if (std::abs(ticks) < 0x1p63) return static_cast<int64_t>(ticks);
  return ticks < 0 ? INT64_MIN : INT64_MAX;
}

// A sum can only overflow if both numbers have the same sign, so the sign of b tells which end was
// passed.
int64_t Sum(int64_t a, int64_t b) {
  int64_t sum;
  if (!__builtin_add_overflow(a, b, &sum)) return sum;
  return b < 0 ? INT64_MIN : INT64_MAX;
}

struct DeviceZone {
  std::optional<TimeSpan> fixed;
};

// The device's offset from UTC at a UTC moment.
TimeSpan OffsetAt(int64_t utcTicks) {
  // A fixed zone is kept in the state of the running app; with no app running, the system's zone
  // applies.
  auto* zone = App::IsRunning() ? App::Current().FindState<DeviceZone>() : nullptr;
  if (zone && zone->fixed) return *zone->fixed;
  // Turns ticks since year 1 into the seconds since 1970 that localtime_r takes. Its tm_gmtoff is
  // in seconds east of UTC and includes daylight saving time.
  std::time_t seconds = utcTicks / kSecond - kDaysTo1970 * 86400;
  std::tm parts{};
  localtime_r(&seconds, &parts);
  return TimeSpan(parts.tm_gmtoff * kSecond);
}

// A cursor for parsing a text from left to right.
class Scanner {
 public:
  explicit Scanner(std::string_view text) : rest(text) {}
  std::string_view rest;

  bool Skip(char c) {
    if (!rest.starts_with(c)) return false;
    rest.remove_prefix(1);
    return true;
  }
  void SkipBlanks() {
    while (Skip(' ')) {
    }
  }
  char Peek() const { return rest.empty() ? '\0' : rest[0]; }
  // A number of so many digits.
  std::optional<int> Digits(size_t min, size_t max) {
    // The cursor moves only on success. Reading stops at max digits even if more follow: Digits(1,
    // 2) on "123" gives 12 and leaves "3".
    size_t count = 0;
    int number = 0;
    for (; count < max && count < rest.size() && rest[count] >= '0' && rest[count] <= '9'; ++count)
      number = number * 10 + (rest[count] - '0');
    if (count < min) return std::nullopt;
    rest.remove_prefix(count);
    return number;
  }
  // Digits behind a decimal point, as ticks.
  std::optional<int64_t> Fraction(size_t min, size_t max) {
    size_t before = rest.size();
    auto digits = Digits(min, std::min<size_t>(max, 7));
    if (!digits) return std::nullopt;
    int64_t ticks = *digits;
    // Scales by the digits actually read, leading zeros included: "5" becomes 5000000 ticks, "05"
    // becomes 500000.
    for (size_t count = before - rest.size(); count < 7; ++count) ticks *= 10;
    // Digits finer than a tick are read and dropped where max allows them, so that they don't stay
    // behind as unread text.
    while (max > 7 && Digits(1, 1)) {
    }
    return ticks;
  }
};

struct Parts {
  int year = 1, month = 1, day = 1, hour = 0, minute = 0, second = 0;
  int64_t fraction = 0;
  std::optional<bool> afternoon{};

  std::optional<DateTime> Make() const {
    // On a 12-hour clock 12 counts as 0: 12 AM gives 0, 12 PM gives 12 and 1 PM gives 13. An hour
    // above 12 together with AM or PM is refused.
    int h = hour;
    if (afternoon) {
      if (h > 12) return std::nullopt;
      h = h % 12 + (*afternoon ? 12 : 0);
    }
    // The constructor does the checking of dates such as 30 February; its exception becomes an
    // empty result here, since parsing reports failure that way.
    try {
      return DateTime(year, month, day, h, minute, second) + TimeSpan(fraction);
    } catch (const std::out_of_range&) {
      return std::nullopt;
    }
  }
};

// 49 becomes 2049 and 50 becomes 1950.
int FullYear(int twoDigits) { return twoDigits + (twoDigits < 50 ? 2000 : 1900); }

// Reads AM or PM in the words of any culture, since another device may have written the text.
std::optional<bool> ScanHalfDay(Scanner& text) {
  // The result has three states: true for PM, false for AM, and empty if no word fits, in which
  // case the cursor has not moved.
  for (const Culture& culture : Culture::All()) {
    for (std::string_view word : {culture.am, culture.pm}) {
      if (!text::EqualsIgnoreCase(text.rest.substr(0, word.size()), word)) continue;
      text.rest.remove_prefix(word.size());
      return word == culture.pm;
    }
  }
  return std::nullopt;
}

// The pattern that a form of one letter stands for.
std::string PatternOf(std::string_view form, const Culture& culture) {
  auto join = [](std::string_view a, std::string_view b) {
    return std::string(a).append(" ").append(b);
  };
  if (form.empty() || form == "G") return join(culture.date, culture.time);
  if (form == "g") return join(culture.date, culture.shortTime);
  if (form == "d") return std::string(culture.date);
  if (form == "T") return std::string(culture.time);
  if (form == "t") return std::string(culture.shortTime);
  if (form == "s") return "yyyy-MM-ddTHH:mm:ss";
  // Any other form is already a pattern.
  return std::string(form);
}

// Calls back for each run of one letter in a pattern, and with 0 for each other character.
template <class F>
bool EachToken(std::string_view pattern, F&& call) {
  // The callback ends the walk by returning false, which is then the result. TryParse does so at
  // the first mismatch; ToText goes through to the end.
  while (!pattern.empty()) {
    char c = pattern[0];
    // A backslash makes the next character plain text. As the last character it stands for itself.
    if (c == '\\' && pattern.size() > 1) {
      if (!call('\0', pattern.substr(1, 1))) return false;
      // Text between single quotes is passed on without them, so letters in it are not taken for
      // parts. A quote that is never closed is an ordinary character.
      pattern.remove_prefix(2);
    } else if (size_t close = c == '\'' ? pattern.find(c, 1) : pattern.npos;
               close != pattern.npos) {
      if (!call('\0', pattern.substr(1, close - 1))) return false;
      pattern.remove_prefix(close + 1);
    } else {
      size_t count = std::min(pattern.find_first_not_of(c), pattern.size());
      // Month and day are numbers of one or two letters only; a longer run of M or d is passed on
      // as plain text.
      bool isPart = std::string_view("yHhmsftz").find(c) != pattern.npos ||
                    ((c == 'M' || c == 'd') && count <= 2);
      if (!call(isPart ? c : '\0', pattern.substr(0, count))) return false;
      pattern.remove_prefix(count);
    }
  }
  return true;
}

}  // namespace

// --- spans

TimeSpan TimeSpan::FromSeconds(double seconds) { return TimeSpan(TicksOf(seconds)); }

std::optional<TimeSpan> TimeSpan::TryParse(std::string_view text) {
  Scanner in(text::Trim(text));
  bool negative = in.Skip('-');
  auto first = in.Digits(1, 8);
  if (!first) return std::nullopt;
  int64_t days = 0, seconds = 0, fraction = 0;
  // The first number is days if nothing or a point follows it, else hours: "7" is seven days,
  // "7:30" is seven and a half hours, and "1.02:03" is a day, two hours and three minutes.
  if (in.rest.empty()) {
    days = *first;
  } else {
    auto hours = first;
    if (in.Skip('.')) {
      days = *first;
      hours = in.Digits(1, 2);
    }
    if (!hours || *hours > 23 || !in.Skip(':')) return std::nullopt;
    auto minutes = in.Digits(1, 2);
    if (!minutes || *minutes > 59) return std::nullopt;
    seconds = *hours * 3600 + *minutes * 60;
    if (in.Skip(':')) {
      auto more = in.Digits(1, 2);
      if (!more || *more > 59) return std::nullopt;
      seconds += *more;
      if (in.Skip('.')) {
        auto part = in.Fraction(1, 7);
        if (!part) return std::nullopt;
        fraction = *part;
      }
    }
    if (!in.rest.empty()) return std::nullopt;
  }
  // Leaves a whole day of room below the limit, so that adding the time of day cannot overflow.
  if (days > INT64_MAX / kDay - 1) return std::nullopt;
  int64_t ticks = days * kDay + seconds * kSecond + fraction;
  return TimeSpan(negative ? -ticks : ticks);
}

std::string TimeSpan::ToText() const {
  char buffer[48];
  int fraction = static_cast<int>(std::abs(ticks_ % kSecond));
  // The sign is written once, in front, and the parts without theirs, since all of them are
  // negative in a negative span. Minus one and a half seconds gives "-00:00:01.5000000".
  int length = std::snprintf(buffer, sizeof buffer, "%s", ticks_ < 0 ? "-" : "");
  auto add = [&](const char* form, auto... values) {
    length += std::snprintf(buffer + length, sizeof buffer - static_cast<size_t>(length), form,
                            values...);
  };
  if (Days()) add("%d.", std::abs(Days()));
  add("%02d:%02d:%02d", std::abs(Hours()), std::abs(Minutes()), std::abs(Seconds()));
  if (fraction) add(".%07d", fraction);
  return buffer;
}

// --- moments

DateTime::DateTime(int year, int month, int day, int hour, int minute, int second,
                   DateTimeKind kind)
    : kind_(kind) {
  std::chrono::year_month_day date(std::chrono::year(year),
                                   std::chrono::month(static_cast<unsigned>(month)),
                                   std::chrono::day(static_cast<unsigned>(day)));
  auto in = [](int value, int end) { return value >= 0 && value < end; };
  // The ranges are tested besides date.ok() because std::chrono need not preserve a month or day
  // too large for its small types. date.ok() in turn refuses a zero month or day, and days the
  // month doesn't have.
  if (year < 1 || year > 9999 || !in(month, 13) || !in(day, 32) || !date.ok() || !in(hour, 24) ||
      !in(minute, 60) || !in(second, 60))
    throw std::out_of_range("no such date or time of day");
  int64_t days = std::chrono::sys_days(date).time_since_epoch().count() + kDaysTo1970;
  ticks_ = days * kDay + TimeSpan(hour, minute, second).Ticks();
}

DateTime DateTime::UtcNow() { return FromUnix(0) + TimeSpan(Clock::WallMicroseconds() * 10); }
DateTime DateTime::Now() { return UtcNow().ToLocal(); }

DateTime DateTime::FromUnix(int64_t seconds) {
  // Clamped before the multiplication, which could overflow otherwise; the addition then saturates
  // at the ends of the calendar.
  return DateTime(kDaysTo1970 * kDay, DateTimeKind::Utc) +
         TimeSpan(std::clamp(seconds, -kMaxTicks / kSecond, kMaxTicks / kSecond) * kSecond);
}
DateTime DateTime::FromUnixSeconds(double seconds) {
  return FromUnix(0) + TimeSpan::FromSeconds(seconds);
}
// Ticks are never negative after ToUtc, so the division rounds down before 1970 too: half a second
// before it gives -1.
int64_t DateTime::ToUnixSeconds() const { return ToUtc().ticks_ / kSecond - kDaysTo1970 * 86400; }

DateTime DateTime::ToLocal() const {
  if (kind_ == DateTimeKind::Local) return *this;
  // Shifts the ticks to what the device's clock shows. A moment that is already local is returned
  // as it is, so converting twice does no harm.
  return DateTime(ticks_, DateTimeKind::Local) + OffsetAt(ticks_);
}
DateTime DateTime::ToUtc() const {
  if (kind_ == DateTimeKind::Utc) return *this;
  // The offset depends on the UTC moment, which is at first known only approximately.
  TimeSpan offset = OffsetAt(ticks_ - OffsetAt(ticks_).Ticks());
  // The inner call took the local ticks as if they were UTC, and the outer one asked again at the
  // corrected moment. With an offset of +9 hours, local noon is looked up at 12:00, then at 03:00,
  // and the result is 03:00 UTC.
  return DateTime(ticks_, DateTimeKind::Utc) - offset;
}
// The result is still marked as UTC although its ticks are shifted, so use it to read the parts
// and not to compare instants.
DateTime DateTime::ToOffset(TimeSpan fromUtc) const { return ToUtc() + fromUtc; }

DateTime::Calendar DateTime::GetDate() const {
  std::chrono::year_month_day date{
      std::chrono::sys_days(std::chrono::days(ticks_ / kDay - kDaysTo1970))};
  return {static_cast<int>(date.year()), static_cast<int>(static_cast<unsigned>(date.month())),
          static_cast<int>(static_cast<unsigned>(date.day()))};
}

engine::DayOfWeek DateTime::DayOfWeek() const {
  // Day 0 was a Monday, hence the 1. For 1 January 1970 it is 719163 % 7 = 4, a Thursday.
  return static_cast<engine::DayOfWeek>((ticks_ / kDay + 1) % 7);
}
int DateTime::DayOfYear() const {
  // Subtracts ticks, not moments: the operator for moments goes through UTC, where a change to
  // daylight saving time would take an hour off and could lose a day.
  return 1 + static_cast<int>((ticks_ - DateTime(Year(), 1, 1).ticks_) / kDay);
}

DateTime DateTime::operator+(TimeSpan span) const {
  // Adds to the wall-clock ticks of a local moment, so a day later shows the same time of day even
  // if the clocks change in between.
  return {std::clamp<int64_t>(Sum(ticks_, span.Ticks()), 0, kMaxTicks), kind_};
}

DateTime DateTime::AddMonths(int months) const {
  Calendar date = GetDate();
  // Counts months from year 0, so that adding carries into the year by itself: January 2024 is
  // 24288, and one month more gives 24289, which is year 2024, month 2. The limits below are
  // January of year 1 and of year 10000.
  int64_t month = date.year * int64_t{12} + date.month - 1 + months;
  if (month < 12) return {0, kind_};
  if (month >= 120000) return {kMaxTicks, kind_};
  std::chrono::year year(static_cast<int>(month / 12));
  std::chrono::month inYear(static_cast<unsigned>(month % 12 + 1));
  // 31 January 2024 plus one month becomes 29 February.
  auto last = static_cast<unsigned>((year / inYear / std::chrono::last).day());
  DateTime first(static_cast<int>(year), static_cast<int>(month % 12 + 1),
                 std::min(date.day, static_cast<int>(last)));
  // Takes only the date from first, which is always local; the time of day and the kind are those
  // of this moment.
  return {first.ticks_ + ticks_ % kDay, kind_};
}

TimeSpan DateTime::operator-(const DateTime& other) const {
  // Also between two local times, as the clocks may have been changed in the meantime.
  return TimeSpan(ToUtc().ticks_ - other.ToUtc().ticks_);
}
std::strong_ordering DateTime::operator<=>(const DateTime& other) const {
  return (*this - other).Ticks() <=> 0;
}

// Local moments made earlier keep their ticks, but from now on they are converted with the new
// offset.
void SetDeviceZone(TimeSpan fromUtc) { RunState<DeviceZone>().fixed = fromUtc; }

// --- texts

std::string DateTime::ToText(std::string_view form, const Culture& culture) const {
  std::string out;
  auto add = [&out](int number, size_t digits) {
    std::string text = std::to_string(number);
    // Pads with zeros only; a number with more digits than asked for is written in full.
    if (text.size() < digits) out.append(digits - text.size(), '0');
    out += text;
  };
  Calendar date = GetDate();
  EachToken(PatternOf(form, culture), [&](char part, std::string_view token) {
    size_t digits = std::min<size_t>(token.size(), 2);
    switch (part) {
      case 'y':
        // For 2007, "yy" gives "07" and "yyyy" gives "2007".
        token.size() <= 2 ? add(date.year % 100, digits) : add(date.year, token.size());
        break;
      case 'M': add(date.month, digits); break;
      case 'd': add(date.day, digits); break;
      case 'H': add(Hour(), digits); break;
      // Hours 0 and 12 both give 12, and 13 gives 1.
      case 'h': add((Hour() + 11) % 12 + 1, digits); break;
      case 'm': add(Minute(), digits); break;
      case 's': add(Second(), digits); break;
      case 'f': {
        // The added second keeps the leading zeros: 5 milliseconds are 50000 ticks, "10050000"
        // with it and "0050000" without its first digit, so "fff" gives "005". Further digits are
        // cut, not rounded.
        std::string fraction = std::to_string(kSecond + ticks_ % kSecond).substr(1);
        out += fraction.substr(0, token.size());
        break;
      }
      case 'z': {  // "+9", "+09", "+09:00"
        // The offset is how far this moment's own ticks are ahead of UTC; a UTC moment gives zero,
        // with a plus sign.
        TimeSpan ahead(ticks_ - ToUtc().ticks_);
        out += ahead < TimeSpan() ? '-' : '+';
        add(std::abs(ahead.Hours()), digits);
        if (token.size() > 2) out += ':', add(std::abs(ahead.Minutes()), 2);
        break;
      }
      case 't': out += Hour() < 12 ? culture.am : culture.pm; break;
      default: out += token;
    }
    return true;
  });
  return out;
}

std::optional<DateTime> DateTime::TryParse(std::string_view text, std::string_view form,
                                           const Culture& culture) {
  Scanner in(text);
  // Parts that the form doesn't name keep their defaults, so "HH:mm" gives a time on 1 January of
  // year 1.
  Parts parts;
  bool fits = EachToken(PatternOf(form, culture), [&](char part, std::string_view token) {
    // The letters set the least number of digits, up to two: "H" reads "7" or "17", but "HH" needs
    // both digits.
    size_t digits = std::min<size_t>(token.size(), 2);
    auto read = [&](int& to, size_t min, size_t max) {
      auto number = in.Digits(min, max);
      if (number) to = *number;
      return number.has_value();
    };
    switch (part) {
      case 'y':
        if (token.size() > 2) return read(parts.year, token.size(), token.size());
        if (!read(parts.year, digits, 2)) return false;
        parts.year = FullYear(parts.year);
        return true;
      case 'M': return read(parts.month, digits, 2);
      case 'd': return read(parts.day, digits, 2);
      case 'H':
      case 'h': return read(parts.hour, digits, 2);
      case 'm': return read(parts.minute, digits, 2);
      case 's': return read(parts.second, digits, 2);
      case 'f': {
        auto ticks = in.Fraction(token.size(), token.size());
        if (ticks) parts.fraction = *ticks;
        return ticks.has_value();
      }
      case 't': parts.afternoon = ScanHalfDay(in); return parts.afternoon.has_value();
      default:
        if (!in.rest.starts_with(token)) return false;
        in.rest.remove_prefix(token.size());
        return true;
    }
  });
  // Text left over after the form is a mismatch too.
  return fits && in.rest.empty() ? parts.Make() : std::nullopt;
}

std::optional<DateTime> DateTime::TryParse(std::string_view text, const Culture& culture) {
  Scanner in(text::Trim(text));
  Parts parts;

  // Three numbers with the same separator: the year first if it has four digits, else in the
  // culture's order.
  size_t before = in.rest.size();
  auto first = in.Digits(1, 4);
  // Judged by the digits read, not by the value, so "0024" counts as a year of four digits.
  bool yearFirst = before - in.rest.size() == 4;
  char separator = in.Peek();
  if (!first || (separator != '-' && separator != '/' && separator != '.')) return std::nullopt;
  in.Skip(separator);
  auto second = in.Digits(1, 2);
  if (!second || !in.Skip(separator)) return std::nullopt;
  before = in.rest.size();
  auto third = in.Digits(1, yearFirst ? 2 : 4);
  if (!third) return std::nullopt;
  if (yearFirst) {
    parts.year = *first;
    parts.month = *second;
    parts.day = *third;
  } else {
    // "24" is taken as 2024, but "0024" as the year 24.
    parts.year = before - in.rest.size() <= 2 ? FullYear(*third) : *third;
    // "3/5/2024" is 3 May if the culture's date pattern starts with the day, else 5 March.
    bool dayFirst = culture.date.starts_with('d');
    parts.month = dayFirst ? *second : *first;
    parts.day = dayFirst ? *first : *second;
  }
  if (in.rest.empty()) return parts.Make();

  // A blank is only looked at here, because SkipBlanks takes it along with any others.
  if (!in.Skip('T') && in.Peek() != ' ') return std::nullopt;
  in.SkipBlanks();
  // Some cultures put the AM or PM word before the time and others after it, so it is looked for
  // here and, if not found, again behind the time.
  parts.afternoon = ScanHalfDay(in);
  in.SkipBlanks();
  auto hour = in.Digits(1, 2);
  if (!hour || !in.Skip(':')) return std::nullopt;
  auto minute = in.Digits(1, 2);
  if (!minute) return std::nullopt;
  parts.hour = *hour;
  parts.minute = *minute;
  if (in.Skip(':')) {
    auto seconds = in.Digits(1, 2);
    if (!seconds) return std::nullopt;
    parts.second = *seconds;
    if (in.Skip('.')) {
      auto fraction = in.Fraction(1, SIZE_MAX);
      if (!fraction) return std::nullopt;
      parts.fraction = *fraction;
    }
  }
  in.SkipBlanks();
  if (!parts.afternoon) parts.afternoon = ScanHalfDay(in);
  in.SkipBlanks();
  auto moment = parts.Make();
  // Without a zone the moment stays local, as Make built it.
  if (!moment || in.rest.empty()) return moment;

  // The text names a zone, so the time is in that zone.
  TimeSpan offset;
  if (!in.Skip('Z')) {
    bool behind = in.Peek() == '-';
    if (!in.Skip('+') && !in.Skip('-')) return std::nullopt;
    // The colon and the minutes may be missing: "+09:00", "+0900" and "+09" mean the same.
    auto hours = in.Digits(2, 2);
    in.Skip(':');
    auto minutes = in.rest.empty() ? 0 : in.Digits(2, 2);
    if (!hours || *hours > 14 || !minutes || *minutes > 59) return std::nullopt;
    offset = TimeSpan(*hours, *minutes, 0);
    if (behind) offset = -offset;
  }
  if (!in.rest.empty()) return std::nullopt;
  // The ticks read are the clock time in the named zone, so taking its offset off gives UTC: 12:00
  // with "+09:00" is 03:00 UTC, which is then turned into the device's time.
  return (DateTime(moment->ticks_, DateTimeKind::Utc) - offset).ToLocal();
}

}  // namespace engine
