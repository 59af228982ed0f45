/*
 * Turns what symbols do into events for content. SymbolVisualTrigger listens to one symbol while
 * enabled and compares each look that goes on with its actions; SymbolsAppearedTrigger waits for
 * the end of a reel's slowdown and searches its main symbols for a run of ids.
 */
#include "slots/framework/reels/symbols/symbol_triggers.h"

#include "engine/text/text.h"
#include "slots/framework/machine/slot_machine.h"
#include "slots/framework/reels/base_reel.h"
#include "slots/framework/reels/reel_group.h"
#include "slots/framework/reels/symbols/symbol.h"

namespace slots {

FIELDS(SymbolVisualTrigger::TriggerAction, visualType, visualIndex, OnTrigger, OnCancel)
FIELDS(SymbolVisualTrigger, symbol, actions)
FIELDS(SymbolsAppearedTrigger, reelGroup, targetSymbolChunk, onSymbolsAppeared)

void SymbolVisualTrigger::OnEnabled() {
  if (!symbol) symbol = GetComponent<Symbol>();
  symbol->onVisualActivationChange.Add(this, &SymbolVisualTrigger::OnVisualActivationChangeHandler);
}
void SymbolVisualTrigger::OnDisabled() {
  if (symbol)
    symbol->onVisualActivationChange.Remove(this,
                                            &SymbolVisualTrigger::OnVisualActivationChangeHandler);
}

void SymbolVisualTrigger::OnVisualActivationChangeHandler(Ref<Symbol> of,
                                                          SymbolVisualType visualType,
                                                          bool activation) {
  // A look that goes off cancels nothing by itself; the next one that goes on decides.
  if (!activation) return;
  int index = of->GetVisual().index;  // as asked for, not that of a substitute
  // An action that still matches is not cancelled, yet triggers again below: two activations of
  // Idle 0 in a row give OnTrigger twice and no OnCancel.
  for (size_t i : std::exchange(triggered_, {}))
    if (!actions[i].CheckCondition(visualType, index)) actions[i].Cancel();
  for (size_t i = 0; i < actions.size(); ++i) {
    if (!actions[i].CheckCondition(visualType, index)) continue;
    actions[i].Trigger();
    triggered_.push_back(i);
  }
}

void SymbolsAppearedTrigger::OnStarted() {
  if (!reelGroup) reelGroup = ReelGroup::OfMachineAround(*object);
  targetSymbols_ = text::Split(targetSymbolChunk, ",");
  reelGroup->OnStateEnd.Add(this, &SymbolsAppearedTrigger::OnStateEnd);
}

void SymbolsAppearedTrigger::OnStateEnd(int reelIndex, ReelState state, Ref<BaseReel> reel) {
  if (state != ReelState::Slowdown) return;
  std::vector<std::string> mainSymbols;
  for (int row = 0; row < reel->mainSymbolsLength; ++row)
    mainSymbols.push_back(reel->GetMainSymbol(row)->id);
  // The ids must be adjacent and in order: A,B is found in X,A,B but not in A,X,B. Without target
  // ids the found range is empty too, so nothing fires.
  if (!std::ranges::search(mainSymbols, targetSymbols_).empty()) onSymbolsAppeared(reelIndex);
}

}  // namespace slots
