#pragma once
// What the operator keeps in the data folder from one run to the next: a file for each feature.
#include "engine/io/files.h"
#include "engine/text/json.h"

namespace client::practice {

namespace kept {

std::string PathOf(std::string_view name);
// So that it outlasts a power cut. Thread-safe. False: it was refused, and an error is logged.
bool Write(const std::string& path, std::string_view text);
// On a full disk the run goes on with what is in memory. SaveRefused tries the file again.
bool Save(const std::string& path, std::string text);
bool SaveRefused();       // whether none is left
void DeleteUnfinished();  // what writes that broke off have left
void SetAside(const std::string& path, std::string_view damage);

}  // namespace kept

template <class T>
struct KeptFile {
  const char* name;

  std::string Path() const { return kept::PathOf(name); }
  // A file that is damaged is set aside, and the feature begins anew.
  T Read() const {
    const std::optional<std::string> text = files::Read(Path());
    try {
      return text ? ReadRecord<T>(*text) : T();
    } catch (const JsonError& damage) {
      kept::SetAside(Path(), damage.what());
      return T();
    }
  }
  bool Write(const T& records) const { return kept::Save(Path(), WriteRecord(records)); }
};

}  // namespace client::practice
