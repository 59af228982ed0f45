/*
 * Looks up translated texts by key and maps language codes, games, channels and seeds to the names
 * used elsewhere. Most lookups end in GetString, which falls back to the key itself, so a missing
 * translation shows up on screen and in the log instead of as a blank. GetKeyString builds whole
 * messages: it translates the parameters, fills them in, and lets WithParticles choose the Korean
 * particles last. The code mappings work on the names of enum members, with a fixed value for
 * Korean and for codes without a match.
 */
#include "app/texts/localize.h"

#include "app/base/log.h"
#include "app/data/channel.h"
#include "app/data/game_code.h"
#include "app/texts/format.h"
#include "engine/content/localization.h"
#include "engine/text/text.h"
#include "platform_sdk/language_codes.h"
#include "platform_sdk/web_view_types.h"
#include "protocol/Kavrin/KeyString.h"

namespace client {

namespace LocalizeWapper {

std::string GetString(std::string_view key) {
  std::string translation = Localization::Current().Translate(key);
  if (!translation.empty()) return translation;
  DebugLog::KELog("LocalizeWapper.GetString : Invaild LocalizeKey - " + std::string(key));
  return std::string(key);
}

namespace {

// Whether what ends there is spoken with a consonant at its end; none if the sign doesn't tell.
std::optional<bool> EndsInConsonant(std::string_view text) {
  if (text.empty()) return std::nullopt;
  const char last = text.back();
  // Read in Korean, these digits end in a consonant, such as 1 (일) or 3 (삼); 2, 4, 5 and 9 end in
  // a vowel.
  if (last >= '0' && last <= '9') return std::string_view("013678").find(last) != text.npos;
  constexpr size_t kBytes = 3;  // of a Hangul syllable
  // Only the last three bytes are decoded: a Hangul syllable gives exactly one unit, while three
  // Latin letters give three and are turned down below.
  const std::u16string units =
      text::ToUnits(text.substr(text.size() - std::min(kBytes, text.size())));
  constexpr char16_t kFirst = u'가', kLast = u'힣', kEndings = 28;  // the first of these is none
  if (units.size() != 1 || units[0] < kFirst || units[0] > kLast) return std::nullopt;
  // Unicode orders the syllables in blocks of 28 per consonant and vowel pair, the first of each
  // block having no final consonant. 각 is at offset 1, so true; 나 is at 1176 = 42 * 28, so false.
  return (units[0] - kFirst) % kEndings != 0;
}

}  // namespace

// Each pair is 8 bytes: the form after a consonant at 0, a bracket, the form after a vowel at 4, a
// bracket. "사과을(를)" thus becomes "사과를", and "책을(를)" becomes "책을". Where the preceding sign doesn't
// tell, both forms stay, and the search goes on behind the first syllable.
std::string WithParticles(std::string text) {
  constexpr size_t kSyllable = 3;
  for (std::string_view both : {"을(를)", "이(가)", "은(는)"})
    for (size_t at = text.find(both); at != text.npos; at = text.find(both, at + kSyllable))
      if (auto consonant = EndsInConsonant(std::string_view(text).substr(0, at)))
        text.replace(at, both.size(), both.substr(*consonant ? 0 : kSyllable + 1, kSyllable));
  return text;
}

std::string AppName() { return Localization::Current().AppName(); }

// An unknown language falls back to the current one through GetString. A known language that lacks
// the key gives the key itself, without a log entry.
std::string GetStringOverrideLanguage(std::string_view key, std::string_view languageCode) {
  const Localization& all = Localization::Current();
  std::string language = all.FindLanguage(languageCode);
  if (language.empty()) {
    DebugLog::KELog("GetStringOverrideLanguage overrideLanguage null - " +
                    std::string(languageCode));
    return GetString(key);
  }
  std::string translation = all.Translate(key, language);
  return translation.empty() ? std::string(key) : translation;
}

std::string GetKeyString(const Kavrin::KeyString& text) {
  // Without parameters the text skips formatting and the choice of particles, so placeholders in
  // it would stay as they are.
  if (text.parameters.empty()) return GetString(text.key);
  // A parameter with a "#" anywhere is itself a key: "#TEXT_LCUTIL_SLOT" is looked up as
  // "TEXT_LCUTIL_SLOT". The work is done on a copy, as the message is const.
  std::vector<std::string> parameters = text.parameters;
  for (std::string& each : parameters)
    if (each.find('#') != std::string::npos) each = GetString(text::Replace(each, "#", ""));
  // The particles depend on the word before them, which is often a parameter, so they can be
  // chosen only after filling in.
  return WithParticles(FormatList(GetString(text.key), parameters));
}

}  // namespace LocalizeWapper

// ------------------------------------------------------------------------------------------------

namespace Utils::Localize {

namespace {

bool IsKorean(std::string_view languageCode) {
  return languageCode.find("ko") != languageCode.npos;
}
const std::string& CurrentCode() { return Localization::Current().LanguageCode(); }

// The first member whose name is part of the code, or has it as a part, in any letter case.
template <class E>
E FindCode(std::string_view code, E otherwise) {
  // The order of the entries decides between several matches. An empty code is ruled out because
  // it would be part of every name.
  for (const EnumEntry& entry : EnumEntries<E>())
    if (!code.empty() &&
        (text::ContainsIgnoreCase(code, entry.name) || text::ContainsIgnoreCase(entry.name, code)))
      return static_cast<E>(entry.value);
  return otherwise;
}

// One template serves the four channel enums, which must therefore share the numbers 1 to 5; other
// values give an empty title.
template <class Channel>
std::string ChannelTitle(Channel channel) {
  switch (static_cast<int>(channel)) {
    case 1: return LocalizeWapper::GetString("TEXT_SERVER_CHANNEL_NAME_ROOKIE");
    case 2: return LocalizeWapper::GetString("TEXT_SERVER_CHANNEL_NAME_PRO");
    case 3: return LocalizeWapper::GetString("TEXT_SERVER_CHANNEL_NAME_MASTER");
    case 4: return LocalizeWapper::GetString("TEXT_SERVER_CHANNEL_NAME_GRAND");
    case 5: return LocalizeWapper::GetString("TEXT_SERVER_CHANNEL_NAME_LEGEND");
    default: return {};
  }
}

}  // namespace

bool IsCNLanguage() { return CurrentCode() == "zh-CN" || CurrentCode() == "zh-TW"; }

vyrex::CountryCode GetCountryCode(std::string_view languageCode) {
  using enum vyrex::CountryCode;
  return IsKorean(languageCode) ? US : FindCode(languageCode, US);
}
vyrex::LanguageCode GetLanguageCode(std::string_view languageCode) {
  using enum vyrex::LanguageCode;
  return IsKorean(languageCode) ? en : FindCode(languageCode, en);
}
vyrex::WebViewLocaleCode GetWebViewLocaleCode(std::string_view languageCode) {
  using enum vyrex::WebViewLocaleCode;
  // Goes through the country's name rather than the language code: the country US is found as a
  // part of "en_US".
  return IsKorean(languageCode) ? en_US : FindCode(EnumName(GetCountryCode(languageCode)), en_US);
}

// These short names are a set of their own: "ko", "zh-CN" and "zh-TW" must match exactly, and any
// other code takes the member name that GetLanguageCode finds.
std::string GetCountryName() {
  const std::string& code = CurrentCode();
  if (code == "ko") return "kr";
  if (code == "zh-CN") return "ch";
  if (code == "zh-TW") return "ta";
  return EnumName(GetLanguageCode(code));
}

std::string GameCodeTo(int gameCode) {
  auto key = [&] {
    switch (gameCode) {
      case GAME_CODE_POKER: return "TEXT_LCUTIL_POKER";
      case GAME_CODE_BADUKI: return "TEXT_LCUTIL_BADUKI";
      case GAME_CODE_NEWPOKER: return "TEXT_LCUTIL_NEWPOKER";
      case GAME_CODE_HOLDEM: return "TEXT_LCUTIL_HOLDEM";
      case GAME_CODE_BACCARAT: return "TEXT_LCUTIL_BACCARAT";
      case GAME_CODE_BLACKJACK: return "TEXT_LCUTIL_BLACKJACK";
      case GAME_CODE_TAISAI: return "TEXT_LCUTIL_DAISAI";
      case GAME_CODE_SLOT: return "TEXT_LCUTIL_SLOT";
      // An unknown game still gets a text of its own, not an empty one.
      default: return "TEXT_LCUTIL_NO";
    }
  };
  return LocalizeWapper::GetString(key());
}

std::string GetStringPlayCount(int64_t playCount) {
  return LocalizeWapper::Format("TEXT_G_PLAYCOUNT", Utils::Money::GetCommaNumber(playCount));
}

std::string SetBctTitle(Kavrin::Baccarat::TCHANNEL_CODE channel) { return ChannelTitle(channel); }
std::string SetBljTitle(Kavrin::BlackJack::TCHANNEL_CODE channel) { return ChannelTitle(channel); }
std::string SetTaisaiTitle(Kavrin::Taisai::TCHANNEL_CODE channel) { return ChannelTitle(channel); }
std::string SetCasinoChannelTitle(CASINO_CHANNEL channel) { return ChannelTitle(channel); }

// Returns the key, not its translation, so the caller has to look it up. Only the exact seeds
// count: 1000 gives the PRO key, 2000 an empty string.
std::string GetLocalStringToSeedRoomName(int64_t seed) {
  switch (seed) {
    case 1: return "TEXT_SERVER_CHANNEL_NAME_ROOKIE";
    case 10: return "TEXT_SERVER_CHANNEL_NAME_AMATEUR";
    case 100: return "TEXT_SERVER_CHANNEL_NAME_SEMIPRO";
    case 1000: return "TEXT_SERVER_CHANNEL_NAME_PRO";
    case 3000: return "TEXT_SERVER_CHANNEL_NAME_CHAMPION";
    case 5000: return "TEXT_SERVER_CHANNEL_NAME_EXPERT";
    case 10000: return "TEXT_SERVER_CHANNEL_NAME_MASTER";
    case 20000: return "TEXT_SERVER_CHANNEL_NAME_GRAND";
    case 30000: return "TEXT_SERVER_CHANNEL_NAME_LEGEND";
    default: return {};
  }
}

}  // namespace Utils::Localize
}  // namespace client
