// Mistakes that a real engine would shrug off are errors here, and errors fail tests and scripts.
#include "engine/animation/animator.h"
#include "engine/io/files.h"
#include "terminal/terminal.h"
#include "test_app.h"

namespace client {
namespace {

TEST(Strictness, OnlyADescribedControllerKnowsWhatItLacks) {
  TestApp app;
  auto animator = SceneObject::Create("Door")->AddComponent<Animator>();
  // Without a controller there is nothing to check a name against, so both calls pass without an
  // error.
  animator->SetTrigger("Anything");
  animator->Play("Anywhere");
  auto graph = MakeAsset<AnimatorController>("Doors");
  // Open is known from the transition and Knock from the parameters, so either may be set as a
  // trigger.
  graph->Read("Closed | Open -> Opened\nOpened\nparameters Knock");
  animator->SetController(graph);
  animator->SetTrigger("Open");
  animator->SetTrigger("Knock");
  animator->Play("Opened", 0);
  EXPECT_TRUE(app.Errors().empty());
  animator->SetTrigger("Opne");
  EXPECT_TRUE(app.TookError("Door: the controller Doors has no trigger Opne"));
  animator->Play("Ajar");
  EXPECT_TRUE(app.TookError("has no state Ajar"));
}

COMMAND(testerror, "TEXT", "logs an error") {
  LogError(arguments);
  return "";
}

TEST(Strictness, AScriptFailsOnAnErrorThatItDoesNotExpect) {
  // An error has to be expected before time passes: with wait 1 in between, the script fails.
  // Expecting one that wasn't logged fails too.
  const std::pair<std::string_view, bool> cases[] = {
      {"testerror out of paper\nlogged paper\nwait 1", true},
      {"testerror out of paper\nwait 1\nlogged paper", false},
      {"testerror out of paper", false},
      {"logged paper", false}};
  for (const auto& [lines, passes] : cases) {
    // Declared before app and so destroyed after it, but filled only once the script is written.
    std::optional<TerminalSession> session;  // outlives the run
    TestApp app;
    std::string script = files::DataFolder() + "/script.txt";
    files::Write(script, lines);
    session.emplace(TerminalOptions{script});
    EXPECT_EQ(RunTerminal(*session) == 0 && session->errors.empty(), passes) << lines;
    // Takes the error from app, as it would fail this test too. The last case logs none, so the
    // result isn't checked.
    app.TookError("out of paper");
  }
}

}  // namespace
}  // namespace client
