/*
 * Runs the sample scene with a real machine against the practice endpoint and works the developer
 * pages through presses, typed text and keys. Start opens the scene and waits until the machine is
 * idle; Do feeds commands with a few frames after each; Spin waits until the machine is idle
 * again. Results are read from the machine, from the cheat state shared with the pages, and from
 * the endpoint's last request. Some tests alter the endpoint's answers to force a case.
 */
#include "devtools/cheat_info.h"
#include "devtools/harness/sample_my_info.h"
#include "devtools/harness/sample_network_manager.h"
#include "devtools/harness/sample_scene.h"
#include "devtools/slot_pages/reel_debugging.h"
#include "devtools/symbols/symbols_contents.h"
#include "engine/io/files.h"
#include "practice/slots/slot_dealer.h"
#include "practice/slots/slot_endpoint.h"
#include "slots/framework/framework.h"
#include "slots/machines/1012/slot_machine_1012.h"
#include "test_app.h"

namespace slots::sample {
namespace {

using devtools::SymbolsContents;

struct HarnessTest : testing::Test {
  // May be called again within a test to open the scene anew; machine and page are then looked up
  // afresh. A failed ASSERT leaves only this function, not the test that called it.
  void Start() {
    SampleScene::Open("1012");
    app.Step(2);
    // The lambda stores the machine before asking for its state, so IsIdle is never reached with
    // an empty reference.
    ASSERT_TRUE(app.Until([&] { return (machine = devtools::FindSlotMachine()) && IsIdle(); }));
    app.Run(1);
    page = World::Current().FindComponent<SymbolsContents>();
  }
  bool IsIdle() const { return machine->CurrentState == SlotMachineState::IDLE; }
  void Do(std::initializer_list<const char*> lines) {
    for (const char* line : lines) {
      app.Do(line);
      app.Step(3);
    }
  }
  void Spin() {
    app.Press("Spin");
    // These frames let the machine leave its idle state; otherwise the wait below could end before
    // the spin began.
    app.Step(5);
    ASSERT_TRUE(app.Until([&] { return IsIdle(); }, 120)) << app.ScreenInWords();
    app.Run(1);
  }

  TestApp app;
  client::practice::SlotEndpoint& endpoint = client::practice::SlotEndpoint::Current();
  client::CheatInfo& cheat = client::CheatInfo::Current();
  Ref<SlotMachine> machine;
  Ref<SymbolsContents> page;
};

TEST_F(HarnessTest, AForcedGridServesOneSpinAndItsWinIsCounted) {
  Start();
  // Cells are counted row by row with five to a row: r3c5 is index 2 * 5 + 4 = 14, which supplies
  // the fifteenth symbol after the 14 typed.
  Do({"press Symbols", "type Ids 8,8,8,2,3,4,5,6,7,1,2,3,4,5", "press Symbol 7", "press r3c5",
      "key a"});
  const std::vector<int> forced{8, 8, 8, 2, 3, 4, 5, 6, 7, 1, 2, 3, 4, 5, 7};
  ASSERT_EQ(cheat.symbols, forced);
  Spin();
  EXPECT_EQ(LudraExtensions::ToEachString(page->currentViewInfo.contentView->GetCurrentSyms()[0]),
            LudraExtensions::ToEachString(forced));
  int64_t win = machine->Info->SpinResult.WinCoinsTotal;
  EXPECT_GT(win, 0);
  Do({"press Strips", "press Strips"});  // brings the side area back
  EXPECT_TRUE(app.Shows(Format("{0:N0} : WIN", win)));

  Do({"key shift 1"});
  Spin();
  // The forced grid went with the spin before and is not sent again. The cheat key serves one spin
  // too and is back at -1 afterwards.
  EXPECT_FALSE(endpoint.lastRequest.Has("syms"));
  EXPECT_EQ(endpoint.lastRequest["cheat"].Int(), 1);
  EXPECT_EQ(machine->Info->SpinResult.WinCoinsTotal, 0);
  EXPECT_EQ(cheat.cheatkey, -1);
  int64_t balance = client::practice::BitsOf(endpoint.players.at(0));
  EXPECT_TRUE(app.Shows(Format("My Coin : {0:N0}", balance)));

  Do({"press Symbols", "press Clear", "press History -1", "press Apply"});
  EXPECT_EQ(cheat.symbols, forced);
  // The list holds an x, so Apply leaves the former grid in force and the page open.
  Do({"press Symbols", "type Ids 1,x", "press Symbol 7", "press Apply"});
  EXPECT_EQ(cheat.symbols, forced);
  EXPECT_TRUE(page->IsOn);
}

TEST_F(HarnessTest, PresetsOutlastTheSceneAndADamagedFile) {
  // Written before the scene opens, so that the page meets an unreadable file; saving must work
  // all the same.
  files::Write(files::DataFolder() + "/syms_1012.sav", "damaged");
  Start();
  Do({"press Symbols", "key left", "press Symbol 9", "press r1c2", "key s"});
  // Opens the scene anew, so the 9 at index 1 (r1c2) can only come from what was saved.
  Start();
  Do({"key 0"});
  ASSERT_EQ(cheat.symbols.size(), 15u);
  EXPECT_EQ(cheat.symbols[1], 9);

  machine->Info->ID = "/../../x";
  // The seven dots and slashes each become an underscore, so the name cannot lead out of the data
  // folder.
  EXPECT_EQ(page->GetFileName(), "syms________x.sav");
}

TEST_F(HarnessTest, ReelAidsOutliveTheirComponent) {
  Start();
  // The second press on Actions closes the page, and the aids must still act on the spin that
  // follows.
  Do({"press Actions", "press Reels", "press Name objects", "press Slow landing", "press Actions",
      "press Spin"});
  ASSERT_TRUE(app.Until([] { return Clock::Scale() == 0.01f; }));
  EXPECT_EQ(machine->reelGroup->GetReel(0)->object->name, "Reel0_Slowdown");
}

TEST_F(HarnessTest, TimeSlowsDownOnlyWhenTheStripsHaveChanged) {
  Start();
  auto debugger = machine->object->AddComponent<devtools::ReelGroupDebugger>();
  debugger->reelGroup = machine->reelGroup;
  debugger->puaseOnReelChange = true;
  // Called by hand, since the machine was already up when the debugger was added.
  debugger->OnSlotMachineAwake();
  Do({"deal lose"});
  Spin();
  EXPECT_EQ(Clock::Scale(), 1);

  endpoint.Disturb("/api", [&](auto& answer) {
    Json body = Json::Parse(answer.body), data = body["data"];
    // Swaps the strips in the answer for others of the machine, so the next spin brings a change.
    answer.body = body.Set("data", data.Set("reels", ToJson(machine->Info->GetReelsAt(0)))).Write();
  });
  Do({"press Spin"});
  EXPECT_TRUE(app.Until([] { return Clock::Scale() == 0.01f; }));
}

TEST_F(HarnessTest, TheEndpointClearsAMachine) {
  Start();
  // Empty until the answer arrives, which tells no answer yet from a refusal.
  std::optional<bool> accepted;
  SampleNetworkManager::Instance().GameClear("1012", [&](auto& a) { accepted = IsAccepted(a); });
  ASSERT_TRUE(app.Until([&] { return accepted.has_value(); }));
  EXPECT_TRUE(*accepted);
  EXPECT_FALSE(endpoint.lastRequest.Has("coin"));
}

TEST_F(HarnessTest, AFailedLoadLeavesTheLoadingScreenUp) {
  auto fails = [&](std::string slotID, std::string_view error) {
    SampleScene::Open(slotID);
    EXPECT_TRUE(app.Until([&] { return app.TookError(error); })) << error;
    EXPECT_TRUE(app.Shows("Loading the machine"));
  };
  fails("../1012", "Not a slot id");
  fails("7", "the machine has no description");
  endpoint.Disturb("/1012", [](auto& answer) { answer.status = 404; });
  fails("1012", "Failed to load asset bundles");
  // Registrations succeed, and logins never do.
  endpoint.Disturb("/api", [&](auto& answer) {
    if (endpoint.lastRequest["req"].Text() == "slot_login")
      answer.body = R"({"ret":2,"error":"barred"})";
  });
  fails("1012", "barred");
}

TEST(SampleSlotGameLoader, StartsWithTheFirstBetThatReachesA500thOfTheBalance) {
  // 50,000 / 500 is exactly 100 and keeps the bet of 100; one coin more needs 500. For 9,000,000
  // no bet reaches 18,000, so the highest is taken.
  for (auto [balance, bet] :
       {std::pair(10'000, 100), {50'000, 100}, {50'001, 500}, {1'000'000, 5000}, {9'000'000, 5000}})
    EXPECT_EQ(SampleSlotGameLoader::StartingBet({100, 500, 1000, 5000}, balance), bet);
}

}  // namespace
}  // namespace slots::sample
