#pragma once
// What all roads have in common: cells in the content of a horizontal scroll view. x grows to the
// right from its left edge; y is 0 at its top and negative below.
#include "engine/ui/describable.h"
#include "tables/baccarat/roads/score_board.h"

namespace client {

class RoadCell : public Component {
  COMPONENT(RoadCell, Component)
 public:
  Ref<Image> back;

  Vec2 GetItemSize() const;
  virtual std::string InWords() const = 0;
};

class RoadBoard : public Component {
  COMPONENT(RoadBoard, Component)
 public:
  using Road = Kavrin::Baccarat::Road;

  float startTopGap = 0, startLeftGap = 0, columnGap = 0, rowGap = 0;
  int _defaultMaxItemCount = 576;  // cells made in advance
  Ref<EventProcess> eventProcess;

  virtual void Reset();
  virtual void GridRedraw() { ShowNewest(); }
  // Whether that round has been drawn. Round 0 never has.
  bool CotainsRound(int round) const { return round != 0 && round <= _currentRound; }

 protected:
  static constexpr int GridWidthMax = 96;

  void OnCreated() override;
  void OnEnabled() override;
  void OnStarted() override { SetUpOnce(); }

  virtual Ref<ScrollRect> Scroll() const = 0;
  virtual Ref<RoadCell> CellTemplate() const = 0;
  virtual void SetUp();  // before the first result, even if that comes before the first frame
  void SetUpOnce();
  void SetGaps(float all) { startTopGap = startLeftGap = columnGap = rowGap = all; }
  static float GapOfPlace();  // wider at a table than in the lobby
  void Measure();
  bool TakeRound(const Road& road);  // false: it has been drawn

  // --- cells
  Vec2 Step() const { return itemSize_ + Vec2{columnGap, rowGap}; }
  std::span<const Ref<RoadCell>> Cells() const { return std::span(pool_).first(cellsInUse_); }
  RoadCell& AddCell(Vec2 place);
  void HideCells();
  RoadCell* CellAt(Vec2 place) const;
  // Of the next cell of a run: the top of a new column, else below the last cell, else beside it.
  Vec2 PlaceOfColumn(size_t column) const;
  Vec2 PlaceInRun(bool mayTouch, const std::function<bool(RoadCell&)>& isOfSameKind) const;
  void DrawGrid(const Ref<SceneObject>& gridCell, int rows, float overlap);

  // --- scrolling
  virtual void ShowNewest();
  void ShowBeginning();
  void ScrollTo(float x);
  float TrackRightEdge(bool isStrict);

  Vec2 itemSize_;
  int rows_ = 1;

 private:
  Ref<RoadCell> MakeCell();

  std::vector<Ref<RoadCell>> pool_;
  size_t cellsInUse_ = 0;
  std::vector<Ref<SceneObject>> grid_;
  Vec2 initialSize_;
  float bottom_ = 0, rightEdge_ = 0;
  int _currentRound = 0;
  bool isSetUp_ = false;
};

// Describes the cells below its object as a grid.
class RoadInWords : public Component, public Describable {
  COMPONENT(RoadInWords, Component)
 public:
  void Describe(Description& out) override;
};

}  // namespace client
