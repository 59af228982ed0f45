/*
 * Checks that content nobody has stated is made from the class with the requested name, and that
 * loading a scene destroys the objects not marked to be kept.
 */
#include "engine/scenes.h"
#include "test_app.h"

namespace engine {
namespace {

class TipTable : public Asset {
  ASSET(TipTable, Asset)
 public:
  std::vector<std::string> tips;
};
FIELDS(TipTable, tips)

class PopupTry : public Component {
  COMPONENT(PopupTry, Component)
 public:
  int opened = 0;

 protected:
  void OnStarted() override { ++opened; }
};
FIELDS(PopupTry)

TEST(Content, WhatIsStatedNowhereIsMadeUpFromTheClassOfThatName) {
  TestApp app;
  PopupTry& popup = app.Open<PopupTry>();
  app.Step();
  EXPECT_EQ(popup.opened, 1);
  EXPECT_TRUE(Content::Current().Load<TipTable>("Tables/TipTable"));
  // The name fits a class, but not the requested type, so the result is none.
  EXPECT_FALSE(Content::Current().Load<SceneObject>("TipTable"));
  EXPECT_FALSE(Content::Current().Load<TipTable>("PopupTry"));
}

TEST(Scenes, ReplacingKeepsWhatIsMarked) {
  TestApp app;
  Ref<SceneObject> plain = SceneObject::Create("plain"), kept = SceneObject::Create("kept");
  kept->KeepOnLoad();
  auto load = Scenes::Current().Load("Second");
  // Load merely begins the change: the old object lives until the load is done.
  EXPECT_TRUE(plain);
  ASSERT_TRUE(app.Until([&] { return load.IsDone(); }, 0.1));
  EXPECT_FALSE(plain);
  EXPECT_TRUE(kept);
  EXPECT_EQ(Scenes::Current().ActiveName(), "Second");
}

}  // namespace
}  // namespace engine
