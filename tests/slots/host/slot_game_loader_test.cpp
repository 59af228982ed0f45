/*
 * Loads a machine with a mistake in one content file and checks that the load ends with false, the
 * bundle error and a logged complaint about that file.
 */
#include "slots/host/slot_game_loader.h"

#include "engine/content/assets.h"
#include "engine/io/files.h"
#include "slots/framework/foundation/assets/asset_bundle_system.h"
#include "slots/host/downloads/slot_bundle_manager.h"
#include "test_app.h"

namespace client {
namespace {

Routine LoadMachine(SlotGameLoader& loader, std::optional<bool>& result) {
  result = co_await loader.Load({});
}

TEST(SlotGameLoader, AMistakeInTheContentFailsTheLoadInsteadOfHanging) {
  std::string folder = testing::TempDir() + "/slot_broken_content";
  files::Write(folder + "/common.jsonc", R"({"bundle": "slot_common", "templates": {"A": {}}})");
  // The templates are an object in the other file. A number is still valid JSON, so parsing alone
  // doesn't reveal the mistake.
  files::Write(folder + "/machine.jsonc", R"({"bundle": "slot_1012", "templates": 5})");
  TestApp app{{.contentFolder = folder}};
  // Both bundles are in place, so that a missing file can't be what fails the load.
  for (const char* name : {"slot_common", "slot_1012"})
    files::Write(SlotBundleManager::GetSlotAssetBundleLocalPath(name), AssetBundle::MakeFile(name));
  slots::AssetBundleSystem::Instance().Initialize();

  SlotGameLoader loader;
  std::string failure;
  loader.InitSlotGameLoader(1012, [&](const std::string& error) { failure = error; });
  std::optional<bool> result;
  RoutineHandle running = Forget(LoadMachine(loader, result));
  EXPECT_TRUE(app.Until([&] { return !running; }));
  // Should the wait above run out, the routine must not live on, since it refers to loader and
  // result on this stack.
  running.Stop();
  EXPECT_EQ(result, false);
  EXPECT_EQ(failure, SlotGameLoader::ERROR_ASSETBUNDLE);
  EXPECT_TRUE(app.TookError("machine.jsonc"));
}

}  // namespace
}  // namespace client
