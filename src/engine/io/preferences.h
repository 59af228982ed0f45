#pragma once
// Small persistent values by key. A key holds an integer, a float or a text, and counts as absent
// when read as another kind. Changes are written by Save, when the application goes to the
// background, and when the run ends.
#include <string>
#include <string_view>

namespace engine {

struct Preferences {
  static int GetInt(std::string_view key, int absent = 0);
  static float GetFloat(std::string_view key, float absent = 0);
  static std::string GetString(std::string_view key, std::string_view absent = {});
  static void SetInt(std::string_view key, int value);
  static void SetFloat(std::string_view key, float value);
  static void SetString(std::string_view key, std::string_view value);
  static bool Has(std::string_view key);
  static void Delete(std::string_view key);
  static void DeleteAll();
  static void Save();
};

}  // namespace engine
