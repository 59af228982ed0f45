/*
 * Builds an editable grid for a reel group and keeps it placed like the reels. The grid clones one
 * column per reel, and each column clones its cells and reports presses and entries with their
 * column and row. The grid turns such a report into a painted or cleared cell and passes the new
 * id on to its owner. While it is enabled, a routine keeps copying the reels' positions, so the
 * grid follows a layout that changes.
 */
#include "devtools/symbols/symbol_grid.h"

#include "app/screen.h"
#include "slots/framework/reels/base_reel.h"
#include "slots/framework/reels/reel_group.h"

namespace slots::devtools {

FIELDS(SymbolsContentsReelItem)
FIELDS(SymbolsContentReelView, reelItemRefrence, symbolItemReference)

void MirrorLayout(const std::vector<std::pair<Ref<SceneObject>, Vec3>>& elementsAndSources,
                  Vec2 cellSize, Vec2 worldCell) {
  // A cell without size would mean a division by zero, so the elements stay where they are.
  if (elementsAndSources.empty() || worldCell.x == 0 || worldCell.y == 0) return;
  Vec2 scale{cellSize.x / worldCell.x, cellSize.y / worldCell.y};
  // With sources at x = 1, 3 and 5, cells 2 wide in the world and 80 wide here, the middle is 3
  // and the scale 40, which gives -80, 0 and 80.
  Vec3 middle = (elementsAndSources.front().second + elementsAndSources.back().second) * 0.5f;
  for (const auto& [element, source] : elementsAndSources)
    element->SetLocalPosition(Vec2(source - middle) * scale);
}

// --- a column

void SymbolsContentsReelItem::Initialize(int index, int row,
                                         Ref<SymbolsContentsSymbolItem> symbolItemReference,
                                         const Callback& onSelectCallback) {
  symbolList_.clear();
  for (int r = 0; r < row; ++r) {
    auto cell = symbolList_.emplace_back(Instantiate(symbolItemReference, object));
    cell->object->SetLocalScale({0.8f, 0.8f, 1});
    // Row 0 is made first and pushed back by each later one, so the siblings run from the top row
    // to the bottom row.
    cell->object->SetAsFirstSibling();
    cell->SetRandom();
    cell->OnEnter.Add(this, [=](auto) { onSelectCallback(SelectType::Enter, index, r); });
    // Painting starts at the press, not at the click, so the first cell of a drag is painted
    // before the drag is recognized.
    cell->OnDown.Add(this, [=](auto) { onSelectCallback(SelectType::Click, index, r); });
    SymbolSize = cell->SymbolSize();
  }
}

Ref<SymbolsContentsSymbolItem> SymbolsContentsReelItem::GetSymbolItem(int row) const {
  return symbolList_.at(row);
}

// --- the grid

void SymbolsContentReelView::Initialize(
    Ref<ReelGroup> reelGroup, std::shared_ptr<const SymbolSpriteFactory> symbolSpriteFactory,
    Callback onSymbolChangedCallback) {
  reelGroup_ = reelGroup;
  symbolSpriteFactory_ = std::move(symbolSpriteFactory);
  onSymbolChangedCallback_ = std::move(onSymbolChangedCallback);
  Row = reelGroup->mainSymbolsLength;
  Column = reelGroup->Column();
  SetupReel();
  UpdateReelPosition();
}

void SymbolsContentReelView::SetupReel() {
  reelList_.clear();
  for (int index = 0; index < Column; ++index) {
    auto column = reelList_.emplace_back(Instantiate(reelItemRefrence, object));
    column->Initialize(index, Row, symbolItemReference,
                       std::bind_front(&SymbolsContentReelView::OnReelItemClickHandler, this));
    SymbolSize = column->SymbolSize;
  }
}

void SymbolsContentReelView::UpdateReelPosition() {
  if (!reelGroup_ || reelList_.empty()) return;
  std::vector<std::pair<Ref<SceneObject>, Vec3>> columns;
  for (int index = 0; const auto& column : reelList_)
    columns.emplace_back(column->object, reelGroup_->GetReel(index++)->object->Position());
  Ref<BaseReel> first = reelGroup_->GetReel(0);
  // The size of a symbol is local to its reel; the reel's world scale brings it to the units of
  // the positions.
  MirrorLayout(columns, SymbolSize, first->symbolSize * Vec2(first->object->LossyScale()));
}

Routine SymbolsContentReelView::UpdateReelPositionWithInterval(double seconds) {
  // The first pass runs at once, and the wait comes after each pass.
  for (;; co_await Seconds(seconds)) UpdateReelPosition();
}

void SymbolsContentReelView::OnDisabled() {
  // Enabling starts a new routine, so one left running would double the updates.
  StopAllRoutines();
  isDrag_ = false;  // a drag that the closing page has cut off never ends
}

Ref<SymbolsContentsSymbolItem> SymbolsContentReelView::GetCell(int index) const {
  // Cells count from the top and rows from the bottom: in 5 columns and 3 rows, index 7 is column
  // 2, row 3 - 1 - 1 = 1.
  return reelList_.at(index % Column)->GetSymbolItem(Row - 1 - index / Column);
}

void SymbolsContentReelView::SetReelsByPreset(const Cells& cells) {
  for (int index = 0; index < Row * Column; ++index) {
    std::string id = index < std::ssize(cells) ? cells[index] : "";
    GetCell(index)->SetID(id);
    GetCell(index)->SetSprite(symbolSpriteFactory_->GetSymbolSprite(id));
  }
}

void SymbolsContentReelView::OnReelItemClickHandler(SymbolsContentsReelItem::SelectType selectType,
                                                    int columnIndex, int rowIndex) {
  bool isEnter = selectType == SymbolsContentsReelItem::SelectType::Enter;
  // A press counts only outside a drag and an entry only during one, so moving the pointer without
  // dragging changes nothing. Before a symbol is chosen, both are ignored.
  if (!targetSymbolItem_ || isEnter != isDrag_) return;
  auto cell = reelList_.at(columnIndex)->GetSymbolItem(rowIndex);
  // Painting the same symbol again clears the cell, also when a drag passes over it.
  if (cell->GetID() == targetSymbolItem_->GetID()) {
    cell->SetRandom();
  } else {
    cell->SetID(targetSymbolItem_->GetID());
    cell->SetSprite(targetSymbolItem_->GetSprite());
  }
  // The id is read back from the cell, so a cleared one is reported as an empty text.
  onSymbolChangedCallback_(this, columnIndex, rowIndex, cell->GetID());
}

void SymbolsContentReelView::Describe(Description& out) {
  Description::Rows rows(static_cast<size_t>(Row));
  for (int index = 0; index < Row * Column; ++index) {
    Ref<SymbolsContentsSymbolItem> cell = GetCell(index);
    rows[index / Column].push_back(cell->GetID().empty() ? "?" : cell->GetID());
    // Cells are offered once there is a symbol to paint them with.
    if (targetSymbolItem_)
      out.Label(cell->button, Format("r{0}c{1}", index / Column + 1, index % Column + 1));
  }
  out.Label(this, targetSymbolItem_ ? "Grid" : "");
  out.HideChildren();
  out.Grid(rows);
}

}  // namespace slots::devtools
