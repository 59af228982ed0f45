#include "slots/legacy/themes/theme_parts.h"

namespace client::legacy {

// Whoever builds one of these takes its line from here.
FIELDS(ZevadAzuvizResourceFinder)
FIELDS(PharaohFinder)
FIELDS(RidazorizoDarodFinder)
FIELDS(ClassicFinder)
FIELDS(VidUrOredidiSphereSpinController)
FIELDS(VidUrOredidiResourceFinder)
FIELDS(ClassicUpDownReelManager)
FIELDS(ClassicWheelController)
FIELDS(ClassicHiddenReelManager)
FIELDS(ClassicMultipleValueController)
FIELDS(ClassicRewindController)
FIELDS(RaruvIrazerevFreeGame)
FIELDS(VidUrOredidiRestoreInit)
FIELDS(VidUrOredidiRestorePearlBonus)
FIELDS(JackpotFree)
FIELDS(SlotMachineStateVezirOvorJackpot)
FIELDS(SlotMachinePharaohSymbolEvent)
FIELDS(SlotMachineStatePharaohFreeOpeningGameRun)
FIELDS(SlotMachineRestorePharaohFreeOpening)
FIELDS(SlotMachineStateMonsterMainEvent)
FIELDS(SlotMachineStateDizoZizorerMainEvent)
FIELDS(SlotMachineJackpotGameManager)
FIELDS(SlotMachineDoRuvarezEzivJackpotGameManager)
FIELDS(NewSelectBonusGameManager)

}  // namespace client::legacy
