/*
 * Keeps the pages of a popup in step with its tab strip: a requested index goes to the tab group,
 * whose change event shows the matching page and hides the others.
 */
#include "features/profile/tabbed_popup.h"

#include "app/ui/tabs.h"

namespace client {

FIELDS(TabbedPopup, _tabGroup, _contents)

void TabbedPopup::OnCreated() {
  _tabGroup->Init();  // it lies below this object, and so is created later
  _tabGroup->AddTabChangeEventListener(std::bind_front(&TabbedPopup::OnTabChanged, this));
}

void TabbedPopup::AskForTab(int index) {
  _selectTabIndex = index;
  SetTabIndex();
}

void TabbedPopup::SetTabIndex() {
  if (_tabGroup->TabIndex() != _selectTabIndex) _tabGroup->SetTabIndex(_selectTabIndex);
}

void TabbedPopup::OnTabChanged(int tabIndex, int) {
  // A tab without a page leaves the current page shown.
  if (tabIndex >= std::ssize(_contents)) return;
  for (int i = 0; const Ref<SceneObject>& page : _contents) page->SetActive(i++ == tabIndex);
}

}  // namespace client
