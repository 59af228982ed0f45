/*
 * Checks term lookup, language switching, table import and scene-bound sources through the shared
 * Localization object. The fixture registers one small source, and the tests change that source
 * directly or by import, then read the result back through the shared object without registering
 * it again. A lookup without an answer gives an empty string, while an import gives an empty
 * string when it succeeds.
 */
#include "engine/content/localization.h"

#include "engine/platform/device.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "test_app.h"

namespace engine {
namespace {

class LocalizationTest : public testing::Test {
 protected:
  TestApp app;
  Localization& all = Localization::Current();
  Ref<LanguageSource> source = MakeAsset<LanguageSource>("Test");

  LocalizationTest() {
    // Klingon is listed but no term has a text for it, so a known language can be tested with an
    // empty answer.
    source->languages = {{"English", "en"}, {"Korean", "ko"}, {"Klingon", "tlh"}};
    source->terms["HELLO"] = {{"English", "Hello"}, {"Korean", "안녕"}};
    source->terms["PICTURE"] = {{"English", "flag_en"}, {"Korean", "flag_ko"}};
    all.AddSource(source);
  }
};

TEST_F(LocalizationTest, TheDeviceChoosesTheFirstLanguage) {
  // Korean is chosen although English is listed first, so the order of the list does not decide.
  EXPECT_EQ(all.LanguageName(), "Korean");
  EXPECT_EQ(all.CultureName(), "ko-KR");
  EXPECT_EQ(all.Translate("HELLO"), "안녕");
  EXPECT_EQ(all.Translate("HELLO", "English"), "Hello");
  EXPECT_EQ(all.Translate("HELLO", "Klingon"), "");
  EXPECT_EQ(all.Translate("BYE"), "");
  EXPECT_EQ(all.FindLanguage("tlh"), "Klingon");
  EXPECT_EQ(all.FindLanguage("xx"), "");
}

TEST_F(LocalizationTest, WhatIsShownFollowsTheLanguage) {
  for (const char* name : {"flag_en", "flag_ko"}) source->assets.push_back(MakeAsset<Sprite>(name));
  Ref<SceneObject> object = SceneObject::Create("title");
  Ref<Text> text = object->AddComponent<Text>();
  Ref<Localizer> localizer = object->AddComponent<Localizer>();
  localizer->term = "HELLO";
  localizer->Apply();
  EXPECT_EQ(text->text, "안녕");

  // The language is set by its code, and the text changes without another Apply.
  EXPECT_TRUE(all.SetLanguage("en"));
  EXPECT_EQ(text->text, "Hello");
  EXPECT_FALSE(all.SetLanguage("xx"));
  EXPECT_EQ(all.LanguageName(), "English");

  // The handler runs after translation is filled and before it is shown, so "Hello" is shown as
  // "Hello!".
  localizer->onLocalize.Add([&] { localizer->translation += "!"; });
  localizer->Apply();
  EXPECT_EQ(text->text, "Hello!");
  localizer->ShowTerm();
  EXPECT_EQ(localizer->ShownText(), "HELLO");

  Ref<Image> image = object->AddComponent<Image>();
  // Left in place, the handler would turn the sprite name into "flag_en!", which matches no asset.
  localizer->onLocalize.Clear();
  localizer->term = "PICTURE";
  localizer->Apply();
  EXPECT_EQ(image->sprite->name, "flag_en");
}

TEST_F(LocalizationTest, TablesAreMergedOrReplaceAll) {
  EXPECT_EQ(source->ImportCsv("\xEF\xBB\xBFKey,Type,Desc,English [en],Korean,French [fr]\r\n"
                              "HELLO,Text,greeting,\"Hi, \"\"you\"\"\n!\",,Salut\n"
                              "NEW,,,new,새로,\n"
                              ",,,nothing\n"
                              "SHORT,Text"),
            "");
  EXPECT_EQ(all.Translate("HELLO", "English"), "Hi, \"you\"\n!");
  EXPECT_EQ(all.Translate("HELLO"), "안녕") << "an empty text keeps the one that is there";
  EXPECT_EQ(all.Translate("NEW"), "새로");
  EXPECT_EQ(all.FindLanguage("fr"), "French");

  using enum LanguageSource::Update;
  // Replace is the harder case, since a table that failed halfway could already have cleared the
  // old terms.
  for (const char* broken :
       {"", "HELLO,Hi\n", "Key,English\nHELLO,\"Hi", "Key,English\nA,\"b\"c\n"})
    EXPECT_NE(source->ImportCsv(broken, Replace), "") << broken;
  EXPECT_EQ(all.Translate("NEW"), "새로") << "a broken table changes nothing";

  EXPECT_EQ(source->ImportCsv("Key;English\nONLY;one", Replace, ';'), "");
  EXPECT_EQ(source->terms.size(), 1u);
  EXPECT_EQ(all.Translate("ONLY", "English"), "one");
}

TEST_F(LocalizationTest, ASourceInASceneCountsWhileItIsThere) {
  Ref<LanguageSource> remote = MakeAsset<LanguageSource>("Remote");
  remote->terms["LATE"] = {{"Korean", "늦게"}};
  Ref<SceneObject> original = SceneObject::Create("Remote");
  original->AddComponent<LanguageSourceObject>()->source = remote;
  EXPECT_EQ(all.Translate("LATE"), "");
  // The original got its source after AddComponent and does not count; the copy has the field from
  // the start and counts at once.
  Ref<SceneObject> copy = Instantiate(original);
  EXPECT_EQ(all.Translate("LATE"), "늦게");
  copy->DestroyNow();
  EXPECT_EQ(all.Translate("LATE"), "");
}

}  // namespace
}  // namespace engine
