/*
 * Checks two families of easing curves, and curves made of keys, against values worked out by
 * hand. The enum tables are walked as a whole, so a new entry is tested without being listed here.
 * For the second family each derivative is also compared with a slope measured on its curve.
 */
#include "engine/animation/ease.h"

#include <gtest/gtest.h>

#include "engine/animation/curve.h"
#include "engine/animation/easing_function.h"

namespace engine {
namespace {

TEST(Ease, AllBeginAtZeroAndEndAtOne) {
  for (const EnumEntry& entry : EnumEntries<Ease>()) {
    auto ease = static_cast<Ease>(entry.value);
    EXPECT_EQ(Evaluate(ease, 0), 0) << entry.name;
    // From Flash on, the curves may come back to 0 and need not end at 1.
    if (ease < Ease::Flash) {
      EXPECT_EQ(Evaluate(ease, 1), 1) << entry.name;
      // In-out curves are halves of the other two, so they meet in the middle.
      if (entry.name.starts_with("InOut")) {
        EXPECT_NEAR(Evaluate(ease, 0.5f), 0.5f, 1e-3) << entry.name;
      }
    }
  }
  // Without a choice the curve slows down towards its end: 1 - 0.5 * 0.5 = 0.75.
  EXPECT_FLOAT_EQ(Evaluate(Ease::Unset, 0.5f), 0.75f);
  EXPECT_GT(Evaluate(Ease::OutBack, 0.7f), 1);
  // OutBack with no overshoot is plain OutCubic.
  EXPECT_EQ(Evaluate(Ease::OutBack, 0.7f, 0), Evaluate(Ease::OutCubic, 0.7f));
  EXPECT_FLOAT_EQ(Evaluate(Ease::Flash, 0.5f, 4), 0);  // there and back, twice
  EXPECT_FLOAT_EQ(Evaluate(Ease::Flash, 0.25f, 4), 1);
}

TEST(EasingFunction, CurvesAndTheirRates) {
  // Values outside 0 to 1 are held at the ends, as the Linear rows show. EaseOutExpo at 0.1 is 1 -
  // 2^-1 = 0.5, and EaseOutBounce first touches its end at 1 / 2.75.
  struct {
    EasingFunction::Function function;
    float start, end, value, expected;
  } cases[] = {
      {EasingFunction::EaseInQuad, 10, 20, 0.5f, 12.5f},
      {EasingFunction::EaseOutQuad, 10, 20, 0.5f, 17.5f},
      {EasingFunction::Linear, 0, 10, 1.5f, 10},
      {EasingFunction::Linear, 0, 10, -1, 0},
      {EasingFunction::EaseInElastic, 0, 1, 0, 0},
      {EasingFunction::EaseInElastic, 0, 1, 1, 1},
      {EasingFunction::EaseOutExpo, 0, 1, 0.1f, 0.5f},
      {EasingFunction::EaseOutBounce, 0, 1, 1 / 2.75f, 1},
      {EasingFunction::Spring, 2, 4, 1, 4},
  };
  for (const auto& c : cases)
    EXPECT_FLOAT_EQ(c.function(c.start, c.end, c.value), c.expected) << &c - cases;

  for (const EnumEntry& entry : EnumEntries<EasingFunction::Ease>()) {
    auto ease = static_cast<EasingFunction::Ease>(entry.value);
    auto curve = EasingFunction::GetEasingFunction(ease);
    auto rate = EasingFunction::GetEasingFunctionDerivative(ease);
    // None of these lies on a joint such as 0.5 or 1 / 2.75, where a difference taken across it
    // would mix two slopes. The range from 3 to 5 shows whether a rate is scaled by its length.
    for (float v : {0.13f, 0.31f, 0.45f, 0.58f, 0.83f}) {
      constexpr float step = 0.001f;
      float slope = (curve(3, 5, v + step) - curve(3, 5, v - step)) / (2 * step);
      EXPECT_NEAR(rate(3, 5, v), slope, 0.03f + std::abs(slope) * 0.01f) << entry.name << v;
    }
  }
  EXPECT_EQ(EnumName(EasingFunction::Ease(21)), "Linear");
  // Numbers outside the enum give an empty function, which must not be called.
  EXPECT_FALSE(EasingFunction::GetEasingFunction(EasingFunction::Ease(32)));
  EXPECT_FALSE(EasingFunction::GetEasingFunction(EasingFunction::Ease(-1)));
}

TEST(Curve, HoldsItsEnds) {
  Curve curve = Curve::Linear(1, 10, 3, 20);
  EXPECT_EQ(curve(0), 10);
  EXPECT_FLOAT_EQ(curve(1.5f), 12.5f);
  EXPECT_EQ(curve(9), 20);
  // The new key falls between the two others. Hold keeps its value up to the key at 3, where the
  // plain call would already be rising to 20.
  curve.Add({2, 0});
  EXPECT_EQ(curve(2), 0);
  EXPECT_EQ(curve.Hold(2.9f), 0);
  EXPECT_EQ(Curve::EaseInOut()(0.5f), 0.5f);
  EXPECT_LT(Curve::EaseInOut()(0.1f), 0.05f);
  EXPECT_EQ(Curve()(1), 0);
}

}  // namespace
}  // namespace engine
