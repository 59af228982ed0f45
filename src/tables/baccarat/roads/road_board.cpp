/*
 * Gives roads their shared workings: measuring rows, pooling cells, finding places, drawing the
 * grid and scrolling, and also puts a road into words. The cells in use are the first cellsInUse_
 * of pool_, so a reset hides cells and keeps them for later. A board calls TakeRound, finds a
 * place, calls AddCell and then scrolls; places rely on Measure having run with the gaps in force.
 */
#include "tables/baccarat/roads/road_board.h"

#include "app/navigation/locator_helper.h"
#include "app/screen.h"
#include "engine/ui/scroll_rect.h"

namespace client {

FIELDS(RoadCell, back)
FIELDS(RoadBoard, startTopGap, startLeftGap, columnGap, rowGap, _defaultMaxItemCount)
FIELDS(RoadInWords)

Vec2 RoadCell::GetItemSize() const { return back->object->Size(); }

void RoadBoard::OnCreated() { eventProcess = GetComponent<EventProcess>(); }

void RoadBoard::OnEnabled() {
  eventProcess->AfterReset.AddUntilDisabled(this, &RoadBoard::Reset);
  eventProcess->AfterGridRedraw.AddUntilDisabled(this, &RoadBoard::GridRedraw);
}

void RoadBoard::SetUpOnce() {
  // The first start, result or reset does the set-up, whichever comes first. The flag is raised
  // before SetUp runs, so a call from within it does nothing.
  if (!std::exchange(isSetUp_, true)) SetUp();
}

void RoadBoard::SetUp() {
  while (std::ssize(pool_) < _defaultMaxItemCount) pool_.push_back(MakeCell());
}

float RoadBoard::GapOfPlace() { return LocatorHelper::IsInGame() ? 3 : 2; }

void RoadBoard::Measure() {
  itemSize_ = CellTemplate()->GetItemSize();
  if (initialSize_ == Vec2()) initialSize_ = Scroll()->content->Size();  // before any widening
  // Whole rows only: with a step of 22, a height of 132 gives 6 rows and 131 gives 5. The lower
  // limits keep both this division and the one by rows_ on the bead plate from dividing by zero.
  rows_ = std::max(1, static_cast<int>(initialSize_.y / std::max(Step().y, 1.f)));
  bottom_ = startTopGap + Step().y * static_cast<float>(rows_);
}

bool RoadBoard::TakeRound(const Road& road) {
  // Lets a whole shoe be sent again: after round 12, rounds 1 to 12 are refused and 13 is drawn.
  // Round 13 is refused too if 14 was drawn before it.
  if (CotainsRound(road.round)) return false;
  SetUpOnce();
  _currentRound = road.round;
  return true;
}

void RoadBoard::Reset() {
  SetUpOnce();
  // Without this a replay from round 1 would be refused.
  _currentRound = 0;
  HideCells();
}

// --- cells --------------------------------------------------------------------------------------

Ref<RoadCell> RoadBoard::MakeCell() {
  Ref<RoadCell> cell = Instantiate(CellTemplate(), Scroll()->content);
  cell->object->SetActive(false);
  return cell;
}

RoadCell& RoadBoard::AddCell(Vec2 place) {
  // The pool grows past its first size when needed. A cell comes back with the look of its last
  // use, so the caller has to fill it.
  if (cellsInUse_ == pool_.size()) pool_.push_back(MakeCell());
  RoadCell& cell = *pool_[cellsInUse_++];
  cell.object->SetLocalPosition(place);
  cell.object->SetActive(true);
  return cell;
}

void RoadBoard::HideCells() {
  // Hidden before the count is cleared, because Cells() goes by that count.
  for (const Ref<RoadCell>& cell : Cells()) SetShown(cell, false);
  cellsInUse_ = 0;
}

// With gaps such as 3.1, sums of steps differ from their products by more than rounding once does.
RoadCell* RoadBoard::CellAt(Vec2 place) const {
  for (const Ref<RoadCell>& cell : Cells())
    if ((Vec2(cell->object->LocalPosition()) - place).Length() < 0.1f) return cell.Get();
  return nullptr;
}

Vec2 RoadBoard::PlaceOfColumn(size_t column) const {
  // Starts at the column's own x and moves right past tails lying in the top row. With a step of
  // 22 and a left gap of 2, column 1 is at 24, or at 46 if 24 is taken. A step without width would
  // never leave the taken place, hence the check.
  Vec2 place{startLeftGap + Step().x * static_cast<float>(column), -startTopGap};
  while (CellAt(place) && Step().x > 0) place.x += Step().x;
  return place;
}

// A run keeps clear of the tail of an earlier one, unless the cell may touch it.
Vec2 RoadBoard::PlaceInRun(bool mayTouch,
                           const std::function<bool(RoadCell&)>& isOfSameKind) const {
  // Needs at least one cell in use.
  Vec2 last = Cells().back()->object->LocalPosition();
  Vec2 down{0, -Step().y}, right{Step().x, 0}, below = last + down;
  RoadCell* neighbour = CellAt(below - right);
  // Touching means that a cell lies right under the place, or that the one to its left is of the
  // same kind, where two runs would read as one.
  bool touches = CellAt(below + down) || (neighbour && isOfSameKind(*neighbour));
  // With 6 rows, a step of 22 and a top gap of 2, bottom_ is 134. The last row is at depth 112;
  // one further would be 134, not below 133.9, so the run turns right. The 0.1 absorbs rounding.
  bool isFree = !CellAt(below) && -below.y < bottom_ - 0.1f;
  return isFree && (mayTouch || !touches) ? below : last + right;
}

void RoadBoard::DrawGrid(const Ref<SceneObject>& gridCell, int rows, float overlap) {
  // Skipped when the number of cells fits the rows, 576 for 6 rows. Another number of rows
  // replaces the whole grid.
  if (std::ssize(grid_) == GridWidthMax * rows) return;  // it is there already
  for (const Ref<SceneObject>& old : std::exchange(grid_, {})) old->Destroy();
  Vec2 step = gridCell->Size() - Vec2{overlap, overlap};
  for (int column = 0; column < GridWidthMax; ++column)
    for (int row = 0; row < rows; ++row) {
      Ref<SceneObject> cell = grid_.emplace_back(Instantiate(gridCell, Scroll()->content));
      cell->SetLocalPosition(
          {step.x * static_cast<float>(column) + 2, -2 - step.y * static_cast<float>(row), 0});
      cell->SetActive(true);
    }
}

// --- scrolling ----------------------------------------------------------------------------------

float RoadBoard::TrackRightEdge(bool isStrict) {
  // Stops at the first cell beyond the edge, so it is meant to run after each added cell. With
  // cells 20 wide, one at x 2 sets the edge to 22, more in that column change nothing, and one at
  // 24 sets it to 44.
  for (const Ref<RoadCell>& cell : Cells())
    if (float x = cell->object->LocalPosition().x; isStrict ? x > rightEdge_ : x >= rightEdge_)
      return rightEdge_ = x + itemSize_.x;
  return rightEdge_;
}

void RoadBoard::ShowBeginning() {
  rightEdge_ = 0;
  Scroll()->content->SetSize(initialSize_);
  Scroll()->SetHorizontalNormalizedPosition(0);
}

void RoadBoard::ShowNewest() {
  SceneObject& content = *Scroll()->content;
  if (Cells().empty() || rightEdge_ < Scroll()->viewport->Size().x - 50)
    return Scroll()->SetHorizontalNormalizedPosition(0);
  // Content of 500 with an edge at 460 and a left gap of 2 becomes 512 wide.
  if (rightEdge_ > content.Size().x - 50)
    content.SetSize({rightEdge_ + startLeftGap + 50, content.Size().y});
  ScrollTo(Cells().back()->object->LocalPosition().x);
}

void RoadBoard::ScrollTo(float x) {
  SceneObject& content = *Scroll()->content;
  // For x 400, a width of 20 and a viewport of 300 this is -195, which leaves the cell's right
  // side 75 short of the viewport's.
  content.SetAnchoredPosition(
      {Scroll()->viewport->Size().x - x - itemSize_.x - 75, content.AnchoredPosition().y});
}

// --- in words -----------------------------------------------------------------------------------

void RoadInWords::Describe(Description& out) {
  constexpr size_t kNewestColumns = 24;
  out.HideChildren();
  std::map<long, std::map<long, std::string>> rows;  // by depth, then by x
  std::set<long> columns;
  for (const Ref<RoadCell>& cell : object->GetComponentsInChildren<RoadCell>()) {
    Vec3 place = cell->object->LocalPosition();
    // Rounding brings cells of one row or column under one key despite small differences in their
    // floats. Depth is positive downwards, so the top row sorts first.
    rows[std::lround(-place.y)][std::lround(place.x)] = cell->InWords();
    columns.insert(std::lround(place.x));
  }
  if (rows.empty()) return;
  while (columns.size() > kNewestColumns) columns.erase(columns.begin());
  Description::Rows grid;
  // Goes by the columns kept, so cells in the older ones drop out and gaps become dots.
  for (auto& [depth, cells] : rows) {
    std::vector<std::string>& line = grid.emplace_back();
    for (long x : columns) line.push_back(cells.contains(x) ? cells[x] : ".");
  }
  out.Line(object->name);
  out.Grid(grid);
}

}  // namespace client
