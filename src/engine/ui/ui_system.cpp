#include "engine/ui/ui_system.h"

#include "engine/ui/canvas.h"

namespace engine {

std::vector<Canvas*> UISystem::DrawnCanvases() const {
  std::vector<Canvas*> drawn;
  for (Canvas* canvas : canvases_)
    if (canvas->IsRoot() || canvas->overrideSorting) drawn.push_back(canvas);
  // Overlays are above all cameras; then the layer, the order and the place in the tree decide.
  std::ranges::stable_sort(drawn, [](const Canvas* a, const Canvas* b) {
    bool overlayA = !a->EventCamera(), overlayB = !b->EventCamera();
    if (overlayA != overlayB) return overlayB;
    return a->sortingOrder < b->sortingOrder;
  });
  return drawn;
}

}  // namespace engine
