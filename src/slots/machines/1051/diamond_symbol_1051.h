#pragma once
#include "engine/ui/renderer.h"
#include "slots/framework/types.h"

namespace slots::s1051 {

// Keeps a diamond's trail behind the scatters while those are shown.
class DiamondSymbol1051 : public Component {
  COMPONENT(DiamondSymbol1051, Component)
 public:
  static constexpr int BASE_ORDER = 4, SCATTER_ORDER = 2;

  Ref<SceneObject> trailVisual;

  void ScatterSortingOrder() { ChangeTrailSortingOrder(SCATTER_ORDER); }
  void BaseSortingOrder() { ChangeTrailSortingOrder(BASE_ORDER); }
  void ChangeTrailSortingOrder(int order) {
    trailVisual->GetComponent<SortingGroup>()->sortingOrder = order;
  }
};

}  // namespace slots::s1051
