/*
 * Runs a recording component through its life in an App with virtual time and checks the order in
 * which the engine calls its hooks. Recorder appends one word per hook to a string, and the
 * fixture's Take hands that string over and empties it, so an expectation sees just what happened
 * since the last one. A second test turns enum values into names and back.
 */
#include <gtest/gtest.h>

namespace engine {
namespace {

// High and Top are both 2, so the value alone cannot tell them apart: its name comes out as
// "High", while parsing accepts either word.
enum class Grade { Low = 1, High, Top = High };
ENUM_NAMES(Grade, Low, High, Top)

struct Item {
  RECORD(Item)
  int count = 0;
  Ref<Component> who;
};
FIELDS(Item, count, who)

class Recorder : public Component {
  COMPONENT(Recorder, Component)
 public:
  std::vector<Item> items;
  std::map<std::string, Ref<SceneObject>> places;
  Ref<Recorder> friendOf;
  Event<int> onScore;
  int runTime = 0;

  std::string steps;
  std::function<void()> atCreation;

  void Note(const std::string& what) { steps += what + " "; }
  Routine Blink(int times) {
    for (int i = 0; i < times; ++i) {
      Note("blink");
      co_await NextFrame();
    }
    Note("done");
  }

 protected:
  void OnCreated() override {
    Note("created");
    if (atCreation) atCreation();
  }
  void OnEnabled() override { Note("enabled"); }
  void OnStarted() override { Note("started"); }
  void OnFrame() override { Note("frame"); }
  void OnLateFrame() override { Note("late"); }
  void OnDisabled() override { Note("disabled"); }
  void OnDestroyed() override { Note("destroyed"); }
};
FIELDS(Recorder, items, places, friendOf, onScore)
METHODS(Recorder, Note, Blink)

class CoreTest : public testing::Test {
 protected:
  App app{{.seed = 1, .virtualTime = true, .quiet = true}};
  std::vector<std::string> errors;
  void SetUp() override {
    app.OnLog.Add([this](LogLevel level, const std::string& text) {
      if (level == LogLevel::Error) errors.push_back(text);
    });
  }
  std::string Take(Ref<Recorder> recorder) { return std::exchange(recorder->steps, ""); }
};

TEST_F(CoreTest, LifeCycle) {
  auto object = SceneObject::Create("A");
  auto recorder = object->AddComponent<Recorder>();
  EXPECT_EQ(Take(recorder), "created enabled ");
  app.Step(0.1);
  EXPECT_EQ(Take(recorder), "started frame late ");
  object->SetActive(false);
  app.Step(0.1);
  EXPECT_EQ(Take(recorder), "disabled ");
  object->SetActive(true);
  app.Step(0.1);
  // No second "started": that hook ran before the first frame and is not repeated when the object
  // becomes active again.
  EXPECT_EQ(Take(recorder), "enabled frame late ");
  recorder->SetEnabled(false);
  EXPECT_EQ(Take(recorder), "disabled ");
  // Destroy takes effect in the next step and empties the Ref. The pin keeps the memory readable
  // through the raw pointer until Unpin.
  recorder->Pin();
  Recorder* memory = recorder.Get();
  object->Destroy();
  EXPECT_TRUE(recorder);
  app.Step(0.1);
  EXPECT_FALSE(recorder);
  EXPECT_EQ(memory->steps, "destroyed ");
  memory->Unpin();
  EXPECT_THROW(recorder->Note(""), NoneError);
}

TEST_F(CoreTest, EnumNames) {
  EXPECT_EQ(EnumName(Grade::Top), "High");
  EXPECT_EQ(EnumName(Grade(7)), "7");
  EXPECT_EQ(EnumParse<Grade>("Top"), Grade::High);
  EXPECT_EQ(EnumParse<Grade>("low"), std::nullopt);
}

}  // namespace
}  // namespace engine
