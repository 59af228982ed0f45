/*
 * Tests the keno machine 1058, where 20 balls fall against up to ten marks and a last ball that
 * hits multiplies the win. KenoRig supplies draws and wins by hand, and its Totals list the win
 * amounts in the order they were shown. Other tests set the counts directly on the banner and the
 * pay table, or let a MachinePlayer tap the marks and compare the payment with the table.
 */
#include "slots/machines/1058/slot_machine_1058.h"

#include <gmock/gmock.h>

#include "engine/ui/text.h"
#include "slots/machines/support/keno_player.h"
#include "slots/machines/support/machine_case.h"

namespace slots::s1058 {
namespace {

using testing::ElementsAre;
using Rig = KenoRig<SlotMachine1058>;

KENO_CASE(1058)

TEST(Machine1058, OddExtrasDoNotStopIt) {
  Rig rig(1058);
  rig.Enter();
  rig.PlayOddAnswers();
}

TEST(Machine1058, TheMegaBallMultipliesABigWin) {
  Rig rig(1058);
  rig.Enter();
  // Six hits with a multiplier of 6 on a win of 700. The empty second answer serves the next spin.
  rig.answers = {"{" + Rig::Draw({1, 2, 3, 4, 5, 6}, 6) + "," + Rig::Win(700, 6) + "}", "{}"};
  rig->StartSpin();
  KenoBallPot& pot = *rig->kenoBallPot;
  ASSERT_TRUE(rig.app.Until([&] { return pot.leftBallList.size() == 10; }));
  EXPECT_EQ(rig->kenoManager->GetHitCount(), 5);  // the last counts when it lands
  rig.RunUntil("HitState");
  EXPECT_EQ(rig->kenoManager->GetHitCount(), 6);
  EXPECT_EQ(pot.rightBallList.size(), 10u);
  EXPECT_TRUE(pot.IsLastHitBall(6));
  EXPECT_FALSE(pot.IsLastHitBall(5));
  EXPECT_TRUE(rig.app.Shows("MEGA BALL WINNER!"));
  EXPECT_TRUE(rig.app.Shows("Mega ball 6X"));

  ASSERT_TRUE(rig.app.Until([&] { return rig.app.Shows("Win 6X"); }));  // for a moment only
  EXPECT_THAT(rig.Totals(), ElementsAre("0", "700"));
  ASSERT_TRUE(rig.app.Until([&] { return PopupSystem::Instance().IsOpen<KenoWinPopup>(); }));
  EXPECT_FALSE(PopupSystem::Instance().IsOpen("MultiBlockPopup1058"));
  Ref<KenoWinPopupBall> ball = rig->popupBallOP.Get();
  ball->Initialize("6", true);
  ball->Play();
  EXPECT_TRUE(ball->freeHitBallAnim && ball->freeHitBallAnim->GetBool("Play"));
  rig.RunUntil("IdleState");
  // The win is shown plain first and then multiplied, 700 * 6 = 4200, and the multiplied amount is
  // what reaches the balance.
  EXPECT_THAT(rig.Totals(), ElementsAre("0", "700", "4200"));
  EXPECT_EQ(rig.balance, 1000 - 100 + 4200);

  rig->StartSpin();
  rig.RunUntil("SpinEndState");
  // One ball in use means that the 20 of the last draw have gone back to the pool.
  EXPECT_EQ(pot.ballOP.BusyCount(), 1);  // the first of the new draw
  EXPECT_TRUE(pot.potCollider->IsEnabled());
  EXPECT_FALSE(rig->multiBlock->IsActive());
}

TEST(Machine1058, TheBannerAnnouncesChances) {
  using M = RollingMessage1058;
  Rig rig(1058);
  rig.Enter();
  M& banner = *rig->rollingMsg->GetComponent<M>();
  struct Case {
    int marks, hits, afterHit, beforeNextBall;
  };
  // 4 marks reach the 2X chance with one hit, while 6 marks need two hits and get 3X. One hit
  // short of full, 8, 9 and 10 marks switch to the minor, major and grand chance. With 4 of 4
  // nothing is left to hit and the banner stays.
  for (Case c : {Case{4, 1, M::HIT, M::MULTI_CHANCE_2X},
                 {6, 1, M::HIT, M::HIT},
                 {6, 2, M::HITS, M::MULTI_CHANCE_3X},
                 {9, 2, M::HITS, M::HITS},
                 {4, 4, M::MULTI_CHANCE_4X, M::MULTI_CHANCE_4X},
                 {8, 7, M::MULTI_CHANCE_7X, M::JACKPOT_MINOR_CHANCE},
                 {9, 8, M::MULTI_CHANCE_8X, M::JACKPOT_MAJOR_CHANCE},
                 {10, 9, M::MULTI_CHANCE_9X, M::JACKPOT_GRAND_CHANCE}}) {
    SCOPED_TRACE(Format("{0} of {1}", c.hits, c.marks));
    banner.OnPickCountUpdate(c.marks);
    banner.OnHitCountUpdate(c.hits);
    EXPECT_EQ(banner.CurrentState(), c.afterHit);
    banner.OnHitCountPrevUpdate();
    EXPECT_EQ(banner.CurrentState(), c.beforeNextBall);
  }
  banner.OnJackpot(3);
  EXPECT_EQ(banner.commonMsg->text, "CHANCE!");
}

TEST(Machine1058, ThePayTableFollowsMarksAndBet) {
  Rig rig(1058);
  rig.Enter();
  rig->SetBet({.bet = 200, .progs = {180000, 100000, 60000}});
  EXPECT_TRUE(rig.app.Shows("GRAND jackpot: 180,000"));
  struct Case {
    int marks;
    int64_t bet;
    std::vector<std::string> lines;
  };
  // Amounts are the bet times a factor: 4 of 9 pays 1.5 times, so a bet of 300 gives 450. 9 of 10
  // pays 200 times, so 5,000,000 gives 1,000,000,000, shortened to 1,000,000K.
  for (const Case& c :
       {Case{10, 1000, {"10 hits pay GRAND", "9 hits pay 200,000", "4 hits pay 1,000"}},
        {9, 300, {"MAJOR jackpot: 100,000", "9 hits pay MAJOR", "4 hits pay 450"}},
        {7, 100, {"7 hits pay 15,000", "3 hits pay 100"}},
        {10, 5'000'000, {"9 hits pay 1,000,000K", "4 hits pay 5,000K"}}}) {
    rig->kenoUI->OnChangeTotalBet(c.bet);
    rig->kenoUI->SetMarkCount(c.marks);
    for (const std::string& line : c.lines) EXPECT_TRUE(rig.app.Shows(line)) << line;
  }
  // Three marks are below the smallest count that pays, so the table has no lines.
  rig->kenoUI->SetMarkCount(3);
  EXPECT_FALSE(rig.app.Shows("hits pay"));
}

TEST(Machine1058, MarksAreTappedAndTheOperatorPaysWhatTheTableShows) {
  MachinePlayer player({.id = 1058, .avoid = {"No.", "changeStateBtn"}});
  ASSERT_TRUE(player.Enter());
  Ref<SlotMachine1058> machine = player.Machine<SlotMachine1058>();
  const auto& table = machine->kenoUI->payTableUI->payOutInfo;
  for (int marks = 1; marks <= 10; ++marks) {
    player.app.Run(1);  // the backdrop of a win popup fades
    player.app.Do(Format("press No.{0}", 8 * marks));
    if (marks < 4) continue;
    ASSERT_TRUE(player.Play("win"));  // four hits
    // A row starts with all marks hit and goes down, so four hits stand at marks - 4: index 0 for
    // 4 marks, index 6 for 10.
    double bets = table.at(marks)[marks - 4];
    // A factor such as 1.5 is turned into 15 tenths, and the division by 10 comes last, which
    // keeps the calculation in whole numbers.
    EXPECT_EQ(player.Game().LastSpin().earn,
              std::llround(bets * 10) * player.Game().TotalBet() / 10);
    EXPECT_EQ(machine->kenoManager->GetHitCount(), 4);
  }
  player.app.Press("Hot and cold numbers");
  EXPECT_TRUE(player.app.Shows(Format("Hot: {0}", machine->Info->GetExtraValue(36))));
  EXPECT_FALSE(player.app.Shows("hits pay"));
  ASSERT_TRUE(player.Leave() && player.Enter());
  EXPECT_TRUE(player.app.Shows("+80+"));
}

TEST(Machine1058, MarksAreToldAgainAfterASpinThatCouldNotBePaid) {
  Rig rig(1058);
  rig.Enter();
  std::vector<size_t> told;
  rig->OnKenoRequest.Add([&](const std::vector<int>& marks) { told.push_back(marks.size()); });
  // Takes mark 7 away or gives it back, then spins with the given balance. The spin with a balance
  // of 0 tells 9 marks but cannot be paid, so the next one must tell all 10 again.
  auto spin = [&](int64_t balance, KenoBlockVisualType seven) {
    Ref<KenoBlock> block = rig->kenoManager->GetBlock(7);
    block->SetCurrentState(seven);
    block->OnPickState(block);
    rig->SetCoins(rig.balance = balance);
    rig.Spin("{}");
  };
  spin(1000, KenoBlockVisualType::UserPick);
  spin(0, KenoBlockVisualType::Idle);
  spin(1000, KenoBlockVisualType::UserPick);
  EXPECT_THAT(told, ElementsAre(10, 9, 10));
}

}  // namespace
}  // namespace slots::s1058
