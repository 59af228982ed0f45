/*
 * Scripted rounds of slot machine 1023 are played to their link game, whose respin counter, coin
 * count and payout are compared with fixed numbers or with the server's result. Begin starts a
 * named round, PlayUntil advances it until a condition holds and Finish plays out the rest, so the
 * link game is inspected at its end state, before the round is over. The last test feeds odd
 * extras to a rig of its own.
 */
#include <gmock/gmock.h>

#include "engine/ui/text.h"
#include "slots/framework/ui/set_number.h"
#include "slots/machines/1023/slot_machine_1023.h"
#include "slots/machines/support/machine_case.h"
#include "slots/machines/support/odd_extras.h"

namespace slots::s1023 {
namespace {

MACHINE_CASE(1023)

using testing::ElementsAre;

using Machine1023Test = EnteredMachineTest<SlotMachine1023, 1023>;

TEST_F(Machine1023Test, EachNewCoinBringsBackThreeRespins) {
  std::vector<std::string> counts;
  player.Begin("link");
  ASSERT_TRUE(player.PlayUntil([&] {
    Ref<Text> count = machine->linkFeature->respinNumberText;
    // The condition is polled, so a text is kept only when it differs from the last one; "3" can
    // thus return after "1" but is never listed twice in a row.
    if (count && count->IsActive() && (counts.empty() || counts.back() != count->text))
      counts.push_back(count->text);
    return machine->CurrentState == "LinkFeatureEndState";
  }));
  // The counter goes back to 3 twice, once from 1 and once from 2, and then runs down to 0.
  EXPECT_THAT(counts, ElementsAre("3", "2", "1", "3", "2", "3", "2", "1", "0"));
  EXPECT_EQ(machine->linkFeature->GetAllCoinSymbolsCount(), 8);
}

TEST_F(Machine1023Test, CollectsWhatTheServerPays) {
  for (std::string round : {"link", "grand", "free"}) {
    player.Begin(round);
    ASSERT_TRUE(player.PlayUntil([&] { return machine->CurrentState == "LinkFeatureEndState"; }));
    EXPECT_EQ(GetNumber(machine->linkFeature->winCoinText),
              machine->Info->SpinResult.WinCoinsFeature)
        << round;
    if (round == "grand") EXPECT_EQ(machine->linkFeature->GetAllCoinSymbolsCount(), 15);
    ASSERT_TRUE(player.Finish());
  }
}

// Who comes back sees the last grid on the reels that the big one hides: here its coins.
TEST_F(Machine1023Test, OldCoinsOnTheHiddenReelsDontCountInTheLinkGame) {
  auto isAtEnd = [&] { return machine->CurrentState == "LinkFeatureEndState"; };
  player.Begin("free");
  ASSERT_TRUE(player.PlayUntil(isAtEnd));
  ASSERT_TRUE(player.Leave() && player.Enter());
  // The pointer from before the leave belongs to the earlier visit, so the machine is fetched
  // again.
  machine = player.Machine<SlotMachine1023>();
  ASSERT_TRUE(player.PlayUntil(isAtEnd));
  EXPECT_EQ(machine->linkFeature->GetAllCoinSymbolsCount(), 2);
  ASSERT_TRUE(player.Finish());
}

TEST_F(Machine1023Test, CoinsOfAnEarlierSpinAreForgotten) {
  ASSERT_TRUE(player.Play("link") && player.Play("lose"));
  EXPECT_EQ(machine->coinManager->GetCoinInfoCount(), 0);
}

TEST(Machine1023ExtrasTest, PlaysOnAfterOddExtras) {
  SlotRig<SlotMachine1023> rig(1023);
  rig.Enter();
  for (std::string_view extras :
       {"", "0,0,1", "0,-1,1,-1, 0,15,1,-1, 1,99,1,-1", "0,0,1,9, 0,4,1,-7",
        "1,0,1,-1, 1,1,1,-1, 1,1,2,-1, 50,2,1,-1", "0,99,500,0"})
    PlayWithExtras(rig, "10,1,1,1,10, 10,2,2,10,2, 10,3,10,3,3", extras);
}

}  // namespace
}  // namespace slots::s1023
