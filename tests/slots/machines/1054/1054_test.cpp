/*
 * Tests machine 1054: frames collected over rounds of ten spins, the link game, free spins and the
 * super bonus. FrameRig queues a hand-made answer, starts a spin, runs it to IdleState and then
 * reads the frame objects directly. CloverPlayer plays rounds by name and compares the screen, the
 * link panel and the recorded states with the spin result. The extras are one flat list read by
 * index, so ExtrasWith builds a usable list and a test overrides the entries it is about.
 */
#include "slots/machines/1054/slot_machine_1054.h"

#include "slots/machines/1054/displays_1054.h"
#include "slots/machines/1054/extra_data_1054.h"
#include "slots/machines/1054/framehold_feature_1054.h"
#include "slots/machines/1054/frames_1054.h"
#include "slots/machines/1054/link_feature_1054.h"
#include "slots/machines/1054/super_bonus_1054.h"
#include "slots/machines/common/common.h"
#include "slots/machines/support/machine_case.h"
#include "slots/machines/support/odd_extras.h"

namespace slots::s1054 {
namespace {

MACHINE_CASE(1054)

using Values = std::map<int, int64_t>;  // by index
using Words = std::vector<std::string>;

// The symbol 2 is under every frame, and the coin 21 is worth 100.
std::string ExtrasWith(const Values& values) {
  std::vector<int64_t> extras(153);
  std::fill_n(extras.begin() + 105, 20, 2);
  extras[126] = 100;
  // Four strip symbols packed low byte first: 0x2B is 43, 0x15 is 21, then come 3 and 4.
  extras[136] = 0x0403152B;
  // Overrides go in last so that they win over the defaults. An index above 152 makes at() throw
  // instead of writing past the end.
  for (auto [index, value] : values) extras.at(index) = value;
  return LudraExtensions::ToEachString(extras);
}

// Parentheses make twenty ones here; braces would make the two numbers 20 and 1.
const std::string kOnes = LudraExtensions::ToEachString(std::vector(20, 1));

struct FrameRig : SlotRig<SlotMachine1054> {
  FrameRig() : SlotRig(1054) {
    enter = Format(R"({0}"slotid":"1054","bets":[100,200],"paylines":[992],"extras":[{1}],
        "reels":["1,2,3,4","1,2,3,4","1,2,3,4","1,2,3,4","1,2,3,4"]{2})",
                   "{", ExtrasWith({}), "}");
    Enter();
  }
  void Spin(const Values& extras) {
    answers.push_back(
        Format(R"({0}"syms":[{1}],"extras":[{2}]{3})", "{", kOnes, ExtrasWith(extras), "}"));
    machine->StartSpin();
    RunUntil("IdleState");
  }
  size_t Frames() { return machine->frameholdManager->GetFramaeholdList().size(); }
};

struct CloverPlayer : MachinePlayer {
  CloverPlayer() : MachinePlayer({.id = 1054}) { EXPECT_TRUE(Enter()); }
  SlotMachine1054* operator->() { return Machine<SlotMachine1054>().Get(); }
  bool Until(std::string_view words) {
    return PlayUntil([&] { return Clock::Frame() % 10 == 0 && app.Shows(words); });
  }
  // Filters a copy of the recorded states, so the record stays whole and a test can compare the
  // order of the features without the states of the base spins.
  Words FeatureStates() const {
    Words found = states;
    std::erase_if(found, [](const std::string& state) {
      return !state.starts_with("Freespin") && state != "LinkRespinStartState" &&
             state != "LinkRespinEndState";
    });
    return found;
  }
};

TEST(Machine1054, StripIsPackedInBytes) {
  // Zero bytes and the -1 entry yield no symbols. In 0x0300000000000200 the second byte from the
  // low end is 2 and the top byte is 3.
  EXPECT_EQ(FrameholdFeature1054::DecodeStrip({0x152B, 0, 0x0300000000000200, -1}),
            (Words{"43", "21", "2", "3"}));
}

TEST(Machine1054, WhatTheExtrasMean) {
  FrameRig rig;
  // Index 4 is a bit mask of framed cells. Bit 0 is reel 0, row 3, and bit 19 is reel 4, row 0.
  rig.Spin({{0, 3}, {4, 1 << 19 | 1}, {6, 9}});
  EXPECT_EQ(rig->FrameholdPositionList(), (Cells{{0, 3}, {4, 0}}));
  EXPECT_EQ(rig->FreespinEntryCount(), 6);
  // The results 0 and -1 must stay apart: 32 has no amount in these extras and gives 0, while 29
  // and a name that is no number give -1.
  for (auto [id, coins] : {std::pair{"21", 100}, {"32", 0}, {"29", -1}, {"wild", -1}})
    EXPECT_EQ(rig->coinManager->GetDPCoin(id), coins) << id;
  // A mask of -1 has all bits set, yet it leaves the two positions of the spin before.
  rig.Spin({{0, 4}, {4, -1}});
  EXPECT_EQ(rig->FrameholdPositionList().size(), 2u);
}

TEST(Machine1054, FramesCollectAndSpinOnTheTenthSpinOnly) {
  FrameRig rig;
  rig.Spin({{0, 8}, {1, 1}, {4, 0b1}});
  EXPECT_EQ(rig.Frames(), 0u) << "a clover's frame comes with the next spin";
  // Cell 0 gets the frame it won a spin ago. Cell 1 is also set at index 8 and has its frame at
  // once, so two frames stand on the ninth spin.
  rig.Spin({{0, 9}, {1, 2}, {4, 0b11}, {8, 0b10}});
  EXPECT_EQ(rig.Frames(), 2u);
  EXPECT_FALSE(rig->frameholdReelGroup->IsActive());

  // The results from index 30 on follow the cell numbers 0, 1, 5 and not the spin order 0, 5, 1:
  // cell 0 gets 3, cell 1 gets 43 and cell 5 gets 21.
  rig.Spin({{0, 10}, {1, 3}, {4, 0b100011}, {30, 3}, {31, 43}, {32, 21}});
  FrameholdFeature1054& feature = *rig->frameholdFeature;
  EXPECT_EQ(rig.Frames(), 3u);
  EXPECT_EQ(feature.SpinOrder(), (std::vector{0, 5, 1}));
  EXPECT_EQ(feature.GetFrameSymbol(0)->id, "3");
  EXPECT_EQ(feature.GetFrameSymbol(5)->id, "21");
  EXPECT_EQ(feature.GetFrameSymbol(5)->Value(), "100");
  EXPECT_EQ(VisibleSymbolIds(*rig->reelGroup), Words(20, "2"));
  EXPECT_EQ(SymbolAtCell(*rig->reelGroup, 1)->GetVisualDelegate(), feature.GetFrameSymbol(1));
  EXPECT_TRUE(feature.FrameInfoHistory().empty());

  rig.Spin({{0, 1}});
  EXPECT_EQ(rig.Frames(), 0u);
}

TEST(Machine1054, AFrameWithoutAResultStopsOnASymbolThatDoesNotCount) {
  FrameRig rig;
  rig.Spin({{0, 9}, {1, 10}, {4, 0x3FF}});
  // Ten frames are due but the entries from index 30 on are zero, so the machine has to pick the
  // symbols by itself.
  rig.Spin({{0, 10}, {1, 10}, {4, 0x3FF}});
  const std::vector<int>& order = rig->frameholdFeature->SpinOrder();
  EXPECT_EQ(order.size(), 10u);
  for (int cell : order) {
    std::string id = rig->frameholdFeature->GetFrameSymbol(cell)->id;
    EXPECT_TRUE(id == "3" || id == "4") << id;  // the strip also has a wild and a coin
  }
}

TEST(Machine1054, ChangeOfBetShowsItsFramesAndReusesTheOldOnes) {
  FrameRig rig;
  // The first mask frames three cells, the second two. A pool count of 2 at the end shows that the
  // first three were given back.
  for (int mask : {0b111, 0b11000}) {
    rig->SetBet(Answer<BetData>(
        Format(R"({0}"bet":200,"extras":[{1}]{2})", "{", ExtrasWith({{0, 7}, {4, mask}}), "}")));
    rig.app.Run(1);
  }
  EXPECT_EQ(rig.Frames(), 2u);
  EXPECT_EQ(rig->frameholdManager->frameholdObjectPool.BusyCount(), 2);
  EXPECT_TRUE(rig.app.Shows("Frame round: 7 of 10"));
}

TEST(Machine1054, OddExtras) {
  FrameRig rig;
  for (std::string extras : {"", "10", "10,3", "10,3,0,0,7", "10,20,0,0,-7,0,99,-4,1048575"})
    PlayWithExtras(rig, kOnes, extras);
}

TEST(Machine1054, TheLinkPanelAddsUpToWhatIsPaid) {
  CloverPlayer player;
  for (const char* round :
       {"jackpots", "grand", "freeWithLink"}) {  // two of one grade; a full board
    player.Begin(round);
    int64_t shown = 0, paid = 0;
    ASSERT_TRUE(player.PlayUntil([&] { return player->linkFeature->linkWinPannel->IsActive(); }));
    // The highest amount is kept because the panel may be cleared as it closes. The paid total is
    // read in the same frames, while it still belongs to this round.
    ASSERT_TRUE(player.PlayUntil([&] {
      shown = std::max(shown, player->linkFeature->linkWinPannel->coins);
      paid = player->Info->SpinResult.WinCoinsTotal;
      return !player->linkFeature->linkWinPannel->IsActive();
    }));
    EXPECT_EQ(shown, paid) << round;
    ASSERT_TRUE(player.Finish());
  }
}

TEST(Machine1054, TheLinkBoardNamesItsJackpots) {
  CloverPlayer player;
  player.Begin("jackpots");
  EXPECT_TRUE(player.Until("33:Minor"));
}

TEST(Machine1054, GoldCloversMultiplyTheLinkCoins) {
  CloverPlayer player;
  player.Begin("super");
  ASSERT_TRUE(player.Until("Super free spins"));
  ASSERT_TRUE(player.Until("Multiplier x2, gold clovers: 1 of 4"));
  ASSERT_TRUE(player.PlayUntil([&] { return player->linkFeature->linkWinPannel->IsActive(); }));
  int64_t shown = 0;
  std::string doubled = "22:" + StringUtils::ToGeneralKMB(2 * player.Game().TotalBet());
  ASSERT_TRUE(player.Until(doubled)) << doubled;
  ASSERT_TRUE(player.PlayUntil([&] {
    shown = player->linkFeature->linkWinPannel->coins;
    return !player->linkFeature->linkWinPannel->IsActive();
  }));
  const SpinResult& result = player->Info->SpinResult;
  // The multiplier doubles the coins, which are worth five total bets together, but not the
  // jackpot, which is added as it is.
  EXPECT_EQ(shown, 2 * 5 * player.Game().TotalBet() + result.WinCoinsJackpot);
  EXPECT_EQ(shown, result.WinCoinsTotal);
  ASSERT_TRUE(player.Finish());
  EXPECT_FALSE(player->IsSuperBonus());
  EXPECT_TRUE(player.app.Shows("Free games to the super bonus: 0 of 6"));
}

// freeWithLink plays its link game inside the free spins, while linkAfterFree holds it back until
// FreespinEndState has passed. twoLinks does both.
TEST(Machine1054, LinkWonWithFreeSpinsWaitsForTheirEnd) {
  const std::string free = "FreespinStartState", freeEnd = "FreespinEndState",
                    link = "LinkRespinStartState", linkEnd = "LinkRespinEndState";
  CloverPlayer player;
  // The first of these ends with a link feature, and must leave nothing behind for the second.
  for (const auto& [round, expected] : std::vector<std::pair<std::string, Words>>{
           {"freeLink", {free, link, linkEnd, link, linkEnd, freeEnd}},
           {"freeWithLink", {free, link, linkEnd, freeEnd}},
           {"linkAfterFree", {free, freeEnd, link, linkEnd}},
           {"twoLinks", {free, link, linkEnd, freeEnd, link, linkEnd}}}) {
    ASSERT_TRUE(player.Play(round));
    EXPECT_EQ(player.FeatureStates(), expected) << round;
  }
}

TEST(Machine1054, FreeSpinsThatEveryLinkAnswerAnnouncesStartOnce) {
  FrameRig rig;
  int64_t total = 0;
  // Each answer repeats free_start, but just the one with link_respin_cnt 0 may start the free
  // spins. The later three add 100 each, so the total runs 0, 100, 200, 300.
  for (int spins = 0; spins <= 3; ++spins) {
    SpinData spin{.free_start = true, .free_remained = 8, .free_total = 8};
    spin.link_respin_cnt = spins;
    spin.link_respin = 3 - spins;
    spin.pays = {{.ori = 100, .pay = 100, .feature = 1}};
    rig->Info->SetData(spin, 1, 5, 4, true);
    EXPECT_EQ(rig->Info->IsFreespinStart, spins == 0) << spins;
    EXPECT_TRUE(rig->Info->IsFreespin);
    EXPECT_EQ(rig->Info->IsStackedTotalWin, spins > 0) << "paid with the free spins";
    total += spins > 0 ? 100 : 0;  // the first win has been paid by itself
    if (spins > 0) EXPECT_EQ(rig->Info->TotalWinCoins, total);
  }
}

TEST(Machine1054, PlayerWhoComesBackFindsHisCoins) {
  // Each case leaves after the given number of answers, with the given number of coins held on the
  // 20 cells. With 6 held, 14 cells are left to spin after the return.
  for (auto [round, answers, held] :
       {std::tuple{"linkAfterFree", 2, 6}, {"link", 4, 8}, {"super", 5, 6}}) {
    SCOPED_TRACE(round);
    CloverPlayer player;
    player.Begin(round);
    ASSERT_TRUE(player.PlayUntil([&, answers = answers] {
      return player.Game().Answers() == answers && player->CurrentState == "ResultEndState";
    }));
    ASSERT_TRUE(player.Leave() && player.Enter());
    ASSERT_TRUE(player.PlayUntil([&] { return player->CurrentReelMode == ReelMode::LinkRespin; }));
    EXPECT_EQ(std::ssize(player->linkFeature->SpinOrder()), 20 - held);
    ASSERT_TRUE(player.PlayUntil([&] { return player->CurrentState == "SpinStopState"; }));
    EXPECT_TRUE(player->frameholdManager->GetFramaeholdList().empty());
    ASSERT_TRUE(player.Finish());
    EXPECT_FALSE(player.app.Shows(":0")) << "a coin without its amount\n"
                                         << player.app.ScreenInWords();
  }
}

TEST(Machine1054, TheMusicComesBackAfterALinkGameOnTheLastFreeSpin) {
  MachinePlayer player({.id = 1054});
  ASSERT_TRUE(player.Enter() && player.Play("freeLink"));
  auto machine = player.Machine<SlotMachine1054>();
  EXPECT_TRUE(machine->bgmArray.at(static_cast<size_t>(SlotType::Base))->IsInPlay());
}

}  // namespace
}  // namespace slots::s1054
