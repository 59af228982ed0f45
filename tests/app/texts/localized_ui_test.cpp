/*
 * Checks the components that keep pictures, texts, masks and glyphs in step with the language, and
 * the developer popup that lists the localized texts. Each test starts in Korean with one scene
 * object, adds components, and lets a step start them before it changes the language. The popup
 * test builds a small canvas of its own and then drives the popup with buttons and keys.
 */
#include "app/texts/localized_ui.h"

#include "app/texts/localize_debug.h"
#include "engine/content/localization.h"
#include "engine/ui/button.h"
#include "engine/ui/dropdown.h"
#include "engine/ui/font.h"
#include "engine/ui/image.h"
#include "engine/ui/particle_system.h"
#include "engine/ui/text.h"
#include "test_app.h"

namespace client {
namespace {

// The app is the first member because the localization and the scene object are reached while it
// runs.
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
  // Korean is left out on purpose: both the first step and the later change to "ko" must end at
  // the English picture.
  localized->data = {{"English", MakeAsset<Sprite>("en")},
                     {"Chinese (Simplified)", MakeAsset<Sprite>("cn")}};
  app.Step();
  EXPECT_EQ(image->overrideSprite->name, "en");
  all.SetLanguage("zh-CN");
  EXPECT_EQ(image->overrideSprite->name, "cn");
  image->overrideSprite = nullptr;
  // The language hasn't changed since the last time, so the emptied picture has to stay empty.
  all.Apply();
  EXPECT_FALSE(image->overrideSprite) << "a language is applied once";
  all.SetLanguage("ko");
  EXPECT_EQ(image->overrideSprite->name, "en");
}

TEST_F(LocalizedUiTest, TextsTakeTheFontSizeAndSpacingOfTheLanguage) {
  Ref<Text> text = object->AddComponent<Text>();
  text->font =
      FontTableData::Instance().GetFont(FontTableData::FontType::FZLanTingHeiGBK_SB, "Korean");
  text->bestFit = true;
  Ref<UILocalizeTextSize> localized = object->AddComponent<UILocalizeTextSize>();
  // Only three languages have a row; "zh-TW" must take the one for Simplified Chinese. With best
  // fit on, the size also becomes the upper bound, so English ends with 11 to 17.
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
  source->terms["MASK"] = {{"Korean", "mask_ko"}, {"English", "mask_en"}};
  // The sprites bear the names used in the term, which is how a translated name leads to a
  // picture.
  for (const char* name : {"mask_en", "mask_ko"}) source->assets.push_back(MakeAsset<Sprite>(name));
  all.AddSource(source);

  Ref<SoftMask> mask = object->AddComponent<SoftMask>();
  mask->source = MaskSource::Sprite;
  object->AddComponent<Localizer>()->term = "MASK";
  object->AddComponent<UILocalizeSoftMask>();
  Ref<ParticleSystem> particles = object->AddComponent<ParticleSystem>();
  object->AddComponent<PaticleShapeLocalizeSetter>()->termKey = "MASK";
  app.Step();
  all.SetLanguage("en");
  EXPECT_EQ(mask->sprite->name, "mask_en");
  // Still the Korean sprite from the step above, because the particles don't follow a later
  // change.
  EXPECT_EQ(particles->shapeSprite->name, "mask_ko");
}

TEST_F(LocalizedUiTest, AFontMadeAnewGetsTheCharactersOfEnabledTexts) {
  Ref<Font> font = MakeAsset<Font>("dynamic");
  Ref<SceneObject> objects[] = {object, SceneObject::Create("other")};
  for (char32_t letter = 'a'; const Ref<SceneObject>& each : objects) {
    Ref<Text> text = each->AddComponent<Text>();
    text->font = font;
    text->fontSize = 20;
    text->text = std::string(1, static_cast<char>(letter++));
    each->AddComponent<CanvasTextUpdater>();
  }
  // The letters are in the font without any step, as soon as the components are added.
  EXPECT_TRUE(font->GetGlyph('a', 20) && font->GetGlyph('b', 20));
  for (const Ref<SceneObject>& each : objects)
    each->GetComponent<Text>()->text += "xy"[each == objects[1]];
  objects[1]->SetActive(false);
  // Stands for the font throwing its glyphs away. Only the enabled text asks again, so 'x' arrives
  // and 'y' does not.
  font->onTextureRebuilt.Raise();
  EXPECT_TRUE(font->GetGlyph('x', 20));
  EXPECT_FALSE(font->GetGlyph('y', 20));
  objects[1]->SetActive(true);
  EXPECT_TRUE(font->GetGlyph('y', 20));
}

TEST_F(LocalizedUiTest, TheDeveloperSeesWhereEachTextIs) {
  Ref<Localizer> first, second;
  Ref<SceneObject> canvas = SceneObject::Create("Canvas");
  // Each pair says where to keep the localizer and which term it shows. The object is named after
  // the term, which is why the popup's path later reads "Canvas/BUTTON_TEXT_CANCEL".
  for (auto [to, term] : {std::pair(&first, "BUTTON_TEXT_OK"), {&second, "BUTTON_TEXT_CANCEL"}}) {
    Ref<SceneObject> text = SceneObject::Create(term, canvas);
    text->AddComponent<Text>();
    *to = text->AddComponent<Localizer>();
    (*to)->term = term;
    (*to)->Apply();
  }
  // Set before the popup opens, so that its values are "OK" and "Cancel" rather than Korean texts.
  all.SetLanguage("en");
  LocalizeDebug& popup = app.Open<LocalizeDebug>();
  app.Step(2);
  EXPECT_EQ(popup.components.size(), 2u);
  EXPECT_EQ(popup.value->text, "OK");
  // At the first entry there is nothing to the left, and at the second and last nothing to the
  // right, so that button is hidden.
  EXPECT_FALSE(popup.btnLeft->object->IsActive());
  app.Press(popup.btnRight);
  app.Step();
  EXPECT_EQ(popup.value->text, "Cancel");
  EXPECT_EQ(popup.pos->text, "Canvas/BUTTON_TEXT_CANCEL");
  EXPECT_FALSE(popup.btnRight->object->IsActive());

  // D makes the texts show their keys, and F brings the translations back.
  Input::Current().PressKey(Key('D'));
  app.Step(3);
  EXPECT_EQ(first->ShownText(), "BUTTON_TEXT_OK");
  Input::Current().PressKey(Key('F'));
  app.Step(3);
  EXPECT_EQ(first->ShownText(), "OK");
  // Destroyed at once, so both localizers are gone before E is pressed. The popup must then cope
  // with an empty list: no value and no dropdown.
  canvas->DestroyNow();
  Input::Current().PressKey(Key('E'));
  app.Step(3);
  EXPECT_EQ(popup.value->text, "");
  EXPECT_FALSE(popup.ddKey->object->IsActive());
}

}  // namespace
}  // namespace client
