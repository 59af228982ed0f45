/*
 * Checks things drawn in the world and the curves that move them: the bounds of sprites and texts,
 * materials that belong to one renderer, particle systems, colour gradients and smooth damping.
 * Tests that need scene objects first make a TestApp, which has to outlive them and runs the
 * frames in which objects are destroyed and effects advance. The gradient and damping tests call
 * plain functions and need no app.
 */
#include "engine/ui/renderer.h"

#include "engine/content/assets.h"
#include "engine/ui/gradient.h"
#include "engine/ui/particle_system.h"
#include "engine/ui/smooth_damp.h"
#include "engine/ui/text_mesh.h"
#include "test_app.h"

namespace engine {
namespace {

TEST(Renderer, BoundsFollowThePlacement) {
  TestApp app;
  auto sprite = MakeAsset<Sprite>();
  sprite->rect = {0, 0, 200, 100};
  sprite->pivot = {0, 0};
  auto object = SceneObject::Create("Symbol");
  auto renderer = object->AddComponent<SpriteRenderer>();
  renderer->sprite = sprite;
  object->SetPosition({10, 0, 3});
  object->SetLocalScale({2, 1, 1});
  object->SetLocalAngles({0, 0, 90});
  Bounds bounds = renderer->GetBounds();
  // The sprite is 2 x 1 units, at 100 pixels a unit, and 4 x 1 once scaled. A quarter turn about
  // its lower left corner puts it at x from -1 to 0 and y from 0 to 4. With the position added,
  // the middle is 9.5, 2, 3.
  EXPECT_LT((bounds.center - Vec3(9.5f, 2, 3)).Length(), 1e-4f);
  EXPECT_LT((bounds.size - Vec3(1, 4, 0)).Length(), 1e-4f);

  auto text = SceneObject::Create("Text")->AddComponent<TextMesh>();
  text->text = "ab";
  text->fontSize = 10;
  text->anchor = TextAnchor::LowerRight;
  EXPECT_FLOAT_EQ(text->GetBounds().Min().x, -1);
  EXPECT_FLOAT_EQ(text->GetBounds().Min().y, 0);
}

TEST(Renderer, AMaterialOfItsOwn) {
  TestApp app;
  auto shared = MakeAsset<Material>();
  auto a = SceneObject::Create("A")->AddComponent<SpriteRenderer>();
  auto b = SceneObject::Create("B")->AddComponent<SpriteRenderer>();
  a->sharedMaterials = b->sharedMaterials = {shared};
  // The first GetMaterial() gives a its own copy and puts it in a's list, so b still sees the
  // shared one unchanged.
  a->GetMaterial()->color.a = 0.5f;
  EXPECT_EQ(b->sharedMaterials[0]->color.a, 1);
  EXPECT_EQ(a->sharedMaterials[0]->color.a, 0.5f);
  Ref<Material> own = a->GetMaterial();
  Ref<SceneObject> hidden = SceneObject::Create("Hidden");
  hidden->SetActive(false);
  Ref<Material> neverShown = hidden->AddComponent<SpriteRenderer>()->GetMaterial();
  a->object->Destroy();
  hidden->Destroy();
  app.Step();
  // A renderer's own copy ends with it, even if its object was never active. The shared material
  // has to stay.
  EXPECT_FALSE(own || neverShown);
  EXPECT_TRUE(shared);
}

TEST(ParticleSystem, EndsAfterItsTime) {
  TestApp app;
  auto particles = SceneObject::Create("Shower")->AddComponent<ParticleSystem>();
  EXPECT_TRUE(particles->IsPlaying());
  particles->loop = false;
  particles->duration = 2;
  particles->simulationSpeed = 4;
  particles->stopAction = StopAction::Disable;
  particles->startLifetime = 0;
  particles->Stop();
  particles->Play();
  // A duration of 2 at four times the speed is half a second: still playing at 0.45, over at 0.55.
  // With a lifetime of 0, no particle can outlast that and delay the end.
  app.Run(0.45);
  EXPECT_TRUE(particles->IsPlaying());
  app.Run(0.1);
  EXPECT_FALSE(particles->IsPlaying());
  EXPECT_FALSE(particles->object->IsActive());
}

TEST(Gradient, BetweenItsKeys) {
  Gradient gradient{{{{1, 0, 0}, 0.2f}, {{0, 1, 0}, 0.6f}}, {{1, 0}, {0, 1}}};
  // Colours and alphas have separate keys. At 0.1 the colour is still that of the first key, at
  // 0.2, while the alpha has gone a tenth of the way from 1 to 0.
  EXPECT_EQ(gradient.Evaluate(0.1f), (Color{1, 0, 0, 0.9f}));
  EXPECT_EQ(gradient.Evaluate(1), (Color{0, 1, 0, 0}));
  EXPECT_NEAR(gradient.Evaluate(0.4f).g, 0.5f, 1e-6f);
  EXPECT_EQ(Gradient().Evaluate(0.5f), Color());
}

TEST(SmoothDamp, ArrivesWithoutSwingingPast) {
  float value = 0, speed = 0;
  // Five seconds in steps of a sixtieth. SmoothDamp() keeps its speed in the caller's variable, so
  // the same one has to go into every call.
  for (int i = 0; i < 300; ++i) {
    float next = SmoothDamp(value, 100, speed, 0.3f, 1 / 60.f);
    EXPECT_GE(next, value);
    EXPECT_LE(next, 100);
    value = next;
  }
  EXPECT_NEAR(value, 100, 1e-3f);
}

}  // namespace
}  // namespace engine
