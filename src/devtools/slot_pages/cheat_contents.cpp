/*
 * Offers one row for each named key of the machine's preset and writes the id of the chosen one to
 * the shared CheatInfo. The rows are built at the first opening, whether by a click or by a
 * shortcut. Apply stores the selection, and a machine state that ends the cheat sets it back to
 * -1. Shift with a digit selects and applies a row while the page is closed, and a short notice
 * then names it.
 */
#include "devtools/slot_pages/cheat_contents.h"

#include "app/screen.h"
#include "devtools/cheat_info.h"
#include "devtools/panel/keys.h"
#include "engine/ui/toggle.h"
#include "slots/framework/foundation/assets/slot_game_asset.h"
#include "slots/framework/machine/slot_machine.h"

namespace slots::devtools {

FIELDS(CheatContentsItem, nameText, toggle)
FIELDS(CheatContents, itemReference, cheatRoot, miniView, miniVewCheatNameText)
METHODS(CheatContents, OnApplyButtonClickHandler)

void CheatContentsItem::SetName(std::string name) { nameText->text = std::move(name); }
const std::string& CheatContentsItem::GetCheatKey() const { return nameText->text; }

void CheatContents::Initialize() {
  SetupCheatkeyPreset();
  SlotMachine()->OnStateChange.Add(this, &CheatContents::OnStateChangeHandler);
  HideMinView();
  ResetCheatInfo();
}

void CheatContents::SetupCheatkeyPreset() {
  Ref<SlotPreset> preset = SlotGameAsset::Current().slotPreset;
  // Without a preset there are no rows, so the page closes itself while it is still opening.
  if (!preset) return SetActive(false);
  for (const SlotPresetCheatkey& key : preset->cheatkeyList) {
    // Skipped keys take no number: of the names "A", "" and "B", the last gets index 1 and
    // shortcut 2.
    if (key.name.empty()) continue;
    Ref<CheatContentsItem> row = Instantiate(itemReference, cheatRoot);
    row->ID = key.id;
    row->SetName(key.name);
    row->toggle->onValueChanged.Add(this,
                                    [this, index = static_cast<int>(cheatItems_.size())](bool on) {
                                      // Only switching on counts. The rows that SelectItem
                                      // switches off must not start another selection.
                                      if (on) SelectItem(index);
                                    });
    cheatItems_.push_back(row);
  }
}

void CheatContents::SetActive(bool isOn) {
  Base::SetActive(isOn);
  // The notice lies outside the page's view, so closing the page has to hide it separately.
  if (!isOn) HideMinView();
}

void CheatContents::SelectItem(int index) {
  for (int i = 0; const auto& row : cheatItems_) row->toggle->SetIsOn(i++ == index);
}

int CheatContents::GetSelectedCheatkeyID() const {
  for (const auto& row : cheatItems_)
    if (row->toggle->IsOn()) return row->ID;
  // This is also the value that ResetCheatInfo writes, so applying without a selection clears the
  // key.
  return -1;
}

void CheatContents::Apply() { client::CheatInfo::Current().cheatkey = GetSelectedCheatkeyID(); }
void CheatContents::ResetCheatInfo() { client::CheatInfo::Current().cheatkey = -1; }

void CheatContents::OnApplyButtonClickHandler() {
  Apply();
  viewer->CloseAllContents();
}

void CheatContents::OnStateChangeHandler(const std::string& state) {
  if (EndsCheat(state)) ResetCheatInfo();
}

void CheatContents::OnFrame() {
  if (IsOn || ignoreShortcut() || !AnyShiftKey()) return;
  // The digit 0 stands for row 10, since 10 % 10 is 0.
  for (int number = 1; number <= 10; ++number)
    if (DigitWentDown(number % 10)) return Shortcut(number);
}

void CheatContents::Shortcut(int number) {
  if (!IsInitialize) {  // the first opening builds the rows
    SetActive(true);
    SetActive(false);
  }
  int index = number - 1;
  // Shift with 3 gives index 2. With only two rows it stops here and leaves the selection and the
  // stored key unchanged.
  if (index < 0 || index >= std::ssize(cheatItems_)) return;
  SelectItem(index);
  // This closes all pages, which also hides the notice, so the new notice must start after it.
  OnApplyButtonClickHandler();
  notice_.Stop();
  notice_ = StartRoutine(ShowMinView(cheatItems_[index]->GetCheatKey(), index));
}

Routine CheatContents::ShowMinView(std::string name, int index) {
  miniVewCheatNameText->text = Format("{0} ({1})", name, index);
  co_await FlashNotice(miniView);
}

void CheatContents::HideMinView() {
  notice_.Stop();
  miniView->object->SetActive(false);
}

}  // namespace slots::devtools
