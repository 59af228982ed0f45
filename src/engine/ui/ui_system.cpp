/*
 * Lists the active canvases that are sorted on their own, lowest first. Each gets a key of overlay
 * flag, camera depth, layer rank, sorting order and tree position, compared in that sequence.
 */
#include "engine/ui/ui_system.h"

#include "engine/ui/camera.h"
#include "engine/ui/canvas.h"
#include "engine/ui/layers.h"

namespace engine {

namespace {

// Sibling positions from the scene down: the order in which trees are drawn.
std::vector<int> PlaceInTree(const SceneObject& object, const std::vector<Scene*>& scenes) {
  std::vector<int> place;
  place.reserve(8);
  // Gathered from the object upwards, then reversed: child 1 of root 2 in scene 0 gives {0, 2, 1},
  // which sorts after its parent's {0, 2}.
  for (const SceneObject* at = &object; at; at = at->Parent()) place.push_back(at->SiblingIndex());
  place.push_back(static_cast<int>(std::ranges::find(scenes, object.GetScene()) - scenes.begin()));
  std::ranges::reverse(place);
  return place;
}

}  // namespace

std::vector<Canvas*> UISystem::DrawnCanvases() const {
  struct Drawn {
    // Overlays are above all that cameras show.
    std::tuple<bool, float, int, int, std::vector<int>> order;
    Canvas* canvas;
  };
  const std::vector<Scene*> scenes = World::Current().Scenes();
  std::vector<Drawn> drawn;
  drawn.reserve(canvases_.size());
  for (Canvas* canvas : canvases_) {
    if (!canvas->overrideSorting && !canvas->IsRoot()) continue;
    Ref<Camera> eye = canvas->EventCamera();
    // False sorts before true, so canvases without a camera come last.
    drawn.push_back({{!eye, eye ? eye->depth : 0, SortingLayers::Rank(canvas->sortingLayerName),
                      canvas->sortingOrder, PlaceInTree(*canvas->object, scenes)},
                     canvas});
  }
  std::ranges::sort(drawn, {}, &Drawn::order);
  std::vector<Canvas*> canvases;
  canvases.reserve(drawn.size());
  for (const Drawn& each : drawn) canvases.push_back(each.canvas);
  return canvases;
}

}  // namespace engine
