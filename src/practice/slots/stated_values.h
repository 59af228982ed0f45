#pragma once
// Reads the numbers and answers that a machine's description states. Wherever a number or a list of
// numbers is expected, a text of words may stand: "2.5x jp1+14x 0*9 $pot #5.6.7". README.md in this
// folder lists the words. Mistakes throw ContentError, with file and line.
#include "engine/content/content_file.h"

namespace client::practice {

using Numbers = std::vector<int64_t>;

// What the word "." reads as: a cell whose symbol does not matter.
inline constexpr int kAnySymbol = INT32_MIN;

// What the words refer to.
struct ValueScope {
  int64_t bet = 0, lineBet = 0;
  std::function<std::optional<int64_t>(int grade)> jackpot;
  std::function<const Numbers*(std::string_view name)> kept;
};

Numbers ReadNumbers(const ContentNode& stated, const ValueScope& scope = {});
std::vector<int> ReadInts(const ContentNode& stated);

// Sets the fields of a record that the object states, and leaves the others. Keys that are neither
// fields nor listed in otherKeys are mistakes.
void Overlay(const ContentNode& stated, const Type& type, void* record, const ValueScope& scope,
             std::span<const std::string_view> otherKeys);
template <class T>
void Overlay(const ContentNode* stated, T& record, const ValueScope& scope,
             std::span<const std::string_view> otherKeys = {}) {
  if (stated) Overlay(*stated, TypeOf<T>(), &record, scope, otherKeys);
}

// Returns that member; fails if the object lacks it.
const ContentNode& Required(const ContentNode& object, std::string_view key);
// Fails unless it is an object with no other keys than these.
void CheckKeys(const ContentNode& object, std::initializer_list<std::string_view> keys);

}  // namespace client::practice
