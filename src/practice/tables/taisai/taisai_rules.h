#pragma once

#include "protocol/Kavrin/Taisai/TBET_TYPE.h"

namespace client::practice {

using ThreeDice = std::array<int, 3>;
inline constexpr int kTaisaiSpots = 50;        // the bet types from 1 on
inline constexpr int kStakesForLuckyPot = 10;  // times the lowest bet, to take part in it

// What one chip on that spot gains; 0: it is lost.
int TaisaiOdds(Kavrin::Taisai::TBET_TYPE spot, ThreeDice dice);

}  // namespace client::practice
