#pragma once

#include "app/popups/popup_base.h"

namespace client {

class UITabGroup;

// A popup with a strip of tabs and one page for each.
class TabbedPopup : public PopupBase {
  COMPONENT(TabbedPopup, PopupBase)
 public:
  Ref<UITabGroup> _tabGroup;
  std::vector<Ref<SceneObject>> _contents;  // in the order of the tabs

  void SetTabIndex();  // selects the tab that the opener asked for
  void OnTabChanged(int tabIndex, int preTabIndex);

 protected:
  void OnCreated() override;
  void OnStarted() override { SetTabIndex(); }
  void AskForTab(int index);

 private:
  int _selectTabIndex = 0;
};

}  // namespace client
