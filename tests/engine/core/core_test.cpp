/*
 * Exercises the object model: life-cycle order, references, cloning, routines, calls by name,
 * clocks and enum names. Recorder writes each life-cycle call into a string, and most tests
 * compare that string after a step and empty it with Take, so each check sees just what happened
 * since the last one. Creation and enabling happen inside AddComponent on an active object, while
 * start and frame calls need a step of the app.
 */
#include "test_app.h"

namespace engine {
namespace {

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
  // Left out of FIELDS, so a clone starts with 0 whatever the original holds.
  int runTime = 0;

  std::string steps;
  // On an active object OnCreated has run before AddComponent returns, so this must be set while
  // the object is still inactive to have an effect.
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
// Instantiate copies the fields named here; steps and atCreation stay with the original. METHODS
// makes Note and Blink reachable by name.
FIELDS(Recorder, items, places, friendOf, onScore)
METHODS(Recorder, Note, Blink)

class FrameProbe : public Component {
  COMPONENT(FrameProbe, Component)
 public:
  std::function<void()> atFrame;

 protected:
  void OnFrame() override { atFrame(); }
};
FIELDS(FrameProbe)

class CoreTest : public testing::Test {
 protected:
  TestApp run;
  App& app = *run;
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
  // Start happens once: enabling again gives "enabled" but no second "started".
  EXPECT_EQ(Take(recorder), "enabled frame late ");
  recorder->SetEnabled(false);
  EXPECT_EQ(Take(recorder), "disabled ");
  // The pin keeps the component's memory readable through the raw pointer after its destruction,
  // when the reference already reads as none. It is paired with Unpin below.
  recorder->Pin();
  Recorder* memory = recorder.Get();
  // Destroy waits for the next step, so the reference still holds on the following line. The
  // component is already disabled, so the log gains "destroyed" without a second "disabled".
  object->Destroy();
  EXPECT_TRUE(recorder);
  app.Step(0.1);
  EXPECT_FALSE(recorder);
  EXPECT_EQ(memory->steps, "destroyed ");
  memory->Unpin();
  EXPECT_THROW(recorder->Note(""), NoneError);
}

TEST_F(CoreTest, CreationWaitsForTheFirstActivation) {
  auto hidden = SceneObject::Create("hidden");
  hidden->SetActive(false);
  auto child = SceneObject::Create("child", hidden);
  auto recorder = child->AddComponent<Recorder>();
  app.Step(0.1);
  EXPECT_EQ(Take(recorder), "");
  // Starting a routine under an inactive parent gives an empty handle and a logged error; nothing
  // is thrown.
  EXPECT_FALSE(recorder->StartRoutine(recorder->Blink(1)));
  EXPECT_TRUE(run.TookError("no routine is started on an inactive object"));
  hidden->SetActive(true);
  EXPECT_EQ(Take(recorder), "created enabled ");
}

TEST_F(CoreTest, TreeMayChangeWhileItWakes) {
  auto parent = SceneObject::Create("parent");
  parent->SetActive(false);
  auto first = SceneObject::Create("first", parent)->AddComponent<Recorder>();
  auto second = SceneObject::Create("second", parent)->AddComponent<Recorder>();
  auto third = SceneObject::Create("third", parent)->AddComponent<Recorder>();
  // Runs inside OnCreated of the first child, while the parent is still waking its children: one
  // sibling is destroyed, one is switched off before its turn, and one is added.
  first->atCreation = [&] {
    second->object->DestroyNow();
    third->object->SetActive(false);
    SceneObject::Create("fourth", parent)->AddComponent<Recorder>();
  };
  parent->SetActive(true);
  EXPECT_FALSE(second);
  EXPECT_EQ(Take(third), "");
  // Of the three original children first and third remain, and fourth makes three again.
  EXPECT_EQ(parent->ChildCount(), 3u);
  EXPECT_EQ(Take(parent->Find("fourth")->GetComponent<Recorder>()), "created enabled ");
}

TEST_F(CoreTest, FramesRunInOrderOfCreation) {
  std::string order;
  std::vector<Ref<FrameProbe>> probes;
  for (char c : {'a', 'b', 'c'}) {
    probes.push_back(SceneObject::Create("probe")->AddComponent<FrameProbe>());
    probes.back()->atFrame = [&order, c] { order += c; };
  }
  app.Step(0.1);
  probes[0]->SetEnabled(false);
  app.Step(0.1);
  probes[0]->SetEnabled(true);
  app.Step(0.1);
  // The steps give "abc", "bc" and "abc": a probe that is enabled again returns to its place by
  // creation, not to the end.
  EXPECT_EQ(order, "abcbcabc");
  // A failing step is logged and leaves the others alone.
  probes[1]->atFrame = [] { throw std::runtime_error("broken"); };
  app.Step(0.1);
  EXPECT_EQ(order, "abcbcabcac");
  EXPECT_TRUE(run.TookError("FrameProbe: broken"));
}

TEST_F(CoreTest, ReferencesReadAsNoneInListsAndMaps) {
  std::vector<Ref<SceneObject>> list;
  std::map<std::string, Ref<SceneObject>> map;
  auto object = SceneObject::Create("A");
  list.push_back(object);
  map["A"] = object;
  object->DestroyNow();
  auto next = SceneObject::Create("B");  // takes the identity's place
  EXPECT_FALSE(list[0]);
  // A reference to a destroyed object equals nullptr, and two of them to the same object equal
  // each other.
  EXPECT_TRUE(list[0] == nullptr && map["A"] == nullptr && map["A"] == list[0]);
  EXPECT_FALSE(list[0] == next);
}

TEST_F(CoreTest, CloneCopiesFieldsAndRedirectsReferences) {
  auto root = SceneObject::Create("Original");
  auto outside = SceneObject::Create("outside");
  auto child = SceneObject::Create("child", root)->AddComponent<Recorder>();
  auto recorder = root->AddComponent<Recorder>();
  // References into the cloned tree, even to the component itself, must point into the copy
  // afterwards; those to outside objects stay as they are.
  recorder->items = {{1, child}, {2, recorder}};
  recorder->places = {{"in", child->object}, {"out", outside}};
  recorder->friendOf = child;
  recorder->onScore.bindings.push_back({child, "Note", {}});
  // A handler added in code is not copied with the event, while the binding above is. Raising the
  // copy's event therefore leaves the original's log empty.
  recorder->onScore.Add([&](int) { recorder->Note("code"); });
  recorder->runTime = 5;

  auto copy = Instantiate(recorder);
  auto copiedChild = copy->object->Child(0)->GetComponent<Recorder>();
  EXPECT_EQ(copy->object->name, "Original(Clone)");
  EXPECT_NE(copiedChild, child);
  EXPECT_EQ(copy->items[0].who, Ref<Component>(copiedChild));
  EXPECT_EQ(copy->items[1].who, Ref<Component>(copy));
  EXPECT_EQ(copy->places["in"], copiedChild->object);
  EXPECT_EQ(copy->places["out"], outside);
  EXPECT_EQ(copy->friendOf, copiedChild);
  EXPECT_EQ(copy->runTime, 0);
  // Creating the copy has logged life-cycle calls, so the logs are emptied before the event is
  // raised.
  Take(recorder), Take(child), Take(copiedChild);
  copy->onScore(7);
  EXPECT_EQ(Take(copiedChild), "7 ");
  EXPECT_EQ(Take(recorder) + Take(child), "");
}

TEST_F(CoreTest, RoutineRunsAtOnceAndEndsWithItsObject) {
  auto recorder = SceneObject::Create("A")->AddComponent<Recorder>();
  Take(recorder);
  // The routine runs up to its first co_await inside StartRoutine. With 2 rounds that gives
  // "blink" now, "blink" after one step and "done" after the second.
  RoutineHandle blink = recorder->StartRoutine("Blink", 2);
  EXPECT_EQ(Take(recorder), "blink ");
  recorder->SetEnabled(false);  // does not end it
  app.Step(0.1);
  EXPECT_EQ(Take(recorder), "disabled blink ");
  app.Step(0.1);
  EXPECT_EQ(Take(recorder), "done ");
  EXPECT_FALSE(blink);

  recorder->StartRoutine("Blink", 9);
  recorder->After(0.05, [&] { recorder->Note("late"); });
  // Deactivating the object ends the routine and the delayed call, and activating it does not
  // bring them back. The component itself is still disabled from above, so no frame entries appear
  // either.
  recorder->object->SetActive(false);
  recorder->object->SetActive(true);
  Take(recorder);
  app.Step(0.1);
  EXPECT_EQ(Take(recorder), "");
}

TEST_F(CoreTest, MessagesByNameReachEveryReceiver) {
  auto object = SceneObject::Create("A");
  auto first = object->AddComponent<Recorder>(), second = object->AddComponent<Recorder>();
  Take(first), Take(second);
  EXPECT_TRUE(object->SendMessage("Note", 3.5));
  EXPECT_TRUE(object->SendMessage("Blink", "1"));  // a routine, and its argument as a text
  EXPECT_EQ(Take(first), "3.5 blink ");
  EXPECT_EQ(Take(second), "3.5 blink ");
  EXPECT_FALSE(object->SendMessage("Nobody"));
  EXPECT_TRUE(run.Errors().empty());
  // The last argument demands a receiver: the result is false as before, but now an error is
  // logged too.
  EXPECT_FALSE(object->SendMessage("Nobody", {}, true));
  EXPECT_TRUE(run.TookError("no receiver for Nobody"));
}

TEST_F(CoreTest, DelayedCallsSurviveDeactivation) {
  auto recorder = SceneObject::Create("A")->AddComponent<Recorder>();
  recorder->InvokeRepeating("Note", 0.25, 0.1);
  recorder->object->SetActive(false);
  Take(recorder);
  for (int i = 0; i < 4; ++i) app.Step(0.1);
  // Four steps reach 0.4 seconds, so the calls due at 0.25 and 0.35 have run. Each notes an empty
  // text followed by a space, which leaves two spaces.
  EXPECT_EQ(Take(recorder), "  ");
  recorder->CancelInvoke("Note");
  app.Step(1);
  EXPECT_EQ(Take(recorder), "");
}

TEST(Clocks, AStandstillIsNoGameTime) {
  App app({.quiet = true});
  double real = Clock::Real(), game = Clock::Game();
  // One step of 70 seconds counts fully as real time, but game time moves by less than a second.
  app.Step(70);
  EXPECT_DOUBLE_EQ(Clock::Real() - real, 70);
  EXPECT_LT(Clock::Game() - game, 1);
}

TEST_F(CoreTest, EnumNames) {
  // High and Top share the value 2, and the name listed first is given. Parsing accepts either
  // name but minds the case, and a value without a name is written as its number.
  EXPECT_EQ(EnumName(Grade::Top), "High");
  EXPECT_EQ(EnumName(Grade(7)), "7");
  EXPECT_EQ(EnumParse<Grade>("Top"), Grade::High);
  EXPECT_EQ(EnumParse<Grade>("low"), std::nullopt);
}

}  // namespace
}  // namespace engine
