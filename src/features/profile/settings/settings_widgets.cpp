/*
 * Draws the on/off switch and the settings row around it, and carries a click from the button to
 * the page. The switch flips its value and tells its listener; the row's listener redraws row and
 * switch, then calls the page's.
 */
#include "features/profile/settings/settings_widgets.h"

#include "app/screen.h"

namespace client {

FIELDS(ASettingsView)
FIELDS(SettingsToggle, _bg, _icon, _text, _bgColorForOnState, _bgColorForOffState, _iconForOnState,
       _iconForOffState, _fontColorForOnState, _fontColorForOffState)
FIELDS(SettingsListViewItem, _bg, _icon, _name, _toggle, _iconColorForOnState,
       _iconColorForOffState, _fontColorForOnState, _fontColorForOffState)

void SettingsToggle::OnCreated() {
  if (Ref<Button> button = GetComponent<Button>())
    button->onClick.Add(this, [this] {
      // Only the value flips here. The look changes when the listener calls SetEnable, so a
      // listener that doesn't leaves the two out of step.
      _isOn = !_isOn;
      if (_onValueChanged) _onValueChanged(_isOn);
    });
}

void SettingsToggle::SetEnable(bool value) {
  _isOn = value;
  _bg->color = value ? _bgColorForOnState : _bgColorForOffState;
  _icon->sprite = value ? _iconForOnState : _iconForOffState;
  _text->color = value ? _fontColorForOnState : _fontColorForOffState;
  _text->text = value ? "ON" : "OFF";
}

void SettingsToggle::SetInteractable(bool value) { GetComponent<Button>()->interactable = value; }

void SettingsListViewItem::AddEventForValueChanged(std::function<void(bool)> listener) {
  _toggle->AddEventForValueChanged([this, listener = std::move(listener)](bool value) {
    // The redraw comes first, so a listener that sets the row differently has the last word.
    SetEnable(value);
    listener(value);
  });
}

void SettingsListViewItem::SetEnable(bool enable, bool interactable) {
  // A row that is on but locked is dimmed, while its switch still reads ON.
  bool isLit = enable && interactable;
  _bg->object->SetActive(isLit);
  _icon->color = isLit ? _iconColorForOnState : _iconColorForOffState;
  _name->color = isLit ? _fontColorForOnState : _fontColorForOffState;
  _toggle->SetEnable(enable);
  _toggle->SetInteractable(interactable);
}

}  // namespace client
