/*
 * Plays whole logins against a practice content server and checks which events are reported, in
 * what order, and which bundles are asked for. The fixture writes a small content folder, starts
 * the app on it and hooks one word onto each event; LogIn then runs the start sequence to its end
 * and returns words and bundle names as one string. Between logins the tests change the server's
 * configuration, spoil its answers or damage saved files. What one login saves or keeps in memory
 * is what the next one in the same test starts from, so the order of the LogIn calls matters.
 */
#include "app/assets/assets.h"
#include "app/assets/bundle_initializer.h"
#include "app/assets/bundle_loader.h"
#include "app/hub/data.h"
#include "app/hub/managers.h"
#include "engine/content/localization.h"
#include "engine/io/files.h"
#include "engine/platform/device.h"
#include "engine/text/json.h"
#include "practice/content_server.h"
#include "test_app.h"

namespace client {
namespace {

// Three bundles to preload, and one for later.
struct SmallContent {
  std::string folder = testing::TempDir() + "/bundles_test";
  SmallContent() {
    // The text is pasted together, so assets has to be JSON members without the outer braces: for
    // "data" the file reads {"bundle": "all/data","assets": {"TextAsset": ["Rules"]}}.
    auto bundle = [&](std::string name, std::string assets) {
      files::Write(folder + "/" + name + ".jsonc",
                   R"({"bundle": "all/)" + name + "\"," + assets + "}");
    };
    bundle("data", R"("assets": {"TextAsset": ["Rules"]})");
    // The sprite "lone" is in neither atlas, and each atlas holds the icon of its own language
    // only, so a Korean lookup that ends with "icon_en" must have gone to the other atlas or past
    // the atlases.
    bundle("ui", R"("templates": {"Row": {"children": {"Title": {}}}}, "assets": {
      "Sprite": ["icon_ko", "icon_en", "lone"],
      "SpriteAtlas": {"Icons_ko": {"sprites": ["icon_ko"]}, "Icons_en": {"sprites": ["icon_en"]}}})");
    bundle("sounds", R"("assets": {"AudioClip": {"Click": {"length": 1}}})");
    bundle("later", R"("assets": {"AudioClip": ["Late"]})");
    files::Write(folder + "/binding.jsonc", R"({"bundle": "zuzadudorur/localdata",
      "assets": {"BundleBindTable": ["BundleBindTable"]}})");
    files::Write(folder + "/hub.jsonc",
                 R"({"templates": {"NetworkManager": {}, "Indicator": {}}})");
    files::Write(folder + "/texts.jsonc", R"({"assets": {"LanguageSource": {"Texts": {"languages":
      [["Korean", "ko"], ["English", "en"], ["Chinese", "zh-TW"]]}}}})");
  }
  ~SmallContent() { files::Delete(folder); }
};

class BundlesTest : public testing::Test {
 protected:
  // Has to stand before app: members are built in this order, and app is handed content.folder.
  // They are destroyed in reverse, so the folder is deleted only after the app is gone.
  SmallContent content;
  TestApp app{{.contentFolder = content.folder}};
  practice::ContentServer& server = practice::ContentServer::Current();
  AssetBundleManager& bundles = Managers::AssetBundle();
  std::string told;  // what the log-in scene is told, in order

  BundlesTest() {
    // The bundle stays in the server's list of bundles and only leaves the preload list. That is
    // why a first login passes it by and the next one fetches it.
    std::erase(server.bundles.PreloadBundles, "all/later");
    Managers::Data().Config().ConfigData = server.config;
    // Each word ends with a space, so the words of a login simply join up, as in "check v1 start
    // load ".
    auto tell = [this](Event<>& event, std::string what) {
      event.Add([this, what] { told += what + " "; });
    };
    tell(AssetBundleInitializer::OnInitialize(), "check");
    // This event hands over the configuration, so it can't go through tell. Adding the version
    // shows which configuration was taken: "v1 " turns into "v2 " once the server's version is
    // "2".
    bundles.OnUpdateBundleVersion.Add([this](auto& config) { told += "v" + config.Version + " "; });
    tell(bundles.OnDownloading, "download");
    tell(bundles.OnLoadStart, "start");
    tell(bundles.OnLoading, "load");
    tell(bundles.OnError_RetryCountExceeded, "FAILED");
    tell(bundles.OnError_LackOfCapacity, "FULL");
  }

  // Updates the bundles as a login does. Returns what was reported and which bundles were
  // downloaded.
  std::string LogIn() {
    // Both records grow over the whole test, so they are emptied here to make the result tell of
    // this login alone.
    told.clear();
    server.requested.clear();
    AssetBundleInitializer sequence;
    RoutineHandle running = Forget(sequence.Initialize());
    EXPECT_TRUE(app.Until([&] { return !running.IsRunning(); }, 60));
    // A set, so that a bundle asked for three times is named once and the names come out sorted,
    // whatever order the downloads ran in.
    std::set<std::string> downloaded;
    // "/all/" has five characters, so ".../all/ui" gives "ui". Requests without that part, such as
    // those for the configuration or for zuzadudorur/localdata, don't show up in the result.
    for (const std::string& path : server.requested)
      if (size_t at = path.find("/all/"); at != path.npos) downloaded.insert(path.substr(at + 5));
    std::string all = told + ":";
    for (const std::string& name : downloaded) all += " " + name;
    return all;
  }
  // With an empty name this gives the Data folder itself, which tests delete to begin again as on
  // a first start.
  std::string Saved(std::string_view name) const {
    return files::DataFolder() + "/Data/" + std::string(name);
  }
};

TEST_F(BundlesTest, EachStartDownloadsWhatIsNewChangedOrMissing) {
  EXPECT_EQ(LogIn(), "check v1 download start load : data sounds ui");
  EXPECT_TRUE(bundles.IsInitiliazed);
  EXPECT_EQ(LogIn(), "check v1 download start load : later");
  // With nothing left to fetch, "download" isn't told at all, while "start" and "load" still are.
  EXPECT_EQ(LogIn(), "check v1 start load :");

  files::Delete(Saved("all/ui"));
  server.bundles.Version = "2";
  // An emptied hash makes the entry differ from the one saved at the last login, so sounds is
  // fetched again. ui comes back because its file was deleted. data is left alone, which shows
  // that a new version by itself fetches nothing.
  std::ranges::find(server.bundles.AssetBundles, "all/sounds", &BundleInfo::name)->hash.clear();
  EXPECT_EQ(LogIn(), "check v2 download start load : sounds ui");
  EXPECT_EQ(LogIn(), "check v2 start load :");
  files::Write(Saved("all/ui"), "");  // as a device without power may leave it
  // The zeros keep the file's size, so a check of sizes alone would take it for whole.
  files::Write(Saved("all/data"), std::string(files::Size(Saved("all/data")), '\0'));
  EXPECT_EQ(LogIn(), "check v2 download start load : data ui");

  // Without a readable saved configuration there is nothing to compare the files with, so the
  // bundles to preload are fetched again although their files are intact.
  files::Write(Saved("BundleConfig.json"), "{broken");
  EXPECT_EQ(LogIn(), "check v2 download start load : data sounds ui");

  // One of the operator's that can't be opened shuts nothing, and is downloaded once.
  server.bundles.AssetBundles.push_back({"all/packed"});
  server.bundles.PreloadBundles.push_back("all/packed");
  server.pages["/assetbundle/Android/real/1/all/packed"] = "PK";
  // It states no size, so a firewall's page in its place could stay for good.
  server.Disturb("all/packed", [](auto& answer) { answer.body = "\n<html>"; }, 1);
  // The page is turned down and asked for again within the same login. The second answer is the
  // real one, so "FAILED" isn't told and "PK" is what gets saved.
  EXPECT_EQ(LogIn(), "check v2 download start load : packed");
  EXPECT_EQ(files::Read(Saved("all/packed")), "PK");
  files::Write(Saved("all/packed"), "\n<html>");  // as earlier versions kept it
  EXPECT_EQ(LogIn(), "check v2 download start load : packed");
  EXPECT_EQ(LogIn(), "check v2 start load :");
  EXPECT_TRUE(bundles.IsInitiliazed);
}

// A bundle has three tries in a login. Two spoiled answers leave the third try good, and three use
// them all up. The cases spoil the status, the length and the content; the one that puts 'X' at
// the end keeps the length, so only a look at the content can tell. A single slow answer is still
// accepted.
TEST_F(BundlesTest, AFailedDownloadIsTriedThreeTimes) {
  using Answer = HttpServer::Answer;
  struct {
    practice::ContentServer::Disturbance how;
    int times;
    bool works;
  } cases[] = {
      {[](Answer& a) { a.status = 500; }, 2, true},
      {[](Answer& a) { a.status = 500; }, 3, false},
      {[](Answer& a) { a.cutAt = 5; }, 2, true},
      {[](Answer& a) { a.cutAt = 5; }, 3, false},
      {[](Answer& a) { a.body = "bundle:another one"; }, 2, true},
      {[](Answer& a) { a.body.back() = 'X'; }, 3, false},
      {[](Answer& a) { a.delay = 3; }, 1, true},
  };
  for (size_t i = 0; i < std::size(cases); ++i) {
    SCOPED_TRACE(i);
    // Each case has to begin as a first start. With ui saved by the case before, there would be no
    // download to disturb, and disturbances not yet used up would spill over into the next case.
    files::Delete(Saved(""));
    server.DisturbNothing();
    server.Disturb("all/ui", cases[i].how, cases[i].times);
    // A bundle that can't be had doesn't end the login: "start" and "load" follow "FAILED", and
    // the other bundles are still fetched.
    EXPECT_EQ(LogIn(), cases[i].works ? "check v1 download start load : data sounds ui"
                                      : "check v1 download FAILED start load : data sounds ui");
    EXPECT_EQ(files::Exists(Saved("all/ui")), cases[i].works);
    // A start that missed something is no start to compare with.
    EXPECT_EQ(files::Exists(Saved("BundleConfig.json")), cases[i].works);
  }

  files::Delete(Saved(""));
  // A plain file named "all" stands where a folder is needed, so none of the three bundles can be
  // saved. "FAILED" is still told once, not once for each bundle.
  files::Write(Saved("all"), "in the way");  // nothing can be saved below it
  EXPECT_EQ(LogIn(), "check v1 download FAILED start load : data sounds ui");
}

TEST_F(BundlesTest, AFailureDuringAPauseDoesNotCount) {
  // Three failures would use up the tries and tell "FAILED". They fall into a pause here, so they
  // aren't counted and ui is asked for until it comes.
  server.Disturb("all/ui", [](auto& answer) { answer.status = 500; }, 3);
  // Posted and not called directly, so that the pause begins after the event has been told to its
  // listeners and not in the middle of it.
  bundles.OnDownloading.Add([&] { App::Current().Post([] { App::Current().OnPause(true); }); });
  EXPECT_EQ(LogIn(), "check v1 download start load : data sounds ui");
}

TEST_F(BundlesTest, AFailureWithoutANetworkDoesNotCount) {
  // Both kinds of download are covered, the bundle's and that of the configuration which comes
  // before it.
  for (const char* file : {"all/ui", "BundleConfig.json"}) {
    SCOPED_TRACE(file);
    files::Delete(Saved(""));
    server.Disturb(file, [](auto& answer) { answer.status = 500; }, 3);
    Device::Current().reachability = Reachability::NotReachable;
    // The network returns while the login below is still at work. The lambda captures nothing
    // because it is gone at the end of this statement, while its routine runs on and would
    // otherwise read captures that no longer exist.
    Forget([]() -> Routine {
      co_await RealSeconds(20);
      Device::Current().reachability = Reachability::ReachableViaCarrier;
    }());
    EXPECT_EQ(LogIn(), "check v1 download start load : data sounds ui");
  }
}

TEST_F(BundlesTest, AStartLeavesNoDownloadsOfTheLastOneRunning) {
  // Only the first request for ui is held up, so the one made by the second login is answered at
  // once.
  server.Disturb("all/ui", [](auto& answer) { answer.delay = 30; }, 1);
  AssetBundleInitializer sequence;
  RoutineHandle stopped = Forget(sequence.Initialize());
  ASSERT_TRUE(app.Until([&] { return !bundles.Downloaders.empty(); }, 10));
  // Copies of the shared pointers keep these loaders alive, so that they can still be asked after
  // the next start has replaced the manager's own list.
  std::vector<std::shared_ptr<AssetBundleLoader>> last = bundles.Downloaders;
  stopped.Stop();
  EXPECT_EQ(LogIn(), "check v1 download start load : data sounds ui");
  for (auto& loader : last) EXPECT_TRUE(loader->Downloader.IsDone()) << loader->AssetBundleName;
}

TEST_F(BundlesTest, ProgressFollowsTheDeclaredSizes) {
  std::vector<float> steps;
  bundles.OnProgressPercent.Add([&](float share) { steps.push_back(share); });
  server.Disturb("all/ui", [](auto& answer) { answer.pause = 1; });
  LogIn();
  // The set drops repeated steps and sorts the rest, so its first and last elements are the
  // smallest and largest share reported.
  std::set<float> different(steps.begin(), steps.end());
  EXPECT_EQ(*different.begin(), 0);
  EXPECT_EQ(*different.rbegin(), 1);
  uint64_t all = bundles.GetBundleSize(bundles.PreloadList), one = bundles.GetBundleSize("all/ui");
  // The moment when ui is half there and the others are complete. With sizes adding up to 300 and
  // 100 of them for ui, it is (300 - 100 + 50) / 300, about 0.83. The share is worked out in
  // double and narrowed at the end, since the float must match a reported step exactly.
  auto halfDone = static_cast<double>(all - one + one / 2) / static_cast<double>(all);
  EXPECT_TRUE(different.contains(static_cast<float>(halfDone)));
  EXPECT_EQ(bundles.GetBundleSize("all/none"), 0u);
}

TEST_F(BundlesTest, WithoutAConfigurationNothingCountsAsReady) {
  // One disturbance for each of the three tries: an error status, valid JSON that isn't a
  // configuration, and an answer cut short. With all of them used up, neither "start" nor "load"
  // is told.
  server.Disturb("BundleConfig.json", [](auto& answer) { answer.status = 503; }, 1);
  server.Disturb("BundleConfig.json", [](auto& answer) { answer.body = "[1]"; }, 1);
  server.Disturb("BundleConfig.json", [](auto& answer) { answer.cutAt = 20; }, 1);
  EXPECT_EQ(LogIn(), "check FAILED :");
  EXPECT_FALSE(bundles.IsInitiliazed);
  EXPECT_FALSE(files::Exists(Saved("BundleConfig.json")));

  EXPECT_EQ(LogIn(), "check v1 download start load : data sounds ui");
  server.Disturb("BundleConfig.json", [](auto& answer) { answer.status = 404; });
  // No version is told because no configuration arrived. The one from the login before is still in
  // memory, so this counts as a start and not as a failure.
  EXPECT_EQ(LogIn(), "check start load :") << "goes on with what the run has already";
  EXPECT_TRUE(bundles.IsInitiliazed);
}

TEST_F(BundlesTest, NamesThatLeaveTheFolderAreRefused) {
  size_t good = server.bundles.PreloadBundles.size();
  // An absolute path, one that climbs out at once, one that first goes down (from "a" up twice
  // ends one level above the folder), and two that name the folder itself.
  for (const char* name : {"/etc/passwd", "../Preferences", "a/../../b", "", "."}) {
    server.bundles.AssetBundles.push_back({name, "1", "x"});
    server.bundles.PreloadBundles.push_back(name);
  }
  EXPECT_EQ(LogIn(), "check v1 download start load : data sounds ui");
  EXPECT_EQ(bundles.PreloadList.size(), good);
  // The one extra entry is all/later, which is listed but not preloaded. The refused names are
  // gone from both lists.
  EXPECT_EQ(bundles.Config->AssetBundles.size(), good + 1);
}

// The English bundles stay for each language tried, next to the language's own. Sounds go by other
// rules than texts: "ko" keeps only the English ones and "zh-TW" gets those of zh-cn.
TEST_F(BundlesTest, OnlyTheBundlesOfTheLanguageStay) {
  BundleConfig all;
  all.PreloadBundles = {"localize_text_ko",   "localize_text_en",        "localize_text_ja",
                        "localize_zh-tw",     "sounds_localize_zh-cn",   "sounds_localize_en",
                        "sounds_localize_ko", "zuzadudorur/localizedata"};
  struct {
    std::string_view language;
    std::vector<std::string> left;
  } cases[] = {
      {"ko", {"localize_text_ko", "localize_text_en", "sounds_localize_en"}},
      {"en", {"localize_text_en", "sounds_localize_en"}},
      {"zh-TW", {"localize_text_en", "localize_zh-tw", "sounds_localize_zh-cn"}},
  };
  for (auto& [language, left] : cases) {
    ASSERT_TRUE(Localization::Current().SetLanguage(language));
    // The filter changes the configuration it is given, so each language needs a fresh copy.
    BundleConfig config = all;
    AssetBundleInitializer().FilterPreloadBundles(config);
    // This bundle stays in each case, although its name contains "localize" too. It is last in the
    // full list and the filter keeps the order, so it belongs at the end.
    left.push_back("zuzadudorur/localizedata");
    EXPECT_EQ(config.PreloadBundles, left) << language;
  }
}

TEST_F(BundlesTest, AssetsAreFoundThroughTheBindingTable) {
  // This miss must not be remembered, because the same pair has to be found after the login.
  EXPECT_FALSE(bundles.GetSprite("Icons_ko", "icon_ko")) << "before the bundles are there";
  LogIn();
  Ref<Sprite> sprite = bundles.GetSprite("Icons_ko", "icon_ko");
  ASSERT_TRUE(sprite);
  EXPECT_FALSE(bundles.GetSprite("Icons_ko", "other"));
  EXPECT_EQ(bundles.GetLocalizedSprite("Icons_{0}", "icon_{0}", "ko", "ko"), sprite);
  // No sprite fits "KR", so the English one is given. The line below has no English picture to
  // turn to and gets nothing.
  EXPECT_EQ(bundles.GetLocalizedSprite("Icons_{0}", "icon_{0}", "ko", "KR")->name, "icon_en");
  EXPECT_FALSE(bundles.GetLocalizedSprite("Icons_{0}", "picture_{0}", "ko", "ko"));

  Ref<SceneObject> parent = SceneObject::Create("parent");
  Ref<SceneObject> row = bundles.InstantiateFromBundle("Row", parent);
  ASSERT_TRUE(row);
  EXPECT_EQ(row->name, "Row");
  EXPECT_EQ(row->Parent(), parent.Get());
  EXPECT_FALSE(bundles.InstantiateFromBundle("Line"));

  Ref<AudioClip> clip;
  // The manager and the target are parameters and not captures, because the lambda is gone before
  // its routine resumes. What the parameters refer to lives until the end of the test.
  Forget([](AssetBundleManager& from, Ref<AudioClip>& to) -> Routine {
    to = co_await from.GetSoundFromBundleAsync("Click");
  }(bundles, clip));
  app.Step(2);
  EXPECT_TRUE(clip);

  // Clear lets the bundles go but leaves the caches, so a sprite found earlier is still given out.
  // Once the caches are emptied as well, there is nowhere left to find it.
  bundles.Clear();
  EXPECT_TRUE(sprite);
  EXPECT_TRUE(bundles.GetSprite("Icons_ko", "icon_ko")) << "what was taken stays";
  bundles.ClearCaches();
  EXPECT_FALSE(bundles.GetSprite("Icons_ko", "icon_ko"));
}

TEST_F(BundlesTest, APairIsRememberedWithItsTypeAndAsAMiss) {
  LogIn();
  EXPECT_TRUE(bundles.GetAssetFromBundle<AudioClip>("all/sounds", "Click"));
  EXPECT_FALSE(bundles.GetAssetFromBundle<Sprite>("all/sounds", "Click"));
  // Asking with the wrong type finds nothing, and that answer is kept for the pair of bundle and
  // name. The next line therefore misses too, although the atlas is there, until the caches are
  // emptied. Upper case in the bundle's name makes no difference.
  EXPECT_FALSE(bundles.GetAssetFromBundle<Sprite>("all/ui", "Icons_ko"));
  EXPECT_FALSE(bundles.GetAssetFromBundle<SpriteAtlas>("all/ui", "Icons_ko"));
  bundles.ClearCaches();
  EXPECT_TRUE(bundles.GetAssetFromBundle<SpriteAtlas>("ALL/ui", "Icons_ko"));
}

TEST_F(BundlesTest, LoadersAndDownloadersWorkByThemselves) {
  LogIn();
  AssetBundleLoader loader(bundles.DownloadRootUrl, "all/later");
  server.Disturb("all/later", [](auto& answer) { answer.status = 500; }, 3);
  // A paused loader doesn't count failures, so the three spoiled answers leave no error behind and
  // the bundle still arrives.
  loader.IsPaused = true;
  RoutineHandle running = Forget(loader.DownloadAssetBundle());
  EXPECT_TRUE(app.Until([&] { return loader.IsDone; }, 5));
  EXPECT_EQ(loader.Error, "");
  EXPECT_EQ(loader.DownloadedBytes(), bundles.GetBundleSize("all/later"));
  running = Forget(loader.LoadLocalAssetBundle());
  EXPECT_TRUE(app.Until([&] { return loader.LoadedBundle != nullptr; }, 5));
  EXPECT_TRUE(loader.LoadedBundle->Bundle);

  server.pages["/file.txt"] = "four";
  server.Disturb("/file.txt", [](auto& answer) { answer.status = 500; }, 4);
  LudraDownloader file(server.Url(), "file.txt", Ref<Component>(bundles));
  file.Download();
  // A second call while the first is still at work starts nothing new: three requests are counted
  // below, not six.
  file.Download();
  EXPECT_TRUE(app.Until([&] { return file.IsDone; }, 20));
  EXPECT_NE(file.Message, "");
  EXPECT_EQ(std::ranges::count(server.requested, "/file.txt"), 3);
  // A new call gets new tries. It meets the fourth and last spoiled answer, succeeds after that,
  // and clears the message left by the first call.
  file.Download();
  EXPECT_TRUE(app.Until([&] { return !file.IsProcessing; }, 20));
  EXPECT_EQ(file.Message, "");
  EXPECT_EQ(file.TotalBytes(), 4u);
  EXPECT_EQ(file.DownloadPercent(), 100);
}

}  // namespace
}  // namespace client
