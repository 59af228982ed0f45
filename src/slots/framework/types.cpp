/*
 * Lists the fields of three small slot records for the engine.
 */
#include "slots/framework/types.h"

namespace slots {

FIELDS(SymbolPosition, reelIndex, mainIndex)
FIELDS(ReelStopInfo, machineIndex, reelIndex, stopIndexOnReelStrip, nudgeCount)
FIELDS(SymbolVisualInfo, visualType, index)

}  // namespace slots
