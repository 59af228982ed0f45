/*
 * Checks the text helpers and, in the last two tests, the digests and ciphers. Strings are UTF-8,
 * yet Length, Substring and the index functions count UTF-16 units, while a pattern's position
 * counts bytes; mixing the two gives wrong places as soon as text isn't ASCII. Parsing helpers
 * return an empty optional for bad input, whereas a broken pattern or a bad key throws. The digest
 * and CBC values are known answers, and sealing is tested by round trips because its output
 * differs each time.
 */
#include "engine/text/text.h"

#include <gtest/gtest.h>

#include "engine/io/crypto.h"

namespace engine {
namespace {

TEST(Text, CountsUnits) {
  // One unit each for a, 한 and b, and two for the emoji, which fills units 2 and 3.
  const std::string text = "a한😀b";  // 5 units
  EXPECT_EQ(text::Length(text), 5);
  EXPECT_EQ(text::Length("\xff\xfe"), 2);
  // An emoji that is cut in half is left out whole: units 3 and 4 give only b. A negative start
  // still uses up the count, so -1 with 2 reaches just unit 0. INT32_MAX shows that start + count
  // must not overflow.
  struct {
    int start, count;
    std::string_view wanted;
  } cases[] = {{0, 2, "a한"},   {0, 3, "a한"},
               {0, 4, "a한😀"}, {3, 2, "b"},
               {2, 99, "😀b"},  {4, 1, "b"},
               {5, 1, ""},      {9, 1, ""},
               {-1, 2, "a"},    {0, -1, ""},
               {1, 1, "한"},    {3, 1, ""},
               {2, 1, ""},      {1, INT32_MAX, "한😀b"}};
  for (auto [start, count, wanted] : cases)
    EXPECT_EQ(text::Substring(text, start, count), wanted) << start << " " << count;
  EXPECT_EQ(text::IndexOf(text, "b"), 4);
  EXPECT_EQ(text::IndexOf("abab", "ab", 1), 2);
  EXPECT_EQ(text::IndexOf("abab", "x"), -1);
  EXPECT_EQ(text::LastIndexOf("한ab한", "한"), 3);
  EXPECT_EQ(text::FromUnits(text::ToUnits(text)), text);
  // Three units end inside the emoji. Its lone half can't be written as UTF-8 and turns into the
  // replacement character, where Substring would drop it.
  EXPECT_EQ(text::FromUnits(text::ToUnits(text).substr(0, 3)), "a한\uFFFD");
}

TEST(Text, CaseAndClasses) {
  EXPECT_EQ(text::ToLower("ÀB İ한"), "àb i한");
  EXPECT_TRUE(text::EqualsIgnoreCase("Review", "rEVIEW"));
  EXPECT_TRUE(text::EqualsIgnoreCase("É", "é"));
  EXPECT_FALSE(text::EqualsIgnoreCase("abc", "ab"));
  EXPECT_TRUE(text::ContainsIgnoreCase("<!DOCTYPE HTML>", "html"));
  // By bytes B comes before a, so this order can't be a plain comparison.
  EXPECT_LT(text::Compare("apple", "Banana"), 0);
  EXPECT_LT(text::Compare("가", "나"), 0);
  EXPECT_TRUE(text::IsLetter(U'한') && !text::IsLetter(U'1') && text::IsWhiteSpace(0x3000));
}

TEST(Text, Parts) {
  EXPECT_EQ(text::Trim("\u3000 \t a b\u00A0\r\n"), "a b");
  EXPECT_EQ(text::Trim(" \u00A0 "), "");
  EXPECT_EQ(text::Trim("\"\"a\"b\"", "\""), "a\"b");
  using List = std::vector<std::string>;
  EXPECT_EQ(text::Split("a,,b,", ","), (List{"a", "", "b", ""}));
  EXPECT_EQ(text::Split("a,,b,", ",", text::Empty::Skip), (List{"a", "b"}));
  EXPECT_EQ(text::Split("", ","), List{""});
  // \r\n is one break, but \n\r is two, which leaves an empty line between b and c.
  EXPECT_EQ(text::SplitLines("a\r\nb\n\rc"), (List{"a", "b", "", "c"}));
  EXPECT_EQ(text::Replace("aaa", "aa", "b"), "ba");
  // An empty search text would match at each position, so the text is returned unchanged.
  EXPECT_EQ(text::Replace("aaa", "", "b"), "aaa");
  EXPECT_EQ(text::Join({"a", "b"}, ", "), "a, b");
  EXPECT_EQ(text::Width("ab한é"), 5);
  EXPECT_EQ(text::CutToWidth("한국어", 6), "한국어");
  // The mark counts as one column: 한국 takes 4 and … makes 5. With 4 columns only 한… fits, which
  // fills 3.
  EXPECT_EQ(text::CutToWidth("한국어", 5), "한국…");
  EXPECT_EQ(text::CutToWidth("한국어", 4), "한…");
}

TEST(Text, Numbers) {
  EXPECT_EQ(text::Parse<int>(" +12 "), 12);
  EXPECT_EQ(text::Parse<int>("-12"), -12);
  EXPECT_EQ(text::Parse<int8_t>("127"), 127);
  EXPECT_EQ(text::Parse<uint64_t>("18446744073709551615"), UINT64_MAX);
  // Whole numbers take no grouping commas, unlike the doubles below, and 2147483648 is one above
  // the largest int.
  for (std::string text : {"", "1.5", "12a", "1,000", "+-1", "++1", "0x1", "- 1", "2147483648"})
    EXPECT_FALSE(text::Parse<int>(text)) << text;
  EXPECT_FALSE(text::Parse<int8_t>("128"));
  EXPECT_FALSE(text::Parse<uint32_t>("-1"));
  EXPECT_EQ(text::Parse<double>("1,234.5"), 1234.5);
  EXPECT_EQ(text::Parse<double>("-1.5e3"), -1500);
  EXPECT_EQ(text::Parse<float>("0.1"), 0.1f);
  for (std::string text : {"", ",5", "1.2.3", "1e", "1.5,0", "one", "nan", "-inf"})
    EXPECT_FALSE(text::Parse<double>(text)) << text;
  EXPECT_EQ(text::Parse<bool>(" TRUE"), true);
  EXPECT_FALSE(text::Parse<bool>("1"));
  EXPECT_EQ(text::ParseHex("fF"), 255);
  EXPECT_FALSE(text::ParseHex("0xff"));
}

TEST(Text, Patterns) {
  text::Pattern url(R"((https?://)?([a-z0-9]+)\.[a-z]{2,5})", true);
  auto all = url.FindAll("see HTTP://a.com or b.kr!");
  ASSERT_EQ(all.size(), 2u);
  EXPECT_EQ(all[0].text, "HTTP://a.com");
  // groups starts with the first parentheses and not the whole match; an optional group that took
  // no part is empty.
  EXPECT_EQ(all[1].groups[0], "");
  EXPECT_EQ(all[1].groups[1], "b");
  EXPECT_EQ(all[1].position, 20u);
  // Bytes are counted here: 2 for ab and 3 for 한 put the space at 5, where units would say 3.
  EXPECT_EQ(text::Pattern("[^a-zA-Z0-9가-힣]").Find("ab한 c")->position, 5u);
  // The matches are an empty one before 한, then x, then an empty one at the end. After an empty
  // match the search must step over a whole character, or it would also match inside 한.
  EXPECT_EQ(text::Pattern("x*").FindAll("한x").size(), 3u);
  EXPECT_EQ(text::Pattern("([0-9])[0-9]{3}").Replace("12345", "\\1***"), "1***5");
  // Nested repeats over a long text can use up time or stack in a matcher that goes back and tries
  // again.
  EXPECT_TRUE(text::Pattern("^(a+)+$").Matches(std::string(50000, 'a')));
  EXPECT_THROW(text::Pattern("("), std::invalid_argument);
}

TEST(Crypto, DigestsAndTextForms) {
  using namespace crypto;
  EXPECT_EQ(Hex(Md5("abc")), "900150983cd24fb0d6963f7d28e17f72");
  EXPECT_EQ(Hex(Sha256("abc")), "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad");
  EXPECT_EQ(Base64Url(Sha256("dBjftJeZ4CVP-mB92K27uhbUJU1p1r_wW1gFWFOEjXk")),
            "E9Melhoa2OwvFrEMTJguCHaoeK1t8URWbuGJSstw-cM");
  const char* texts[] = {"", "Zg==", "Zm8=", "Zm9v", "Zm9vYg=="};
  // Lengths 0 to 4 go through each remainder by three, and with it no, one and two padding signs.
  for (size_t i = 0; i < std::size(texts); ++i) {
    EXPECT_EQ(Base64(std::string("foobar").substr(0, i)), texts[i]);
    EXPECT_EQ(ToString(*FromBase64(texts[i])), std::string("foobar").substr(0, i));
  }
  EXPECT_EQ(ToString(*FromBase64("Zm\r\n9v")), "foo");
  for (const char* text : {"Zg", "Zg=", "Zg===", "=Zg=", "Zg==Zg==", "Zm9-", "A", "A==="})
    EXPECT_FALSE(FromBase64(text)) << text;
  EXPECT_EQ(FromHex("00fF"), (Bytes{0, 255}));
  EXPECT_FALSE(FromHex("0"));
  EXPECT_FALSE(FromHex("0g"));
  EXPECT_TRUE(text::Pattern("^[0-9a-f]{8}-[0-9a-f]{4}-4[0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}$")
                  .Matches(NewGuid()));
}

TEST(Crypto, Ciphers) {
  using namespace crypto;
  crypto::Key key{1, 2, 3};
  // Nothing, less than a block, exactly one block and many.
  for (size_t size : {0, 1, 16, 1000}) {
    Bytes data = RandomBytes(size), sealed = Seal(key, data, "name");
    EXPECT_EQ(Open(key, sealed, "name"), data);
    EXPECT_FALSE(Open(key, sealed, "other"));
    EXPECT_FALSE(Open(crypto::Key{}, sealed, "name"));
    // Sealing the same data twice must differ, so something fresh goes into each result. The name
    // is tied in as well: it isn't secret, but opening fails without the same one.
    EXPECT_NE(Seal(key, data, "name"), sealed);
    sealed.back() ^= 1;
    EXPECT_FALSE(Open(key, sealed, "name"));
    EXPECT_FALSE(Open(key, Bytes(sealed.begin(), sealed.begin() + 20), "name"));
  }
  Bytes cbcKey = *FromHex("2b7e151628aed2a6abf7158809cf4f3c"),
        vector = *FromHex("000102030405060708090a0b0c0d0e0f"),
        block = *FromHex("6bc1bee22e409f96e93d7e117393172a");
  // A full block still gets padding, which adds another 16 bytes. Therefore only the first 32 hex
  // digits are compared with the known answer.
  Bytes made = EncryptCbc(block, cbcKey, vector);
  EXPECT_EQ(made.size(), 32u);
  EXPECT_EQ(Hex(made).substr(0, 32), "7649abac8119b246cee98e9b12e9197d");
  EXPECT_EQ(DecryptCbc(made, cbcKey, vector), block);
  EXPECT_FALSE(DecryptCbc(Bytes(made.begin(), made.end() - 1), cbcKey, vector));
  EXPECT_THROW(EncryptCbc(block, "short", vector), std::invalid_argument);
}

}  // namespace
}  // namespace engine
