/*
 * Tests a reel through its states, from winding up over spinning, landing and nudging to standing
 * still. ReelRig builds a machine, a pool and a reel whose strip shows id n + 1 at position n.
 * Start must come before a spin, since it fills the cells. Spin starts the reel, lets it run for
 * half a second and asks for a stop, and RunUntil then steps on to the state a test wants to look
 * at. Ids lists the cells from the lowest up, including the hidden ones outside the three rows.
 */
#include "slots/framework/reels/vertical_reel.h"

#include <gmock/gmock.h>

#include "engine/text/format.h"
#include "slots/framework/reels/vertical_reel_3d.h"
#include "slots/framework/reels/vertical_reel_spin_transtion.h"
#include "slots/test_reels.h"
#include "test_app.h"

namespace slots {
namespace {

using testing::ElementsAre;

// One reel of three rows on the strip 0 to 5, which it shows from its position 0.
template <class T = VerticalReel>
struct ReelRig {
  // Declared first so that it exists before the reel and is destroyed after it.
  TestApp app;
  Ref<T> reel;

  ReelRig() {
    auto machine = SceneObject::Create("Machine");
    Ref<SymbolPool> pool = MakeSymbolPool(machine, MakeSymbolTemplate(machine));
    reel = SceneObject::Create("Reel", machine)->AddComponent<T>();
    reel->mainSymbolsLength = 3;
    reel->symbolPool = pool;
    reel->reelStrip.Setup({"1", "2", "3", "4", "5", "6"});
  }
  T* operator->() { return reel.Get(); }
  void Start() {
    reel->OnSlotMachineStart();
    app.Step(2);
  }
  bool RunUntil(ReelState state) {
    return app.Until([&] { return reel->CurrentState == state; });
  }
  void Spin(int stop, int nudge = 0, float overTime = 0) {
    reel->StartSpin();
    app.Run(0.5);
    reel->StopSpin(stop, nudge, overTime);
  }
  // Distance of the lowest symbol from its cell.
  float Offset() {
    // 0 when the reel stands exactly in its cells, negative when it has gone below them.
    return reel->CalculatePositionY(reel->symbols[0]->object->LocalPosition()) -
           reel->GetSymbolLocalPositionY(0);
  }
};

TEST(VerticalReelTest, ShowsItsStripInCentredCells) {
  ReelRig<> rig;
  rig->subSymbolsLength = 3;  // odd: 2
  rig->symbolPosOffset = {0.5f, 10};
  rig->reelStrip.CurrentIndex = 5;
  std::vector<int> added;
  rig->OnSymbolAdded.Add([&](Ref<Symbol>, int position) { added.push_back(position); });
  rig.Start();
  // Position 5, the id "6", is the lowest main row, with one hidden cell below it and one above.
  // OnSymbolAdded reports positions that run on past the strip's end: 6 to 8 are the ids "1" to
  // "3".
  EXPECT_EQ(Ids(*rig.reel), "56123");
  EXPECT_THAT(added, ElementsAre(4, 5, 6, 7, 8));
  EXPECT_EQ(rig->symbols[4]->object->LocalPosition(), (Vec3{0.5f, 12, 0.1f}));
  EXPECT_EQ(rig->symbols[0]->object->LocalPosition().y, 8);
  rig->reverseOrderZ = true;
  rig->Next();
  EXPECT_EQ(Ids(*rig.reel), "61234");
  EXPECT_EQ(added.back(), 3);  // the strip has begun anew
  // Next takes off the lowest symbol and adds one on top without moving the others, so the new one
  // is 3 cells above the middle at 10. z fits 0.05 a cell: 2 cells gave 0.1, and 3 give -0.15 with
  // the order reversed.
  EXPECT_EQ(rig->symbols[4]->object->LocalPosition(), (Vec3{0.5f, 13, -0.15f}));
  rig->Prev();
  EXPECT_EQ(Ids(*rig.reel), "56123");
  // Symbols that leave the cells must not pile up under the reel.
  EXPECT_EQ(rig->object->ChildCount(), 5);
}

TEST(VerticalReelTest, LandsWhereItIsTold) {
  struct Case {
    const char* name;
    int stop, nudge, pass;
    bool reverse, atOnce;
    float overTime;  // 0.5 leaves the landing no time
    const char* landed;
  } cases[] = {
      {"plain", 2, 0, 0, false, false, 0, "23456"},
      {"more to pass", 2, 0, 4, false, false, 0, "23456"},
      {"upwards", 2, 0, 3, true, false, 0, "23456"},
      {"late", 2, 0, 0, false, false, 0.6f, "23456"},
      {"two too far", 0, 2, 0, false, false, 0, "23456"},
      {"two too far, back at once", 0, 2, 0, false, true, 0, "23456"},
      {"one short", 5, -1, 0, false, false, 0, "45612"},
      {"upwards, one too far", 5, 1, 0, true, false, 0, "61234"},
      {"behind the end", 6, 0, 0, false, false, 0, "61234"},
  };
  // The reel first lands on stop + nudge, which is what landed holds, and then moves back to stop.
  // "two too far" lands on 0 + 2, with "3" in the lowest main row, and ends at 0. "one short"
  // lands on 5 - 1 = 4. Positions wrap around the six of the strip, so a stop at 6 ends at 0.
  for (const Case& each : cases) {
    SCOPED_TRACE(each.name);
    ReelRig<> rig;
    rig->reverse = each.reverse;
    rig->nudgeMovingAtOnce = each.atOnce;
    rig.Start();
    rig->SetPassStripCount(each.pass);
    rig.Spin(each.stop, each.nudge, each.overTime);
    ASSERT_TRUE(rig.RunUntil(ReelState::Bounce));
    EXPECT_EQ(Ids(*rig.reel), each.landed);
    EXPECT_NEAR(std::abs(rig.Offset()), 0.3, 0.05);
    // The bounce overshoots in the direction of the spin: below the cells, or above them when
    // reversed.
    EXPECT_EQ(rig.Offset() < 0, !each.reverse);
    EXPECT_EQ(rig->PassStripCount, 0);
    ASSERT_TRUE(rig.RunUntil(ReelState::Stop));
    EXPECT_NEAR(rig.Offset(), 0, 0.001);
    ASSERT_TRUE(rig.RunUntil(ReelState::Idle));
    rig.app.Step();
    // Exactly 0, where Stop allowed a small rest: no error may add up from spin to spin.
    EXPECT_EQ(rig.Offset(), 0);
    EXPECT_EQ(rig->reelStrip.CurrentIndex, each.stop % 6);
    EXPECT_EQ(rig->GetMainSymbol(0)->id, rig->reelStrip.GetCurrentID());
  }
}

TEST(VerticalReelTest, LandsAlsoWithNoTimeLeftForIt) {
  ReelRig<> rig;
  rig->slowdownDuration = 0;
  rig->nudgeDuration = 0;
  rig->spinSpeed = 60;  // a step each frame: nothing is added for waiting
  rig->useAcceleration = false;
  rig.Start();
  rig.Spin(2, 1);
  ASSERT_TRUE(rig.RunUntil(ReelState::Stop));
  // A nudge of 1 lands on 3 first; it must still come back to 2 with a duration of 0.
  EXPECT_EQ(Ids(*rig.reel), "23456");
}

TEST(VerticalReelTest, WindsUpSpeedsUpAndPauses) {
  ReelRig<> rig;
  rig->windDuration = 0.2f;
  rig->windRelativeY = 0.4f;
  rig.Start();
  // A stop asked of a standing reel must not be remembered for the spin that follows.
  rig->StopSpin(3);  // it stands
  rig->StartSpin();
  ASSERT_TRUE(rig.RunUntil(ReelState::Spin));
  // The top cell rests at 2, and the wind-up lifts it by 0.4.
  EXPECT_NEAR(rig->symbols[4]->object->LocalPosition().y, 2.4, 0.02);  // against the spin
  float frame = 1 / 60.f;
  // In its first frame the reel has 1/60 s of a 0.36 s acceleration behind it, so it gets that
  // share of its full step: 0.25 * 0.0463, about 0.0116. After another 0.4 s it has reached the
  // full 0.25.
  EXPECT_NEAR(rig->DeltaSpeed, -15 * frame * frame / 0.36f, 0.001);
  rig.app.Run(0.4);
  EXPECT_NEAR(rig->DeltaSpeed, -15 * frame, 0.001);
  rig->SetOverrideSpinData({.spinSpeed = -30});
  rig->SetTimeSpeedRate(0.5f);
  rig.app.Step();
  // An override of 30 at half the rate makes 15 again. Its minus sign does not turn the spin
  // around.
  EXPECT_NEAR(rig->DeltaSpeed, -15 * frame, 0.001);
  rig->pause = true;
  rig.app.Run(1);
  EXPECT_EQ(rig->DeltaSpeed, 0);
  rig->pause = false;

  rig->keepSpinning = true;
  rig->StopSpin(2);
  rig.app.Run(3);
  EXPECT_EQ(rig->CurrentState, ReelState::Spin);
  rig->ForceSpinToIdle();
  // Left on, this would keep the reel from coming to rest.
  rig->keepSpinning = false;
  ASSERT_TRUE(rig.RunUntil(ReelState::Idle));
  rig.app.Step(3);
  EXPECT_EQ(rig.Offset(), 0);
  EXPECT_FALSE(rig->IsBusy());
}

TEST(VerticalReelTest, TellsItsStatesInOrder) {
  ReelRig<> rig;
  std::string states;
  rig->OnStateStart.Add([&](ReelState state) { states += EnumName(state) + " "; });
  rig.Start();
  rig.Spin(2);
  ASSERT_TRUE(rig.RunUntil(ReelState::Bounce));
  rig->StartSpin();  // too early
  rig->delayStateTransition = true;
  rig.app.Run(2);
  EXPECT_EQ(rig->CurrentState, ReelState::Bounce);
  rig->delayStateTransition = false;
  ASSERT_TRUE(rig.RunUntil(ReelState::Idle));
  rig.app.Run(1);
  // A single Wind shows that the early StartSpin was dropped, not queued. Nudge is passed through
  // even with nothing to nudge.
  EXPECT_EQ(states, "Idle Wind Spin Slowdown Bounce Nudge Stop Idle ");

  rig->StartSpin();
  rig.app.Run(0.5);
  rig->object->SetActive(false);  // begins anew
  rig->StartFlag = false;
  rig->object->SetActive(true);
  rig.app.Step(2);
  EXPECT_EQ(rig->CurrentState, ReelState::Idle);
}

// --- symbols

TEST(VerticalReelTest, ConvertedAndUnknownIds) {
  ReelRig<> rig;
  rig->SetIDConverter([](BaseReel&, const std::string& id) { return id == "1" ? "99" : id; });
  rig.Start();
  EXPECT_TRUE(rig.app.TookError("no symbols - id : 99"));
  // A cell without a symbol in the pool still keeps its id, so the others stay in their places.
  // The text is split to set "99" apart from the ids of one digit.
  EXPECT_EQ(Ids(*rig.reel),
            "6"
            "99"
            "234");
  rig.Spin(3);  // a cell that can't be shown doesn't hold the reel
  ASSERT_TRUE(rig.RunUntil(ReelState::Stop));
  rig.app.TookError("no symbols - id : 99");
  EXPECT_EQ(Ids(*rig.reel),
            "3456"
            "99");
  EXPECT_EQ(rig->object->ChildCount(), 5);
  rig->ClearIDConverter();
  rig->ChangeSymbol(4, "1");
  // Main row 0 is cell 1, because of the hidden cell below it. A changed symbol takes over the
  // place of the old one.
  rig->ChangeMainSymbol(0, "2");
  EXPECT_EQ(Ids(*rig.reel), "32561");
  EXPECT_NEAR(rig->symbols[1]->object->LocalPosition().y, -1, 0.001);
}

TEST(VerticalReelTest, StickySymbolsStayWhereTheyAre) {
  ReelRig<> rig;
  rig->object->SetLocalPosition({100, 0});
  rig.Start();
  Ref<Symbol> sticky = rig->AddStickyMainSymbol(1);
  EXPECT_EQ(sticky->id, "2");
  // Row 1 is the middle one, at y 0. A sticky symbol stands at z -1, apart from the reel's own.
  EXPECT_EQ(sticky->object->Position(), (Vec3{100, 0, -1}));
  rig->AddStickyMainSymbol(1, "5");  // in its place
  sticky = rig->AddStickyMainSymbol(2, "5");
  rig.Spin(0);
  ASSERT_TRUE(rig.RunUntil(ReelState::Stop));
  rig.app.Step(3);
  EXPECT_EQ(sticky->object->Position(), (Vec3{100, 1, -1}));
  EXPECT_EQ(Ids(*rig.reel), "61234");
  // The sticky "5" covers the strip's "2", and the flag says which of the two is meant.
  EXPECT_EQ(rig->GetMainSymbol(1, true)->id + rig->GetMainSymbol(1)->id, "52");
  EXPECT_TRUE(rig->ContainsMainSymbol("5", true));
  EXPECT_FALSE(rig->ContainsMainSymbol("5"));
  // An index past the end gives the last cell.
  EXPECT_EQ(rig->GetSymbol(99)->id, "4");
  rig->RemoveStickyMainSymbol(2, false);
  EXPECT_TRUE(sticky->object->IsActive());  // the caller's now
  rig->RemoveAllStickySymbols();
  // The five cells and the symbol released above, which still hangs under the reel; the other
  // sticky one is gone.
  EXPECT_EQ(rig->object->ChildCount(), 6);
}

TEST(VerticalReelTest, LooksAreSetForWhatIsMeant) {
  ReelRig<> rig;
  using enum SymbolVisualType;
  auto machine = rig->object->Parent();
  // Before Start, which takes the symbols from the pool.
  rig->symbolPool = MakeSymbolPool(machine, MakeSymbolTemplate(machine, {Idle, Hit, Spin}));
  rig.Start();
  auto looks = [&] {
    std::string text;
    for (const Ref<Symbol>& symbol : rig->symbols)
      text += Format("{0}{1} ", symbol->GetVisual().visualType, symbol->GetVisual().index);
    return text;
  };
  rig->SetVisualAllMainSymbols(Hit, 2);
  EXPECT_EQ(looks(), "Idle0 Hit2 Hit2 Hit2 Idle0 ");
  // Index -1 keeps the index a symbol has, here 2. Symbols that show a type in the list, here the
  // two Idle ones, are left out.
  rig->SetVisualAllSymbols(Spin, -1, false, std::array{Idle});
  EXPECT_EQ(looks(), "Idle0 Spin2 Spin2 Spin2 Idle0 ");
  rig->SetVisualAllSubSymbols(Hit, 1);
  EXPECT_EQ(looks(), "Hit1 Spin2 Spin2 Spin2 Hit1 ");
}

// --- drums, other settings

TEST(VerticalReelTest, ADrumCarriesItsSymbolsAround) {
  ReelRig<VerticalReel3D> rig;
  Ref<Symbol> symbol = rig->symbolPool->Get("1");
  symbol->object->SetParent(rig->object);
  rig.Start();
  // The distance runs along a drum of radius 5. 2.618 is 5 * pi / 6, thus 30 degrees: y is 5 * sin
  // 30 = 2.5 and z is 5 * (1 - cos 30) = 0.67. From a quarter turn on, at 7.854, the way goes
  // straight back: 9 is 1.146 further, so z is 5 + 1.146 and the tilt stays at 90.
  struct Case {
    float distance;
    Vec3 position;
    float tilt;
  } cases[] = {
      {0, {0, 0, 0}, 0},       {2.618f, {0, 2.5f, 0.67f}, 30}, {-2.618f, {0, -2.5f, 0.67f}, -30},
      {7.854f, {0, 5, 5}, 90}, {9, {0, 5, 6.146f}, 90},        {-9, {0, -5, 6.146f}, -90}};
  for (const Case& each : cases) {
    SCOPED_TRACE(each.distance);
    rig->SetSymbolLocalPosition(symbol, each.distance);
    Vec3 position = symbol->object->LocalPosition();
    EXPECT_LT((position - each.position).Length(), 0.002);
    // Compared modulo a full turn, as -30 may be read back as 330.
    EXPECT_NEAR(std::remainder(symbol->object->LocalAngles().x - each.tilt, 360), 0, 0.01);
    EXPECT_NEAR(rig->CalculatePositionY(position), each.distance, 0.002);
  }
  SymbolVisualElement& element = symbol->visualGroups[0].elements[0];
  VerticalReel3D::SetSortingOrder(VerticalReel3D::SortingOrderType::DESCENDING, symbol, 2.5f);
  EXPECT_EQ(element.sortingOrder, -12);
  VerticalReel3D::SetSortingOrder(VerticalReel3D::SortingOrderType::ASCENDING, symbol, 2.5f);
  EXPECT_EQ(element.sortingOrder, -18);

  rig.Spin(2);
  ASSERT_TRUE(rig.RunUntil(ReelState::Stop));
  EXPECT_EQ(Ids(*rig.reel), "23456");
}

TEST(VerticalReelTest, SettingsAreSwappedInParts) {
  ReelRig<> rig;
  auto transition = rig->object->AddComponent<VerticalReelSpinTranstion>();
  transition->settings.resize(2);
  transition->settings[0].enableNudge = transition->settings[1].enableWind = true;
  transition->settings[0].nudgeInterval = 7;
  transition->settings[1].windDuration = 8;
  rig->spinSpeed = 20;  // after it was captured
  transition->Set(0);
  // There are two settings, so index 2 is passed over and the nudge of the first stays in force.
  transition->Set(2);
  EXPECT_EQ(rig->nudgeInterval, 7);
  // Set(0) has just its nudge part enabled, so the speed must stay as it is.
  EXPECT_EQ(rig->spinSpeed, 20);
  transition->Set(1);
  EXPECT_EQ(rig->windDuration, 8);
  transition->SetDefault();
  EXPECT_EQ(rig->nudgeInterval + rig->windDuration, 0.1f);
  // SetDefault brings back the captured 15, not the 20 set later.
  EXPECT_EQ(rig->spinSpeed, 15);
}

}  // namespace
}  // namespace slots
