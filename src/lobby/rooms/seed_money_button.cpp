/*
 * Shows an amount of seed money on a button with three looks, one per state, and reports a click
 * to the callback given in InitData unless it is disabled.
 */
#include "lobby/rooms/seed_money_button.h"

#include "app/screen.h"

namespace client {

FIELDS(SeedMoneyButton, Selectable, Selected, Disabled, SelectableSeedMoney, SelectedSeedMoney,
       DisabledSeedMoney, SeedButton)

void SeedMoneyButton::InitData(int64_t seed, SeedButtonStates state,
                               std::function<void(SeedMoneyButton&)> callback) {
  SeedButton->onClick.Add(this, &SeedMoneyButton::OnClick);
  SeedMoney = seed;
  _eventCallaback = std::move(callback);
  SetSeedMoney(seed);
  SetButtonState(state);
}

void SeedMoneyButton::SetSeedMoney(int64_t seed) {
  std::string text = Utils::Money::GetMoneyMarkLong(seed);
  // All three looks get the same text, so a change of state only has to switch which one is shown.
  for (const Ref<Text>& label : {SelectableSeedMoney, SelectedSeedMoney, DisabledSeedMoney})
    WriteText(label, text);
}

void SeedMoneyButton::SetButtonState(SeedButtonStates state) {
  // Disabled is final: once in that state, later calls change nothing, including the one made by a
  // repeated InitData.
  if (ButtonStates == SeedButtonStates::Disabled) return;
  ButtonStates = state;
  SetShown(Selectable, state == SeedButtonStates::Selectable);
  SetShown(Selected, state == SeedButtonStates::Selected);
  SetShown(Disabled, state == SeedButtonStates::Disabled);
}

void SeedMoneyButton::OnClick() {
  // The callback receives the button itself, so one function can serve several buttons and read
  // SeedMoney from the one pressed.
  if (ButtonStates != SeedButtonStates::Disabled && _eventCallaback) _eventCallaback(*this);
}

}  // namespace client
