#pragma once
// The 12 bytes in front of every message body: "RUX", a flag byte with version and byte order, the
// body's length and the message's id.

#include "protocol/irux_msg.h"

namespace client {

// What arrived is no packet, or one that cannot be read. The stream is of no use after it.
class PacketError : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

class PacketHeader {
 public:
  enum class EndianType : uint8_t { LittleEndian = 0, BigEndian = 1 };
  enum class ReservedBitMask : uint8_t { EndianCheck = 128 };

  static constexpr int PACKET_HEADER_CHECK_LEN = 3;
  static constexpr int PACKET_HEADER_RESERVED_LEN = 1;
  static constexpr int PACKET_HEADER_BODY_LEN = 4;
  static constexpr int PACKET_HEADER_MSGID_LEN = 4;
  static constexpr int PACKET_HEADER_LEN = PACKET_HEADER_CHECK_LEN + PACKET_HEADER_RESERVED_LEN +
                                           PACKET_HEADER_BODY_LEN + PACKET_HEADER_MSGID_LEN;
  static constexpr int VERSION = 2;

  static void MakeHeader(const IRuxMsg& message, BodyWriter& stream);
  static void MakeHeader(uint32_t msgid, int32_t bodyLength, BodyWriter& stream);

  // Throws PacketError. Version and body length are the receiver's to judge.
  void InitHeader(std::span<const uint8_t> bytes);

  int32_t GetPacketBodyLength() const { return bodyLength_; }
  uint32_t GetPacketMsgId() const { return msgid_; }
  EndianType GetPacketEndianType() const {
    return reserved_ & static_cast<uint8_t>(ReservedBitMask::EndianCheck)
               ? EndianType::BigEndian
               : EndianType::LittleEndian;
  }
  int GetVERSION() const { return reserved_ & 7; }
  // The byte order of this machine.
  static constexpr EndianType GetSystemEndianType() { return EndianType::LittleEndian; }
  static constexpr int GetSystemVERSION() { return VERSION; }

 private:
  uint8_t reserved_ = 0;
  int32_t bodyLength_ = 0;
  uint32_t msgid_ = 0;
};

}  // namespace client
