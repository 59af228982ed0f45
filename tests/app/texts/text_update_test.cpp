/*
 * Runs the localization updater against a practice web server and checks what the player would
 * read afterwards. The fixture points the app's configuration at the server and gives it a small
 * table of texts. The tests then change what the server offers, run an update to its end and look
 * at the number of downloads, the copy on disk or the translated text.
 */
#include "app/data/config.h"
#include "app/hub/data.h"
#include "app/hub/managers.h"
#include "app/texts/localization_update.h"
#include "engine/io/files.h"
#include "engine/platform/device.h"
#include "engine/text/json.h"
#include "practice/content_server.h"
#include "test_app.h"

namespace client {
namespace {

class TextUpdateTest : public testing::Test {
 protected:
  TestApp app;
  practice::ContentServer& server = practice::ContentServer::Current();
  std::string copy = files::DataFolder() + "/Data/Localization.csv";

  TextUpdateTest() {
    Managers::Data().Config().ConfigData = server.config;
    server.texts = "Key,Korean\r\nHELLO,\"안녕\r\n하세요\"\r\n";
  }
  // Updates the texts as a login does. Returns the number of downloads.
  auto Update() {
    // Without this the count would include downloads of earlier updates in the same test.
    server.requested.clear();
    RoutineHandle running = Forget(Managers::LocalizationUpdater().InitAsync());
    EXPECT_TRUE(app.Until([&] { return !running.IsRunning(); }, 10));
    return std::ranges::count(server.requested, "/localization/real/1/Localization.csv");
  }
  static std::string Hello() { return Localization::Current().Translate("HELLO"); }
};

TEST_F(TextUpdateTest, TextsAreDownloadedOnceAndMerged) {
  EXPECT_EQ(Update(), 1);
  EXPECT_EQ(Hello(), "안녕\n하세요");
  EXPECT_EQ(files::Read(copy), server.texts);
  // With the term gone from memory, the greeting can only come back if the second update merges
  // the copy on disk, since nothing is downloaded.
  Localization::Current().FindSource("Texts")->terms.erase("HELLO");
  EXPECT_EQ(Update(), 0) << "the copy is the same";
  EXPECT_EQ(Hello(), "안녕\n하세요");
  server.texts = "Key,Korean\nHELLO,Hi";
  EXPECT_EQ(Update(), 1);
  EXPECT_EQ(Hello(), "Hi");
}

TEST_F(TextUpdateTest, ACorrectedTextCountsWhereverItsKeyStands) {
  const std::string key = "TEXT_USERSLEEPMODE_ANS";
  // The key is absent from this source at first, so the correction has to win without an entry
  // there to replace.
  ASSERT_FALSE(Localization::Current().FindSource("Texts")->terms.contains(key));
  server.texts = "Key,Korean\n" + key + ",고침";
  Update();
  EXPECT_EQ(Localization::Current().Translate(key), "고침");
}

TEST_F(TextUpdateTest, WhatCannotBeHadIsLeftOut) {
  using Config = LocalizationUpdateManager::Config;
  auto config = [&](Config served) {
    server.pages["/localization/real/1/LocalizationConfig.json"] = WriteRecord(served);
  };
  server.Disturb("Config.json", [](auto& answer) { answer.status = 404; }, 1);
  EXPECT_EQ(Update(), 0);
  server.pages["/localization/real/1/LocalizationConfig.json"] = "<html>not now</html>";
  EXPECT_EQ(Update(), 0);
  config({"0.9,1.1", "x"});
  EXPECT_EQ(Update(), 0) << "for other versions";
  config({"0.9," + Device::Current().appVersion, ""});
  EXPECT_EQ(Update(), 0) << "without a checksum";
  config({Device::Current().appVersion, "x"});
  // Three cut answers use up the three requests that one update makes, so no copy is left behind.
  // With two failures further down, the third request succeeds.
  server.Disturb("Localization.csv", [](auto& answer) { answer.cutAt = 5; }, 3);
  EXPECT_EQ(Update(), 3);
  EXPECT_FALSE(files::Exists(copy));
  EXPECT_EQ(Hello(), "");
  server.Disturb("Localization.csv", [](auto& answer) { answer.status = 500; }, 2);
  EXPECT_EQ(Update(), 3);
  EXPECT_NE(Hello(), "");
}

}  // namespace
}  // namespace client
