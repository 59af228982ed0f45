/*
 * Checks that a group keeps one of its toggle buttons on, whether they are pressed, set from code
 * or join it later.
 */
#include "app/ui/ui_toggle_button.h"

#include "test_app.h"

namespace client {
namespace {

TEST(UIToggleButton, OneOfAGroupIsOn) {
  TestApp app;
  auto make = [](std::string name) {
    return SceneObject::Create(std::move(name))->AddComponent<UIToggleButton>();
  };
  Ref<UIToggleButton> a = make("a"), b = make("b"), other = make("other");
  auto group = SceneObject::Create("group")->AddComponent<UIToggleButtonGroup>();
  Ref<SceneObject> lamp = SceneObject::Create("lamp");
  a->objOn = {lamp};
  std::string heard;
  a->onValueChanged.Add([&](bool on) { heard += on ? "on " : "off "; });
  a->SetToggleGroup(group);
  b->SetToggleGroup(group);
  // The lamp follows the button's state, which is off after joining.
  EXPECT_FALSE(lamp->IsActive());

  app.Press(a);
  EXPECT_TRUE(lamp->IsActive());
  EXPECT_FALSE(CanPress(a));  // the chosen one stays
  a->Set(false, true);
  EXPECT_TRUE(a->IsOn());
  EXPECT_EQ(heard, "on off ");  // what was asked for is told all the same
  app.Press(b);
  EXPECT_FALSE(a->IsOn());
  other->Set(true, false);
  // Joining while on takes the place of b, pressed before.
  other->SetToggleGroup(group);  // comes switched on
  EXPECT_EQ(group->ActiveToggles(), (std::vector<Ref<UIToggleButton>>{other}));
  // The group itself may switch off the last one, which a member could not do above.
  group->SetAllTogglesOff();
  EXPECT_FALSE(group->AnyTogglesOn());
  // The button never joined this group, so it may not report to it.
  EXPECT_THROW(group->NotifyToggleOn(*make("stranger")), std::invalid_argument);
}

}  // namespace
}  // namespace client
