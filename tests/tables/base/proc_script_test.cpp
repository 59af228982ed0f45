/*
 * Runs ProcScript, the queue that plays a table's steps one after another, with a small component
 * whose steps write marks into a string. An ordinary step keeps its place until DoneProc is
 * called, so the string shows the order of the steps and whether they overlap. The last test fills
 * the same queue from network messages, which the component registers whenever it is enabled.
 */
#include "engine/text/format.h"
#include "net/net_app.h"
#include "protocol/Kavrin/EndGame_Ntf.h"
#include "protocol/Kavrin/ImageChat_Ntf.h"
#include "protocol/Kavrin/StartBtnEnable_Ntf.h"
#include "tables/base/table_messages.h"

namespace client {
namespace {

class StepHost : public Component {
  COMPONENT(StepHost, Component)
 public:
  Ref<ProcScript> queue;
  std::string seen;

  Routine Quick(int n) {
    seen += Format("q{0} ", n);
    queue->DoneProc();
    co_return;
  }
  Routine Slow(int n) {
    seen += Format("s{0} ", n);
    co_await Seconds(1);
    seen += "end ";
    queue->DoneProc();
  }
  // With holds set it calls HoldProc and may then return without DoneProc; otherwise its return is
  // an error.
  Routine Forgetful(bool holds) {
    co_await Seconds(0.1);
    if (holds) queue->HoldProc();
  }
  Routine ClearsAll() {
    queue->DeleteAllProc();
    co_await NextFrame();
    seen += "survived ";
  }

  void Chat(Msg<Kavrin::ImageChat_Ntf>) { seen += "chat "; }
  // Decides whether Proc_Start is queued at all: seat -1 is turned away, seat 2 becomes a step.
  bool Start(Msg<Kavrin::StartBtnEnable_Ntf> m) { return m->seatNum >= 0; }
  Routine Proc_Start(Msg<Kavrin::StartBtnEnable_Ntf> m) { return Slow(m->seatNum); }
  Routine Proc_End(Msg<Kavrin::EndGame_Ntf>) { return Quick(0); }

 protected:
  void OnCreated() override { queue = ProcScript::AddTo(*this); }
  void OnEnabled() override {
    TableMessages on(this, queue);
    on(&StepHost::Chat);
    on(&StepHost::Start, STEP(Proc_Start));
    on(STEP(Proc_End));
  }
};
// Listed by name so that AddProc("Slow", 1) can find them; the other steps are passed as pointers.
FIELDS(StepHost)
METHODS(StepHost, Quick, Slow)

struct StepQueue : testing::Test {
  NetApp app;
  StepHost& host = *SceneObject::Create("Host")->AddComponent<StepHost>();
  ProcScript& queue = *host.queue;
};

TEST_F(StepQueue, RunsStepsInOrderAndOneAtTheFrontOnce) {
  queue.AddProc("Slow", 1);
  queue.AddProc("Quick", 2);
  // The routine is created here but doesn't begin until its turn, so "s3" comes last.
  queue.AddProc("Last", host.Slow(3));
  queue.AddProcFront("First", &StepHost::Quick, 4);
  EXPECT_EQ(host.seen, "s1 ");
  // A part of the name is enough to find "Quick".
  EXPECT_TRUE(queue.IsProcPending("uic"));
  EXPECT_FALSE(queue.IsProcPending("Slow"));  // it runs already

  app.Run(1.5);
  EXPECT_EQ(host.seen, "s1 end q4 q2 s3 ");
  EXPECT_FALSE(queue.EmptyProc());
  app.Run(1);
  EXPECT_TRUE(queue.EmptyProc());
}

TEST_F(StepQueue, DeletingTheRunningStepStopsItAndStartsTheNext) {
  queue.AddProc("Slow", 1);
  queue.onStoppedTrigger = [&] { host.seen += "stopped "; };
  queue.AddProc("Slow", 2);
  for (int n : {3, 4, 5}) queue.AddProc("Quick", n);
  // The condition removes only the step with parameter 3; 4 and 5 stay.
  queue.DeleteProc("Quick", [](auto& step) { return step.param.template As<int>() == 3; });
  queue.AddProc("Tagged", &StepHost::Quick, 6);
  queue.GetProcData("Tagged")->tag = "bets";
  queue.DeleteProcWithTag("bets");
  // Removes both the running step 1 and the waiting step 2, so neither "end" nor "s2" appears.
  queue.DeleteProc("Slow");
  app.Run(3);
  EXPECT_EQ(host.seen, "s1 stopped q4 q5 ");
}

TEST_F(StepQueue, AStepCanDeleteItselfBeforeItsFirstWait) {
  queue.AddProc("ClearsAll", &StepHost::ClearsAll);
  app.Step(3);
  EXPECT_EQ(host.seen, "");
  EXPECT_TRUE(queue.EmptyProc());
}

TEST_F(StepQueue, OnlyHoldStepsMayEndWithoutDoneProc) {
  queue.AddHoldProc("Rest");
  queue.AddProc("Holds", &StepHost::Forgetful, true);
  queue.AddProc("Forgets", &StepHost::Forgetful, false);
  app.Run(5);
  EXPECT_EQ(queue.CurrentProcName(), "Rest");
  queue.DeleteProc("Rest");
  app.Run(1);
  EXPECT_TRUE(app.Errors().empty());
  queue.DoneProc();
  app.Run(1);
  EXPECT_TRUE(app.TookError("Forgets returned without DoneProc"));

  queue.DoneProc();
  queue.AddProc("Slow", 1);
  host.StopAllRoutines();  // as a table does that is left: no mistake
  app.Run(2);
}

TEST_F(StepQueue, MessagesReachAnEnabledTableOnce) {
  ASSERT_TRUE(app.ConnectGame());
  auto play = [&] {
    host.seen.clear();
    Kavrin::StartBtnEnable_Ntf start;
    for (int seat : {-1, 2}) {
      start.seatNum = seat;
      app.op.game.Push(start);
    }
    app.op.game.Push(Kavrin::EndGame_Ntf());
    app.op.game.Push(Kavrin::ImageChat_Ntf());
    app.Run(2);
    return host.seen;
  };
  app.Step(2);
  // The chat has no step and is handled at once, while the end of the game waits for the slow
  // start.
  EXPECT_EQ(play(), "s2 chat end q0 ");
  host.SetEnabled(false);
  EXPECT_EQ(play(), "");
  host.SetEnabled(true);
  EXPECT_EQ(play(), "s2 chat end q0 ");
}

}  // namespace
}  // namespace client
