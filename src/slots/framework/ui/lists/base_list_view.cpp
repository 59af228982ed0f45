/*
 * Scrolls a row or column of items, keeps just those in view active and can settle on a target
 * item. Places along the list are measured from the middle of the view and grow to the right or
 * downwards, so the view runs from -Length() / 2 to Length() / 2. Drags and timed calls of GoTo
 * are recorded first; ForceUpdate carries them out through Advance, which moves the shown items
 * and lets Layout swap others in and out. shown_ must stay sorted, because IsItemActive does a
 * binary search on it.
 */
#include "slots/framework/ui/lists/base_list_view.h"

#include "engine/animation/easing_function.h"
#include "engine/text/format.h"
#include "engine/ui/event_system.h"
#include "engine/ui/smooth_damp.h"

namespace slots {

FIELDS(RaycastLayer)
FIELDS(BaseListView::Margin, up, down, left, right)
FIELDS(BaseListView, enableDrag, direction, align, margin, space, movement, useAnimationCurve,
       animationCurve, scrollInertia, bounce, forceSiblingOrder, elasticInertia, pageMoveTime,
       pageSensitivity, onTargetIndexChanged, onUpdate, onMoveItems)
METHODS(BaseListView, GoToFirst, GoToLast, GoToNext, GoToPrev, Stop)
FIELDS(ListView)

namespace {
constexpr float kFollowRate = 0.3f;  // of the pointer's way, in each frame
constexpr float kPullRate = 0.55f;   // of it beyond an end
constexpr float kSlowDown = 0.64f;   // of the speed beyond an end, in each frame
// Where content states no size.
constexpr float kMadeUpLength = 1000, kMadeUpItemLength = 100;
}  // namespace

VertexPosition::VertexPosition(Vec2 position, Vec2 size, Vec2 pivot) {
  lb = position - size * pivot;
  rt = lb + size;
  lt = {lb.x, rt.y};
  rb = {rt.x, lb.y};
}

std::string VertexPosition::ToString() const {
  auto text = [](Vec2 corner) { return Format("({0:F2}, {1:F2})", corner.x, corner.y); };
  return Format("lt : {0} , rt : {1} ,lb : {2} ,rb : {3}", text(lt), text(rt), text(lb), text(rb));
}

void BaseListView::OnCreated() { Initialize(); }

void BaseListView::Initialize() {
  // AddItem can get here before OnCreated does, and the children must not be built twice.
  if (content_) return;
  auto stretch = [this](const char* name) {
    Ref<SceneObject> child = SceneObject::Create(name, object);
    child->SetAnchors({0, 0}, {1, 1});
    child->SetSizeDelta({});
    return child;
  };
  raycastLayer_ = stretch("RaycastLayer")->AddComponent<RaycastLayer>();
  raycastLayer_->OnDown.Add(this, [this](const PointerEvent&) { Stop(); });
  raycastLayer_->object->SetAsFirstSibling();
  content_ = stretch("Content");
  currentDirection_ = direction;
  onTargetIndexChanged(0);
  ForceUpdate();
}

// --- items and places

Ref<SceneObject> BaseListView::GetActiveItem(int index) const {
  return IsItemActive(index) ? GetItemInfo(index).rt : Ref<SceneObject>();
}
bool BaseListView::IsItemActive(int index) const {
  return std::ranges::binary_search(shown_, index);
}

void BaseListView::AddActiveItem(int index) {
  if (index < 0 || index >= GetCount() || IsItemActive(index)) return;
  shown_.insert(std::ranges::upper_bound(shown_, index), index);
  GetItemInfo(index).SetActive(true, index);
}
void BaseListView::RemoveActiveItem(int index) {
  if (std::erase(shown_, index) > 0) GetItemInfo(index).SetActive(false, index);
}
void BaseListView::RemoveAllActiveItems() {
  while (!shown_.empty()) RemoveActiveItem(shown_.front());
}

void BaseListView::EraseItem(int index) {
  // Hidden while its index is still valid; the shown indices above it then drop by one to match
  // items_ after the erase.
  RemoveActiveItem(index);
  for (int& shown : shown_)
    if (shown > index) --shown;
  items_.erase(items_.begin() + index);
  // Keeps the target on the same item, or moves it to the new last one if it was the last itself.
  // Removing the only item leaves -1.
  if (index < targetIndex_ || targetIndex_ >= GetCount()) SetTargetIndex(targetIndex_ - 1);
}

void BaseListView::SetDrivenRectTransform(SceneObject& rect) {
  // Read before the anchors change, since a stretched rectangle takes its size from its parent.
  Vec2 size = rect.Size();
  rect.SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
  rect.SetSize(size);
}

float BaseListView::Length() const {
  Vec2 size = content_->Size();
  float length = IsHorizontal() ? size.x : size.y;
  return length > 0 ? length : kMadeUpLength;
}
float BaseListView::LengthOf(int index) const {
  Vec2 size = GetItemInfo(index).Size();
  float length = IsHorizontal() ? size.x : size.y;
  return length > 0 ? length : kMadeUpItemLength;
}
BaseListView::Span BaseListView::SpanOf(int index) const {
  float begin = Along(GetItemInfo(index).LocalBox().lt);
  return {begin, begin + LengthOf(index)};
}
bool BaseListView::IsInView(int index) const {
  auto [begin, end] = SpanOf(index);
  return end + space > -Length() / 2 && begin < Length() / 2;
}
void BaseListView::Place(int index, float begin) {
  BaseListItemInfo& item = GetItemInfo(index);
  VertexPosition box({}, item.Size(), item.Pivot());  // around the pivot
  // A 100x50 item with a centred pivot has its left edge at -50, so a begin of -300 puts the pivot
  // at x = -250. Across the list the item is centred. In a column the sign turns, as y grows
  // upwards.
  item.SetLocalPosition(IsHorizontal() ? Vec3{begin - box.l(), -(box.t() + box.b()) / 2}
                                       : Vec3{-(box.l() + box.r()) / 2, -begin - box.t()});
}
int BaseListView::Wrap(int index) const {
  int count = GetCount();
  // In C++ % keeps the sign: of 5 items, index -1 gives -1 at first, then 4. The count must not be
  // 0.
  return (index % count + count) % count;
}

float BaseListView::StartPosition(Align at) const {
  return -(at == Align::Center ? LengthOf(0) : Length()) / 2 +
         (IsHorizontal() ? margin.left : margin.up);
}
float BaseListView::EndPosition() const {
  float inner = IsHorizontal() ? margin.right : margin.down;
  if (align == Align::Center) return LengthOf(GetCount() - 1) / 2 - inner;
  float all = 0;  // at most the view
  // Stops once the view is full, so a long list isn't summed to its end. In a view of 600 without
  // margins, three items of 100 with a space of 10 add up to 330, and the last ends at -300 + 330
  // - 10 = 20; ten of them fill the view and end at 300.
  for (int i = 0; i < GetCount() && all <= Length(); ++i) all += LengthOf(i) + space;
  return -Length() / 2 + (all > Length() ? Length() : all - space) - inner;
}

float BaseListView::Overrun() const {
  if (IsEndless() || shown_.empty()) return 0;
  float back = 0;
  // The result is the shift that brings the list back: with the start at -300 and item 0 at -260
  // it is -40. The start is checked first and wins where both ends are off.
  if (shown_.front() == 0) back = std::min(StartPosition(align) - SpanOf(0).begin, 0.f);
  if (int last = GetCount() - 1; back == 0 && shown_.back() == last)
    back = std::max(EndPosition() - SpanOf(last).end, 0.f);
  return std::abs(back) > 0.001f ? back : 0;
}

// Places an item and its neighbours, as far as they are in view. From an item out of view it goes
// on until one comes into view.
void BaseListView::Layout(float begin, int first) {
  // Shared by both directions: if the way forward meets no item in view, this is still set and the
  // way back goes on searching. After an item in view, the next one out of view ends the
  // direction.
  bool isSeeking = false;
  std::vector<int> shown;
  for (int step : {1, -1}) {
    float edge = begin;
    int index = step > 0 ? first : first - 1;
    for (int left = GetCount(); left > 0; --left, index += step) {
      int item = IsEndless() ? Wrap(index) : index;
      // In an endless list the way back can reach items that the way forward has already shown;
      // they must not be placed twice.
      if (item < 0 || item >= GetCount() || std::ranges::count(shown, item) > 0) break;
      Place(item, step > 0 ? edge : edge - space - LengthOf(item));
      auto [itemBegin, itemEnd] = SpanOf(item);
      edge = step > 0 ? itemEnd + space : itemBegin;
      if (IsInView(item)) {
        shown.push_back(item);
        isSeeking = false;
      } else {
        if (item != first && !isSeeking) break;
        isSeeking = true;
      }
    }
  }
  // Hide first, so that recycled rectangles are free for the items that come into view.
  for (int item : std::vector(shown_))
    if (std::ranges::count(shown, item) == 0) RemoveActiveItem(item);
  for (int item : shown)
    if (!IsItemActive(item)) AddActiveItem(item);
}

void BaseListView::MoveItems(float by, bool isDragging, bool isBounce) {
  for (int item : shown_) Place(item, SpanOf(item).begin + by);
  onMoveItems(IsHorizontal() ? by : -by, isDragging, isBounce);
}

// --- navigation

void BaseListView::SetTargetIndex(int index) {
  if (std::exchange(targetIndex_, index) != index) onTargetIndexChanged(index);
}

void BaseListView::GoTo(int index, Align at, float time) {
  if (items_.empty()) return;
  Stop();
  SetTargetIndex(IsEndless() ? Wrap(index) : std::clamp(index, 0, GetCount() - 1));
  // MoveStep makes the way in later updates. The Stop above has cleared the remains of an earlier
  // move.
  if (time > 0) {
    moveTotalTime_ = time;
    return;
  }
  RemoveAllActiveItems();
  Layout(StartPosition(at), targetIndex_);
  // The last item of a long list can't rest at the start, so the list shifts until that item ends
  // where EndPosition says.
  float back = Overrun();
  if (back == 0) return;
  MoveItems(back, false, true);
  Layout(SpanOf(shown_.front()).begin, shown_.front());  // fill the room that the shift has made
}
void BaseListView::GoToNext(Align at, float time) {
  pageScrollDir_ = 1;
  GoTo(targetIndex_ + 1, at, time);
}
void BaseListView::GoToPrev(Align at, float time) {
  pageScrollDir_ = -1;
  GoTo(targetIndex_ - 1, at, time);
}

void BaseListView::Stop() {
  moved_ = moveTime_ = moveTotalTime_ = scrollVelocity_ = scrollOffset_ = 0;
}
bool BaseListView::IsStop() const {
  return std::abs(dragOffset_) < 1e-3f && std::abs(scrollVelocity_) < 1e-3f &&
         std::abs(scrollOffset_) < 1e-3f;
}
float BaseListView::Velocity() const {
  float along = isDragging_ ? dragOffset_ : scrollOffset_;
  return IsHorizontal() ? along : -along;
}

// --- every frame

void BaseListView::ForceUpdate() {
  // Places along the old axis mean nothing on the new one, so the list is laid out afresh.
  if (std::exchange(currentDirection_, direction) != direction) GoToFirst();
  if (!items_.empty()) {
    Advance();
    if (shown_.empty()) GoToLast();
  }
  UpdateOrder();
  onUpdate();
}

void BaseListView::Advance() {
  float overrun = Overrun();
  if (isDragging_) {
    FollowPointer(overrun);
    if (overrun == 0) ComeBack(Overrun());
  } else if (overrun != 0 && !IsMoving()) {
    ComeBack(overrun);
  } else {
    if (IsMoving()) {
      // Kept in scrollOffset_ so that Velocity and IsStop take note of a timed move too.
      scrollOffset_ = MoveStep();
      MoveItems(scrollOffset_, false, false);
      overrun = Overrun();
      if (!IsMoving() || overrun != 0) Stop();  // it is there, or can't go further
      if (overrun != 0) MoveItems(overrun, false, true);
    } else {
      Coast();
    }
    if (!IsMoving()) {
      // Sends a list that isn't on its way to the page it is nearest to; the Stop within GoTo also
      // ends any coasting.
      if (movement == Movement::Page) GoTo(ValidPageIndex(), pageMoveTime);
      ComeBack(Overrun());
    }
  }
  // Starts from an item that is already shown, at its present place, so nothing jumps while
  // neighbours come and go.
  if (!shown_.empty()) Layout(SpanOf(shown_.front()).begin, shown_.front());
}

void BaseListView::FollowPointer(float overrun) {
  if (overrun == 0) {
    // A drag of 100 moves the list by 30 and leaves 70, the next frame moves it by 21, and so on,
    // which smooths the pointer's steps.
    float step = dragOffset_ * kFollowRate;
    dragOffset_ -= step;
    MoveItems(step, true, false);
  } else if (bounce == Bounce::Clamped) {
    MoveItems(overrun, true, true);
  } else {
    // The further it is pulled, the more it gives way, but never more than half of the view.
    float half = Length() / 2;
    // With a half of 300 and a drag of 180, pull is 99 / 450 = 0.22 and way 300 * 0.22 / 0.78,
    // about 85: some 25 are moved now and 59 kept. At the cap of 0.5, way equals half.
    float pull = std::min(std::abs(dragOffset_) * kPullRate / (1.5f * half), 0.5f);
    float way = std::copysign(half * pull / (1 - pull), dragOffset_);
    dragOffset_ = way * (1 - kFollowRate);
    MoveItems(way * kFollowRate, true, true);
  }
}

void BaseListView::Coast() {
  if (scrollOffset_ == 0) return;
  // Damping only creeps towards 0, so the last short step is made whole and the coasting ends.
  if (std::abs(scrollOffset_) < 1.5f) {
    MoveItems(scrollOffset_, false, false);
    scrollVelocity_ = scrollOffset_ = 0;
    return;
  }
  scrollOffset_ = SmoothDamp(scrollOffset_, 0, scrollVelocity_, scrollInertia, Clock::RealDelta());
  MoveItems(scrollOffset_, false, false);
}

void BaseListView::ComeBack(float overrun) {
  if (overrun == 0) return;
  float step = overrun;
  if (bounce == Bounce::Clamped) {
    // The whole way back is made at once, and no speed or drag may remain to push the list out
    // again.
    scrollVelocity_ = scrollOffset_ = dragOffset_ = 0;
  } else {
    step = SmoothDamp(scrollOffset_, overrun, scrollVelocity_, elasticInertia, Clock::RealDelta());
    scrollOffset_ *= kSlowDown;
    if (std::abs(overrun - step) < 0.1f) {
      step = overrun;
      scrollVelocity_ = scrollOffset_ = 0;
    }
  }
  MoveItems(step, false, true);
}

// The remaining distance is measured anew in every frame, since items may have come and gone.
float BaseListView::MoveStep() {
  float goal = StartPosition(align), now = PlaceOfTarget();
  moveTime_ = std::min(moveTime_ + Clock::Delta(), moveTotalTime_);
  float share = moveTime_ / moveTotalTime_;
  if (share >= 1) return goal - now;
  // moved_ is the way made so far, so this is the starting point in terms of the present layout: a
  // target now at 300 with moved_ at -200 set out from 500. Items that shift the target shift this
  // point along with it.
  float from = now - moved_;
  float next = useAnimationCurve ? EasingFunction::Linear(from, goal, animationCurve(share))
                                 : EasingFunction::EaseOutQuint(from, goal, share);
  moved_ += next - now;
  return next - now;
}

float BaseListView::PlaceOfTarget() const {
  if (shown_.empty()) return 0;
  if (IsItemActive(targetIndex_)) return SpanOf(targetIndex_).begin;
  int item = shown_.front(), steps = targetIndex_ - item;
  if (IsEndless()) {  // the way that was asked for, else the shorter one
    // Of 10 items, with 8 the first in shown_ and 1 the target, Wrap(-7) gives 3 steps forward; if
    // pageScrollDir_ is -1, that becomes 3 - 10, or 7 steps back.
    steps = Wrap(steps);
    if (pageScrollDir_ < 0 || (pageScrollDir_ == 0 && steps > GetCount() / 2)) steps -= GetCount();
  }
  float begin = SpanOf(item).begin;
  for (; steps > 0; --steps, item = Wrap(item + 1)) begin += LengthOf(item) + space;
  for (; steps < 0; ++steps) {
    item = Wrap(item - 1);
    begin -= LengthOf(item) + space;
  }
  return begin;
}

// The page to settle on: the target, or its neighbour once the target has left the start by half.
int BaseListView::ValidPageIndex() const {
  if (shown_.empty() || targetIndex_ < 0) return -1;
  // With the start at -300 and a length of 100 this is -250: a target that begins at -240 gives
  // way to the item before it, one that ends at -260 to the item after it.
  float middle = StartPosition(align) + LengthOf(targetIndex_) / 2;
  auto [begin, end] = SpanOf(targetIndex_);
  if (begin > middle) return std::max(targetIndex_ - 1, 0);
  if (end < middle) return std::min(targetIndex_ + 1, GetCount() - 1);
  return targetIndex_;
}

void BaseListView::UpdateOrder() {
  if (forceSiblingOrder != SiblingOrder::None) {
    // The indices rise, so First leaves the highest one in front of the other siblings and Last
    // leaves it behind them.
    for (int index : shown_) {
      BaseListItemInfo& item = GetItemInfo(index);
      forceSiblingOrder == SiblingOrder::First ? item.SetAsFirstSibling() : item.SetAsLastSibling();
    }
  }
  // While the list moves, the layer is the last sibling, over the content, and takes the press
  // that stops the list. At rest it goes back to the first place and leaves presses to the items.
  if (bool rests = IsStop(); std::exchange(isResting_, rests) != rests) {
    SceneObject& layer = *raycastLayer_->object;
    rests ? layer.SetAsFirstSibling() : layer.SetAsLastSibling();
  }
}

// --- the player's finger

void BaseListView::OnBeginDrag(PointerEvent& event) {
  if (!enableDrag) return;
  moveTime_ = moveTotalTime_ = moved_ = 0;
  auto at = ScreenToLocal(*object, event.position);
  if (!at) return;
  dragPosition_ = Along(*at);
  isDragging_ = true;
}

void BaseListView::OnDrag(PointerEvent& event) {
  auto at = ScreenToLocal(*object, event.position);
  if (!enableDrag || !isDragging_ || !at) return;
  float position = Along(*at);
  lastDrag_ = position - std::exchange(dragPosition_, position);
  lastDragFrame_ = Clock::Frame();
  dragOffset_ += lastDrag_;
  latestDragDirection_ = dragOffset_ > 0 ? 1 : -1;
  if (std::abs(position) < Length() / 2) return;
  OnEndDrag(event);  // it has left the list
  event.dragged = {};
}

void BaseListView::OnEndDrag(PointerEvent&) {
  // OnDrag ends the drag itself when the pointer leaves the list, and a second end must then do
  // nothing.
  if (!std::exchange(isDragging_, false)) return;
  if (movement == Movement::Default) {
    // This is the step that FollowPointer would have made next, so Coast carries on at the same
    // pace.
    scrollOffset_ = dragOffset_ * kFollowRate;
  } else if (Clock::Frame() - lastDragFrame_ <= 1 && std::abs(lastDrag_) >= pageSensitivity) {
    // A flick: the last drag event is at most one frame old and long enough. Moving towards the
    // start calls up the next page. Slower drags are left to ValidPageIndex.
    pageScrollDir_ = lastDrag_ < 0 ? 1 : -1;
    GoTo(targetIndex_ + pageScrollDir_, pageMoveTime);
  }
  dragOffset_ = 0;
}

// --- a list of given items

void ListView::AddItem(Ref<SceneObject> item, int index) {
  Initialize();
  if (RemoveItem(item, false) >= 0) --index;
  index = std::clamp(index, 0, GetCount());
  SetDrivenRectTransform(*item);
  item->SetParent(Content());
  item->SetActive(false);
  items_.insert(items_.begin() + index, std::make_shared<ListItemInfo>(item));
  // With a new item at 2, {1, 2, 3} becomes {1, 3, 4}; the new one stays hidden until Layout finds
  // it in view.
  for (int& shown : shown_)
    if (shown >= index) ++shown;
  // This also brings the target back from the -1 that an emptied list is left with.
  if (GetCount() == 1) GoToFirst();
}

int ListView::RemoveItem(Ref<SceneObject> item, bool destroy) {
  auto found = std::ranges::find(items_, item, &BaseListItemInfo::rt);
  // An item that isn't in the list is left alone, even with `destroy`.
  if (found == items_.end()) return -1;
  int index = static_cast<int>(found - items_.begin());
  EraseItem(index);
  if (destroy) item->Destroy();
  return index;
}
void ListView::RemoveItem(int index, bool destroy) {
  // An index out of range removes the item at the nearer end.
  if (!items_.empty()) RemoveItem(GetItem(std::clamp(index, 0, GetCount() - 1)), destroy);
}
void ListView::RemoveAllItems(bool destroy) {
  while (!items_.empty()) RemoveItem(0, destroy);
}
Ref<SceneObject> ListView::GetItem(int index) const {
  return index >= 0 && index < GetCount() ? GetItemInfo(index).rt : Ref<SceneObject>();
}

}  // namespace slots
