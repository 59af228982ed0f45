/*
 * Switches between tabs in two independent ways. A click on a UITab reaches its UITabGroup, which
 * updates tabs and dividers and then tells its one listener. A TabButton instead hands itself to
 * its TabController, which selects it, deselects the others and lets the chosen button show and
 * fill its page. Buttons join their controller on creation, while a group collects its tabs in
 * Init.
 */
#include "app/ui/tabs.h"

#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "engine/ui/view_helpers.h"

namespace client {

FIELDS(UITab, _focusButton, _normalbutton)
METHODS(UITab, SetOn, SetInteractable, SetTabName, SetSprite_OnBtn)
FIELDS(UITabDivision)
FIELDS(UITabGroup, Interactable)
METHODS(UITabGroup, OnTabClicked, SetTabIndex, SetTabState, SetChangeSprite_OnBtn,
        SetChangeSprite_Divisions)

// --- one tab ------------------------------------------------------------------------------------

void UITab::OnStarted() {
  // The callback and Index are read at the click, so the listener may be set before or after this,
  // and replaced later.
  _normalbutton->onClick.Add(this, [this] {
    if (_clickEventCallback) _clickEventCallback(Index);
  });
}

void UITab::AddClickEventListener(int index, std::function<void(int)> callback) {
  Index = index;
  _clickEventCallback = std::move(callback);
}

void UITab::SetOn(bool on) {
  IsOn = on;
  SetShown(_focusButton, on);
  SetShown(_normalbutton, !on);
}

void UITab::SetInteractable(bool interactable) {
  _focusButton->interactable = _normalbutton->interactable = interactable;
}

void UITab::SetTabName(std::string_view text) {
  for (const Ref<Text>& label : object->GetComponentsInChildren<Text>(true)) label->text = text;
}

void UITab::SetSprite_OnBtn(Ref<Sprite> sprite) {
  if (auto* image = dynamic_cast<Image*>(_focusButton->targetGraphic.Get())) image->sprite = sprite;
}

// --- the strip ----------------------------------------------------------------------------------

void UITabGroup::Init() {
  _tabs = object->GetComponentsInChildren<UITab>();
  // SetTabState hides dividers, so the inactive ones must be found as well.
  _divisions = object->GetComponentsInChildren<UITabDivision>(true);
  // Indices follow the order found. Running Init again replaces each tab's callback instead of
  // adding a second one.
  for (size_t i = 0; i < _tabs.size(); ++i)
    _tabs[i]->AddClickEventListener(static_cast<int>(i), [self = Ref<UITabGroup>(this)](int index) {
      if (self) self->OnTabClicked(index);
    });
}

void UITabGroup::AddTabChangeEventListener(std::function<void(int, int)> callback) {
  _tabChangeEventCallaback = std::move(callback);
}

void UITabGroup::OnTabClicked(int index) {
  if (Interactable) SetTabIndex(index);
}

void UITabGroup::SetTabIndex(int index) {
  // The state changes first, so the listener already sees the new TabIndex.
  SetTabState(index);
  if (_tabChangeEventCallaback) _tabChangeEventCallaback(index, _preTabIndex);
}

void UITabGroup::SetTabState(int index) {
  // Selecting the same tab again makes both indices equal. An index that no tab has switches all
  // of them off.
  _preTabIndex = std::exchange(_tabIndex, index);
  for (size_t i = 0; i < _tabs.size(); ++i) _tabs[i]->SetOn(static_cast<int>(i) == index);

  // With one divider for each tab, the last one stands behind the last tab and is never shown.
  const int count = static_cast<int>(_divisions.size());
  for (int i = 0; i < count; ++i) {
    const bool last = i == count - 1;
    // With four tabs, four dividers and index 2, dividers 1 and 2 beside the tab are hidden, 3 is
    // hidden as the last, and 0 is shown.
    if (i == index - 1 || (last ? _divisions.size() == _tabs.size() : i == index))
      SetShown(_divisions[i], false);
    else if (!last)
      SetShown(_divisions[i], true);
  }
}

Ref<UITab> UITabGroup::GetTab(int index) const { return ItemAt(_tabs, index); }

void UITabGroup::SetChangeSprite_OnBtn(Ref<Sprite> sprite) {
  for (const Ref<UITab>& tab : _tabs) tab->SetSprite_OnBtn(sprite);
}
void UITabGroup::SetChangeSprite_Divisions(Ref<Sprite> sprite) {
  for (const Ref<UITabDivision>& division : _divisions)
    if (auto image = division->GetComponent<Image>()) image->sprite = sprite;
}

// --- pages --------------------------------------------------------------------------------------

namespace UI {

FIELDS(TabController, TabButtons)
FIELDS(TabController::TabPage)
FIELDS(TabController::EmptyTabPage)
FIELDS(TabButton, Normal, Activated, Page, TabCtrl)
METHODS(TabButton, OnClick, Deselect)

void TabController::Select(Ref<TabButton> sender, ItemData data) {
  const int index = GetIndex(sender);
  if (index < 0) return;
  for (int i = 0; i < Length(); ++i) {
    const Ref<TabButton> button = (*this)[i];
    if (i == index) {
      // Set before the button is selected, so the page's SetPage already finds the new selection
      // here.
      SelectedIndex = index;
      SelectedButton = button;
      button->Select(true, data);
    } else if (button) {
      button->Deselect();
    }
  }
}

// Unlike a click, this shows the new page while the old one is still the selected one.
void TabController::Select(int index, ItemData data, bool force) {
  if (index < 0 || index >= Length() || !(*this)[index]) return;
  // force passes only this test; TabButton::Select still ignores a button that is already
  // activated.
  if (!force && index == SelectedIndex) return;
  const Ref<TabButton> chosen = (*this)[index];
  chosen->Select(true, std::move(data));
  for (int i = 0; i < Length(); ++i)
    if (i != index && (*this)[i]) (*this)[i]->Deselect();
  SelectedIndex = index;
  SelectedButton = chosen;
}

int TabController::GetIndex(Ref<TabButton> sender) const {
  // The test of sender keeps an empty reference from matching an empty slot.
  for (int i = 0; sender && i < Length(); ++i)
    if ((*this)[i] == sender) return i;
  return -1;
}

void TabButton::OnCreated() {
  // Appended at the end, so a button's index follows the order of creation.
  if (TabCtrl) TabCtrl->Add(this);
}
void TabButton::OnStarted() {
  // A binding in content overrides the default click handler.
  if (Normal && Normal->onClick.bindings.empty()) Normal->onClick.Add(this, &TabButton::OnClick);
}
void TabButton::OnClick() { TabCtrl->Select(this); }

Ref<TabButton> TabButton::Select(bool active, ItemData data) {
  // Whether Activated is active is the only record of the state. A repeated selection therefore
  // does not fill the page again, and deselecting an inactive button leaves its page as it is.
  if (IsActivated() == active) return {};
  SetShown(Normal, !active);
  SetShown(Activated, active);
  SetShown(Page, active);
  if (!active) return {};
  if (Page) Page->SetPage(std::move(data));
  return this;
}

void TabButton::SetPage(Ref<TabController::TabPage> page) {
  // An empty page is ignored and the old one stays. A new one is shown and filled at the next
  // selection, not here.
  if (page) Page = page;
}

}  // namespace UI
}  // namespace client
