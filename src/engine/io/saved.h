#pragma once
// Records that a run has saved for the next one. What is damaged counts as absent, with a warning:
// the run begins with T() there, and writes over it when it next saves.
#include "engine/io/files.h"
#include "engine/text/json.h"

namespace engine {

template <class T>
T ReadSaved(std::string_view name, std::string_view text) {
  try {
    return ReadRecord<T>(text);
  } catch (const JsonError& damage) {
    LogWarning(std::string(name) + " is damaged and begins anew: " + damage.what());
    return T();
  }
}

template <class T>
T ReadSavedFile(const std::string& path) {
  std::optional<std::string> text = files::Read(path);
  return text ? ReadSaved<T>(path, *text) : T();
}

}  // namespace engine
