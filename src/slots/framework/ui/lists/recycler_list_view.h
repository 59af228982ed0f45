#pragma once

#include "engine/animation/easing_function.h"
#include "slots/framework/ui/lists/base_list_view.h"

namespace slots {

struct InitializationItemInfo {
  Vec2 size, pivot;

  explicit InitializationItemInfo(Vec2 size = {}, Vec2 pivot = {0.5f, 0.5f})
      : size(size), pivot(pivot) {}
  explicit InitializationItemInfo(const SceneObject& rect)
      : size(rect.Size()), pivot(rect.Pivot()) {}
};

// Implemented by the owner of a recycling list's data.
class IRecyclingItemProvider {
 public:
  virtual ~IRecyclingItemProvider() = default;
  virtual int GetItemsCount() = 0;
  virtual Ref<SceneObject> CreateItem() = 0;  // a new rectangle
  virtual void RemoveItem(int index) = 0;     // drops the data of an item
  // Fills the rectangle once for each item. The list measures the rectangle, not the answer.
  virtual InitializationItemInfo OnItemInitialize(int index, Ref<SceneObject> item) = 0;
  virtual void OnItemEnable(int index, Ref<SceneObject> item) = 0;  // it shows this item now
  virtual void OnItemDisable(int index, Ref<SceneObject> item) = 0;
};

// A list for long data: only the items in view have a rectangle, taken from a pool. It follows the
// provider's count every frame.
class RecyclerListView : public BaseListView {
  COMPONENT(RecyclerListView, BaseListView)
 public:
  enum class RemoveType { None, ScaleDown };

  // Both report the index that the item had when it was added.
  Event<int, Vec2, Vec2> onListItemPositionChanged;  // with its position and size
  Event<int, SiblingOrder> onListItemSiblingOrderChanged;

  Ref<IRecyclingItemProvider> ItemProvider() const { return itemProvider_; }
  void SetItemProvider(Ref<IRecyclingItemProvider> provider);
  void UpdateCount();
  void UpdateCount(int count);

  // Removes an item here and at the provider. Throws std::out_of_range where there is none.
  void RemoveItem(int itemIndex);
  void RemoveItem(int itemIndex, RemoveType removeType, float duration, EasingFunction::Ease ease);
  void RemoveItemInfo(int index);  // for an item that the provider has dropped already
  void ReactivateAllItems();       // the provider fills the shown rectangles again
  void ResetAllItems();            // measures all items again, with new rectangles
  void ForceUpdate() override;     // does nothing without a provider

 protected:
  void AddActiveItem(int index) override;

 private:
  class RecyclerListItemInfo;

  void SetupItemPool();
  Ref<SceneObject> TakeRectangle();
  void ReturnRectangle(Ref<SceneObject> rect);
  std::shared_ptr<BaseListItemInfo> CreateRecyclerItemInfo(int itemIndex);
  void DropAllItems();
  Routine RemoveItemScaleDown(int itemIndex, float duration, EasingFunction::Ease ease);

  Ref<IRecyclingItemProvider> itemProvider_;
  Ref<SceneObject> itemPoolRoot_;
  std::deque<Ref<SceneObject>> idle_;  // first in, first out
};
ENUM_NAMES(RecyclerListView::RemoveType, None, ScaleDown)

}  // namespace slots
