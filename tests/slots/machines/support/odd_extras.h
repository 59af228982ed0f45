#pragma once
// Answers whose extras make no sense must not stop a machine.
#include "slots/slot_rig.h"

namespace slots {

// Plays a spin that shows `syms` and has a feature win, and expects the machine to come to rest in
// the base game.
template <class Machine>
void PlayWithExtras(SlotRig<Machine>& rig, std::string_view syms, std::string_view extras) {
  rig.answers = {Format(R"({0}"earn":100,"syms":[{1}],"extras":[{2}],"pays":[{3}]{4})", "{", syms,
                        extras, R"({"pay":100,"jp":-1,"mul":1,"feature":1})", "}")};
  rig.states.clear();
  rig->StartSpin();
  EXPECT_TRUE(
      rig.app.Until([&] { return !rig.states.empty() && rig.states.back() == "IdleState"; }, 300))
      << "stays in " << rig->CurrentState << " with the extras " << extras;
  EXPECT_EQ(rig->CurrentReelMode, ReelMode::Regular) << extras;
}

}  // namespace slots
