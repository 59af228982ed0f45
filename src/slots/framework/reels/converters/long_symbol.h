#pragma once
#include "engine/text/format.h"
#include "slots/framework/reels/strips/reel_strip.h"

namespace slots {

// When the symbol is asked for one look, it shows another.
struct SubstituteVisualInfo {
  RECORD(SubstituteVisualInfo)
  SymbolVisualType targetVisualType = SymbolVisualType::Idle;
  int targetIndex = 0;
  SymbolVisualType newVisualType = SymbolVisualType::Idle;
  int newIndex = 0;
};

// A symbol that is drawn over several cells of a reel: its id is in the lowest, a filler in those
// above. The server knows only the id.
struct LongSymbol {
  std::string_view id, filler;
  int height = 0;

  bool Covers(std::string_view cell) const { return cell == id || cell == filler; }
  void WriteFillers(BaseReel& reel) const;  // where the reel shows a run of the id
  // Moves the stops to where the strips show whole symbols.
  void MoveStops(SlotMachine& machine, ReelGroup& reels, const std::vector<int>& columns,
                 ReelStripHelper& helper) const;
  // Lets the fillers of a reel look like their symbol, or show what it shows. They are added to
  // `changed`.
  void LendVisuals(BaseReel& reel, const std::vector<SubstituteVisualInfo>& substitutes,
                   bool useDelegate, const std::function<bool(int cell)>& isLeftOut,
                   std::vector<Ref<Symbol>>& changed) const;
  static void TakeBackVisuals(std::vector<Ref<Symbol>>& changed);

 private:
  void Normalise(std::vector<std::string>& column) const;
};

// The next position from `from` upwards whose id fits. A strip may have none: the search ends.
template <class F>
int FindUpwards(const ReelStrip& strip, int from, std::string_view what, F fits) {
  constexpr int MAX_INDEX_VALUE = 1000;
  while (!fits(strip.GetID(from))) {
    if (++from < MAX_INDEX_VALUE) continue;
    LogWarning(Format("{0} newIndex overflow int maxValue -- break", what));
    break;
  }
  return from;
}

// Of symbols that take several cells, each with its own rows or in several kinds.
struct TallSymbols {
  std::function<int(const std::string& id)> kindOf;  // -1: an ordinary symbol
  std::function<int(int kind)> heightOf;
};

// Where a strip that replaces another goes on above the reel: a symbol that is cut at the top is
// completed by the upper part of one of its kind, and a piece never follows an ordinary symbol.
// None: it may go on at newIndex. isFirstCell: the top cell is the lowest of its symbol.
std::optional<int> FindSeam(const BaseReel& reel, int newIndex, const TallSymbols& symbols,
                            std::string_view what, bool isFirstCell = false);

// The same for a reel on which every second cell is blank. A position that was chosen to complete a
// symbol stays, unless it would bring a second blank.
inline int FindUpwardsInTurn(const ReelStrip& strip, int from, const std::string& blankID,
                             bool isTopBlank, bool isChosen) {
  if (!isTopBlank && isChosen) return from;
  return FindUpwards(strip, from, "blank",
                     [&](const std::string& id) { return (id == blankID) != isTopBlank; });
}

}  // namespace slots
