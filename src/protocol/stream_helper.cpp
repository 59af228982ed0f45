/*
 * Encodes and decodes the parts of a message body. RuxMessage::Save asks the message for its
 * length, reserves exactly that much in a BodyWriter and lets the message fill it. Loading takes
 * bytes from a BodyReader, which checks what is left and throws EndOfDataError on a shortage.
 * Counts are checked before memory is set aside for them, and text is made valid UTF-8 on the way
 * in.
 */
#include "protocol/stream_helper.h"

#include "protocol/registry.h"

namespace client {

bool RuxMessage::Save(BodyWriter& stream) const {
  auto length = static_cast<size_t>(GetLength());
  uint8_t* at = stream.Add(length);
  if (Write(at) != at + length) std::abort();  // the generator is wrong, and memory overwritten
  return true;
}

std::span<const MessageClass* const> MessagesOf(std::string_view nameSpace) {
  for (const MessageNamespace& each : MessageNamespaces())
    if (each.name == nameSpace) return each.classes;
  return {};
}

// Moves the bytes to a larger block, so pointers that Add gave out before are no longer valid.
// Doubling keeps the copying rare: 10 bytes used of 16 and 10 more wanted give max(20, 32) = 32.
void BodyWriter::Enlarge(size_t more) {
  size_t capacity = std::max(size_ + more, capacity_ * 2);
  auto data = std::make_unique_for_overwrite<uint8_t[]>(capacity);
  if (size_) std::memcpy(data.get(), data_.get(), size_);
  data_ = std::move(data);
  capacity_ = capacity;
}

void BodyReader::ThrowEndOfData(size_t wanted) const {
  throw EndOfDataError("end of data: " + std::to_string(wanted) + " bytes wanted, " +
                       std::to_string(Remaining()) + " left");
}

namespace {

// Length of the well-formed character at the start of the text. Of an ill-formed one, how much of
// it to replace, as a negative number.
int CharacterLength(std::string_view text) {
  // Beyond the end a byte reads as 0, which is no continuation byte, so a character cut off there
  // counts as ill-formed.
  auto byte = [&](size_t i) { return i < text.size() ? static_cast<uint8_t>(text[i]) : 0; };
  uint8_t first = byte(0);
  if (first < 0x80) return 1;
  if (first < 0xC2 || first > 0xF4) return -1;
  // The second byte has a narrower range after some first ones: no overlong forms, no surrogates,
  // nothing above U+10FFFF.
  uint8_t low = first == 0xE0 ? 0xA0 : first == 0xF0 ? 0x90 : 0x80;
  uint8_t high = first == 0xED ? 0x9F : first == 0xF4 ? 0x8F : 0xBF;
  if (byte(1) < low || byte(1) > high) return -1;
  int length = first < 0xE0 ? 2 : first < 0xF0 ? 3 : 4;
  // E2 82 41 fails at i = 2 and gives -2: the first two bytes become one U+FFFD, and 41 is read
  // afresh.
  for (int i = 2; i < length; ++i)
    if ((byte(i) & 0xC0) != 0x80) return -i;
  return length;
}

// Text of other players ends in labels and logs: what is no UTF-8 becomes U+FFFD.
void AssignText(std::string& text, std::string_view bytes) {
  size_t good = 0;
  while (good < bytes.size()) {
    uint64_t eight;
    // Eight ASCII bytes have no top bit set and are passed in one step.
    if (bytes.size() - good >= 8 &&
        (std::memcpy(&eight, bytes.data() + good, 8), (eight & 0x8080808080808080) == 0)) {
      good += 8;
      continue;
    }
    int length = CharacterLength(bytes.substr(good));
    if (length < 0) break;
    good += static_cast<size_t>(length);
  }
  text.assign(bytes.substr(0, good));
  for (bytes.remove_prefix(good); !bytes.empty();) {
    int length = CharacterLength(bytes);
    text += length < 0 ? "\uFFFD" : bytes.substr(0, static_cast<size_t>(length));
    bytes.remove_prefix(static_cast<size_t>(std::abs(length)));
  }
}

}  // namespace

uint8_t* StreamHelper::Save(uint8_t* at, const std::string& text) {
  at = Save(at, static_cast<int32_t>(text.size()));
  std::memcpy(at, text.data(), text.size());
  return at + text.size();
}

size_t StreamHelper::LoadCount(BodyReader& in, bool changeByteOrder, size_t leastLength) {
  int32_t count;
  Load(in, changeByteOrder, count);
  if (count <= 0) return 0;
  // Dividing instead of multiplying avoids overflow. With 10 bytes left and at least 4 per
  // element, 10 / 4 = 2, so a count of 3 throws before the caller resizes its list.
  if (static_cast<size_t>(count) > in.Remaining() / leastLength)
    throw EndOfDataError("end of data: " + std::to_string(count) + " elements wanted, " +
                         std::to_string(in.Remaining()) + " bytes left");
  return static_cast<size_t>(count);
}

void StreamHelper::Load(BodyReader& in, bool bRequireChangeByteOrder, std::string& text) {
  size_t size = LoadCount(in, bRequireChangeByteOrder, 1);
  AssignText(text, {reinterpret_cast<const char*>(in.Take(size)), size});
}

void StreamHelper::Skip(BodyReader& in, int32_t nSkipSize) {
  if (nSkipSize < 0) throw EndOfDataError("an extension of negative length");
  in.Take(static_cast<size_t>(nSkipSize));
}

bool StreamHelper::LoadTrailer(BodyReader& in, bool bRequireChangeByteOrder) {
  for (uint8_t entries = *in.Take(1); entries > 0; --entries) {
    uint16_t tag;
    Load(in, bRequireChangeByteOrder, tag);
    int32_t size = 0;
    // Low bits 0 to 3 of the tag mean 1, 2, 4 or 8 bytes of data, 4 means that an int32 length
    // comes first, and 5 to 7 mean no data.
    if ((tag & 7) < 4)
      size = 1 << (tag & 7);
    else if ((tag & 7) == 4)
      Load(in, bRequireChangeByteOrder, size);
    Skip(in, size);
  }
  return true;
}

std::span<uint8_t> StreamHelper::ReverseBytes(std::span<uint8_t> bytes) {
  std::reverse(bytes.begin(), bytes.end());
  return bytes;
}

}  // namespace client
