#pragma once
// Texts and pictures by key, in the language of the run.
//
//   title->text = Localization::Current().Translate("TEXT_OK");     empty where there is none
#include "engine/content/assets.h"
#include "engine/core/component.h"

namespace engine {

struct Language {
  RECORD(Language)
  std::string name;  // "English"
  std::string code;  // "en", "zh-TW"
};

// A table of translations. Those built into the application count from the beginning.
class LanguageSource : public Asset {
  ASSET(LanguageSource, Asset)
 public:
  template <class T>
  using ByText = std::map<std::string, T, std::less<>>;

  std::vector<Language> languages;
  ByText<ByText<std::string>> terms;  // {"TEXT_OK": {"English": "OK", "Korean": "확인"}}
  std::vector<Ref<Asset>> assets;     // pictures that translations name

  // Takes over the texts of a table whose first row is "Key", then languages as "English [en]",
  // with "Type" and "Desc" allowed before them. Empty texts are left out. Answers what is wrong
  // with the table, which then changes nothing; empty: done.
  enum class Update : uint8_t { Merge, Replace };
  std::string ImportCsv(std::string_view table, Update update = Update::Merge,
                        char separator = ',');
};

class Localization {
 public:
  static Localization& Current() { return RunState<Localization>(); }
  Localization();

  Event<> OnLocalize;  // the language has changed, or the translations of it

  // --- the language: at first the device's, where it is translated
  const std::string& LanguageName() const { return language_.name; }
  const std::string& LanguageCode() const { return language_.code; }
  std::string CultureName() const;                // of the wording: "ko-KR"
  bool SetLanguage(std::string_view nameOrCode);  // false if unknown
  std::vector<Language> Languages() const;
  std::string FindLanguage(std::string_view code) const;  // the name; empty if unknown

  // --- the wording. The client always chooses Korean, and tells its servers so. For a reader who
  // has none, texts can be shown in another language without the client knowing. "": as chosen.
  void ShowWordingOf(std::string_view code);

  // --- translations; the first source that has one counts
  std::string Translate(std::string_view key) const;
  std::string Translate(std::string_view key, std::string_view language) const;
  template <class T>
  Ref<T> TranslateAsset(std::string_view key) const {
    return FindAsset<T>(Translate(key));
  }
  template <class T>
  Ref<T> FindAsset(std::string_view name) const {
    return static_cast<T*>(FindAsset(name, T::StaticClass()).Get());
  }
  std::string AppName() const;  // the translation of "APP_NAME", else the product's name

  // --- sources
  Ref<LanguageSource> FindSource(std::string_view name) const;
  void AddSource(Ref<LanguageSource> source);
  void RemoveSource(Ref<LanguageSource> source);
  void Apply() { OnLocalize.Raise(); }  // on all that is shown, after a source was changed

 private:
  Ref<Asset> FindAsset(std::string_view name, const Class& type) const;
  std::vector<Ref<LanguageSource>> sources_;
  Language language_, wording_;
};

// Adds a source for as long as its object exists.
class LanguageSourceObject : public Component {
  COMPONENT(LanguageSourceObject, Component)
 public:
  Ref<LanguageSource> source;

 protected:
  void OnCreated() override;
  void OnDestroyed() override;
};

// Keeps the text or picture of its object in the language of the run.
class Localizer : public Component {
  COMPONENT(Localizer, Component)
 public:
  std::string term;
  Event<> onLocalize;       // raised before the translation is shown; a listener may change it
  std::string translation;  // the one that is shown

  void Apply();
  void ShowTerm();  // in place of its translation, up to the next Apply
  std::string ShownText() const;

 protected:
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void Show();
};

}  // namespace engine
