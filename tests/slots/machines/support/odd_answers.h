#pragma once
#include "slots/machines/support/machine_player.h"

namespace slots {

// Plays named rounds while the extras of the operator's answers are cut short or hold extreme
// numbers. The machine may log errors, but has to come to rest or leave with its error box. Every
// other visit begins without strips.
//
// ODD=200 ./test slots/machines/1020 Soak   plays so many visits; SEED is that of the first.
void PlayOddAnswers(const MachineOptions& options);

}  // namespace slots
