#pragma once
#include "engine/core/task.h"
#include "protocol/irux_msg.h"

namespace Kavrin::Lobby {
struct LuckyBonusCollect_Ans;
}

namespace client::LuckyBonusTask {

// Shows what the player has won.
Routine OpenLuckyBonusAsync(Msg<Kavrin::Lobby::LuckyBonusCollect_Ans> answer);

}  // namespace client::LuckyBonusTask
