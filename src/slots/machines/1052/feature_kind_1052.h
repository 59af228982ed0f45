#pragma once
#include "slots/machines/common/jackpot_grades.h"

namespace slots::s1052 {

class ExtraInfo1052;
class LinkSymbol1052;
class LinkSymbolManager1052;
class SlotMachine1052;
class StickyManager1052;

// The game that is being played. The super kinds have a fourth row.
enum class FeatureKind { Normal, Link, Free, Wheel, SuperLink, SuperFree, None };
ENUM_NAMES(FeatureKind, Normal, Link, Free, Wheel, SuperLink, SuperFree, None)

constexpr bool IsLinkKind(FeatureKind kind) {
  return kind == FeatureKind::Link || kind == FeatureKind::SuperLink;
}
constexpr bool IsFreeKind(FeatureKind kind) {
  return kind == FeatureKind::Free || kind == FeatureKind::SuperFree;
}
constexpr bool IsSuperKind(FeatureKind kind) {
  return kind == FeatureKind::SuperLink || kind == FeatureKind::SuperFree;
}

// The symbols "1" to "10" carry no value and trigger nothing.
inline constexpr int kLastPlainSymbol = 10;
inline std::string RandomPlainSymbol() {
  return std::to_string(RandomInt(1, kLastPlainSymbol + 1));
}

}  // namespace slots::s1052
