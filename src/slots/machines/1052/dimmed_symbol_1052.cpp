#include "slots/machines/1052/dimmed_symbol_1052.h"

#include "engine/ui/renderer.h"
#include "slots/framework/framework.h"
#include "slots/machines/1052/slot_machine_1052.h"

namespace slots::s1052 {

FIELDS(DimmedSymbol1052)
METHODS(DimmedSymbol1052, OnDimd, OffDimd)

DimmedSymbolData1052& DimmedSymbol1052::Data() const { return slotMachine->dimmedSymbolData; }

void DimmedSymbol1052::OnStarted() {
  slotMachine = object->GetComponentInParent<SlotMachine1052>(true);
  if (!slotMachine) return;
  Data().onActive.Add(this, &DimmedSymbol1052::OnActiveDimdImmediatly);
  symbol = GetComponent<Symbol>();
  symbol->onVisualActivationChange.Add(this, &DimmedSymbol1052::KeepDimmed);
  prevSymbolVisualType = symbol->GetVisual().visualType;
  if (!Data().Enable()) OnActiveDimdImmediatly(false);
}

void DimmedSymbol1052::OnEnabled() {
  if (slotMachine) OnActiveDimdImmediatly(Data().Enable());
}

// Each look may have a sprite of its own, which would appear in full colour.
void DimmedSymbol1052::KeepDimmed(Ref<Symbol>, SymbolVisualType, bool) {
  if (!Data().Enable()) OnActiveDimdImmediatly(false);
}

void DimmedSymbol1052::OnActiveDimdImmediatly(bool enable) {
  if (symbol) Data().Tint(*symbol, !enable);
}

void DimmedSymbol1052::OnDimd(Ref<Symbol> target) { Data().Fade(*target, true); }

void DimmedSymbol1052::OffDimd(Ref<Symbol> target) { Data().Fade(*target, false); }

}  // namespace slots::s1052
