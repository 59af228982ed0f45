#pragma once
// Texts as players meet them. A std::string holds UTF-8; lengths, positions and cuts here count
// UTF-16 units, as servers, content and input limits do: a Hangul syllable is one, an emoji two.
#include <concepts>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine::text {

// --- lengths, positions, cuts
int Length(std::string_view text);
// At most `count` units from `start`. The range is clamped to the text, and half of a surrogate
// pair is dropped.
std::string Substring(std::string_view text, int start, int count = INT32_MAX);
int IndexOf(std::string_view text, std::string_view what, int from = 0);  // -1: not there
int LastIndexOf(std::string_view text, std::string_view what);
// Converts to and from UTF-16. Lone surrogates and invalid UTF-8 become U+FFFD.
std::u16string ToUnits(std::string_view text);
std::string FromUnits(std::u16string_view units);
// Decodes the character at `at` and advances past it; each invalid byte reads as U+FFFD.
char32_t NextCharacter(std::string_view text, size_t& at);
void Append(std::string& out, char32_t character);

// --- characters; the halves of a character of two units are of no class
bool IsLetter(char32_t c);
bool IsDigit(char32_t c);
bool IsUpper(char32_t c);
bool IsLower(char32_t c);
bool IsWhiteSpace(char32_t c);
inline bool IsLetterOrDigit(char32_t c) { return IsLetter(c) || IsDigit(c); }
bool IsBlank(std::string_view text);  // empty or nothing but white space

// --- letter case, one character for one, so that positions stay
std::string ToLower(std::string_view text);
std::string ToUpper(std::string_view text);
bool EqualsIgnoreCase(std::string_view a, std::string_view b);
bool ContainsIgnoreCase(std::string_view text, std::string_view what);
// Compares by collation order, for sorting names; returns less than, equal to or greater than 0.
int Compare(std::string_view a, std::string_view b);

// --- parts. Trim takes off white space, or any of the given ASCII characters.
std::string_view Trim(std::string_view text);
std::string_view Trim(std::string_view text, std::string_view characters);
std::string_view TrimStart(std::string_view text, std::string_view characters);
std::string_view TrimEnd(std::string_view text, std::string_view characters);
enum class Empty : uint8_t { Keep, Skip };
std::vector<std::string> Split(std::string_view text, std::string_view separator,
                               Empty empty = Empty::Keep);
std::vector<std::string> SplitLines(std::string_view text);  // at \r\n, \n and \r
std::string Replace(std::string_view text, std::string_view what, std::string_view by);
std::string Join(const std::vector<std::string>& parts, std::string_view separator);

// --- columns of a fixed-width screen: East Asian characters and emoji take two
int Width(std::string_view text);
// The text if it fits, else its beginning with `end` after it.
std::string CutToWidth(std::string_view text, int width, std::string_view end = "…");

// --- numbers in plain notation, with white space around them allowed:
//       int level = text::Parse<int>(input).value_or(1);
// None if the text is anything else or the number does not fit. Real numbers may have thousands
// separators and an exponent.
template <class T>
  requires std::integral<T> || std::floating_point<T>
std::optional<T> Parse(std::string_view text);
template <>
std::optional<bool> Parse<bool>(std::string_view text);  // "true" or "false" in any letter case
std::optional<uint64_t> ParseHex(std::string_view digits);

// A regular expression that is safe on untrusted text, because matching takes linear time. It has
// no look-ahead and no back references. Positions are in bytes.
//       static const text::Pattern kPassword("^[0-9a-zA-Z]{8,15}$");
class Pattern {
 public:
  struct Match {
    size_t position = 0;
    std::string_view text;                 // in the text that was searched
    std::vector<std::string_view> groups;  // the capture groups, in order
  };

  // Throws std::invalid_argument for an invalid expression.
  explicit Pattern(std::string_view expression, bool ignoreCase = false);
  ~Pattern();

  bool Matches(std::string_view text) const;  // anywhere, unless anchored with ^ and $
  std::optional<Match> Find(std::string_view text, size_t from = 0) const;
  std::vector<Match> FindAll(std::string_view text) const;
  std::string Replace(std::string_view text, std::string_view by) const;  // \1 is the first group

 private:
  struct Compiled;
  std::unique_ptr<Compiled> compiled_;
};

namespace detail {
std::optional<int64_t> ParseSigned(std::string_view text, int64_t min, int64_t max);
std::optional<uint64_t> ParseUnsigned(std::string_view text, uint64_t max);
std::optional<double> ParseReal(std::string_view text);
std::optional<float> ParseSingle(std::string_view text);
}  // namespace detail

template <class T>
  requires std::integral<T> || std::floating_point<T>
std::optional<T> Parse(std::string_view text) {
  if constexpr (std::same_as<T, float>)
    return detail::ParseSingle(text);
  else if constexpr (std::floating_point<T>)
    return detail::ParseReal(text);
  else if constexpr (std::signed_integral<T>)
    return detail::ParseSigned(text, std::numeric_limits<T>::min(), std::numeric_limits<T>::max());
  else
    return detail::ParseUnsigned(text, std::numeric_limits<T>::max());
}

}  // namespace engine::text
