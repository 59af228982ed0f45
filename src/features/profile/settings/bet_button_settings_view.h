#pragma once

#include "features/profile/settings/settings_widgets.h"
#include "protocol/Kavrin/BETBUTTON_INDEX.h"

namespace client {

// One place in the row of bet buttons.
class SettingsBetButton : public Component {
  COMPONENT(SettingsBetButton, Component)
 public:
  enum class State : int { Normal, Edit, Disable };

  Ref<Button> _button;
  Ref<Text> _txtButtonName;
  Ref<SceneObject> _goFocus, _goDim;
  Kavrin::BETBUTTON_INDEX BetType{};
  std::function<void(SettingsBetButton&)> OnClickedForNormalState, OnClickedForEditState;

  void SetButtonName(std::string buttonName);
  void SetState(State state);

 protected:
  void OnStarted() override;

 private:
  State _state = State::Normal;
};

// The order of a card game's bet buttons: two that are tapped one after the other change places.
class BetButtonSettingsView : public ASettingsView {
  COMPONENT(BetButtonSettingsView, ASettingsView)
 public:
  enum class OptionType : int { Baduki, SPoker, NPoker, Holdem };

  Ref<Dropdown> _dropdown;
  Ref<SceneObject> _goSelected;
  Ref<Text> _txtSelected, _txtInfo;
  std::vector<Ref<SettingsBetButton>> _buttons;
  Ref<Button> _btnCancel;
  Ref<SceneObject> _goHotKeyContainer, _goHotKeyDescription;

  // The game's own list, not a copy; an empty one for an unknown game.
  std::vector<Kavrin::BETBUTTON_INDEX>& GetBetTypes(OptionType optionType);
  std::string GetButtonName(Kavrin::BETBUTTON_INDEX betType) const;
  void SetNoneState();
  void SetEditState(SettingsBetButton& selectedButton);

 protected:
  void OnCreated() override;
  void OnEnabled() override;

 private:
  OptionType Game() const;
  void SwapWithSelected(SettingsBetButton& other);

  Ref<SettingsBetButton> _selectedButton;
  std::vector<Kavrin::BETBUTTON_INDEX> noOrder_;
};

}  // namespace client
