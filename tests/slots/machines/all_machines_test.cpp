// What holds for the numbered machines as a whole, and for the case that each of them runs.
#include <gtest/gtest-spi.h>

#include "engine/text/text.h"
#include "slots/framework/ui/popups/feature_popups.h"
#include "slots/framework/ui/popups/popup_system.h"
#include "slots/host/slot_game_process.h"
#include "slots/machines/support/machine_case.h"

namespace slots {
namespace {

// Compares three independent sources: the registered classes, the dealer's descriptions and the
// test suites linked into this program. A machine missing from one of them makes the sets differ.
TEST(AllMachines, HaveAClassADescriptionAndATestCase) {
  TestApp app;
  std::set<int> classes, described, tested;
  // Names without a number after the prefix add nothing, so the base class SlotMachine isn't taken
  // for a machine.
  auto note = [](std::set<int>& ids, std::string_view name, std::string_view prefix) {
    if (!name.starts_with(prefix)) return;
    if (auto id = text::Parse<int>(name.substr(prefix.size()))) ids.insert(*id);
  };
  for (const Class* type : Class::All()) note(classes, type->name, "SlotMachine");
  for (const auto& [id, description] : client::practice::SlotDealer::Current().Machines())
    described.insert(id);
  const testing::UnitTest& tests = *testing::UnitTest::GetInstance();
  // The totals include tests that a filter leaves out, so the check also holds when it runs alone.
  for (int i = 0; i < tests.total_test_suite_count(); ++i) {
    const testing::TestSuite& suite = *tests.GetTestSuite(i);
    // A suite counts only if it has a test called Resumed, which tells a full machine case from
    // other suites of the same name.
    for (int j = 0; j < suite.total_test_count(); ++j)
      if (suite.GetTestInfo(j)->name() == std::string_view("Resumed"))
        note(tested, suite.name(), "Machine");
  }
  // Three empty sets would be equal too, so an empty registry has to fail here.
  EXPECT_FALSE(classes.empty());
  EXPECT_EQ(classes, described) << "content/slots/<id>/practice.json5";
  EXPECT_EQ(classes, tested) << "MACHINE_CASE(<id>)";
}

// The box shows above the machine's popups, and its button leads to the lobby.
TEST(AllMachines, AStateThatFailsEndsInTheErrorBox) {
  MachinePlayer player({.id = 1067});
  ASSERT_TRUE(player.Enter());
  Ref<SlotMachine> machine = player.Machine();
  player.Begin("free");
  ASSERT_TRUE(player.app.Until([] { return PopupSystem::Instance().Count() > 0; }));
  // A second popup goes on top of the one already open, so the error box has two to rise above.
  PopupSystem::Instance().Open<FreeSpinPopup>(machine->commonAssets, "CommonExtraSpinPopup");
  // The name isn't registered, so the failure arises inside the running machine and not in this
  // test.
  machine->NextState("StateThatDoesNotExist");
  ASSERT_TRUE(player.app.Until([&] { return player.app.TookError("StateThatDoesNotExist"); }));

  EXPECT_NE(player.app.Shown().find("(M1)"), std::string::npos);
  player.app.Press(player.app.Message()->btnConfirm);
  EXPECT_TRUE(player.app.Until([] { return !client::SlotGameProcess::Instance().IsLoaded; }));
}

TEST(AllMachines, AnAnswerThatTheMachineCannotTakeEndsInTheErrorBox) {
  MachinePlayer player({.id = 1067});
  ASSERT_TRUE(player.Enter());
  // The queued answer is valid JSON but holds no result. It is queued before the round begins, so
  // that this spin takes it.
  client::practice::SlotDealer::Current().Queue("spin", R"({"multi_result":[]})");
  player.Begin({});
  ASSERT_TRUE(player.app.Until([&] { return player.app.TookError("the answer to spin"); }));
  EXPECT_NE(player.app.Shown().find("(M1)"), std::string::npos);
}

TEST(MachineCase, ReportsAWrongBalanceAndAHang) {
  MachinePlayer player({.id = 1067});
  ASSERT_TRUE(player.Enter());
  // One coin that the dealer knows nothing of puts the two balances apart.
  player.Machine()->EarnCoins(1);
  // The macro passes only if the statement yields exactly one nonfatal failure containing this
  // text. A case that overlooked the difference would fail the test.
  EXPECT_NONFATAL_FAILURE((void)player.Play("lose"), "the operator's balance");
  player.Begin("lose");
  // A paused machine never reaches the end of its round, so Finish has to give up and say where.
  player.Machine()->Pause();
  EXPECT_NONFATAL_FAILURE((void)player.Finish(), "it hangs in");
}

TEST(MachineCase, ReportsAStateThatNoRoundEnters) {
  // The extra state is added before a spin, and since nothing leads to it, the case has to name it
  // as never entered.
  MachineOptions options{.id = 1067, .beforeSpin = [](MachinePlayer& player) {
                           player.Machine()->AddState("SecretState", &SlotMachine::IdleState);
                         }};
  EXPECT_NONFATAL_FAILURE(PlayRoundsByHand(options), "SecretState");
}

}  // namespace
}  // namespace slots
