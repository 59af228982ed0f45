#include "slots/legacy/features/feature_events.h"

namespace client::legacy {

// Whoever builds one of these takes its line from here.
FIELDS(SlotMachineStickyWildEvent)
FIELDS(SlotMachineAttachWildEvent)
FIELDS(SlotMachineAttachSymbolEvent)
FIELDS(SlotMachineBlockWildEvent)
FIELDS(SlotMachineMultiplierEvent)
FIELDS(SlotMachineUnicornSymbolEvent)
FIELDS(SlotMachineMinorBonusGameController)
FIELDS(StickyWildReelEvent)
FIELDS(StickyWildReelStopReelEvent)
FIELDS(SpecialSymbolEvent)
FIELDS(WildBlockEffect)

}  // namespace client::legacy
