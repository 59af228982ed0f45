/*
 * Checks the lamp texts, the tree and the anticipation effects of machine 1036. One player goes
 * through the winning rounds and the losing one in sequence, so leftovers of the round before show
 * up as failures. The second test does without a spin and calls the reel effect handler directly.
 */
#include "slots/machines/1036/slot_machine_1036.h"

#include "slots/machines/support/machine_case.h"

namespace slots::s1036 {
namespace {

MACHINE_CASE(1036)

TEST(Machine1036, LampsShowTheWinningLineUntilTheNextSpin) {
  struct Case {
    std::string round, pots, symbols;
    bool treeGrows;
  };
  const Case cases[] = {{"pot", "Lucky pots: 1", "Lit symbols: 3", false},
                        {"pots", "Lucky pots: 2", "Lit symbols: 1", true},
                        {"jackpot", "Lucky pots: 3", "", true},
                        {"lose", "", "", false}};
  MachinePlayer player({.id = 1036});
  ASSERT_TRUE(player.Enter());
  for (const Case& c : cases) {
    SCOPED_TRACE(c.round);
    ASSERT_TRUE(player.Play(c.round));
    // With no pots expected the bare prefix is searched, so a text with any number would fail the
    // case.
    EXPECT_EQ(bool(player.app.Shows(c.pots.empty() ? "Lucky pots:" : c.pots)), !c.pots.empty());
    EXPECT_EQ(bool(player.app.Shows(c.symbols.empty() ? "Lit symbols" : c.symbols)),
              !c.symbols.empty());
    EXPECT_EQ(player.Machine<SlotMachine1036>()->treeAnimator->GetBool("tree_onoff"), c.treeGrows);
  }
}

TEST(Machine1036, AThirdAnticipationInASpinIsSilent) {
  SlotRig<SlotMachine1036> rig(1036);
  rig.Enter();
  for (int turn = 0; turn < 3; ++turn) {
    rig->OnReelEffectAppear(0, 2, {});
    for (int i = 0; const Ref<SoundPlayer>& sound : rig->AccSound) {
      EXPECT_EQ(sound->IsInPlay(), i++ == turn);
      // Stopped here so that the next turn finds just the sound it starts itself.
      sound->Stop();
    }
  }
  EXPECT_TRUE(rig->luckyPotReelEffectInfo->IsActive());
  rig->OnReelEffectAppear(1, 2, {});
  EXPECT_FALSE(rig->reelEffectObj->IsActive()) << "the lucky pots' anticipation has precedence";
  EXPECT_TRUE(rig->payInfoEachObject[3]->IsActive());
}

}  // namespace
}  // namespace slots::s1036
