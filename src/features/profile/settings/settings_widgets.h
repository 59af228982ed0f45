/*
 * Declares the base of the settings pages and the two widgets they are built from: a switch, and a
 * row that wraps one with a name and an icon. Pages talk to the row, which passes state down to
 * its switch and gets clicks back through the listener.
 */
#pragma once

#include "app/texts/format.h"

namespace client {

// A page of the settings.
class ASettingsView : public Component {
  COMPONENT(ASettingsView, Component)
};

// An on/off switch. A click tells the listener; the look follows SetEnable.
class SettingsToggle : public Component {
  COMPONENT(SettingsToggle, Component)
 public:
  Ref<Image> _bg, _icon;
  Ref<Text> _text;
  Color _bgColorForOnState = Utils::Color::StrToColor("#180e34"),
        _bgColorForOffState = Utils::Color::StrToColor("#201446");
  Ref<Sprite> _iconForOnState, _iconForOffState;
  Color _fontColorForOnState = Utils::Color::StrToColor("#d4ccf6"),
        _fontColorForOffState = Utils::Color::StrToColor("#5d558d");

  // There is room for one listener: a second call replaces the first.
  void AddEventForValueChanged(std::function<void(bool)> listener) {
    _onValueChanged = std::move(listener);
  }
  void SetEnable(bool value);
  void SetInteractable(bool value);

 protected:
  void OnCreated() override;

 private:
  // Starts as on, so a click before the first SetEnable reports false.
  bool _isOn = true;
  std::function<void(bool)> _onValueChanged;
};

// A row with a name and a switch.
class SettingsListViewItem : public Component {
  COMPONENT(SettingsListViewItem, Component)
 public:
  Ref<Image> _bg, _icon;
  Ref<Text> _name;
  Ref<SettingsToggle> _toggle;
  Color _iconColorForOnState = Utils::Color::StrToColor("#d4ccf6"),
        _iconColorForOffState = Utils::Color::StrToColor("#8579b2");
  Color _fontColorForOnState = Utils::Color::StrToColor("#d4ccf6"),
        _fontColorForOffState = Utils::Color::StrToColor("#6a64a7");

  void AddEventForValueChanged(std::function<void(bool)> listener);
  // A call with one argument also unlocks the row, so a locked one must be given false each time
  // it is redrawn.
  void SetEnable(bool enable, bool interactable = true);
};

}  // namespace client
