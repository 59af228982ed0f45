// Every machine that is built, with its content, as a player comes to it.
//   SPINS=10000 ./test AllMachines    plays longer, and another game each time
#include <cstdlib>

#include "engine/content/content.h"
#include "engine/text/format.h"
#include "engine/text/text.h"
#include "lobby/lobby_app.h"
#include "practice/content_server.h"
#include "practice/slot_dealer.h"
#include "slots/framework/machine/slot_machine.h"
#include "slots/host/downloads/slot_bundle_manager.h"
#include "slots/host/slot_game_process.h"
#include "slots/host/slot_game_scene_s2.h"

namespace client {
namespace {

std::set<int> MachinesOfContent() {
  std::set<int> ids;
  for (std::string_view bundle : engine::Content::Current().Bundles())
    if (bundle.starts_with("slot_"))
      if (auto id = text::Parse<int>(bundle.substr(5))) ids.insert(*id);
  return ids;
}

void Play(int id, int spins, unsigned seed) {
  LobbyApp app;
  practice::SlotDealer::Current().random.seed(seed);
  practice::ContentServer::Current().BringBundles();
  SlotBundleManager& bundles = Managers::SlotBundle();
  RoutineHandle configs = Forget(bundles.UpdateSlotBundleConfig());
  app.Until([&] { return !configs; });
  auto unit = std::make_shared<SlotGameDownInfoUnit>();
  using enum SLOT_ASSET_TYPE;
  for (SLOT_ASSET_TYPE type : {ASSET_TYPE_GAME, ASSET_TYPE_LOAD, ASSET_TYPE_HELP})
    unit->SetSlotDownLoadItem(id, type, SlotBundleManager::GetAssetBundleName(id, type));
  bundles.Downloader().AddDownLoadList(id, unit);
  ASSERT_TRUE(app.Until([&] { return unit->IsDownLoadComplete; }));
  app.GoTo(GAME_CODE_SLOT);

  SlotGameProcess& process = SlotGameProcess::Instance();
  process.SetSlotGameStart(id, 0, Kavrin::Lobby::SLOT_DISPLAY_AREA::ALL, 1, "Lobby_Slot");
  auto machine = [&] { return process.S2Scene->S2SlotPlayer.slotMachine; };
  auto isIdle = [&] { return machine()->CurrentState == slots::SlotMachineState::IDLE; };
  ASSERT_TRUE(app.Until([&] { return process.S2Scene && machine() && isIdle(); }, 60));
  EXPECT_EQ(machine()->GetClass().name, Format("SlotMachine{0}", id));

  practice::Player& player = *app.op.lobby.Sessions().begin()->second->player;
  practice::SlotDealer::Current().Queue("spin", R"({"syms":[2,3,9,4,5, 3,9,4,5,6, 4,5,6,9,8],
      "free_start":true,"free_total":2,"free_remained":2})");
  for (int i = 0; i < spins; ++i) {
    machine()->StartSpin();
    ASSERT_TRUE(app.Until([&] { return !isIdle(); }));
    // Features play by themselves.
    ASSERT_TRUE(app.Until(
        [&] { return isIdle() && machine()->CurrentReelMode == slots::ReelMode::Regular; }, 600))
        << machine()->CurrentState;
    app.Step(2);
    ASSERT_EQ(process.TotalBit(), player.account.coin * 1000 + player.account.coinFloat) << i;
  }
}

TEST(AllMachinesTest, OpenPlayAndKeepTheBalance) {
  std::set<int> machines;
  {
    TestApp app;
    machines = MachinesOfContent();
  }
  EXPECT_GE(machines.size(), 5);
  const char* spins = std::getenv("SPINS");
  unsigned seed = spins ? std::random_device()() : 20;
  for (int id : machines) {
    SCOPED_TRACE(Format("machine {0}, seed {1}", id, seed));
    Play(id, spins ? std::atoi(spins) : 5, seed);
  }
}

}  // namespace
}  // namespace client
