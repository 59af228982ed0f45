/*
 * Packs and unpacks records in up to three steps, each filling a new buffer for the next. Encoding
 * shortens zeros, applies the key, then moves bits; decoding undoes this in reverse order, so both
 * need the same key and table.
 */
#include "slots/legacy/records/cryptogram.h"

#include "app/base/settings.h"
#include "engine/text/format.h"
#include "slots/legacy/records/parser.h"

namespace client::legacy::Cryptogram {

namespace {

constexpr int kLongestRun = 255;

// Decoding needs the way back: if bit 0 goes to place 3, entry 3 of the result is 0. The table
// must hold each of 0 to 7 once.
BitTable Inverse(const BitTable& table) {
  BitTable inverse{};
  for (uint8_t bit = 0; bit < table.size(); ++bit) inverse.at(table[bit]) = bit;
  return inverse;
}

// Serves both directions, since a second XOR with the same key restores the bytes.
Bytes WithKey(ByteSpan input) {
  Bytes output;
  EncryptData(input, Settings::Current().slotRecords.key, output);
  return output;
}

Bytes WithBitsMoved(ByteSpan input, const BitTable& table) {
  Bytes output;
  BitSwapData(input, table, output);
  return output;
}

}  // namespace

std::optional<Bytes> EncodeData(ByteSpan input, int level) {
  if (level < LEVEL_1) return std::nullopt;
  Bytes data;
  CompressZero(input, data);
  if (level >= LEVEL_2) data = WithKey(data);
  if (level >= LEVEL_3)
    data = WithBitsMoved(data, Settings::Current().slotRecords.bitSwapEncodeTable);
  return data;
}

std::optional<Bytes> DecodeData(ByteSpan input, int level) {
  if (level < LEVEL_1 || level > LEVEL_3) return std::nullopt;
  Bytes data(input.begin(), input.end()), output;
  if (level >= LEVEL_3)
    data = WithBitsMoved(data, Inverse(Settings::Current().slotRecords.bitSwapEncodeTable));
  if (level >= LEVEL_2) data = WithKey(data);
  ExtractZero(data, output);
  return output;
}

// A run of zeros becomes a zero and its length: 0 0 0 7 turns into 0 3 7, and 300 zeros into 0 255
// 0 45.
int CompressZero(ByteSpan input, Bytes& output) {
  for (size_t at = 0; at < input.size();) {
    output.push_back(input[at]);
    if (input[at++] != 0) continue;
    uint8_t run = 1;
    for (; run < kLongestRun && at < input.size() && input[at] == 0; ++at) ++run;
    output.push_back(run);
  }
  return static_cast<int>(output.size());
}

// A zero at the very end has no length behind it and adds nothing.
int ExtractZero(ByteSpan input, Bytes& output) {
  for (size_t at = 0; at < input.size(); ++at) {
    if (input[at] != 0)
      output.push_back(input[at]);
    else if (++at < input.size())
      output.resize(output.size() + input[at]);
    if (output.size() > kMaxUnpackedSize) throw std::out_of_range("the record is too large");
  }
  return static_cast<int>(output.size());
}

void EncryptData(ByteSpan input, std::string_view key, Bytes& output) {
  // Must precede the loop, where an empty key would mean a remainder by zero.
  if (key.empty()) throw std::invalid_argument("no key is set for the slot records");
  for (size_t i = 0; i < input.size(); ++i) output.push_back(input[i] ^ key[i % key.size()]);
}

void BitSwapData(ByteSpan input, const BitTable& table, Bytes& output) {
  for (uint8_t byte : input) {
    int moved = 0;
    for (size_t bit = 0; bit < table.size(); ++bit) moved |= (byte >> bit & 1) << table[bit];
    output.push_back(static_cast<uint8_t>(moved));
  }
}

void ShowBytes(ByteSpan bytes) {
  if (!SlotGameParser::Logger()) return;
  SlotGameParser::Log(Format("bytes size is {0}", bytes.size()));
  std::string line = "byte bytes[] = {";
  for (int byte : bytes) line += Format(" {0},", byte);
  SlotGameParser::Log(line + " };");
}

}  // namespace client::legacy::Cryptogram
