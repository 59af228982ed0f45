#pragma once
#include "engine/ui/layout.h"
#include "slots/framework/types.h"

namespace slots {

// A grid whose last line stands in the middle where it is not full, if its children are centred.
class GridLayoutGroupCenter : public GridLayoutGroup {
  COMPONENT(GridLayoutGroupCenter, GridLayoutGroup)
 protected:
  bool AlignsLastLine() const override { return true; }
};

// Spaces the group beside it by the number of its visible children.
class LayoutGroupAutoSpacing : public Component {
  COMPONENT(LayoutGroupAutoSpacing, Component)
 public:
  std::vector<float> spacingList;  // for one child, for two ...; the last one for all above

  void UpdateSpace();

 protected:
  void OnCreated() override { UpdateSpace(); }
  void OnFrame() override;

 private:
  size_t VisibleChildren() const;

  size_t childCount_ = 0, spacingCount_ = 0;  // at the last look
};

}  // namespace slots
