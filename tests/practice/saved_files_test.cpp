#include "engine/io/files.h"
#include "practice/content_server.h"
#include "practice/ledger.h"
#include "practice/legacy/legacy_dealer.h"
#include "practice/platform/phone.h"
#include "practice/platform_service.h"
#include "practice/profile/profiles.h"
#include "practice/shop/shop.h"
#include "test_app.h"

namespace client::practice {
namespace {

TEST(PracticeFiles, ThoseThatAreDamagedBeginAnew) {
  const std::string folder = testing::TempDir() + "damaged";
  const std::set<std::string> names{"ledger",    "open_rounds", "orders", "platform",
                                    "purchases", "profiles",    "store"};
  for (const std::string& name : names)
    files::Write(folder + "/practice/" + name + ".json", R"([{"pid":)");
  std::set<std::string> reported;
  {
    TestApp app({.dataFolder = folder});
    app->OnProblem.Add([&](LogLevel, const std::string& line) {
      for (const std::string& name : names)
        if (line.find("/" + name + ".json is damaged") != line.npos) reported.insert(name);
    });
    ContentServer::Current();
    EXPECT_TRUE(PlatformService::Current().accounts.empty());
    KeepBalancesBetweenRuns();
    Phone::Current();
    Profiles::Current();
    Shop::Current();
    LegacyDealer::Current();
  }
  EXPECT_EQ(reported, names);
  files::Delete(folder);
}

}  // namespace
}  // namespace client::practice
