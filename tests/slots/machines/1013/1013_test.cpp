/*
 * Checks the respins, the bubble bonus and the sea collection of machine 1013, on a grid of three
 * by three. The fixture builds the answers: the extras begin with nine values, one for each cell,
 * followed by six for the sea and, for the bubbles, the jackpot type and four amounts. Enter has
 * to come before WinBubbles, which starts a spin.
 */
#include <gmock/gmock.h>

#include "engine/ui/button.h"
#include "engine/ui/text.h"
#include "slots/machines/1013/pick_bonus_1013.h"
#include "slots/machines/1013/slot_machine_1013.h"
#include "slots/machines/support/machine_case.h"
#include "slots/slot_rig.h"

namespace slots::s1013 {
namespace {

MACHINE_CASE(1013)

using testing::Contains;
using testing::ElementsAre;
using testing::Not;

class Machine1013Test : public testing::Test {
 protected:
  SlotRig<SlotMachine1013> rig{1013};

  // `sea`: the sea level, the coral level, three counts and the lowest bet.
  void Enter(std::string_view sea, std::string_view more = {}) {
    // `more` is spliced in as it is, so it has to end with a comma unless it is empty.
    rig.enter = Format(R"({"slotid":"1013","bets":[100,1500],"paylines":[56],{1}
        "extras":[0,0,0,0,0,0,0,0,0,{0}]})",
                       sea, more);
    rig.Enter();
  }
  void WinBubbles(int seaLevel, int jackpotType) {
    rig.answers = {Format(R"({"earn":300,"syms":[1,2,3,4,5,6,7,8,9],
        "pays":[{"ori":300,"pay":300,"feature":2}],
        "extras":[0,0,0,0,0,0,0,0,0, {0},{0},0,0,0,0, {1}, 9000,800,300,100]})",
                          seaLevel, jackpotType)};
    rig->StartSpin();
  }
};

TEST_F(Machine1013Test, HeldBonusesPayReelByReel) {
  rig.answers = {R"({"earn":1200,"respin":0,"syms":[1,11,3,4,11,6,7,8,9],
      "pays":[{"ori":1200,"pay":1200,"feature":1}],"extras":[0,2,0,0,10,0,0,0,0, 1,1,0,0,0,0]})"};
  Enter("1,1,0,0,0,0", R"("bet":100,"respin":1,"syms":[1,11,1,1,1,1,1,1,1],)");
  // No StartSpin here: the machine was entered with a respin left and spins by itself. The 11 in
  // cell 1 holds the middle reel.
  rig.RunUntil("SpinEndState");
  EXPECT_FALSE(rig->reelGroup->ContainsReelIndexOnSpin(1));
  rig.events.clear();
  rig.RunUntil("SeaCollectionState");
  std::erase_if(rig.events, [](const std::string& event) { return !event.starts_with("win"); });
  // Each event gives the sum so far: cell 1 pays 2 times the bet of 100, and cell 4 adds 10 times
  // the bet.
  EXPECT_THAT(rig.events, ElementsAre("win 200 Normal", "win 1200 Normal"));
  rig.RunUntil("IdleState");
  // The respin takes no bet.
  EXPECT_EQ(rig.balance, 1000 + 1200);
}

TEST_F(Machine1013Test, BubblesPlayThemselvesAndShowEachJackpotThreeTimes) {
  Enter("1,1,9,99,0,0");
  EXPECT_TRUE(rig.app.Shows("10/10"));  // no more than the goal
  WinBubbles(2, 2);
  ASSERT_TRUE(rig.app.Until([&] { return rig->pickBonus->resultRoot->IsActive(); }, 60));
  EXPECT_TRUE(rig.app.Shows("Minor jackpot"));
  // Type 2 is the third of the amounts 9000, 800, 300 and 100.
  EXPECT_EQ(rig->pickBonus->resultCoinText->text, "300");
  for (int grade = 0; grade < 4; ++grade)
    EXPECT_EQ(rig->pickBonus->GetPickInfo(grade)->taken.size(), 3u);
  rig.RunUntil("IdleState");
  EXPECT_THAT(rig.states, Contains("SeaUpgradeState"));
  EXPECT_TRUE(rig.app.Shows("Reef 2, with 2 fish"));
  EXPECT_TRUE(rig.app.Shows("0/20"));
  EXPECT_EQ(rig.balance, 1000 - 100 + 300);
}

TEST_F(Machine1013Test, TheTopLevelHasNoUpgradeAndAnUnknownJackpotNoBubbles) {
  Enter("12,12,0,0,0,0");
  EXPECT_TRUE(rig.app.Shows("0/500"));
  // The amounts belong to types 0 to 3, so type 4 has none; the 300 earned are paid all the same.
  WinBubbles(12, 4);
  rig.RunUntil("IdleState");
  EXPECT_THAT(rig.states, Contains("PickBonusState"));
  EXPECT_THAT(rig.states, Not(Contains("SeaUpgradeState")));
  EXPECT_EQ(rig.balance, 1000 - 100 + 300);
}

TEST_F(Machine1013Test, ABetBelowTheMinimumLocksTheCollection) {
  Enter("1,1,0,0,0,1500");
  EXPECT_TRUE(rig.app.Shows("1.5K"));
  EXPECT_FALSE(rig->seaHUD->detailButton->object->IsActive());
  // A bet equal to the minimum is enough to unlock.
  rig->SetBet(Answer<BetData>(R"({"bet":1500})"));
  EXPECT_FALSE(rig->seaHUD->lockView->IsActive());
}

TEST(Machine1013, TheDetailPanelListsWhatTheNextLevelBrings) {
  MachinePlayer player({.id = 1013});
  ASSERT_TRUE(player.Enter());
  EXPECT_FALSE(player.app.Shows("brings"));
  player.app.Press("Next level");
  player.app.Run(1);
  EXPECT_TRUE(player.app.Shows("Sea level 2 brings 1 fish and 1 coral"));
}

}  // namespace
}  // namespace slots::s1013
