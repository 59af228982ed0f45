/*
 * Takes machine 1018 through its box bonus and its totem free spins. The box tests queue an answer
 * with the last key and wait for the result popup before they accept the idle state; the totem
 * tests enter with a saved grid and check which wilds count and which stay. The balance is
 * compared after the boxes, since the win of the answer has to be paid exactly once.
 */
#include <gmock/gmock.h>

#include "engine/ui/input.h"
#include "engine/ui/text.h"
#include "slots/machines/1018/pick_bonus_1018.h"
#include "slots/machines/1018/slot_machine_1018.h"
#include "slots/machines/1018/totem_controller_1018.h"
#include "slots/machines/support/machine_case.h"
#include "slots/slot_rig.h"

namespace slots::s1018 {
namespace {

MACHINE_CASE(1018)

class Machine1018Test : public testing::Test {
 protected:
  SlotRig<SlotMachine1018> rig{1018};

  // The 50th key, and a win of 300 in the boxes.
  void OpenBoxes(std::string_view kinds) {
    rig.Enter();
    SpinTheLastKey(kinds);
  }
  void SpinTheLastKey(std::string_view kinds) {
    // The kinds follow the 50 keys in the extras. They decide what the boxes show, while the 300
    // come from the earn, so a short list changes no payment.
    rig.answers = {Format(R"({"earn":300,"syms":[12,1,1,1,1, 2,2,2,2,2, 3,3,3,3,3],
        "pays":[{"ori":300,"pay":300,"feature":1}],"extras":[100,50,{0}]})",
                          kinds)};
    rig->StartSpin();
  }
  void RunUntilIdle() {
    // The result popup is awaited first, so that an idle state without the boxes isn't taken for
    // the end of the bonus.
    ASSERT_TRUE(rig.app.Until([&] { return rig->pickBonus->popupResult->IsActive(); }, 90));
    rig.RunUntil("IdleState");
  }
};

TEST_F(Machine1018Test, BoxesShowTheKindsOfTheAnswerAndThenTheOthers) {
  OpenBoxes("3,9,6,8,1");
  auto& boxes = rig->pickBonus->pickBoxList;
  // No box is clicked by the test: they open by themselves, and the last one serves as the sign
  // that the others are done.
  ASSERT_TRUE(rig.app.Until([&] { return boxes.back()->ShownKind().has_value(); }, 90));
  std::vector<int> kinds;
  for (auto box : boxes) kinds.push_back(box->ShownKind().value_or(-1));
  // The five kinds that aren't in the answer may come in either order, so just that half is sorted
  // before the comparison.
  std::sort(kinds.begin() + 5, kinds.end());
  EXPECT_THAT(kinds, testing::ElementsAre(3, 9, 6, 8, 1, 0, 2, 4, 5, 7));
  RunUntilIdle();
  EXPECT_EQ(rig->bonusKeyValueText->text, "0/50");
  EXPECT_EQ(rig.balance, 1000 - 100 + 300);
}

TEST_F(Machine1018Test, WhoComesBackAfterTheBoxesBeginsAnew) {
  // The saved state still has 50 keys and the kinds of a finished round; it must count as 0 keys
  // and allow a new round.
  rig.enter.insert(1, R"("extras":[100,50,3,9,6,8,1],)");
  rig.Enter();
  EXPECT_EQ(rig->bonusKeyValueText->text, "0/50");
  SpinTheLastKey("3,9,6,8,1");
  RunUntilIdle();
}

TEST_F(Machine1018Test, TooFewKindsEndThePicksEarly) {
  OpenBoxes("9");
  RunUntilIdle();
  EXPECT_EQ(rig.balance, 1000 - 100 + 300);
}

TEST_F(Machine1018Test, TheKeyboardShortcutPaysNothing) {
  OpenBoxes("2,3,4");
  RunUntilIdle();
  // The key brings the result popup up once more, but the balance below stays at 1200.
  Input::Current().PressKey(Key(','));
  RunUntilIdle();
  EXPECT_EQ(rig.balance, 1000 - 100 + 300);
}

TEST_F(Machine1018Test, ResumedTotemsCountOnWithNewWildsOnly) {
  rig.enter.insert(1, R"("bet":100,"free_remained":2,"free_total":5,
      "syms":[14,14,14,14,14, 14,15,15,15,2, 3,3,3,3,3],"extras":[0,0,-1,-1,-1,-1,-1,0,2,0,2],)");
  // Against the saved grid, the one more 15 is on cell 9 and the six 14s are the same. Red goes
  // from 3 to 4, which reads 0/4 and raises x2 to x3, while blue stays at 2/4. The 13 on cell 10
  // has to stick to the bottom of reel 0.
  rig.answers = {R"({"free_remained":1,"free_total":5,"extras":[0,0],
      "syms":[14,14,14,14,14, 14,15,15,15,15, 13,3,3,3,3]})"};
  rig.Enter();
  EXPECT_TRUE(rig.app.Shows("Blue totems 2/4: +2 spins"));
  EXPECT_TRUE(rig.app.Shows("Red totems 3/4: x2"));
  rig.RunUntil("ResultEndState");
  EXPECT_TRUE(rig.app.Shows("Blue totems 2/4: +2 spins"));
  EXPECT_TRUE(rig.app.Shows("Red totems 0/4: x3"));
  EXPECT_TRUE(rig->reelGroup->GetReel(0)->IsStickyMainSymbol(0));
  for (int column = 0; column < 5; ++column)  // fillers, so that no wild shows twice
    EXPECT_FALSE(rig->reelGroup->GetReel(column)->GetMainSymbol(2)->isWild) << column;

  rig.answers = {R"({"free_remained":0,"free_total":5,"extras":[0,0]})"};
  rig.RunUntil("FreespinEndState");
  rig.RunUntil("IdleState");
  EXPECT_FALSE(rig->reelGroup->GetReel(0)->ContainsStickySymbols());
  EXPECT_FALSE(rig.app.Shows("totems"));
}

TEST_F(Machine1018Test, WildsOfTheGridThatWonTheFreeSpinsDontStay) {
  // As many spins remain as there are in total, so none has been played and this is still the grid
  // that won them.
  rig.enter.insert(1, R"("bet":100,"free_remained":5,"free_total":5,
      "syms":[11,13,1,1,1, 2,2,11,2,2, 3,3,3,3,11],"extras":[0,0,-1,-1,-1,-1,-1,0,1,0,0],)");
  rig.Enter();
  for (BaseReel& reel : rig->reelGroup->Reels()) EXPECT_FALSE(reel.ContainsStickySymbols());
}

}  // namespace
}  // namespace slots::s1018
