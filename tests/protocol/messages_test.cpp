/*
 * Tests the wire format of the protocol messages. Each registered class is filled with random
 * values, saved, and compared with what SlowEncoder makes of the same object through the field
 * tables; the slow bytes, in both byte orders, are then loaded and saved again. Literal hex bodies
 * pin the layout itself, which a mistake shared by both encoders would not show. Further cases
 * cover damaged bodies, loading into a used message, and the JSON and enum names that come from
 * the same descriptions.
 */
#include <gmock/gmock.h>

#include "engine/text/json.h"
#include "protocol/Kavrin/Baccarat/BaccaratBetting_Req.h"
#include "protocol/Kavrin/Baccarat/BaccaratCard.h"
#include "protocol/Kavrin/Baccarat/BettingInfo.h"
#include "protocol/Kavrin/Baccarat/MainRoad_Req.h"
#include "protocol/Kavrin/CIDList.h"
#include "protocol/Kavrin/ErrorCode.h"
#include "protocol/Kavrin/KeyString.h"
#include "protocol/Kavrin/LawLimitMoneyInfo.h"
#include "protocol/Kavrin/Lobby/AliveCheck_Req.h"
#include "protocol/Kavrin/Lobby/ClientSLog_Req.h"
#include "protocol/Kavrin/Lobby/Login_Req.h"
#include "protocol/Kavrin/_BeAnsHeader.h"
#include "protocol/QuellmarkSLog/UMCODE_MONEY.h"
#include "protocol/random_message.h"
#include "protocol/registry.h"
#include "protocol/stream_helper.h"

namespace client {
namespace {

using Bytes = std::vector<uint8_t>;

// Saves the body and returns a copy of its bytes. Each use also checks GetLength, which must
// foretell exactly how many bytes Save writes.
Bytes Saved(const IRuxMsg& message) {
  BodyWriter out;
  EXPECT_TRUE(message.Save(out));
  EXPECT_EQ(out.Bytes().size(), static_cast<size_t>(message.GetLength()));
  return {out.Bytes().begin(), out.Bytes().end()};
}

// Reads two digits per byte and skips spaces between pairs. A group must hold an even number of
// digits, since the second one is read without a check.
Bytes FromHex(std::string_view text) {
  Bytes bytes;
  for (size_t i = 0; i < text.size();) {
    if (text[i] == ' ') {
      ++i;
      continue;
    }
    std::from_chars(text.data() + i, text.data() + i + 2, bytes.emplace_back(), 16);
    i += 2;
  }
  return bytes;
}

// Loads prefixes of 0, step, 2 * step bytes and so on, each shorter than the body and each into a
// new message. The body must be little-endian, and every prefix has to end in EndOfDataError.
void ExpectCutsRefused(const MessageClass& of, const Bytes& body, size_t step) {
  for (size_t size = 0; size < body.size(); size += step) {
    Bytes cut(body.begin(), body.begin() + static_cast<ptrdiff_t>(size));
    BodyReader in(cut);
    EXPECT_THROW(of.create()->Load(in, false), EndOfDataError) << size;
  }
}

// Otherwise a short body could make a message take much memory.
void ExpectSmallElements(const engine::Class& fields, IRuxMsg* message) {
  for (const engine::Field& field : fields.fields) {
    if (field.type->kind != engine::Kind::List) continue;
    void* list = reinterpret_cast<char*>(message) + field.offset;
    // One element as its type makes it gives the shortest encoding to measure: an empty string
    // takes just the four bytes of its count.
    field.type->resize(list, 1);
    SlowEncoder element(false);
    element.Value(*field.type->element, field.type->at(list, 0));
    // A count in a body is paid for by the bytes of its elements, so this bounds memory by body
    // size. For a string element the four bytes allow an object of up to 36.
    EXPECT_LE(field.type->element->size, 9 * element.bytes.size()) << field.name;
  }
}

TEST(Messages, EveryClassSavesAndLoads) {
  // The fixed seed gives the same values in each run, so a failure can be repeated.
  std::mt19937_64 random(1);
  std::set<uint32_t> ids;
  for (const MessageNamespace& space : MessageNamespaces()) {
    for (const MessageClass* each : space.classes) {
      SCOPED_TRACE(each->name);
      EXPECT_TRUE(ids.insert(each->id).second);
      // rfind gives the second colon of the last pair, and one less cuts before the pair:
      // "A::B::C" leaves "A::B".
      EXPECT_EQ(each->name.substr(0, each->name.rfind(':') - 1), space.name);

      const engine::Class& fields = each->fields();
      // The object comes from NewInstance of a first one, so that both ways of making a message
      // are covered.
      auto message = each->create()->NewInstance();
      EXPECT_EQ(message->GetMessageId(), each->id);
      FillRandomly(fields, message.get(), random);
      const Bytes bytes = Saved(*message);
      for (bool bigEndian : {false, true}) {
        SlowEncoder slow(bigEndian);
        slow.Record(fields, message.get());
        // Save is compared in little-endian order only. The big-endian bytes are checked by
        // loading them and saving again, which must give the same little-endian body.
        if (!bigEndian) ASSERT_EQ(bytes, slow.bytes);

        auto loaded = each->create();
        BodyReader in(slow.bytes);
        EXPECT_TRUE(loaded->Load(in, bigEndian));
        EXPECT_EQ(in.Remaining(), 0);
        EXPECT_EQ(Saved(*loaded), bytes);
      }
      // The step keeps this to about eight cuts however long the body is: 100 bytes give a step of
      // 13 and cuts at 0, 13, up to 91. The body of a new message below is cut at every length.
      ExpectCutsRefused(*each, bytes, bytes.size() / 8 + 1);
      ExpectCutsRefused(*each, Saved(*each->create()), 1);
    }
  }
  // The count catches a class that drops out of the registry, which the loop above would pass
  // over. It has to change when messages are added or removed.
  EXPECT_EQ(ids.size(), 1372);
}

TEST(Messages, Bytes) {
  struct Case {
    const char* hex;
    std::function<Bytes()> save;
  };
  // The first argument only names the message type. The returned function makes a fresh message,
  // so nothing is saved before the loop below runs the case.
  auto of = []<class T>(T, auto fill) {
    return [fill] {
      T message;
      fill(message);
      return Saved(message);
    };
  };
  auto asMade = [](auto&) {};
  // Spaces in the hex set fields apart. Numbers have their low byte first, texts and lists begin
  // with a four-byte count, and a 00 closes each record, so a record within a list brings a 00 of
  // its own.
  const Case cases[] = {
      {"00", of(Kavrin::Lobby::AliveCheck_Req(), asMade)},
      {"05000000 00", of(Kavrin::_BeAnsHeader(), [](auto& m) { m.errorCode = 5; })},
      {"03000000 616263 01000000 01000000 78 00", of(Kavrin::KeyString(),
                                                     [](auto& m) {
                                                       m.key = "abc";
                                                       m.parameters = {"x"};
                                                     })},
      {"02000000 C3A9 00000000 00", of(Kavrin::KeyString(), [](auto& m) { m.key = "é"; })},
      {"01000000 E9030000 03000000 616263 00 00",
       of(Kavrin::CIDList(),
          [](auto& m) {
            // The list count 01000000 comes first, then the enum as four bytes: E9030000 is 1001.
            // The two 00 at the end close the element and then the message.
            auto& info = m.lists.emplace_back();
            info.cidType = Kavrin::ChannelIDType::ChannelIDType_Google;
            info.cid = "abc";
          })},
      {"00000000 01000000 E803000000000000 00",
       of(Kavrin::Baccarat::BaccaratBetting_Req(),
          [](auto& m) {
            m.buttonType = Kavrin::Baccarat::TBUTTON_TYPE::TBUTTON_TYPE_BANKER;
            m.bettingChips = 1000;
          })},
      {"0300 01000000 02000000 F401000000000000 00 00",
       of(Kavrin::Baccarat::BettingInfo(),
          [](auto& m) {
            // The seat takes two bytes, 0300, while the chips take eight: F401 is 500.
            m.seatNum = 3;
            auto& bet = m.betting.emplace_back();
            bet.betType = Kavrin::Baccarat::TBET_TYPE::TBET_TYPE_TIE;
            bet.betChips = 500;
          })},
      // Some classes start with values of their own, which Clear takes away.
      {"00000000 0000000000000000 FFFFFFFF FFFFFFFF 00",
       of(Kavrin::Baccarat::MainRoad_Req(), asMade)},
      {"00000000 0000000000000000 00000000 00000000 00",
       of(Kavrin::Baccarat::MainRoad_Req(), [](auto& m) { m.Clear(); })},
      {"00000000 FFFF 00", of(Kavrin::Baccarat::BaccaratCard(),
                              [](auto& m) {
                                m.Clear();
                                m.Init();
                              })},
  };
  for (const Case& each : cases) EXPECT_EQ(each.save(), FromHex(each.hex)) << each.hex;

  EXPECT_EQ(QuellmarkSLog::UMCODE_MONEY().GetLength(), 685);
  QuellmarkSLog::QuellmarkS_ClientLogData log;
  // The lengths 83 and 77 differ by the six letters of "kavrin".
  EXPECT_EQ(log.GetLength(), 83);
  EXPECT_EQ(log.I_GameCode, "kavrin");
  EXPECT_EQ(Kavrin::Lobby::ClientSLog_Req().logdata.GetLength(), 77);  // cleared in there
}

TEST(Messages, HostileAndOddBodies) {
  struct Case {
    const char* hex;
    bool bigEndian;
    const char* result;  // key, then parameters; none: refused
  };
  // Where a body has another byte than 00 after its fields, what follows must be read to the end
  // without changing the key. Lengths in that part are checked too: FFFFFFFF, or 04000000 with two
  // bytes left, is refused, whereas a negative count of a field reads as none.
  const Case cases[] = {
      {"00000005 6162636465 00000001 00000002 6869 00", true, "abcde hi"},
      {"FBFFFFFF FDFFFFFF 00", false, ""},  // negative counts are none
      {"01000000 61 00000000 02 0100 AABB 0500", false, "a"},
      {"01000000 61 00000000 01 0C00 02000000 AABB", false, "a"},
      {"01000000 61 00000000 03 0F00 0000 07 0B00 0102030405060708", false, "a"},
      {"00000001 61 00000000 01 0004 00000003 616263", true, "a"},
      {"01000000 61 00000000 01 0400 FFFFFFFF", false, nullptr},
      {"01000000 61 00000000 01 0400 04000000 AABB", false, nullptr},
      {"01000000 61 FFFFFF7F 00", false, nullptr},
      {"FFFFFF7F 61", false, nullptr},
      // No text that is no UTF-8: a lone byte, an overlong form, a surrogate, a cut character.
      {"03000000 61FF62 00000000 00", false, "a\uFFFDb"},
      {"02000000 C0AF 00000000 00", false, "\uFFFD\uFFFD"},
      {"03000000 EDA080 00000000 00", false, "\uFFFD\uFFFD\uFFFD"},
      {"0C000000 6162636465666768 E28261 E2 00000000 00", false, "abcdefgh\uFFFDa\uFFFD"},
  };
  for (const Case& each : cases) {
    SCOPED_TRACE(each.hex);
    Bytes body = FromHex(each.hex);
    BodyReader in(body);
    Kavrin::KeyString message;
    if (!each.result) {
      EXPECT_THROW(message.Load(in, each.bigEndian), EndOfDataError);
      continue;
    }
    EXPECT_TRUE(message.Load(in, each.bigEndian));
    EXPECT_EQ(in.Remaining(), 0);
    // Each parameter is put after a space, so a key "abcde" with one parameter "hi" reads "abcde
    // hi", and a message without parameters gives the key alone.
    std::string result = message.key;
    for (const std::string& parameter : message.parameters) result += " " + parameter;
    EXPECT_EQ(result, each.result);
  }
  for (const MessageNamespace& space : MessageNamespaces())
    for (const MessageClass* each : space.classes) {
      SCOPED_TRACE(each->name);
      ExpectSmallElements(each->fields(), each->create().get());
    }
}

// Load adds to the lists a message already has. Whoever loads into a used message must call Clear
// first, or the old entries stay in front.
TEST(Messages, LoadAppends) {
  Kavrin::KeyString message;
  message.parameters = {"old"};
  Bytes body = FromHex("00000000 01000000 01000000 61 00");
  for (int i = 0; i < 2; ++i) {
    BodyReader in(body);
    message.Load(in, false);
  }
  EXPECT_THAT(message.parameters, testing::ElementsAre("old", "a", "a"));
  message.Clear();
  EXPECT_TRUE(message.parameters.empty());
}

TEST(Messages, JsonAndNames) {
  using Kavrin::Lobby::Login_Req;
  // Ties the request to the type of its answer when this is compiled.
  static_assert(std::is_same_v<Login_Req::Answer, Kavrin::Lobby::Login_Ans>);
  auto request = ReadRecord<Login_Req>(
      R"({"version": 3, "authInfo": {"token": "abc", "platformState": "PLATFORMSTATE_PC"},
          "loginInfo": {"cidList": {"lists": [{"cid": "me"}]}}})");
  EXPECT_EQ(request.authInfo.token, "abc");
  EXPECT_EQ(request.loginInfo.cidList.lists.at(0).cid, "me");
  std::string dump = DumpRecord(request);
  // The dump hides the token, although the record itself holds "abc" as read.
  EXPECT_THAT(dump, testing::HasSubstr("\"token\": \"***\""));
  EXPECT_THAT(dump, testing::HasSubstr("\"PLATFORMSTATE_PC\""));

  EXPECT_EQ(EnumName(Kavrin::ErrorCode(4505)), "ErrorCode_StraightWin_NotActive");
  // A value without a name is written as its number.
  EXPECT_EQ(EnumName(Kavrin::ErrorCode(-9)), "-9");
}

}  // namespace
}  // namespace client
