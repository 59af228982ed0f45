#pragma once
// The grid of one reel group, laid out like its reels.
#include "devtools/symbols/symbol_menus.h"

namespace slots::devtools {

// The ids of a grid, row by row from the top left. An empty text stands for a random symbol.
using Cells = std::vector<std::string>;

// Places the elements as their sources lie in the world, where a cell of `worldCell` becomes one of
// `cellSize`. The middle between the first and the last lies at their parent's origin.
void MirrorLayout(const std::vector<std::pair<Ref<SceneObject>, Vec3>>& elementsAndSources,
                  Vec2 cellSize, Vec2 worldCell);

// One column of cells.
class SymbolsContentsReelItem : public Component {
  COMPONENT(SymbolsContentsReelItem, Component)
 public:
  enum class SelectType { Click, Enter };
  using Callback = std::function<void(SelectType, int column, int row)>;

  Vec2 SymbolSize;

  void Initialize(int index, int row, Ref<SymbolsContentsSymbolItem> symbolItemReference,
                  const Callback& onSelectCallback);
  Ref<SymbolsContentsSymbolItem> GetSymbolItem(int row) const;  // 0 is the bottom row
  int Count() const { return static_cast<int>(symbolList_.size()); }

 private:
  std::vector<Ref<SymbolsContentsSymbolItem>> symbolList_;
};

// The columns of a reel group. Pressing a cell or dragging over it paints the chosen symbol, or
// takes it away again.
class SymbolsContentReelView : public Component,
                               public BeginDragHandler,
                               public DragHandler,
                               public EndDragHandler,
                               public Describable {
  COMPONENT(SymbolsContentReelView, Component)
 public:
  using Callback =
      std::function<void(Ref<SymbolsContentReelView>, int column, int row, const std::string& id)>;

  Ref<SymbolsContentsReelItem> reelItemRefrence;
  Ref<SymbolsContentsSymbolItem> symbolItemReference;
  int Row = 0, Column = 0;
  Vec2 SymbolSize;

  void Initialize(Ref<ReelGroup> reelGroup,
                  std::shared_ptr<const SymbolSpriteFactory> symbolSpriteFactory,
                  Callback onSymbolChangedCallback);
  void UpdateReelPosition();
  void SetTargetSymbolItem(Ref<SymbolsContentsSymbolItem> item) { targetSymbolItem_ = item; }
  void SetReelsByPreset(const Cells& cells);                // missing cells are random
  Ref<SymbolsContentsSymbolItem> GetCell(int index) const;  // in the order of Cells

  void OnBeginDrag(PointerEvent&) override { isDrag_ = true; }
  void OnDrag(PointerEvent&) override { isDrag_ = true; }
  void OnEndDrag(PointerEvent&) override { isDrag_ = false; }
  void Describe(Description& out) override;

 protected:
  void OnEnabled() override { StartRoutine(UpdateReelPositionWithInterval(0.25)); }
  void OnDisabled() override;

 private:
  void SetupReel();
  void OnReelItemClickHandler(SymbolsContentsReelItem::SelectType selectType, int columnIndex,
                              int rowIndex);
  Routine UpdateReelPositionWithInterval(double seconds);

  std::vector<Ref<SymbolsContentsReelItem>> reelList_;
  Ref<ReelGroup> reelGroup_;
  bool isDrag_ = false;
  Ref<SymbolsContentsSymbolItem> targetSymbolItem_;
  std::shared_ptr<const SymbolSpriteFactory> symbolSpriteFactory_;
  Callback onSymbolChangedCallback_;
};

}  // namespace slots::devtools
