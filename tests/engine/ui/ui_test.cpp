/*
 * Checks that Press() acts on a control as a player's touch would, and that a canvas scales to the
 * screen. Press() gives a result that is true if the press got through and otherwise names the
 * obstacle, so the tests put one hindrance after another in the way and compare the message.
 */
#include "engine/ui/ui_test.h"
#include "engine/ui/input_field.h"
#include "engine/ui/layout.h"
#include "engine/ui/slider.h"
#include "engine/ui/toggle.h"

namespace engine {
namespace {

class ControlTest : public UITest {
 protected:
  Ref<Button> MakeButton(std::string name, Rect place, Ref<SceneObject> parent = {}) {
    auto button = Make<Button>(std::move(name), place, parent);
    button->object->AddComponent<Graphic>();
    return button;
  }
};

TEST_F(ControlTest, PressGoesTheWayOfATouch) {
  auto button = MakeButton("Spin", {100, 100, 200, 50});
  int clicks = 0;
  button->onClick.Add([&] { ++clicks; });
  EXPECT_TRUE(Press(button));
  EXPECT_EQ(clicks, 1);

  button->interactable = false;
  EXPECT_EQ(Press(button).obstacle, "Canvas/Spin can't be used now");
  button->interactable = true;
  auto cover = Make<Graphic>("Popup", {0, 0, 1280, 720});
  EXPECT_EQ(Press(button).obstacle, "Canvas/Spin is covered by Canvas/Popup");
  cover->object->AddComponent<CanvasGroup>()->blocksRaycasts = false;
  EXPECT_TRUE(Press(button));
  button->object->SetActive(false);
  EXPECT_EQ(Press(button).obstacle, "Canvas/Spin is not shown");
  // Just the two presses that got through have clicked; the three refused ones left the button
  // alone.
  EXPECT_EQ(clicks, 2);
}

// Content may state no more than that there is a button.
TEST_F(ControlTest, PressNeedsNeitherPictureNorSize) {
  // Once on the canvas and once with no parent at all. Both buttons are in the same place without
  // a size or graphic, yet each press has to reach the one it names.
  for (Ref<SceneObject> parent : {canvas, Ref<SceneObject>()}) {
    auto screen = SceneObject::Create("Screen", parent);
    auto button = SceneObject::Create("A", screen)->AddComponent<Button>();
    auto other = SceneObject::Create("B", screen)->AddComponent<Button>();
    std::string clicked;
    button->onClick.Add([&] { clicked += 'A'; });
    other->onClick.Add([&] { clicked += 'B'; });
    EXPECT_TRUE(Press(button) && Press(other));
    EXPECT_EQ(clicked, "AB");
    auto cover = SceneObject::Create("Cover", screen);
    cover->SetSizeDelta({100, 100});
    cover->AddComponent<Graphic>();
    EXPECT_EQ(Press(button).obstacle, button->object->Path() + " is covered by " + cover->Path());
  }
}

TEST_F(ControlTest, ScalerFitsTheReferenceResolution) {
  auto scaler = canvas->AddComponent<CanvasScaler>();
  scaler->uiScaleMode = ScaleMode::ScaleWithScreenSize;
  scaler->referenceResolution = {1280, 720};
  Screen::Current().width = 2400;
  Screen::Current().height = 1080;
  scaler->matchWidthOrHeight = 1;
  Canvas::UpdateAll();
  // Matching the height gives a scale of 1080 / 720 = 1.5, so the width is 2400 / 1.5 = 1600.
  // Matching the width gives 2400 / 1280 = 1.875 and a height of 576.
  EXPECT_EQ(canvas->Size(), (Vec2{1600, 720}));
  EXPECT_EQ(Vec2(canvas->WorldCorners()[2]), (Vec2{2400, 1080}));
  scaler->matchWidthOrHeight = 0;
  Canvas::UpdateAll();
  EXPECT_EQ(canvas->Size(), (Vec2{1280, 576}));
}

}  // namespace
}  // namespace engine
