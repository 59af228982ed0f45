#pragma once
#include "app/ui/massive_scroll_rect.h"

namespace client {

// What the test buttons of a list add to it.
struct TestData {
  int a = 0;  // numbers the records of the run
  std::string msg;
};

// The pooled list of friends. Despite its name, its rows go from top to bottom.
class HorizontalMassiveScrollRect : public CustomMassiveScrollRect {
  COMPONENT(HorizontalMassiveScrollRect, CustomMassiveScrollRect)
 public:
  bool IsEmpty() const { return datalist->empty(); }
  auto begin() const { return datalist->begin(); }
  auto end() const { return datalist->end(); }
  ItemData Find(const std::function<bool(const ItemData&)>& match) const;  // null: none

  void RemoveAt(int index) { RemoveItem(index); }
  void Remove(int index) { RemoveItem(index); }
  void Remove(const ItemData& item);

  void OnClickAddItem();
  void OnClickAddItem100();
};

}  // namespace client
