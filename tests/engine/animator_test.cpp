/*
 * Drives one animator through a small state graph given as text and checks its path one app step
 * at a time. A listener on the same object logs states left and entered, and Steps advances the
 * app and returns just what was logged since its last call. Use comes first, as it is what gives
 * the animator its controller.
 */
#include "engine/animation/animator.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

class Listener : public Component {
  COMPONENT(Listener, Component)
 public:
  std::string steps;
  std::string triggerOnEnter;

  void OnStateEnter(const AnimatorStateInfo& info) {
    steps += "+" + std::string(info.Name()) + " ";
    if (!triggerOnEnter.empty()) GetComponent<Animator>()->SetTrigger(triggerOnEnter);
  }
  void OnStateExit(const AnimatorStateInfo& info) { steps += "-" + std::string(info.Name()) + " "; }
  void Hear(const std::string& what) { steps += what + " "; }
};
FIELDS(Listener)
METHODS(Listener, OnStateEnter, OnStateExit, Hear)

class AnimatorTest : public testing::Test {
 protected:
  // Stands first among the members, so the app exists before the object and its components and
  // outlives the references to them.
  App app{{.seed = 1, .virtualTime = true, .quiet = true}};
  AnimatorController controller;
  Ref<SceneObject> object = SceneObject::Create("A");
  Ref<Listener> listener = object->AddComponent<Listener>();
  Ref<Animator> animator = object->AddComponent<Animator>();

  void Use(std::string_view text) {
    controller.Read(text);
    animator->SetController(controller);
  }
  std::string Steps(double seconds = 0.1) {
    app.Step(seconds);
    return std::exchange(listener->steps, "");
  }
};

TEST_F(AnimatorTest, TakesOneTransitionAStep) {
  Use(R"(
    MainInit          | IsRestore -> GameRestore | GoNext -> MainReady
    GameRestore       | -> MainReady
    MainReady enter IsRestore=0 | GoNext -> MainStart
    MainStart         | NotEnough -> MainReady | after 1.0 -> MainInit
  )");
  // Both conditions of MainInit hold, but IsRestore is listed first and wins. GoNext stays set
  // until a transition uses it.
  animator->SetTrigger("GoNext");
  animator->SetBool("IsRestore", true);
  EXPECT_EQ(Steps(), "+MainInit ");
  EXPECT_EQ(Steps(), "-MainInit +GameRestore ");
  EXPECT_EQ(Steps(), "-GameRestore +MainReady ");
  EXPECT_FALSE(animator->GetBool("IsRestore"));
  EXPECT_EQ(Steps(), "-MainReady +MainStart ");  // the trigger was still set
  EXPECT_FALSE(animator->GetBool("GoNext"));
  // MainStart is left after 1.0: 0.9 is too early, 0.9 + 0.1 is enough.
  EXPECT_EQ(Steps(0.9), "");
  EXPECT_EQ(Steps(0.1), "-MainStart +MainInit ");
}

}  // namespace
}  // namespace engine
