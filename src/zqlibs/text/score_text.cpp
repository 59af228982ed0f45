/*
 * Shortens amounts to a whole part, one decimal and a unit letter, picked from a table by field
 * width. CasinoTextConverter offers this as static functions and, when created, installs them in
 * the shared TextConversions, whose methods log an error and fall back while a function is
 * missing. ConvertToScore uses the same table but writes its own format into a text component.
 */
#include "zqlibs/text/score_text.h"

#include "engine/ui/font.h"
#include "engine/ui/text.h"
#include "zqlibs/debug.h"
#include "zqlibs/text/ludra_text.h"
#include "zqlibs/text/strings.h"

namespace client::zq {

FIELDS(CasinoTextConverter, fontTarget)
FIELDS(ConvertToScore, textFieldType, canvasTextTarget, zqTextTarget)

namespace {

constexpr int64_t kMillion = 1'000'000, kBillion = 1'000 * kMillion;
constexpr int64_t kTrillion = 1'000 * kBillion, kQuadrillion = 1'000 * kTrillion;

// In the order in which they are tried.
constexpr struct {
  // Shorten takes the first row that fits, so within one width the larger units have to come
  // first.
  int width;
  std::string_view letter;
  // A unit may start later than its divisor: with width 4, 9999 stays whole and 10000 becomes
  // 10.0K. With width 6, five billion is still below the start of B and becomes 5000.0M.
  int64_t divisor, from;
} kScoreUnits[] = {
    {3, "Q", kQuadrillion, kQuadrillion},
    {3, "T", kTrillion, kTrillion},
    {3, "B", kBillion, kBillion},
    {3, "M", kMillion, kMillion},
    {3, "K", 1'000, 1'000},
    {4, "Q", kQuadrillion, kQuadrillion},
    {4, "T", kTrillion, kTrillion},
    {4, "B", kBillion, kBillion},
    {4, "M", kMillion, kMillion},
    {4, "K", 1'000, 10'000},
    {6, "T", kTrillion, 10 * kTrillion},
    {6, "B", kBillion, 10 * kBillion},
    {6, "M", kMillion, kMillion},
    {8, "B", kBillion, kTrillion},
    {8, "M", kMillion, 100 * kMillion},
};

struct ShortScore {
  int64_t whole;
  int64_t decimal = 0;
  std::string_view letter{};  // empty: it was not shortened
};

ShortScore Shorten(int64_t score, int width) {
  for (const auto& unit : kScoreUnits)
    if (unit.width == width && score >= unit.from)
      return {score / unit.divisor, score % unit.divisor / (unit.divisor / 10), unit.letter};
  // Reached by small amounts and by widths without rows; negative amounts become 0.
  return {std::max<int64_t>(score, 0)};
}

int WidthOf(TextFieldType field) {
  switch (field) {
    case TextFieldType::TextField_Third: return 3;
    case TextFieldType::TextField_Fourth: return 4;
    case TextFieldType::TextField_Sixth: return 6;
    case TextFieldType::TextField_Eightieth: return 8;
    // No row has width 0, so a normal field shows the amount in full.
    default: return 0;
  }
}

}  // namespace

void TextConversions::InstallStandard() {
  ConvertToMultilanguage = CasinoTextConverter::ConvertToMultilanguage;
  ConvertToNumberSymbol = CasinoTextConverter::ConvertToNumberSymbol;
  ConvertToCountryType = CasinoTextConverter::ConvertToCountryType;
}

std::string TextConversions::Translated(const std::string& text) const {
  if (ConvertToMultilanguage) return ConvertToMultilanguage(text);
  zqDebug::LogError("ConvertToMultilanguage Func is not assigned.");
  return text;
}

std::string TextConversions::Shortened(double value, int count) const {
  if (ConvertToNumberSymbol) return ConvertToNumberSymbol(value, count);
  zqDebug::LogError("ConvertToNumberSymbol Func is not assigned.");
  return ToText(value);
}

std::string TextConversions::AsCurrency(double value) const {
  if (ConvertToCountryType) return ConvertToCountryType(value);
  zqDebug::LogError("ConvertToCountryType Func is not assigned.");
  return ToText(value);
}

// The functions and the font are shared, so a converter created later replaces those of an earlier
// one.
void CasinoTextConverter::OnCreated() {
  CasinoTextShared::Current().InstallStandard();
  CasinoTextShared::Current().peloraFont = fontTarget;
}

std::string CasinoTextConverter::ConvertToLong(int64_t score, int count) {
  ShortScore parts = Shorten(score, count);
  std::string text = GetCurrencyFormat(parts.whole, CountryType::AMERICA, false, false);
  // A zero decimal is left out: 1,000,000 in a field of 3 is "1M", where ConvertToScore shows
  // "1.0M".
  if (parts.decimal > 0) text += Format(".{0}", parts.decimal);
  return text.append(parts.letter);
}

std::string CasinoTextConverter::ConvertToNumberSymbol(double numValue, int count) {
  constexpr double kLargest = 9e18;  // still fits a whole number
  // Capped before the cast, which is undefined beyond the range of int64_t. Values below 1, and
  // NaN, give 0.
  return ConvertToLong(numValue >= 1 ? static_cast<int64_t>(std::min(numValue, kLargest)) : 0,
                       count);
}

std::string CasinoTextConverter::ConvertToCountryType(double numValue) {
  return GetCurrencyFormat(numValue, CountryType::AMERICA, true, true);
}

void ConvertToScore::SetText(std::string text) {
  text_ = std::move(text);
  // The canvas text wins where both targets are set. Without a target text_ still keeps the text.
  if (canvasTextTarget)
    canvasTextTarget->text = text_;
  else if (zqTextTarget)
    zqTextTarget->SetText(text_);
  else
    zqDebug::LogError("text component is not exist.");
}

void ConvertToScore::SetValue(int64_t value) {
  // Keeps the exact amount, of which the text may show only a shortened form.
  value_ = value;
  ShortScore parts = Shorten(value, WidthOf(textFieldType));
  SetText(parts.letter.empty() ? std::to_string(parts.whole)
                               : Format("{0}.{1}{2}", parts.whole, parts.decimal, parts.letter));
}

// Clearing shows an empty text, not a "0"; with false nothing changes.
void ConvertToScore::SetInitValue(bool clear) {
  if (!clear) return;
  value_ = 0;
  SetText({});
}

}  // namespace client::zq
