#pragma once
// What the device remembers of the last sign-in and of each player's last lobby.

namespace vyrex {
enum class Platform : int;  // auth_types.h
}

namespace client::Utils::PlayerPrefs {

vyrex::Platform LoadLastLoginPlatform();
void SaveLastLoginPlatform(vyrex::Platform platform);
void SaveLastLoginGameCode(int gameCode);
void SaveLastPlayGame(int gameCode, std::string_view playerId);
int LoadLastPlayGame();  // of the current player; 0: none
void DeletePlayGame(std::string_view playerId);

void SetInt(std::string_view key, int value);
int GetInt(std::string_view key);
bool IsHasKey(std::string_view key);

}  // namespace client::Utils::PlayerPrefs
