/*
 * Writes a round's progress as bytes and reads it back. The reader tells the full form from the
 * short one by its lengths alone, then takes the step and its data the same way from either.
 */
#include "slots/legacy/records/game_restore.h"

namespace client::legacy {

// The full form: the length of the step with its data, these two, then the quest counters as a
// list.

Bytes SlotInfoGameRestore::GetBytes(uint8_t step, ByteSpan data, std::span<const int> quest) {
  Bytes bytes = Serializer::GetBytes(static_cast<int32_t>(1 + data.size()));
  bytes.push_back(step);
  bytes.insert(bytes.end(), data.begin(), data.end());
  Serializer::WriteCollection(bytes, std::vector(quest.begin(), quest.end()));
  return bytes;
}

Bytes SlotInfoGameRestore::GetBytes(uint8_t step, std::span<const int> data,
                                    std::span<const int> quest) {
  return GetBytes(step, Serializer::GetBytes(data), quest);
}

void SlotInfoGameRestore::ParseRestoreData(ByteSpan data) {
  if (data.empty()) return;
  constexpr int kLength = sizeof(int32_t);
  // With four bytes or fewer there is no length to read, and 0 selects the short form.
  int64_t stepLength = data.size() > kLength ? Serializer::GetInt(data, 0) : 0;
  int64_t questLength = std::ssize(data) - 2 * kLength - stepLength;
  // Both lengths must fit exactly: 21 bytes with a step length of 5 leave 21 - 8 - 5 = 8 for the
  // counters. The second test also keeps the next read inside the data.
  if (stepLength > 0 && questLength >= 0 &&
      Serializer::GetInt(data, static_cast<int>(kLength + stepLength)) == questLength) {
    questData = Serializer::GetInts(data.last(questLength), 0, 0).value_or(std::vector<int>());
    data = data.subspan(kLength, stepLength);
  }
  restoreStep = data[0];
  restoreData = Bytes(data.begin() + 1, data.end());
}

std::optional<std::vector<int>> SlotInfoGameRestore::GetRestoreDataToInt() const {
  return Serializer::GetInts(restoreData, 0, 0);
}

}  // namespace client::legacy
