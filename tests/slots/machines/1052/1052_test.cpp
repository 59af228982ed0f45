/*
 * Tests a slot machine that has a respin link game, sticky coins with badges and a super bonus, in
 * two ways. PearlRig scripts the server: Queue adds a made-up answer, Spin starts a spin and runs
 * the clock to a named state, and small readers turn badges, cells and logged events into values
 * that are easy to compare. MachinePlayer plays named rounds instead, whose answers the tests do
 * not write. Queued answers are used in order, so a Queue has to come before the spin that needs
 * it.
 */
#include "slots/machines/1052/slot_machine_1052.h"

#include "engine/ui/renderer.h"
#include "slots/machines/1052/link_feature_1052.h"
#include "slots/machines/1052/link_symbols_1052.h"
#include "slots/machines/1052/link_ui_1052.h"
#include "slots/machines/1052/sticky_manager_1052.h"
#include "slots/machines/1052/super_bonus_1052.h"
#include "slots/machines/common/common.h"
#include "slots/machines/support/machine_case.h"
#include "slots/machines/support/odd_extras.h"

namespace slots::s1052 {
namespace {

MACHINE_CASE(1052, .avoid = {"GaugeButton"})

using Values = std::map<int, int64_t>;  // by index

// Starts from 112 zeros with 30 at index 31. The given values are written last, so they can
// replace that 30 too, and at() throws for an index outside 0 to 111.
std::vector<int64_t> ExtrasWith(const Values& values) {
  std::vector<int64_t> extras(112);
  extras[31] = 30;
  for (auto [index, value] : values) extras.at(index) = value;
  return extras;
}

// At a bet of 100, where the coins 12 and 23 pay one bet.
struct PearlRig : SlotRig<SlotMachine1052> {
  // Format takes braces as placeholders, so the braces of the JSON come in as arguments 0 and 2.
  // Both enter and bet have to be filled before Enter() is called.
  PearlRig() : SlotRig(1052) {
    enter = Format(R"({0}"slotid":"1052","bets":[100,200,500],"paylines":[992],"extras":[{1}],
        "benefit_ranges":[0,0,1],"direct_pays":{0}"syms":[12,23],"pays":[100,100]{2},
        "reels":["1,2,3,4","1,2,3,4","1,2,3,4","1,2,3,4","1,2,3,4"]{2})",
                   "{", LudraExtensions::ToEachString(ExtrasWith({})), "}");
    bet = R"({"bet":100,"progs":[90000,9000,5000,900,500]})";
    Enter();
  }

  // The cells that are not named show 1.
  void Queue(const Values& cells, const Values& extras, std::string_view more = {}) {
    // Cells run row by row, five to a row, so 7 is the middle of the second row; one outside 0 to
    // 14 throws. The text in more follows the extras array directly and therefore has to begin
    // with a comma.
    std::vector<int64_t> syms(15, 1);
    for (auto [cell, id] : cells) syms.at(cell) = id;
    answers.push_back(Format(R"({0}"syms":[{1}],"extras":[{2}]{3}{4})", "{",
                             LudraExtensions::ToEachString(syms),
                             LudraExtensions::ToEachString(ExtrasWith(extras)), more, "}"));
  }
  void Spin(std::string_view until = "IdleState") {
    machine->StartSpin();
    RunUntil(until);
    // Callers read badges and cells right after this, so reaching the state is not enough:
    // isAppearEnd() has to hold as well.
    app.Until([&] { return machine->isAppearEnd(); });
  }
  std::vector<int> Badges() {
    std::vector<int> badges;
    for (const auto& entry : machine->stickyManager->GetStickySymbols())
      badges.push_back(entry.symbol->GetBadgeCount());
    return badges;
  }
  std::string Cell(int cell) {
    Ref<Symbol> symbol = SymbolAtCell(*machine->MainMachine()->reelGroup(), cell, true);
    return symbol->id + ":" + symbol->Value();
  }
  // Filters a copy, so the rig's own log stays whole for later calls.
  std::vector<std::string> Events(std::string_view prefix) {
    std::vector<std::string> found = events;
    std::erase_if(found, [&](const std::string& event) { return !event.starts_with(prefix); });
    return found;
  }
};

// Pays are hundredths of the bet: 2 at a bet of 1000 gives 20. From there the ladder climbs by 16
// (20, 36, 52), and a value between two rungs, such as 21, goes to the next rung above. A table
// without the coin's id leaves DP alone. At a bet of 150, 1.5 is cut to 1, and the next rung must
// still be higher.
TEST(Machine1052, LadderOfDirectPays) {
  LinkSymbolManager1052::LinkSymbolInfo coin{.id = "11"};
  coin.SetDirectPay({.syms = {11}, .pays = {2}}, 1000);
  EXPECT_EQ(coin.DP, 20);
  EXPECT_EQ(coin.GetNextDP(36), 52);
  EXPECT_EQ(coin.GetNextDP(21), 36);
  coin.SetDirectPay({.syms = {12}, .pays = {9}}, 5000);
  EXPECT_EQ(coin.DP, 20);
  coin.SetDirectPay({.syms = {11}, .pays = {1}}, 150);
  EXPECT_EQ(coin.DP, 1);
  EXPECT_EQ(coin.GetNextDP(1), 2);
}

TEST(Machine1052, WhatTheExtrasMean) {
  PearlRig rig;
  ExtraInfo1052& extras = *rig->extraInfo;
  auto read = [&](const Values& values) {
    rig->Info->SetData(BetData{.bet = 100, .extras = ExtrasWith(values)});
  };
  read({{30, 4},
        {34, 4},
        {35, 1000},
        {36, 3},
        {37 + 3, -3},
        {57 + 3, 500},
        {37 + 12, -3},
        {57 + 12, 700},
        {37 + 17, -6},
        {57 + 17, 9000},
        {77 + 17, -2}});
  EXPECT_TRUE(extras.IsBonusPointIncreased());
  EXPECT_FALSE(extras.IsSuperFreeFeature());
  // Row 0 is the bottom row. In column 2 that is cell 12 on three rows (2 + 2 * 5) and cell 17 on
  // four (2 + 3 * 5), which is what the last argument switches.
  EXPECT_EQ(extras.GetFreeInfo(2, 0, false)->LinkIndex, 12);
  EXPECT_EQ(extras.GetFreeInfo(2, 0, true)->LinkIndex, 17);
  // A code of -3 stands for jackpot index 2, and its amount is 57 plus the cell. Cell 17 has -6, a
  // wheel, so its jackpot comes from 77 + 17: -2 is index 1, with 9000. Two cells share index 2,
  // and the list keeps the later 700; the overlap list hands out 500, then 700, then 0 when it is
  // used up.
  EXPECT_EQ(extras.GetJackpotList(5), (std::vector<int64_t>{0, 9000, 700, 0, 0}));
  extras.SetOverlapLinkJackpotList();
  for (int64_t amount : {500, 700, 0}) EXPECT_EQ(extras.GetOverlapLinkJackpot(-3), amount);

  // While the super link runs, an answer full of zeros must not wipe what the wheel gave: the ring
  // stays at 3 and the average bet at 333, which is 1000 / 3 cut down. Back in the normal state
  // the same zeros clear the ring to -1.
  extras.OnChangeFeatureState(FeatureKind::SuperLink);
  read({});
  EXPECT_EQ(extras.WheelOuterIndex, 3);
  EXPECT_EQ(extras.AvarageBet, 333);
  EXPECT_TRUE(extras.IsLinkSymbolCombineWild(16, 0));
  EXPECT_FALSE(extras.IsLinkSymbolCombineWild(17, 0));
  read({{34, 7}});  // the middle column; on the board its bottom cell is 17
  EXPECT_TRUE(extras.IsLinkSymbolCombineWild(17, 0));
  extras.OnChangeFeatureState(FeatureKind::Normal);
  read({});
  EXPECT_EQ(extras.WheelOuterIndex, -1);
}

// Extras 0 to 14 hold the badge of a cell and 15 to 29 its amount. Symbol 12 in cell 4 gets no
// badge, so the first spin leaves a single sticky coin.
TEST(Machine1052, BadgesCountDownTogetherAndBelongToTheirBet) {
  PearlRig rig;
  rig.Queue({{0, 23}, {4, 12}}, {{0, 3}, {15, 100}, {19, 100}});
  rig.Spin();
  EXPECT_EQ(rig.Badges(), std::vector{3});
  rig.Queue({}, {{0, 2}, {15, 180}});
  rig.Spin();
  EXPECT_EQ(rig.Badges(), std::vector{2});
  // The second answer names no symbols, so the 23 is still there because it is sticky, now with
  // the new amount.
  EXPECT_EQ(rig.Cell(0), "23:180");
  Values both{{0, 3}, {15, 180}, {7, 3}, {22, 100}};
  rig.Queue({{7, 23}}, both);
  rig.Spin();
  EXPECT_EQ(rig.Badges(), (std::vector{3, 3}));

  rig->SetBet({.bet = 200, .extras = ExtrasWith({})});
  EXPECT_TRUE(rig.Badges().empty());
  EXPECT_FALSE(SymbolAtCell(*rig->reelGroup, 7, true)->isLink);
  // Coming back to the bet, the coins are rebuilt from the extras alone, which carry no symbol id.
  // The amount has to tell it: 100 is what 23 pays.
  rig->SetBet({.bet = 100, .extras = ExtrasWith(both)});
  EXPECT_EQ(rig.Cell(7), "23:100");
  EXPECT_EQ(rig.Cell(0), "22:180");  // no symbol pays that by itself: the first with a badge does

  // These answers go on saying 3 for both coins. Without a new coin the machine has to count down
  // by itself, and after 1 the coins are gone.
  for (std::vector<int> badges : {std::vector{2, 2}, {1, 1}, {}}) {
    rig.Queue({}, both);
    rig.Spin();
    EXPECT_EQ(rig.Badges(), badges);
  }
}

TEST(Machine1052, ABetAnswerThatComesDuringASpinLeavesItsCoins) {
  PearlRig rig;
  rig.Queue({{0, 12}, {7, 12}}, {{15, 200}, {22, 200}});  // at the new bet already
  // The answer is taken out of the rig's queue and handed over by StopSpin further down, so that
  // the bet change with its empty extras falls between the start and the stop of the spin.
  auto answer = Answer<SpinData>(std::exchange(rig.answers, {}).front());
  rig->StartSpin();
  rig.app.Run(0.5);
  rig->SetBet({.bet = 200, .extras = ExtrasWith({})});
  rig->StopSpin(answer);
  rig.RunUntil("IdleState");
  rig.app.Run(1);
  for (int cell : {0, 7}) EXPECT_TRUE(rig.Cell(cell).starts_with("12:")) << rig.Cell(cell);
}

// The coins are paid column by column from the left: cells 0 and 5, then 1, then 14. The three
// coins of the first answer leave 15 - 3 = 12 cells to spin.
TEST(Machine1052, LinkGamePaysInSpinOrder) {
  PearlRig rig;
  // Cell 1 is a wheel that shows Major, without an amount: it pays the jackpot as it was shown.
  Values board{{37, 100}, {37 + 1, -6}, {37 + 5, 250}};
  std::string progs = R"(,"progs":[90000,9000,5000,900,500])";
  rig.Queue({{0, 12}, {1, 34}, {5, 12}}, board, progs + R"(,"link_respin":1)");
  rig.Queue({{8, 35}}, board, progs + R"(,"link_respin":1,"link_respin_cnt":1)");
  // The last answer tells where the wheel in cell 1 stopped (-3) and adds a jackpot coin of 600 in
  // cell 14. Its progs have already dropped to 4000 and 400, so paying from them would be wrong by
  // 1000.
  board.insert({{77 + 1, -3}, {37 + 14, -5}, {57 + 14, 600}});
  rig.Queue({{14, 21}}, board,
            R"(,"link_respin_cnt":2,"earn":5950,"pays":[{"pay":5950,"feature":1}],
               "progs":[90000,9000,4000,900,400])");
  rig.Spin();
  EXPECT_EQ(rig->FeatureState(), FeatureKind::Link);
  EXPECT_EQ(rig->linkFeature->spinOrder.size(), 12u);
  Ref<Symbol> plain = SymbolAtCell(*rig->linkFeature->reelGroup, 2);
  EXPECT_EQ(plain->GetVisualElement()->GetSpriteRenderer()->color, rig->dimmedSymbolData.onColor);
  rig.RunUntil("ResultEndState");
  EXPECT_EQ(rig->linkFeature->linkHUD->CurrentCount(), 1);
  rig.RunUntil("SpinEndState");
  // Drops earlier entries, so that the totals compared below come from the collecting alone.
  rig.events.clear();
  EXPECT_TRUE(rig.app.Sees("Small wheel shows major"));
  rig.RunUntil("LinkRespinEndState");
  // The steps are 100, 250, 5000 for the wheel and 600.
  EXPECT_EQ(rig.Events("total"),
            (std::vector<std::string>{"total 100", "total 350", "total 5350", "total 5950"}));
  EXPECT_EQ(rig->cachedJackpotCoins, (std::vector<int64_t>{90000, 9000, 4000, 900, 400}));
  rig.RunUntil("IdleState");
  EXPECT_EQ(rig->FeatureState(), FeatureKind::Normal);
  EXPECT_EQ(rig.balance, 1000 - 100 + 5950);
}

// Fourteen coins of 100 and a jackpot of 8000 make 9400. The jackpot display shows 8000 while the
// link is paid and returns to the 5000 of progs afterwards.
TEST(Machine1052, FullGridPaysWithoutRespins) {
  PearlRig rig;
  Values cells, extras{{57, 8000}};
  for (int cell = 0; cell < 15; ++cell) {
    cells[cell] = cell == 0 ? 19 : 12;
    extras[15 + cell] = cell == 0 ? -3 : 100;
  }
  rig.Queue(cells, extras, R"(,"link_respin":3,"earn":9400,"pays":[{"pay":9400,"feature":1}],
                              "progs":[90000,9000,5000,900,500])");
  rig.Spin("LinkRespinStartState");
  EXPECT_EQ(rig->cachedJackpotCoins.at(2), 8000);
  // Cleared at the start state, so the list below proves that no respin state lies between start
  // and end.
  rig.states.clear();
  rig.RunUntil("LinkRespinEndState");
  rig.RunUntil("IdleState");
  EXPECT_EQ(rig.states,
            (std::vector<std::string>{"LinkRespinEndState", "ResultEndState", "IdleState"}));
  EXPECT_EQ(rig->linkResultWinCoin, 9400);
  EXPECT_EQ(rig->cachedJackpotCoins.at(2), 5000);
  EXPECT_EQ(rig.balance, 1000 - 100 + 9400);
  rig->SetBet({.bet = 200, .extras = ExtrasWith(extras)});  // a bet whose grid is full, but paid
  EXPECT_FALSE(rig->info1052->IsFixedLink || rig->Info->IsLinkRespinStart);
}

// Fifteen coins of 100 make 1500. The grid fills in the first or in the last free spin, and either
// way the balance stays at 900 until the free spins are over, then grows by 1500 once.
TEST(Machine1052, FullGridWithinFreeSpinsIsPaidOnceAtTheirEnd) {
  Values cells, full;
  for (int cell = 0; cell < 15; ++cell) {
    cells[cell] = 12;
    full[37 + cell] = 100;
  }
  for (int fullAt : {1, 0}) {  // free spins that are left after it
    PearlRig rig;
    rig.Queue({}, {}, R"(,"free_start":true,"free_total":2,"free_remained":2)");
    for (int left : {1, 0}) {
      std::string counters = Format(R"(,"free_total":2,"free_remained":{0})", left);
      if (left == fullAt)
        rig.Queue(cells, full, counters + R"(,"earn":1500,"pays":[{"pay":1500,"feature":1}])");
      else
        rig.Queue({}, {}, counters);
    }
    rig->StartSpin();
    ASSERT_TRUE(rig.app.Until([&] { return rig->CurrentState == "FreespinEndState"; }, 200));
    EXPECT_EQ(rig->FeatureState(), FeatureKind::Free);
    EXPECT_EQ(rig->linkResultWinCoin, 1500);
    EXPECT_EQ(rig.balance, 1000 - 100);
    rig.RunUntil("IdleState");
    EXPECT_EQ(rig->FeatureState(), FeatureKind::Normal);
    EXPECT_EQ(rig.balance, 1000 - 100 + 1500) << fullAt;
  }
}

// The machine adds up the coins one after the other, and its sum has to equal the earn of the
// answer for all six rounds in all three play styles.
TEST(Machine1052, TheCollectedSumIsWhatTheOperatorPays) {
  MachinePlayer player({.id = 1052, .avoid = {"GaugeButton"}});
  ASSERT_TRUE(player.Enter());
  for (PlayStyle style : {PlayStyle::ByHand, PlayStyle::Skipping, PlayStyle::Leaving})
    for (std::string round : {"link", "heldLink", "jackpots", "freeLink", "linkFree", "super"}) {
      player.Begin(round, style);
      ASSERT_TRUE(player.PlayUntil([&] {
        return player.states.size() > 1 && player.states.back() == "LinkRespinEndState";
      }));
      EXPECT_EQ(player.Machine<SlotMachine1052>()->linkResultWinCoin, player.Game().LastSpin().earn)
          << round << " " << static_cast<int>(style);
      ASSERT_TRUE(player.Finish());
    }
}

// The first click falls into a running spin and asks for nothing. The second, when idle, asks for
// 200, and the third finds that bet already set, so one request remains.
TEST(Machine1052, LockedGaugeAsksForItsBetBetweenSpins) {
  PearlRig rig;
  std::vector<int64_t> requests;
  rig->OnTotalBetRequest.Add([&](int64_t bet) { requests.push_back(bet); });
  rig.Queue({}, {});
  rig.Spin("SpinStopState");
  rig->superBonusHUD->OnClickedBtn();
  rig.RunUntil("IdleState");
  rig->superBonusHUD->OnClickedBtn();
  rig->SetBet({.bet = 200});
  rig->superBonusHUD->OnClickedBtn();
  EXPECT_EQ(requests, std::vector<int64_t>{200});
}

TEST(Machine1052, SuperFreeSpinsKeepWildsAndMergedSymbolsOverAVisit) {
  MachinePlayer player({.id = 1052, .avoid = {"GaugeButton"}});
  ASSERT_TRUE(player.Enter());
  player.Begin("super");
  ASSERT_TRUE(player.PlayUntil([&] { return player.app.Shows("the outer ring shows 3"); }));
  EXPECT_EQ(player.Machine<SlotMachine1052>()->FeatureState(), FeatureKind::Wheel);
  ASSERT_TRUE(player.PlayUntil([&] {
    return player.Game().LastSpin().free_remained == 4 &&
           player.states.back() == "ResultStartState";
  }));
  // The machine is looked up inside, because this runs again after a new visit. The ASSERT leaves
  // only this lambda, not the test.
  auto expectWedge = [&] {
    Ref<SlotMachine1052> machine = player.Machine<SlotMachine1052>();
    ReelGroup& reels = *machine->MainMachine()->reelGroup();
    ASSERT_EQ(reels.Row(), 4);
    for (int reel : {1, 3}) {  // the upper cell came with the trigger, and with the first spin
      EXPECT_TRUE(reels.GetReel(reel)->IsStickyMainSymbol(1));
      EXPECT_TRUE(reels.GetReel(reel)->GetMainSymbol(1, true)->isWild);
      EXPECT_TRUE(reels.GetReel(reel)->GetMainSymbol(2, true)->isLink);
      EXPECT_TRUE(machine->stickyManager->IsWildStickyHitSymbol(reel, 2));
    }
    EXPECT_EQ(machine->stickyManager->GetStickySymbols().size(), 3u);
  };
  expectWedge();
  ASSERT_TRUE(player.Leave() && player.Enter());
  // The board is compared once EnterState is over, when the machine has had its chance to restore
  // it.
  ASSERT_TRUE(player.PlayUntil([&] { return player.Machine()->CurrentState != "EnterState"; }));
  expectWedge();
  ASSERT_TRUE(player.PlayUntil([&] {
    return player.Machine<SlotMachine1052>()->FeatureState() == FeatureKind::SuperLink &&
           player.states.back() == "SpinStopState";
  }));
  ASSERT_TRUE(player.Leave() && player.Enter());
  ASSERT_TRUE(player.PlayUntil([&] { return player.Machine()->CurrentState != "EnterState"; }));
  // The visit was broken off in the super link, so the average bet has to be in force again, and
  // it must end with the round.
  EXPECT_TRUE(player.Machine()->GetCurrentAverageBet());
  ASSERT_TRUE(player.Finish());
  EXPECT_FALSE(player.Machine()->GetCurrentAverageBet());
  EXPECT_TRUE(player.app.Shows("Super bonus: 0 of 30"));
  // A merged symbol draws through a delegate, and none may be left on a symbol after the feature.
  for (const Ref<Symbol>& symbol : player.Machine()->object->GetComponentsInChildren<Symbol>(true))
    EXPECT_FALSE(symbol->GetVisualDelegate());
}

// Tries extras that are empty, cut to three numbers, or 97 long where the rig normally sends 112.
TEST(Machine1052, OddExtrasDoNotStopIt) {
  PearlRig rig;
  std::string_view syms = "12,33,1,1,1,2,23,2,2,34,3,3,3,3,21";
  PlayWithExtras(rig, syms, "");
  PlayWithExtras(rig, syms, "3,3,-1");
  for (int64_t value : {-9, 99})  // a full grid, with grades and wedges that don't exist
    PlayWithExtras(rig, syms, LudraExtensions::ToEachString(std::vector(97, value)));
}

}  // namespace
}  // namespace slots::s1052
