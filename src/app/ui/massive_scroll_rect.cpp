/*
 * Shows a long list with few row objects by working out which items lie in the viewport and
 * lending pooled rows to them. Changes to the data go through Refresh, which sizes the content for
 * all items and then calls OnValueChange, as scrolling does. That method asks RowsInView for the
 * range, returns rows whose items have left it, takes new ones from the pool and places them. A
 * row is recognised by the item it holds, and the pool's free rows are inactive children of the
 * same content.
 */
#include "app/ui/massive_scroll_rect.h"

#include "app/ui/object_pool.h"
#include "engine/core/screen.h"
#include "engine/ui/scroll_rect.h"

namespace client {

FIELDS(CustomMassiveScrollRect, IsHorizontal, padding, spacing, _scrollRect, _rtViewport,
       _rtContent, _itemPool, applySafeArea)
METHODS(CustomMassiveScrollRect, RemoveItem, RemoveItemAlter, OnClickRemoveItem, Clear,
        OnValueChange, OnBeginDrag, OnEndDrag, OnClick, SetTopPosition, SetTopPositionEnd)

void CustomMassiveScrollRect::OnCreated() {
  ResizeContent();
  if (!applySafeArea) return;
  const Screen& screen = Screen::Current();
  const Rect safe = screen.SafeArea();
  if (IsHorizontal) {
    padding.left += static_cast<int>(safe.x);
    padding.right += screen.width - static_cast<int>(safe.x) - static_cast<int>(safe.width);
  } else {
    // The safe area is measured from below. On a screen 2400 high with a safe area from 60 and
    // 2240 high, the top grows by 100 and the bottom by 60.
    padding.top += screen.height - static_cast<int>(safe.y) - static_cast<int>(safe.height);
    padding.bottom += static_cast<int>(safe.y);
  }
}

float CustomMassiveScrollRect::RowSize() {
  if (!_rtItem) _rtItem = _itemPool->GetPrefab();
  return Along(_rtItem->Size());
}

void CustomMassiveScrollRect::ResizeContent() {
  const auto n = static_cast<float>(Count());
  if (n == 0) return _rtContent->SetSizeDelta({IsHorizontal ? _rtContent->SizeDelta().x : 0, 0});
  const Axis axis = IsHorizontal ? Axis::Horizontal : Axis::Vertical;
  // There is one gap fewer than rows: 10 rows of 80 with gaps of 5 and 20 of padding make 865.
  const float length = n * RowSize() + padding.Along(axis) + spacing * (n - 1);
  _rtContent->SetSizeDelta(IsHorizontal ? Vec2{length, 0} : Vec2{0, length});
}

void CustomMassiveScrollRect::Refresh() {
  ResizeContent();
  // An inactive list gets its new length here, but its rows wait for a later OnValueChange.
  if (object->IsActive()) OnValueChange();
}

// --- the data -----------------------------------------------------------------------------------

void CustomMassiveScrollRect::SetItem(ItemList list) {
  if (!list) return;
  datalist = std::move(list);
  Refresh();
}

void CustomMassiveScrollRect::InsertItem(ItemData item, int index) {
  // An index equal to the count is allowed and appends, which AddItem relies on.
  if (index < 0 || index > Count()) throw std::out_of_range("InsertItem");
  datalist->insert(datalist->begin() + index, std::move(item));
  Refresh();
}
void CustomMassiveScrollRect::AddItem(ItemData item) { InsertItem(std::move(item), Count()); }

void CustomMassiveScrollRect::RemoveItem(int index) {
  if (index < 0 || index >= Count()) throw std::out_of_range("RemoveItem");
  datalist->erase(datalist->begin() + index);
  Refresh();
}
void CustomMassiveScrollRect::OnClickRemoveItem() {
  if (Count() > 0) RemoveItem(Count() / 2);
}

void CustomMassiveScrollRect::Clear() {
  _itemPool->ClearAllPooledObjects(false);
  _rtContent->SetSizeDelta({});
  // The list is shared with whoever gave it, so that one is emptied too.
  datalist->clear();
}

// --- the rows -----------------------------------------------------------------------------------

CustomMassiveScrollRect::Rows CustomMassiveScrollRect::GetIScrollRectTransformArray() const {
  // A copy of the children, since callers reorder them while going through the rows. The test for
  // active leaves out the free ones.
  Rows rows;
  for (SceneObject* child : _rtContent->Children())
    if (child->IsActive() && child->GetComponent<IScrollItem>()) rows.push_back(child);
  return rows;
}

Ref<SceneObject> CustomMassiveScrollRect::GetItem(const Rows& rows, const ItemData& data) {
  for (const Ref<SceneObject>& row : rows)
    if (auto item = row->GetComponent<IScrollItem>(); item && item->GetData() == data) return row;
  return {};
}

void CustomMassiveScrollRect::RefreshElement(const ItemData& data) {
  // An item out of view has no row to redraw; it is shown anew through SetData when it scrolls in.
  if (!data || std::ranges::find(*datalist, data) == datalist->end()) return;
  for (const Ref<SceneObject>& row : GetIScrollRectTransformArray())
    if (auto item = row->GetComponent<IScrollItemRedraw>(); item && item->GetData() == data)
      return item->Redraw();
}

CustomMassiveScrollRect::Range CustomMassiveScrollRect::RowsInView() {
  const int n = Count();
  if (n < 2) return {0, n};
  const float step = RowSize() + spacing;
  if (step <= 0) return {};
  const float view = Along(_rtViewport->Size());
  const float before = static_cast<float>(IsHorizontal ? padding.left : padding.top);
  // The vertical position is 1 at the top, so it is turned round to grow with the index.
  const float position = IsHorizontal ? _scrollRect->HorizontalNormalizedPosition()
                                      : 1 - _scrollRect->VerticalNormalizedPosition();
  const float begin = std::max(0.f, Along(_rtContent->Size()) - view) * position - before;
  // With a step of 85, a view of 400 and begin at 200, first is 2 and last is 685 / 85 = 8, so
  // seven rows are used.
  const int first = std::max(0, static_cast<int>(begin / step));
  const int last = static_cast<int>((begin + view + step) / step);  // one beyond the window
  bScollReachedEndOfContents = last >= n;
  // When first lies beyond the last item, the count becomes 0 and not negative.
  return {first, std::max(0, std::min(last, n - 1) - first + 1)};
}

void CustomMassiveScrollRect::OnValueChange() {
  const Range range = RowsInView();
  // An empty range may have a first beyond the end, so it must not move the iterator.
  const auto begin = datalist->begin() + (range.count > 0 ? range.first : 0);
  const std::vector<ItemData> inView(begin, begin + range.count);

  // A row keeps its item for as long as that is in view. The other rows are freed before new ones
  // are taken.
  Rows rows(inView.size());
  for (const Ref<SceneObject>& row : GetIScrollRectTransformArray()) {
    const ItemData data = row->GetComponent<IScrollItem>()->GetData();
    // Skipping places that already have a row lets an item that is in the list twice keep two
    // rows.
    size_t i = 0;
    while (i < inView.size() && (rows[i] || inView[i] != data)) ++i;
    if (i < inView.size())
      rows[i] = row;
    else
      _itemPool->DeallocPooledObject(row);
  }
  for (size_t i = 0; i < inView.size(); ++i) {
    if (!rows[i]) rows[i] = _itemPool->AllocPooledObject();
    if (!rows[i]) continue;  // the pool is used up: the place stays empty
    rows[i]->GetComponent<IScrollItem>()->SetData(inView[i]);
    // Kept rows need placing too, as an insertion or removal before them shifts their index.
    Place(*rows[i], range.first + static_cast<int>(i));
    // It also leaves the free rows in front, where the pool looks for the next one.
    rows[i]->SetAsLastSibling();  // they are read in this order
  }
}

void CustomMassiveScrollRect::Place(SceneObject& row, int index) const {
  const Vec2 size = row.Size();
  const float from = (Along(size) + spacing) * static_cast<float>(index);
  const auto left = static_cast<float>(padding.left), right = static_cast<float>(padding.right);
  const auto top = static_cast<float>(padding.top), bottom = static_cast<float>(padding.bottom);
  if (IsHorizontal) {
    row.SetAnchors({0, 0}, {0, 1});
    // Content states the insets across such a list from below.
    row.SetOffsets({left + from, top}, {left + from + size.x, -bottom});
  } else {
    row.SetAnchors({0, 1}, {1, 1});
    // Offsets count down from the content's top edge. Row 3 of size 80 with gaps of 5 and top
    // padding 10 reaches from -265 to -345.
    row.SetOffsets({left, -top - from - size.y}, {-right, -top - from});
  }
}

void CustomMassiveScrollRect::SetTopPosition(int index) {
  if (Count() < 1) return;
  const Rows rows = GetIScrollRectTransformArray();
  const float moved =
      (rows.empty() ? RowSize() : Along(rows[0]->Size())) * static_cast<float>(index);
  const Vec2 at = _rtContent->AnchoredPosition();
  // Later rows come into view by moving the content left or up, hence the different signs.
  _rtContent->SetAnchoredPosition(IsHorizontal ? Vec2{-moved, at.y} : Vec2{at.x, moved});
  OnValueChange();
}
void CustomMassiveScrollRect::SetTopPositionEnd() { SetTopPosition(std::max(0, Count() - 1)); }

}  // namespace client
