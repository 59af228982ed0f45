#pragma once
#include "engine/content/assets.h"
#include "slots/framework/foundation/singletons.h"

namespace slots {

// Scripts name a language by its name here; layouts store its number.
enum class SystemLanguage {
  Afrikaans,
  Arabic,
  Basque,
  Belarusian,
  Bulgarian,
  Catalan,
  Chinese,
  Czech,
  Danish,
  Dutch,
  English,
  Estonian,
  Faroese,
  Finnish,
  French,
  German,
  Greek,
  Hebrew,
  Hungarian,
  Icelandic,
  Indonesian,
  Italian,
  Japanese,
  Korean,
  Latvian,
  Lithuanian,
  Norwegian,
  Polish,
  Portuguese,
  Romanian,
  Russian,
  SerboCroatian,
  Slovak,
  Slovenian,
  Spanish,
  Swedish,
  Thai,
  Turkish,
  Ukrainian,
  Vietnamese,
  ChineseSimplified,
  ChineseTraditional,
  Unknown
};
ENUM_NAMES(SystemLanguage, Afrikaans, Arabic, Basque, Belarusian, Bulgarian, Catalan, Chinese,
           Czech, Danish, Dutch, English, Estonian, Faroese, Finnish, French, German, Greek, Hebrew,
           Hungarian, Icelandic, Indonesian, Italian, Japanese, Korean, Latvian, Lithuanian,
           Norwegian, Polish, Portuguese, Romanian, Russian, SerboCroatian, Slovak, Slovenian,
           Spanish, Swedish, Thai, Turkish, Ukrainian, Vietnamese, ChineseSimplified,
           ChineseTraditional, Unknown)

// The texts that slot bundles carry themselves, by language and id.
class LocalizationSystem : public Singleton<LocalizationSystem> {
 public:
  Event<SystemLanguage> onLanguageChanged;

  void AddScript(std::string_view id, std::string_view json);
  void RemoveScript(std::string_view id);

  SystemLanguage Language() const { return language_; }
  void SetLanguage(SystemLanguage language);
  SystemLanguage FallbackLanguage() const { return fallbackLanguage_; }  // Unknown: there is none
  void SetFallbackLanguage(SystemLanguage language) { fallbackLanguage_ = language; }

  std::string GetText(std::string_view id) const;  // empty without a translation
  std::string GetText(std::string_view language, std::string_view fallbackLanguage,
                      std::string_view id) const;

 private:
  using Texts = std::map<std::string, std::string, std::less<>>;
  struct Script {
    std::string id;
    std::map<std::string, Texts, std::less<>> languages;
  };
  const std::string* Find(std::string_view language, std::string_view id) const;

  SystemLanguage language_ = SystemLanguage::English, fallbackLanguage_ = SystemLanguage::Unknown;
  std::vector<Script> scripts_;
};

// Registers a script of texts for as long as its object lives.
class LocalizationScript : public Component {
  COMPONENT(LocalizationScript, Component)
 public:
  std::string id;  // of the script; empty: the instance id
  bool clearOnDestory = true;
  Ref<TextAsset> jsonScript;

 protected:
  void OnCreated() override;
  void OnDestroyed() override;
};

// Base of the components that follow the current language.
class LocalizationBehaviour : public Component {
  COMPONENT(LocalizationBehaviour, Component)
 protected:
  void OnStarted() override;
  virtual void Initialize() = 0;  // finds what it writes to
  virtual void OnLanguageChanged(SystemLanguage language) = 0;
};
class LocalizationTextUI : public LocalizationBehaviour {
  COMPONENT(LocalizationTextUI, LocalizationBehaviour)
 public:
  std::string id;
  Ref<Text> text;  // none: that of its object

 protected:
  void Initialize() override;
  void OnLanguageChanged(SystemLanguage language) override;
};
class LocalizationBaseSprite : public LocalizationBehaviour {
  COMPONENT(LocalizationBaseSprite, LocalizationBehaviour)
 public:
  struct SpriteInfo {
    RECORD(SpriteInfo)
    SystemLanguage language = SystemLanguage::English;
    Ref<Sprite> sprite;
  };
  std::vector<SpriteInfo> spriteInfos;

 protected:
  void OnLanguageChanged(SystemLanguage language) override;
  virtual void OnSpriteChanged(Ref<Sprite> sprite) = 0;
};
class LocalizationImage : public LocalizationBaseSprite {
  COMPONENT(LocalizationImage, LocalizationBaseSprite)
 public:
  Ref<Image> image;

 protected:
  void Initialize() override;
  void OnSpriteChanged(Ref<Sprite> sprite) override;
};
class LocalizationSpriteRenderer : public LocalizationBaseSprite {
  COMPONENT(LocalizationSpriteRenderer, LocalizationBaseSprite)
 public:
  Ref<SpriteRenderer> spriteRenderer;

 protected:
  void Initialize() override;
  void OnSpriteChanged(Ref<Sprite> sprite) override;
};

}  // namespace slots
