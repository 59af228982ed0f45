#pragma once

#include "engine/ui/describable.h"

namespace client {

// A row of dots below a list of pages: one marks the page in view, and each can be tapped.
class PageDots {
 public:
  // Taps go to the function for as long as the owner lives.
  PageDots(Component* owner, std::function<void(int index)> onClick)
      : owner_(owner), onClick_(std::move(onClick)) {}

  int Count() const { return static_cast<int>(_dotElemList.size()); }
  void Append(Ref<SceneObject> parent, Ref<SceneObject> original);
  void RemoveLast(int count);
  void Select(int index);
  int Selected() const;  // 0 if none is
  // Labels the dots "Page 1", "Page 2 (shown)" and so on.
  void Describe(Description& out, std::string_view noun) const;

 private:
  struct DotElem {
    Ref<SceneObject> dotElemRoot, dotNormal, dotSelect;
    bool IsSelected() const;
  };

  Component* owner_;
  std::function<void(int)> onClick_;
  std::vector<DotElem> _dotElemList;
};

}  // namespace client
