/*
 * Plays a keno machine against server answers written by hand and compares the screen, the balance
 * and the recorded events with them. Each test builds its own rig and enters the machine before it
 * touches any part of it. Answers wait in the rig until a spin is started, and running to a named
 * state stops the machine between two steps, so that values can be checked before the next state
 * changes them.
 */
#include "slots/machines/1060/slot_machine_1060.h"

#include <gmock/gmock.h>

#include "engine/ui/button.h"
#include "engine/ui/text.h"
#include "slots/machines/support/keno_player.h"
#include "slots/machines/support/machine_case.h"

namespace slots::s1060 {
namespace {

using testing::ElementsAre;
using Rig = KenoRig<SlotMachine1060>;

KENO_CASE(1060)

TEST(Machine1060, OddExtrasDoNotStopIt) {
  Rig rig(1060);
  rig.Enter();
  rig.PlayOddAnswers();
}

TEST(Machine1060, FreeGamesMultiplyAndARetriggerCountsUp) {
  Rig rig(1060);
  rig.Enter();
  // The second answer is the retrigger: the total rises from 2 to 5 with 4 remaining, so one spin
  // of five has been played. Its win of 700 has the multiplier 3 and must come to 700 * 3 = 2,100.
  rig.answers = {"{" + Rig::Draw({1, 2, 3, 4}, 2, 1) + "," + Rig::Win(100, 1) +
                     R"(,"free_start":true,"free_total":2,"free_remained":2})",
                 "{" + Rig::Draw({1, 2, 3, 4, 5, 6}, 3, 2) + "," + Rig::Win(700, 3) +
                     R"(,"free_total":5,"free_remained":4})"};
  rig->StartSpin();
  rig.RunUntil("ScatterState");
  EXPECT_EQ(rig->exMulti, 0);  // the starting spin is not multiplied
  EXPECT_EQ(rig->kenoManager->GetBlock(4)->GetVisual().visualType, KenoBlockVisualType::Hit);
  rig.RunUntil("SpinEndState");
  EXPECT_TRUE(rig.app.Shows("ALL WINS ARE NOW 2x!"));
  EXPECT_TRUE(rig.app.Shows("Ra multiplier 2x"));
  EXPECT_EQ(rig.balance, 1000);

  // From here on the list holds the events of the second spin alone. Filtered to those that begin
  // with "free", it must show the total climbing one by one from 2 to 5, in this order.
  rig.events.clear();
  ASSERT_TRUE(rig.app.Sees("and a higher multiplier"));
  rig.RunUntil("HitNormalState");
  std::erase_if(rig.events, [](const std::string& event) { return !event.starts_with("free"); });
  EXPECT_THAT(rig.events, ElementsAre("free spin 1/3", "free spin 1/4", "free spin 1/5"));
  EXPECT_TRUE(rig.app.Shows("Ra multiplier 3x"));
  EXPECT_FALSE(rig->cuRaEffect);
  EXPECT_EQ(rig->hitDelayTime, 0);
  // The plain win is looked for before the multiplied one, so the order of this list matters.
  for (const char* words : {"Win: 700", "Win: 2,100"}) ASSERT_TRUE(rig.app.Sees(words));
  ASSERT_TRUE(rig.app.Until([] { return PopupSystem::Instance().IsOpen<KenoWinPopup>(); }));
  EXPECT_EQ(rig->popupBallOP.BusyCount(), 7);
  EXPECT_TRUE(rig.app.Sees("3X"));
  EXPECT_THAT(rig.Totals(), ElementsAre("2100"));
}

TEST(Machine1060, AReusedBallShowsOnlyItsNewForm) {
  Rig rig(1060);
  rig.Enter();
  auto ball = rig->popupBallOP.Get()->GetComponent<KenoWinPopupBall1060>();
  // One ball gets a text, then an int, then a text again, as happens when a pool hands it out
  // repeatedly. Each form has to hide what the form before it left active.
  ball->Initialize("7", false);
  ball->Initialize(3);
  ball->Play();
  EXPECT_TRUE(ball->multiHitBall->IsActiveSelf());
  EXPECT_FALSE(ball->hitBall->IsActiveSelf());
  ball->Initialize("8", false);
  ball->Play();
  EXPECT_FALSE(ball->multiHitBall->IsActiveSelf());
  EXPECT_TRUE(ball->hitBall->IsActiveSelf());
}

TEST(Machine1060, HotAndColdNumbersShowOnlyTogetherWithTheSuperNumbers) {
  Rig rig(1060);
  rig.Enter();
  // The list of 66 entries is just long enough to show the number 7; with 65 the text must be
  // empty and the mark hidden.
  for (auto [count, shown] : {std::pair(66u, "7"), {65u, ""}}) {
    rig.Spin(Format(R"({1}"extras":[{0}]{2})", LudraExtensions::ToEachString(std::vector(count, 7)),
                    "{", "}"),
             "SpinEndState");
    rig.RunUntil("IdleState");
    rig.app.Step();
    const KenoHotCold::NumberSet& hottest = rig->kenoUI->hotColdUI->hotNumbers.at(0);
    EXPECT_EQ(hottest.number->text, shown);
    EXPECT_EQ(hottest.mark->IsActiveSelf(), count == 66);
  }
}

TEST(Machine1060, TheResultClosesInTwoStepsEachTime) {
  Rig rig(1060);
  rig.Enter();
  // The second pass gets the popup from the cache, so anything left over from the first closing
  // would show up here.
  for (int time = 0; time < 2; ++time) {
    rig->Info->TotalWinCoins = 12345;
    RoutineHandle shown = rig->StartRoutine(rig->OpenResultWinPopup());
    rig.app.Run(0.2);
    auto popup = PopupSystem::Instance()
                     .GetCachedPopup("FreeResultPopup1060")
                     ->GetComponent<ResultWin1060>();
    EXPECT_FALSE(rig.app.Shows("12,345"));
    if (time == 0) {
      // The first press jumps to the full sum, the second one closes. The other pass closes
      // without either press.
      rig.app.Press(popup->skipButton);
      EXPECT_TRUE(rig.app.Shows("12,345"));
      rig.app.Press(popup->skipButton);
    } else {
      popup->Close();
    }
    // Closing takes time: the popup is still active directly after the call, and the routine that
    // opened it ends only with the popup.
    EXPECT_TRUE(popup->IsActive());
    rig.app.Run(0.6);
    EXPECT_FALSE(popup->IsActive());
    EXPECT_FALSE(shown);
  }
}

}  // namespace
}  // namespace slots::s1060
