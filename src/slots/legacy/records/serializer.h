#pragma once
// Little-endian values and lists, as the slot server's records hold them. A flat list is the length
// of its items in bytes, then the items; a nested list is the number of its lists, then those.
// Reading past the end throws std::out_of_range.

namespace client::legacy {

using Bytes = std::vector<uint8_t>;
using ByteSpan = std::span<const uint8_t>;
template <class T>
using Grid = std::vector<std::vector<T>>;

namespace Serializer {

static_assert(std::endian::native == std::endian::little);

template <class T>
concept Scalar = std::is_arithmetic_v<T>;

void CheckRange(ByteSpan data, int position, size_t length);

// --- reading: each answers the number of bytes it has taken
template <Scalar T>
int ReadData(T& value, ByteSpan data, int position) {
  CheckRange(data, position, sizeof(T));
  if constexpr (std::is_same_v<T, bool>)
    value = data[position] != 0;
  else
    std::memcpy(&value, data.data() + position, sizeof(T));
  return sizeof(T);
}

// Appends to the list. Bytes that make no whole item are left for the next field.
template <Scalar T>
int ReadCollection(std::vector<T>& list, ByteSpan data, int position) {
  int32_t length = 0;
  int at = position + ReadData(length, data, position);
  size_t count = length > 0 ? length / sizeof(T) : 0;
  CheckRange(data, at, count * sizeof(T));
  list.reserve(list.size() + count);
  for (T item; count > 0; --count) {
    at += ReadData(item, data, at);
    list.push_back(item);
  }
  return at - position;
}

template <Scalar T>
int ReadCollection(Grid<T>& lists, ByteSpan data, int position) {
  int32_t count = 0;
  int at = position + ReadData(count, data, position);
  for (; count > 0; --count) at += ReadCollection(lists.emplace_back(), data, at);
  return at - position;
}

int32_t GetInt(ByteSpan data, int offset);
// Length 0: up to the end. None where the length is no multiple of 4.
std::optional<std::vector<int>> GetInts(ByteSpan data, int offset, int byteLength);

// --- writing: each appends
template <Scalar T>
void WriteData(Bytes& output, T value) {
  auto bytes = std::bit_cast<std::array<uint8_t, sizeof(T)>>(value);
  output.insert(output.end(), bytes.begin(), bytes.end());
}

template <Scalar T>
void WriteCollection(Bytes& output, const std::vector<T>& list) {
  WriteData(output, static_cast<int32_t>(list.size() * sizeof(T)));
  for (T item : list) WriteData(output, item);
}

template <Scalar T>
void WriteCollection(Bytes& output, const Grid<T>& lists) {
  WriteData(output, static_cast<int32_t>(lists.size()));
  for (const std::vector<T>& list : lists) WriteCollection(output, list);
}

Bytes GetBytes(int32_t value);
Bytes GetBytes(std::span<const int> values);

}  // namespace Serializer

}  // namespace client::legacy
