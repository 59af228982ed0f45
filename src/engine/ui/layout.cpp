/*
 * Sizes and places objects by the layout components on them. Ask combines what an object's
 * components say about its size; fitters use the answer to resize their own object, and linear
 * groups use it to divide their room among their children. UISystem::Update starts this when
 * something has changed: Arrange goes through the enabled controllers by depth, while Watch notes
 * the inputs that IsUpToDate compares later. The horizontal pass must be complete before the
 * vertical one, since heights may depend on widths.
 */
#include "engine/ui/layout.h"

#include "engine/ui/canvas.h"
#include "engine/ui/ui_system.h"

namespace engine {

FIELDS(Padding, left, right, top, bottom)
FIELDS(LayoutElement, ignoreLayout, minWidth, minHeight, preferredWidth, preferredHeight,
       flexibleWidth, flexibleHeight, layoutPriority)
FIELDS(LayoutController)
FIELDS(LayoutGroup, padding, childAlignment)
FIELDS(LinearLayoutGroup, spacing, childControlWidth, childControlHeight, childForceExpandWidth,
       childForceExpandHeight, reverseArrangement)
FIELDS(HorizontalLayoutGroup)
FIELDS(VerticalLayoutGroup)
FIELDS(GridLayoutGroup, cellSize, spacing, startCorner, startAxis, constraint, constraintCount)
FIELDS(ContentSizeFitter, horizontalFit, verticalFit)

namespace {

void SetSizeOn(SceneObject& object, Axis axis, float size) {
  Vec2 now = object.Size();
  if (On(axis, now) == size) return;
  On(axis, now) = size;
  object.SetSize(now);
}

// Decides each of the three sizes separately. A higher priority replaces the value, equal
// priorities take the larger, and a negative size is no opinion: 80 from priority 0 and 50 from
// priority 1 give 50, but -1 from priority 1 leaves the 80.
LayoutSize Ask(SceneObject& object, Axis axis) {
  struct Opinion {
    float value = 0;
    int priority = -1;
    void Hear(float said, int from) {
      if (said < 0 || from < priority) return;
      value = from > priority ? said : std::max(value, said);
      priority = from;
    }
  } min, preferred, flexible;
  UISystem& ui = UISystem::Current();
  for (Component* c = object.FirstComponent(); c; c = SceneObject::NextComponent(*c)) {
    auto* element = c->IsEnabled() ? detail::As<UIBehaviour>(c) : nullptr;
    int priority = element ? element->LayoutPriority() : -1;
    if (priority < 0) continue;
    LayoutSize size = element->Measure(axis);
    ui.Watch(*element);
    min.Hear(size.min, priority);
    preferred.Hear(size.preferred, priority);
    flexible.Hear(size.flexible, priority);
  }
  // Preferred is never below min; LinearLayoutGroup::Arrange relies on that when it interpolates
  // between them.
  return {min.value, std::max(min.value, preferred.value), flexible.value};
}

}  // namespace

float MinSize(SceneObject& object, Axis axis) { return Ask(object, axis).min; }
float PreferredSize(SceneObject& object, Axis axis) { return Ask(object, axis).preferred; }

// Anchors the child to its parent's left or top edge, with its near side at the distance from. A
// negative size keeps the child's own. With from 10, size 40 and a pivot of 0.5 the anchored
// position is 30 horizontally and -30 vertically, since y points up.
void PlaceChild(SceneObject& child, Axis axis, float from, float size) {
  if (size < 0) size = On(axis, child.Size());
  Vec2 min = child.AnchorMin(), max = child.AnchorMax();
  float edge = axis == Axis::Horizontal ? 0 : 1;
  if (On(axis, min) != edge || On(axis, max) != edge) {
    On(axis, min) = On(axis, max) = edge;
    child.SetAnchors(min, max);
  }
  SetSizeOn(child, axis, size);
  Vec2 place = child.AnchoredPosition(), pivot = child.Pivot();
  On(axis, place) = axis == Axis::Horizontal ? from + size * pivot.x : -from - size * (1 - pivot.y);
  if (!(place == child.AnchoredPosition())) child.SetAnchoredPosition(place);
}

// Takes effect at once, not in the next Update. While an arrangement is running it arranges
// nothing, because Arrange returns early.
void RebuildLayout(SceneObject& object) { UISystem::Current().UpdateUnder(object); }

// --- the update ---------------------------------------------------------------------------------

void LayoutController::OnEnabled() {
  ArrangeAnew();
  UISystem::Current().layouts_.push_back(this);
}
void LayoutController::OnDisabled() { std::erase(UISystem::Current().layouts_, this); }

void UISystem::Update() {
  for (size_t i = 0; i < canvases_.size(); ++i) canvases_[i]->FitToScreen();
  if (!IsUpToDate()) Arrange(nullptr);
}

void UISystem::UpdateUnder(SceneObject& root) {
  for (LayoutController* each : layouts_)
    if (each->object->IsUnder(root)) each->ArrangeAnew();
  Arrange(&root);
}

bool UISystem::IsUpToDate() const {
  // Check the world's change count first: if it differs, the elements may have been destroyed.
  return changes_ == World::Current().Changes() &&
         std::ranges::all_of(watched_, [](const Watched& watched) {
           return watched.element->LayoutInputs() == watched.inputs;
         });
}

void UISystem::Watch(const UIBehaviour& element) {
  // Notes an element once per arrangement and not at all outside one. Inputs of 0 mean that there
  // is nothing to watch.
  if (!arranging_ || element.watchedIn_ == updates_) return;
  element.watchedIn_ = updates_;
  if (uint64_t inputs = element.LayoutInputs()) watched_.push_back({&element, inputs});
}

void UISystem::Arrange(SceneObject* root) {
  if (arranging_) return;  // re-entered from a listener
  // An update under a root leaves changes_ alone, so the next Update still notices changes
  // elsewhere. The count is read before arranging, so that a change counted meanwhile leads to
  // another update.
  if (!root) {
    watched_.clear();
    changes_ = World::Current().Changes();
  }
  // The passes below go through this list because a listener that enables or disables a controller
  // changes layouts_.
  order_.clear();
  for (LayoutController* each : layouts_) {
    if (root && !each->object->IsUnder(*root)) continue;
    int depth = 0;
    for (const SceneObject* at = each->object.Get(); at; at = at->Parent()) ++depth;
    order_.push_back({each, depth});
  }
  if (order_.empty()) return;
  auto byDepth = [](const Entry& a, const Entry& b) { return a.depth < b.depth; };
  if (!std::ranges::is_sorted(order_, byDepth)) std::ranges::stable_sort(order_, byDepth);

  arranging_ = true;
  ++updates_;
  auto arrange = [](LayoutController& each, Axis axis) {
    Try(each.GetClass().name, [&] { each.Arrange(axis); });
  };
  // An outer fitter may measure children by their current size, so inner fitters come before it.
  // Groups go the other way, as an inner one divides the room that its parent has just given it.
  // IsActive is asked each time because an earlier step may have changed it.
  for (Axis axis : {Axis::Horizontal, Axis::Vertical}) {
    // Fitters settle from the innermost outwards, then groups pass sizes down.
    for (size_t i = order_.size(); i-- > 0;)
      if (LayoutController& each = *order_[i].controller; each.IsActive() && each.ControlsItself())
        arrange(each, axis);
    for (const Entry& entry : order_)
      if (LayoutController& each = *entry.controller; each.IsActive() && !each.ControlsItself())
        arrange(each, axis);
  }
  // Includes controllers that nothing measured, so that a change of their own inputs is noticed
  // too.
  for (const Entry& entry : order_) Watch(*entry.controller);
  arranging_ = false;
}

// --- groups -------------------------------------------------------------------------------------

template <class F>
void LayoutGroup::EachMember(F&& visit, bool reversed) const {
  std::span<SceneObject* const> children = object->Children();
  for (size_t n = 0; n < children.size(); ++n) {
    SceneObject* child = children[reversed ? children.size() - 1 - n : n];
    if (!child->IsActiveSelf()) continue;
    auto element = child->GetComponent<LayoutElement>();
    // Watched even while it is ignored, since a change may make the child a member again.
    if (element) UISystem::Current().Watch(*element);
    if (!element || !element->IsEnabled() || !element->ignoreLayout) visit(*child);
  }
}

int LayoutGroup::MemberCount() const {
  int count = 0;
  EachMember([&](SceneObject&) { ++count; });
  return count;
}

float LayoutGroup::AlignmentOn(Axis axis) const {
  // The anchors count in rows of three: 5 gives 5 % 3 = 2 and so 1 horizontally, and 5 / 3 = 1 and
  // so 0.5 vertically.
  int anchor = static_cast<int>(childAlignment);
  return static_cast<float>(axis == Axis::Horizontal ? anchor % 3 : anchor / 3) * 0.5f;
}

float LayoutGroup::StartOffset(Axis axis, float needed) const {
  // In a width of 200 with 10 of padding on each side, content of 100 leaves 80 free and starts at
  // 50 if centred. Content that is too large makes this negative, so if centred it sticks out
  // equally on both sides.
  float free = On(axis, object->Size()) - padding.Along(axis) - needed;
  float start = static_cast<float>(axis == Axis::Horizontal ? padding.left : padding.top);
  return start + free * AlignmentOn(axis);
}

LayoutSize LinearLayoutGroup::MeasureChild(SceneObject& child, Axis axis) const {
  LayoutSize size;
  if (Controls(axis)) {
    size = Ask(child, axis);
  } else {
    // A child that the group doesn't control counts with its current size and can't shrink.
    size.min = size.preferred = On(axis, child.Size());
    size.flexible = 0;
  }
  if (Expands(axis)) size.flexible = std::max(size.flexible, 1.0f);
  return size;
}

LayoutSize LinearLayoutGroup::Measure(Axis axis) {
  uint64_t update = UISystem::Current().Number();
  Measured& known = measured_[static_cast<size_t>(axis)];
  // The group and its parent may both ask during one update, so the answer is kept per axis.
  // Number 0 turns this reuse off.
  if (update != 0 && known.update == update) return known.size;
  LayoutSize total{0, 0, 0};
  int members = 0;
  EachMember([&](SceneObject& child) {
    ++members;
    LayoutSize size = MeasureChild(child, axis);
    // Sizes add up along the group, while across it the largest counts. Three children of 50 with
    // spacing 10 and padding 5 on each side need 150 + 20 + 10 = 180.
    if (axis == Along()) {
      total = {total.min + size.min, total.preferred + size.preferred,
               total.flexible + size.flexible};
    } else {
      total = {std::max(total.min, size.min), std::max(total.preferred, size.preferred),
               std::max(total.flexible, size.flexible)};
    }
  });
  float around = padding.Along(axis);
  if (axis == Along() && members > 1) around += spacing * static_cast<float>(members - 1);
  total.min += around;
  total.preferred = std::max(total.min, total.preferred + around);
  known = {update, total};
  return total;
}

void LinearLayoutGroup::Arrange(Axis axis) {
  float room = On(axis, object->Size());
  // The hash has to cover whatever the placing below depends on, so add any value newly used
  // there. The children's positions are not part of it.
  uint64_t arrangement = HashOf(room, LayoutInputs());
  EachMember([&](SceneObject& child) {
    LayoutSize size = MeasureChild(child, axis);
    arrangement = HashOf(arrangement, child.InstanceId(), size.min, size.preferred, size.flexible,
                         On(axis, child.Pivot()));
  });
  if (!IsNew(axis, arrangement)) return;

  float alignment = AlignmentOn(axis);
  if (axis != Along()) {
    float inside = room - padding.Along(axis);
    EachMember([&](SceneObject& child) {
      LayoutSize size = MeasureChild(child, axis);
      // With 180 inside, a child that prefers 100 gets 100, a flexible one 180, and one with a
      // minimum of 200 overflows. The inner max keeps the upper bound at or above the lower, as
      // std::clamp requires.
      float given = std::clamp(inside, size.min,
                               std::max(size.min, size.flexible > 0 ? room : size.preferred));
      float from = StartOffset(axis, given);
      if (Controls(axis))
        PlaceChild(child, axis, from, given);
      else
        PlaceChild(child, axis, from + (given - On(axis, child.Size())) * alignment);
    });
    return;
  }

  LayoutSize total = Measure(axis);
  float from = static_cast<float>(axis == Axis::Horizontal ? padding.left : padding.top);
  float share = 0;  // leftover space per unit of flexibility
  // Spare room goes to flexible children: room 300, preferred 180 and flexibility 2 give a share
  // of 60. Without any, the whole line is aligned; StartOffset subtracts the padding itself, so it
  // is taken off the total first.
  if (room > total.preferred) {
    if (total.flexible > 0)
      share = (room - total.preferred) / total.flexible;
    else
      from = StartOffset(axis, total.preferred - padding.Along(axis));
  }
  // Room 150 between totals of 100 and 200 gives 0.5, so a child with sizes 40 and 80 gets 60.
  // With less room than the minimum, children keep their minimum and overflow.
  float ease = total.preferred > total.min
                   ? Clamp01((room - total.min) / (total.preferred - total.min))
                   : 0;  // between the least and the preferred sizes
  EachMember(
      [&](SceneObject& child) {
        LayoutSize size = MeasureChild(child, axis);
        float given = Lerp(size.min, size.preferred, ease) + size.flexible * share;
        if (Controls(axis))
          PlaceChild(child, axis, from, given);
        else
          PlaceChild(child, axis, from + (given - On(axis, child.Size())) * alignment);
        from += given + spacing;
      },
      reverseArrangement);
}

GridLayoutGroup::Cells GridLayoutGroup::CountCells(int members) const {
  int count = std::max(constraintCount, 1);
  auto rounded = [&](int by) { return std::max((members + by - 1) / by, 1); };
  if (constraint == GridConstraint::FixedColumnCount) return {count, rounded(count)};
  if (constraint == GridConstraint::FixedRowCount) return {rounded(count), count};
  auto fitting = [&](Axis axis) {
    float step = On(axis, cellSize) + On(axis, spacing);
    // A line of n cells has n - 1 gaps, so one spacing is added: room 320 with cells of 100 and
    // spacing 10 gives 330 / 110 = 3. The tiny extra absorbs rounding errors.
    float room = On(axis, object->Size()) - padding.Along(axis) + On(axis, spacing) + 0.001f;
    return step > 0 ? std::max(static_cast<int>(room / step), 1) : members;
  };
  return {fitting(Axis::Horizontal), fitting(Axis::Vertical)};
}

LayoutSize GridLayoutGroup::Measure(Axis axis) {
  int members = MemberCount();
  Cells cells = CountCells(members);
  int least = axis == Axis::Horizontal ? cells.columns : cells.rows, preferred = least;
  // A flexible grid can do with one column and prefers a nearly square shape, such as 3 columns
  // for 7 members. Its height follows from the columns that fit the width settled by the
  // horizontal pass.
  if (constraint == GridConstraint::Flexible) {
    if (axis == Axis::Horizontal) {
      least = 1;
      preferred = static_cast<int>(std::ceil(std::sqrt(static_cast<float>(members))));
    } else {
      least = preferred = (members + cells.columns - 1) / cells.columns;
    }
  }
  auto length = [&](int count) {
    float between = On(axis, spacing);
    return padding.Along(axis) + (On(axis, cellSize) + between) * static_cast<float>(count) -
           between;
  };
  return {length(least), length(preferred), -1};
}

void GridLayoutGroup::Arrange(Axis axis) {
  // Placing waits for the vertical pass, when both the width and the height of the group are
  // settled.
  if (axis == Axis::Horizontal) {  // sizes first: they may decide what is inside
    EachMember([&](SceneObject& child) {
      SetSizeOn(child, Axis::Horizontal, cellSize.x);
      SetSizeOn(child, Axis::Vertical, cellSize.y);
    });
    return;
  }
  int members = 0;
  uint64_t arrangement = HashOf(object->Size(), LayoutInputs());
  EachMember([&](SceneObject& child) {
    ++members;
    arrangement = HashOf(arrangement, child.InstanceId(), child.Pivot());
  });
  // An empty grid leaves here, before the divisions by line.
  if (members == 0 || !IsNew(axis, arrangement)) return;
  Cells cells = CountCells(members);
  bool rowsFirst = startAxis == Axis::Horizontal;
  int line = rowsFirst ? cells.columns : cells.rows, lines = (members + line - 1) / line;
  // Counts only the cells in use, so that two members in a grid with room for five columns are
  // aligned as a block of two.
  int columns = rowsFirst ? std::min(cells.columns, members) : std::min(cells.columns, lines);
  int rows = rowsFirst ? std::min(cells.rows, lines) : std::min(cells.rows, members);
  struct Block {
    int columns, rows;
    Vec2 from;
  };
  auto blockOf = [&](int columns, int rows) {
    auto start = [&](Axis on, int count) {
      return StartOffset(on, On(on, cellSize) * static_cast<float>(count) +
                                 On(on, spacing) * static_cast<float>(count - 1));
    };
    return Block{columns, rows, {start(Axis::Horizontal, columns), start(Axis::Vertical, rows)}};
  };
  // With 7 members in lines of 3, the last one gets a block of its own to align. If the last line
  // is full this is 0 and rest goes unused.
  int last = AlignsLastLine() ? members % line : 0;  // members that are placed by themselves
  Block full = blockOf(columns, rows),
        rest = rowsFirst ? blockOf(last, rows) : blockOf(columns, last);
  bool fromRight = startCorner == GridCorner::UpperRight || startCorner == GridCorner::LowerRight;
  bool fromBelow = startCorner >= GridCorner::LowerLeft;
  int i = 0;
  EachMember([&](SceneObject& child) {
    int column = rowsFirst ? i % line : i / line, row = rowsFirst ? i / line : i % line;
    const Block& block = i++ < members - last ? full : rest;
    // Counts from the far side of the block: of 3 columns, column 0 becomes 2.
    if (fromRight) column = block.columns - 1 - column;
    if (fromBelow) row = block.rows - 1 - row;
    Vec2 at = block.from +
              (cellSize + spacing) * Vec2{static_cast<float>(column), static_cast<float>(row)};
    PlaceChild(child, Axis::Horizontal, at.x, cellSize.x);
    PlaceChild(child, Axis::Vertical, at.y, cellSize.y);
  });
}

// --- fitters ------------------------------------------------------------------------------------

void ContentSizeFitter::Arrange(Axis axis) {
  FitMode mode = axis == Axis::Horizontal ? horizontalFit : verticalFit;
  if (mode == FitMode::Unconstrained) return;
  // Asks its own object, so a group or image beside the fitter decides the size.
  LayoutSize wanted = Ask(*object, axis);
  SetSizeOn(*object, axis, mode == FitMode::MinSize ? wanted.min : wanted.preferred);
}

}  // namespace engine
