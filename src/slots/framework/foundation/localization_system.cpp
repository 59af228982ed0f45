#include "slots/framework/foundation/localization_system.h"

#include "engine/text/format.h"
#include "engine/text/json.h"
#include "engine/ui/image.h"
#include "engine/ui/renderer.h"
#include "engine/ui/text.h"

namespace slots {

FIELDS(LocalizationScript, id, clearOnDestory, jsonScript)
FIELDS(LocalizationBehaviour)
FIELDS(LocalizationTextUI, id, text)
FIELDS(LocalizationBaseSprite::SpriteInfo, language, sprite)
FIELDS(LocalizationBaseSprite, spriteInfos)
FIELDS(LocalizationImage, image)
FIELDS(LocalizationSpriteRenderer, spriteRenderer)

// [{"lang": "Korean", "text": [{"id": "TITLE", "value": "..."}]}]. Of duplicates the first
// counts.
void LocalizationSystem::AddScript(std::string_view id, std::string_view json) {
  if (std::ranges::count(scripts_, id, &Script::id) > 0) {
    LogWarning(Format("LocalizationSystem - 같은 ID가 존재함 : {0}", id));
    return;
  }
  Script script{std::string(id), {}};
  for (const Json& language : Json::Parse(json)) {
    auto [texts, isNew] = script.languages.try_emplace(language.At("lang").Text());
    if (!isNew) {
      LogWarning(
          Format("LocalizationSystem - 해당 ID의 같은 lang 정보가 존재함 : {0}", texts->first));
      continue;
    }
    for (const Json& text : language.At("text"))
      if (!texts->second.emplace(text.At("id").Text(), text.At("value").Text()).second)
        LogWarning(
            Format("LocalizationSystem - 같은 text id가 존재함 : {0}", text.At("id").Text()));
  }
  scripts_.push_back(std::move(script));
  LogInfo(Format("LocalizationSystem - Script Added : {0}", id));
}
void LocalizationSystem::RemoveScript(std::string_view id) {
  if (std::erase_if(scripts_, [&](const Script& script) { return script.id == id; }) > 0)
    LogInfo(Format("LocalizationSystem - Script Removed : {0}", id));
}

void LocalizationSystem::SetLanguage(SystemLanguage language) {
  if (language == language_) return;
  language_ = language;
  onLanguageChanged(language_);
}

// Only the first script that has the language is searched.
const std::string* LocalizationSystem::Find(std::string_view language, std::string_view id) const {
  if (language.empty() || id.empty()) return nullptr;
  for (const Script& script : scripts_)
    if (auto texts = script.languages.find(language); texts != script.languages.end()) {
      auto found = texts->second.find(id);
      return found == texts->second.end() ? nullptr : &found->second;
    }
  return nullptr;
}
std::string LocalizationSystem::GetText(std::string_view id) const {
  bool hasFallback = fallbackLanguage_ != SystemLanguage::Unknown;
  return GetText(EnumName(language_), hasFallback ? EnumName(fallbackLanguage_) : "", id);
}
std::string LocalizationSystem::GetText(std::string_view language,
                                        std::string_view fallbackLanguage,
                                        std::string_view id) const {
  const std::string* found = Find(language, id);
  if (!found) found = Find(fallbackLanguage, id);
  return found ? *found : std::string();
}

// --- components ---------------------------------------------------------------------------------

void LocalizationScript::OnCreated() {
  if (id.empty()) id = std::to_string(InstanceId());
  if (jsonScript) LocalizationSystem::Instance().AddScript(id, jsonScript->text);
}
void LocalizationScript::OnDestroyed() {
  if (jsonScript && clearOnDestory) LocalizationSystem::Instance().RemoveScript(id);
}

void LocalizationBehaviour::OnStarted() {
  Initialize();
  LocalizationSystem& system = LocalizationSystem::Instance();
  system.onLanguageChanged.Add(this, &LocalizationBehaviour::OnLanguageChanged);
  OnLanguageChanged(system.Language());
}

void LocalizationTextUI::Initialize() {
  if (!text) text = GetComponent<Text>();
}
void LocalizationTextUI::OnLanguageChanged(SystemLanguage) {
  if (text) text->text = LocalizationSystem::Instance().GetText(id);
}

void LocalizationBaseSprite::OnLanguageChanged(SystemLanguage language) {
  auto spriteOf = [this](SystemLanguage wanted) {
    auto info = std::ranges::find(spriteInfos, wanted, &SpriteInfo::language);
    return info == spriteInfos.end() ? Ref<Sprite>() : info->sprite;
  };
  Ref<Sprite> sprite = spriteOf(language);
  SystemLanguage fallback = LocalizationSystem::Instance().FallbackLanguage();
  OnSpriteChanged(sprite || fallback == SystemLanguage::Unknown ? sprite : spriteOf(fallback));
}

void LocalizationImage::Initialize() {
  if (!image) image = GetComponent<Image>();
}
void LocalizationImage::OnSpriteChanged(Ref<Sprite> sprite) {
  if (image) image->sprite = sprite;
}

void LocalizationSpriteRenderer::Initialize() {
  if (!spriteRenderer) spriteRenderer = GetComponent<SpriteRenderer>();
}
void LocalizationSpriteRenderer::OnSpriteChanged(Ref<Sprite> sprite) {
  if (spriteRenderer) spriteRenderer->sprite = sprite;
}

}  // namespace slots
