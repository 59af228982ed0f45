#include <gtest/gtest.h>

#include "protocol/Kavrin/Lobby/Login_Req.h"
#include "protocol/random_message.h"
#include "protocol/registry.h"
#include "protocol/stream_helper.h"

namespace client {
namespace {

std::vector<uint8_t> Saved(const IRuxMsg& message) {
  BodyWriter out;
  EXPECT_TRUE(message.Save(out));
  return {out.Bytes().begin(), out.Bytes().end()};
}

TEST(Messages, EveryClassSavesAndLoads) {
  std::mt19937_64 random(1);
  std::set<uint32_t> ids;
  for (const MessageNamespace& space : MessageNamespaces()) {
    for (const MessageClass* each : space.classes) {
      SCOPED_TRACE(each->name);
      EXPECT_TRUE(ids.insert(each->id).second);
      EXPECT_EQ(each->name.substr(0, each->name.rfind(':') - 1), space.name);
      auto fresh = each->create();
      EXPECT_EQ(fresh->GetMessageId(), each->id);
      EXPECT_EQ(Saved(*fresh).size(), static_cast<size_t>(fresh->GetLength()));

      const engine::Class& fields = each->fields();
      auto message = fresh->NewInstance();
      FillRandomly(fields, message.get(), random);
      const std::vector<uint8_t> bytes = Saved(*message);
      for (bool bigEndian : {false, true}) {
        SlowEncoder slow(bigEndian);
        slow.Record(fields, message.get());
        if (!bigEndian) ASSERT_EQ(bytes, slow.bytes);

        auto loaded = each->create();
        BodyReader in(slow.bytes);
        EXPECT_TRUE(loaded->Load(in, bigEndian));
        EXPECT_EQ(in.Remaining(), 0);
        EXPECT_EQ(Saved(*loaded), bytes);
      }
      size_t step = bytes.size() / 50 + 1;
      for (size_t size = 0; size < bytes.size(); size += size + step < bytes.size() ? step : 1) {
        std::vector<uint8_t> cut(bytes.begin(), bytes.begin() + static_cast<ptrdiff_t>(size));
        BodyReader in(cut);
        EXPECT_THROW(each->create()->Load(in, false), EndOfDataError) << size;
      }
    }
  }
  EXPECT_EQ(ids.size(), 1372);
}

}  // namespace
}  // namespace client
