/*
 * Translates between the server's cell numbers, the reels' own rows and lists of symbols or ids.
 * Cells count rows from the top while main symbols count them from the bottom, so lookups by cell
 * go through SymbolAtCell, which converts.
 */
#include "slots/machines/common/cells.h"

#include "engine/text/text.h"

namespace slots {

std::vector<int> CellsByColumn(int columns, int rows) {
  std::vector<int> cells;
  // With 5 columns and 3 rows the list begins 0, 5, 10, 1, 6, 11.
  for (int column = 0; column < columns; ++column)
    for (int row = 0; row < rows; ++row) cells.push_back(column + columns * row);
  return cells;
}

std::vector<int> ParseCells(std::string_view text) {
  std::vector<int> cells;
  for (const std::string& cell : text::Split(text, ","))
    cells.push_back(text::Parse<int>(text::Trim(cell)).value());
  return cells;
}

Ref<Symbol> StickWithValue(BaseReel& reel, int row, std::string_view id, std::string_view value,
                           Ref<SceneObject> parent) {
  Ref<Symbol> sticky = reel.AddStickyMainSymbol(row, id);
  sticky->SetValue(value);
  if (parent) sticky->object->SetParent(parent, true);
  return sticky;
}

Ref<Symbol> SymbolAtCell(ReelGroup& reels, int cell, bool includeSticky) {
  if (cell < 0 || cell >= reels.Column() * reels.Row()) return {};
  // On a grid of 5 by 3, cell 0 is the top left, which is reel 0 and main row 2.
  SymbolPosition at =
      SlotMachineUtils::ConvertIndexToSymbolPosition(cell, reels.Column(), reels.Row());
  return reels.GetReel(at.reelIndex)->GetMainSymbol(at.mainIndex, includeSticky);
}

std::vector<Ref<Symbol>> MainSymbols(const BaseReel& reel, bool includeSticky) {
  std::vector<Ref<Symbol>> symbols;
  for (int row = 0; row < reel.mainSymbolsLength; ++row)
    symbols.push_back(reel.GetMainSymbol(row, includeSticky));
  return symbols;
}
std::vector<Ref<Symbol>> MainSymbols(const ReelGroup& reels, bool includeSticky) {
  std::vector<Ref<Symbol>> symbols;
  // Here the number of rows comes from the group, not from each reel's mainSymbolsLength as above.
  for (SymbolPosition cell : CellsFromBottom(reels))
    symbols.push_back(SymbolIn(reels, cell, includeSticky));
  return symbols;
}

std::vector<std::string> VisibleSymbolIds(ReelGroup& reels, bool includeSticky) {
  std::vector<std::string> ids;
  // The loop stays inside the grid, so the empty result for cells outside of it can't come up
  // here.
  for (int cell = 0; cell < reels.Column() * reels.Row(); ++cell)
    ids.push_back(SymbolAtCell(reels, cell, includeSticky)->id);
  return ids;
}

}  // namespace slots
