/*
 * Exercises routines: nesting, stopping, waiting on handles, clocks, timeouts and groups, and also
 * the order of events and posted calls. The routines append to a string that belongs to the
 * fixture, and the tests step the app and compare the text, so both order and frame of each
 * wake-up count. Routines begun with StartRoutine end when their host is deactivated, while those
 * given to Forget live on without it.
 */
#include "test_app.h"

namespace engine {
namespace {

class RoutineTest : public testing::Test {
 protected:
  TestApp run;
  App& app = *run;
  std::string log;
};

class Host : public Component {
  COMPONENT(Host, Component)
 public:
  std::string text = "alive";
  RoutineHandle self;
  Completion<std::string> answer;
  std::string* log = nullptr;

  Routine Nested(int depth) {
    if (depth > 0) co_await Nested(depth - 1);
  }
  Routine StopsItself() {
    co_await NextFrame();
    // Stopping does not cut off the code that is running: "on" is still logged, and the routine
    // ends at its next co_await.
    StopAllRoutines();
    *log += "on ";
    co_await NextFrame();
    *log += "never ";
  }
  Routine RestartsItself(int round) {
    *log += std::to_string(round) + " ";
    co_await NextFrame();
    if (round == 3) co_return;
    self.Stop();
    // The new round runs up to its first wait inside this call, so its number is logged before
    // this round's "rest".
    self = StartRoutine(RestartsItself(round + 1));
    *log += "rest ";
  }
  Routine AwaitsAnswer(std::string prefix) {
    std::string* to = log;
    // The host may be destroyed during this wait. The test expects text to be readable afterwards
    // and object to read as none.
    std::string got = co_await answer;
    *to += prefix + got + " " + text + " ";
    *to += object ? "object" : "none";
  }
  Task<int> Slow(int value, double seconds) {
    co_await Seconds(seconds);
    co_return value;
  }
  Routine Fails() {
    co_await NextFrame();
    throw std::runtime_error("no chips");
  }
};
FIELDS(Host, text)
METHODS(Host, StopsItself)

struct HostTest : RoutineTest {
  Ref<Host> host;
  void SetUp() override {
    RoutineTest::SetUp();
    host = SceneObject::Create("host")->AddComponent<Host>();
    host->log = &log;
  }
};

Routine Repeat(Ref<Host> host, int times) {
  for (int i = 0; i < times; ++i) co_await host->Nested(0);
}

TEST_F(HostTest, NestedRoutinesCostNoFrameAndNoStack) {
  // The handle reads as false because all eleven levels have ended inside StartRoutine.
  EXPECT_FALSE(host->StartRoutine(host->Nested(10)));
  // So many awaits that end at once would overflow the stack if each resumption stayed nested in
  // the one before.
  EXPECT_FALSE(host->StartRoutine(Repeat(host, 200'000)));
}

TEST_F(HostTest, StopsAndRestartsFromInside) {
  host->StartRoutine(host->StopsItself());
  app.Step(0.1);
  app.Step(0.1);
  EXPECT_EQ(std::exchange(log, ""), "on ");
  host->self = host->StartRoutine(host->RestartsItself(1));
  for (int i = 0; i < 5; ++i) app.Step(0.1);
  // Round 1 logs its number at the start. The first step gives "2 rest", the second "3 rest", and
  // round 3 then ends without a successor.
  EXPECT_EQ(log, "1 2 rest 3 rest ");
}

TEST_F(HostTest, TaskOutlivesItsPopup) {
  // The copy shares its state with the host's member, so the waiting task can be answered after
  // the host is gone.
  Completion<std::string> answer = host->answer;
  Forget(host->AwaitsAnswer("got "));
  host->object->Destroy();
  app.Step(0.1);
  ASSERT_FALSE(host);
  answer.Set("it");
  app.Step(0.1);
  EXPECT_EQ(log, "got it alive none");
}

Routine WaitFor(RoutineHandle handle, std::string& log) {
  try {
    co_await handle;
    log += "ended ";
  } catch (const CancelledError&) {
    log += "cancelled ";
    // Cancellation is passed on after it is noted, while other errors end here.
    throw;
  } catch (const std::exception& error) {
    log += error.what();
  }
}

TEST_F(HostTest, WaitingOnAHandle) {
  // With 0.15 seconds the task is still waiting after one step of 0.1 and done after two; both
  // waiters are then woken.
  RoutineHandle slow = host->StartRoutine(host->Slow(1, 0.15));
  Forget(WaitFor(slow, log));
  Forget(WaitFor(slow, log));
  app.Step(0.1);
  EXPECT_EQ(log, "");
  app.Step(0.1);
  EXPECT_EQ(std::exchange(log, ""), "ended ended ");
  Forget(WaitFor(slow, log));  // ended before: costs no frame
  EXPECT_EQ(std::exchange(log, ""), "ended ");

  RoutineHandle stopped = host->StartRoutine(host->Slow(1, 9));
  Forget(WaitFor(stopped, log));
  // This ends the stopped task, but not its waiter, which belongs to no host and receives
  // CancelledError.
  host->object->SetActive(false);
  host->object->SetActive(true);
  app.Step(0.1);
  EXPECT_EQ(std::exchange(log, ""), "cancelled ");

  // An error that somebody awaits goes to the waiter and is not logged; without a waiter it is
  // logged as below.
  Forget(WaitFor(host->StartRoutine(host->Fails()), log));
  app.Step(0.1);
  EXPECT_EQ(log, "no chips");
  EXPECT_TRUE(run.Errors().empty());
  host->StartRoutine(host->Fails());  // nobody awaits it
  app.Step(0.1);
  EXPECT_TRUE(run.TookError("routine: no chips"));
}

TEST_F(HostTest, StoppedWhileANestedOneWaits) {
  RoutineHandle outer = host->StartRoutine(Repeat(host, 0));
  // Logs when the coroutine frame that holds it is destroyed, which shows that Stop frees both the
  // outer and the nested routine.
  struct Guard {
    std::string* log;
    ~Guard() { *log += "unwound "; }
  };
  // Everything is passed as a parameter: captures would live in the lambda object and not in the
  // coroutine frame.
  auto inner = [](std::string* log) -> Routine {
    Guard guard{log};
    co_await Seconds(5);
  };
  auto around = [](Routine inner, std::string* log) -> Routine {
    Guard guard{log};
    co_await std::move(inner);
  };
  outer = host->StartRoutine(around(inner(&log), &log));
  app.Step(0.1);
  outer.Stop();
  EXPECT_EQ(log, "unwound unwound ");
  // Steps past the 5 seconds of the sleep, whose wake-up must not touch the freed routine.
  app.Step(9);
}

Routine Clocked(std::string& log) {
  co_await Seconds(1);
  log += "game ";
}
Routine RealClocked(std::string& log) {
  co_await RealSeconds(1);
  log += "real ";
}

TEST_F(RoutineTest, ScaledAndRealTime) {
  Forget(Clocked(log));
  Forget(RealClocked(log));
  // At scale 0 the 11 steps make 1.1 real seconds and no game time. At scale 2 the next 6 steps
  // make 1.2 game seconds.
  Clock::SetScale(0);
  for (int i = 0; i < 11; ++i) app.Step(0.1);
  EXPECT_EQ(log, "real ");
  Clock::SetScale(2);
  for (int i = 0; i < 6; ++i) app.Step(0.1);
  EXPECT_EQ(log, "real game ");
}

Routine Sleep(int name, double seconds, std::string& log) {
  co_await Seconds(seconds);
  log += std::to_string(name);
}

TEST_F(RoutineTest, SleepersWakeInOrderOfTimeThenOfAsking) {
  std::vector<RoutineHandle> handles;
  // The delays are 0, 2, 4, 1, 3, 0, 2, 4, 1, 3 hundredths. Without 3 and 8 the pairs wake as 05,
  // 16, 49, 27, each in order of asking.
  for (int i = 0; i < 10; ++i) handles.push_back(Forget(Sleep(i, (i * 7) % 5 * 0.01, log)));
  handles[3].Stop();
  handles[8].Stop();
  app.Step(1);
  EXPECT_EQ(log, "05164927");  // by (i * 7) % 5
}

Routine NoteFrames(std::string& log) {
  auto start = Clock::Frame();
  auto note = [&] { log += std::to_string(Clock::Frame() - start); };
  co_await NextFrame();
  note();
  // Even a wait of zero seconds costs a frame, whereas EndOfFrame below ends in the frame it began
  // in: hence "12334".
  co_await Seconds(0);
  note();
  co_await NextFrame();
  note();
  co_await EndOfFrame();
  note();
  co_await NextFrame();
  note();
}

TEST_F(RoutineTest, NextFrameNeverEndsInTheFrameInWhichItBegan) {
  Forget(NoteFrames(log));  // between two frames
  run.Step(6);
  EXPECT_EQ(std::exchange(log, ""), "12334");
  app.Post([&] { Forget(NoteFrames(log)); });  // before the routine step of a frame
  run.Step(6);
  EXPECT_EQ(log, "12334");
}

Routine Deadline(Ref<Host> host, std::string& log) {
  log += std::to_string(co_await WithTimeout(host->Slow(7, 0.1), 1)) + " ";
  try {
    co_await WithTimeout(host->Slow(7, 2), 1);
  } catch (const TimeoutError&) {
    log += "late ";
  }
  CancellationSource source;
  source.Cancel();
  // The token is cancelled beforehand, so this wait ends the whole routine, without a logged
  // error.
  co_await WithToken(host->Slow(7, 1), source.Token());
  log += "never";
}
Routine Groups(Ref<Host> host, std::string& log) {
  std::vector<Routine> all;
  all.push_back(host->Fails());
  all.push_back(Sleep(1, 0.5, log));
  try {
    // WhenAll waits for the others before it passes on the error: the sleeper's "1" comes before
    // "no chips", though the failure is earlier.
    co_await WhenAll(std::move(all));
  } catch (const std::runtime_error& error) {
    log += error.what();
  }
  std::vector<Routine> any;
  any.push_back(Sleep(2, 0.5, log));
  any.push_back(Sleep(3, 0.2, log));
  // The result is the index of the winner: sleeper 3 is at index 1. Sleeper 2 is stopped and never
  // logs.
  log += " first " + std::to_string(co_await WhenAny(std::move(any)));
}

TEST_F(HostTest, TimeoutsTokensAndGroups) {
  Forget(Deadline(host, log));
  for (int i = 0; i < 20; ++i) app.Step(0.1);
  EXPECT_EQ(std::exchange(log, ""), "7 late ");
  Forget(Groups(host, log));
  for (int i = 0; i < 20; ++i) app.Step(0.1);
  EXPECT_EQ(log, "1no chips3 first 1");
  EXPECT_TRUE(run.Errors().empty());
}

TEST_F(RoutineTest, EventsCallWhoWasThereInOrder) {
  struct Listener {
    std::string* log;
    Event<int>* event;
    void A(int v) { *log += "A" + std::to_string(v); }
    void B(int v) {
      *log += "B" + std::to_string(v);
      // Changes made during a raise count from the next one, so the first round stays "A1B1A1".
      // Remove takes away one entry of A; the one left and the two added give three calls later.
      event->Remove(this, &Listener::A);
      event->Add(this, &Listener::A);
      event->Add(this, &Listener::A);
    }
  };
  Event<int> event;
  Listener listener{&log, &event};
  event.Add(&listener, &Listener::A);
  event.Add(&listener, &Listener::B);
  event.Add(&listener, &Listener::A);
  event(1);
  EXPECT_EQ(std::exchange(log, ""), "A1B1A1");
  event.Remove(&listener, &Listener::B);
  event(2);
  EXPECT_EQ(log, "A2A2A2");
}

TEST_F(RoutineTest, PostedCallsRunInOrderOnTheMainThread) {
  std::thread other([&] {
    // The number is captured by value because the call runs long after the loop has ended.
    for (int i = 0; i < 3; ++i) app.Post([&, i] { log += std::to_string(i); });
  });
  other.join();
  EXPECT_EQ(log, "");
  app.Step(0.1);
  EXPECT_EQ(log, "012");
}

}  // namespace
}  // namespace engine
