/*
 * Keeps small integers on the device through Preferences, chiefly the platform of the last sign-in
 * and game codes per player. The typed functions build a key, store or read one number under it
 * and log the value.
 */
#include "app/data/player_prefs.h"

#include "app/base/log.h"
#include "app/hub/my_info.h"
#include "engine/io/preferences.h"
#include "platform_sdk/auth_types.h"
#include "protocol/Kavrin/GAME_CODE.h"

namespace client::Utils::PlayerPrefs {

namespace {

constexpr std::string_view kLastPlatform = "LAST_LOGIN_PLATFORM";
// Saving, loading and deleting must all build the key here, or they would miss each other's entry.
// Player "42" gives "LAST_PLAY_GAME_42".
std::string LastPlayGameKey(std::string_view playerId) {
  return std::string("LAST_PLAY_GAME_").append(playerId);
}

}  // namespace

vyrex::Platform LoadLastLoginPlatform() {
  // Passed as the default, so a device with nothing saved reads as None.
  int none = static_cast<int>(vyrex::Platform::None);
  auto platform = static_cast<vyrex::Platform>(Preferences::GetInt(kLastPlatform, none));
  DebugLog::KELog("LoadLastLoginPlatform = " + EnumName(platform));
  return platform;
}
void SaveLastLoginPlatform(vyrex::Platform platform) {
  SetInt(kLastPlatform, static_cast<int>(platform));
  DebugLog::KELog("SaveLastLoginPlatform = " + EnumName(platform));
}

void SaveLastLoginGameCode(int gameCode) {
  std::string pid = MyInfo::Instance().PID();
  SetInt("LAST_LOGIN_" + pid, gameCode);
  DebugLog::KELog("SaveLastLoginGameCode PID = " + pid +
                  ", GAMECODE = " + EnumName(static_cast<Kavrin::GAME_CODE>(gameCode)));
}

void SaveLastPlayGame(int gameCode, std::string_view playerId) {
  SetInt(LastPlayGameKey(playerId), gameCode);
  DebugLog::KELog("SaveLastPlayGame = " + std::to_string(gameCode));
}
// Looks under the PID that MyInfo holds now, so it finds only what SaveLastPlayGame stored with
// that same id.
int LoadLastPlayGame() {
  int gameCode = GetInt(LastPlayGameKey(MyInfo::Instance().PID()));
  DebugLog::KELog("LoadLastPlayGame = " + std::to_string(gameCode));
  return gameCode;
}
void DeletePlayGame(std::string_view playerId) { Preferences::Delete(LastPlayGameKey(playerId)); }

void SetInt(std::string_view key, int value) { Preferences::SetInt(key, value); }
int GetInt(std::string_view key) { return Preferences::GetInt(key); }
bool IsHasKey(std::string_view key) { return Preferences::Has(key); }

}  // namespace client::Utils::PlayerPrefs
