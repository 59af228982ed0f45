#pragma once
// What the features share: naming a cell, changing its symbol, and overlays that wait over cells.
#include "engine/animation/animator.h"
#include "slots/legacy/records/game_event.h"
#include "slots/legacy/records/serializer.h"

namespace client::legacy {

class ReelManager;
class ReelSprite;

// A visible cell. Line 0 is the top row.
struct Cell {
  int reel = 0, line = 0;

  // Designs count the rows from 1, and call a reel "row" and a row "col".
  int Col() const { return line + 1; }
  std::string Key() const;      // "2.3": reel 2, third row
  std::string InWords() const;  // for the player, who counts reels from 1 too
  // The cell of a clip's event, which carries the key as a number. Logs and returns none for an
  // invalid key.
  static std::optional<Cell> OfClipValue(float value);

  auto operator<=>(const Cell&) const = default;
};

ReelManager& CurrentReels();
ReelManager& FreeReels();
ReelSprite& CellOf(const ReelManager& reels, Cell cell);
std::vector<Cell> VisibleCells(const ReelManager& reels);  // reel by reel

int WildSymbol();
// Lays a view of the symbol over the cell, and changes the cell under it.
void LaySymbol(const ReelManager& reels, Cell cell, int symbol);

// An inactive copy of the original over each visible cell, but for those of the first reel.
std::map<Cell, Ref<Animator>> CloneOverCells(Ref<Animator> original, Ref<SceneObject> parent);

struct CellEvent {
  Cell cell;
  int value;
};
// The events of one type in a result's WinReelInfo, reel by reel.
std::vector<CellEvent> EventsOf(const Grid<int64_t>& winReelInfo, SlotGameEvent::Type type);

// While a feature shows. The flow frees the button again.
void LockSpinButton();

}  // namespace client::legacy
