/*
 * Gathers helpers for reading tables, loading scenes, handling files, storing preferences,
 * converting times and switching objects. Nearly all are thin, independent wrappers that keep no
 * state of their own. The table reader is the strictest: it tells an absent value, which gives a
 * default, from one of the wrong kind, which throws.
 */
#include "slots/legacy/design/sk_tools.h"

#include "app/base/log.h"
#include "engine/core/scenes.h"
#include "engine/io/crypto.h"
#include "engine/io/files.h"
#include "engine/io/preferences.h"
#include "engine/text/format.h"
#include "engine/text/text.h"

namespace client::legacy::Kelmo_SLOT::SKTools {

template <class T>
T GetValueFromBucket(const Json& bucket, std::string_view key) {
  const Json& value = bucket[key];
  // An explicit null counts as missing.
  if (value.IsNull()) return T();
  if constexpr (std::same_as<T, int>) {
    // Fractions are rounded, with halves going to the even neighbour in the default rounding mode:
    // 2.5 gives 2 and 3.5 gives 4. A number beyond the range falls through to the throw.
    if (value.IsNumber() && std::abs(value.Number()) <= INT32_MAX)
      return static_cast<int>(std::nearbyint(value.Number()));
  } else if constexpr (std::same_as<T, int64_t>) {
    // Unlike int, this type takes no fractions: 2.5 throws.
    if (value.IsWhole()) return value.Int();
  } else if constexpr (std::same_as<T, std::string>) {
    if (value.IsText()) return value.Text();
  } else if constexpr (std::same_as<T, Json::List>) {
    if (value.IsArray()) return T(value.begin(), value.end());
  } else {
    if (value.IsObject()) return value;
  }
  throw JsonError(Format("\"{0}\" holds a value of another kind", key));
}
// The template's body is visible only here, so a type without a line in this list would fail to
// link.
template int GetValueFromBucket(const Json&, std::string_view);
template int64_t GetValueFromBucket(const Json&, std::string_view);
template std::string GetValueFromBucket(const Json&, std::string_view);
template Json::List GetValueFromBucket(const Json&, std::string_view);
template Json GetValueFromBucket(const Json&, std::string_view);

Json WithoutNulls(const Json& table) {
  Json::Members members = table.GetMembers();
  // Only the top level is filtered; nulls inside nested tables stay.
  std::erase_if(members, [](const Json::Member& member) { return member.second.IsNull(); });
  return Json::Object(std::move(members));
}

Routine LoadSceneAdditive(std::string targetSceneName) {
  Scenes::Current().LoadOnTop(std::move(targetSceneName));
  co_await NextFrame();
}

Routine LoadScene(std::string targetSceneName) {
  co_await Scenes::Current().Load(std::move(targetSceneName));
}

std::string GetDataPath(std::string_view subPath) {
  return Format("{0}/{1}", files::DataFolder(), subPath);
}
std::string GetDataSavePath() { return files::DataFolder(); }
bool IsExist(const std::string& path) { return files::Exists(path); }

void FileDelete(const std::string& path,
                const std::function<void(const std::filesystem::filesystem_error&)>& onError) try {
  // A file that does not exist is no error, so the callback stays silent.
  if (IsExist(path)) files::Delete(path);
} catch (const std::filesystem::filesystem_error& error) {
  if (onError) onError(error);
  throw;
}

std::string Md5Sum(std::string_view value) {
  std::string ascii;
  for (char16_t unit : text::ToUnits(value)) ascii += unit < 0x80 ? static_cast<char>(unit) : '?';
  return crypto::Hex(crypto::Md5(ascii));
}

std::string Md5SumFile(const std::string& filepath) {
  return IsExist(filepath) ? files::Md5(filepath) : "";
}

void SetPlayerPrefs(std::string_view key, int value) { Preferences::SetInt(key, value); }
void SetPlayerPrefs(std::string_view key, float value) { Preferences::SetFloat(key, value); }
void SetPlayerPrefs(std::string_view key, std::string_view value) {
  Preferences::SetString(key, value);
}

int GetPlayerPrefsInt(std::string_view key) {
  // A missing key is only logged; the read below still takes place.
  if (!Preferences::Has(key))
    DebugLog::KELog(Format("SKTools] GetPlayerPrefsInt : Check Key!! {0}", key));
  return Preferences::GetInt(key);
}
float GetPlayerPrefsFloat(std::string_view key) { return Preferences::GetFloat(key); }
std::string GetPlayerPrefsString(std::string_view key) { return Preferences::GetString(key); }
void Delete_PlayerPrefs(std::string_view key) { Preferences::Delete(key); }
bool HasPlayerPrefsKey(std::string_view key) { return Preferences::Has(key); }

DateTime GetDateTimeFromMilliSeconds(int64_t ms) {
  // Whole seconds and the rest are added separately to keep the fraction: 1500 becomes 1 second
  // plus 500 ms. Both parts truncate towards zero, so -1500 splits into -1 and -500 and still adds
  // up.
  return DateTime::FromUnixSeconds(ms / 1000) +
         TimeSpan(ms % 1000 * TimeSpan::kTicksPerSecond / 1000);
}

std::string GetTimeZone() {
  DateTime now = DateTime::UtcNow();
  // Local time minus UTC is the offset. The sign is written apart from the digits, so -210 minutes
  // reads "-03:30".
  int64_t minutes = (now.ToLocal().Ticks() - now.Ticks()) / (60 * TimeSpan::kTicksPerSecond);
  return Format("{0}{1:D2}:{2:D2}", minutes < 0 ? '-' : '+', std::abs(minutes) / 60,
                std::abs(minutes) % 60);
}

// A request of 120 ends up as 60, and 0 as 20.
void SetFPS(int fps) { App::Current().targetFrameRate = std::clamp(fps, 20, 60); }

void SetActive(Ref<SceneObject> root, bool active) {
  if (root) root->SetActive(active);
}

void SetActiveRecrusive(Ref<SceneObject> root, bool active) {
  SetActive(root, active);
  // Each descendant gets its own flag, as activating a parent leaves a child inactive that was
  // switched off itself.
  for (size_t i = 0; root && i < root->ChildCount(); ++i)
    SetActiveRecrusive(root->Child(i), active);
}

}  // namespace client::legacy::Kelmo_SLOT::SKTools
