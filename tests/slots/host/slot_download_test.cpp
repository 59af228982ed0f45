/*
 * Downloads slot bundles from a practice content server and checks what the queue reports and
 * which state the bundle manager then gives the files. The log-in fetches the lists of released
 * bundles; a state follows from comparing them with the files on the device, and a finished
 * download changes it. The callbacks of the queued units append to one string, which the tests
 * compare as a whole, so the order of events counts too. Downloads advance while the app is
 * stepped, which Told and Until do.
 */
#include "app/data/config.h"
#include "app/hub/data.h"
#include "app/hub/managers.h"
#include "engine/io/files.h"
#include "engine/text/format.h"
#include "practice/content_server.h"
#include "slots/host/downloads/slot_bundle_manager.h"
#include "test_app.h"

namespace client {
namespace {

using enum SLOT_ASSET_TYPE;
using enum SLOT_ASSET_INSTALL_STATE;

// An operator with two machines, and a client that has logged in.
struct Downloads {
  static std::string Content() {
    std::string folder = testing::TempDir() + "/slot_downloads";
    for (const char* name : {"slot_common", "slot_1012", "slot_1012_ext", "slot_1012_help", "7"})
      files::Write(folder + "/" + name + ".jsonc", std::string(R"({"bundle": ")") + name +
                                                       R"(", "templates": {"SlotMachine": {}}})");
    files::Write(folder + "/hub.jsonc",
                 R"({"templates": {"NetworkManager": {}, "Indicator": {}}})");
    return folder;
  }
  // Members are initialised in this order: the content files are written before the app starts,
  // and the server and the managers are looked up only after it has.
  TestApp app{{.contentFolder = Content()}};
  practice::ContentServer& server = practice::ContentServer::Current();
  SlotBundleManager& bundles = Managers::SlotBundle();
  SlotDownLoadManager& queue = bundles.Downloader();
  std::string told;

  Downloads() {
    Managers::Data().Config().ConfigData = server.config;
    LogIn();
  }
  void LogIn() {
    RoutineHandle running = Forget(bundles.UpdateSlotBundleConfig());
    EXPECT_TRUE(app.Until([&] { return !running; }));
  }
  bool Queue(int gameID, std::vector<SLOT_ASSET_TYPE> types = {ASSET_TYPE_GAME}) {
    auto unit = std::make_shared<SlotGameDownInfoUnit>();
    for (SLOT_ASSET_TYPE type : types)
      unit->SetSlotDownLoadItem(gameID, type, SlotBundleManager::GetAssetBundleName(gameID, type));
    unit->Callback_Start = [this](int id) { told += Format("start {0}, ", id); };
    unit->Callback_Progress = [this](int id, float part) {
      if (part == 1) told += Format("all of {0}, ", id);
    };
    unit->Callback_DownLoadComplete = [this](int id, SLOT_DOWN_COMPLETE result) {
      told += Format("{0} {1}, ", id, result);
    };
    return queue.AddDownLoadList(gameID, unit);
  }
  // Waits until the queue is at rest and five steps longer, so that a surplus callback would show
  // up. The string is emptied, so the next call tells only what came since.
  std::string Told() {
    EXPECT_TRUE(app.Until([&] { return !queue.IsDownLoading(); }));
    app.Step(5);
    return std::exchange(told, {});
  }
};

TEST(SlotDownload, TellsWhatIsMissingOrOutOfDate) {
  Downloads t;
  EXPECT_FALSE(t.bundles.IsRequiredDownLoad_SlotAsset("s2", "slot_common.ludra3d"));
  auto state = [&](SLOT_ASSET_TYPE type) {
    return t.bundles.IsRequiredDownLoad_SlotAssetById(1012, type);
  };
  // A missing game bundle asks for a download, whereas a missing help bundle counts only as an
  // update.
  EXPECT_EQ(state(ASSET_TYPE_GAME), NEED_DOWNLOAD);
  EXPECT_EQ(state(ASSET_TYPE_HELP), NEED_UPDATE);
  EXPECT_EQ(t.bundles.IsRequiredDownLoad_SlotAssetById(0, ASSET_TYPE_GAME), NONE);

  t.Queue(1012, {ASSET_TYPE_GAME, ASSET_TYPE_LOAD, ASSET_TYPE_HELP});
  EXPECT_EQ(t.Told(), "start 1012, all of 1012, 1012 SUC, ");
  EXPECT_EQ(state(ASSET_TYPE_GAME), NONE);
  EXPECT_EQ(state(ASSET_TYPE_HELP), NONE);

  // This refers to the manager's own list, so the new hash and size count at the next check. The
  // load bundle is in another list, info, and keeps its state.
  BundleInfo& released = t.bundles.GetBundleConfigData("s2")->AssetBundles[0];
  released.hash = "newer";
  released.size = "4711";
  EXPECT_EQ(state(ASSET_TYPE_GAME), NEED_UPDATE);
  EXPECT_EQ(state(ASSET_TYPE_LOAD), NONE);

  // If the operator's configuration can't be had, the one of the last log-in counts. Without that,
  // nothing is current, until a download asks again.
  t.bundles.SetBundleConfigData("info", {});
  // The last argument limits the fault to one answer. With the list in memory emptied too, only
  // the copy on the device can tell that the bundle is current.
  t.server.Disturb("BundleConfig_Info.json", [](auto& answer) { answer.status = 500; }, 1);
  t.LogIn();
  EXPECT_EQ(state(ASSET_TYPE_LOAD), NONE);
  files::Delete(SlotBundleManager::GetSlotBundleConfigLocalPath("info"));
  t.bundles.SetBundleConfigData("info", {});
  t.server.Disturb("BundleConfig_Info.json", [](auto& answer) { answer.status = 500; }, 1);
  t.LogIn();
  EXPECT_EQ(state(ASSET_TYPE_LOAD), NEED_UPDATE);
  // Another machine's download is enough: it makes the client fetch the absent list again, which
  // then covers 1012 as well.
  t.Queue(7);
  t.Told();
  EXPECT_EQ(state(ASSET_TYPE_LOAD), NONE);
}

TEST(SlotDownload, ANumberedMachineNeedsTheCommonBundle) {
  Downloads t;
  t.Queue(1012);
  t.Told();
  auto bring = [&] {
    t.Queue(1012);
    EXPECT_TRUE(t.app.Until([&] { return !t.queue.IsDownloadList(1012); }));
    t.Told();
    return t.bundles.IsRequiredDownLoad_SlotAssetById(1012, ASSET_TYPE_GAME);
  };
  // The state of 1012 includes the common bundle, and so does its download, though only the
  // machine itself is queued.
  files::Delete(SlotBundleManager::GetSlotAssetBundleLocalPath("slot_common"));
  EXPECT_EQ(t.bundles.IsRequiredDownLoad_SlotAssetById(1012, ASSET_TYPE_GAME), NEED_DOWNLOAD);
  EXPECT_EQ(bring(), NONE);
  // A device that lost its power may have damaged them.
  files::Write(SlotBundleManager::GetSlotAssetBundleLocalPath("slot_common"), "");
  EXPECT_EQ(t.bundles.IsRequiredDownLoad_SlotAssetById(1012, ASSET_TYPE_GAME), NEED_DOWNLOAD);
  EXPECT_EQ(bring(), NONE);
  // The length is right and the content wrong: a comparison of sizes alone would take these zeros
  // for the bundle.
  files::Write(SlotBundleManager::GetSlotAssetBundleLocalPath("slot_1012"),
               std::string(AssetBundle::MakeFile("slot_1012").size(), '\0'));
  EXPECT_EQ(t.bundles.IsRequiredDownLoad_SlotAssetById(1012, ASSET_TYPE_GAME), NEED_UPDATE);
  EXPECT_EQ(bring(), NONE);

  // Whoever cancels a download and begins anew waits for the same file.
  int sent = 0;
  // Counts the requests and delays each. After 0.5 seconds the first answer is still outstanding,
  // so the download begun after the clearing has to wait for that one; a request of its own would
  // make sent 2.
  t.server.Disturb("/slot_common.ludra3d", [&](auto& answer) { answer.delay = ++sent; });
  files::Delete(SlotBundleManager::GetSlotAssetBundleLocalPath("slot_common"));
  t.Queue(1012);
  t.app.Run(0.5);
  t.queue.ClearAllSlotDownLoadList(false);
  EXPECT_EQ(bring(), NONE);
  EXPECT_EQ(sent, 1);

  t.server.DisturbNothing();
  t.server.Disturb("/slot_common.ludra3d", [](auto& answer) { answer.pause = 12; }, 1);
  files::Delete(SlotBundleManager::GetSlotAssetBundleLocalPath("slot_common"));
  EXPECT_EQ(bring(), NEED_DOWNLOAD) << "it has stalled, and is given up";
  EXPECT_EQ(bring(), NONE);

  // Another one has been released since the log-in. The old one still works.
  auto& stated = t.bundles.GetBundleConfigData("s2")->AssetBundles;
  // The bundle on the device no longer matches the list, yet it can be used. Once it is gone, the
  // file that arrives can't match a size of 1, and the first attempt fails. The second succeeds
  // because the list has been fetched again by then.
  std::ranges::find(stated, "slot_common.ludra3d", &BundleInfo::name)->size = "1";
  EXPECT_EQ(t.bundles.IsRequiredDownLoad_SlotAssetById(1012, ASSET_TYPE_GAME), NONE);
  files::Delete(SlotBundleManager::GetSlotAssetBundleLocalPath("slot_common"));
  EXPECT_EQ(bring(), NEED_DOWNLOAD);
  EXPECT_EQ(bring(), NONE);
}

TEST(SlotDownload, AnotherFileUnderItsAddressIsNotInstalled) {
  Downloads t;
  // Two bad answers, because a failed file is asked for once more before the unit fails. The
  // request of the next Queue gets the real file.
  t.server.Disturb("/slot_1012.ludra3d", [](auto& answer) { answer.body = "<html>"; }, 2);
  t.Queue(1012);
  EXPECT_EQ(t.Told(), "start 1012, 1012 FAILED_500, ");
  EXPECT_EQ(t.bundles.IsRequiredDownLoad_SlotAssetById(1012, ASSET_TYPE_GAME), NEED_DOWNLOAD);
  t.Queue(1012);
  EXPECT_EQ(t.Told(), "start 1012, all of 1012, 1012 SUC, ");
}

TEST(SlotDownload, APageIsNoBundleEvenWithoutTheLists) {
  Downloads t;
  t.bundles.SetBundleConfigData("s2", {});
  files::Delete(SlotBundleManager::GetSlotBundleConfigLocalPath("s2"));
  // The empty pattern meets every address, so the lists arrive as pages too. With no hash or size
  // to compare, the file itself has to show that it isn't a bundle.
  t.server.Disturb("", [](auto& answer) { answer = {.body = "<html>"}; });
  t.Queue(1012);
  EXPECT_TRUE(t.app.Until([&] { return !t.queue.IsDownloadList(1012); }));
  EXPECT_EQ(t.Told(), "start 1012, 1012 FAILED_500, ");
  EXPECT_FALSE(files::Exists(SlotBundleManager::GetSlotAssetBundleLocalPath("slot_1012")));
}

TEST(SlotDownload, AnUnknownLengthIsNoneThatIsZero) {
  Downloads t;
  t.server.Disturb("/slot_1012.ludra3d", [](auto& answer) { answer.isUnpacked = true; });
  t.Queue(1012);
  EXPECT_EQ(t.Told(), "start 1012, all of 1012, 1012 SUC, ");
  // Here the length is known to be zero, which ends as FAILED_INFO and not as FAILED_500.
  t.server.Disturb("/7.ludra3d", [](auto& answer) { answer.body.clear(); });
  t.Queue(7);
  EXPECT_EQ(t.Told(), "start 7, 7 FAILED_INFO, ");
}

TEST(SlotDownload, OnlyADownloadThatHasBegunCanStall) {
  Downloads t;
  // A delay comes before the answer begins and is waited for; a pause interrupts the answer and
  // counts as a stall before its 12 seconds are over. Both faults cover the second attempt too.
  t.server.Disturb("/slot_1012.ludra3d", [](auto& answer) { answer.delay = 12; }, 2);
  t.Queue(1012);
  EXPECT_EQ(t.Told(), "start 1012, all of 1012, 1012 SUC, ");
  t.server.Disturb("/slot_1012.ludra3d", [](auto& answer) { answer.pause = 12; }, 2);
  t.Queue(1012);
  EXPECT_EQ(t.Told(), "start 1012, 1012 FAILED_500, ");
}

TEST(SlotDownload, NamesAndPlacesFollowTheGeneration) {
  Downloads t;
  // The prefix slot_ starts with 1001, while the folder of the game bundle already differs between
  // 7 and 1000. The load and help bundles are in info for either generation.
  struct {
    int gameID;
    SLOT_ASSET_TYPE type;
    std::string_view name, folder;
  } cases[] = {{7, ASSET_TYPE_GAME, "7", "pelora"},
               {7, ASSET_TYPE_HELP, "7_help", "info"},
               {1000, ASSET_TYPE_GAME, "1000", "s2"},
               {1001, ASSET_TYPE_GAME, "slot_1001", "s2"},
               {1001, ASSET_TYPE_LOAD, "slot_1001_ext", "info"}};
  for (auto& each : cases) {
    EXPECT_EQ(SlotBundleManager::GetAssetBundleName(each.gameID, each.type), each.name);
    EXPECT_EQ(SlotBundleManager::GetSlotType(each.gameID, each.type), each.folder);
  }
  EXPECT_EQ(SlotBundleManager::GetSlotAssetBundleDownLoadUrl("s2", "slot_1001"),
            t.server.Url() + "/slot/real/1/Android/s2/slot_1001.ludra3d");
  EXPECT_EQ(SlotBundleManager::GetSlotBundleConfigDownLoadUrl("other"), "");
}

TEST(SlotDownload, OneMachineAtATime) {
  Downloads t;
  EXPECT_TRUE(t.Queue(1012));
  EXPECT_FALSE(t.Queue(1012, {ASSET_TYPE_HELP}));
  EXPECT_TRUE(t.Queue(7));
  EXPECT_TRUE(t.Queue(1013));
  // The first in line can't be withdrawn any more. The one that waits can, and leaves no trace in
  // the string.
  EXPECT_FALSE(t.queue.RemoveDownLoadList(1012));
  EXPECT_TRUE(t.queue.RemoveDownLoadList(1013));
  EXPECT_EQ(t.Told(), "start 1012, all of 1012, 1012 SUC, start 7, all of 7, 7 SUC, ");
}

TEST(SlotDownload, ABundleCanJoinARunningUnit) {
  Downloads t;
  t.Queue(1012);
  t.app.Step();
  // The null callbacks passed here must not replace those that Queue has set.
  for (SLOT_ASSET_TYPE type : {ASSET_TYPE_LOAD, ASSET_TYPE_HELP})
    t.queue.AddDownLoadList(1012, type, nullptr, nullptr, nullptr, nullptr);
  EXPECT_TRUE(t.Told().ends_with("1012 SUC, ")) << "the unit keeps its callbacks";
  EXPECT_EQ(t.bundles.IsRequiredDownLoad_SlotAssetById(1012, ASSET_TYPE_HELP), NONE);
}

TEST(SlotDownload, AFailedUnitIsToldFirstAndOnce) {
  Downloads t;
  t.Queue(1012);
  t.Queue(7);
  // A code of 200 is no failure and leaves the unit alone. With 1000 the given unit is told first,
  // then 1012 fails with it, and 7 isn't told a second time on the way.
  EXPECT_FALSE(t.queue.DownLoadFail(t.queue.GetDownLoadUnit(7), 200));
  EXPECT_TRUE(t.queue.DownLoadFail(t.queue.GetDownLoadUnit(7), 1000));
  EXPECT_EQ(t.Told(), "start 1012, 7 FAILED_500, 1012 FAILED_500, ");
}

TEST(SlotDownload, AFailureEndsAllOfThemAndNothingToDownloadOnlyItself) {
  Downloads t;
  // A unit without bundles fails by itself, and the queue goes on to 1012. A failed transfer, as
  // with the 404 below, empties the queue: 1012 is told of a failure without having started.
  t.Queue(7, {});
  t.Queue(1012);
  EXPECT_EQ(t.Told(), "7 FAILED_INFO, start 1012, all of 1012, 1012 SUC, ");

  t.server.Disturb("/7.ludra3d", [](auto& answer) { answer.status = 404; });
  t.Queue(7);
  t.Queue(1012);
  EXPECT_EQ(t.Told(), "start 7, 7 FAILED_500, 1012 FAILED_500, ");
  EXPECT_FALSE(t.queue.IsDownloadList(1012));

  t.Queue(1012);
  // Clearing tells no result, so only the start remains in the string.
  t.queue.ClearAllSlotDownLoadList(true);  // a game starts
  EXPECT_EQ(t.Told(), "start 1012, ");
}

}  // namespace
}  // namespace client
