#pragma once
// Odds and ends of the older machines. Every key and path is the caller's.

#include "engine/text/datetime.h"
#include "engine/text/json.h"

namespace client::legacy::Kelmo_SLOT::SKTools {

// --- tables
// A missing key gives the type's default; a value of another kind throws JsonError. T is int, which
// takes any number, int64_t, std::string, Json::List, or Json for a table.
template <class T>
T GetValueFromBucket(const Json& bucket, std::string_view key);

// The fields of a record that have a value.
Json WithoutNulls(const Json& table);
template <class T>
Json ObjectToDictionary(const T* value) {
  return value ? WithoutNulls(ToJson(*value)) : Json::Object();
}

// --- scenes
Routine LoadSceneAdditive(std::string targetSceneName);  // ends after a frame, loaded or not
Routine LoadScene(std::string targetSceneName);

// --- files
inline std::string GetAssetPlatformSubPath() { return "android"; }
std::string GetDataPath(std::string_view subPath);
std::string GetDataSavePath();
bool IsExist(const std::string& path);
// An error goes to the callback, and is thrown on.
void FileDelete(const std::string& path,
                const std::function<void(const std::filesystem::filesystem_error&)>& onError = {});
std::string Md5Sum(std::string_view value);           // of its ASCII form
std::string Md5SumFile(const std::string& filepath);  // empty where there is no such file

// --- preferences
void SetPlayerPrefs(std::string_view key, int value);
void SetPlayerPrefs(std::string_view key, float value);
void SetPlayerPrefs(std::string_view key, std::string_view value);
int GetPlayerPrefsInt(std::string_view key);
float GetPlayerPrefsFloat(std::string_view key);
std::string GetPlayerPrefsString(std::string_view key);
void Delete_PlayerPrefs(std::string_view key);
bool HasPlayerPrefsKey(std::string_view key);

// --- the rest
constexpr int GetSlotExtID(int id) { return id + 5000; }
DateTime GetDateTimeFromMilliSeconds(int64_t ms);  // since 1970
std::string GetTimeZone();                         // "+09:00"
void SetFPS(int fps);
void SetActive(Ref<SceneObject> root, bool active);
void SetActiveRecrusive(Ref<SceneObject> root, bool active);

}  // namespace client::legacy::Kelmo_SLOT::SKTools
