/*
 * Keeps a map of typed values in memory and mirrors it in one JSON file in the data folder. Stored
 * loads the file when it is constructed, and the static functions of Preferences work on the run's
 * one Stored. Changes only set a flag; Save writes the whole map if the flag is set, whether it is
 * called directly, on a pause or by the destructor.
 */
#include "engine/io/preferences.h"

#include "engine/io/files.h"
#include "engine/text/json.h"

namespace engine {

namespace {

struct Stored {
  std::string path = files::DataFolder() + "/preferences.json";
  std::map<std::string, std::variant<int, float, std::string>, std::less<>> values;
  bool changed = false;

  Stored() {
    // A phone usually ends an application in the background without a word.
    App::Current().OnPause.Add([this](bool paused) {
      if (paused) Save();
    });
    std::optional<std::string> text = files::Read(path);
    if (!text) return;
    std::optional<Json> read = Json::TryParse(*text);
    if (!read)
      LogError("The preferences are damaged and begin anew");
    else
      for (const auto& [key, value] : read->GetMembers()) Take(key, value);
  }
  // Leaves `changed` alone, so loading by itself causes no write, and a damaged file stays as it
  // is until something is set or deleted.
  void Take(const std::string& key, const Json& value) {
    // A float is stored as a one-element list, to distinguish it from an integer.
    if (value.IsArray())
      values[key] = static_cast<float>(value[0].Number());
    else if (value.IsNumber())
      values[key] = static_cast<int>(value.Int());
    else
      values[key] = value.Text();
  }
  ~Stored() { Save(); }

  // On a full disk the run goes on with what is in memory, and the next call writes all of it.
  void Save() {
    if (changed) Try("preferences", [this] { Write(); });
  }
  void Write() {
    Json all = Json::Object();
    for (const auto& [key, value] : values)
      std::visit(
          [&](const auto& v) {
            // 2.0f is written as [2] and comes back as a float, where a bare 2 would come back as
            // an integer.
            if constexpr (std::is_same_v<std::decay_t<decltype(v)>, float>)
              all.Set(key, Json::Array({v}));
            else
              all.Set(key, v);
          },
          value);
    files::Write(path, all.Write(true));
    // Reached only if the write didn't throw. After a failure the flag stays set, and the next
    // Save tries again.
    changed = false;
  }
};

template <class T>
const T* Find(std::string_view key) {
  auto& values = RunState<Stored>().values;
  auto found = values.find(key);
  // get_if gives null if the key holds another kind, so GetInt on a key set by SetFloat returns
  // `absent`. The pointer leads into the map and is good only until the entry changes.
  return found == values.end() ? nullptr : std::get_if<T>(&found->second);
}

template <class T>
void Set(std::string_view key, T value) {
  Stored& stored = RunState<Stored>();
  // Replaces the kind along with the value.
  stored.values.insert_or_assign(std::string(key), std::move(value));
  stored.changed = true;
}

}  // namespace

int Preferences::GetInt(std::string_view key, int absent) {
  const int* value = Find<int>(key);
  return value ? *value : absent;
}
float Preferences::GetFloat(std::string_view key, float absent) {
  const float* value = Find<float>(key);
  return value ? *value : absent;
}
std::string Preferences::GetString(std::string_view key, std::string_view absent) {
  const std::string* value = Find<std::string>(key);
  return value ? *value : std::string(absent);
}
void Preferences::SetInt(std::string_view key, int value) { Set(key, value); }
void Preferences::SetFloat(std::string_view key, float value) { Set(key, value); }
void Preferences::SetString(std::string_view key, std::string_view value) {
  Set(key, std::string(value));
}
bool Preferences::Has(std::string_view key) { return RunState<Stored>().values.contains(key); }
void Preferences::Delete(std::string_view key) {
  Stored& stored = RunState<Stored>();
  auto found = stored.values.find(key);
  // Deleting an absent key leaves nothing to write.
  if (found == stored.values.end()) return;
  stored.values.erase(found);
  stored.changed = true;
}
void Preferences::DeleteAll() {
  Stored& stored = RunState<Stored>();
  stored.values.clear();
  stored.changed = true;
}
void Preferences::Save() { RunState<Stored>().Save(); }

}  // namespace engine
