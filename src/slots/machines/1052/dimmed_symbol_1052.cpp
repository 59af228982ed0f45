/*
 * Fades symbols by the dimming data that the component takes from its machine when it starts.
 */
#include "slots/machines/1052/dimmed_symbol_1052.h"

#include "slots/framework/framework.h"
#include "slots/machines/1052/slot_machine_1052.h"

namespace slots::s1052 {

FIELDS(DimmedSymbol1052)
METHODS(DimmedSymbol1052, OnDimd, OffDimd)

void DimmedSymbol1052::OnStarted() {
  Ref<SlotMachine1052> machine = object->GetComponentInParent<SlotMachine1052>(true);
  // Outside a machine the component follows no data, and the two handlers check for that.
  if (!machine) return;
  Follow(machine->dimmedSymbolData);
  prevSymbolVisualType = symbol->GetVisual().visualType;
}

void DimmedSymbol1052::OnDimd(Ref<Symbol> target) {
  if (data) data->Fade(*target, true);
}
void DimmedSymbol1052::OffDimd(Ref<Symbol> target) {
  if (data) data->Fade(*target, false);
}

}  // namespace slots::s1052
