// What fits the rectangles and objects of slot layouts to the screen.
#include <gmock/gmock.h>

#include "engine/core/screen.h"
#include "engine/ui/camera.h"
#include "engine/ui/canvas.h"
#include "engine/ui/font.h"
#include "engine/ui/text.h"
#include "slots/framework/foundation/screen_system.h"
#include "slots/framework/ui/layout/layout_groups.h"
#include "slots/framework/ui/layout/portrait_slot.h"
#include "slots/framework/ui/layout/rect_fitting.h"
#include "slots/framework/ui/layout/safe_panel.h"
#include "test_app.h"

namespace slots {
namespace {

using ::testing::ElementsAre;

// Each test gets its own app and canvas. SetScreen writes to the object behind Screen::Current(),
// and the layouts notice it when the app steps or when they are called directly.
struct SlotLayout : ::testing::Test {
  TestApp app;
  Ref<SceneObject> canvas = SceneObject::Create("Canvas");
  SlotLayout() { canvas->AddComponent<Canvas>(); }
  void SetScreen(int width, int height) {
    Screen::Current().width = width;
    Screen::Current().height = height;
  }
};

TEST_F(SlotLayout, TheLastLineOfAGridStandsInTheMiddle) {
  auto grid = SceneObject::Create("Grid", canvas)->AddComponent<GridLayoutGroupCenter>();
  grid->object->SetSize({300, 300});
  grid->childAlignment = TextAnchor::MiddleCenter;
  grid->constraint = GridConstraint::FixedColumnCount;
  grid->constraintCount = 3;
  for (int i = 0; i < 8; ++i) SceneObject::Create("Cell", grid->object);
  // Eight cells in three columns leave two for the last line. Cells stand 100 apart here, so a
  // full line lies at -100, 0 and 100, and the two left over are centred at -50 and 50 instead of
  // starting at -100.
  auto last = [&](GridCorner corner, Axis axis) {
    grid->startCorner = corner;
    grid->startAxis = axis;
    app.Step();
    return std::pair(grid->object->Child(6)->LocalPosition(),
                     grid->object->Child(7)->LocalPosition());
  };
  using Places = std::pair<Vec3, Vec3>;
  EXPECT_EQ(last(GridCorner::UpperLeft, Axis::Horizontal), Places({-50, -100}, {50, -100}));
  EXPECT_EQ(last(GridCorner::LowerRight, Axis::Horizontal), Places({50, 100}, {-50, 100}));
  // Filled by columns, the grid still has three of them, so the last column stands at x = 100 and
  // its two cells are centred vertically. Full columns don't move, as the first cell shows.
  EXPECT_EQ(last(GridCorner::UpperLeft, Axis::Vertical), Places({100, 50}, {100, -50}));
  EXPECT_EQ(grid->object->Child(0)->LocalPosition(), Vec3(-100, 100));
}

TEST_F(SlotLayout, SpacesByTheNumberOfVisibleChildren) {
  auto group = SceneObject::Create("Group", canvas)->AddComponent<HorizontalLayoutGroup>();
  auto spacing = group->object->AddComponent<LayoutGroupAutoSpacing>();
  spacing->spacingList = {10, 8, 6};
  // With no child there is no entry to choose, so a spacing set by hand has to survive the step.
  group->spacing = 99;
  app.Step();
  EXPECT_EQ(group->spacing, 99);
  for (int i = 0; i < 5; ++i) SceneObject::Create("Child", group->object);
  app.Step();
  // The list is indexed by the number of visible children less one, and a number beyond its end
  // takes the last entry: five children give 6. With three of them hidden, two remain and give
  // entry 1, which is 8.
  EXPECT_EQ(group->spacing, 6);
  for (size_t i = 2; i < 5; ++i) group->object->Child(i)->SetActive(false);
  app.Step();
  EXPECT_EQ(group->spacing, 8);
}

TEST_F(SlotLayout, PanelsKeepClearOfNotches) {
  SetScreen(1000, 500);
  Screen::Current().cutout = Rect{80, 0, 920, 450};  // at the left and at the top
  auto panel = SceneObject::Create("Panel", canvas)->AddComponent<SafePanel>();
  auto area = [&] {
    app.Step();
    Vec2 low = panel->object->WorldCorners()[0], high = panel->object->WorldCorners()[2];
    return Rect{std::round(low.x), std::round(low.y), std::round(high.x - low.x),
                std::round(high.y - low.y)};
  };
  // By default only the sides are kept clear, both by the 80 of the left one: 1000 - 2 * 80 = 840,
  // at full height. Without onBothSides the right edge returns to the screen's, which gives 920.
  EXPECT_EQ(area(), (Rect{80, 0, 840, 500}));
  panel->onBothSides = false;
  EXPECT_EQ(area(), (Rect{80, 0, 920, 500}));
  panel->direction = SafePanel::Direction::All;
  EXPECT_EQ(area(), (Rect{80, 0, 920, 450}));

  Screen::Current().cutout.reset();
  EXPECT_EQ(area(), (Rect{0, 0, 1000, 500}));
  SafePanel::SetCustomSafeArea({.left = 130, .bottom = 20});
  EXPECT_EQ(area(), (Rect{130, 20, 870, 480}));
  ScreenSystem::Instance().Initialize(false);
  // The screen's ratio of 2 exceeds 16:10, so the picture is narrowed to 500 * 1.6 = 800, which
  // leaves 100 at either side. The bar already covers that much of the custom margin, so only 130
  // - 100 = 30 of it remains.
  ScreenSystem::Instance().SetLetterBox({{ScreenSystem::LetterBox::Condition::Greater,
                                          {16, 10},
                                          ScreenSystem::LetterBox::BoxMode::Pillar}});
  EXPECT_EQ(area(), (Rect{30, 20, 970, 480}));  // a bar is 100 wide
  SafePanel::SetDefaultSafeArea();
  EXPECT_EQ(area(), (Rect{0, 0, 1000, 500}));
}

TEST_F(SlotLayout, LongTextsShrinkTowardsTheirSide) {
  auto text = SceneObject::Create("Text", canvas)->AddComponent<Text>();
  text->object->SetSize({80, 50});
  text->alignment = TextAnchor::MiddleRight;
  text->fontSize = 20;
  text->text = "1234567890";  // 100 wide
  text->font = MakeAsset<Font>();
  text->object->AddComponent<TextFit>();
  // No step is needed before this check: the component fits the text as soon as it is added to an
  // active object, so size, text and font have to be set first. The width allows 80 / 100 = 0.8.
  EXPECT_NEAR(text->object->LocalScale().x, 0.8, 1e-5);
  EXPECT_EQ(text->object->Pivot(), (Vec2{1, 0.5f}));
  text->text = "1";
  // While the font is dynamic, a shorter text doesn't bring the scale back. Once it isn't, the
  // next step sets the scale to 1 again.
  app.Step();
  EXPECT_NEAR(text->object->LocalScale().x, 0.8, 1e-5);
  text->font->dynamic = false;
  app.Step();
  EXPECT_EQ(text->object->LocalScale().x, 1);
}

TEST_F(SlotLayout, RectanglesTakeOtherPlacesAndSizes) {
  Ref<SceneObject> object = SceneObject::Create("Rect", canvas);
  object->SetAnchors({0, 0}, {1, 1});
  object->SetOffsets({1, 2}, {-3, -4});
  // The override acts on activation, so the object stays inactive until the values are in place.
  object->SetActive(false);
  auto other = object->AddComponent<RectTransformOverride>();
  other->overrideType = RectTrasnformOverrideType::LeftAndRight;
  // The entry for iOS is passed over and the default one counts: 10 from the left and 20 from the
  // right, which is an offset of -20. The vertical offsets 2 and -4 stay.
  other->overrideValues = {{RectTrasnformOverrideOS::iOS, {9, 9}},
                           {RectTrasnformOverrideOS::Default, {10, 20}}};
  object->SetActive(true);
  EXPECT_EQ(object->OffsetMin(), (Vec2{10, 2}));
  EXPECT_EQ(object->OffsetMax(), (Vec2{-20, -4}));

  auto snapshot = object->AddComponent<RectTransformSnapshot>();
  snapshot->snapshotValue = {{50, 60}, {70, 80}};
  snapshot->SetIsOn(true);
  EXPECT_EQ(object->SizeDelta(), (Vec2{50, 60}));
  snapshot->SetIsOn(false);
  EXPECT_EQ(object->SizeDelta(), (Vec2{70, 80}));
}

TEST_F(SlotLayout, UprightMachinesFitPhonesAndTablets) {
  SetScreen(1080, 1920);
  auto slot = SceneObject::Create("Slot")->AddComponent<PortraitSlot>();
  slot->cam = SceneObject::Create("Camera", slot->object)->AddComponent<Camera>();
  slot->cam->orthographic = true;
  Ref<SceneObject> bar = SceneObject::Create("Bar"), top = SceneObject::Create("Top");
  // Pixel sizes count 100 to the unit. The camera keeps 7.2 units of width: at 1080 by 1920 its
  // half height is 7.2 * 16 / 9 / 2 = 6.4, and the 720 pixels of the bar fill that width at scale
  // 1.
  slot->elements = {{.target = bar, .pixelSize = {720, 100}, .pivot = {0.5f, 0}, .minPosY = -99},
                    {.target = top,
                     .pixelSize = {200, 100},
                     .anchor = PortraitSlot::Anchor::TR,
                     .offset = {10, -20},
                     .minPosY = 7}};
  slot->UpdateElement(true);
  EXPECT_NEAR(slot->cam->orthographicSize, 6.4, 1e-5);
  EXPECT_EQ(bar->LocalScale().x, 1);
  EXPECT_NEAR(bar->Position().y, -6.4 + 0.5, 1e-5);
  EXPECT_NEAR(top->Position().x, 1 + 0.1, 1e-5);
  EXPECT_EQ(top->Position().y, 7);  // not lower

  SetScreen(1536, 2048);
  slot->UpdateElement(false);
  // The same width at 3:4 leaves a half height of 7.2 * 4 / 3 / 2 = 4.8. The bar shrinks in
  // proportion, 4.8 / 6.4 = 0.75, and its own half height of 0.5 with it.
  EXPECT_NEAR(slot->cam->orthographicSize, 4.8, 1e-5);
  EXPECT_NEAR(bar->LocalScale().x, 0.75, 1e-5);
  EXPECT_NEAR(bar->Position().y, -4.8 + 0.35 + 0.75 * 0.5, 1e-5);
  // The scale is set and not multiplied, so repeated updates don't add up, whatever else has
  // changed the object.
  bar->SetLocalScale({5, 5, 5});
  slot->UpdateElement(false);
  EXPECT_NEAR(bar->LocalScale().x, 0.75, 1e-5);
}

TEST_F(SlotLayout, TurnsWithTheScreen) {
  auto turning = SceneObject::Create("Logo")->AddComponent<ScreenOrienationTransform>();
  turning->localPosL = {1, 0};
  turning->localPosP = {2, 0};
  app.Step();
  EXPECT_EQ(turning->object->LocalPosition().x, 1);
  turning->object->SetLocalPosition({5, 0});
  app.Step();
  EXPECT_EQ(turning->object->LocalPosition().x, 5);  // until the screen changes
  SetScreen(720, 1280);
  app.Step();
  EXPECT_EQ(turning->object->LocalPosition().x, 2);
}

}  // namespace
}  // namespace slots
