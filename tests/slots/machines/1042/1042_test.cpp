/*
 * Covers the link game of machine 1042: how its merge records are read, how its blocks pay and
 * hold the jackpots, and what is restored when the player leaves and returns. The first test feeds
 * number lists straight to the reader. Others play named scenarios with a simulated player and
 * stop at a state or a shown text, while the rig tests supply the server's answers themselves to
 * reach unusual hands.
 */
#include "engine/ui/text.h"
#include "slots/machines/1042/displays_1042.h"
#include "slots/machines/1042/link_feature_1042.h"
#include "slots/machines/1042/link_merge_1042.h"
#include "slots/machines/1042/slot_machine_1042.h"
#include "slots/machines/common/common.h"
#include "slots/machines/support/machine_case.h"
#include "slots/slot_rig.h"

namespace slots::s1042 {
namespace {

MACHINE_CASE(1042)

TEST(Machine1042, ResultRecordsAreReadInEitherOrderAndOddOnesAreLeftOut) {
  TestApp app;
  // A record starts with a sum of powers of two, one for each cell, with five cells to a row: 1057
  // = 1 + 32 + 1024 means cells 0, 5 and 10. A block one cell wide goes on with an id and a value.
  // A wider one has its look, a number of entries and then that many pairs, so 462, 0, 2 is
  // followed by 20, 5 and 18, 6. A record that cannot be completed ends the reading, even if a
  // good one follows.
  const std::pair<std::vector<int64_t>, std::string> cases[] = {
      {{}, ""},
      // Cell 4; cells 0, 5 and 10; two rows of three cells.
      {{16, 20, 7, 1057, 20, 9, 462, 0, 2, 20, 5, 18, 6}, "19=7 21=9 2x3/0:20=5,18=6, "},
      // Three rows of two cells in the super look; cell 4.
      {{3171, 1, 0, 16, 19, 7}, "19=7 3x2/1: "},
      {{16, 20, 7, 99, 0, 3, 20, 5}, "19=7 "},  // entries are missing
      {{31, 20, 7, 0, 20, 7, 16, 20}, ""},      // five cells; no cell; no value
      {{99, 0, -1, 16, 20, 7}, ""},
  };
  for (auto [values, expected] : cases) {
    // The records begin at the third extra, so two numbers have to stand before them.
    values.insert(values.begin(), {0, 0});
    MergeResults results = ReadMergeResults(Extras(values));
    std::string read;
    // Narrow blocks are printed before wide ones whatever their order in the input, because the
    // reader keeps them in separate lists.
    for (const ResultSymbolInfo& block : results.resultSymbolInfos)
      read += Format("{0}={1} ", block.info.id, block.info.value);
    for (const ResultMergeReelInfo& block : results.resultMergeReelInfos) {
      read += Format("{0}/{1}:", block.mergeInfo.name, block.visualIndex);
      for (const SymbolInfo& entry : block.symbolList)
        read += Format("{0}={1},", entry.id, entry.value);
      read += " ";
    }
    EXPECT_EQ(read, expected);
  }
}

class Machine1042Test : public EnteredMachineTest<SlotMachine1042, 1042> {
 protected:
  // Entering again calls for a new reference to the machine; the old one would still refer to the
  // visit that has ended. Callbacks added before this are not added again.
  void ComeBack() {
    ASSERT_TRUE(player.Leave() && player.Enter());
    machine = player.Machine<SlotMachine1042>();
  }
  // In the link game each cell is a reel of its own, so its symbol is in row 0 and the reel index
  // is the cell number.
  Ref<Symbol> Cell(int cell) {
    return machine->linkFeature->reelGroup->GetReel(cell)->GetMainSymbol(0, true);
  }
};

TEST_F(Machine1042Test, BlocksPayFromTheSmallestUpAndJackpotsHoldButForTheOneWon) {
  std::vector<int64_t> paid;
  machine->linkFeature->linkMerge->onDispatchGetCoin.Add([&](int64_t win) { paid.push_back(win); });
  player.Begin("link");
  ASSERT_TRUE(player.PlayUntil([&] { return machine->CurrentReelMode == ReelMode::LinkRespin; }));
  // Counting starts once the respins have begun, so updates from the spin that led there are left
  // out.
  int jackpotUpdates = 0;
  machine->OnChangeJackpotCoins.Add([&](int, int64_t, bool) { ++jackpotUpdates; });
  ASSERT_TRUE(player.PlayUntil([&] { return machine->CurrentState == "SpinEndState"; }));
  EXPECT_FLOAT_EQ(machine->linkFeature->reelGroup->GetStopInterval(10), 0.6f);  // behind 0 and 5
  EXPECT_FLOAT_EQ(machine->linkFeature->reelGroup->GetStopInterval(7), 0.2f);
  ASSERT_TRUE(player.PlayUntil([&] { return player.app.Shows("Mini jackpot"); }));
  // No jackpot display may have changed by the time the popup appears. The five updates must all
  // come between here and LinkRespinEndState.
  EXPECT_EQ(jackpotUpdates, 0);
  ASSERT_TRUE(player.PlayUntil([&] { return machine->CurrentState == "LinkRespinEndState"; }));
  EXPECT_EQ(jackpotUpdates, 5);
  int64_t bet = machine->GetCurrentTotalBet();
  // The last payment is what remains of the total after one and two bets, so this also checks that
  // the three add up to the whole win.
  EXPECT_EQ(paid, (std::vector{bet, 2 * bet, machine->Info->TotalWinCoins - 3 * bet}));
  ASSERT_TRUE(player.Finish());
  EXPECT_TRUE(player.app.Shows("Gauge: 1/10"));
}

TEST_F(Machine1042Test, SuperGameBeginsWithItsBlockWhichKeepsItsLookWhenResumed) {
  player.Begin("super");
  ASSERT_TRUE(player.PlayUntil([&] { return player.app.Shows("Super link game"); }));
  // Leaves while the intro is open, which must then be shown again. The second return comes after
  // the block has changed from 22 to 23, and the game must resume from there.
  ComeBack();
  ASSERT_TRUE(player.PlayUntil([&] { return player.app.Shows("Super link game"); }));
  ASSERT_TRUE(player.PlayUntil([&] { return machine->CurrentState == "SpinStartState"; }));
  EXPECT_EQ(Cell(7)->id, "22");
  // The order goes down a column before moving right: 1, 6 and 11 share a column, then come 2 and
  // 3. Held cells such as 7 do not appear.
  EXPECT_EQ(machine->linkFeature->spinOrder, (std::vector{1, 6, 11, 2, 3}));
  ASSERT_TRUE(player.PlayUntil([&] { return Cell(7)->id == "23"; }));
  ComeBack();
  ASSERT_TRUE(player.PlayUntil([&] { return machine->linkFeature->spinUI->object->IsActive(); }));
  EXPECT_EQ(GetNumber(machine->linkFeature->spinUI->respinText),
            machine->Info->LinkRespinRemainCount);
  ASSERT_TRUE(player.PlayUntil([&] { return machine->CurrentState == "SpinStopState"; }));
  // Both blocks are of type Etc3 but differ in index, so the look of the super block must neither
  // be lost on resuming nor spread to the other block.
  EXPECT_EQ(Cell(7)->GetVisual(), (SymbolVisualInfo{SymbolVisualType::Etc3, 1}));
  EXPECT_EQ(Cell(0)->GetVisual(), (SymbolVisualInfo{SymbolVisualType::Etc3, 0}));
  EXPECT_EQ(Cell(8)->GetVisual().visualType, SymbolVisualType::Etc7);
  ASSERT_TRUE(player.Finish());
  EXPECT_TRUE(player.app.Shows("Gauge: 0/10"));
}

TEST_F(Machine1042Test, FreeSpinsEndOnTheGridThatHasWonThemWhateverIsPlayedWithin) {
  ASSERT_TRUE(player.Play("freeLink"));
  std::vector<std::string> ids = VisibleSymbolIds(*machine->reelGroup);
  EXPECT_EQ(ids[0] + " " + ids[7] + " " + ids[14], "12 12 12");
}

TEST_F(Machine1042Test, PotGaugeAndJackpotsAreShownToWhoComesBackInFreeSpins) {
  // Played first so that gauge and pot have left their starting values; otherwise a return that
  // restored nothing would pass too.
  ASSERT_TRUE(player.Play("link") && player.Play("wilds"));
  EXPECT_TRUE(player.app.Shows("Pot: step 1"));
  player.Begin("free");
  ASSERT_TRUE(player.PlayUntil([&] { return player.app.Shows("Extra spins"); }));
  ComeBack();
  ASSERT_TRUE(player.PlayUntil([&] { return machine->CurrentState == "SpinStartState"; }));
  EXPECT_EQ(machine->CurrentReelMode, ReelMode::Free);
  EXPECT_TRUE(player.app.Shows("Gauge: 1/10"));
  EXPECT_FALSE(player.app.Shows("Pot: step 0"));
  EXPECT_TRUE(player.app.Shows("Grand: 2,"));
}

TEST(Machine1042, TheReelsTakeTheStripsOfTheNextSpin) {
  SlotRig<SlotMachine1042> rig(1042);
  rig.Enter();
  rig.Spin(R"({"next_reels":["7,8,9","7,8,9","7,8,9","7,8,9","7,8,9"]})");
  // The strip reads in reverse of the order sent.
  EXPECT_EQ(rig->reelGroup->GetReel(0)->reelStrip.ToString(), "9, 8, 7");
}

// A strip of nothing but wilds, a group of five cells, a respin without a free cell, and a jackpot
// whose id has no grade.
TEST(Machine1042, OddLinkGameIsPlayedToItsEndAndPaid) {
  SlotRig<SlotMachine1042> rig(1042);
  rig.Enter();
  std::vector<int64_t> paid;
  rig->linkFeature->linkMerge->onDispatchGetCoin.Add([&](int64_t win) { paid.push_back(win); });
  std::string full = R"("syms":[10,10,10,10,10, 10,10,10,10,10, 10,10,10,10,10])";
  // The first answer holds six tens and starts the link game. The second fills the grid, so the
  // next respin has nothing left to spin, and its 31 = 1 + 2 + 4 + 8 + 16 covers five cells. In
  // the third, 99 = 1 + 2 + 32 + 64 is a block of two by two whose entries, 70 and 30, make up the
  // 100 earned.
  rig.answers = {
      R"({"link_respin":3,"extras":[0,1],"syms":[10,10,1,2,3, 10,10,1,2,3, 10,10,1,2,3],
          "next_reels":["13,13,13","","","","","","","","","","","","","",""]})",
      R"({"link_respin":1,"link_respin_cnt":1,"extras":[0,1,31],)" + full + "}",
      R"({"link_respin":0,"link_respin_cnt":2,"extras":[0,1,99,0,2,12,70,20,30],"earn":100,
          "pays":[{"pay":100,"jp":-1,"feature":1}],
          "next_reels":["1,2,3","1,2,3","1,2,3","1,2,3","1,2,3"],)" +
          full + "}"};
  rig->StartSpin();
  ASSERT_TRUE(rig.app.Until([&] { return rig->CurrentState == "LinkRespinEndState"; }, 300));
  rig.RunUntil("IdleState");
  EXPECT_EQ(paid, (std::vector<int64_t>{100}));
  EXPECT_EQ(rig->CurrentReelMode, ReelMode::Regular);
  // The win of 100 just makes up for the bet.
  EXPECT_EQ(rig.balance, 1000);
}

}  // namespace
}  // namespace slots::s1042
