#pragma once
// What the operator keeps in the data folder from one run to the next: a file for each feature.
#include "engine/io/files.h"
#include "engine/text/json.h"

namespace client::practice {

namespace kept {

// So that it outlasts a power cut. On a full disk the answer is false, which is logged once, the
// run goes on with what is in memory, and each later call tries the file again.
bool Write(const std::string& path, std::string text);
void SetAside(const std::string& path, std::string_view damage);

}  // namespace kept

template <class T>
struct KeptFile {
  const char* name;

  std::string Path() const { return files::DataFolder() + "/practice/" + name + ".json"; }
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
  bool Write(const T& records) const { return kept::Write(Path(), WriteRecord(records)); }
};

}  // namespace client::practice
