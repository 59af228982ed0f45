#pragma once
// The tests that every numbered machine has, made from its description for the practice operator.
// One line in the machine's test file adds them:
//
//   MACHINE_CASE(1020)
//   MACHINE_CASE(1050, .unreached = {{"DemoState", "only the test panel enters it"}})
//
// SPINS=5000 BUILD=release VERBOSE=1 ./test slots/machines/1020 Soak   plays long; SEED repeats a
// run.
#include "slots/machines/support/machine_player.h"

namespace slots {

// Plays "lose", "win" and every named round by hand. Fails for a state of the machine's own that
// none of them enters.
void PlayRoundsByHand(const MachineOptions& options);
void PlayRounds(const MachineOptions& options, PlayStyle style);
// Presses anything at any time, then lets the dealer choose. Fails if objects pile up.
void Soak(const MachineOptions& options);

// A fixture whose player has entered the machine.
template <class Machine, int id>
class EnteredMachineTest : public testing::Test {
 protected:
  MachinePlayer player{{.id = id}};
  Ref<Machine> machine;
  int64_t bet = 0;

  void SetUp() override {
    ASSERT_TRUE(player.Enter());
    machine = player.Machine<Machine>();
    bet = machine->GetCurrentTotalBet();
  }
};

}  // namespace slots

#define MACHINE_CASE(machineID, ...)                                                               \
  static ::slots::MachineOptions OptionsOf##machineID() { return {.id = machineID, __VA_ARGS__}; } \
  TEST(Machine##machineID, ByHand) { ::slots::PlayRoundsByHand(OptionsOf##machineID()); }          \
  TEST(Machine##machineID, Automatic) {                                                            \
    ::slots::PlayRounds(OptionsOf##machineID(), ::slots::PlayStyle::Automatic);                    \
  }                                                                                                \
  TEST(Machine##machineID, Skipping) {                                                             \
    ::slots::PlayRounds(OptionsOf##machineID(), ::slots::PlayStyle::Skipping);                     \
  }                                                                                                \
  TEST(Machine##machineID, Resumed) {                                                              \
    ::slots::PlayRounds(OptionsOf##machineID(), ::slots::PlayStyle::Leaving);                      \
  }                                                                                                \
  TEST(Machine##machineID, Soak) { ::slots::Soak(OptionsOf##machineID()); }
