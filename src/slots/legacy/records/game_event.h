#pragma once
// What happens in one cell of the reels. An event set holds up to three events of 16 bits, from the
// lowest bits on, and in its highest 16 the cell's symbol score in total bets. An event has its
// type in the upper byte and its value in the lower.

namespace client::legacy::SlotGameEvent {

enum Type : int {
  None,
  FreeSymbol,
  BonusSymbol,
  LineMultiplier,
  AttachWild,
  StickyWild,
  AddSpin,
  AddScore,
  SpecialSymbol,
  LineMultiplierSE,
  ExpandWild,
  AttachSymbol,
  LineXMultiplier,
  MinorBonus,
  LineXMultiplierSE,
  MysterySymbol,
  BlockSymbol,
  RespinSymbol,
};

// The values of some types.
enum STICKY_WILD : int { INIFINITY_STICKY_WILD = 0, NEW_STICKY_WILD = 100 };
enum ATTACH_WILD : int { EACH_WILD, BLOCK_WILD };
enum SPECIAL_SYMBOL : int { JACKPOT_SYMBOL, GOLDEN_ROSE, TOP_SYMBOL };

inline constexpr int MaximumValue = 255;
inline constexpr int EventMask = 65535;
inline constexpr int EventSize = 16;
inline constexpr int MaxEventCount = 3;
inline constexpr int SymbolScoreIndex = 3;
inline constexpr int NewStickyWild = NEW_STICKY_WILD;

std::string_view GetString(int type);

// --- one event
int MakeEvent(int type, int value);  // 0 where either does not fit its byte
constexpr int GetEventType(int event) { return event >> 8 & MaximumValue; }
constexpr int GetEventValue(int event) { return event & MaximumValue; }
constexpr bool IsNewStickyWild(int event) { return GetEventValue(event) >= NewStickyWild; }
constexpr int GetStickyWildCount(int event) {
  return GetEventValue(event) - (IsNewStickyWild(event) ? NewStickyWild : 0);
}

// --- a set
int EventCount(int64_t set);  // up to the first empty slot
int GetIndexedEvent(int64_t set, int index);
int64_t SetIndexedEvent(int64_t set, int index, int event);  // the slot is not cleared first
int64_t AddEvent(int64_t set, int type, int value);          // 0 where it can't be added
int GetEvent(int64_t set, int type);                         // 0 where it has none of that type
inline bool HasEvent(int64_t set, int type) { return GetEvent(set, type) != 0; }
int64_t AddSymbolScore(int64_t set, int score);
constexpr int GetSymbolScore(int64_t set) {
  return static_cast<int>(set >> SymbolScoreIndex * EventSize);
}

}  // namespace client::legacy::SlotGameEvent
