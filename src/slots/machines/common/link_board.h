#pragma once
// Link boards have one reel for each cell, numbered row by row from the top left like the server's
// cells.
#include "slots/framework/reels/strips/reel_strip.h"

namespace slots {

// The cells column by column, each from the top: the order in which they spin and are collected.
std::vector<int> CellsByColumn(int columns, int rows);

// Moves the strip to a random position that shows none of the ids. Looks at each position once;
// if there is none, logs a warning and returns false.
bool JumpToPositionWithout(ReelStrip& strip, const std::vector<std::string>& ids);

// Covers a cell with a sticky symbol that shows a value. With a parent, the symbol moves below it
// and keeps its place on the screen.
Ref<Symbol> StickWithValue(BaseReel& reel, int row, std::string_view id, std::string_view value,
                           Ref<SceneObject> parent = {});

// The visible symbol of a server's cell on ordinary reels; none for a cell outside of the grid.
Ref<Symbol> SymbolAtCell(ReelGroup& reels, int cell, bool includeSticky = false);
// The ids that ordinary reels show, in the order of the cells.
std::vector<std::string> VisibleSymbolIds(ReelGroup& reels, bool includeSticky = false);

}  // namespace slots
