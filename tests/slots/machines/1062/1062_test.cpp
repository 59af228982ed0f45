/*
 * Checks a machine whose candies open mini games one after another and whose features add up their
 * own wins. The tests on a bare rig write extras straight into the machine's info, set the current
 * mode and candy by hand, and then ask the machine what it would do next. The tests on the fixture
 * play whole named rounds and compare the amounts worked out by the client with those of the
 * server. The mini games for halves and for link candies are also driven directly, without a spin
 * of the main reels.
 */
#include "engine/text/text.h"
#include "slots/framework/reels/effects/reel_effect.h"
#include "slots/machines/1062/slot_machine_1062.h"
#include "slots/machines/support/machine_case.h"
#include "slots/machines/support/odd_extras.h"

namespace slots::s1062 {
namespace {

MACHINE_CASE(1062)

using Machine1062Test = EnteredMachineTest<SlotMachine1062, 1062>;

// Replaces whatever extras the given spin has with a full list of zeros. Entries 56 and 102 hold
// candy cells, where 0 is a real cell, so they start at -1 for none. The indexes are not checked
// and must stay below EXTRA_COUNT.
void SetExtras(SlotRig<SlotMachine1062>& rig, const std::map<size_t, int64_t>& values,
               SpinData spin = {}) {
  spin.extras.emplace(EXTRA_COUNT);
  (*spin.extras)[56] = (*spin.extras)[102] = -1;
  for (auto [index, value] : values) (*spin.extras)[index] = value;
  rig->Info->SetData(spin, 1, 5, 3, true);
}

// The machine adds up the wins of its features itself.
TEST_F(Machine1062Test, CreditsWhatEachRoundHasWon) {
  Object listener;
  int64_t earned = 0;
  machine->OnEarnCoins.Add(&listener, [&](int64_t coins) { earned += coins; });
  int mismatches = 0;
  player.app->OnLog.Add(&listener, [&](LogLevel, const std::string& text) {
    mismatches += text.starts_with("coins mismatch");
  });
  for (const std::string& round : player.Game().Machine().RoundNames()) {
    earned = mismatches = 0;
    // The bet is taken off beforehand because the round will cost it. With 1000 coins, a bet of
    // 100 and a win of 250, before is 900, the round ends at 1150, and the difference is the win
    // alone.
    int64_t before = machine->Info->coins - player.Game().TotalBet();
    ASSERT_TRUE(player.Play(round));
    EXPECT_EQ(earned, machine->Info->coins - before) << round;
    EXPECT_EQ(mismatches, 0) << round;
  }
}

TEST(Machine1062, CandiesPopAlongTheDiagonalsAndGoOnBehindTheOneThatOpenedAGame) {
  SlotRig<SlotMachine1062> rig(1062);
  rig.Enter();
  std::map<size_t, int64_t> grid;
  // The grid begins at entry 17. Cells 2, 6 and 10 get other candies than the rest.
  for (size_t cell = 0; cell < 15; ++cell) grid[17 + cell] = 33;
  grid[17 + 2] = 25;
  grid[17 + 6] = 30;
  grid[17 + 10] = 26;
  SetExtras(rig, grid);
  auto cellsOf = [&](const SlotMachine1062::Symbols& candies) {
    std::vector<int> cells;
    for (const Ref<Symbol>& candy : candies) cells.push_back(rig->GetSymbolIndex(candy));
    return cells;
  };

  struct Case {
    int opened, popIndex, afterIndex;
    bool remains;
  };
  // Cell 6 is number 4 in the popping order, and the popping stops there. Cells 10 and 2 come up
  // only after all the others, so the popping index is then the last one, 14, and the second index
  // tells their place in the list that follows. Nothing remains once cell 2, the last of that
  // list, has opened its game.
  for (Case each : {Case{6, 4, -1, true}, {10, 14, 0, true}, {2, 14, 1, false}}) {
    rig->ClearCandySymbolData();
    rig->currentBaseCandyIndex = each.opened;
    rig->SetExSymbol(false);
    EXPECT_EQ(rig->GetPopCandySymbolIndex(), each.popIndex) << each.opened;
    EXPECT_EQ(rig->GetAfterPopCandySymbolIndex(), each.afterIndex) << each.opened;
    EXPECT_EQ(rig->isRemainCandy, each.remains) << each.opened;
  }
  // Each diagonal runs from its lower left to its upper right: 0, then 5 and 1, then 10, 6 and 2,
  // and so on to 14.
  EXPECT_EQ(cellsOf(rig->GetPopCandySymbolList()),
            (std::vector{0, 5, 1, 10, 6, 2, 11, 7, 3, 12, 8, 4, 13, 9, 14}));
  EXPECT_EQ(cellsOf(rig->GetAfterPopCandySymbolList()), (std::vector{10, 2}));
}

TEST(Machine1062, TheExtrasSayWhenGamesStartAndEnd) {
  using enum SlotMode;
  struct Case {
    SlotMode mode, exMode;
    int next, baseCandy, freeCandy;
    bool freeStart, starts, ends;
  };
  const Case cases[] = {
      {Normal, Normal, 30, 3, -1, false, false, false},  // the candy that has been played
      {Normal, Normal, 30, 4, -1, false, true, false},
      {Scatter, Normal, 31, -1, 8, false, true, false},
      {Free, Normal, 26, 3, 8, false, false, false},
      {Free, Normal, 29, 3, 8, true, true, false},
      {Free, Normal, 27, 4, -1, true, false, true},
      {Free, Normal, 33, -1, -1, false, false, true},  // an unknown game
      {CollectWin, Normal, 30, 3, -1, false, false, false},
      {CollectWin, Normal, 30, 4, -1, false, true, true},
      {CollectWin, Free, 30, 4, 7, false, false, false},
      {CollectWin, Free, 26, 3, -1, false, false, true},
  };
  SlotRig<SlotMachine1062> rig(1062);
  rig.Enter();
  // These are the candies already played. In normal mode the base candy 3 is therefore old and 4
  // starts a game. During CollectWin exSlotMode says which grid counts: with Free, the new base
  // candy 4 is ignored because the free candy is still 7.
  rig->currentBaseCandyIndex = 3;
  rig->currentFreeCandyIndex = 7;
  for (const Case& each : cases) {
    rig->slotMode = each.mode;
    rig->exSlotMode = each.exMode;
    SetExtras(rig, {{51, each.next}, {56, each.baseCandy}, {102, each.freeCandy}},
              {.free_start = each.freeStart, .free_remained = 3, .free_total = 3});
    // The row number for the failure message comes from the address, which works only because each
    // is a reference into cases.
    EXPECT_EQ(rig->CheckStartMiniGame(), each.starts) << &each - cases;
    EXPECT_EQ(rig->CheckEndMiniGame(), each.ends) << &each - cases;
  }
}

TEST(Machine1062, OnlyAScatterGameThatStartsAnewKeepsItsTotal) {
  SlotRig<SlotMachine1062> rig(1062);
  rig.Enter();
  SetExtras(rig, {});
  for (auto [mode, kept] : {std::pair{SlotMode::Normal, 0}, {SlotMode::Scatter, 500}}) {
    rig->slotMode = mode;
    rig->info1062->TotalScatterFreeCoins = 500;
    // Stopping the routine at once leaves only what it does before its first wait, and the total
    // must be cleared or kept by then.
    rig->StartRoutine(rig->FreespinStartState()).Stop();
    EXPECT_EQ(rig->info1062->TotalScatterFreeCoins, kept);
  }
}

TEST_F(Machine1062Test, MoreFreeSpinsAreAnnouncedBehindTheMiniGameOfTheirGrid) {
  ASSERT_TRUE(player.Play("moreAndGame"));
  EXPECT_EQ(std::ranges::count(player.states, "ExtraspinState"), 1);
}

TEST_F(Machine1062Test, AMiniGameComesBackWithTheWinsOfItsFreeGame) {
  player.Begin("lastSpinThenScatter");
  // The machine is asked for anew each time, so no pointer is carried across leaving and entering.
  auto isInMiniGame = [&] {
    return player.Machine<SlotMachine1062>()->slotMode == SlotMode::UpgradeWin &&
           player.Machine()->CurrentState == SlotMachineState::SPIN_STOP;
  };
  ASSERT_TRUE(player.PlayUntil(isInMiniGame));
  int64_t won = player.Machine<SlotMachine1062>()->info1062->TotalCandyFreeCoins;
  // With a total of 0 the comparison after coming back would prove nothing.
  EXPECT_GT(won, 0);
  ASSERT_TRUE(player.Leave() && player.Enter() && player.PlayUntil(isInMiniGame));
  EXPECT_EQ(player.Machine<SlotMachine1062>()->info1062->TotalCandyFreeCoins, won);
  ASSERT_TRUE(player.Finish());
}

TEST(Machine1062, AWonJackpotShowsItsLargestWinIfTheBetUnlocksIt) {
  SlotMachineInfo1062 info(5, 3, SlotOrientationType::Landscape, JackpotWinType::Normal);
  info.SetData(EnterData{.bets = {100, 200}, .benefit_ranges = std::vector{0, 1}});
  // The first jackpot was won with 9500 but is locked at this bet, so it keeps showing 9000. The
  // second was won twice and shows the larger 700. The total is 9500 + 700 + 600 = 10800; the 40
  // of the feature is left out, because the machine adds that itself.
  info.SetData({.progs = {9000, 500},
                .pays = {{.pay = 9500, .jp = 0},
                         {.pay = 700, .jp = 1},
                         {.pay = 600, .jp = 1},
                         {.ori = 40, .pay = 40, .feature = 2}}},
               1, 5, 3, true);
  EXPECT_EQ(info.jackpotCoins, (std::vector<int64_t>{9000, 700}));
  EXPECT_EQ(info.notProgJackpotCoins, (std::vector<int64_t>{9000, 500}));
  EXPECT_EQ(info.TotalWinCoins, 10800);
}

TEST(Machine1062, HalvesJoinToTheCandyThatTheyShow) {
  SlotRig<SlotMachine1062> rig(1062);
  rig.Enter();
  SpinMatch1062& game = *rig->spinMatchMiniGame;
  game.Set();
  // The table is written from the top row down, while main symbols count from the bottom, hence 2
  // - row below. Halves that fit become one candy, such as 41 and 42 to 141 or 45 and 46 to 145. A
  // 43 beside a 46 yields nothing, so the last row adds no candy.
  const char* rows[][6] = {{"41", "60", "43", "42", "43", "46"},
                           {"41", "42", "45", "46", "47", "44"},
                           {"43", "46", "43", "46", "43", "46"}};
  for (int row = 0; row < 3; ++row)
    for (int reel = 0; reel < 6; ++reel)
      game.reelGroup->GetReel(reel)->ChangeMainSymbol(2 - row, rows[row][reel]);
  RoutineHandle matching = game.StartRoutine(game.MatchSymbolRoutine());
  ASSERT_TRUE(rig.app.Until([&] { return !matching; }));
  std::vector<std::string> completed;
  for (const Ref<Symbol>& candy : game.matchSymbolList) completed.push_back(candy->id);
  EXPECT_EQ(text::Join(completed, " "), "159 141 143 145");
}

// The client works the amounts out as the candies land; the server's come only with the end.
TEST_F(Machine1062Test, LinkCandiesComeToTheAmountsOfTheServer) {
  // A full board pays double, so the server's amount is twice what the candy shows: 600 for a
  // candy of 300. The first tuple names the common base type so that both mini games fit into the
  // list.
  for (auto [round, board, factor] :
       {std::tuple{"upgrade", Ref<CandyGame1062>(machine->upgradeWinMiniGame), 1},
        {"fullBoard", machine->collectWinMiniGame, 2}}) {
    player.Begin(round);
    // The amounts are compared at this moment, before the round is finished and the board is put
    // away.
    ASSERT_TRUE(player.PlayUntil([&] { return machine->isEndMiniGame; }));
    // Keeps the loop below from passing on an empty board.
    EXPECT_GE(board->totalLinkSymbolList.size(), 2u);
    for (auto [cell, candy] : board->totalLinkSymbolList)
      EXPECT_EQ(CandyOf(candy)->dpNum * factor, machine->GetLinkPay(cell)) << round << cell;
    if (factor == 2) {
      ASSERT_TRUE(player.PlayUntil([&] { return player.app.Shows("A full board pays double"); }));
    }
    ASSERT_TRUE(player.Finish());
  }
}

// The reels stop column by column, so the last one may have a lower number.
TEST(Machine1062, TheLastCellOfALinkGameSpinsLong) {
  SlotRig<SlotMachine1062> rig(1062);
  rig.Enter();
  CollectWin1062& game = *rig->collectWinMiniGame;
  // The nine cells form three columns. In the second case 7 is in the middle column and 2 in the
  // last, so 2 stops after 7 and has to be the one with the long spin.
  for (std::vector<int> left : {std::vector{7, 8}, {7, 2}}) {
    std::vector<std::string> ids(9, "62");
    // Only the cells that are still empty spin on; the others keep their candy.
    for (int cell : left) ids[static_cast<size_t>(cell)] = CandyGame1062::EMPTY_SYMBOL_ID;
    game.ContinueRoutine(ids, std::vector<int64_t>(9, 100));
    ASSERT_EQ(game.spinOrder, left);
    std::vector<int> anticipated;
    Object listener;
    game.reelEffect->onReelEffecAppear.Add(
        &listener, [&](int, int reel, Ref<BaseReel>) { anticipated.push_back(reel); });
    game.StartRoutine(game.SpinStartState());
    game.reelGroup->StartSpin(left);
    rig.app.Run(1);
    game.SpinPreStopState(std::vector<std::string>(9, "62"));
    game.reelGroup->StopSpin({{.reelIndex = left[0]}, {.reelIndex = left[1]}});
    ASSERT_TRUE(rig.app.Until([&] { return !game.reelGroup->IsBusy(); }));
    EXPECT_EQ(anticipated, std::vector{left[1]});
  }
}

TEST(Machine1062, PlaysOnAfterOddExtras) {
  SlotRig<SlotMachine1062> rig(1062);
  rig.Enter();
  constexpr std::string_view kGrid = "33,30,26,1,1,2,2,2,2,2,3,3,3,3,3";
  PlayWithExtras(rig, kGrid, "");
  // Here every entry is 99, which is neither a known game nor a cell of the grid. The machine must
  // still come back to normal mode.
  PlayWithExtras(rig, kGrid, text::Join(std::vector<std::string>(EXTRA_COUNT, "99"), ","));
  EXPECT_EQ(rig->slotMode, SlotMode::Normal);
}

}  // namespace
}  // namespace slots::s1062
