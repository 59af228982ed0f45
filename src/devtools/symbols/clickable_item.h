#pragma once
#include "engine/ui/button.h"
#include "slots/framework/types.h"

namespace slots::devtools {

// Base of the cells, tabs and buttons that tell their owner of touches. T is the deriving class,
// whose FIELDS list `button`.
template <class T>
class SymbolsContentsClickableItem : public Component,
                                     public PointerDownHandler,
                                     public PointerEnterHandler {
 public:
  Event<Ref<T>> OnClick, OnEnter, OnDown;
  Ref<Button> button;

  void OnPointerDown(PointerEvent&) override { OnDown(static_cast<T*>(this)); }
  void OnPointerEnter(PointerEvent&) override { OnEnter(static_cast<T*>(this)); }
  virtual void OnClickHandler() { OnClick(static_cast<T*>(this)); }

 protected:
  void OnCreated() override {
    button->onClick.Add(this, &SymbolsContentsClickableItem::OnClickHandler);
  }
};

}  // namespace slots::devtools
