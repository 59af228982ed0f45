/*
 * Turns numbers, dates and other values into text by culture and form. FormatList scans a format
 * string and hands each placeholder that Place can read to ValueText, which goes by the type the
 * argument holds. Numbers with a form become a Decimal in NumberText and are written by a letter,
 * such as N through Fixed, or by a pattern through ByPattern. An empty optional on this path means
 * that the form does not suit the value: FormatList then leaves the placeholder standing, while
 * ToText writes the value without a form.
 */
#include "engine/text/format.h"

#include "engine/text/text.h"

namespace engine {

namespace {

// The order matters: the first entry is the invariant culture, the second the default, and
// Culture::Find takes the first entry of a language, so a plain "zh" gives zh-CN.
constexpr Culture kCultures[] = {
    {"", ".", ",", "¤", false, 2, "MM/dd/yyyy", "HH:mm:ss", "HH:mm", "AM", "PM"},
    {"en-US", ".", ",", "$", false, 2, "M/d/yyyy", "h:mm:ss tt", "h:mm tt", "AM", "PM"},
    {"ko-KR", ".", ",", "₩", false, 0, "yyyy-MM-dd", "tt h:mm:ss", "tt h:mm", "오전", "오후"},
    {"zh-CN", ".", ",", "¥", false, 2, "yyyy/M/d", "HH:mm:ss", "HH:mm", "上午", "下午"},
    {"zh-TW", ".", ",", "$", false, 2, "yyyy/M/d", "tt hh:mm:ss", "tt hh:mm", "上午", "下午"},
    {"ja-JP", ".", ",", "¥", false, 0, "yyyy/MM/dd", "H:mm:ss", "H:mm", "午前", "午後"},
    {"de-DE", ",", ".", "€", true, 2, "dd.MM.yyyy", "HH:mm:ss", "HH:mm", "AM", "PM"},
    {"fr-FR", ",", "\u202F", "€", true, 2, "dd/MM/yyyy", "HH:mm:ss", "HH:mm", "AM", "PM"},
};

struct CultureInUse {
  const Culture* culture = &kCultures[1];
};

// A number as its decimal digits: 0.d1d2d3... times ten to the power of `point`.
struct Decimal {
  // Once tidied there are no zeros at either end: 1234.5 is "12345" with point 4, 0.05 is "5" with
  // point -1, and 1200 is "12" with point 4. Zero has no digits, point 0 and no sign.
  std::string digits;
  int point = 0;
  bool negative = false;

  // The shortest digits that round-trip to the same number.
  template <class T>
  static Decimal Of(T value) {
    // Expects a finite number, since infinity and NaN are not written in digits; NumberText and
    // Shortest turn those away first.
    char buffer[48];
    char* end;
    if constexpr (std::floating_point<T>)
      end = std::to_chars(buffer, std::end(buffer), value, std::chars_format::scientific).ptr;
    else
      end = std::to_chars(buffer, std::end(buffer), value).ptr;
    Decimal made;
    std::string_view text(buffer, end);
    if (text.starts_with('-')) {
      made.negative = true;
      text.remove_prefix(1);
    }
    size_t exponent = std::min(text.find('e'), text.size());
    for (char c : text.substr(0, exponent))
      if (c != '.') made.digits += c;
    // The exponent counts from behind the first digit, point from before it, hence the 1: 5e-02
    // gives point -1.
    if (exponent < text.size())
      made.point = 1 + text::Parse<int>(text.substr(exponent + 1)).value_or(0);
    else
      made.point = static_cast<int>(made.digits.size());
    made.Tidy();
    return made;
  }

  // Rounds halves away from zero.
  void Round(int decimals) {
    // Index of the first digit to drop, which alone decides the direction. As the digits are the
    // shortest ones, 2.675 to two places gives 2.68, though its binary value lies slightly below
    // the half.
    int keep = point + decimals;
    if (keep >= static_cast<int>(digits.size())) return;
    bool up = keep >= 0 && digits[static_cast<size_t>(keep)] >= '5';
    digits.resize(static_cast<size_t>(std::max(keep, 0)));
    if (up) {
      // Carries over nines: 9.96 to one place leaves "99", which turns to "00" and gets a 1 in
      // front, while point moves from 1 to 2, that is 10.
      size_t i = digits.size();
      while (i > 0 && digits[i - 1] == '9') digits[--i] = '0';
      if (i > 0) {
        ++digits[i - 1];
      } else {
        digits.insert(0, 1, '1');
        ++point;
      }
    }
    Tidy();
  }

  bool IsZero() const { return digits.empty(); }
  std::string Whole() const {
    std::string whole = digits.substr(0, static_cast<size_t>(std::max(point, 0)));
    if (point > 0) whole.resize(static_cast<size_t>(point), '0');
    return whole;
  }
  // Restores the zeros between the decimal point and the first digit: "5" with point -1 gives
  // "05".
  std::string Fraction() const {
    if (point >= static_cast<int>(digits.size())) return {};
    std::string zeros(static_cast<size_t>(std::max(-point, 0)), '0');
    return zeros + digits.substr(static_cast<size_t>(std::max(point, 0)));
  }

 private:
  void Tidy() {
    size_t leading = std::min(digits.find_first_not_of('0'), digits.size());
    digits.erase(0, leading);
    point -= static_cast<int>(leading);
    digits.erase(digits.find_last_not_of('0') + 1);
    // Zero has no sign, so -0.0, or a negative number rounded to nothing, loses its minus here.
    if (digits.empty()) {
      point = 0;
      negative = false;
    }
  }
};

// Needs at least one digit, or the size minus one would wrap. The separator may take several
// bytes, as in fr-FR; seven digits get (7 - 1) / 3 = 2 of them.
std::string Grouped(std::string_view digits, std::string_view separator) {
  std::string out(digits.size() + (digits.size() - 1) / 3 * separator.size(), '\0');
  char* at = out.data();
  for (size_t left = digits.size(); char digit : digits) {
    *at++ = digit;
    if (--left > 0 && left % 3 == 0) at = std::ranges::copy(separator, at).out;
  }
  return out;
}

// Writes the magnitude only. Rounding leaves no more than the wanted decimals, so the resize below
// can only add zeros.
std::string Fixed(Decimal number, int decimals, const Culture& culture, bool grouped) {
  number.Round(decimals);
  std::string out = number.Whole();
  if (out.empty()) out = "0";
  if (grouped) out = Grouped(out, culture.groupSeparator);
  if (decimals > 0) {
    std::string fraction = number.Fraction();
    fraction.resize(static_cast<size_t>(decimals), '0');
    out.append(culture.decimalPoint).append(fraction);
  }
  return out;
}

// NumberText passes the number as it was before rounding, so the sign depends on a nonzero digit
// being left in the text: -0.001 to two places is 0.00, not -0.00.
std::string Signed(const Decimal& rounded, std::string text) {
  return rounded.negative && text.find_first_of("123456789") != text.npos ? "-" + text : text;
}

// --- patterns such as #,##0.##

bool IsPlace(char c) { return c == '0' || c == '#'; }

// Calls back for each character of a pattern, with true unless it is quoted or escaped.
template <class F>
void EachSign(std::string_view pattern, F&& call) {
  // A backslash at the very end and a quote that is never closed count as plain characters.
  for (size_t i = 0; i < pattern.size(); ++i) {
    char c = pattern[i];
    if (c == '\\' && i + 1 < pattern.size()) {
      call(pattern[++i], false);
    } else if (size_t close = c == '\'' || c == '"' ? pattern.find(c, i + 1) : pattern.npos;
               close != pattern.npos) {
      while (++i < close) call(pattern[i], false);
    } else {
      call(c, true);
    }
  }
}

std::vector<std::string> Sections(std::string_view pattern) {
  std::vector<std::string> sections(1);
  EachSign(pattern, [&](char c, bool plain) {
    if (plain && c == ';') {
      sections.emplace_back();
    } else {
      // The quotes are gone by now, so a backslash marks each quoted character for the next pass
      // of EachSign: 0';'0 stays one section and becomes 0\;0.
      if (!plain) sections.back() += '\\';
      sections.back() += c;
    }
  });
  return sections;
}

struct Layout {
  int whole = 0, fraction = 0;  // places
  int minWhole = 0, minFraction = 0;
  int shift = 0;  // powers of ten by which the number is shown larger
  bool grouped = false;

  explicit Layout(std::string_view pattern) {
    bool behindPoint = false;
    int commas = 0;
    EachSign(pattern, [&](char c, bool plain) {
      if (!plain) return;
      if (IsPlace(c)) {
        if (behindPoint) {
          ++fraction;
          if (c == '0') minFraction = fraction;
        } else {
          // Commas between places group the digits; those behind the last one divide by a thousand.
          if (commas && whole) grouped = true;
          commas = 0;
          ++whole;
          // From the first 0 on, every whole place is required, so 0## shows 5 as 005.
          if (c == '0' || minWhole) ++minWhole;
        }
      } else if (c == ',' && !behindPoint) {
        ++commas;
      } else if (c == '.') {
        behindPoint = true;
      } else if (c == '%') {
        shift += 2;
      }
    });
    // Two commas behind the last place take off six powers of ten, so 0,, shows 5000000 as 5.
    // Without a whole place commas have no effect.
    if (whole) shift -= 3 * commas;
  }
};

std::string ByPattern(Decimal number, std::string_view pattern, const Culture& culture) {
  std::vector<std::string> sections = Sections(pattern);
  auto round = [&](const std::string& section) {
    Layout layout(section);
    Decimal rounded = number;
    // Zero keeps its point at 0, or 0 by the pattern 0% would come out as 00%.
    if (!rounded.IsZero()) rounded.point += layout.shift;
    rounded.Round(layout.fraction);
    return rounded;
  };
  size_t chosen = number.negative && sections.size() > 1 && !sections[1].empty() ? 1 : 0;
  Decimal rounded = round(sections[chosen]);
  // What counts is the rounded value: by +0.0;-0.0;0 the number -0.04 rounds to zero and is
  // written by the third section. With only two sections it goes back to the first, so that the
  // minus of the second does not appear.
  if (rounded.IsZero() && sections.size() > 2) {
    chosen = 2;
  } else if (rounded.IsZero() && chosen == 1) {
    chosen = 0;
  }
  // Rounds the original number again, because the section now chosen may have other places or
  // another shift.
  rounded = round(sections[chosen]);

  Layout layout(sections[chosen]);
  std::string whole = rounded.Whole(), fraction = rounded.Fraction();
  if (static_cast<int>(whole.size()) < layout.minWhole)
    whole.insert(0, static_cast<size_t>(layout.minWhole) - whole.size(), '0');
  if (static_cast<int>(fraction.size()) < layout.minFraction)
    fraction.resize(static_cast<size_t>(layout.minFraction), '0');

  std::string out;
  size_t written = 0, places = static_cast<size_t>(layout.whole), behind = 0;
  auto writeWhole = [&](size_t upTo) {
    for (; written < upTo; ++written) {
      size_t left = whole.size() - written;
      if (layout.grouped && written && left % 3 == 0) out += culture.groupSeparator;
      out += whole[written];
    }
  };
  bool behindPoint = false;
  EachSign(sections[chosen], [&](char c, bool plain) {
    if (plain && IsPlace(c) && behindPoint) {
      if (behind < fraction.size()) out += fraction[behind++];
    } else if (plain && IsPlace(c)) {
      --places;  // the first placeholder takes all surplus digits
      // Writes up to the digit that leaves one for each later placeholder: with #,##0, 1234567
      // puts 1,234 at the first # and then one digit at a time, while 5 waits for the 0.
      writeWhole(whole.size() - std::min(places, whole.size()));
    } else if (plain && c == '.') {
      if (!behindPoint) {
        // Digits not yet written must go out before the point, as in .00, which has no whole
        // placeholder and shows 12.5 as 12.50.
        writeWhole(whole.size());
        if (!fraction.empty()) out += culture.decimalPoint;
      }
      behindPoint = true;
    } else if (!plain || c != ',') {
      out += c;
    }
  });
  return rounded.negative && chosen == 0 ? "-" + out : out;
}

// --- numbers

// Uses no exponent while the number fits the precision.
template <std::floating_point T>
std::string Shortest(T value, const Culture& culture) {
  if (std::isnan(value)) return "NaN";
  if (std::isinf(value)) return value < 0 ? "-∞" : "∞";
  Decimal number = Decimal::Of(value);
  int count = static_cast<int>(number.digits.size());
  std::string sign = number.negative ? "-" : "";
  // 0.0001 has point -3 and is written out, 0.00001 becomes 1E-05; 1e14 has point 15 and is
  // written out, 1e15 becomes 1E+15. Zero has point 0 and returns here, so digits[0] below exists.
  if (number.point <= std::max(count, 15) && number.point >= -3)
    return sign + Fixed(number, std::max(count - number.point, 0), culture, false);
  int exponent = number.point - 1;
  sign += number.digits[0];
  if (count > 1) sign.append(culture.decimalPoint).append(number.digits.substr(1));
  sign += exponent < 0 ? "E-" : "E+";
  if (std::abs(exponent) < 10) sign += '0';
  return sign + std::to_string(std::abs(exponent));
}

template <class T>
std::optional<std::string> NumberText(T value, std::string_view form, const Culture& culture) {
  constexpr bool isReal = std::floating_point<T>;
  auto plain = [&]() -> std::string {
    if constexpr (isReal)
      return Shortest(value, culture);
    else
      return std::to_string(value);
  };
  if (form.empty()) return plain();
  if constexpr (isReal)
    if (!std::isfinite(value)) return plain();

  Decimal number = Decimal::Of(value);
  bool isLetter = (form[0] | 0x20) >= 'a' && (form[0] | 0x20) <= 'z';
  // -1 means a letter alone, -2 a rest that is not a number. N2 is thus a letter form, while other
  // text behind the letter makes the form a pattern.
  auto digits = form.size() == 1 ? -1 : text::Parse<int>(form.substr(1)).value_or(-2);
  if (!isLetter || digits == -2) return ByPattern(number, form, culture);
  if (digits > 99) return std::nullopt;

  switch (form[0]) {
    case 'N':
    case 'n':
    case 'F':
    case 'f': {
      bool grouped = (form[0] | 0x20) == 'n';
      return Signed(number, Fixed(number, digits < 0 ? 2 : digits, culture, grouped));
    }
    case 'C':
    case 'c': {
      std::string amount =
          Fixed(number, digits < 0 ? culture.currencyDecimals : digits, culture, true);
      return Signed(number, culture.currencyBehind
                                ? amount.append("\u00A0").append(culture.currency)
                                : std::string(culture.currency).append(amount));
    }
    case 'G':
    case 'g': return digits < 0 ? std::optional(plain()) : std::nullopt;
    case 'D':
    case 'd':
      if constexpr (!isReal) {
        // Decimal holds the magnitude, so the zeros go between the sign and the digits: -5 by D3
        // is -005. Zero has no digits at all and needs the minimum of one.
        std::string text = number.Whole();
        size_t wanted = static_cast<size_t>(std::max(digits, 1));
        if (text.size() < wanted) text.insert(0, wanted - text.size(), '0');
        return Signed(number, text);
      }
      return std::nullopt;
    case 'X':
    case 'x':
      if constexpr (!isReal) {
        // Negative numbers show as two's complement of their own width: an int32_t of -1 gives
        // eight f, an int64_t sixteen.
        char buffer[20];
        char* end =
            std::to_chars(buffer, std::end(buffer), static_cast<std::make_unsigned_t<T>>(value), 16)
                .ptr;
        std::string text(buffer, end);
        if (form[0] == 'X') text = text::ToUpper(text);
        size_t wanted = static_cast<size_t>(std::max(digits, 1));
        if (text.size() < wanted) text.insert(0, wanted - text.size(), '0');
        return text;
      }
      return std::nullopt;
  }
  return std::nullopt;
}

// Empty if the form does not apply to the value.
std::optional<std::string> ValueText(const FormatArgument& argument, std::string_view form,
                                     const Culture& culture) {
  return std::visit(
      [&](const auto& value) -> std::optional<std::string> {
        using T = std::remove_cvref_t<decltype(value)>;
        if constexpr (std::same_as<T, std::monostate>) {
          return std::string();
        } else if constexpr (std::same_as<T, bool>) {
          return value ? "True" : "False";
        } else if constexpr (std::same_as<T, std::string_view>) {
          return std::string(value);
        } else if constexpr (std::same_as<T, DateTime>) {
          return value.ToText(form, culture);
        } else if constexpr (std::same_as<T, TimeSpan>) {
          return value.ToText();
        } else if constexpr (std::same_as<T, FormatArgument::EnumValue>) {
          std::string_view name =
              form.empty() || form == "G" ? FindEnumName(value.names, value.value) : "";
          return name.empty() ? NumberText(value.value, form, culture) : std::string(name);
        } else {
          return NumberText(value, form, culture);
        }
      },
      argument.data);
}

// One placeholder of a format string: {index,alignment:form}.
struct Place {
  size_t index = 0;
  int alignment = 0;
  std::string_view form{};

  static std::optional<Place> Read(std::string_view text) {
    Place place;
    // The first colon starts the form, which may itself hold colons and commas, as in {0:HH:mm} or
    // {0:#,##0}. The comma of the alignment is therefore sought only before it.
    size_t colon = std::min(text.find(':'), text.size());
    if (colon < text.size()) place.form = text.substr(colon + 1);
    text = text.substr(0, colon);
    if (size_t comma = text.find(','); comma != text.npos) {
      auto alignment = text::Parse<int>(text.substr(comma + 1));
      if (!alignment || std::abs(*alignment) > 1000) return std::nullopt;
      place.alignment = *alignment;
      text = text.substr(0, comma);
    }
    auto index = text::Parse<uint32_t>(text);
    if (!index) return std::nullopt;
    place.index = *index;
    return place;
  }
};

}  // namespace

std::span<const Culture> Culture::All() { return kCultures; }

// The exact name is tried on the whole table first, so zh-TW is not caught by zh-CN. Then the part
// before - or _ decides: de-AT gives de-DE.
const Culture* Culture::Find(std::string_view name) {
  for (const Culture& culture : kCultures)
    if (text::EqualsIgnoreCase(culture.name, name)) return &culture;
  std::string_view language = name.substr(0, name.find_first_of("-_"));
  for (const Culture& culture : kCultures)
    if (text::EqualsIgnoreCase(culture.name.substr(0, culture.name.find('-')), language))
      return &culture;
  return nullptr;
}

const Culture& InvariantCulture() { return kCultures[0]; }

const Culture& CurrentCulture() {
  auto* inUse = App::IsRunning() ? App::Current().FindState<CultureInUse>() : nullptr;
  // The default object is gone after this line, but its pointer leads into the static table, so
  // the reference stays valid.
  return inUse ? *inUse->culture : *CultureInUse().culture;
}

void SetCurrentCulture(std::string_view name) {
  if (const Culture* found = Culture::Find(name)) RunState<CultureInUse>().culture = found;
}

std::string FormatList(std::string_view form, std::span<const FormatArgument> arguments,
                       const Culture& culture) {
  std::string out;
  out.reserve(form.size() + 16 * arguments.size());
  while (!form.empty()) {
    auto isBrace = [](char c) { return c == '{' || c == '}'; };
    auto brace = static_cast<size_t>(std::ranges::find_if(form, isBrace) - form.begin());
    out += form.substr(0, brace);
    form.remove_prefix(brace);
    if (form.empty()) break;
    if (form.size() > 1 && form[1] == form[0]) {  // doubled: the brace itself
      out += form[0];
      form.remove_prefix(2);
      continue;
    }
    size_t close = form[0] == '{' ? form.find('}') : form.npos;
    std::optional<std::string> text;
    if (close != form.npos) {
      auto place = Place::Read(form.substr(1, close - 1));
      if (place && place->index < arguments.size())
        text = ValueText(arguments[place->index], place->form, culture);
      // A positive alignment puts the blanks in front, a negative one behind; longer text is not
      // cut.
      if (text && place->alignment != 0) {
        int blanks = std::abs(place->alignment) - text::Length(*text);
        if (blanks > 0)
          text->insert(place->alignment > 0 ? 0 : text->size(), static_cast<size_t>(blanks), ' ');
      }
    }
    if (text) {
      out += *text;
      form.remove_prefix(close + 1);
    } else {
      // Only the brace is consumed and the rest is read again as text, so {5} without such an
      // argument comes out as {5}.
      out += form[0];
      form.remove_prefix(1);
    }
  }
  return out;
}

std::string FormatList(std::string_view form, const std::vector<std::string>& arguments) {
  return FormatList(form, std::vector<FormatArgument>(arguments.begin(), arguments.end()));
}

std::string ToText(const FormatArgument& value, std::string_view form, const Culture& culture) {
  // A fast path without pattern parsing, because counting amounts use this form in every frame.
  if (auto* amount = std::get_if<int64_t>(&value.data); amount && *amount > 0 && form == "#,##0") {
    // The largest int64_t has 19 digits. Zero and negative amounts take the path below.
    char digits[20];
    return Grouped({digits, std::to_chars(digits, std::end(digits), *amount).ptr},
                   culture.groupSeparator);
  }
  auto text = ValueText(value, form, culture);
  return text ? std::move(*text) : *ValueText(value, {}, culture);
}

}  // namespace engine
