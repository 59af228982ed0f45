/*
 * Checks single components of the standard design, each added to the small machine of MachineRig
 * and driven directly instead of through whole spins. A test links its component to the hub or to
 * texts of its own, calls it or sends it a message by name, and then steps the app's clock, as the
 * results appear over time. The rig's outside object takes the callbacks and counts them in ends,
 * and its screen notes what the free games report.
 */
#include "engine/ui/text.h"
#include "slots/legacy/components/buttons/button_state.h"
#include "slots/legacy/components/buttons/machine_buttons.h"
#include "slots/legacy/components/display/help.h"
#include "slots/legacy/components/display/score_result.h"
#include "slots/legacy/components/display/sound_standard.h"
#include "slots/legacy/components/features/free_standard.h"
#include "slots/legacy/components/features/jackpot.h"
#include "slots/legacy/components/features/sto_controller.h"
#include "slots/legacy/design/casino_string.h"
#include "slots/legacy/hub/machine_rig.h"
#include "slots/legacy/texts/casino_text.h"

namespace client::legacy {
namespace {

class StandardComponents : public MachineRig {
 protected:
  StandardComponents() {
    // The base constructor has already built the machine, so both converters join a running scene,
    // before a test body can add its first text.
    Add<CasinoStringConverter>();
    Add<CasinoTextConverter>();
  }
  // Puts T on an object that already carries a Text. The Text goes first, so T finds it on its own
  // object from the start.
  template <class T>
  Ref<T> AddText() {
    return Add<Text>()->object->AddComponent<T>();
  }
};

TEST_F(StandardComponents, AnExtensionTakesOverOnlyWhatItsClassRedefines) {
  using Sound = SlotGameSoundExtension::Hook;
  // Held through the base type, so the answer has to come from the class of the object and not
  // from the type of the reference.
  Ref<SlotGameSoundExtension> older = Add<SlotGameSoundExtensionStandard>();
  EXPECT_TRUE(older->IsOverride(Sound::SetState));
  EXPECT_FALSE(older->IsOverride(Sound::PlayMainBgm));
  EXPECT_FALSE(Add<SlotMachineGameSoundExtensionStandard>()->IsOverride(Sound::SetState));

  using Free = SlotGameControllerFreeExtension::Hook;
  EXPECT_TRUE(Add<SlotMachineGameControllerFreeStandard>()->IsOverride(Free::UseMainStrips));
  EXPECT_FALSE(Add<SlotGameControllerFreeStandard>()->IsOverride(Free::UseMainStrips));
}

TEST_F(StandardComponents, ARetriggerCountsTheFreeGamesUp) {
  Ref<SlotGameControllerFreeBase> free = hub->freeGameController;
  // The link runs both ways: the controller gets its extension and the extension its controller.
  // The rig's constructor makes neither, so both are set before the routine starts.
  free->extension = Add<SlotMachineGameControllerFreeStandard>();
  free->extension->freeController = free;
  free->FreeGameCount = 10;
  free->StartRoutine(free->UpdateScatterEvent(1, 5, 15, false));
  ASSERT_TRUE(free->IsPlayingScatterEvent);
  ASSERT_TRUE(app.Until([&] { return !free->IsPlayingScatterEvent; }, 1.1));
  // A set drops repeats and order, so the test asks only that each number from the old 10 to 10 +
  // 5 = 15 was reported and no other.
  EXPECT_EQ(std::set(screen->freeCounts.begin(), screen->freeCounts.end()),
            (std::set{10, 11, 12, 13, 14, 15}));
}

TEST_F(StandardComponents, AResultPanelWaitsItsFullTimeAndCallsBackOnce) {
  Ref<SlotScoreResult> panel = Add<SlotScoreResult>();
  panel->target = Add<Animator>()->object;
  panel->textScore = AddText<CasinoText>();
  // Three billion does not fit a signed 32-bit integer, so the score has to stay 64-bit from the
  // message to the text.
  const ValueList request{SlotScoreResult::TYPE::NORMAL, outside->object, "GameEnd", 3'000'000'000,
                          true};
  panel->object->SendMessage("ShowResult", request);
  app.Run(4);
  EXPECT_EQ(panel->textScore->TextOut(), "3,000,000,000");
  panel->PressOK();
  panel->object->SendMessage("FreeGameResultAniamtionEnd");
  // The end message comes twice on purpose. Only one callback may follow, which the check of ends
  // further down proves.
  panel->object->SendMessage("FreeGameResultAniamtionEnd");

  panel->object->SendMessage("ShowResult", request);
  app.Run(8.3);
  // The one end counted so far belongs to the first showing. The second is still waiting after 8.3
  // seconds, with its target active, and closes itself within the next 0.4 seconds without a
  // press.
  EXPECT_EQ(outside->ends, 1);
  EXPECT_TRUE(panel->target->IsActive() && !panel->isPressOK);
  app.Run(0.4);
  EXPECT_TRUE(panel->isPressOK);
}

TEST_F(StandardComponents, APanelOfThreeScoresReadsTwoOfThemFromTexts) {
  Ref<SlotScoreResult> panel = Add<SlotScoreResult>();
  panel->target = Add<Animator>()->object;
  panel->textVezirOvorScore = AddText<CasinoText>();
  panel->textSpecialBonusScore = AddText<CasinoText>();
  panel->textFreeScore = AddText<CasinoText>();
  // The first score travels as a number and the other two as strings. The number is their sum:
  // 5,000,000,000 + 700 = 5,000,000,700, again beyond 32 bits.
  panel->object->SendMessage(
      "ShowResult", ValueList{SlotScoreResult::TYPE::VEZIR_OVOR, outside->object, "GameEnd",
                              5'000'000'700, true, "700", "5000000000"});
  app.Run(1);
  EXPECT_EQ(panel->textVezirOvorScore->TextOut(), "5,000,000,700");
  EXPECT_EQ(panel->textSpecialBonusScore->TextOut(), "700");
  EXPECT_EQ(panel->textFreeScore->TextOut(), "5,000,000,000");
}

TEST_F(StandardComponents, ATextShrinksToItsLimitAndAPayTableFollowsTheBet) {
  Ref<CasinoText> pay = AddText<CasinoText>();
  app.Step();
  pay->SetNumValue(1000);
  // The limit is the width that the text needs for 1000, so a longer number has to shrink and a
  // shorter one does not.
  pay->fontLimitedSize = {pay->canvasTextTarget->PreferredWidth(), 0};
  FreeGamePayTableSetting table;
  // The pay shown is a tenth of the product: 100 * 25,000,000 / 10 = 250,000,000, and with a bet
  // of 50 it is 500. The first is over twice as long as the text that set the limit, hence a scale
  // below 0.6. The second fits, so the scale must return to exactly 1.
  table.Setting(pay->object, "CasinoText", 100, 25'000'000);
  app.Step(2);
  EXPECT_EQ(pay->TextOut(), "250,000,000");
  EXPECT_LT(pay->object->LocalScale().x, 0.6f);
  table.Setting(pay->object, "CasinoText", 100, 50);
  app.Step(2);
  EXPECT_EQ(pay->TextOut(), "500");
  EXPECT_EQ(pay->object->LocalScale().x, 1);
}

TEST_F(StandardComponents, JackpotAmountsGlideAndFollowTheBet) {
  Ref<SlotGameJackpotText> texts = Add<SlotGameJackpotText>();
  // Index 0 has no text, so the amounts and texts share their indexes and a null entry has to be
  // passed over.
  texts->jackpots = {nullptr, AddText<CasinoString>()};
  CasinoString& first = *texts->jackpots[1];
  texts->SetJackpotText({0, 100}, 1000);
  EXPECT_EQ(first.Text(), "100,000");
  // The new target is 101 * 1000 = 101,000. Half a second later the text is halfway there from
  // 100,000, give or take 40. The third amount has no text in the list and must do no harm.
  texts->SetJackpotText({0, 101, 50}, 1000);
  app.Run(0.5);
  EXPECT_NEAR(first.NumValue(), 100'500, 40);
  texts->SetJackpotText({0, 101, 50}, 2000);
  app.Run(1);
  EXPECT_EQ(first.Text(), "202,000");
}

TEST_F(StandardComponents, TheCountdownPicksOnceAndOnlyDuringAutoSpin) {
  Ref<SlotGameSTOController> countdown = screen->stoController = Add<SlotGameSTOController>();
  countdown->targetText = AddText<CasinoString>()->object;
  countdown->Init();
  // No auto spin is running yet, so this start must be ignored.
  screen->OnSTOEventStart();
  EXPECT_FALSE(countdown->IsRunning());

  hub->button->AutoSpinCount = 5;
  // Names the object and method to call when the countdown has run out. Here that is GameEnd of
  // the rig, which raises ends.
  screen->object->SendMessage("OnSTOEventCallback", ValueList{outside->object, "GameEnd"});
  screen->OnSTOEventStart();
  app.Run(2.1);
  EXPECT_EQ(countdown->state, SlotGameSTOController::State::Display);
  for (int tick = 1; tick <= 12; ++tick) {
    countdown->CountDown();
    app.Run(0.2);
    // ends stays 0 through tick 9, becomes 1 at tick 10 and must still be 1 at ticks 11 and 12.
    // Each 0.2 seconds outlast the 0.1 that GameEnd waits before it counts.
    EXPECT_EQ(outside->ends, tick >= 10) << tick;
  }
}

TEST_F(StandardComponents, APressIsAClickOrALongPress) {
  Ref<SlotMachineLongPressButton> button = Add<SlotMachineLongPressButton>();
  std::string seen;
  button->onClick.Add([&] { seen += "click"; });
  button->onLongPress.Add([&] { seen += "long"; });
  // The two times lie on either side of the limit between a click and a long press, somewhere from
  // 0.45 to 0.55 seconds. A touch that leaves the button before its release counts as neither.
  for (auto [seconds, leaves, expected] :
       {std::tuple{0.45, false, "click"}, {0.55, false, "long"}, {0.2, true, ""}}) {
    PointerEvent touch;
    button->OnPointerDown(touch);
    app.Run(seconds);
    if (leaves) button->OnPointerExit(touch);
    button->OnPointerUp(touch);
    // The extra second would reveal a long press that still fires after the release.
    app.Run(1);
    EXPECT_EQ(std::exchange(seen, ""), expected);
  }
}

TEST_F(StandardComponents, HelpPagesTurnForAFlickOrALongDrag) {
  Ref<SceneObject> view = SceneObject::Create("Pages"),
                   pages = SceneObject::Create("Content", view);
  for (float x : {0.f, 720.f, 1440.f}) Add<Image>(pages)->object->SetAnchoredPosition({x, 0});
  Ref<ScrollRectSnap> snap = view->AddComponent<ScrollRectSnap>();
  // The same 120 units turn the page in 20 frames but not in 40, so speed decides there. At 40
  // frames a drag of 250 is enough, although it is less than half of the 720 between pages.
  for (auto [distance, frames, page] : {std::tuple{120.f, 20, 1}, {120.f, 40, 0}, {250.f, 40, 1}}) {
    PointerEvent touch;
    snap->OnStartScreen();
    snap->OnBeginDrag(touch);
    pages->SetAnchoredPosition({-distance, 0});
    app.Step(frames);
    snap->OnEndDrag(touch);
    app.Run(2);
    // The content moves left as the pages go up, so page 1 rests at -720.
    EXPECT_NEAR(pages->AnchoredPosition().x, -720 * page, 1) << distance << " in " << frames;
  }
}

}  // namespace
}  // namespace client::legacy
