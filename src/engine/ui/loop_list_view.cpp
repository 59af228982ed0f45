/*
 * Shows a long or endless list with rows only near the view: a provider fills each row, and rows
 * that scroll out go to a pool by template name. Update does the work: it places the shown rows by
 * their current sizes, adds and recycles lines at both ends, places again, and then hides pooled
 * rows that were not reused. Positions run along the scroll axis, growing rightwards or downwards,
 * and the items of a line share one start. Starts of lines not yet made are estimated from the
 * average shown line. Each late frame snaps first, then lets the base scroll, then updates.
 * Nothing is shown until Init has set the provider.
 */
#include "engine/ui/loop_list_view.h"

#include "engine/content/content.h"
#include "engine/ui/layout.h"

namespace engine {

FIELDS(LoopListItem, padding)
FIELDS(LoopListTemplate, original, padding)
FIELDS(LoopListView, axis, itemTemplates, columns, crossPadding, snapEnabled, itemSnapPivot,
       viewSnapPivot)

namespace {

// The view length to assume when content gives the view no size.
constexpr float kMadeUpLength = 1000;
// The index limit of an unlimited list.
constexpr float kFar = 1e9f;
// Beyond this distance, float positions lose their fractions.
constexpr float kPrecise = 1e5f;

Axis Other(Axis axis) { return axis == Axis::Horizontal ? Axis::Vertical : Axis::Horizontal; }

}  // namespace

// --- geometry -----------------------------------------------------------------------------------

float LoopListView::ViewLength() const {
  float length = On(axis, View().Size());
  return length > 0 ? length : kMadeUpLength;
}

float LoopListView::ViewStart() const {
  if (!content) return 0;
  Vec2 place = content->AnchoredPosition();
  return axis == Axis::Horizontal ? -place.x : place.y;
}

// Content moves left as a horizontal list advances, but up as a vertical one does: a start of 250
// is x = -250 or y = 250.
void LoopListView::SetViewStart(float start) {
  Vec2 place = content->AnchoredPosition();
  (axis == Axis::Horizontal ? place.x : place.y) = axis == Axis::Horizontal ? -start : start;
  content->SetAnchoredPosition(place);
}

Rect LoopListView::ViewBounds() const {
  Rect view = View().GetRect();
  if (axis == Axis::Horizontal) return {view.x, view.y, ViewLength(), view.height};
  return {view.x, view.Top() - ViewLength(), view.width, ViewLength()};
}

// The extent of the whole list, with hidden lines estimated at the average length. With 20
// single-column rows of 50 and rows 5 to 9 shown from 250 to 500, low becomes 250 - 5 * 50 = 0 and
// high 500 + 10 * 50 = 1000. Where the provider has run out, the extent stops at the shown rows;
// an open end of an unlimited list lies so far off that it does not limit scrolling.
Rect LoopListView::ContentBounds() const {
  float low = 0, high = 0;
  if (!shown_.empty()) {
    float average = AverageLine();
    low = shown_.front()->start_;
    high = End() - shown_[LineBegin(shown_.size() - 1)]->padding;
    if (!endsBefore_)
      low -= count_ < 0 ? kFar : static_cast<float>(Line(shown_.front()->index_)) * average;
    if (!endsAfter_)
      high += count_ < 0 ? kFar
                         : static_cast<float>(LastLine() - Line(shown_.back()->index_)) * average;
  }
  Rect view = ViewBounds();
  if (axis == Axis::Horizontal)
    return {view.x - ViewStart() + low, view.y, high - low, view.height};
  return {view.x, view.Top() + ViewStart() - high, view.width, high - low};
}

int LoopListView::Line(int index) const {
  int wide = std::max(columns, 1);
  return index >= 0 ? index / wide : (index + 1) / wide - 1;
}

size_t LoopListView::LineBegin(size_t last) const {
  size_t first = last;
  while (first > 0 && Line(shown_[first - 1]->index_) == Line(shown_[last]->index_)) --first;
  return first;
}

size_t LoopListView::LineEnd(size_t first) const {
  size_t end = first;
  while (end < shown_.size() && Line(shown_[end]->index_) == Line(shown_[first]->index_)) ++end;
  return end;
}

// The longest item decides. The minimum of 1 holds even with a large negative padding, so lines
// always advance in Fill and the average is never 0 where it divides.
float LoopListView::LineLength(size_t first) const {
  float length = 0;
  for (size_t i = first, end = LineEnd(first); i < end; ++i)
    length = std::max(length, shown_[i]->size_ + shown_[i]->padding);
  return std::max(length, 1.0f);
}

float LoopListView::End() const {
  size_t last = LineBegin(shown_.size() - 1);
  return shown_[last]->start_ + LineLength(last);
}

float LoopListView::AverageLine() const {
  if (shown_.empty()) return params_.itemDefaultSize;
  float length = 0, lines = 0;
  for (size_t i = 0; i < shown_.size(); i = LineEnd(i), ++lines) length += LineLength(i);
  return length / lines;
}

// --- rows ---------------------------------------------------------------------------------------

void LoopListView::OnCreated() {
  Base::OnCreated();
  Prepare();
}

// Runs at creation, or earlier if a hidden list is filled.
void LoopListView::Prepare() {
  // Set before the work, so that OnCreated does not reset the content of a list that Init has
  // already filled.
  if (std::exchange(prepared_, true)) return;
  if (!content) content = SceneObject::Create("Content", viewport ? viewport : object);
  viewport = content->Parent();
  bool across = axis == Axis::Horizontal;
  // The pivot and anchors sit at the start edge and stretch across the view, so an anchored
  // position of 0 means scrolled to the start.
  content->SetPivot(across ? Vec2{0, .5f} : Vec2{.5f, 1});
  content->SetAnchors(across ? Vec2{0, 0} : Vec2{0, 1}, across ? Vec2{0, 1} : Vec2{1, 1});
  content->SetSizeDelta({0, 0});
  content->SetAnchoredPosition({0, 0});
  (across ? vertical : horizontal) = false;
  for (const LoopListTemplate& each : itemTemplates)
    if (each.original) each.original->SetActive(false);
}

void LoopListView::OnStarted() { onStart.Raise(this); }

void LoopListView::Init(int count, ItemProvider provider, const LoopListParams& params) {
  Prepare();
  provider_ = std::move(provider);
  params_ = params;
  // Comes last, because it may ask the provider for rows at once, and those depend on the params.
  SetListItemCount(count);
}

Ref<LoopListItem> LoopListView::NewItem(std::string_view name) {
  auto pooled = pool_.find(name);
  if (pooled != pool_.end()) {
    Items& items = pooled->second;
    // Pooled rows may have been destroyed elsewhere in the meantime.
    std::erase_if(items, [](const Ref<LoopListItem>& item) { return !item; });
    if (!items.empty()) {
      // Prefer the row that showed the same index.
      auto same = std::ranges::find_if(items, [&](auto& item) { return item->index_ == asked_; });
      if (same == items.end()) same = std::prev(items.end());
      // Remembered so that Provide can take the row back if the provider does not return it.
      taken_ = *same;
      items.erase(same);
      taken_->object->SetActive(true);
      return taken_;
    }
  }
  Ref<SceneObject> original;
  float padding = 0;
  // The loop does not stop at a match, so the last of several templates with one name wins.
  for (const LoopListTemplate& each : itemTemplates)
    if (each.original && each.original->name == name) {
      original = each.original;
      padding = each.padding;
    }
  if (!original) original = Content::Current().Template(name);
  if (!original) {
    LogError(object->Path() + ": no row template " + std::string(name));
    return {};
  }
  Ref<SceneObject> made = Instantiate(original, content);
  taken_ = made->GetComponent<LoopListItem>();
  if (!taken_) taken_ = made->AddComponent<LoopListItem>();
  taken_->template_ = name;
  // A template padding of 0 keeps the padding that the row's own component has.
  if (padding != 0) taken_->padding = padding;
  made->SetActive(true);
  return taken_;
}

// Gets one row from the provider and measures it. The row is not yet in the shown list and has no
// start; the caller sets both.
Ref<LoopListItem> LoopListView::Provide(int index) {
  asked_ = index;
  taken_ = {};
  Ref<LoopListItem> item = Try(object->Path(), [&] { return provider_(this, index); });
  // A row that was taken but not returned would otherwise be neither shown nor pooled, and would
  // stay visible.
  if (taken_ && taken_ != item) Recycle(taken_);
  if (!item) return {};
  item->index_ = index;
  SceneObject& row = *item->object;
  Vec2 size = row.Size();
  if (On(axis, size) <= 0) {
    (axis == Axis::Horizontal ? size.x : size.y) = params_.itemDefaultSize;
    row.SetSize(size);
  }
  // The layout has to run before the size is read, since the provider has just changed the row's
  // content.
  RebuildLayout(row);
  item->size_ = On(axis, row.Size());
  return item;
}

// The row stays active until HideUnused, so one that is reused within the same update is not
// switched off and on. Removing it from the shown rows is up to the caller.
void LoopListView::Recycle(Ref<LoopListItem> item) {
  if (!item) return;
  pool_[item->template_].push_back(item);
  unusedShown_ = true;
}

// Forgets the ends as well, so that the provider is asked again there.
void LoopListView::RecycleAll() {
  for (const Ref<LoopListItem>& item : std::exchange(shown_, {})) Recycle(item);
  endsBefore_ = endsAfter_ = false;
}

void LoopListView::HideUnused() {
  if (!std::exchange(unusedShown_, false)) return;
  for (auto& [name, items] : pool_)
    for (const Ref<LoopListItem>& item : items)
      if (item) item->object->SetActive(false);
}

// Makes the rows of a line and attaches them at one end. False means that the provider gave none,
// which callers take as the end of the list.
bool LoopListView::AddLine(int line, bool inFront) {
  int wide = std::max(columns, 1);
  Items made;
  for (int index = line * wide; index < (line + 1) * wide; ++index) {
    if (count_ >= 0 && (index < 0 || index >= count_)) continue;
    Ref<LoopListItem> item = Provide(index);
    if (!item) break;
    made.push_back(item);
  }
  if (made.empty()) return false;
  // Read before the insertion, after which End would include the new line.
  float start = shown_.empty() || inFront ? 0 : End();
  float next = shown_.empty() ? 0 : shown_.front()->start_;
  shown_.insert(inFront ? shown_.begin() : shown_.end(), made.begin(), made.end());
  // The new line has to be inserted first, as its length is read from the shown rows. It then ends
  // where the former first line starts.
  if (inFront) start = next - LineLength(0);
  for (const Ref<LoopListItem>& item : made) item->start_ = start;
  return true;
}

// Starts over with a single line at a given position. It leaves the view where it is; Fill adds
// the neighbouring lines later.
void LoopListView::Restart(int line, float start) {
  RecycleAll();
  if (!AddLine(line, false)) {
    endsBefore_ = endsAfter_ = true;
    return;
  }
  for (const Ref<LoopListItem>& item : shown_) item->start_ = start;
}

void LoopListView::Fill() {
  if (shown_.empty()) return;
  float from = ViewStart(), to = from + ViewLength();
  if (shown_.front()->start_ > to + params_.distanceForRecycle ||
      End() < from - params_.distanceForRecycle) {  // the view has jumped past all shown rows
    float average = AverageLine();
    int lines = static_cast<int>(std::floor((from - shown_.front()->start_) / average));
    int line = Line(shown_.front()->index_) + lines;
    if (count_ >= 0) line = std::clamp(line, 0, LastLine());
    // Counted again after the clamp, so that the start belongs to the line actually chosen.
    int moved = line - Line(shown_.front()->index_);
    Restart(line, shown_.front()->start_ + static_cast<float>(moved) * average);
    if (shown_.empty()) return;
  }
  while (!endsBefore_ && shown_.front()->start_ > from - params_.distanceForNew) {
    int line = Line(shown_.front()->index_) - 1;
    if (count_ >= 0 && line < 0) break;
    endsBefore_ = !AddLine(line, true);
  }
  while (!endsAfter_ && End() < to + params_.distanceForNew) {
    int line = Line(shown_.back()->index_) + 1;
    if (count_ >= 0 && line > LastLine()) break;
    endsAfter_ = !AddLine(line, false);
  }
  // One line always remains, as the positions of new lines are derived from it. By default rows
  // are recycled farther out (300) than they are made (200), so small movements do not make and
  // drop the same line in turn.
  while (LineEnd(0) < shown_.size() &&
         shown_.front()->start_ + LineLength(0) < from - params_.distanceForRecycle) {
    auto gone = shown_.begin() + static_cast<ptrdiff_t>(LineEnd(0));
    std::for_each(shown_.begin(), gone, [&](const Ref<LoopListItem>& item) { Recycle(item); });
    shown_.erase(shown_.begin(), gone);
    // The provider's end lay before the line that is now gone, so it has to be found again.
    endsBefore_ = false;
  }
  // Goes item by item, but the items of a line share their start and therefore leave together.
  while (LineEnd(0) < shown_.size() && shown_.back()->start_ > to + params_.distanceForRecycle) {
    Recycle(shown_.back());
    shown_.pop_back();
    endsAfter_ = false;
  }
  // Keep the first row at 0, and recentre an unlimited list before its positions lose precision.
  float first = shown_.front()->start_;
  if (count_ >= 0 ? Line(shown_.front()->index_) == 0 && first != 0 : std::abs(first) > kPrecise)
    Rebase(-first);
}

// Shifts the rows and the content against each other, so nothing moves on screen. Estimated starts
// can leave the first line at 40, for example; a shift by -40 brings it to 0. The row objects
// follow in the next Place.
void LoopListView::Rebase(float by) {
  for (const Ref<LoopListItem>& item : shown_) item->start_ += by;
  RebaseContent(axis == Axis::Horizontal ? Vec2{-by, 0} : Vec2{0, by});
}

void LoopListView::Place() {
  if (shown_.empty()) return;
  // What is in view stays in place when a row before it grows.
  size_t anchor = 0;
  // The anchor is the first line that reaches past the start of the view. It is found with the old
  // sizes, so this must precede the new measurement.
  while (LineEnd(anchor) < shown_.size() &&
         shown_[anchor]->start_ + LineLength(anchor) <= ViewStart())
    anchor = LineEnd(anchor);
  for (const Ref<LoopListItem>& item : shown_) item->size_ = On(axis, item->object->Size());
  float start = shown_[anchor]->start_;
  for (size_t i = anchor; i < shown_.size();) {
    float next = start + LineLength(i);
    for (size_t end = LineEnd(i); i < end; ++i) shown_[i]->start_ = start;
    start = next;
  }
  start = shown_[anchor]->start_;
  // Lines before the anchor are stacked backwards from it. If one grows from 100 to 150, its start
  // moves back by 50 and the anchor keeps its place.
  for (size_t i = anchor; i > 0;) {
    size_t first = LineBegin(i - 1);
    start -= LineLength(first);
    while (i > first) shown_[--i]->start_ = start;
  }
  float across = On(Other(axis), View().Size()) - 2 * crossPadding;
  for (const Ref<LoopListItem>& item : shown_) {
    SceneObject& row = *item->object;
    PlaceChild(row, axis, item->start_);
    if (columns <= 1) continue;
    float width = On(Other(axis), row.Size());
    // Spreads the columns over the free width: 3 columns of 100 in 320 get gaps of 10, so the
    // second starts at 110 plus the padding. Columns too wide to fit are put edge to edge.
    float gap = (across - width * static_cast<float>(columns)) / static_cast<float>(columns - 1);
    // Also right for negative indices: with 3 columns, index -1 is in line -1 and gets column 2.
    auto column = static_cast<float>(item->index_ - Line(item->index_) * columns);
    PlaceChild(row, Other(axis), crossPadding + column * (width + std::max(gap, 0.0f)));
  }
}

void LoopListView::Update() {
  std::erase_if(shown_, [](const Ref<LoopListItem>& item) { return !item; });
  Place();
  Fill();
  // Fill has added rows and may have shifted the starts, which only now reach the objects.
  Place();
  HideUnused();
}

// Brings the view back within the list's ends, then updates again because the move can bring other
// lines into reach.
void LoopListView::StayInside() {
  Vec2 back = Overrun({});
  float along = axis == Axis::Horizontal ? -back.x : back.y;
  if (along == 0) return;
  SetViewStart(ViewStart() + along);
  Update();
}

// --- what the client asks for -------------------------------------------------------------------

void LoopListView::SetListItemCount(int count, bool resetPosition) {
  // Any negative count means unlimited.
  count_ = std::max(count, kUnlimited);
  endsBefore_ = endsAfter_ = settled_ = false;
  // Until Init sets the provider, only the count is kept.
  if (!provider_) return;
  if (count_ == 0) {
    StopMovement();
    ClearSnap();
    RecycleAll();
    SetViewStart(0);
    HideUnused();
  } else if (resetPosition || shown_.empty()) {
    MoveToItem(0);
  } else {
    while (count_ >= 0 && !shown_.empty() && shown_.back()->index_ >= count_) {
      Recycle(shown_.back());
      shown_.pop_back();
    }
    if (shown_.empty()) {
      // Every shown row lay past the new end, so the view goes to the last remaining one.
      MoveToItem(count_ - 1);
    } else {
      Update();
      StayInside();
    }
  }
}

void LoopListView::MoveToItem(int index, float offset) {
  if (!provider_ || count_ == 0) return;
  if (count_ > 0) index = std::clamp(index, 0, count_ - 1);
  StopMovement();
  ClearSnap();
  settled_ = false;
  int line = Line(index);
  bool known = !shown_.empty();
  // Taken before Restart discards the rows it is measured from. If none were shown, the length of
  // the line just made is used instead.
  float average = AverageLine();
  Restart(line, 0);
  if (!shown_.empty()) {
    if (!known) average = LineLength(0);
    float start = static_cast<float>(line) * average;
    for (const Ref<LoopListItem>& item : shown_) item->start_ = start;
    SetViewStart(start - offset);
  }
  Update();
  StayInside();
}

Ref<LoopListItem> LoopListView::GetShownItem(int index) const {
  for (const Ref<LoopListItem>& item : shown_)
    if (item && item->index_ == index) return item;
  return {};
}

void LoopListView::RefreshAllShownItem() {
  if (shown_.empty()) {
    if (provider_ && count_ != 0) MoveToItem(0);
    return;
  }
  int first = shown_.front()->index_, last = shown_.back()->index_;
  float start = shown_.front()->start_;
  // All rows go to the pool first, so that NewItem can hand each index its former row.
  RecycleAll();
  for (int index = first; index <= last; ++index) {
    Ref<LoopListItem> item = Provide(index);
    if (!item) break;
    shown_.push_back(item);
  }
  // Stacks the refilled rows from the old start of the first one, since their sizes may have
  // changed.
  for (size_t i = 0; i < shown_.size();) {
    float next = start + LineLength(i);
    for (size_t end = LineEnd(i); i < end; ++i) shown_[i]->start_ = start;
    start = next;
  }
  Update();
}

void LoopListView::RefreshItem(int index) {
  auto at = std::ranges::find_if(shown_, [&](auto& item) { return item && item->index_ == index; });
  if (at == shown_.end()) return;
  float start = (*at)->start_;
  size_t place = static_cast<size_t>(at - shown_.begin());
  // Recycled before the provider is asked, so that it can get the same row back.
  Recycle(*at);
  if (Ref<LoopListItem> item = Provide(index)) {
    item->start_ = start;
    shown_[place] = item;
  } else {
    shown_.erase(at);
  }
  Update();
}

void LoopListView::OnTemplateChanged(std::string_view name) {
  int line = shown_.empty() ? 0 : Line(shown_.front()->index_);
  float start = shown_.empty() ? 0 : shown_.front()->start_;
  bool any = !shown_.empty();
  // Moves the shown rows into the pool too, so the loop below destroys those of this template as
  // well. Rows of other templates survive and are reused.
  RecycleAll();
  if (auto pooled = pool_.find(name); pooled != pool_.end()) {
    for (const Ref<LoopListItem>& item : pooled->second)
      if (item) item->object->DestroyNow();
    pool_.erase(pooled);
  }
  // Resumes at the same line and position, so the list does not scroll.
  if (any) Restart(line, start);
  Update();
}

// --- movement -----------------------------------------------------------------------------------

void LoopListView::OnBeginDrag(PointerEvent& event) {
  ClearSnap();
  // Lets the list snap again after the drag, even if it had settled before.
  settled_ = false;
  Base::OnBeginDrag(event);
}

void LoopListView::OnLateFrame() {
  if (!provider_) return;
  // Runs before the check for rest, so that a list standing still can begin or continue to snap.
  Snap();
  if (IsAtRest()) return;
  Base::OnLateFrame();
  Update();
  TellNearest();
}

// How far the view must advance to align the row. A row of 100 at 500 with its middle at 550, in a
// view of 400 starting at 300 with its middle at 500, gives 50.
float LoopListView::DistanceFromSnapPoint(const LoopListItem& item) const {
  return item.start_ + item.size_ * itemSnapPivot - ViewStart() - ViewLength() * viewSnapPivot;
}

int LoopListView::NearestIndex() const {
  int nearest = -1;
  float least = std::numeric_limits<float>::max();
  for (const Ref<LoopListItem>& item : shown_)
    if (float distance = std::abs(DistanceFromSnapPoint(*item)); distance < least) {
      least = distance;
      nearest = item->index_;
    }
  return nearest;
}

void LoopListView::SnapTo(int index, float maxSpeed) {
  StopMovement();
  settled_ = false;
  snapTarget_ = count_ > 0 ? std::clamp(index, 0, count_ - 1) : index;
  snapSpeed_ = maxSpeed;
}

// To where the row snaps, as far as the list's ends allow.
float LoopListView::SnapDistance(int index) const {
  // A row that is not shown is estimated from the nearer end of the shown rows: 10 lines past a
  // last row at distance 30, with an average of 100, gives 1030. Needs at least one shown row.
  const LoopListItem& edge = index < shown_.front()->index_ ? *shown_.front() : *shown_.back();
  Ref<LoopListItem> item = GetShownItem(index);
  float distance = item ? DistanceFromSnapPoint(*item)
                        : DistanceFromSnapPoint(edge) +
                              static_cast<float>(Line(index) - Line(edge.index_)) * AverageLine();
  // Takes off what would overrun the list, so a row near an end counts as reached once the view
  // can go no farther.
  Vec2 back = Overrun(axis == Axis::Horizontal ? Vec2{-distance, 0} : Vec2{0, distance});
  return distance + (axis == Axis::Horizontal ? -back.x : back.y);
}

void LoopListView::Snap() {
  if (IsDragging() || shown_.empty() || settled_) return;
  if (!snapTarget_) {
    // Waits while dragging inertia is still fast.
    if (!snapEnabled || std::abs(DragSpeed()) > params_.snapSpeedThreshold) return;
    SnapTo(NearestIndex());
  }
  // The target may lie past the point where the provider ran out, where no row will ever appear.
  if (endsAfter_) snapTarget_ = std::min(*snapTarget_, shown_.back()->index_);
  if (endsBefore_) snapTarget_ = std::max(*snapTarget_, shown_.front()->index_);
  float distance = SnapDistance(*snapTarget_), time = Clock::RealDelta();
  if (std::abs(distance) > params_.snapFinishThreshold) {
    // Covers a share of the remaining way that depends on the elapsed time and not on the frame
    // rate. With a smoothRate of 0.3, about 95% is done after 0.3 seconds.
    float step = distance * (1 - std::exp(-3 * time / std::max(params_.smoothRate, 0.001f)));
    float most = snapSpeed_ * time;
    SetViewStart(ViewStart() + std::clamp(step, -most, most));
    return;
  }
  SetViewStart(ViewStart() + distance);
  Ref<LoopListItem> item = GetShownItem(*snapTarget_);
  // The state is final before the event is raised, so a handler can call SnapTo without its target
  // being cleared afterwards.
  ClearSnap();
  settled_ = true;
  onSnapFinished.Raise(this, item);
}

void LoopListView::TellNearest() {
  int nearest = NearestIndex();
  if (nearest == nearest_) return;
  // Stored even if there is no row to report. Once the list has been empty, the next nearest row
  // is therefore announced even if it is the same as before.
  nearest_ = nearest;
  if (Ref<LoopListItem> item = GetShownItem(nearest)) onSnapNearestChanged.Raise(this, item);
}

}  // namespace engine
