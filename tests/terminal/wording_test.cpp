#include "app/texts/localize.h"
#include "engine/io/files.h"
#include "test_app.h"

namespace client {
namespace {

// The keys that a source file spells out: what it gives to LocalizeWapper, and every "TEXT_...".
// A key that ends with "_" is only the beginning of one.
std::set<std::string> KeysIn(std::string_view source) {
  std::set<std::string> keys;
  for (std::string_view mark : {"LocalizeWapper::GetString(", "LocalizeWapper::Format(", "\"TEXT_"})
    for (size_t at = source.find(mark); at != source.npos; at = source.find(mark, at + 1)) {
      size_t quote = mark[0] == '"' ? at : source.find_first_not_of(" \n", at + mark.size());
      if (source[quote] != '"') continue;
      std::string_view key = source.substr(quote + 1, source.find('"', quote + 1) - quote - 1);
      if (!key.ends_with('_') && key.find('{') == key.npos) keys.emplace(key);
    }
  return keys;
}

TEST(WordingTest, EveryKeyThatCodeNamesIsWordedInBothLanguages) {
  TestApp app;
  size_t keys = 0;
  for (const auto& file : std::filesystem::recursive_directory_iterator("src")) {
    if (file.path().extension() != ".cpp") continue;
    for (const std::string& key : KeysIn(*files::Read(file.path()))) {
      ++keys;
      for (std::string_view language : {"Korean", "English"})
        EXPECT_NE(Localization::Current().Translate(key, language), "")
            << file.path() << " names " << key << ", which has no " << language << " wording";
    }
  }
  EXPECT_GT(keys, 0u);
}

TEST(WordingTest, EnglishIsShownWhileTheClientGoesOnWithKorean) {
  TestApp app;
  app.SetLocale("en");
  Localization::Current().SetLanguage("Korean");
  EXPECT_EQ(LocalizeWapper::GetString("BUTTON_TEXT_CANCEL"), "Cancel");
  EXPECT_EQ(Localization::Current().LanguageCode(), "ko");  // what servers are told
  app.SetLocale("ko");
  EXPECT_EQ(LocalizeWapper::GetString("BUTTON_TEXT_CANCEL"), "취소");
}

}  // namespace
}  // namespace client
