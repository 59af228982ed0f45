/*
 * Checks the Json value, its text and binary forms, and the reading of records through their field
 * lists. Parsing gives a Json tree, which ReadRecord fits into a struct and WriteRecord or ToJson
 * turns back. What can't be fitted raises a JsonError that names the path to the value. The last
 * test describes a record by hand to reach the flag that hides a field in logs.
 */
#include "engine/text/json.h"

#include <gmock/gmock.h>

#include "engine/text/bson.h"

namespace engine {
namespace {

enum class Quality { None, Normal, Mini };
ENUM_NAMES(Quality, None, Normal, Mini)

struct Price {
  RECORD(Price)
  int64_t amount = 5;
  std::string unit = "coin";
};
FIELDS(Price, amount, unit)

struct Offer {
  // The defaults are chosen to be noticed: a field that the text leaves out must keep its value,
  // which a zero or empty default couldn't show.
  RECORD(Offer)
  int32_t id = 7;
  uint64_t owner = 0;
  float rate = 1;
  bool open = false;
  Quality grade = Quality::Normal;
  std::string name = "none";
  // Starts with one default Price, so reading two must replace the list and not append to it.
  std::vector<Price> prices{{}};
  std::map<std::string, std::string> texts;
  std::array<int, 2> range{1, 2};
  std::optional<int> limit = 3;
  std::vector<uint8_t> flags;
};
FIELDS(Offer, id, owner, rate, open, grade, name, prices, texts, range, limit, flags)

std::string ErrorOf(std::string_view text) {
  // Gives "read" on success, so one comparison covers both outcomes. Exceptions other than
  // JsonError pass through and fail the test.
  try {
    ReadRecord<Offer>(text);
    return "read";
  } catch (const JsonError& error) {
    return error.what();
  }
}

TEST(Json, ReadsAndWritesValues) {
  Json json = Json::Parse(
      R"({"b":[1,-2.5,"3",true,null,18446744073709551615],"a":{"x":"é\u00e9\n\ud83d\ude00"},"n":1e3})");
  EXPECT_EQ(json["b"][0].Int(), 1);
  EXPECT_EQ(json["b"][1].Number(), -2.5);
  EXPECT_EQ(json["b"][2].Int(), 3);
  EXPECT_EQ(json["b"][3].Text(), "true");
  EXPECT_EQ(json["b"][4].Int(9), 9);
  EXPECT_EQ(json["a"]["x"].Text(), "éé\n😀");
  // Looking up what isn't there gives null at each step, so chains need no checks; At is the
  // strict way and throws.
  EXPECT_TRUE(json["a"]["y"]["z"][4].IsNull());
  EXPECT_THROW(json["a"].At("y"), JsonError);
  // Keys keep their order, the largest uint64 keeps all its digits, and 1e3 is written as 1000.0
  // so that it stays a fraction type when read again.
  EXPECT_EQ(json.Write(),
            R"({"b":[1,-2.5,"3",true,null,18446744073709551615],"a":{"x":"éé\n😀"},"n":1000.0})");
  EXPECT_EQ(Json::Parse(json.Write(true)), json);

  // The length is given because the text holds a zero byte, at which a plain C string would end.
  Json text(std::string("a\"\\/\x01\x1f\r\0b", 9));
  EXPECT_EQ(text.Write(), R"("a\"\\/\u0001\u001f\r\u0000b")");
  EXPECT_EQ(Json::Parse(text.Write()), text);
  EXPECT_EQ(Json("M\xFCll\"é\xE2\x82").Write(), R"("M�ll\"é�")");

  Json made;
  // Setting z again replaces its value but keeps its first place, so it is still written before a.
  made.Set("z", 1).Set("a", Json::Array({1, "two"})).Set("z", Json::Object({{"k", nullptr}}));
  EXPECT_EQ(made.Write(true),
            "{\n  \"z\": {\n    \"k\": null\n  },\n  \"a\": [\n    1,\n    \"two\"\n  ]\n}");
}

TEST(Json, RefusesBrokenText) {
  for (std::string text : {"", "{", "[1,]", "{\"a\":1} x", "{'a':1}", "[1] // no", "\"\xff\"",
                           "nul", "1e999", "[01]", "\"a\nb\""})
    EXPECT_FALSE(Json::TryParse(text)) << text;
  try {
    Json::Parse("{\n  \"a\": 1\n  \"b\": 2\n}");
    FAIL();
  } catch (const JsonError& error) {
    EXPECT_THAT(error.what(), testing::StartsWith("line 3: "));
  }
  EXPECT_FALSE(Json::TryParse(std::string(100000, '[')));
  // These brackets are all closed, so only the depth of 200 can be the reason to refuse them.
  EXPECT_FALSE(Json::TryParse(std::string(200, '[') + std::string(200, ']')));
}

TEST(Json, ReadsRecords) {
  // Values are converted where nothing is lost, such as "12" or 1.0 to whole numbers. Unknown
  // names are skipped, and names are matched by case, so "Id" doesn't overwrite id. A null keeps
  // the default of a plain field but empties an optional one.
  auto offer = ReadRecord<Offer>(std::string_view(R"({
    "id": "12", "owner": 18446744073709551615, "rate": "0.25", "open": "True", "grade": "Mini",
    "name": 3.5, "prices": [{"amount": 1.0, "other": [1]}, {"unit": null}],
    "texts": {"n": 1, "o": {"a": [1]}, "t": "x"}, "range": [9], "limit": null, "flags": [true, 0],
    "Id": 99})"));
  EXPECT_EQ(offer.id, 12);
  EXPECT_EQ(offer.owner, UINT64_MAX);
  EXPECT_EQ(offer.rate, 0.25f);
  EXPECT_TRUE(offer.open);
  EXPECT_EQ(offer.grade, Quality::Mini);
  EXPECT_EQ(offer.name, "3.5");
  ASSERT_EQ(offer.prices.size(), 2u);
  EXPECT_EQ(offer.prices[0].amount, 1);
  EXPECT_EQ(offer.prices[1].unit, "coin");
  EXPECT_EQ(offer.texts["o"], R"({"a":[1]})");
  EXPECT_EQ(offer.range, (std::array{9, 2}));
  EXPECT_FALSE(offer.limit);
  EXPECT_EQ(offer.flags, (std::vector<uint8_t>{1, 0}));
  EXPECT_EQ(ReadRecord<Offer>(Json::Object()).limit, 3);
  EXPECT_EQ(ToJson(ReadRecord<Offer>(WriteRecord(offer))), ToJson(offer));
}

TEST(Json, NamesWhatDoesNotFit) {
  EXPECT_EQ(ErrorOf(R"({"id":5000000000})"), "id: 5000000000 is not a number that fits");
  EXPECT_EQ(ErrorOf(R"({"prices":[{"amount":"9223372036854775808"}]})"),
            R"(prices[0].amount: "9223372036854775808" is not a number that fits)");
  // Both ends of int64 must be read exactly; a detour through double would round the upper one to
  // 9223372036854775808, which is refused above.
  EXPECT_EQ(
      ErrorOf(R"({"prices":[{"amount":9223372036854775807},{"amount":-9223372036854775808}]})"),
      "read");
  EXPECT_EQ(ErrorOf(R"("eyJhbGciOiJIUzI1NiIsInR5cCI6IkpXVCJ9")"), "a long text is not an object");
  EXPECT_EQ(ErrorOf(R"({"owner":-1})"), "owner: -1 is not a number that fits");
  EXPECT_EQ(ErrorOf(R"({"owner":1e30})"), "owner: 1e+30 is not a number that fits");
  EXPECT_EQ(ErrorOf(R"({"prices":[{},{"amount":"x"}]})"),
            R"(prices[1].amount: "x" is not a whole number)");
  EXPECT_EQ(ErrorOf(R"({"grade":"Maxi"})"), R"(grade: "Maxi" is not a name or number)");
  EXPECT_EQ(ErrorOf(R"({"range":[1,2,3]})"), "range: an array is not short enough");
  EXPECT_EQ(ErrorOf(R"({"open":"yes"})"), R"(open: "yes" is not true or false)");
  EXPECT_EQ(ErrorOf(R"([1])"), "an array is not an object");
}

TEST(Json, BinaryForm) {
  Json json =
      Json::Parse(R"({"hello":"world","n":[5,-5000000000,1.5,true,null],"o":{"a":{}},"":[]})");
  // 22 bytes: 4 for the total length, 1 for the type, 6 for the name with its zero, 4 for the text
  // length, 6 for the text with its zero and 1 for the end.
  EXPECT_EQ(WriteBson(Json::Object({{"hello", "world"}})),
            std::string("\x16\0\0\0\x02hello\0\x06\0\0\0world\0\0", 22));
  std::string bytes = WriteBson(json);
  EXPECT_EQ(ReadBson(bytes), json);
  // Cut off at any byte, the data must be refused instead of being read past its end.
  for (size_t i = 0; i < bytes.size(); ++i) EXPECT_THROW(ReadBson(bytes.substr(0, i)), JsonError);
  EXPECT_THROW(WriteBson(5), JsonError);
}

TEST(Json, LogsHideSecrets) {
  // Offsets are written by hand and must follow the layout of Login below: token first, then grade
  // right behind it. The last value of the first row marks the field as secret.
  static constexpr Field fields[] = {{"token", 0, &TypeOf<std::string>(), true},
                                     {"grade", sizeof(std::string), &TypeOf<Quality>()}};
  // Static, because the lambda in type captures nothing and can only reach objects that have
  // static storage.
  static const Class record{.name = "Login", .fullName = "Login", .fields = fields};
  struct Login {
    std::string token = "secret";
    Quality grade = Quality::Mini;
  } login;
  Type type{.kind = Kind::Record, .record = []() -> const Class& { return record; }};
  EXPECT_EQ(WriteValue(type, &login).Write(), R"({"token":"secret","grade":2})");
  EXPECT_EQ(WriteValue(type, &login, true).Write(), R"({"token":"***","grade":"Mini"})");
}

}  // namespace
}  // namespace engine
