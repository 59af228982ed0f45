/*
 * Drives a panel of test buttons for the machine's dolphin jumps and looks up the timing of a
 * jump. A button builds a path and runs the machine's MoveDolphin as a routine of this component,
 * without a spin. Reset puts the used objects back and overwrites the wilds that jumps have left.
 */
#include "slots/machines/1009/dolphin_jump_settings.h"

#include "engine/ui/button.h"
#include "slots/machines/1009/slot_machine_1009.h"
#include "slots/machines/common/common.h"

namespace slots::s1009 {

FIELDS(DolphinJumpSetting, name, preDelay, postDelay, curve)
FIELDS(DolphinJumpSettings, values, testMode, slotMachine, resetButton, jumpButtons, jump5Buttons,
       skipWildToggle)

DolphinJumpSetting DolphinJumpSettings::GetValue(int index) const { return ItemAt(values, index); }

void DolphinJumpSettings::OnCreated() {
  resetButton->onClick.Add(this, &DolphinJumpSettings::Reset);
  for (int reels = 1; const Ref<Button>& button : jumpButtons)
    button->onClick.Add(this, [this, count = reels++] { JumpAtRandom(count); });
  for (int rows = 0; const Ref<Button>& button : jump5Buttons)
    button->onClick.Add(
        this, [this, row = rows++] { StartRoutine(slotMachine->MoveDolphin({{0, row}})); });

  testMode = false;
  for (size_t i = 0; i < object->ChildCount(); ++i) object->Child(i)->SetActive(testMode);
}

void DolphinJumpSettings::Reset() {
  slotMachine->ClearPool();
  ReelGroup& reels = *slotMachine->reelGroup;
  for (SymbolPosition cell : CellsFromBottom(reels))
    if (SymbolIn(reels, cell)->isWild)
      reels.GetReel(cell.reelIndex)
          ->ChangeMainSymbol(cell.mainIndex, std::to_string(RandomInt(1, 10)));
}

// Walks from the left in steps of reelsPerJump, the row held within the grid after each random
// shift. With five columns and steps of 2 the path is reels 0, 2 and 4, and MoveDolphin adds the
// jump off the edge.
void DolphinJumpSettings::JumpAtRandom(int reelsPerJump) {
  const ReelGroup& reels = *slotMachine->reelGroup;
  SlotMachine1009::Path path;
  int row = RandomInt(0, reels.Row());
  for (int reel = 0; reel < reels.Column(); reel += reelsPerJump) {
    path.push_back({reel, row});
    row = std::clamp(row + RandomInt(-1, 2), 0, reels.Row() - 1);
  }
  if (skipWildToggle->IsOn()) slotMachine->RemoveWildStops(path);
  StartRoutine(slotMachine->MoveDolphin(path));
}

}  // namespace slots::s1009
