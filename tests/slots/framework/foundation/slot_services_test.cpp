#include "engine/io/files.h"
#include "engine/ui/camera.h"
#include "slots/framework/foundation/assets/asset_bundle_system.h"
#include "slots/framework/foundation/display/skin.h"
#include "slots/framework/foundation/localization_system.h"
#include "slots/framework/foundation/screen_system.h"
#include "slots/framework/foundation/sound/sound_player.h"
#include "test_app.h"

namespace slots {
namespace {

TEST(SlotBundles, WhoAsksForOneThatIsBeingLoadedWaitsWithTheOthers) {
  std::string folder = testing::TempDir() + "/slot_services";
  files::Write(folder + "/slot_1012.jsonc",
               R"({"bundle": "slot_1012", "templates": {"SlotMachine": {}}})");
  TestApp app({.contentFolder = folder});
  AssetBundleSystem& system = AssetBundleSystem::Instance();
  system.Initialize({.retry = 2, .interval = 0.5f});
  std::string path = files::DataFolder() + "/slot_1012.ludra3d";
  auto load = [&](std::string name) { return system.Load("file://" + path, std::move(name)); };

  double begin = Clock::Game();
  Ref<AssetBundle> first, second;
  auto wait = [](Task<Ref<AssetBundle>> task, Ref<AssetBundle>& to) -> Routine {
    to = co_await std::move(task);
  };
  RoutineHandle missing = Forget(wait(load("slot_1012"), first));
  EXPECT_TRUE(app.Until([&] { return !missing; }));
  EXPECT_FALSE(first);
  EXPECT_GE(Clock::Game() - begin, 1);  // it was tried twice

  files::Write(path, engine::AssetBundle::MakeFile("slot_1012"));
  Forget(wait(load("slot_1012"), first));
  Forget(wait(load("slot_1012"), second));
  EXPECT_TRUE(app.Until([&] { return first && second; }));
  EXPECT_EQ(first, second);
  EXPECT_TRUE(first->ContainsAssetName("SLOTMACHINE"));
  EXPECT_TRUE(first->Instantiate("slotmachine"));
  EXPECT_FALSE(first->Instantiate("NoSuchThing"));
  system.UnloadAll(true);
  EXPECT_FALSE(first);
}

TEST(SlotScreen, WideScreensGetPillars) {
  TestApp app;
  Ref<Camera> camera = SceneObject::Create("Camera")->AddComponent<Camera>();
  camera->object->AddComponent<LetterBoxCamera>();
  app.Step();  // it registers before there is a letterbox
  ScreenSystem& screen = ScreenSystem::Instance();
  screen.Initialize(true);
  using Box = ScreenSystem::LetterBox;
  screen.SetLetterBox({{Box::Condition::Greater, {2.055f, 1}, Box::BoxMode::Pillar}});
  EXPECT_FALSE(screen.IsLetterBoxActive());  // 16:9

  Screen::Current().width = 2400;
  Screen::Current().height = 1080;
  app.Step();
  EXPECT_TRUE(screen.IsLetterBoxActive());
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
  float Volume(std::string_view key) {
    Ref<AudioSource> source = system.GetAudioSource(key);
    return source ? source->volume : -1;
  }
};

TEST(SlotSounds, PlayAsOftenAsAskedAndOneMusicAtATime) {
  Sounds t;
  t.system.Play("three", {.clip = t.Clip(2), .repeat = 3});
  t.system.Play("three", {.clip = t.Clip(2), .repeat = 3});  // within the frame: the same one
  t.app.Run(5.8);
  EXPECT_TRUE(t.system.IsInPlay("three"));
  t.app.Run(0.4);
  EXPECT_FALSE(t.system.IsInPlay("three"));

  t.system.Play("a", {.clip = t.Clip(9), .type = SoundPlayType::Loop, .fadeOut = 1, .isBgm = true});
  t.system.Play("b", {.clip = t.Clip(9), .type = SoundPlayType::Loop, .isBgm = true});
  EXPECT_FALSE(t.system.IsInPlay("a"));
  t.app.Run(20);
  EXPECT_TRUE(t.system.IsInPlay("b"));
  t.system.SetBgmVolumeLimit(0.5f);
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
  t.system.TurnDownWholeVolume(1, 0.1f, 0.3f);
  t.app.Run(0.2);
  EXPECT_FLOAT_EQ(t.Volume("low"), 0.3f);
  EXPECT_EQ(t.Volume("deep"), 1);
  t.system.Play("new", {.clip = t.Clip(99)});
  EXPECT_EQ(t.Volume("new"), 0);
  t.system.RestoreWholeVolume(1, 0.35f, 0.4f);
  t.app.Run(0.3);
  EXPECT_FLOAT_EQ(t.Volume("low"), 0.3f);
  t.app.Run(0.5);
  EXPECT_EQ(t.Volume("low"), 1);
  EXPECT_EQ(t.Volume("new"), 1);
}

TEST(SlotTexts, AnotherLanguageStandsInForWhatIsMissing) {
  TestApp app;
  LocalizationSystem& texts = LocalizationSystem::Instance();
  texts.AddScript("a", R"([{"lang": "Korean", "text": [{"id": 101, "value": "가"}]},
                           {"lang": "English", "text": [{"id": "101", "value": "A"},
                                                        {"id": "B", "value": "B"}]}])");
  texts.SetLanguage("Korean");
  EXPECT_EQ(texts.GetText("101") + texts.GetText("B"), "가");
  texts.SetFallbackLanguage("English");
  EXPECT_EQ(texts.GetText("101") + texts.GetText("B") + texts.GetText("C"), "가B");
}

TEST(SlotSkin, FollowsTheSeasonUnlessItHasNoLookForIt) {
  TestApp app;
  Ref<SceneObject> object = SceneObject::Create("Tree");
  Ref<SceneObject> plain = SceneObject::Create("Plain", object),
                   lights = SceneObject::Create("Lights", object);
  object->SetActive(false);
  auto skin = object->AddComponent<GameObjectSkin>();
  skin->skinInfoList = {{SkinType::None, plain}, {SkinType::Christmas, lights}};
  object->SetActive(true);
  EXPECT_FALSE(lights->IsActive());
  Skin::SetGlobalSkin(Skin::ConvertToSkinType("CHRISTMAS"));
  EXPECT_TRUE(lights->IsActive());
  EXPECT_FALSE(plain->IsActive());
  skin->skinInfoList = {{SkinType::Christmas, lights}};
  Skin::SetGlobalSkin(SkinType::None);
  EXPECT_TRUE(lights->IsActive());
}

}  // namespace
}  // namespace slots
