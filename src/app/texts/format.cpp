/*
 * Turns values into display texts: nicknames, win rates, card labels, money amounts and colours,
 * along with text search, a hash and reversible ciphers. The money marks that depend on the
 * language get their units from CurrentUnits, which caches them for the run, then split or scale
 * the amount; those that take negative amounts work on the magnitude and put the sign back at the
 * end. Searching and scrambling work on UTF-16 units, so their positions are not byte offsets.
 */
#include "app/texts/format.h"

#include "app/base/log.h"
#include "app/base/settings.h"
#include "app/data/channel.h"
#include "app/data/game_code.h"
#include "app/device/publisher.h"
#include "app/hub/managers.h"
#include "app/navigation/locator_helper.h"
#include "app/popups/popup.h"
#include "app/texts/localize.h"
#include "app/texts/localize_tables.h"
#include "engine/content/localization.h"
#include "engine/io/crypto.h"
#include "engine/platform/device.h"
#include "engine/platform/store_billing.h"
#include "engine/text/format.h"
#include "engine/text/json.h"
#include "engine/text/text.h"
#include "platform_sdk/wrappers.h"
#include "protocol/Kavrin/Baccarat/BaccaratCustomMode.h"

namespace client {

// Anything else is false, "Y" and "true" included.
bool StringExtension::ToBool(std::string_view text) { return text == "y"; }

// ------------------------------------------------------------------------------------------------

namespace Utils::String {

// nStart counts from 1: Mid("ABCDE", 2, 3) is "BCD".
std::string Mid(std::string_view text, int nStart, int nLength) {
  return text::Substring(text, nStart - 1, nLength);
}
std::string Left(std::string_view text, int nLength) { return text::Substring(text, 0, nLength); }
std::string Right(std::string_view text, int nLength) {
  // A text shorter than nLength comes back whole: 3 characters with nLength 5 give max(-2, 0) = 0
  // as the start.
  return text::Substring(text, std::max(text::Length(text) - nLength, 0));
}

std::string GetZeroFillString(int64_t number, int count) {
  std::string digits = std::to_string(number);
  // Taking the larger size first keeps the unsigned subtraction from wrapping: 7 with count 3
  // gives 3 - 1 = 2 zeros, 1234 with count 3 gives 4 - 4 = 0.
  size_t missing =
      std::max<size_t>(static_cast<size_t>(std::max(count, 0)), digits.size()) - digits.size();
  return std::string(missing, '0') + digits;
}

// --- nicknames

namespace {
bool IsSystemPrefix(std::string_view prefix) {
  // The size test also keeps out an empty prefix, which find would report as present in any
  // string.
  return prefix.size() == 1 &&
         Settings::Current().systemNicknames.find(prefix) != std::string::npos;
}
}  // namespace

// "D-Robert" gives "Rob***", or "Robert" with masking disabled. A system prefix is removed without
// masking, and a name with another prefix, or with none, stays as it is.
std::string ConvertNickName(std::string_view nickname, bool isDisableMasking) {
  std::vector<std::string> parts = text::Split(nickname, "-");
  if (parts.size() >= 2) {
    if (parts[0] == "D") return isDisableMasking ? parts[1] : GetNameChange(parts[1]);
    if (IsSystemPrefix(parts[0])) return parts[1];
  }
  return std::string(nickname);
}

std::string GetNameChange(std::string_view name) {
  int length = text::Length(name);
  // At least one character of a name is masked and at most three are shown: "Al" becomes "A*", and
  // a single letter becomes "*".
  int kept = std::clamp(length - 1, 0, 3);
  return text::Substring(name, 0, kept) + std::string(static_cast<size_t>(length - kept), '*');
}

bool isDisableNickName(std::string_view nickname) {
  size_t hyphen = nickname.find('-');
  return hyphen != nickname.npos && IsSystemPrefix(nickname.substr(0, hyphen));
}

void NickNameCopy(std::string_view nickname) {
  if (nickname.empty()) return;
  // Copied without prefix and unmasked, so the clipboard can hold more of the name than a masked
  // display shows.
  std::string name = ConvertNickName(nickname, true);
  Device::Current().clipboard = name;
  Managers::Publisher().CurrentPlatform().CopyStringToClipboard(name);
  Managers::Popup().ShowAlramPopup(LocalizeWapper::GetString("TEXT_COPYNICKNAME"), 2);
}

// --- numbers

std::string GetStringWinRate(int win, int total) {
  // No games played counts as 0 instead of dividing by zero. 1 win of 3 gives 33.3%.
  return GetStringWinRate(total < 1 ? 0.f
                                    : static_cast<float>(win) * 100 / static_cast<float>(total));
}
std::string GetStringWinRate(float rate) { return ToText(rate, "F1") + "%"; }

std::string ConvetCardNumber(int cardNumber) {
  // Indexed from 0, so card 0 is "2" and card 12 is the ace; numbers outside give an empty text.
  constexpr const char* labels[] = {"2", "3",  "4", "5", "6", "7", "8",
                                    "9", "10", "J", "Q", "K", "A"};
  return cardNumber >= 0 && cardNumber < std::ssize(labels) ? labels[cardNumber] : "";
}

// --- searching

std::vector<int> ComputeLPSArray(std::u16string_view pattern) {
  // lps[i] is the length of the longest proper prefix of the pattern that also ends at i: "abab"
  // gives 0, 0, 1, 2. After a mismatch the next shorter prefix is tried without moving i.
  std::vector<int> lps(pattern.size());
  for (size_t i = 1, length = 0; i < pattern.size();) {
    if (pattern[i] == pattern[length])
      lps[i++] = static_cast<int>(++length);
    else if (length > 0)
      length = static_cast<size_t>(lps[length - 1]);
    else
      ++i;
  }
  return lps;
}

std::vector<int> SearchString(std::string_view text, std::string_view pattern) {
  std::u16string in = text::ToUnits(text), what = text::ToUnits(pattern);
  std::vector<int> found;
  // An empty pattern has no first unit to compare and no last entry in lps.
  if (what.empty()) return found;
  std::vector<int> lps = ComputeLPSArray(what);
  // The search never steps back in the text: after a mismatch, lps tells how much of the pattern
  // still matches.
  for (size_t at = 0, matched = 0; at < in.size(); ++at) {
    while (matched > 0 && in[at] != what[matched]) matched = static_cast<size_t>(lps[matched - 1]);
    if (in[at] == what[matched]) ++matched;
    if (matched < what.size()) continue;
    found.push_back(static_cast<int>(at + 1 - matched));
    // Going on from the longest prefix that still fits finds overlapping matches: "aa" in "aaa" is
    // found at 0 and at 1.
    matched = static_cast<size_t>(lps.back());
  }
  return found;
}

// --- ciphers

std::string GetHashString(std::string_view text) try {
  // Lower case first, so texts that differ only in case share a hash. Base64 is applied to the hex
  // form of the digest, not to its raw bytes.
  return crypto::Base64(crypto::Hex(crypto::Md5(text::ToLower(text))));
} catch (const std::exception& error) {
  DebugLog::KELog(std::string("GetHashString Error :") + error.what());
  return {};
}

namespace {
// The cipher's key: the text, cut or padded with zeros. It also serves as the vector.
std::array<uint8_t, 16> KeyOf(std::string_view text) {
  std::array<uint8_t, 16> key{};
  // Cutting to the array's size first keeps the copy inside it.
  std::ranges::copy(text.substr(0, key.size()), key.begin());
  return key;
}
}  // namespace

std::string Encrypt(std::string_view text, std::string_view key) {
  return crypto::Base64(crypto::EncryptCbc(text, KeyOf(key), KeyOf(key)));
}
std::optional<std::string> Decrypt(std::string_view text, std::string_view key) {
  // Text that is not Base64 gives no value, as does a failed decryption; the key must be the one
  // given to Encrypt.
  std::optional<crypto::Bytes> bytes = crypto::FromBase64(text);
  if (bytes) bytes = crypto::DecryptCbc(*bytes, KeyOf(key), KeyOf(key));
  return bytes ? std::optional(crypto::ToString(*bytes)) : std::nullopt;
}

namespace {
// Unit 0 is the text's length; the next units give the positions of its characters, all after
// kFirstPlace. The other units are random.
constexpr size_t kUnits = 128;
// Positions run from 48 to 121, which leaves units 1 to 47 for the list of positions. A text
// therefore has at most 47 units, and the 74 places are enough for it.
constexpr int kFirstPlace = 48, kPlacesEnd = 122;
}  // namespace

std::string EncryptCustom(std::string_view text) {
  std::u16string in = text::ToUnits(text);
  // Characters outside the basic plane take two surrogate units, from 0xd800 to 0xdfff. Scattered
  // apart, the halves would not survive the conversion from units to text.
  bool hasHalves = std::ranges::any_of(in, [](char16_t c) { return c >= 0xd800 && c < 0xe000; });
  if (in.size() >= kFirstPlace || hasHalves)
    throw std::invalid_argument("too long, or with characters that can't be scrambled");
  std::u16string units(kUnits, 0);
  // Everything is filled with noise first; the length, the positions and the characters then
  // overwrite their units.
  for (char16_t& unit : units) unit = static_cast<char16_t>(RandomInt(kFirstPlace, kPlacesEnd));
  units[0] = static_cast<char16_t>(in.size());
  std::vector<char16_t> places(kPlacesEnd - kFirstPlace);
  std::iota(places.begin(), places.end(), kFirstPlace);
  std::ranges::shuffle(places, App::Current().Random());
  // With places 70 and 55, "Hi" puts 70 in unit 1 and "H" in unit 70, then 55 in unit 2 and "i" in
  // unit 55. Shuffled places are distinct, so no character overwrites another.
  for (size_t i = 0; i < in.size(); ++i) {
    units[i + 1] = places[i];
    units[places[i]] = in[i];
  }
  return crypto::Base64(text::FromUnits(units));
}

std::optional<std::string> DecryptCustom(std::string_view text) {
  std::optional<crypto::Bytes> bytes = crypto::FromBase64(text);
  if (!bytes) return std::nullopt;
  std::u16string units = text::ToUnits(crypto::ToString(*bytes)), out;
  // The size is tested before unit 0 is read. A length below 48 keeps the loop within the list of
  // positions.
  if (units.size() != kUnits || units[0] >= kFirstPlace) return std::nullopt;
  for (size_t i = 1; i <= units[0]; ++i) {
    // A damaged position would otherwise read past the end.
    if (units[i] >= kUnits) return std::nullopt;
    out += units[units[i]];
  }
  return text::FromUnits(out);
}

bool IsKeyExistInJson(const Json* node, std::string_view key) {
  // The order matters: the node must be there and be an object before it is asked for the key.
  return node && !key.empty() && node->IsObject() && node->Has(key);
}

}  // namespace Utils::String

// ------------------------------------------------------------------------------------------------

namespace Utils::Money {

namespace {

using Units = LocalizeMoneyUnit::Data;

// The money units of the current language, or of the last language if it has none. Null before the
// table is loaded.
const Units* CurrentUnits() {
  struct Cache {
    std::optional<Units> units;
  };
  std::optional<Units>& units = RunState<Cache>().units;
  // The language is compared at each call, so a change of language takes effect without a reset.
  std::string culture = Localization::Current().CultureName();
  if (!units || units->language != culture)
    if (Ref<LocalizeMoneyUnit> table = LocalizeMoneyUnit::Get())
      if (const Units* found = table->GetMoneyUnit(culture);
          found && (!units || units->language != found->language))
        units = *found;
  // Points into the cache, so a later call after a change of language can overwrite what the
  // caller sees.
  return units ? &*units : nullptr;
}

// The largest unit that is not above the amount; null: none.
const LocalizeMoneyUnit::Unit* FindUnit(const Units& units, int64_t amount) {
  // Going backwards finds the largest unit only because the table lists them in ascending order.
  for (const LocalizeMoneyUnit::Unit& unit : std::views::reverse(units.units))
    if (unit.value > 0 && unit.value <= amount) return &unit;
  return nullptr;
}

// Cut off, not rounded: 1,290 is 1.2K.
double InUnits(int64_t amount, const LocalizeMoneyUnit::Unit& unit, int steps) {
  // The wide type keeps the product from overflowing, as a large amount times 1000 would in 64
  // bits. For 1,290 with a unit of 1,000 and 10 steps, 12,900 / 1,000 is cut to 12, and 12 / 10 is
  // 1.2.
  return static_cast<double>(static_cast<__int128>(amount) * steps / unit.value) / steps;
}

int64_t Magnitude(int64_t money) {
  // The lowest value has no positive counterpart in 64 bits, so the highest one, smaller by 1,
  // stands in for it.
  return money == std::numeric_limits<int64_t>::min() ? std::numeric_limits<int64_t>::max()
                                                      : std::abs(money);
}
std::string Signed(int64_t money, std::string text) {
  return money < 0 ? "-" + std::move(text) : text;
}

}  // namespace

std::string GetMoneyMarkString(int64_t money, int count, std::string_view separator,
                               std::string_view unitFormat, std::string_view markType) {
  if (money == 0) return "0";
  if (unitFormat.empty()) unitFormat = "{0}{1}";
  std::vector<std::string> parts;
  // Split as a magnitude, since the search for units works on positive amounts only.
  for (const MoneyUnitPart& part : GetMoneyMarkUnit(Magnitude(money), count))
    parts.push_back(Format(unitFormat, ToText(part.count, markType), part.unit));
  return Signed(money, text::Join(parts, separator));
}
std::string GetMoneyMarkLong(int64_t money, std::string_view unitFormat) {
  return GetMoneyMarkString(money, -1, " ", unitFormat);
}
std::string GetMoneyMarkShort(int64_t money, std::string_view unitFormat) {
  return GetMoneyMarkString(money, 1, " ", unitFormat);
}

// With units M and K, 2,005,300 gives 2 M, 5 K and 300. A count of 2 stops after 5 K and drops the
// 300; a count of 0 or less sets no limit.
std::vector<MoneyUnitPart> GetMoneyMarkUnit(int64_t money, int count) {
  const Units* units = money ? CurrentUnits() : nullptr;
  if (!units) return {{money, ""}};
  size_t most = count > 0 ? static_cast<size_t>(count) : SIZE_MAX;
  std::vector<MoneyUnitPart> parts;
  int64_t rest = money;
  for (const LocalizeMoneyUnit::Unit& unit : std::views::reverse(units->units)) {
    if (parts.size() == most) break;
    // Units above the amount are skipped only before the first part. Later ones are added even
    // with a zero, so they use up the count: 2,000,300 with a count of 2 gives only 2 M.
    if (unit.value <= 0 || (parts.empty() && unit.value > rest)) continue;
    parts.push_back({rest / unit.value, unit.text});
    rest %= unit.value;
  }
  if (parts.size() < most) parts.push_back({rest, ""});
  // Zeros go last, after they have counted towards the limit.
  std::erase_if(parts, [](const MoneyUnitPart& part) { return part.count == 0; });
  return parts;
}

std::string GetShortMoneyMark(int64_t money) {
  const Units* units = CurrentUnits();
  if (!units) return "0";
  const LocalizeMoneyUnit::Unit* unit = FindUnit(*units, money);
  // Amounts below the smallest unit, zero and negative ones included, are written out as plain
  // numbers.
  if (!unit) return std::to_string(money);
  return ToText(InUnits(money, *unit, 10), "F1") + unit->text;
}

std::string GetGlobalMoneyMark(int64_t money, int64_t digit) {
  const Units* units = money ? CurrentUnits() : nullptr;
  if (!units) return "0";
  int64_t amount = Magnitude(money);
  // Amounts up to digit are written in full, without a unit.
  const LocalizeMoneyUnit::Unit* unit = amount > digit ? FindUnit(*units, amount) : nullptr;
  if (!unit) return Signed(money, ToText(amount, "#,#.###"));
  std::string text = ToText(InUnits(amount, *unit, 1000), "#,#.###");
  // If the text is too long, only decimals are dropped, so that the amount stays right.
  std::string_view point = CurrentCulture().decimalPoint;
  int whole = text::IndexOf(text, point);
  // With displayLength 4, 1,234,567 is first "1.234" with unit M. The unit leaves room for 3
  // characters, which gives "1.2M". With room for 2 the cut would end on the decimal point, so it
  // moves before it and gives "1M". Whole digits are kept even when they exceed the room.
  if (int room = units->displayLength - text::Length(unit->text);
      whole >= 0 && text::Length(text) > room)
    text = text::Substring(text, 0, room > whole + 1 ? room : whole);
  return Signed(money, text + unit->text);
}

std::string GetMoneyMarkKR(int64_t money, int maxStep) {
  // Each unit is 10,000 times the one before, and the five groups cover the whole 64-bit range.
  constexpr std::string_view szMoneyMarkCaption[] = {"", "만", "억", "조", "경"};
  if (money == 0) return "0";
  std::vector<std::string> groups;  // the lowest first
  int64_t rest = Magnitude(money);
  for (std::string_view unit : szMoneyMarkCaption) {
    // Empty groups are left out and so do not count towards maxStep: 123,456,789 gives
    // 1억2345만6789.
    if (rest % 10000) groups.push_back(std::to_string(rest % 10000).append(unit));
    rest /= 10000;
  }
  // The lowest groups are dropped, so with maxStep 2 the same amount gives 1억2345만.
  if (maxStep > 0 && std::ssize(groups) > maxStep)
    groups.erase(groups.begin(), groups.end() - maxStep);
  std::ranges::reverse(groups);
  return Signed(money, text::Join(groups, ""));
}

// The invariant culture keeps commas as separators whatever the player's language.
std::string GetCommaNumber(int64_t money) { return ToText(money, "N0", InvariantCulture()); }

std::string GetMoneyUnit(std::string_view productId) {
  if (Managers::Publisher().CurrentPublisher().GetPaymentType() !=
      PublisherBase::PaymentType::Xsolla) {
    const platform::StoreItem* product = Managers::VyrexIAP().GetProductInfoFromLudraIAP(productId);
    // A product that is not found has no currency, and the text is empty.
    return product ? product->isoCurrency : "";
  }
  std::string code = Managers::VyrexIAP().GetCurrencyCode();
  if (code == "TWD") return " NT$";
  // Codes other than these and TWD are shown as USD.
  return code == "HKD" || code == "IDR" ? code : "USD";
}

}  // namespace Utils::Money

// ------------------------------------------------------------------------------------------------

namespace Utils::Color {

using engine::Color;

Color StrToColor(std::string_view text) {
  std::u16string digits = text::ToUnits(text::ToLower(text::Replace(text, "#", "")));
  // Any other length gives a fully transparent colour.
  if (digits.size() != 6) return {0, 0, 0, 0};
  auto digit = [&](size_t at) {
    size_t value = std::u16string_view(u"0123456789abcdef").find(digits[at]);
    // A character that is not a hex digit counts as 0.
    return value == std::u16string_view::npos ? 0.f : static_cast<float>(value);
  };
  // Two digits make one channel: "80" is 8 * 16 + 0 = 128, and 128 / 255 is about 0.5.
  auto channel = [&](size_t at) { return (digit(at) * 16 + digit(at + 1)) / 255; };
  return {channel(0), channel(2), channel(4), 1};
}

std::string ColorToStr(const Color& color) {
  std::string text;
  // Alpha is written too, so the text has eight digits and no "#", a form StrToColor does not
  // take. Fractions are cut: 0.5 * 255 = 127.5 becomes "7F".
  for (float channel : {color.r, color.g, color.b, color.a})
    text += ToText(static_cast<int>(channel * 255), "X2");
  return text;
}

namespace {

struct Gradient {
  // White at both ends is what channels and games without colours of their own get.
  std::string_view leftTop = "#ffffff", rightBottom = "#ffffff";
};

Gradient GradientOf(CASINO_CHANNEL channel) {
  switch (channel) {
    case CASINO_CHANNEL::CHANNEL_ROOKIE: return {"#c28bb6", "#fbf5fe"};
    case CASINO_CHANNEL::CHANNEL_PRO: return {"#8782cb", "#ece3fe"};
    case CASINO_CHANNEL::CHANNEL_MASTER: return {"#ab74d2", "#facafe"};
    case CASINO_CHANNEL::CHANNEL_GRAND: return {"#d09d7a", "#fcf8da"};
    case CASINO_CHANNEL::CHANNEL_LEGEND: return {"#f8cb57", "#fffffd"};
    default: return {};
  }
}
Gradient GradientOf(int gameCode) {
  switch (gameCode) {
    case GAME_CODE_BACCARAT:
      // The mode is read at each call, so the colours for the same game code can change with it.
      if (LocatorHelper::GetBaccaratCustomMode() == Kavrin::Baccarat::BaccaratCustomMode::SuperSix)
        return {"#ff8685", "#ffecff"};
      return {"#d2856a", "#fbecd9"};
    case GAME_CODE_BLACKJACK: return {"#b891ff", "#e8dafe"};
    case GAME_CODE_TAISAI: return {"#ffa485", "#fff1ff"};
    default: return {};
  }
}

}  // namespace

Color GetChannelEmblemGradientLeftTopColor(CASINO_CHANNEL channel) {
  return StrToColor(GradientOf(channel).leftTop);
}
Color GetChannelEmblemGradientLeftTopColor(int gameCode) {
  return StrToColor(GradientOf(gameCode).leftTop);
}
Color GetChannelEmblemGradientRightBottomColor(CASINO_CHANNEL channel) {
  return StrToColor(GradientOf(channel).rightBottom);
}
Color GetChannelEmblemGradientRightBottomColor(int gameCode) {
  return StrToColor(GradientOf(gameCode).rightBottom);
}

}  // namespace Utils::Color
}  // namespace client
