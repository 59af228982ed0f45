/*
 * Builds and reads event sets by shifting and masking one 64-bit number, without any other state.
 * Adding an event finds the first empty slot and writes there; lookups go through the same indexed
 * read.
 */
#include "slots/legacy/records/game_event.h"

namespace client::legacy::SlotGameEvent {

namespace {
// The mask keeps the index within 0 to 3, so the shift never exceeds 48 bits.
int ShiftOf(int index) { return (index & SymbolScoreIndex) * EventSize; }
}  // namespace

std::string_view GetString(int type) {
  static constexpr std::array<std::string_view, RespinSymbol + 1> names{
      "none",           "free",          "bonus",        "multiplier",     "attach_wild",
      "sticky_wild",    "spin",          "score",        "special_symbol", "multiplier",
      "expand_wild",    "attach_symbol", "multiplier",   "minor_bonus",    "multiplier",
      "mystery_symbol", "block_symbol",  "respin_symbol"};
  return type >= 0 && type < std::ssize(names) ? names[type] : "unknown";
}

// Type 5 with value 100 gives 5 * 256 + 100 = 1380.
int MakeEvent(int type, int value) {
  auto fits = [](int part) { return part >= 0 && part <= MaximumValue; };
  return fits(type) && fits(value) ? type << 8 | value : 0;
}

int EventCount(int64_t set) {
  int count = 0;
  while (count < MaxEventCount && GetIndexedEvent(set, count) != 0) ++count;
  return count;
}

int GetIndexedEvent(int64_t set, int index) {
  return static_cast<int>(set >> ShiftOf(index) & EventMask);
}

// The bits are merged by OR, so the slot must be empty or old and new events mix.
int64_t SetIndexedEvent(int64_t set, int index, int event) {
  return set | int64_t{event & EventMask} << ShiftOf(index);
}

// A failure returns 0 and not the old set, so check the result before storing it over the set.
int64_t AddEvent(int64_t set, int type, int value) {
  int event = MakeEvent(type, value), slot = EventCount(set);
  return event != 0 && slot < MaxEventCount ? SetIndexedEvent(set, slot, event) : 0;
}

int GetEvent(int64_t set, int type) {
  for (int slot = 0; slot < MaxEventCount; ++slot)
    if (int event = GetIndexedEvent(set, slot); event != 0 && GetEventType(event) == type)
      return event;
  return 0;
}

int64_t AddSymbolScore(int64_t set, int score) {
  return SetIndexedEvent(set, SymbolScoreIndex, score);
}

}  // namespace client::legacy::SlotGameEvent
