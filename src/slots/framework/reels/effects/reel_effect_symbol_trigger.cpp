/*
 * Turns the end of a reel's slowdown into events about its symbols, and restyles symbols in answer
 * to them. The trigger listens to the reel group, asks its ReelEffect for the symbols counted on
 * the reel and raises onSymbolAppeared for those that pass its filters, or onSymbolCanceled with
 * the canceled ones when none were counted. The changer subscribes to one of these two events,
 * drops it outside its reel mode and otherwise sets visuals on the main symbol now on the reel.
 */
#include "slots/framework/reels/effects/reel_effect_symbol_trigger.h"

#include "slots/framework/machine/slot_machine.h"
#include "slots/framework/reels/base_reel.h"
#include "slots/framework/reels/reel_group.h"
#include "slots/framework/reels/symbols/symbol.h"

namespace slots {

FIELDS(ReelEffectSymbolTrigger, onSymbolCanceled, allowedID, id, ignoreSticky, onSymbolAppeared,
       reelEffect)
FIELDS(ReelSymbolVisualChanger, reelGroup, symbolTrigger, targetSymbolID, additionalTargetIDs,
       symbolTriggerType, reelModeTarget, symbolVisualType, symbolVisualTypeIndex, addVisualIndices,
       OnExecuteEvent)

// --- ReelEffectSymbolTrigger

void ReelEffectSymbolTrigger::OnStarted() {
  if (!reelEffect) {
    auto machine = object->GetComponentInParent<SlotMachine>(true);
    reelEffect = machine->object->GetComponentInChildren<ReelEffect>();
  }
  reelEffect->ReelGroup()->OnStateEnd.Add(this, &ReelEffectSymbolTrigger::OnReelStateEnd);
}

void ReelEffectSymbolTrigger::OnReelStateEnd(int reelIndex, ReelState state, Ref<BaseReel> reel) {
  if (state != ReelState::Slowdown) return;
  std::vector<ReelEffect::TriggeredInfo> infos = reelEffect->GetTriggeredSymbols(reelIndex);
  for (const ReelEffect::TriggeredInfo& info : infos) {
    if (allowedID && info.symbolInfo.id != id) continue;
    if (ignoreSticky && reel->IsStickyMainSymbol(info.symbolInfo.row)) continue;
    onSymbolAppeared(info);
  }
  // Looks at the unfiltered list, so a reel whose symbols were all skipped by the id or sticky
  // filter raises neither event.
  if (infos.empty()) onSymbolCanceled(reelEffect->GetCanceledSymbols(reelIndex));
}

// --- ReelSymbolVisualChanger

void ReelSymbolVisualChanger::OnCreated() {
  auto machine = object->GetComponentInParent<SlotMachine>(true);
  if (!reelGroup) reelGroup = ReelGroup::OfMachineAround(*object);
  if (!symbolTrigger) symbolTrigger = GetComponent<ReelEffectSymbolTrigger>();
  machine->OnChangeReelMode.Add(this, &ReelSymbolVisualChanger::OnChangeReelMode);
  // Only the event chosen here is subscribed to, so a later change of symbolTriggerType has no
  // effect.
  if (symbolTriggerType == TriggerType::Appeared)
    symbolTrigger->onSymbolAppeared.Add(this, &ReelSymbolVisualChanger::OnSymbolAppearedHander);
  else
    symbolTrigger->onSymbolCanceled.Add(this, &ReelSymbolVisualChanger::OnSymbolCanceledHander);
}

void ReelSymbolVisualChanger::OnChangeReelMode(ReelMode mode) {
  switch (reelModeTarget) {
    // Even All needs one mode change before it lets symbols through, because isInMode_ starts as
    // false.
    case ReelModeTarget::All: isInMode_ = true; break;
    case ReelModeTarget::Regular:
      isInMode_ = mode == ReelMode::Regular || mode == ReelMode::RespinOnRegular;
      break;
    case ReelModeTarget::Free:
      isInMode_ = mode == ReelMode::Free || mode == ReelMode::RespinOnFree;
      break;
  }
}

void ReelSymbolVisualChanger::OnSymbolAppearedHander(const ReelEffect::TriggeredInfo& info) {
  if (isInMode_) Execute(info);
}
void ReelSymbolVisualChanger::OnSymbolCanceledHander(
    const std::vector<ReelEffect::TriggeredInfo>& infos) {
  if (!isInMode_) return;
  for (const ReelEffect::TriggeredInfo& info : infos) Execute(info);
}

// Checks two ids: the one in the info must be targetSymbolID itself, while the symbol now on the
// reel may also have an additional id. With target A and additional B, an info for A is carried
// out when B lies there, but an info for B is not.
void ReelSymbolVisualChanger::Execute(const ReelEffect::TriggeredInfo& info) {
  const auto& [symbolID, column, row, count] = info.symbolInfo;
  if (symbolID != targetSymbolID) return;
  Ref<BaseReel> reel = reelGroup->GetReel(column);
  // Rows outside the main symbols are passed over: with mainSymbolsLength 3, rows 0 to 2 go on, -1
  // and 3 do not.
  if (row < 0 || row >= reel->mainSymbolsLength) return;
  Ref<Symbol> symbol = reel->GetMainSymbol(row);
  if (symbol->id != targetSymbolID && !ContainsAdditionalTargetIDs(symbol->id)) return;
  symbol->SetVisual(symbolVisualType, symbolVisualTypeIndex);
  ExcuteAddVisual(*symbol);
  OnExecuteEvent(info);
}

bool ReelSymbolVisualChanger::ContainsAdditionalTargetIDs(std::string_view id) const {
  return std::ranges::count(additionalTargetIDs, id) > 0;
}

void ReelSymbolVisualChanger::ExcuteAddVisual(Symbol& symbol) const {
  // Execute has already set the main index, so it is not set twice: index 0 with {0, 1, 2} adds 1
  // and 2.
  for (int index : addVisualIndices)
    if (index != symbolVisualTypeIndex) symbol.SetVisual(symbolVisualType, index);
}

}  // namespace slots
