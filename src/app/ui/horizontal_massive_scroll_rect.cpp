/*
 * Adds searching, removal by item and test buttons to the pooled list, changing the data through
 * the base class so that the rows follow.
 */
#include "app/ui/horizontal_massive_scroll_rect.h"

namespace client {

FIELDS(HorizontalMassiveScrollRect)
METHODS(HorizontalMassiveScrollRect, RemoveAt, OnClickAddItem, OnClickAddItem100)

ItemData HorizontalMassiveScrollRect::Find(
    const std::function<bool(const ItemData&)>& match) const {
  auto found = std::ranges::find_if(*datalist, match);
  return found == end() ? nullptr : *found;
}

void HorizontalMassiveScrollRect::Remove(const ItemData& item) {
  auto found = std::ranges::find(*datalist, item);
  // A null item removes nothing, and of duplicates the first one goes.
  if (item && found != end()) RemoveAt(static_cast<int>(found - begin()));
}

void HorizontalMassiveScrollRect::OnClickAddItem() {
  struct Records {
    int counter = 0;
  };
  // The counter belongs to the run, so lists share its numbering.
  AddItem(std::make_shared<TestData>(TestData{RunState<Records>().counter++}));
}

void HorizontalMassiveScrollRect::OnClickAddItem100() {
  for (int i = 0; i < 100; ++i) OnClickAddItem();
}

}  // namespace client
