/*
 * Turns the help pages by drag or by button and lets them come to rest on a whole page. Drags and
 * buttons only choose minPageNum; ScrollRectSnap::OnFrame then glides the panel there and switches
 * on the pages around it. HelpManager connects the buttons, disables them at either end, and
 * blocks touches outside the game while the help is open.
 */
#include "slots/legacy/components/display/help.h"

#include "engine/ui/input.h"
#include "engine/ui/scroll_rect.h"
#include "slots/legacy/host/out_game.h"
#include "slots/legacy/hub/common.h"

namespace client::legacy {

FIELDS(ScrollRectSnap, fastSwipeGap, modernSwipeGap, fastSwipeCount, swipeLerpTime, panel)
METHODS(ScrollRectSnap, OnStartScreen, OnNextScreen, OnPrevScreen)
FIELDS(HelpManager)
METHODS(HelpManager, OnStartScreen, OnNextScreen, OnPrevScreen)

void ScrollRectSnap::OnCreated() {
  InitScrollPages();
  InitContent();
  // With fewer than two pages there is no spacing to measure, and OnFrame leaves the panel alone.
  if (PageCount() < 2)
    zqDebug::LogError("A length of less than 2 scrollObject");
  else
    imageDistance = static_cast<int>(std::abs(scrollPage[1]->object->AnchoredPosition().x -
                                              scrollPage[0]->object->AnchoredPosition().x));
  ContentSetActiveInit();
}

void ScrollRectSnap::InitScrollPages() {
  if (!panel) panel = object->Find("Content");
  scrollPage.clear();
  for (SceneObject* page : panel->Children()) scrollPage.push_back(page->GetComponent<Image>());
}

void ScrollRectSnap::InitContent() {
  if (Ref<ScrollRect> view = GetComponent<ScrollRect>(); view && !view->content)
    view->content = World::Current().Find("Help_Canvas/Active/Controller/HelpPages/Content");
}

void ScrollRectSnap::ContentSetActive(int page) {
  // For page 3 this leaves pages 2, 3 and 4 active.
  for (int i = 0; i < PageCount(); ++i) scrollPage[i]->object->SetActive(std::abs(i - page) <= 1);
}

void ScrollRectSnap::MovePanel(float x) {
  panel->SetAnchoredPosition({x, panel->AnchoredPosition().y});
}

void ScrollRectSnap::LerpToButton(int position) {
  // Covers a share of the remaining way in each frame: at 7.5 and a frame of 0.02 seconds, 15
  // percent. The clamp keeps a long frame from overshooting.
  MovePanel(Lerp(panel->AnchoredPosition().x, static_cast<float>(position),
                 Clamp01(Clock::Delta() * swipeLerpTime)));
}

void ScrollRectSnap::OnFrame() {
  if (PageCount() < 2) return;
  // Page p rests at -p * imageDistance, so five pages 800 apart keep the panel between -3200 and
  // 0.
  MovePanel(std::clamp(panel->AnchoredPosition().x,
                       static_cast<float>(-imageDistance * (PageCount() - 1)), 0.f));
  if (dragging) {
    ++counter;
    minPageNum = PageToTurnTo();
  } else {
    LerpToButton(-minPageNum * imageDistance);
    // Follows the target only outside a drag, so during one PageToTurnTo can still compare with
    // the page on which it began.
    currentPageNum = minPageNum;
    ContentSetActive(minPageNum);
  }
}

// The nearest page; but its neighbour already when that has come in far enough.
int ScrollRectSnap::PageToTurnTo() const {
  const float step = static_cast<float>(imageDistance);
  auto distance = [&](int page) {
    return std::abs(panel->AnchoredPosition().x + step * static_cast<float>(page));
  };
  std::vector<int> pages(scrollPage.size());
  // The pages are listed from last to first, and the stable sort keeps that order on a tie:
  // halfway between two pages the later one wins.
  std::iota(pages.rbegin(), pages.rend(), 0);
  std::ranges::stable_sort(pages, {}, distance);
  // With pages 800 apart and the panel dragged from 0 to -150, page 1 has come in by 150. That is
  // over 100, so it turns, but only within the first 30 frames; at -250 it is over 200 and turns
  // however long the drag lasts.
  float cameIn = step - distance(pages[1]);
  bool turns = cameIn > fastSwipeGap && (cameIn > modernSwipeGap || counter < fastSwipeCount);
  // The gaps matter only while the starting page is still the nearest; otherwise the nearest page
  // is taken as it is.
  return pages[0] == currentPageNum && turns ? pages[1] : pages[0];
}

void ScrollRectSnap::OnBeginDrag(PointerEvent&) {
  dragging = true;
  counter = 0;
}

void ScrollRectSnap::OnEndDrag(PointerEvent&) { dragging = false; }

void ScrollRectSnap::OnDisabled() {
  // A drag must not outlive the view, and no more frames will finish a glide, so the panel jumps
  // to its target.
  dragging = false;
  if (panel) MovePanel(static_cast<float>(-minPageNum * imageDistance));
}

void ScrollRectSnap::OnStartScreen() {
  // Both page numbers and the panel are reset together, so the first page appears at once instead
  // of gliding in.
  minPageNum = currentPageNum = 0;
  panel->SetAnchoredPosition({});
}

void ScrollRectSnap::OnNextScreen() {
  // Sets the target only; OnFrame moves the panel.
  if (minPageNum + 1 < PageCount()) ++minPageNum;
}

void ScrollRectSnap::OnPrevScreen() {
  if (minPageNum > 0) --minPageNum;
}

void HelpManager::OnCreated() {
  helpScroll = FindInScene<ScrollRectSnap>();
  SetHelpButton();
}

void HelpManager::SetHelpButton() {
  auto find = [&](std::string_view path) {
    Ref<SceneObject> holder = object->Find(path);
    return holder ? holder->GetComponent<Button>() : nullptr;
  };
  nextButton = find("Controller/HelpPages/Button_Next");
  prevButton = find("Controller/HelpPages/Button_Pre");
  exitButton = find("Controller/HelpPages/Button_Return");
  // If one button is missing, none of them is connected.
  if (!nextButton || !prevButton || !exitButton)
    return zqDebug::LogError("HelpManager error. cannot find gameObject.");
  nextButton->onClick.Add(this, &HelpManager::OnNextScreen);
  prevButton->onClick.Add(this, &HelpManager::OnPrevScreen);
  exitButton->onClick.Add(this, &HelpManager::OnStartScreen);
}

void HelpManager::ButtonInteractable() {
  if (!helpScroll || !prevButton || !nextButton) return;
  // Previous is off on page 0, next on the last one; with five pages that is page 4.
  prevButton->interactable = helpScroll->minPageNum != 0;
  nextButton->interactable = helpScroll->minPageNum + 1 != helpScroll->PageCount();
}

void HelpManager::OnEnabled() {
  ButtonInteractable();
  OutGameInterface::Instance().OnOutGameTouchEnable(false);
}

void HelpManager::OnDisabled() {
  ButtonInteractable();
  // Lifts the block that OnEnabled set, provided the interface exists.
  if (OutGameInterface::IsCreate()) OutGameInterface::Instance().OnOutGameTouchEnable(true);
}

void HelpManager::OnFrame() {
  ButtonInteractable();
  if (!Input::Current().WentDown(Key::Escape)) return;
  // Rewound before the object is switched off, so the help opens on its first page next time.
  OnStartScreen();
  object->SetActive(false);
}

}  // namespace client::legacy
