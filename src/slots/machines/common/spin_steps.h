#pragma once
// Steps of a spin, for machines that replace a state or add one.
#include "slots/framework/framework.h"

namespace slots {

// Shows the win of a feature: grades it against the current bet, then runs the machine's HitBigwin
// or HitNormal, which count up the win and the total. The coins are credited in ResultEndState.
inline Routine HitFeatureWin(SlotMachine& machine, int64_t win, int64_t totalWin,
                             bool hitSymbols = false) {
  machine.skipResult = false;  // a skip so far was meant for what came before
  WinGrade grade = machine.GetWinGrade(win);
  return SlotMachine::IsBigWin(grade) ? machine.HitBigwin(grade, win, totalWin, hitSymbols)
                                      : machine.HitNormal(grade, win, totalWin, hitSymbols);
}

// The same for what the last answer's feature pays, and the total that the machine has.
inline Routine HitFeatureWin(SlotMachine& machine) {
  return HitFeatureWin(machine, machine.Info->SpinResult.WinCoinsFeature,
                       machine.Info->TotalWinCoins);
}

}  // namespace slots
