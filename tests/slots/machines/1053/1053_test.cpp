/*
 * Tests a bingo slot machine whose reels drop marks on a board of five by five cells, where full
 * lines pay and can lead to mini games and free spins. BingoRig feeds scripted answers or marks
 * cells directly, which suits exact sums and odd input. BingoPlayer plays named rounds against an
 * operator and is used for the order of states and for leaving and coming back in the middle of a
 * round. Cells count row by row, so a cell is its row times five plus its column, and the centre
 * is 12.
 */
#include "slots/machines/1053/slot_machine_1053.h"

#include "engine/text/text.h"
#include "slots/machines/1053/bingo/bingo_feature_1053.h"
#include "slots/machines/1053/bingo/bingo_reward_1053.h"
#include "slots/machines/1053/mini_games/mini_game_1053.h"
#include "slots/machines/1053/views/direct_pay_1053.h"
#include "slots/machines/1053/views/super_bonus_hud_1053.h"
#include "slots/machines/support/machine_case.h"
#include "slots/slot_rig.h"

namespace slots::s1053 {
namespace {

MACHINE_CASE(1053, .asksInAuto = {{"BingoState", "he starts the wheel"}}, .avoid = {"lockObject"})

using Values = std::map<int, int64_t>;  // by index

// Values are written over a list filled with rest; at() throws for an index outside the size.
std::vector<int64_t> Filled(size_t size, int64_t rest, const Values& values) {
  std::vector<int64_t> list(size, rest);
  for (auto [index, value] : values) list.at(index) = value;
  return list;
}
std::string Listed(size_t size, int64_t rest, const Values& values = {}) {
  return "[" + LudraExtensions::ToEachString(Filled(size, rest, values)) + "]";
}

// At a bet of 500 on 50 lines. The bomb 71 is worth 20 line bets; the gauge opens at a bet of
// 1,000.
struct BingoRig : SlotRig<SlotMachine1053> {
  // There is one reel for each cell of the board, all with the same short strip. The text in more
  // is added before the closing brace, so it has to begin with a comma. Balance and both answers
  // must be ready before Enter().
  explicit BingoRig(const Values& extras = {}, int totalBet = 500, const std::string& more = {})
      : SlotRig(1053) {
    balance = 100'000;
    std::vector<std::string> strips(BOARD_SIZE, R"("1,2,10,71")");
    enter = R"({"slotid":"1053","bets":[500,1000],"benefit_ranges":[1],
        "direct_pays":{"syms":[71],"pays":[20]},"paylines":)" +
            Listed(50, 31) + R"(,"extras":)" + Listed(281, 0, extras) + R"(,"reels":[)" +
            text::Join(strips, ",") + "]" + more + "}";
    bet = Format(R"({"bet":{0},"progs":[90000,9000,5000,900,500]})", totalBet);
    Enter();
  }

  // The reels that are not named show 1.
  void Queue(const Values& reels, const Values& extras, const std::string& more = {}) {
    answers.push_back(R"({"progs":[90000,9000,5000,900,500],"syms":)" +
                      Listed(BOARD_SIZE, 1, reels) + R"(,"extras":)" + Listed(281, 0, extras) +
                      more + "}");
  }
  // The logs are emptied first, so a state counts only when this spin reached it. Looking in the
  // log rather than at the current state also catches a state that passes quickly. A timeout is
  // reported, but the test goes on.
  void Spin(std::string_view until = "IdleState") {
    states.clear();
    events.clear();
    machine->StartSpin();
    EXPECT_TRUE(app.Until([&] { return std::ranges::count(states, until) > 0; }, 120))
        << "stays in " << machine->CurrentState;
  }
  Cell1053& Cell(int index) { return *machine->bingoFeature->GetCell(index); }
  // The board is wiped first, so the result depends on the cells named here and on the free
  // centre, which counts as marked.
  BingoResult Mark(std::initializer_list<int> cells) {
    machine->bingoFeature->ClearBingoBoard();
    for (int cell : cells) Cell(cell).HitBomb(false, 100);
    return machine->bingoFeature->Inspect(10);
  }
};

// Coins add to a jackpot or colour. A jackpot takes over from a colour and a colour from a
// jackpot, both keeping the coins, but a second colour does not replace the first. A forced direct
// pay throws away what was there and leaves its 900. The centre keeps its own type 8, and an empty
// update marks nothing.
TEST(Machine1053, MarksMergeInACell) {
  using enum BingoSymbolType;
  struct Case {
    int cell;
    std::vector<Cell1053::UpdateInfo> marks;
    // Minor and Mini share type 5, so the words are needed to tell them apart.
    int type;
    std::string words;
  };
  const Case cases[] = {
      {0, {{.addCoins = 500}, {.type = Minor}}, 5, "Minor+500"},
      {0, {{.type = Red}, {.addCoins = 300}, {.type = Mini}}, 5, "Mini+300"},
      {0, {{.type = Major, .addCoins = 200}, {.type = Blue}}, 3, "Blue+200"},
      {0, {{.type = Red}, {.type = Green}}, 2, "Red"},
      {0, {{.type = Mega}, {.isForceDirectPay = true, .targetCoins = 900}}, 1, "900"},
      {12, {{.addCoins = 700}}, 8, "700"},
      {0, {{}}, 0, "."},
  };
  BingoRig rig;
  for (const Case& each : cases) {
    Cell1053& cell = rig.Cell(each.cell);
    // Most cases use cell 0, so the marks of the case before have to go.
    cell.RemoveSymbol();
    for (const auto& mark : each.marks) cell.UpdateBingoSymbol(CreateType::Normal, mark);
    EXPECT_EQ(ToInt(cell.CurrentType()), each.type) << each.words;
    EXPECT_EQ(cell.InWords(), each.words);
  }
}

TEST(Machine1053, LinesOfTheBoard) {
  BingoRig rig;
  BingoResult result = rig.Mark({2, 7, 17, 10, 11, 14});
  EXPECT_EQ(result.resultType, BingoResult::ResultType::Expect);
  EXPECT_EQ(result.expectBingoLineIndexList, (std::vector{2, 7}));
  EXPECT_EQ(result.expectCellList, (std::vector<Ref<Cell1053>>{&rig.Cell(22), &rig.Cell(13)}));

  result = rig.Mark({0, 6, 18, 24, 4, 8, 16, 20, 1, 2});
  EXPECT_EQ(result.bingoLineCount, 2);
  EXPECT_EQ(result.finalBingoBoard.count(), 9u);
  EXPECT_EQ(result.expectBingoLineIndexList, std::vector{5});
  EXPECT_TRUE(result.expectCellList.empty());

  // The lines of a board that was never paid are forgotten.
  EXPECT_EQ(rig.Mark({0, 1, 2, 3, 4}).finalBingoBoard, BoardMask(0b11111));
}

// A pay with feature 4 is the sum of the bingo parts and must not be added to them: 1000 + 950 +
// 900 = 2850, and the line win of 40 makes 2890.
TEST(Machine1053, TheBingoTotalCountsOnce) {
  BingoRig rig;
  SlotMachineInfo1053& info = *rig->info1053;
  auto answer = [&](const Values& extras, int64_t earn, std::vector<Pay> pays) {
    info.SetData({.earn = earn, .extras = Filled(281, 0, extras), .pays = pays}, 1, 25, 1, false);
  };
  Pay line{.pay = 40}, direct{.pay = 1000, .feature = 1};
  Pay first{.pay = 950, .jp = 3, .feature = 2}, second{.pay = 900, .jp = 3, .feature = 2};

  answer({{195, 1}}, 2890, {line, direct, first, second, {.pay = 2850, .feature = 4}});
  EXPECT_EQ(info.SpinResult.WinCoinsTotal, 2890);
  EXPECT_EQ(info.TotalWinCoins, 2890);
  // Two pays name jackpot 3, and the first amount is the one that is kept.
  EXPECT_EQ(info.cachedJackpotInfo, (std::map<int, int64_t>{{3, 950}}));
  // Without a pay of feature 4 the total is added up from the parts, 1000 + 950.
  answer({{195, 1}}, 1950, {direct, first});
  EXPECT_EQ(info.BingoTotalWin, 1950);

  // With a mini game, the line wins wait for its last answer.
  answer({{195, 1}, {55, 1}}, 40, {line, direct});
  EXPECT_TRUE(info.IsMiniGameStart);
  // One mini game ends here and a red one follows, so the bingo must not count as finished yet.
  answer({{55, 1}, {146, 1}, {173, 5}, {174, 5}}, 0, {});
  EXPECT_TRUE(info.IsMiniGameEnd && info.IsMiniGameRedRestart && !info.IsBingoEnd);
  // The sum of 1300 already holds the 1000 from before the mini game and the 300 won in it. The 40
  // of the first answer joins only now, which gives 1340.
  answer({{145, 1}}, 1300, {{.pay = 300, .feature = 3}, {.pay = 1300, .feature = 4}});
  EXPECT_FALSE(info.IsMiniGame);
  EXPECT_EQ(info.TotalWinCoins, 1340);
}

// A Minor with coins where the first column and the first row cross.
TEST(Machine1053, ASharedJackpotPaysItsStartingValueTheSecondTime) {
  // Extras 0 to 24 hold the symbol of a cell and 25 to 49 its coins in line bets, so 10 is 100
  // here. Cells 4 and 20 are taken out again because the bombs of the spin land there and complete
  // the row and the column.
  Values board{{0, 24}};
  for (int cell : {1, 2, 3, 4, 5, 10, 15, 20}) board[25 + cell] = 10;
  board.erase(25 + 4);
  board.erase(25 + 20);
  BingoRig rig(board);
  // After the bingo, 265 names cell 7 and 268 the symbol 25 that falls there. The 71 in 269 would
  // belong to the cell in 266, which is 0 and so names none.
  rig.Queue({{0, 71}, {4, 71}, {20, 71}}, {{195, 1}, {265, 7}, {268, 25}, {269, 71}},
            R"(,"earn":3250,"pays":[{"pay":1400,"feature":1},{"pay":950,"jp":3,"feature":2},
                {"pay":900,"jp":3,"feature":2}])");
  rig.Spin("BingoEndState");
  // Each line has the bomb in cell 0 (200), three coins of 100 and the bomb at its end (200),
  // which is 700. Cell 0 lies on both lines and counts twice, so 1400 + 950 + 900 = 3250.
  EXPECT_EQ(rig->bingoFeature->bingoReward->rewardPanel->coins, 2 * (200 + 300 + 200) + 950 + 900);
  // The bet is gone but the win is not yet in the balance; it arrives by the time the machine is
  // idle.
  EXPECT_EQ(rig.balance, 99'500);
  rig.app.Until([&] { return rig.states.back() == "IdleState"; }, 60);
  EXPECT_EQ(rig.balance, 99'500 + 3250);
  EXPECT_EQ(rig.Cell(7).InWords(), "Mini");
  EXPECT_FALSE(rig.Cell(0).IsMarked()) << "a 0 after the first cell is an empty place";
}

TEST(Machine1053, BombsSpreadInMegaAndSuperFreeSpins) {
  BingoRig rig;
  auto reached = [&](FeatureType type, std::vector<int> bombs) {
    BingoFeature1053& board = *rig->bingoFeature;
    // Without this the list could still hold the cells of the call before.
    board.ClearFinalExtraTrailCellList();
    RoutineHandle spreading = board.StartRoutine(board.ExtraTrail(type, bombs));
    rig.app.Until([&] { return !spreading; });
    std::vector<int> cells;
    for (const Ref<Cell1053>& cell : board.finalExtraTrailCellList)
      cells.push_back(cell->cellIndex);
    return cells;
  };
  // A bomb reaches all eight neighbours in super free spins. Cell 4 is the upper right corner, so
  // three are on the board; cell 5 follows in number but begins the next row.
  EXPECT_EQ(reached(FeatureType::FreeSuper, {4}), (std::vector{3, 8, 9}));
  // In mega free spins it reaches the four cells beside it. Both bombs touch 6, which is listed
  // once, and 12, the centre, which is left out.
  EXPECT_EQ(reached(FeatureType::FreeMega, {7, 11}), (std::vector{2, 6, 8, 10, 16}));
  EXPECT_TRUE(reached(FeatureType::Free, {7}).empty());
}

// The board stores line bets: 10 at a bet of 500 on 50 lines is 100 coins. Cells 0 to 3 are
// marked, so cell 4 shows the question mark of a place that would complete a line.
TEST(Machine1053, TheBetDecidesBoardAndLock) {
  BingoRig rig({{25, 10}, {26, 10}, {27, 10}, {28, 10}, {50, 6}});
  rig.app.Run(0.1);
  EXPECT_EQ(rig.Cell(0).GetCoins(), 100);
  EXPECT_EQ(rig.Cell(4).InWords(), "?");
  EXPECT_TRUE(rig->superBonusHUD->IsLock);

  std::vector<int64_t> requests;
  rig->OnTotalBetRequest.Add([&](int64_t bet) { requests.push_back(bet); });
  rig->ChangeTotalBetForUnlock();
  // The second call must not ask again while the first request is open.
  rig->ChangeTotalBetForUnlock();
  EXPECT_EQ(requests, std::vector<int64_t>{1000});

  Ref<Symbol> bomb = rig->reelGroup->GetReel(0)->ChangeMainSymbol(0, "71");
  // The glow of a board that is left at once must not appear on the next one.
  rig->SetBet({.bet = 500, .extras = Filled(281, 0, {{25, 1}, {26, 1}, {27, 1}, {28, 1}})});
  // Now 3 line bets of 20 make 60, and the top row is no longer one short, so cell 4 has to be
  // empty. The bomb already on the reel follows the bet too: 20 * 20 = 400.
  rig->SetBet({.bet = 1000, .extras = Filled(281, 0, {{25, 3}, {50, 6}})});
  rig.app.Run(2);
  EXPECT_EQ(rig.Cell(0).GetCoins(), 60);
  EXPECT_EQ(rig.Cell(4).InWords(), ".");
  EXPECT_EQ(bomb->Value(), "400");
  EXPECT_TRUE(rig.app.Shows("step 5 of 13, Mega free spins at step 6"));
}

// The amounts follow the average bet of 1000 in extra 156, not the bet of 500: 10 * 20 = 200
// instead of 100. Filling the board a second time would show up as a larger amount.
TEST(Machine1053, EnteringMegaFreeSpinsFillsTheBoardOnceAtTheAverageBet) {
  BingoRig rig({{25, 10}, {50, 3}, {156, 1000}}, 500, R"(,"free_total":5,"free_remained":3)");
  EXPECT_EQ(rig->JudgeFeatureType(), FeatureType::FreeMega);
  EXPECT_EQ(rig.Cell(0).GetCoins(), 10 * 1000 / 50);
}

// Reels 5 and 21 stand in columns 0 and 1, so the delay belongs to columns 2 and up.
TEST(Machine1053, TwoScattersHoldBackTheOtherColumns) {
  BingoRig rig;
  rig.Queue({{5, 10}, {21, 10}}, {});
  rig.Spin("SpinEndState");
  for (int column = 0; column < COLS; ++column)
    EXPECT_EQ(rig->reelGroup->GetExtraStopDelayTime(column) > 0, column >= 2) << column;
  // Once the scatters have had their time, a symbol in the first column must be released again.
  rig.app.Run(3);
  EXPECT_FALSE(rig->reelGroup->GetReel(5)->GetMainSymbol(0)->IsVisualLocked());
}

// Setting the value anew stands for reusing the coin. The factor 2 must not survive it, or 300
// would read as 600.
TEST(Machine1053, APooledCoinForgetsThatItWasDoubled) {
  BingoRig rig;
  Ref<Symbol> symbol = rig->reelGroup->GetReel(0)->ChangeMainSymbol(0, "61");
  Ref<DirectPaySymbol1053> coin = symbol->GetComponent<DirectPaySymbol1053>();
  symbol->SetValue("300");
  coin->MutipleDirectPay(2, 0);
  EXPECT_EQ(coin->GetDirectPay(), 600);
  symbol->SetValue("300");
  EXPECT_EQ(coin->GetDirectPay(), 300);
}

TEST(Machine1053, OddAnswersDoNotStopIt) {
  const Values cases[] = {
      {{167, 9}, {168, 99}, {169, -4}, {170, 3}, {3, 999}},  // symbols fall beside the board
      {{145, 1}},                                            // a mini game ends that never began
      {{195, 1}, {265, 77}},                                 // a bingo without a line
      {{195, 1}, {70, 12345}},                               // the wheel has no such amount
  };
  BingoRig rig;
  for (const Values& extras : cases) {
    // Column 2 is filled around the free centre, so this bingo has a real line and gets as far as
    // the wheel.
    if (extras.contains(70)) rig.Mark({2, 7, 17, 22});
    rig.Queue({}, extras, R"(,"earn":40,"pays":[{"pay":40}])");
    int64_t before = rig.balance;
    // The wheel waits for a press, so this case can be run only as far as BingoState before the
    // button is used.
    rig.Spin(extras.contains(70) ? "BingoState" : "IdleState");
    if (extras.contains(70)) {
      rig.app.Until([&] { return rig.app.Shows("Spin the wheel"); }, 30);
      rig.app.Press("Spin the wheel");
      EXPECT_TRUE(rig.app.Until([&] { return rig.states.back() == "IdleState"; }, 60));
    }
    // Whatever the extras claim, the balance moves by the bet and the line win of 40. It is read
    // anew for each case because the rig is shared.
    EXPECT_EQ(rig.balance, before - 500 + 40);
  }
}

// --- against the operator

struct BingoPlayer : MachinePlayer {
  BingoPlayer() : MachinePlayer({.id = 1053, .avoid = {"lockObject"}}) {}
  SlotMachine1053& Bingo() { return *Machine<SlotMachine1053>(); }
  int64_t PanelCoins() { return Bingo().bingoFeature->bingoReward->rewardPanel->coins; }
  // Counts only states logged after the call, so a state the machine is already in has to be
  // entered again. The log must not shrink meanwhile, because the subspan starts at its former
  // length.
  [[nodiscard]] bool Reach(std::string_view state) {
    size_t seen = states.size();
    return PlayUntil(
        [&] { return std::ranges::count(std::span(states).subspan(seen), state) > 0; });
  }
  // Writes marked cells as number, colon and content. Besides comparing boards, a test counts the
  // colons to count the cells.
  std::string Board() {
    std::string words;
    for (int cell = 0; cell < BOARD_SIZE; ++cell)
      if (Ref<Cell1053> each = Bingo().bingoFeature->GetCell(cell); each->IsMarked())
        words += Format("{0}:{1} ", cell, each->InWords());
    return words;
  }
};

// The host sets the balance from the answers, so only this shows that the machine adds up right.
TEST(Machine1053, ShowsAndPaysWhatTheOperatorPays) {
  BingoPlayer player;
  ASSERT_TRUE(player.Enter());
  for (const char* round :
       {"tripleWild", "drop", "jackpots", "wheelJackpot", "threeGames", "purpleFull", "bingoFree",
        "greenFree", "freeRed", "freeAll", "super"}) {
    SCOPED_TRACE(round);
    // Looked up again for each round, as a round closes with leaving and entering. The handlers
    // below refer to locals of this round, so they must not run after it.
    SlotMachine1053& machine = player.Bingo();
    int64_t expected = machine.Info->coins - machine.GetCurrentTotalBet(), freeTotal = 0;
    // During free spins the shown total may stay or grow but never fall. The spin that triggers
    // them is left out.
    machine.OnTotalWinCoins.Add([&](int64_t total, float) {
      if (!machine.info1053->IsInFreespins() || machine.Info->IsFreespinStart) return;
      EXPECT_GE(total, freeTotal) << machine.CurrentState;
      freeTotal = total;
    });
    machine.OnEarnCoins.Add([&](int64_t coins) { expected += coins; });
    machine.OnStateChange.Add([&](const std::string& state) {
      // The panel counts up on its own during the show, so at the end it is compared with the
      // total taken from the answer.
      if (state == "BingoEndState") EXPECT_EQ(player.PanelCoins(), machine.info1053->BingoTotalWin);
      if (state == "MiniGameEndState")
        EXPECT_EQ(machine.miniGameFeature->CurrentMiniGame->winPanel->coins,
                  machine.extraManager->extra.winMiniGameCoins);
    });
    ASSERT_TRUE(player.Play(round));
    EXPECT_EQ(machine.Info->coins, expected);

    std::string board = player.Board();
    ASSERT_TRUE(player.Leave() && player.Enter());
    EXPECT_EQ(player.Board(), board) << "the operator has another board";
  }
}

TEST(Machine1053, TheWildInTheCentreTellsHowItMultipliesItsLines) {
  BingoPlayer player;
  ASSERT_TRUE(player.Enter());
  player.Begin("tripleWild");
  ASSERT_TRUE(player.PlayUntil([&] { return player.app.Shows("11:x3"); }));
  ASSERT_TRUE(player.Finish() && player.Play("lose"));
  EXPECT_FALSE(player.app.Shows("11:x3"));
}

// The log is cut down to the states of the three features, so the text fixes their order.
// BingoState comes twice because the bingo goes on after the mini game, and the free spins start
// after its end.
TEST(Machine1053, FreeSpinsWaitBehindTheMiniGame) {
  BingoPlayer player;
  ASSERT_TRUE(player.Enter() && player.Play("greenFree"));
  std::erase_if(player.states, [](const std::string& state) {
    return !state.starts_with("Bingo") && !state.starts_with("MiniGame") &&
           !state.starts_with("Freespin") && state != "ScatterState";
  });
  EXPECT_EQ(text::Join(player.states, " "),
            "BingoStartState BingoState MiniGameStartState MiniGameEndState BingoState "
            "BingoEndState ScatterState FreespinStartState FreespinEndState");
}

TEST(Machine1053, MoreFreeSpinsAreAnnouncedBeforeTheBingo) {
  BingoPlayer player;
  ASSERT_TRUE(player.Enter() && player.Play("freeAll"));
  std::erase_if(player.states, [](const std::string& state) {
    return state != "HitBigwinState" && state != "ExtraspinState" && state != "BingoStartState";
  });
  EXPECT_EQ(text::Join(player.states, " "), "HitBigwinState ExtraspinState BingoStartState");
}

// The visit is broken off inside the mini game, so the strips for the free spins have to be right
// although those begin only later, after a return.
TEST(Machine1053, FreeSpinsBehindAMiniGameHaveTheServersStrips) {
  BingoPlayer player;
  ASSERT_TRUE(player.Enter());
  player.Begin("greenFree");
  ASSERT_TRUE(player.Reach("MiniGameStartState") && player.Reach("SpinEndState"));
  ASSERT_TRUE(player.Leave() && player.Enter() && player.Reach("FreespinStartState"));
  ASSERT_TRUE(player.Reach("SpinStartState"));
  EXPECT_GE(player.Bingo().reelGroup->GetReel(0)->reelStrip.Length(), 24);
  ASSERT_TRUE(player.Finish());
}

// What the panel had counted before the third game must be there after coming back, and the end
// must still match the total, so nothing may be lost or counted twice.
TEST(Machine1053, ComesBackIntoTheThirdMiniGame) {
  BingoPlayer player;
  ASSERT_TRUE(player.Enter());
  player.Begin("threeGames");
  ASSERT_TRUE(player.PlayUntil(
      [&] { return player.Bingo().miniGameFeature->CurrentMiniGameType == MiniGameType::Purple; }));
  ASSERT_TRUE(player.Reach("SpinEndState"));
  int64_t paid = player.PanelCoins();
  ASSERT_TRUE(player.Leave() && player.Enter() && player.Reach("IdleState"));
  EXPECT_EQ(player.PanelCoins(), paid);
  EXPECT_TRUE(player.Bingo().MainMachine()->reelGroup()->GetReel(0)->IsStickyMainSymbol(0));
  ASSERT_TRUE(player.Reach("BingoEndState"));
  EXPECT_EQ(player.PanelCoins(), player.Bingo().info1053->BingoTotalWin);
  ASSERT_TRUE(player.Finish());
}

// The visit ends as the mini game begins. Jackpots shown before it have to be restored and those
// behind it still added for the sums to agree.
TEST(Machine1053, ComingBackKeepsTheJackpotsBeforeAndBehindTheMiniGame) {
  BingoPlayer player;
  ASSERT_TRUE(player.Enter());
  player.Begin("jackpotsAroundBlue");
  ASSERT_TRUE(player.Reach("MiniGameStartState"));
  ASSERT_TRUE(player.Leave() && player.Enter() && player.Reach("BingoEndState"));
  EXPECT_EQ(player.PanelCoins(), player.Bingo().info1053->BingoTotalWin);
}

TEST(Machine1053, ComingBackIntoAMiniGameKeepsTheWinOfTheFreeSpins) {
  BingoPlayer player;
  ASSERT_TRUE(player.Enter());
  player.Begin("freeRed");
  ASSERT_TRUE(player.Reach("MiniGameRedIdle") && player.Reach("SpinEndState"));
  int64_t won = player.Bingo().Info->TotalWinCoins;
  // Without a win so far, the comparison below would hold for 0 and prove nothing.
  ASSERT_GT(won, 0);
  ASSERT_TRUE(player.Leave() && player.Enter());
  EXPECT_EQ(player.Bingo().Info->TotalWinCoins, won);
}

// Mega free spins use a board of their own, and the board of the bet has to come back afterwards.
// The first run is interrupted by leaving, the second has a mini game and no interruption.
TEST(Machine1053, ResumedMegaFreeSpinsLeaveNothingBehind) {
  BingoPlayer player;
  ASSERT_TRUE(player.Enter() && player.Play("drop"));
  player.Begin("mega");
  ASSERT_TRUE(player.Reach("FreespinStartState"));
  std::string own = player.Board();
  ASSERT_TRUE(player.Leave() && player.Enter() && player.Finish());
  EXPECT_EQ(player.Board(), own);
  EXPECT_TRUE(player.app.Shows("Unlock the super bonus")) << "the bet is still the lowest";

  player.Begin("megaGreen");
  ASSERT_TRUE(player.Reach("FreespinStartState"));
  own = player.Board();
  ASSERT_TRUE(player.Finish());
  EXPECT_EQ(player.Board(), own) << "the mini game was won on the other board";

  // The next run begins with three symbols beside the wheel.
  player.Begin("mega");
  ASSERT_TRUE(player.Reach("FreespinStartState") && player.Reach("SpinStopState"));
  // Four colons are four marked cells, the wheel included. More would be marks left over from an
  // earlier run.
  EXPECT_EQ(std::ranges::count(player.Board(), ':'), 4) << player.Board();
}

// The rig plays at 1000, where the gauge is open.
TEST(Machine1053, TheArrowClimbsToTheSuperStepAndBeginsAnew) {
  BingoRig rig({}, 1000);
  SuperBonusHUD1053& hud = *rig->superBonusHUD;
  // Each move starts where the last one ended. After 12 a named 0 means the last step, 13, and
  // from there a named 4 must not bring the arrow back down.
  for (auto [named, reached] : {std::pair{3, 3}, {12, 12}, {0, 13}, {4, 13}}) {
    RoutineHandle moving = rig->StartRoutine(hud.NextStep(named));
    ASSERT_TRUE(rig.app.Until([&] { return !moving; }));
    EXPECT_EQ(hud.stepValue, reached);
    EXPECT_FLOAT_EQ(hud.arrow->object->Position().x, hud.gauge->GetStep(reached)->Position().x);
    // Step 4 is dark while the arrow stands on 3 and lit from then on, until Reset puts it out and
    // hides the arrow.
    EXPECT_EQ(hud.gauge->GetStep(4)->IsOn, reached >= 4);
  }
  hud.Reset();
  EXPECT_FALSE(hud.arrow->IsActive() || hud.gauge->GetStep(4)->IsOn);
}

}  // namespace
}  // namespace slots::s1053
