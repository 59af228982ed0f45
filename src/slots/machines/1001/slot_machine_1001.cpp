/*
 * Turns reels that are full of the target symbol into stacked wilds after a spin and drives the
 * multiplier display that goes with them. SpinEndState makes the change before the base state
 * runs, and ResultEndState closes the display before the base goes on; both do so only if the
 * result carries a multiplier. The wilds are added as sticky symbols, which are removed at the
 * next spin start and whenever symbols are loaded.
 */
#include "slots/machines/1001/slot_machine_1001.h"

#include "engine/animation/skeleton.h"
#include "slots/machines/common/common.h"

namespace slots::s1001 {

FIELDS(SlotMachine1001, stackedWildSymbolID, stackedWildSymbolTargetID, onStackedWildHit,
       allWinsEffect, flagSkeletons, flagRegularTimeScale, flagFreeTimeScale)

// --- states

Routine SlotMachine1001::SpinStartState() {
  reelGroupHelper->RemoveAllStickySymbols();
  co_await Base::SpinStartState();
}

Routine SlotMachine1001::SpinEndState() {
  if (IsAllWinsMultiplay()) co_await TransformStackedWildSymbols();
  co_await Base::SpinEndState();
}

Routine SlotMachine1001::ResultEndState() {
  if (IsAllWinsMultiplay()) {
    EndAllWinsMyltiply();
    // The pause lies between the End trigger and the hiding, so that the animator has time to act
    // on it.
    co_await Seconds(0.5);
    HideAllWinsMultiply();
  }
  co_await Base::ResultEndState();
}

void SlotMachine1001::LoadSymbols() {
  Base::LoadSymbols();
  reelGroupHelper->RemoveAllStickySymbols();
}

// --- stacked wilds

namespace {
bool IsFullOf(const BaseReel& reel, std::string_view id) {
  for (const Ref<Symbol>& symbol : MainSymbols(reel))
    if (symbol->id != id) return false;
  return true;
}
}  // namespace

Routine SlotMachine1001::TransformStackedWildSymbols() {
  for (int column = 0; column < reelGroup->Column(); ++column) {
    Ref<BaseReel> reel = reelGroup->GetReel(column);
    // Full reels are taken one at a time, left to right, each with its own event and step of the
    // multiplier. Two of them hold the state for about 2.1 seconds, 0.75 + 0.3 for each.
    if (!IsFullOf(*reel, stackedWildSymbolTargetID)) continue;

    // One symbol that covers the reel is what each of its rows shows.
    Ref<Symbol> wild = reel->symbolPool->Get(stackedWildSymbolID);
    Vec3 place = reel->object->Position();
    for (int row = 0; row < reel->mainSymbolsLength; ++row)
      reel->AddStickyMainSymbol(row, wild, place.x, place.y);
    onStackedWildHit();
    reelGroupHelper->SetVisualSymbolsByID(stackedWildSymbolID, SymbolVisualType::Appear, 0, true,
                                          true);
    co_await Seconds(0.75);
    // The display has to be active before it gets its trigger. From the second full reel on it is
    // so already, and only the trigger matters.
    ShowAllWinsMultiply();
    NextAllWinsMultiply();
    co_await Seconds(0.3);
  }
}

void SlotMachine1001::ShowAllWinsMultiply() { allWinsEffect->object->SetActive(true); }
void SlotMachine1001::HideAllWinsMultiply() { allWinsEffect->object->SetActive(false); }
void SlotMachine1001::NextAllWinsMultiply() { allWinsEffect->SetTrigger("Next"); }
// A hidden display would keep the trigger, and the next one would close after its first step.
void SlotMachine1001::EndAllWinsMyltiply() {
  if (allWinsEffect->object->IsActive()) allWinsEffect->SetTrigger("End");
}

// --- flags

void SlotMachine1001::OnReelModeChanged(ReelMode mode) {
  // Other modes, such as RespinOnRegular, keep the speed that was set last.
  if (mode == ReelMode::Free) SetFlagTimeScale(flagFreeTimeScale);
  if (mode == ReelMode::Regular) SetFlagTimeScale(flagRegularTimeScale);
}

void SlotMachine1001::SetFlagTimeScale(float timeScale) {
  for (Ref<SkeletonAnimation>& flag : flagSkeletons) flag->timeScale = timeScale;
}

}  // namespace slots::s1001
