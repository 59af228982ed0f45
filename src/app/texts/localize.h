#pragma once
// Every text that players read is a key here. A key without a translation is shown as it is.
//
//   title->text = LocalizeWapper::GetString("POPUP_COMMON_ALARM_TITLE");
//   amount->text = LocalizeWapper::Format("TEXT_G_PLAYCOUNT", count);

#include "engine/text/format.h"

namespace Kavrin {
struct KeyString;
namespace Baccarat {
enum class TCHANNEL_CODE : int32_t;
}
namespace BlackJack {
enum class TCHANNEL_CODE : int32_t;
}
namespace Taisai {
enum class TCHANNEL_CODE : int32_t;
}
}  // namespace Kavrin

namespace vyrex {
enum class CountryCode : int;        // language_codes.h
enum class LanguageCode : int;       // language_codes.h
enum class WebViewLocaleCode : int;  // web_view_types.h
}  // namespace vyrex

namespace client {

inline namespace LobbyEnum {
enum class CASINO_CHANNEL : int;
}

namespace LocalizeWapper {

std::string GetString(std::string_view key);
inline std::string GetText(std::string_view key) { return GetString(key); }

// Korean texts leave open which particle follows a place: "{0}을(를)". Chooses it by the letter
// before: "아바타를", "학을", "100만을". Behind Latin letters and signs both stay.
std::string WithParticles(std::string text);

// The text with its numbered places filled.
template <class... Args>
std::string Format(std::string_view key, const Args&... args) {
  return WithParticles(engine::Format(GetString(key), args...));
}
template <class... Args>
std::string GetTextFormat(std::string_view key, const Args&... args) {
  return Format(key, args...);
}

std::string AppName();
// In another language, by its code.
std::string GetStringOverrideLanguage(std::string_view key, std::string_view languageCode);
// The display text of a key and its parameters, as a server sends them.
std::string GetKeyString(const Kavrin::KeyString& text);

}  // namespace LocalizeWapper

namespace Utils::Localize {

bool IsCNLanguage();
vyrex::CountryCode GetCountryCode(std::string_view languageCode);
vyrex::LanguageCode GetLanguageCode(std::string_view languageCode);
vyrex::WebViewLocaleCode GetWebViewLocaleCode(std::string_view languageCode);
std::string GetCountryName();  // of the current language, as sprites are named: "kr"

std::string GameCodeTo(int gameCode);  // the game's name
std::string GetStringPlayCount(int64_t playCount);
std::string SetBctTitle(Kavrin::Baccarat::TCHANNEL_CODE channel);
std::string SetBljTitle(Kavrin::BlackJack::TCHANNEL_CODE channel);
std::string SetTaisaiTitle(Kavrin::Taisai::TCHANNEL_CODE channel);
std::string SetCasinoChannelTitle(CASINO_CHANNEL channel);
std::string GetLocalStringToSeedRoomName(int64_t seed);  // the key, not its text

}  // namespace Utils::Localize
}  // namespace client
