#pragma once
#include "engine/ui/button.h"
#include "engine/ui/image.h"

namespace client::legacy {

// Makes a scroll view come to rest on whole pages: the children of its "Content".
class ScrollRectSnap : public Component, public BeginDragHandler, public EndDragHandler {
  COMPONENT(ScrollRectSnap, Component)
 public:
  // How far a neighbour has to come in to be turned to: within so many frames, or at all.
  float fastSwipeGap = 100, modernSwipeGap = 200;
  int fastSwipeCount = 30;
  float swipeLerpTime = 7.5f;
  int minPageNum = 0;      // the page that it moves to
  Ref<SceneObject> panel;  // none: its child "Content"

  int GetPageIndex() const { return currentPageNum; }
  const std::vector<Ref<Image>>& GetScrollArray() const { return scrollPage; }
  int PageCount() const { return static_cast<int>(scrollPage.size()); }

  void OnStartScreen();
  void OnNextScreen();
  void OnPrevScreen();
  void InitScrollPages();
  void InitContent();
  void ContentSetActiveInit() { ContentSetActive(0); }
  void ContentSetActive(int page);  // it and its neighbours, and no others
  void LerpToButton(int position);
  void OnBeginDrag(PointerEvent&) override;
  void OnEndDrag(PointerEvent&) override;

 protected:
  void OnCreated() override;
  void OnFrame() override;
  void OnDisabled() override;

 private:
  void MovePanel(float x);
  int PageToTurnTo() const;

  std::vector<Ref<Image>> scrollPage;
  bool dragging = false;
  int imageDistance = 0;
  int currentPageNum = 0;  // shown when the drag began
  int counter = 0;         // frames since then
};

// The buttons of the help pages.
class HelpManager : public Component {
  COMPONENT(HelpManager, Component)
 public:
  Ref<ScrollRectSnap> helpScroll;
  Ref<Button> nextButton, prevButton, exitButton;

  void SetHelpButton();
  void ButtonInteractable();
  void OnStartScreen() { helpScroll->OnStartScreen(); }
  void OnNextScreen() { helpScroll->OnNextScreen(); }
  void OnPrevScreen() { helpScroll->OnPrevScreen(); }

 protected:
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnFrame() override;
};

}  // namespace client::legacy
