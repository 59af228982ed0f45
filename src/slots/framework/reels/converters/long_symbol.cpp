/*
 * Carries out the steps that let one id look like a symbol several cells high. Cells and result
 * columns are rewritten so that the id stays in the lowest cell and fillers stand above it; stops
 * are then searched with those columns, and the fillers borrow the look of the cell that holds the
 * id. FindSeam is separate: it picks where a new strip may go on above a reel without tearing such
 * a symbol. The strips must already contain fillers when MoveStops runs, or its columns would not
 * match them.
 */
#include "slots/framework/reels/converters/long_symbol.h"

#include "slots/framework/machine/slot_machine.h"
#include "slots/framework/machine/slot_machine_utils.h"
#include "slots/framework/reels/base_reel.h"
#include "slots/framework/reels/reel_group.h"
#include "slots/framework/reels/strips/reel_strip_helper.h"
#include "slots/framework/reels/symbols/symbol.h"

namespace slots {

FIELDS(SubstituteVisualInfo, targetVisualType, targetIndex, newVisualType, newIndex)

void LongSymbol::WriteFillers(BaseReel& reel) const {
  int cells = static_cast<int>(reel.symbols.size());
  auto fill = [&](int begin, int end) {
    for (int cell = begin; cell < end; ++cell) reel.ChangeSymbol(cell, filler);
  };
  int run = 0;
  for (int cell = 0; cell < cells; ++cell) {
    if (reel.GetSymbol(cell)->id != id) {
      fill(cell - run, cell);  // cut at the bottom
      run = 0;
    } else if (++run == height) {
      fill(cell - run + 2, cell + 1);
      run = 0;
    }
  }
  // Keeps the lowest cell of what is left: with 5 cells and a run in 3 and 4, only cell 4 is
  // filled. Without a run the range is empty.
  fill(cells - run + 1, cells);  // cut at the top
}

// The column has its top row first.
void LongSymbol::Normalise(std::vector<std::string>& column) const {
  bool isWhole = std::ranges::count(column, id) == height;
  bool hasHead = isWhole || column.front() == id;
  if (!hasHead && column.back() != id) return;
  // Runs from the bottom row up, so the id that is kept is the lowest. For height 3, L L A becomes
  // filler, L, A, while A L L has no head in view and becomes A, filler, filler.
  for (size_t i = column.size(); i-- > 0;) {
    if (column[i] != id) continue;
    if (!std::exchange(hasHead, false)) column[i] = filler;
  }
}

void LongSymbol::MoveStops(SlotMachine& machine, ReelGroup& reels, const std::vector<int>& columns,
                           ReelStripHelper& helper) const {
  SpinResult& result = machine.Info->SpinResult;
  auto grid =
      SlotMachineUtils::ConvertSymsToList(machine.Info->GetSyms(), reels.Column(), reels.Row());
  for (int column : columns) {
    std::vector<std::string>& ids = grid.at(column);
    if (ids.empty()) continue;
    // The result has the id in every row of the symbol, but the strip has it once with fillers
    // above, so the column is rewritten before the search.
    Normalise(ids);
    ReelStopInfo stop = result.GetStopInfo(column);
    stop.stopIndexOnReelStrip =
        helper.FindStopIndexOnReelStrip(reels.GetReel(column)->reelStrip, ids);
    result.SetStopInfo(stop);
  }
}

void LongSymbol::LendVisuals(BaseReel& reel, const std::vector<SubstituteVisualInfo>& substitutes,
                             bool useDelegate, const std::function<bool(int cell)>& isLeftOut,
                             std::vector<Ref<Symbol>>& changed) const {
  auto substitute = [&](Symbol& symbol) {
    for (const SubstituteVisualInfo& info : substitutes)
      symbol.AddSubstituteVisual({info.targetVisualType, info.targetIndex},
                                 {info.newVisualType, info.newIndex});
  };
  int upperBuffer = reel.CalculateMainIndex(reel.mainSymbolsLength);
  for (int head = 0; head < upperBuffer; ++head) {
    Ref<Symbol> symbol = reel.GetSymbol(head);
    if (symbol->id != id) continue;
    substitute(*symbol);
    // Reaches at most the cell at upperBuffer: with a head in 2, height 4 and upperBuffer 4, cells
    // 3 and 4 are lent. Cells that hold another id are passed over, and an empty isLeftOut leaves
    // none out.
    for (int cell = head + 1; cell < head + height && cell <= upperBuffer; ++cell) {
      Ref<Symbol> covered = reel.GetSymbol(cell);
      if (covered->id != filler || (isLeftOut && isLeftOut(cell))) continue;
      substitute(*covered);
      if (useDelegate) covered->SetVisualDelegate(symbol);
      changed.push_back(covered);
    }
  }
}

// The list is emptied first, so a second call does nothing.
void LongSymbol::TakeBackVisuals(std::vector<Ref<Symbol>>& changed) {
  for (const Ref<Symbol>& symbol : std::exchange(changed, {})) {
    if (!symbol) continue;
    symbol->RemoveAllSubstituteVisuals();
    symbol->ClearVisualDelegate();
  }
}

std::optional<int> FindSeam(const BaseReel& reel, int newIndex, const TallSymbols& symbols,
                            std::string_view what, bool isFirstCell) {
  const ReelStrip& strip = reel.reelStrip;
  int cut = symbols.kindOf(reel.symbols.back()->id), missing = 0;
  if (cut >= 0) {
    // Counts what the top symbol still lacks: at height 3 with two of its cells at the top, 3 - 1
    // - 1 = 1. With isFirstCell the cells below are not counted, as they belong to another symbol.
    missing = symbols.heightOf(cut) - 1;
    for (size_t cell = reel.symbols.size() - 1; !isFirstCell && cell-- > 0; --missing)
      if (symbols.kindOf(reel.symbols[cell]->id) != cut) break;
  }
  if (int entering = symbols.kindOf(strip.GetID(newIndex)); entering >= 0) {
    // Counts the pieces from newIndex on. If 2 are left and none is missing, both are skipped; if
    // 1 is missing, newIndex - 1 + 2 leaves just the last piece to come in.
    int rest = 0;
    for (int i = 0; i < symbols.heightOf(entering); ++i)
      rest += symbols.kindOf(strip.GetID(newIndex + i)) == entering;
    return newIndex - missing + rest;
  }
  // An ordinary top symbol also ends here, so heightOf is never asked about kind -1.
  if (missing == 0) return {};
  newIndex = FindUpwards(strip, newIndex, what,
                         [&](const std::string& id) { return symbols.kindOf(id) == cut; });
  // Skips the pieces the reel already shows: a symbol found at 20 with height 3 and 1 missing
  // gives 22.
  return newIndex + symbols.heightOf(cut) - missing;
}

}  // namespace slots
