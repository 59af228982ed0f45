#pragma once
// Strips of tabs: UITabGroup tells its owner which tab was chosen; UI::TabController shows a page
// for each of its buttons.

#include "app/ui/item_data.h"

namespace client {

class UITabGroup;

// Shows one of its buttons: the focused one while it is selected.
class UITab : public Component {
  COMPONENT(UITab, Component)
 public:
  Ref<Button> _focusButton, _normalbutton;
  bool IsOn = false;
  int Index = 0;
  std::function<void(int)> _clickEventCallback;

  void AddClickEventListener(int index, std::function<void(int)> callback);
  void SetOn(bool on);
  void SetInteractable(bool interactable);
  void SetTabName(std::string_view text);
  void SetSprite_OnBtn(Ref<Sprite> sprite);
  void SetTabGroup(Ref<UITabGroup>) {}

 protected:
  void OnStarted() override;
};

// Marks a line between two tabs. Those beside the selected tab are hidden.
class UITabDivision : public Component {
  COMPONENT(UITabDivision, Component)
};

class UITabGroup : public Component {
  COMPONENT(UITabGroup, Component)
 public:
  bool Interactable = true;  // for the player's clicks
  // The one listener: the new and the previous index. Also told when the selected tab is chosen
  // again.
  std::function<void(int, int)> _tabChangeEventCallaback;

  int TabIndex() const { return _tabIndex; }  // -1 until one is selected
  int PreTabIndex() const { return _preTabIndex; }

  void Init();  // finds its tabs; also after they have changed
  void AddTabChangeEventListener(std::function<void(int, int)> callback);
  void OnTabClicked(int index);
  void SetTabIndex(int index);
  void SetTabState(int index);  // without telling the listener
  Ref<UITab> GetTab(int index) const;
  void SetChangeSprite_OnBtn(Ref<Sprite> sprite);
  void SetChangeSprite_Divisions(Ref<Sprite> sprite);

 protected:
  void OnCreated() override { Init(); }

 private:
  std::vector<Ref<UITab>> _tabs;
  std::vector<Ref<UITabDivision>> _divisions;
  int _tabIndex = -1, _preTabIndex = -1;
};

namespace UI {

class TabButton;

class TabController : public Component {
  COMPONENT(TabController, Component)
 public:
  class TabPage : public Component {
    COMPONENT(TabPage, Component)
   public:
    virtual void SetPage(ItemData data) = 0;  // its button was selected
  };
  class EmptyTabPage : public TabPage {
    COMPONENT(EmptyTabPage, TabPage)
   public:
    void SetPage(ItemData) override {}
  };

  std::vector<Ref<TabButton>> TabButtons;
  int SelectedIndex = -1;
  Ref<TabButton> SelectedButton;

  auto begin() const { return TabButtons.begin(); }
  auto end() const { return TabButtons.end(); }
  int Length() const { return static_cast<int>(TabButtons.size()); }
  Ref<TabButton> operator[](int index) const { return TabButtons.at(index); }

  void Add(Ref<TabButton> button) { TabButtons.push_back(button); }
  void Select(Ref<TabButton> sender, ItemData data = {});
  void Select(int index, ItemData data = {}, bool force = false);
  int GetIndex(Ref<TabButton> sender) const;  // -1: not one of its buttons
};

class TabButton : public Component {
  COMPONENT(TabButton, Component)
 public:
  Ref<Button> Normal;
  Ref<SceneObject> Activated;  // shown in its place while the button is selected
  Ref<TabController::TabPage> Page;
  Ref<TabController> TabCtrl;

  bool IsActivated() const { return Activated && Activated->IsActive(); }
  void OnClick();
  // This button if it has become the selected one, else none.
  Ref<TabButton> Select(bool active, ItemData data = {});
  Ref<TabButton> Deselect() { return Select(false); }
  void SetPage(Ref<TabController::TabPage> page);
  Ref<TabController::TabPage> GetPage() const { return Page; }

 protected:
  void OnCreated() override;
  void OnStarted() override;
};

}  // namespace UI
}  // namespace client
