// Fitting to the screen, and small effects.
#include "app/data/settings_datas.h"
#include "app/hub/data.h"
#include "app/ui/draw_order.h"
#include "app/ui/effects.h"
#include "app/ui/screen_fit.h"
#include "app/ui/ui_util.h"
#include "engine/animation/animator.h"
#include "engine/core/screen.h"
#include "engine/ui/camera.h"
#include "engine/ui/canvas.h"
#include "engine/ui/collider.h"
#include "engine/ui/image.h"
#include "engine/ui/mesh.h"
#include "engine/ui/text.h"
#include "test_app.h"

namespace client {
namespace {

void SetScreen(int width, int height) {
  Screen::Current().width = width;
  Screen::Current().height = height;
}

// --- the screen ---------------------------------------------------------------------------------

TEST(UIUtil, TheCanvasFollowsTheSideThatFits) {
  TestApp app;
  Ref<Canvas> canvas = SceneObject::Create("Canvas")->AddComponent<Canvas>();
  Ref<CanvasScaler> scaler = canvas->object->AddComponent<CanvasScaler>();
  using Mode = Kavrin::SCREEN_FIX_MODE;
  // The reference of 1280 x 720 has a ratio of 1.78. A screen of 2400 x 1080 is wider (2.22) and
  // is matched by height, one of 1024 x 768 is narrower (1.33) and is matched by width; an equal
  // ratio counts as height.
  struct {
    int width, height;
    Mode mode;
    float match;
  } cases[] = {{2400, 1080, Mode::MODE_HEIGHT, 1},
               {1024, 768, Mode::MODE_WIDTH, 0},
               {1280, 720, Mode::MODE_HEIGHT, 1}};
  for (auto& [width, height, mode, match] : cases) {
    SetScreen(width, height);
    // Without a canvas the call still works out the mode and stores it in the settings.
    Utils::UI::Set_BaseCanvas_Option({});
    EXPECT_EQ(Managers::Data().Settings().ScreenFixMode, mode) << width;
    // Neither mode yields -1, so resetting to it before each call proves that both ways of setting
    // the scale write the value themselves.
    scaler->matchWidthOrHeight = -1;
    Utils::UI::Set_BaseCanvas_Option(canvas);
    EXPECT_EQ(scaler->matchWidthOrHeight, match) << width;
    scaler->matchWidthOrHeight = -1;
    EXPECT_TRUE(Utils::UI::SetCanvasScale(canvas->object));
    EXPECT_EQ(scaler->matchWidthOrHeight, match) << width;
  }
  EXPECT_EQ(scaler->referenceResolution, (Vec2{1280, 720}));
  EXPECT_EQ(Utils::UI::GetScreenRatio(1280, 720), 1);
  SetScreen(2200, 1000);
  // The reference ratio divided by that of the screen: 1.778 / 2.2 = 0.808.
  EXPECT_NEAR(Utils::UI::GetScreenRatio(1280, 720), 0.808, 0.001);
}

TEST(UIUtil, PlacesAndFindsObjects) {
  TestApp app;
  Ref<SceneObject> parent = SceneObject::Create("Parent");
  Ref<SceneObject> hidden = SceneObject::Create("Child", parent);
  hidden->SetActive(false);
  Ref<SceneObject> deep = SceneObject::Create("Deep", hidden);
  Ref<SceneObject> placed = SceneObject::Create("Placed");
  placed->SetPosition({5, 5});
  // The object goes in as first child, ahead of the one already there, and loses its offset of (5,
  // 5). The last argument decides whether it ends up active.
  EXPECT_EQ(Utils::UI::SetPrefab(placed, parent, 0, false), placed);
  EXPECT_EQ(parent->Child(0), placed);
  EXPECT_EQ(placed->LocalPosition(), Vec3());
  EXPECT_FALSE(placed->IsActive());
  EXPECT_FALSE(Utils::UI::SetPrefab({}, parent));

  // A direct child is found even when inactive. Deeper ones need the third argument, and the
  // fourth as well if a parent on the way is inactive: Deep is switched on itself, but lies below
  // a hidden object.
  EXPECT_EQ(Utils::UI::FindChild(parent, "Child"), hidden);
  EXPECT_FALSE(Utils::UI::FindChild(parent, "Deep"));
  EXPECT_FALSE(Utils::UI::FindChild(parent, "Deep", true));
  EXPECT_EQ(Utils::UI::FindChild(parent, "Deep", true, true), deep);
  EXPECT_EQ(Utils::UI::FindChild(parent, "", true), parent);
}

TEST(ScreenFit, CamerasShowMoreOnNarrowScreens) {
  TestApp app;
  auto make = [] {
    Ref<SceneObject> eye = SceneObject::Create("Camera");
    eye->SetPosition({0, 1, 2});
    eye->AddComponent<Camera>()->rect = {0, 0.1f, 1, 0.5f};
    return eye;
  };
  SetScreen(1080, 1920);
  Ref<SceneObject> eye = make();
  eye->AddComponent<CameraResolution>();
  // 1080 / 1920 is 0.5625, the ratio at which the size stays at 5.
  EXPECT_EQ(eye->GetComponent<Camera>()->orthographicSize, 5);

  SetScreen(1080, 2340);
  eye->AddComponent<CameraResolution>();
  // The size grows as the ratio shrinks: 5 * 0.5625 / (1080 / 2340) = 6.09375.
  EXPECT_FLOAT_EQ(eye->GetComponent<Camera>()->orthographicSize, 6.09375f);

  // A 9:16 picture 1080 wide is 1920 high and fills 0.8205 of the 2340 here. That share is
  // present, the rest of 0.1795 is missing, and half is 0.0897.
  const float missing = 1 - 1080 / 2340.f / 0.5625f, half = missing / 2, present = 1 - missing;
  // GameID picks how a camera makes up for the narrow screen. Some rows widen the field of view,
  // 60 * 1.1795 = 70.77, and leave the camera where it is; others keep 60 and change the view
  // rectangle, most of them moving the camera too. For 10 the height becomes 0.5 + 0.8205 and y
  // moves from 1 to 1.0897. All start from make(), with the camera at (0, 1, 2) and a rectangle
  // from 0.1 with height 0.5.
  struct {
    int game;
    Rect view;
    float fieldOfView;
    Vec3 place;
  } cases[] = {
      {2321, {0, 0, 1, 1}, 60 * (1 + missing), {0, 1, 2}},
      {3, {0, 0.13f - missing / 4, 1, 0.5f}, 60 * (1 + missing), {0, 1, 2}},
      {10, {0, half * 0.1f, 1, 0.5f + present}, 60, {0, 1 + half, 2 + present * 2}},
      {15, {0, half * 0.1f, 1, 0.5f + present}, 60, {0, 1 + half * (0.5f + present), 2}},
      {20, {0, 0.1f + half * 0.1f, 1, 0.5f + present}, 60, {0, 1 + 16 * half, 2 - 16 * half}},
      {40, {0, 0.065f + half, 1, 0.5f + present}, 60, {0, 1 + 640 * half, 2 + missing * 2}},
      {-1, {0, 0.07f + half, 1, 0.5f + present}, 60, {0, 1, 2}},
  };
  for (auto& [game, view, fieldOfView, place] : cases) {
    Ref<SceneObject> holder = make();
    // Inactive until GameID is set, so that the component does not start with another value.
    holder->SetActive(false);
    holder->AddComponent<CameraResolution_fov>()->GameID = game;
    holder->SetActive(true);
    const Camera& camera = *holder->GetComponent<Camera>();
    EXPECT_NEAR(camera.rect.y, view.y, 1e-5) << game;
    EXPECT_NEAR(camera.rect.height, view.height, 1e-5) << game;
    EXPECT_NEAR(camera.fieldOfView, fieldOfView, 1e-3) << game;
    EXPECT_NEAR((holder->Position() - place).Length(), 0, 1e-3) << game;
  }

  Ref<BoxCollider> box = SceneObject::Create("Box")->AddComponent<BoxCollider>();
  box->size.x = 720;
  box->object->AddComponent<ApplyCanvasRatioBoxCollider>();
  app.Step();
  // The screen is still 1080 x 2340, and the box loses the missing share of its width: 720 *
  // 0.1795 = 129.23.
  EXPECT_NEAR(box->size.x, 720 - 129.23, 0.01);
}

TEST(ScreenFit, RectanglesStayInside) {
  TestApp app;
  Ref<UIKeepInRect> keeper = SceneObject::Create("Bounds")->AddComponent<UIKeepInRect>();
  keeper->rect = keeper->object;
  keeper->rect->SetSize({100, 100});
  keeper->target = SceneObject::Create("Target");
  // The bounds reach from -50 to 50. A target of 20 may have its centre at up to 40 from the
  // middle, so 70 becomes 40. One of 140 is larger than the bounds and may shift by 70 - 50 = 20
  // before it would bare an edge.
  struct {
    Vec2 size, at, kept;
  } cases[] = {{{20, 20}, {10, 10}, {10, 10}},
               {{20, 20}, {70, -70}, {40, -40}},
               {{140, 20}, {70, 0}, {20, 0}},  // larger: it still covers all of the width
               {{140, 20}, {-10, 0}, {-10, 0}}};
  for (auto& [size, at, kept] : cases) {
    keeper->target->SetSize(size);
    keeper->target->SetPosition(at);
    keeper->UpdateUI();
    EXPECT_EQ(keeper->target->Position(), Vec3(kept));
  }
  app.Step();
  // Moving the target alone changes nothing in the next frame; a new size of the bounds does. The
  // target is still 140 wide from the last case, so with bounds of 90 the limit is 70 - 45 = 25.
  keeper->target->SetPosition({70, 0});
  app.Step();
  EXPECT_EQ(keeper->target->Position(), Vec3(70, 0));
  keeper->rect->SetSize({90, 100});
  app.Step();
  EXPECT_EQ(keeper->target->Position(), Vec3(25, 0));
}

TEST(ScreenFit, ATextTakesItsRoomUpToALimit) {
  TestApp app;
  Ref<Text> text = SceneObject::Create("Text")->AddComponent<Text>();
  text->text = "a long line of text";
  Ref<LayoutElementTextMax> element = text->object->AddComponent<LayoutElementTextMax>();
  // Measured before a limit is in force. The text must be wider than 50 and narrower than 1000 for
  // the two checks to tell a limit that applies from one that does not.
  const float full = PreferredWidth(*text->object);
  element->useMaxWidth = true;
  element->maxWidth = 1000;
  EXPECT_EQ(PreferredWidth(*text->object), full);
  element->maxWidth = 50;
  EXPECT_EQ(PreferredWidth(*text->object), 50);
}

TEST(ScreenFit, ANotchTakesTheSiblingsAlong) {
  TestApp app;
  Ref<SceneObject> screen = SceneObject::Create("Screen");
  SceneObject::Create("Bar", screen);
  SceneObject::Create("Body", screen);
  Ref<ResizeIPhoneX> notch = SceneObject::Create("Notch", screen)->AddComponent<ResizeIPhoneX>();
  notch->recttrans = notch->object;
  notch->IphoneSize = {0.9f, 0.9f, 1};
  notch->object->SetSize({100, 200});
  notch->SetResizeIPhoneX();
  // Bar and Body were siblings of the notch and are its children now.
  EXPECT_EQ(notch->object->ChildCount(), 2u);
  // A scale of 0.9 takes 20 off the height of 200, and half of that is the shift of 10.
  EXPECT_NEAR(notch->object->LocalPosition().y, 10, 1e-4);
}

// --- effects ------------------------------------------------------------------------------------

TEST(Effects, AShakeEndsWhereItBegan) {
  TestApp app;
  Ref<SceneObject> object = SceneObject::Create("Shaken", SceneObject::Create("Parent"));
  // With the parent at z 9, local and world depth differ, so mixing them up would show in the
  // check for 5.
  object->Parent()->SetPosition({0, 0, 9});
  object->SetLocalPosition({3, 4, 5});
  Ref<Shaker> shaker = object->AddComponent<Shaker>();
  shaker->SetShake(1);
  for (int i = 0; i < 11; ++i) {
    app.Step();
    const Vec3 at = object->LocalPosition();
    // The distance is taken from the parent's origin, not from the resting place (3, 4), to which
    // the object returns only at the end.
    EXPECT_LE(Vec2(at).Length(), shaker->shakePower + 1e-4);
    EXPECT_EQ(at.z, 5);
  }
  app.Step(2);
  EXPECT_EQ(object->LocalPosition(), Vec3(3, 4, 5));
}

TEST(Effects, ASwingStaysWithinItsLimits) {
  TestApp app;
  Ref<SceneObject> object = SceneObject::Create("Swing");
  object->AddComponent<ClampAngleRange>();
  app.Step();
  // The limits run from 340 through 0 to 50. An angle of 320 means -40 and is brought to the
  // nearer end, 340.
  struct {
    float angle, kept;
  } cases[] = {{70, 50}, {320, 340}, {30, 30}, {350, 350}, {0, 0}};
  for (auto& [angle, kept] : cases) {
    object->SetAngles({0, 0, angle});
    app.Step();
    // Compares modulo 360, so that -20 and 340 count as the same angle.
    EXPECT_NEAR(std::remainder(object->Angles().z - kept, 360), 0, 0.01) << angle;
  }
}

TEST(Effects, ThingsFadeByTheirPlace) {
  TestApp app;
  Ref<SceneObject> object = SceneObject::Create("Card");
  Ref<SpriteRenderer> card = object->AddComponent<SpriteRenderer>();
  Ref<DragTouchFade> fade = SceneObject::Create("Fade")->AddComponent<DragTouchFade>();
  fade->target = object;
  fade->rendererTarget = card;
  // The alpha is 1 - |x| / range: 60 of 120 gives 0.5 on either side. It is not clamped, so 180 of
  // 120 gives -0.5, and a range of 0 gives 0 instead of a division by zero.
  struct {
    float x, range, alpha;
  } cases[] = {{0, 120, 1}, {60, 120, 0.5f}, {-60, 120, 0.5f}, {180, 120, -0.5f}, {0, 0, 0}};
  for (auto& [x, range, alpha] : cases) {
    fade->maxDown = range;
    object->SetPosition({x, 0});
    app.Step();
    EXPECT_EQ(card->GetMaterial()->color, (Color{1, 1, 1, alpha})) << x;
  }
  // Both components write the alpha of the same renderer, so the first has to be off. The second
  // works the other way round: 25 of 100 gives 0.25, and the card gets more solid with distance.
  fade->SetEnabled(false);
  Ref<HandDragTouchFade> hand = object->AddComponent<HandDragTouchFade>();
  hand->rendererTarget = card;
  hand->maxDown = 100;
  object->SetPosition({25, 0});
  app.Step();
  EXPECT_EQ(card->GetMaterial()->color.a, 0.25f);
  object->SetPosition({-25, 0});
  app.Step();
  EXPECT_EQ(card->GetMaterial()->color.a, 0.25f);
}

TEST(Effects, ATextIsColouredFromItsLowerEdge) {
  TestApp app;
  Ref<Image> graphic = SceneObject::Create("Text")->AddComponent<Image>();
  Ref<KETextComponent> gradient = graphic->object->AddComponent<KETextComponent>();
  gradient->Gradient = true;
  Ref<Mesh> mesh = MakeAsset<Mesh>();
  mesh->vertices = {{0, 10}, {0, 15}, {0, 20}};
  ApplyMeshModifiers(*graphic, *mesh);
  // Colours follow the height within the mesh: y 15 lies halfway between 10 and 20 and gets the
  // middle grey.
  EXPECT_EQ(mesh->colors, (std::vector<Color>{{0, 0, 0, 1}, {.5f, .5f, .5f, 1}, {1, 1, 1, 1}}));
  // A single vertex has no height to divide by and gets the upper colour. The old three colours
  // must be replaced, not added to.
  mesh->vertices = {{0, 10}};
  gradient->ModifyMesh(*mesh);
  EXPECT_EQ(mesh->colors, (std::vector<Color>{{1, 1, 1, 1}}));
}

TEST(Effects, GraphicsGetMaterialsOfTheirOwn) {
  TestApp app;
  Ref<Image> image = SceneObject::Create("Image")->AddComponent<Image>();
  Ref<Image> below = SceneObject::Create("Below", image->object)->AddComponent<Image>();
  // Both images begin with one material, so a change made to it directly would show in the other
  // image and in shared.
  const Ref<Material> shared = image->material = below->material = MakeAsset<Material>("shared");
  image->object->AddComponent<SetUGUIRenderQueue>();
  app.Step();
  EXPECT_NE(image->material, below->material);
  EXPECT_EQ(below->material->numbers["renderQueue"], 3010);
  EXPECT_TRUE(shared->numbers.empty());
  const Ref<Material> own = below->material;

  Ref<UIBlends> blend = image->object->AddComponent<UIBlends>();
  blend->Mode = 4;
  const Ref<Material> blended = MaterialForRendering(*image);
  EXPECT_EQ(blended->numbers["number"], 4);
  EXPECT_TRUE(blended->shader);
  // Asking again with the same source gives the same copy, not a new one.
  EXPECT_EQ(blend->GetModifiedMaterial(shared), blended);
  // The copies go with the objects they were made for, which empties their references; the
  // material they came from stays.
  image->object->DestroyNow();
  EXPECT_FALSE(own || blended);
  EXPECT_TRUE(shared);
}

}  // namespace
}  // namespace client
