/*
 * Switches between two sources of music: the main tune goes through the hub's sound, the jackpot
 * tune through the component's own audio source, which OnStarted must have fetched before it is
 * played or stopped.
 */
#include "slots/legacy/themes/jackpots/jackpot_game.h"

#include "slots/legacy/hub/hub.h"

namespace client::legacy {

FIELDS(SlotMachineJackpotGameManager)
METHODS(SlotMachineJackpotGameManager, OnStartMainBgm, OnStopMainBgm, OnStartJacktopBGM,
        OnStopJacktopBGM, OnJackpotStartCoverIn, OnJackpotStartCoverOut, OnJackpotEndCoverIn,
        OnJackpotEndCoverOut)

void SlotMachineJackpotGameManager::OnStartMainBgm() { Hub().sound->PlayCurrentBgm(); }
void SlotMachineJackpotGameManager::OnStopMainBgm() { Hub().sound->StopBgm(); }
void SlotMachineJackpotGameManager::OnStartJacktopBGM() { JackpotGameBgm->Play(); }
void SlotMachineJackpotGameManager::OnStopJacktopBGM() { JackpotGameBgm->Stop(); }

}  // namespace client::legacy
