/*
 * Works on UTF-8 text: counting, cutting, searching, comparing, splitting, reading numbers and
 * matching patterns. Code that looks at characters walks the text with NextCharacter, which turns
 * broken bytes into U+FFFD, and builds new text through Append; splitting and plain searching work
 * on bytes. Length, Substring and the IndexOf functions count in UTF-16 units while Pattern
 * reports byte offsets, so the two kinds of position must not be mixed. A Pattern compiles its
 * expression once, in the constructor, and its methods share the result.
 */
#include "engine/text/text.h"

#include <re2/re2.h>
#include <unicode/coll.h>
#include <unicode/uchar.h>
#include <unicode/utf8.h>

namespace engine::text {

// The caller must ensure at < text.size(), as the first byte is read unchecked. Even broken input
// moves `at` forward by at least one byte; the loops below rely on that to end.
char32_t NextCharacter(std::string_view text, size_t& at) {
  if (auto byte = static_cast<unsigned char>(text[at]); byte < 0x80) {
    ++at;
    return byte;
  }
  UChar32 c;
  // ICU indexes with 32 bits, so the text has to be shorter than 2 GiB.
  auto i = static_cast<int32_t>(at);
  U8_NEXT_OR_FFFD(text.data(), i, static_cast<int32_t>(text.size()), c);
  at = static_cast<size_t>(i);
  return static_cast<char32_t>(c);
}

// The ICU macro checks nothing, so c must be a valid code point and no surrogate. FromUnits
// replaces lone surrogates before it calls this.
void Append(std::string& out, char32_t c) {
  if (c < 0x80) {
    out += static_cast<char>(c);
    return;
  }
  char buffer[U8_MAX_LENGTH];
  int32_t length = 0;
  U8_APPEND_UNSAFE(buffer, length, static_cast<UChar32>(c));
  out.append(buffer, static_cast<size_t>(length));
}

namespace {

constexpr char32_t kBroken = 0xFFFD;

constexpr int UnitsOf(char32_t c) { return c > 0xFFFF ? 2 : 1; }

template <class F>
std::string Map(std::string_view text, F&& change) {
  std::string out;
  // Only a first guess: a change of case can alter the byte count, and a lone broken byte grows to
  // the three bytes of U+FFFD.
  out.reserve(text.size());
  for (size_t at = 0; at < text.size();) Append(out, change(NextCharacter(text, at)));
  return out;
}

char32_t Lower(char32_t c) {
  if (c < 0x80) return c >= 'A' && c <= 'Z' ? c + 32 : c;
  return static_cast<char32_t>(u_tolower(static_cast<UChar32>(c)));
}
char32_t Upper(char32_t c) {
  if (c < 0x80) return c >= 'a' && c <= 'z' ? c - 32 : c;
  return static_cast<char32_t>(u_toupper(static_cast<UChar32>(c)));
}
// Going up first unites letters that share a capital: final sigma U+03C2 goes to U+03A3 and then
// to U+03C3, the same as the ordinary sigma.
char32_t Fold(char32_t c) { return Lower(Upper(c)); }

// The byte offset of a UTF-16 position; `rest` is nonzero if it falls inside a surrogate pair.
size_t ToByte(std::string_view text, int64_t units, int* rest = nullptr) {
  // Zero or negative positions give 0, positions past the end give text.size(). Inside a pair the
  // result is the start of that character.
  size_t at = 0;
  while (units > 0 && at < text.size()) {
    size_t before = at;
    units -= UnitsOf(NextCharacter(text, at));
    if (units < 0) {
      if (rest) *rest = 1;
      return before;
    }
  }
  return at;
}

}  // namespace

int Length(std::string_view text) {
  int length = 0;
  for (size_t at = 0; at < text.size();) length += UnitsOf(NextCharacter(text, at));
  return length;
}

std::string Substring(std::string_view text, int start, int count) {
  // Summed in 64 bits so that a large count cannot overflow. A negative start uses up part of the
  // count: start -2 with count 5 gives the first three units.
  int64_t end = int64_t{start} + count;
  if (count <= 0 || end <= 0) return {};
  int half = 0;
  size_t from = ToByte(text, start, &half);
  // In "a😀b", start 2 falls inside the pair at bytes 1 to 4, so `from` moves on to byte 5 and a
  // count of 2 yields "b". An end inside a pair drops the whole character too.
  if (half) NextCharacter(text, from);  // the second half of a character is left out
  size_t to = ToByte(text, end);
  return from < to ? std::string(text.substr(from, to - from)) : std::string();
}

int IndexOf(std::string_view text, std::string_view what, int from) {
  // The search runs on bytes, and only the part before the hit is counted to turn its offset into
  // UTF-16 units.
  size_t found = text.find(what, ToByte(text, from));
  return found == text.npos ? -1 : Length(text.substr(0, found));
}

int LastIndexOf(std::string_view text, std::string_view what) {
  size_t found = text.rfind(what);
  return found == text.npos ? -1 : Length(text.substr(0, found));
}

std::u16string ToUnits(std::string_view text) {
  std::u16string units;
  // Enough for the whole result, since no byte yields more than one unit: four bytes make a pair,
  // fewer make a single unit.
  units.reserve(text.size());
  for (size_t at = 0; at < text.size();) {
    char32_t c = NextCharacter(text, at);
    if (c > 0xFFFF) {
      units += static_cast<char16_t>(U16_LEAD(c));
      units += static_cast<char16_t>(U16_TRAIL(c));
    } else {
      units += static_cast<char16_t>(c);
    }
  }
  return units;
}

std::string FromUnits(std::u16string_view units) {
  std::string out;
  out.reserve(units.size());
  for (size_t i = 0; i < units.size(); ++i) {
    char32_t c = units[i];
    // The lead test needs a following trail before i may advance. Any other surrogate becomes
    // U+FFFD, because it has no valid UTF-8 form.
    if (U16_IS_LEAD(c) && i + 1 < units.size() && U16_IS_TRAIL(units[i + 1]))
      c = static_cast<char32_t>(U16_GET_SUPPLEMENTARY(c, units[++i]));
    else if (U16_IS_SURROGATE(c))
      c = kBroken;
    Append(out, c);
  }
  return out;
}

bool IsLetter(char32_t c) { return u_isalpha(static_cast<UChar32>(c)); }
// Accepts decimal digits of all scripts, whereas the number parsers below take ASCII digits only.
bool IsDigit(char32_t c) { return u_isdigit(static_cast<UChar32>(c)); }
bool IsUpper(char32_t c) { return u_isupper(static_cast<UChar32>(c)); }
bool IsLower(char32_t c) { return u_islower(static_cast<UChar32>(c)); }
bool IsWhiteSpace(char32_t c) { return u_isUWhiteSpace(static_cast<UChar32>(c)); }

bool IsBlank(std::string_view text) { return Trim(text).empty(); }

// Characters map one to one, so "ß" stays as it is in ToUpper instead of becoming "SS".
std::string ToLower(std::string_view text) { return Map(text, Lower); }
std::string ToUpper(std::string_view text) { return Map(text, Upper); }

bool EqualsIgnoreCase(std::string_view a, std::string_view b) {
  // Two indexes, because characters that fold alike may differ in bytes: the Kelvin sign U+212A
  // takes three, "k" one.
  size_t i = 0, j = 0;
  while (i < a.size() && j < b.size())
    if (Fold(NextCharacter(a, i)) != Fold(NextCharacter(b, j))) return false;
  return i == a.size() && j == b.size();
}

bool ContainsIgnoreCase(std::string_view text, std::string_view what) {
  return Map(text, Fold).find(Map(what, Fold)) != std::string::npos;
}

int Compare(std::string_view a, std::string_view b) {
  UErrorCode status = U_ZERO_ERROR;
  // Created on the first call and kept for all later ones. The root locale keeps the order
  // independent of the user's settings; without a collator, byte order is used. Callers should
  // rely on the sign of the result only.
  static const std::unique_ptr<const icu::Collator> collator(
      icu::Collator::createInstance(icu::Locale::getRoot(), status));
  if (!collator) return a.compare(b);
  return collator->compareUTF8({a.data(), static_cast<int32_t>(a.size())},
                               {b.data(), static_cast<int32_t>(b.size())}, status);
}

std::string_view Trim(std::string_view text) {
  while (!text.empty()) {
    size_t at = 0;
    if (!IsWhiteSpace(NextCharacter(text, at))) break;
    text.remove_prefix(at);
  }
  while (!text.empty()) {
    // Steps back over continuation bytes (10xxxxxx) to where the last character begins.
    size_t last = text.size() - 1;
    while (last > 0 && (text[last] & 0xC0) == 0x80) --last;
    size_t at = last;
    // The second test keeps stray bytes: in "a " followed by 0x80, the step back lands on the
    // space, which ends before the text does, so nothing is cut.
    if (!IsWhiteSpace(NextCharacter(text, at)) || at != text.size()) break;
    text.remove_suffix(text.size() - last);
  }
  return text;
}

// `characters` is a set of bytes, so it should hold ASCII only. If nothing else is in the text,
// npos is capped to its size and the result is empty.
std::string_view TrimStart(std::string_view text, std::string_view characters) {
  text.remove_prefix(std::min(text.find_first_not_of(characters), text.size()));
  return text;
}
std::string_view TrimEnd(std::string_view text, std::string_view characters) {
  // When nothing remains, npos + 1 wraps to 0 and gives an empty view.
  return text.substr(0, text.find_last_not_of(characters) + 1);
}
std::string_view Trim(std::string_view text, std::string_view characters) {
  return TrimEnd(TrimStart(text, characters), characters);
}

std::vector<std::string> Split(std::string_view text, std::string_view separator, Empty empty) {
  std::vector<std::string> parts;
  while (true) {
    // An empty separator would match forever without advancing, so the whole text becomes one
    // part.
    size_t end = separator.empty() ? text.npos : text.find(separator);
    std::string_view part = text.substr(0, end);
    // Done before the return so that the rest after the last separator counts: "a," gives "a" and
    // "" with Empty::Keep, otherwise just "a".
    if (!part.empty() || empty == Empty::Keep) parts.emplace_back(part);
    if (end == text.npos) return parts;
    text.remove_prefix(end + separator.size());
  }
}

std::vector<std::string> SplitLines(std::string_view text) {
  std::vector<std::string> lines;
  while (true) {
    size_t end = text.find_first_of("\r\n");
    lines.emplace_back(text.substr(0, end));
    if (end == text.npos) return lines;
    // "\r\n" is one break, a lone "\r" or "\n" is one too. A break at the end leaves a last empty
    // line.
    text.remove_prefix(end + (text.substr(end).starts_with("\r\n") ? 2 : 1));
  }
}

std::string Replace(std::string_view text, std::string_view what, std::string_view by) {
  std::string out;
  if (!what.empty()) {
    for (size_t found; (found = text.find(what)) != text.npos;) {
      out.append(text.substr(0, found)).append(by);
      // Goes on behind the match, so inserted text is not searched again: "aa" by "b" turns "aaa"
      // into "ba".
      text.remove_prefix(found + what.size());
    }
  }
  return out.append(text);
}

std::string Join(const std::vector<std::string>& parts, std::string_view separator) {
  std::string out;
  for (const std::string& part : parts) {
    // Compares addresses, not contents, so an empty or repeated part still gets its separator.
    if (&part != parts.data()) out += separator;
    out += part;
  }
  return out;
}

namespace {

int WidthOf(char32_t c) {
  if (c < 0x300) return 1;
  auto code = static_cast<UChar32>(c);
  int type = u_charType(code);
  if (type == U_NON_SPACING_MARK || type == U_ENCLOSING_MARK || type == U_FORMAT_CHAR) return 0;
  int width = u_getIntPropertyValue(code, UCHAR_EAST_ASIAN_WIDTH);
  return width == U_EA_WIDE || width == U_EA_FULLWIDTH ? 2 : 1;
}

}  // namespace

int Width(std::string_view text) {
  int width = 0;
  for (size_t at = 0; at < text.size();) width += WidthOf(NextCharacter(text, at));
  return width;
}

std::string CutToWidth(std::string_view text, int width, std::string_view end) {
  int room = width - Width(end), used = 0;
  size_t cut = 0;
  for (size_t at = 0; at < text.size();) {
    used += WidthOf(NextCharacter(text, at));
    // Remembers the last place that leaves room for `end`, as the need to cut shows only later.
    // "abcdef" at width 5 with "..." has room 2 and gives "ab...", while "abcde" stays whole. If
    // `end` itself is too wide, the result is empty.
    if (used <= room) cut = at;
    if (used > width) return std::string(text.substr(0, cut)).append(room < 0 ? "" : end);
  }
  return std::string(text);
}

// --- numbers

namespace detail {

namespace {

// The whole text as a number, after white space and a plus sign are taken off.
template <class T>
std::optional<T> ParsePlain(std::string_view text) {
  text = Trim(text);
  // std::from_chars takes no plus sign. In "+-5" it is left on, so that the text is refused rather
  // than read as -5.
  if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
  T number{};
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
  if constexpr (std::floating_point<T>)
    if (!std::isfinite(number)) return std::nullopt;  // "inf" and "nan" are words, not numbers
  return number;
}

template <class T>
std::optional<T> ParseFloating(std::string_view text) {
  // Thousands separators may stand anywhere in the whole part, but not in front of it.
  text = Trim(text);
  size_t whole = std::min(text.find_first_of(".eE"), text.size());
  if (text.substr(0, whole).find(',') == text.npos) return ParsePlain<T>(text);
  if (text.starts_with(',')) return std::nullopt;
  // "1,234.5" becomes "1234.5", and "1,5" reads as 15. A comma behind the point stays in and makes
  // ParsePlain refuse the text.
  return ParsePlain<T>(Replace(text.substr(0, whole), ",", "").append(text.substr(whole)));
}

}  // namespace

std::optional<int64_t> ParseSigned(std::string_view text, int64_t min, int64_t max) {
  auto number = ParsePlain<int64_t>(text);
  return number && *number >= min && *number <= max ? number : std::nullopt;
}
std::optional<uint64_t> ParseUnsigned(std::string_view text, uint64_t max) {
  auto number = ParsePlain<uint64_t>(text);
  return number && *number <= max ? number : std::nullopt;
}
std::optional<double> ParseReal(std::string_view text) { return ParseFloating<double>(text); }
// Read as a float directly, so "1e39", which fits a double but not a float, is refused.
std::optional<float> ParseSingle(std::string_view text) { return ParseFloating<float>(text); }

}  // namespace detail

template <>
std::optional<bool> Parse<bool>(std::string_view text) {
  text = Trim(text);
  if (EqualsIgnoreCase(text, "true")) return true;
  if (EqualsIgnoreCase(text, "false")) return false;
  return std::nullopt;
}

std::optional<uint64_t> ParseHex(std::string_view digits) {
  uint64_t number = 0;
  auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), number, 16);
  // Refuses a "0x" prefix, since reading stops at the x, as well as white space, empty text and
  // values above 64 bits.
  if (error != std::errc() || end != digits.data() + digits.size()) return std::nullopt;
  return number;
}

// --- patterns

struct Pattern::Compiled {
  RE2 expression;
  Compiled(std::string_view text, const RE2::Options& options)
      : expression(re2::StringPiece(text.data(), text.size()), options) {}
};

Pattern::Pattern(std::string_view expression, bool ignoreCase) {
  RE2::Options options;
  options.set_case_sensitive(!ignoreCase);
  options.set_log_errors(false);
  compiled_ = std::make_unique<Compiled>(expression, options);
  // Throwing here means that the other methods only ever meet a valid expression.
  if (!compiled_->expression.ok()) throw std::invalid_argument(compiled_->expression.error());
}
// Defaulted below Compiled because std::unique_ptr cannot delete an incomplete type.
Pattern::~Pattern() = default;

bool Pattern::Matches(std::string_view text) const {
  return RE2::PartialMatch({text.data(), text.size()}, compiled_->expression);
}

std::optional<Pattern::Match> Pattern::Find(std::string_view text, size_t from) const {
  const RE2& expression = compiled_->expression;
  std::vector<re2::StringPiece> groups(1 +
                                       static_cast<size_t>(expression.NumberOfCapturingGroups()));
  // Passing the whole text along with `from`, not a shortened one, lets ^ and \b see what stands
  // before the start.
  if (from > text.size() ||
      !expression.Match({text.data(), text.size()}, from, text.size(), RE2::UNANCHORED,
                        groups.data(), static_cast<int>(groups.size())))
    return std::nullopt;
  Match match;
  match.position = static_cast<size_t>(groups[0].data() - text.data());
  match.text = {groups[0].data(), groups[0].size()};
  for (size_t i = 1; i < groups.size(); ++i)
    match.groups.emplace_back(groups[i].data(), groups[i].size());
  return match;
}

std::vector<Pattern::Match> Pattern::FindAll(std::string_view text) const {
  std::vector<Match> all;
  for (size_t from = 0; auto match = Find(text, from);) {
    from = match->position + match->text.size();
    // An empty match would be found again forever, so the search steps over one character, or past
    // the end to make Find fail. "a*" on "baa" gives "", "aa" and "".
    if (match->text.empty() && from < text.size())
      NextCharacter(text, from);
    else if (match->text.empty())
      ++from;
    all.push_back(std::move(*match));
  }
  return all;
}

std::string Pattern::Replace(std::string_view text, std::string_view by) const {
  std::string out(text);
  // Here `by` is no plain text: \1 inserts the first group, \0 the whole match, and a literal
  // backslash must be doubled.
  RE2::GlobalReplace(&out, compiled_->expression, {by.data(), by.size()});
  return out;
}

}  // namespace engine::text
