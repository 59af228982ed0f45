/*
 * Draws the strip of each reel in the machine's group as a column of labelled cells that follows
 * the reel. The page clones one column per reel and hands it that reel. The column gathers its
 * cells, lights those of the visible rows, and on each frame compares the strip's index with the
 * one last shown, rewriting the labels only after a change. The text description is built from the
 * same labels and colours.
 */
#include "devtools/slot_pages/reel_strips_contents.h"

#include "app/screen.h"
#include "slots/framework/machine/slot_machine.h"
#include "slots/framework/reels/base_reel.h"
#include "slots/framework/reels/reel_group.h"

namespace slots::devtools {

FIELDS(ReelStripsContentsSymbol, idText, bg)
FIELDS(ReelStripsContentsReel)
FIELDS(ReelStripsContents, reelReference)

void ReelStripsContentsSymbol::OnCreated() { defaultColor_ = bg->color; }
void ReelStripsContentsSymbol::SetOn(bool value) { bg->color = value ? ON_COLOR : defaultColor_; }
void ReelStripsContentsSymbol::SetID(std::string_view id) { idText->text = id; }

void ReelStripsContentsReel::Initialize(Ref<BaseReel> reel, int mainSymbolsLength) {
  reel_ = reel;
  // No label is written yet, so even a strip that stands at 0 counts as changed on the first
  // frame.
  currentIndex_ = -1;
  SetupReel(mainSymbolsLength);
}

void ReelStripsContentsReel::SetupReel(int mainSymbolsLength) {
  symbols_ = object->GetComponentsInChildren<ReelStripsContentsSymbol>(true);
  std::ranges::reverse(symbols_);
  // With 9 cells and 3 visible rows this is 4 - 1 = 3: rows count from -3, and cells 3, 4 and 5
  // are lit.
  stopSymbolIndex_ = static_cast<int>(symbols_.size()) / 2 - mainSymbolsLength / 2;
  for (int row = -stopSymbolIndex_; const auto& cell : symbols_) {
    if (row >= 0 && row < mainSymbolsLength) cell->SetOn(true);
    ++row;
  }
}

void ReelStripsContentsReel::OnFrame() {
  if (!reel_) return;
  const ReelStrip& strip = reel_->reelStrip;
  if (strip.Length() == 0 || strip.CurrentIndex == currentIndex_) return;
  currentIndex_ = strip.CurrentIndex;
  for (int position = currentIndex_ - stopSymbolIndex_; const auto& cell : symbols_)
    cell->SetID(strip.GetID(position++));
}

void ReelStripsContentsReel::Describe(Description& out) {
  std::string line = "Strip at " + std::to_string(currentIndex_) + ", upwards:";
  for (const auto& cell : symbols_) {
    bool isVisible = cell->bg->color == ReelStripsContentsSymbol::ON_COLOR;
    line += isVisible ? " (" + cell->idText->text + ")" : " " + cell->idText->text;
  }
  out.HideChildren();
  out.Line(std::move(line));
}

void ReelStripsContents::SetupReels() {
  Ref<ReelGroup> group = SlotMachine()->reelGroup;
  for (int column = 0; group && column < group->Column(); ++column) {
    Ref<BaseReel> reel = group->GetReel(column);
    Instantiate(reelReference, target)->Initialize(reel, reel->mainSymbolsLength);
  }
}

}  // namespace slots::devtools
