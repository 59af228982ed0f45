#pragma once
// The scrambler of the slot server's records: runs of zeros are packed, the bytes are combined with
// a key, and their bits change places. The key and the places are Settings, shared with the server.

#include "slots/legacy/records/serializer.h"

namespace client::legacy::Cryptogram {

// Each level includes those before it. The server's records arrive at the third.
enum CRYPT_LEVEL : int { LEVEL_1, LEVEL_2, LEVEL_3 };

using BitTable = std::array<uint8_t, 8>;  // where each bit goes

// Far above any real record; unpacking can grow its input 127 times.
inline constexpr size_t kMaxUnpackedSize = 1 << 20;

std::optional<Bytes> EncodeData(ByteSpan input, int level);  // none for a negative level
std::optional<Bytes> DecodeData(ByteSpan input, int level);  // none for an unknown level

// --- the steps. Each appends to the output; the first two answer its length.
int CompressZero(ByteSpan input, Bytes& output);
int ExtractZero(ByteSpan input, Bytes& output);  // throws std::out_of_range beyond the limit
void EncryptData(ByteSpan input, std::string_view key, Bytes& output);
void BitSwapData(ByteSpan input, const BitTable& table, Bytes& output);

void ShowBytes(ByteSpan bytes);  // through the parser's logger

}  // namespace client::legacy::Cryptogram
