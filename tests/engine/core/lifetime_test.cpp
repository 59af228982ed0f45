// Destruction from inside life-cycle calls, and the lifetime of subscriptions and their routines.
#include "engine/text/format.h"
#include "test_app.h"

namespace engine {
namespace {

// Logs its life cycle, and runs what the test gives it.
class Mortal : public Component {
  COMPONENT(Mortal, Component)
 public:
  // Must be set before the component is disabled or destroyed, because both calls write through it
  // unchecked. LifetimeTest::Add does this.
  std::string* log = nullptr;
  std::function<void()> atDisabled = [] {}, atDestroyed = [] {};

  void Hear(const std::string& text) { *log += text; }
  void Overloaded(const std::string& text) { *log += text; }
  void Overloaded(int) {}
  // The text is taken by value because the routine reads it a frame later, when the caller's
  // string may be gone.
  Routine HearLater(std::string text) {
    co_await NextFrame();
    *log += text;
  }
  Task<int> Count(std::string text) {
    co_await HearLater(std::move(text));
    co_return 1;
  }
  // A coroutine keeps a reference parameter as a reference, so the argument could die before the
  // routine resumes. The assertions below demand that such methods, and those with a string_view,
  // are refused.
  Routine ByReference(const std::string&) { co_return; }
  Routine ByView(std::string_view) { co_return; }

 protected:
  void OnFrame() override {}  // puts it in a frame list, where a stale entry would be a fault
  void OnDisabled() override {
    *log += "-";
    atDisabled();
  }
  void OnDestroyed() override {
    *log += "x";
    atDestroyed();
  }
};
FIELDS(Mortal)
METHODS(Mortal, Count)

class WithoutComponentLine : public Mortal {};

// As the requires expression depends on a template parameter, a call that is refused makes the
// constant false and does not stop the build.
template <class T>
constexpr bool kCanAdd = requires(SceneObject& object) { object.AddComponent<T>(); };
template <auto method>
constexpr bool kCanHandle =
    requires(Event<const std::string&> event, Mortal* target) { event.Add(target, method); };
template <auto method>
constexpr bool kCanCallByName = requires { detail::MakeMethod<method>(""); };

// A class that inherits from a component without a COMPONENT line of its own must not be addable.
static_assert(kCanAdd<Mortal> && !kCanAdd<WithoutComponentLine>);
// Hear may take its text by reference since it is no coroutine and ends before the call returns.
static_assert(kCanHandle<&Mortal::Hear> && kCanHandle<&Mortal::HearLater>);
static_assert(!kCanHandle<&Mortal::ByReference> && !kCanHandle<&Mortal::ByView>);
static_assert(kCanCallByName<&Mortal::Hear> && kCanCallByName<&Mortal::HearLater>);
static_assert(!kCanCallByName<&Mortal::ByReference> && !kCanCallByName<&Mortal::ByView>);

class LifetimeTest : public testing::Test {
 protected:
  // Declared before the app and so destroyed after it: components that still log while the app
  // goes down have a string to write to.
  std::string log;
  TestApp app;
  Event<const std::string&> event;

  Ref<Mortal> Add(Ref<SceneObject> object) {
    Ref<Mortal> made = object->AddComponent<Mortal>();
    made->log = &log;
    return made;
  }
  std::string TakeLog() { return std::exchange(log, ""); }
};

TEST_F(LifetimeTest, CallbacksMayDestroyTheirOwnObjectOrItsParent) {
  using Action = void (*)(Mortal&);
  // Four ways to begin: destroying the component, its object or its parent, or just deactivating
  // the parent.
  const Action starts[] = {
      [](Mortal& m) { m.DestroyNow(); },
      [](Mortal& m) { m.object->DestroyNow(); },
      [](Mortal& m) { m.object->Parent()->DestroyNow(); },
      [](Mortal& m) { m.object->Parent()->SetActive(false); },
  };
  // Four starts, two callbacks and two victims make 16 cases, each destroying something while
  // another destruction or deactivation may be under way.
  for (size_t start = 0; start < std::size(starts); ++start)
    for (auto callback : {&Mortal::atDisabled, &Mortal::atDestroyed})
      for (bool destroysParent : {false, true}) {
        // A failure is labelled with three digits: "210" means start 2, the victim destroyed from
        // atDestroyed, and the victim being the child.
        SCOPED_TRACE(testing::Message()
                     << start << (callback == &Mortal::atDisabled) << destroysParent);
        size_t objects = World::Current().ObjectCount();
        Ref<SceneObject> parent = SceneObject::Create("parent");
        Ref<SceneObject> child = SceneObject::Create("child", parent);
        Ref<Mortal> first = Add(child);
        Add(child);
        Add(SceneObject::Create("sibling", parent));
        (*first).*callback = [victim = destroysParent ? parent : child] { victim->DestroyNow(); };
        app.Step();

        starts[start](*first);
        // Some cases leave the parent alive; destroying it here lets every case end in the same
        // state.
        if (parent) parent->DestroyNow();
        app.Step(2);
        // Two components on the child and one on the sibling make three. Each must be disabled
        // once and destroyed once, however the calls were nested.
        EXPECT_EQ(std::ranges::count(log, '-'), 3);
        EXPECT_EQ(std::ranges::count(TakeLog(), 'x'), 3);
        EXPECT_EQ(World::Current().ObjectCount(), objects);
      }
}

TEST_F(LifetimeTest, DestroyedParentIsNotTakenForNoParent) {
  Ref<SceneObject> parent = SceneObject::Create("parent"), other = SceneObject::Create("other");
  parent->DestroyNow();
  EXPECT_THROW(SceneObject::Create("child", parent), NoneError);
  EXPECT_THROW(Instantiate(other, parent), NoneError);
  EXPECT_THROW(other->SetParent(parent), NoneError);
  // The one root is other, so none of the refused calls left an object behind.
  EXPECT_EQ(World::Current().ActiveScene().Roots().size(), 1u);
}

TEST_F(LifetimeTest, KeysOfHashMapsOutliveTheirTargets) {
  std::vector<Ref<SceneObject>> objects;
  std::unordered_map<Ref<SceneObject>, int> numbers;
  for (int i = 0; i < 100; ++i) numbers[objects.emplace_back(SceneObject::Create("key"))] = i;
  // Half of the targets die while their references stay in the map as keys.
  for (size_t i = 0; i < 100; i += 2) objects[i]->DestroyNow();
  // Object 42 is gone, yet its key is found: hash and equality must not change when the target
  // dies, or the entry would be lost in its bucket.
  EXPECT_EQ(numbers.at(objects[42]), 42);
  EXPECT_FALSE(numbers.contains(nullptr));
  // A new object may get the index of a dead one, but must not be mistaken for it.
  EXPECT_FALSE(numbers.contains(SceneObject::Create("reuses an index")));
  EXPECT_EQ(std::erase_if(numbers, [](const auto& entry) { return !entry.first; }), 50u);
  EXPECT_EQ(numbers.at(objects[43]), 43);
}

TEST_F(LifetimeTest, HandlerRoutinesKeepTheirArgumentsAndEndWithTheComponent) {
  Ref<Mortal> listener = Add(SceneObject::Create("listener"));
  event.Add(listener.Get(), &Mortal::HearLater);
  // The argument is a temporary that dies when Raise returns. Its 40 characters exceed the usual
  // in-place buffer of a string, so the routine needs a copy of its own.
  event.Raise(std::string(40, 'a'));
  // Unlike a routine begun with StartRoutine, a handler routine survives deactivation and can even
  // begin on an inactive object.
  listener->object->SetActive(false);
  event.Raise("b");
  app.Step();
  EXPECT_EQ(TakeLog(), "-" + std::string(40, 'a') + "b");

  event.Raise("never");
  listener->DestroyNow();
  app.Step();
  // The pending routine ends with its component. The listener was already disabled, so there is no
  // second "-".
  EXPECT_EQ(TakeLog(), "x");
}

TEST_F(LifetimeTest, TasksWithAResultCanBeCalledByName) {
  // Count waits a frame inside the nested routine, so the text arrives with the step; the number
  // it returns is not used.
  Add(SceneObject::Create("listener"))->Call("Count", "counted");
  app.Step();
  EXPECT_EQ(log, "counted");
}

TEST_F(LifetimeTest, SubscriptionsEndOnDisable) {
  Ref<Mortal> listener = Add(SceneObject::Create("listener"));
  // The event's argument type picks the overload that takes a string.
  event.Add(listener.Get(), &Mortal::Overloaded);
  event.AddUntilDisabled(listener.Get(), &Mortal::Hear);
  event.AddUntilDisabled(listener.Get(), [&](const std::string&) { log += "!"; });
  event.Raise("a");
  listener->SetEnabled(false);
  listener->SetEnabled(true);
  event.Raise("b");
  // The first raise gives "a" from Overloaded, "a" from Hear and "!" from the lambda. Disabling
  // adds "-" and ends the last two, so "b" is heard once.
  EXPECT_EQ(TakeLog(), "aa!-b");
  EXPECT_FALSE(event.Has(listener.Get(), &Mortal::Hear));
  EXPECT_TRUE(event.Remove(listener.Get(), &Mortal::Overloaded));

  // A subscription made while the component is disabled still ends with it.
  listener->SetEnabled(false);
  event.AddUntilDisabled(listener.Get(), &Mortal::Hear);
  event.Raise("c");
  listener->DestroyNow();
  event.Raise("d");
  // Hear still gets "c" while its component is disabled; the destruction adds "x", and "d" reaches
  // nobody.
  EXPECT_EQ(TakeLog(), "-cx");
}

TEST_F(LifetimeTest, LinesLoggedByAWorkerReachHandlersOnTheMainThread) {
  std::vector<std::thread::id> threads;
  app->OnLog.Add(
      [&](LogLevel, const std::string&) { threads.push_back(std::this_thread::get_id()); });
  // The worker has ended before the step, so its line must be kept until the main thread hands it
  // out.
  std::thread([] { LogInfo("from a worker"); }).join();
  app.Step();
  EXPECT_EQ(threads, std::vector{std::this_thread::get_id()});
}

TEST_F(LifetimeTest, LinesBelowWarningsAreMadeOnlyForListenersOfAllLines) {
  std::string problems, all;
  app->OnProblem.Add([&](LogLevel, const std::string& line) { problems += line; });
  // A handler for problems alone does not switch on information lines; OnLog below does, and the
  // debug line is then formatted as "b1".
  EXPECT_FALSE(IsLogged(LogLevel::Info));
  LogWarning("a");
  app->OnLog.Add([&](LogLevel, const std::string& line) { all += line; });
  LogDebug("b{0}", 1);
  LogWarning("c");
  EXPECT_EQ(problems, "ac");
  EXPECT_EQ(all, "b1c");
}

// Takes the address of the handle because the routine begins before Forget has returned the value
// to store there.
Routine StopWhileWaiting(const RoutineHandle* self, std::shared_ptr<bool> resumed) {
  co_await Until([self] {
    self->Stop();
    return false;
  });
  *resumed = true;
}

TEST_F(LifetimeTest, ConditionMayStopItsRoutine) {
  auto resumed = std::make_shared<bool>(false);
  // The routines hold pointers to these elements, so the handles must not move in memory.
  RoutineHandle routines[2];
  for (RoutineHandle& each : routines) each = Forget(StopWhileWaiting(&each, resumed));
  app.Step();
  EXPECT_FALSE(*resumed);
  EXPECT_EQ(resumed.use_count(), 1) << "a routine was not freed";
}

TEST_F(LifetimeTest, HandlerMayDestroyItsEvent) {
  auto event = std::make_unique<Event<>>();
  std::string heard;
  // The first handler frees the event during its own raise. The second must still run, with its
  // captured text intact.
  event->Add([&] { event.reset(); });
  event->Add([&, text = std::string(40, 'x')] { heard = text; });
  event->Raise();
  EXPECT_EQ(heard, std::string(40, 'x'));
}

#define TEN_NAMES(p) p##0, p##1, p##2, p##3, p##4, p##5, p##6, p##7, p##8, p##9
#define FIFTY_NAMES(p) \
  TEN_NAMES(p##0), TEN_NAMES(p##1), TEN_NAMES(p##2), TEN_NAMES(p##3), TEN_NAMES(p##4)
// Five groups of fifty names, a00 to e49, and last make 251.
#define MANY_NAMES \
  FIFTY_NAMES(a), FIFTY_NAMES(b), FIFTY_NAMES(c), FIFTY_NAMES(d), FIFTY_NAMES(e), last
struct ManyFields {
  RECORD(ManyFields)
  int MANY_NAMES;
};
FIELDS(ManyFields, MANY_NAMES)

TEST(Fields, TableMayHaveHundredsOfEntries) {
  const Class& type = ManyFields::StaticClass();
  ASSERT_EQ(type.fields.size(), 251u);
  EXPECT_EQ(type.fields.back().name, "last");
  // The 251st int has index 250, which is byte 1000 where an int takes four bytes.
  EXPECT_EQ(type.fields.back().offset, 250 * sizeof(int));
}

}  // namespace
}  // namespace engine
