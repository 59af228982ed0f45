#pragma once
// A list of any length: only the rows in view, and one more, are objects.
#include "app/ui/item_data.h"
#include "engine/ui/layout.h"

namespace client {

class ObjectPool;

// What the component on the root of a row implements.
struct IScrollItem {
  virtual ~IScrollItem() = default;
  virtual ItemData GetData() = 0;
  virtual void SetData(ItemData data) = 0;  // also with the data it has: then it shows it anew
};
struct IScrollItemRedraw : IScrollItem {
  virtual void Redraw() = 0;
};

// Sits beside a scroll view, whose onValueChanged calls OnValueChange. The rows all have the size
// of the pool's template; the pool is on the content itself.
class CustomMassiveScrollRect : public Component {
  COMPONENT(CustomMassiveScrollRect, Component)
 public:
  bool IsHorizontal = false;
  Padding padding;
  float spacing = 0;
  Ref<ScrollRect> _scrollRect;
  Ref<SceneObject> _rtViewport, _rtContent;
  Ref<ObjectPool> _itemPool;
  bool applySafeArea = false;  // the padding grows by the screen's notches

  ItemList datalist = std::make_shared<std::vector<ItemData>>();
  // Set when the last row begins to come into view. Clear it when loading a further page.
  bool bScollReachedEndOfContents = false;

  Ref<ScrollRect> GetScrollRect() const { return _scrollRect; }
  void SetItem(ItemList list);  // not a copy; none: nothing happens
  // An index outside of the list throws std::out_of_range.
  void InsertItem(ItemData item, int index);
  void AddItem(ItemData item);
  void RemoveItem(int index);
  void RemoveItemAlter(int index) { RemoveItem(index); }
  void OnClickRemoveItem();  // the one in the middle
  void Clear();

  using Rows = std::vector<Ref<SceneObject>>;
  Rows GetIScrollRectTransformArray() const;  // those shown
  static Ref<SceneObject> GetItem(const Rows& rows, const ItemData& data);
  void RefreshElement(const ItemData& data);

  void OnValueChange();  // brings the rows up to date
  void OnBeginDrag() { _bIsDragging = true; }
  void OnEndDrag() { _bIsDragging = false; }
  void OnClick() {}

  void SetTopPosition(int index);  // moves by whole rows, whatever the spacing
  void SetTopPositionEnd();

 protected:
  void OnCreated() override;

 private:
  struct Range {
    int first = 0, count = 0;
  };
  int Count() const { return static_cast<int>(datalist->size()); }
  float Along(Vec2 size) const { return IsHorizontal ? size.x : size.y; }
  float RowSize();
  void ResizeContent();
  void Refresh();
  Range RowsInView();
  void Place(SceneObject& row, int index) const;

  Ref<SceneObject> _rtItem;  // the rows' template
  bool _bIsDragging = false;
};

}  // namespace client
