/*
 * Asks the practice content server over HTTP for bundle lists, bundles, the lobby's address and
 * configuration files. The tests write a folder of content, point a TestApp at it and call
 * ContentServer::Current() before the first request, since Get takes the server's address from the
 * current settings.
 */
#include "practice/content_server.h"

#include "app/base/settings.h"
#include "engine/content/assets.h"
#include "engine/io/files.h"
#include "engine/text/json.h"
#include "test_app.h"

namespace client {
namespace {

// Runs the app until the call is done, or fails the test after a wait of 5. The status is returned
// unchecked, so that tests can also expect a 400 or 404.
HttpAnswer Get(TestApp& app, std::string path, std::string method = "GET", std::string body = {}) {
  HttpCall call =
      Http::Send({.method = method, .url = Settings::Current().contentServer + path, .body = body});
  EXPECT_TRUE(app.Until([&] { return call.IsDone(); }, 5));
  return call.Answer();
}

TEST(ContentServer, ServesSlotMachinesAndTheWayToTheLobby) {
  std::string folder = testing::TempDir() + "/slot_content";
  for (const char* name : {"slot_common", "slot_1023", "slot_1023_ext", "7"})
    files::Write(folder + "/" + name + ".jsonc",
                 std::string(R"({"bundle": ")") + name + R"(", "templates": {"SlotMachine": {}}})");
  TestApp app({.contentFolder = folder});
  practice::ContentServer::Current();
  auto names = [&](const char* path) {
    // Keeps the order of the list and ends each name with a space, so the expected strings check
    // the order too.
    std::string all;
    for (auto& info : ReadRecord<BundleConfig>(Get(app, path).body).AssetBundles)
      all += info.name + " ";
    return all;
  };
  EXPECT_EQ(names("/slot/real/1/Android/s2/BundleConfig_S2.json"),
            "slot_1023.ludra3d slot_common.ludra3d ");
  EXPECT_EQ(names("/slot/real/1/Android/pelora/BundleConfig_HD.json"), "7.ludra3d ");
  EXPECT_EQ(names("/slot/real/1/Android/info/BundleConfig_Info.json"), "slot_1023_ext.ludra3d ");
  EXPECT_EQ(names("/assetbundle/Android/real/1/BundleConfig.json"), "zuzadudorur/common ");
  EXPECT_EQ(AssetBundle::Open(Get(app, "/slot/real/1/Android/s2/slot_1023.ludra3d").body)->name,
            "slot_1023");
  std::string lobby = Get(app, "/lobby", "PUT", R"({"user": {"id": "me"}})").body;
  EXPECT_EQ(Json::Parse(lobby)["result"]["serverIP"].Text(), "127.0.0.1");
  EXPECT_EQ(Get(app, "/lobby").status, 400);
  EXPECT_EQ(Get(app, "/other").status, 404);
  files::Delete(folder);
}

TEST(ContentServer, AFolderTakesThePlaceOfItsOwnFiles) {
  std::string folder = testing::TempDir() + "/operator";
  files::Write(folder + "/config/zone.json", "[]");
  {
    TestApp app({.contentSource = folder});
    practice::ContentServer::Current();
    EXPECT_EQ(Get(app, "/config/zone.json").body, "[]");
    // The folder has no such file, so the answer comes from the server's usual content.
    EXPECT_NE(Get(app, "/config/global_config.json").body, "");
    // With %2f read as a slash this path would climb out of the folder; it has to end as not
    // found.
    EXPECT_EQ(Get(app, "/config/..%2f..%2fetc/passwd").status, 404);
  }
  files::Delete(folder);
}

}  // namespace
}  // namespace client
