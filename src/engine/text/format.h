#pragma once
// Format strings with numbered placeholders, as content and servers write them:
//
//   Format("{0:N0} / {1}", money, name)          "1,234 / Kim"
//   Format("{0,5:F1}% {1:yyyy-MM-dd}", rate, DateTime::Now())
//
// Number forms: N0 F1 D2 X8 C G and patterns such as #,##0.## and +0.0;-0.0;0
// Date forms: G g d t T s and patterns such as yyyy/MM/dd_HH:mm and MM.dd tt hh:mm
// Nothing throws: a malformed placeholder, or one without an argument, is left in the text.
#include <concepts>
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <variant>
#include <vector>

#include "engine/core/app.h"
#include "engine/core/type.h"
#include "engine/text/datetime.h"

namespace engine {

// How a country writes numbers and dates.
struct Culture {
  std::string_view name;  // "ko-KR"
  std::string_view decimalPoint, groupSeparator;
  std::string_view currency;  // its sign
  bool currencyBehind;        // "12 €"
  int currencyDecimals;
  std::string_view date, time, shortTime;  // patterns
  std::string_view am, pm;

  // Finds a culture by name, ignoring case, or else the first of that language; null if none fits.
  static const Culture* Find(std::string_view name);
  static std::span<const Culture> All();
};
void SetCurrentCulture(std::string_view name);  // for this run; an unknown one changes nothing

// One argument: a number, text, flag, enumeration, date or span. It does not own its text, so it
// must not outlive the call.
class FormatArgument {
 public:
  struct EnumValue {
    std::span<const EnumEntry> names;
    int64_t value;
  };
  using Data = std::variant<std::monostate, bool, int32_t, int64_t, uint64_t, float, double,
                            std::string_view, DateTime, TimeSpan, EnumValue>;

  FormatArgument() = default;
  template <class T>
    requires(!std::same_as<T, FormatArgument>)
  FormatArgument(const T& from) {
    if constexpr (std::is_enum_v<T>)
      data = EnumValue{EnumEntries<T>(), static_cast<int64_t>(from)};
    else if constexpr (std::same_as<T, bool> || std::same_as<T, float> ||
                       std::same_as<T, DateTime> || std::same_as<T, TimeSpan>)
      data = from;
    else if constexpr (std::same_as<T, char>)
      data = std::string_view(&from, 1);
    else if constexpr (std::signed_integral<T> && sizeof(T) <= 4)
      data = static_cast<int32_t>(from);  // keeps its width for hexadecimal output
    else if constexpr (std::signed_integral<T>)
      data = static_cast<int64_t>(from);
    else if constexpr (std::integral<T>)
      data = static_cast<uint64_t>(from);
    else if constexpr (std::floating_point<T>)
      data = static_cast<double>(from);
    else if constexpr (requires {
                         from.has_value();
                         *from;
                       }) {
      if (from) *this = FormatArgument(*from);
    } else {
      data = std::string_view(from);
    }
  }
  Data data;
};

std::string FormatList(std::string_view form, std::span<const FormatArgument> arguments,
                       const Culture& culture = CurrentCulture());
std::string FormatList(std::string_view form, const std::vector<std::string>& arguments);

template <class... Args>
std::string Format(std::string_view form, const Args&... args) {
  const FormatArgument list[] = {FormatArgument(args)..., FormatArgument()};
  return FormatList(form, {list, sizeof...(args)});
}

// Formats the line only if somebody gets it.
template <class... Args>
  requires(sizeof...(Args) > 0)
void LogDebug(std::string_view form, const Args&... args) {
  if (IsLogged(LogLevel::Debug)) LogDebug(Format(form, args...));
}
template <class... Args>
std::string Format(const Culture& culture, std::string_view form, const Args&... args) {
  const FormatArgument list[] = {FormatArgument(args)..., FormatArgument()};
  return FormatList(form, {list, sizeof...(args)}, culture);
}

// One value:   ToText(money, "N0")   ToText(0.1f) is "0.1"
std::string ToText(const FormatArgument& value, std::string_view form = {},
                   const Culture& culture = CurrentCulture());

}  // namespace engine
