/*
 * Runs a list in which a hidden item is only a record of its size, pivot and place, and borrows a
 * rectangle while it is shown. An update first matches the records to the provider's count and
 * then lets the base list do its work; showing an item takes a rectangle from the pool and has the
 * provider fill it, and hiding gives it back. Records and provider data are matched by index, so
 * removals have to keep both in step.
 */
#include "slots/framework/ui/lists/recycler_list_view.h"

#include "engine/text/format.h"

namespace slots {

FIELDS(RecyclerListView, onListItemPositionChanged, onListItemSiblingOrderChanged)

// An item that has a rectangle only while it is shown; while hidden, it returns the last values.
class RecyclerListView::RecyclerListItemInfo : public BaseListItemInfo {
 public:
  RecyclerListItemInfo(RecyclerListView& list, int firstIndex, const SceneObject& measured)
      : list_(list), firstIndex_(firstIndex), size_(measured.Size()), pivot_(measured.Pivot()) {}

  Vec2 Size() const override { return rt ? rt->Size() : size_; }
  Vec2 Pivot() const override { return rt ? rt->Pivot() : pivot_; }
  Vec3 Position() const override { return rt ? rt->Position() : position_; }
  Vec3 LocalPosition() const override { return rt ? rt->LocalPosition() : localPosition_; }

  void SetPosition(Vec3 position) override {
    position_ = position;
    if (rt) rt->SetPosition(position);
  }
  void SetLocalPosition(Vec3 position) override {
    // Kept while hidden too, so that Show can put the rectangle in the right place.
    localPosition_ = position;
    if (rt) rt->SetLocalPosition(position);
    list_.onListItemPositionChanged(firstIndex_, position, Size());
  }
  void SetAsFirstSibling() override {
    rt->SetAsFirstSibling();
    list_.onListItemSiblingOrderChanged(firstIndex_, SiblingOrder::First);
  }
  void SetAsLastSibling() override {
    rt->SetAsLastSibling();
    list_.onListItemSiblingOrderChanged(firstIndex_, SiblingOrder::Last);
  }
  void SetActive(bool on, int index) override { on ? Show(index) : Hide(index); }

 private:
  void Show(int index) {
    // A pooled rectangle still has the measures of its last item, so they are set before the
    // provider fills it.
    if (!rt) {
      rt = list_.TakeRectangle();
      rt->SetSizeDelta(size_);
      rt->SetPivot(pivot_);
      rt->SetLocalPosition(localPosition_);
    }
    // RemoveItemScaleDown may have left the rectangle shrunk.
    rt->SetLocalScale({1, 1, 1});
    rt->SetActive(true);
    list_.itemProvider_->OnItemEnable(index, rt);
  }
  void Hide(int index) {
    if (!rt) return;
    // Read before the provider or the pool can change the rectangle.
    size_ = rt->Size();
    pivot_ = rt->Pivot();
    localPosition_ = rt->LocalPosition();
    if (list_.itemProvider_) list_.itemProvider_->OnItemDisable(index, rt);
    rt->SetActive(false);
    list_.ReturnRectangle(std::exchange(rt, {}));
  }

  RecyclerListView& list_;
  int firstIndex_;
  Vec2 size_, pivot_;
  Vec3 position_, localPosition_;
};

// --- the pool of rectangles

void RecyclerListView::SetupItemPool() {
  // Idle rectangles are children of the root and go with it. Those still shown are not, so
  // ResetAllItems drops the items first.
  if (itemPoolRoot_) itemPoolRoot_->Destroy();
  idle_.clear();
  itemPoolRoot_ = SceneObject::Create("Pool Root", object);
  itemPoolRoot_->SetActive(false);
}

Ref<SceneObject> RecyclerListView::TakeRectangle() {
  Ref<SceneObject> rect;
  if (idle_.empty()) {
    rect = itemProvider_->CreateItem();
    SetDrivenRectTransform(*rect);
  } else {
    rect = idle_.front();
    idle_.pop_front();
  }
  rect->SetParent(Content());
  return rect;
}

void RecyclerListView::ReturnRectangle(Ref<SceneObject> rect) {
  rect->SetParent(itemPoolRoot_);
  idle_.push_back(rect);
}

// --- items

void RecyclerListView::SetItemProvider(Ref<IRecyclingItemProvider> provider) {
  if (provider == itemProvider_) return;
  Initialize();
  // Done while the old provider is still set, so that it gets OnItemDisable for its own items.
  DropAllItems();
  itemProvider_ = provider;
  ResetAllItems();
}

void RecyclerListView::DropAllItems() {
  RemoveAllActiveItems();
  items_.clear();
}

void RecyclerListView::ResetAllItems() {
  DropAllItems();
  if (!itemProvider_) return;
  SetupItemPool();
  UpdateCount();
  GoToFirst();
}

auto RecyclerListView::CreateRecyclerItemInfo(int itemIndex) -> std::shared_ptr<BaseListItemInfo> {
  Ref<SceneObject> rect = TakeRectangle();
  rect->SetActive(true);
  itemProvider_->OnItemInitialize(itemIndex, rect);
  auto info = std::make_shared<RecyclerListItemInfo>(*this, itemIndex, *rect);
  // Given back at once: after a reset, a single rectangle is enough to measure 100 items in turn.
  ReturnRectangle(rect);
  return info;
}

void RecyclerListView::UpdateCount() { UpdateCount(itemProvider_->GetItemsCount()); }

// Shrinking from 5 to 3 erases 4 and then 3, so no other index moves. Items that stay are not
// filled again.
void RecyclerListView::UpdateCount(int count) {
  while (GetCount() > std::max(count, 0)) EraseItem(GetCount() - 1);
  for (int index = GetCount(); index < count; ++index) {
    items_.push_back(CreateRecyclerItemInfo(index));
    // Showing it once gives it the size of its filled rectangle.
    GetItemInfo(index).SetActive(true, index);
    GetItemInfo(index).SetActive(false, index);
  }
}

void RecyclerListView::ForceUpdate() {
  if (!itemProvider_) return;
  UpdateCount();
  Base::ForceUpdate();
}

// Keeps the rectangles in the order of their items, whichever way the list scrolls.
void RecyclerListView::AddActiveItem(int index) {
  Base::AddActiveItem(index);
  if (!IsItemActive(index)) return;
  BaseListItemInfo& item = GetItemInfo(index);
  // With 4 to 7 shown, 3 enters below the last index and goes first, while 8 is itself the last by
  // now and goes last.
  index < GetLastActiveItemIndex() ? item.SetAsFirstSibling() : item.SetAsLastSibling();
}

void RecyclerListView::ReactivateAllItems() {
  Stop();
  for (int index : std::vector(shown_)) {
    GetItemInfo(index).SetActive(false, index);
    GetItemInfo(index).SetActive(true, index);
  }
  ForceUpdate();
}

// --- removal

void RecyclerListView::RemoveItem(int itemIndex) {
  if (itemIndex < 0 || itemIndex >= GetCount()) throw std::out_of_range("itemIndex");
  EraseItem(itemIndex);  // first, so that OnItemDisable still finds the item's data
  // Both counts must match before ForceUpdate runs, or UpdateCount would add an item again.
  if (itemProvider_) itemProvider_->RemoveItem(itemIndex);
  // The items behind have a new index, so the provider has to fill their rectangles again.
  ReactivateAllItems();
}

void RecyclerListView::RemoveItem(int itemIndex, RemoveType removeType, float duration,
                                  EasingFunction::Ease ease) {
  if (removeType == RemoveType::ScaleDown)
    StartRoutine(RemoveItemScaleDown(itemIndex, duration, ease));
  else if (removeType == RemoveType::None)
    RemoveItem(itemIndex);
  else
    LogWarning(Format("RemoveItem '{0}' 타입은 아직 지원되지 않습니다.", removeType));
}

Routine RecyclerListView::RemoveItemScaleDown(int itemIndex, float duration,
                                              EasingFunction::Ease ease) {
  // Follow the record: its index and its rectangle may change while it shrinks.
  std::shared_ptr<BaseListItemInfo> item = items_.at(itemIndex);
  EasingFunction::Function curve = EasingFunction::GetEasingFunction(ease);
  Vec3 start = item->rt ? item->rt->LocalScale() : Vec3();
  // An item that is hidden or scrolls out of view ends the loop and is removed at once, as with a
  // duration of 0.
  for (float elapsed = 0; item->rt && curve && elapsed < duration;) {
    // A linear ease gives 0.75 after a quarter of the duration.
    float share = curve(1, 0, elapsed / duration);
    item->rt->SetLocalScale(start *
                            (direction == Direction::Horizontal ? Vec3{share, 1} : Vec3{1, share}));
    elapsed += Clock::Delta();
    co_await NextFrame();
  }
  // Another removal may have taken the record out meanwhile; then nothing is left to do.
  if (auto found = std::ranges::find(items_, item); found != items_.end())
    RemoveItem(static_cast<int>(found - items_.begin()));
}

void RecyclerListView::RemoveItemInfo(int index) {
  if (index < 0 || index >= GetCount()) return;
  RemoveAllActiveItems();
  // Erased before ForceUpdate: with 5 items and the provider down to 4, UpdateCount would
  // otherwise drop the last one instead of this one.
  EraseItem(index);
  ForceUpdate();
}

}  // namespace slots
