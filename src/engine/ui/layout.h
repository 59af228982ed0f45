#pragma once
// Automatic layout of children by their size hints. Runs at the end of every frame, and on demand.
#include "engine/ui/text.h"
#include "engine/ui/ui_behaviour.h"

namespace engine {

// An object's size hints: those of its component with the highest layout priority, the largest on a
// tie, and 0 if no component gives one.
float MinSize(SceneObject& object, Axis axis);
float PreferredSize(SceneObject& object, Axis axis);
inline float PreferredWidth(SceneObject& object) { return PreferredSize(object, Axis::Horizontal); }
inline float PreferredHeight(SceneObject& object) { return PreferredSize(object, Axis::Vertical); }

// Lays the object and everything under it out now.
void RebuildLayout(SceneObject& object);

// Puts a child at a distance from its parent's left or upper edge; a size below 0 is left as it is.
void PlaceChild(SceneObject& child, Axis axis, float from, float size = -1);

struct Padding {
  RECORD(Padding)
  int left = 0, right = 0, top = 0, bottom = 0;
  float Along(Axis axis) const {
    return static_cast<float>(axis == Axis::Horizontal ? left + right : top + bottom);
  }
  bool operator==(const Padding&) const = default;
  uint64_t Hash() const { return HashOf(left, right, top, bottom); }
};

// Overrides the size hints of its object. Negative values defer to the other components.
class LayoutElement : public UIBehaviour {
  COMPONENT(LayoutElement, UIBehaviour)
 public:
  bool ignoreLayout = false;  // layout groups skip the object
  float minWidth = -1, minHeight = -1;
  float preferredWidth = -1, preferredHeight = -1;
  float flexibleWidth = -1, flexibleHeight = -1;
  int layoutPriority = 1;

  LayoutSize Measure(Axis axis) override {
    return axis == Axis::Horizontal ? LayoutSize{minWidth, preferredWidth, flexibleWidth}
                                    : LayoutSize{minHeight, preferredHeight, flexibleHeight};
  }
  int LayoutPriority() override { return layoutPriority; }
  uint64_t LayoutInputs() const override {
    return HashOf(ignoreLayout, minWidth, minHeight, preferredWidth, preferredHeight, flexibleWidth,
                  flexibleHeight, layoutPriority);
  }
};

// Base of components that set the size or position of their object or its children.
class LayoutController : public UIBehaviour {
  COMPONENT(LayoutController, UIBehaviour)
 public:
  virtual void Arrange(Axis axis) = 0;
  // True if it sets its own size, which the parent's group then reads.
  virtual bool ControlsItself() const { return false; }
  // Forces the next arrangement even if no input has changed.
  void ArrangeAnew() { arranged_ = {}; }

 protected:
  void OnEnabled() override;
  void OnDisabled() override;

  // Whether any input of the arrangement has changed since the last one. Until one does, the
  // children stay where other code has moved them.
  bool IsNew(Axis axis, uint64_t arrangement) {
    return std::exchange(arranged_[static_cast<size_t>(axis)], arrangement) != arrangement;
  }

 private:
  std::array<uint64_t, 2> arranged_{};
};

class LayoutGroup : public LayoutController {
  COMPONENT(LayoutGroup, LayoutController)
 public:
  Padding padding;
  TextAnchor childAlignment = TextAnchor::UpperLeft;

 protected:
  // The children that take part, in their order.
  template <class F>
  void EachMember(F&& visit, bool reversed = false) const;
  int MemberCount() const;
  // The offset at which content of length `needed` starts, given the padding and alignment.
  float StartOffset(Axis axis, float needed) const;
  float AlignmentOn(Axis axis) const;  // 0 at the left or upper edge, 1 at the other
};

class LinearLayoutGroup : public LayoutGroup {
  COMPONENT(LinearLayoutGroup, LayoutGroup)
 public:
  float spacing = 0;
  bool childControlWidth = false, childControlHeight = false;  // it sets the children's sizes
  bool childForceExpandWidth = true, childForceExpandHeight = true;
  bool reverseArrangement = false;

  LayoutSize Measure(Axis axis) override;
  void Arrange(Axis axis) override;
  uint64_t LayoutInputs() const override {
    return HashOf(padding.Hash(), childAlignment, spacing, childControlWidth, childControlHeight,
                  childForceExpandWidth, childForceExpandHeight, reverseArrangement);
  }

 protected:
  virtual Axis Along() const = 0;

 private:
  bool Controls(Axis axis) const {
    return axis == Axis::Horizontal ? childControlWidth : childControlHeight;
  }
  bool Expands(Axis axis) const {
    return axis == Axis::Horizontal ? childForceExpandWidth : childForceExpandHeight;
  }
  LayoutSize MeasureChild(SceneObject& child, Axis axis) const;

  // Cached for one update, since nested groups ask for their sizes repeatedly.
  struct Measured {
    uint64_t update = 0;
    LayoutSize size;
  };
  std::array<Measured, 2> measured_;
};
class HorizontalLayoutGroup : public LinearLayoutGroup {
  COMPONENT(HorizontalLayoutGroup, LinearLayoutGroup)
 protected:
  Axis Along() const override { return Axis::Horizontal; }
};
class VerticalLayoutGroup : public LinearLayoutGroup {
  COMPONENT(VerticalLayoutGroup, LinearLayoutGroup)
 protected:
  Axis Along() const override { return Axis::Vertical; }
};

enum class GridCorner { UpperLeft, UpperRight, LowerLeft, LowerRight };
ENUM_NAMES(GridCorner, UpperLeft, UpperRight, LowerLeft, LowerRight)
enum class GridConstraint { Flexible, FixedColumnCount, FixedRowCount };
ENUM_NAMES(GridConstraint, Flexible, FixedColumnCount, FixedRowCount)

class GridLayoutGroup : public LayoutGroup {
  COMPONENT(GridLayoutGroup, LayoutGroup)
 public:
  Vec2 cellSize{100, 100};
  Vec2 spacing;
  GridCorner startCorner = GridCorner::UpperLeft;
  Axis startAxis = Axis::Horizontal;
  GridConstraint constraint = GridConstraint::Flexible;
  int constraintCount = 2;

  LayoutSize Measure(Axis axis) override;
  void Arrange(Axis axis) override;
  uint64_t LayoutInputs() const override {
    return HashOf(padding.Hash(), childAlignment, cellSize, spacing, startCorner, startAxis,
                  constraint, constraintCount);
  }

 protected:
  // Whether an incomplete last line is aligned by its own length.
  virtual bool AlignsLastLine() const { return false; }

 private:
  struct Cells {
    int columns, rows;
  };
  Cells CountCells(int members) const;
};

enum class FitMode { Unconstrained, MinSize, PreferredSize };
ENUM_NAMES(FitMode, Unconstrained, MinSize, PreferredSize)

class ContentSizeFitter : public LayoutController {
  COMPONENT(ContentSizeFitter, LayoutController)
 public:
  FitMode horizontalFit = FitMode::Unconstrained;
  FitMode verticalFit = FitMode::Unconstrained;
  void Arrange(Axis axis) override;
  bool ControlsItself() const override { return true; }
  uint64_t LayoutInputs() const override { return HashOf(horizontalFit, verticalFit); }
};

}  // namespace engine
