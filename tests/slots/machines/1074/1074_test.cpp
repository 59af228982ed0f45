/*
 * Checks how machine 1074 shows and pays a multiplied win, upgrades a hit of four, and treats
 * scatters. Saloon supplies the winning spin, and the tests follow the multiplier show through
 * multipleFeatureState. The show runs from choosing a bottle over the waiting trail to None, and
 * skips are sent at fixed points of that path. The balance is checked at the end to prove that the
 * show doesn't change the pay.
 */
#include "slots/machines/1074/slot_machine_1074.h"

#include "slots/machines/1074/bottles_1074.h"
#include "slots/machines/support/machine_case.h"

namespace slots::s1074 {
namespace {

MACHINE_CASE(1074)

struct Saloon : SlotRig<SlotMachine1074> {
  Saloon() : SlotRig(1074) { Enter(); }
  // The middle row wins with so many symbols 1.
  void Win(int length, int multiplier) {
    // The middle row always has five symbols 1; the mask alone decides how many win. Cells 5 to 9
    // form that row, so a length of 3 gives 7 << 5 = 224. A multiplier of 0 still earns the plain
    // 50.
    Spin(Format(R"({"syms":[3,3,3,3,3,1,1,1,1,1,4,4,4,4,4],"allwins_mul":{0},"earn":{1},
                          "pays":[{"line":1,"pos":{2},"pay":50}]})",
                multiplier, 50 * std::max(multiplier, 1), ((1 << length) - 1) << 5),
         "HitState");
  }
  bool Reaches(MultipleFeatureState state) {
    return bool(app.Until([&] { return machine->multipleFeatureState == state; }));
  }
  Ref<Symbol> First() { return machine->reelGroup->GetReel(0)->GetMainSymbol(1); }
  bool ShowsTrail() { return machine->bottleTrailEffect->IsActive(); }
};

TEST(Machine1074, TheTrailFliesUnlessThePlayerSkipsTwiceOrTheMultiplierIsOne) {
  struct Case {
    int multiplier, skips;
    bool flies;
  };
  // One skip during the choice still lets the trail fly. Only a second one, sent when the trail is
  // ready, suppresses it.
  for (Case c : {Case{5, 0, true}, {5, 1, true}, {5, 2, false}, {1, 0, false}}) {
    SCOPED_TRACE(Format("x{0}, {1} skips", c.multiplier, c.skips));
    Saloon rig;
    rig.Win(3, c.multiplier);
    ASSERT_TRUE(rig.Reaches(MultipleFeatureState::SelectBottle));
    if (c.skips > 0) rig->SkipResult();
    if (c.skips > 1) {
      ASSERT_TRUE(rig.Reaches(MultipleFeatureState::ReadyTrailBottle));
      rig->SkipResult();
    }
    ASSERT_TRUE(rig.Reaches(MultipleFeatureState::None));
    // The trail is still visible when the feature is over, which lets its place be compared with
    // the first symbol.
    ASSERT_EQ(rig.ShowsTrail(), c.flies);
    if (c.flies)
      EXPECT_EQ(rig->bottleTrailEffect->object->Position().x, rig.First()->object->Position().x);
    // The symbol shows the multiplier whether or not a trail has brought it.
    EXPECT_EQ(rig.First()->GetComponent<MultiplySymbol1074>()->multiplyView->currentMultiply,
              c.multiplier);
    rig.RunUntil("IdleState");
    // The bet of 100 leaves 900, so x5 ends at 1150 and x1 at 950.
    EXPECT_EQ(rig.balance, 900 + 50 * c.multiplier);
  }
}

TEST(Machine1074, AMultiplierWithoutABottleIsPaidWithoutAShow) {
  Saloon rig;
  // No bottle belongs to 7. The failed lookup is reported as an error, and the round still pays 7
  // * 50 on top of 900.
  rig.Win(3, 7);
  rig.RunUntil("IdleState");
  EXPECT_TRUE(rig.app.TookError("GetBottleInfoWithMultiply"));
  EXPECT_EQ(rig.balance, 1250);
}

TEST(Machine1074, FourOnALineUpgradeTheHitUntilTheNextSpin) {
  for (int length : {3, 4}) {
    Saloon rig;
    rig.Win(length, 0);
    Ref<Symbol> symbol = rig.First();
    ASSERT_TRUE(
        rig.app.Until([&] { return symbol->GetVisual().visualType == SymbolVisualType::Hit; }));
    // Index 1 is the upgraded hit. Three symbols keep index 0.
    EXPECT_EQ(symbol->GetSubstituteVisual(SymbolVisualType::Hit, 0).index, length == 4 ? 1 : 0);
    rig.RunUntil("IdleState");
    rig->StartSpin();
    rig.RunUntil("SpinStartState");
    // A substitute that outlived the spin would give a later hit of three the look of four.
    EXPECT_FALSE(symbol->ContainsSubstituteVisual(SymbolVisualType::Hit, 0));
  }
}

TEST(Machine1074, AScatterOnTheLastReelAloneLandsQuietly) {
  for (int onFirstReel : {1, 13}) {
    Saloon rig;
    // The scatter 13 sits on the last reel both times. Alone, its appearance is replaced by a
    // quiet one; with another on the first reel it keeps the normal one.
    rig.Spin(Format(R"({"syms":[{0},3,3,3,13,1,2,1,2,1,4,4,4,4,4]})", onFirstReel),
             "SpinStopState");
    EXPECT_EQ(Symbol::ContainsSubstituteVisualAtGlobal("13", SymbolVisualType::Appear, 0),
              onFirstReel != 13);
  }
}

}  // namespace
}  // namespace slots::s1074
