/*
 * Checks the small helpers for rectangles and anchors, for searches below an object, and for
 * reading lists by index.
 */
#include "app/base/extensions.h"

#include "engine/core/screen.h"
#include "engine/ui/canvas.h"
#include "test_app.h"

namespace client {
namespace {

using namespace LudraScriptExtension;

// Leaves room for rounding, since the values come out of layout sums in floating point.
void ExpectRect(Rect actual, Rect expected) {
  EXPECT_NEAR(actual.x, expected.x, 0.01);
  EXPECT_NEAR(actual.y, expected.y, 0.01);
  EXPECT_NEAR(actual.width, expected.width, 0.01);
  EXPECT_NEAR(actual.height, expected.height, 0.01);
}

TEST(Extensions, RectanglesFromTheUpperLeftCorner) {
  TestApp app;
  Screen::Current().width = 1000;
  Screen::Current().height = 500;
  Ref<Canvas> canvas = SceneObject::Create("Canvas")->AddComponent<Canvas>();
  Ref<SceneObject> box = SceneObject::Create("Box", canvas->object);
  box->SetSize({100, 40});
  // The middle of the box lies 60 from the left and 30 below the top. Its upper left corner is
  // then (-50, 20) seen from the middle, (60 - 50, 500 - 30 + 20) = (10, 490) counted up from the
  // bottom, and 500 - 490 = 10 counted down from the top of the screen.
  RectTransformExtensions::SetAnchor(*box, AnchorPresets::TopLeft, 60, -30);
  app.Step();
  ExpectRect(GetLocalRectInGUIForm(*box), {-50, 20, 100, 40});
  ExpectRect(GetWorldRectInGUIForm(*box), {10, 490, 100, 40});
  ExpectRect(GetScreenRect(*box, *canvas), {10, 10, 100, 40});

  RectTransformExtensions::SetAnchor(*box, AnchorPresets::BottomStretch, 5, 6);
  EXPECT_EQ(box->AnchorMin(), (Vec2{0, 1}));
  EXPECT_EQ(box->AnchoredPosition(), (Vec2{5, 6}));
}

TEST(Extensions, SearchesBelowLeaveOutTheObjectItself) {
  TestApp app;
  Ref<Canvas> own = SceneObject::Create("own")->AddComponent<Canvas>();
  Ref<Canvas> below = SceneObject::Create("below", own->object)->AddComponent<Canvas>();
  Ref<SceneObject> hidden = SceneObject::Create("hidden", own->object);
  hidden->AddComponent<Canvas>();
  hidden->SetActive(false);
  // own has a Canvas too but isn't in the result, and hidden is found only when inactive objects
  // are asked for. The layer below is set on inactive objects as well.
  EXPECT_EQ(GetComponentsOnlyInChildren<Canvas>(*own), std::vector{below});
  EXPECT_EQ(GetComponentsOnlyInChildren<Canvas>(*own, true).size(), 2u);
  SetLayerRecursively(*own->object, 5);
  EXPECT_EQ(hidden->layer, 5);
}

TEST(Extensions, ListsAreReadSafely) {
  std::vector<int> list = {1, 2, 3};
  EXPECT_EQ(SafeGet(list, 2), 3);
  // Valid indexes here are 0 to 2. One past the end and a negative one both give the type's
  // default, which is 0 for int.
  EXPECT_EQ(SafeGet(list, 3), 0);
  EXPECT_EQ(SafeGet(list, -1), 0);
  EXPECT_TRUE(ExtensionList::OutOfRange(list, 3));
  EXPECT_FALSE(ExtensionList::OutOfRange(list, 0));
  ExtensionList::Swap(list, 0, 2);
  EXPECT_EQ(list, (std::vector{3, 2, 1}));
}

}  // namespace
}  // namespace client
