#pragma once
// What this build is, and for which device.

namespace client::Utils {

namespace Build {
bool IsDevBuild();
bool HasSymbol_QM_QA();  // takes the "_qa" configuration files and the "qa" bundles
bool IsQABuild();
bool IsDevHelper();
bool IsVantryAppLogin();
bool IsReviewBuild();  // by the lobby zone of the client configuration
bool IsRealBuild();
bool IsDummy(std::string_view playerId);  // a test account
// The host and port of a lobby address such as "https://host:7000/login". Throws if it has no port.
std::pair<std::string, int> GetIPAndPort(std::string_view url);
}  // namespace Build

namespace Platform {
inline constexpr bool IsAOSPlatform = true;
inline constexpr bool IsIOSPlatform = false;
inline constexpr bool IsStandalonePlatform = false;
inline constexpr bool IsLudraEditorPlayer = false;
inline constexpr bool IsLudraEditorAndAOS = false;
inline constexpr bool IsLudraEditorAndIOS = false;
inline constexpr bool IsLudraEditorAndStandalone = false;
}  // namespace Platform

}  // namespace client::Utils
