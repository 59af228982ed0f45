/*
 * Helpers that map between a board's cell numbers and its reels, and that set up what the reels
 * show. A cell is column + columns * row throughout. VisibleSymbolIds goes through SymbolAtCell,
 * which turns the cell into a reel and a row.
 */
#include "slots/machines/common/link_board.h"

#include "slots/framework/machine/slot_machine_utils.h"
#include "slots/framework/reels/base_reel.h"
#include "slots/framework/reels/reel_group.h"
#include "slots/framework/reels/symbols/symbol.h"

namespace slots {

std::vector<int> CellsByColumn(int columns, int rows) {
  std::vector<int> cells;
  // The column runs outside, so 3 columns and 2 rows give 0, 3, 1, 4, 2, 5.
  for (int column = 0; column < columns; ++column)
    for (int row = 0; row < rows; ++row) cells.push_back(column + columns * row);
  return cells;
}

bool JumpToPositionWithout(ReelStrip& strip, const std::vector<std::string>& ids) {
  // The upper bound is exclusive. The loop then walks on from this random start.
  strip.Jump(RandomInt(0, strip.Length()));
  for (int i = 0; i < strip.Length(); ++i, strip.Next())
    if (std::ranges::count(ids, strip.GetCurrentID()) == 0) return true;
  LogWarning("[LinkFeature] a reel has coins only: " + strip.GetStripString());
  return false;
}

Ref<Symbol> StickWithValue(BaseReel& reel, int row, std::string_view id, std::string_view value,
                           Ref<SceneObject> parent) {
  Ref<Symbol> sticky = reel.AddStickyMainSymbol(row, id);
  sticky->SetValue(value);
  if (parent) sticky->object->SetParent(parent, true);
  return sticky;
}

Ref<Symbol> SymbolAtCell(ReelGroup& reels, int cell, bool includeSticky) {
  // The check must come first, as the conversion relies on a cell inside the grid.
  if (cell < 0 || cell >= reels.Column() * reels.Row()) return {};
  SymbolPosition at =
      SlotMachineUtils::ConvertIndexToSymbolPosition(cell, reels.Column(), reels.Row());
  return reels.GetReel(at.reelIndex)->GetMainSymbol(at.mainIndex, includeSticky);
}

std::vector<std::string> VisibleSymbolIds(ReelGroup& reels, bool includeSticky) {
  std::vector<std::string> ids;
  for (int cell = 0; cell < reels.Column() * reels.Row(); ++cell)
    ids.push_back(SymbolAtCell(reels, cell, includeSticky)->id);
  return ids;
}

}  // namespace slots
