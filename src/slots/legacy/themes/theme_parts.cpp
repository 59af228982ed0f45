#include "slots/legacy/themes/theme_parts.h"

namespace client::legacy {

// Whoever builds one of these takes its line from here.
FIELDS(RaruvIrazerevFreeGame)
FIELDS(JackpotFree)
FIELDS(SlotMachineStateVezirOvorJackpot)
FIELDS(SlotMachineStateMonsterMainEvent)
FIELDS(SlotMachineStateDizoZizorerMainEvent)
FIELDS(SlotMachineJackpotGameManager)
FIELDS(SlotMachineDoRuvarezEzivJackpotGameManager)

}  // namespace client::legacy
