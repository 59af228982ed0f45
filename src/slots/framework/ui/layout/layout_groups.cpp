/*
 * Sets the spacing of a linear layout group from a list, by how many children are active, and
 * looks again each frame because children may come and go.
 */
#include "slots/framework/ui/layout/layout_groups.h"

namespace slots {

FIELDS(GridLayoutGroupCenter)
FIELDS(LayoutGroupAutoSpacing, spacingList)
METHODS(LayoutGroupAutoSpacing, UpdateSpace)

size_t LayoutGroupAutoSpacing::VisibleChildren() const {
  return static_cast<size_t>(std::ranges::count_if(object->Children(), &SceneObject::IsActiveSelf));
}

void LayoutGroupAutoSpacing::UpdateSpace() {
  childCount_ = VisibleChildren();
  spacingCount_ = spacingList.size();
  auto group = GetComponent<LinearLayoutGroup>();
  // With {30, 20, 10}, two children get 20 and five get 10; with no children the spacing stays.
  if (group && childCount_ > 0 && spacingCount_ > 0)
    group->spacing = spacingList[std::min(childCount_, spacingCount_) - 1];
}

void LayoutGroupAutoSpacing::OnFrame() {
  if (VisibleChildren() != childCount_ || spacingList.size() != spacingCount_) UpdateSpace();
}

}  // namespace slots
