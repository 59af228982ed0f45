#pragma once
// What the operator keeps in the data folder from one run to the next: a file for each feature.
#include "engine/io/saved.h"

namespace client::practice {

template <class T>
struct KeptFile {
  const char* name;

  std::string Path() const { return files::DataFolder() + "/practice/" + name + ".json"; }
  T Read() const { return ReadSavedFile<T>(Path()); }
  // On a full disk the run goes on with what is in memory, and the next call writes all of it.
  void Write(const T& records) const {
    Try("practice files", [&] { files::Write(Path(), WriteRecord(records)); });
  }
};

}  // namespace client::practice
