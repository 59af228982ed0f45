/*
 * Tests the small helpers that machines share: reading extras, random draws, searching a strip and
 * flying effects from a pool. Random helpers are repeated often enough for their limits to show,
 * and the flight test moves the app's time forward by hand.
 */
#include "slots/machines/common/common.h"

#include <gmock/gmock.h>

#include "test_app.h"

namespace slots {
namespace {

using testing::ElementsAre;

TEST(MachineHelpers, ExtrasHaveBounds) {
  Extras extras({7, int64_t{1} << 40, 1, 2, 3});
  // Index -1 lies outside, and 2 to the power of 40 doesn't fit an int. Both yield the given
  // default.
  EXPECT_THAT(extras.Ints(-1, 3, -5), ElementsAre(-5, 7, -5));
  // Past the end, Range fills up with 0. Groups instead drops an incomplete rest, here the 3.
  EXPECT_THAT(extras.Range(4, 2), ElementsAre(3, 0));
  EXPECT_THAT(extras.Groups<2>(2), ElementsAre(ElementsAre(1, 2)));
  EXPECT_TRUE(extras.Groups<2>(9).empty());
}

TEST(MachineHelpers, DrawsKeepToTheirLimits) {
  TestApp app;
  int below = 0, atMost = 0;
  std::vector<int> weights = {0, 3, -2, 1}, drawn(4), none = {0};
  for (int i = 0; i < 2000; ++i) {
    below += DrawPercentBelow(0);
    atMost += DrawPercentAtMost(0);
    // The draw returns a pointer into the weights, so subtracting the start gives the index. Zero
    // and negative weights are never drawn, which leaves 3 of 4 draws, or 1500, for index 1.
    ++drawn[DrawByWeight(weights) - weights.data()];
  }
  EXPECT_EQ(below, 0);
  // A limit of 0 that counts as a hit still comes up in about one draw of a hundred, so 20 in
  // 2000.
  EXPECT_NEAR(atMost, 20, 15);
  EXPECT_NEAR(drawn[1], 1500, 80);
  EXPECT_EQ(drawn[1] + drawn[3], 2000);
  EXPECT_FALSE(DrawByWeight(none));
}

TEST(MachineHelpers, TheSearchForAPositionFindsTheOnlyOneAndEnds) {
  TestApp app;
  ReelStrip strip;
  strip.Setup({"10", "11", "3", "10"});
  for (int i = 0; i < 20; ++i) {
    ASSERT_TRUE(JumpToPositionWithout(strip, {"10", "11"}));
    ASSERT_EQ(strip.CurrentIndex, 2);
  }
  // With every symbol excluded the search has to report failure instead of looking on forever.
  EXPECT_FALSE(JumpToPositionWithout(strip, {"10", "11", "3"}));
}

TEST(MachineHelpers, AFlightArrivesOnceAndReturnsToItsPool) {
  TestApp app;
  Ref<SceneObject> root = SceneObject::Create("Trails");
  Ref<MovableEffect> original = SceneObject::Create("Trail")->AddComponent<MovableEffect>();
  Ref<CurveMovement> body =
      SceneObject::Create("Body", original->object)->AddComponent<CurveMovement>();
  body->duration = 1;
  original->presets = {{.movableEffect = body}};
  // The pool holds one effect and may not grow, so the second flight below finds none.
  EffectPool pool(original, root, 1, false);
  int arrivals = 0;
  Fly(pool, {}, {1, 1, 0}, [&] { ++arrivals; });
  EXPECT_EQ(arrivals, 0);
  Fly(pool, {}, {1, 1, 0}, [&] { ++arrivals; });  // the pool is empty
  EXPECT_EQ(arrivals, 1);
  app.Run(2);
  // The first flight adds one arrival after its second of travel, and the running time beyond that
  // adds no more.
  EXPECT_EQ(arrivals, 2);
  EXPECT_EQ(pool.IdleCount(), 1);
}

}  // namespace
}  // namespace slots
