#pragma once
// Strips that show one entry at a time, then slide on to the next, for ever.
#include "app/ui/item_data.h"
#include "engine/ui/ui_behaviour.h"

namespace client {

// Where the entries move. With Up the next one comes from below.
enum class ScrollDirection : int { Left, Right, Up, Down };
ENUM_NAMES(ScrollDirection, Left, Right, Up, Down)

using UIAutoScrollEvent = Event<ItemData>;

// Goes on the template of an entry. Derived classes override SetData to show the data.
class UIAutoScrollItem : public UIBehaviour {
  COMPONENT(UIAutoScrollItem, UIBehaviour)
 public:
  ItemData data;
  virtual void SetData(ItemData shown) { data = std::move(shown); }
};

// A single entry stays as it is.
class UIAutoScroll : public Component {
  COMPONENT(UIAutoScroll, Component)
 public:
  using Direction = ScrollDirection;
  Direction direction = Direction::Up;
  float scrollTime = 1;
  float displayTime = 2;
  Ref<SceneObject> viewport;
  Ref<SceneObject> itemPreset;  // with a UIAutoScrollItem
  UIAutoScrollEvent onDisplayEvent;
  UIAutoScrollEvent onScrollEvent;  // with the entry that is about to come

  void SetData(ItemList list) { scrollData = std::move(list); }
  void StartScroll();

 private:
  Routine Scroll(ItemList entries);

  ItemList scrollData;
  std::vector<Ref<UIAutoScrollItem>> itemList;  // only grows
};

// The same for lines of text. A single line comes round again.
class UITextAutoScroll : public Component {
  COMPONENT(UITextAutoScroll, Component)
 public:
  using Direction = ScrollDirection;
  Direction direction = Direction::Up;
  float scrollTime = 1;
  float displayTime = 2;
  Ref<SceneObject> itemParent;
  Ref<Text> itemPreset;
  std::vector<std::string> datas;
  bool enableToPlay = false;

  void StartScroll();
  void RefreshUI();

 protected:
  void OnEnabled() override;

 private:
  Routine Scroll();

  std::vector<Ref<Text>> itemList;  // only grows
  Vec2 lastItemAnchoredPosition;
};

}  // namespace client
