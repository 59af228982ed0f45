/*
 * Tests how a skeleton player runs through its tracks, and how a particle system comes to its end.
 * The fixture defines appear, one second long with an event at 0.5, and idle, 0.4 long. Its
 * handlers note starts, completions and events in order, and Steps advances the clock and returns
 * these notes.
 */
#include "engine/animation/skeleton.h"

#include <gtest/gtest.h>

#include "engine/ui/particle_system.h"

namespace engine {
namespace {

class SkeletonTest : public testing::Test {
 protected:
  App app{{.seed = 1, .virtualTime = true, .quiet = true}};
  SkeletonDataAsset data;
  Ref<SceneObject> object = SceneObject::Create("A");
  Ref<SkeletonAnimation> player = object->AddComponent<SkeletonAnimation>();
  std::string steps;

  void SetUp() override {
    data.animations = {{"appear", 1, {{"flash", 0.5}}}, {"idle", 0.4}};
    player->skeletonDataAsset = data;
    player->OnAnimationStart.Add([this](Ref<TrackEntry> e) { steps += "+" + e->animation + " "; });
    player->OnAnimationComplete.Add(
        [this](Ref<TrackEntry> e) { steps += "-" + e->animation + " "; });
    player->OnAnimationEvent.Add(
        [this](Ref<TrackEntry>, const std::string& name) { steps += name + " "; });
  }
  std::string Steps(double seconds) {
    app.Step(seconds);
    return std::exchange(steps, "");
  }
};

TEST_F(SkeletonTest, PlaysItsQueueWithoutLosingTime) {
  Ref<TrackEntry> first = player->SetAnimation(0, "appear", false);
  Ref<TrackEntry> idle = player->AddAnimation(0, "idle", true);
  player->AddAnimation(0, "unknown", false);
  EXPECT_EQ(Steps(0.3), "+appear ");
  // The time reaches 1.2: appear ends at 1, and the 0.2 left over already counts for idle. The
  // finished entry is gone, so first is empty.
  EXPECT_EQ(Steps(0.9), "flash -appear +idle ");
  EXPECT_FALSE(first);
  EXPECT_NEAR(idle->trackTime, 0.2, 1e-5);
  // Although idle loops, it gives way to the next in the queue when its pass ends at 0.4.
  EXPECT_EQ(Steps(0.25), "-idle +unknown ");
  EXPECT_EQ(Steps(0.1), "-unknown ");
  // With nothing left in the queue the last entry stays current.
  EXPECT_TRUE(player->Current()->IsComplete());
  EXPECT_EQ(Steps(1), "");
}

TEST_F(SkeletonTest, LoopsAtItsSpeed) {
  player->SetAnimation(2, "idle", true)->timeScale = 2;
  // At double speed 0.41 seconds make 0.82, enough for two passes of 0.4.
  EXPECT_EQ(Steps(0.41), "+idle -idle -idle ");
  player->timeScale = 0;
  EXPECT_EQ(Steps(5), "");
  player->initialSkinName = "Red";
  player->SetSkin("Blue");
  player->Initialize(true);
  EXPECT_FALSE(player->Current(2));
  EXPECT_EQ(player->Skin(), "Red");
}

TEST_F(SkeletonTest, HandlersMayReplaceWhatPlays) {
  player->OnAnimationComplete.Add([this](Ref<TrackEntry> entry) {
    // SetAnimation also throws away the queue, so never does not play. This idle gets no leftover
    // time, or it would complete within the same step.
    if (entry->animation == "appear") player->SetAnimation(0, "idle", false);
  });
  player->SetAnimation(0, "appear", false);
  player->AddAnimation(0, "never", false);
  EXPECT_EQ(Steps(2), "+appear flash -appear +idle ");
  EXPECT_EQ(player->Current()->animation, "idle");
}

TEST(ParticleSystem, StopsWithItsLastParticle) {
  App app{{.seed = 1, .virtualTime = true, .quiet = true}};
  auto object = SceneObject::Create("A");
  auto system = object->AddComponent<ParticleSystem>();
  system->duration = 1;
  system->startLifetime = 0.5;
  system->stopAction = StopAction::Disable;
  app.Step(1.2);
  EXPECT_TRUE(system->IsPlaying());  // a loop goes on
  system->Stop();
  EXPECT_FALSE(system->IsPlaying());
  EXPECT_TRUE(system->IsAlive());
  // Stop ends only the emission. The particles live 0.5 at most, so all are gone by now, and only
  // then does stopAction turn the object off.
  app.Step(0.6);
  EXPECT_FALSE(object->IsActiveSelf());

  system->loop = false;
  object->SetActive(true);
  // Without a loop emission ends at 1, and the last particle may live until 1.5: the object is
  // still on at 1.2 and off at 1.6.
  app.Step(1.2);
  EXPECT_TRUE(object->IsActiveSelf());
  app.Step(0.4);
  EXPECT_FALSE(object->IsActiveSelf());
}

}  // namespace
}  // namespace engine
