#pragma once
// Steps that the tests of both generations of slot machines take around a machine.
#include "app/popups/loading.h"
#include "practice/content_server.h"
#include "slots/host/downloads/slot_bundle_manager.h"
#include "slots/host/slot_game_process.h"
#include "terminal/screen_text.h"
#include "test_app.h"

namespace client {

// Downloads the machine's three bundles. Returns false if that fails.
[[nodiscard]] inline bool DownloadMachine(TestApp& app, int id) {
  practice::ContentServer::Current().BringBundles();
  SlotBundleManager& bundles = Managers::SlotBundle();
  RoutineHandle configs = Forget(bundles.UpdateSlotBundleConfig());
  app.Until([&] { return !configs; });
  auto unit = std::make_shared<SlotGameDownInfoUnit>();
  using enum SLOT_ASSET_TYPE;
  for (SLOT_ASSET_TYPE type : {ASSET_TYPE_GAME, ASSET_TYPE_LOAD, ASSET_TYPE_HELP})
    unit->SetSlotDownLoadItem(id, type, SlotBundleManager::GetAssetBundleName(id, type));
  bundles.Downloader().AddDownLoadList(id, unit);
  return app.Until([&] { return unit->IsDownLoadComplete; });
}

// Leaves the open machine in any state. Returns false if it stays loaded.
[[nodiscard]] inline bool LeaveMachine(TestApp& app) {
  SlotGameProcess& process = SlotGameProcess::Instance();
  app.Until([] { return !Managers::Indicator().IsShow(); });
  process.Request_SlotLeaveRoom();
  if (!app.Until([&] { return !process.IsLoaded && !Managers::Indicator().IsShow(); }))
    return false;
  app.Run(1);
  return true;
}

// A long soak plays past midnight, when a notice covers the machine until it is confirmed.
inline void ConfirmNewDay() {
  const ScreenText screen = ScreenText::Read();
  if (screen.Shows("A new day"))
    if (const ScreenItem* ok = screen.Find("OK")) ok->Press();
}

}  // namespace client
