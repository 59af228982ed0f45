/*
 * Runs endless strips: the entries are laid out in a row, shown for displayTime and all slid by
 * one step, then the one that left goes to the back. A new start stops the old routine first, then
 * the slides it left running. Entry objects are kept and used again by later starts. One class
 * shows data and raises events, the other shows lines of text.
 */
#include "app/ui/auto_scroll.h"

#include "app/base/extensions.h"
#include "engine/animation/tween.h"
#include "engine/ui/text.h"

namespace client {

FIELDS(UIAutoScrollItem)
FIELDS(UIAutoScroll, direction, scrollTime, displayTime, viewport, itemPreset, onDisplayEvent,
       onScrollEvent)
METHODS(UIAutoScroll, StartScroll)
FIELDS(UITextAutoScroll, direction, scrollTime, displayTime, itemParent, itemPreset, datas,
       enableToPlay)
METHODS(UITextAutoScroll, StartScroll, RefreshUI)

namespace {

// The move of an entry of that size in one step. The next entry waits one step behind it.
Vec2 StepOf(ScrollDirection direction, Vec2 size) {
  // An entry 30 high that moves Up gets the step (0, 30), so the next one waits at -30.
  switch (direction) {
    case ScrollDirection::Left: return {-size.x, 0};
    case ScrollDirection::Right: return {size.x, 0};
    case ScrollDirection::Up: return {0, size.y};
    default: return {0, -size.y};
  }
}

void Slide(const Ref<SceneObject>& entry, ScrollDirection direction, float seconds) {
  Tween::AnchoredMove(entry, entry->AnchoredPosition() + StepOf(direction, entry->Size()), seconds)
      .SetSnapping();
}

// Also stops the slides that an earlier start left running.
template <class T>
void StopAndHide(const std::vector<Ref<T>>& entries) {
  for (const Ref<T>& entry : entries) {
    Tween::KillOf(entry->object);
    entry->object->SetActive(false);
  }
}

}  // namespace

// --- data ---------------------------------------------------------------------------------------

void UIAutoScroll::StartScroll() {
  StopAllRoutines();
  if (scrollData) StartRoutine(Scroll(scrollData));
}

Routine UIAutoScroll::Scroll(ItemList entries) {
  StopAndHide(itemList);
  for (size_t i = 0; i < entries->size(); ++i) {
    if (i == itemList.size())
      itemList.push_back(Instantiate(itemPreset, viewport)->GetComponent<UIAutoScrollItem>());
    itemList[i]->SetData((*entries)[i]);
    itemList[i]->object->SetActive(true);
  }
  // Objects left over from a longer list take no part.
  const std::vector<Ref<UIAutoScrollItem>> chain(
      itemList.begin(), itemList.begin() + static_cast<ptrdiff_t>(entries->size()));
  // Waits before the sizes are read, as the new data may still change them in this frame.
  co_await EndOfFrame();

  Vec2 next, end;
  for (const Ref<UIAutoScrollItem>& item : chain) {
    item->object->SetAsLastSibling();
    // With Up and three entries 30 high, they are placed at 0, -30 and -60, and end keeps the -60.
    item->object->SetAnchoredPosition(end = next);
    next -= StepOf(direction, item->object->Size());
  }
  for (size_t current = 0; !chain.empty() && !entries->empty();) {
    onDisplayEvent.Raise(chain[current]->data);
    // A single entry has raised its display event by now, and the routine ends without a slide.
    if (entries->size() == 1) break;
    co_await Seconds(displayTime);
    // Wraps round: after index 2 of three entries comes (2 + 1) % 3 = 0.
    const size_t following = (current + 1) % chain.size();
    onScrollEvent.Raise(chain[following]->data);
    for (const Ref<UIAutoScrollItem>& item : chain) Slide(item->object, direction, scrollTime);
    co_await Seconds(scrollTime);
    // After the first slide the three stand at 30, 0 and -30, so the one that left goes to -60,
    // behind the last.
    chain[current]->object->SetAnchoredPosition(end);
    current = following;
  }
}

// --- texts --------------------------------------------------------------------------------------

void UITextAutoScroll::OnEnabled() {
  if (enableToPlay) StartScroll();
}

void UITextAutoScroll::StartScroll() {
  StopAllRoutines();
  // Must come before Scroll, which needs an object for each text and the place of the last line.
  RefreshUI();
  StartRoutine(Scroll());
}

void UITextAutoScroll::RefreshUI() {
  StopAndHide(itemList);
  Vec2 next;
  for (size_t i = 0; i < datas.size(); ++i) {
    if (i == itemList.size()) itemList.push_back(Instantiate(itemPreset, itemParent));
    SceneObject& line = *itemList[i]->object;
    RectTransformExtensions::SetAnchor(line, AnchorPresets::TopLeft, next.x, next.y);
    line.SetAsLastSibling();
    next -= StepOf(direction, line.Size());
    itemList[i]->text = datas[i];
    line.SetActive(true);
    // After the loop this is the last line's place, where Scroll puts each line that has slid out.
    lastItemAnchoredPosition = line.AnchoredPosition();
  }
}

Routine UITextAutoScroll::Scroll() {
  const std::vector<Ref<Text>> chain(itemList.begin(),
                                     itemList.begin() + static_cast<ptrdiff_t>(datas.size()));
  for (size_t current = 0; !chain.empty() && !datas.empty();
       current = (current + 1) % chain.size()) {
    co_await Seconds(displayTime);
    for (const Ref<Text>& line : chain) Slide(line->object, direction, scrollTime);
    co_await Seconds(scrollTime);
    chain[current]->object->SetAnchoredPosition(lastItemAnchoredPosition);
  }
}

}  // namespace client
