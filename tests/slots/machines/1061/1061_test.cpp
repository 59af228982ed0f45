/*
 * Checks how a link game is built from one flat list of 213 numbers, which carries pots, row
 * locks, coin amounts, upgrades and jackpots. Some tests write the list by hand: PandaRig either
 * puts it straight into the machine's info or queues it as a server answer, then plays the link
 * game and gathers the sums shown. Others play named rounds and compare the machine's own sum and
 * counters with the operator's. The upgrade walk and the chain outline are plain calculations and
 * are tested without playing.
 */
#include "slots/machines/1061/slot_machine_1061.h"

#include "engine/content/assets.h"
#include "slots/machines/1061/chain_controller_1061.h"
#include "slots/machines/1061/link_feature_1061.h"
#include "slots/machines/1061/link_symbol_manager_1061.h"
#include "slots/machines/1061/pots_1061.h"
#include "slots/machines/support/machine_case.h"

namespace slots::s1061 {
namespace {

MACHINE_CASE(1061, .avoid = {"GaugeButton", "JackpotLock"})

using Values = std::map<int, int64_t>;  // by index
using Amounts = std::vector<int64_t>;
// Offsets into the extras. The blocks from kPay on have one entry for each of the 40 cells of the
// link grid, which is why they lie 40 or a multiple of it apart and the last one ends at 213. Cell
// 22, for example, has its pay at 35, its upgrade at 75 and its result at 195.
constexpr int kPots = 5, kLocks = 8, kPay = 13, kUpgrade = 53, kUpgradeId = 93, kResult = 173;

// An index outside the list throws, because at() checks it, so a wrong offset cannot pass
// unnoticed.
Amounts Filled(size_t size, int64_t rest, const Values& values) {
  Amounts list(size, rest);
  for (auto [index, value] : values) list.at(index) = value;
  return list;
}

// At a bet of 100, where the coins 21 and 41 pay 50, and 22 pays 100.
struct PandaRig : SlotRig<SlotMachine1061> {
  // The text in entered is pasted directly behind the opening brace, so it must be empty or end
  // with a comma.
  explicit PandaRig(const std::string& entered = {}) : SlotRig(1061) {
    enter = "{" + entered +
            R"("slotid":"1061","bets":[100,200,500],"paylines":[992],"benefit_ranges":[0,0,1],
        "direct_pays":{"syms":[21,22,41],"pays":[50,100,50]},
        "reels":["1,2,3,4,5","1,2,3,4,5","1,2,3,4,5","1,2,3,4,5","1,2,3,4,5"]})";
    bet = R"({"bet":100,"progs":[90000,9000,5000,900,500]})";
    Enter();
  }

  // Skips the spin and its states. The result refers to the machine's own object, so a later Read
  // can change what an earlier reference shows.
  ExtraInfo1061& Read(const Values& extras) {
    machine->Info->SetData(BetData{.bet = 100, .extras = Filled(213, 0, extras)});
    machine->extraInfo->OnUpdateInfo();
    return *machine->extraInfo;
  }
  // The cells that are not named show 1.
  void Queue(size_t cells, const Values& syms, const Values& extras, std::string_view more = {}) {
    // The braces of the JSON come in as arguments, since Format reads braces in the pattern as
    // placeholders. The text in more follows the extras directly and has to begin with a comma.
    answers.push_back(Format(R"({0}"syms":[{1}],"extras":[{2}]{3}{4})", "{",
                             LudraExtensions::ToEachString(Filled(cells, 1, syms)),
                             LudraExtensions::ToEachString(Filled(213, 0, extras)), more, "}"));
  }
  // Plays to the end of a link game, and returns the sums that its collection has shown.
  Amounts Collect() {
    Amounts totals;
    Object listener;
    // Sums of zero are dropped, so the list holds only what the collection adds up.
    machine->OnTotalWinCoins.Add(&listener, [&](int64_t coins, float) {
      if (coins > 0) totals.push_back(coins);
    });
    machine->StartSpin();
    // IdleState also follows a spin without a link game. Waiting for the end of the respins first
    // proves that one was played.
    EXPECT_TRUE(app.Until([&] { return machine->CurrentState == "LinkRespinEndState"; }, 200));
    RunUntil("IdleState");
    return totals;
  }
};

TEST(Machine1061, WhatTheExtrasMean) {
  PandaRig rig;
  // Gives the pots levels to compare with. In the next reading index 0 rises from 1 to 2, which is
  // an upgrade and reads as level 3 because the levels count from one, while index 1 falls from 2
  // to 0.
  rig.Read({{0, 1}, {1, 2}});
  ExtraInfo1061& extras = rig.Read({{0, 2},
                                    {3, 10},
                                    {kPots, 5},
                                    {kPay + 3, -1},
                                    {kResult + 3, 500},
                                    {kPay + 8, -1},
                                    {kResult + 8, 700},
                                    {kPay + 12, -1},
                                    {kResult + 12, 900},
                                    {kPay + 13, -77}});
  EXPECT_EQ(extras.PurplePotLevel, 3);
  EXPECT_TRUE(extras.PurplePotUpgrade);
  EXPECT_FALSE(extras.RedPotUpgrade);
  // The pots are bits: 5 is 4 + 1 and includes two of the three, and 7 includes all of them, which
  // makes a super link.
  EXPECT_TRUE(extras.IncludePurplePot() && extras.IncludeBluePot());
  EXPECT_FALSE(extras.IncludeRedPot() || extras.IsSuperLink());
  // Cells run row by row with five to a row, so cell 39 is on reel 39 % 5 = 4. Main symbols count
  // from the bottom, so cell 0, in the top one of eight rows, is number 7.
  EXPECT_EQ(extras.GetRespinInfo(39)->ReelIndex, 4);
  EXPECT_EQ(extras.GetRespinInfo(0)->MainSymbolIndex, 7);
  // Three cells hold the same jackpot with 500, 700 and 900, and the list shows 900. The value -77
  // names no jackpot and leaves the second entry at 0.
  EXPECT_EQ(extras.GetJackpotList(2), (Amounts{900, 0}));
  // A held amount covers the new one, while an entry of 0 lets it through: 900 stays and 70 is
  // taken over.
  rig->DispatchChangeJackpotCoins({800, 70});
  EXPECT_EQ(rig->cachedJackpotCoins, (Amounts{900, 70}));
  extras.SetOverlapLinkJackpotList([](int cell) { return cell != 8; });  // in a closed row
  // Each call uses up one amount. The 700 of cell 8 was filtered out, and when nothing is left the
  // answer is 0.
  for (int64_t amount : {500, 900, 0}) EXPECT_EQ(extras.GetOverlapLinkJackpot(-1), amount);
  EXPECT_TRUE(rig.Read({{3, 10}, {kPots, 7}}).IsSuperLink());
}

TEST(Machine1061, AnUpgradeReachesTheCellsThatConnectToIt) {
  struct Case {
    int cell;
    std::vector<int> upgraded, reached;
  };
  // The grid is five cells wide. From 12 the walk reaches its neighbours and, through them, cells
  // further on, but not the lone 30. Cell 5 follows 4 in number yet lies in the next row, so it
  // does not connect. The starting cell is listed only if it is upgraded itself and another
  // upgraded cell leads back to it, as 17 does.
  for (const Case& each : std::vector<Case>{{12, {7, 8, 11, 13, 30}, {11, 13, 8, 7}},
                                            {4, {5}, {}},
                                            {12, {12}, {}},
                                            {12, {12, 17}, {17, 12}}}) {
    ExtraInfo1061::UpgradeSymbolInfo upgrade;
    upgrade.SetInfo(each.cell, 22, 100);
    upgrade.UpdateSyms(each.upgraded);
    EXPECT_EQ(upgrade.UpgradeSyms, each.reached);
  }
}

TEST(Machine1061, ValuesFollowTheBet) {
  PandaRig rig;
  rig.Queue(20, {{7, 41}}, {{0, 1}});
  rig->StartSpin();
  rig.RunUntil("IdleState");
  EXPECT_TRUE(rig.app.Shows("41:50"));
  EXPECT_TRUE(rig.app.Sees("Pots: purple 2, red 1, blue 1"));

  int64_t requested = 0;
  // The button only asks for a bet, which is recorded here. The bet of 500 is then set by hand,
  // and coin 41 must show 50 * 500 / 100 = 250.
  rig->OnTotalBetRequest.Add([&](int64_t bet) { requested = bet; });
  rig->superBonusUI->OnClickedBtn();
  EXPECT_EQ(requested, 200);
  rig->SetBet({.bet = 500});
  EXPECT_TRUE(rig.app.Shows("41:250"));
  EXPECT_FALSE(rig->superBonusUI->IsLock());
}

TEST(Machine1061, CollectsOpenRowsByColumnAlsoWhatLandsLast) {
  PandaRig rig;
  // The pays are powers of ten, so each sum tells which coins are in it. Cell 1 of the small grid
  // is cell 21 of the large one, whose lower four rows it fills. By column the order is 35, 21,
  // 17, 39, which gives 10, 11, 111 and 1111; the 10000 of cell 2 must not appear.
  Values extras{{kPots, 1},      {kLocks, 9},     {kLocks + 1, 9},
                {kLocks + 2, 9}, {kLocks + 3, 2}, {kPay + 21, 1}};
  rig.Queue(20, {{1, 41}}, extras, R"(,"link_respin":1)");
  // Two coins on open rows unlock the row of cell 17; that of cell 2 stays locked.
  extras.insert({{kPay + 2, 10000}, {kPay + 17, 100}, {kPay + 35, 10}, {kPay + 39, 1000}});
  rig.Queue(40, {{2, 21}, {17, 21}, {35, 21}, {39, 21}}, extras, R"(,"link_respin_cnt":1)");
  EXPECT_EQ(rig.Collect(), (Amounts{10, 11, 111, 1111}));
  EXPECT_EQ(rig->MainMachine()->reelGroup(), rig->reelGroup);
}

TEST(Machine1061, JackpotsPayTheirValueFromBeforeTheReset) {
  // A wheel that stops on the major jackpot, and a mini that an upgrade reaches. Without an amount
  // the wheel pays the jackpot as it was shown.
  for (auto [amount, major] : {std::pair{0, 5000}, {5200, 5200}}) {
    PandaRig rig;
    // A negative pay names a jackpot counted from the top, so -5 is the mini. Cells 20 and 22 are
    // cells 0 and 2 of the first answer.
    Values extras{{kPots, 6}, {kPay + 20, 31}, {kPay + 22, -5}};
    rig.Queue(20, {{0, 74}, {2, 93}}, extras,
              R"(,"link_respin":1,"progs":[90000,9000,5000,900,500])");
    extras.insert({{kResult + 20, amount}, {kResult + 22, 510}});
    extras.insert({{kUpgrade + 22, 100}, {kUpgradeId + 23, 22}});
    // This answer already has the jackpots after their reset, 4000 and 400. They may become
    // visible only after the collection, which still pays the old values: first the major, then
    // 510 for the mini plus its upgrade of 100, and then nothing for cell 23.
    rig.Queue(40, {{23, 36}}, extras, R"(,"link_respin_cnt":1,"progs":[90000,9000,4000,900,400])");
    // The upgrade itself adds nothing.
    EXPECT_EQ(rig.Collect(), (Amounts{major, major + 610, major + 610}));
    EXPECT_EQ(rig->cachedJackpotCoins, (Amounts{90000, 9000, 4000, 900, 400}));
  }
}

TEST(Machine1061, AResumedGameShowsTheJackpotThatItHolds) {
  // Enters in the middle of a link game, with one of two respins played. The 7,777 that cell 22
  // holds has to cover the 5,000 of the bet answer.
  Amounts extras = Filled(213, 0, {{kPots, 4}, {kPay + 22, -3}, {kResult + 22, 7777}});
  PandaRig rig(Format(R"("link_respin":2,"link_respin_cnt":1,"extras":[{0}],)",
                      LudraExtensions::ToEachString(extras)));
  EXPECT_TRUE(rig.app.Shows("31:major"));
  EXPECT_TRUE(rig.app.Shows("Major: 7,777"));
}

TEST(Machine1061, TheCollectedSumIsWhatTheOperatorPays) {
  MachinePlayer player({.id = 1061, .avoid = {"GaugeButton", "JackpotLock"}});
  ASSERT_TRUE(player.Enter());
  for (PlayStyle style : {PlayStyle::ByHand, PlayStyle::Skipping, PlayStyle::Leaving})
    for (std::string round : {"purple", "red", "blue", "mix", "super"}) {
      player.Begin(round, style);
      // The size is tested first because back() must not be called on an empty list.
      ASSERT_TRUE(player.PlayUntil([&] {
        return player.states.size() > 1 && player.states.back() == "LinkRespinEndState";
      }));
      // Compared before Finish, while the operator's last spin is still the one that ended this
      // link game.
      EXPECT_EQ(player.Machine<SlotMachine1061>()->linkResultWinCoin, player.Game().LastSpin().earn)
          << round;
      ASSERT_TRUE(player.Finish());
    }
}

TEST(Machine1061, OnlySymbolsOnOpenRowsResetTheCounter) {
  MachinePlayer player({.id = 1061, .avoid = {"GaugeButton", "JackpotLock"}});
  ASSERT_TRUE(player.Enter());
  player.Begin("purple");
  // The count of ResultStartState runs on from Begin, so each entry looks one spin further. In the
  // last one the counter falls from 4 to 3 and row 3 still needs 1: nothing has landed on an open
  // row.
  for (auto [spins, respins, lock] :
       {std::tuple(2, "Respins left: 4", "Row 4 is locked: 2 more"),
        std::tuple(3, "Respins left: 4", "Row 3 is locked: 1 more"),
        std::tuple(4, "Respins left: 3", "Row 3 is locked: 1 more")}) {
    ASSERT_TRUE(player.PlayUntil(
        [&] { return std::ranges::count(player.states, "ResultStartState") == spins; }));
    EXPECT_TRUE(player.app.Shows(respins)) << spins;
    EXPECT_TRUE(player.app.Shows(lock)) << spins;
  }
}

TEST(Machine1061, ChainsFollowTheOutlineOfOneGroup) {
  using Chain = ChainController1061;
  using Outline = std::vector<Chain::TilePos>;
  // Corners are given as column and height, and the heights grow upwards: cell 0 spans 8 to 9 and
  // cell 35 spans 1 to 2. The outline starts at the lower left and runs clockwise through every
  // corner, also on straight edges. Cell 31 touches 35 only diagonally, so it belongs to another
  // group and is left out.
  for (const auto& [cells, outline] : std::vector<std::pair<std::vector<int>, Outline>>{
           {{}, {}},
           {{0}, {{0, 8}, {0, 9}, {1, 9}, {1, 8}}},
           {{35, 31}, {{0, 1}, {0, 2}, {1, 2}, {1, 1}}},
           {{30, 35, 36}, {{0, 1}, {0, 2}, {0, 3}, {1, 3}, {1, 2}, {2, 2}, {2, 1}, {1, 1}}}})
    EXPECT_TRUE(Chain::CalculateLinePosition(Chain::SetLineList(cells)) == outline) << cells.size();

  PandaRig rig;
  rig->linkFeature->object->SetActive(true);
  auto chain = rig->object->GetComponentInChildren<Chain>();
  chain->DrawLine({35, 36}, false);
  auto line = chain->lineRendererTarget->GetComponentInChildren<LineRenderer>();
  // Two cells side by side have an outline of six edges.
  EXPECT_EQ(line->GetMaterial()->numbers.at("_TileValue"), 6);
  chain->Initialize();
  EXPECT_FALSE(chain->lineRendererTarget->GetComponentInChildren<LineRenderer>());
}

TEST(Machine1061, OddExtrasDoNotStopIt) {
  PandaRig rig;
  // The lists are empty, too short, negative throughout and too large throughout.
  for (const Amounts& extras : {Amounts(), Amounts(100, 3), Amounts(213, -9), Amounts(213, 77)}) {
    std::string list = LudraExtensions::ToEachString(extras);
    auto answer = [&](size_t cells, const Values& syms, std::string_view counters) {
      return Format(R"({0}"syms":[{1}],"extras":[{2}],{3}{4})", "{",
                    LudraExtensions::ToEachString(Filled(cells, 1, syms)), list, counters, "}");
    };
    rig.answers = {answer(20, {{0, 41}, {1, 54}}, R"("link_respin":2)"),
                   answer(40, {{30, 34}, {31, 36}}, R"("link_respin":1,"link_respin_cnt":1)"),
                   answer(40, {{32, 35}}, R"("link_respin_cnt":2)")};
    rig->StartSpin();
    // Both conditions are needed: IdleState alone could be met before all three answers have been
    // played.
    EXPECT_TRUE(rig.app.Until(
        [&] { return rig.answers.empty() && rig->CurrentState == "IdleState"; }, 600));
    EXPECT_EQ(rig->CurrentReelMode, ReelMode::Regular);
  }
}

}  // namespace
}  // namespace slots::s1061
