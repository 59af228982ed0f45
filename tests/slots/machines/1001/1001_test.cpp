/*
 * Plays machine 1001 against prepared answers and checks how full reels turn wild while a win
 * multiplier is shown. The fixture sets the entry answer and the hit counter before it enters;
 * each test then spins with an answer and stops at a named state. A full reel turns wild only if
 * the answer also brings a multiplier, and the wilds stay until the next spin.
 */
#include "slots/machines/1001/slot_machine_1001.h"

#include <gmock/gmock.h>

#include "engine/animation/skeleton.h"
#include "slots/machines/support/machine_case.h"
#include "slots/slot_rig.h"

namespace slots::s1001 {
namespace {

MACHINE_CASE(1001)

class Machine1001Test : public testing::Test {
 protected:
  SlotRig<SlotMachine1001> rig{1001};
  int hits = 0;

  Machine1001Test() {
    rig.enter = R"({"slotid":"1001","bets":[100],"paylines":[992],
        "reels":["1,1,1,2,3","1,1,1,2,3","1,1,1,2,3","1,1,1,2,3","1,1,1,2,3"]})";
    rig->onStackedWildHit.Add([this] { ++hits; });
    rig.Enter();
  }
  // What players see of each reel, from the left.
  std::string Reels() {
    std::string shown;
    for (int column = 0; column < 5; ++column) {
      // Row 0 is the bottom one: the second reel is answered as 1, 1, 2 from the top and reads
      // 211. The ids run together, so three wilds with id 11 read 111111.
      for (int row = 0; row < 3; ++row)
        shown += rig->reelGroup->GetReel(column)->GetMainSymbol(row, true)->id;
      shown += " ";
    }
    return shown;
  }
  bool ShowsMultiplier() { return rig->allWinsEffect->object->IsActive(); }
};

// The first and the fourth reel are full, the second but for one cell.
std::string Answer(int multiplier) {
  return Format(
      "{\"earn\":600,\"allwins_mul\":{0},\"syms\":[1,1,2,1,3, 1,1,3,1,1, 1,2,1,1,1],"
      "\"pays\":[{\"line\":1,\"pos\":992,\"ori\":300,\"pay\":300}]}",
      multiplier);
}

TEST_F(Machine1001Test, FullReelsBecomeWildOneAfterTheOther) {
  EXPECT_FALSE(ShowsMultiplier());
  rig.Spin(Answer(2), "SpinEndState");
  double start = Clock::Game();
  EXPECT_EQ(hits, 1);
  EXPECT_EQ(Reels(), "111111 211 132 111 113 ");
  Ref<Symbol> wild = rig->reelGroup->GetReel(0)->GetMainSymbol(1, true);
  EXPECT_EQ(wild->GetVisual().visualType, SymbolVisualType::Appear);
  EXPECT_FALSE(ShowsMultiplier());

  rig.RunUntil("ResultStartState");
  EXPECT_NEAR(Clock::Game() - start, 2.1, 0.1);
  EXPECT_EQ(hits, 2);
  EXPECT_EQ(Reels(), "111111 211 132 111111 113 ");
  // The top row, with each id padded to four characters.
  EXPECT_TRUE(rig.app.Shows("  11   1   2  11   3"));
  EXPECT_TRUE(ShowsMultiplier());
  EXPECT_TRUE(rig->allWinsEffect->CurrentState().IsName("Wild2"));

  rig.RunUntil("IdleState");
  EXPECT_FALSE(ShowsMultiplier());
  // 1000 at the start, less the bet of 100, plus the 600 earned.
  EXPECT_EQ(rig.balance, 1500);
  EXPECT_EQ(Reels(), "111111 211 132 111111 113 ");  // until the next spin
  rig.Spin(Answer(0), "SpinUpdateState");
  EXPECT_FALSE(rig->reelGroup->GetReel(0)->ContainsStickySymbols());
}

TEST_F(Machine1001Test, NothingHappensWithoutAMultiplier) {
  rig.Spin(Answer(0));
  EXPECT_EQ(hits, 0);
  EXPECT_EQ(Reels(), "111 211 132 111 113 ");
}

// No reel is full in the first answer: the first and the fourth both read 1, 2, 1. Its multiplier
// goes unused and must not keep the next spin from reaching its own display.
TEST_F(Machine1001Test, AMultiplierWithoutAFullReelLeavesTheNextDisplayAlone) {
  rig.Spin(R"({"allwins_mul":2,"syms":[1,1,2,1,3, 2,1,3,2,1, 1,2,1,1,1]})");
  rig.Spin(Answer(2), "ResultStartState");
  EXPECT_TRUE(rig->allWinsEffect->CurrentState().IsName("Wild2"));
}

TEST_F(Machine1001Test, FlagsWaveFasterInFreeSpins) {
  auto speed = [&] { return rig->flagSkeletons.at(1)->timeScale; };
  EXPECT_FLOAT_EQ(speed(), 0.3f);
  rig->SetReelMode(ReelMode::Free);
  EXPECT_FLOAT_EQ(speed(), 1);
  rig->SetReelMode(ReelMode::RespinOnFree);
  EXPECT_FLOAT_EQ(speed(), 1);
  rig->SetReelMode(ReelMode::Regular);
  EXPECT_FLOAT_EQ(speed(), 0.3f);
}

}  // namespace
}  // namespace slots::s1001
