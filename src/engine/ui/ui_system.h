#pragma once
// Keeps sizes and places up to date: canvases to the screen, layouts to their contents.
#include <vector>

#include "engine/app.h"

namespace engine {

class Canvas;
class LayoutController;
class SceneObject;

class UISystem {
 public:
  static UISystem& Current() { return RunState<UISystem>(); }

  // Canvases first, then all widths, then all heights.
  void Update();
  void UpdateUnder(SceneObject& root);

  // Those that are drawn by themselves, the lowest first.
  std::vector<Canvas*> DrawnCanvases() const;

 private:
  friend class Canvas;
  friend class LayoutController;
  struct Entry {
    LayoutController* controller;
    int depth;
  };
  void Arrange(SceneObject* root);

  std::vector<Canvas*> canvases_;           // active ones
  std::vector<LayoutController*> layouts_;  // active ones
  std::vector<Entry> order_;                // scratch of an update
  bool updating_ = false;
};

}  // namespace engine
