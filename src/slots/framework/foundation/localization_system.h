#pragma once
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
  std::string language_ = "English", fallbackLanguage_;
};

}  // namespace slots
