/*
 * Resolves backslash escapes, strips line feeds, tabs and blanks, and on request lays the result
 * out again with indentation. ToPrettyPrint starts from the output of ToMinifyPrint and walks it
 * once, with a bracket depth and an in-string flag as its only state. The Take functions share one
 * view of the remaining text and shorten it by what they consume.
 */
#include "devtools/pages/json_formatter.h"

#include "app/screen.h"

namespace slots::devtools {

using namespace engine;

namespace {

char16_t TakeHex(std::u16string_view& rest, size_t digits) {
  // substr stops at the end of the text, so too few digits may still parse; the size test below
  // refuses them.
  std::optional<uint64_t> code = text::ParseHex(text::FromUnits(rest.substr(0, digits)));
  if (rest.size() < digits || !code) throw std::invalid_argument("too few hexadecimal digits");
  rest.remove_prefix(digits);
  return static_cast<char16_t>(*code);
}

char16_t TakeControl(std::u16string_view& rest) {
  // An empty rest becomes 0, which the range test refuses.
  int letter = rest.empty() ? 0 : rest[0];
  // Makes both cases equal: c is 99, becomes 67, and 67 less 64 gives 3.
  if (letter >= 'a' && letter <= 'z') letter -= 'a' - 'A';
  if (letter < '@' || letter > '_') throw std::invalid_argument("no control character");
  rest.remove_prefix(1);
  return static_cast<char16_t>(letter - '@');
}

// Takes what follows a backslash, and returns the character that it stands for.
char16_t TakeEscape(std::u16string_view& rest) {
  constexpr std::u16string_view kLetters = u"abefnrtv", kMeanings = u"\a\b\x1b\f\n\r\t\v";
  auto octalFollows = [&] { return !rest.empty() && rest[0] >= '0' && rest[0] <= '7'; };
  if (octalFollows()) {
    // Takes up to three digits and keeps the low eight bits: 101 gives 65, and 777 is 511 and
    // gives 255.
    int code = 0;
    for (int i = 0; i < 3 && octalFollows(); ++i, rest.remove_prefix(1))
      code = code * 8 + (rest[0] - '0');
    return static_cast<char16_t>(code & 0xFF);
  }
  // Unescape calls this only with something left after the backslash.
  char16_t kind = rest[0];
  rest.remove_prefix(1);
  // The two strings run in parallel, so a letter and its meaning must keep the same position.
  if (size_t at = kLetters.find(kind); at != kLetters.npos) return kMeanings[at];
  if (kind == 'x' || kind == 'u') return TakeHex(rest, kind == 'x' ? 2 : 4);
  if (kind == 'c') return TakeControl(rest);
  // What remains is punctuation, such as a quote, slash or backslash, and stands for itself.
  if (text::IsLetterOrDigit(kind) || kind == '_') throw std::invalid_argument("unknown escape");
  return kind;
}

std::string Unescape(std::string_view escaped) {
  std::u16string units = text::ToUnits(escaped), plain;
  for (std::u16string_view rest = units; !rest.empty();) {
    char16_t unit = rest[0];
    rest.remove_prefix(1);
    // A backslash that ends the text is dropped.
    if (unit != '\\')
      plain += unit;
    else if (!rest.empty())
      plain += TakeEscape(rest);
  }
  return text::FromUnits(plain);
}

}  // namespace

std::string JsonFormatter::ToMinifyPrint(std::string_view json) {
  std::string minified = Unescape(json);
  std::erase_if(minified, [](char c) { return c == '\n' || c == '\t' || c == ' '; });
  return minified;
}

std::string JsonFormatter::ToPrettyPrint(std::string_view json, IndentType indentType,
                                         int indentSize) {
  if (indentType != IndentType::Space && indentType != IndentType::Tab)
    throw std::out_of_range("indentType");
  const std::string source = ToMinifyPrint(json);
  std::string pretty;
  int depth = 0;
  auto breakLine = [&] {
    // Must come before the cast below, which would turn a negative depth into a huge length.
    if (depth < 0) throw std::invalid_argument("a bracket closes nothing");
    bool tabs = indentType == IndentType::Tab;
    pretty += '\n';
    pretty.append(static_cast<size_t>(depth * (tabs ? 1 : indentSize)), tabs ? '\t' : ' ');
  };

  bool inString = false;
  for (size_t i = 0; i < source.size(); ++i) {
    char c = source[i];
    if (c == '"' && i > 0 && source[i - 1] != '\\') inString = !inString;
    if (!inString && (c == '}' || c == ']')) {
      // Lowered before the break, so the closing bracket lines up with the line that opened it.
      --depth;
      breakLine();
    }
    pretty += c;
    if (inString) continue;
    if (c == ':') {
      // An empty array stays on one line. At the last character the look ahead reads the string's
      // terminating null.
      pretty += ' ';
    } else if (c == '[' && source[i + 1] == ']') {
      pretty += source[++i];
    } else if (c == '{' || c == '[' || c == ',') {
      // A bracket adds one level, a comma none.
      depth += c != ',';
      breakLine();
    }
  }
  return pretty;
}

}  // namespace slots::devtools
