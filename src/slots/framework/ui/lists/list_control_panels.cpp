/*
 * Turns button clicks into moves of a list view or a scroll view, and switches the buttons to
 * match what is left to reach. A click goes to Run, which has StepTo work out an item index and
 * then moves the target there. The index is kept between clicks, so quick clicks add up while the
 * list still moves; a drag sets it to -1, and the next step starts from what is in view.
 * FindTarget has to succeed before Initialize, which subscribes to the target.
 */
#include "slots/framework/ui/lists/list_control_panels.h"

#include "engine/animation/tween.h"
#include "engine/text/format.h"
#include "engine/ui/button.h"
#include "engine/ui/layout.h"
#include "engine/ui/scroll_rect.h"
#include "slots/framework/ui/lists/base_list_view.h"

namespace slots {

FIELDS(BaseListViewControlPanel::ButtonInfo, button, behaviour, disableType, overrideMoveDuration,
       moveDuration)
FIELDS(BaseListViewControlPanel, defaultMoveDuration, autoPageCount, autoPageCountOffset, pageCount,
       buttonInfoList)
METHODS(BaseListViewControlPanel, GoToNext, GoToPrev, GoToFirst, GoToLast, UpdateButtons)
FIELDS(ListViewControlPanel, target)
FIELDS(ScrollViewControlPanel, target)

void BaseListViewControlPanel::OnCreated() {
  if (buttonInfoList.empty() || !FindTarget()) return;
  for (const ButtonInfo& info : buttonInfoList)
    if (info.button)
      info.button->onClick.Add(this, [this, info] {
        Run(info.behaviour, info.overrideMoveDuration ? info.moveDuration : defaultMoveDuration);
      });
  Initialize();
}

void BaseListViewControlPanel::StepTo(ButtonBehaviour behaviour, const Items& items, int last) {
  if (behaviour == ButtonBehaviour::First || behaviour == ButtonBehaviour::Last) {
    currentItemIndex_ = behaviour == ButtonBehaviour::First ? 0 : items.count - 1;
    return;
  }
  int direction = behaviour == ButtonBehaviour::Next ? 1 : -1;
  // With 4 items shown and an offset of 1, a page is 5 forwards and 3 backwards. A negative result
  // becomes 0, and the step then stays where it is.
  int page = std::max(autoPageCount ? items.shown + direction * autoPageCountOffset : pageCount, 0);
  LogDebug("ListViewControlPanel - currentPageCount : {0}", page);
  // Rounds down to the start of a page: with 7 as the first item shown and pages of 3 it gives 6,
  // so Next leads to 9 and Prev to 3. A page of 0 must not reach the division.
  if (currentItemIndex_ < 0) currentItemIndex_ = page == 0 ? 0 : items.firstShown / page * page;
  currentItemIndex_ = std::clamp(currentItemIndex_ + direction * page, 0, last);
}

void BaseListViewControlPanel::SetActiveButton(Ref<slots::Button> button,
                                               ButtonDisableType disableType, bool isOn) {
  if (!button || disableType == ButtonDisableType::None) return;
  // Hidden switches the object and keeps the button interactable, so that it works as soon as it
  // is shown again; Noninteractive keeps the object active and switches the interaction.
  bool hides = disableType == ButtonDisableType::Hidden;
  button->object->SetActive(isOn || !hides);
  button->interactable = isOn || hides;
}

void BaseListViewControlPanel::SetButtons(bool previous, bool next) {
  for (const ButtonInfo& info : buttonInfoList) {
    bool isBack =
        info.behaviour == ButtonBehaviour::Prev || info.behaviour == ButtonBehaviour::First;
    SetActiveButton(info.button, info.disableType, isBack ? previous : next);
  }
}

// --- a list view

bool ListViewControlPanel::FindTarget() {
  if (!target) target = object->GetComponentInParent<BaseListView>(true);
  return static_cast<bool>(target);
}
void ListViewControlPanel::Initialize() {
  target->onUpdate.Add(this, &ListViewControlPanel::OnListUpdate);
}
void ListViewControlPanel::OnListUpdate() {
  UpdateButtons();
  // Stays -1 while the list coasts after the drag, so the page is counted from the items in view
  // at the click.
  if (target->IsDragging()) currentItemIndex_ = -1;
}

void ListViewControlPanel::Run(ButtonBehaviour behaviour, float duration) {
  LogDebug("ListViewControlPanel - Run : {0} ({1})", behaviour, duration);
  // An item in view means a count of at least 1, which Last and the clamp in StepTo need.
  if (!target || !target->IsEnabled() || !target->enableDrag || target->GetActiveCount() == 0)
    return;
  int count = target->GetCount();
  // A step may lead past the last item: an endless list is at its first one then.
  StepTo(behaviour, {count, target->GetActiveCount(), target->GetFirstActiveItemIndex()}, count);
  target->GoTo(currentItemIndex_, duration);
  LogDebug("ListViewControlPanel - currentItemIndex : {0}", currentItemIndex_);
}

// Measures how far the item's outer edge lies past the view's edge. With the view's right edge at
// 200 and an item at 150 whose rectangle reaches 55 further, 5 is out, more than ACTIVE_OFFSET.
// The item must be active, since its rectangle is read.
bool ListViewControlPanel::IsBeyond(int item, bool atEnd) const {
  const SceneObject& object = *target->GetActiveItem(item);
  Rect view = target->Content()->GetRect(), rect = object.GetRect();
  Vec2 place = object.LocalPosition();
  float out = target->direction == BaseListView::Direction::Horizontal
                  ? (atEnd ? place.x + rect.Right() - view.Right() : view.x - place.x - rect.x)
                  : (atEnd ? view.y - place.y - rect.y : place.y + rect.Top() - view.Top());
  return out > ACTIVE_OFFSET;
}

void ListViewControlPanel::UpdateButtons() {
  int count = target ? target->GetCount() : 0, shown = target ? target->GetActiveCount() : 0;
  // Also covers a missing target, which the lines below would dereference.
  if (shown == 0 || shown == count) return SetButtons(false, false);
  if (target->bounce == BaseListView::Bounce::Infinity) return SetButtons(true, true);
  if (target->movement == BaseListView::Movement::Page)
    return SetButtons(target->TargetIndex() > 0, target->TargetIndex() < count - 1);
  // The index tests come first, so that IsBeyond is reached only when the end item is active.
  SetButtons(target->GetFirstActiveItemIndex() != 0 || IsBeyond(0, false),
             target->GetLastActiveItemIndex() != count - 1 || IsBeyond(count - 1, true));
}

// --- a scroll view

bool ScrollViewControlPanel::FindTarget() {
  if (!target) target = object->GetComponentInParent<ScrollRect>(true);
  return static_cast<bool>(target);
}
void ScrollViewControlPanel::Initialize() {
  target->onBeginDrag.Add(this, &ScrollViewControlPanel::OnDragged);
  target->onEndDrag.Add(this, &ScrollViewControlPanel::OnDragged);
}
void ScrollViewControlPanel::OnDragged() {
  LogDebug("ScrollViewControlPanel - currentItemIndex reset");
  currentItemIndex_ = -1;
  Tween::KillOf(target);
}

auto ScrollViewControlPanel::CountItems() const -> Items {
  Items items;
  if (!target || !target->content) return items;
  const SceneObject& view = target->viewport ? *target->viewport : *target->object;
  for (const SceneObject* child : target->content->Children()) {
    // The count of shown children rises only for a child in view, so firstShown keeps the index of
    // the first one, or 0 if there is none.
    if (view.GetRect().Contains(view.ToLocal(child->Position())) && items.shown++ == 0)
      items.firstShown = items.count;
    ++items.count;
  }
  return items;
}

void ScrollViewControlPanel::Run(ButtonBehaviour behaviour, float duration) {
  LogDebug("ScrollViewControlPanel - Run : {0} ({1})", behaviour, duration);
  Items items = CountItems();
  // A missing target or content gives a count of 0 as well, so this test must come before the
  // target is used.
  if (items.count == 0 || !target->IsEnabled()) return;
  StepTo(behaviour, items, items.count - 1);
  Move(currentItemIndex_, duration);
  LogDebug("ScrollViewControlPanel - currentItemIndex : {0}", currentItemIndex_);
}

// Brings the child to the left or upper edge of the view, as far as the content reaches.
void ScrollViewControlPanel::Move(int index, float duration) {
  const SceneObject& content = *target->content;
  const SceneObject& view = target->viewport ? *target->viewport : *target->object;
  const SceneObject& child = *content.Child(static_cast<size_t>(index));
  Vec2 hidden = content.Size() - view.Size(), place = child.LocalPosition();
  auto group = content.GetComponent<LinearLayoutGroup>();
  Padding padding = group ? group->padding : Padding();
  // The share of the hidden length to scroll by. With 600 hidden, a child 320 from the edge and a
  // padding of 20 give 0.5; a child 920 away gives 1.5, cut to 1. Content that fits the view gives
  // 0 instead of a division by zero.
  auto part = [](float from, int inner, float of) {
    return of > 0 ? Clamp01((from - static_cast<float>(inner)) / of) : 0;
  };
  float left = place.x + child.GetRect().x - content.GetRect().x;
  float top = content.GetRect().Top() - place.y - child.GetRect().Top();
  // A vertical position of 1 is the top, hence the reversal.
  Vec2 wanted = target->horizontal ? Vec2{part(left, padding.left, hidden.x), 1}
                                   : Vec2{0, 1 - part(top, padding.top, hidden.y)};
  Tween::KillOf(target);
  Tween::To(
      target, wanted, duration, [](ScrollRect& at) { return at.NormalizedPosition(); },
      [](ScrollRect& at, Vec2 position) {
        if (at.horizontal) at.SetHorizontalNormalizedPosition(position.x);
        if (at.vertical) at.SetVerticalNormalizedPosition(position.y);
      });
}

void ScrollViewControlPanel::UpdateButtons() {
  Items items = CountItems();
  if (items.shown == items.count) return SetButtons(false, false);
  Vec2 size = target->content->Size(), position = target->NormalizedPosition();
  // A content 1000 long gives 0.0005, so a position that stops just short of an end counts as
  // being there.
  float edge = 100 / (target->horizontal ? size.x : size.y) * ACTIVE_OFFSET_RATE;
  float passed = target->horizontal ? position.x : 1 - position.y;  // from the first child on
  SetButtons(passed > edge, passed < 1 - edge);
}

}  // namespace slots
