/*
 * Tests the keno machine 1059, where super balls hit in a free game multiply the win and a spin
 * with too few marks is refused. KenoRig supplies the answers, and the machine is read while the
 * draw runs.
 */
#include "slots/machines/1059/slot_machine_1059.h"

#include <gmock/gmock.h>

#include "engine/ui/text.h"
#include "slots/machines/support/keno_player.h"
#include "slots/machines/support/machine_case.h"

namespace slots::s1059 {
namespace {

using testing::ElementsAre;
using Rig = KenoRig<SlotMachine1059>;

KENO_CASE(1059)

TEST(Machine1059, OddExtrasDoNotStopIt) {
  Rig rig(1059);
  rig.Enter();
  rig.PlayOddAnswers();
}

TEST(Machine1059, TwoSuperBallsInAFreeGamePaySixteenTimes) {
  Rig rig(1059);
  // The first four extras are the marks, and one free spin is left, so the machine resumes it on
  // entry.
  rig.enter = R"({"bets":[100],"free_total":2,"free_remained":1,"extras":[1,2,3,4,0,0,0,0,0,0,0]})";
  rig.answers = {"{" + Rig::Draw({71, 1, 2, 3, 4}, 16) + "," + Rig::Win(50, 16) +
                 R"(,"free_total":2})"};
  rig.Enter();
  rig.RunUntil("SpinEndState");
  // The marks stay as they are in a resumed free game.
  rig->kenoManager->GetBlock(30)->OnPickStateStart(KenoBlockVisualType::Idle);
  rig->kenoManager->GetBlock(30)->OnUserPick();
  EXPECT_EQ(rig->kenoManager->GetPickCount(), 4);

  // The first super ball gives 4X, and the second makes it 4 * 4 = 16.
  ASSERT_TRUE(rig.app.Until([&] { return rig->superballHitCount == 1; }));
  EXPECT_EQ(rig->rollingMsg->CurrentState(), RollingMessage1059::MULTI_4X);
  rig.RunUntil("HitState");
  EXPECT_TRUE(rig.app.Shows("DOUBLE SUPER BALL WINNER!"));
  EXPECT_EQ(rig->kenoBallPot->leftBallList.back()->Number, 3);
  EXPECT_EQ(rig->kenoBallPot->rightBallList.back()->Number, 4);
  EXPECT_EQ(rig->kenoManager->GetBlock(71)->CurrentState(), KenoBlockVisualType::FreeMatch);
  EXPECT_EQ(rig->kenoManager->GetBlock(72)->CurrentState(), KenoBlockVisualType::Free);
  EXPECT_TRUE(rig.app.Sees("Win 16X"));
  rig.RunUntil("IdleState");
  EXPECT_THAT(rig.Totals(), ElementsAre("0", "50", "800"));
  // 1000 plus 50 * 16 = 800, with no bet taken off for a free game.
  EXPECT_EQ(rig.balance, 1800);
}

TEST(Machine1059, TooFewMarksOnlyShakeTheBanner) {
  Rig rig(1059);
  rig.enter = R"({"bets":[100],"extras":[1,2,3,0,0,0,0,0,0,0,0]})";
  rig.Enter();
  EXPECT_TRUE(rig->KenoUI->GetSpinButtonInteractable());
  rig->StartSpin();
  // With three marks StartSpin sets a flag on the banner and the machine stays in IdleState.
  EXPECT_TRUE(rig->rollingMsg->anim->GetBool("NotEnoughPick"));
  EXPECT_EQ(rig->CurrentState, "IdleState");

  rig->KenoUI->OnAutoCountButtonClick(10);
  rig.app.Run(1);
  // Automatic play is refused for the same reason. Quick pick then brings the marks up to ten.
  EXPECT_FALSE(rig->autoSpin || rig->KenoUI->IsAutoSpin());
  rig.app.Press(rig->KenoUI->quickPickButton);
  EXPECT_EQ(rig->kenoManager->GetPickCount(), 10);
}

}  // namespace
}  // namespace slots::s1059
