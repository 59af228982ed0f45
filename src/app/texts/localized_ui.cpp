/*
 * Fits pictures, fonts, text sizes, masks and particles to the current language. The sprite and
 * text size components apply themselves at the start and again on OnLocalize, and TakeLanguage
 * lets them go on only if the language has changed. The soft mask follows its own Localizer
 * instead, and the particle shape is set once. CanvasTextUpdater stands apart: it asks the font
 * for a text's characters again when the font's texture is rebuilt, and the enabled ones share a
 * list for RefreshAll.
 */
#include "app/texts/localized_ui.h"

#include "engine/content/localization.h"
#include "engine/ui/font.h"
#include "engine/ui/image.h"
#include "engine/ui/particle_system.h"
#include "engine/ui/text.h"

namespace client {

FIELDS(UILocalizeSprite::Data, language, sprite)
FIELDS(UILocalizeSprite, target, data, defaultLanguage)
FIELDS(UILocalizeTextSize::Data, language, fontSize, fontMinSize, fontLineSpacing)
FIELDS(UILocalizeTextSize, MIN_FONT_SIZE, DEFAULT_SMALL_FONT, DEFAULT_SMALL_FONT_LINE_SPACING,
       DEFAULT_NORMAL_FONT_LINE_SPACING, fontType, data, targetText)
FIELDS(UILocalizeSoftMask, softMask, localize)
FIELDS(PaticleShapeLocalizeSetter, termKey)
FIELDS(CanvasTextUpdater, target)

namespace {

template <class T>
const T* FindLanguage(const std::vector<T>& data, std::string_view language) {
  auto found = std::ranges::find(data, language, &T::language);
  return found == data.end() ? nullptr : &*found;
}

// Whether the language is another one than was shown.
bool TakeLanguage(std::string& current) {
  const std::string& language = Localization::Current().LanguageName();
  // Nothing is recorded for an empty name, so a later OnLocalize can still get through.
  if (language.empty() || language == current) return false;
  current = language;
  return true;
}

}  // namespace

// --- pictures -----------------------------------------------------------------------------------

void UILocalizeSprite::OnStarted() {
  Localization::Current().OnLocalize.Add(this, &UILocalizeSprite::Apply);
  Apply();
}

void UILocalizeSprite::Apply() {
  // The target is tested first because TakeLanguage records the language: without a target it
  // would mark as shown what was not.
  if (!target || !TakeLanguage(currentLanguage)) return;
  const Data* own = FindLanguage(data, currentLanguage);
  if (!own) own = FindLanguage(data, defaultLanguage);
  // Without a row for either language the picture stays as it was.
  if (own) target->overrideSprite = own->sprite;
}

// --- texts --------------------------------------------------------------------------------------

void UILocalizeTextSize::OnCreated() {
  if (!targetText) targetText = GetComponent<Text>();
  // A type that is already set wins. Otherwise it follows from the font the text has now, so this
  // has to run before Apply puts in another one.
  if (fontType == FontTableData::FontType::None && targetText && targetText->font)
    fontType = FontTableData::Instance().GetFontType(targetText->font->name);
}

void UILocalizeTextSize::OnStarted() {
  Localization::Current().OnLocalize.Add(this, &UILocalizeTextSize::Apply);
  Apply();
}

void UILocalizeTextSize::Apply() {
  if (!TakeLanguage(currentLanguage)) return;
  OnCreated();  // the text may have come later
  if (!targetText) return;
  // Without a font for the language the old one stays, and the size is still applied.
  if (Ref<Font> font = FontTableData::Instance().GetFont(fontType, currentLanguage))
    targetText->font = font;
  ApplySize();
}

void UILocalizeTextSize::ApplySize() {
  const Data* own = FindLanguage(data, currentLanguage);
  // There is no default language here, unlike for pictures: without a row, size and spacing stay.
  if (!own) return;
  targetText->fontSize = own->fontSize;
  // Best fit chooses between its own two bounds, so these have to follow the language as well.
  if (targetText->bestFit) {
    targetText->bestFitMinSize = own->fontMinSize;
    targetText->bestFitMaxSize = own->fontSize;
  }
  // A spacing below 0.01 counts as not set, and the size decides: with the defaults, 16 gets 1.3
  // and 17 gets 1.5.
  if (own->fontLineSpacing >= 0.01f)
    targetText->lineSpacing = own->fontLineSpacing;
  else
    targetText->lineSpacing = own->fontSize > DEFAULT_SMALL_FONT ? DEFAULT_NORMAL_FONT_LINE_SPACING
                                                                 : DEFAULT_SMALL_FONT_LINE_SPACING;
}

// --- masks and particles ------------------------------------------------------------------------

void UILocalizeSoftMask::OnCreated() {
  if (!softMask) softMask = GetComponent<SoftMask>();
  if (!localize) localize = GetComponent<Localizer>();
  // Refresh is not called here, so the mask first changes when the localizer next reports a
  // translation.
  if (localize) localize->onLocalize.Add(this, &UILocalizeSoftMask::Refresh);
}

void UILocalizeSoftMask::Refresh() {
  if (!softMask || !localize || softMask->source != MaskSource::Sprite) return;
  const std::string& name = localize->translation;
  // Comparing names saves the search for an asset that is already in place.
  if (!softMask->sprite || softMask->sprite->name != name)
    softMask->sprite = Localization::Current().FindAsset<Sprite>(name);
}

void PaticleShapeLocalizeSetter::OnStarted() {
  GetComponent<ParticleSystem>()->shapeSprite =
      Localization::Current().TranslateAsset<Sprite>(termKey);
}

// --- fonts --------------------------------------------------------------------------------------

namespace {
struct EnabledUpdaters {
  std::vector<Ref<CanvasTextUpdater>> list;
};
}  // namespace

void CanvasTextUpdater::OnCreated() {
  if (!target) target = GetComponent<Text>();
  if (!target) LogError("can't find Canvas Text component.");
}

void CanvasTextUpdater::OnEnabled() {
  if (!target) return;
  RunState<EnabledUpdaters>().list.push_back(this);
  // The text may get another font while this is enabled, for example from UILocalizeTextSize.
  // OnDisabled has to leave the font that was joined here, so it is remembered.
  font_ = target->font;
  if (font_) font_->onTextureRebuilt.Add(this, &CanvasTextUpdater::RefreshFont);
  RefreshFont();
}
void CanvasTextUpdater::OnDisabled() {
  // An updater without a target was not added by OnEnabled; erase then finds nothing.
  std::erase(RunState<EnabledUpdaters>().list, this);
  if (font_) font_->onTextureRebuilt.Remove(this, &CanvasTextUpdater::RefreshFont);
}

void CanvasTextUpdater::RefreshFont() {
  if (target && target->font) target->font->RequestCharacters(target->text, target->fontSize);
}
void CanvasTextUpdater::RefreshAll() {
  for (const Ref<CanvasTextUpdater>& updater : RunState<EnabledUpdaters>().list)
    updater->RefreshFont();
}

}  // namespace client
