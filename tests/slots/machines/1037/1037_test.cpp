/*
 * Checks how machine 1037 reads the symbols of its middle row as one number, how it picks the
 * reels that spin again, and how the reels land. The tests on NumberRig use short known strips and
 * handwritten answers; the others play named rounds with the player of the fixture. Timing and
 * order are caught by listeners that are added before the spin starts.
 */
#include "slots/machines/1037/slot_machine_1037.h"

#include <gmock/gmock.h>

#include "slots/framework/reels/effects/reel_effect.h"
#include "slots/machines/support/machine_case.h"
#include "slots/slot_rig.h"

namespace slots::s1037 {
namespace {

using testing::ElementsAre;

MACHINE_CASE(1037)

using Machine1037Test = EnteredMachineTest<SlotMachine1037, 1037>;

// The three reels share one strip on which the blank 11 follows each other symbol, so an answer
// can stop a reel on either. The outer braces are passed to Format as arguments, because in the
// pattern they would be taken for placeholders.
struct NumberRig : SlotRig<SlotMachine1037> {
  NumberRig() : SlotRig(1037) {
    std::string strip = R"("1,11,2,11,3,11,5,11,6,11,10,11")";
    enter = Format(R"({1}"bets":[100],"paylines":[56],"reels":[{0},{0},{0}]{2})", strip, "{", "}");
    Enter();
  }
};

TEST(Machine1037, ReadsTheRowAsANumber) {
  using Steps = std::vector<std::pair<int, int64_t>>;  // the reel, and the coins so far
  struct Case {
    std::vector<int> row;
    Steps steps, reversed;
    RespinState respin;
    std::vector<int> spinning, held;
  };
  using enum RespinState;
  NumberRig rig;
  rig->Info->IsRespin = true;
  auto listed = [](const std::vector<PrizeStep>& steps) {
    Steps list;
    for (const PrizeStep& step : steps) list.emplace_back(step.ReelIndex, step.Value);
    return list;
  };
  // Ids add digits: 1 gives 0, 2 gives 00, 3 gives 1, 5 gives 5 and 6 gives 10, and a unit is
  // worth ten coins here. For 1, 5, 3 the leading 0 makes no step, 5 makes 50 and 51 makes 510;
  // from the right, 1 makes 10, 51 makes 510 and the 0 in front leaves it at 510.
  for (Case c :
       {Case{{5, 1, 2}, {{0, 50}, {1, 500}, {2, 50000}}, {{0, 50000}}, Red, {}, {0, 1, 2}},
        {{1, 5, 3}, {{1, 50}, {2, 510}}, {{2, 10}, {1, 510}, {0, 510}}, Red, {}, {0, 1, 2}},
        {{11, 1, 2}, {}, {}, Zero, {0}, {2, 1}},
        {{5, 11, 10}, {{0, 50}}, {{0, 50}}, Red, {1, 2}, {0}},
        {{6, 7, 1}, {{0, 100}, {2, 1000}}, {{0, 1000}}, Red, {}, {0, 1, 2}}}) {
    SCOPED_TRACE(LudraExtensions::ToEachString(c.row));
    // Three blanks go in front as the top row, which puts the tested ids on the middle one.
    c.row.insert(c.row.begin(), 3, 11);
    rig->SaveSyms(c.row);
    rig->WritePrizeSteps();
    rig->WritePrizeStepsReversed();
    rig->WriteRespinReels();
    EXPECT_EQ(listed(rig->prizeSteps), c.steps);
    EXPECT_EQ(listed(rig->prizeStepsReversed), c.reversed);
    EXPECT_EQ(rig->GetRespinState(), c.respin);
    EXPECT_EQ(rig->respinReels, c.spinning);
    EXPECT_EQ(rig->noneRespinReels, c.held);
  }
}

TEST(Machine1037, TwoDigitsHoldTheNextReelsBack) {
  NumberRig rig;
  std::vector<double> landings;
  rig->reelGroup->OnStateStart.Add([&](int, ReelState state, Ref<BaseReel>) {
    if (state == ReelState::Slowdown) landings.push_back(Clock::Real());
  });
  rig.Spin(R"({"syms":[11,6,3, 6,11,11, 11,10,5]})");
  ASSERT_EQ(landings.size(), 3u);
  // Symbol 6, read as 10, lands on the first reel; the second then slows down about 3 later and
  // the third another 5.
  EXPECT_NEAR(landings[1] - landings[0], 3, 0.2);
  EXPECT_NEAR(landings[2] - landings[1], 5, 0.2);
  EXPECT_TRUE(rig.app.Shows("10 (lit)"));
  EXPECT_FALSE(rig->IsReelInNoneRespin(1));
}

TEST(Machine1037, AReelRestsOffCentreOverABlank) {
  NumberRig rig;
  rig.Spin(R"({"syms":[6,1,11, 11,11,5, 10,2,11]})");  // below them: 11, 11 and 6
  // Reels 0 and 1 have the blank 11 in the middle and rest 0.4 to either side, while reel 2 has 5
  // there and stays centred.
  for (auto [reel, shift] : {std::pair(0, 0.4f), {1, -0.4f}, {2, 0.f}})
    EXPECT_NEAR(rig->reelGroup->GetReel(reel)->GetMainSymbol(1)->object->LocalPosition().y, shift,
                1e-3)
        << reel;
}

TEST(Machine1037, ARespinWithoutABlankOrDiamondTurnsAllReels) {
  NumberRig rig;
  int landings = 0;
  rig->reelGroup->OnStateEnd.Add(
      [&](int, ReelState state, Ref<BaseReel>) { landings += state == ReelState::Slowdown; });
  rig.answers = {R"({"syms":[11,11,11, 1,1,1, 11,11,11],"respin":1})",
                 R"({"syms":[11,11,11, 1,2,1, 11,11,11]})"};
  rig->StartSpin();
  // Six landings are three reels in two spins; a reel held in the respin would leave the count
  // short.
  EXPECT_TRUE(rig.app.Until([&] { return landings == 6 && rig->CurrentState == "IdleState"; }));
}

TEST(Machine1037, ARespinBelongsToItsFreeSpin) {
  NumberRig rig;
  rig.answers = {
      R"({"syms":[11,1,11, 1,11,8, 11,10,11],"free_start":true,"free_total":2,"free_remained":2})",
      R"({"syms":[11,11,11, 1,1,1, 11,11,11],"free_total":2,"free_remained":1,"respin":1})",
      R"({"syms":[11,11,11, 1,2,1, 11,11,11],"free_total":2,"free_remained":1})",
      R"({"syms":[11,11,11, 1,2,1, 11,11,11],"free_total":2})"};
  std::vector<std::string> numbers;
  rig->OnStateChange.Add([&](const std::string& state) {
    if (state == "SpinUpdateState" && rig->CurrentReelMode != ReelMode::Regular)
      numbers.push_back(rig->freespinCurrentCountText->text);
  });
  rig->StartSpin();
  EXPECT_TRUE(rig.app.Until([&] { return numbers.size() == 3; }, 120));
  // The respin repeats free spin 1, so the number goes up only with the last answer.
  EXPECT_THAT(numbers, ElementsAre("1", "1", "2"));
}

TEST_F(Machine1037Test, AZeroRespinRunsUpwardsAndFromTheRight) {
  std::vector<std::string> landings;
  machine->reelGroup->OnStateEnd.Add([&](int index, ReelState state, Ref<BaseReel> reel) {
    bool isUp = reel->GetComponent<VerticalReel>()->currentSpinDirection == 1;
    if (state == ReelState::Slowdown)
      landings.push_back(Format("{0}{1}", index, isUp ? " up" : ""));
  });
  int anticipations = 0, shown = 0;
  machine->reelEffect->onReelEffecAppear.Add([&](auto&&...) { ++anticipations, ++shown; });
  machine->reelEffect->onReelEffecDisappearDetail.Add([&](auto&&...) { --shown; });
  ASSERT_TRUE(player.Play("zeroRespin"));
  EXPECT_GT(anticipations, 1);
  EXPECT_EQ(shown, 0) << "an effect that stays hides the later ones";
  // The spin lands 0, 1, 2; the first respin turns 1 and 0, the right one first, and the second
  // turns 0 alone.
  EXPECT_THAT(landings, ElementsAre("0", "1", "2", "1 up", "0 up", "0 up"));
  EXPECT_EQ(player.Game().LastSpin().earn, 10 * player.Game().TotalBet());
  for (int reel = 0; reel < 3; ++reel) {
    EXPECT_TRUE(machine->IsReelInNoneRespin(reel));
    EXPECT_EQ(machine->reelGroup->GetReel(reel)->GetMainSymbol(1)->id, reel == 0 ? "3" : "1");
  }
}

TEST_F(Machine1037Test, ARedRespinLeavesItsSecondExitToTheNextSpin) {
  player.Begin("redRespin");
  ASSERT_TRUE(player.PlayUntil([&] { return machine->respinState == RespinState::Red; }));
  EXPECT_EQ(machine->reelGroup->intervalType, ReelGroup::IntervalType::Extra1);
  EXPECT_EQ(machine->verticalReels[1]->defaultVisualIndex, 1);
  ASSERT_TRUE(player.Finish());
  EXPECT_EQ(machine->nextRedRespinExitAnim2, machine->redRespinExitAnim2);
  ASSERT_TRUE(player.Play("lose"));  // its answer comes before the reels turn
  EXPECT_FALSE(machine->nextRedRespinExitAnim2);
}

}  // namespace
}  // namespace slots::s1037
