/*
 * Checks the wheel, win notice, sound menu, popup scale and short amounts of the 1050 machine.
 * Tower enters, spins once with the given fields and stops at the start of the result, so its
 * tests begin with the answer already taken in. The menu and popup tests use MachinePlayer, and
 * the last test calls the number formatting without any machine.
 */
#include "slots/machines/1050/slot_machine_1050.h"

#include "app/device/publisher.h"
#include "app/hub/managers.h"
#include "engine/platform/device.h"
#include "engine/ui/canvas.h"
#include "engine/ui/text.h"
#include "slots/framework/ui/layout/resolution_transform.h"
#include "slots/machines/1050/wheel_bonus_1050.h"
#include "slots/machines/support/machine_case.h"

namespace slots::s1050 {
namespace {

MACHINE_CASE(1050)

struct Tower : SlotRig<SlotMachine1050> {
  // The fields follow a comma inside the answer, so they cannot be empty and must not end with a
  // comma themselves.
  explicit Tower(std::string_view fields) : SlotRig(1050) {
    enter = R"({"slotid":"1050","bets":[100],"paylines":[56,7],"reels":["1,2,3","1,2,3","1,2,3"]})";
    Enter();
    Spin(Format(R"({"syms":[1,1,1,2,2,2,3,3,3],{0}})", fields), "ResultStartState");
  }
};

TEST(Machine1050, TheFirstExtraNamesTheWedgeFromOne) {
  struct Case {
    const char *extras, *shown;
  };
  // Five extras are enough for the wheel and four are not, and a first value of -1 means no wheel.
  // A 0 is the Grand jackpot and not a wedge, so the numbered wedges begin at 1.
  for (Case c : {Case{"1,0,0,0,0,0", "Wedge 1"},
                 {"0,0,0,0,0,0", "Grand jackpot!"},
                 {"8,0,0,0,0", "Mega jackpot!"},
                 {"8,0,0,0", nullptr},
                 {"-1,0,0,0,0,0", nullptr}}) {
    SCOPED_TRACE(c.extras);
    Tower rig(Format(R"("extras":[{0}],"earn":300,"pays":[{"feature":1,"pay":300}])", c.extras));
    EXPECT_EQ(rig->IsWheelStart(), c.shown != nullptr);
    if (c.shown) EXPECT_TRUE(rig.app.Sees(c.shown));
    rig.RunUntil("IdleState");
    // 1,000 - 100 + 300: the win is paid whether or not a wheel shows it.
    EXPECT_EQ(rig.balance, 1200);
    // The second answer has no extras at all, and the wheel of the first one must not start again.
    rig.Spin(R"({"syms":[1,1,1,2,2,2,3,3,3]})", "ResultStartState");
    EXPECT_FALSE(rig->IsWheelStart()) << "an answer without extras";
  }
}

TEST(Machine1050, TheNoticeBeginsWithThePayTypeOfTheFirstLargestWinAndThenNamesTheLines) {
  Tower rig(R"("extras":[-1,4,7,0,0,0],"earn":80,
               "pays":[{"line":2,"pos":7,"pay":40},{"line":1,"pos":56,"pay":40}])");
  rig.RunUntil("HitNormalState");
  EXPECT_EQ(rig->payNotiAnim->GetInteger("PayWin"), 7);
  for (const char* words : {"PAYLINE 2 PAYS 40", "TOTAL WIN 80"}) EXPECT_TRUE(rig.app.Sees(words));
}

TEST(Machine1050, TheUprightMenuSwitchesTheSoundOffAndOn) {
  MachinePlayer player({.id = 1050});
  player.app.SetLocale("en");
  ASSERT_TRUE(player.Enter());
  player.app.Run(5);
  player.app.Press("Menu");
  player.app.Run(1);
  // Two presses test both directions, whichever setting the menu starts with, and leave the sound
  // as it was.
  for (int press = 0; press < 2; ++press) {
    bool wasOn = player.app.Shows("Sound is on");
    player.app.Press(wasOn ? "Sound is on" : "Sound is off");
    player.app.Run(1);
    EXPECT_TRUE(player.app.Shows(wasOn ? "Sound is off" : "Sound is on"));
  }
}

TEST(Machine1050, OnADesktopItsPopupsScaleWithTheHeightOfTheWindow) {
  MachinePlayer player({.id = 1050});
  client::Managers::Publisher().CurrentPlatform();  // a desktop has no worker, so keep the phone's
  engine::Device::Current().platform = "Windows";
  ASSERT_TRUE(player.Enter());
  EXPECT_TRUE(ResolutionBehaviour::IsValidFixedScreenSize());
  Screen::Current().height = 720;
  player.Begin("wheel");
  auto popup = PopupSystem::Instance().GetCachedPopup(SlotMachine1050::CUSTOM_POPUP_BONUS_START);
  ASSERT_TRUE(player.PlayUntil([&] { return popup->IsActive(); }));
  auto scaler = popup->object->Parent()->GetComponent<CanvasScaler>();
  // The window changes while the popup stays open, and the scale has to follow within three steps.
  // It is the height over 1,440, so 720 gives 0.5.
  for (auto [height, scale] : {std::pair{720, 0.5f}, {1440, 1.f}}) {
    Screen::Current().height = height;
    player.app.Step(3);
    EXPECT_EQ(scaler->uiScaleMode, ScaleMode::ConstantPixelSize);
    EXPECT_FLOAT_EQ(scaler->scaleFactor, scale);
  }
}

TEST(Machine1050, LongAmountsGetTheFirstUnitThatFits) {
  auto write = [](int64_t value, int digits) {
    return StringUtils::ToKMB(value, BonusDPPopup1050::GetKMBOption(value, digits));
  };
  EXPECT_EQ(write(500, 4), "500");
  // Seven digits do not fit into six, so thousands are used, and the rest is cut off: rounding
  // would give 1,235K. The next value still has seven digits in thousands and moves on to
  // millions.
  EXPECT_EQ(write(1234567, 6), "1,234K");
  EXPECT_EQ(write(1234567890, 6), "1,234M");
}

}  // namespace
}  // namespace slots::s1050
