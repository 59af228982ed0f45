/*
 * Checks the services that are made on first use, the manager tree behind them, a dictionary with
 * nested keys, and the log and telemetry calls. Tests that touch the engine open with a TestApp of
 * their own, which must come before the first service is asked for. Log lines are caught by a
 * listener on app->OnLog and compared mainly by their ends, because what stands in front of them
 * changes from run to run.
 */
#include "app/base/command.h"
#include "app/base/log.h"
#include "app/base/multi_key_dictionary.h"
#include "app/diagnostics/c_debug.h"
#include "app/diagnostics/reporter.h"
#include "app/hub/context_manager.h"
#include "app/hub/managers.h"
#include "engine/platform/platform.h"
#include "engine/platform/reporting.h"
#include "startup/developer/develop_helper.h"
#include "tables/holdem/holdem_scene_root.h"
#include "tables/poker/room/game_controller.h"
#include "test_app.h"

namespace client {
namespace {

// Counts the creation hook on the instance itself. A new component starts at 0, so 1 means that
// the hook ran once on this very object.
class Keeper : public MonoSingleton<Keeper> {
  COMPONENT(Keeper, MonoSingleton<Keeper>)
 public:
  int made = 0;

 protected:
  void OnCreateInstance() override { ++made; }
};
FIELDS(Keeper)

TEST(MonoSingleton, IsMadeOnceAndAnewAfterItsEnd) {
  TestApp app;
  EXPECT_FALSE(Keeper::IsCreate());
  Keeper& first = Keeper::Instance();
  EXPECT_EQ(&Keeper::Instance(), &first);
  EXPECT_EQ(first.made, 1);
  EXPECT_EQ(first.object->name, "(singleton) Keeper");
  EXPECT_EQ(first.object->GetScene(), &World::Current().Persistent());
  // Takes effect within the call: IsCreate is false without a step of the app, and the next
  // Instance() is a new object whose count goes from 0 to 1 again.
  Keeper::Terminate();
  EXPECT_FALSE(Keeper::IsCreate());
  EXPECT_EQ(Keeper::Instance().made, 1);
}

TEST(MonoSingleton, OneInASceneIsUsedAsItIs) {
  TestApp app;
  Ref<Keeper> found = SceneObject::Create("here")->AddComponent<Keeper>();
  EXPECT_EQ(&Keeper::Instance(), found.Get());
  // A component that was added by hand is adopted without running OnCreateInstance, so the count
  // stays 0, and it isn't moved to the persistent scene.
  EXPECT_EQ(found->made, 0);
  EXPECT_NE(found->object->GetScene(), &World::Current().Persistent());
}

struct Slow : Singleton<Slow> {
  static inline std::atomic<int> made = 0;
  Slow() {
    // Keeps the first constructor busy for 5 ms so that the other threads ask while it is still
    // running.
    std::this_thread::sleep_for(std::chrono::milliseconds(5));
    ++made;
  }
};

TEST(Singleton, FirstUseFromSeveralThreadsMakesOne) {
  TestApp app;
  Slow* seen[4] = {};
  {
    // The block ends the threads: a jthread joins in its destructor, so all four slots are written
    // before they are compared. Each thread writes to its own slot and needs no lock.
    std::vector<std::jthread> threads;
    for (Slow*& each : seen) threads.emplace_back([&each] { each = &Slow::Instance(); });
  }
  EXPECT_EQ(Slow::made, 1);
  EXPECT_EQ(std::set<Slow*>(std::begin(seen), std::end(seen)).size(), 1u);
}

TEST(Managers, FirstUseMakesAllServicesInOrder) {
  TestApp app;
  // Asking for one service builds the whole tree. The command manager isn't among the children
  // listed below, though it is what was asked for.
  CommandManager& command = Managers::Command();
  Ref<SceneObject> hub = World::Current().Find("/(singleton) Managers");
  ASSERT_TRUE(hub);
  std::string names;
  for (SceneObject* child : hub->Children()) names += child->name + " ";
  EXPECT_EQ(names,
            "AppInitializer AssetBundleManager ResourceMgr SoundMan MaintenanceManager EventMgr "
            "PermissionManager ProhibitedWordsManager PublisherManager PromotionEventManager "
            "QuickMenuLinkMgr MsgBoxManager SnsMGR LocalizationUpdateManager DataManager "
            "ScreenshotManager GameQueueManager AnimationClipManager ContextManager LobbyManager "
            "ScreenOrientationController NetworkReachabilityController SceneNavigator InputManager "
            "SlotBundleManager PopupMgr NetworkManager Attribution Indicator PlatformLogMediator "
            "Locator VyrexAuthWrapper VyrexIAPWrapper VyrexPushWrapper VyrexWebViewWrapper "
            "VyrexLogWrapper LocalPushManager DailyChecker ");
  // A further request returns the same object and adds no children: the count still equals the 38
  // names above.
  EXPECT_EQ(&Managers::Command(), &command);
  EXPECT_EQ(hub->ChildCount(), 38u);
}

TEST(ContextManager, ViewsOfTheSceneRootTellItsKind) {
  TestApp app;
  ContextManager& context = Managers::Context();
  EXPECT_FALSE(context.HoldemScene());
  context.SceneRoot = SceneObject::Create("Root")->AddComponent<HoldemSceneRoot>();
  EXPECT_TRUE(context.HoldemScene());
  EXPECT_FALSE(context.LobbyScene());
  EXPECT_FALSE(context.ActiveGameController());
  // The reference in SceneRoot isn't cleared here, only its object is destroyed, so the views must
  // treat a dead root as none.
  context.SceneRoot->object->DestroyNow();
  EXPECT_FALSE(context.HoldemScene());
}

TEST(MultiKeyDictionary, ReadingByTheFirstKeyAddsAnEntryAskingDoesNot) {
  MultiKeyDictionary<std::string, int, int> table;
  EXPECT_FALSE(table.ContainsKey("a", 1));
  EXPECT_TRUE(table.empty());
  // Reading with one key creates an empty inner table, so the size becomes 1 while the pair ("a",
  // 1) is still absent.
  table["a"];
  EXPECT_EQ(table.size(), 1u);
  EXPECT_FALSE(table.ContainsKey("a", 1));
  table["a"][1] = 2;
  EXPECT_TRUE(table.ContainsKey("a", 1));
}

TEST(DebugLog, LinesHaveTheirTagsAndDumpsNeedTheViewer) {
  TestApp app;
  Managers::Command();
  std::string last;
  app->OnLog.Add([&](LogLevel, const std::string& text) { last = text; });
  DebugLog::KELog("hello");
  EXPECT_TRUE(last.ends_with(" : [>KELOG<] hello")) << last;
  DebugLog::KELogError("broken");
  EXPECT_TRUE(app.TookError(" : [>ERROR<] broken"));

  last.clear();
  DebugLog::KESendLog("{}", "Login_Req", true);
  // Without a viewer the dump is dropped and the cleared string stays as it was. The same call is
  // logged once AddReporter has run.
  EXPECT_EQ(last, "");
  Reporter& viewer = Managers::AddReporter();
  EXPECT_EQ(&Managers::AddReporter(), &viewer);
  DebugLog::KESendLog("{}", "Login_Req", true);
  EXPECT_TRUE(last.ends_with(" : <color=red>[>SEND<][Lobby]</color> Login_Req\n{}")) << last;
  EXPECT_EQ(viewer.lines.back(), last);
}

TEST(GlobalLog, LinesTellTheTimeTheClassAndWhatItTook) {
  TestApp app;
  std::vector<std::string> lines;
  app->OnLog.Add([&](LogLevel, const std::string& text) { lines.push_back(text); });
  GlobalLog& log = GlobalLog::Instance();
  log.DebugIn("load {0}", 5);
  // Puts at least 2 ms between DebugIn and DebugOut, which the last check reads back.
  std::this_thread::sleep_for(std::chrono::milliseconds(2));
  log.DebugOut("load");
  log.DebugMsg("half");
  log.DebugErr("lost");
  const char* expected[] = {"          GlobalLog::==> load 5", "       GlobalLog::<== load",
                            "         GlobalLog::half", "         GlobalLog::<Err>lost"};
  ASSERT_EQ(lines.size(), std::size(expected));
  for (size_t i = 0; i < lines.size(); ++i)
    EXPECT_TRUE(lines[i].starts_with("<") && lines[i].ends_with(expected[i])) << lines[i];
  // The time spent follows the first '>' of the second line. stoi skips the blanks in front of the
  // number and stops at the first character that is no digit.
  EXPECT_GE(std::stoi(lines[1].substr(lines[1].find('>') + 1)), 2);
}

struct Recorder : platform::Telemetry {
  std::map<std::string, std::string> events;
  void TrackEvent(std::string name, platform::Properties properties) override {
    events[name] = properties["LogType"] + ":" + properties["detail"];
  }
};

TEST(DebugLog, TelemetryWithoutAValueCarriesThePlayer) {
  TestApp app;
  auto recorder = std::make_unique<Recorder>();
  // Taken before the recorder is handed over. Moving the unique_ptr leaves the object where it is,
  // so this reference stays good while the platform owns it.
  auto& events = recorder->events;
  Platform::Current().telemetry = std::move(recorder);
  DevelopHelper::Data().ID = "me";
  DebugLog::SendApplicationInsightLog("Started");
  DebugLog::SendApplicationInsightLog("Failed", "13000");
  // With no value given, the detail is the developer ID set above; with one, the value "13000"
  // takes its place.
  EXPECT_EQ(events["Started"], "Project:me");
  EXPECT_EQ(events["Failed"], "Project:13000");
}

}  // namespace
}  // namespace client
