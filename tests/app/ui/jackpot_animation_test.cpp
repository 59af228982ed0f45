/*
 * Opens the jackpot effect for several totals and checks that, once its two seconds have passed,
 * the total stands there with commas and the effect then removes itself.
 */
#include "app/ui/jackpot_animation_controller.h"
#include "engine/ui/text.h"
#include "test_app.h"

namespace client {
namespace {

TEST(JackpotAnimation, RollsUpToTheTotalAndCloses) {
  TestApp app;
  for (auto [total, shown] : {std::pair{1234, "1,234"}, {100, "100"}, {9'050'007, "9,050,007"}}) {
    Ref<JackpotAnimationController> effect = app.Open<JackpotAnimationController>();
    effect->SettingJackpotAnimation("Royal", 500, total, 2);
    app.Run(2.5);
    EXPECT_EQ(effect->Text_TotalMoney->text, shown);
    EXPECT_TRUE(app.Until([&] { return !effect; }, 2));
  }
}

}  // namespace
}  // namespace client
