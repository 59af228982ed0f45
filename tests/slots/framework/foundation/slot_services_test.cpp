/*
 * Runs the shared slot services inside a TestApp: bundle loading, prefab pools, file storage, text
 * and number helpers, the letterbox, sound, localized texts and skins. The services are reached
 * through Instance() or static calls, so the TestApp is built before they are touched. Work that
 * takes time moves on when a test advances frames with Step, Run or Until; checks with no frame in
 * between show what happens at once. The bundle tests write their own files and let a local folder
 * play the server.
 */
#include "engine/io/files.h"
#include "engine/platform/device.h"
#include "engine/text/text.h"
#include "engine/ui/camera.h"
#include "slots/framework/foundation/assets/asset_bundle_system.h"
#include "slots/framework/foundation/assets/prefab_pool_system.h"
#include "slots/framework/foundation/assets/slot_preset.h"
#include "slots/framework/foundation/display/skin.h"
#include "slots/framework/foundation/extensions.h"
#include "slots/framework/foundation/file_io.h"
#include "slots/framework/foundation/localization_system.h"
#include "slots/framework/foundation/screen_system.h"
#include "slots/framework/foundation/sound/sound_player.h"
#include "slots/framework/foundation/string_utils.h"
#include "test_app.h"

namespace slots {
namespace {

TEST(SlotBundles, WhoAsksForOneThatIsBeingLoadedWaitsWithTheOthers) {
  std::string folder = testing::TempDir() + "/slot_services";
  files::Write(folder + "/slot_1012.jsonc",
               R"({"bundle": "slot_1012", "templates": {"SlotMachine": {}}})");
  TestApp app({.contentFolder = folder});
  AssetBundleSystem& system = AssetBundleSystem::Instance();
  // Two attempts with an interval of half a second make up the one second that the first load has
  // to take at least.
  system.Initialize(false, "", {}, {.retry = 2, .interval = 0.5f});
  // Nothing is written to this path until later in the test, so the first load has no file to
  // find.
  std::string path = files::DataFolder() + "/slot_1012.ludra3d";
  auto load = [&](std::string name) { return system.Load("file://" + path, std::move(name)); };

  double begin = Clock::Game();
  Ref<AssetBundle> first, second;
  // The task is taken by value so that it lives in the coroutine's own frame. The result goes out
  // through a reference, so the variable behind it must outlive the routine.
  auto wait = [](Task<Ref<AssetBundle>> task, Ref<AssetBundle>& to) -> Routine {
    to = co_await std::move(task);
  };
  // The handle turns false when the routine ends. Waiting on it tells a load that finished with
  // null from one that is still running, which looking at first could not.
  RoutineHandle missing = Forget(wait(load("slot_1012"), first));
  EXPECT_TRUE(app.Until([&] { return !missing; }));
  EXPECT_FALSE(first);
  EXPECT_GE(Clock::Game() - begin, 1);  // it was tried twice

  files::Write(path, engine::AssetBundle::MakeFile("slot_1012"));
  Forget(wait(load("slot_1012"), first));
  // Both loads begin before a frame runs, so the second meets the first under way and has to end
  // with the very same bundle.
  Forget(wait(load("slot_1012"), second));
  EXPECT_TRUE(app.Until([&] { return first && second; }));
  EXPECT_EQ(first, second);
  // Template names are matched without regard to case: the file says SlotMachine.
  EXPECT_TRUE(first->ContainsAssetName("SLOTMACHINE"));
  EXPECT_TRUE(first->Instantiate("slotmachine"));
  EXPECT_FALSE(first->Instantiate("NoSuchThing"));
  EXPECT_TRUE(app.TookError("there is no template NoSuchThing"));
  // The test still holds first, yet the reference reads as null once the bundle has been unloaded.
  system.UnloadAll(true);
  EXPECT_FALSE(first);
}

// A server folder with the manifest of version 7, which lists one hashed bundle.
struct SlotRemoteBundles : testing::Test {
  // The same text serves as the ending of the bundle's file name and as the hash in the manifest.
  static constexpr const char* kHash = "0123456789abcdef0123456789abcdef";
  // Static because it runs while the first member is being initialized, when the rest of the
  // fixture does not exist yet.
  static std::string WriteContent() {
    std::string folder = testing::TempDir() + "/slot_remote_bundles";
    files::Write(folder + "/slot_1.jsonc",
                 R"({"bundle": "slot_1", "templates": {"Chime": {"SoundPlayer": {}}}})");
    // Each # is replaced by kHash, so the listed name becomes slot_1_0123... and matches the file
    // that bundleFile points to.
    files::Write(folder + "/manifest.jsonc", text::Replace(R"({"bundle": "assetbundles_7",
        "assets": {"AssetBundleManifest": {"AssetBundleManifest":
            {"files": [{"name": "slot_1_#", "hash": "#"}]}}}})",
                                                           "#", kHash));
    return folder;
  }
  // The server's files have to be in place before the manifest is asked for. With "live" and "7"
  // the request ends at android/live/assetbundles_7 under the server folder.
  SlotRemoteBundles() {
    files::Write(server + "/android/live/assetbundles_7",
                 engine::AssetBundle::MakeFile("assetbundles_7"));
    files::Write(bundleFile, engine::AssetBundle::MakeFile("slot_1"));
    system.Initialize(false, AssetBundleName::ReadPlatformName());
    system.SetupRemoteManifest(url, "live", "v", "7", [](bool ok) { EXPECT_TRUE(ok); });
    // The manifest arrives some frames later. From then on the bundle is known by its plain name,
    // without the hash.
    EXPECT_TRUE(app.Until([&] { return system.IsRemoteAsset("slot_1"); }));
  }
  // Turns the callback into a plain return value by running frames until it is called. The
  // optional keeps "no answer yet" apart from an answer that carries a null bundle.
  Ref<AssetBundle> Load(AssetBundleLoadType type) {
    std::optional<Ref<AssetBundle>> result;
    system.Load(type, url, "slot_1", [&](bool, Ref<AssetBundle> bundle) { result = bundle; });
    EXPECT_TRUE(app.Until([&] { return result.has_value(); }));
    return result.value_or(nullptr);
  }

  // Members are initialized in this order, and it matters: the app has to run before the system
  // and the data folder are used, and url and bundleFile are built from server.
  TestApp app{{.contentFolder = WriteContent()}};
  AssetBundleSystem& system = AssetBundleSystem::Instance();
  std::string server = files::DataFolder() + "/server", url = "file://" + server;
  std::string bundleFile = server + "/android/live/slot_1_" + kHash;
};

TEST_F(SlotRemoteBundles, ADownloadFillsTheCacheForLaterLoads) {
  Ref<AssetBundle> downloaded = Load(AssetBundleLoadType::DownloadOnly);
  ASSERT_TRUE(downloaded);
  EXPECT_EQ(downloaded->Hash, kHash);
  EXPECT_TRUE(downloaded->ContainsAssetName("Chime"));
  // A bundle that was only downloaded can list its names but gives out no objects.
  EXPECT_FALSE(downloaded->GetGameObject("Chime"));

  // With the bundle unloaded and the server's file gone, the cache is the one place left that the
  // next load can be served from.
  system.Unload("slot_1", true);
  files::Delete(bundleFile);
  Ref<SceneObject> made;
  // The object is handed over by callback, at the latest in the frame stepped below, so made must
  // not be read before that.
  Load(AssetBundleLoadType::Load)->GetGameObjectAsync("chime", [&](auto o) { made = o; }, true);
  app.Step();
  EXPECT_EQ(made->name, "Chime(Clone)");
}

TEST_F(SlotRemoteBundles, ADamagedFileFailsAndIsNotCached) {
  files::Write(bundleFile, "no bundle");
  std::string failed;
  // The listener receives the full address of the file, not the bundle's name.
  system.OnFail.Add([&](const std::string& from) { failed = from; });
  EXPECT_FALSE(Load(AssetBundleLoadType::Load));
  EXPECT_EQ(failed, "file://" + bundleFile);
  // The sound file is put back under the same name and hash. Had the damaged bytes been cached,
  // this load would fail as well.
  files::Write(bundleFile, engine::AssetBundle::MakeFile("slot_1"));
  EXPECT_TRUE(Load(AssetBundleLoadType::Load));
}

TEST_F(SlotRemoteBundles, AnAbortedLoaderUsesUpItsAttempts) {
  AssetBundleLoader::NetConfig().retry = 3;
  int attempts = 0;
  std::optional<bool> succeeded;
  // The loader is used directly here, without the system's Load, so that it can be aborted in the
  // same frame in which it starts.
  AssetBundleLoader loader(AssetBundleLoadType::Load, system, "file://" + bundleFile, "slot_1");
  loader.OnStart([&](auto&) { ++attempts; })
      .OnComplete([&](auto& data) { succeeded = data.isSuccess; })
      .Load()
      .Abort();
  // An abort ends the current attempt, not the whole load: OnStart runs three times before
  // OnComplete reports failure. An empty optional does not equal false, so the last check also
  // proves that OnComplete ran.
  app.Step(20);
  EXPECT_EQ(attempts, 3);
  EXPECT_EQ(succeeded, false);
}

TEST_F(SlotRemoteBundles, APoolIsSetUpOnce) {
  auto& pool = AssetBundlePrefabPoolSystem<SoundPlayer>::Instance();
  int completed = 0;
  pool.LoadPool(url, "slot_1", "Chime", 2, [&](bool ok) { completed += ok; });
  app.Step(5);
  // The manifest lists no bundle called "another", so loading it could not succeed. The call is
  // still answered with success, before a frame passes, because the pool is already set up, and
  // its objects still come from Chime.
  pool.LoadPool(url, "another", "Other", 2, [&](bool ok) { completed += ok; });
  EXPECT_EQ(completed, 2);
  EXPECT_EQ(pool.Get()->object->Parent()->name, "ChimePool");
}

TEST(SlotFiles, RecordsReadBackOnlyAsTheyWereWritten) {
  TestApp app;
  FileIO::WriteSerializeClassToFileWithBase64(RangeValue{1, 2}, "range");
  EXPECT_EQ(FileIO::ReadSerializeClassFromFileWithBase64<RangeValue>("range")->max, 2);
  // A record read as another type gives an empty result, while one read without the Base64 step
  // throws. A file that does not exist is again just empty.
  EXPECT_FALSE(FileIO::ReadSerializeClassFromFileWithBase64<SlotPosterItem>("range"));
  EXPECT_ANY_THROW(FileIO::ReadSerializeClassFromFile<RangeValue>("range"));
  FileIO::DeleteFile("range");
  EXPECT_FALSE(FileIO::ReadSerializeClassFromFile<RangeValue>("range"));

  // Reading stops at the line break, so "c" does not come back.
  FileIO::WriteStringToFile("ab\nc", "text");
  EXPECT_EQ(FileIO::ReadStringFromFile("text"), "ab");
  EXPECT_FALSE(FileIO::IsFileValid("text"));  // five bytes
  EXPECT_THROW(FileIO::WriteStringToFile("x", "../outside"), std::invalid_argument);
}

TEST(SlotFiles, TheStoredDeviceIdOutranksThePlatforms) {
  using Info = SlotGame::Device::DeviceInfo;
  {
    // The inner scope ends this app before the next one is built. With nothing stored, GetUUID
    // takes the platform's id and also saves it to di.sav.
    TestApp app;
    EXPECT_EQ(SlotGame::Device::GetUUID(), Device::Current().id);
    EXPECT_TRUE(FileIO::IsFileValid("di.sav"));
  }
  TestApp app;
  FileIO::WriteSerializeClassToFile(Info{"stored"}, "di.sav");
  EXPECT_EQ(SlotGame::Device::GetUUID(), "stored");
}

TEST(SlotFiles, ADamagedDeviceRecordIsMadeAnew) {
  TestApp app;
  FileIO::WriteStringToFile("damaged", "di.sav");
  EXPECT_EQ(SlotGame::Device::GetUUID(), Device::Current().id);
  // Reading the record back shows that the damaged file was replaced, not merely ignored.
  EXPECT_TRUE(FileIO::ReadSerializeClassFromFile<SlotGame::Device::DeviceInfo>("di.sav"));
}

TEST(SlotToolbox, ListsNumbersAndTexts) {
  TestApp app;
  using Grid = std::vector<std::vector<int>>;
  std::vector list{1, 2, 3, 4, 5, 6};
  EXPECT_EQ(LudraExtensions::ConvertTo2D(list, 2, true), (Grid{{1, 2, 3}, {4, 5, 6}}));
  // The flag chooses the filling order for the two rows. With true a row is filled before the next
  // begins; with false the items are dealt down the columns, so 1 and 2 open the two rows.
  EXPECT_EQ(LudraExtensions::ConvertTo2D(list, 2, false), (Grid{{1, 3, 5}, {2, 4, 6}}));
  // Six items cannot fill four equal rows.
  EXPECT_THROW(LudraExtensions::ConvertTo2D(list, 4, true), std::out_of_range);
  std::vector<std::optional<SymbolPosition>> cells{SymbolPosition{1, 2}, {}};
  EXPECT_EQ(LudraExtensions::ToEachString(cells, ",", "[", "]"), "[1 x 2],[null]");

  // The results fit a count of leading characters to keep, sign included. 1234 keeps two of four
  // and rounds up by hundreds to 1300; -1234 keeps two of five and rounds up by thousands to
  // -1000. With five there is nothing to round.
  for (auto [value, until, rounded] : std::vector<std::tuple<int64_t, int, int64_t>>{
           {1234, 2, 1300}, {1200, 2, 1200}, {1234, 5, 1234}, {-1234, 2, -1000}})
    EXPECT_EQ(MathUtils::Ceiling(value, until), rounded);
  // Arguments are put in one after the other: {0} becomes {1}, which the next argument then turns
  // into 10. A placeholder with a format is left as it stands.
  EXPECT_EQ(StringUtils::Format("{0}/{1} {1:N0}", "{1}", 10), "10/10 {1:N0}");
  EXPECT_EQ(StringMaker::New().Append("{{a}}").AppendLine().Build(), "{a}\n");
}

TEST(SlotScreen, WideScreensGetPillars) {
  TestApp app;
  Ref<Camera> camera = SceneObject::Create("Camera")->AddComponent<Camera>();
  camera->object->AddComponent<LetterBoxCamera>();
  app.Step();  // it registers before there is a letterbox
  ScreenSystem& screen = ScreenSystem::Instance();
  screen.Initialize(true);
  using Box = ScreenSystem::LetterBox;
  // The box applies to screens wider than 2.055 to 1; 16:9 is about 1.78.
  screen.SetLetterBox({{Box::Condition::Greater, {2.055f, 1}, Box::BoxMode::Pillar}});
  EXPECT_FALSE(screen.IsLetterBoxActive());  // 16:9

  Screen::Current().width = 2400;
  Screen::Current().height = 1080;
  app.Step();
  EXPECT_TRUE(screen.IsLetterBoxActive());
  // At a height of 1080 the picture may be 1080 * 2.055 = 2219.4 wide. Of 2400 that leaves 180.6,
  // or 90.3 a side; as shares of the width these are 0.0376 for a pillar and 0.9247 for the
  // picture.
  EXPECT_NEAR(screen.GetLetterBoxSingleSize(), 90.3, 0.1);
  EXPECT_NEAR(camera->rect.x, 0.0376, 1e-4);
  EXPECT_NEAR(camera->rect.width, 0.9247, 1e-4);
  std::swap(Screen::Current().width, Screen::Current().height);  // the box is for the other way
  app.Step();
  EXPECT_EQ(camera->rect.width, 1);
}

struct Sounds {
  TestApp app;
  SoundSystem& system = SoundSystem::Instance();
  Ref<AudioClip> Clip(float length) {
    auto clip = MakeAsset<AudioClip>("clip");
    clip->length = length;
    return clip;
  }
  // Gives -1 when no source plays under the key, so that a missing sound cannot pass for a silent
  // one.
  float Volume(std::string_view key) {
    Ref<AudioSource> source = system.GetAudioSource(key);
    return source ? source->volume : -1;
  }
};

TEST(SlotSounds, PlayAsOftenAsAskedAndOneMusicAtATime) {
  Sounds t;
  t.system.Play("three", {.clip = t.Clip(2), .repeat = 3});
  t.system.Play("three", {.clip = t.Clip(2), .repeat = 3});  // within the frame: the same one
  // Three rounds of a two second clip last 6 seconds: 5.8 is just before the end and 6.2 just
  // after it.
  t.app.Run(5.8);
  EXPECT_TRUE(t.system.IsInPlay("three"));
  t.app.Run(0.4);
  EXPECT_FALSE(t.system.IsInPlay("three"));

  t.system.Play("a", {.clip = t.Clip(9), .type = SoundPlayType::Loop, .fadeOut = 1, .isBgm = true});
  // New background music takes the place of the old at once, even though "a" asked for a fade of
  // one second.
  t.system.Play("b", {.clip = t.Clip(9), .type = SoundPlayType::Loop, .isBgm = true});
  EXPECT_FALSE(t.system.IsInPlay("a"));
  // Longer than two rounds of the nine second clip, so "b" can still be playing only because it
  // loops.
  t.app.Run(20);
  EXPECT_TRUE(t.system.IsInPlay("b"));
  t.system.SetBgmVolumeLimit(0.5f);
  // The limit caps the volume asked for: the smaller of 0.8 and 0.5 is heard.
  t.system.SetBgmVolume(0.8f);
  EXPECT_EQ(t.Volume("b"), 0.5f);
  t.system.StopAll();
  EXPECT_FALSE(t.system.IsInPlay("b"));
}

TEST(SlotSounds, DeeperOnesTurnTheOthersDown) {
  Sounds t;
  t.system.Play("low", {.clip = t.Clip(99)});
  t.system.Play("deep", {.clip = t.Clip(99), .depth = 1});
  t.app.Step();
  // Sounds of a depth below 1 sink to 0.3 within 0.1 seconds; "deep" has depth 1 and keeps its
  // volume.
  t.system.TurnDownWholeVolume(1, 0.1f, 0.3f);
  t.app.Run(0.2);
  EXPECT_FLOAT_EQ(t.Volume("low"), 0.3f);
  EXPECT_EQ(t.Volume("deep"), 1);
  // A sound that starts while the others are turned down begins at 0, not at 0.3, and comes up
  // with them on the restore.
  t.system.Play("new", {.clip = t.Clip(99)});
  EXPECT_EQ(t.Volume("new"), 0);
  // Delay and fade add up to 0.75 seconds. After 0.3 the delay still holds the volume down, and
  // after 0.8 it is back to full.
  t.system.RestoreWholeVolume(1, 0.35f, 0.4f);
  t.app.Run(0.3);
  EXPECT_FLOAT_EQ(t.Volume("low"), 0.3f);
  t.app.Run(0.5);
  EXPECT_EQ(t.Volume("low"), 1);
  EXPECT_EQ(t.Volume("new"), 1);
}

TEST(SlotSounds, FadeLinearlyAndStayDownWhenARestoreIsOvertaken) {
  Sounds t;
  auto player = SceneObject::Create("Music")->AddComponent<SoundPlayer>();
  player->audioItems[0].value = t.Clip(99);
  player->fadeIn = 1;
  EXPECT_TRUE(player->Call("Play"));  // as an animation event does
  // Halfway through a fade of one second the volume is about one half; the tolerance allows for
  // the length of a frame.
  t.app.Run(0.5);
  EXPECT_NEAR(t.Volume(player->Key), 0.5, 0.03);

  t.system.TurnDownWholeVolume(1, 0.1f, 0);
  t.app.Run(0.2);
  t.system.RestoreWholeVolume(1, 0.35f, 0.4f);
  t.system.TurnDownWholeVolume(1, 0.1f, 0);  // the next popup, within the delay
  // Long enough for the first restore, 0.75 seconds in all, to have run its course if the second
  // turning down had not cancelled it.
  t.app.Run(1);
  EXPECT_EQ(t.Volume(player->Key), 0);
}

TEST(SlotTexts, AnotherLanguageStandsInForWhatIsMissing) {
  TestApp app;
  LocalizationSystem& texts = LocalizationSystem::Instance();
  // One id is written as a number and the other as a string; both are found under "101".
  texts.AddScript("a", R"([{"lang": "Korean", "text": [{"id": 101, "value": "가"}]},
                           {"lang": "English", "text": [{"id": "101", "value": "A"},
                                                        {"id": "B", "value": "B"}]}])");
  texts.SetLanguage(SystemLanguage::Korean);
  EXPECT_EQ(texts.GetText("101") + texts.GetText("B"), "가");
  texts.SetFallbackLanguage(SystemLanguage::English);
  // "B" now comes from English, while "101" keeps its Korean text. "C" is in neither language and
  // adds an empty string.
  EXPECT_EQ(texts.GetText("101") + texts.GetText("B") + texts.GetText("C"), "가B");
}

TEST(SlotSkin, FollowsTheSeasonUnlessItHasNoLookForIt) {
  TestApp app;
  Ref<SceneObject> object = SceneObject::Create("Tree");
  Ref<SceneObject> plain = SceneObject::Create("Plain", object),
                   lights = SceneObject::Create("Lights", object);
  // The object stays inactive while the component is added, so that the list is filled in before
  // activation applies a skin.
  object->SetActive(false);
  auto skin = object->AddComponent<GameObjectSkin>();
  skin->skinInfoList = {{{SkinType::None, plain}}, {{SkinType::Christmas, lights}}};
  object->SetActive(true);
  EXPECT_FALSE(lights->IsActive());
  Skin::SetGlobalSkin(Skin::ConvertToSkinType("CHRISTMAS"));
  EXPECT_TRUE(lights->IsActive());
  EXPECT_FALSE(plain->IsActive());
  // With no entry for None, the change of season finds nothing to switch to and the lights stay as
  // they were.
  skin->skinInfoList = {{{SkinType::Christmas, lights}}};
  Skin::SetGlobalSkin(SkinType::None);
  EXPECT_TRUE(lights->IsActive());
}

}  // namespace
}  // namespace slots
