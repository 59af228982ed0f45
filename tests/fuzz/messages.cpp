// Any bytes as the body of any message: they are refused, or what is read can be written and read
// again. The first two bytes choose the class, the third the byte order.
#include "engine/text/json.h"
#include "protocol/registry.h"
#include "protocol/stream_helper.h"

using namespace client;

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  static const std::vector<const MessageClass*> all = [] {
    std::vector<const MessageClass*> all;
    for (const MessageNamespace& space : MessageNamespaces())
      all.insert(all.end(), space.classes.begin(), space.classes.end());
    return all;
  }();
  if (size < 3) return 0;
  const MessageClass& chosen = *all[(data[0] | data[1] << 8) % all.size()];
  BodyReader body({data + 3, size - 3});
  auto message = chosen.create();
  try {
    message->Load(body, data[2] & 1);
  } catch (const EndOfDataError&) {
    return 0;
  }
  BodyWriter saved, again;
  message->Save(saved);
  BodyReader in(saved.Bytes());
  auto loaded = message->NewInstance();
  loaded->Load(in, false);
  loaded->Save(again);
  if (in.Remaining() || !std::ranges::equal(saved.Bytes(), again.Bytes())) std::abort();
  WriteFields(chosen.fields(), message.get(), true).Write(true);
  return 0;
}
