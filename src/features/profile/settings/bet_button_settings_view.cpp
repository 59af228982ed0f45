/*
 * Lets the player reorder a card game's bet buttons by tapping two of them. The view hands its two
 * handlers to the slots, and a slot picks one by its state when clicked: the first tap selects a
 * button, the second swaps it with the tapped one. The dropdown names the game, and so the list in
 * the settings data that is changed in place. A change of game, a cancellation or a finished swap
 * clears the selection and redraws the slots from that list.
 */
#include "features/profile/settings/bet_button_settings_view.h"

#include "app/data/settings_datas.h"
#include "app/device/build.h"
#include "app/popups/dialogs.h"
#include "app/screen.h"
#include "engine/ui/dropdown.h"
#include "protocol/Kavrin/BETBUTTON_INDEX.h"

namespace client {

using namespace Kavrin;

FIELDS(SettingsBetButton, _button, _txtButtonName, _goFocus, _goDim)
FIELDS(BetButtonSettingsView, _dropdown, _goSelected, _txtSelected, _txtInfo, _buttons, _btnCancel,
       _goHotKeyContainer, _goHotKeyDescription)

void SettingsBetButton::OnStarted() {
  _button->onClick.Add(this, [this] {
    if (_state == State::Normal)
      OnClickedForNormalState(*this);
    else if (_state == State::Edit)
      OnClickedForEditState(*this);
  });
}

void SettingsBetButton::SetButtonName(std::string buttonName) {
  _txtButtonName->text = std::move(buttonName);
}

void SettingsBetButton::SetState(State state) {
  _state = state;
  // A value outside the enum is still stored, but the look stays as it was and clicks then do
  // nothing.
  if (state < State::Normal || state > State::Disable) return;
  _button->interactable = state != State::Disable;
  _goFocus->SetActive(state == State::Edit);
  _goDim->SetActive(state == State::Disable);
}

void BetButtonSettingsView::OnCreated() {
  _dropdown->ClearOptions();
  for (const char* key :
       {"SETTINGS_UI_BET_BUTTON_DROPDOWN_BADUKI", "SETTINGS_UI_BET_BUTTON_DROPDOWN_SPOKER",
        "SETTINGS_UI_BET_BUTTON_DROPDOWN_NPOKER", "SETTINGS_UI_BET_BUTTON_DROPDOWN_HOLDEM"})
    _dropdown->AddOptions({LocalizeWapper::GetString(key)});
  for (const Ref<SettingsBetButton>& slot : _buttons) {
    slot->OnClickedForNormalState = std::bind_front(&BetButtonSettingsView::SetEditState, this);
    slot->OnClickedForEditState = std::bind_front(&BetButtonSettingsView::SwapWithSelected, this);
  }
  _btnCancel->onClick.Add(this, [this] {
    SetNoneState();
    Dialogs::Toast(LocalizeWapper::GetString("SETTINGS_UI_BET_BUTTON_EDIT_CANCEL"));
  });
}

void BetButtonSettingsView::OnEnabled() {
  // The reset to the first game comes before the listener is added, so it doesn't reach it; the
  // direct call below draws the slots instead.
  _dropdown->SetValue(0);
  _dropdown->onValueChanged.AddUntilDisabled(this, [this](int) { SetNoneState(); });
  SetNoneState();
}

BetButtonSettingsView::OptionType BetButtonSettingsView::Game() const {
  return OptionType(_dropdown->Value());
}

std::vector<BETBUTTON_INDEX>& BetButtonSettingsView::GetBetTypes(OptionType optionType) {
  // The entries must stand in the order of OptionType, whose value is the index: Holdem is 3 and
  // takes the fourth.
  constexpr std::array kOrders{
      &SettingsDatas::BetButtonOrderBaduki, &SettingsDatas::BetButtonOrderSPoker,
      &SettingsDatas::BetButtonOrderNPoker, &SettingsDatas::BetButtonOrderHoldem};
  auto game = static_cast<size_t>(optionType);
  // A negative value becomes a huge size_t and fails this check too. The spare list is emptied
  // each time, so nothing written to it earlier comes back.
  return game < kOrders.size() ? Managers::Data().Settings().*kOrders[game] : noOrder_ = {};
}

// The name depends on the dropdown's game too: BETBUTTON_BASIC has another text in Holdem. A
// button without a case, such as BETBUTTON_MAX, gets an empty name.
std::string BetButtonSettingsView::GetButtonName(BETBUTTON_INDEX betType) const {
  using enum BETBUTTON_INDEX;
  using LocalizeWapper::GetString;
  bool isHoldem = Game() == OptionType::Holdem;
  switch (betType) {
    case BETBUTTON_CHECK: return GetString("SETTINGS_UI_BET_BUTTON_CHECK");
    case BETBUTTON_BASIC:
      return GetString(isHoldem ? "SETTINGS_UI_BET_BUTTON_QUARTER" : "SETTINGS_UI_BET_BUTTON_BING");
    case BETBUTTON_HALF: return GetString("SETTINGS_UI_BET_BUTTON_HALF");
    case BETBUTTON_FULL: return GetString("SETTINGS_UI_BET_BUTTON_FULL");
    case BETBUTTON_CALL: return GetString("SETTINGS_UI_BET_BUTTON_CALL");
    case BETBUTTON_DIE:
      return GetString(isHoldem ? "SETTINGS_UI_BET_BUTTON_FOLD" : "SETTINGS_UI_BET_BUTTON_DIE");
    default: return {};
  }
}

void BetButtonSettingsView::SetNoneState() {
  _selectedButton = nullptr;
  _goSelected->SetActive(false);
  _txtInfo->text = LocalizeWapper::GetString("SETTINGS_UI_BET_BUTTON_SELECT_BUTTON");
  _btnCancel->object->SetActive(false);

  const auto& order = GetBetTypes(Game());
  for (size_t i = 0; i < _buttons.size(); ++i) {
    SettingsBetButton& slot = *_buttons[i];
    // With six slots and a list of five, the slot at index 5 is hidden until a longer list is
    // drawn.
    slot.object->SetActive(i < order.size());
    if (i >= order.size()) continue;
    slot.BetType = order[i];
    slot.SetButtonName(GetButtonName(order[i]));
    slot.SetState(SettingsBetButton::State::Normal);
  }
  bool hasHotKeys = Game() != OptionType::Holdem &&
                    (Utils::Platform::IsLudraEditorPlayer || Utils::Platform::IsStandalonePlatform);
  _goHotKeyContainer->SetActive(hasHotKeys);
  _goHotKeyDescription->SetActive(hasHotKeys);
}

void BetButtonSettingsView::SetEditState(SettingsBetButton& selectedButton) {
  _selectedButton = &selectedButton;
  _goSelected->SetActive(true);
  _txtSelected->text = GetButtonName(selectedButton.BetType);
  _txtInfo->text = LocalizeWapper::GetString("SETTINGS_UI_BET_BUTTON_CHANGE_BUTTON");
  _btnCancel->object->SetActive(true);
  // The selected slot can't be clicked, so a button is never swapped with itself.
  for (const Ref<SettingsBetButton>& slot : _buttons)
    slot->SetState(slot == _selectedButton ? SettingsBetButton::State::Disable
                                           : SettingsBetButton::State::Edit);
}

void BetButtonSettingsView::SwapWithSelected(SettingsBetButton& other) {
  auto& order = GetBetTypes(Game());
  auto first = std::ranges::find(order, _selectedButton->BetType),
       second = std::ranges::find(order, other.BetType);
  // With CHECK, BASIC, HALF and CHECK selected, a tap on HALF gives HALF, BASIC, CHECK. If either
  // button is not in the list, the order stays.
  if (first != order.end() && second != order.end()) std::iter_swap(first, second);
  // Must come last: it clears the selection that the search above reads.
  SetNoneState();
}

}  // namespace client
