/*
 * Translates between the ways features name a cell (the key text, the number in a clip's event,
 * the player's wording) and reaches the reel cell behind it. The free functions fetch the current
 * or free reels from the hub and read or change their cells, so callers need a loaded hub but hold
 * no state here. EventsOf unpacks a spin's result into plain cell and value pairs.
 */
#include "slots/legacy/features/cells.h"

#include "slots/legacy/components/buttons/button_state.h"
#include "slots/legacy/hub/hub.h"
#include "slots/legacy/reels/reel_manager.h"

namespace client::legacy {

std::string Cell::Key() const { return Format("{0}.{1}", reel, Col()); }
std::string Cell::InWords() const { return Format("reel {0} row {1}", reel + 1, Col()); }

// By the shortest text that reads back as the value: 2.3 times 10 is less than 23.
std::optional<Cell> Cell::OfClipValue(float value) {
  char digits[32];
  const std::string_view key(digits, std::to_chars(digits, std::end(digits), value).ptr);
  if (key.size() == 3 && key[1] == '.') return Cell{key[0] - '0', key[2] - '1'};
  zqDebug::LogError(Format("a clip names no cell with {0}", key));
  return std::nullopt;
}

ReelManager& CurrentReels() { return Hub().reelManager->Current(); }
ReelManager& FreeReels() { return Hub().reelManager->Free(); }

ReelSprite& CellOf(const ReelManager& reels, Cell cell) {
  return reels.Reel(cell.reel).GetLineIndexReel(cell.line);
}

std::vector<Cell> VisibleCells(const ReelManager& reels) {
  std::vector<Cell> cells;
  for (int reel = 0; reel < reels.ReelCount(); ++reel)
    for (int line = 0; line < reels.GetReelSize(reel); ++line) cells.push_back({reel, line});
  return cells;
}

int WildSymbol() { return Hub().Model().gameInitInfo->WildSymbol(); }

void LaySymbol(const ReelManager& reels, Cell cell, int symbol) {
  ReelSprite& shown = CellOf(reels, cell);
  shown.AddChild(SymbolManagerSprite::Instance().CreateSymbol(symbol)->object, false);
  // The strip position stays as it was; just the symbol at it changes.
  shown.ChangeReel(shown.StripIndex, symbol);
}

std::map<Cell, Ref<Animator>> CloneOverCells(Ref<Animator> original, Ref<SceneObject> parent) {
  // Switched off before the copying, so that the clones start inactive too.
  original->object->SetActive(false);
  std::map<Cell, Ref<Animator>> clones;
  for (Cell cell : VisibleCells(CurrentReels())) {
    if (cell.reel == 0) continue;
    Ref<Animator> clone = clones[cell] = Instantiate(original, parent);
    clone->object->SetPosition(CellOf(CurrentReels(), cell).symbol->GetPosition());
  }
  return clones;
}

std::vector<CellEvent> EventsOf(const Grid<int64_t>& winReelInfo, SlotGameEvent::Type type) {
  using namespace SlotGameEvent;
  std::vector<CellEvent> found;
  for (int reel = 0; reel < std::ssize(winReelInfo); ++reel)
    for (int line = 0; int64_t set : winReelInfo[reel]) {
      // One set can pack several events, so a cell appears once for each match, and a set without
      // a match still uses up its line.
      for (int i = 0; i < EventCount(set); ++i)
        if (int event = GetIndexedEvent(set, i); GetEventType(event) == type)
          found.push_back({{reel, line}, GetEventValue(event)});
      ++line;
    }
  return found;
}

void LockSpinButton() {
  if (auto newer = FindInScene<SlotMachineGameButtonState>())
    return newer->OnSpinButtonEnable(false);
  SlotGameButtonState& older = *FindInScene<SlotGameButtonState>();
  older.SetStop(false);
  older.OnDisabledButtonSpin(true);
}

}  // namespace client::legacy
