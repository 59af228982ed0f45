#pragma once
// Cells count row by row from the top left. The frame reels and the link reels have one reel for
// each cell, whose index is that of the cell.
#include "slots/framework/types.h"

namespace slots::s1054 {

class BaseCountHUD1054;
class CoinManager1054;
class ExtraDataManager1054;
class FrameholdFeature1054;
class FrameholdManager1054;
class LinkCountHUD1054;
class LinkFeature1054;
class LinkWinPannel1054;
class MysteryFeature1054;
class PopupManager1054;
class SlotMachine1054;
class SlotMachineInfo1054;
class StartToolTip1054;
class SuperBonusHUD1054;
class TrailManager1054;

enum class SlotType { None, Base, Link, Free, Super };
ENUM_NAMES(SlotType, None, Base, Link, Free, Super)

// The variants of a symbol's Idle and Hit looks.
struct SymbolVisualIndex {
  static constexpr int Normal = 0, FrameNormal = 1, FrameWild = 2, Link = 3;
};

inline constexpr std::string_view SCATTER_SYMBOL_ID = "51", LONG_SYMBOL_ID = "12",
                                  GOLD_CLOVER_SYMBOL_ID = "42";
inline constexpr int WILD_SYMBOL_ID = 43;  // a result of the frame spin

constexpr bool IsCoinID(int id) { return id >= 21 && id <= 28; }
constexpr bool IsJackpotID(int id) { return id >= 32 && id <= 34; }
constexpr bool IsDirectPayID(int id) { return IsCoinID(id) || IsJackpotID(id); }

constexpr std::string_view JackpotName(int grade) {
  constexpr std::string_view names[] = {"Grand", "Major", "Minor", "Mini"};
  return grade >= 0 && grade < std::ssize(names) ? names[grade] : "unknown";
}

struct ByReelAndRow {
  bool operator()(SymbolPosition a, SymbolPosition b) const {
    return std::tie(a.reelIndex, a.mainIndex) < std::tie(b.reelIndex, b.mainIndex);
  }
};
template <class T>
using CellMap = std::map<SymbolPosition, T, ByReelAndRow>;
using Cells = std::vector<SymbolPosition>;
using FrameInfo = CellMap<int>;                             // what each frame has landed
using JackpotPayInfo = std::map<int, std::deque<int64_t>>;  // by grade, in the order of the wins

// What a base cell showed when the link feature started.
struct SaveSymbolInfo {
  std::string id;
  SymbolVisualInfo visualInfo;
};

}  // namespace slots::s1054
