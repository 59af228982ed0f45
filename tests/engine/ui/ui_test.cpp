#include "engine/screen.h"
#include "engine/ui/canvas.h"
#include "engine/ui/event_system.h"
#include "engine/ui/input_field.h"
#include "engine/ui/layout.h"
#include "engine/ui/slider.h"
#include "engine/ui/toggle.h"
#include "test_app.h"

namespace engine {
namespace {

// A canvas of the screen's size, in pixels.
class UITest : public testing::Test {
 protected:
  TestApp app;
  Ref<SceneObject> canvas = SceneObject::Create("Canvas");
  void SetUp() override { canvas->AddComponent<Canvas>(); }

  template <class T>
  Ref<T> Make(std::string name, Rect place, Ref<SceneObject> parent = {}) {
    Ref<SceneObject> made = SceneObject::Create(std::move(name), parent ? parent : canvas);
    made->SetAnchors({0, 0}, {0, 0});
    made->SetPivot({0, 0});
    made->SetAnchoredPosition({place.x, place.y});
    made->SetSizeDelta(place.Size());
    return made->AddComponent<T>();
  }
  Ref<Button> MakeButton(std::string name, Rect place, Ref<SceneObject> parent = {}) {
    auto button = Make<Button>(std::move(name), place, parent);
    button->object->AddComponent<Graphic>();
    return button;
  }
};

TEST_F(UITest, PressGoesTheWayOfATouch) {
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
  EXPECT_EQ(clicks, 2);
}

TEST_F(UITest, ScalerFitsTheReferenceResolution) {
  auto scaler = canvas->AddComponent<CanvasScaler>();
  scaler->uiScaleMode = ScaleMode::ScaleWithScreenSize;
  scaler->referenceResolution = {1280, 720};
  Screen::Current().width = 2400;
  Screen::Current().height = 1080;
  scaler->matchWidthOrHeight = 1;
  Canvas::UpdateAll();
  EXPECT_EQ(canvas->Size(), (Vec2{1600, 720}));
  EXPECT_EQ(Vec2(canvas->WorldCorners()[2]), (Vec2{2400, 1080}));
  scaler->matchWidthOrHeight = 0;
  Canvas::UpdateAll();
  EXPECT_EQ(canvas->Size(), (Vec2{1280, 576}));
}

}  // namespace
}  // namespace engine
