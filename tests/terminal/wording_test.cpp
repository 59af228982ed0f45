#include "app/texts/localize.h"
#include "engine/content/word_table.h"
#include "engine/io/files.h"
#include "engine/text/text.h"
#include "engine/ui/caption.h"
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

// The texts in quotes from there up to a closing bracket or `end`, whichever comes first.
std::vector<std::string> QuotedFrom(std::string_view source, size_t at, char end) {
  std::vector<std::string> texts;
  for (int depth = 1; at < source.size() && depth > 0 && source[at] != end; ++at) {
    if (source[at] == '(') ++depth;
    if (source[at] == ')') --depth;
    if (source[at] != '"') continue;
    std::string text;
    for (++at; source[at] != '"'; ++at) text += source[at] == '\\' ? source[++at] : source[at];
    texts.push_back(std::move(text));
  }
  return texts;
}

// What a source file or a layout shows in English alone.
std::set<std::string> WordsIn(const std::filesystem::path& path) {
  const std::string source = *files::Read(path);
  std::set<std::string> all;
  auto collect = [&](std::initializer_list<std::string_view> marks, char end) {
    for (std::string_view mark : marks)
      for (size_t at = source.find(mark); at != source.npos; at = source.find(mark, at + 1))
        for (std::string& text : QuotedFrom(source, at + mark.size(), end))
          all.insert(std::move(text));
  };
  if (path.extension() == ".cpp") collect({"Say(", "out.Line(", "out.Add("}, ';');
  if (path.extension() == ".jsonc") collect({"\"text\": ", "\"words\": ", "\"hint\": "}, ',');
  // The name of a machine stays as it is, and data and the names of objects aren't shown.
  std::erase_if(all, [&](const std::string& words) {
    static const text::Pattern kNoWords("^[a-z]+[A-Z][A-Za-z]*$|\"");
    return kNoWords.Matches(words) || source.find("\"name\": \"" + words + '"') != source.npos;
  });
  return all;
}

TEST(WordingTest, WordsWithoutAKeyHaveTheirKorean) {
  TestApp app;
  app.SetLocale("ko");
  static const text::Pattern kPlace("[{][0-9][^}]*[}]"), kWord("[A-Za-z]{2,}"), kKorean("[가-힣]");
  size_t known = 0;
  for (const char* folder : {"src", "content"})
    for (const auto& file : std::filesystem::recursive_directory_iterator(folder)) {
      const std::string path = file.path();
      if (!file.is_regular_file() ||
          std::ranges::any_of(std::array{"develop", "devtools", "console"},
                              [&](const char* part) { return path.find(part) != path.npos; }))
        continue;
      for (const std::string& words : WordsIn(path)) {
        // As it may be shown: with a number in each place, and one behind "Pot ".
        const std::string sample = kPlace.Replace(words, "7") + (words.ends_with(' ') ? "7" : "");
        if (!kWord.Matches(sample) || kKorean.Matches(words) || words == kDisabledHint ||
            words.find("$item") != words.npos || !Localization::Current().Translate(words).empty())
          continue;
        known += Say(words) != words || Say(sample) != sample;
        EXPECT_TRUE(Say(words) != words || Say(sample) != sample)
            << path << ": no table has the Korean of \"" << words << "\"";
      }
    }
  EXPECT_GT(known, 0u);
  for (const auto& [name, command] : AddedCommand::All())
    if (!name.starts_with("test"))
      EXPECT_TRUE(kKorean.Matches(Say(std::string(command.help)))) << "\"help\" on " << name;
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
