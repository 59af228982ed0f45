/*
 * Checks the free spin modes of machine 1016 and what its fairy circles, cloned reels and scatter
 * pick leave on the grid. Most tests come back into a running series through a prepared enter
 * answer, after which the spins go on without a call from the test. One test uses a simulated
 * player instead, because it has to leave and enter again.
 */
#include <gmock/gmock.h>

#include "slots/machines/1016/fairy_circles.h"
#include "slots/machines/1016/retrigger_selector.h"
#include "slots/machines/1016/slot_machine_1016.h"
#include "slots/machines/common/common.h"
#include "slots/machines/support/machine_case.h"
#include "slots/slot_rig.h"

namespace slots::s1016 {
namespace {

MACHINE_CASE(1016)

using testing::ElementsAre;

class Machine1016Test : public testing::Test {
 protected:
  SlotRig<SlotMachine1016> rig{1016};

  // Comes back to the second of three free spins, in the chosen mode. The answer is that of the
  // next.
  void EnterFreeSpins(int choice, std::string_view answer) {
    rig.enter = Format(R"({"slotid":"1016","bets":[100],"paylines":[992],"bet":100,
        "free_remained":2,"free_total":3,"choice":{0}})",
                       choice);
    // Has to be queued before the entry, because the machine goes on with the free spins by
    // itself.
    rig.answers = {std::string(answer)};
    rig.Enter();
  }
  std::vector<std::string> MiddleRow() {
    std::vector<std::string> ids = VisibleSymbolIds(*rig->reelGroup);
    // The ids come row by row from the top, five to a row, so 5 to 9 are the middle row.
    return {ids.begin() + 5, ids.begin() + 10};
  }
  static std::string Retrigger(std::string_view extras) {
    // Two of three spins remained; this one uses one up and the offer of 8 is added, hence 9 of
    // 11. The four 11s on cells 0, 6, 8 and 14 are the scatters to pick from.
    return Format(R"({"free_remained":9,"free_total":11,"extras":[{0}],
        "syms":[11,1,1,1,1, 2,11,2,11,2, 3,3,3,3,11]})",
                  extras);
  }
};

TEST_F(Machine1016Test, EnchantsTheCellsOfTheMaskThatHaveATwin) {
  rig.enter = R"({"slotid":"1016","bets":[100],"paylines":[992]})";
  rig.Enter();
  // Bit n of a mask stands for cell n. 1025 is 1+1024, the cells 0 and 10, where the circles are
  // expected. 224 is 32+64+128, the cells 5 to 7: there 5 becomes 12 and 10 becomes 17, while 3
  // has no twin and stays.
  rig.Spin(R"({"syms":[5,1,1,1,1, 5,3,10,6,2, 3,3,3,3,3],"extras":[1025,224]})", "ResultEndState");
  EXPECT_THAT(MiddleRow(), ElementsAre("12", "3", "17", "6", "2"));
  EXPECT_TRUE(rig.app.Shows("Fairy circles"));
  std::vector<SymbolPosition> circles;
  for (auto circle : rig->fairyCircleEffector->addedCircleList)
    circles.push_back(circle->symbolPos);
  // Positions count their rows from the bottom, so cell 0 is {0, 2} and cell 10 is {0, 0}.
  EXPECT_THAT(circles, ElementsAre(SymbolPosition{0, 2}, SymbolPosition{0, 0}));
}

TEST_F(Machine1016Test, ClonedReelsShowTheSecondReel) {
  EnterFreeSpins(1, R"({"free_remained":1,"free_total":3,"extras":[0,0],
      "syms":[1,1,1,1,1, 2,13,14,15,2, 3,3,3,3,3]})");
  rig.RunUntil("SpinEndState");
  EXPECT_EQ(rig->currentFeature, ChoiceFeature::Cloned);
  // The middle row of the answer is 2,13,14,15,2; the 13 of the second reel covers the 14 and the
  // 15.
  EXPECT_THAT(MiddleRow(), ElementsAre("2", "13", "13", "13", "2"));

  rig.answers = {R"({"free_remained":0,"free_total":3,"extras":[0,0]})"};
  rig.RunUntil("FreespinEndState");
  rig.RunUntil("IdleState");
  EXPECT_EQ(rig->currentFeature, ChoiceFeature::None);
  EXPECT_FALSE(rig->reelGroup->IsReelSet(2));
}

TEST_F(Machine1016Test, ThePickedScatterShowsTheWonOffer) {
  // Behind two leading fields come the offers 5, 8 and 12, then the index of the won one: 1 means
  // 8, whichever scatter is clicked.
  EnterFreeSpins(0, Retrigger("0,0, 5,8,12, 1"));
  rig.RunUntil("ExtraspinState");
  auto scatters = rig->reelGroup->object->GetComponentsInChildren<ScatterSymbol1016>();
  std::erase_if(scatters, [](auto scatter) { return !scatter->clickCollider->IsEnabled(); });
  ASSERT_EQ(scatters.size(), 4u);
  scatters[1]->onClick(scatters[1]);
  scatters[0]->onClick(scatters[0]);  // too late
  EXPECT_EQ(scatters[1]->retriggerCount, 8);
  EXPECT_THAT((std::vector{scatters[0]->retriggerCount, scatters[2]->retriggerCount}),
              testing::UnorderedElementsAre(5, 12));
  // Four scatters share three offers, so one of the two lost offers shows twice.
  EXPECT_EQ(scatters[3]->retriggerCount, scatters[0]->retriggerCount);
  rig.RunUntil("ResultEndState");
}

TEST_F(Machine1016Test, LinesOfTheLastFreeSpinDontBlinkOverTheGridFromBefore) {
  EnterFreeSpins(2, R"({"free_remained":1,"free_total":3,"extras":[0,0]})");
  rig.answers.push_back(R"({"free_remained":0,"free_total":3,"extras":[0,0],"earn":50,
      "pays":[{"line":1,"pos":224,"ori":50,"pay":50}]})");
  rig.RunUntil("FreespinEndState");
  rig.RunUntil("IdleState");
  // Leaves enough time for the repeated blinking to show up if it had been started.
  rig.app.Run(10);
  EXPECT_FALSE(rig->IsRepeatWinningLinesOn());
}

TEST(Machine1016, NoFairyCirclesShowForWhoComesBackToTheChoice) {
  MachinePlayer player({.id = 1016});
  ASSERT_TRUE(player.Enter());
  player.Begin("free");
  // Looks the machine up at each call, so that after the second entry it reads the machine of that
  // visit.
  auto circles = [&] {
    return player.Machine<SlotMachine1016>()->fairyCircleEffector->addedCircleList.size();
  };
  auto isChoosing = [&] { return player.Machine()->CurrentState == "ChoiceStartState"; };
  ASSERT_TRUE(player.PlayUntil(isChoosing));
  ASSERT_TRUE(player.Leave() && player.Enter() && player.PlayUntil(isChoosing));
  EXPECT_EQ(circles(), 0u);
  ASSERT_TRUE(player.Finish());
}

TEST_F(Machine1016Test, OddOffersSkipThePick) {
  // Index 3 points past the three offers, which are 0 to 2. No scatter is clicked here, yet a
  // popup has to open within a second.
  EnterFreeSpins(0, Retrigger("0,0, 5,8,12, 3"));
  rig.RunUntil("ExtraspinState");
  EXPECT_TRUE(rig.app.Until([] { return PopupSystem::Instance().Count() > 0; }, 1));
}

}  // namespace
}  // namespace slots::s1016
