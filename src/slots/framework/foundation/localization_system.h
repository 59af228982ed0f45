#pragma once
#include "engine/content/assets.h"
#include "slots/framework/foundation/singletons.h"

namespace slots {

// The texts that slot bundles carry themselves, by language and id.
class LocalizationSystem : public Singleton<LocalizationSystem> {
 public:
  Event<const std::string&> onLanguageChanged;  // by its English name, such as "Korean"

  void AddScript(std::string_view id, std::string_view json);
  void RemoveScript(std::string_view id);

  const std::string& Language() const { return language_; }
  void SetLanguage(std::string_view language);
  const std::string& FallbackLanguage() const { return fallbackLanguage_; }
  void SetFallbackLanguage(std::string_view language) { fallbackLanguage_ = language; }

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

  std::string language_ = "English", fallbackLanguage_;
  std::vector<Script> scripts_;
};

// Brings texts along with its object.
class LocalizationScript : public Component {
  COMPONENT(LocalizationScript, Component)
 public:
  std::string id;  // of the script; empty: its own
  bool clearOnDestory = true;
  Ref<TextAsset> jsonScript;

 protected:
  void OnCreated() override;
  void OnDestroyed() override;
};

// Shows what belongs to the language.
class LocalizationBehaviour : public Component {
  COMPONENT(LocalizationBehaviour, Component)
 protected:
  void OnStarted() override;
  virtual void OnLanguageChanged(const std::string& language) = 0;
};
class LocalizationTextUI : public LocalizationBehaviour {
  COMPONENT(LocalizationTextUI, LocalizationBehaviour)
 public:
  std::string id;
  Ref<Text> text;  // none: that of its object

 protected:
  void OnLanguageChanged(const std::string& language) override;
};
class LocalizationBaseSprite : public LocalizationBehaviour {
  COMPONENT(LocalizationBaseSprite, LocalizationBehaviour)
 public:
  struct SpriteInfo {
    RECORD(SpriteInfo)
    std::string language = "English";
    Ref<Sprite> sprite;
  };
  std::vector<SpriteInfo> spriteInfos;

 protected:
  void OnLanguageChanged(const std::string& language) override;
  virtual void OnSpriteChanged(Ref<Sprite> sprite) = 0;
};
class LocalizationImage : public LocalizationBaseSprite {
  COMPONENT(LocalizationImage, LocalizationBaseSprite)
 public:
  Ref<Image> image;

 protected:
  void OnSpriteChanged(Ref<Sprite> sprite) override;
};
class LocalizationSpriteRenderer : public LocalizationBaseSprite {
  COMPONENT(LocalizationSpriteRenderer, LocalizationBaseSprite)
 public:
  Ref<SpriteRenderer> spriteRenderer;

 protected:
  void OnSpriteChanged(Ref<Sprite> sprite) override;
};

}  // namespace slots
