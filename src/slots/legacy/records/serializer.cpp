/*
 * Converts between bytes and 32-bit integers through ReadData and WriteData, and holds the bounds
 * check that reads rely on.
 */
#include "slots/legacy/records/serializer.h"

#include "engine/text/format.h"

namespace client::legacy::Serializer {

void CheckRange(ByteSpan data, int position, size_t length) {
  // The position is tested first, so the subtraction can't wrap. Of 10 bytes, 3 at position 8 are
  // refused, as 3 is more than 2.
  if (position < 0 || static_cast<size_t>(position) > data.size() ||
      length > data.size() - position)
    throw std::out_of_range(Format("{0} bytes at {1} are not within the {2} of the record", length,
                                   position, data.size()));
}

int32_t GetInt(ByteSpan data, int offset) {
  int32_t value = 0;
  ReadData(value, data, offset);
  return value;
}

std::optional<std::vector<int>> GetInts(ByteSpan data, int offset, int byteLength) {
  // With 20 bytes and an offset of 8, length 0 turns into 12, which gives 3 values.
  if (byteLength == 0) byteLength = static_cast<int>(data.size()) - offset;
  if (byteLength % 4 != 0) return std::nullopt;
  CheckRange(data, offset, static_cast<size_t>(byteLength));
  std::vector<int> values(byteLength / 4);
  for (int& value : values) offset += ReadData(value, data, offset);
  return values;
}

Bytes GetBytes(int32_t value) { return GetBytes(std::span(&value, 1)); }

Bytes GetBytes(std::span<const int> values) {
  Bytes bytes;
  for (int32_t value : values) WriteData(bytes, value);
  return bytes;
}

}  // namespace client::legacy::Serializer
