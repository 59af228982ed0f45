/*
 * Drives small visuals: the sorting order of a scatter's reel, the multiplier on a wild, and the
 * triggers and amounts of the jackpot display. The scatter reacts to its symbol's visual changes,
 * while the wild and the jackpot display act when called.
 */
#include "slots/machines/1053/views/displays_1053.h"

#include "engine/ui/renderer.h"
#include "slots/machines/1053/slot_machine_1053.h"

namespace slots::s1053 {

FIELDS(ScatterSymbol1053, symbol)

void ScatterSymbol1053::OnCreated() {
  symbol->onVisualActivationChange.Add(this, &ScatterSymbol1053::ChangeReelOrder);
}

void ScatterSymbol1053::ChangeReelOrder(Ref<Symbol>, SymbolVisualType visualType, bool) {
  if (visualType == SymbolVisualType::Idle)
    ResetSortingOrder();
  else
    ChangeSortingOrder(object->GetComponentInParent<BaseReel>());
}

void ScatterSymbol1053::ChangeSortingOrder(Ref<BaseReel> reel) {
  // While a reel is raised, a further change of look stops here; otherwise 47 would be saved as
  // the order to restore.
  if (!reel || raised_) return;
  raised_ = reel->GetComponent<SortingGroup>();
  if (raised_) cachedReelSortingOrder_ = std::exchange(raised_->sortingOrder, SCATTER_HIT_ORDER);
}

void ScatterSymbol1053::ResetSortingOrder() {
  // The group is forgotten as its order is restored, so a second reset does nothing.
  if (raised_) std::exchange(raised_, {})->sortingOrder = cachedReelSortingOrder_;
}

FIELDS(BaseWildSymbol1053, symbol, multipleArr)
METHODS(BaseWildSymbol1053, ChangeMultiple)

void BaseWildSymbol1053::Idle() {
  symbol->SetVisual(SymbolVisualType::Idle);
  ShowOnly(multipleArr, 0);
  symbol->SetValue("");
}

void BaseWildSymbol1053::ChangeMultiple() {
  int multiple = extraManager_ ? extraManager_->extra.wildMultiple : 0;
  // Without a manager the multiple is 0, and both look and value stay as they are.
  if (multiple < 1) return;
  // x3 shows entry 2 and sets the value "x3"; x1 shows entry 0 and leaves the value empty.
  ShowOnly(multipleArr, multiple - 1);
  symbol->SetValue(multiple > 1 ? Format("x{0}", multiple) : "");
}

FIELDS(MultipleFrame1053, animator, frames)
FIELDS(JackpotHUD1053, jackpotAnimator, bgAnimator, slotMachine)

void JackpotHUD1053::OnCreated() {
  if (!slotMachine) slotMachine = object->GetComponentInParent<SlotMachine1053>();
}

void JackpotHUD1053::Hit(int jackpotGrade) {
  SetTrigger(ItemAt(jackpotAnimator, jackpotGrade), "Hit");
  SetTrigger(bgAnimator, "Hit");
}

void JackpotHUD1053::ResetJackpotUnit(int64_t coins, int jackpotIndex) {
  slotMachine->OnChangeJackpotCoins(jackpotIndex, coins, false);
}

}  // namespace slots::s1053
