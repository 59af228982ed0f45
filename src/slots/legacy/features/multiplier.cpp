/*
 * Shows multipliers on cells in two ways. The overlay event keeps one hidden animator per cell,
 * activates it on saving, plays it on showing and fades it on hiding. The heroes' events keep a
 * plain list instead and throw at each cell, and the warrior's reacts when the clip reports a
 * landing. In both, the saved cells have to outlive the show, since the later steps look them up.
 */
#include "slots/legacy/features/multiplier.h"

#include "engine/content/word_table.h"
#include "engine/ui/description.h"
#include "slots/legacy/design/shuffle.h"
#include "slots/legacy/host/animator_director.h"
#include "slots/legacy/hub/hub.h"
#include "slots/legacy/reels/reel_manager.h"

namespace client::legacy {

FIELDS(SlotMachineMultiplierEvent)
FIELDS(SlotMachineHeroesMultiplierEvent)
FIELDS(SlotMachineHeroesWarriorWildEvent)

namespace {
constexpr int kLeastMultiplier = 2;
}

// --- overlays -----------------------------------------------------------------------------------

void SlotMachineMultiplier::OnEnd() {
  // Zeroed first, because OnPlay passes Count on to the animator, and 0 is what makes it idle.
  Count = 0;
  OnPlay();
}

void SlotMachineMultiplierEvent::OnCreated() {
  Ref<SceneObject> delays = object->Find("Delay");
  if (!delays) return;
  // The child's position serves as two times in seconds; without the child, the defaults stay.
  showTime = delays->LocalPosition().x;
  hideTime = delays->LocalPosition().y;
}

void SlotMachineMultiplierEvent::OnInitMultiplier() {
  if (multiplierDic.empty()) OnCreateMultiplier();
}

void SlotMachineMultiplierEvent::OnCreateMultiplier() {
  for (const auto& [cell, overlay] : CloneOverCells(multiplierAnimator, object))
    multiplierDic[cell] = {overlay};
}

void SlotMachineMultiplierEvent::OnSaveMultiplier(int reelIndex, int lineIndex, int eventValue) {
  auto found = multiplierDic.find({reelIndex, lineIndex});
  // A value of 0 or 1 multiplies nothing. Cells of the first reel have no overlay, so they drop
  // out here as well.
  if (eventValue < kLeastMultiplier || found == multiplierDic.end()) return;
  auto& [cell, multiplier] = *found;
  // Set before the check for an active overlay, so a cell saved with 2 and then 3 plays x3 without
  // being listed twice.
  multiplier.Count = eventValue;
  if (multiplier.IsActive()) return;
  multiplier.OnShow();
  showMultiplierSymbolKeyList.push_back(cell);
}

Routine SlotMachineMultiplierEvent::OnShowMultiplierEvent() {
  co_await OnShowMultiplier(showTime);
  co_await Seconds(showDelayTime);
}

Routine SlotMachineMultiplierEvent::OnShowMultiplier(float delay) {
  // Goes through a copy, since the list may change during the waits. The lookups hold because
  // overlays are never erased.
  for (Cell cell : std::vector(showMultiplierSymbolKeyList)) {
    multiplierDic.at(cell).OnPlay();
    if (delay > 0) co_await Seconds(delay);
  }
}

Routine SlotMachineMultiplierEvent::OnHideMultiplier() {
  // The list is emptied before the fade, so IsShowEvent is false as soon as hiding begins.
  for (Cell cell : std::exchange(showMultiplierSymbolKeyList, {})) {
    multiplierDic.at(cell).OnEnd();
    After(hideTime, [this, cell] { multiplierDic.at(cell).OnHide(); });
  }
  co_return;
}

void SlotMachineMultiplierEvent::Describe(Description& out) {
  // Reads the animator rather than Count: a multiplier that is saved but not yet played still has
  // 0 there and isn't announced.
  for (Cell cell : showMultiplierSymbolKeyList)
    if (int64_t shown = multiplierDic.at(cell).animator->GetInteger("multiple"))
      out.Line(Say("x{0} on {1}", shown, Say(cell.InWords())));
}

// --- the queen and the warrior ------------------------------------------------------------------

void SlotMachineHeroesMultiplierEvent::SaveMultiplier(int reelIndex, int lineIndex,
                                                      int eventValue) {
  const Cell cell{reelIndex, lineIndex};
  // The first value saved for a cell wins; a second throw at the same cell would otherwise follow.
  if (eventValue < kLeastMultiplier ||
      std::ranges::count(multiplierSymbolList, cell, &CellEvent::cell) > 0)
    return;
  multiplierSymbolList.push_back({cell, eventValue});
  isShowEvent_ = true;
}

Routine SlotMachineHeroesMultiplierEvent::ThrowMultipliers() {
  for (const CellEvent& saved : std::vector(multiplierSymbolList)) co_await ThrowAt(saved.cell);
}

Routine SlotMachineHeroesMultiplierEvent::ShowMultiplier() {
  if (multiplierSymbolList.empty()) co_return;
  Hub().slotMachineAnimatorDirector->SlotMachineSetBool("queen_play", true);
  co_await ThrowMultipliers();
  Hub().slotMachineAnimatorDirector->SlotMachineSetBool("queen_play", false);
  co_await Seconds(2);
}

void SlotMachineHeroesWarriorWildEvent::SaveAttachWild(int reelIndex, int lineIndex) {
  if (reelIndex < 1 || reelIndex > 4) return;
  attachWildIDictionary[reelIndex].push_back(lineIndex);
  isShowEvent_ = true;
}

Routine SlotMachineHeroesWarriorWildEvent::ShowAttachWildEvent() {
  co_await ShowWildThrowing();
  co_await ShowMultiplier();
  // The lists are cleared only after both shows, because the landing callbacks look up their cells
  // in them while the clips run.
  isShowEvent_ = false;
  RemoveAttackWild();
  co_await NextFrame();
}

Routine SlotMachineHeroesWarriorWildEvent::ShowWildThrowing() {
  Ref<SlotMachineAnimatorDirector> director = Hub().slotMachineAnimatorDirector;
  director->CharacterSetTrigger("weapon_shot");
  co_await Seconds(5);
  std::vector<int> reels;
  for (const auto& [reel, lines] : attachWildIDictionary) reels.push_back(reel);
  // Each reel is struck once, in random order, however many lines it has. With four reels the
  // waits come to 5 + 4 × 0.25 + 3 = 9 seconds.
  for (int reel : ShuffleManager::Out::Shuffle(reels)) {
    director->CharacterSetInteger("effect_attack", reel);
    co_await Seconds(0.25);
  }
  co_await Seconds(3);
}

Routine SlotMachineHeroesWarriorWildEvent::ShowMultiplier() {
  // Replaces the queen's bool of the base class with a trigger, so nothing has to be switched off
  // after the throws.
  if (multiplierSymbolList.empty()) co_return;
  Hub().slotMachineAnimatorDirector->SlotMachineSetTrigger("queen_play");
  co_await Seconds(1);
  co_await ThrowMultipliers();
  co_await Seconds(2);
}

void SlotMachineHeroesWarriorWildEvent::RemoveAttackWild() {
  attachWildIDictionary.clear();
  HideMultiplier();
}

void SlotMachineHeroesWarriorWildEvent::OnChangeSymbolEvent(float reelIndex) {
  // Here the clip's number is a plain reel index, not a cell key: 3 lays wilds on all the saved
  // lines of reel 3.
  auto hit = attachWildIDictionary.find(static_cast<int>(reelIndex));
  if (hit == attachWildIDictionary.end()) return;
  for (int line : hit->second) LaySymbol(CurrentReels(), {hit->first, line}, WildSymbol());
}

void SlotMachineHeroesWarriorWildEvent::OnChangeMultiplierEvent(float index) {
  const std::optional<Cell> landed = Cell::OfClipValue(index);
  for (const auto& [cell, value] : multiplierSymbolList)
    if (cell == landed) CellOf(CurrentReels(), cell).PlayEvent("multiplier", value);
}

}  // namespace client::legacy
