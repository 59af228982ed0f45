#pragma once
// How values lie in a message body: numbers little-endian, texts and lists behind an int32 count,
// and at the end of every message the extension trailer.
#include <array>
#include <bit>
#include <cstring>
#include <span>
#include <stdexcept>

#include "protocol/irux_msg.h"

namespace client {

static_assert(std::endian::native == std::endian::little);

// A body, or a count in it, promises more than there is.
class EndOfDataError : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

// A growing buffer.
class BodyWriter {
 public:
  // Room for that many bytes, to be filled by the caller.
  uint8_t* Add(size_t size) {
    if (capacity_ - size_ < size) Enlarge(size);
    uint8_t* at = data_.get() + size_;
    size_ += size;
    return at;
  }
  std::span<const uint8_t> Bytes() const { return {data_.get(), size_}; }
  void Clear() { size_ = 0; }

 private:
  void Enlarge(size_t more);

  std::unique_ptr<uint8_t[]> data_;
  size_t size_ = 0;
  size_t capacity_ = 0;
};

// Reads bytes that somebody else keeps.
class BodyReader {
 public:
  explicit BodyReader(std::span<const uint8_t> bytes)
      : begin_(bytes.data()), at_(begin_), end_(begin_ + bytes.size()) {}

  // The next bytes, which are consumed. Throws EndOfDataError if there are fewer.
  const uint8_t* Take(size_t size) {
    if (Remaining() < size) [[unlikely]]
      ThrowEndOfData(size);
    const uint8_t* at = at_;
    at_ += size;
    return at;
  }
  size_t Remaining() const { return static_cast<size_t>(end_ - at_); }
  size_t Consumed() const { return static_cast<size_t>(at_ - begin_); }

 private:
  [[noreturn]] void ThrowEndOfData(size_t wanted) const;

  const uint8_t* begin_;
  const uint8_t* at_;
  const uint8_t* end_;
};

template <class T>
concept WireNumber = std::is_arithmetic_v<T> || std::is_enum_v<T>;
template <class T>
concept WireMessage = std::derived_from<T, IRuxMsg>;

class StreamHelper {
 public:
  // Save writes where there is room for it, and returns the end of what it wrote.
  template <WireNumber... T>
  static uint8_t* Save(uint8_t* at, const T&... values) {
    ((std::memcpy(at, &values, sizeof(T)), at += sizeof(T)), ...);
    return at;
  }
  static uint8_t* Save(uint8_t* at, const std::string& text);
  template <class T>
  static uint8_t* Save(uint8_t* at, const std::vector<T>& list) {
    at = Save(at, static_cast<int32_t>(list.size()));
    return SaveElements(at, list.data(), list.size());
  }
  template <class T, size_t N>
  static uint8_t* Save(uint8_t* at, const std::array<T, N>& list) {
    return SaveElements(at, list.data(), N);
  }
  static uint8_t* Save(uint8_t* at, const WireMessage auto& message) { return message.Write(at); }
  static uint8_t* SaveTrailer(uint8_t* at) { return Save(at, uint8_t{0}); }

  // Several numbers in a row are read with one look at what is left.
  template <WireNumber... T>
  static void Load(BodyReader& in, bool bRequireChangeByteOrder, T&... values) {
    const uint8_t* at = in.Take((sizeof(T) + ...));
    ((LoadAt(at, bRequireChangeByteOrder, values), at += sizeof(T)), ...);
  }
  static void Load(BodyReader& in, bool bRequireChangeByteOrder, std::string& text);
  template <class T>
  static void Load(BodyReader& in, bool bRequireChangeByteOrder, std::vector<T>& list) {
    size_t had = list.size();
    list.resize(had + LoadCount(in, bRequireChangeByteOrder, kLeastLength<T>));
    LoadElements(in, bRequireChangeByteOrder, list.data() + had, list.size() - had);
  }
  template <class T, size_t N>
  static void Load(BodyReader& in, bool bRequireChangeByteOrder, std::array<T, N>& list) {
    LoadElements(in, bRequireChangeByteOrder, list.data(), N);
  }
  static void Load(BodyReader& in, bool bRequireChangeByteOrder, WireMessage auto& message) {
    message.Load(in, bRequireChangeByteOrder);
  }
  // Newer servers may add entries that this client does not know: they are passed over.
  static bool LoadTrailer(BodyReader& in, bool bRequireChangeByteOrder);
  static void Skip(BodyReader& in, int32_t nSkipSize);

  // What a value adds to the length that its message has with all lists and texts empty.
  static size_t Extra(const std::string& text) { return text.size(); }
  static size_t Extra(const WireMessage auto& message) {
    return static_cast<size_t>(message.GetLength() - message.kEmptyLength);
  }
  template <class T>
  static size_t Extra(const std::vector<T>& list) {
    size_t length = list.size() * kLeastLength<T>;
    if constexpr (!kFixed<T>)
      for (const T& element : list) length += Extra(element);
    return length;
  }
  template <class T, size_t N>
  static size_t Extra(const std::array<T, N>& list) {
    size_t length = 0;
    for (const T& element : list) length += Extra(element);
    return length;
  }

  static void ChangeByteOrder(int32_t& value) {
    value = static_cast<int32_t>(__builtin_bswap32(static_cast<uint32_t>(value)));
  }
  static void ChangeByteOrder(uint32_t& value) { value = __builtin_bswap32(value); }
  static std::span<uint8_t> ReverseBytes(std::span<uint8_t> bytes);

 private:
  template <class T>
  static constexpr size_t kLeastLength = [] {
    if constexpr (WireNumber<T>)
      return sizeof(T);
    else if constexpr (WireMessage<T>)
      return size_t{T::kEmptyLength};
    else
      return size_t{4};
  }();
  template <class T>
  static constexpr bool kFixed = [] {
    if constexpr (WireMessage<T>)
      return T::kFixedLength;
    else
      return WireNumber<T>;
  }();

  template <WireNumber T>
  static void LoadAt(const uint8_t* at, bool changeByteOrder, T& value) {
    if constexpr (std::is_same_v<T, bool>) {
      value = *at != 0;
    } else if constexpr (sizeof(T) == 1) {
      value = static_cast<T>(*at);
    } else {
      using Bits = std::conditional_t<sizeof(T) == 2, uint16_t,
                                      std::conditional_t<sizeof(T) == 4, uint32_t, uint64_t>>;
      Bits bits;
      std::memcpy(&bits, at, sizeof(T));
      if (changeByteOrder) {
        if constexpr (sizeof(T) == 2)
          bits = __builtin_bswap16(bits);
        else if constexpr (sizeof(T) == 4)
          bits = __builtin_bswap32(bits);
        else
          bits = __builtin_bswap64(bits);
      }
      value = std::bit_cast<T>(bits);
    }
  }

  template <class T>
  static uint8_t* SaveElements(uint8_t* at, const T* list, size_t count) {
    if constexpr (WireNumber<T>) {
      if (count) std::memcpy(at, list, count * sizeof(T));
      at += count * sizeof(T);
    } else {
      for (size_t i = 0; i < count; ++i) at = Save(at, list[i]);
    }
    return at;
  }
  template <class T>
  static void LoadElements(BodyReader& in, bool changeByteOrder, T* list, size_t count) {
    if constexpr (WireNumber<T>) {
      static_assert(!std::is_same_v<T, bool>);
      if (!count) return;
      const uint8_t* at = in.Take(count * sizeof(T));
      if (!changeByteOrder)
        std::memcpy(list, at, count * sizeof(T));
      else
        for (size_t i = 0; i < count; ++i) LoadAt(at + i * sizeof(T), true, list[i]);
    } else {
      for (size_t i = 0; i < count; ++i) Load(in, changeByteOrder, list[i]);
    }
  }

  // A count from the wire; no more than the bytes that remain can hold.
  static size_t LoadCount(BodyReader& in, bool changeByteOrder, size_t leastLength);
};

}  // namespace client
