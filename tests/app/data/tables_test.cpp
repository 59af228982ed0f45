/*
 * Checks how built-in resources and data tables are looked up, and what is remembered. Resources
 * come by path, with loads of the same path shared, while tables come out of bundles and stay for
 * the whole run once found. The remaining tests fill tables by hand and check how rows and fonts
 * are chosen and what an absent one gives.
 */
#include "app/assets/assets.h"
#include "app/assets/resources.h"
#include "app/data/game_code.h"
#include "app/data/local_tables.h"
#include "app/hub/managers.h"
#include "app/texts/font_table.h"
#include "engine/ui/font.h"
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
  auto load = [](ResourceMgr& from, std::vector<Ref<AudioClip>>& to) -> Routine {
    to.push_back(co_await from.GetAssetFromResourcesAsync<AudioClip>("Sfx/se_ui_button_02"));
  };
  RoutineHandle given = Forget(load(resources, loaded));  // up before it has loaded
  Forget(load(resources, loaded));
  Forget(load(resources, loaded));
  // The routine that asked first is stopped while the others wait for the same asset. They must
  // still get it, so two results arrive and not three.
  given.Stop();
  ASSERT_TRUE(app.Until([&] { return loaded.size() == 2; }, 1));
  EXPECT_TRUE(loaded[0]);
  EXPECT_EQ(loaded[0], loaded[1]);
  // The path is known by now, but as a sound, so asking for a font there gives nothing.
  EXPECT_FALSE(resources.GetAssetFromResources<Font>("Sfx/se_ui_button_02"));

  Ref<SceneObject> made = resources.InstantiateFromResources("Prefabs/SoundMan.prefab");
  EXPECT_FALSE(made) << "the path is the name";
  EXPECT_TRUE(app.TookError("there is no template SoundMan.prefab"));
  made = resources.InstantiateFromResources("Prefabs/SoundMan");
  EXPECT_EQ(made->name, "SoundMan");
}

// --- tables -------------------------------------------------------------------------------------

TEST(DataTables, AreFoundOnceTheirBundleIsThere) {
  TestApp app;
  // Nothing is found before the bundles are there, and that must not be remembered, or the call
  // after BringBundles would fail as well.
  EXPECT_FALSE(CountryCodeTable::Get());
  practice::ContentServer::Current().BringBundles();
  Ref<CountryCodeTable> countries = CountryCodeTable::Get();
  ASSERT_TRUE(countries);
  EXPECT_EQ(countries->GetFlagFileName("kr"), "flag_kr");
  EXPECT_EQ(countries->GetFlagFileName("xx"), "");
  Managers::AssetBundle().Clear();
  Managers::AssetBundle().ClearCaches();
  EXPECT_EQ(CountryCodeTable::Get(), countries) << "a table is kept for the run";
}

TEST(DataTables, RowsByTheirKeys) {
  TestApp app;
  Ref<RoomTitleDataTable> titles = MakeAsset<RoomTitleDataTable>();
  // An empty list gives an empty title and not an error.
  EXPECT_EQ(titles->GetRoomTitle(GAME_CODE_POKER), "");
  titles->RoomTitleList = {{"a", ""}, {"b", ""}};
  titles->BadugiTitleList = {{"c", ""}};
  std::set<std::string> given;
  // The title varies from call to call. With even odds, 50 draws leave out one of the two about
  // once in 2^49 runs.
  for (int i = 0; i < 50; ++i) given.insert(titles->GetRoomTitle(GAME_CODE_POKER));
  EXPECT_EQ(given, (std::set<std::string>{"a", "b"}));
  EXPECT_EQ(titles->GetRoomTitle(GAME_CODE_BADUKI), "c");

  Ref<TB_ItemUseRestrictionList> items = MakeAsset<TB_ItemUseRestrictionList>();
  items->Datas = {{.ItemID = 5, .Param1 = 1}, {.ItemID = 5}};
  // Two rows with the same ItemID are refused. The failed attempt leaves nothing behind, so the
  // table works once the second row is taken out.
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
  // Without a language the English font is given. A language that is asked for and not there
  // doesn't fall back to it, as the next line shows.
  EXPECT_EQ(table->GetFont(BebasNeue_Regular), latin);
  EXPECT_FALSE(table->GetFont(BebasNeue_Regular, "Korean"));
  EXPECT_FALSE(table->GetFont(FZLanTingHeiGBK_XB));
  // "latin" is used by both families, and the one listed first is returned.
  EXPECT_EQ(table->GetFontType("latin"), FZLanTingHeiGBK_Ra);
  EXPECT_EQ(table->GetFontType("other"), None);
}

}  // namespace
}  // namespace client
