#pragma once
// Keeps sizes and places up to date: canvases to the screen, layouts to their contents.
#include <vector>

#include "engine/core/app.h"

namespace engine {

class Canvas;
class LayoutController;
class SceneObject;
class UIBehaviour;

class UISystem {
 public:
  static UISystem& Current() { return RunState<UISystem>(); }

  // Canvases first, then all widths, then all heights. Costs next to nothing while nothing changes.
  void Update();
  void UpdateUnder(SceneObject& root);  // unconditionally

  // The number of the running update, or 0 outside of one.
  uint64_t Number() const { return arranging_ ? updates_ : 0; }
  // Records, during an update, that the layout depends on the component's fields.
  void Watch(const UIBehaviour& element);

  // The canvases that are sorted on their own, lowest first.
  std::vector<Canvas*> DrawnCanvases() const;

 private:
  friend class Canvas;
  friend class LayoutController;
  struct Entry {
    LayoutController* controller;
    int depth;
  };
  struct Watched {
    const UIBehaviour* element;
    uint64_t inputs;
  };
  bool IsUpToDate() const;
  void Arrange(SceneObject* root);

  std::vector<Canvas*> canvases_;           // active ones
  std::vector<LayoutController*> layouts_;  // active ones
  std::vector<Entry> order_;                // scratch space for an update
  std::vector<Watched> watched_;            // what the last full update depended on
  uint64_t changes_ = 0;                    // the world's change count when that update began
  uint64_t updates_ = 0;
  bool arranging_ = false;
};

}  // namespace engine
