/*
 * Compares the app's text helpers with the exact output expected: parts of strings, nicknames,
 * ciphers, colors, amounts of money and localized sentences. Most cases go to Check as pairs of a
 * result and its expected text. A TestApp comes first in each test, because the results depend on
 * its settings, language and content. The money tests bring the bundles in beforehand, except the
 * one that shows what is written while the units are absent. Where a test changes the language,
 * the order of its checks matters.
 */
#include "app/texts/format.h"

#include "app/base/settings.h"
#include "app/data/game_code.h"
#include "app/hub/managers.h"
#include "app/popups/popup.h"
#include "app/popups/popup_alram.h"
#include "app/texts/localize.h"
#include "engine/content/localization.h"
#include "engine/platform/device.h"
#include "engine/text/format.h"
#include "lobby/scene/lobby_enum.h"
#include "platform_sdk/language_codes.h"
#include "platform_sdk/web_view_types.h"
#include "practice/content_server.h"
#include "protocol/Kavrin/KeyString.h"
#include "test_app.h"
#include "text_cases.h"

namespace client {
namespace {

using namespace Utils;

TEST(StringFormat, PartsOfTextsCountCharacters) {
  TestApp app;
  // Mid counts from 1, so 3 and 2 on "abcdef" give "cd". A length past the end is cut short and a
  // start past the end gives an empty text. Korean letters count as one each although they take
  // three bytes in UTF-8. Zero filling never shortens: 1234 stays whole at width 3. A win rate
  // over 0 games is written as 0.0% instead of dividing by zero. Card numbers run from 0 for "2"
  // to 12 for "A", and those outside give nothing.
  Check({{String::Mid("abcdef", 3, 2), "cd"},
         {String::Mid("abcdef", 5, 10), "ef"},
         {String::Mid("abc", 5, 1), ""},
         {String::Mid("한국말", 2, 1), "국"},
         {String::Left("한국말", 2), "한국"},
         {String::Right("한국말", 2), "국말"},
         {String::Right("ab", 5), "ab"},
         {String::GetZeroFillString(7, 3), "007"},
         {String::GetZeroFillString(1234, 3), "1234"},
         {String::GetStringWinRate(1, 3), "33.3%"},
         {String::GetStringWinRate(5, 0), "0.0%"},
         {String::ConvetCardNumber(12) + String::ConvetCardNumber(0), "A2"},
         {String::ConvetCardNumber(13) + String::ConvetCardNumber(-1), ""}});
  // Positions count characters from 0, and matches may overlap: the second "aba" begins at 3, on
  // the last letter of the first.
  EXPECT_EQ(String::SearchString("가ababa", "aba"), (std::vector<int>{1, 3}));
  // The first six letters match at 0 and the seventh doesn't. The real match at 4 begins inside
  // that stretch, so a search that skipped past it would miss it.
  EXPECT_EQ(String::SearchString("aabaaabaaac", "aabaaac"), (std::vector<int>{4}));
  EXPECT_TRUE(String::SearchString("aba", "").empty());
}

TEST(StringFormat, NicknamesAsOthersSeeThem) {
  TestApp app;
  // Each letter here is a mark of its own that can stand before the dash, so "G-" and "S-" are
  // system names but "GS-" is not.
  Settings::Current().systemNicknames = "GS";
  // Half of the letters are hidden, rounded down but at least one: 1 of 1, 1 of 3, 2 of 5. After
  // "D-" the name is hidden in this way unless true is passed. A system name loses its mark and is
  // shown whole, and an unknown mark such as "X-" is left alone.
  Check({{String::GetNameChange("a"), "*"},
         {String::GetNameChange("abc"), "ab*"},
         {String::GetNameChange("한국사람들"), "한국사**"},
         {String::ConvertNickName("plain"), "plain"},
         {String::ConvertNickName("D-abcdef"), "abc***"},
         {String::ConvertNickName("D-abcdef", true), "abcdef"},
         {String::ConvertNickName("S-abcdef"), "abcdef"},
         {String::ConvertNickName("X-abcdef"), "X-abcdef"}});
  EXPECT_TRUE(String::isDisableNickName("G-abc"));
  EXPECT_FALSE(String::isDisableNickName("D-abc") || String::isDisableNickName("GS-abc") ||
               String::isDisableNickName("-abc") || String::isDisableNickName("G"));
}

TEST(StringFormat, ANicknameIsCopiedAsItIsShown) {
  TestApp app;
  String::NickNameCopy("");
  EXPECT_EQ(Device::Current().clipboard, "");
  // The copy drops the mark but hides nothing, unlike the "abc***" that ConvertNickName gives by
  // default.
  String::NickNameCopy("D-abcdef");
  EXPECT_EQ(Device::Current().clipboard, "abcdef");
  EXPECT_TRUE(
      app.Until([] { return Managers::Popup().FindPopup(PopupAlramController::PopupName); }));
}

TEST(StringFormat, Ciphers) {
  TestApp app;
  // The MD5 sum of "password1" as text, in Base64.
  EXPECT_EQ(String::GetHashString("PassWord1"), "N2L2IVM3TVWuDpr8QdPjNFnnGKG4ZEhfRREaNpLkKBS=");
  // As other programs write it: openssl enc -aes-128-cbc -base64, the key as vector too.
  Check({{String::Encrypt("안녕", "key"), "5yDpEIUmdHRzkInJbrnKfg=="},
         {String::Encrypt("hello", "0123456789abcdef and more"), "MOfLtxzZ0YgS4+5cPylFYw=="}});
  EXPECT_EQ(String::Decrypt("5yDpEIUmdHRzkInJbrnKfg==", "key"), "안녕");
  // A wrong key and a text that is no cipher both give an empty result, not an exception, so
  // callers must test it before use.
  EXPECT_FALSE(String::Decrypt("5yDpEIUmdHRzkInJbrnKfg==", "other"));
  EXPECT_FALSE(String::Decrypt("no cipher", "key"));

  // 47 bytes is the most EncryptCustom takes; one more throws. The emoji throws although it is
  // short: it lies beyond U+FFFF, unlike the Korean letters that pass.
  std::string longest(47, 'z');
  for (std::string text : {std::string(), std::string("안녕 hello"), longest})
    EXPECT_EQ(String::DecryptCustom(String::EncryptCustom(text)), text);
  EXPECT_THROW(String::EncryptCustom(longest + "z"), std::invalid_argument);
  EXPECT_THROW(String::EncryptCustom("🎲"), std::invalid_argument);
  EXPECT_FALSE(String::DecryptCustom("AAAA"));
}

TEST(ColorFormat, ColorsAndTheirTexts) {
  TestApp app;
  engine::Color orange = Color::StrToColor("#FF8000");
  // 80 in hex is 128, hence 128/255. Without an alpha part the color is opaque, and ColorToStr
  // always writes the alpha and leaves out the "#".
  EXPECT_EQ(orange, (engine::Color{1, 128 / 255.f, 0, 1}));
  EXPECT_EQ(Color::ColorToStr(orange), "FF8000FF");
  // The short form with three digits isn't read and gives alpha 0, while "xx" in the full form
  // counts as a 0 for that channel alone.
  EXPECT_EQ(Color::StrToColor("#fff").a, 0);
  EXPECT_EQ(Color::StrToColor("xx00ff"), (engine::Color{0, 0, 1, 1}));
  EXPECT_EQ(Color::GetChannelEmblemGradientLeftTopColor(CASINO_CHANNEL::CHANNEL_LEGEND),
            Color::StrToColor("f8cb57"));
  // A game code without a color of its own gives white.
  EXPECT_EQ(Color::GetChannelEmblemGradientRightBottomColor(GAME_CODE_SLOT),
            (engine::Color{1, 1, 1, 1}));
}

// ------------------------------------------------------------------------------------------------

class MoneyFormatTest : public testing::Test {
 protected:
  // The body runs when the members are built, so the app is there although it is declared further
  // down.
  MoneyFormatTest() { practice::ContentServer::Current().BringBundles(); }
  void SetLanguage(std::string_view code) { Localization::Current().SetLanguage(code); }
  TestApp app;
};

TEST_F(MoneyFormatTest, AmountsInTheUnitsOfTheLanguage) {
  constexpr int64_t kBig = 123'456'789;
  // Korean units step by 10,000: 만 is 10^4, 억 10^8 and 경 10^16. GetMoneyMarkString keeps the two
  // highest units and leaves out those that are zero, so 100,000,005 is just 1억. Amounts are cut,
  // not rounded: 12,999 gives 1.2만. GetGlobalMoneyMark writes plain digits with commas up to the
  // limit passed second. Above it four digits remain, so 12,345 gives 1.234만 and 12,345,678 gives
  // 1,234만.
  Check({{Money::GetMoneyMarkString(0), "0"},
         {Money::GetMoneyMarkString(kBig), "1억 2345만"},
         {Money::GetMoneyMarkString(-kBig), "-1억 2345만"},
         {Money::GetMoneyMarkString(100'000'005), "1억"},
         {Money::GetMoneyMarkString(9'999), "9999"},
         {Money::GetMoneyMarkString(kBig, 2, "", "[{0}|{1}]", "N0"), "[1|억][2,345|만]"},
         {Money::GetMoneyMarkLong(kBig), "1억 2345만 6789"},
         {Money::GetMoneyMarkShort(kBig), "1억"},
         {Money::GetMoneyMarkShort(std::numeric_limits<int64_t>::max()), "922경"},
         {Money::GetShortMoneyMark(12'999), "1.2만"},
         {Money::GetShortMoneyMark(999), "999"},
         {Money::GetGlobalMoneyMark(0, 0), "0"},
         {Money::GetGlobalMoneyMark(12'345, 99'999), "12,345"},
         {Money::GetGlobalMoneyMark(-12'345, 9'999), "-1.234만"},
         {Money::GetGlobalMoneyMark(123'456'789, 0), "1.234억"},
         {Money::GetGlobalMoneyMark(12'345'678, 0), "1,234만"}});
  SetLanguage("en");
  // English steps by 1,000. 999,999 must stay 999.99K, as rounding would turn it into a million.
  Check({{Money::GetMoneyMarkString(kBig), "123M 456K"},
         {Money::GetShortMoneyMark(1'250), "1.2K"},
         {Money::GetGlobalMoneyMark(999'999, 0), "999.99K"}});
  SetLanguage("zh-TW");
  Check({{Money::GetMoneyMarkString(kBig), "1億 2345萬"}});
}

TEST_F(MoneyFormatTest, AmountsWithoutUnitsOfTheLanguage) {
  // GetMoneyMarkKR writes its parts without spaces and down to the last digits. The second
  // argument limits how many parts are written, so 1 leaves -1억.
  Check({{Money::GetCommaNumber(1'234'567), "1,234,567"},
         {Money::GetCommaNumber(-1'000), "-1,000"},
         {Money::GetCommaNumber(999), "999"},
         {Money::GetMoneyMarkKR(0), "0"},
         {Money::GetMoneyMarkKR(123'456'789), "1억2345만6789"},
         {Money::GetMoneyMarkKR(-123'456'789, 1), "-1억"},
         {Money::GetMoneyMarkKR(100'000'000), "1억"}});
}

TEST(MoneyFormat, PlainBeforeTheUnitsAreThere) {
  TestApp app;
  // Too large for 32 bits, so the amount must be carried as int64_t all the way. No bundles are
  // brought in here.
  constexpr int64_t kMoney = 5'000'000'000;
  Check(
      {{Money::GetMoneyMarkString(kMoney), "5000000000"}, {Money::GetShortMoneyMark(kMoney), "0"}});
}

// ------------------------------------------------------------------------------------------------

TEST(Localize, KeysAndWhatTheServerSends) {
  TestApp app;
  // A key without a text comes back as itself, so a gap shows up on screen instead of an empty
  // label. An unknown language such as "xx" falls back to the Korean text.
  Check({{LocalizeWapper::GetString("TEXT_TIMEUTIL_DAY"), "일"},
         {LocalizeWapper::GetString("NO_SUCH_KEY"), "NO_SUCH_KEY"},
         {LocalizeWapper::GetStringOverrideLanguage("TEXT_TIMEUTIL_DAY", "en"), "d"},
         {LocalizeWapper::GetStringOverrideLanguage("NO_SUCH_KEY", "en"), "NO_SUCH_KEY"},
         {LocalizeWapper::GetStringOverrideLanguage("TEXT_TIMEUTIL_DAY", "xx"), "일"},
         {Localize::GetStringPlayCount(1234), "1,234판"},
         {Localize::SetCasinoChannelTitle(CASINO_CHANNEL::CHANNEL_GRAND), "그랜드"},
         {Localize::SetCasinoChannelTitle(CASINO_CHANNEL::CHANNEL_NONE), ""},
         {Localize::GetLocalStringToSeedRoomName(3000), "TEXT_SERVER_CHANNEL_NAME_CHAMPION"}});
  Kavrin::KeyString text;
  text.key = "TEXT_SERVER_UNIT_CHIP";
  EXPECT_EQ(LocalizeWapper::GetKeyString(text), "{0}칩");
  // A parameter that begins with "#" is a key itself and is translated before it goes into {0};
  // without parameters the placeholder stays.
  text.parameters = {"#TEXT_SERVER_CHANNEL_NAME_GRAND"};
  EXPECT_EQ(LocalizeWapper::GetKeyString(text), "그랜드칩");
}

TEST(Localize, ParticlesFitTheLetterBefore) {
  TestApp app;
  // The Korean particle depends on the sound before it: 을 after a closing consonant, 를 after a
  // vowel. Latin letters keep both forms.
  auto buy = [](std::string_view what) {
    return LocalizeWapper::Format("SHOP_UI_PURCHASE_CONFIRM_MESSAGE", what);
  };
  Check({{buy("학"), "학을 구매하시겠습니까?"},
         {buy("아바타"), "아바타를 구매하시겠습니까?"},
         {buy("Crane"), "Crane을(를) 구매하시겠습니까?"},
         {LocalizeWapper::WithParticles("10이(가) 1,005은(는) 1조은(는)"), "10이 1,005는 1조는"},
         {LocalizeWapper::WithParticles("을(를)"), "을(를)"}});
}

TEST(Localize, CodesOfLanguages) {
  TestApp app;
  // The three values are looked up separately: "ja" has its own language but takes US and en_US.
  // An empty code gives the English values.
  const char* cases[][4] = {{"en", "US", "en", "en_US"},    {"ko", "US", "en", "en_US"},
                            {"zh-CN", "CN", "zh", "zh_CN"}, {"zh-TW", "TW", "zh", "zh_TW"},
                            {"th", "TH", "th", "th_TH"},    {"ja", "US", "ja", "en_US"},
                            {"vi", "VI", "vi", "vi_VN"},    {"", "US", "en", "en_US"}};
  for (auto [code, country, language, locale] : cases) {
    SCOPED_TRACE(code);
    EXPECT_EQ(EnumName(Localize::GetCountryCode(code)), country);
    EXPECT_EQ(EnumName(Localize::GetLanguageCode(code)), language);
    EXPECT_EQ(EnumName(Localize::GetWebViewLocaleCode(code)), locale);
  }
  EXPECT_EQ(Localize::GetCountryName(), "kr");
  EXPECT_FALSE(Localize::IsCNLanguage());
  Localization::Current().SetLanguage("zh-TW");
  EXPECT_EQ(Localize::GetCountryName(), "ta");
  EXPECT_TRUE(Localize::IsCNLanguage());
}

}  // namespace
}  // namespace client
