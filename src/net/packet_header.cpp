#include "net/packet_header.h"

#include <fmt/format.h>

#include "protocol/stream_helper.h"

namespace client {

void PacketHeader::MakeHeader(const IRuxMsg& message, BodyWriter& stream) {
  MakeHeader(message.GetMessageId(), message.GetLength(), stream);
}

void PacketHeader::MakeHeader(uint32_t msgid, int32_t bodyLength, BodyWriter& stream) {
  uint8_t* at = stream.Add(PACKET_HEADER_LEN);
  std::memcpy(at, "RUX", PACKET_HEADER_CHECK_LEN);
  StreamHelper::Save(at + PACKET_HEADER_CHECK_LEN, uint8_t{VERSION}, bodyLength, msgid);
}

void PacketHeader::InitHeader(std::span<const uint8_t> bytes) {
  if (bytes.size() != PACKET_HEADER_LEN)
    throw PacketError(
        fmt::format("InitHeader: packet header length check fail. length({})", bytes.size()));
  if (std::memcmp(bytes.data(), "RUX", PACKET_HEADER_CHECK_LEN) != 0) {
    std::string prefix(bytes.begin(), bytes.begin() + PACKET_HEADER_CHECK_LEN);
    for (char& c : prefix)
      if (c < ' ' || c > '~') c = '?';  // the text goes to logs
    throw PacketError(fmt::format("InitHeader: prifix check fail. prifix({})", prefix));
  }
  BodyReader reader(bytes.subspan(PACKET_HEADER_CHECK_LEN));
  StreamHelper::Load(reader, false, reserved_, bodyLength_, msgid_);
  if (GetPacketEndianType() != GetSystemEndianType()) {
    StreamHelper::ChangeByteOrder(bodyLength_);
    StreamHelper::ChangeByteOrder(msgid_);
  }
}

}  // namespace client
