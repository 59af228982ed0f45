/*
 * Tests the mini slots of the 1051 machine, its locked super bonus gauge and its diamond jackpot
 * display. MiniRig answers with hand-written extras, for single spins and odd lists. MiniPlayer
 * plays named features and counts the answers, which lets a test leave and come back at a chosen
 * spin. What a mini slot feature has won so far survives such a break through Preferences and
 * MiniSlotRecord, so several tests check that these are cleared in time.
 */
#include "slots/machines/1051/slot_machine_1051.h"

#include "engine/io/preferences.h"
#include "slots/machines/1051/mini_slot_feature_1051.h"
#include "slots/machines/1051/mini_slot_record_1051.h"
#include "slots/machines/support/machine_case.h"
#include "slots/machines/support/odd_extras.h"

namespace slots::s1051 {
namespace {

MACHINE_CASE(1051, .avoid = {"superBonusLockView"})

using Words = std::vector<std::string>;

struct MiniPlayer : MachinePlayer {
  MiniPlayer() : MachinePlayer({.id = 1051, .avoid = {"superBonusLockView"}}) {
    EXPECT_TRUE(Enter());
  }
  // The machine is looked up on each use and not stored, because leaving and entering again may
  // replace it.
  SlotMachine1051* operator->() { return Machine<SlotMachine1051>().Get(); }
  bool Until(std::string_view words) {
    return PlayUntil([&] { return Clock::Frame() % 10 == 0 && app.Shows(words); });
  }
  // States come back with every spin, so the number of answers is needed to tell which spin is
  // meant.
  bool UntilState(std::string_view state, int answers) {
    return PlayUntil(
        [&] { return Game().Answers() == answers && Machine()->CurrentState == state; });
  }
};

struct MiniRig : SlotRig<SlotMachine1051> {
  explicit MiniRig(int miniSlot = 0) : SlotRig(1051) {
    // Index 0 is the gauge, 4 of 10 here, and index 1 takes the mini slot given by the test. The
    // enter and bet texts must be set before Enter is called.
    enter = Format(R"({0}"slotid":"1051","bets":[100,200,500],"paylines":[992],
        "extras":[4,{1},0,0,0,0,0,2,0,10,20,30,40,50],
        "reels":["1,2,3,4","1,2,3,4","1,2,3,4","1,2,3,4","1,2,3,4"]{2})",
                   "{", miniSlot, "}");
    bet = R"({"bet":100,"progs":[900,800,700,600,500,400]})";
    Enter();
  }
};

TEST(Machine1051, RowsOfThePayTable) {
  // A 0 does not spoil a line: 29, 29 and 0 still find row 5, and three of them have row 7. The
  // mix of 26 and 29 has no row and gives -1.
  for (const auto& [line, row] : std::vector<std::pair<Words, int>>{{{"26", "26", "26"}, 1},
                                                                    {{"26", "0", "28"}, 0},
                                                                    {{"29", "29", "0"}, 5},
                                                                    {{"30", "29", "30"}, 4},
                                                                    {{"0", "0", "0"}, 7},
                                                                    {{"26", "29", "26"}, -1}})
    EXPECT_EQ(MiniSlotFeature1051::GetPaytableIndex(line), row)
        << LudraExtensions::ToEachString(line);
}

TEST(Machine1051, LockAsksForItsBetOnceAtATime) {
  MiniRig rig;
  std::vector<int64_t> requests;
  rig->OnTotalBetRequest.Add([&](int64_t bet) { requests.push_back(bet); });
  rig.app.Step();
  EXPECT_TRUE(rig->superBonusLockView->IsActiveSelf());
  EXPECT_FALSE(rig->superBonusGage->Children()[0]->IsActiveSelf());
  rig->ChangeTotalBetForUnlock();
  // The first request is still open, so the second call must not send another. The bet asked for
  // is 500, the highest of the three in the enter answer.
  rig->ChangeTotalBetForUnlock();
  EXPECT_EQ(requests, std::vector<int64_t>{500});
  rig->SetBet({.bet = 500});
  EXPECT_FALSE(rig->superBonusLockView->IsActiveSelf());
  EXPECT_TRUE(rig.app.Shows("Super bonus gauge: 4 of 10"));
}

TEST(Machine1051, AFeatureWhoseLastSpinWasDealtIsOver) {
  // With -1 as its mini slot the machine enters on its main reels. The next spin must not end a
  // feature that is already over.
  MiniRig rig(-1);
  EXPECT_EQ(rig->MainMachine()->reelGroup(), rig->reelGroup);
  rig.Spin(R"({"extras":[4,0,0,0,0,0,0,2,0,10,20,30,40,50]})");
  EXPECT_EQ(std::ranges::count(rig.states, "MiniSlotFeatureEndState"), 0);
}

TEST(Machine1051, DiamondJackpotShowsItsWinOnlyInTheMiniSlots) {
  // The value at index 1 of the answer decides what stands in the display when the reels stop: the
  // win of 77 for -1, or the jackpot's own 20 from the extras for 0. Once idle, both cases show
  // 20.
  for (auto [miniSlot, shown] : {std::pair{-1, 77}, {0, 20}}) {
    MiniRig rig;
    rig.Spin(Format(R"({0}"earn":77,"progs":[9,8,7,6,5],"pays":[{0}"pay":77,"jp":1{2}],
        "extras":[0,{1},0,0,0,0,0,0,0,10,20,30,40,50]{2})",
                    "{", miniSlot, "}"),
             "SpinStopState");
    EXPECT_EQ(rig->topDiaJackpotHUD->GetCoins(1), shown);
    rig.RunUntil("IdleState");
    EXPECT_EQ(rig->topDiaJackpotHUD->GetCoins(1), 20);
  }
}

TEST(Machine1051, OddExtras) {
  MiniRig rig;
  // One machine plays all the lists, from empty and short ones to values far out of range or below
  // zero. An answer that upset its state would show in a later spin or in the reels checked at the
  // end.
  for (std::string_view extras : {"", "0,2", "99,-1,1,1,1,1,1,99", "0,1,-3", "0,7,0,0,0,0,0,-5"})
    PlayWithExtras(rig, "1,1,1,1,1,2,2,2,2,2,3,3,3,3,3", extras);
  EXPECT_EQ(rig->MainMachine()->reelGroup(), rig->reelGroup);
}

TEST(Machine1051, MiniSlotsPlayInTurnAndRememberTheirWins) {
  MiniPlayer player;
  player.Begin("mini");
  for (std::string_view words : {"Diamonds on reel 2: 2", "Diamonds on reel 4: 1",
                                 "Mini slot 2: spin 1/2", "Pay table: a mix of 26, 27 and 28"})
    ASSERT_TRUE(player.Until(words)) << words;
  ASSERT_TRUE(player.UntilState("ResultEndState", 2));
  // The player leaves after the second answer. On the return the machine has to show spin 1/2
  // again before it goes on to 2/2.
  ASSERT_TRUE(player.Leave() && player.Enter());
  ASSERT_TRUE(player.Until("Mini slot 2: spin 1/2") && player.Until("Mini slot 2: spin 2/2"));
  ASSERT_TRUE(player.UntilState("ResultEndState", 3));
  ASSERT_TRUE(player.Leave() && player.Enter());
  // The count is still 3, so at the start of the repeated spin no new answer has been asked for.
  ASSERT_TRUE(player.UntilState("SpinStartState", 3));
  EXPECT_TRUE(player.app.Shows("Mini slot 2: spin 2/2"));
  for (std::string_view words : {"Mini slot 4 is playing", "The mini slots pay"})
    ASSERT_TRUE(player.Until(words)) << words;
  // The three wins are 1, 2 and 4 times the total bet. The sum comes out at 7 only if both breaks
  // neither lose a win nor count one twice.
  EXPECT_EQ(player->miniSlotFeatureWinCoin, (1 + 2 + 4) * player.Game().TotalBet());
  ASSERT_TRUE(player.Finish());
  // The default of -1 tells a stored 0 from a key that is not there.
  EXPECT_EQ(Preferences::GetInt("KEY_SLOT_1051_MINI_SPIN_TOTAL_COUNT_1", -1), 0);
}

TEST(Machine1051, FeatureLeftAfterItsLastSpinIsForgotten) {
  MiniPlayer player;
  player.Begin("mini");
  ASSERT_TRUE(player.UntilState("SpinStopState", 4));
  // Makes sure that there is a record to forget; without it the last check could pass for the
  // wrong reason.
  ASSERT_TRUE(MiniSlotRecord::IsRestartMiniSlot());
  ASSERT_TRUE(player.Leave() && player.Enter());
  EXPECT_FALSE(MiniSlotRecord::IsRestartMiniSlot());
}

TEST(Machine1051, FreeSpinsWaitForTheMiniSlots) {
  MiniPlayer player;
  player.Begin("miniThenFree");
  ASSERT_TRUE(player.UntilState("MiniSlotFeatureStartState", 5));
  // The second feature has to start from 0, or the coins of the first would be paid again with it.
  EXPECT_EQ(Preferences::GetString("KEY_SLOT_1051_MINI_HIT_COINS"), "0") << "of the first feature";
  ASSERT_TRUE(player.Until("More free spins"));
  EXPECT_EQ(PopupSystem::Instance().object->GetComponentInChildren<FreeSpinPopup>()->freeSpinCount,
            1);
  ASSERT_TRUE(player.Finish());
  EXPECT_EQ(player->miniSlotFeatureWinCoin, 0) << "the free spins before it have won, not these";
  const std::string mini = "MiniSlotFeatureEndState";
  Words expected{mini, "FreespinStartState", mini, "ExtraspinState", mini, "FreespinEndState"};
  // States that are not in the expected list are dropped, but repeats are kept. The comparison
  // thus proves that each mini slot feature ends before the free spins start, are extended or
  // finish.
  std::erase_if(player.states,
                [&](const std::string& state) { return std::ranges::count(expected, state) == 0; });
  EXPECT_EQ(player.states, expected);
}

}  // namespace
}  // namespace slots::s1051
