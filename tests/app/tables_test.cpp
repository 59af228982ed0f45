/*
 * Checks what the app reads from its resources and tables, and the components that follow the
 * language. The first tests load assets and look up rows, with bundles brought in where a table
 * needs them. The later ones share a fixture with one scene object: they add components to it, let
 * a step start them, then change the language and compare what the engine's images, texts and
 * masks hold. Several tables are filled in by hand, so the expected values can be read off the
 * test itself.
 */
#include "app/assets.h"
#include "app/font_table.h"
#include "app/game_code.h"
#include "app/local_tables.h"
#include "app/localized_ui.h"
#include "app/managers.h"
#include "app/resources.h"
#include "engine/localization.h"
#include "engine/ui/font.h"
#include "engine/ui/image.h"
#include "engine/ui/particle_system.h"
#include "engine/ui/text.h"
#include "practice/content_server.h"
#include "test_app.h"

namespace client {
namespace {

// --- what is built in ---------------------------------------------------------------------------

TEST(Resources, ALoadIsSharedAndRemembered) {
  TestApp app;
  ResourceMgr& resources = Managers::Resource();
  EXPECT_FALSE(resources.GetAssetFromResources<AudioClip>("Sounds/none"));

  std::vector<Ref<AudioClip>> loaded;
  // The manager and the list go in as parameters because a coroutine keeps its parameters in its
  // own frame, while captures would live in the lambda object. Both are references, so loaded must
  // outlive the routines.
  auto load = [](ResourceMgr& from, std::vector<Ref<AudioClip>>& to) -> Routine {
    to.push_back(co_await from.GetAssetFromResourcesAsync<AudioClip>("Sfx/se_ui_button_02"));
  };
  // Three routines ask for the same path and the first is stopped at once. The shared load must
  // still finish for the other two, so the list ends with 2 entries and not 3.
  RoutineHandle given = Forget(load(resources, loaded));  // up before it has loaded
  Forget(load(resources, loaded));
  Forget(load(resources, loaded));
  given.Stop();
  ASSERT_TRUE(app.Until([&] { return loaded.size() == 2; }, 1));
  EXPECT_TRUE(loaded[0]);
  EXPECT_EQ(loaded[0], loaded[1]);
  // The path is remembered as an audio clip by now; asking for it as a font must give nothing
  // instead of the wrong type.
  EXPECT_FALSE(resources.GetAssetFromResources<Font>("Sfx/se_ui_button_02"));

  Ref<SceneObject> made = resources.InstantiateFromResources("Prefabs/SoundMan.prefab");
  EXPECT_FALSE(made) << "the path is the name";
  made = resources.InstantiateFromResources("Prefabs/SoundMan");
  EXPECT_EQ(made->name, "SoundMan");
}

// --- tables -------------------------------------------------------------------------------------

TEST(DataTables, AreFoundOnceTheirBundleIsThere) {
  TestApp app;
  // This early miss must not be remembered, or the Get after BringBundles would still find
  // nothing.
  EXPECT_FALSE(CountryCodeTable::Get());
  practice::ContentServer::Current().BringBundles();
  Ref<CountryCodeTable> countries = CountryCodeTable::Get();
  ASSERT_TRUE(countries);
  EXPECT_EQ(countries->GetFlagFileName("kr"), "flag_kr");
  EXPECT_EQ(countries->GetFlagFileName("xx"), "");
  // With the bundles and their caches emptied, only a reference kept elsewhere can give back the
  // same object.
  Managers::AssetBundle().Clear();
  Managers::AssetBundle().ClearCaches();
  EXPECT_EQ(CountryCodeTable::Get(), countries) << "a table is kept for the run";
}

TEST(DataTables, RowsByTheirKeys) {
  TestApp app;
  Ref<RoomTitleDataTable> titles = MakeAsset<RoomTitleDataTable>();
  EXPECT_EQ(titles->GetRoomTitle(GAME_CODE_POKER), "");
  titles->RoomTitleList = {{"a", ""}, {"b", ""}};
  titles->BadugiTitleList = {{"c", ""}};
  std::set<std::string> given;
  // The title is drawn at random from the list. If both are equally likely, 50 draws miss one of
  // them with a chance of 2 in 2^50, so the test is steady in practice.
  for (int i = 0; i < 50; ++i) given.insert(titles->GetRoomTitle(GAME_CODE_POKER));
  EXPECT_EQ(given, (std::set<std::string>{"a", "b"}));
  // Each game reads its own list: poker drew from RoomTitleList, this one from BadugiTitleList.
  EXPECT_EQ(titles->GetRoomTitle(GAME_CODE_BADUKI), "c");

  Ref<TB_ItemUseRestrictionList> items = MakeAsset<TB_ItemUseRestrictionList>();
  // Two rows share the key 5, and Dict throws rather than choose one. Once the second row is gone
  // the same object builds its dictionary, so the failed call must leave nothing half built
  // behind.
  items->Datas = {{.ItemID = 5, .Param1 = 1}, {.ItemID = 5}};
  EXPECT_THROW(items->Dict(), std::runtime_error);
  items->Datas.pop_back();
  EXPECT_EQ(items->Dict().at(5).Param1, 1);
}

TEST(FontTable, FontsByFamilyAndLanguage) {
  TestApp app;
  using enum FontTableData::FontType;
  Ref<FontTableData> table = MakeAsset<FontTableData>();
  Ref<Font> latin = MakeAsset<Font>("latin"), korean = MakeAsset<Font>("korean");
  table->Datas = {{FZLanTingHeiGBK_Ra, {{"English", latin}, {"Korean", korean}}},
                  {BebasNeue_Regular, {{"English", latin}}}};
  EXPECT_EQ(table->GetFont(FZLanTingHeiGBK_Ra, "Korean"), korean);
  // With no language named the English font is given. A language that is named but has no font
  // gives nothing, without falling back to English.
  EXPECT_EQ(table->GetFont(BebasNeue_Regular), latin);
  EXPECT_FALSE(table->GetFont(BebasNeue_Regular, "Korean"));
  EXPECT_FALSE(table->GetFont(FZLanTingHeiGBK_XB));
  // The way back goes by the name of the font, and an unknown name gives None.
  EXPECT_EQ(table->GetFontType("latin"), FZLanTingHeiGBK_Ra);
  EXPECT_EQ(table->GetFontType("other"), None);
}

// --- what follows the language ------------------------------------------------------------------

class LocalizedUiTest : public testing::Test {
 protected:
  TestApp app;
  Localization& all = Localization::Current();
  Ref<SceneObject> object = SceneObject::Create("title");
};

TEST_F(LocalizedUiTest, PicturesFallBackToTheDefaultLanguage) {
  Ref<Image> image = object->AddComponent<Image>();
  Ref<UILocalizeSprite> localized = object->AddComponent<UILocalizeSprite>();
  localized->target = image;
  // There is no picture for Korean, the language the app starts in, so the English one is expected
  // after the first step and again after the change to "ko".
  localized->data = {{"English", MakeAsset<Sprite>("en")},
                     {"Chinese (Simplified)", MakeAsset<Sprite>("cn")}};
  app.Step();
  EXPECT_EQ(image->overrideSprite->name, "en");
  all.SetLanguage("zh-CN");
  EXPECT_EQ(image->overrideSprite->name, "cn");
  // Emptied by hand to show whether Apply writes again while the language is the same.
  image->overrideSprite = nullptr;
  all.Apply();
  EXPECT_FALSE(image->overrideSprite) << "a language is applied once";
  all.SetLanguage("ko");
  EXPECT_EQ(image->overrideSprite->name, "en");
}

TEST_F(LocalizedUiTest, TextsTakeTheFontSizeAndSpacingOfTheLanguage) {
  Ref<Text> text = object->AddComponent<Text>();
  // The font is set before the step because the component works out its fontType from the font it
  // finds on the text.
  text->font =
      FontTableData::Instance().GetFont(FontTableData::FontType::FZLanTingHeiGBK_SB, "Korean");
  text->bestFit = true;
  Ref<UILocalizeTextSize> localized = object->AddComponent<UILocalizeTextSize>();
  // Each row holds language, size, smallest size and spacing. A spacing of 0 leaves the choice to
  // the language, 1.3 for Korean and 1.5 for English, while the 2 for Chinese is taken as it
  // stands.
  localized->data = {
      {"Korean", 16, 10, 0}, {"English", 17, 11, 0}, {"Chinese (Simplified)", 20, 12, 2}};
  app.Step();
  EXPECT_EQ(localized->fontType, FontTableData::FontType::FZLanTingHeiGBK_SB);
  struct {
    const char* language;
    std::string_view font;
    int size, min;
    float spacing;
  } cases[] = {{"ko", "KoreanSemiBold", 16, 10, 1.3f},
               {"en", "KoreanSemiBold", 17, 11, 1.5f},
               {"zh-CN", "ChineseSemiBold", 20, 12, 2},
               {"zh-TW", "ChineseSemiBold", 20, 12, 2}};  // has no size of its own
  for (auto& [language, font, size, min, spacing] : cases) {
    SCOPED_TRACE(language);
    all.SetLanguage(language);
    EXPECT_EQ(text->font->name, font);
    EXPECT_EQ(text->fontSize, size);
    EXPECT_EQ(text->bestFitMinSize, min);
    EXPECT_EQ(text->bestFitMaxSize, size);
    EXPECT_EQ(text->lineSpacing, spacing);
  }
}

TEST_F(LocalizedUiTest, MasksFollowAndParticlesStay) {
  Ref<LanguageSource> source = MakeAsset<LanguageSource>("Test");
  // The term gives a sprite name for each language, and the source also carries the sprites so
  // that those names can be found.
  source->terms["MASK"] = {{"Korean", "mask_ko"}, {"English", "mask_en"}};
  for (const char* name : {"mask_en", "mask_ko"}) source->assets.push_back(MakeAsset<Sprite>(name));
  all.AddSource(source);

  Ref<SoftMask> mask = object->AddComponent<SoftMask>();
  mask->source = MaskSource::Sprite;
  object->AddComponent<Localizer>()->term = "MASK";
  object->AddComponent<UILocalizeSoftMask>();
  Ref<ParticleSystem> particles = object->AddComponent<ParticleSystem>();
  object->AddComponent<PaticleShapeLocalizeSetter>()->termKey = "MASK";
  // The components start here, while the language is still Korean. The change to English then
  // reaches the mask, but the particles keep the sprite they started with.
  app.Step();
  all.SetLanguage("en");
  EXPECT_EQ(mask->sprite->name, "mask_en");
  EXPECT_EQ(particles->shapeSprite->name, "mask_ko");
}

TEST_F(LocalizedUiTest, AFontMadeAnewGetsTheCharactersOfEnabledTexts) {
  Ref<Font> font = MakeAsset<Font>("dynamic");
  Ref<SceneObject> objects[] = {object, SceneObject::Create("other")};
  // The letter is declared in the loop head and lives through all rounds, so the first text gets
  // "a" and the second "b".
  for (char32_t letter = 'a'; const Ref<SceneObject>& each : objects) {
    Ref<Text> text = each->AddComponent<Text>();
    text->font = font;
    text->fontSize = 20;
    text->text = std::string(1, static_cast<char>(letter++));
    each->AddComponent<CanvasTextUpdater>();
  }
  EXPECT_TRUE(font->GetGlyph('a', 20) && font->GetGlyph('b', 20));
  // The comparison gives 0 or 1 as index, so the texts become "ax" and "by". Nothing has asked the
  // font for the new letters yet.
  for (const Ref<SceneObject>& each : objects)
    each->GetComponent<Text>()->text += "xy"[each == objects[1]];
  // A disabled text must not answer the rebuild, so 'y' is missing until its object is enabled
  // again.
  objects[1]->SetActive(false);
  font->onTextureRebuilt.Raise();
  EXPECT_TRUE(font->GetGlyph('x', 20));
  EXPECT_FALSE(font->GetGlyph('y', 20));
  objects[1]->SetActive(true);
  EXPECT_TRUE(font->GetGlyph('y', 20));
}

}  // namespace
}  // namespace client
