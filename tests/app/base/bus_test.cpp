/*
 * Exercises two ways of passing messages between components. A command is delivered at once, to
 * listeners of exactly its class, while an event goes by a name and waits for the next update. The
 * listeners write their object's name into one shared log, so a string such as "ab" tells both who
 * was called and in which order. Take empties that log, so each check sees only what came since
 * the last one.
 */
#include "app/base/command.h"
#include "app/base/event.h"
#include "app/hub/managers.h"
#include "test_app.h"

namespace client {
namespace {

struct Plain : Command {};
// Derives from Plain so that a listener for Plain could be reached by mistake if the class were
// matched loosely.
struct Derived : Plain {
  int value = 0;
};

class Listener : public Component {
  COMPONENT(Listener, Component)
 public:
  std::string* log = nullptr;
  // Runs inside the callback after the name is logged, which lets a test change the bus or throw
  // in the middle of a delivery.
  std::function<void()> then;

  void OnPlain(const Plain&) {
    *log += object->name;
    if (then) then();
  }
  // Takes the command by value, because the routine goes on a frame later, when the sender may
  // have changed or dropped its own.
  Routine OnDerived(Derived command) {
    co_await NextFrame();
    *log += std::to_string(command.value);
  }
  void OnEvent(const EventParam* param) {
    *log +=
        object->name + (param ? std::to_string(param->As<RefreshCoinEventParam>().curValue) : "");
    if (then) then();
  }
};
FIELDS(Listener)

class BusTest : public testing::Test {
 protected:
  TestApp app;
  std::string log;
  Listener& Make(std::string name) {
    Ref<Listener> made = SceneObject::Create(std::move(name))->AddComponent<Listener>();
    made->log = &log;
    return *made;
  }
  std::string Take() { return std::exchange(log, ""); }
};

using CommandBus = BusTest;

TEST_F(CommandBus, ReachesListenersOfExactlyThatClassInOrderAndOnce) {
  CommandManager bus;
  Listener &a = Make("a"), &b = Make("b");
  // a is added twice, yet it counts once and is called once.
  for (Listener* each : {&a, &b, &a}) bus.AddCommandListener(each, &Listener::OnPlain);
  EXPECT_EQ(bus.DelegateLookupCount(), 2);
  bus.InvokeCommand(Plain());
  bus.InvokeCommand(Derived());
  EXPECT_EQ(Take(), "ab");
  bus.RemoveCommandListener(&a, &Listener::OnPlain);
  bus.InvokeCommand(Plain());
  EXPECT_EQ(Take(), "b");
  // A destroyed listener drops out without having been removed, and the count falls to 0.
  b.object->DestroyNow();
  bus.InvokeCommand(Plain());
  EXPECT_EQ(Take(), "");
  EXPECT_EQ(bus.DelegateLookupCount(), 0);
}

TEST_F(CommandBus, ListenerUntilDisabledCanSubscribeAgain) {
  CommandManager bus;
  Listener& a = Make("a");
  // Enabling the component again doesn't bring the old subscription back. If it did, the second
  // round would log "aa".
  for (int round = 0; round < 2; ++round) {
    bus.AddCommandListenerUntilDisabled(&a, &Listener::OnPlain);
    bus.InvokeCommand(Plain());
    a.SetEnabled(false);
    bus.InvokeCommand(Plain());
    a.SetEnabled(true);
    EXPECT_EQ(Take(), "a");
  }
}

TEST_F(CommandBus, ChangesDuringACommandCountFromTheNextOn) {
  CommandManager bus;
  Listener &a = Make("a"), &b = Make("b"), &c = Make("c");
  bus.AddCommandListener(&a, &Listener::OnPlain);
  bus.AddCommandListener(&b, &Listener::OnPlain);
  // b is removed and c added while the command is under way. The list as it stood at the start
  // still applies, so b is called this once and c isn't.
  a.then = [&] {
    bus.RemoveCommandListener(&b, &Listener::OnPlain);
    bus.AddCommandListener(&c, &Listener::OnPlain);
  };
  bus.InvokeCommand(Plain());
  EXPECT_EQ(Take(), "ab");
  bus.InvokeCommand(Plain());
  EXPECT_EQ(Take(), "ac");
}

TEST_F(CommandBus, AnErrorReachesTheCallerAndARoutineKeepsItsCommand) {
  CommandManager bus;
  Listener &a = Make("a"), &b = Make("b");
  bus.AddCommandListener(&a, &Listener::OnPlain);
  bus.AddCommandListener(&b, &Listener::OnPlain);
  a.then = [] { throw std::runtime_error("no"); };
  // The exception ends the delivery, so b, which comes after a, isn't called.
  EXPECT_THROW(bus.InvokeCommand(Plain()), std::runtime_error);
  EXPECT_EQ(Take(), "a");

  bus.AddCommandListener(&a, &Listener::OnDerived);
  Derived command;
  command.value = 7;
  bus.InvokeCommand(command);
  command.value = 8;
  app.Step();
  EXPECT_EQ(Take(), "7");
}

using EventBus = BusTest;

TEST_F(EventBus, DeliversTheLastParameterAtTheNextUpdateToActiveListeners) {
  EventMgr& bus = Managers::Event();
  Listener &a = Make("a"), &b = Make("b"), &c = Make("c");
  bus.DispatchEvent("COINS");  // nobody has registered yet: dropped
  for (Listener* each : {&a, &b, &c}) bus.AddEventListener("COINS", each, &Listener::OnEvent);
  app.Step();
  EXPECT_EQ(Take(), "");

  bus.DispatchEvent("COINS", RefreshCoinEventParam(0, 1));
  bus.DispatchEvent("COINS", RefreshCoinEventParam(1, 2));
  // Names are matched by case: this neither reaches the listeners of "COINS" nor replaces the
  // parameter of the last dispatch, so a logs 2.
  bus.DispatchEvent("coins");
  EXPECT_EQ(Take(), "");
  // An inactive listener loses the event for good. It isn't made up for when the object is active
  // again.
  b.object->SetActive(false);
  c.object->DestroyNow();
  app.Step();
  EXPECT_EQ(Take(), "a2");
  b.object->SetActive(true);
  app.Step();
  EXPECT_EQ(Take(), "");

  bus.RemoveAllEventListener(a.object);
  bus.DispatchEvent("COINS");
  app.Step();
  EXPECT_EQ(Take(), "b");
}

TEST_F(EventBus, CallbacksMayChangeTheBusAndFail) {
  EventMgr& bus = Managers::Event();
  Listener &a = Make("a"), &b = Make("b"), &c = Make("c");
  for (Listener* each : {&a, &b, &c}) bus.AddEventListener("X", each, &Listener::OnEvent);
  // Unlike with commands, a removal counts at once, so b is skipped. The error is reported and c
  // is still called. The event sent from inside the callback waits for the next update, which is
  // why "ac" comes a second time.
  a.then = [&] {
    bus.RemoveEventListener("X", b.object);
    bus.DispatchEvent("X");
    throw std::runtime_error("no");
  };
  bus.DispatchEvent("X");
  app.Step();
  EXPECT_EQ(Take(), "ac");
  EXPECT_TRUE(app.TookError("X: no"));
  a.then = nullptr;
  app.Step();
  EXPECT_EQ(Take(), "ac");
  app.Step();
  EXPECT_EQ(Take(), "");
}

}  // namespace
}  // namespace client
