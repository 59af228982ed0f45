/*
 * Tests the components that zoom, shake, dim, move, recolour or spawn things on a slot game's
 * screen, on simulated time. The component under test comes from Make, which writes its fields
 * before its object becomes active. A test then calls the component, lets app.Run or app.Step pass
 * the time, and compares positions, scales, alphas or active flags. The time passed matters: a
 * check falls in the middle of an effect or after its end, so changing a duration in a component
 * can move a check to the wrong side.
 */
#include <gmock/gmock.h>

#include "engine/animation/tween.h"
#include "engine/content/assets.h"
#include "engine/ui/button.h"
#include "engine/ui/camera.h"
#include "engine/ui/renderer.h"
#include "slots/framework/reels/effects/multi_object_color_toggle.h"
#include "slots/framework/reels/effects/reel_effect.h"
#include "slots/framework/reels/effects/reel_prefab_spawner.h"
#include "slots/framework/reels/effects/shake_helper.h"
#include "slots/framework/reels/effects/touch_effect_panel.h"
#include "slots/framework/reels/effects/transform_moving.h"
#include "slots/framework/reels/effects/zoom_effector.h"
#include "slots/slot_rig.h"

namespace slots {
namespace {

// On an object that becomes active once it is set up.
template <class T, class F>
Ref<T> Make(F setUp, Ref<SceneObject> parent = {}) {
  // The object has to be off before AddComponent. On an active one the component could start with
  // its default fields, before setUp has written them.
  auto object = SceneObject::Create(std::string(T::StaticClass().name), parent);
  object->SetActive(false);
  Ref<T> made = object->AddComponent<T>();
  setUp(*made);
  object->SetActive(true);
  return made;
}
void ExpectNear(Vec3 a, Vec3 b) { EXPECT_NEAR((a - b).Length(), 0, 1e-3) << a.x << ' ' << a.y; }

TEST(ScreenEffectsTest, ZoomsAndComesBack) {
  TestApp app;
  auto front = SceneObject::Create("Front"), back = SceneObject::Create("Back");
  back->SetPosition({1, 1, 7});
  back->SetLocalScale({2, 2, 2});
  auto zoom = Make<ZoomEffector>([&](ZoomEffector& effector) {
    effector.baseIndex = 5;  // there is none: the first
    effector.zoomInfoList = {{.target = front}, {.target = back, .ratio = 0.5f}};
  });
  zoom->Play({3, 2});
  app.Run(1);
  EXPECT_NE(front->Position().x, -3);
  app.Run(2.6);
  // Targets are absolute, not offsets from where a layer stood: the negated point times the
  // layer's ratio. With 0.5 the second layer goes to -1.5, -1 although it began at 1, 1. Its scale
  // goes to 1 + 0.2 * 0.5 = 1.1 although it began at 2. In both cases z is kept.
  ExpectNear(front->Position(), {-3, -2});
  ExpectNear(front->LocalScale(), {1.2f, 1.2f, 1});
  ExpectNear(back->Position(), {-1.5f, -1, 7});
  ExpectNear(back->LocalScale(), {1.1f, 1.1f, 2});
  zoom->Play({0, 0});  // from where the first layer is now
  app.Run(0.1);
  // The way back leads to the places from before the first Play, so a second Play must not capture
  // the layers afresh while they are moved.
  zoom->Stop();
  app.Run(1.1);
  ExpectNear(front->Position(), {});
  ExpectNear(back->Position(), {1, 1, 7});
  ExpectNear(back->LocalScale(), {2, 2, 2});
}

TEST(ScreenEffectsTest, ShakesAllThatHaveTheId) {
  TestApp app;
  auto a = SceneObject::Create("A"), b = SceneObject::Create("B"), c = SceneObject::Create("C");
  a->SetPosition({5, 0});
  Make<ShakeHelper>([&](ShakeHelper& helper) {
    helper.shakeInfoList = {{.id = "hit", .target = a}, {.target = c}};
  });
  auto second = Make<ShakeHelper>(
      [&](ShakeHelper& helper) { helper.shakeInfoList = {{.id = "hit", .target = b}}; });
  // Lets 0.1 s pass, then names the objects that are off their rest position. It moves the clock,
  // so the order of the calls counts.
  auto moved = [&] {
    app.Run(0.1);
    std::string names;
    if (a->Position() != Vec3{5, 0}) names += "a";
    if (b->Position() != Vec3{}) names += "b";
    if (c->Position() != Vec3{}) names += "c";
    return names;
  };
  ShakeHelper::Shake("nobody");
  EXPECT_EQ(moved(), "");
  ShakeHelper::Shake("hit");
  EXPECT_EQ(moved(), "ab");
  // No frame runs between this call and the next check, so the old shake has to put its target
  // back within the call. Otherwise the new one would swing around a displaced point.
  ShakeHelper::StopAndShake("hit");
  EXPECT_EQ(a->Position(), (Vec3{5, 0}));  // from where the first began
  EXPECT_EQ(moved(), "ab");
  ShakeHelper::Stop("hit");
  EXPECT_EQ(moved(), "");

  auto trigger = Make<ShakeTrigger>([](ShakeTrigger& shake) {
    shake.shakeOnEnable = true;
    shake.shakeID = "hit";
  });
  EXPECT_EQ(moved(), "ab");
  trigger->SetEnabled(false);
  EXPECT_EQ(moved(), "");
  second->shakeInfoList[0].id = "other";
  // The new id counts from this call on, so the trigger's "hit" now reaches a alone.
  second->ForceUpdate();
  trigger->SetEnabled(true);
  EXPECT_EQ(moved(), "a");
  // Brings a to rest, or the last check would find it still moving.
  trigger->SetEnabled(false);
  second->object->DestroyNow();
  ShakeHelper::Shake("other");
  EXPECT_EQ(moved(), "");
}

TEST(ScreenEffectsTest, DimPanelFadesToItsDesign) {
  TestApp app;
  Ref<SpriteRenderer> own, other;
  auto panel = Make<DimPanel>([&](DimPanel& dim) {
    own = dim.object->AddComponent<SpriteRenderer>();
    other = SceneObject::Create("Other", dim.object)->AddComponent<SpriteRenderer>();
    own->color.a = 0.7f;
    other->color.a = 0.4f;
    dim.targetList = {own, other};
  });
  EXPECT_FALSE(own->object->IsActiveSelf());
  panel->Show();
  app.Run(0.2);
  EXPECT_FLOAT_EQ(own->color.a, 0.7f);
  EXPECT_FLOAT_EQ(other->color.a, 0.4f);
  panel->Hide(1);
  // Half of a hide that takes 1 s: 0.7 * 0.5 = 0.35.
  app.Run(0.5);
  EXPECT_NEAR(own->color.a, 0.35f, 0.02);
  panel->Show(0.1f);  // in the middle of it
  // Long enough for the interrupted hide to have ended, which would have switched the other object
  // off if it had gone on.
  app.Run(2);
  EXPECT_TRUE(other->object->IsActive());
  panel->Hide();
  app.Run(0.2);
  EXPECT_EQ(own->color.a, 0);
  EXPECT_TRUE(own->object->IsActive());
  EXPECT_FALSE(other->object->IsActive());
}

TEST(ScreenEffectsTest, TransformMovesByPresets) {
  TestApp app;
  auto parent = SceneObject::Create("Parent");
  parent->SetPosition({10, 0});
  using Info = TransformMoving::CameraMoveInfo;
  auto moving = Make<TransformMoving>(
      [](TransformMoving& it) {
        // Two presets share an id and the first one wins: the object ends at 1, 2, not at 9, 9.
        it.moveInfos = {Info{.triggerID = "near",
                             .movePos = {1, 2},
                             .moveDuration = 1,
                             .scale = {3, 3, 3},
                             .scaleCurve = Curve::Linear(),
                             .scaleDuration = 1},
                        Info{.triggerID = "near", .movePos = {9, 9}},
                        Info{.triggerID = "world",
                             .useWorldPositoin = true,
                             .moveDuration = 1,
                             .useScale = false}};
      },
      parent);
  moving->OnCameraMoving("unknown");
  moving->OnCameraMoving("near");
  app.Run(1.1);
  ExpectNear(moving->object->LocalPosition(), {1, 2});
  ExpectNear(moving->object->LocalScale(), {3, 3, 3});
  moving->Play("world", true);
  // A local x of 1 under the parent at 10 is 11 in the world. The preset leads to the world's
  // origin, so half of its time leaves x at 5.5, and Stop keeps it there.
  app.Run(0.5);
  moving->Stop();
  app.Run(1);
  EXPECT_NEAR(moving->object->Position().x, 5.5, 0.3);
}

TEST(ScreenEffectsTest, ColoursFadeInAndOut) {
  // Without a property name the mesh is left alone and keeps its alpha of 1, while the sprite
  // still fades.
  for (std::string name : {"_Color", ""}) {
    TestApp app;
    Ref<MeshRenderer> mesh;
    Ref<SpriteRenderer> sprite;
    auto toggle = Make<MultiObjectColorToggle>([&](MultiObjectColorToggle& it) {
      it.propertyName = name;
      mesh = SceneObject::Create("Mesh", it.object)->AddComponent<MeshRenderer>();
      mesh->GetMaterial()->colors["_Color"] = {0.5f, 0, 0, 1};
      sprite = SceneObject::Create("Sprite", it.object)->AddComponent<SpriteRenderer>();
    });
    auto alphas = [&] {
      return std::pair(mesh->GetMaterial()->colors["_Color"].a, sprite->color.a);
    };
    // No frame has run yet, so the alpha of 0 is set on becoming active.
    EXPECT_EQ(alphas(), std::pair(name.empty() ? 1.f : 0.f, 0.f));
    app.Run(1.1);
    EXPECT_EQ(alphas(), std::pair(1.f, 1.f));
    EXPECT_EQ(mesh->GetMaterial()->colors["_Color"].r, 0.5f);
    toggle->object->SetActive(false);
    app.Run(1.1);
    EXPECT_EQ(alphas(), std::pair(name.empty() ? 1.f : 0.f, 0.f));
  }
}

TEST(ScreenEffectsTest, TouchesShowWhereTheyAre) {
  TestApp app;
  auto camera = SceneObject::Create("Camera");
  camera->tag = "MainCamera";
  camera->AddComponent<Camera>()->orthographic = true;
  auto panel = Make<TouchEffectPanel>([](TouchEffectPanel& it) {
    it.effectRefrence = SceneObject::Create("Spark");
    // This z must not carry over to the effects, which are expected at the panel's own z of 2.
    it.effectRefrence->SetLocalPosition({0, 0, 4});
  });
  panel->object->SetPosition({0, 0, 2});
  panel->OnSlotMachineAwake();
  Ref<Button> button = panel->GetComponent<Button>();
  ASSERT_TRUE(button);
  auto shown = [&] {
    return panel->object->GetComponentsInChildren<TouchEffectPanel::TouchEffect>();
  };
  button->Click();  // by code: nobody touches
  EXPECT_TRUE(shown().empty());

  Vec2 center = camera->GetComponent<Camera>()->PixelRect().Center();
  Input::Current().TouchDown(center);
  app.Step();
  for (int i = 0; i < 12; ++i) button->Click();  // the pool grows
  ASSERT_EQ(shown().size(), 12);
  ExpectNear(shown()[0]->object->Position(), {0, 0, 2});
  Input::Current().TouchMove(center + Vec2{5, 0});
  app.Step();
  button->Click();
  EXPECT_LT(shown()[12]->object->Position().x, -1);
  app.Run(0.4);
  EXPECT_TRUE(shown().empty());
}

TEST(ScreenEffectsTest, EffectsOverReels) {
  SlotRig<> rig;
  Ref<SceneObject> prefab = SceneObject::Create("Flash", rig->object);
  // The prefab hangs under the machine and not under the spawner, so shown() finds just the
  // copies, which the spawner has to switch on.
  prefab->SetActive(false);
  prefab->AddComponent<SpriteRenderer>();
  auto spawner =
      Make<ReelPrefabSpawner>([&](ReelPrefabSpawner& it) { it.prefab = prefab; }, rig->object);
  rig.Enter();
  rig->reelGroup->GetReel(3)->object->SetPosition({3, 1, 9});
  // The x and y are added to the reel's position, while z replaces it: 3 + 0, 1 + 0.5, and -1
  // whatever the reel's 9.
  spawner->SetOffsetPosition(0, 0.5f, -1);
  for (int i = 0; i < 6; ++i) spawner->SpawnReelEffect(3);
  auto shown = [&] { return spawner->object->GetComponentsInChildren<SpriteRenderer>(); };
  ASSERT_EQ(shown().size(), 6);
  ExpectNear(shown()[0]->object->Position(), {3, 1.5f, -1});
  EXPECT_TRUE(spawner->IsPlaying);
  rig.app.Run(1.1);
  EXPECT_TRUE(shown().empty());
  EXPECT_FALSE(spawner->IsPlaying);
}

}  // namespace
}  // namespace slots
